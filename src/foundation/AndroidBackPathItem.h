#pragma once

#include "engine/text/EnumNames.h"

#include <string>
#include <vector>

// Where a step of the back key leads.
enum class AndroidBackPathItemTypeID { LoadWorldMap, LoadLevel };
ENUM_NAMES(AndroidBackPathItemTypeID, LoadWorldMap, LoadLevel)

// One step of the way that the back key goes.
struct AndroidBackPathItem {
	// The way back. The next step is at the end.
	static std::vector<AndroidBackPathItem> BackButtonStack;

	static void AddWorldMap();
	static void AddLevel(const std::string &levelID);
	static void LevelJustWonOrLost(const std::string &levelID);
	static void ResetAndInitStack();
	// Goes one step back, or asks to quit where there is none.
	static void AndroidBackButtonPressed();
	static void CleanLastItemsIfDupesOfCurrentLocation();
	static std::string GetAsString();
	static void TryPrintDebugBackButtonStack();

	AndroidBackPathItemTypeID Type = AndroidBackPathItemTypeID::LoadWorldMap;
	std::string TargetLevelID;
};

inline std::vector<AndroidBackPathItem> AndroidBackPathItem::BackButtonStack;
