// Opening the egg bank for gems.
#include "liveops/egg_bank/Modal_EggBank.h"

#include "app/Game.h"
#include "app/player/Handover.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Placement.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabDB.h"
#include "level/Level.h"
#include "liveops/SpareOrb.h"
#include "liveops/egg_bank/HwEggBankItemDropManager.h"
#include "liveops/egg_bank/HwEggBankManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/records/SaveData_DrawnObject.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/FloatingText.h"
#include "world/camera/CameraManager.h"
#include "world/cinematics/HwCinematicController.h"

using engine::Ref;

namespace {

// The bag keeps its loot as saved records, so an egg is turned into a record of its kind and no
// object is placed on the board for it.
LootBundle::SavedObject RecordOf(const std::string &kind) {
	return DrawnObject::Create_SaveData(MatchObjectDefinition::TryGetDef(kind));
}

LootBundle::SavedObject FilledMysteryEgg() {
	HwEggBankMysteryEggLoot loot = HwEggBankItemDropManager::GetRandomMysteryEggLoot();
	LootBundle::SavedObject egg = RecordOf(PrefabDB::kPrefabName_EggBankMystery);
	egg->m_exists_customLootBundle = true;
	// The loot is one name repeated: a count of 3 gives three equal entries. A negative count is
	// raised to 0 first, since as a size_t it would become enormous.
	egg->m_customLootData.m_lootPrefabNames.assign(size_t(std::max(0, loot.count)), loot.prefabName);
	return egg;
}

void Pack(LootBundle &bag, const HwRoyalEggBankContents &contents) {
	// Whatever the new bag came with is removed, so that it holds just the bought eggs in bank
	// order, followed by the mystery egg if the bank was full.
	bag.Clear();
	for (const std::string &name : contents.eggNames)
		bag.AddLoot(RecordOf(name));
	if (contents.rewardMysteryEgg)
		bag.AddLoot(FilledMysteryEgg());
}

// The bag comes out from where the dialog stood. The answer is the bag, or on a full board the orb that holds it.
Ref<DrawnObject> Land(Ref<DrawnObject> bag) {
	engine::Vec3 view = CameraManager::Instance->Position();
	// Only x and y follow the camera; the bag keeps its own depth.
	bag->SetRootPosition(view.x, view.y, bag->Z());
	Ref<LootOrb> orb = SpareOrbNear(view.XY());
	if (!orb)
		return Globals::SwoopDropToFreeMetaCell_OrShoveIntoOrb(bag, true);
	// Its record must hold what its first frame would have given it.
	bag->MainInitialization();
	// The record must be taken before the bag is destroyed on the next line, for afterwards the
	// orb's copy is all that remains of it.
	orb->AddTreasure(bag->GetSaveDataObject());
	bag->DestroyDrawnObject_Immediate();
	// The bag is gone by now, so the camera and the celebration text get the orb's object to aim
	// at.
	return orb->m_drawnObject;
}

void Celebrate(Ref<DrawnObject> landed) {
	CameraManager::Instance->SetFollowTarget(landed, true);
	if (Ref<HwCinematicController> cinematics = InLevel_UIEventHandler::Instance()->HwCinematicController_) {
		engine::Vec3 view = CameraManager::Instance->Position();
		cinematics->TryStartCinematic(view.x, view.y, view.z, nullptr, false, 1, 3.5f);
		cinematics->EndCinematic(1.5f);
	}
	// The cheer runs a second later, when the landed object may no longer exist, so it checks the
	// reference again before using it.
	auto cheer = [landed] {
		if (!landed)
			return;
		FloatingText::CreateCelebrationText(landed->DrawnCenter());
		Globals::PlayFireworks(2);
	};
	Globals::WaitThenDo(1, cheer, true);
	Tween::ShakeCamera_VerticalImpact();
	AudioManager::Play(&AudioManager::BuyingEggBankContents);
}

// Nothing is charged unless the bag could be made.
void HandOver(int cost) {
	Ref<DrawnObject> bag = DrawnObject::Create(PrefabDB::kPrefabName_EggBank);
	if (!bag)
		return;
	Currencies::Charge(CurrencyID::Premium, cost);
	// OpenBank empties the bank as it returns the contents, so the eggs are never in both places
	// once the bag is packed. It also fires Updated.
	Pack(*bag->CustomLootBundle(), HwEggBankManager::OpenBank());
	Ref<DrawnObject> landed = Land(bag);
	Handover::Garnish([&] { Celebrate(landed); });
	Handover::Garnish([&] {
		HwAnalyticsHelper::SendEggBankEvent("get_eggs", Game::Instance->CurrentLevel->ID, nullptr, -1);
		HwAnalyticsHelper::SendEggBankEconSpendEvent(cost, CurrencyID::Premium);
	});
}

} // namespace

void Modal_EggBank::CompletePurchase() {
	Hide();
	// A board that is being left is stored already, and would lack the bag.
	if (HwEggBankManager::GetCollectedEggsCount() == 0 || Game::IsChangingScenes)
		return;
	// Read while the eggs are still in the bank: with a price per egg, the cost would be 0 after
	// OpenBank.
	int cost = HwEggBankManager::GetCost();
	// Checked before anything is changed, so a player who can't pay keeps the eggs and gems as
	// they were.
	if (!Currencies::CanAfford(CurrencyID::Premium, cost))
		return Currencies::ShowNotEnoughPremiumCurrency(true);
	// The charge, the emptied bank and the new bag belong in the same write. A save with only some
	// of them could take the gems without giving the eggs, or give the eggs and leave them in the
	// bank.
	Handover::InOneWrite([cost] { HandOver(cost); });
}
