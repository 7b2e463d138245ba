#pragma once

#include "engine/files/Files.h"
#include "engine/files/Preferences.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>

// An empty data folder, as on a new device, until it goes out of scope.
class DataFolder {
public:
	explicit DataFolder(const std::string &disk = testing::TempDir()) : path(disk + "wyrmhold-XXXXXX") {
		if (!mkdtemp(path.data()))
			throw std::runtime_error("no folder for the test");
		engine::Files::SetDataFolder(path);
		engine::Preferences::Reload();
	}
	~DataFolder() {
		// Another thread may still write a line of a log there while the folder goes.
		std::error_code error;
		for (int tries = 0; tries < 100; tries++)
			if (std::filesystem::remove_all(path, error); !error)
				break;
		engine::Files::SetDataFolder(m_before);
		engine::Preferences::Reload();
	}

	std::string path;

private:
	std::string m_before = engine::Files::DataFolder();
};
