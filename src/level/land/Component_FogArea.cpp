// What stands over fog: its texts and what a tap does.

#include "level/land/Component_FogArea.h"

#include "board/meters/Component_ProgressMeter.h"
#include "board/object/DrawnObject.h"
#include "economy/billing/Component_Lumo_PremiumLand.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/core/Description.h"
#include "engine/widgets/Slider.h"
#include "foundation/assets/PrefabDB.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/goals/Goal.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/motion/Component_BaseAnimTween.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/Localization_TextObjectToggler.h"
#include "ui/tips/TomeTip.h"

using engine::Ref;

// Looks up the group's goal, then brings the texts and icons in line with it. A null level, a
// level without data and a group without a goal all leave m_fogGoal empty, and the area then
// counts as keyed.
bool Component_FogArea::Init(FogGroupID group, Ref<Level> level) {
	m_drawnObject = Get<DrawnObject>();
	m_fogGroup = group;
	if (level && level->Data && level->FogGoals().ContainsKey(group))
		m_fogGoal = level->FogGoals()[group];
	// Methods that read the goal lean on this flag instead of a null check, so it has to be
	// settled before the updates below.
	isKeyedFog = !m_fogGoal;
	// Land can be bought below its dragon power, and goals of fog are counted anew at every load.
	if (IsAnyPremiumType() && IsPremiumLandBought())
		m_fogGoal->ForceComplete();
	UpdateCountText();
	// Runs after ForceComplete, so that bought land starts out with its exclamation mark and tap
	// text.
	UpdateIconAndTextColor();
	return true;
}

// False for keyed fog, which has no goal, so callers need no check of their own.
bool Component_FogArea::IsPremium() const {
	return m_fogGoal && m_fogGoal->GoalType == GameActionTypeID::PremiumLand;
}

bool Component_FogArea::IsPremium2() const {
	return m_fogGoal && m_fogGoal->GoalType == GameActionTypeID::PremiumLand2;
}

bool Component_FogArea::IsPremium3() const {
	return m_fogGoal && m_fogGoal->GoalType == GameActionTypeID::PremiumLand3;
}

// Whatever is neither the third nor the second kind gets the first id, even an area that is not
// premium, so callers ask IsAnyPremiumType first.
const char *Component_FogArea::PremiumLandId() const {
	return IsPremium3() ? "premium_land_3" : IsPremium2() ? "premium_land_2" : "premium_land";
}

bool Component_FogArea::IsPremiumLandBought() const {
	return IsPremium3()   ? ShopSaveManager::DidPurchasePremiumLand3
		   : IsPremium2() ? ShopSaveManager::DidPurchasePremiumLand2
						  : ShopSaveManager::DidPurchasePremiumLand;
}

// ---- What is seen of it ----

void Component_FogArea::EnableFogAreaVisibility() {
	ShowMarker(true);
	if (isKeyedFog)
		return;
	// A finished goal has nothing left to measure, so a meter from an earlier call goes.
	if (m_fogGoal->Complete()) {
		KillProgressMeter();
		return;
	}
	constexpr float BELOW = -1.1f;
	// The meter is attached once and kept through repeated calls. KillProgressMeter empties the
	// reference, which lets a later call attach a new one.
	if (!m_progressMeter)
		m_progressMeter = m_drawnObject->AttachProgressBar(PrefabDB::kPrefabName_ProgressBar_Fog, false, BELOW);
	UpdateMeter();
}

void Component_FogArea::DisableFogAreaVisibility() {
	ShowMarker(false);
	if (!isKeyedFog)
		KillProgressMeter();
}

// While it clears it needs its frames, whatever touches it.
void Component_FogArea::ShowMarker(bool visible) {
	Object()->SetActive(visible || m_inCompletionPhase);
}

// Can be called again at will: the second time the reference is empty and nothing is detached.
void Component_FogArea::KillProgressMeter() {
	if (m_progressMeter && m_drawnObject)
		m_drawnObject->DetachProgressBar();
	m_progressMeter = nullptr;
}

// ---- Texts ----

std::string Component_FogArea::GetIndicatorTextAppend() const {
	// The space parts the count from the localized text before it.
	return " " + m_fogGoal->CountLabelText();
}

// Without a meter it does nothing, and keyed fog never gets one. With 3 done of 12 the slider
// stands at 0.25.
void Component_FogArea::UpdateMeter() {
	if (m_progressMeter && m_progressMeter->ProgressBarSlider)
		m_progressMeter->ProgressBarSlider->SetValue(float(m_fogGoal->TimesDoneSoFar) /
													 float(m_fogGoal->TimesToComplete));
}

void Component_FogArea::UpdateCountText() {
	if (isKeyedFog)
		return;
	if (TextObjectToggler)
		TextObjectToggler->SetText_ByLocKey(m_fogGoal->m_locKey_text, "", GetIndicatorTextAppend());
	UpdateMeter();
	if (InLevel_UIEventHandler::Exists())
		InLevel_UIEventHandler::Instance()->FogCountChanged(this);
}

// Switches between two faces: info icon and count while the goal is open, exclamation mark, tap
// text and pulse once it is complete.
void Component_FogArea::UpdateIconAndTextColor() {
	if (isKeyedFog)
		return;
	bool complete = m_fogGoal->Complete();
	SetShown(InfoIcon, !complete);
	SetShown(ExclamationIcon, complete);
	SetShown(TapToUnlockToggler, complete);
	SetShown(TextObjectToggler, !complete);
	if (TweenPulser)
		TweenPulser->SetEnabled(complete);
	if (!complete)
		return;
	// Meeting the goal does not open premium land by itself. Until the land is bought, the tap
	// text is swapped for one of its own.
	if (IsAnyPremiumType() && !IsPremiumLandBought() && TapToUnlockToggler)
		TapToUnlockToggler->SetText_ByLocKey("Script/PremiumFog_UnlockNow");
	KillProgressMeter();
}

// ---- What the player does ----

void Component_FogArea::SendFunnelStep(const char *type) const {
	HwAnalyticsHelper::SendStoreFunnelIAPEvent(PremiumLandId(), type,
											   Component_Lumo_PremiumLand::PackOf(PremiumLandId()), "camp");
}

// Only announces that the goal is met. The fog stays until a tap or another caller starts Unfog.
void Component_FogArea::GoalComplete() {
	if (IsAnyPremiumType())
		SendFunnelStep("achieve");
	UpdateIconAndTextColor();
	AudioManager::Play(&AudioManager::SFX_FogAreaCompleted);
	TomeTip::ShowGameTip(GameTipTypeID::Tip_EvilFog);
}

void Component_FogArea::Tapped() {
	// A second tap during the clearing would set the delay anew and play the sound again.
	if (isKeyedFog || m_inCompletionPhase)
		return;
	// Still held, it would take the next tap as a wish to be let go, and show no panel.
	m_drawnObject->Deselect();
	Ref<InLevel_UIEventHandler> hud =
		InLevel_UIEventHandler::Exists() ? InLevel_UIEventHandler::Instance() : Ref<InLevel_UIEventHandler>();
	bool complete = m_fogGoal->Complete();
	// Premium land clears on a tap only when its goal is met and it is bought; otherwise the tap
	// leads to its panel.
	if (IsAnyPremiumType()) {
		if (complete && IsPremiumLandBought()) {
			Unfog();
			return;
		}
		if (hud)
			hud->TryShowPremiumLandFogGoalInfoPanel(complete, PremiumLandId());
		// The funnel steps are sent only once the goal is met. Before that, a tap does no more
		// than show the panel.
		if (complete) {
			SendFunnelStep("itemClicked");
			SendFunnelStep("storeOpen");
		}
	} else if (complete) {
		Unfog();
		KillProgressMeter();
	} else if (hud) {
		hud->TryShowFogGoalInfoPanel(this);
	}
}

// Lists what a template sets. Goal, group and tiles come in through Init and Add.
void Component_FogArea::Describe(engine::Description<Component_FogArea> &d) {
	d.Field("InfoIcon", &Component_FogArea::InfoIcon);
	d.Field("ExclamationIcon", &Component_FogArea::ExclamationIcon);
	d.Field("TweenPulser", &Component_FogArea::TweenPulser);
	d.Field("TextObjectToggler", &Component_FogArea::TextObjectToggler);
	d.Field("TapToUnlockToggler", &Component_FogArea::TapToUnlockToggler);
}
REGISTER_COMPONENT(Component_FogArea)
