// What is paid for with money arrives once, whatever goes wrong on the way.

#include "economy/billing/Billing.h"
#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "ads_crm/offers/QDCRMOffer.h"
#include "analytics/InnerMetrics.h"
#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/object/DrawnObject.h"
#include "compliance/identity/IOFACIntegrationService.h"
#include "economy/Currencies.h"
#include "economy/billing/DailyPass.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/core/Engine.h"
#include "engine/core/Exception.h"
#include "engine/log/CrashReporter.h"
#include "engine/text/Format.h"
#include "engine/text/Strings.h"
#include "engine/web/Web.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/HwTimedEventOfferManager.h"
#include "platform/local/LocalPlugins.h"
#include "platform/local/LoopbackServer.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_InnerMetrics.h"
#include "social/WechatPlugin.h"
#include "support/DatabaseWrites.h"
#include "support/FullDisk.h"
#include "support/Journey.h"
#include "support/Lawn.h"
#include "support/Tapping.h"
#include "support/services/LiveEvents.h"
#include "support/services/Payments.h"
#include "support/services/Spy.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/sound/Component_PlayingAudio.h"

#include <gmock/gmock.h>

using namespace testing;

namespace {

const Departure CAMP = {.place = "Level_Home", .tips = false};
constexpr int GEMS_OF_SMALL = 220;
// One purchase of mediumBONUS brings three of these to the camp. A count of six would mean that it
// was granted twice.
constexpr const char *EGG_OF_BONUS = "Dragon_Butterfly_0";

// A payment is over when no pack is being paid for, whether it succeeded or not. The assertion
// leaves this helper alone, so the calling test goes on after a timeout.
void AwaitEndOfPayment() {
	ASSERT_TRUE(Journey::Wait([] { return !Billing::Instance->PackBeingPaid(); }));
	Journey::Run(0.1f);
}

// On the board, or inside of something there.
int InCamp(const std::string &kind) {
	// Splitting gives one piece more than there are matches: three eggs cut the record into four
	// pieces. The quotes keep a kind from matching inside a longer name, as Dragon_Terra_1 would
	// in Dragon_Terra_1_Root.
	return int(engine::Split(Journey::Record(), '"' + kind + '"').size()) - 1;
}

// The pay window is left standing, and the platform's result is handed to the game in this very call.
void HearOfPayment() {
	// "0" is the result for success. Any goods are granted before the call returns, so a test can
	// compare right after it.
	WechatPlugin::Instance->OnPayResult("0");
}

// ---- Payments that fail ----

TEST(Billing, AFailedOrderOrPaymentGivesNothingAndTheNextOneWorks) {
	Journey journey({.tips = false});
	int gems = Currencies::Premium();
	auto pending = [] { return HwServices::GetCRMOfferService()->GetPendingPurchaseOffer(); };
	// A copy, because its price and its name are changed below and the shared definition must stay
	// as it is.
	PremiumCurrencyPackDefinition offer = *PackOf("small");
	offer.CorvaID = "crm_offer_1";
	// Runs one payment that must fail. A pending offer is set anew each time, since every failure
	// has to clear it. The pack counts as being paid for from within the call itself, before any
	// answer has come.
	auto fails = [&] {
		HwServices::GetCRMOfferService()->SetPendingPurchaseOffer(std::make_shared<QDCRMOffer>());
		Billing::Instance->TryMakePurchase(&offer);
		EXPECT_TRUE(Billing::Instance->PackBeingPaid());
		AwaitEndOfPayment();
		EXPECT_FALSE(IsShown("LocalPayWindow/Pay"));
		EXPECT_FALSE(pending());
	};
	for (const char *mode : {"offline", "error", R"({"info":{"appid":"a"}})", "slow"}) {
		SCOPED_TRACE(mode);
		// The short limit makes the slow partner time out quickly. The others get ten seconds, so
		// that the limit isn't what ends them.
		WechatPlugin::OrderTimeOutInSeconds = mode == std::string("slow") ? 0.2f : 10;
		LoopbackServer::SetMode("partner", mode);
		fails();
		EXPECT_THAT(journey.Reports(), Contains(HasSubstr("下单接口访问错误")));
	}
	// The slow case came last and has left the short limit in this static value.
	WechatPlugin::OrderTimeOutInSeconds = 10;
	// The plug-in takes no order that the partner hasn't signed.
	LoopbackServer::SetMode("partner", "unsigned");
	fails();
	LoopbackServer::SetMode("partner", "");
	for (const char *result : {"-1", "-2", "3"}) {
		SCOPED_TRACE(result);
		LocalPlugins::SetPayResult(result);
		fails();
	}
	// Reading the reports empties them, so this covers the unsigned order and the three results:
	// they end the payment without a report.
	EXPECT_THAT(journey.Reports(), IsEmpty());

	// The partner makes no order for another price, nor for what it doesn't know.
	LocalPlugins::SetPayResult("0");
	// Each case spoils one thing. The price is put back before the name is changed, so that the
	// second refusal is due to the name.
	offer.SetCost(0.01f);
	fails();
	offer.SetCost(PackOf("small")->Cost);
	offer.SaveID = "unheard";
	fails();
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("wrong price"), HasSubstr("unknown goods")));
	EXPECT_EQ(InnerMetrics::Data().NumPurchasesMade, 0);

	// After all these failures an ordinary purchase must still go through, which shows that none
	// of them has left the billing occupied.
	Billing::Instance->TryMakePurchase(PackOf("small"));
	AwaitEndOfPayment();
	EXPECT_EQ(Currencies::Premium(), gems + GEMS_OF_SMALL);
}

TEST(Billing, TakesOnePaymentAtATimeAndEachResultOnce) {
	Journey journey({.tips = false});
	int gems = Currencies::Premium();
	// No pack is being paid for yet, so this result has nothing to grant.
	HearOfPayment();
	Billing::Instance->TryMakePurchase(PackOf("small"));
	// Neither before the order has come, nor while the window stands.
	HearOfPayment();
	// Asking for the same pack again is ignored without a dialog.
	Billing::Instance->TryMakePurchase(PackOf("small"));
	EXPECT_THAT(PopupManager::ModalDialogs, IsEmpty());
	// Only another pack has an answer coming.
	Order("large");
	journey.Run(0.5f);
	EXPECT_THAT(TextOnScreen(), HasSubstr("still under way"));
	// Three attempts were made, but just the first may reach the partner.
	EXPECT_THAT(OrderRequests(), ElementsAre(EndsWith("saveid=small")));
	EXPECT_EQ(Currencies::Premium(), gems);
	PayInWindow();
	// The window has delivered its result already. This repeated one must add neither gems nor a
	// purchase.
	HearOfPayment();
	EXPECT_EQ(Currencies::Premium(), gems + GEMS_OF_SMALL);
	EXPECT_EQ(InnerMetrics::Data().NumPurchasesMade, 1);
	EXPECT_EQ(LocalPlugins::Calls().back().method, "onPurchase");

	// The plug-in takes an order only once.
	auto sent = *std::ranges::find(LocalPlugins::Calls(), "sendPayReqEx", &LocalPlugins::Call::method);
	// Sends the arguments of the paid order again, and no second window may open for them.
	LocalPlugins::Find("WeChat")->Call("sendPayReqEx", sent.arguments);
	journey.Run(0.3f);
	EXPECT_FALSE(IsShown("LocalPayWindow/Pay"));
}

TEST(Billing, RefusesAPaymentThatWouldGiveNothing) {
	Journey journey({.tips = false});
	// Grants the goods without a payment, so that they are owned when the same packs are tried
	// below. These six count as purchases.
	for (const char *id :
		 {"dailypass1", "premium_land", "premium_land_2a", "premium_land_3", "starter_pack", "timedbundlechest_2"})
		ASSERT_TRUE(Billing::Instance->tryCompletePurchaseForWechat(id, "T"));
	EXPECT_THAT(ShopSaveManager::HardCoinIDsPurchased, ElementsAre("dailypass1"));
	EXPECT_THAT(journey.Reports(), IsEmpty());

	// Two packs with nothing behind them: the first has an identifier that doesn't fit its goods,
	// the second names an offer while none is pending.
	PremiumCurrencyPackDefinition babies = *PackOf("baby_dragons_3"), offer = babies;
	babies.CorvaID = "baby_dragons_1";
	offer.CorvaID = "crm_offer_1";
	// The second land is refused as 2b although it was bought as 2a, so owning it by either name
	// rules out the other. The last entry is no pack at all.
	for (Billing::Pack pack : {PackOf("dailypass1"), PackOf("premium_land"), PackOf("premium_land_2b"),
							   PackOf("premium_land_3"), PackOf("starter_pack"), PackOf("timedbundlechest_2"),
							   Billing::Pack(&babies), Billing::Pack(&offer), Billing::Pack()}) {
		Billing::Instance->TryMakePurchase(pack);
		EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("would give nothing")));
	}
	// Each refusal comes before the partner is asked for an order, so no money can be taken for
	// nothing.
	EXPECT_THAT(OrderRequests(), IsEmpty());

	// Only what is granted makes a sound.
	auto sounds = [] { return engine::Scenes::FindAll<Component_PlayingAudio>().size(); };
	journey.Run(0.1f);
	size_t before = sounds();
	EXPECT_TRUE(Billing::Instance->tryCompletePurchaseForWechat("timedbundlechest_3", "T"));
	EXPECT_FALSE(Billing::Instance->tryCompletePurchaseForWechat("unheard", "T"));
	// Two calls, one sound: the unknown identifier is refused silently. It was also the last
	// attempt, which is why the crash key below reads False.
	EXPECT_EQ(sounds(), before + 1);
	EXPECT_THAT(engine::CrashReporter::Keys(), Contains(Pair("iap_purchase_success", "False")));
	// Six grants at the start and one chest make seven. The failed one isn't counted.
	EXPECT_EQ(InnerMetrics::Data().NumPurchasesMade, 7);
}

TEST(Billing, HandsThePacksOfOtherFeaturesOverAndKeepsAPendingOffer) {
	Spy &spy = Spy::Hire();
	Journey journey(CAMP);
	int gems = Currencies::Premium();
	ICRMOfferManagementService &offers = *HwServices::GetCRMOfferService();
	TestEvent::MakeCurrent(TestEvent::Data());
	HwTimedEventOfferManager::LoadTimedOffer(HwEventManager::eventDefinition);
	HwEventManager::SetEventStartPromoShown(*HwEventManager::eventDefinition);
	// The definitions are registered by address. A std::map leaves its entries in place as it
	// grows, so the earlier addresses stay valid.
	std::map<std::string, PremiumCurrencyPackDefinition> packs;
	// One pack for each feature that grants its own goods. All are copies of the small gem pack,
	// so gems given by the billing itself would show in the balance at the end.
	for (const char *id : {"event_offer_1", "crm_offer_1", "crm_premium_land_offer_1"}) {
		(packs[id] = *PackOf("small")).CorvaID = id;
		PremiumCurrencyPackDefinition::DefinitionMap.Add(id, &packs[id]);
		offers.SetPendingPurchaseOffer(std::make_shared<QDCRMOffer>());
		spy.heard.clear();
		Order(id);
		// A second offer that is refused must not take the first one's place away.
		Billing::Instance->TryMakePurchase(PackOf(id));
		EXPECT_TRUE(offers.GetPendingPurchaseOffer());
		PayInWindow();
		// The two offers whose names begin with "crm" use up the pending offer. The event's pack
		// must leave it alone.
		EXPECT_EQ(bool(offers.GetPendingPurchaseOffer()), id[0] != 'c') << id;
		// The transaction must be told exactly once, although the identifier passes from the
		// billing to another feature.
		EXPECT_EQ(std::ranges::count_if(
					  spy.heard,
					  [](const auto &event) { return event.second["transaction_id"] == "transactionID:Fake123456"; }),
				  1)
			<< id;
	}
	EXPECT_EQ(Currencies::Premium(), gems);
}

// ---- The pay window ----

TEST(PayWindow, LiesOverEverythingMovesNothingAndOutlivesTheScene) {
	Journey journey(CAMP);
	journey.Run(1);
	int gems = Currencies::Premium();
	// The position is taken before the window opens, so the comparison below shows that the window
	// shifts nothing beneath it.
	engine::Vec2 purse = OnScreen(Shown("Purse/Premium"));
	PopupManager::Show("ModalCoins", PopupAdditionMode::STACK);
	Order("small");
	journey.Run(0.5f);
	EXPECT_EQ(OnScreen(Shown("Purse/Premium")), purse);
	// The tap lands on the window that covers the purse, and the back key ends the payment instead
	// of closing the dialog.
	TapAt(purse);
	PressBack();
	AwaitEndOfPayment();
	journey.Run(0.5f);
	EXPECT_TRUE(IsShown("ModalCoins")) << "Neither the tap nor the key were meant for the game.";
	EXPECT_THAT(MallRequests(), Not(Contains(HasSubstr("type=0"))));
	// With the window gone the same key reaches the game again and closes the dialog.
	PressBack();
	journey.Run(0.5f);
	EXPECT_FALSE(IsShown("ModalCoins"));

	Order("small");
	Tap("LocalPayWindow/Cancel");
	AwaitEndOfPayment();
	EXPECT_EQ(Currencies::Premium(), gems);

	Order("small");
	// The scene changes under the standing window, which must still take the payment and grant the
	// gems on the map.
	journey.LeaveForMap();
	PayInWindow();
	EXPECT_EQ(Currencies::Premium(), gems + GEMS_OF_SMALL);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// ---- Exactly once ----

// All that the player has got for money, but for objects.
std::string Bought() {
	using namespace ShopSaveManager;
	// One line of text can be handed from one run of the game to the next and compared as a whole,
	// so a lost or doubled grant of any kind shows up. Where no pass exists its days count as 0.
	return engine::Format("{0} purchases, {1} gems, pass {2}, lands {3} {4}, starter {5}, chest {6}, babies {7}",
						  InnerMetrics::Data().NumPurchasesMade, Currencies::Premium(),
						  DailyPass::Instance ? DailyPass::Instance->DaysLeftToCollect : 0, DidPurchasePremiumLand,
						  DidPurchasePremiumLand2, DidPurchaseStarterPack,
						  HasPurchasedTimedBundleChest("timedbundlechest_2"),
						  HwServices::GetDB()->GetInt("baby_dragons_3_purchasecount"));
}

// The order matters: the test asks for BetweenScenes or later to know that a change to the map has
// to be requested.
enum class Where { Camp, FullCamp, Level, Map, BetweenScenes, NewScene };
ENUM_NAMES(Where, Camp, FullCamp, Level, Map, BetweenScenes, NewScene)

void GoTo(Journey &journey, Where where) {
	// The last two places begin in the camp as well, because the change of scene is started after
	// the order.
	std::string place = where == Where::Level ? "Level_Start_2" : where == Where::Map ? "map" : "Level_Home";
	if (place == "map" && journey.Place() != place)
		journey.LeaveForMap();
	else if (journey.Place() != place)
		journey.Enter(place);
	// Puts down trees until one finds no room, which leaves the camp without an empty square.
	while (where == Where::FullCamp && Journey::Put("Green_Tree_4")) {
	}
}

class PaidAndKilled : public TestWithParam<Where> {};

TEST_P(PaidAndKilled, EachKindOfPackIsThereOnce) {
	std::string before;
	// Each pack is bought in a run of its own, which starts from what the previous run has stored
	// and compares it with what that run told. A grant that was lost or repeated on loading
	// therefore fails in the next round, and the last one after the loop.
	for (const char *id : {"mediumBONUS", "dailypass1", "premium_land", "premium_land_2b", "starter_pack",
						   "timedbundlechest_2", "baby_dragons_3"})
		before = Live([&] {
			DatabaseWrites::Watch();
			Journey journey({.tips = false});
			// The first run has nothing to compare with. It sets the gems to 0, so that the total
			// at the end comes from the packs alone.
			if (before.empty())
				Currencies::SetPremium(0);
			else
				EXPECT_EQ(Bought(), before);
			GoTo(journey, GetParam());
			Order(id);
			// No frame runs after the request, so the result arrives while the old scene is on its
			// way out.
			if (GetParam() >= Where::BetweenScenes)
				Game::Instance->Request_LoadWorldMap();
			// The map stands, but the game hasn't noticed yet.
			if (GetParam() == Where::NewScene)
				journey.Run(Journey::FRAME);
			// Storing a purchase in the middle of a level must not be counted as leaving the
			// level.
			int exits = Journey::Current() ? Journey::Current()->Data->TimesExitedWithoutEnd : 0;
			// One write has to carry everything the pack changes. With two, a game killed between
			// them would keep half of the purchase.
			EXPECT_EQ(DatabaseWrites::During(HearOfPayment), 1) << id;
			EXPECT_EQ(Journey::Current() ? Journey::Current()->Data->TimesExitedWithoutEnd : 0, exits);
			// An orb that finds no square says so, and waits over a taken one.
			for (const std::string &report : journey.Reports())
				EXPECT_TRUE(GetParam() == Where::FullCamp && engine::Contains(report, "free cell")) << report;
			Tell(Bought());
		});
	Journey journey(CAMP);
	EXPECT_EQ(Bought(), "7 purchases, 725 gems, pass 29, lands True True, starter True, chest True, babies 1");
	EXPECT_EQ(InCamp(EGG_OF_BONUS), 3);
	EXPECT_EQ(InCamp("Dragon_Terra_Nest"), 1);
}
INSTANTIATE_TEST_SUITE_P(Places, PaidAndKilled,
						 Values(Where::Camp, Where::FullCamp, Where::Level, Where::Map, Where::BetweenScenes,
								Where::NewScene),
						 [](auto info) { return std::string(engine::EnumName(info.param)); });

TEST(Billing, WhatTheCampHasTakenLeavesTheWaitingRewardsWithItsAutoSave) {
	Live([] {
		DatabaseWrites::Watch();
		Journey journey({.place = "map", .tips = false});
		for (const char *id : {"mediumBONUS", "baby_dragons_3"}) {
			Order(id);
			PayInWindow();
		}
		// The goods were paid for on the map and waited there. Entering the camp puts them on the
		// board.
		journey.Enter("Level_Home");
		EXPECT_EQ(InCamp(EGG_OF_BONUS), 3);
		// The camp with its new objects and the emptied list of waiting rewards must go out in the
		// same write. Stored apart, a kill between them would lose the goods or bring them twice.
		EXPECT_EQ(DatabaseWrites::During(HwSaveLoad::AutoSaveLevel), 1);
		EXPECT_FALSE(HwSaveLoad::LoadBringHomeData());
	});
	Journey journey(CAMP);
	// A fresh start finds three eggs and not six, so the rewards were not delivered again.
	EXPECT_EQ(InCamp(EGG_OF_BONUS), 3);
	EXPECT_EQ(InCamp("Dragon_Terra_1_Root"), 1);
}

TEST(Billing, WhatComesHomeToAFullCampLeavesThePlinthItsSquare) {
	Journey journey(CAMP);
	// Loops over a copy, because filling a square changes the board's list of empty ones.
	for (engine::Ref<Cell> cell : std::vector(Board::Instance()->EmptyLivingCells))
		Lawn::PutAt("Green_Tree_4", cell->m_xIndex, cell->m_yIndex);
	journey.LeaveForMap();
	Order("mediumBONUS");
	PayInWindow();
	// The first visit delivers the waiting goods to a camp without room, and the second loads them
	// from the save.
	for (int visit = 0; visit < 2; visit++) {
		journey.Enter("Level_Home");
		journey.Run(0.1f);
		// On the second visit the orb comes from the save, still without a square of its own.
		EXPECT_THAT(ThingsOf("Daily_Chest_Plinth"), SizeIs(1));
		EXPECT_EQ(InCamp(EGG_OF_BONUS), 3);
		journey.LeaveForMap();
	}
}

TEST(Billing, KilledInTheMiddleNothingIsStored) {
	for (const char *id : {"mediumBONUS", "baby_dragons_3"}) {
		std::string before = Live([&] {
			DatabaseWrites::Watch();
			Journey journey(CAMP);
			Order(id);
			// Told before the result arrives, because the run ends inside HearOfPayment.
			Tell(Bought());
			// The game dies just before the write that would store the purchase. The line after
			// HearOfPayment is reached only when no write was tried.
			DatabaseWrites::BeforeNext(Kill);
			HearOfPayment();
			ADD_FAILURE() << "Nothing was written.";
		});
		Live([&] {
			Journey journey(CAMP);
			// The next start must find the state from before the payment, with no part of the pack
			// in it.
			EXPECT_EQ(Bought(), before);
			EXPECT_EQ(InCamp(EGG_OF_BONUS), 0);
		});
	}
}

// Throws on each tracked event while switched on, and stands in for the analytics service.
class BrokenAnalytics final : public LoadSteps {
public:
	void TrackEvent(const std::string &, const std::optional<AnalyticsParameters> &) override {
		if (isBroken)
			throw engine::Exception("The analytics are broken.");
	}
	bool isBroken = false;
};

TEST(Billing, WhatOnlyShowsOrTellsCannotStopAGrant) {
	std::string bought = Live([] {
		auto analytics = std::make_shared<BrokenAnalytics>();
		// The service has to be in place before the journey starts the game.
		ServiceLocator::Instance().LoadServices(ServiceBatch().Add<IAnalyticsService>(analytics));
		Journey journey(CAMP);
		Currencies::SetPremium(0);
		// The pass's dialog can't be filled.
		engine::DestroyNow(engine::Scenes::FindFirst<PopupManager>()->Object()->Find("Premium/PassCollect/Text"));
		for (const char *id : {"dailypass1", "mediumBONUS"}) {
			Order(id);
			// Broken just while the result is handled, so that placing the order isn't disturbed.
			analytics->isBroken = true;
			PayInWindow();
			analytics->isBroken = false;
			// The failures are reported and don't vanish, though they can't hold up the grant.
			EXPECT_THAT(journey.Reports(), Not(IsEmpty())) << id;
		}
		Tell(Bought());
	});
	Journey journey(CAMP);
	EXPECT_THAT(bought, StartsWith("2 purchases, 725 gems, pass 29"));
	EXPECT_EQ(Bought(), bought);
	EXPECT_EQ(InCamp(EGG_OF_BONUS), 3);
}

// Another program holds the database, and lets go of it before the player taps again.
TEST(Billing, NoPaymentBeginsWhileItsGoodsCannotBeStored) {
	// Both runs share the stored state, so the second place brings the count to two purchases. The
	// text kept is that of the last run.
	std::string bought;
	for (const char *place : {"Level_Home", "map"})
		bought = Live([&] {
			DatabaseWrites::Watch();
			Journey journey({.place = place, .tips = false});
			auto findPack = [] {
				OpenGemStore();
				ScrollToPack("small");
			};
			findPack();
			// Writes are refused after the store is open, so the refusal meets the tap on the pack
			// and nothing earlier.
			DatabaseWrites::Refuse(true);
			Tap("small/Buy");
			journey.Run(0.5f);
			TakePicture("payment-refused-" + std::string(place));
			EXPECT_THAT(TextOnScreen(), HasSubstr("can't be written"));
			// No order may go out, for a payment could then succeed whose goods would be lost at
			// the next start.
			EXPECT_THAT(OrderRequests(), IsEmpty());
			PressBack();
			journey.Run(0.5f);
			EXPECT_THAT(PopupManager::ModalDialogs, IsEmpty());
			DatabaseWrites::Refuse(false);
			// The store was closed with the dialog, so it has to be opened again before the second
			// attempt.
			findPack();
			Tap("small/Buy");
			PayInWindow();
			Tell(Bought());
		});
	Journey journey(CAMP);
	EXPECT_THAT(bought, StartsWith("2 purchases"));
	EXPECT_EQ(Bought(), bought);
}

TEST(Billing, OnAFullDiskTheGoodsStayAndTheNextSaveStoresThem) {
	std::string bought = Live([] {
		Journey journey({.place = "map", .tips = false});
		Order("mediumBONUS");
		// The result arrives while nothing can be written. The goods are granted in memory, and
		// the disk has room again afterwards.
		OnAFullDisk(HearOfPayment);
		journey.Run(1);
		EXPECT_THAT(journey.Reports(), Contains(HasSubstr("could not be stored")));
		// A single failed write is reported, but doesn't end the game.
		EXPECT_EQ(Game::GameState, GameStateID::WorldMap);
		// On the map this saves nothing but the map.
		engine::Engine::Pause(true);
		Tell(Bought());
	});
	Journey journey(CAMP);
	EXPECT_THAT(bought, StartsWith("1 purchases"));
	EXPECT_EQ(Bought(), bought);
	EXPECT_EQ(InCamp(EGG_OF_BONUS), 3);
}

TEST(Billing, ADiskThatStaysFullEndsTheGameButTheGoodsAreStoredOnceThereIsRoom) {
	std::string bought;
	// The first run goes on after the disk has room again, the second quits at once. Both ways
	// must store the purchase, so two are expected in the end. The eggs come from the first run
	// alone.
	for (bool quitsAtOnce : {false, true})
		bought = Live([&] {
			Journey journey(CAMP);
			Order("medium" + std::string(quitsAtOnce ? "" : "BONUS"));
			std::string paid;
			OnAFullDisk([&] {
				HearOfPayment();
				// Noted before the failing save, so the text shows what the player was granted and
				// not what was left after the error.
				paid = Bought();
				// A second write fails here, and while the disk stays full the game goes into its
				// error state.
				HwSaveLoad::AutoSaveLevel();
				journey.Run(4);
			});
			EXPECT_EQ(Game::GameState, GameStateID::Error);
			Tell(paid);
			quitsAtOnce ? engine::Engine::Quit() : journey.Run(4);
		});
	Journey journey(CAMP);
	EXPECT_THAT(bought, StartsWith("2 purchases"));
	EXPECT_EQ(Bought(), bought);
	EXPECT_EQ(InCamp(EGG_OF_BONUS), 3);
}

// ---- Sanctions ----

class Sanctions final : public IOFACIntegrationService {
public:
	void CheckIP(const std::string &, engine::Callback<const std::string &>, engine::Callback<>) override {}
	// Keeps the callbacks instead of answering, so that the test decides when the answer comes,
	// and whether it comes at all.
	void CheckStatusForClient(engine::Callback<const std::string &> success, engine::Callback<> error) override {
		answer = success;
		fail = error;
	}
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}

	engine::Callback<const std::string &> answer;
	engine::Callback<> fail;
};

TEST(Billing, TheSanctionsCheckAnswersOnceForEachOutcome) {
	Spy &spy = Spy::Hire();
	auto service = std::make_shared<Sanctions>();
	ServiceLocator::Instance().LoadServices(ServiceBatch().Add<IOFACIntegrationService>(service));
	Journey journey({.place = "map", .tips = false});
	// Collects the verdicts told to the caller, followed by the reported statuses. The 31 seconds
	// reach past the check's time limit, so a timeout that still struck after an answer would add
	// a second "no" to the text.
	auto outcomeOf = [&](const std::function<void()> &happens) {
		std::string outcome;
		spy.heard.clear();
		Billing::Instance->CheckOFAC([&](bool isAllowed) { outcome += isAllowed ? "yes" : "no"; });
		happens();
		journey.Run(31, 1);
		for (const auto &[name, report] : spy.heard)
			if (name == "ofac_iap_status")
				outcome += " " + report.data.at(0).second;
		return outcome;
	};
	EXPECT_EQ(outcomeOf([&] { service->answer("enabled"); }), "yes iap_ok");
	EXPECT_EQ(outcomeOf([&] { service->answer("blocked"); }), "no iap_banned");
	EXPECT_EQ(outcomeOf([&] { service->answer("error"); }), "no error");
	EXPECT_EQ(outcomeOf([&] { service->answer("maybe"); }), "no unknown_response");
	EXPECT_EQ(outcomeOf([&] { service->fail(); }), "no request_failed");
	// The answer comes after the limit. The caller has been told "no" and hears nothing more,
	// while the late status is still reported.
	EXPECT_EQ(outcomeOf([&] {
				  journey.Run(31, 0.25f);
				  service->answer("enabled");
			  }),
			  "no timed_out iap_ok");
}

} // namespace
