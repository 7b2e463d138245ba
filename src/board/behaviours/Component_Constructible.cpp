/*
 * Turns a building site into its target through seconds of work. Init or InitFromSaveData sets the
 * target, timer and price; AddProgress runs the timer down, and Finish replaces the foundation
 * when it is done. The progress bar follows the work: it is attached when work arrives and taken
 * away after a few idle updates. A paid speed-up doesn't finish the site itself but cuts the time
 * left to one second, which builders must still work off. Awake has to find the foundation before
 * any work is added.
 */
#include "board/behaviours/Component_Constructible.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/meters/Component_ProgressMeter.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/shops/BuildMenu_ItemDefinition.h"
#include "engine/core/Description.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Slider.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "play_events/Track.h"
#include "save/records/SaveData_DrawnObject.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"

namespace {

// Work resets the counter to 0. Without more work the next updates count 1 and 2 and keep the bar,
// and the third reaches 3 and removes it.
constexpr int IDLE_FRAMES_UNTIL_THE_BAR_GOES = 3;
// This is both the time a speed-up leaves and the mark by which one is recognised after loading,
// so the two uses must keep the same value.
constexpr float SECONDS_LEFT_AFTER_SPEED_UP = 1;

} // namespace

void Component_Constructible::Awake() {
	m_foundation = Get<DrawnObject>();
}

// The menu item must not be null. Its price and target are taken over here, so the site needs no
// link to the menu later.
void Component_Constructible::Init(engine::Def<BuildMenu_ItemDefinition> buildMenuItem) {
	m_targetDefinition = buildMenuItem->ObjectDef;
	m_speedUpCost = buildMenuItem->SpeedUpCost;
	m_timeLeft = Timer(float(buildMenuItem->BuildTime_Hours), float(buildMenuItem->BuildTime_Mins),
					   float(buildMenuItem->BuildTime_Seconds));
}

// ---- The work ----

// The bar is there only while somebody builds.
void Component_Constructible::Update() {
	// The cap stops the count from growing without end and keeps the equality below true while the
	// site is idle: 2 becomes 3, and 3 stays 3.
	m_updatesSinceLastProgress = std::min(m_updatesSinceLastProgress + 1, IDLE_FRAMES_UNTIL_THE_BAR_GOES);
	if (m_updatesSinceLastProgress == IDLE_FRAMES_UNTIL_THE_BAR_GOES)
		RemoveBar();
	else
		FillBar();
}

// Work is refused once the site is done, has no target or is dying, so late builders can neither
// bring the bar back nor finish the site twice.
void Component_Constructible::AddProgress(float secondsOfWork) {
	if (!IsUnderConstruction())
		return;
	m_updatesSinceLastProgress = 0;
	// The bar is attached before the work is counted, so AddBar judges a speed-up by the time left
	// until now. The new progress shows at the next Update.
	if (!m_progressMeter)
		AddBar();
	m_timeLeft.Update(secondsOfWork);
	if (m_timeLeft.Done())
		Finish();
}

// The foundation is looked at last, and only when there is a target. A site loaded with an unknown
// target is therefore not under construction, and its time stands still.
bool Component_Constructible::IsUnderConstruction() const {
	return !Done && m_targetDefinition && !m_foundation->IsDying();
}

void Component_Constructible::Finish() {
	// Done is set before the replacement, so any work that arrives during or after it is turned
	// away by AddProgress.
	Done = true;
	RemoveBar();
	m_foundation->DestroyAndReplaceWith(m_targetDefinition, true);
	AudioManager::Play(&AudioManager::SFX_BuildingFinished);
	if (m_spedUp)
		Tween::ShakeCamera();
}

// ---- The bar ----

void Component_Constructible::AddBar() {
	// The meter is kept so that later work reuses this bar; AddProgress calls here only when none
	// is held.
	m_progressMeter = m_foundation->AttachProgressBar(PrefabDB::kPrefabName_ProgressBar_InWorldBuild, false, 0);
	m_progressMeter->TryInitSpeedUpButton({this, &Component_Constructible::Event_SpeedUpClicked});
	// A speed-up is not saved, but the little time that it leaves is.
	if (m_timeLeft.TimeLeft() <= SECONDS_LEFT_AFTER_SPEED_UP)
		m_progressMeter->ActivateSpeedUp();
	FillBar();
}

// Update calls this even when no bar is up, as in the first updates of an unworked site, hence
// both null checks.
void Component_Constructible::FillBar() {
	if (m_progressMeter && m_progressMeter->ProgressBarSlider)
		m_progressMeter->ProgressBarSlider->SetValue(m_timeLeft.PercentElapsed());
}

void Component_Constructible::RemoveBar() {
	if (m_progressMeter)
		m_progressMeter->DetachProgressBar();
	// Clearing the reference makes repeated calls from idle updates harmless and lets the next
	// work attach a new bar.
	m_progressMeter = nullptr;
}

// ---- For gems ----

void Component_Constructible::Event_SpeedUpClicked() {
	// The click only asks. Nothing is charged until the confirmation callback runs, and the price
	// shown is the one that it charges.
	PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
						   ScriptLocalization::Script::Dialog_SpeedUpConstruction_Title(),
						   ScriptLocalization::Script::Dialog_SpeedUpConstruction_Body(), CurrencyID::Premium,
						   m_speedUpCost, true, nullptr, false,
						   {this, &Component_Constructible::Event_SpeedUpConfirmed}, nullptr),
					   PopupAdditionMode::STACK);
}

// All conditions are tested again, because building can go on while the dialog is open. If it
// opened with 5 seconds left and 0.8 remain on confirmation, 0.8 <= 1 ends the call without a
// charge.
void Component_Constructible::Event_SpeedUpConfirmed() {
	// What is done in a moment costs nothing, and a speed-up that was saved is not sold again.
	if (m_spedUp || m_timeLeft.TimeLeft() <= SECONDS_LEFT_AFTER_SPEED_UP || !IsUnderConstruction())
		return;
	if (!Currencies::CanAfford(CurrencyID::Premium, m_speedUpCost)) {
		Globals::ReportError("Somehow confirmed a speed up when the player can't afford it. Cost: " +
							 engine::ToText(m_speedUpCost) + " " + engine::ToText(CurrencyID::Premium));
		return;
	}
	// Set before the charge, this makes a second confirmation return early, so the price is paid
	// once. Finish also reads it to decide on the camera shake.
	m_spedUp = true;
	// Builders rest under the dialog, so the bar has mostly gone by now.
	if (m_progressMeter)
		m_progressMeter->ActivateSpeedUp();
	Globals::CreateFromPrefabAt(PrefabDB::kPrefabName_Particles_SpeedUp, m_foundation->DrawnObjectPosition());
	// With one second left, AddProgress still needs that much work: three steps of 0.4 seconds
	// pass the end on the third, and Finish runs from there.
	m_timeLeft.TimeTravelTo(SECONDS_LEFT_AFTER_SPEED_UP);
	AudioManager::PlayAt(&AudioManager::SFX_SpeedUpBuild, Object());
	// The charge is booked against the foundation's kind and GUID, as the target building doesn't
	// exist yet.
	Currencies::Charge(CurrencyID::Premium, m_speedUpCost, EnumEconSpendType::SPEEDUP, m_foundation->Definition,
					   int64_t(m_foundation->GUID()));
	Track::SpendGems(DrawnObject::CurrentLevel()->ID, m_speedUpCost, "Build Speed Up");
	Track::SpendGems_SpeedUpBuild(m_speedUpCost);
}

// ---- Saving ----

SaveData_Constructible Component_Constructible::GetSaveDataObject() const {
	// When the target is unknown, the name from the last load is written back, so loading and
	// saving again doesn't lose it.
	return {m_targetDefinition ? m_targetDefinition->PrefabName : m_savedTargetName, m_timeLeft.GetSaveDataObject(),
			m_speedUpCost};
}

// Done and m_spedUp are not part of the record. An unknown target is reported, but the time and
// price are still restored and so survive the next save.
void Component_Constructible::InitFromSaveData(const SaveData_Constructible &data) {
	m_savedTargetName = data.m_targetPrefabName;
	m_targetDefinition = MatchObjectDefinition::TryGetDef(data.m_targetPrefabName);
	if (!m_targetDefinition)
		Globals::ReportError("A saved building site is to become a kind that doesn't exist: " +
							 data.m_targetPrefabName);
	m_timeLeft = Timer(data.m_timeLeft);
	m_speedUpCost = data.m_speedUpCost;
}

// A template has nothing to set in it.
void Component_Constructible::Describe(engine::Description<Component_Constructible> &d) {}
REGISTER_COMPONENT(Component_Constructible)
