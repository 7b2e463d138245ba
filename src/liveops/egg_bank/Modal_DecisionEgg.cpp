/*
 * Lets the player pick one of the kinds offered by a decision egg and confirm it. The choice lives
 * in HwDecisionEggManager: a tapped card passes its slot to Select, and the cards style themselves
 * from SelectedSlot, on the manager's Updated event and at each showing. The selected card reports
 * to the dialog above it, which then reveals the okay button, and confirming goes through Submit.
 */
#include "liveops/egg_bank/Modal_DecisionEgg.h"

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/motion/Tweens.h"
#include "engine/widgets/Label.h"
#include "foundation/values/Rarity.h"
#include "level/Level.h"
#include "liveops/egg_bank/HwDecisionEggManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"

using engine::Ref;
using Card = Component_DecisionEggSelection;

// ---- The dialog ----

void Modal_DecisionEgg::Start() {
	Get<Component_Lumo_CloseWithBackButton>()->HideCallback = {this, &Modal_DecisionEgg::OnCloseClick};
}

void Modal_DecisionEgg::Show() {
	ShowHudIcon(HeaderIcon, HwEggBankItemDefinition::DecisionEgg, false);
	// The button must be hidden before the cards are refreshed, because a card that is already
	// selected switches it on again through ItemSelected.
	OkayButton->SetActive(false);
	Transition->Show();
	// The cards may never have been switched off, for the dialog can come back while it still fades.
	for (Ref<Card> card : Object()->GetAllBelow<Card>(true)) {
		card->UpdateItem();
		// Called directly, so that the card matches the current selection without waiting for an
		// Updated event.
		card->OnSelectionUpdated();
	}
	AudioManager::Play(&AudioManager::SFX_MediumCelebration_4);
}

void Modal_DecisionEgg::Hide() {
	Transition->Hide();
}

void Modal_DecisionEgg::ItemSelected() {
	OkayButton->SetActive(true);
}

void Modal_DecisionEgg::OnConfirmClick() {
	// When Submit refuses, the dialog stays open and no sound is played.
	if (!HwDecisionEggManager::Submit())
		return;
	InLevel_UIEventHandler::Instance()->HideDecisionEggSelection();
	AudioManager::Play(&AudioManager::ConfirmEggDecision);
}

void Modal_DecisionEgg::OnCloseClick() {
	// Nothing is submitted on this path, and the selection isn't touched here.
	InLevel_UIEventHandler::Instance()->HideDecisionEggSelection();
}

void Modal_DecisionEgg::Describe(engine::Description<Modal_DecisionEgg> &d) {
	d.Field("OkayButton", &Modal_DecisionEgg::OkayButton);
	d.Field("Transition", &Modal_DecisionEgg::Transition);
	d.Field("HeaderIcon", &Modal_DecisionEgg::HeaderIcon);
	d.Operation("OnConfirmClick", &Modal_DecisionEgg::OnConfirmClick);
	d.Operation("OnCloseClick", &Modal_DecisionEgg::OnCloseClick);
}
REGISTER_COMPONENT(Modal_DecisionEgg)

// ---- Its cards ----

void Card::Start() {
	HwDecisionEggManager::Updated.Add({this, &Card::OnSelectionUpdated});
}

void Card::UpdateItem() {
	engine::Def<MatchObjectDefinition> kind = MatchObjectDefinition::TryGetDef(HwDecisionEggManager::GetEgg(Slot));
	// This comes before the early return so that a card hidden for one egg is switched on again
	// when its slot has something to offer for the next.
	Object()->SetActive(bool(kind));
	if (!kind)
		return;
	Title->SetText(kind->Name());
	ShowHudIcon(ItemIcon, kind->PrefabName, false);
	// A kind without a rarity gets an empty text, or the label would keep that of the egg shown
	// before.
	Rarity_->SetText(kind->Rarity_ ? kind->Rarity_->Name() : "");
}

void Card::OnSelectionUpdated() {
	// Each card compares its own slot, so one event both lights the new card and dims the old one.
	bool isSelected = Slot == HwDecisionEggManager::SelectedSlot;
	SelectionBackground->SetActive(isSelected);
	SpinningRays->SetActive(isSelected);
	// Unselected cards report nothing, so the order in which the cards are updated can't hide the
	// button again.
	if (isSelected)
		Object()->GetAbove<Modal_DecisionEgg>()->ItemSelected();
}

void Card::OnClick() {
	// Once the decision is made, a tap on the fading card must not select anything for the next egg.
	if (!HwDecisionEggManager::ProcessedEgg)
		return;
	HwAnalyticsHelper::SendEggBankEvent("select", Game::Instance->CurrentLevel->ID,
										MatchObjectDefinition::TryGetDef(HwDecisionEggManager::GetEgg(Slot)), 0);
	HwDecisionEggManager::Select(Slot);
	AudioManager::Play(&AudioManager::SelectedEgg);
	// A punch ends at the size it began with, so a second tap must not begin in the middle of one.
	engine::Tweens::Stop(Object());
	// Stopping a punch can leave the card at an in-between size, which the next punch would take
	// for its resting size.
	Object()->SetLocalScale({1, 1, 1});
	Tween::PunchScale(Object(), "PunchDecisionSlot", 1, 0.1f);
}

void Card::Describe(engine::Description<Card> &d) {
	d.Field("SpinningRays", &Card::SpinningRays);
	d.Field("SelectionBackground", &Card::SelectionBackground);
	d.Field("Title", &Card::Title);
	d.Field("Rarity", &Card::Rarity_);
	d.Field("ItemIcon", &Card::ItemIcon);
	// The class never assigns Slot itself, so this field is how a card gets the slot that it
	// stands for.
	d.Field("Slot", &Card::Slot);
	d.Operation("OnClick", &Card::OnClick);
}
REGISTER_COMPONENT(Component_DecisionEggSelection)
