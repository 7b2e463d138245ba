/*
 * Records the places that the player passes through as a stack, with the newest step at its end.
 * Entering a place adds a step, and a finished level takes its steps out again. Each change is
 * followed by a debug print, which does nothing unless its switch is on.
 */
#include "app/AndroidBackPathItem.h"

#include "app/foundation/Globals.h"
#include "devtools/DEBUG.h"
#include "engine/text/Numbers.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"

#include <algorithm>

void AndroidBackPathItem::AddWorldMap() {
	if (!BackButtonStack.empty() && BackButtonStack.back().Type == AndroidBackPathItemTypeID::LoadWorldMap)
		return;
	BackButtonStack.push_back({});
	TryPrintDebugBackButtonStack();
}

void AndroidBackPathItem::AddLevel(const std::string &levelID) {
	// Only a repeat on top is dropped. Level A, the map and level A again stay three steps.
	if (!BackButtonStack.empty() && BackButtonStack.back().Type == AndroidBackPathItemTypeID::LoadLevel &&
		BackButtonStack.back().TargetLevelID == levelID)
		return;
	BackButtonStack.push_back({AndroidBackPathItemTypeID::LoadLevel, levelID});
	TryPrintDebugBackButtonStack();
}

// There is no way back into it.
void AndroidBackPathItem::LevelJustWonOrLost(const std::string &levelID) {
	// A map step on top goes first, then each step of the level, however deep it lies. With A
	// finished, the stack map, A, B, A, map becomes map, B.
	if (!BackButtonStack.empty() && BackButtonStack.back().Type == AndroidBackPathItemTypeID::LoadWorldMap)
		BackButtonStack.pop_back();
	std::erase_if(BackButtonStack, [&](const AndroidBackPathItem &item) {
		return item.Type == AndroidBackPathItemTypeID::LoadLevel && item.TargetLevelID == levelID;
	});
	TryPrintDebugBackButtonStack();
}

void AndroidBackPathItem::ResetAndInitStack() {
	BackButtonStack.clear();
	TryPrintDebugBackButtonStack();
}

std::string AndroidBackPathItem::GetAsString() {
	std::string text;
	for (size_t i = 0; i < BackButtonStack.size(); i++) {
		const AndroidBackPathItem &item = BackButtonStack[i];
		text += "[" + engine::ToText(i) + "] - " + std::string(engine::EnumName(item.Type));
		if (item.Type == AndroidBackPathItemTypeID::LoadLevel)
			if (auto *level = LevelDataManager::LevelData.TryGetValue(item.TargetLevelID))
				text += (*level)->IsAHomeArea ? "--> ---HOME---" : (*level)->LevelBanner();
		text += "    ";
	}
	return text;
}

void AndroidBackPathItem::TryPrintDebugBackButtonStack() {
	if (DEBUG::PrintBackButtonStack)
		Globals::LogCorvaMessage("BACK BUTTON STACK:\n" + GetAsString());
}
