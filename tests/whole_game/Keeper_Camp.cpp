// The keeper's errands in the camp.

#include "whole_game/Keeper.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/shops/CatalogueLine.h"
#include "economy/shops/CatalogueRow.h"
#include "economy/shops/Component_Lumo_TimedShopMenu_Scroll_Item.h"
#include "economy/shops/TimedShopMenu_ItemDefinition.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "level/goals/Goal.h"
#include "level/goals/GoalManager.h"
#include "liveops/chests/HwDailyChestsManager.h"
#include "liveops/chests/VictoryChestManager.h"
#include "liveops/egg_bank/HwEggBankManager.h"
#include "liveops/quest/DailyQuestManager.h"
#include "support/Journey.h"
#include "support/Shops.h"
#include "support/Tapping.h"
#include "support/players/Reach.h"
#include "ui/hud/Menu_ItemsDiscovered.h"
#include "ui/menus/ScrollItem_ItemDiscovered.h"
#include "whole_game/Holdings.h"
#include "whole_game/Notebook.h"

#include <algorithm>
#include <map>
#include <optional>

using engine::Ref;
using engine::SceneObject;

namespace WholeGame {

namespace {

void Moment(float seconds = 0.5f) {
	Journey::Run(seconds, 0.1f);
}

// A card of the shop that can be bought now, or unlocked.
struct Offer {
	Ref<SceneObject> card;
	CurrencyID currency;
	int price = 0;
	bool isLocked = false;
};

// Reads the first card shown for the kind and answers with nothing when that card is missing, sold
// out, locked for good or too dear. A card that is ready to unlock is still an offer, with
// isLocked set.
std::optional<Offer> OfferOf(const std::string &kind) {
	std::vector<Ref<SceneObject>> cards = ShownAs("Card_" + kind);
	if (cards.empty())
		return {};
	Offer offer{.card = cards[0]};
	if (Ref<CatalogueLine> line = cards[0]->Get<CatalogueLine>()) {
		if (line->IsSoldOut || line->Row().Locked())
			return {};
		offer = {cards[0], line->Row().CurrencyType, line->CurrentCost, line->Row().ReadyToUnlock()};
	} else if (Ref<Component_Lumo_TimedShopMenu_Scroll_Item> goods =
				   cards[0]->Get<Component_Lumo_TimedShopMenu_Scroll_Item>()) {
		// Goods of this sort are judged by what the screen shows: a visible SoldOut child ends the
		// matter, and a visible Hidden child means that the card is still to be unlocked.
		if (IsShown(cards[0]->Name() + "/SoldOut"))
			return {};
		offer = {cards[0], goods->m_itemDefinition->CurrencyType, goods->CurrentCost,
				 IsShown(cards[0]->Name() + "/Hidden")};
	}
	// A locked card passes without a look at the purse, because BuyFrom only taps it and pays
	// nothing in that turn.
	if (!offer.isLocked && !Currencies::CanAfford(offer.currency, offer.price))
		return {};
	return offer;
}

} // namespace

void Keeper::KeepTheCamp() {
	// An offer that falls on the board stays for some minutes only.
	constexpr float SECONDS_AT_A_STRETCH = 120;
	// The time is played in pieces: 300 seconds become 120, 120 and 60. GoToCamp is asked before
	// every piece, so the loop also ends when the camp can't be reached. Settling and looking at
	// chests don't count against the time.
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
	ExpectWaiting("the daily chest", HwDailyChestsManager::CanClaimChest());
	// PutsOff stands last, so the keeper is asked to put the chest off only when there is one that
	// could be taken now.
	if (!HwDailyChestsManager::CanClaimChest() || plinths.empty() || plinths[0]->Dead() || PutsOff("the daily chest"))
		return;
	TapKind("Daily_Chest_Plinth");
	Settle(0.5f);
	if (HwDailyChestsManager::GetTotalChestsCollected() > 0)
		Notebook::Meet("a daily chest");
}

void Keeper::TendVictoryChests() {
	// Looks through the whole inventory afresh at each call. So once a chest in one slot has begun
	// to unlock, the locked chests in later slots are left alone.
	auto isIn = [](VictoryChestState state) {
		return std::ranges::count(VictoryChestManager::chestsInventory, state, &VictoryChestVO::GetState) > 0;
	};
	for (int slot = 0; slot < VictoryChestManager::chestCount && GoToCamp(); slot++) {
		// A reference, not a copy, so each GetState below sees what the game has made of the chest
		// since. Slots count from 0 here and from 1 on the cards: slot 0 is "Slot1".
		const VictoryChestVO &chest = VictoryChestManager::chestsInventory[size_t(slot)];
		std::string card = "Slot" + std::to_string(slot + 1);
		ExpectWaiting("the chest in " + card, chest.GetState() == VictoryChestState::Ready);
		if (chest.GetState() == VictoryChestState::Ready && PutsOff("the chest in " + card))
			continue;
		if (chest.GetState() == VictoryChestState::Ready && Press("VictoryChests/Face")) {
			Moment();
			// The changes are put together before the tap, so the prefab name is read while the
			// chest still lies in its slot.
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
	if (!GoToCamp())
		return;
	// Told before the way out below, so it also hears that no reward waits when there is no quest.
	ExpectWaiting("the merchant's reward", quests.ShouldShowCompleteQuestButton());
	if (!quests.HasQuest())
		return;
	if ((quests.ShouldShowNotLookedIndicator() || quests.ShouldShowCollectItemsButton()) && TapKind("Mirt_Ship")) {
		if (Press("DailyQuest/Give"))
			Moment(3);
		Settle();
	}
	// The quest is asked again after the giving above, so one that was completed just now can be
	// rewarded in the same visit.
	if (quests.ShouldShowCompleteQuestButton() && !PutsOff("the merchant's reward") && TapKind("Mirt_Ship") &&
		WithinReach("DailyQuest/Collect")) {
		Holdings::Deal("a quest", {{"quests", 1}}, [] { Tap("DailyQuest/Collect"); });
		Notebook::Meet("a quest done");
	}
	Notebook::Write("stock/quests", quests.GetNumOfHelp());
}

void Keeper::ReadDiscoveries() {
	for (int chains = 0; chains < 8 && GoToCamp() && Press("Place_SharedSpot/Discovery"); chains++) {
		Moment(1);
		Ref<Menu_ItemsDiscovered> menu = engine::Scenes::FindFirst<Menu_ItemsDiscovered>();
		// The conditional yields a copy of the list, or an empty list when no menu was found. Taps
		// may therefore change the menu's own rows while the loop runs, and a row that has gone is
		// caught by the check on it.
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
	// At most four merges a visit, and the game's own count is read again before each, since a
	// merge can use up the last pair or make a new one possible.
	for (int merges = 0; merges < 4 && GoToCamp() && DrawnObject::CountMergesForDragonBookPIP() > 0; merges++) {
		if (!Press("Place_DragonBook/DragonBook"))
			return;
		Moment(1);
		// Marks are tapped until the merge button shows. The remaining marks are then passed over,
		// so that the choice which brought up the button stays as it is.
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
	if (!GoToCamp())
		return;
	ExpectWaiting("the egg bank", Bank::IsFull());
	if (!Bank::IsFull())
		return;
	// Noted before the keeper may put the bank off, so a full bank counts as met even when nothing
	// is done with it.
	Notebook::Meet("a full egg bank");
	if (PutsOff("the egg bank"))
		return;
	bool canPay = Currencies::Premium() >= Bank::GetCost();
	// There is something to do only if the gems suffice or an egg is still to be revealed.
	// Otherwise the window isn't opened at all.
	if ((!canPay && !Bank::HasUnopenedEggs()) || !Press("Place_EggBank/EggBank"))
		return;
	// Goes round the eggs up to three times. With four eggs, taps 0 to 3 are the first round and
	// tap 5 is egg 1 again. More than one round is needed because a turn that answers a choice
	// doesn't tap its egg.
	for (int taps = 0; taps < 3 * Bank::MaxEggs; taps++) {
		int egg = taps % Bank::MaxEggs;
		// The name is fetched anew in every turn, so an egg that has been revealed meanwhile is
		// skipped by the check below.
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
	// The last tap of the loop may have brought up a choice that no further turn would answer, and
	// it has to be answered before the bank is opened.
	if (Press("Choice2/Touch", 0.5f))
		Press("DecisionEgg/Okay", 1);
	if (canPay && Press("EggBankDialog/Open", 1) && Press("Modals/Confirm", 1)) {
		Moment(3);
		Notebook::Meet("an opened egg bank");
		Notebook::Count("stock/banks");
	}
}

// A store when the purse is nearly full or a goal asks for a large one, and a home for every few dragons.
void Keeper::Build() {
	// With a cap of 1000 the purse is nearly full from 751 on; 750 is not enough.
	auto isNearlyFull = [](CurrencyID currency) {
		return Currencies::GetCurrencyAmount(currency) > Currencies::CurrencyCaps[currency] * 3 / 4;
	};
	if (!GoToCamp())
		return;
	std::vector<std::string> wishes;
	bool wantsStore = std::ranges::any_of(GoalManager::StarGoals(), [](engine::Def<Goal> goal) {
		return !goal->Complete() && goal->PrefabName.starts_with("GoldStorage");
	});
	if (isNearlyFull(CurrencyID::Emblems) || wantsStore)
		wishes.push_back("GoldStorage_1");
	if (isNearlyFull(CurrencyID::Stone))
		wishes.push_back("StoneStorage_1");
	// Homes are counted here, not dragons. With no entry for the category, or fewer than four
	// homes, one more is wished for; from four on, none.
	const DrawnObject::DrawnObjects *homes = DrawnObject::CategoryObjects.TryGetValue(CategoryID::MonsterHouse);
	if (!homes || homes->size() < 4)
		wishes.push_back("MonsterHouse_1");
	BuyFrom("Build", wishes);
}

void Keeper::Shop() {
	for (std::string tab : {"Merchant", "Eggs", "Chests"})
		if (GoToCamp() && (tab != "Merchant" || Game::Instance->DailyQuestManager_->IsEnabled()))
			BuyFrom(tab, TemptingGoods(tab));
}

// One kind of thing, and best of all one that they have never bought, or an egg of a breed that they don't have yet.
// Gems are spent only on that, and never those for the egg bank.
std::vector<std::string> Keeper::TemptingGoods(const std::string &tab) {
	// The shop stays open when this returns. BuyFrom goes on in it and closes it, even when it is
	// handed an empty list.
	if ((!IsShown("UberShop") && !Press("Place_Shop/Shop")) || !Press("Tabs/" + tab, 1))
		return {};
	Moment();
	std::vector<std::string> novelties, others;
	for (const std::string &kind : CardsShown()) {
		std::optional<Offer> offer = OfferOf(kind);
		if (!offer)
			continue;
		// A kind that ends in "_0" is new as long as its next step hasn't been met: for "Foo_0"
		// the notebook is asked for "Foo_1_Root".
		bool isNew = !Notebook::HasMet("bought " + kind) ||
					 (kind.ends_with("_0") && !Notebook::HasMet(kind.substr(0, kind.size() - 1) + "1_Root"));
		// Anything that costs no gems lands in one of the two lists. For gems a known kind is
		// dropped, and a new one must leave the bank's cost in the purse: a price of 100 and a
		// bank of 300 need 400 gems.
		if (offer->currency != CurrencyID::Premium)
			(isNew ? novelties : others).push_back(kind);
		else if (isNew && Currencies::CanAfford(CurrencyID::Premium, offer->price + HwEggBankManager::GetCost()))
			novelties.push_back(kind);
	}
	const std::vector<std::string> &wishes = novelties.empty() ? others : novelties;
	if (wishes.empty())
		return {};
	// The upper end of Range is left out, so four wishes give an index from 0 to 3. The list must
	// not be empty here, which the return above ensures.
	const std::string &wish = wishes[size_t(m_whim.Range(0, int(wishes.size())))];
	// Three eggs make a dragon.
	return std::vector(tab == "Eggs" ? 3 : 1, wish);
}

void Keeper::BuyFrom(const std::string &tab, const std::vector<std::string> &kinds) {
	for (const std::string &kind : kinds) {
		// Checked before each purchase, as every thing bought may take up a living cell.
		if (Board::Instance()->EmptyLivingCells.size() < 3 || (!IsShown("UberShop") && !Press("Place_Shop/Shop")) ||
			!Press("Tabs/" + tab, 1))
			break;
		Moment();
		// Looked up again for every kind, because the purchase before may have changed the price,
		// the stock or the purse. When the same kind is wished for three times, a tap that unlocks
		// it in one turn lets the next turn buy it.
		std::optional<Offer> offer = OfferOf(kind);
		if (!offer || !ScrollTo(offer->card))
			continue;
		if (offer->isLocked) {
			Tap(offer->card);
			Moment();
			continue;
		}
		// A currency that isn't listed makes at() throw, so a new one must be added here before
		// its goods can be bought.
		static const std::map<CurrencyID, std::string> PURSES = {
			{CurrencyID::Emblems, "coins"}, {CurrencyID::Stone, "stone"}, {CurrencyID::Premium, "gems"}};
		// The purse has to lose the price and the board to gain one thing. In the Build tab that
		// thing is a building site, not yet the finished building.
		Holdings::Deal("buying " + kind,
					   {{PURSES.at(offer->currency), -offer->price}, {tab == "Build" ? "Building_Site" : kind, 1}},
					   [&] {
						   Tap(offer->card);
						   if (offer->currency == CurrencyID::Premium && offer->price > 0)
							   Press("Modals/Confirm", 1);
					   });
		// TemptingGoods looks for these same words "bought " and kind. If they differed, every
		// kind would stay new for ever.
		Notebook::Meet((tab == "Build" ? "built " : "bought ") + kind);
		Moment();
	}
	// Each way out of the loop leads here, so the shop is closed after a full board as well as
	// after the last purchase.
	Press("UberShop/Close");
	Settle(0.4f);
}

} // namespace WholeGame
