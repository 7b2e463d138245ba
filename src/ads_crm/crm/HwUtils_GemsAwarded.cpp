/*
 * Builds the popup with one button that tells of the gems given, and queues it with the popup
 * manager. For a 30-day offer it also hands over a callback that opens the dialog for the daily
 * gems.
 */
#include "economy/billing/Component_Lumo_ModalCollectDailyGems.h"
#include "economy/billing/DailyPass.h"
#include "engine/text/Format.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwUtils.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"

namespace {

// The popup outlasts its scene, so the dialog and the daily pass are looked up only when this
// runs. If either is missing, nothing opens.
void ShowTodaysGems() {
	if (auto dialog = Component_Lumo_ModalCollectDailyGems::OfHud(); dialog && DailyPass::Instance)
		dialog->Show();
}

} // namespace

// The dialog names only gems, whatever was given.
void HwUtils::ShowGemsAwardedPopup(int gemAmount, int /*coinAmount*/, int /*stoneAmount*/, bool is30DayOffer) {
	namespace Script = ScriptLocalization::Script;
	const std::string &body = is30DayOffer ? Script::GemCredit_Friends_Body() : Script::GemCredit_Body();
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
						   engine::Format(Script::GemCredit_Header(), gemAmount), engine::Format(body, gemAmount),
						   Script::Button_Okay(), true, is30DayOffer ? &ShowTodaysGems : nullptr)
						   ->SetAfterTips(true)
						   ->SetOutlastsScene(true),
					   PopupAdditionMode::STACK);
}
