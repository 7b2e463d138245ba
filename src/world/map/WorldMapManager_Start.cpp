// The first moment on the map.
#include "ads_crm/offers/CRMOfferManager.h"
#include "ads_crm/offers/HwCRMOfferHelper.h"
#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "app/Game.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Colliders.h"
#include "foundation/text/LanguageManager.h"
#include "framework/HwServices.h"
#include "level/LevelData.h"
#include "social/HwFriendUtils.h"
#include "social/HwUserModel.h"
#include "ui/hud/HUDButtonSpotManager.h"
#include "ui/hud/HudParts.h"
#include "ui/sound/MusicManager.h"
#include "world/camera/CameraManager.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

using engine::Ref;

// Prepares the map in two steps: Start sets up the markers, the camera bounds, the towers and the
// routine that follows a win, and OnWorldFinishedLoading adds the music, the pawn's place, the
// profile and the offers. Start relies on the tower counts made by Init, and on a HUD that has its
// IvrosLevel. Whether that level is completed decides between the pawn and an arrow, so a new
// player sees the arrow alone.
void WorldMapManager::Start() {
	Ref<WorldMap_UIEventHandler> hud = WorldMap_UIEventHandler::Instance();
	bool hasBegun = IsLevelCompleted(hud->IvrosLevel->m_levelID);
	markerPawn->SetActive(hasBegun);
	SetShown(hud->IvrosLevelArrow, !hasBegun);
	cameraManager->bounds = boundsCollider->WorldBounds();
	InitGrubbetTowers();
	LanguageManager::LanguageChanged.Add({this, &WorldMapManager::FollowLanguage});
	AskForFriends();
	StartRoutine(ShowLevelCompletion());
	// A camp that has yet to appear will do so in the middle of the view, and its button needs no arrow.
	bool isCampNew = hud->CampLevelMarker && hud->CampLevelMarker->IsActive() && hud->Location_Home &&
					 !hud->Location_Home->m_regularLevelData->HomeStats;
	// This also hides the arrow when the camp has its HomeStats already or the HUD lacks one of
	// its parts.
	SetShown(hud->CampUIButtonArrow, isCampNew);
	if (const std::string &won = Game::Instance->m_levelIDJustCompletedForFirstTime; !won.empty())
		HwCRMOfferHelper::RequestLevelCompletedOffer(won);
}

void WorldMapManager::TellFriendsAboutBestLevel() const {
	auto me = HwFriendUtils::GetMyProfile();
	Location highest = GetHighestUnlockedLevel();
	// Without a profile or an unlocked level there is nothing to tell, and an unchanged best level
	// needs no update.
	if (!me || !highest || highest->m_levelID == me->BestLevelId)
		return;
	// A full copy is sent with one field changed, so the rest of the profile stays as it was.
	HwUserModel changed = *me;
	changed.BestLevelId = highest->m_levelID;
	HwFriendUtils::UpdateMyProfile(changed);
}

void WorldMapManager::OnWorldFinishedLoading() {
	if (MusicManager::Exists())
		MusicManager::Instance()->StartTrack();
	ForcePawnToMostRecentLevel();
	TellFriendsAboutBestLevel();
	if (HUDButtonSpotManager::Exists())
		HUDButtonSpotManager::Instance()->UpdateButtonVisibility();
	// Only the offers below depend on the services; the music, the pawn and the buttons must work
	// without them.
	if (!HwServices::isReady())
		return;
	HwServices::GetCRMOfferService()->LoadOffers();
	CRMOfferManager::Instance().UpdateLoginCounter();
	HwServices::GetCRMOfferService()->ShowOffer(nullptr);
}
