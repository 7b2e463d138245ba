// The way into an event's level. Several events may use one island, and each finds it untouched.

#include "app/Game.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/Goal.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "world/map/WorldMapManager.h"

namespace HwEventManager {

namespace {

// The event that was current when the level that is open was entered.
std::string s_visitedEventId;

bool IsIsland(const LevelData &level) {
	return level.IsEventLevel() && !level.IsAHomeArea;
}

} // namespace

void EnterEvent() {
	// The funnel event goes out before the entry is tried, so it counts the confirmation and not a
	// successful entry.
	if (!eventDefinition || eventDefinition->GetEventState() != HwEventDefinition::EventState::Live)
		return;
	HwAnalyticsHelper::SendEventFunnelEvent(eventDefinition->GetEventName(), "confirm_okay");
	WorldMapManager::TryEnterLevelAndChargeProperEnergyCost(eventDefinition->GetLevelId(), true);
}

void OnEnterLevel(const std::string &levelId) {
	// Noted on entering any level, not just an island, and left empty without an event.
	// IsIslandOutdated compares it with the current event's ID.
	s_visitedEventId = eventDefinition ? eventDefinition->GetID() : "";
	// An event that was started before keeps its island, so leaving and coming back loses nothing.
	if (eventDefinition && eventDefinition->GetLevelId() == levelId && !HasEventBeenStarted(*eventDefinition))
		ClearIsland();
}

// The caller must make sure that there is an event, as OnEnterLevel does.
void ClearIsland() {
	engine::Def<LevelData> *level = LevelDataManager::LevelData.TryGetValue(eventDefinition->GetLevelId());
	// This check keeps a home area from being wiped when an event takes place there.
	if (!level || !IsIsland(**level))
		return;
	// The goals live in the shared level data, so deleting the save alone would leave their
	// progress in memory.
	Level::DeleteSaveFileAndBackup(eventDefinition->GetLevelId());
	for (auto &[id, goal] : (*level)->AllGoalsIDMap)
		goal->Reset();
}

bool IsIslandOutdated() {
	engine::Ref<Level> level = Game::Instance ? Game::Instance->CurrentLevel : nullptr;
	return eventDefinition && eventDefinition->GetID() != s_visitedEventId && level && level->Data &&
		   IsIsland(*level->Data) && Game::GameState == GameStateID::InLevel;
}

bool RefusesSale() {
	engine::Ref<Level> level = Game::Instance->CurrentLevel;
	// True means that the sale is refused and the player has been told why.
	if (!level || !IsIsland(*level->Data) || !eventDefinition || IsIslandAtHand(*eventDefinition))
		return false;
	PopupManager::Show(
		ModalGeneric1ButtonDefinition::Presets::Simple1Button(ScriptLocalization::Script::Dialog_Purchase_Fail_Title(),
															  ScriptLocalization::Get("Event/WouldBeLost")),
		PopupAdditionMode::STACK);
	return true;
}

} // namespace HwEventManager
