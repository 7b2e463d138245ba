// The starter's gold chest and its vault, the chests that fall from the sky, and the other bundles.

#include "Offers.h"

#include "analytics/IGameStatsService.h"
#include "app/Game.h"
#include "board/meters/Component_ProgressMeter.h"
#include "economy/Currencies.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "economy/bundles/BuiltInBundles.h"
#include "economy/bundles/IBundleService.h"
#include "economy/bundles/ModalTimedBundleDefinition.h"
#include "economy/bundles/Modal_TimedBundle.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/Slider.h"
#include "foundation/QDConsts.h"
#include "framework/Context.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "framework/timer/ITimerService.h"
#include "platform/local/LocalPlugins.h"
#include "save/HwSaveLoad.h"
#include "support/DatabaseWrites.h"
#include "support/Dragons.h"
#include "support/Shops.h"
#include "support/services/Payments.h"
#include "support/services/Spy.h"
#include "ui/dialogs/PopupManager.h"

#include <gmock/gmock.h>

using engine::Ref;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

namespace {

// One id answers in several places: the bundle service finds the bundle by it, the timer service
// its countdown and the database its status. The count of purchases lies beside it, under the id
// with "_purchasecount" added.
constexpr const char *STARTER = "starter_pack_bundle";
constexpr const char *BABIES = "baby_dragons_3";
// Compared with InOrbs() as a whole, so both the order and the repeated kinds matter.
const std::vector<std::string> IN_THE_VAULT = {"Dragon_Crimson_Nest", "Dragon_Crimson_Nest", "GoldStorage_5",
											   "Dragon_Pegasus_Nest", "Dragon_Pegasus_Nest", "Dragon_Pegasus_Nest"};

IBundleService &Bundles() {
	return *HwServices::GetBundleService();
}

// Empty when no countdown is running under that id, so a test may use it as a yes or no.
// Dereference it only where the countdown must exist.
std::shared_ptr<TimerData> TimerOf(const std::string &id) {
	return HwServices::GetTimerService()->GetTimer(id);
}

// Reads the stored number and not an answer of the bundle service, so after a restart it tells
// what was really saved.
BundleStatus StatusOf(const std::string &id) {
	return BundleStatus(HwServices::GetDB()->GetInt(id));
}

// The value goes in with the type of the argument: pass true or false for a switch and an int for
// a state.
template <class T>
void SetVariant(const char *key, T value) {
	Context::GetInstance().PutData(QDConsts::SETTINGS__CONTEXT_KEY, key, value, true);
}

void SetChestState(int state) {
	SetVariant(QDConsts::AB_TEST_KEY__PREMIUM_TIMED_BUNDLE_CHESTS_STATE, state);
}

// The run gives a chest time to come down before the caller counts.
void ReportStars(int stars) {
	HwServices::GetGameStatsService()->Update(CAMP_STARS_STAT, stars);
	Journey::Run(1.5f);
}

// Throws because it has no object to return when there are none or several; the message then reads
// like "0 times Gold_Vault_1".
Ref<DrawnObject> TheOnly(const std::string &kind) {
	std::vector<Ref<DrawnObject>> things = ThingsOf(kind);
	if (things.size() != 1)
		throw std::runtime_error(std::to_string(things.size()) + " times " + kind);
	return things[0];
}

void Open(const std::string &kind) {
	TapThing(TheOnly(kind));
	Journey::Run(1.5f);
}

// Shows the dialog of a bundle without tapping a chest, which also serves bundles that have none.
void Offer(const std::string &id) {
	PopupManager::Show(std::make_shared<ModalTimedBundleDefinition>(Bundles().GetBundle(id)), PopupAdditionMode::STACK);
	Journey::Run(0.5f);
}

// As two presses of the button in one frame do.
void PressBuyTwice() {
	// The dialog is looked up once, before the first press, so the second press reaches the same
	// object even if the first has begun to close it. A dialog must be open.
	Ref<Modal_TimedBundle> dialog = engine::Scenes::FindFirst<Modal_TimedBundle>();
	dialog->OnPurchase();
	dialog->OnPurchase();
}

// Turns each report named "offers" into its three values in the order asked for, such as
// "starter_pack visible starter_pack", and keeps the order in which they were heard.
std::vector<std::string> OfferSteps(const Spy &spy) {
	std::vector<std::string> steps;
	for (const auto &[name, report] : spy.heard)
		if (name == "offers")
			steps.push_back(report.Values("offer_type step chest_id"));
	return steps;
}

// ---- The starter pack ----

void OpenTheGoldChest() {
	// Needs a Journey in the camp. Afterwards the vault stands on the board and the countdown of
	// the starter pack has begun.
	Journey::Run(0.2f);
	Open("Starter_Gold_Chest");
}

// Follows one pack through five runs of the game: the chest is opened, the vault is paid for, its
// opening is cut short, it is opened again, and the contents are counted. Each run has only what
// the earlier ones saved.
TEST(StarterPack, IsOfferedPaidAndOpenedOnce) {
	Live([] {
		Journey journey({.place = "Level_Home", .tips = false});
		OpenTheGoldChest();
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});
	Live([] {
		Journey journey({.place = "Level_Home", .tips = false, .later = 290});
		journey.Run(1);
		EXPECT_THAT(ThingsOf("Starter_Gold_Chest"), IsEmpty());
		for (const char *gift : {"Magic_Coin_4_Root", "Dragon_Pegasus_0", "Dragon_Grass_Chest"})
			EXPECT_THAT(ThingsOf(gift), SizeIs(1)) << gift;
		Ref<DrawnObject> vault = TheOnly("Gold_Vault_1");
		EXPECT_TRUE(vault->m_lock);
		EXPECT_FALSE(vault->IsInASellableState(false));
		EXPECT_EQ(StatusOf(STARTER), BundleStatus::ACTIVE);
		// The numbers fit a countdown of 600 seconds: 1.5 went by after the tap, 290 between the
		// runs and 1 here, which leaves about 307, or 0.51 of the bar.
		EXPECT_NEAR(vault->GetProgressBar()->ProgressBarSlider->Value(), 0.5, 0.02);
		TakePicture("vault");

		Open("Gold_Vault_1");
		TakePicture("vault-dialog");
		// Equal kinds share a card. The six things of IN_THE_VAULT therefore fill three cards, and
		// the gems come on the fourth.
		EXPECT_EQ(TextOf("First/Card3/Name"), "Pegasus Nest x3");
		EXPECT_EQ(TextOf("First/Card4/Amount"), "250");
		// This pack is sold for money, so the button bears a price and no currency icon. Chests
		// sold for gems show a bare number instead.
		EXPECT_THAT(TextOf("Generic/Buy"), HasSubstr("￥"));
		EXPECT_FALSE(IsShown("Generic/Buy/Currency"));
		// Has to be set before the tap that starts the payment.
		LocalPlugins::SetPayResult("0");
		Tap("Generic/Buy");
		EXPECT_TRUE(journey.Wait([&] { return !vault->m_lock; }));
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});
	// A kill in the middle of its opening leaves the vault closed.
	int gems = std::stoi(Live([] {
		DatabaseWrites::Watch();
		Journey journey({.place = "Level_Home", .tips = false});
		journey.Run(1);
		// Told before the kill, since nothing after it is carried out. The last run measures the
		// 250 gems against this number.
		Tell(std::to_string(Currencies::Premium()));
		// The kill comes just before the first write that the tap causes, so nothing of the
		// opening may have been saved. The failure below is reached only if the tap writes
		// nothing.
		DatabaseWrites::BeforeNext(Kill);
		TheOnly("Gold_Vault_1")->ConfirmedTap();
		ADD_FAILURE() << "Nothing was written.";
	}));
	Live([] {
		DatabaseWrites::Watch();
		// An hour is far more than the countdown, but a vault that has been paid for no longer has
		// one: it stays unlocked and shows no bar.
		Journey journey({.place = "Level_Home", .tips = false, .later = 3600});
		journey.Run(1);
		Ref<DrawnObject> vault = TheOnly("Gold_Vault_1");
		EXPECT_FALSE(vault->m_lock);
		EXPECT_FALSE(vault->HasProgressMeter());
		// One write for two taps means that the opening is saved as a whole, so a kill finds it
		// either done or not begun, and that the second tap adds nothing.
		EXPECT_EQ(DatabaseWrites::During([&] {
					  vault->ConfirmedTap();
					  vault->ConfirmedTap();
				  }),
				  1);
	});
	Journey journey({.place = "Level_Home", .tips = false});
	journey.Run(1);
	EXPECT_THAT(ThingsOf("Gold_Vault_1"), IsEmpty());
	EXPECT_EQ(InOrbs(), IN_THE_VAULT);
	// Exactly one award, in spite of the opening that was killed and the double tap after it.
	EXPECT_EQ(Currencies::Premium(), gems + 250);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(StarterPack, TurnsToBonesWhenItsTimeRunsOutUnpaid) {
	// Hired before the journey starts, so that the "visible" step is heard as well.
	Spy &spy = Spy::Hire();
	Journey journey({.place = "Level_Home", .tips = false});
	OpenTheGoldChest();
	int gems = Currencies::Premium();
	// The skip lies inside a pause, as if the player had left the game for a while. About 1.5 +
	// 595 seconds are then gone, and the last few run out during the 8 seconds of play.
	engine::Engine::Pause(true);
	journey.SkipTime(595);
	engine::Engine::Pause(false);
	journey.Run(8);
	EXPECT_EQ(StatusOf(STARTER), BundleStatus::EXPIRED);
	// The countdown is removed when it ends; the status is what remains to tell that the offer is
	// over.
	EXPECT_FALSE(TimerOf(STARTER));
	TakePicture("vault-expired");

	Open("Gold_Vault_1");
	// Six things come out, as many as in the paid vault, but none of its treasures and no gems.
	EXPECT_THAT(InOrbs(), ElementsAre("Bones 1", "Bones 1", "Bones 1", "Bones 1", "NullSkull1", "NullSkull2"));
	EXPECT_EQ(Currencies::Premium(), gems);
	EXPECT_THAT(OfferSteps(spy), ElementsAre("starter_pack visible starter_pack", "starter_pack expired starter_pack"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// The parameter says whether the game is open as the time runs out.
class VaultWhoseTimeIsOver : public testing::TestWithParam<bool> {};

// The bar must read exactly 0 after a restart, whether the countdown ended during play or between
// two runs.
TEST_P(VaultWhoseTimeIsOver, StandsUnderAnEmptyBarFromThenOn) {
	// Looks the vault up anew at each call, because the second run has another object for it.
	auto bar = [] { return TheOnly("Gold_Vault_1")->GetProgressBar()->ProgressBarSlider->Value(); };
	Live([&] {
		Journey journey({.place = "Level_Home", .tips = false});
		OpenTheGoldChest();
		// Shows that the bar starts nearly full, so that the 0 further down is a change and not
		// its usual state.
		EXPECT_GT(bar(), 0.9f);
		if (GetParam()) {
			engine::Engine::Pause(true);
			journey.SkipTime(595);
			engine::Engine::Pause(false);
			journey.Run(8);
			EXPECT_EQ(bar(), 0);
		}
		// Without the parameter the countdown is still running here, and its end falls into the
		// 3600 seconds before the next run.
		engine::Engine::Quit();
	});
	Journey journey({.place = "Level_Home", .tips = false, .later = 3600});
	journey.Run(1);
	EXPECT_EQ(bar(), 0);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(StarterPack, VaultWhoseTimeIsOver, testing::Bool(),
						 [](const auto &info) { return info.param ? "UnderThePlayersEyes" : "WhileTheyWereAway"; });

// The countdown ends while the payment is still under way. The vault must then neither turn to
// bones nor vanish, and must give its full contents once the payment has arrived.
TEST(StarterPack, KeepsWhileItIsBeingPaid) {
	Journey journey({.place = "Level_Home", .tips = false});
	OpenTheGoldChest();
	Open("Gold_Vault_1");
	LocalPlugins::SetPayResult("0");
	PressBuyTwice();
	journey.SkipTime(601);
	Ref<DrawnObject> vault = TheOnly("Gold_Vault_1");
	// This tap comes after the time is up but before the payment is known. Were the vault treated
	// as expired here, it would open on bones.
	vault->ConfirmedTap();
	ASSERT_TRUE(journey.Wait([] { return ShopSaveManager::DidPurchaseStarterPack; }));
	// The reference turns false when its object is destroyed, so this tells that the early tap did
	// not use the vault up.
	ASSERT_TRUE(vault);
	vault->ConfirmedTap();
	journey.Run(1);
	// Two presses and two taps still give one set of contents.
	EXPECT_EQ(InOrbs(), IN_THE_VAULT);
}

TEST(StarterPack, OpensOnAFullBoardAndSurvivesAKillInThatFrame) {
	Live([] {
		Journey journey({.place = "Level_Home", .tips = false});
		FillTheBoard();
		// No frame runs after this tap, so the next run shows what the tap alone has put on
		// record.
		TheOnly("Starter_Gold_Chest")->ConfirmedTap();
	});
	Journey journey({.place = "Level_Home", .tips = false});
	journey.Run(1);
	EXPECT_THAT(ThingsOf("Starter_Gold_Chest"), IsEmpty());
	std::vector<std::string> inOrbs = InOrbs();
	// A gift may lie on the board or in an orb, depending on the room there. The sum of both must
	// be 1: 0 would be a lost gift and 2 a doubled one.
	for (const BundleItem &gift : Bundles().GetBundle("starter_pack_goldchest_bundle")->BundleItems)
		EXPECT_EQ(ThingsOf(gift.BundleItemID).size() + size_t(std::ranges::count(inOrbs, gift.BundleItemID)), 1u)
			<< gift.BundleItemID;
	EXPECT_EQ(TimerOf(STARTER)->Status, EnumTimerStatus::STARTED);
}

// ---- Chests that fall from the sky ----

TEST(TimedChests, FallOnlyAtTheirNumberOfStarsAndWhenTheyAreSwitchedOn) {
	EmptyCamp camp;
	// Returns how many of these chests stand on the board in all, not how many have just come.
	// That is why a second fall gives 2.
	auto chestsAfter = [](int stars) {
		ReportStars(stars);
		return ThingsOf("TimedBundleChest_1").size();
	};
	EXPECT_EQ(chestsAfter(10), 0u);
	SetChestState(1);
	// The number of stars must match exactly: one less or one more than 10 brings nothing.
	EXPECT_EQ(chestsAfter(9) + chestsAfter(11), 0u);
	// That switch asks for chests that cost money, and there are none.
	SetVariant(QDConsts::AB_TEST_KEY__TIMED_BUNDLES_ENABLED, true);
	EXPECT_EQ(chestsAfter(10), 0u);
	SetVariant(QDConsts::AB_TEST_KEY__TIMED_BUNDLES_ENABLED, false);
	EXPECT_EQ(chestsAfter(10), 1u);
	EXPECT_EQ(StatusOf("timedbundlechest_1"), BundleStatus::ACTIVE);

	camp.SkipTime(200);
	EXPECT_EQ(chestsAfter(10), 2u);
	// A second chest does not restart the countdown. With 1200 seconds at the first fall, 1.5 +
	// 200 + 1.5 have gone by, which leaves 997.
	EXPECT_NEAR(TimerOf("timedbundlechest_1")->RemainingTime, 997, 2);
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(TimedChests, AreBoughtForGemsOnce) {
	Live([] {
		DatabaseWrites::Watch();
		Spy &spy = Spy::Hire();
		EmptyCamp camp;
		SetChestState(2);
		// One gem short of the price of 350.
		Currencies::SetPremium(349);
		ReportStars(25);
		EXPECT_EQ(TimerOf("timedbundlechest_2")->Duration, 3600);
		Open("TimedBundleChest_2");
		TakePicture("timed-chest-dialog");
		EXPECT_EQ(TextOf("Generic/Buy"), "350");
		EXPECT_EQ(TextOf("First/Card2/Name"), "Green Nest x6");
		// Two runs of 1.5 seconds have passed since the fall, so about 59m 57s are left. The last
		// digit is left open.
		EXPECT_THAT(TextOf("Generic/Time"), testing::StartsWith("59m 5"));

		// A refusal comes over the offer, which returns afterwards.
		for (bool purchasesAreOff : {true, false}) {
			// The first round is refused because purchases are off, the second because a gem is
			// missing. The second also leads to the gem store, and it leaves purchases switched on
			// for what follows.
			Game::NoPurchaseModeOn = purchasesAreOff;
			Tap("Generic/Buy");
			camp.Run(0.5f);
			EXPECT_FALSE(IsShown("Generic"));
			PressBack();
			camp.Run(1);
		}
		// The key closes the store, and not the offer below it too.
		ASSERT_TRUE(camp.Wait([] { return IsShown("GemStore"); }));
		PressBack();
		camp.Run(0.5f);
		EXPECT_FALSE(IsShown("GemStore"));
		EXPECT_TRUE(IsShown("Generic"));
		EXPECT_EQ(Currencies::Premium(), 349);

		Currencies::SetPremium(800);
		// Price and unlocking go into a single write, and the second press makes no other. From
		// 800 gems, 350 are taken once, which leaves the 450 that the next run finds.
		EXPECT_EQ(DatabaseWrites::During(PressBuyTwice), 1);
		EXPECT_FALSE(TheOnly("TimedBundleChest_2")->m_lock);
		// The list has to match as a whole, so a further click or failure from the other presses
		// would show up here.
		EXPECT_THAT(OfferSteps(spy), ElementsAre(HasSubstr("visible"), HasSubstr("click"), HasSubstr("purchase_fail"),
												 "timed_bundle purchase_success timedbundlechest_2"));
		EXPECT_THAT(camp.Reports(), IsEmpty());
	});
	// Its countdown has run out meanwhile.
	Journey journey({.place = "Level_Home", .tips = false, .later = 7200});
	journey.Run(1);
	EXPECT_EQ(Currencies::Premium(), 450);
	EXPECT_EQ(StatusOf("timedbundlechest_2"), BundleStatus::PURCHASED);
	// With the purse full, coins from the chest have nowhere to go but into orbs.
	Currencies::Fill(CurrencyID::Emblems);
	Bundles().GetBundle("timedbundlechest_2")->AddBundleItem({"", BundleItemType::COIN, 500});
	// Has to be worked out before the chest is opened, while the purse is in the state that the
	// opening will meet.
	int64_t coins = Currencies::CountOverflowInCamp(CurrencyID::Emblems, 500);
	Open("TimedBundleChest_2");
	// Guards the next check: with no overflow it would say nothing about coins. The other 9 things
	// include the six nests.
	EXPECT_GT(coins, 0);
	EXPECT_THAT(InOrbs(), SizeIs(size_t(9 + coins))) << "no coin that was paid for is lost";
	EXPECT_THAT(InOrbs(), Contains("Dragon_Green_Nest").Times(6));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(TimedChests, AreNeitherPaidNorUnlockedAfterAKillInTheMiddle) {
	Live([] {
		DatabaseWrites::Watch();
		EmptyCamp camp;
		SetChestState(1);
		Currencies::SetPremium(100);
		ReportStars(10);
		// Saves the fallen chest first. The kill below strikes before the next write, and without
		// this save the next run might have no chest to look at.
		HwSaveLoad::AutoSaveLevel();
		Open("TimedBundleChest_1");
		// Armed only after the dialog is open, so that the write it strikes belongs to the
		// purchase.
		DatabaseWrites::BeforeNext(Kill);
		PressBuyTwice();
		ADD_FAILURE() << "Nothing was written.";
	});
	Journey journey({.place = "Level_Home", .tips = false});
	journey.Run(1);
	EXPECT_EQ(Currencies::Premium(), 100);
	EXPECT_TRUE(TheOnly("TimedBundleChest_1")->m_lock);
	EXPECT_EQ(StatusOf("timedbundlechest_1"), BundleStatus::ACTIVE);
}

TEST(TimedChests, StayClosedWhenTheirBundleIsUnknown) {
	EmptyCamp camp;
	ShopSaveManager::PurchasedTimedBundleChests.push_back("unheard_of");
	Ref<DrawnObject> chest = PutAtRest("TimedBundleChest_1");
	// The id of a chest's bundle is its PrefabName in small letters, so this chest now asks for
	// "unheard_of", which the list above counts as bought.
	chest->Definition->PrefabName = "Unheard_Of";
	TapThing(chest);
	camp.Run(2);
	// The chest must stay, since it counts as paid for and there is nothing to give in its place.
	// One report names the id.
	EXPECT_TRUE(chest);
	EXPECT_THAT(camp.Reports(), ElementsAre(HasSubstr("unheard_of")));
}

// ---- Bundles without a chest ----

TEST(BabyDragons, ComeInAHamperOrOnAFullBoardInAnOrb) {
	EmptyCamp camp;
	LocalPlugins::SetPayResult("0");
	Bundles().StartBundleTimer(BABIES, false);
	Offer(BABIES);
	TakePicture("baby-dragons");
	// This bundle has a dialog layout of its own, so its texts are found under "Custom".
	EXPECT_FALSE(IsShown("Generic"));
	EXPECT_THAT(TextOf("Custom/Time"), testing::StartsWith("Time left: 71h 59m"));
	EXPECT_EQ(TextOf("Second/Card5/Name"), "Jungle Nest");
	// The button must follow the price of the pack while the dialog is open. The price is put back
	// before the purchase.
	PackOf(BABIES)->SetCost(1);
	camp.Run(0.1f);
	EXPECT_EQ(TextOf("Custom/Buy"), "￥1");
	PackOf(BABIES)->SetCost(68);
	Tap("Custom/Buy");
	ASSERT_TRUE(camp.Wait([] { return !ThingsOf("Chest_Baby_Dragons").empty(); }));
	camp.Run(3);
	// The scroll lock holds the camera, so the hamper comes to the middle of the screen.
	EXPECT_NEAR(OnScreen(TheOnly("Chest_Baby_Dragons")->Object()).x, 640, 100);
	TheOnly("Chest_Baby_Dragons")->ConfirmedTap();
	camp.Run(3);
	TakePicture("baby-dragons-out");
	std::vector<std::string> kinds =
		Modal_TimedBundle::GetItemsAndQuantityFromBundleData(Bundles().GetBundle(BABIES)).Keys();
	// Keys() names each kind once, so these are ten different kinds, and one of each is looked for
	// below.
	ASSERT_THAT(kinds, SizeIs(10));
	std::vector<std::string> inOrbs = InOrbs();
	for (const std::string &kind : kinds)
		EXPECT_EQ(ThingsOf(kind).size() + size_t(std::ranges::count(inOrbs, kind)), 1u) << kind;

	// Emptied first and then filled, so that nothing from the first hamper is left to be counted
	// and the second award finds no room.
	ClearBoard();
	FillTheBoard();
	// With four purchases counted the bundle can still be bought. With five, the award is also
	// expected to leave no countdown behind.
	HwServices::GetDB()->SetInt("baby_dragons_3_purchasecount", 4);
	EXPECT_TRUE(Bundles().IsBundlePurchasable(Bundles().GetBundle(BABIES)));
	HwServices::GetDB()->SetInt("baby_dragons_3_purchasecount", 5);
	Modal_TimedBundle::AwardPremiumBundleContents(Bundles().GetBundle(BABIES));
	camp.Run(2);
	TakePicture("baby-dragons-orb");
	EXPECT_THAT(InOrbs(), testing::IsSupersetOf(kinds));
	EXPECT_FALSE(TimerOf(BABIES));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(BabyDragons, ThatArePaidForOnTheMapAreCountedThere) {
	Journey journey({.place = "map", .tips = false});
	EXPECT_FALSE(IsShown("LootChest"));
	Modal_TimedBundle::AwardPremiumBundleContents(Bundles().GetBundle(BABIES));
	// There is no board to put things on here, so the ten kinds are counted on the badge, which
	// was hidden while nothing was waiting.
	EXPECT_EQ(TextOf("LootChest"), "10");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Bundles, ForGemsWhosePackIsNoChestWaitForTheCamp) {
	Live([] {
		Journey journey({.tips = false});
		// Replaces the whole Config: the members not named here fall back to their defaults. The
		// change lives in memory and is not made again in the next run.
		Bundles().GetBundle(BABIES)->Config = {.PurchaseType = BundlePurchaseType::GEM, .GemCost = 130};
		Currencies::SetPremium(30);
		Offer(BABIES);
		PressBuyTwice();
		EXPECT_EQ(StatusOf(BABIES), BundleStatus::PURCHASED);
	});
	Journey journey({.place = "Level_Home", .tips = false});
	journey.Run(5);
	EXPECT_EQ(Currencies::Premium(), 0);
	// The status must outlast the restart, or the camp could not know that contents are still
	// owed.
	EXPECT_EQ(StatusOf(BABIES), BundleStatus::PURCHASED);
	std::vector<std::string> inOrbs = InOrbs();
	for (const BundleItem &item : Bundles().GetBundle(BABIES)->BundleItems)
		EXPECT_EQ(ThingsOf(item.BundleItemID).size() + size_t(std::ranges::count(inOrbs, item.BundleItemID)), 1u)
			<< item.BundleItemID;
}

TEST(Bundles, ThatCanNotBeSoldChargeNothing) {
	EmptyCamp camp;
	Currencies::SetPremium(500);
	Offer("no such bundle");
	EXPECT_FALSE(IsShown("Generic"));
	EXPECT_EQ(Bundles().GetBundleStatus("no such bundle"), BundleStatus::EXPIRED);
	// The id is found in spite of its capitals, while an unknown one counts as expired.
	EXPECT_EQ(Bundles().GetBundleStatus("TimedBundleChest_3"), BundleStatus::ACTIVE);

	// The catalogue has no pack for this one.
	Offer("remotetimedbundle_test");
	Tap("Generic/Buy");
	EXPECT_EQ(Currencies::Premium(), 500);
	SetChestState(-3);
	// The state enters into the price of these chests, and one this low gives a price of exactly
	// 0.
	EXPECT_EQ(Modal_TimedBundle::GetPremiumCostForTimedBundle(Bundles().GetBundle("timedbundlechest_1")), 0);
}

// Hours are not gathered into days: 86400 + 307 seconds are 24h 5m 7s. Leading zero units are left
// out, except that a time under a minute keeps "0m", and zero or less gives "0s".
TEST(Bundles, TellTheirTimeInUnits) {
	Journey journey;
	for (auto [seconds, text] : {std::pair(86400 + 307, "24h 5m 7s"),
								 {3600, "1h 0m 0s"},
								 {3599, "59m 59s"},
								 {42, "0m 42s"},
								 {0, "0s"},
								 {-5, "0s"}})
		EXPECT_EQ(Modal_TimedBundle::FormatTimeSpanWithUnits(engine::TimeSpan::FromSeconds(seconds)), text);
}

// ---- What is in them ----

TEST(Bundles, HoldOnlyKindsThatWork) {
	// Takes each kind that a built-in bundle can give, and each chest that falls from the sky, and
	// tries it out on the lawn.
	Lawn lawn;
	std::set<std::string> kinds;
	for (const BundleData &bundle : BuiltInBundles()) {
		if (bundle.EnableConfig.EnableAction == BundleEnableAction::FALL_FROM_SKY)
			kinds.insert(bundle.Config.InGameItemID);
		for (const BundleItem &item : bundle.BundleItems)
			kinds.insert(item.BundleItemID);
	}
	// The set holds each name once however many bundles share it. A new kind in the catalogue
	// changes this number.
	EXPECT_THAT(kinds, SizeIs(51 + 9));
	for (const std::string &name : kinds) {
		SCOPED_TRACE(name);
		engine::Def<MatchObjectDefinition> kind = MatchObjectDefinition::TryGetDef(name);
		ASSERT_TRUE(kind);
		EXPECT_THAT(kind->Name(), Not(IsEmpty()));
		// The name up to and including its last underscore: "Dragon_Green_Nest" gives
		// "Dragon_Green_", and adding "0" names what the nest should hatch.
		std::string breed = name.substr(0, name.rfind('_') + 1);
		Ref<DrawnObject> thing = kind->IsAMonsterDef() ? DrawnObject::Create(name) : PutAtRest(name);
		if (name.ends_with("_Nest")) {
			thing->ConfirmedTap();
			lawn.Run(1);
			EXPECT_THAT(ThingsOf(name.starts_with("Mystery") ? "Mystery_Egg" : breed + "0"), SizeIs(1));
		}
		lawn.Run(0.1f);
		ClearBoard();
		if (name.starts_with("Dragon_") && (name.ends_with("_Nest") || name.ends_with("_0"))) {
			// Counted beforehand because ClearBoard may leave some of them; the merge must add
			// exactly one.
			size_t before = ThingsOf(breed + "1_Root").size();
			MergeThree(breed + "0", 2, 3);
			// The result is not checked: a dialog may come or not, and the wait ends after 4
			// seconds at the latest.
			lawn.Wait([] { return !PopupManager::ModalDialogs.empty(); }, 4);
			EXPECT_THAT(ThingsOf(breed + "1_Root"), SizeIs(before + 1));
		}
		// Takes away everything that is left, so that the next kind is not counted together with
		// this one.
		for (Ref<DrawnObject> left : DrawnObject::GetAllDrawnObjects())
			left->DestroyDrawnObject();
		EXPECT_THAT(lawn.Reports(), IsEmpty());
	}
}

} // namespace
