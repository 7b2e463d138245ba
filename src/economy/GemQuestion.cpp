/*
 * Asks for a gem payment in a stacked confirmation and remembers the yes, with its price, until
 * the dialog that asked collects it. There is one slot, so a new question withdraws an earlier
 * yes.
 */
#include "economy/GemQuestion.h"

#include "engine/text/Format.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/PopupManager.h"

namespace {

// The weak pointer doesn't keep a closed dialog alive.
std::weak_ptr<ModalDialogDefinition> s_agreed;
int s_agreedPrice = 0;

} // namespace

void GemQuestion::Ask(std::shared_ptr<ModalDialogDefinition> dialog, int gems) {
	s_agreed.reset();
	PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
						   ScriptLocalization::Script::Dialog_ConfirmPurchase_Header(),
						   engine::Format(ScriptLocalization::Get("Purse/SpendGems"), gems), CurrencyID::Premium, gems,
						   true, nullptr, false,
						   [=] {
							   s_agreed = dialog;
							   s_agreedPrice = gems;
						   },
						   nullptr),
					   PopupAdditionMode::STACK);
}

bool GemQuestion::TakeYes(const std::shared_ptr<ModalDialogDefinition> &dialog, int gems) {
	// An expired pointer locks to null, so a null dialog would match it without the first test.
	if (!dialog || s_agreed.lock() != dialog)
		return false;
	// The yes is used up even when the price turns out to be different.
	s_agreed.reset();
	return gems == s_agreedPrice;
}
