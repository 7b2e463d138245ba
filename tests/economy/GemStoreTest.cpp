// The gem store, its catalogue and prices, and the ways that lead to it.

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "economy/Currencies.h"
#include "economy/billing/Billing.h"
#include "economy/billing/Component_Lumo_PremiumCurrencyMenu.h"
#include "economy/billing/GemStoreDoors.h"
#include "economy/billing/HwIAPStoreHelper.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "engine/files/Preferences.h"
#include "engine/widgets/Button.h"
#include "foundation/text/LanguageManager.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwUtils.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "platform/local/LoopbackServer.h"
#include "support/Journey.h"
#include "support/SceneCount.h"
#include "support/Shops.h"
#include "support/Tapping.h"
#include "support/players/Merger.h"
#include "support/services/Payments.h"
#include "support/services/Spy.h"
#include "ui/tips/TomeTip.h"
#include "world/camera/CameraManager.h"
#include "world/map/WorldMapManager.h"

#include <gmock/gmock.h>

using namespace testing;
using Menu = Component_Lumo_PremiumCurrencyMenu;

namespace {

// Takes the gem store from its price list to a paid order, with a loopback server in the part of
// the partner's mall. A tap on the purse asks the mall for its list, the answer goes into the
// shared pack definitions, and the rows and the payment window show what stands there. SetOffers
// changes the goods that the server lists and SetMode the way it answers; a mode stays until it is
// set again. The later tests walk the ways into the store from shop and map, and see them closed
// when purchases are off.
const Departure CAMP = {.place = "Level_Home", .tips = false};

// Picks the store's steps out of all that was reported, in the order they came, so that other
// reports in between don't disturb a comparison.
std::vector<std::string> FunnelOf(const Spy &spy) {
	std::vector<std::string> steps;
	for (const auto &[name, report] : spy.heard)
		if (name == "store_funnel")
			steps.push_back(report.Values("store_type type screen"));
	return steps;
}

// Lets the answer to a tap on the gems come, and tells whether the store has opened.
bool OpensAtTap() {
	Tap("Purse/Premium");
	// The result is dropped: the call is here because it lets the waiting answer come. The run
	// after it gives the store time to open.
	MallRequests();
	Journey::Run(0.3f);
	return Menu::IsShowing();
}

TEST(GemStore, SellsGemsAtThePartnersPrice) {
	Spy &spy = Spy::Hire();
	Journey journey(CAMP);
	int gems = Currencies::Premium();
	OpenGemStore();
	TakePicture("gem-store");
	EXPECT_EQ(MallRequests().back(), "operator_id=41&type=0&" + UserInQuery());
	EXPECT_THAT(PacksInStore(),
				ElementsAre("tinyBONUS", "tiny", "small", "dailypass1", "mediumBONUS", "medium", "large", "verylarge"));
	EXPECT_EQ(TextOf("small/Buy"), "￥19.8");
	EXPECT_EQ(TextOf("small/Name"), "Pouch of Gems");
	EXPECT_EQ(TextOf("dailypass1/DailyAmount"), "30 days x 25");
	ScrollToPack("verylarge");
	TakePicture("gem-store-end");
	EXPECT_EQ(TextOf("verylarge/Amount"), "+2,600");
	EXPECT_EQ(TextOf("medium/Buy"), "￥38.8");

	ScrollToPack("small");
	Tap("small/Buy");
	ASSERT_TRUE(journey.Wait([] { return IsShown("LocalPayWindow/Pay"); }));
	journey.Run(0.5f);
	TakePicture("pay-window");
	EXPECT_THAT(OrderRequests(), ElementsAre(UserInQuery() + "&price=19.8&rid=2079&saveid=small"));
	EXPECT_EQ(TextOf("LocalPayWindow/Title") + TextOf("LocalPayWindow/Price"), "Pouch of Gems￥19.8");
	EXPECT_THAT(TextOf("LocalPayWindow/Headline"), AllOf(HasSubstr("pretend"), HasSubstr("No real money")));
	EXPECT_THAT(TextOf("LocalPayWindow/Pay"), AllOf(HasSubstr("Pretend"), HasSubstr("no real money")));
	// An open order brings nothing yet. The 220 gems may come only with the payment.
	EXPECT_EQ(Currencies::Premium(), gems);

	PayInWindow();
	EXPECT_EQ(Currencies::Premium(), gems + 220);
	journey.Run(0.4f);
	TakePicture("bought-gems");
	EXPECT_THAT(TextOnScreen(), HasSubstr("220 gems are now in your purse"));
	EXPECT_THAT(FunnelOf(spy), ElementsAre("iap storeOpen in_game", "iap itemClicked in_game", "iap success in_game"));
	Tap("ModalDialogBoughtGems/Okay");

	LoopbackServer::SetOffers("goods", R"([{"name":"small","Title":{"en":"Bargain"},"Price":15,"Item":7}])");
	OpenGemStore();
	EXPECT_THAT(PacksInStore(),
				ElementsAre("dailypass1", "verylarge", "large", "medium", "mediumBONUS", "small", "tiny", "tinyBONUS"));
	ScrollToPack("small");
	EXPECT_EQ(TextOf("small/Buy") + TextOf("small/Name"), "￥15Bargain");
	Tap("small/Buy");
	// The offer's Item goes out as rid, 7 in place of 2079, and its Price as price. The pack stays
	// the same by its saveid and still gives 220 gems, hence 440 in all below.
	EXPECT_EQ(OrderRequests().back(), UserInQuery() + "&price=15&rid=7&saveid=small");
	PayInWindow();
	EXPECT_EQ(Currencies::Premium(), gems + 440);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(GemStore, TellsOfABonusObjectAndSellsItsPackOnce) {
	Journey journey(CAMP);
	// On an empty board the things from the bundle can be counted exactly.
	ClearBoard();
	Order("tiny");
	PayInWindow();
	Tap("ModalDialogBoughtGems/Okay");
	OpenGemStore();
	ScrollToPack("mediumBONUS");
	EXPECT_EQ(TextOf("mediumBONUS/Stamp"), "2×\nvalue");
	Tap("mediumBONUS/Bonus1");
	journey.Run(0.5f);
	TakePicture("bonus-info");
	EXPECT_FALSE(Menu::IsShowing());
	EXPECT_THAT(TextOnScreen(), HasSubstr(MatchObjectDefinition::Definitions["Dragon_Butterfly_0"]->Name()));
	// The bonus info has taken the store's place, and the way back from it must lead to the store
	// again, not to the camp.
	PressBack();
	ASSERT_TRUE(journey.Wait(Menu::IsShowing));

	Tap("mediumBONUS/Buy");
	PayInWindow();
	// The words rise with the payment, one for each of the three eggs. The eggs themselves are
	// looked for a second later, when they have landed.
	EXPECT_THAT(RisingWords(), Contains("+Butterfly Egg!").Times(3));
	Tap("ModalDialogBoughtGems/Okay");
	journey.Run(1);
	TakePicture("bonus-landed");
	EXPECT_THAT(ThingsOf("Dragon_Butterfly_0"), SizeIs(3));
	EXPECT_THAT(ThingsOf("Treasure_Chest_Large"), SizeIs(1));

	OpenGemStore();
	TakePicture("sold-out");
	EXPECT_TRUE(IsShown("mediumBONUS/SoldOut"));
	EXPECT_FALSE(IsShown("mediumBONUS/Caption"));
	EXPECT_FALSE(Shown("mediumBONUS/Buy")->Get<engine::Button>()->IsActiveAndEnabled());
	journey.LeaveForMap();
	OpenGemStore();
	TakePicture("gem-store-map");
	// Where it was sold, the row stays for the time being, marked and with its button off. The
	// next scene leaves it out.
	EXPECT_THAT(PacksInStore(), AllOf(SizeIs(7), Not(Contains("mediumBONUS"))));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(GemStore, EveryPackIsInTheMallAtItsOwnPrice) {
	// The titles are in the language that the player has chosen, whatever the device's is.
	LoopbackServer::SetMode("partner", "offline");
	Journey journey({.language = "zh-TW", .tips = false});
	Journey::AwaitReplies();
	LoopbackServer::SetMode("partner", "");
	std::map<std::string, int> items;
	// The mall was offline at the start, so these are the ids that the game brings along. A 0
	// marks a pack without one, and listing then writes 0 before and after the mall's answer.
	for (const auto &pack : PremiumCurrencyPackDefinition::Definitions)
		items[pack->CorvaID] = pack->nRID;
	auto listing = [&] {
		std::vector<std::string> lines;
		for (const auto &pack : PremiumCurrencyPackDefinition::Definitions)
			// Some items only the mall knows.
			lines.push_back(pack->CorvaID + pack->LocalizedCost + " " +
							engine::ToText(items[pack->CorvaID] ? pack->nRID : 0));
		return lines;
	};
	std::vector<std::string> builtIn = listing();
	EXPECT_THAT(builtIn, SizeIs(testing::Ge(28)));

	// The list of one pack names no other.
	engine::Routines::Start(Menu::getMallInfo("tiny"));
	EXPECT_EQ(MallRequests().back(), "operator_id=41&backup=tiny&" + UserInQuery());
	journey.Run(0.1f);
	// A pack that the mall hasn't named yet is called "-". So the end of this text shows that the
	// answer for tiny left small alone.
	EXPECT_EQ(PackOf("tiny")->LocalizedProductName + PackOf("small")->LocalizedProductName, "一把寶石-");

	OpenGemStore();
	// The mall has now sent its whole list, and neither a price nor a known id may differ from the
	// game's own.
	EXPECT_EQ(listing(), builtIn);
	for (const auto &pack : PremiumCurrencyPackDefinition::Definitions) {
		EXPECT_NE(pack->LocalizedProductName, "-") << pack->CorvaID;
		EXPECT_TRUE(MatchObjectDefinition::Definitions.ContainsKey(pack->IconPrefab())) << pack->CorvaID;
	}
}

TEST(GemStore, FollowsTheLanguage) {
	Journey journey(CAMP);
	auto read = [] {
		OpenGemStore();
		std::string texts = TextOf("small/Name") + ", " + TextOf("dailypass1/DailyAmount");
		PressBack();
		Journey::Run(0.5f);
		return texts;
	};
	EXPECT_EQ(read(), "Pouch of Gems, 30 days x 25");
	LanguageManager::SetCurrentLangaugeCode("zh-CN");
	// The change of language asks the mall again by itself. This call lets the answer come, and
	// the short run hands it on.
	MallRequests();
	journey.Run(0.1f);
	EXPECT_EQ(PackOf("tiny")->LocalizedProductName, "一把宝石") << "without another look at the store";
	EXPECT_EQ(read(), "一袋宝石, 30 天 x 25");
	OpenGemStore();
	LanguageManager::SetCurrentLangaugeCode("zh-TW");
	MallRequests();
	journey.Run(0.1f);
	EXPECT_EQ(TextOf("small/Name"), "一袋寶石") << "while the store is open";
	PressBack();
	journey.Run(0.5f);
	Order("small");
	// The payment window must follow the language as well, not just the rows.
	EXPECT_EQ(TextOf("LocalPayWindow/Title"), "一袋寶石");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(GemStore, AVariantSwapsItsRows) {
	LoopbackServer::SetOffers(
		"abtest", R"([{"name":"t","Variant":"v","Settings":{"iap_tags":"rocky, default"},"Status":"PUBLISHED"}])");
	Live([] {
		Journey journey({.tips = false});
		EXPECT_TRUE(journey.Wait([] { return HwIAPStoreHelper::IsValidTag({"rocky"}); }));
		// The variant arrives during this session. Saving the preferences hands it to the next
		// one, whose store is then filled by its tags.
		engine::Preferences::Save();
	});
	Journey journey({.tips = false});
	OpenGemStore();
	// The blank belongs to the second tag, so that one is not "default".
	EXPECT_THAT(PacksInStore(), AllOf(Contains("tinyBONUS"), Contains("small"), Not(Contains("mediumBONUS"))));
	// The pack is called tinyBONUS under either tag, so its bundle has to tell that the rocky row
	// has taken the place.
	EXPECT_EQ(PackOf("tinyBONUS")->BundleItems.at(0).BundleItemID, "Dragon_Rock_0");
}

TEST(GemStore, AMallThatFailsChangesNoPrice) {
	// A mall that is out of reach, fails or says it is closed lets the store open with the prices
	// it had. An answer that can't be read keeps it shut and is reported.
	struct Case {
		const char *mode;
		bool opens;
	};
	Journey journey({.tips = false});
	for (auto [mode, opens] : {
			 Case{"offline", true},
			 {"error", true},
			 {R"({"info":"closed"})", true},
			 {"broken", false},
			 {R"({"info":null})", false},
			 {R"({"info":[{"backup":"small","price":"1"},{"backup":"tiny","price":"cheap"}]})", false},
			 {R"({"info":[{"price":"1"}]})", false},
			 {R"({"info":[7]})", false},
		 }) {
		SCOPED_TRACE(mode);
		LoopbackServer::SetMode("partner", mode);
		ASSERT_EQ(OpensAtTap(), opens);
		// In the list where tiny costs "cheap", a readable price of 1 for small comes first. That
		// one must not be kept either: a list counts as a whole or not at all.
		EXPECT_EQ(PackOf("small")->LocalizedCost, "￥19.8");
		if (opens) {
			EXPECT_EQ(TextOf("small/Buy") + TextOf("small/Name"), "￥19.8Pouch of Gems");
			PressBack();
		} else {
			EXPECT_THAT(journey.Reports(), Contains(HasSubstr("can't be read")));
		}
	}
	// A null price doesn't spoil the list. It reads as 0, and mall_id takes the place of the
	// pack's own nRID.
	LoopbackServer::SetMode("partner", R"({"info":[{"backup":"small","mall_id":3001,"price":null,"title":"T"}]})");
	ASSERT_TRUE(OpensAtTap());
	EXPECT_EQ(TextOf("small/Buy") + TextOf("small/Name"), "￥0T");
	EXPECT_EQ(PackOf("small")->nRID, 3001);
}

TEST(GemStore, AnAnswerForASceneThatWasLeftOpensNothing) {
	Journey journey(CAMP);
	// The answer is held back until the camp has been left. It may still name the packs, as the
	// title below shows, but must not open the store over the map.
	LoopbackServer::SetMode("partner", "slow");
	Tap("Purse/Premium");
	journey.LeaveForMap();
	LoopbackServer::SetMode("partner", "");
	MallRequests();
	journey.Run(0.3f);
	EXPECT_FALSE(Menu::IsShowing());
	EXPECT_EQ(PackOf("small")->LocalizedProductName, "Pouch of Gems");

	// A price that another fetch has brought shows on rows that stood before, also when the mall fails afterwards.
	OpenGemStore();
	Tap("GemStore/Close");
	LoopbackServer::SetOffers("goods", R"([{"name":"small","Title":{"en":"Bargain"},"Price":15,"Item":7}])");
	Menu::FetchPrices();
	MallRequests();
	LoopbackServer::SetMode("partner", "error");
	OpenGemStore();
	EXPECT_EQ(TextOf("small/Buy"), "￥15");

	// A price that comes while the store is open shows at once.
	LoopbackServer::SetMode("partner", R"({"info":[{"backup":"small","price":"16"}]})");
	Menu::FetchPrices();
	MallRequests();
	journey.Run(0.1f);
	EXPECT_EQ(TextOf("small/Buy"), "￥16");

	LoopbackServer::SetMode("partner", "");
	WorldMapManager::TryEnterLevelAndChargeProperEnergyCost("Level_Home", false, nullptr, nullptr);
	journey.Arrive();
	// The last request comes from the arrival in the camp. It carries type=1, where opening the
	// store sent type=0, and must not bring up the menu.
	EXPECT_EQ(MallRequests().back(), "operator_id=41&type=1&" + UserInQuery());
	EXPECT_FALSE(Menu::IsShowing());
}

TEST(GemStore, OpensWhileAGiftWaitsForATipToBeRead) {
	// Tips stay on here, since one of them has to stand in the way.
	Journey journey({.place = "Level_Home"});
	ASSERT_TRUE(journey.Wait(TomeTip::AnyTutorialShowing));
	// The gift has to wait behind the tip without holding up the store, and must come by itself
	// once the tip is read.
	HwUtils::ShowGemsAwardedPopup(25, 0, 0, false);
	OpenGemStore();
	Tap("GemStore/Close");
	Merger::ReadTips();
	ASSERT_TRUE(journey.Wait([] { return IsShown("Modals/Confirm"); }, 2));
	TakePicture("gift-after-tip");
}

TEST(GemStore, ARowThatIsTooDearLeadsThereAndBack) {
	Journey journey(CAMP);
	// One row for 50 gems, against a purse that is emptied below, so the tap on its card must end
	// in the notice.
	SetShopRows(R"(
		Save ID | Prefab        | Currency | Cost | Show in: Egg Button | Tag
		dear    | Dragon_Moon_0 | Premium  | 50   | x                   | camp)");
	Currencies::SetPremium(0);
	OpenShop("Eggs");
	Tap("Card_Dragon_Moon_0");
	ASSERT_TRUE(journey.Wait([] { return TextOnScreen().find("a few more gems") != std::string::npos; }, 2));
	LoopbackServer::SetMode("partner", "slow");
	// Leaving the notice leads on to the store. This way doesn't wait for the mall, unlike a tap
	// on the purse, which opens the store after the answer.
	PressBack();
	journey.Run(0.1f);
	ASSERT_TRUE(Menu::IsShowing()) << "before the mall has answered";
	LoopbackServer::SetMode("partner", "");
	MallRequests();
	journey.Run(0.5f);
	EXPECT_FALSE(IsShown("Card_Dragon_Moon_0"));
	Tap("GemStore/Close");
	journey.Run(0.5f);
	// The shop was put away while the store was open, so closing the store has to bring the same
	// shelf back.
	EXPECT_TRUE(IsShown("Card_Dragon_Moon_0"));

	// The same by the panel's own tab, and back by the key.
	Tap("Tabs/Gems");
	ASSERT_TRUE(journey.Wait(Menu::IsShowing));
	journey.Run(0.5f);
	PressBack();
	journey.Run(0.5f);
	EXPECT_FALSE(Menu::IsShowing());
	EXPECT_TRUE(IsShown("Card_Dragon_Moon_0"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(GemStore, LeavesNothingBehindHoweverOftenItOpens) {
	Journey journey({.place = "map", .tips = false});
	auto visit = [&] {
		Menu::TriggerMenuEx(false);
		journey.Run(0.1f, 0.1f);
		Menu::HideMenu();
		journey.Run(2, 0.5f);
	};
	// The first two visits may build things that stay for good, so the count is taken after them.
	// The 98 that follow must add nothing.
	visit();
	visit();
	size_t before = CountSceneObjects();
	for (int i = 2; i < 100; i++)
		visit();
	EXPECT_EQ(CountSceneObjects(), before);
}

// ---- The shortcuts on the map ----

void ReachMapWithStars(Journey &journey, int stars) {
	// Going through a level makes the map load anew, even for a test that is on it already. The
	// stars are set after the request and before the arrival, so the new map finds them in place.
	journey.Enter("Level_Start_2");
	Game::Instance->Request_LoadWorldMap();
	LevelDataManager::TotalLevelStarsEarned = stars;
	journey.Arrive();
	journey.Run(1);
}

void TapGemRock() {
	engine::Vec3 place = Shown("GemRock")->Position();
	// A tap needs the rock in view. Its place on the screen is asked for after the camera has come
	// to rest, as the move changes it.
	CameraManager::Instance->CenterAt(place.x, place.y);
	Journey::Run(0.7f);
	TakePicture("gem-shortcuts");
	TapAt(OnScreen(Shown("GemRock")) + engine::Vec2(0, 40));
}

TEST(GemShortcuts, ComeWithThirtyStars) {
	Journey journey({.tips = false});
	ReachMapWithStars(journey, 29);
	EXPECT_FALSE(IsShown("GemShortcut") || IsShown("GemRock"));
	ReachMapWithStars(journey, 30);
	Tap("GemShortcut");
	ASSERT_TRUE(journey.Wait(Menu::IsShowing, 5));
	Tap("GemStore/Close");
	TapGemRock();
	EXPECT_TRUE(journey.Wait(Menu::IsShowing, 5));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// The parameter chooses what turns purchases off: true stands for the child mode, false for the
// game's no-purchase flag. One is on at a time, so each has to do the work alone.
class PurchasesOff : public TestWithParam<bool> {};

TEST_P(PurchasesOff, NothingLeadsToTheStoreOrToAnOrder) {
	bool isChild = GetParam();
	if (isChild)
		engine::Preferences::SetInt("child_mode_on", 1);
	Journey journey({.tips = false});
	// The child mode is set before the start, so not even the first price list is fetched. The
	// flag is set later, and the start still asks the mall.
	EXPECT_EQ(MallRequests().empty(), isChild) << "at the start";
	// Empties the journal, so that the checks at the end see just what the doors have sent.
	LoopbackServer::ClearJournal();
	Game::NoPurchaseModeOn = !isChild;
	ReachMapWithStars(journey, 30);
	EXPECT_TRUE(IsShown("Purse/Premium/Lock"));
	// The last of these goes past all buttons straight to Billing, which has to refuse by itself
	// with the same dialog.
	for (auto door :
		 std::vector<std::function<void()>>{[] { Tap("Purse/Premium"); }, [] { Tap("GemShortcut"); }, TapGemRock,
											[] { Billing::Instance->TryMakePurchase(PackOf("small")); }}) {
		door();
		journey.Run(0.5f);
		EXPECT_THAT(TextOnScreen(), HasSubstr(ScriptLocalization::Script::Dialog_PurchaseFail_NoPurchaseMode_Title()));
		TakePicture("purchases-off");
		PressBack();
		journey.Run(0.5f);
	}
	// With purchases allowed, backing out of this notice leads to the store. Here it must not even
	// ask for the prices.
	Currencies::ShowNotEnoughPremiumCurrency(false);
	journey.Run(0.5f);
	PressBack();
	journey.Run(0.5f);
	EXPECT_THAT(MallRequests(), IsEmpty());
	EXPECT_THAT(OrderRequests(), IsEmpty());
}
INSTANTIATE_TEST_SUITE_P(Modes, PurchasesOff, Bool(), [](auto info) { return info.param ? "Child" : "NoPurchase"; });

TEST(Showcase, ShowsOnceOverTheCampsShopFromSixtyFiveStars) {
	Journey journey(CAMP);
	auto showsWith = [&](int stars) {
		// Stars from levels and from home count together, so the home's are taken off to reach the
		// wanted sum.
		LevelDataManager::TotalLevelStarsEarned = stars - LevelDataManager::TotalHomeStarsEarned;
		Tap("Place_Shop/Shop");
		journey.Run(0.5f);
		bool shows = IsShown("Showcase");
		if (shows) {
			TakePicture("showcase");
			Tap("Showcase/Okay");
		}
		CloseShop();
		return shows;
	};
	EXPECT_FALSE(showsWith(64));
	EXPECT_TRUE(showsWith(65));
	// 66 is enough as well, but the showcase has already been seen at 65.
	EXPECT_FALSE(showsWith(66));
}

} // namespace
