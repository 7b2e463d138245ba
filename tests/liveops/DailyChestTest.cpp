/*
 * Plays the camp's daily chest through its plinth: a tap on it pays the next of seven chests,
 * after which it shows the time left until 23 hours have passed. The tests move the clock relative
 * to the manager's own record of the last chest, then compare the plinth's label, its visible
 * parts and the chests owned. Several of them fill the camp or end the game around a save and load
 * it again, since a chest must be neither lost nor paid twice. Living finds what stands in the
 * camp, while Owned also counts what found no square.
 */
#include "DailyRewards.h"
#include "board/grid/Board.h"
#include "board/meters/Component_ProgressMeter.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Widget.h"
#include "foundation/text/LanguageManager.h"
#include "liveops/chests/DailyChestDefinition.h"
#include "liveops/chests/HwDailyChestsManager.h"
#include "save/HwSaveLoad.h"
#include "support/DatabaseWrites.h"
#include "support/Dragons.h"

using namespace DailyRewards;
using engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
namespace Chests = HwDailyChestsManager;

namespace {

constexpr const char *PLINTH = "Daily_Chest_Plinth";
const Departure IN_CAMP{.place = CAMP, .tips = false};

// It is looked up at each call, so it stays right after the camp has been left and entered again.
// Without a plinth, at() throws.
Ref<DrawnObject> Plinth() {
	return Living(PLINTH).at(0);
}

std::string Label() {
	return TextOf("Lumo_InWorld_ProgressMeter_AlarmBonus/Time");
}

// Each visible part is followed by a space, the last one too, and the order is that of the list.
std::string PartsShown() {
	std::string names;
	for (std::string part : {"Chest", "LeftLarge", "RightLarge", "LeftSmall", "RightSmall"})
		names += Plinth()->Object()->Find(part)->IsActive() ? part + " " : "";
	return names;
}

// One frame runs, and takes no time.
void SetTimeSinceLastChest(double seconds) {
	// Counting from the stored time keeps the tests exact, however long the frames before took.
	// Negative seconds set the clock to before the last chest.
	engine::Clock::SetUtcTicks((Chests::_timeOfLastDailyChest + engine::TimeSpan::FromSeconds(seconds)).Ticks());
	engine::Engine::Step(0);
}

} // namespace

TEST(DailyChest, ComesEveryTwentyThreeHoursInACycleOfSeven) {
	Spy &spy = Spy::Hire();
	Journey journey(IN_CAMP);
	journey.Run(3, 0.1f);
	Moves::LookAt(Plinth()->Position2D());
	journey.Run(0.5f);
	TakePicture("plinth-ready");
	EXPECT_EQ(PartsShown(), "Chest LeftLarge RightLarge ");
	EXPECT_EQ(Label(), "Collect (#1)");
	// The label has to follow a change of language by the next frame, without a new entry into the
	// camp.
	LanguageManager::SetCurrentLangaugeCode("zh-CN");
	journey.Run(Journey::FRAME);
	EXPECT_EQ(Label(), "领取 (#1)");
	LanguageManager::SetCurrentLangaugeCode("en");
	TapThe(PLINTH);
	TakePicture("plinth-claimed");
	EXPECT_THAT(Living("Daily_Chest_1"), SizeIs(1));
	EXPECT_THAT(spy.Values("reward_chests", "chest_type step chest_id"),
				ElementsAre("loyalty collected Daily_Chest_1"));
	journey.Run(3, 0.1f);

	// Half of the 23 hours is 11.5, hence the 11h 30m that are left and the slider at 0.5.
	SetTimeSinceLastChest(11.5 * HOUR);
	EXPECT_EQ(Label(), "Next in 11h 30m 0s");
	EXPECT_FLOAT_EQ(Plinth()->GetProgressBar()->ProgressBarSlider->Value(), 0.5f);
	EXPECT_EQ(PartsShown(), "LeftSmall RightSmall ");
	journey.Run(0.1f);
	TakePicture("plinth-waiting");
	// Neither a clock set back by a year nor exactly 23 hours gives a chest: the wait has to be
	// exceeded. In both cases the label must not show a negative time.
	for (double seconds : {-365 * 24 * HOUR, 23 * HOUR}) {
		SetTimeSinceLastChest(seconds);
		Plinth()->TriggerTapBehavior();
		EXPECT_EQ(Chests::GetTotalChestsCollected(), 1);
		EXPECT_THAT(Label(), testing::Not(testing::HasSubstr("-")));
	}
	// The first chest's eggs may stand before the plinth.
	for (Ref<DrawnObject> egg : Living("JeweledEggNormal"))
		egg->DestroyDrawnObject();
	TapThe(PLINTH);
	EXPECT_THAT(Living("Daily_Chest_2"), SizeIs(1));

	// The number on the label goes on to 8 while the chests start again after the seventh, so the
	// eighth is a second Daily_Chest_1.
	for (int chest = 3; chest <= 8; chest++) {
		Chests::FastForwardToNextChest();
		journey.Run(Journey::FRAME);
		EXPECT_EQ(Label(), "Collect (#" + std::to_string(chest) + ")");
		Plinth()->TriggerTapBehavior();
	}
	EXPECT_EQ(Owned("Daily_Chest_7"), 1);
	EXPECT_EQ(Owned("Daily_Chest_1"), 2);

	// With no definitions there is nothing to pay, so the tap must not start a new wait or raise
	// the count.
	DailyChestDefinition::Definitions.clear();
	journey.SkipTime(24 * HOUR);
	Plinth()->TriggerTapBehavior();
	EXPECT_TRUE(Chests::IsDailyChestUnlocked()) << "without rows nothing is used up";
	EXPECT_EQ(Chests::GetTotalChestsCollected(), 8);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(DailyChest, ANewcomersFirstTapGivesTheChest) {
	EmptyCamp camp;
	camp.LeaveForMap();
	camp.Enter(CAMP);
	camp.Run(0.5f);
	// Tutorials are switched on only now, so that the tap on the plinth is the first thing they
	// could get in the way of.
	Game::TutorialOn = true;
	TapThe(PLINTH);
	EXPECT_EQ(Chests::GetTotalChestsCollected(), 1);
	EXPECT_THAT(TextOnScreen(), testing::Not(testing::HasSubstr("Too heavy")));
}

TEST(DailyChest, TheCampsFirstViewShowsThePlinthClearOfTheButtons) {
	for (int width : {960, 1280, 1680})
		Live([&] {
			SCOPED_TRACE(width);
			Journey journey({.place = "map", .width = width, .tips = false});
			// The camp's saved file is removed, so that Enter shows the view of a first visit and
			// not a remembered one.
			HwSaveLoad::ForceDeleteCorruptedFile(CAMP);
			journey.Enter(CAMP);
			journey.Run(0.5f);
			TakePicture("camp-first-view");
			// From the left flame's foot to the right end of the label.
			engine::Vec2 middle = Plinth()->Position2D();
			engine::Vec2 lower = Merger::Over(middle - engine::Vec2(1, 0.4f));
			engine::Vec2 upper = Merger::Over(middle + engine::Vec2(1, 1.6f));
			EXPECT_TRUE(lower.x > 0 && lower.y > 0 && upper.x < float(width) && upper.y < 720);
			for (const char *name : {"Place_VictoryChests", "Place_Shop"}) {
				// The layout is 1440 high.
				engine::Vec2 half = Shown(name)->Get<engine::Widget>()->Size() * (0.5f * 720 / 1440);
				// This is the button's upper left corner, as y grows upwards. The plinth is clear
				// of it when it ends to the left of the corner or begins above it.
				engine::Vec2 corner = OnScreen(Shown(name)) + engine::Vec2(-half.x, half.y);
				EXPECT_TRUE(upper.x < corner.x || lower.y > corner.y) << name;
			}
		});
}

TEST(DailyChest, ThePlinthGivesWayToNothing) {
	EmptyCamp camp;
	camp.LeaveForMap();
	camp.Enter(CAMP);
	Ref<DrawnObject> flower = camp.Put("Dreamflower_2");
	camp.Run(0.5f);
	const engine::Vec2 place = Plinth()->Position2D();
	// Each is carried onto the other's place, so the plinth is tried both as the target of a move
	// and as the thing moved.
	Moves::Carry(flower, place);
	Moves::Carry(Plinth(), flower->Position2D());
	EXPECT_EQ(Plinth()->Position2D(), place);
	EXPECT_FALSE(Plinth()->IsInASellableState(false));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(DailyChest, ACampThatStaysFullLosesNeitherChestsNorPlinth) {
	Journey journey(IN_CAMP);
	// Pillars are added until the board has no room for another, so every chest below has to wait
	// outside the squares.
	while (!Board::Instance()->BoardTooFullFor(MatchObjectDefinition::TryGetDef("Old_Pillar")))
		journey.Put("Old_Pillar");
	for (int day = 1; day <= 5; day++) {
		journey.Run(1, 0.1f);
		Plinth()->TriggerTapBehavior();
		journey.Run(1, 0.1f);
		journey.LeaveForMap();
		// A day is longer than the 23 hours, so each of the five taps finds a new chest ready.
		journey.SkipTime(24 * HOUR);
		journey.Enter(CAMP);
	}
	for (int day = 1; day <= 5; day++)
		EXPECT_EQ(Owned("Daily_Chest_" + std::to_string(day)), 1) << day;
	// A quest's pay goes into the same full camp, and must not push out the chests that wait
	// there.
	Quests().quest.activeQuestInfo = {.rewardedItemId = "Sun_Lantern_2", .rewardItemCount = 3};
	Quests().CompleteQuest();
	EXPECT_EQ(Owned("Sun_Lantern_2"), 3);
	EXPECT_EQ(Owned("Daily_Chest_1") + Owned("Daily_Chest_2"), 2);
	EXPECT_THAT(journey.Reports(), IsEmpty());

	// Any other orb that finds no square stays where it was made.
	journey.Run(0.1f);
	DrawnObject::CreateAtPointAndSwoopToFreeCell("Sun_Lantern_3", Plinth()->Position2D());
	journey.LeaveForMap();
	journey.Enter(CAMP);
	journey.Run(0.1f);
	EXPECT_THAT(Living(PLINTH), SizeIs(1));
	EXPECT_EQ(Owned("Sun_Lantern_3"), 1);
}

class ChestAndKill : public testing::TestWithParam<std::string> {};

// The game ends after the chest is written, just before the write, or after it in a full camp.
// Whichever it is, one chest is owned in the end.
TEST_P(ChestAndKill, LeaveOneChest) {
	bool isKilledHalfway = GetParam() == "InTheWrite";
	Live([&] {
		DatabaseWrites::Watch();
		Journey journey(IN_CAMP);
		if (GetParam() == "FullCamp")
			while (!Board::Instance()->BoardTooFullFor(MatchObjectDefinition::TryGetDef("Old_Pillar")))
				journey.Put("Old_Pillar");
		journey.Run(0.1f);
		if (isKilledHalfway)
			DatabaseWrites::BeforeNext(Kill);
		// The chest and the time of its taking have to go into one write. With two, an end between
		// them could lose the chest or pay it twice.
		EXPECT_EQ(DatabaseWrites::During([] { Plinth()->TriggerTapBehavior(); }), 1);
		EXPECT_EQ(DatabaseWrites::During([] { Plinth()->TriggerTapBehavior(); }), 0);
		EXPECT_EQ(Living("Daily_Chest_1").empty(), GetParam() == "FullCamp");
	});
	Journey journey(IN_CAMP);
	journey.Run(0.1f);
	EXPECT_EQ(Owned("Daily_Chest_1"), isKilledHalfway ? 0 : 1);
	// After an end before the write this tap pays the chest for the first time; otherwise the wait
	// is running and it must add nothing.
	TapThe(PLINTH);
	EXPECT_EQ(Owned("Daily_Chest_1"), 1);
	EXPECT_THAT(Owned("JeweledEggNormal"), testing::AnyOf(1, 2));
	EXPECT_EQ(Chests::GetTotalChestsCollected(), 1);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(DailyChest, ChestAndKill, testing::Values("AfterTheWrite", "InTheWrite", "FullCamp"),
						 [](const auto &info) { return info.param; });
