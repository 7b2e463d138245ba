/*
 * Lists, reads and writes whole files in binary, so line ends stay as they are; WriteFile reads
 * the old text first to see whether it must write.
 */
#include "Files.h"

#include <algorithm>
#include <fstream>
#include <stdexcept>

namespace fs = std::filesystem;

std::vector<fs::path> FilesIn(const fs::path &folder, const std::string &ending) {
	std::vector<fs::path> files;
	if (fs::is_directory(folder)) {
		for (const fs::directory_entry &entry : fs::recursive_directory_iterator(folder)) {
			if (entry.is_regular_file() && (ending.empty() || entry.path().extension() == ending))
				files.push_back(entry.path());
		}
	}
	// The directory iterator promises no order.
	std::sort(files.begin(), files.end());
	return files;
}

std::string ReadFile(const fs::path &file) {
	std::ifstream in(file, std::ios::binary);
	if (!in && fs::exists(file))
		throw std::runtime_error("cannot read " + file.string());
	return std::string(std::istreambuf_iterator<char>(in), {});
}

void WriteFile(const fs::path &file, const std::string &text) {
	// ReadFile gives "" for a missing file too, so without the exists test an empty text would
	// never create its file.
	if (fs::exists(file) && ReadFile(file) == text)
		return;
	fs::create_directories(file.parent_path());
	std::ofstream out(file, std::ios::binary);
	out << text;
	if (!out.flush())
		throw std::runtime_error("cannot write " + file.string());
}
