// The shop button and the panel behind it: tabs, pips, and the ways in and out.

#include "app/Game.h"
#include "economy/Currencies.h"
#include "economy/shops/Component_Lumo_BuildMenu.h"
#include "economy/shops/Component_Lumo_UberShop.h"
#include "economy/shops/ShopLine.h"
#include "engine/widgets/Button.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/LevelDataManager.h"
#include "support/Arrivals.h"
#include "support/Dragons.h"
#include "support/Shops.h"
#include "support/Tapping.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/hud/buttons/Component_UIButtonEventHandler.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

const std::string TABS[] = {"Merchant", "Eggs", "Chests", "Build", "Gems", "Offers"};

// The tabs that show that part.
std::string With(const std::string &part) {
	std::string names;
	for (const std::string &tab : TABS)
		if (IsShown("Tabs/" + tab + "/" + part))
			names += (names.empty() ? "" : " ") + tab;
	return names;
}

std::string PagesShown() {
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

TEST(ShopPanel, ShowsEveryTabAndItsButtonAddsUpTheirPips) {
	EmptyCamp camp;
	EXPECT_FALSE(IsShown("Place_Shop/Sash"));
	LevelDataManager::TotalLevelStarsEarned = 15;
	Currencies::SetEmblems(110);
	Currencies::SetStone(45);
	Currencies::SetPremium(20);
	BringMerchant();
	int sum = 0;
	for (const std::string tab : {"Merchant", "Eggs", "Chests", "Build"}) {
		OpenShop(tab);
		TakePicture("shop-tab-" + tab);
		EXPECT_EQ(With("Selected"), tab);
		EXPECT_THAT(CardsShown(), SizeIs(testing::Ge(4)));
		sum += std::stoi(TextOf("Tabs/" + tab + "/Pip"));
	}
	EXPECT_EQ(With("Sash"), "Eggs Build");
	OpenShop("Offers");
	TakePicture("shop-tab-Offers");
	EXPECT_EQ(With("Selected") + PagesShown(), "");
	OpenShop("Build");
	EXPECT_EQ(PagesShown(), "BuildPage");
	CloseShop();
	EXPECT_EQ(TextOf("Place_Shop/Pip"), std::to_string(sum));

	Currencies::SetEmblems(0);
	Currencies::SetStone(0);
	Currencies::SetPremium(0);
	EXPECT_FALSE(IsShown("Place_Shop/Pip"));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(ShopPanel, RemembersItsTabAndOnlyTheOpenOneLooksSelected) {
	EmptyCamp camp;
	TapAndWait("Place_Shop/Shop");
	EXPECT_EQ(With("Locked"), "Merchant");
	EXPECT_EQ(With("Selected") + " " + PagesShown(), "Eggs EggPage");
	TapAndWait("Tabs/Merchant");
	EXPECT_EQ(With("Selected") + " " + PagesShown(), "Eggs EggPage");
	EXPECT_EQ(Component_Lumo_UberShop::currentTabIndex, Component_Lumo_UberShop::TIMED_SHOP);
	InLevel_UIEventHandler::Instance()->UberShop->ShowBuildTab();
	camp.Run(0.3f);
	EXPECT_EQ(With("Selected") + " " + PagesShown(), "Build BuildPage");

	const std::function<void()> waysOut[] = {CloseShop, PressBack, [] { TapAt({640, 600}); }};
	for (const auto &leave : waysOut) {
		leave();
		camp.Run(0.3f);
		EXPECT_FALSE(IsShown("UberShop"));
		EXPECT_FALSE(InLevel_UIEventHandler::Instance()->IsAnyShopShowing());
		ASSERT_EQ(camp.Place(), "Level_Home");
		TapAndWait("Place_Shop/Shop");
		EXPECT_EQ(With("Selected") + " " + PagesShown(), "Build BuildPage");
	}
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(ShopPanel, WithoutPurchasesCoinsStillBuyButGemsDoNot) {
	EmptyCamp camp;
	Game::NoPurchaseModeOn = true;
	Currencies::SetEmblems(60);
	Currencies::SetPremium(500);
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
	Card("Dragon_Crimson_Nest")->CompletePurchase();
	EXPECT_EQ(Currencies::Premium(), 500);
	EXPECT_THAT(ThingsOf("Dragon_Crimson_Nest"), IsEmpty());
}

TEST(ShopPanel, TheHandlersOfOtherButtonsOpenTheirPages) {
	using Handler = Component_UIButtonEventHandler;
	EmptyCamp camp;
	engine::Ref<InLevel_UIEventHandler> hud = InLevel_UIEventHandler::Instance();
	Handler &handler = *hud->Get<Handler>();
	for (auto [press, page, funnel] : {std::tuple(&Handler::BuildButton_Pressed, "BuildPage", "build_shop"),
									   std::tuple(&Handler::ShopButton_Pressed, "ChestPage", "shop"),
									   std::tuple(&Handler::EggShopButton_Pressed, "EggPage", "egg_shop")}) {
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
	const std::pair<double, const char *> cases[] = {{9, "9秒"},
													 {59 * 60 + 5, "59分 5秒"},
													 {2 * 3600 + 7, "2时 0分 7秒"},
													 {49 * 3600 + 60, "49时 1分 0秒"},
													 {-5, "0秒"}};
	for (auto [seconds, text] : cases)
		EXPECT_EQ(Component_Lumo_UberShop::FormatTime(engine::TimeSpan::FromSeconds(seconds)), text);
}
