/*
 * Runs the HUD button that offers a reward for watching an advertisement. At the start a random
 * prefab is picked for the icon, and RefreshButtonRewardIcon draws it. A tap opens a question, and
 * only its confirming button leads on to the advertisement. Whether the button should show at all
 * is left to the AdManager, and the HUDButtonSpotManager is told to look again after each tap.
 */
#include "ui/hud/buttons/HUD_Button_Ad.h"

#include "ads_crm/ads/AdManager.h"
#include "analytics/InnerMetrics.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Chance.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/records/SaveData_InnerMetrics.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/HUDButtonSpotManager.h"

namespace Script = ScriptLocalization::Script;

// Exists is asked first so that Instance is not used in a scene without this button.
engine::Ref<engine::SceneObject> HUD_Button_Ad::AdButtonObj() {
	return Exists() ? Instance()->Object() : nullptr;
}

bool HUD_Button_Ad::WantsToShow() const {
	return AdManager::MeetsCriteriaForShowingAd();
}

void HUD_Button_Ad::SetPrefabForReward() {
	// With an empty list the earlier choice stays. At the start that is none, and
	// RefreshButtonRewardIcon then draws nothing.
	if (!PossibleRewardPrefabs.empty())
		m_prefabForCurrentReward = Globals::RandomElement(PossibleRewardPrefabs);
}

void HUD_Button_Ad::RefreshButtonRewardIcon() {
	if (!m_prefabForCurrentReward)
		return;
	DrawnObject::CreateIcon_ForLumo(m_prefabForCurrentReward->Name(), m_drawnButtonIcon, false);
	// Enabled only after the icon has been made, so the button does not show an empty one.
	m_drawnButtonIcon->SetEnabled(true);
}

void HUD_Button_Ad::Event_Pressed() {
	HwAnalyticsHelper::SendUIEvent("HUD", "Ad");
	// Stamped when the question opens, not when it is answered, so a player who declines has seen
	// a dialog just as well.
	InnerMetrics::Data().TimeStamp_MostRecentAdDialog = TimeStamp::Current();
	// Event_TriggerAd belongs to the button that agrees. The button that hides the offer has no
	// callback of its own, and closing the question runs the empty Event_DialogClosed.
	PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
						   Script::Dialog_WatchAdConfirm_Title(), Script::Dialog_WatchAdConfirm_Body(),
						   Script::Button_WatchForEgg(), Script::Button_HideThis(),
						   {this, &HUD_Button_Ad::Event_TriggerAd}, nullptr, {this, &HUD_Button_Ad::Event_DialogClosed},
						   false, true, MatchObjectDefinition::Definitions[PrefabDB::kPrefabName_CategoryMysteryEggs],
						   true),
					   PopupAdditionMode::STACK);
	HUDButtonSpotManager::Instance()->UpdateButtonVisibility();
}

void HUD_Button_Ad::Event_TriggerAd() {
	// A fresh pick from the same list. With one prefab it matches the icon; with several it may
	// differ.
	AdManager::TryShowRewardedAd(Globals::RandomElement(PossibleRewardPrefabs), nullptr);
}

void HUD_Button_Ad::Describe(engine::Description<HUD_Button_Ad> &d) {
	// Templates fill these fields by name, so the strings must stay in step with them.
	d.Field("PossibleRewardPrefabs", &HUD_Button_Ad::PossibleRewardPrefabs);
	d.Field("m_drawnButtonIcon", &HUD_Button_Ad::m_drawnButtonIcon);
	d.Operation("Event_Pressed", &HUD_Button_Ad::Event_Pressed);
}
REGISTER_COMPONENT(HUD_Button_Ad)
