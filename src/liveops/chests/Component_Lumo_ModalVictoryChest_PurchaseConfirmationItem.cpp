#include "liveops/chests/Component_Lumo_ModalVictoryChest_PurchaseConfirmationItem.h"

#include "app/Game.h"
#include "app/player/Handover.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "economy/Currencies.h"
#include "engine/core/Description.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "liveops/chests/Component_Lumo_ModalVictoryChestRoom.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/sound/AudioManager.h"

#include <nlohmann/json.hpp>

using Confirmation = Component_Lumo_ModalVictoryChest_PurchaseConfirmationItem;

namespace {

std::string InventoryAsJson() {
	nlohmann::ordered_json slots = nlohmann::ordered_json::array();
	for (const VictoryChestVO &slot : VictoryChestManager::chestsInventory)
		slots.push_back({{"m_chestPrefabName", slot.m_chestPrefabName},
						 {"m_timeUnlockStarted", slot.m_timeUnlockStarted.FileTime()},
						 {"m_hasStartedUnlocking", slot.m_hasStartedUnlocking}});
	return slots.dump();
}

} // namespace

void Confirmation::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	if (auto *record = dynamic_cast<PurchaseConfirmationDefinition *>(definition.get())) {
		_chestIndex = record->ChestId;
		SetChest();
	}
}

engine::Def<const VictoryChestVO> Confirmation::Chest() const {
	if (_chestIndex < 0 || _chestIndex >= VictoryChestManager::chestCount)
		return nullptr;
	const VictoryChestVO &slot = VictoryChestManager::chestsInventory[size_t(_chestIndex)];
	return slot.IsNotEmpty() ? &slot : nullptr;
}

void Confirmation::SetChest() {
	if (!Chest()) {
		Globals::RecordException("Attempt to purchase unexisting victory chest.",
								 engine::Format("Chest index: {0}. ", _chestIndex) +
									 "Current inventory: " + InventoryAsJson());
		StartRoutine(HideOnNextFrame());
		return;
	}
	SetState(Chest()->GetState());
	ShowChest(*Chest(), labelProgress);
}

void Confirmation::SetState(VictoryChestState state) {
	using enum VictoryChestState;
	ShowParts(state != Ready, {gem, labelOpenNow, buttonBuy});
	ShowParts(state == Locked, {progressBarBGDark, labelOtherUnlockInProgress});
	ShowParts(state == Unlocking, {progressBarBGLight, progressBarUnlocking});
	ShowParts(state == Ready, {progressBarReady, buttonCollect});
	ShowParts(state != Locked, {labelReadyIn});
	labelReadyIn->SetText(state == Ready ? ScriptLocalization::Script::Victory_Chest_Misc_5()
										 : ScriptLocalization::Get("VictoryChest/ReadyIn"));
	if (state == Ready)
		labelProgress->SetText(labelReadyIn->Text());
}

void Confirmation::Update() {
	if (!Chest() || !Chest()->IsUnlocking())
		return;
	if (!Chest()->IsReady())
		m_countdown.Show(*Chest(), slider, labelProgress);
	else if (!buttonCollect->Object()->IsActiveSelf())
		SetReadyState();
}

void Confirmation::ButtonPressed() {
	engine::Def<const VictoryChestVO> chest = Chest();
	if (!chest || !Get<Component_Lumo_UITransition>()->IsShowing())
		return;
	const std::string line = "[HOLLOWMIR] Victory Chest Purchase Confirmation Button Pressed - State ";
	engine::Log::Info(line + engine::ToText(chest->GetState()));
	if (chest->GetState() == VictoryChestState::Ready)
		Handover::InOneWrite([this] { CollectChest(false); });
	else
		ConfirmPurchase();
	engine::Log::Info(line + "After " + engine::ToText(chest->GetState()));
}

void Confirmation::ConfirmPurchase() {
	Hide();
	engine::Def<MatchObjectDefinition> kind = Chest()->Kind();
	int cost = kind->OnTapGemCost();
	if (!Currencies::CanAfford(CurrencyID::Premium, cost))
		return Currencies::ShowNotEnoughPremiumCurrency(false);
	Handover::InOneWrite([&] {
		// Nothing is charged unless the chest could be given.
		CollectChest(true);
		Currencies::Charge(CurrencyID::Premium, cost);
		Handover::Garnish([&] {
			engine::Ref<Level> level = Game::Instance->CurrentLevel;
			HwAnalyticsHelper::SendEconSpendEvent(CurrencyID::Premium, EnumEconSpendType::SPEEDUP,
												  level ? level->ID : "World_Map", kind, -1, cost, "", "");
			AudioManager::Play(&AudioManager::SFX_VictoryChest_UnlockNow);
		});
	});
}

void Confirmation::CollectChest(bool isSkipped) {
	VictoryChestManager::PlaceChest(_chestIndex);
	VictoryChestManager::CollectChest(_chestIndex, isSkipped);
	Hide();
	PopupManager::RemoveFromQueue(Component_Lumo_ModalVictoryChestRoom::k_prefabName);
}

void Confirmation::Hide() {
	Get<Component_Lumo_UITransition>()->Hide();
}

engine::Routine Confirmation::HideOnNextFrame() {
	co_await engine::NextFrame{};
	Hide();
}

void Confirmation::Describe(engine::Description<Confirmation> &d) {
	d.Base<VictoryChestView>();
	d.Field("labelReadyIn", &Confirmation::labelReadyIn);
	d.Field("labelProgress", &Confirmation::labelProgress);
	d.Operation("ButtonPressed", &Confirmation::ButtonPressed);
	d.Operation("Hide", &Confirmation::Hide);
}
REGISTER_COMPONENT(Component_Lumo_ModalVictoryChest_PurchaseConfirmationItem)
