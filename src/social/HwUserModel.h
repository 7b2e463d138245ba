#pragma once

#include <string>

// What friends see of a player.
class HwUserModel {
public:
	std::string Id;
	std::string Name;
	// The player's user id at the makers' services, by which moderation knows them.
	std::string TarnquillId;
	std::string CampName;
	int DragonPower = 0;
	int StarCount = 0;
	int Score = 0;
	int DragonsDiscovered = 0;
	std::string BestLevelId;
};
