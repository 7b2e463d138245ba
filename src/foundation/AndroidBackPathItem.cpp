/*
 * Keeps the trail of places that the back key retraces. Adding the place that is already last
 * changes nothing, and a finished level leaves the trail wherever it stands.
 */
#include "foundation/AndroidBackPathItem.h"

#include <algorithm>

void AndroidBackPathItem::AddWorldMap() {
	if (!BackButtonStack.empty() && BackButtonStack.back().Type == AndroidBackPathItemTypeID::LoadWorldMap)
		return;
	// Empty braces take the member defaults: a world map without a level ID.
	BackButtonStack.push_back({});
	TryPrintDebugBackButtonStack();
}

void AndroidBackPathItem::AddLevel(const std::string &levelID) {
	if (!BackButtonStack.empty() && BackButtonStack.back().Type == AndroidBackPathItemTypeID::LoadLevel &&
		BackButtonStack.back().TargetLevelID == levelID)
		return;
	BackButtonStack.push_back({AndroidBackPathItemTypeID::LoadLevel, levelID});
	TryPrintDebugBackButtonStack();
}

// There is no way back into it.
void AndroidBackPathItem::LevelJustWonOrLost(const std::string &levelID) {
	// This must come before the erasing: from map, A it leaves the map, which the other order
	// would drop too.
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
