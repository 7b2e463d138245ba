/*
 * Drives the interface over the world map. On start a routine refreshes the star count and the
 * buttons, settles which buttons this player sees, then waits for a calm moment before it lets the
 * live event announce itself. After that the code is led by presses and by calls from other
 * features, and most handlers pass the work on to a manager or a dialog. What is shown comes from
 * state held elsewhere, such as the rating package, the level data and the debug flags, so the
 * update methods must be called again when that state changes.
 */
#include "world/map/WorldMap_UIEventHandler.h"

#include "ads_crm/crm/Modal_CRMCodeRedeemPopup.h"
#include "ads_crm/offers/Component_Lumo_CRMOfferButton.h"
#include "app/Game.h"
#include "app/player/SaveLoad.h"
#include "devtools/commands/Commands.h"
#include "economy/billing/Component_Lumo_ModalCollectDailyGems.h"
#include "economy/billing/Component_Lumo_ModalDailyPassConfirm.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "foundation/DEBUG.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/user/UserData.h"
#include "level/LevelDataManager.h"
#include "platform/RatingPackage.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/Component_VictoryPopup.h"
#include "ui/hud/HudParts.h"
#include "ui/tips/Lumo_TomeTipDialog.h"
#include "world/cinematics/HwCinematicController.h"
#include "world/map/Component_Lumo_LevelInfoPanel.h"
#include "world/map/Component_Lumo_ModalRateApp.h"
#include "world/map/HwIvroHud.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"

namespace Script = ScriptLocalization::Script;
using engine::Ref;

namespace {

// Compared with UserData::nUserType in SetUp; a player of another type gets the four cheat buttons
// hidden.
constexpr int DEVELOPER_USER_TYPE = 5;

} // namespace

void WorldMap_UIEventHandler::Start() {
	StartRoutine(SetUp());
}

// Runs as a routine because it has to wait twice: first for a fixed time, then for a condition.
// What stands before the first co_await doesn't depend on either wait.
engine::Routine WorldMap_UIEventHandler::SetUp() {
	// The prompt doesn't belong to this object and can still hold the delegate from an earlier
	// visit to the map. Without the test each visit would add another, and one prompt would be
	// answered several times.
	if (RatingPackage::OnPrompt.IsEmpty())
		RatingPackage::OnPrompt.Add(m_ratingDelegate);
	UpdateUI();
	UpdateDebugState();
	// The seven buttons below are set only after this half second, so whatever else changes them
	// in that time is overwritten.
	co_await engine::Seconds{0.5f};
	for (const Ref<engine::SceneObject> &button : {CloudButtonObj, DiscussButtonObj, TwitterButtonObj})
		SetShown(button, false);
	for (const Ref<engine::SceneObject> &button : {CheatUnlockAllLButtonObj, CheatSkipToLastLevelButtonObj,
												   CheatTestPurchaseButtonObj, CheatDeleteDataButtonObj})
		SetShown(button, UserData::nUserType == DEVELOPER_USER_TYPE);
	// AnnounceEvent stacks its screen on top of what is open, so it must not run while a popup, a
	// scene change or a cinematic is under way.
	co_await engine::Until{[this] { return IsQuiet(); }};
	AnnounceEvent();
}

// The flight to a struck tower and what the guide says of it come before anything unasked.
bool WorldMap_UIEventHandler::IsQuiet() const {
	// All four conditions must hold at the same moment. A level id left in
	// m_levelIDJustCompletedForFirstTime holds the announcement back until it is cleared, even
	// with no popup open.
	return PopupManager::IsQuiet() && !Game::IsChangingScenes &&
		   Game::Instance->m_levelIDJustCompletedForFirstTime.empty() && !HwCinematicController::Playing();
}

// Each of the three reads the current state afresh, so this may be called again whenever something
// changed. The camera labels are not part of it; they have UpdateDebugState.
void WorldMap_UIEventHandler::UpdateUI() {
	UpdateStarCount();
	UpdateRateButtonState();
	UpdateRewardedVideoButton();
}

void WorldMap_UIEventHandler::UpdateStarCount() {
	// The label is optional, and the container below is shown with or without it.
	if (Label_StarCount)
		Label_StarCount->SetText(engine::ToText(LevelDataManager::TotalStarsEarned()));
	SetShown(OldStarCountContainer, true);
}

// The flags are read only at the time of the call, so a flag switched later takes effect with the
// next call.
void WorldMap_UIEventHandler::UpdateDebugState() {
	SetShown(Label_Debug_CameraText, DEBUG::CameraDebugCoordsEnabled);
	SetShown(Label_Debug_CameraState, DEBUG::CameraDebugStateEnabled);
}

// ---- Buttons ----

void WorldMap_UIEventHandler::ToggleCampLevelButtonArrow(bool on) {
	SetShown(CampUIButtonArrow, on);
}

void WorldMap_UIEventHandler::CampButtonClicked() {
	// The marker on the map decides whether the camp can be entered: if it is missing or inactive,
	// the player gets an explanation instead of the level.
	if (CampLevelMarker && CampLevelMarker->IsActive())
		WorldMapManager::Instance()->LevelClicked(Location_Home);
	else
		PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(Script::Dialog_CampButtonFail_Title(),
																				 Script::Dialog_CampButtonFail_Body()),
						   PopupAdditionMode::STACK);
	// The arrow goes in both cases, since the player has now found the button it points at.
	ToggleCampLevelButtonArrow(false);
}

void WorldMap_UIEventHandler::Event_StarCountPressed() {
	HwAnalyticsHelper::SendUIEvent("HUD", "StarCount");
	TellStarsEarned();
}

// Works as a switch: a second press turns the flag off again. The manager gets the same call
// either way, and it comes after the flag has changed.
void WorldMap_UIEventHandler::UnlockAllLevelsButtonClicked() {
	DEBUG::UnlockAllLevels = !DEBUG::UnlockAllLevels;
	WorldMapManager::Instance()->DEBUG_SHOW_ALL_LOCATIONS();
}

void WorldMap_UIEventHandler::SkipToLastLevelButtonClicked() {
	WorldMapManager::Instance()->JumpToHighestUnlockedLevel();
}

void WorldMap_UIEventHandler::TestPurchaseButtonClicked() {
	ConsoleCommandsNew::TestPurchase();
}

// The press itself deletes the saves; no question is asked in this method.
void WorldMap_UIEventHandler::DeleteSavesButtonClicked() {
	SaveLoad::DELETE_ALL_SAVES();
}

// ---- Rating the game ----

void WorldMap_UIEventHandler::UpdateRateButtonState() {
	// The button is for players who put the question off and have neither declined nor rated
	// since. Someone who chose later and then rated this version passes the first two tests but
	// fails the third, so the button is hidden.
	SetShown(RateButtonObj, RatingPackage::WasRemindLaterChosen() && !RatingPackage::HasDeclinedAnyVersion() &&
								!RatingPackage::HasRatedThisVersion());
}

void WorldMap_UIEventHandler::HideRateButton() {
	SetShown(RateButtonObj, false);
}

void WorldMap_UIEventHandler::RateButtonClicked() {
	// UpdateRateButtonState hides the button once this version is rated, so arriving here in that
	// state means the button was not refreshed in time.
	if (RatingPackage::HasRatedThisVersion()) {
		Globals::ReportError(
			"This version has already been rated, but somehow the Rate Button was clicked in the World HUD.");
#ifdef NDEBUG
		// With NDEBUG defined the click ends here after one report. Without it the method goes on,
		// and ShowRateAppModal reports the same state a second time.
		return;
#endif
	}
	ShowRateAppModal();
}

// Static, so that m_ratingDelegate can hold it as a plain function that needs no map object when
// the prompt comes.
void WorldMap_UIEventHandler::ShowRateAppModal() {
	if (RatingPackage::HasRatedThisVersion())
		Globals::ReportError("This version has already been rated, but something requested showing the Rate Modal.");
}

// ---- Offers ----

void WorldMap_UIEventHandler::ShowCRMOfferButton(std::shared_ptr<QDCRMOffer> offer) {
	// An offer that comes while the button is already active is dropped, so the first one stays
	// until the button is hidden. The offer is moved from only when it is really shown.
	if (crmOfferButton && !crmOfferButton->Object()->IsActiveSelf())
		crmOfferButton->Show(std::move(offer));
}

void WorldMap_UIEventHandler::HideCRMOfferButton() {
	if (crmOfferButton)
		crmOfferButton->Hide();
}

void WorldMap_UIEventHandler::ShowCRMCodeRedeemPopup() {
	if (CRMCodeRedeemPopup)
		CRMCodeRedeemPopup->Show();
}

void WorldMap_UIEventHandler::ShowForPremiumCurrencySubscription(
	engine::Def<PremiumCurrencyPackDefinition> definition) {
	Modal_DailyPassConfirm->ShowForSubscription(definition);
}

void WorldMap_UIEventHandler::Describe(engine::Description<WorldMap_UIEventHandler> &d) {
	using Hud = WorldMap_UIEventHandler;
	d.Field("LoadTransitionScreen", &Hud::LoadTransitionScreen);
	d.Field("LoadTransitionLabel", &Hud::LoadTransitionLabel);
	d.Field("LoadTransitionProgressBar", &Hud::LoadTransitionProgressBar);
	d.Field("LoadTransitionProgressLabel", &Hud::LoadTransitionProgressLabel);
	d.Field("Label_StarCount", &Hud::Label_StarCount);
	d.Field("OldStarCountContainer", &Hud::OldStarCountContainer);
	d.Field("ChaliceObj", &Hud::ChaliceObj);
	d.Field("rewardedVideoButton", &Hud::rewardedVideoButton);
	d.Field("levelLootChest", &Hud::levelLootChest);
	d.Field("crmOfferButton", &Hud::crmOfferButton);
	d.Field("CRMOffer_Menu", &Hud::CRMOffer_Menu);
	d.Field("CRMCodeRedeemPopup", &Hud::CRMCodeRedeemPopup);
	d.Field("RateButtonObj", &Hud::RateButtonObj);
	d.Field("CloudButtonObj", &Hud::CloudButtonObj);
	d.Field("DiscussButtonObj", &Hud::DiscussButtonObj);
	d.Field("TwitterButtonObj", &Hud::TwitterButtonObj);
	d.Field("CheatUnlockAllLButtonObj", &Hud::CheatUnlockAllLButtonObj);
	d.Field("CheatSkipToLastLevelButtonObj", &Hud::CheatSkipToLastLevelButtonObj);
	d.Field("CheatTestPurchaseButtonObj", &Hud::CheatTestPurchaseButtonObj);
	d.Field("CheatDeleteDataButtonObj", &Hud::CheatDeleteDataButtonObj);
	d.Field("DailyPassHudButton", &Hud::DailyPassHudButton);
	d.Field("Modal_DailyPassConfirm", &Hud::Modal_DailyPassConfirm);
	d.Field("Modal_CollectDailyGems", &Hud::Modal_CollectDailyGems);
	d.Field("PremiumMenu_Menu", &Hud::PremiumMenu_Menu);
	d.Field("Modal_RateApp", &Hud::Modal_RateApp);
	d.Field("LevelInfoPanelScript", &Hud::LevelInfoPanelScript);
	d.Field("Location_Home", &Hud::Location_Home);
	d.Field("CampLevelMarker", &Hud::CampLevelMarker);
	d.Field("CampLevelArrow", &Hud::CampLevelArrow);
	d.Field("CampUIButtonArrow", &Hud::CampUIButtonArrow);
	d.Field("IvrosLevel", &Hud::IvrosLevel);
	d.Field("IvrosLevelArrow", &Hud::IvrosLevelArrow);
	d.Field("Label_Debug_CameraText", &Hud::Label_Debug_CameraText);
	d.Field("Label_Debug_CameraState", &Hud::Label_Debug_CameraState);
	d.Field("TomeTipWindowComponent", &Hud::TomeTipWindowComponent);
	// The member's trailing underscore keeps it apart from the class of the same name; the
	// described name goes without it.
	d.Field("HwCinematicController", &Hud::HwCinematicController_);
	d.Field("ivroHud", &Hud::ivroHud);
	d.Field("victoryPopup", &Hud::victoryPopup);
	// The operations are all handlers without arguments. WatchRewardedVideoConfirmed is not among
	// them because its dialog reaches it through a callback set in code.
	d.Operation("CampButtonClicked", &Hud::CampButtonClicked);
	d.Operation("SettingsButtonClicked", &Hud::SettingsButtonClicked);
	d.Operation("Event_StarCountPressed", &Hud::Event_StarCountPressed);
	d.Operation("UnlockAllLevelsButtonClicked", &Hud::UnlockAllLevelsButtonClicked);
	d.Operation("SkipToLastLevelButtonClicked", &Hud::SkipToLastLevelButtonClicked);
	d.Operation("RateButtonClicked", &Hud::RateButtonClicked);
	d.Operation("CloudButtonClicked", &Hud::CloudButtonClicked);
	d.Operation("EventButtonClicked", &Hud::EventButtonClicked);
	d.Operation("EventConfirmationCancelled", &Hud::EventConfirmationCancelled);
	d.Operation("WatchRewardedVideoButtonClicked", &Hud::WatchRewardedVideoButtonClicked);
	d.Operation("TestPurchaseButtonClicked", &Hud::TestPurchaseButtonClicked);
	d.Operation("DeleteSavesButtonClicked", &Hud::DeleteSavesButtonClicked);
}
REGISTER_COMPONENT(WorldMap_UIEventHandler)
