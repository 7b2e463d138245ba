// The keeper's errands in the camp.

#include "whole_game/Keeper.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/shops/CatalogueLine.h"
#include "economy/shops/CatalogueRow.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "liveops/chests/HwDailyChestsManager.h"
#include "liveops/chests/VictoryChestManager.h"
#include "liveops/egg_bank/HwEggBankManager.h"
#include "liveops/quest/DailyQuestManager.h"
#include "support/Journey.h"
#include "support/Tapping.h"
#include "support/players/Reach.h"
#include "ui/hud/Menu_ItemsDiscovered.h"
#include "ui/menus/ScrollItem_ItemDiscovered.h"
#include "whole_game/Holdings.h"
#include "whole_game/Notebook.h"

#include <algorithm>

using engine::Ref;
using engine::SceneObject;

namespace WholeGame {

namespace {

void Moment(float seconds = 0.5f) {
	Journey::Run(seconds, 0.1f);
}

} // namespace

void Keeper::KeepTheCamp() {
	// An offer that falls on the board stays for some minutes only.
	constexpr float SECONDS_AT_A_STRETCH = 120;
	for (float left = m_habits.secondsInCamp; left > 0 && GoToCamp(); left -= SECONDS_AT_A_STRETCH) {
		PlayBoard(std::min(left, SECONDS_AT_A_STRETCH));
		Settle();
		LookAtOfferChests();
		// Now and then they put the window aside, which saves the camp.
		if (m_whim.Range(0, 2) == 0) {
			engine::Engine::Pause(true);
			engine::Engine::Pause(false);
		}
	}
}

void Keeper::TakeDailyChest() {
	if (!GoToCamp())
		return;
	if (Press("Place_SharedSpot/DailyGems"))
		Settle(0.5f);
	std::vector<Ref<DrawnObject>> plinths = ThingsOf("Daily_Chest_Plinth");
	if (!HwDailyChestsManager::CanClaimChest() || plinths.empty() || plinths[0]->Dead())
		return;
	TapKind("Daily_Chest_Plinth");
	Settle(0.5f);
	if (HwDailyChestsManager::GetTotalChestsCollected() > 0)
		Notebook::Meet("a daily chest");
}

void Keeper::TendVictoryChests() {
	auto isIn = [](VictoryChestState state) {
		return std::ranges::count(VictoryChestManager::chestsInventory, state, &VictoryChestVO::GetState) > 0;
	};
	for (int slot = 0; slot < VictoryChestManager::chestCount && GoToCamp(); slot++) {
		const VictoryChestVO &chest = VictoryChestManager::chestsInventory[size_t(slot)];
		std::string card = "Slot" + std::to_string(slot + 1);
		if (chest.GetState() == VictoryChestState::Ready && Press("VictoryChests/Face")) {
			Moment();
			if (WithinReach(card + "/Collect"))
				Holdings::Deal("a victory chest", {{"waiting chests", -1}, {chest.m_chestPrefabName, 1}},
							   [&] { Tap(card + "/Collect"); });
			Notebook::Meet("a victory chest");
		} else if (chest.GetState() == VictoryChestState::Locked && !isIn(VictoryChestState::Unlocking) &&
				   Press("VictoryChests/Face")) {
			Press(card + "/Unlock", 1);
		}
	}
}

void Keeper::HelpTheMerchant() {
	DailyQuestManager &quests = *Game::Instance->DailyQuestManager_;
	if (!GoToCamp() || !quests.HasQuest())
		return;
	if ((quests.ShouldShowNotLookedIndicator() || quests.ShouldShowCollectItemsButton()) && TapKind("Mirt_Ship")) {
		if (Press("DailyQuest/Give"))
			Moment(3);
		Settle();
	}
	if (quests.ShouldShowCompleteQuestButton() && TapKind("Mirt_Ship") && WithinReach("DailyQuest/Collect")) {
		Holdings::Deal("a quest", {{"quests", 1}}, [] { Tap("DailyQuest/Collect"); });
		Notebook::Meet("a quest done");
	}
	Notebook::Write("stock/quests", quests.GetNumOfHelp());
}

void Keeper::ReadDiscoveries() {
	for (int chains = 0; chains < 8 && GoToCamp() && Press("Place_SharedSpot/Discovery"); chains++) {
		Moment(1);
		Ref<Menu_ItemsDiscovered> menu = engine::Scenes::FindFirst<Menu_ItemsDiscovered>();
		for (Ref<ScrollItem_ItemDiscovered> row : menu ? menu->GridChildren : decltype(menu->GridChildren)())
			if (row && row->m_def->m_discoveryState == DiscoveryItemStateID::JustDiscoveredAndUnlockable &&
				ScrollTo(row->Object())) {
				TapAt(OnScreen(row->Object()));
				Moment();
			}
		Settle(0.4f);
	}
}

void Keeper::MergeDragons() {
	for (int merges = 0; merges < 4 && GoToCamp() && DrawnObject::CountMergesForDragonBookPIP() > 0; merges++) {
		if (!Press("Place_DragonBook/DragonBook"))
			return;
		Moment(1);
		for (Ref<SceneObject> mark : ShownAs("Mergeable"))
			if (!IsShown("Cards/Merge") && ScrollTo(mark)) {
				TapAt(OnScreen(mark));
				Moment();
			}
		std::vector<Ref<SceneObject>> buttons = ShownAs("Cards/Merge");
		if (buttons.empty() || !ScrollTo(buttons[0]))
			return;
		TapAt(OnScreen(buttons[0]));
		Press("Buttons/Green", 1);
		Moment(3);
		Settle(1);
	}
}

// They reveal the eggs of a full bank, and open it when they have the gems.
void Keeper::TendEggBank() {
	namespace Bank = HwEggBankManager;
	if (!GoToCamp() || !Bank::IsFull())
		return;
	Notebook::Meet("a full egg bank");
	bool canPay = Currencies::Premium() >= Bank::GetCost();
	if ((!canPay && !Bank::HasUnopenedEggs()) || !Press("Place_EggBank/EggBank"))
		return;
	for (int taps = 0; taps < 3 * Bank::MaxEggs; taps++) {
		int egg = taps % Bank::MaxEggs;
		const std::string &name = Bank::GetEggAt(egg)->Name;
		if (!HwEggBankItemDefinition::IsUnopened(name) && !HwEggBankItemDefinition::IsDecision(name))
			continue;
		Moment();
		if (Press("Choice2/Touch")) {
			Press("DecisionEgg/Okay", 1);
			Moment();
		} else if (IsShown("EggBankDialog/Eggs")) {
			TapAt(OnScreen(Shown("EggBankDialog/Eggs")->Child(size_t(egg))));
		}
	}
	if (Press("Choice2/Touch", 0.5f))
		Press("DecisionEgg/Okay", 1);
	if (canPay && Press("EggBankDialog/Open", 1) && Press("Modals/Confirm", 1)) {
		Moment(3);
		Notebook::Meet("an opened egg bank");
		Notebook::Count("stock/banks");
	}
}

// A store when the purse is nearly full, and a home for every few dragons.
void Keeper::Build() {
	auto isNearlyFull = [](CurrencyID currency) {
		return Currencies::GetCurrencyAmount(currency) > Currencies::CurrencyCaps[currency] * 3 / 4;
	};
	if (!GoToCamp())
		return;
	std::vector<std::string> wishes;
	if (isNearlyFull(CurrencyID::Emblems))
		wishes.push_back("GoldStorage_1");
	if (isNearlyFull(CurrencyID::Stone))
		wishes.push_back("StoneStorage_1");
	const DrawnObject::DrawnObjects *homes = DrawnObject::CategoryObjects.TryGetValue(CategoryID::MonsterHouse);
	if (!homes || homes->size() < 4)
		wishes.push_back("MonsterHouse_1");
	BuyFrom("Build", wishes);
}

void Keeper::Shop() {
	if (!GoToCamp())
		return;
	BuyFrom("Eggs", {"Dragon_Sharp_0", "Dragon_Rock_0", "Dragon_Grass_0", "Dragon_Crimson_0"});
	if (m_whim.Range(0, 3) == 0)
		BuyFrom("Chests", {"Treasure_Chest", "Dreamflower_1"});
}

// One of each that coins or stone can pay for.
void Keeper::BuyFrom(const std::string &tab, const std::vector<std::string> &kinds) {
	for (const std::string &kind : kinds) {
		if (Board::Instance()->EmptyLivingCells.size() < 3 || (!IsShown("UberShop") && !Press("Place_Shop/Shop")) ||
			!Press("Tabs/" + tab, 1))
			break;
		Moment();
		std::vector<Ref<SceneObject>> cards = ShownAs("Card_" + kind);
		Ref<CatalogueLine> line = cards.empty() ? nullptr : cards[0]->Get<CatalogueLine>();
		if (!line || line->Row().Locked() || !Currencies::CanAfford(line->Row().CurrencyType, line->CurrentCost) ||
			!ScrollTo(cards[0]))
			continue;
		if (line->Row().ReadyToUnlock()) {
			Tap(cards[0]);
			continue;
		}
		std::string purse = line->Row().CurrencyType == CurrencyID::Stone ? "stone" : "coins";
		Holdings::Deal("buying " + kind, {{purse, -line->CurrentCost}, {tab == "Build" ? "Building_Site" : kind, 1}},
					   [&] { Tap(cards[0]); });
		Notebook::Meet((tab == "Build" ? "built " : "bought ") + kind);
		Moment();
	}
	Press("UberShop/Close");
	Settle(0.4f);
}

} // namespace WholeGame
