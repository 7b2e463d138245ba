#pragma once

#include <string>
#include <vector>

// A breed of dragons: all that hatches from one line of eggs.
struct DragonBreed {
	// The term of its chain.
	std::string id;
};

namespace GameData {
inline std::vector<DragonBreed> breeds;
} // namespace GameData
