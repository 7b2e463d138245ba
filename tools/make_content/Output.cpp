/*
 * Writes files and remembers their paths, so CleanUp must come after the last Write to the folder
 * it clears.
 */
#include "Output.h"

#include "Files.h"

void Output::Write(const std::string &file, const std::string &text) {
	WriteFile(m_folder / file, text);
	m_written.insert(m_folder / file);
}

void Output::CleanUp(const std::string &folder, const std::string &ending) const {
	for (const auto &file : FilesIn(m_folder / folder, ending)) {
		if (!m_written.count(file))
			std::filesystem::remove(file);
	}
}
