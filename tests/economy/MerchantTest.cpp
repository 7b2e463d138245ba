// The merchant's stall: how its stock is drawn, sold and found again.

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "economy/Currencies.h"
#include "economy/shops/Component_Lumo_TimedShopMenu.h"
#include "economy/shops/ShopSaveManager.h"
#include "economy/shops/TimedShopMenu_ItemDefinition.h"
#include "engine/core/Engine.h"
#include "engine/random/Random.h"
#include "engine/random/RandomStream.h"
#include "save/records/SaveData_Shop.h"
#include "support/Dragons.h"
#include "support/Shops.h"
#include "support/Tapping.h"

#include <gmock/gmock.h>

namespace Stall = Component_Lumo_TimedShopMenu;
using ShopSaveManager::SmartTimedShopEntries;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

const std::string COLUMNS = "Timed Shop ID | Loot or Prefab ID | Price Tier | Weight | Sale Limit Range | Currency | "
							"Base Cost | Cost Increment | Required Discovery\n";
// The ids sort against the order of the tiers.
const std::string FIRST = "z | Green_Tree_1 | 1 | 1 | 3 | Emblems | 20 | 7 |\n";
// The second row names loot and not a kind, so the stock holds whichever egg was drawn from it.
// The third costs nothing and is shown as "Free!".
const std::string SECOND_AND_THIRD = "y | Loot_Merchant_Eggs | 2 | 1 | 1 | Stone | 5 | |\n"
									 "x | Sun_Lantern_1 | 3 | 1 | 1 | Premium | 0 | |\n";
// Costs 12 the first time and 15 the second.
const std::string MYSTERY = "w | Treasure_Chest_Royal | Mystery | 1 | 2 | Premium | 12 | 3 |\n";
const std::string ROWS = COLUMNS + FIRST + SECOND_AND_THIRD + MYSTERY;
const std::string PANEL = "Lumo_TimedShopMenu_Mystery_Item";

// Each as "kind bought/limit".
std::string Stock() {
	// The ids and the saved entries are two lists that match by position. at() throws if an entry
	// is missing for an id.
	std::string text;
	for (size_t i = 0; i < Stall::smartTimedShopIds.size(); i++) {
		const SaveData_TimedShopEntry &entry = *SmartTimedShopEntries.at(i);
		text += (i ? ", " : "") + Stall::smartTimedShopIds[i]->PrefabName + " " +
				std::to_string(entry.m_timesPurchased) + "/" + std::to_string(entry.m_saleLimit);
	}
	return text;
}

// One character for each box in order, so "x--" means that just the first is ticked.
std::string Ticks() {
	std::string ticks;
	for (const char *box : {"Box1/Tick", "Box2/Tick", "Box3/Tick"})
		ticks += IsShown(box) ? "x" : "-";
	return ticks;
}

} // namespace

// The first life buys out the three offers and part of the mystery. The second has to find the
// same counts and the raised price, and then gets a new stock.
TEST(Merchant, SellsOutThreeOffersAndThenRevealsTheMystery) {
	Live([] {
		EmptyCamp camp;
		SetMerchantRows(ROWS);
		Currencies::SetEmblems(100);
		Currencies::SetStone(100);
		Currencies::SetPremium(30);
		// The first four draws are the quest's.
		engine::SecondRandom().SetNextDraws({0, 0, 0, 0, 0, 0, 0.5});
		BringMerchant(camp);
		EXPECT_TRUE(IsShown("Place_Shop/Sash"));
		OpenShop("Merchant");
		EXPECT_FALSE(IsShown("Place_Shop/Sash"));
		// Counts the offers that are not sold out, without the mystery, so it falls to 2 with the
		// tree.
		EXPECT_EQ(TextOf("Tabs/Merchant/Pip"), "3");
		EXPECT_THAT(TextOf("UberShop/Countdown"), testing::StartsWith("23h 59m"));
		EXPECT_THAT(CardsShown(), ElementsAre("Green_Tree_1", "Dragon_Grass_0", "Sun_Lantern_1", PANEL));

		// The price starts at 20 and rises by 7 with each purchase, up to the limit of 3.
		for (const char *price : {"20", "27", "34"}) {
			EXPECT_EQ(Ticks(), "---");
			EXPECT_EQ(TextOf("Card_Green_Tree_1/Cost"), price);
			Buy("Green_Tree_1");
		}
		// A fourth attempt on a sold-out card takes nothing: 100 - 20 - 27 - 34 leaves 19.
		Buy("Green_Tree_1");
		EXPECT_EQ(Currencies::Emblems(), 19);
		camp.Run(1);
		EXPECT_GT(OnScreen(ThingsOf("Green_Tree_1").back()->Object()).y, OnScreen(Shown("Tabs/Merchant")).y + 80);
		EXPECT_TRUE(IsShown("Card_Green_Tree_1/SoldOut"));
		EXPECT_EQ(Ticks(), "x--");
		EXPECT_EQ(TextOf("Tabs/Merchant/Pip"), "2");
		TakePicture("merchant-tick");

		EXPECT_EQ(TextOf("Card_Sun_Lantern_1/Cost"), "Free!");
		Tap("Card_Sun_Lantern_1");
		camp.Run(0.2f);
		// The boxes belong to the offers and not to the order of buying, so the third is ticked
		// before the second.
		EXPECT_EQ(Ticks(), "x-x");
		Buy("Dragon_Grass_0");
		TakePicture("merchant-hidden");
		// With the third offer gone, the covered panel gives way to the chest's own card, still
		// hidden.
		EXPECT_THAT(CardsShown(),
					ElementsAre("Green_Tree_1", "Dragon_Grass_0", "Sun_Lantern_1", "Treasure_Chest_Royal"));
		EXPECT_TRUE(IsShown("Card_Treasure_Chest_Royal/Hidden"));
		// This first purchase only turns the card over and costs nothing. The next one pays the
		// 12.
		Buy("Treasure_Chest_Royal");
		TakePicture("merchant-revealed");
		EXPECT_FALSE(IsShown("Card_Treasure_Chest_Royal/Hidden"));
		EXPECT_EQ(Currencies::Premium(), 30);
		Buy("Treasure_Chest_Royal");
		EXPECT_EQ(Currencies::Premium(), 18);
		EXPECT_THAT(camp.Reports(), IsEmpty());
		// The next start must not enter the camp before it has these rows.
		camp.LeaveForMap();
		engine::Engine::Quit();
	});
	// Starts on the map, so that the rows are in place before the merchant looks at the saved
	// stock.
	Journey journey({.place = "map", .tips = false});
	SetMerchantRows(ROWS);
	BringMerchant(journey);
	EXPECT_EQ(Stock(), "Green_Tree_1 3/3, Dragon_Grass_0 1/1, Sun_Lantern_1 1/1, Treasure_Chest_Royal 1/2");
	EXPECT_FALSE(IsShown("Place_Shop/Sash"));
	OpenShop("Merchant");
	EXPECT_EQ(TextOf("Card_Treasure_Chest_Royal/Cost"), "15");

	// A new stock takes the page with it.
	engine::SecondRandom().SetNextDraws({0, 0, 0});
	// New entries start at nothing bought, so the tree costs 20 again.
	Stall::GenerateItemsForSmartTimedShop();
	CloseShop();
	OpenShop("Merchant");
	EXPECT_THAT(CardsShown(), ElementsAre("Green_Tree_1", "Dragon_Crimson_0", "Sun_Lantern_1", PANEL));
	EXPECT_EQ(TextOf("Card_Green_Tree_1/Cost"), "20");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Merchant, DrawsByWeightFromTheSecondStream) {
	Journey journey;
	// One draw for the first tier: the discovery its first row asks for, the state of that
	// discovery, the number drawn, and the kind that has to come out.
	struct Case {
		const char *needs;
		DiscoveryItemStateID state;
		double roll;
		const char *stocked;
	};
	using enum DiscoveryItemStateID;
	// The weights 3 and 1 put the border at 0.75, and a draw of exactly 1 still lands on the last
	// row. If the needed kind is undiscovered, the first row drops out and even 0 picks the
	// second. The state NONE does not hold it back.
	for (auto [needs, state, roll, stocked] : {
			 Case{"", Undiscovered, 0.7499, "Green_Tree_1"},
			 {"", Undiscovered, 0.75, "Green_Tree_2"},
			 {"", Undiscovered, 1, "Green_Tree_2"},
			 {"Green_Tree_6", Undiscovered, 0, "Green_Tree_2"},
			 {"Green_Tree_6", NONE, 0, "Green_Tree_1"},
		 }) {
		MatchObjectDefinition::Definitions["Green_Tree_6"]->m_discoveryState = state;
		// The third row is not the first with its goods, and the tier of the last has no candidate.
		SetMerchantRows(
			COLUMNS + "a | Green_Tree_1 | 1 | 3 | 2,4 | Stone | 1 | | " + needs + "\n" +
			"b | Green_Tree_2 | 1 | 1 | 2,4 | Stone | 1 | |\n c | Green_Tree_1 | 2 | 99 | 1 | Stone | 1 | |\n" +
			SECOND_AND_THIRD + "w | Green_Tree_3 | Mystery | 1 | 1 | Stone | 1 | | Green_Tree_5");
		// The first number picks the row of the first tier and the third the egg: 0.99 gives
		// Dragon_Rock_0 here, where 0 and 0.5 give other eggs in the other tests.
		engine::SecondRandom().SetNextDraws({roll, 0, 0.99, 0, 0});
		engine::Random::SetNextDraws({0.99});
		Stall::GenerateItemsForSmartTimedShop();
		// The limit comes out as 4, the upper end of "2,4", with 0.99 next on the first stream.
		// The mystery is stocked although the discovery it asks for has not been made.
		EXPECT_EQ(Stock(), stocked + std::string(" 0/4, Dragon_Rock_0 0/1, Sun_Lantern_1 0/1, Green_Tree_3 0/1"))
			<< roll;
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());

	// A tier whose single row names no kind leaves the whole stock empty, and not just its own
	// place.
	SetMerchantRows(COLUMNS + FIRST + SECOND_AND_THIRD + "w | Nothing | Mystery | 1 | 1 | Stone | 1 | |");
	Stall::GenerateItemsForSmartTimedShop();
	EXPECT_THAT(Stall::smartTimedShopIds, IsEmpty());
	EXPECT_THAT(SmartTimedShopEntries, IsEmpty());
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("names no kind: Nothing"), HasSubstr("tier Mystery")));
}

TEST(Merchant, ASavedStockStaysOnlyWhileItFitsTheCatalogue) {
	EmptyCamp camp;
	SetMerchantRows(ROWS);
	BringMerchant(camp);
	// Counts of 9 cannot come from these rows, whose limits are 3, 1, 1 and 2. So the text of the
	// stock tells a kept one from a new one.
	const SaveData_TimedShopEntry tree{"z", "Green_Tree_1", 9, 9}, egg{"y", "Dragon_Moon_0", 9, 9},
		lantern{"x", "Sun_Lantern_1", 9, 9}, chest{"w", "Treasure_Chest_Royal", 9, 1};
	const std::string kept = "Green_Tree_1 9/9, Dragon_Moon_0 9/9, Sun_Lantern_1 9/9";
	const std::string drawn = "Green_Tree_1 0/3, Dragon_Crimson_0 0/1, Sun_Lantern_1 0/1, Treasure_Chest_Royal 0/2";
	// A full stock is kept even if it was saved in another order, and comes out sorted by tier. An
	// id that is not in the catalogue, a kind that does not exist, or fewer than three offers
	// leads to a new draw. Three offers without a mystery are enough.
	const std::pair<std::vector<SaveData_TimedShopEntry>, std::string> cases[] = {
		{{chest, lantern, egg, tree}, kept + ", Treasure_Chest_Royal 1/9"},
		{{tree, {"gone", "Dragon_Moon_0", 9, 9}, lantern, chest}, drawn},
		{{tree, {"y", "Nothing", 9, 9}, lantern, chest}, drawn},
		{{tree, egg, lantern, {"gone", "Green_Tree_2", 9, 9}}, drawn},
		{{tree, egg}, drawn},
		{{tree, egg, lantern}, kept},
	};
	for (const auto &[saved, stock] : cases) {
		SmartTimedShopEntries.clear();
		for (const SaveData_TimedShopEntry &entry : saved)
			SmartTimedShopEntries.push_back(std::make_shared<SaveData_TimedShopEntry>(entry));
		// Used if a new stock is drawn. The egg is then Dragon_Crimson_0, while the saved one was
		// Dragon_Moon_0.
		engine::SecondRandom().SetNextDraws({0, 0, 0});
		BringMerchant(camp);
		EXPECT_EQ(Stock(), stock);
	}
	OpenShop("Merchant");
	EXPECT_THAT(CardsShown(), SizeIs(3)) << "a stock of three has no mystery";
	CloseShop();

	camp.LeaveForMap();
	// Loading the save again empties the list of ids, so no stock from before the reload is left
	// on the stall.
	Game::Instance->ReloadFromSave();
	EXPECT_THAT(Stall::smartTimedShopIds, IsEmpty());
	EXPECT_THAT(camp.Reports(), IsEmpty());
}
