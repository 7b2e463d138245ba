/*
 * Plays the merchant's daily quest from the ship's arrival through giving flowers and being paid
 * to its renewal, and checks how time spans are written. The quest is chosen from table rows when
 * the camp is entered, and the tests bring their own rows through SetQuestRows. Given flowers fly
 * to the ship and count in the bar only once they arrive; a finished quest is paid in a rucksack
 * by CompleteQuest. Time matters only at an entry, so most tests leave the camp, move the clock
 * and come back. Draws are set just before the call that uses them, and some tests end the game
 * around a save.
 */
#include "DailyRewards.h"
#include "board/grid/Board.h"
#include "economy/shops/Component_Lumo_TimedShopMenu.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/graphics/Renderer.h"
#include "engine/log/CrashReporter.h"
#include "engine/random/RandomStream.h"
#include "engine/widgets/UISprite.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "foundation/text/LanguageManager.h"
#include "foundation/text/ScriptLocalization.h"
#include "liveops/event/HwEventDefinition.h"
#include "platform/local/LoopbackServer.h"
#include "save/records/SaveData_Retention.h"
#include "support/DatabaseWrites.h"
#include "support/Dragons.h"
#include "support/Shops.h"
#include "support/SmallKinds.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/hud/HudParts.h"
#include "ui/tips/TomeTip.h"

#include <set>

using namespace DailyRewards;
using engine::Ref;
using engine::TimeSpan;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

constexpr const char *SHIP = "Mirt_Ship", *RUCKSACK = "QuestGiver_Rucksack", *BONUS = "QuestGiver_Rucksack_Bonus";
// The camp's map has none of the first two, and the flower on dead land too.
constexpr const char *PAY = "Sun_Lantern_2", *EXTRA = "Sun_Lantern_3", *WANTED = "Dreamflower_2";
const std::string FIVE_FLOWERS =
	"flowers | 0,99 | 1 | Dreamflower_2 | 5 | Sun_Lantern_2 | 3 | 0.125 | Sun_Lantern_3 | 2";

void SetQuestRows(const std::string &rows) {
	static int s_tables = 0;
	// A new name for each call keeps the rows of an earlier call in the same life from being read
	// again.
	std::string name = "Quests" + std::to_string(s_tables++);
	AddSheet({name}, {},
			 "Quest ID | Level Range | Weight | Requested Item ID | Requested Amount Range | Reward 1 ID | "
			 "Reward 1 Amount | Bonus Chance | Bonus Reward ID | Bonus Reward Amount\n" +
				 rows);
	// The new manager takes over the save data of the old one, which is still in place while the
	// argument is worked out. The quest under way thus survives a change of the rows.
	Game::Instance->DailyQuestManager_ =
		std::make_shared<DailyQuestManager>(ExcelTextDatabase({name}), Quests().GetSaveDataObject());
}

// A row that differs from others only in when and how often it comes.
std::string Row(const std::string &id, const std::string &levels, int weight) {
	// The row ends its own line, so rows can be joined with a plain +. Its bonus chance is 0.
	return id + " | " + levels + " | " + std::to_string(weight) +
		   " | Dreamflower_2 | 1 | Sun_Lantern_2 | 1 | 0 | Sun_Lantern_3 | 1\n";
}

// An empty camp at which the ship has come to rest, with a quest for five flowers.
struct Harbour : EmptyCamp {
	// The rows have to be in place before the merchant comes, since he picks his quest on arrival.
	// The run afterwards covers the time that the ship takes to grow to its full size.
	Harbour() {
		SetQuestRows(FIVE_FLOWERS);
		BringMerchant(*this);
		Run(3.7f, 0.1f);
	}

	static void Grow(int flowers) {
		// Apart from each other, so that they never merge.
		for (int i = 0; i < flowers; i++)
			DrawnObject::CreateInFreeCell(WANTED, nullptr, false, false, true,
										  {9.0f + 2 * float(i % 3), 6.0f + 2 * float(i / 3), 0});
		Run(0.2f);
	}

	// A new quest has no widget on the screen until its dialog has been opened once, so tests that
	// use the Card run this first.
	static void LookAtQuest() {
		TapThe(SHIP);
		Tap("DailyQuest/Close");
		Run(0.4f);
	}

	// The time passes on the map, because a quest is renewed by an entry and not while the player
	// stays in the camp.
	void ComeBack(double secondsLater) {
		LeaveForMap();
		SkipTime(secondsLater);
		Enter(CAMP);
	}
};

// After a quest is paid the ship stays in the camp as a thing and is only not drawn, so a search
// with Living would not tell the difference.
bool IsShipSeen() {
	return DailyQuestManager::GetShip()->Renderer()->Enabled();
}

std::string QuestID() {
	return Quests().HasQuest() ? Quests().quest.activeQuestInfo->questId : "none";
}

// Sets the count as if everything had arrived; no flower is used and nothing is saved.
void FinishQuest() {
	Quests().quest.activeQuestInfo->collectedItemCount = Quests().GetRequestItemCount();
}

} // namespace

// ---- The ship ----

TEST(DailyQuest, TheShipComesWithTheSecondEntryAndItsMerchantWaitsHisTurn) {
	Spy &spy = Spy::Hire();
	EmptyCamp camp;
	// The first entry brings no ship, and the merchant's tab in the shop is locked along with it.
	EXPECT_FALSE(DailyQuestManager::GetShip() || Quests().IsEnabled() || Quests().HasQuest());
	OpenShop("Eggs");
	EXPECT_TRUE(IsShown("Tabs/Merchant/Locked"));
	CloseShop();

	camp.LeaveForMap();
	camp.Enter(CAMP);
	Game::TutorialOn = true;
	camp.Run(1.3f);
	Ref<DrawnObject> ship = DailyQuestManager::GetShip();
	ASSERT_TRUE(ship && Quests().HasQuest());
	// The ship is there with its quest before it is seen: it begins at a scale of 0, is partly
	// grown 0.7 seconds later and ends at 1.
	EXPECT_EQ(ship->Root()->LocalScale().x, 0);
	camp.Run(0.7f);
	EXPECT_NEAR(ship->Root()->LocalScale().x, 0.58f, 0.1f);
	TakePicture("quest-arrival");
	// Something else is put on the screen here, and the merchant's tip has to wait until PressBack
	// has closed it.
	TellStarsEarned();
	camp.Run(3);
	EXPECT_EQ(ship->Root()->LocalScale().x, 1);
	EXPECT_EQ(ship->Position2D(), engine::Vec2(5.6f, 5.9f));
	EXPECT_FALSE(TomeTip::AnyTutorialShowing());
	PressBack();
	ASSERT_TRUE(camp.Wait(TomeTip::AnyTutorialShowing, 2));
	camp.Run(1.5f);
	TakePicture("quest-tip");
	EXPECT_THAT(TextOnScreen(), HasSubstr(ScriptLocalization::Get("Tip/QuestGiver")));
	Merger::ReadPages();

	// The mark on the ship and the widget take turns: the mark stands until the quest is first
	// looked at, the widget from then on.
	EXPECT_TRUE(ship->Object()->Find("Mark")->IsActive());
	EXPECT_FALSE(IsShown(WIDGET));
	TakePicture("quest-new");
	TapThe(SHIP);
	TakePicture("quest-first-dialog");
	EXPECT_FALSE(TomeTip::AnyTutorialShowing());
	Game::TutorialOn = false;
	PressBack();
	camp.Run(0.4f);
	EXPECT_TRUE(IsShown(WIDGET));
	EXPECT_FALSE(ship->Object()->Find("Mark")->IsActive());
	OpenShop("Merchant");
	EXPECT_THAT(CardsShown(), SizeIs(4));
	EXPECT_THAT(spy.Values("daily_quest", "quest_id step"), ElementsAre(QuestID() + " visible", QuestID() + " click"));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(DailyQuest, TenRestartsLeaveOneShipOnePlinthAndTheSameQuest) {
	std::string first;
	// Life 0 brings the merchant and ten more follow, each of which loads what the one before
	// left.
	for (int life = 0; life <= 10; life++) {
		std::string quest = Live([&] {
			Journey journey({.place = CAMP, .tips = false});
			if (life == 0)
				BringMerchant(journey);
			// A second ship is forced into one life, and has to be gone again within the first
			// frames.
			if (life == 5)
				DrawnObject::Create(SHIP);
			journey.Run(0.2f);
			EXPECT_THAT(Living(SHIP), SizeIs(1));
			EXPECT_THAT(Living("Daily_Chest_Plinth"), SizeIs(1));
			EXPECT_EQ(DailyQuestManager::GetShip()->Position2D(), engine::Vec2(5.6f, 5.9f));
			EXPECT_THAT(journey.Reports(), IsEmpty());
			// The time of choosing is told along with the id, so a quest drawn anew is noticed
			// even if it is the same one.
			Tell(QuestID() + Quests().quest.lastRefreshTime.IsoText());
			engine::Engine::Quit();
		});
		first = life == 0 ? quest : first;
		EXPECT_EQ(quest, first);
	}
}

// ---- Giving ----

TEST(DailyQuest, WhatIsGivenArrivesOnceAndIsPaidWithARucksack) {
	Spy &spy = Spy::Hire();
	Harbour camp;
	camp.Grow(3);
	// The map has flowers of its own on dead land. They are in this count, but the pip below shows
	// only the three that can be given.
	ASSERT_GT(DrawnObject::GetObjectCountOfType(MatchObjectDefinition::TryGetDef(WANTED)), 3);
	TapThe(SHIP);
	TakePicture("quest-dialog");
	// The four texts are x5, 0/5, x3 and 12%, joined without spaces; the chance of 0.125 is shown
	// without its fraction.
	EXPECT_EQ(TextOf("Needs/Amount") + TextOf("Needs/Bar") + TextOf("Pays/Amount") + TextOf("Pays/Chance"),
			  "x50/5x312%");
	EXPECT_EQ(TextOf("Needs/Level"), "(Level 2)");
	EXPECT_EQ(TextOf("Notes/Time"), "Time left: 23 hr, 59 min");
	EXPECT_FALSE(IsShown("DailyQuest/Collect"));
	// Calling this on an unfinished quest must pay nothing.
	Quests().CompleteQuest();
	EXPECT_EQ(Owned(PAY), 0);
	camp.Run(0.4f);

	EXPECT_EQ(TextOf("Card/Give/Pip"), "3");
	TakePicture("quest-widget");
	Tap("Card/Give");
	// The tap has already sent the three flowers, so a second call must not send them again. They
	// count as given from the start, hence 5 - 3 = 2 remaining, while the bar waits for their
	// arrival.
	Quests().CollectAvailableItemsFromCamp();
	EXPECT_EQ(Quests().GetRemainingItemCount(), 2);
	camp.Run(0.6f);
	TakePicture("quest-flight");
	EXPECT_FALSE(IsShown("Card/Give"));
	EXPECT_EQ(TextOf("Card/Bar"), "0/5");
	camp.Run(0.5f);
	EXPECT_EQ(TextOf("Card/Bar"), "3/5");
	EXPECT_EQ(Shown("Card/Bar/Fill")->Get<engine::UISprite>()->Size().x, 120);
	EXPECT_THAT(Living(WANTED), IsEmpty());

	// Five more grow where only two are missing, so the pip says 2 and three flowers have to stay
	// in the camp.
	camp.Grow(5);
	EXPECT_EQ(TextOf("Card/Give/Pip"), "2");
	TakePicture("quest-widget-filled");
	TapThe(SHIP);
	Tap("DailyQuest/Give");
	camp.Run(1.3f);
	EXPECT_EQ(TextOf("Card/Bar"), "3/5");
	camp.Run(0.4f);
	EXPECT_TRUE(IsShown("Card/Done"));
	EXPECT_THAT(Living(WANTED), SizeIs(3));
	TakePicture("quest-widget-done");
	EXPECT_EQ(TextOf("Card/Bar"), "Done!");
	LanguageManager::SetCurrentLangaugeCode("zh-CN");
	camp.Run(Journey::FRAME);
	EXPECT_EQ(TextOf("Card/Bar"), "完成！");
	LanguageManager::SetCurrentLangaugeCode("en");

	TapThe(SHIP);
	TakePicture("quest-dialog-done");
	EXPECT_FALSE(IsShown("Notes/Time") || IsShown("DailyQuest/Unfinished") || IsShown("DailyQuest/Give"));
	Tap("DailyQuest/Collect");
	// The quest was paid by the tap, so this second call must not pay again. One help and one
	// rucksack show it.
	Quests().CompleteQuest();
	camp.Run(2);
	TakePicture("quest-paid");
	EXPECT_FALSE(IsShipSeen() || IsShown(WIDGET) || IsShown("DailyQuest"));
	EXPECT_EQ(Quests().GetNumOfHelp(), 1);
	ASSERT_THAT(Living(RUCKSACK), SizeIs(1));
	Moves::Tap(Living(RUCKSACK).at(0), 2);
	camp.Run(1);
	EXPECT_THAT(Living(PAY), SizeIs(3));
	EXPECT_THAT(Living(RUCKSACK), IsEmpty());

	// An hour later the day is not over and no new quest comes; with 24 hours more it is.
	camp.ComeBack(HOUR);
	EXPECT_FALSE(IsShipSeen());
	camp.ComeBack(24 * HOUR);
	camp.Run(1);
	EXPECT_TRUE(IsShipSeen());
	EXPECT_EQ(DailyQuestManager::GetShip()->Root()->LocalScale().x, 0) << "it arrives anew";
	EXPECT_FALSE(IsShown(WIDGET));
	// The three clicks are the three times that the dialog was opened. Tapping Give on the card is
	// not one.
	EXPECT_THAT(spy.Values("daily_quest", "step"), ElementsAre("visible", "click", "click", "click", "collect"));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(DailyQuest, NobodyTakesWhatIsUnderWayAndLeavingLosesNothing) {
	Harbour camp;
	camp.Grow(2);
	camp.LookAtQuest();
	Ref<DrawnObject> flower = Living(WANTED).at(0);
	Moves::Tap(flower);
	ASSERT_TRUE(flower->Selected());
	// The flower is selected as it is taken, so it has to let go of the player's hand. From then
	// on it can be neither selected, matched nor reserved by a dragon.
	Quests().CollectAvailableItemsFromCamp();
	EXPECT_FALSE(flower->Selected() || flower->IsInASelectableState() || flower->TryClaimForMatch(nullptr) ||
				 flower->TryReserveForGeneralUse(Hatch()));

	// One that is destroyed on the way is missing again.
	flower->DestroyDrawnObject();
	// Of two flowers one is destroyed and one is still flying, so 5 - 1 = 4 remain.
	camp.Run(0.9f);
	EXPECT_EQ(Quests().GetRemainingItemCount(), 4);
	// The square is asked for instead of the position, because the flower is in the air at this
	// moment.
	engine::Vec2 home = Living(WANTED).at(0)->m_metaCell.Center;
	// Leaving before the second is over calls the gift off: nothing is counted, and the flower is
	// back on its square.
	camp.ComeBack(0);
	EXPECT_EQ(Quests().GetCollectedItemCount(), 0);
	ASSERT_THAT(Living(WANTED), SizeIs(1));
	EXPECT_EQ(Living(WANTED).at(0)->Position2D(), home);

	// Without its ship it stays in the camp.
	Quests().CollectAvailableItemsFromCamp();
	camp.Run(0.3f);
	DailyQuestManager::GetShip()->DestroyDrawnObject();
	camp.Run(1);
	EXPECT_TRUE(Living(WANTED).at(0)->Idle());
	EXPECT_EQ(Living(WANTED).at(0)->Position2D(), home);
	EXPECT_EQ(Quests().GetRemainingItemCount(), 5);
	camp.ComeBack(0);
	camp.Run(0.1f);
	EXPECT_THAT(Living(SHIP), SizeIs(1));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(DailyQuest, WhatArrivesWhileTheCampIsLeftStaysThere) {
	Harbour camp;
	camp.Grow(1);
	camp.LookAtQuest();
	Quests().CollectAvailableItemsFromCamp();
	// The way takes a second.
	camp.Run(0.95f);
	// The flower arrives 0.05 seconds after the map is asked for, while the camp is still being
	// left. It must then be either counted or in the camp, and not both or neither.
	Game::Instance->Request_LoadWorldMap();
	camp.Run(0.2f);
	camp.Arrive();
	camp.Enter(CAMP);
	EXPECT_EQ(Quests().GetCollectedItemCount() + int(Living(WANTED).size()), 1);
}

TEST(DailyQuest, AFlowerCanBeGivenFromUnderADragon) {
	Harbour camp;
	camp.Grow(1);
	Ref<Monster> dragon = Hatch();
	Moves::Carry(dragon, Living(WANTED).at(0)->Position2D());
	// The flower is taken only once the dragon is at work on it, so that the dragon's hold on it
	// has to be broken.
	ASSERT_TRUE(camp.Wait([] { return !Living(WANTED).at(0)->m_harvesters.empty(); }));
	camp.Run(1);
	Quests().CollectAvailableItemsFromCamp();
	camp.Run(8, 0.1f);
	EXPECT_EQ(Quests().GetCollectedItemCount(), 1);
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

// The draw becomes a whole number from 0 to 99 first. A draw of 0.125 gives 12, which is below
// 12.5 and pays, while 13 does not. The extras add up over the rounds: 0, 2, 4 and still 4.
TEST(DailyQuest, TheBonusIsPaidForRollsBelowItsChance) {
	Harbour camp;
	const DailyQuestActiveInfo quest = *Quests().quest.activeQuestInfo;
	for (auto [roll, extras] : {std::pair{13, 0}, {12, 2}, {0, 4}, {99, 4}}) {
		// Paying uses up the quest, so each round starts again from the copy.
		Quests().quest.activeQuestInfo = quest;
		FinishQuest();
		engine::SecondRandom().SetNextDraws({(roll + 0.5) / 100});
		Quests().CompleteQuest();
		EXPECT_EQ(Owned(EXTRA), extras) << roll;
		EXPECT_THAT(Living(BONUS), SizeIs(extras / 2));
	}
}

class QuestAndKill : public testing::TestWithParam<std::string> {};

// The quest's end and its rucksack have to reach the database together. Otherwise an end of the
// game between them would cost the player the pay, or let him collect it twice.
TEST_P(QuestAndKill, LeaveTheRucksackOrTheQuestButNotBoth) {
	bool isKilledHalfway = GetParam() == "InTheWrite";
	Live([&] {
		DatabaseWrites::Watch();
		Harbour camp;
		if (GetParam() == "FullCamp")
			while (!Board::Instance()->BoardTooFullFor(MatchObjectDefinition::TryGetDef("Old_Pillar")))
				camp.Put("Old_Pillar");
		FinishQuest();
		// The finished quest is saved first, so the write counted below is that of the payment
		// alone.
		Game::Instance->SaveCurrentSceneAndPlayerData();
		if (isKilledHalfway)
			DatabaseWrites::BeforeNext(Kill);
		engine::SecondRandom().SetNextDraws({0});
		EXPECT_EQ(DatabaseWrites::During([] { Quests().CompleteQuest(); }), 1);
		EXPECT_EQ(Living(RUCKSACK).empty(), GetParam() == "FullCamp");
	});
	Journey journey({.place = CAMP, .tips = false});
	EXPECT_EQ(Quests().HasQuest(), isKilledHalfway);
	EXPECT_EQ(Owned(PAY), isKilledHalfway ? 0 : 3);
	// If the game ended before the write, the quest is still there and is paid now; otherwise this
	// must do nothing. Either way three are owned.
	Quests().CompleteQuest();
	EXPECT_EQ(Owned(PAY), 3);
	EXPECT_THAT(Owned("JeweledEggNormal"), testing::AnyOf(1, 2));
	// The draw was set to 0 only in the first life, so the bonus is certain only if that life's
	// payment was kept.
	if (!isKilledHalfway)
		EXPECT_EQ(Owned(EXTRA), 2);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(DailyQuest, QuestAndKill, testing::Values("AfterTheWrite", "InTheWrite", "FullCamp"),
						 [](const auto &info) { return info.param; });

// ---- The clock ----

TEST(DailyQuest, IsRenewedWithTheStockByAnEntryAfterADay) {
	Spy &spy = Spy::Hire();
	EmptyCamp camp;
	SetQuestRows(Row("a", "0,99", 1) + Row("b", "0,99", 1));
	BringMerchant(camp);
	const std::string first = QuestID();
	const engine::DateTime chosen = Quests().quest.lastRefreshTime;
	Component_Lumo_TimedShopMenu::SetStockSeen(true);
	// Sets the clock relative to the moment of choosing and runs only the quest's part of an
	// entry, without leaving the camp.
	auto enterAt = [&](TimeSpan later) {
		engine::Clock::SetUtcTicks((chosen + later).Ticks());
		Quests().OnEnterCamp(false);
		return QuestID();
	};
	// A clock set back by a year must neither renew the quest nor show more than a day; the time
	// left reads 0.
	EXPECT_EQ(enterAt(TimeSpan::FromDays(-365)), first);
	EXPECT_EQ(Quests().GetTimeRemainingFormatted(), "0 sec");
	OpenShop("Merchant");
	EXPECT_THAT(TextOf("UberShop/Countdown"), testing::Not(HasSubstr("-")));
	CloseShop();
	// Exactly 24 hours are not enough. The second that runs next takes the clock past them, and
	// even then the quest waits for an entry.
	EXPECT_EQ(enterAt(TimeSpan::FromHours(24)), first);
	camp.Run(1);
	EXPECT_EQ(QuestID(), first) << "nothing changes while the player stays";
	EXPECT_TRUE(Component_Lumo_TimedShopMenu::HasStockBeenSeen());

	BringMerchant(camp);
	// The quest that ran out is not drawn again while another row fits, so of two rows the other
	// one has to come.
	EXPECT_EQ(QuestID(), first == "a" ? "b" : "a");
	EXPECT_FALSE(Component_Lumo_TimedShopMenu::HasStockBeenSeen());
	EXPECT_THAT(spy.Values("daily_quest", "quest_id step"), ElementsAre(first + " visible", first + " time_out"));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(DailyQuest, OnceFulfilledItWaitsForItsPayWhileTheStockIsRenewed) {
	Spy &spy = Spy::Hire();
	Harbour camp;
	camp.LookAtQuest();
	// Four of five arrived do not protect a quest from its renewal; they are lost with it.
	Quests().quest.activeQuestInfo->collectedItemCount = 4;
	camp.ComeBack(25 * HOUR);
	EXPECT_EQ(Quests().GetCollectedItemCount(), 0) << "only four of five had arrived";

	camp.LookAtQuest();
	FinishQuest();
	// A finished quest stays for days until it is collected, but each late entry still moves the
	// refresh time and brings new stock.
	for (int day = 1; day <= 2; day++) {
		SCOPED_TRACE(day);
		const engine::DateTime before = Quests().quest.lastRefreshTime;
		Component_Lumo_TimedShopMenu::SetStockSeen(true);
		camp.ComeBack(25 * HOUR);
		EXPECT_GT(Quests().quest.lastRefreshTime, before);
		EXPECT_FALSE(Component_Lumo_TimedShopMenu::HasStockBeenSeen());
		EXPECT_TRUE(Quests().ShouldShowCompleteQuestButton());
	}
	Moves::LookAt(DailyQuestManager::GetShip()->Position2D());
	camp.Run(1);
	TakePicture("quest-widget-waits");
	Tap("Card/Collect");
	camp.Run(2);
	EXPECT_EQ(Owned(PAY), 3);
	EXPECT_FALSE(Quests().HasQuest());
	camp.ComeBack(25 * HOUR);
	EXPECT_TRUE(Quests().HasQuest() && !Quests().IsCompleted());
	EXPECT_THAT(spy.Values("daily_quest", "step"), ElementsAre("visible", "click", "time_out", "click", "collect"));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(DailyQuest, AVariantRenewsItAfterSixHours) {
	// This life only fetches the variant with its 6 hours; the quest is played in the next one.
	Live([] {
		LoopbackServer::SetOffers(
			"abtest", R"([{"name":"mirt","Variant":"quick","Settings":{"mirt_refresh_time":6},"Status":"PUBLISHED"}])");
		Journey journey;
		ArrivedReports();
		engine::Engine::Pause(true);
	});
	Harbour camp;
	const engine::DateTime chosen = Quests().quest.lastRefreshTime;
	camp.ComeBack(5.9 * HOUR);
	EXPECT_EQ(Quests().quest.lastRefreshTime, chosen);
	// Together with the 5.9 hours and the frames that ran between, this is just past 6 hours.
	camp.ComeBack(0.1 * HOUR);
	EXPECT_GT(Quests().quest.lastRefreshTime, chosen);
}

// ---- Choosing ----

TEST(DailyQuest, IsDrawnByWeightFromTheRowsThatFitTheLevelsWon) {
	// Each case gives the rows, the quest before, the draw and the id that has to come out of
	// them.
	struct Case {
		std::string rows, previous;
		double draw;
		std::string chosen;
	};
	// One level has been won.
	const Case cases[] = {
		{Row("a", "0,9", 1) + Row("b", "0,9", 3), "", 0.24, "a"},
		{Row("a", "0,9", 1) + Row("b", "0,9", 3), "", 0.25, "b"},
		{Row("a", "0,9", 1) + Row("b", "0,9", 3), "a", 0, "b"},
		{Row("a", "0,9", 1) + Row("b", "0,9", 3), "gone", 0, "a"},
		{Row("a", "0,1", 9) + Row("b", "1,2", 1) + Row("c", "2,9", 9), "b", 0.9, "b"},
		{Row("a", "5,9", 1) + Row("b", "5,9", 9), "", 0.9, "a"},
		{Row("a", "5,9", 1) + Row("b", "0,9", 0) + Row("c", "0,9", 0), "", 0.9, "b"},
		{"", "", 0, "none"},
	};
	Harbour camp;
	for (const Case &one : cases) {
		// The state is cleared before the rows change, as the new manager takes it over. It stays
		// enabled, or the entry would choose nothing.
		Quests().quest = {.isEnabled = true, .previousQuestId = one.previous};
		SetQuestRows(one.rows);
		Component_Lumo_TimedShopMenu::smartTimedShopIds.clear();
		engine::SecondRandom().SetNextDraws({one.draw});
		Quests().OnEnterCamp(false);
		camp.Run(0.1f);
		EXPECT_EQ(QuestID(), one.chosen) << one.rows;
		// The stock is filled at the same entry as the quest is chosen, whatever comes out of the
		// draw.
		EXPECT_THAT(Component_Lumo_TimedShopMenu::smartTimedShopIds, SizeIs(4));
	}
	EXPECT_THAT(camp.Reports(), IsEmpty());

	// The first row names no reward. It is dropped with a report, and the good row after it is
	// still read.
	SetQuestRows("poor | 0,9 | 1 | Dreamflower_2 | 1 | | 1 | 0 | Sun_Lantern_3 | 1\n" + Row("a", "0,9", 1));
	EXPECT_THAT(Quests().allData, SizeIs(1));
	EXPECT_THAT(camp.Reports(), ElementsAre(HasSubstr("poor lacks a loot table")));
}

TEST(DailyQuest, ASavedOneWhoseKindIsGoneKeepsQuietUntilItIsReplaced) {
	Harbour camp;
	camp.LookAtQuest();
	camp.LeaveForMap();
	// Both ids are changed on the map, as if a save named a quest and a kind that are no longer in
	// the tables.
	Quests().quest.activeQuestInfo->questId = Quests().quest.activeQuestInfo->requestedItemId = "Gone";
	camp.Enter(CAMP);
	camp.Run(1);
	EXPECT_THAT(camp.Reports(), IsEmpty());
	TapThe(SHIP);
	EXPECT_FALSE(IsShown("DailyQuest") || IsShown(WIDGET));
	// Entering says nothing, and the tap opens no dialog but leaves a single record of the error.
	EXPECT_EQ(
		std::ranges::count(engine::CrashReporter::Records(), "MirtItemException", &engine::CrashReporter::Record::name),
		1);
	camp.ComeBack(25 * HOUR);
	EXPECT_EQ(QuestID(), "flowers");
}

TEST(DailyQuest, TheGameAlwaysOffersThreeAndHasTenGreetings) {
	Journey journey;
	for (int won = 0; won < 200; won++)
		EXPECT_GE(std::ranges::count_if(Quests().allData, [&](auto row) { return row->levelRange.Contains(won); }), 3);
	std::set<std::string> greetings;
	// The set drops doubles, so ten entries mean ten different greetings. A text that still
	// contains Daily_Quest is a key without its translation.
	for (const std::string &key : DailyQuestManager::QUEST_TEXT_KEYS)
		greetings.insert(ScriptLocalization::Get("Script/" + key));
	EXPECT_THAT(greetings, testing::AllOf(SizeIs(10), testing::Each(testing::Not(HasSubstr("Daily_Quest")))));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(TimeSpans, ReadAsTheirTwoLargestParts) {
	Journey journey;
	// Only the plain form knows days: 27 hours and 20 minutes are 1 d, 3 hr there and 27h 20m in
	// the other. Fractions are cut off, so 45.9 gives 45, and negative spans read as zero, even
	// one far beyond any 64-bit number.
	const std::tuple<double, const char *, const char *> cases[] = {{27 * HOUR + 1200, "1 d, 3 hr", "27h 20m"},
																	{HOUR, "1 hr, 0 min", "1h 0m"},
																	{3599, "59 min, 59 sec", "59m 59s"},
																	{45.9, "45 sec", "45s"},
																	{-5, "0 sec", "0s"},
																	{-1e30, "0 sec", "0s"}};
	for (auto [seconds, plain, withUnits] : cases) {
		EXPECT_EQ(HwEventDefinition::FormatTimeSpan(TimeSpan::FromSeconds(seconds)), plain);
		EXPECT_EQ(HwEventDefinition::FormatTimeSpanWithUnits(TimeSpan::FromSeconds(seconds)), withUnits);
	}
}
