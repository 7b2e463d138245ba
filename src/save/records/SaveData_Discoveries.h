#pragma once

#include "save/records/SaveRecord.h"

#include <memory>
#include <string>
#include <vector>

// Which tips the player has seen, so that none comes twice.
struct SaveData_Tutorial : ISaveFile {
	static constexpr int Format = 1;
	static constexpr const char *SaveFileNameStart = "Tutorial";

	std::vector<std::string> m_tipsShownBefore;

	RECORD_OPERATIONS
};

// Which kinds of objects the player has seen and tapped.
struct SaveData_ObjectDefState : ISaveFile {
	static constexpr int Format = 2;
	static constexpr const char *k_saveFileName = "_ObjectDefState";

	static std::shared_ptr<SaveData_ObjectDefState> GetSaveDataObject();
	void InitObjectDefStateFromSaveData() const;

	std::vector<std::string> m_discoveredItems;
	std::vector<std::string> m_justDiscoveredItems;
	std::vector<std::string> m_everTappedForTapArrows;

	RECORD_OPERATIONS
};

// Which breeds the player has discovered, and which of them they have looked at in the book of dragons.
struct SaveData_DragonBook : ISaveFile {
	static constexpr int Format = 1;

	std::vector<std::string> seenBreeds;
	std::vector<std::string> discoveredBreeds;

	RECORD_OPERATIONS
};
