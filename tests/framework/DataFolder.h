#pragma once

#include "engine/files/Files.h"
#include "engine/files/Preferences.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <string>

// An empty data folder, as on a new device, until it goes out of scope.
class DataFolder {
public:
	DataFolder() : m_before(engine::Files::DataFolder()) {
		static int count = 0;
		path = testing::TempDir() + "wyrmhold_framework_" + std::to_string(getpid()) + "_" + std::to_string(++count);
		std::filesystem::remove_all(path);
		engine::Files::SetDataFolder(path);
		engine::Preferences::Reload();
	}
	~DataFolder() {
		std::filesystem::remove_all(path);
		engine::Files::SetDataFolder(m_before);
		engine::Preferences::Reload();
	}

	std::string path;

private:
	std::string m_before;
};
