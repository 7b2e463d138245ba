// The shop for eggs and chests, and the build menu: prices, locks, limits, and what a purchase stores.

#include "app/Game.h"
#include "board/behaviours/Component_Constructible.h"
#include "board/grid/Board.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "economy/Currencies.h"
#include "economy/PurchaseHistoryManager.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "economy/shops/BuildMenu_ItemDefinition.h"
#include "economy/shops/Component_Lumo_BuildMenu.h"
#include "economy/shops/Component_Lumo_ShopMenu.h"
#include "economy/shops/PermaCostIncManager.h"
#include "economy/shops/ShopLine.h"
#include "economy/shops/ShopMenu_ItemDefinition.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/core/Engine.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/widgets/Button.h"
#include "level/LevelDataManager.h"
#include "platform/local/LoopbackServer.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_DrawnObject.h"
#include "save/records/SaveData_Shop.h"
#include "support/DatabaseWrites.h"
#include "support/Dragons.h"
#include "support/Owned.h"
#include "support/Shops.h"
#include "support/Tapping.h"
#include "support/services/Arrivals.h"
#include "ui/dialogs/PopupManager.h"

#include <gmock/gmock.h>

#include <climits>

namespace ShopMenu = Component_Lumo_ShopMenu;
using engine::Ref;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using testing::UnorderedElementsAre;

namespace {

const std::string EGG = "Dragon_Crimson_0";
const std::string CHEST = "Treasure_Chest";

// Rows of the camp's chest view. Each begins with its kind, which is its Save ID too.
void SetChests(const std::string &columns, const std::vector<std::string> &rows) {
	// The kind is cut from the front of the row and used twice. "Treasure_Chest | Stone | 40"
	// becomes "camp | x | Treasure_Chest | Treasure_Chest | Stone | 40", which fits the four fixed
	// columns followed by the caller's own.
	std::string table = "Tag | Show in: Chest Button | Save ID | Prefab | " + columns;
	for (const std::string &row : rows)
		table += "\ncamp | x | " + row.substr(0, row.find('|')) + "|" + row;
	SetShopRows(table);
}

// Home stars are set to zero so that the total is exactly the number given. The fields are written
// directly, so the pips and the sash have to be updated by hand.
void SetStars(int stars) {
	LevelDataManager::TotalLevelStarsEarned = stars;
	LevelDataManager::TotalHomeStarsEarned = 0;
	Currencies::UpdateShopPips();
}

std::string PriceOf(const std::string &kind) {
	return TextOf("Card_" + kind + "/Cost");
}

bool TakesTaps(const std::string &kind) {
	return Card(kind)->Get<engine::Button>()->Enabled();
}

// The icon may consist of several pictures, and all of them must be black. The check for an empty
// list is needed because all_of is true for no pictures at all.
bool IsBlack(const std::string &kind) {
	auto pictures = Shown("Card_" + kind + "/Icon")->GetAllBelow<engine::SpriteRenderer>();
	return !pictures.empty() &&
		   std::ranges::all_of(pictures, [](auto picture) { return picture->SharedMaterial()->Value() == 0; });
}

// Gives one string for each report, such as "shop success in_game". The tests compare them without
// regard to order.
std::vector<std::string> Funnel() {
	std::vector<std::string> steps;
	for (const Report &report : ArrivedReports("store_type type"))
		steps.push_back(report.Values("store_type type screen"));
	return steps;
}

} // namespace

// ---- Prices ----

TEST(Shop, PricesByTheCampAndByEarlierPurchases) {
	EmptyCamp camp;
	const std::string columns =
		"Currency | Cost | Cost Increment | Cost Increment Category | Perma-Increment | Perma-Increment Tag | Cost Cap";
	// Each step of the category adds 15, and a large chest counts as three small ones. One small
	// and two large chests make 7 steps, so the first price is 40 + 7 * 15 = 145.
	SetChests(columns, {"Treasure_Chest       | Emblems | 40 | 15 | TreasureChests | 10 | chests |",
						"Treasure_Chest_Large | Emblems | 40 | 15 | TreasureChests | 10 | chests | 160",
						"Green_Tree_1         | Emblems | 40 | 15 | TreasureChests |    |        | 39"});
	// Chests that the camp already has would raise the price, so the board is emptied before the
	// three are placed.
	ClearBoard();
	for (const char *kind : {"Treasure_Chest", "Treasure_Chest_Large", "Treasure_Chest_Large"})
		PutAtRest(kind);
	Currencies::SetEmblems(400);
	OpenShop("Chests");
	EXPECT_EQ(PriceOf(CHEST), "145");
	// Opening the shop sends a report too. It is dropped here so that the funnel below holds just
	// the purchase.
	ForgetArrivals();

	// No frame passes, as with a second finger.
	Card(CHEST)->Event_Pressed();
	EXPECT_EQ(Currencies::Emblems(), 255);
	// The new chest is the eighth step and the perma-increment adds 10: 40 + 8 * 15 + 10 = 170.
	// The large chest shares the tag and would cost the same, but its cap holds it at 160. The
	// tree has no tag and stays at 40 + 120 = 160.
	EXPECT_EQ(PriceOf(CHEST), "170");
	EXPECT_EQ(PriceOf("Treasure_Chest_Large"), "160");
	EXPECT_EQ(PriceOf("Green_Tree_1"), "160") << "a cap below the base price doesn't count";
	EXPECT_EQ(PurchaseHistoryManager::GetPurchaseCount(MatchObjectDefinition::Definitions[CHEST]->Name()), 1);
	EXPECT_THAT(Funnel(), UnorderedElementsAre("shop itemClicked in_game", "shop success in_game"));

	Buy(CHEST);
	TakePicture("shop-bought");
	camp.Run(2);
	EXPECT_EQ(Currencies::Emblems(), 85);
	ASSERT_THAT(ThingsOf(CHEST), SizeIs(3));
	// The newest chest is the last in the list. It must land above the tabs and below the top of
	// the screen, where the player can see it while the panel is open.
	engine::Vec2 bought = OnScreen(ThingsOf(CHEST).back()->Object());
	EXPECT_GT(bought.y, OnScreen(Shown("Tabs/Chests")).y + 40);
	EXPECT_LT(bought.y, engine::Screen::Height());
	// After the second purchase the price is 40 + 9 * 15 + 20 = 195, more than the 85 left.
	EXPECT_FALSE(TakesTaps(CHEST));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Shop, PricesStopAtTheLargestNumber) {
	EmptyCamp camp;
	SetChests("Currency | Cost | Cost Increment | Cost Increment Category | Perma-Increment | Perma-Increment Tag",
			  {"Treasure_Chest | Emblems | 5 | 2000000000 | TreasureChests | |",
			   "Green_Tree_1 | Emblems | 5 | | | 1 | tree"});
	// A single step would give 2,000,000,005, which still fits into an int. The price reaches the
	// limit because a royal chest counts as more than one.
	PutAtRest("Treasure_Chest_Royal");
	// Two increments make 4,000,000,000, more than an int can hold. The price has to stop at
	// INT_MAX, since a wrapped sum could turn negative.
	for (int i = 0; i < 2; i++)
		PermaCostIncManager::ItemPurchasedWithIncrementTag("tree", 2'000'000'000);
	for (engine::Def<ShopMenu_ItemDefinition> row : ShopMenu::MenuItemDefinitionsPerTag.at("camp"))
		EXPECT_EQ(row->GetCurrentCost(), INT_MAX);
}

TEST(Shop, AsksTheWalletRightBeforeItSells) {
	EmptyCamp camp;
	SetChests("Currency | Cost", {"Treasure_Chest | Stone | 40"});
	Currencies::SetStone(40);
	OpenShop("Chests");
	// The card was drawn while 40 was enough. The wallet shrinks behind its back, so the press has
	// to compare price and wallet again instead of relying on the button's state.
	Currencies::SetStone(39);
	Buy(CHEST);
	EXPECT_EQ(Currencies::Stone(), 39);
	EXPECT_THAT(Living(CHEST), IsEmpty());
	// The refused press also brings the card up to date, and it no longer takes taps.
	EXPECT_FALSE(TakesTaps(CHEST));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Shop, KeepsPriceAndGoodsTogetherWhileTheCampIsBeingLeft) {
	Journey journey({.place = "Level_Home", .tips = false});
	SetChests("Currency | Cost", {"Treasure_Chest | Emblems | 40"});
	Currencies::SetEmblems(90);
	// Chests are counted before and after, because the camp may own some from the start.
	int owned = Owned(CHEST);
	OpenShop("Chests");
	Game::Instance->Request_LoadWorldMap();
	// No frame passes, as with a second finger.
	Card(CHEST)->Event_Pressed();
	journey.Arrive();
	// The payment is worked out before the camp is entered again, so nothing that happens there
	// can change it.
	int paid = 90 - Currencies::Emblems();
	journey.Enter("Level_Home");
	// Both outcomes are accepted: nothing paid and no chest, or 40 paid and one chest. Paying
	// without getting the chest, or the reverse, fails.
	EXPECT_EQ(paid, 40 * (Owned(CHEST) - owned));
}

TEST(Shop, ALineTakesTapsAgainHoweverItsConfirmationEnds) {
	EmptyCamp camp;
	SetChests("Currency | Cost", {"Treasure_Chest | Premium | 20"});
	OpenShop("Chests");
	// The dialog ends by the back button, by a tap beside it, or by a confirmation that can't be
	// paid for. The last one leads to the gem store, which has to be closed before the panel is
	// back.
	const std::function<void()> endings[] = {
		PressBack,
		[] { TapAt({20, 700}); },
		[] {
			// The wallet is emptied after the dialog has opened, so the confirmation itself has to
			// find that 20 gems are missing.
			Currencies::SetPremium(0);
			Tap("Confirm");
			Journey::Run(0.3f);
			PressBack();
			ASSERT_TRUE(Journey::Wait([] { return IsShown("GemStore"); }));
			Tap("GemStore/Close");
		},
	};
	for (const auto &end : endings) {
		Currencies::SetPremium(50);
		// Two presses without a frame between them must open one dialog, not two.
		Card(CHEST)->Event_Pressed();
		Card(CHEST)->Event_Pressed();
		EXPECT_THAT(PopupManager::ModalDialogs, SizeIs(1));
		camp.Run(0.4f);
		TakePicture("shop-confirm");
		end();
		camp.Run(0.4f);
		ASSERT_TRUE(IsShown("UberShop"));
		EXPECT_THAT(Living(CHEST), IsEmpty());
	}
	// After all three endings the card still sells: 50 - 20 leaves 30 gems, and there is exactly
	// one chest.
	Currencies::SetPremium(50);
	Buy(CHEST);
	EXPECT_EQ(Currencies::Premium(), 30);
	EXPECT_THAT(Living(CHEST), SizeIs(1));
}

// ---- Locks and limits ----

TEST(Shop, ALockedRowIsABlackShapeUntilStarsAndATapUnlockIt) {
	EmptyCamp camp;
	// Without build rows, the sash on the shop button can come from the rows below alone.
	SetBuildRows("");
	SetChests("Currency | Cost | Stars to Unlock | Order",
			  {"Green_Tree_2 | Emblems | 5 | 30 | 1", "Treasure_Chest | Emblems | 5 | 12 | 2",
			   "Green_Tree_1 | Emblems | 5 | | 3"});
	Currencies::SetEmblems(100);
	SetStars(9);
	EXPECT_FALSE(IsShown("Place_Shop/Sash"));
	OpenShop("Chests");
	// The open row comes first although its Order is 3. The locked ones follow by the stars they
	// need, 12 before 30, which goes against their Order.
	EXPECT_THAT(CardsShown(), ElementsAre("Green_Tree_1", CHEST, "Green_Tree_2"));
	EXPECT_EQ(TextOf("Card_" + CHEST + "/Stars"), "9/12");
	EXPECT_TRUE(IsBlack(CHEST));
	EXPECT_FALSE(TakesTaps(CHEST));
	CloseShop();

	SetStars(12);
	EXPECT_TRUE(IsShown("Place_Shop/Sash"));
	TakePicture("shop-button");
	OpenShop("Chests");
	TakePicture("shop-ready");
	// A row whose stars are reached moves to the front until it is tapped.
	EXPECT_THAT(CardsShown(), ElementsAre(CHEST, "Green_Tree_1", "Green_Tree_2"));
	EXPECT_EQ(TextOf("Card_" + CHEST + "/Stars"), "12/12");
	// The first tap on a ready row just unlocks it. The 100 emblems stay, and the sash goes
	// because nothing else is ready.
	Buy(CHEST);
	TakePicture("shop-unlocked");
	EXPECT_EQ(Currencies::Emblems(), 100);
	EXPECT_FALSE(IsBlack(CHEST));
	EXPECT_FALSE(IsShown("Place_Shop/Sash"));

	// An unlocked row stays unlocked when the stars fall below 12 again, so this tap is a real
	// purchase for 5.
	SetStars(3);
	Buy(CHEST);
	EXPECT_EQ(Currencies::Emblems(), 95);
	EXPECT_THAT(Living(CHEST), SizeIs(1));
	// The chest needs 12 stars and there are 3, but it has been unlocked already, so the next
	// candidate is the tree that needs 30.
	EXPECT_EQ(ShopMenu::GetNextUnlockableItemFromCandidateList(ShopMenu::MenuItemDefinitionsPerTag.at("camp"))->SaveID,
			  "Green_Tree_2");
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Shop, ALimitedRowStaysSoldOutAndSortsLast) {
	// Both starts of the game need the same rows, so they are set from one place. The purchases
	// are what must survive, not the table.
	auto setRows = [] {
		SetChests("Currency | Cost | Purchase Limit | Stars to Unlock | Order",
				  {"Treasure_Chest | Emblems | 5 | 2 | | 1", "Green_Tree_1 | Emblems | 5 | 4 | | 2",
				   "Green_Tree_2 | Emblems | 5 | 4 | 99 | 3"});
	};
	Live([&] {
		DatabaseWrites::Watch();
		EmptyCamp camp;
		ClearBoard();
		setRows();
		Currencies::SetEmblems(100);
		// Opening the shop costs one write to the database, however many rows it shows.
		EXPECT_EQ(DatabaseWrites::During([] { OpenShop("Chests"); }), 1);
		EXPECT_EQ(TextOf("Card_" + CHEST + "/Quantity"), "2 left");
		// The third try goes beyond the limit of 2 and must cost nothing: 100 - 2 * 5 = 90.
		for (int i = 0; i < 3; i++)
			Buy(CHEST);
		EXPECT_EQ(Currencies::Emblems(), 90);
		EXPECT_TRUE(IsShown("Card_" + CHEST + "/SoldOut"));
		// A sold-out card keeps its place while the panel is open, so the cards don't move under
		// the finger. The next opening puts it last, even behind the row that is still locked.
		EXPECT_THAT(CardsShown(), ElementsAre(CHEST, "Green_Tree_1", "Green_Tree_2"));
		CloseShop();
		OpenShop("Chests");
		EXPECT_THAT(CardsShown(), ElementsAre("Green_Tree_1", "Green_Tree_2", CHEST));
	});
	Journey journey({.place = "Level_Home", .tips = false});
	setRows();
	OpenShop("Chests");
	TakePicture("shop-sold-out");
	EXPECT_THAT(CardsShown(), ElementsAre("Green_Tree_1", "Green_Tree_2", CHEST));
	// The limit also holds after a restart: another try leaves the 90 emblems and the two chests
	// as they are.
	Buy(CHEST);
	EXPECT_EQ(Currencies::Emblems(), 90);
	EXPECT_THAT(ThingsOf(CHEST), SizeIs(2));
}

TEST(Shop, ADiscoveryShowsFromTheNextSceneOnAndOnlyChestsCountBeforeIt) {
	EmptyCamp camp;
	// Row a names its tag twice but is counted once. Row c belongs to another tag, and the last
	// row repeats the Save ID a and is left out. That leaves a and b, and b still waits for its
	// discovery: the chest count includes it and the egg count doesn't.
	SetShopRows("Save ID | Prefab | Currency | Tag | Show in: Chest Button | Show in: Egg Button | Required Discovery\n"
				"a | Treasure_Chest   | Stone | camp, camp | x | x |\n"
				"b | Dragon_Crimson_0 | Stone | camp       | x | x | Green_Tree_6\n"
				"c | Green_Tree_1     | Stone | challenge  | x | x |\n"
				"a | Green_Tree_2     | Stone | camp       | x | x |");
	EXPECT_EQ(ShopMenu::ShopCount, 2);
	EXPECT_EQ(ShopMenu::EggShopCount, 1);
	OpenShop("Eggs");
	CloseShop();
	// The discovery is made between two openings in the same scene, and the egg stays hidden. It
	// shows after the camp has been left and entered again.
	MatchObjectDefinition::Definitions["Green_Tree_6"]->m_discoveryState = DiscoveryItemStateID::Discovered;
	OpenShop("Eggs");
	EXPECT_THAT(CardsShown(), ElementsAre(CHEST));
	CloseShop();
	camp.LeaveForMap();
	camp.Enter("Level_Home");
	OpenShop("Eggs");
	EXPECT_THAT(CardsShown(), ElementsAre(CHEST, EGG));
}

TEST(Shop, ReportsFaultyRowsAndLeavesOutThoseWithoutAKind) {
	EmptyCamp camp;
	// The first row has no usable kind and is dropped. The second has three faults, each with a
	// report of its own, but is kept because its kind exists.
	SetChests("Currency | Cost Increment | Perma-Increment | Required Discovery",
			  {"Nothing | Stone | | |", "Treasure_Chest | Stone | 5 | 5 | Nobody"});
	EXPECT_THAT(ShopMenu::MenuItemDefinitionsPerTag.at("camp"), SizeIs(1));
	// A build row needs two kinds, the building and its site. If either is unknown the row is
	// dropped, so none remains.
	SetBuildRows("Save ID | Prefab | Currency | Build Site Prefab\n"
				 "a | Nothing        | Stone | Building_Site_1x1\n"
				 "b | MonsterHouse_1 | Stone | Nowhere");
	EXPECT_THAT(Component_Lumo_BuildMenu::MenuItemDefinitions, IsEmpty());
	EXPECT_THAT(camp.Reports(),
				ElementsAre(HasSubstr("names no kind: Nothing"), HasSubstr("to have a Cost Increment Category"),
							HasSubstr("_Required Discovery_ of: Nobody"), HasSubstr("to have a Perma-Increment Tag"),
							HasSubstr("names no kind: Nothing"), HasSubstr("names no kind: Nowhere")));
}

// ---- Building ----

TEST(BuildMenu, ADragonBuildsTheSiteAndTheStoreRaisesTheCap) {
	EmptyCamp camp;
	Currencies::SetStone(100);
	// The cap is read first because the store is checked by what it adds, not by a total.
	int cap = Currencies::CurrencyCaps[CurrencyID::Emblems];
	OpenShop("Build");
	EXPECT_THAT(CardsShown(), testing::Not(testing::Contains("Sun_Lantern_1"))) << "that row is for levels";
	ForgetArrivals();
	Buy("GoldStorage_1");
	TakePicture("shop-site");
	// The price of 25 is paid when the site is placed, not when the building is finished.
	EXPECT_EQ(Currencies::Stone(), 75);
	EXPECT_THAT(ThingsOf("Building_Site_1x1"), SizeIs(1));
	EXPECT_THAT(Funnel(), UnorderedElementsAre("build_shop itemClicked in_game", "build_shop success in_game"));
	CloseShop();

	// The site stands idle until a dragon builds it, so one is hatched and given time to finish.
	Hatch();
	EXPECT_TRUE(camp.Wait([] { return !ThingsOf("GoldStorage_1").empty(); }, 120));
	camp.Run(0.2f);
	EXPECT_EQ(Currencies::CurrencyCaps[CurrencyID::Emblems], cap + 100);
	OpenShop("Build");
	// The next store costs 35, not the 25 paid for the first.
	EXPECT_EQ(PriceOf("GoldStorage_1"), "35");
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(BuildMenu, AFullBoardGetsAnOrbFromTheShopButNoSite) {
	EmptyCamp camp;
	Currencies::SetStone(100);
	Currencies::SetEmblems(100);
	OpenShop("Build");
	// The board is filled while the page is already open, so the lack of room has to be noticed at
	// the tap.
	FillTheBoard();
	Tap("Card_GoldStorage_1");
	camp.Run(0.4f);
	TakePicture("shop-no-room");
	EXPECT_THAT(TextOnScreen(), HasSubstr("There is no room"));
	EXPECT_EQ(Currencies::Stone(), 100);
	EXPECT_THAT(ThingsOf("Building_Site_1x1"), IsEmpty());
	PressBack();

	OpenShop("Eggs");
	// An egg needs no free place of its own size, because it arrives inside an orb. It is
	// therefore sold on the full board, and 60 of the 100 emblems are paid.
	Buy(EGG);
	EXPECT_EQ(Currencies::Emblems(), 40);
	EXPECT_THAT(ThingsOf("Loot_Orb_1_Root"), SizeIs(1));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(BuildMenu, ASiteThatCannotBeBuiltStaysUnpaid) {
	EmptyCamp camp;
	ClearBoard();
	// The tree is a known kind, so the row passes the checks at loading. It has no Constructible
	// component, though, and that comes out only when the site is placed. The tree then stays on
	// the board and the 10 stone stay in the wallet.
	SetBuildRows("Save ID | Prefab | Currency | Cost | Build Site Prefab | Show in Home Menu\n"
				 "a | MonsterHouse_1 | Stone | 10 | Green_Tree_4 | x");
	Currencies::SetStone(10);
	OpenShop("Build");
	Buy("MonsterHouse_1");
	EXPECT_EQ(Currencies::Stone(), 10);
	EXPECT_THAT(ThingsOf("Green_Tree_4"), SizeIs(1));
	EXPECT_THAT(camp.Reports(), ElementsAre(HasSubstr("Constructible component was NULL")));
}

TEST(BuildMenu, AVariantSwapsARow) {
	// Returns a list and not a single cost, so a variant that was added beside the old row instead
	// of replacing it would show as two numbers.
	auto costOfHome = [] {
		std::vector<int> costs;
		for (engine::Def<BuildMenu_ItemDefinition> row : Component_Lumo_BuildMenu::MenuItemDefinitions)
			if (row->SaveID == "home")
				costs.push_back(row->BaseCost);
		return costs;
	};
	Live([&] {
		Journey journey;
		EXPECT_THAT(costOfHome(), ElementsAre(30));
	});
	// A game asks for its tests twice a day, and loads its catalogues once.
	Live([] {
		LoopbackServer::SetOffers(
			"abtest",
			R"([{"name":"homes","Variant":"cheap","Settings":{"iap_tags":"x,cheap_homes"},"Status":"PUBLISHED"}])");
		// The clock is a day ahead, so the game asks for its tests again. The answer takes effect
		// at the start after this one, where the row costs 15 instead of 30.
		Journey journey({.later = 24 * 3600});
		ArrivedReports();
		engine::Engine::Pause(true);
	});
	Journey journey;
	EXPECT_THAT(costOfHome(), ElementsAre(15));
}

// ---- What is stored ----

namespace {

// The card pressed and the object received differ for a building: pressing GoldStorage_1 puts a
// Building_Site_1x1 on the board.
struct Sale {
	const char *tab;
	const char *card;
	const char *object;
	bool isKilledHalfway;
};

class SaleAndKill : public testing::TestWithParam<Sale> {};

} // namespace

TEST_P(SaleAndKill, StoresPriceAndGoodsTogetherOrNotAtAll) {
	const Sale sale = GetParam();
	Live([&] {
		DatabaseWrites::Watch();
		EmptyCamp camp;
		ClearBoard();
		// The things for sale in all three tabs cost 25 stone, so the same wallet check after the
		// restart fits every case.
		SetChests("Currency | Cost | Purchase Limit | Perma-Increment | Perma-Increment Tag",
				  {"Treasure_Chest | Stone | 25 | 2 | 5 | chests"});
		SetMerchantRows("Timed Shop ID | Loot or Prefab ID | Price Tier | Sale Limit Range | Currency | Base Cost\n"
						"a | Green_Tree_4 | 1 | 2 | Stone | 25\n b | Green_Tree_1 | 2 | 2 | Stone | 1\n"
						"c | Green_Tree_2 | 3 | 2 | Stone | 1\n d | Green_Tree_3 | Mystery | 2 | Stone | 1");
		BringMerchant(camp);
		Currencies::SetStone(100);
		OpenShop(sale.tab);
		// Everything prepared so far is stored first. After a kill, the next start then finds the
		// 100 stone, and the write counted below belongs to the sale.
		HwSaveLoad::AutoSaveLevel();
		if (sale.isKilledHalfway)
			DatabaseWrites::BeforeNext(Kill);
		// One write has to carry both the price and the goods. With two, a kill between them could
		// store one without the other. In the halfway cases the game ends inside this call, before
		// the write.
		EXPECT_EQ(DatabaseWrites::During([&] { Card(sale.card)->Event_Pressed(); }), 1);
	});
	Journey journey({.place = "Level_Home", .tips = false});
	EXPECT_EQ(Currencies::Stone(), sale.isKilledHalfway ? 100 : 75);
	ASSERT_THAT(ThingsOf(sale.object), SizeIs(sale.isKilledHalfway ? 0 : 1));
	// Chest and merchant sales leave no site, so the loop does nothing for them. A stored site
	// must still know which building it is to become.
	for (Ref<DrawnObject> site : ThingsOf("Building_Site_1x1"))
		EXPECT_EQ(site->Constructible->GetSaveDataObject().m_targetPrefabName, sale.card);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Shop, SaleAndKill,
						 testing::Values(Sale{"Chests", "Treasure_Chest", "Treasure_Chest", false},
										 Sale{"Chests", "Treasure_Chest", "Treasure_Chest", true},
										 Sale{"Build", "GoldStorage_1", "Building_Site_1x1", false},
										 Sale{"Build", "GoldStorage_1", "Building_Site_1x1", true},
										 Sale{"Merchant", "Green_Tree_4", "Green_Tree_4", false},
										 Sale{"Merchant", "Green_Tree_4", "Green_Tree_4", true}),
						 [](const auto &info) {
							 // Adds the ending to the tab, as in "BuildHalfway" and "BuildAfter",
							 // so that the two cases of a tab get different names.
							 return std::string(info.param.tab) + (info.param.isKilledHalfway ? "Halfway" : "After");
						 });

TEST(ShopState, KeepsEachPurchaseOnceAndTheConsoleCanForgetThem) {
	using namespace ShopSaveManager;
	Journey journey;
	engine::Def<PremiumCurrencyPackDefinition> pack = PremiumCurrencyPackDefinition::GetStarterPackDefinition();
	// The second round repeats every purchase, and each list must still hold a single entry.
	for (int i = 0; i < 2; i++) {
		NewUnlockActivated("row");
		HardCoinPurchaseMade(pack);
		EventTimedOfferPurchased("offer");
		PurchasedTimedBundleChest("chest");
		PurchasedProgressionDupe("dupe");
	}
	// Just the repeated unlock is reported. The other four accept a repetition silently.
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("already contains row")));
	SaveData_Shop saved = GetSaveDataObject();
	for (const auto *list :
		 {&saved.UnlocksActivatedByPlayer, &saved.HardCoinIDsPurchased, &saved.EventTimedOffersPurchased,
		  &saved.PurchasedTimedBundleChests, &saved.PurchasedProgressionDupes})
		EXPECT_THAT(*list, SizeIs(1));
	EXPECT_TRUE(HardCoinEverPurchased(pack) && DidPurchaseEventTimedOffer("offer") &&
				HasPurchasedProgressionDupe("dupe"));

	// The merchant brings timed entries with him, which gives the last reset something to clear.
	BringMerchant(journey);
	RemovePurchasedProgressionDupe("dupe");
	Debug_ResetOneTimePurchases();
	Debug_ResetShopUnlocks();
	Debug_ResetTimedShopEntries();
	// All three must be false for this to pass, so one purchase that survived its reset is enough
	// to fail it.
	EXPECT_FALSE(HardCoinEverPurchased(pack) || DidPlayerActivateUnlock("row") || HasPurchasedProgressionDupe("dupe"));
	EXPECT_THAT(SmartTimedShopEntries, IsEmpty());
}
