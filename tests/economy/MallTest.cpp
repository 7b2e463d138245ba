// The partner's mall sells under items and prices of its own, which the built-in ones only stand for.

#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "ads_crm/offers/QDCRMOffer.h"
#include "analytics/InnerMetrics.h"
#include "app/Game.h"
#include "economy/Currencies.h"
#include "economy/billing/Billing.h"
#include "economy/billing/Component_Lumo_PremiumCurrencyMenu.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "economy/billing/ShopData.h"
#include "engine/files/Files.h"
#include "engine/text/Format.h"
#include "engine/text/Json.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwServices.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/HwTimedEventOfferManager.h"
#include "platform/local/LoopbackServer.h"
#include "save/records/SaveData_InnerMetrics.h"
#include "social/WechatPlugin.h"
#include "support/Built.h"
#include "support/Journey.h"
#include "support/Shops.h"
#include "support/services/LiveEvents.h"
#include "support/services/Payments.h"
#include "ui/dialogs/PopupManager.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

using namespace testing;
using engine::Json;

namespace {

// Searches the whole screen for the localized message, so it does not matter which dialog carries
// it.
bool IsFailureTold() {
	return TextOnScreen().find(ScriptLocalization::Get("Store/PaymentFailed")) != std::string::npos;
}

// Every price is another one, and so is every item.
void RaisePrices() {
	// Starts from the goods as built, so calling this twice raises the prices once. Prices the
	// game has already fetched stay as they are until it asks again.
	Json goods = engine::ReadJson(*engine::Files::Read(BuiltData() + "/services/goods.json"));
	for (Json &one : goods) {
		// The pack "small" goes from 19.8 to 22.8, for example, and its item from 2079 to 9079.
		one["Price"] = one["Price"].get<double>() + 3;
		one["Item"] = one["Item"].get<int>() + 7000;
	}
	LoopbackServer::SetOffers("goods", engine::PrintJson(goods));
}

// Joins price and item, as in "￥15 9101", so that one comparison shows whether both came from the
// mall.
std::string PriceOf(const std::string &id) {
	return PackOf(id)->LocalizedCost + " " + engine::ToText(PackOf(id)->nRID);
}

} // namespace

TEST(Mall, IsAskedOnceAtTheStart) {
	// Has to come before the journey, because the game asks for the goods while it starts.
	RaisePrices();
	Journey journey({.place = "Level_Home", .tips = false});
	EXPECT_THAT(MallRequests(), ElementsAre("operator_id=41&type=1&" + UserInQuery()));
	journey.Run(0.1f);
	EXPECT_EQ(PriceOf("starter_pack") + ", " + PriceOf("event_offer"), "￥15 9101, ￥33 9131");
	Order("starter_pack");
	EXPECT_EQ(TextOf("LocalPayWindow/Price"), "￥15");
	// Still the one request from the start: with the prices at hand, an order does not ask again.
	EXPECT_THAT(MallRequests(), SizeIs(1));
}

// The question at the start fails, so each pack has to fetch its price when it is ordered. It is
// then bought to the end.
TEST(Mall, SellsEveryPackAtItsPriceThoughItWasSilentAtTheStart) {
	RaisePrices();
	LoopbackServer::SetMode("partner", "offline");
	Journey journey({.place = "Level_Home", .tips = false});
	// The failure must have arrived before the partner is put back, or the question from the start
	// might still be answered.
	Journey::AwaitReplies();
	LoopbackServer::SetMode("partner", "");
	// Some packs belong to a live event, so one is made current and its timed offer loaded. Its
	// opening promotion counts as shown, so that it does not come up between the orders.
	TestEvent::MakeCurrent(TestEvent::Data());
	HwTimedEventOfferManager::LoadTimedOffer(HwEventManager::eventDefinition);
	HwEventManager::SetEventStartPromoShown(*HwEventManager::eventDefinition);

	// The ids are copied out first, because the loop below loads the definitions anew and must not
	// walk through them meanwhile.
	std::vector<std::string> ids;
	for (Billing::Pack pack : PremiumCurrencyPackDefinition::Definitions)
		ids.push_back(pack->CorvaID);
	// Guards against a loop that passes because it had little or nothing to go through.
	ASSERT_THAT(ids, SizeIs(Ge(45)));
	int bought = 0;
	for (const std::string &id : ids) {
		SCOPED_TRACE(id);
		// As for a player who buys this one first.
		ShopData::mallDatas.clear();
		// Brings back the built-in costs, so builtIn below is not a price left over from the round
		// before.
		PremiumCurrencyPackDefinition::LoadDefinitions();
		float builtIn = PackOf(id)->Cost;
		if (PackOf(id)->IsCRMOffer())
			HwServices::GetCRMOfferService()->SetPendingPurchaseOffer(std::make_shared<QDCRMOffer>());
		// The second land has one pack for each of three prices.
		if (PackOf(id)->IsPremiumLand2() && id != "premium_land_2a")
			continue;
		Order(id);
		EXPECT_EQ(TextOf("LocalPayWindow/Price"), PackOf(id)->LocalizedCost);
		// A price that differs from the built-in one, and an item above 7000, show that the mall's
		// answer reached the pack before the window opened.
		EXPECT_NE(PackOf(id)->Cost, builtIn);
		EXPECT_GT(PackOf(id)->nRID, 7000);
		PayInWindow();
		EXPECT_EQ(InnerMetrics::Data().NumPurchasesMade, ++bought);
		// Clears away the dialogs of this purchase, so that they do not stand in the way of the
		// next.
		PopupManager::SceneExitCleanup();
	}
	EXPECT_THAT(journey.Reports(), Each(HasSubstr("获取商品信息")));
}

TEST(Mall, ARefusedOrderIsToldAndTheNextOneAsksForThePriceAnew) {
	Journey journey({.tips = false});
	// The old prices must be in the game before they are raised. Only then does the order go out
	// with a price that the partner refuses.
	Journey::AwaitReplies();
	RaisePrices();
	Billing::Instance->TryMakePurchase(PackOf("small"));
	ASSERT_TRUE(journey.Wait(IsFailureTold, 5));
	journey.Run(0.5f);
	TakePicture("payment-failed");
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("wrong price")));
	Tap("Confirm");

	Order("small");
	// After the refusal the order has fetched 22.8 in place of the 19.8 it knew.
	EXPECT_EQ(TextOf("LocalPayWindow/Price"), "￥22.8");
	CancelInWindow();
	journey.Run(0.5f);
	// Cancelling is the player's own choice and is not told as a failure.
	EXPECT_FALSE(IsFailureTold());

	// The message outlasts a change of scene.
	Order("small");
	Game::Instance->Request_LoadWorldMap();
	// The refusal arrives while the scene is changing, so its message has to be kept until the map
	// is there.
	WechatPlugin::Instance->OnPayResult("-1");
	journey.Arrive();
	EXPECT_TRUE(journey.Wait(IsFailureTold, 5));
}

TEST(Mall, ThatFailsOnceTheStoreIsOpenAgainSaysSoAtOnce) {
	Journey journey({.tips = false});
	Journey::AwaitReplies();
	LoopbackServer::SetMode("partner", "slow");
	Billing::Instance->TryMakePurchase(PackOf("small"));
	journey.Run(1);
	// The store opens while the order is still waiting, so the failure has to show above it.
	Component_Lumo_PremiumCurrencyMenu::OpenAtOnce(false);
	ASSERT_TRUE(journey.Wait(IsFailureTold, 15));
	// A finger can reach it.
	Tap("Modals/Confirm");
	EXPECT_TRUE(journey.Wait([] { return !IsFailureTold(); }, 2));
}

TEST(Mall, ThatWasSlowLeavesNoRefusalBehindAPayment) {
	Journey journey({.tips = false});
	Journey::AwaitReplies();
	// With this answer held back, the first order stays open for as long as the test needs.
	LoopbackServer::HoldAnswer("partner", "createOrderEx");
	Billing::Instance->TryMakePurchase(PackOf("small"));
	journey.Run(0.5f);
	// A second order during the first is turned away with a message. That message must not come up
	// again once the first has been paid.
	Billing::Instance->TryMakePurchase(PackOf("tiny"));
	journey.Run(0.5f);
	EXPECT_THAT(TextOnScreen(), HasSubstr(ScriptLocalization::Get("Store/PaymentUnderWay")));
	Component_Lumo_PremiumCurrencyMenu::OpenAtOnce(false);
	LoopbackServer::ReleaseAnswers();
	ASSERT_TRUE(journey.Wait([] { return IsShown("LocalPayWindow/Pay"); }, 5));
	PayInWindow();
	journey.Run(0.5f);
	// The store has given way to it.
	Tap("ModalDialogBoughtGems/Okay");
	journey.Run(1);
	EXPECT_THAT(PopupManager::ModalDialogs, IsEmpty());
}

TEST(Mall, ThatIsSlowOpensNoStoreOverTheEndOfAPayment) {
	Journey journey({.tips = false});
	Journey::AwaitReplies();
	Order("small");
	// The store now waits for its prices while a payment is under way.
	LoopbackServer::HoldAnswer("partner", "get_mall_goods");
	Component_Lumo_PremiumCurrencyMenu::TriggerMenu(false);
	PayInWindow();
	// Four seconds is longer than the store waits for the mall before it opens with built-in
	// prices, so neither that wait nor the late answer may bring it up.
	journey.Run(4);
	EXPECT_FALSE(Component_Lumo_PremiumCurrencyMenu::IsShowing());
	Tap("ModalDialogBoughtGems/Okay");
	LoopbackServer::ReleaseAnswers();
	Journey::AwaitReplies();

	// This message leads to the store when it closes, and has to give way to the outcome.
	Billing::Instance->TryMakePurchase(PackOf("small"));
	Currencies::ShowNotEnoughPremiumCurrency(false);
	ASSERT_TRUE(journey.Wait([] { return IsShown("LocalPayWindow/Pay"); }, 5));
	PayInWindow();
	journey.Run(0.5f);
	EXPECT_TRUE(IsShown("ModalDialogBoughtGems/Okay"));
	EXPECT_FALSE(Component_Lumo_PremiumCurrencyMenu::IsShowing());
}

TEST(Mall, ThatIsSlowOpensNoStoreOverADialogThatHasComeMeanwhile) {
	Journey journey({.place = "map", .tips = false});
	Journey::AwaitReplies();
	LoopbackServer::HoldAnswer("partner", "get_mall_goods");
	Tap("Purse/Premium");
	// With the store still waiting, Back brings the question about leaving the game, and the late
	// answer must not cover it.
	PressBack();
	journey.Run(0.5f);
	EXPECT_THAT(TextOnScreen(), HasSubstr("Leave the game?"));
	LoopbackServer::ReleaseAnswers();
	Journey::AwaitReplies();
	journey.Run(0.1f);
	EXPECT_FALSE(Component_Lumo_PremiumCurrencyMenu::IsShowing());
	PressBack();
	// The request that was dropped does not block the store: asked for again, it opens.
	OpenGemStore();
}

TEST(Mall, ThatIsSlowOpensNoStoreForWhoeverHasLeftItsTab) {
	Journey journey({.place = "Level_Home", .tips = false});
	Journey::AwaitReplies();
	// Back, closing the shop, another shop and another tab. Each is taken while the prices are
	// still on their way.
	const std::function<void()> waysOut[] = {PressBack, CloseShop, [] { OpenShop("Chests"); },
											 [] { Tap("UberShop/Offers"); }};
	for (const auto &leave : waysOut) {
		// Two of the ways close the shop, so each round opens it afresh.
		OpenShop("Eggs");
		LoopbackServer::HoldAnswer("partner", "get_mall_goods");
		Tap("UberShop/Gems");
		leave();
		LoopbackServer::ReleaseAnswers();
		Journey::AwaitReplies();
		journey.Run(0.1f);
		EXPECT_FALSE(Component_Lumo_PremiumCurrencyMenu::IsShowing());
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Mall, ThatOpensNoStoreKeepsNobodyWaitingInTheShop) {
	Journey journey({.place = "Level_Home", .tips = false});
	Journey::AwaitReplies();
	const auto isWaited = HasSubstr(ScriptLocalization::Get("Shop/AskingForPrices"));
	OpenShop("Eggs");
	// An answer that is no object with goods counts as unreadable. It is reported, and the note
	// about waiting has to go with it.
	LoopbackServer::FixAnswer("partner", "get_mall_goods", "[]");
	Tap("UberShop/Gems");
	Journey::AwaitReplies();
	journey.Run(0.1f);
	EXPECT_THAT(TextOnScreen(), Not(isWaited));
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("can't be read")));

	// A payment fails meanwhile.
	LoopbackServer::HoldAnswer("partner", "createOrderEx");
	Billing::Instance->TryMakePurchase(PackOf("small"));
	// Holds back the prices as well, so the shop is waiting when the order fails. The failure has
	// to end that wait and leave the cards to be seen.
	LoopbackServer::HoldAnswer("partner", "get_mall_goods");
	Tap("UberShop/Gems");
	EXPECT_THAT(TextOnScreen(), isWaited);
	WechatPlugin::OrderFailed.Fire();
	ASSERT_TRUE(journey.Wait(IsFailureTold, 2));
	EXPECT_THAT(TextOnScreen(), Not(isWaited));
	EXPECT_THAT(CardsShown(), Not(IsEmpty()));
}

TEST(Mall, MayHaveABadLineWithoutRefusingTheOthers) {
	Journey journey({.tips = false});
	Journey::AwaitReplies();
	// Without the prices from the start, the order has to ask the mall and meets the answer with
	// the bad line.
	ShopData::mallDatas.clear();
	RaisePrices();
	LoopbackServer::FixAnswer(
		"partner", "get_mall_goods",
		R"({"info": [{"backup": "small", "mall_id": "9079", "price": "22.8"}, {"backup": "tiny", "price": ""}]})");
	Order("small");
	// The second line has no item and an empty price. It is reported, while the first still gives
	// "small" its price and item.
	EXPECT_THAT(OrderRequests(), ElementsAre(UserInQuery() + "&price=22.8&rid=9079&saveid=small"));
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("can't be read")));
}

TEST(Mall, ThatHangsIsAskedOnceAndKeepsTheStoreClosedForSomeSecondsOnly) {
	using Menu = Component_Lumo_PremiumCurrencyMenu;
	Journey journey({.place = "Level_Home", .tips = false});
	Journey::AwaitReplies();
	// Forgets the question from the start, so that the count below is of those the taps caused.
	LoopbackServer::ClearJournal();
	RaisePrices();
	LoopbackServer::SetMode("partner", "slow");
	Tap("Purse/Premium");
	// The second tap joins the question already under way and does not send another.
	Tap("Purse/Premium");
	EXPECT_FALSE(Menu::IsShowing());
	journey.Run(3.5f, 0.25f);
	ASSERT_TRUE(Menu::IsShowing());
	// The wait has run out without an answer, so the store shows the built-in price.
	EXPECT_EQ(TextOf("small/Buy"), "￥19.8");

	// Closed, it stays so until the next tap.
	Tap("GemStore/Close");
	journey.Run(5, 0.25f);
	// Closing the store ends the request for it, so nothing that arrives in these five seconds
	// opens it again.
	EXPECT_FALSE(Menu::IsShowing());
	Tap("Purse/Premium");
	journey.Run(0.3f);
	EXPECT_TRUE(Menu::IsShowing());
	LoopbackServer::SetMode("partner", "");
	EXPECT_THAT(MallRequests(), SizeIs(1));
	journey.Run(0.1f);
	// The mall's price replaces the built-in one on a card that is already on the screen.
	EXPECT_EQ(TextOf("small/Buy"), "￥22.8");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// A mall that says nothing keeps nobody from ordering by the built-in price.
TEST(Mall, MayBeSilent) {
	Journey journey({.tips = false});
	Journey::AwaitReplies();
	ShopData::mallDatas.clear();
	// Here the list of goods is null, so there is nothing to take a price from, and the order goes
	// out with the built-in 19.8 and 2079.
	LoopbackServer::FixAnswer("partner", "get_mall_goods", R"({"info": null})");
	Order("small");
	EXPECT_THAT(OrderRequests(), ElementsAre(UserInQuery() + "&price=19.8&rid=2079&saveid=small"));
	journey.Reports();
}
