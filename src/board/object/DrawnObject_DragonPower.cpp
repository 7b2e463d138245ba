// How strong the dragons and treasures of the current scene are together.

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/GoalManager.h"
#include "liveops/event/HwEventManager.h"
#include "play_events/AdjustEvents.h"
#include "play_events/Track.h"
#include "save/records/SaveData_Level.h"
#include "ui/text/FloatingText.h"

using engine::Ref;

// Icons and objects that are only drawn have no part in the total, nor do kinds without power.
bool DrawnObject::ShouldCountDragonPower() const {
	return _matchState != MatchStateID::Icon && _matchState != MatchStateID::DrawOnly && Definition &&
		   Definition->DragonPower > 0;
}

void DrawnObject::TryTrackNewDragonPower() {
	if (m_dragonPowerTalliedThisLoad)
		return;
	// Marked before the check, so an object that doesn't count now isn't asked again during this
	// load.
	m_dragonPowerTalliedThisLoad = true;
	if (!ShouldCountDragonPower())
		return;
	// The amount is remembered so that ReduceDragonPower takes off exactly what was added.
	m_dragonPowerAdded = Definition->DragonPower;
	AddDragonPower(m_dragonPowerAdded);
	GoalManager::DragonPowerChanged();
	// Power from a save or outside the home area raises the total, but isn't tracked or announced
	// as a gain.
	if (LoadedFromSave || !Game::InAHomeArea())
		return;
	Track::DragonPowerIncreased(CurrentLevel()->ID, this, TotalDragonPower);
	ThrowDragonPowerFloatingText();
}

// Only what it has added itself, or the total would sink with each object that ends before it counts.
void DrawnObject::ReduceDragonPower() {
	if (m_dragonPowerAdded == 0)
		return;
	AddDragonPower(-m_dragonPowerAdded);
	// Back to zero, so that a second call subtracts nothing.
	m_dragonPowerAdded = 0;
	GoalManager::DragonPowerChanged();
}

void DrawnObject::AddDragonPower(int amount) {
	int before = TotalDragonPower;
	TotalDragonPower += amount;
	HwEventManager::OnDragonPowerChanged(before, TotalDragonPower);
	AdjustEvents::OnDragonPowerIncrease(TotalDragonPower);
}

// Replaces the total without touching what the objects have noted as their own share; each still
// subtracts that when it goes.
void DrawnObject::CheatDragonPowerTo(int power) {
	int before = TotalDragonPower;
	TotalDragonPower = power;
	HwEventManager::OnDragonPowerChanged(before, power);
	GoalManager::DragonPowerChanged();
}

int DrawnObject::GetCampDragonPower() {
	// While a level loads the total is still growing, and away from home it belongs to another
	// scene. The saved value serves then, and also when the total is zero.
	if (Game::InAHomeArea() && Game::GameState != GameStateID::LoadingLevel && TotalDragonPower > 0)
		return TotalDragonPower;
	return TryGetCampDragonPower_FromSavedHomeStats();
}

int DrawnObject::TryGetCampDragonPower_FromSavedHomeStats() {
	engine::Def<LevelData> *home = LevelDataManager::LevelData.TryGetValue(Globals::k_homeLevelID);
	if (!home) {
		Globals::ReportError("Could not find level with ID: Level_Home");
		return 0;
	}
	return (*home)->HomeStats ? (*home)->HomeStats->m_dragonPower : 0;
}

namespace {
engine::Routine ShowDragonPowerLater(Ref<DrawnObject> owner) {
	co_await engine::Seconds{4};
	// The object may be gone after four seconds, so it is checked again before the text appears.
	if (DrawnObject::Verify(owner))
		FloatingText::CreateDragonPowerUp(owner);
}
} // namespace

void DrawnObject::ThrowDragonPowerFloatingText() {
	if (DragonPowerHeadlineStyle == DragonPowerHeadlineStyleID::SpecificToEveryDragon)
		StartRoutine(ShowDragonPowerLater(this));
}
