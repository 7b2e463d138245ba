// What arrives at the makers while somebody plays.

#include "analytics/IGameStatsService.h"
#include "analytics/InnerMetrics.h"
#include "app/Game.h"
#include "board/behaviours/Component_Constructible.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/shops/BuildMenu_ItemDefinition.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/files/Files.h"
#include "engine/time/DateTime.h"
#include "framework/HwServices.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/Goal.h"
#include "level/goals/GoalManager.h"
#include "level/land/Component_FilledWithDeath.h"
#include "platform/local/LocalCustomEvents.h"
#include "platform/local/LoopbackServer.h"
#include "play_events/AdjustEvents.h"
#include "play_events/IdLinkEvent.h"
#include "play_events/Track.h"
#include "save/records/SaveData_InnerMetrics.h"
#include "save/records/SaveData_Level.h"
#include "support/DataFolder.h"
#include "support/Journey.h"
#include "support/Lawn.h"
#include "support/Tapping.h"
#include "support/players/Merger.h"
#include "support/services/Arrivals.h"
#include "world/map/WorldMapManager.h"

#include <gmock/gmock.h>

using engine::Ref;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

const Departure CAMP{.place = "Level_Home", .tips = false};
constexpr double DAY = 86400;

// The partner knows a family by its first keys.
constexpr const char *START = "type level level_index game_index coin";
// Shares its first four keys with START, so the fifth, duration against coin, is what tells an
// exit from an entry. Cut to four keys, either family would gather both.
constexpr const char *END = "type level level_index game_index duration";
constexpr const char *FLOW = "currency type level";
constexpr const char *LANGUAGE = "type saved_lang";

// Gives these values of each report of a family.
std::vector<std::string> Told(const char *family, const char *keys) {
	// The lines keep the order in which ArrivedReports gives the reports. An empty value still
	// keeps its place, so it shows as two blanks side by side or as one at the end.
	std::vector<std::string> told;
	for (const Report &report : ArrivedReports(family))
		told.push_back(report.Values(keys));
	return told;
}

// Wins the level that is being played and returns once the journey has arrived outside it. The Ref
// is taken first, so that the wait watches this same level to its tally.
void Win(Journey &journey) {
	Ref<Level> level = Journey::Current();
	Game::Instance->LevelCompleted();
	EXPECT_TRUE(journey.Wait([&] { return level->CompletedState() == LevelCompleteStateID::PointsTally; }));
	// The condition also acts: each check taps again while the game is still in the level, so no
	// single tap has to hit the right moment.
	EXPECT_TRUE(journey.Wait([] {
		if (Game::GameState == GameStateID::InLevel)
			TapAt({640, 360});
		return Game::GameState != GameStateID::InLevel;
	}));
	journey.Arrive();
}

void PauseAndResume() {
	engine::Engine::Pause(true);
	engine::Engine::Pause(false);
}

} // namespace

// Starts on the same saved data, each with its own language to tell. The device and the state are
// reported by the first start and not by the second.
TEST(Told, OfTheFirstStartAndLessOfTheSecond) {
	Live([] {
		Journey journey({.language = ""});
		EXPECT_THAT(Told(LANGUAGE, "type saved_lang system_lang supported_lang"),
					ElementsAre("chose_system  English English"));
		EXPECT_THAT(Told("state d_power", "state"), ElementsAre("disabled"));
		EXPECT_THAT(Told("deviceName", "deviceName processorType gem_amount"),
					ElementsAre(testing::MatchesRegex("[^ ].* [^ ].* 200")));
		EXPECT_THAT(Told("p", "p"), ElementsAre(engine::Files::DataFolder()));
		EXPECT_THAT(Told(START, "type level level_index game_index coin gem stone secret challenge"),
					ElementsAre("newg Level_Start_1 0 -1 95 200 30 False False"));
		EXPECT_THAT(ArrivedReports("type"), Contains(testing::Property(&Report::Keys, "type"))) << "a step of the save";

		// The client's records are all that takes its road.
		journey.Wait([] { return ArrivedAt("analytics").size() >= 2; });
		// Two records are awaited, then one more second is run, so that a third would have arrived
		// and would fail the exact match below.
		journey.Run(1);
		EXPECT_THAT(ArrivedAt("analytics"), ElementsAre(HasSubstr(R"("e":"i")"), HasSubstr(R"("e":"l")")));
		EXPECT_THAT(journey.Reports(), IsEmpty());
		engine::Engine::Quit();
	});
	Live([] {
		// Has to be set before the Journey starts, as the language is chosen during the start.
		setenv("LANG", "de_DE.UTF-8", 1);
		Journey journey({.language = ""});
		EXPECT_THAT(Told(LANGUAGE, "type system_lang"), ElementsAre("fallback de-DE"));
		EXPECT_THAT(ArrivedReports("state"), IsEmpty());
		EXPECT_THAT(ArrivedReports("deviceName"), IsEmpty());
		EXPECT_EQ(ArrivedReports("p").size(), 1u);
	});
	Journey journey({.language = "zh-TW"});
	EXPECT_THAT(Told(LANGUAGE, "type saved_lang supported_lang"), ElementsAre("chose_saved Chinese (Traditional) "));
}

TEST(Told, OfACoinAsMuchAsFitsThePurse) {
	Journey journey({.place = "Level_Home", .language = "zh-CN", .tips = false});
	ClearBoard();
	Ref<DrawnObject> coin = PutAtRest("Magic_Coin_3_Root");
	ASSERT_EQ(Currencies::CurrencyCaps[CurrencyID::Emblems], 500);
	// With a cap of 500 this leaves room for 8. The report therefore has to give 8 as the amount
	// collected and 500 as the gold held afterwards.
	Currencies::SetEmblems(492);
	DrawnObject::TotalDragonPower = 12;
	// campStats and the level share one object, so the stars set through it are those of the camp.
	// The 2 comes back as q_stars, and total_stars is 2 + 7 = 9.
	auto campStats = Journey::Current()->Data->HomeStats = std::make_shared<SaveData_HomeStats>();
	campStats->m_starsEarned = LevelDataManager::TotalHomeStarsEarned = 2;
	LevelDataManager::TotalLevelStarsEarned = 7;
	ForgetArrivals();
	TapThing(coin);
	journey.Run(3);

	std::vector<Report> reports = ArrivedReports("currency");
	ASSERT_EQ(reports.size(), 1u);
	EXPECT_EQ(reports[0].Values("currency type level amount d_power q_stars total_stars"),
			  "coin collect Level_Home 8 12 2 9");
	EXPECT_EQ(reports[0].Values("gold_amount connection_type vyr_event_main_var item item_id"),
			  "500 wifi_or_cable_connection  PouchofMagicCoins Magic_Coin_3_Root");

	ForgetArrivals();
	// Set before the credit, since the report takes its time from this clock. Whatever its name
	// says, ms_timestamp holds ticks of 100 nanoseconds since the year 1: 739995 days and 8 hours
	// make 639355968000000000.
	engine::Clock::SetUtcTicks(engine::DateTime(2027, 1, 15, 8, 0, 0).Ticks());
	Currencies::Credit(CurrencyID::Stone, 1, EnumEconEarnType::SELL);
	EXPECT_THAT(Told(FLOW, "ms_timestamp"), ElementsAre("639355968000000000"));
}

TEST(Told, OfAVisitWhatItCostAndWhatWasDone) {
	Lawn journey;
	journey.LeaveForMap();
	LevelDataManager::LevelData[Lawn::LEVEL]->EnergyCost = 2;
	LevelDataManager::LevelData[Lawn::LEVEL]->TimesExitedWithoutEnd = 0;
	ForgetArrivals();
	ASSERT_TRUE(WorldMapManager::TryEnterLevelAndChargeProperEnergyCost(Lawn::LEVEL, false, nullptr, nullptr));
	journey.Arrive();
	journey.Run(2);
	EXPECT_THAT(Told(FLOW, "currency type level amount"), ElementsAre("energy play_level Level_Start_2 2"));
	EXPECT_THAT(Told(START, "type"), ElementsAre("midg"));

	// Each turn makes one merge with one drag: count - 1 things lie side by side from x = 2, and
	// the last waits at x = 7 until it is dragged onto the first. With 5 the row fills x = 2 to 5
	// and x = 6 stays free, so nothing touches too early. Only the group of five gets a report of
	// its own, while all four turns count in merge_count and moves_count.
	for (auto [kind, count] :
		 {std::pair("Magic_Coin_1_Root", 3), {"Stone_1_Root", 3}, {"Magic_Coin_2_Root", 3}, {"Magic_Coin_3_Root", 5}}) {
		ClearBoard();
		for (int x = 1; x < count; x++)
			Lawn::PutAt(kind, x + 1, 3);
		Ref<DrawnObject> last = Lawn::PutAt(kind, 7, 3);
		journey.Run(1);
		Merger::Drag(Merger::Over(last->Position2D()), Merger::Over(Lawn::At(2, 3)->Center()));
		journey.Run(2);
	}
	journey.LeaveForMap();
	EXPECT_THAT(Told("level count", "count item_id stamina_total"), ElementsAre("5 Magic_Coin_3_Root (none)"));
	EXPECT_THAT(Told(END, "type merge_count moves_count stamina_total"), ElementsAre("leave 4 4 (none)"));

	ForgetArrivals();
	journey.Enter(Lawn::LEVEL);
	journey.LeaveForMap();
	journey.Enter("Level_Home");
	journey.LeaveForMap();
	EXPECT_THAT(Told(START, "type"), UnorderedElementsAre("midg", "camp"));
	EXPECT_THAT(Told(END, "type merge_count moves_count"), UnorderedElementsAre("leave 0 0", "camp 0 0"));
	EXPECT_THAT(ArrivedReports(END), Contains(testing::Property(&Report::Keys, HasSubstr("stamina_left challenge"))));
}

TEST(Told, OfEachEndOnce) {
	Journey journey({.tips = false});
	// Walks over a copy, because healing changes the board's own list while the loop runs. The
	// loops that kill cells copy LivingCells for the same reason.
	for (Ref<Cell> cell : std::vector(Board::Instance()->DeadCells))
		cell->TryInstantHeal();
	journey.Run(2);
	std::vector<Ref<Cell>> living = Board::Instance()->LivingCells;
	// Twelve dead cells, the first 2 of them at k_immuneLevel: the report counts 12 as dead and 2
	// as super dead. at() throws if fewer than 12 cells are living.
	for (size_t i = 0; i < 12; i++)
		living.at(i)->MakeDead(i < 2 ? Component_FilledWithDeath::k_immuneLevel : 1);
	Win(journey);
	EXPECT_THAT(Told(END, "type lh_end total_dead_tiles total_super_deadland_left"), ElementsAre("success 12 12 2"));
	EXPECT_TRUE(InnerMetrics::Data().eventSentLevel1Complete);
	EXPECT_THAT(ArrivedAt("metrics"),
				Contains(R"({"name":"LevelFirstWin","parameters":{"level_id":"Level_Start_1"}})"));
	EXPECT_THAT(ArrivedReports(), testing::Not(Contains(testing::Property(&Report::Keys, ""))))
		<< "a milestone sends nothing";

	ForgetArrivals();
	journey.Enter("Level_Start_1");
	for (Ref<Cell> cell : std::vector(Board::Instance()->LivingCells))
		cell->MakeDead(1);
	EXPECT_TRUE(journey.Wait([] { return Journey::Place() == "map"; }));
	journey.Arrive();
	journey.Enter("Level_Start_1");
	Journey::Current()->SetState(LevelStateID::Resetting);
	EXPECT_TRUE(journey.Wait([] { return Journey::Place() == "map"; }));
	// The win has moved level_index on from 0 to 1. The loss leaves it there, since the next start
	// says 1 again, and both ends report one more than their start, hence 2.
	EXPECT_THAT(Told(START, "type level_index"), ElementsAre("newg 1", "newg 1"));
	EXPECT_THAT(Told(END, "type level_index"), UnorderedElementsAre("lose 2", "restart 2"));
}

TEST(Told, OfALockedChestAndOfARefill) {
	Journey journey({.tips = false});
	// The bar that sells comes with the first win.
	LevelDataManager::LevelData["Level_Start_1"]->TimesWon = 1;
	journey.Enter("Level_Home");
	ClearBoard();
	// Forgotten before the chest is put down, so that its get is among the arrivals as well as
	// what the taps cause.
	ForgetArrivals();
	Ref<DrawnObject> chest = PutAtRest("Egg_Chest");
	TapThing(chest);
	Tap("Confirm");
	journey.Run(1);
	chest->Select();
	Tap("InfoBar/Sell");
	Tap("Green");
	journey.Run(1);
	EXPECT_THAT(Told("type level d_power", "type item_id"),
				UnorderedElementsAre("get Egg_Chest", "unlock Egg_Chest", "sell Egg_Chest"));
	EXPECT_THAT(Told(FLOW, "currency type amount"), UnorderedElementsAre("gem unlock 25", "coin sell 10"));
	EXPECT_EQ(InnerMetrics::Data().chestOpenWithGem, 1);

	journey.LeaveForMap();
	// From 0, the energy gained by the refill equals the energy held afterwards, which the
	// expectation below uses. The price is read while the energy is still 0, too.
	Currencies::SetEnergy(0);
	Currencies::SetPremium(1000);
	std::string cost = std::to_string(Currencies::CostToRefillEnergy());
	ForgetArrivals();
	Tap("Purse/Energy");
	Tap("Refill");
	Tap("Confirm");
	journey.Run(1);
	EXPECT_THAT(
		Told(FLOW, "currency type amount"),
		UnorderedElementsAre("gem buy_energy " + cost, "energy buy_energy " + std::to_string(Currencies::Energy())));
	EXPECT_THAT(
		ArrivedAt("metrics"),
		ElementsAre(R"({"name":"Spend_Gems","parameters":{"category":"Refill Chalices","gems":)" + cost + "}}"));
}

TEST(Told, OfEachOrderToADragon) {
	Lawn journey;
	Ref<DrawnObject> tree = Lawn::PutAt("Green_Tree_3", 3, 3);
	PutAtRest("Dragon_Crimson_1_Root");
	journey.Run(3);
	for (int taps = 0; taps < 2; taps++)
		TapAt(OnScreen(tree->Object()));
	journey.Run(0.5f);
	// This drops what has arrived, not what the level has counted. The two taps made one order,
	// and the report at the exit still tells it.
	ForgetArrivals();
	journey.LeaveForMap();
	EXPECT_THAT(Told(END, "order_count"), ElementsAre("1"));
}

TEST(Told, OfASpeedUpOnce) {
	Lawn journey;
	BuildMenu_ItemDefinition item;
	item.ObjectDef = MatchObjectDefinition::Definitions["Old_Pillar"];
	item.BuildTime_Mins = 2;
	// The same 7 has to come out twice, as amount at the partner and as gems in the metrics. The
	// item_id is that of the building site, not of the Old_Pillar being built.
	item.SpeedUpCost = 7;
	Ref<DrawnObject> site = Lawn::PutAt("Building_Site_1x1", 3, 2);
	site->Constructible->Init(&item);
	journey.Run(1);
	ForgetArrivals();
	site->Constructible->Event_SpeedUpClicked();
	Tap("Confirm");
	journey.Run(1);
	EXPECT_THAT(Told(FLOW, "currency type amount item_id"), ElementsAre("gem speedup 7 Building_Site_1x1"));
	EXPECT_THAT(ArrivedAt("metrics"), ElementsAre(HasSubstr(R"("category":"Speed Up - Build","gems":7)")));
}

TEST(Told, OfACampGoalAlsoWhenASubscriberSubscribes) {
	Journey journey(CAMP);
	journey.Run(1);
	IGameStatsService &stats = *HwServices::GetGameStatsService();
	std::vector<int> heard;
	auto note = [&](const std::string &, const std::any &value) { heard.push_back(std::any_cast<int>(value)); };
	// The callback adds another listener for the same stat while that stat is being told. A
	// listener added this way hears nothing of the change under way: at 1 the first one notes
	// alone, at 6 it notes again together with the listener added at 1, and the one added at 6
	// stays silent. That gives 1, 6, 6.
	stats.TrackStat("hometotalstar", [&](const std::string &key, const std::any &value) {
		note(key, value);
		stats.TrackStat(key, note);
	});
	engine::Def<Goal> goal = GoalManager::StarGoals().front();
	goal->SetSatisfactionCount(goal->TimesToComplete);
	goal->TryComplete();
	EXPECT_TRUE(journey.Wait([&] { return !heard.empty(); }));
	stats.Increment("hometotalstar", 5);
	EXPECT_THAT(heard, ElementsAre(1, 6, 6));
}

TEST(CustomEvents, RestAfterTooManyAndAloneObeyTheSwitch) {
	Live([] {
		Journey journey;
		EXPECT_THAT(
			ArrivedAt("metrics"),
			ElementsAre(R"({"name":"Level_Load","parameters":{"level_id":"Level_Start_1","result":"success"}})"));
		ForgetArrivals();
		// The refused chest event starts a rest that outlasts the refusal: the load of
		// Level_Start_2 is not sent either, though the service accepts again. The answer to the
		// rating popup gets through even so, and a pause with a resume ends the rest.
		LocalCustomEvents::SetTooManyRequests(true);
		Track::SpendGems_UnlockChest(1);
		LocalCustomEvents::SetTooManyRequests(false);
		journey.Enter("Level_Start_2");
		Track::PurchasedStoreOrBuildItem("Tree", 5, CurrencyID::Emblems);
		Track::SpendGems_UnlockChest(0);
		Track::PreRatingPopup_LoveIt();
		EXPECT_THAT(ArrivedAt("metrics"),
					ElementsAre(R"({"name":"Rating_PreResponse","parameters":{"response":"Love it!"}})"));
		PauseAndResume();
		journey.Enter("Level_Start_1");
		EXPECT_THAT(ArrivedAt("metrics"), Contains(HasSubstr("Level_Load")));
		// The switch is saved: the next game sends no custom events, while the partner and the
		// analytics still hear from it.
		Track::Disable();
		engine::Engine::Quit();
	});
	Journey journey;
	Track::SpendGems_UnlockChest(25);
	// Waits for something that is sent in spite of the switch. Before that, empty metrics would
	// prove nothing.
	EXPECT_TRUE(journey.Wait([] { return !ArrivedAt("analytics").empty(); }));
	EXPECT_EQ(ArrivedReports(START).size(), 1u);
	EXPECT_THAT(ArrivedAt("metrics"), IsEmpty());
}

TEST(Milestones, AreReachedOnlyInTheirTimeAndStaySaved) {
	// A reference to the function, not to its result, so each Metrics() asks for the data anew.
	auto &Metrics = InnerMetrics::Data;
	Live([&] {
		Journey journey;
		// The milestone asks for exactly 30, so a jump from 29 to 31 passes it by.
		for (int power : {29, 31})
			AdjustEvents::OnDragonPowerIncrease(power);
		EXPECT_FALSE(Metrics().eventSentDragonPower30Reached);
		AdjustEvents::OnDragonPowerIncrease(30);
		for (int chests = 1; chests <= 7; chests++) {
			// Half a day goes by before each chest: the fifth comes after 2.5 days, the seventh
			// after 3.5.
			journey.SkipTime(DAY / 2);
			AdjustEvents::OnChestOpenedWithGem();
			EXPECT_EQ(Metrics().eventSent5PlusChestsOpenedWithGem, chests >= 5);
		}
		IdLinkEvent::LinkFacebook("N");
		IdLinkEvent::LinkFacebook("N");
		EXPECT_THAT(Told("type linked_id", "type linked_id"), testing::Contains("facebook N").Times(1));
		engine::Engine::Quit();
	});
	Live([&] {
		// After the 3.5 days above, 4.5 more make 8. The start below goes one day back, to 7, and
		// still reaches the milestone, so coming too late leaves no mark that would block it.
		Journey journey({.later = 4.5 * DAY});
		EXPECT_FALSE(Metrics().eventSentDay7) << "the eighth day is too late";
	});
	Journey journey({.later = -DAY});
	EXPECT_TRUE(Metrics().eventSentDay7);
	EXPECT_TRUE(Metrics().eventSentDragonPower30Reached);
	EXPECT_FALSE(Metrics().eventSent7PlusChestsOpenedWithGem) << "the seventh came on the fourth day";
	IdLinkEvent::LinkFacebook("N");
	EXPECT_THAT(Told("type linked_id", "type linked_id"), testing::Not(testing::Contains("facebook N")));
}

TEST(Told, NobodyAndTheGameGoesOnAsEver) {
	for (const char *mode : {"offline", "error", "slow"}) {
		SCOPED_TRACE(mode);
		// A folder for each mode, so that none of them starts from what another has saved.
		DataFolder folder;
		Live([mode] {
			for (const char *service : {"partner", "analytics", "metrics"})
				LoopbackServer::SetMode(service, mode);
			Journey journey;
			EXPECT_EQ(Journey::Place(), "Level_Start_1");
			EXPECT_THAT(journey.Reports(), IsEmpty());
			engine::Engine::Quit();
			engine::Engine::Stop();
		});
	}
}
