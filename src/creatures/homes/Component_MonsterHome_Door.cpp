// How dragons go in and come out.

#include "creatures/homes/Component_MonsterHome.h"

#include "board/grid/Placement.h"
#include "creatures/dragons/Monster.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"
#include "foundation/values/Chance.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/WindLoot.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/motion/ObjectAnim.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"
#include "ui/sound/MusicManager.h"
#include "ui/text/Shouts.h"
#include "ui/tips/TomeTip.h"

#include <utility>

using engine::Ref;

namespace {

constexpr int NEARBY_CELLS = 2;
// Rolled once a frame while the board has room: at 0.05 a relaxer comes out after 20 frames on
// average, so that relaxers leave one at a time and at uneven moments.
constexpr float CHANCE_TO_LEAVE_IN_A_FRAME = 0.05f;
constexpr float CHANCE_TO_GREET = 0.5f;
constexpr float SECONDS_OF_FADING_MUSIC = 5;

// False also when there is no current level at all, so callers can treat that case like a level
// still loading.
bool IsLevelLoaded() {
	Ref<Level> level = DrawnObject::CurrentLevel();
	return level && level->LoadComplete;
}

// True only if a tip really appeared, as ShowGameTip tells. Without manual waking, 3 sleepers try
// the first tip alone, while 5 try it and then the second if the first was not shown. With manual
// waking, fewer than 5 try none.
bool TryShowSleepTip(size_t sleepers) {
	constexpr size_t SOME = 2, MANY = 5;
	if (BrightmarrowAppConfig::MANUAL_WAKE_SLEEP_ENABLED())
		return sleepers >= MANY && TomeTip::ShowGameTip(GameTipTypeID::Tip_WakeTest_AllAsleep);
	return (sleepers >= SOME && TomeTip::ShowGameTip(GameTipTypeID::Tip_AllAsleep)) ||
		   (sleepers >= MANY && TomeTip::ShowGameTip(GameTipTypeID::Tip_ManySleep));
}

} // namespace

// The exchange sets the flag and hands back its old value, so the first dragon through the door
// makes the sound and later ones in that frame are silent. Update clears the flag again.
void Component_MonsterHome::PlayDoorSound(bool isEntering) {
	if (!std::exchange(m_playedEnterExitSoundThisFrame, true))
		AudioManager::PlayAt(isEntering ? &AudioManager::SFX_MonsterEnterHome : &AudioManager::SFX_MonsterExitHome,
							 m_drawnObject->Root());
}

// ---- In ----

void Component_MonsterHome::EnterHome(Ref<Monster> dragon, HomeEnterReasonID reason, bool loadedFromSave) {
	if (reason == HomeEnterReasonID::Relax) {
		Relaxers.push_back(dragon);
		TomeTip::ShowGameTip(GameTipTypeID::Tip_DragonsChill);
	} else if (reason == HomeEnterReasonID::Sleep) {
		Sleepers.push_back(dragon);
		// A saved finish time belongs to the first sleeper restored. Without this, UpdateSleepers
		// would find no current sleeper and start that sleep again at its full length.
		if (loadedFromSave && Sleepers.size() == 1 && sleepAppointmentFinishTime)
			currentSleeper = dragon;
	} else {
		Globals::ReportError("Unhandled HomeEnterReasonID in EnterHome: " + engine::ToText(reason));
	}
	dragon->HomeCurrentlyInside = this;
	dragon->SetActiveState(false);
	if (!IsLevelLoaded())
		return;
	PlayDoorSound(true);
	if (loadedFromSave)
		return;
	Tween::StopTweensOn(dragon);
	// Both calls do nothing while Monster::ActiveMonsters still holds a dragon.
	ShowSleepTips();
	UpdateMonsterHomeRewardedVideoOverlay();
}

// When the last dragon has gone in, the camp falls quiet.
void Component_MonsterHome::ShowSleepTips() const {
	// A tip that appears ends the matter here. The message, the fading of the music and the call
	// to the wind loot follow only when none was shown.
	if (!Monster::ActiveMonsters.empty() || TryShowSleepTip(Sleepers.size()))
		return;
	if (InLevel_UIEventHandler::Exists())
		InLevel_UIEventHandler::Instance()->ShowDragonsAsleep();
	Ref<Component_PlayingAudio> music = MusicManager::Exists() ? MusicManager::AudioPlayer() : nullptr;
	if (music && music->AudioState != AudioStateID::NotStarted)
		music->FadeOut(SECONDS_OF_FADING_MUSIC, 0, true);
	if (engine::Def<LevelData> level = DrawnObject::CurrentLevel()->Data; level && level->WindLootData)
		level->WindLootData->AllCampMonstersAsleep();
}

// ---- Out ----

void Component_MonsterHome::ExitHome(Ref<Monster> dragon, ExitHomeMovementTypeID movement, bool setToWander) {
	// A list may hold a reference to a destroyed dragon, and such an entry is passed over here.
	// Callers take the dragon off Sleepers or Relaxers themselves, for nothing below does.
	if (!dragon)
		return;
	ObjectAnim::PlaySpawnedSomething(m_drawnObject);
	PlayDoorSound(false);
	dragon->SetActiveState(true);
	engine::Vec3 door = m_doorLocator->Position();
	// The dragon is put at the door before any swoop, so that its flight starts there. Other
	// movements, such as OverlapHome, leave it at this spot.
	dragon->SetRootPosition(door.x, door.y);
	ObjectAnim::PlayNewObjectAppear(dragon, true);
	dragon->ExitedHome(setToWander, m_drawnObject);
	dragon->HomeCurrentlyInside = nullptr;
	if (movement == ExitHomeMovementTypeID::SwoopNearby)
		Globals::SwoopOffGridObjectToLocationInCellRadius(dragon, NEARBY_CELLS, m_drawnObject->Position2D());
	else if (movement == ExitHomeMovementTypeID::SwoopToAnywhere)
		Globals::SwoopDropToFreeMetaCell(dragon);
	if (MusicManager::Exists())
		MusicManager::Instance()->TryStartOrContinueTrack();
}

void Component_MonsterHome::ForceDragonOutOfHome(Ref<Monster> dragon, ExitHomeMovementTypeID movement,
												 bool setToWander) {
	// Sleepers is searched only if nothing was erased from Relaxers. The error is for a dragon
	// found in neither list.
	if (std::erase(Relaxers, dragon) == 0 && std::erase(Sleepers, dragon) == 0) {
		Globals::ReportError("Trying to force a dragon out of a home that it's not in.");
		return;
	}
	if (dragon->HomeCurrentlyInside != this)
		Globals::ReportError(
			"Trying to force a dragon out of a home that the Monster.HomeCurrentlyInside doesn't think it's in.");
	ExitHome(dragon, movement, setToWander);
	if (currentSleeper == dragon)
		currentSleeper = nullptr;
	// Update stops calling UpdateSleepers once the queue is empty, so the meter must be taken down
	// here.
	if (Sleepers.empty())
		UpdateProgressMeterPresence();
}

void Component_MonsterHome::UpdateRelaxers() {
	if (!Monster::WouldBoardBeTooFullOfActiveMonstersWithNMore(1) && Globals::Chance(CHANCE_TO_LEAVE_IN_A_FRAME))
		EjectARelaxer();
}

void Component_MonsterHome::EjectARelaxer() {
	if (Relaxers.empty())
		return;
	// Copied before the erase, which ends the life of the element that front() refers to.
	Ref<Monster> dragon = Relaxers.front();
	Relaxers.erase(Relaxers.begin());
	ExitHome(dragon, ExitHomeMovementTypeID::SwoopNearby, true);
	if (dragon && Globals::Chance(CHANCE_TO_GREET))
		Shouts::Shout(ShoutCategoryID::Hi, ShoutPrefabID::FloatingTextPro_ShoutYelloPurple, dragon);
}

// Nobody gets the RefreshWorkCapacity that the waking methods give, so the sleepers leave without
// the good of their sleep.
int Component_MonsterHome::EjectAllMonstersWithoutRest() {
	int count = int(Sleepers.size() + Relaxers.size());
	// The exchange empties the member before the first dragon leaves, and the loop runs over the
	// old contents, which changes to the member can't disturb.
	for (const Ref<Monster> &dragon : std::exchange(Sleepers, {}))
		ExitHome(dragon, ExitHomeMovementTypeID::SwoopToAnywhere, false);
	currentSleeper = nullptr;
	for (const Ref<Monster> &dragon : std::exchange(Relaxers, {}))
		ExitHome(dragon, ExitHomeMovementTypeID::SwoopToAnywhere, true);
	UpdateProgressMeterPresence();
	return count;
}
