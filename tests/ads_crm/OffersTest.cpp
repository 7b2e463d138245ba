// An offer's life: where it pops up, how it is bought, and how it ends.

#include "support/services/Offers.h"
#include "ads_crm/offers/CRMOfferConstants.h"
#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "ads_crm/offers/Modal_CRMOffer.h"
#include "ads_crm/offers/QDCRMOffer.h"
#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/billing/Billing.h"
#include "economy/billing/PackGrants.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/files/Preferences.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Button.h"
#include "framework/HwServices.h"
#include "level/goals/Goal.h"
#include "level/land/Component_FogArea.h"
#include "level/land/FogMap.h"
#include "platform/local/LoopbackServer.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "save/records/SaveData_DrawnObject.h"
#include "social/WechatPlugin.h"
#include "support/DatabaseWrites.h"
#include "support/Journey.h"
#include "support/Shops.h"
#include "support/Tapping.h"
#include "support/players/Reach.h"
#include "support/services/Payments.h"
#include "support/services/Spy.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

using namespace testing;

namespace {

// Most offers here are tried in the camp, where the bought things land on the board at once and
// can be counted.
const Departure CAMP{.place = "Level_Home", .tips = false};
constexpr const char *BUY = "ModalDialog_CRMOffer/Buy";
// Without a price in gems the offer is sold for the cost of its pack, ￥6 for crm_offer_small.
constexpr const char *FOR_MONEY = R"({"Gems": null})";
// The two one-time patches differ in how they leave out the running time, one with 0 and the other
// with null, so both spellings are used.
constexpr const char *ONE_TIME = R"({"One Time": true, "Seconds": 0})";
constexpr const char *ONE_TIME_FOR_MONEY = R"({"Gems": null, "One Time": true, "Seconds": null})";

ICRMOfferManagementService &Offers() {
	return *HwServices::GetCRMOfferService();
}

// Those since the last question.
std::vector<std::string> Steps(Spy &spy) {
	std::vector<std::string> steps;
	// The exchange takes the reports and leaves the spy's list empty, which is why a second call
	// returns only what came since. Reports of other names are dropped along with them. Some tests
	// call this just to forget what has happened so far.
	for (const auto &[name, report] : std::exchange(spy.heard, {}))
		if (name == "crm_offer")
			steps.push_back(report["step"]);
	return steps;
}

// On the camp's board and in its orbs.
int Flowers() {
	// Splitting at a name that occurs n times gives n + 1 pieces, so one is taken off. With no
	// flower the whole record is one piece and the count is 0.
	return int(engine::Split(Journey::Record(), "Dreamflower_3").size()) - 1;
}

// The pack is the ending of the id: "1and2_one" gives crm_premium_land_offer_1and2_one. The text
// in "more" is set in front of Items as it is, so it must bring its own comma at the end. The
// second item is one the game doesn't know.
std::string LandOffer(const std::string &pack, const std::string &more = "") {
	return R"({"Gems": null, "Pack": "crm_premium_land_offer_)" + pack + R"(", )" + more +
		   R"("Items": [{"ItemId": "PremiumPack_Land", "Amount": 1}, {"ItemId": "Unheard", "Amount": 2}]})";
}

// A failed ASSERT leaves just this function. The test that called it goes on, and its next tap
// would fail as well.
void AwaitPayWindow() {
	ASSERT_TRUE(Journey::Wait([] { return IsShown("LocalPayWindow/Pay"); }));
}

TEST(Offers, AreBoughtWithGemsOnceAndForGood) {
	Spy &spy = Spy::Hire();
	Journey journey(CAMP);
	// The 95 emblems and the 50 from the offer make 145. The cap is raised so that none of them is
	// cut off or turned into an object.
	Currencies::MakeSureCapIsAtLeast(CurrencyID::Emblems, 500);
	Currencies::SetEmblems(95);
	Currencies::SetPremium(200);
	int flowers = Flowers();
	AssignOffer("spring");
	// These are the defaults the other tests count on: a saving of 35% and a price of 40 gems.
	EXPECT_EQ(TextOf("ModalDialog_CRMOffer/Saving") + TextOf(BUY), "-35%40");
	EXPECT_THAT(TextOnScreen(), AllOf(HasSubstr("Dreamflower x3"), HasSubstr("Magic Coin x50")));
	journey.SkipTime(97);
	ASSERT_TRUE(journey.Wait([] { return Offers().GetOfferWithID("spring")->RemainingTime <= 7100; }));
	// The offer lasts 7200 seconds, and with 7100 left the dialog counts to the second: 1h 58m
	// 20s. The button shows just minutes and rounds them up, so it says 1h 59m.
	EXPECT_EQ(TextOf("ModalDialog_CRMOffer/Time") + ", " + TextOf("OfferButton"), "1h 58m 20s, 1h 59m");
	TakePicture("offer-lines");

	// Two fingers may hit the button in one frame.
	ASSERT_TRUE(journey.Wait([] { return bool(WithinReach(BUY)); }, 2));
	// The button is held by reference because the dialog may close after the first click. No frame
	// runs between the two, and still only 40 gems may go, from 200 to 160, with one "click"
	// reported.
	engine::Ref<engine::Button> buy = Shown(BUY)->Get<engine::Button>();
	buy->Click();
	buy->Click();
	journey.Run(0.5f);
	EXPECT_EQ(Currencies::Premium(), 160);
	EXPECT_EQ(Currencies::Emblems(), 145);
	EXPECT_EQ(Flowers(), flowers + 3);
	EXPECT_FALSE(IsShown("OfferButton") || IsOfferDialogShown());
	EXPECT_THAT(Steps(spy), ElementsAre("visible", "first_popup", "click", "success"));
	// Show Count limits how often an unsold offer returns. One that was bought stays away however
	// high the count is.
	AssignOffer("spring", R"({"Show Count": 9})");
	EXPECT_THAT(RunningOffers(), IsEmpty());

	journey.LeaveForMap();
	// Only the first item is well formed. The number as a Type and the negative amount must bring
	// nothing and take nothing: three objects wait, and the gems fall from 160 by the price alone,
	// to 120.
	AssignOffer(
		"summer",
		R"({"Items": [{"ItemId": "Dreamflower_3", "Amount": 3}, {"ItemId": "Dreamflower_1", "Amount": 1, "Type": 9},
		{"ItemId": "Premium_1_Root", "Type": "GEM", "Amount": -50}]})");
	Tap(BUY);
	EXPECT_EQ(Currencies::Premium(), 120);
	ASSERT_THAT(HwSaveLoad::LoadBringHomeData()->m_drawnObjectsData, SizeIs(3));
	// What was bought on the map must not cost anything again when it is tapped later.
	EXPECT_TRUE(HwSaveLoad::LoadBringHomeData()->m_drawnObjectsData[0]->m_onTapCostPaid);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Offers, GiveTheirItemsInOrderAndWhatIsOverTheCapAsObjects) {
	Journey journey(CAMP);
	Currencies::SetEmblems(95);
	Currencies::SetPremium(200);
	// The storage stands first because it makes the room for the coins behind it. Given in the
	// other order, the 1000 coins would meet the old cap instead of bringing the 95 to 1095.
	AssignOffer("spring", R"({"Items": [{"ItemId": "GoldStorage_3", "Amount": 1},
		{"ItemId": "Magic_Coin_1_Root", "Type": "COIN", "Amount": 1000}]})");
	Tap(BUY);
	EXPECT_EQ(Currencies::Emblems(), 1095) << "the store has room for all";

	journey.LeaveForMap();
	// There is room for 10 more coins and for no stone. Of the 90 coins 80 are left over, and all
	// 30 stones.
	Currencies::SetEmblems(Currencies::CurrencyCaps[CurrencyID::Emblems] - 10);
	Currencies::Fill(CurrencyID::Stone);
	AssignOffer("summer", R"({"Items": [{"ItemId": "Magic_Coin_1_Root", "Type": "COIN", "Amount": 90},
		{"ItemId": "Stone_1_Root", "Type": "STONE", "Amount": 30}]})");
	Tap(BUY);
	EXPECT_TRUE(Currencies::IsFull(CurrencyID::Emblems));
	EXPECT_TRUE(IsShown("LootChest")) << "the map tells that they wait in the camp";
	auto rewards = HwSaveLoad::LoadBringHomeData();
	// The names are joined in the order in which they are stored. The coins come before the stones
	// as in the offer, and within each kind the higher objects come first.
	std::string waiting;
	for (const auto &object : rewards->m_drawnObjectsData)
		waiting += object->m_prefabName + " ";
	EXPECT_EQ(waiting, "Magic_Coin_4_Root Magic_Coin_2_Root Stone_3_Root Stone_2_Root Stone_2_Root ");
}

TEST(Offers, ChargeNothingWithoutEnoughGemsOrThePermission) {
	Spy &spy = Spy::Hire();
	Journey journey(CAMP);
	// One gem short of the price.
	Currencies::SetPremium(39);
	AssignOffer("spring");
	Tap(BUY);
	journey.Run(0.5f);
	EXPECT_THAT(Steps(spy), ElementsAre("visible", "first_popup", "click", "fail"));
	// An offer that arrives in the middle of this is put off, not lost; it is among the running
	// ones at the end of the test.
	AssignOffer("waits");
	EXPECT_THAT(RunningOffers(), ElementsAre("spring"));
	PressBack();
	ASSERT_TRUE(journey.Wait([] { return IsShown("GemStore") && IsOfferDialogShown(); }));
	EXPECT_THAT(Steps(spy), ElementsAre("first_popup")) << "the offer is shown once more";
	Tap("GemStore/Close");

	Currencies::SetPremium(40);
	// The gems are enough this time, so the refusal can come from this mode alone. It must leave
	// the 40 gems and both offers as they are.
	Game::NoPurchaseModeOn = true;
	Tap(BUY);
	journey.Run(0.5f);
	EXPECT_FALSE(IsOfferDialogShown());
	EXPECT_THAT(TextOnScreen(), ContainsRegex("[Pp]urchases"));
	EXPECT_EQ(Currencies::Premium(), 40);
	EXPECT_THAT(RunningOffers(), ElementsAre("spring", "waits"));
}

TEST(Offers, AreBoughtWithMoneyAfterACancelAndAfterTheirEnd) {
	Journey journey(CAMP);
	int flowers = Flowers(), gems = Currencies::Premium();
	AssignOffer("spring", FOR_MONEY);
	Journey::AwaitReplies();
	EXPECT_FALSE(IsShown("Buy/Gem"));
	// The label follows the cost of the pack while the dialog is open. The cost is set back to 6
	// before the purchase, since the orders below are checked for that price.
	PackOf("crm_offer_small")->SetCost(7);
	journey.Run(0.1f);
	EXPECT_EQ(TextOf(BUY), "￥7");
	PackOf("crm_offer_small")->SetCost(6);
	Tap(BUY);
	AwaitPayWindow();
	Tap("LocalPayWindow/Cancel");
	// The next purchase has to wait until the cancelled one is no longer counted as being paid.
	ASSERT_TRUE(journey.Wait([] { return !Billing::Instance->PackBeingPaid(); }));

	Tap("OfferButton");
	Tap(BUY);
	AwaitPayWindow();
	// The offer runs out while the pay window is open. A player who pays then must get the goods
	// all the same, though no offer is running any more.
	journey.SkipTime(7200);
	ASSERT_TRUE(journey.Wait([] { return RunningOffers().empty(); }));
	PayInWindow();
	EXPECT_THAT(OrderRequests(), Each(EndsWith("price=6&rid=2301&saveid=crm_offer_small")));
	EXPECT_EQ(Flowers(), flowers + 3);
	EXPECT_EQ(Currencies::Premium(), gems);
	// Nothing may be left pending, or a later payment could be taken for this offer's.
	EXPECT_FALSE(Offers().GetPendingPurchaseOffer());
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Offers, OfOneTimeStayWhileTheirPaymentCannotBegin) {
	DatabaseWrites::Watch();
	Journey journey(CAMP);
	int flowers = Flowers();
	// An offer that shows itself just once would be gone for good if a failed attempt used it up.
	AssignOffer("once", ONE_TIME_FOR_MONEY);
	// With the database refusing writes the purchase stops before the pay window and says so. As
	// soon as writing works again, the same offer can be bought.
	DatabaseWrites::Refuse(true);
	Tap(BUY);
	journey.Run(0.5f);
	EXPECT_THAT(TextOnScreen(), HasSubstr("can't be written"));
	DatabaseWrites::Refuse(false);
	PressBack();
	Tap(BUY);
	AwaitPayWindow();
	PayInWindow();
	EXPECT_EQ(Flowers(), flowers + 3);
}

TEST(Offers, OfOneTimeComeAgainUntilTheyArePaidFor) {
	const Departure MAP{.place = "map", .tips = false};
	Live([&] {
		Journey journey(MAP);
		AssignOffer("once", ONE_TIME_FOR_MONEY);
		Tap(BUY);
		AwaitPayWindow();
		// The game ends with the pay window open, neither paid nor cancelled. The next run assigns
		// no offer, so the one it buys must have come back by itself.
		engine::Engine::Quit();
	});
	Journey journey(MAP);
	Tap(BUY);
	AwaitPayWindow();
	// A cancelled payment brings the offer back as well, and the next tap on its button begins
	// another one.
	CancelInWindow();
	Tap(BUY);
	AwaitPayWindow();
	// The scene changes while the payment is open. The offer must not show itself again until that
	// payment has an outcome.
	journey.Enter("Level_Home");
	int flowers = Flowers();
	EXPECT_FALSE(IsOfferDialogShown());
	// This one arrives during the payment and has to wait. Once the failure is confirmed it is
	// shown first, and "once" after it.
	AssignOffer("other");
	// The failure is reported by the plugin and the window is cancelled too, yet just one message
	// has to be confirmed.
	WechatPlugin::Instance->OnPayResult("-1");
	Tap("LocalPayWindow/Cancel");
	journey.Run(0.5f);
	EXPECT_THAT(TextOnScreen(), HasSubstr("Please try again"));
	Tap("Modals/Confirm");
	// They come one after the other.
	for (const char *id : {"other", "once"}) {
		ASSERT_TRUE(journey.Wait([=] { return IsOfferDialogShown() && Modal_CRMOffer::activeCRMOffer->Id == id; }, 2));
		// The id is a plain pointer, so it is turned into a string to compare the text and not the
		// address. "other" is merely closed and stays among the running offers; "once" is left
		// open for the purchase.
		if (id == std::string("other"))
			PressBack();
	}
	Tap(BUY);
	AwaitPayWindow();
	// What refuses a second order doesn't outlast the payment.
	Billing::Instance->TryMakePurchase(PackOf("tiny"));
	PayInWindow();
	EXPECT_EQ(Flowers(), flowers + 3);
	EXPECT_THAT(RunningOffers(), ElementsAre("other"));
	journey.Run(0.5f);
	EXPECT_FALSE(IsOfferDialogShown() || IsShown("Modals/Confirm"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// All three arrive where no offer may show and are let in together on the map. The expected order
// puts "spring" before the two one-time offers, though it came last. Buying the earlier ones must
// neither lose the one-time offers nor show them twice.
TEST(Offers, OfOneTimeComeOnceThoughOthersThatWaitedTooAreBoughtFirst) {
	Journey journey({.tips = false});
	AssignOffer("for gems", ONE_TIME);
	AssignOffer("for money", ONE_TIME_FOR_MONEY);
	AssignOffer("spring");
	journey.LeaveForMap();
	for (const char *id : {"spring", "for gems", "for money"}) {
		ASSERT_TRUE(journey.Wait([=] { return IsOfferDialogShown() && Modal_CRMOffer::activeCRMOffer->Id == id; }, 2));
		Tap(BUY);
	}
	AwaitPayWindow();
	PayInWindow();
	journey.Run(0.5f);
	EXPECT_FALSE(IsOfferDialogShown());
	EXPECT_THAT(RunningOffers(), IsEmpty());
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(LandOffers, OpenBothLandsInTheCamp) {
	Journey journey(CAMP);
	// Every land pack named in the constants must exist in the shop, or its offer would have no
	// price and nothing to sell.
	for (const auto &offer : CRMOfferConstants::PREMIUM_LAND_OFFERS)
		for (std::string_view id : offer.packs)
			EXPECT_TRUE(PackOf(std::string(id))) << id;
	AssignOffer("lands", LandOffer("1and2_one"));
	// An item the game doesn't know is listed under its bare id, and it must not keep the lands
	// from being given.
	EXPECT_THAT(TextOnScreen(), HasSubstr("Unheard x2"));
	Tap(BUY);
	AwaitPayWindow();
	PayInWindow();
	FogMap &fog = *Board::Instance()->m_fogMap;
	// An area that has been opened is no longer returned by the fog map, so two empty answers mean
	// that both lands are free.
	EXPECT_TRUE(journey.Wait([&] { return !fog.GetPremiumFogArea() && !fog.GetPremiumFogArea2(); }));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// On the map there is no camp board whose fog could be lifted. The purchase is just recorded
// there, and the next run has to carry it out in the camp.
TEST(LandOffers, OpenBothLandsFromTheMap) {
	Live([] {
		Journey journey(CAMP);
		journey.LeaveForMap();
		AssignOffer("lands", LandOffer("1and2_one"));
		Tap(BUY);
		AwaitPayWindow();
		PayInWindow();
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});
	Journey journey(CAMP);
	EXPECT_TRUE(PackGrants::IsLandBought(1) && PackGrants::IsLandBought(2) && !PackGrants::IsLandBought(3));
	FogMap &fog = *Board::Instance()->m_fogMap;
	// Both areas are fetched before the first tap. One may have opened by itself already, hence
	// the check before tapping.
	for (auto area : {fog.GetPremiumFogArea(), fog.GetPremiumFogArea2()})
		if (area)
			TapThing(area->m_drawnObject);
	EXPECT_TRUE(journey.Wait([&] { return !fog.GetPremiumFogArea() && !fog.GetPremiumFogArea2(); }, 20));
}

TEST(LandOffers, EndWhenTheirLandIsBoughtOtherwise) {
	Journey journey(CAMP);
	engine::Ref<Component_FogArea> fog = Board::Instance()->m_fogMap->GetPremiumFogArea2();
	// The fog's own goal is completed by force so that the land panel can sell the land without
	// playing up to it.
	fog->m_fogGoal->ForceComplete();
	AssignOffer("timed", LandOffer("2_one"));
	CloseOfferDialogs();
	TapThing(fog->m_drawnObject);
	Tap("LandPanel/Buy");
	AwaitPayWindow();
	// This offer arrives while the second land is being paid for in the ordinary way, and it
	// contains that land too.
	AssignOffer("once", LandOffer("1and2_one", R"("One Time": true, )"));
	PayInWindow();
	journey.Run(1.1f);
	// The payment ends the timed offer for land 2 at once. The one-time offer stays in its dialog,
	// but a tap on its button must end it without a charge: the only order is the one for
	// premium_land_2.
	EXPECT_THAT(RunningOffers(), ElementsAre("once"));
	EXPECT_FALSE(IsShown("OfferButton"));
	Tap(BUY);
	EXPECT_THAT(RunningOffers(), IsEmpty());
	EXPECT_THAT(OrderRequests(), ElementsAre(HasSubstr("saveid=premium_land_2")));
	EXPECT_FALSE(IsOfferDialogShown());
}

TEST(Offers, CountDownThroughScenesAndRestartsAndComeAsOftenAsTheyMay) {
	constexpr const char *TWICE = R"({"Show Count": 2, "Cooldown": 3600, "Seconds": 90000})";
	Live([] {
		Journey journey(CAMP);
		AssignOffer("spring", TWICE);
		journey.SkipTime(3500);
		journey.LeaveForMap();
		journey.Run(1.5f);
		// Of the 90000 seconds 3500 are gone, which leaves 86500, or 24h 1m 40s. Rounded up to
		// minutes that is 24h 2m.
		EXPECT_EQ(TextOf("OfferButton"), "24h 2m");
		TakePicture("offer-button");
	});
	Spy &spy = Spy::Hire();
	Journey journey({.place = "Level_Home", .tips = false, .later = 23 * 3600});
	journey.Run(1.5f);
	// Another 23 hours take 82800 seconds away and leave 3700, or 1h 1m 40s. The offer thus went
	// on counting while the game was closed.
	EXPECT_EQ(TextOf("OfferButton"), "1h 2m");
	auto runOut = [&] {
		journey.SkipTime(90000);
		ASSERT_TRUE(journey.Wait([] { return RunningOffers().empty(); }));
	};
	// Drops the reports of the start, so that the next question hears of the end alone.
	Steps(spy);
	runOut();
	EXPECT_THAT(Steps(spy), ElementsAre("expired"));
	EXPECT_FALSE(IsShown("OfferButton"));

	// No frame may run between the two, so the offer is handed over by hand.
	auto arrives = [] {
		auto offer = std::make_shared<QDCRMOffer>();
		// The id, the count and the cooldown match those of TWICE, so the service must take this
		// for the same offer.
		offer->Id = "spring", offer->BundleId = "crm_offer_small", offer->OfferType = "level_offer";
		offer->OfferedItems = {{"Dreamflower_1"}};
		offer->ShowCount = 2, offer->CooldownAfterPrevious = 3600;
		Offers().MakeNewOffer(offer);
		return bool(Offers().GetOfferWithID("spring"));
	};
	// The cooldown of 3600 seconds is counted from the end of the offer. One second too early it
	// is refused, and at the full hour it is let in.
	journey.SkipTime(3599);
	EXPECT_FALSE(arrives());
	journey.SkipTime(1);
	EXPECT_TRUE(arrives());
	runOut();
	// This is far longer than the cooldown, so only Show Count can be what refuses the third
	// showing.
	journey.SkipTime(90000);
	AssignOffer("spring", TWICE);
	EXPECT_THAT(RunningOffers(), IsEmpty());
	EXPECT_EQ(Offers().GetShowCount("spring"), 3);
}

TEST(Offers, OfOneTimeAskBeforeTheyGoAndLastUntilTheNextLoad) {
	Spy &spy = Spy::Hire();
	Journey journey(CAMP);
	AssignOffer("once", ONE_TIME);
	// A one-time offer has no time to count down and can't be opened again, so it gets no button.
	EXPECT_FALSE(IsShown("OfferButton"));
	EXPECT_EQ(TextOf("ModalDialog_CRMOffer/Time"), "One-time offer!");
	// Closing leads to a question first. GoBack returns to the offer, and only LetGo ends it.
	Tap("ModalDialog_CRMOffer/Close");
	TakePicture("offer-question");
	Tap("GoBack");
	Tap("ModalDialog_CRMOffer/Close");
	Tap("LetGo");
	EXPECT_THAT(RunningOffers(), IsEmpty());

	// "a" and "b" run out in the same second, while "c" keeps its two hours. Both must be ended
	// and reported, and "c" must not be passed over or lost.
	for (const char *id : {"a", "b", "c"}) {
		AssignOffer(id, id[0] == 'c' ? "{}" : R"({"Seconds": 60})");
		CloseOfferDialogs();
	}
	AssignOffer("stays", ONE_TIME);
	Steps(spy);
	journey.SkipTime(60);
	journey.Run(1.1f);
	EXPECT_THAT(RunningOffers(), ElementsAre("c", "stays"));
	EXPECT_THAT(Steps(spy), Contains("expired").Times(2));
	EXPECT_THAT(TextOf("OfferButton"), StartsWith("1h 5"));
	ASSERT_TRUE(IsOfferDialogShown());
	// Going back brings up the question too and must not end the offer by itself.
	PressBack();
	journey.Run(0.3f);
	EXPECT_THAT(RunningOffers(), ElementsAre("c", "stays"));
	// Loading another scene ends a one-time offer that was left unanswered, and this is reported
	// as expired.
	journey.LeaveForMap();
	EXPECT_THAT(RunningOffers(), ElementsAre("c"));
	EXPECT_THAT(Steps(spy), Contains("expired").Times(1));
}

TEST(Offers, OfTooManyThingsAreRefused) {
	Journey journey(CAMP);
	// The whole offer is refused and a report names the number, instead of filling the board with
	// 100000 objects.
	AssignOffer("mistyped", R"({"Items": [{"ItemId": "Dreamflower_3", "Amount": 100000}]})");
	EXPECT_THAT(RunningOffers(), IsEmpty());
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("would bring 100000 things")));
}

TEST(Offers, WithoutItemsAreCountedOnceAndShowNothing) {
	// The first run hears one "holdout" for two arrivals, whether the items are null or an empty
	// list. The second run uses the same save and hears none, so the count has to be remembered
	// across a restart.
	for (int holdouts : {1, 0})
		Live([=] {
			Spy &spy = Spy::Hire();
			Journey journey(CAMP);
			AssignOffer("quiet", R"({"Items": null})");
			AssignOffer("quiet", R"({"Items": []})");
			EXPECT_EQ(Steps(spy), std::vector<std::string>(size_t(holdouts), "holdout"));
			EXPECT_FALSE(IsOfferDialogShown());
		});
}

TEST(Offers, WaitForAPlaceThatAllowsThemAndForEachOther) {
	Journey journey({.tips = false});
	// None of the three may show at the start. The map lets in "level" alone, the camp adds
	// "camp", and the unknown type is let in nowhere.
	AssignOffer("camp", R"({"Type": "camp_entry_offer"})");
	AssignOffer("level");
	AssignOffer("never", R"({"Type": "unheard"})");
	EXPECT_THAT(RunningOffers(), IsEmpty());
	journey.LeaveForMap();
	journey.Run(0.3f);
	EXPECT_THAT(RunningOffers(), ElementsAre("level"));

	// The scene changes under the open dialog.
	ASSERT_TRUE(IsOfferDialogShown());
	journey.Enter("Level_Home");
	// This arrives while another dialog is open and has to wait its turn. Closing that dialog
	// brings it up.
	AssignOffer("later");
	EXPECT_THAT(RunningOffers(), ElementsAre("camp", "level"));
	PressBack();
	journey.Run(0.3f);
	ASSERT_TRUE(IsOfferDialogShown());
	EXPECT_EQ(Modal_CRMOffer::activeCRMOffer->Id, "later");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Offers, ThatComeBeforeTheFirstLoadLeaveTheStoredOnesAlone) {
	Live([] {
		Journey journey(CAMP);
		AssignOffer("old");
	});
	Journey journey({.tips = false, .isStranger = true});
	// The player is signed in by hand once the game has started. Now the services are ready while
	// the stored offers haven't been read, which the empty list below confirms.
	engine::Preferences::SetText("wechat_auth_info", R"({"openid":"local-player","nickname":"旅人"})");
	ASSERT_TRUE(journey.Wait(HwServices::isReady));
	ASSERT_THAT(RunningOffers(), IsEmpty());
	// This offer has no items and so shows nothing. Handing it over must first load what is
	// stored: if the empty list were saved instead, "old" would be gone.
	auto offer = std::make_shared<QDCRMOffer>();
	offer->Id = "holdout";
	Offers().MakeNewOffer(offer);
	EXPECT_THAT(RunningOffers(), ElementsAre("old"));
}

// One case of the test below. "before" runs once the game has started, "beforePaying" right before
// the price is paid; both do nothing unless a case sets them.
struct Purchase {
	const char *name;
	bool withMoney;
	std::function<void(Journey &)> before = [](Journey &) {};
	std::function<void()> beforePaying = [] {};
};

// BreakAnalytics takes no argument and reaches the spy through this. It is set anew in the run
// that makes the purchase.
Spy *s_spy = nullptr;

class OfferAndKill : public TestWithParam<Purchase> {};

// The first run ends right after the purchase, and the second looks at what was saved. The goods
// must be there once, the price taken once, and the offer must not return. Each case puts the
// purchase at a different moment.
TEST_P(OfferAndKill, LeavePriceAndGoodsOnce) {
	std::string flowers = Live([] {
		DatabaseWrites::Watch();
		s_spy = &Spy::Hire();
		Journey journey(CAMP);
		// The expected number is handed to the next run as text before anything is bought, while
		// the old count can still be read.
		Tell(std::to_string(Flowers() + 3));
		Currencies::SetPremium(200);
		GetParam().before(journey);
		AssignOffer("spring", GetParam().withMoney ? FOR_MONEY : "{}");
		if (!GetParam().withMoney) {
			engine::Ref<Modal_CRMOffer> dialog = engine::Scenes::FindFirst<Modal_CRMOffer>();
			// The dialog has been fetched before this, since leaving the scene may keep it from
			// being found.
			GetParam().beforePaying();
			// The frame in which the gems change hands is the last that runs.
			EXPECT_EQ(DatabaseWrites::During([&] { dialog->OnClickBuyButton(); }), 1);
			return;
		}
		Tap(BUY);
		AwaitPayWindow();
		GetParam().beforePaying();
		// Paying with money needs an answer from outside, so unlike the gems it can't be done
		// within a single frame.
		PayInWindow();
	});
	Journey journey(CAMP);
	// Live returns what was told as text, so the count is turned into text as well. A missing
	// flower and a doubled one both show up here.
	EXPECT_EQ(std::to_string(Flowers()), flowers);
	EXPECT_EQ(Currencies::Premium(), GetParam().withMoney ? 200 : 160);
	AssignOffer("spring", R"({"Show Count": 9})");
	EXPECT_THAT(RunningOffers(), IsEmpty());
}

// With a full board the bought things find no free place and must still not be lost.
void Fill(Journey &) {
	FillTheBoard();
}
void ToMap(Journey &journey) {
	journey.LeaveForMap();
}
// The cases are filled in by position, so one that sets only beforePaying needs something harmless
// in the place before it.
void Stay(Journey &) {}
void BeginToLeave() {
	// The way to the map is merely begun here. The purchase then falls into a scene that is about
	// to go.
	Game::Instance->Request_LoadWorldMap();
}
void BreakAnalytics() {
	// A report that fails must not keep the price or the goods from being saved.
	s_spy->isBroken = true;
}

// The function at the end names each case after its first field. These names become part of the
// test's name, so they have to be unique and without spaces.
INSTANTIATE_TEST_SUITE_P(Everywhere, OfferAndKill,
						 Values(Purchase{"GemsInCamp", false}, Purchase{"GemsInFullCamp", false, Fill},
								Purchase{"GemsOnMap", false, ToMap}, Purchase{"MoneyInCamp", true},
								Purchase{"MoneyInFullCamp", true, Fill}, Purchase{"MoneyOnMap", true, ToMap},
								Purchase{"GemsWhileLeaving", false, Stay, BeginToLeave},
								Purchase{"MoneyWhileLeaving", true, Stay, BeginToLeave},
								Purchase{"GemsWithBrokenAnalytics", false, Stay, BreakAnalytics},
								Purchase{"MoneyWithBrokenAnalytics", true, Stay, BreakAnalytics}),
						 [](const auto &info) { return info.param.name; });

} // namespace
