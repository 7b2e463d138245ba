// The shop button and the panel behind it: tabs, pips, and the ways in and out.

#include "app/Game.h"
#include "economy/Currencies.h"
#include "economy/shops/Component_Lumo_BuildMenu.h"
#include "economy/shops/Component_Lumo_ShopMenu.h"
#include "economy/shops/Component_Lumo_UberShop.h"
#include "economy/shops/ShopLine.h"
#include "engine/files/Preferences.h"
#include "engine/widgets/Button.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "support/Challenges.h"
#include "support/Dragons.h"
#include "support/Shops.h"
#include "support/Tapping.h"
#include "support/players/Merger.h"
#include "support/services/Arrivals.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/hud/buttons/Component_UIButtonEventHandler.h"
#include "ui/tips/TomeTip.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// With() goes through this array in order, so expected strings such as "Eggs Build" depend on the
// order of the names here.
const std::string TABS[] = {"Merchant", "Eggs", "Chests", "Build", "Gems", "Offers"};

// The tabs that show that part.
std::string With(const std::string &part) {
	// The names are joined by single spaces. Comparing the result with one name therefore also
	// proves that no other tab shows the part, and an empty string means that none does.
	std::string names;
	for (const std::string &tab : TABS)
		if (IsShown("Tabs/" + tab + "/" + part))
			names += (names.empty() ? "" : " ") + tab;
	return names;
}

std::string PagesShown() {
	// The names run together without a separator. If two pages were up at once, the result would
	// be something like "EggPageBuildPage" and match none of the expectations.
	std::string names;
	for (const char *page : {"MerchantPage", "EggPage", "ChestPage", "BuildPage"})
		if (IsShown(page))
			names += page;
	return names;
}

void TapAndWait(const std::string &name) {
	Tap(name);
	Journey::Run(0.3f);
}

} // namespace

// The number on the shop button has to equal the sum of the numbers on the four tabs that have a
// page. The amounts are set before the first tab opens, because the pips depend on what the wallet
// and the stars allow.
TEST(ShopPanel, ShowsEveryTabAndItsButtonAddsUpTheirPips) {
	EmptyCamp camp;
	EXPECT_FALSE(IsShown("Place_Shop/Sash"));
	// Without a merchant his tab is locked, as the next test shows, and the loop below could not
	// open it.
	BringMerchant(camp);
	LevelDataManager::TotalLevelStarsEarned = 15;
	Currencies::SetEmblems(110);
	Currencies::SetStone(45);
	Currencies::SetPremium(20);
	int sum = 0;
	for (const std::string tab : {"Merchant", "Eggs", "Chests", "Build"}) {
		OpenShop(tab);
		TakePicture("shop-tab-" + tab);
		EXPECT_EQ(With("Selected"), tab);
		EXPECT_THAT(CardsShown(), SizeIs(testing::Ge(4)));
		// A pip without a number makes stoi throw, so this line also checks that the tab has one.
		sum += std::stoi(TextOf("Tabs/" + tab + "/Pip"));
	}
	EXPECT_EQ(With("Sash"), "Eggs Build");
	OpenShop("Offers");
	TakePicture("shop-tab-Offers");
	// Both strings must be empty for their sum to be empty: on Offers no tab looks selected, and
	// none of the four pages is up.
	EXPECT_EQ(With("Selected") + PagesShown(), "");
	OpenShop("Build");
	EXPECT_EQ(PagesShown(), "BuildPage");
	CloseShop();
	EXPECT_EQ(TextOf("Place_Shop/Pip"), std::to_string(sum));

	Currencies::SetEmblems(0);
	Currencies::SetStone(0);
	Currencies::SetPremium(0);
	// With nothing to spend, the pip disappears instead of showing a number.
	EXPECT_FALSE(IsShown("Place_Shop/Pip"));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(ShopPanel, RemembersItsTabAndOnlyTheOpenOneLooksSelected) {
	EmptyCamp camp;
	TapAndWait("Place_Shop/Shop");
	EXPECT_EQ(With("Locked"), "Merchant");
	EXPECT_EQ(With("Selected") + " " + PagesShown(), "Eggs EggPage");
	TapAndWait("Tabs/Merchant");
	// A tap on the locked tab leaves the page and the highlight as they were.
	EXPECT_EQ(With("Selected") + " " + PagesShown(), "Eggs EggPage");
	// The index says TIMED_SHOP while the egg page is up, so it can't be used to tell which page
	// is showing.
	EXPECT_EQ(Component_Lumo_UberShop::currentTabIndex, Component_Lumo_UberShop::TIMED_SHOP);
	InLevel_UIEventHandler::Instance()->UberShop->ShowBuildTab();
	camp.Run(0.3f);
	EXPECT_EQ(With("Selected") + " " + PagesShown(), "Build BuildPage");

	// Each way out starts from an open panel, because the loop opens it again at its end. That
	// second opening also shows that the Build tab was remembered.
	const std::function<void()> waysOut[] = {CloseShop, PressBack, [] { TapAt({640, 600}); }};
	for (const auto &leave : waysOut) {
		leave();
		camp.Run(0.3f);
		EXPECT_FALSE(IsShown("UberShop"));
		EXPECT_FALSE(InLevel_UIEventHandler::Instance()->IsAnyShopShowing());
		// Back may close the panel but must not leave the camp as well. The later rounds would
		// make no sense elsewhere, hence the ASSERT.
		ASSERT_EQ(camp.Place(), "Level_Home");
		TapAndWait("Place_Shop/Shop");
		EXPECT_EQ(With("Selected") + " " + PagesShown(), "Build BuildPage");
	}
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(ShopPanel, TheGemStoreGivesWayToThePanelOnlyWhenThatHasAPage) {
	EmptyCamp camp;
	// Goes to the gem store by the given button and back again. The wait wants the panel gone as
	// well as the store shown, since the two must not be up together.
	auto visitStore = [&](const std::string &button) {
		Tap(button);
		ASSERT_TRUE(camp.Wait([] { return IsShown("GemStore") && !IsShown("UberShop"); }));
		camp.Run(0.5f);
		PressBack();
		camp.Run(1);
		ArrivedReports();
		camp.Run(0.5f);
		EXPECT_FALSE(IsShown("GemStore"));
	};
	OpenShop("Chests");
	visitStore("Tabs/Gems");
	// Leaving the store brings back the panel on the page from which the store was opened.
	EXPECT_EQ(With("Selected") + " " + PagesShown(), "Chests ChestPage");
	CloseShop();

	// With no rows and no merchant there is no page to show, so the shop button leads straight to
	// the store, and closing that must not bring up an empty panel.
	SetShopRows("");
	SetBuildRows("");
	visitStore("Place_Shop/Shop");
	EXPECT_FALSE(IsShown("UberShop"));
	EXPECT_EQ(camp.Place(), "Level_Home");
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(ShopPanel, DraggingReachesTheLastCardAndBuysNothing) {
	EmptyCamp camp;
	Currencies::SetEmblems(500);
	OpenShop("Chests");
	engine::Ref<engine::SceneObject> last = Card(CardsShown().back())->Object();
	// The last card has to start beyond the right edge at 1280, or the drag would prove nothing.
	ASSERT_GT(OnScreen(last).x, 1280);
	// The finger goes down on the third card, so a drag mistaken for a tap would buy something or
	// open a dialog. The last two checks would notice either.
	engine::Vec2 from = OnScreen(Card(CardsShown().at(2))->Object());
	DragFromTo(from, {20, from.y});
	camp.Run(1);
	EXPECT_LT(OnScreen(last).x, 1280 - 100);
	EXPECT_EQ(Currencies::Emblems(), 500);
	EXPECT_THAT(PopupManager::ModalDialogs, IsEmpty());
}

class ShopWithoutPurchases : public testing::TestWithParam<std::string> {};

TEST_P(ShopWithoutPurchases, SellsForCoinsButNotForGems) {
	// The two parameters block gems by different routes: "Child" by a preference that is set
	// before the camp starts, "SwitchedOff" by the flag on Game. Each run also writes the other
	// setting's off value, so nothing is left over from the run before.
	engine::Preferences::SetInt("child_mode_on", GetParam() == "Child");
	EmptyCamp camp;
	Game::NoPurchaseModeOn = GetParam() == "SwitchedOff";
	// Row a costs 0 gems and row b costs 5. The wallet holds 500, so it is the mode that disables
	// them and not the price.
	SetMerchantRows("Timed Shop ID | Loot or Prefab ID | Price Tier | Sale Limit Range | Currency | Base Cost\n"
					"a | Green_Tree_1 | 1 | 1 | Premium | 0\n b | Green_Tree_2 | 2 | 1 | Premium | 5\n"
					"c | Green_Tree_3 | 3 | 1 | Emblems | 5\n d | Green_Tree_4 | Mystery | 1 | Stone | 5");
	BringMerchant(camp);
	Currencies::SetEmblems(60);
	Currencies::SetPremium(500);
	OpenShop("Merchant");
	for (const std::string kind : {"Green_Tree_1", "Green_Tree_2", "Green_Tree_3"})
		EXPECT_EQ(Card(kind)->Get<engine::Button>()->Enabled(), kind == "Green_Tree_3");
	OpenShop("Eggs");
	TakePicture("shop-no-purchases");
	EXPECT_TRUE(IsShown("Gems/NoPurchases"));
	EXPECT_FALSE(Card("Dragon_Crimson_Nest")->Get<engine::Button>()->Enabled());
	Buy("Dragon_Crimson_0");
	EXPECT_THAT(ThingsOf("Dragon_Crimson_0"), SizeIs(1));

	TapAndWait("Tabs/Gems");
	EXPECT_THAT(TextOnScreen(), HasSubstr(ScriptLocalization::Script::Dialog_PurchaseFail_NoPurchaseMode_Title()));
	PressBack();
	camp.Run(0.3f);
	EXPECT_EQ(With("Selected") + " " + PagesShown(), "Eggs EggPage");
	// This skips the disabled button and calls the last step of the sale directly. That step has
	// to refuse by itself: the 500 gems stay and no nest appears.
	Card("Dragon_Crimson_Nest")->CompletePurchase();
	EXPECT_EQ(Currencies::Premium(), 500);
	EXPECT_THAT(ThingsOf("Dragon_Crimson_Nest"), IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(ShopPanel, ShopWithoutPurchases, testing::Values("SwitchedOff", "Child"),
						 [](const auto &info) { return info.param; });

TEST(ShopPanel, AChallengesTutorialHasGoodsOfItsOwn) {
	Journey journey({.width = 960});
	Merger::ReadTips();
	journey.Enter("Level_Grasslands_4_Challenge1");
	StartTheClock();
	// The player has seen the level's own goods, and has left the panel on a page that the tutorial has no use for.
	OpenShop("Chests");
	const std::vector<std::string> ownGoods = CardsShown();
	// The place of the first card is kept to show later that the tutorial's gift takes exactly
	// that place and isn't added at the end.
	const float firstPlace = OnScreen(Card(ownGoods.front())->Object()).x;
	OpenShop("Build");
	TakePicture("shop-challenge-build");
	EXPECT_EQ(With("Locked"), "Merchant");
	CloseShop();

	// With 20 seconds left the tutorial is due, so the test needn't play through the level.
	HwChallengeLevelController::Instance()->timeLeftInSeconds = 20;
	ASSERT_TRUE(journey.Wait(TomeTip::AnyTutorialShowing, 1));
	Merger::ReadTips();
	TapAndWait("ModalChallengeLevelsShopTutorial/Shop");
	TakePicture("shop-tutorial");
	EXPECT_EQ(HwChallengeLevelController::Instance()->ShopTutorialState,
			  HwChallengeLevelController::TutorialState::ShopIsOpen);
	// The tutorial adds one card to the level's own goods, although the panel was last left on the
	// Build page.
	ASSERT_THAT(CardsShown(), SizeIs(ownGoods.size() + 1));
	const std::string gift = CardsShown().front();
	EXPECT_NEAR(OnScreen(Card(gift)->Object()).x, firstPlace, 1);
	// The level may already hold things of the gift's kind, so the purchase is judged by the
	// difference.
	size_t before = ThingsOf(gift).size();
	Buy(gift);
	EXPECT_THAT(ThingsOf(gift), SizeIs(before + 1));
	CloseShop();
	OpenShop("Chests");
	// After the tutorial the gift is gone, and the level's goods are back in their former order.
	EXPECT_EQ(CardsShown(), ownGoods);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(ShopPanel, AnEventLevelHasNoEggs) {
	EmptyCamp camp;
	Currencies::SetPremium(500);
	// There must be eggs to count at first, or their absence below would mean nothing.
	ASSERT_GT(Component_Lumo_ShopMenu::EggShopCount, 0);
	// Changing the data alone updates nothing. The call after it works out the counts again, and
	// the button then adds up chests and buildings without the eggs.
	camp.Current()->Data->EventType = EventTypeID::Type1_ResourceCollection;
	Currencies::UpdateShopPips();
	EXPECT_FALSE(Component_Lumo_ShopMenu::IsEggShopActive);
	EXPECT_EQ(TextOf("Place_Shop/Pip"),
			  std::to_string(Component_Lumo_ShopMenu::ShopCount + Component_Lumo_BuildMenu::BuildShopCount));
}

TEST(ShopPanel, OpeningAPageEndsItsBanner) {
	EmptyCamp camp;
	Currencies::Fill(CurrencyID::Emblems);
	Currencies::Fill(CurrencyID::Stone);
	// The egg page ends the banner for coins but leaves the one for stone, which lasts until the
	// Build page opens.
	OpenShop("Eggs");
	camp.Run(0.5f);
	EXPECT_FALSE(IsShown("SpendCoins"));
	EXPECT_TRUE(IsShown("SpendStone"));
	OpenShop("Build");
	camp.Run(0.5f);
	EXPECT_FALSE(IsShown("SpendStone"));
}

TEST(ShopPanel, TheHandlersOfOtherButtonsOpenTheirPages) {
	using Handler = Component_UIButtonEventHandler;
	EmptyCamp camp;
	engine::Ref<InLevel_UIEventHandler> hud = InLevel_UIEventHandler::Instance();
	Handler &handler = *hud->Get<Handler>();
	for (auto [press, page, funnel] : {std::tuple(&Handler::BuildButton_Pressed, "BuildPage", "build_shop"),
									   std::tuple(&Handler::ShopButton_Pressed, "ChestPage", "shop"),
									   std::tuple(&Handler::EggShopButton_Pressed, "EggPage", "egg_shop")}) {
		// Reports of the previous round are dropped, so the one expected below comes from this
		// press.
		ForgetArrivals();
		(handler.*press)();
		camp.Run(0.3f);
		EXPECT_EQ(PagesShown(), page);
		std::vector<Report> reports = ArrivedReports("store_type type");
		ASSERT_THAT(reports, SizeIs(1));
		EXPECT_EQ(reports[0].Values("store_type type screen"), funnel + std::string(" storeOpen in_game"));
		hud->UberShop->CloseShopClicked();
		camp.Run(0.3f);
	}
	EXPECT_THAT(camp.Reports(), IsEmpty());

	// These three handlers open nothing. Each one leaves a single report, and the list was empty
	// just before.
	handler.BoosterBomb_Pressed();
	handler.BoosterShovel_Pressed();
	handler.BoosterSwapper_Pressed();
	EXPECT_THAT(camp.Reports(),
				testing::AllOf(SizeIs(3), testing::Each(HasSubstr("Competition events are deprecated!"))));
	Component_Lumo_BuildMenu::ShowNoBuilders();
	camp.Run(0.3f);
	EXPECT_THAT(TextOnScreen(), HasSubstr("Only dragons can build"));
}

TEST(ShopPanel, TheCountdownShowsTotalHoursAndNothingBelowZero) {
	Journey journey({.language = "zh-CN"});
	// Hours aren't turned into days: 49 * 3600 + 60 seconds give 49 hours, 1 minute and 0 seconds.
	// Leading units that are zero are left out, but a zero after a larger unit stays, as in 2
	// hours, 0 minutes, 7 seconds. A negative time reads as 0 seconds.
	const std::pair<double, const char *> cases[] = {{9, "9秒"},
													 {59 * 60 + 5, "59分 5秒"},
													 {2 * 3600 + 7, "2时 0分 7秒"},
													 {49 * 3600 + 60, "49时 1分 0秒"},
													 {-5, "0秒"}};
	for (auto [seconds, text] : cases)
		EXPECT_EQ(Component_Lumo_UberShop::FormatTime(engine::TimeSpan::FromSeconds(seconds)), text);
}
