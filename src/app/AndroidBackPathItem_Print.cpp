// The way back as developers read it.

#include "engine/text/Numbers.h"
#include "foundation/AndroidBackPathItem.h"
#include "foundation/DEBUG.h"
#include "foundation/Globals.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"

// Writes the whole path on one line, oldest step first, so the entry with the highest index is the
// one that going back takes next.
std::string AndroidBackPathItem::GetAsString() {
	std::string text;
	for (size_t i = 0; i < BackButtonStack.size(); i++) {
		const AndroidBackPathItem &item = BackButtonStack[i];
		text += "[" + engine::ToText(i) + "] - " + std::string(engine::EnumName(item.Type));
		// The map has no level to look up. A level that the table doesn't know shows its type
		// alone.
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
