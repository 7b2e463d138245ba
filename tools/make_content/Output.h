#pragma once

#include <filesystem>
#include <set>
#include <string>

// The folder that the game reads. A file that already says the same is left alone, so that nothing behind it is made
// again, and what is no longer written goes.
class Output {
public:
	explicit Output(const std::filesystem::path &folder) : m_folder(folder) {}

	void Write(const std::string &file, const std::string &text);
	// Removes everything else of this ending from a folder.
	void CleanUp(const std::string &folder, const std::string &ending) const;

private:
	std::filesystem::path m_folder;
	std::set<std::filesystem::path> m_written;
};
