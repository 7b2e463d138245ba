#pragma once

// What the tests of the rewards by the clock share.

#include "app/Game.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "level/Level.h"
#include "liveops/quest/DailyQuestManager.h"
#include "support/Journey.h"
#include "support/Owned.h"
#include "support/players/Merger.h"
#include "support/players/Moves.h"
#include "support/services/Spy.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <gmock/gmock.h>

namespace DailyRewards {

inline constexpr const char *CAMP = "Level_Home";
inline constexpr const char *WIDGET = "Lumo_InWorld_DailyQuest_Progress";
inline constexpr double HOUR = 3600;

inline DailyQuestManager &Quests() {
	return *Game::Instance->DailyQuestManager_;
}

// Takes away the trees that FillTheBoard has planted, and gives each orb one tap.
inline void MakeRoomAndOpenOrbs() {
	for (engine::Ref<DrawnObject> tree : Living("Green_Tree_4"))
		tree->DestroyDrawnObject();
	Journey::Run(0.1f);
	for (engine::Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects())
		if (thing->HasCategory(CategoryID::LootOrbs))
			thing->TriggerTapBehavior();
	Journey::Run(1.5f);
}

// Looks at the only thing of that kind, and taps its middle.
inline void TapThe(const std::string &kind) {
	engine::Vec2 place = Living(kind).at(0)->DrawnCenter().XY();
	Moves::LookAt(place);
	Merger::Tap(Merger::Over(place));
}

// Ends the level as won, and goes straight to the take-home menu.
inline void Win() {
	Game::Instance->LevelCompleted();
	Journey::Current()->m_completedState = LevelCompleteStateID::BringHomeMenu;
	InLevel_UIEventHandler::SetUpBringHomeMenuState();
}

} // namespace DailyRewards
