/*
 * Shows the bank's eggs, progress and price, and asks for confirmation before they are bought.
 * OnEggBankUpdated redraws everything from the manager, both at each Show and on Updated events
 * while the dialog is enabled. OnOpenBank hides the dialog and puts a purchase popup in its place,
 * whose answer leads to CompletePurchase or, through CancelPurchase, back to Show.
 */
#include "liveops/egg_bank/Modal_EggBank.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Format.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "liveops/egg_bank/HwEggBankManager.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/ModalDialogDefinition.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/HudParts.h"
#include "ui/menus/Lists.h"
#include "ui/sound/AudioManager.h"

namespace Bank = HwEggBankManager;
namespace Script = ScriptLocalization::Script;

void Modal_EggBank::Show() {
	ShowHudIcon(MysteryEggIcon, PrefabDB::kPrefabName_EggBankMystery, false);
	// The effect has to exist before OnEggBankUpdated runs below, as that shows or hides it
	// according to whether the bank is full. Later showings use the same one.
	if (!MysteryEggFx)
		MysteryEggFx = Globals::CreateParticlesOverUI(PrefabDB::kPrefabName_EggBankMysteryActive_InBankFX,
													  mysteryEggContainer, mysteryEggContainer->Object());
	ShowHudIcon(MirtAnimatedIcon, "Mirt_Idle", true);
	Transition->Show();
	AudioManager::Play(&AudioManager::OpenedEggBank);
	// Updated events fired while the dialog was disabled never reached it, so it catches up here.
	OnEggBankUpdated();
}

void Modal_EggBank::Hide() {
	Transition->Hide();
}

void Modal_EggBank::OnEnable() {
	Bank::Updated.Add({this, &Modal_EggBank::OnEggBankUpdated});
}

void Modal_EggBank::OnDisable() {
	// Undoes what OnEnable added, so that a disabled dialog doesn't redraw and the next OnEnable
	// doesn't add a second handler.
	Bank::Updated.Remove({this, &Modal_EggBank::OnEggBankUpdated});
}

void Modal_EggBank::OnEggBankUpdated() {
	std::vector<std::any> eggs, steps;
	// The loop covers all places, not just the filled ones. With 4 eggs the last two entries are a
	// null egg and a false step, which keeps both lists at six.
	for (int i = 0; i < Bank::MaxEggs; i++) {
		eggs.emplace_back(Bank::GetEggAt(i));
		steps.emplace_back(i < Bank::GetCollectedEggsCount());
	}
	EggList->SetData(eggs);
	ProgressBarList->SetData(steps);
	SetShown(MysteryEggFx, Bank::CanGetMysteryEgg());
	// With 4 eggs the first text is formatted with the 2 still lacking; the full bank has a text
	// of its own without a number.
	mysteryEggLabel->SetText(Bank::IsFull() ? Script::EggBank_Modal_MysteryBody_B()
											: engine::Format(Script::EggBank_Modal_MysteryBody_A(),
															 Bank::GetRemainingEggCountForMysteryEgg()));
	openBankCostLabel->SetText(engine::ToText(Bank::GetCost()));
	// Each egg must be revealed and decided before buying. An empty bank passes this test too, and
	// CompletePurchase turns it away.
	openBankButton->SetEnabled(!Bank::HasDecisionEggs() && !Bank::HasUnopenedEggs());
}

void Modal_EggBank::OnOpenBank() {
	// A second tap while the dialog is on its way out must not stack another popup.
	if (!Transition->IsShowing())
		return;
	Hide();
	engine::Def<MatchObjectDefinition> bag = MatchObjectDefinition::TryGetDef(PrefabDB::kPrefabName_EggBank);
	// The cost given here is for the popup; CompletePurchase works it out again before charging.
	PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
						   Script::Dialog_ConfirmPurchase_Header(),
						   engine::Replace(Script::Dialog_ConfirmPurchase_Body(), "{NAME}", bag->Name()),
						   CurrencyID::Premium, Bank::GetCost(), true, bag, true,
						   {this, &Modal_EggBank::CompletePurchase}, {this, &Modal_EggBank::CancelPurchase}),
					   PopupAdditionMode::STACK);
}

void Modal_EggBank::CancelPurchase() {
	Show();
}

void Modal_EggBank::Describe(engine::Description<Modal_EggBank> &d) {
	using View = Modal_EggBank;
	d.Field("mysteryEggLabel", &View::mysteryEggLabel);
	d.Field("openBankCostLabel", &View::openBankCostLabel);
	d.Field("openBankButton", &View::openBankButton);
	d.Field("mysteryEggContainer", &View::mysteryEggContainer);
	d.Field("EggList", &View::EggList);
	d.Field("ProgressBarList", &View::ProgressBarList);
	d.Field("Transition", &View::Transition);
	d.Field("MysteryEggIcon", &View::MysteryEggIcon);
	d.Field("MirtAnimatedIcon", &View::MirtAnimatedIcon);
	d.Operation("Hide", &View::Hide);
	d.Operation("OnOpenBank", &View::OnOpenBank);
}
REGISTER_COMPONENT(Modal_EggBank)
