/*
 * Keeps the HUD button in line with the egg bank. OnLevelReady subscribes to the bank's updates,
 * and each update sets the button's visibility, its marker for unopened eggs and its label.
 * ShowFullStatus puts a temporary message over that label, which Update takes back when its time
 * is up.
 */
#include "liveops/egg_bank/Component_Lumo_EggBankButton.h"

#include "app/Game.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "foundation/text/ScriptLocalization.h"
#include "liveops/egg_bank/HwEggBankManager.h"

using View = Component_Lumo_EggBankButton;
namespace Bank = HwEggBankManager;

void View::Awake() {
	Object()->SetActive(false);
}

void View::OnLevelReady() {
	if (!Bank::IsFeatureActive() || Game::InAwayLevel())
		return;
	// Removed before it is added, so that a second call doesn't subscribe the button twice.
	Bank::Updated.Remove({this, &View::OnEggBankUpdated});
	Bank::Updated.Add({this, &View::OnEggBankUpdated});
	// Called directly because the bank may already hold eggs, for which no update would come.
	OnEggBankUpdated();
}

void View::OnEggBankUpdated() {
	Object()->SetActive(Bank::GetCollectedEggsCount() > 0 && Bank::IsFeatureActive());
	UnopenedEggsIndicator->SetActive(Bank::HasUnopenedEggs());
	// The bank may have been opened while the button still said that it is full.
	if (!Bank::IsFull())
		HideFullStatus();
	UpdateStatusLabel();
}

// With two eggs in a bank for six, the label reads 2/6.
void View::UpdateStatusLabel() {
	StatusLabel->SetText(Bank::IsFull() ? ScriptLocalization::Script::EggBank_HUD_Ready()
										: engine::Format("{0}/{1}", Bank::GetCollectedEggsCount(), Bank::MaxEggs));
}

void View::ShowFullStatus() {
	StatusLabel->SetText(ScriptLocalization::Script::EggBank_HUD_Full());
	TapToOpenTip->SetActive(true);
	// Starting over at the full time means that another egg that doesn't fit prolongs the message.
	m_fullStatusSecondsLeft = FullStatusShowTime;
}

void View::HideFullStatus() {
	m_fullStatusSecondsLeft = 0;
	TapToOpenTip->SetActive(false);
	UpdateStatusLabel();
}

void View::Update() {
	// Zero means that no message is running. HideFullStatus() sets it, so the label is restored
	// once and not in each frame.
	if (m_fullStatusSecondsLeft <= 0)
		return;
	m_fullStatusSecondsLeft -= engine::Clock::Delta();
	if (m_fullStatusSecondsLeft <= 0)
		HideFullStatus();
}

void View::Describe(engine::Description<View> &d) {
	d.Field("StatusLabel", &View::StatusLabel);
	d.Field("UnopenedEggsIndicator", &View::UnopenedEggsIndicator);
	d.Field("BounceOffMarker", &View::BounceOffMarker);
	d.Field("TapToOpenTip", &View::TapToOpenTip);
	d.Field("FullStatusShowTime", &View::FullStatusShowTime);
}
REGISTER_COMPONENT(Component_Lumo_EggBankButton)
