#pragma once

#include "creatures/dragons/MonsterTypeID.h"
#include "foundation/ids/RarityID.h"

#include <string>
#include <vector>

// A breed of dragons: all that hatches from one line of eggs.
struct DragonBreed {
	// The term that names the chain of the breed.
	std::string id;
	MonsterTypeID type = MonsterTypeID::NONE;
	RarityID rarity = RarityID::NONE;
	std::string shortNameKey;
	int sortOrder = 0;
};

namespace GameData {
inline std::vector<DragonBreed> breeds;
} // namespace GameData

namespace DragonBreedLoader {

inline constexpr const char *FILE_MAIN = "_Data_Breeds";
inline constexpr const char *FILE_EVENT = "_Data_Breeds_Event";

std::vector<DragonBreed> Load(const std::vector<std::string> &filenames);
// Load script 36.
void LoadBreeds();

} // namespace DragonBreedLoader
