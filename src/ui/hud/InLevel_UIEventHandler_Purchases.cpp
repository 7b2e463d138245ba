// What the HUD does for things that are paid for with money.
#include "ui/hud/InLevel_UIEventHandler.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "economy/billing/Component_Lumo_ModalDailyPassConfirm.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "foundation/text/HwJson.h"
#include "level/land/Component_FogArea.h"
#include "level/land/FogMap.h"
#include "play_events/HwAnalyticsHelper.h"

using engine::Ref;
using Definition = PremiumCurrencyPackDefinition;

namespace {

// Shared by the three land purchases. One member pointer picks the fog area to clear and the other
// picks which field of the pack is reported as the sku, so another land needs only another call.
void ClearBoughtLand(Ref<Component_FogArea> (FogMap::*findArea)() const, Definition::Pack pack,
					 std::string Definition::*sku) {
	// The board is reached only in a home area. Elsewhere the area is none, and then nothing is
	// cleared and no claim is sent.
	Ref<Component_FogArea> area = Game::InAHomeArea() ? ((*Board::Instance()->m_fogMap).*findArea)() : nullptr;
	if (!area)
		return;
	area->Unfog();
	area->KillProgressMeter();
	// The rewards entry holds CorvaID for every land, whichever field serves as the sku.
	HwAnalyticsHelper::SendClaimIAPEvent(
		(*pack).*sku, HwJson::Serialize(std::map<std::string, std::string>{{"rewards", pack->CorvaID}}), "");
}

} // namespace

void InLevel_UIEventHandler::CompletePremiumLandPurchase() {
	ClearBoughtLand(&FogMap::GetPremiumFogArea, Definition::GetPremiumLandDefinition(), &Definition::CorvaID);
}

// The second land is reported under its SaveID, while the first and the third use CorvaID.
void InLevel_UIEventHandler::CompletePremiumLandPurchase2() {
	ClearBoughtLand(&FogMap::GetPremiumFogArea2, Definition::GetPremiumLand2Definition(), &Definition::SaveID);
}

void InLevel_UIEventHandler::CompletePremiumLandPurchase3() {
	ClearBoughtLand(&FogMap::GetPremiumFogArea3, Definition::GetPremiumLand3Definition(), &Definition::CorvaID);
}

// The caller decides whether the goal is met; this only adds the name of the land.
void InLevel_UIEventHandler::ShowPremiumLand2TimedOffer(bool isGoalComplete) {
	TryShowPremiumLandFogGoalInfoPanel(isGoalComplete, "premium_land_2");
}

void InLevel_UIEventHandler::ShowDailyPassConfirmation(Definition::Pack def) {
	Modal_DailyPassConfirm->ShowForSubscription(def);
}
