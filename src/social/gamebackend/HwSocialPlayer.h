#pragma once

#include <memory>
#include <string>
#include <vector>

// A player as the first social screens knew them. Today's screens use HwUserModel.
struct HwSocialPlayer {
	std::string PlayerID;
	std::string PlayerTag;
	std::string PlayerName;
	std::string CampName;
	std::string ProfilePictureURL;
	int DragonPower = 0;
	int DragonsDiscovered = 0;
	int Score = 0;
	int StarCount = 0;
	std::string BestLevelID;
	bool IsOwnProfile = false;
};

// A list of such players, which it shares with whoever has made it.
struct HwSocialPlayerList {
	std::shared_ptr<std::vector<HwSocialPlayer>> PlayerList;
};
