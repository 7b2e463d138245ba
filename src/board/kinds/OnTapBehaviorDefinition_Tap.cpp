// A tap is spent and carried out, or its price is asked for first.
#include "board/behaviours/Component_OnTapBehavior.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Strings.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/Component_ObjectInfoBar.h"

using engine::Ref;

namespace {

// A merge or an enemy may claim an object while the finger is on it.
bool IsClaimed(const DrawnObject &object) {
	MatchStateID state = object.MatchState();
	return state == MatchStateID::ReservedForMatch || state == MatchStateID::Matching ||
		   state == MatchStateID::ReservedByEnemy;
}

} // namespace

void OnTapBehaviorDefinition::ActivateTapBehavior(Ref<DrawnObject> objectTapped) {
	// What is claimed can't die of its tap, and would give its loot and still count as whole.
	if (DieOnTap && IsClaimed(*objectTapped))
		return;
	if (objectTapped->OnTapRequiresPayment())
		return TryCollectTapPayment(objectTapped);
	bool isInfinite = objectTapped->Definition->InfiniteTaps;
	if (!isInfinite && objectTapped->m_tapsLeft < 1)
		return;
	Ref<Component_OnTapBehavior> component = objectTapped->Object()->GetOrAdd<Component_OnTapBehavior>();
	if (!isInfinite) {
		objectTapped->m_tapsLeft--;
		objectTapped->RefreshShrinkScaleFromTapOrHarvest();
	}
	component->Tap();
	Component_ObjectInfoBar::UpdateActionButtonState();
}

void OnTapBehaviorDefinition::TryCollectTapPayment(Ref<DrawnObject> objectTapped) {
	std::string question = engine::Replace(ScriptLocalization::Script::Dialog_ConfirmUnlock_Body(), "{0}",
										   objectTapped->Definition->Name());
	PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
						   ScriptLocalization::Script::UnlockAsk(), question, CurrencyID::Premium, OnTapGemCost, true,
						   objectTapped->Definition, true, {objectTapped, &DrawnObject::TapPaymentConfirmed}, nullptr),
					   PopupAdditionMode::STACK);
}
