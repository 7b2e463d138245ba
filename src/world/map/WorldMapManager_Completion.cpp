// What the map shows after a win: a reward, and the levels that are open now.

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Strings.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "play_events/AdjustEvents.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"
#include "ui/tips/TomeTip.h"
#include "world/camera/CameraManager.h"
#include "world/map/Component_Lumo_LevelInfoPanel.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

namespace Script = ScriptLocalization::Script;
using engine::Ref;

// Plays what follows a win once the map is shown: a reward dialog, a rating or notification
// request, and the appearance of newly opened levels. ShowLevelCompletion leads through these
// steps as a routine, and two IDs in Game steer it. m_levelJustWon serves the dialogs and is
// cleared before the wait, while m_levelIDJustCompletedForFirstTime serves the appearance and
// stays set until that has been started. The reward comes first, because the rating step looks
// whether a dialog is already open.
engine::Routine WorldMapManager::ShowLevelCompletion() {
	Ref<Game> game = Game::Instance;
	TryShowRewardsDialog();
	if (game->m_levelIDJustCompletedForFirstTime.empty())
		co_return;
	TryShowRatingsDialog_AndClearLevelJustWonID();
	Location completed = GetLocationForLevelID(game->m_levelIDJustCompletedForFirstTime);
	if (!completed || completed->m_unlockList.empty()) {
		// With no location, or nothing to unlock, there is nothing to show later either, so the ID
		// is used up here.
		game->m_levelIDJustCompletedForFirstTime.clear();
		co_return;
	}
	completed->AddNewlyCompletedParticles();
	// They are open already, but it shall be seen how they appear. Secret ones just lie there.
	for (const Location &child : completed->m_unlockList)
		if (!child->IsSecret() && !child->ActiveLevelData()->EverCompleted())
			child->Object()->SetActive(false);
	co_await engine::Seconds{k_LEVEL_COMPLETION_DELAY};
	// Who has left already sees it at the next visit.
	if (game->m_currentScene != SceneID::Scene_WorldMap)
		co_return;
	// The tip is looked for first, since an open tip keeps the camera still and the level panel
	// shut while the children appear.
	bool isTipShowing = CheckForTomeTip(game->m_levelIDJustCompletedForFirstTime);
	TriggerLocationChildrenAppearance(completed, isTipShowing);
	game->m_levelIDJustCompletedForFirstTime.clear();
}

void WorldMapManager::TryShowRewardsDialog() {
	const std::string &levelID = Game::Instance->m_levelJustWon;
	engine::Def<LevelData> level = levelID.empty() ? nullptr : LevelDataManager::LevelData[levelID];
	if (!level || level->RewardPrefabNameEarned.empty())
		return;
	engine::Def<MatchObjectDefinition> reward = MatchObjectDefinition::Definitions[level->RewardPrefabNameEarned];
	// Cleared before the definition is checked, so a reward is announced once and a name without a
	// definition isn't tried again at the next visit.
	level->RewardPrefabNameEarned.clear();
	if (!reward)
		return;
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
						   Script::Level_MultiWinRewardGotten_Title(),
						   engine::Replace(Script::Level_MultiWinRewardGotten_Body(), "{0}", reward->Name()),
						   Script::Button_Awesome(), true, reward, true, nullptr, nullptr),
					   PopupAdditionMode::STACK);
	AudioManager::Play(&AudioManager::SFX_GotLevelProgressReward);
}

// Asks for one thing at most: with a dialog already open neither request is made, and the
// notification request comes only when TryShowRatingDialog returns false. The ID is cleared in
// every case, so a win gets one chance.
void WorldMapManager::TryShowRatingsDialog_AndClearLevelJustWonID() {
	Ref<Game> game = Game::Instance;
	if (!game->m_levelJustWon.empty() && PopupManager::ModalDialogs.empty() && !game->TryShowRatingDialog())
		game->TryAskForNotificationPermission();
	game->m_levelJustWon.clear();
}

bool WorldMapManager::CheckForTomeTip(const std::string &levelID) {
	for (const auto &[id, tip] : TomeTip::tipsRegular)
		if (tip->m_showInWorldMapAfterLevel == levelID) {
			TomeTip::ShowDialog(id);
			return true;
		}
	return false;
}

// Shows the children that pass VerifyChildLocation and aren't secret. The first of them alone
// draws the pawn, the camera, the panel and its own sound, or several new levels would pull the
// view about.
void WorldMapManager::TriggerLocationChildrenAppearance(Location completedLocation, bool isTipShowing) {
	Ref<WorldMap_UIEventHandler> hud = WorldMap_UIEventHandler::Instance();
	bool isFirst = true;
	for (const Location &child : completedLocation->m_unlockList) {
		if (!VerifyChildLocation(child, completedLocation) || child->IsSecret())
			continue;
		Ref<engine::SceneObject> object = child->Object();
		engine::Vec3 place = child->m_originalPosition;
		object->SetActive(true);
		child->UpdateElementVisibility();
		if (child->IsCamp()) {
			object->SetPosition(place);
		} else {
			// A new level starts on top of the completed one and slides to its own place, whereas
			// the camp appears where it belongs.
			object->SetPosition(completedLocation->Object()->Position());
			Tween::MoveTo(object, "NewLevelAppear_Slide", false, k_newLevelSlideOutAndPawnMoveSeconds, place.x,
						  place.y);
			Tween::PunchScale(object, "NewLevelAppear_PunchScale", 1.5f, 0.5f);
		}
		if (isFirst) {
			MovePawnTo(place.x, place.y);
			if (!isTipShowing && child->IsCamp()) {
				// No panel opens for the camp, so the camera goes straight to it, without the
				// sideways offset that MoveCameraTo adds.
				cameraManager->SwoopTo(place.x, place.y);
			} else if (!isTipShowing) {
				MoveCameraTo(child->ActiveLevelID());
				hud->LevelInfoPanelScript->ShowForLevel(child->ActiveLevelID());
			}
			if (child->IsCamp())
				AdjustEvents::OnHomeUnlock();
			else
				PlaySelectSound(child);
			isFirst = false;
		}
		if (child == hud->Location_Home && hud->CampLevelArrow)
			hud->CampLevelArrow->SetActive(true);
	}
	AudioManager::Play(&AudioManager::SFX_WorldLevelUnlock);
}
