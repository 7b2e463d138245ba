// When grubbets come, and what becomes of the levels that have them.

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "creatures/enemies/Enemy.h"
#include "creatures/enemies/EnemyDefinition.h"
#include "creatures/enemies/EnemyDirector.h"
#include "creatures/enemies/EnemyScenarioDefinition.h"
#include "engine/core/Engine.h"
#include "engine/log/CrashReporter.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/Goal.h"
#include "support/Dragons.h"
#include "support/Lawn.h"
#include "support/Tapping.h"
#include "support/players/Merger.h"
#include "support/players/Wayfarer.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"

#include <gmock/gmock.h>

#include <cmath>

using engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Follows grubbets from the director's timers through the nexus, out of which each one hatches, to
// the end of the level. One level sends them in a trickle, the other in waves. The tests bend a
// level's scenario where they need round numbers, wait until the director has set itself up, and
// then read its progress from the data that it would save. Others cover restarts and popups, and
// the last ones play both levels through: won, with burrows razed, and lost.
constexpr const char *TRICKLE = "Level_Grasslands_5";
constexpr const char *WAVES = "Level_Outskirts_3";

// A reference to the level's own scenario, so changes count for the level itself. Tests that
// depend on the times worked out from it write to it on the map, before they enter.
EnemyScenarioDefinition &ScenarioOf(const char *level) {
	return *LevelDataManager::Get(level)->EnemyScenario;
}

// Asked anew for each check, as the answer is the state at that moment.
SaveData_EnemyDirector Progress() {
	return EnemyDirector::Instance()->GetSaveDataObject();
}

// A nexus is counted until it vanishes, which is some time after its grubbet has come out.
size_t Nexuses() {
	size_t count = 0;
	for (const char *level : {"1", "2", "3", "4"})
		count += ThingsOf(std::string("Nexus_Grubbet") + level + "_Root").size();
	return count;
}

void WaitForSetUp() {
	ASSERT_TRUE(Journey::Wait([] { return EnemyDirector::Instance()->SetupComplete(); }));
}

void ChaseAllOff() {
	// Loops over a copy, because destroying a grubbet changes the list that is being read.
	for (Ref<Enemy> grubbet : std::vector(Enemy::Enemies))
		grubbet->DestroyDrawnObject();
}

void PlayCalmly(const char *id) {
	// Held from the start, so that its state can still be read once play is over.
	Ref<Level> level = Journey::Current();
	Wayfarer player(Wayfarer::Manner::Careful);
	player.Play(60);
	TakePicture(id);
	player.Play(10 * 60);
	EXPECT_EQ(level->State(), LevelStateID::Complete) << id;
	EXPECT_GT(level->Data->AllGoalsIDMap["grubbets"]->TimesDoneSoFar, 0) << id << " is won before it comes to a fight";
	ASSERT_TRUE(Merger::LeaveWinScreen());
}

} // namespace

TEST(Director, SpreadsTheTrickleOverItsShareOfTheGoodTime) {
	Journey journey({.place = "map", .tips = false});
	EnemyScenarioDefinition &scenario = ScenarioOf(TRICKLE);
	// Chosen to give an interval of 20 seconds: twelve grubbets, one to three at a time, over a
	// quarter of the level's good time.
	scenario.SpawnTimerRange = {0.05f, 0.3f};
	scenario.TotalEnemiesAllowed = 12;
	scenario.SpawnAtOnceRange = {1, 3};
	// Far above the total of twelve, so that the total is the limit that counts.
	scenario.MaxConcurrentEnemies = 100;
	journey.Enter(TRICKLE);
	WaitForSetUp();
	EXPECT_FLOAT_EQ(Progress().m_normalSpawnIntervalSeconds, 20);
	// Waiting for the set-up may run on a little after the timer has started. That time is taken
	// off below, so that the nexus can be caught between 40.25 and 40.35 seconds, just after the
	// second interval ends.
	float sinceSetUp = 20 - Progress().m_spawnTimer->m_timeLeft;
	journey.Run(40.25f - sinceSetUp, 0.01f);
	EXPECT_EQ(Nexuses(), 0u);
	journey.Run(0.1f, 0.01f);
	EXPECT_EQ(Nexuses(), 1u);
	journey.Run(1.9f);
	TakePicture("nexus");
	EXPECT_THAT(Enemy::Enemies, IsEmpty());
	journey.Run(2.2f);
	ASSERT_THAT(Enemy::Enemies, testing::Not(IsEmpty()));
	EXPECT_EQ(Enemy::Enemies[0]->EnemyState, EnemyStateID::Spawning);
	EXPECT_EQ(Enemy::Enemies[0]->Position2D(), ThingsOf("Grubbet_Burrow_1").at(0)->Position2D());

	// With no evil actions, the grubbets do no harm during the 300 seconds in which the rest of
	// the twelve arrive.
	for (const char *kind : {"Grubbet_1_Root", "Grubbet_2_Root"})
		dynamic_cast<EnemyDefinition &>(*MatchObjectDefinition::Definitions[kind]).Chance_EvilAction = 0;
	journey.Run(300, 0.2f);
	EXPECT_EQ(Enemy::GetNumLivingEnemies(), 12);
	EXPECT_EQ(Nexuses(), 0u);
	Enemy::Enemies[0]->DoDamage(100);
	EXPECT_EQ(Journey::Current()->Data->AllGoalsIDMap["grubbets"]->TimesDoneSoFar, 1);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Director, MakesOneAttemptForEachIntervalWhileThereIsACrowd) {
	Journey journey({.place = TRICKLE, .tips = false});
	EnemyScenarioDefinition &scenario = ScenarioOf(TRICKLE);
	scenario.SpawnAtOnceRange = {3, 3};
	WaitForSetUp();
	// The first three times are one batch, less than a second from first to last. The two after
	// that are single grubbets, one interval and 0.3 seconds apart.
	std::vector<float> times = Lawn::TimesOfGrowth([] { return size_t(Progress().m_totalSpawned_Normal); }, 100);
	ASSERT_EQ(times.size(), 5u);
	EXPECT_LT(times[2] - times[0], 1);
	EXPECT_NEAR(times[4] - times[3], Progress().m_normalSpawnIntervalSeconds + 0.3f, 0.1f);
}

TEST(Director, SendsGrowingWavesWhileBurrowsStand) {
	Journey journey({.place = "map", .tips = false});
	// A fixed three takes chance out of the first wave, so the sizes of the later ones show the
	// growth alone.
	ScenarioOf(WAVES).Onslaught_NumEnemiesRange = {3, 3};
	journey.Enter(WAVES);
	WaitForSetUp();
	auto nextWave = [&] {
		// The number is noted before the wave is forced, so that the wait ends with this wave. The
		// five seconds after it let the nexuses hatch, and chasing the grubbets off keeps them out
		// of the next count.
		int wave = Progress().m_onslaughtWave;
		EnemyDirector::Instance()->ForceNextOnslaught();
		EXPECT_TRUE(journey.Wait([&] { return Progress().m_onslaughtWave > wave; }));
		journey.Run(5);
		int came = Enemy::GetNumLivingEnemies();
		TakePicture("wave-" + std::to_string(wave));
		ChaseAllOff();
		return came;
	};
	// Braces run the three calls from left to right, so the waves stand in their order.
	EXPECT_THAT((std::vector{nextWave(), nextWave(), nextWave()}), ElementsAre(3, 4, 6));
	EXPECT_EQ(Progress().m_totalSpawned_Normal, 0);
	// No grubbets come outside the waves here, and sharing out time among none of them must not
	// leave infinity in the interval or the timer.
	EXPECT_TRUE(std::isfinite(Progress().m_normalSpawnIntervalSeconds) &&
				std::isfinite(Progress().m_spawnTimer->m_timeLeft));

	// The burrows have levels 1 and 2, together 3. Without the second, an attempt succeeds one
	// time in three, so about 50 of 150 do.
	ThingsOf("Grubbet_Burrow_2").at(0)->DestroyDrawnObject();
	int came = 0;
	for (int attempt = 0; attempt < 150; attempt++)
		came += EnemyDirector::Instance()->TrySpawnAnEnemy();
	EXPECT_NEAR(came, 50, 20) << "a third of the burrows' strength is left";
	ThingsOf("Grubbet_Burrow_1").at(0)->DestroyDrawnObject();
	// Long enough for what the attempts have sent to hatch, so that it can be chased off and not
	// be taken for part of the next wave.
	journey.Run(4.2f, 0.1f);
	ChaseAllOff();
	EXPECT_EQ(nextWave(), 0);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Director, StandsStillUnderAPopupWithAllThatItSent) {
	Journey journey({.place = TRICKLE, .tips = false});
	ASSERT_TRUE(journey.Wait(
		[] { return !Enemy::Enemies.empty() && Enemy::Enemies[0]->EnemyState != EnemyStateID::Spawning; }));
	// Puts a nexus on its way before the popup opens. It must wait too, and give its grubbet
	// within five seconds after the popup is gone.
	EnemyDirector::Instance()->ForceAnEnemy();
	journey.Run(0.1f);
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button("Tea", "Take your time."),
					   PopupAdditionMode::ENQUEUE);
	journey.Run(0.5f);
	float untilNextBatch = Progress().m_spawnTimer->m_timeLeft;
	int grubbets = Enemy::GetNumLivingEnemies();
	engine::Vec2 place = Enemy::Enemies[0]->Position2D();
	journey.Run(60, 0.1f);
	// Compared exactly, since the timer may not move at all in that minute.
	EXPECT_EQ(Progress().m_spawnTimer->m_timeLeft, untilNextBatch);
	EXPECT_EQ(Enemy::GetNumLivingEnemies(), grubbets);
	EXPECT_EQ(Enemy::Enemies[0]->Position2D(), place);
	PressBack();
	EXPECT_TRUE(journey.Wait([&] { return Enemy::GetNumLivingEnemies() > grubbets; }, 5));
}

TEST(Director, GoesOnAfterARestartAndEachNexusGivesOneGrubbet) {
	// Returns what the first run tells at its end: the time left until the next wave.
	std::string pause = Live([] {
		Journey journey({.place = WAVES, .tips = false});
		WaitForSetUp();
		EnemyDirector::Instance()->ForceAnEnemy();
		ASSERT_TRUE(journey.Wait([] { return !Enemy::Enemies.empty(); }));
		Enemy::Enemies[0]->DoDamage(1);
		EnemyDirector::Instance()->ForceAnEnemy();
		journey.Run(1.9f);
		ThingsOf("Grubbet_Burrow_2").at(0)->DestroyDrawnObject();
		// One nexus has already given its grubbet, the other hasn't. After the restart there must
		// be two grubbets in the end; three would mean that the used nexus gave another.
		ASSERT_EQ(Nexuses(), 2u);
		Tell(std::to_string(Progress().m_onslaughtTimer->m_timeLeft));
		engine::Engine::Pause(true);
	});
	Journey journey({.place = WAVES, .tips = false});
	WaitForSetUp();
	EXPECT_NEAR(Progress().m_onslaughtTimer->m_timeLeft, std::stof(pause), 1.5f);
	// Still 3, though the burrow of level 2 is gone: the total is the saved one, not counted again
	// from what stands.
	EXPECT_EQ(Progress().m_initialSpawnPointItemLevelTotal, 3);
	ASSERT_EQ(Enemy::GetNumLivingEnemies(), 1);
	EXPECT_EQ(Enemy::Enemies[0]->HP, Enemy::Enemies[0]->Definition->StartingHP - 1);
	journey.Run(10);
	EXPECT_EQ(Enemy::GetNumLivingEnemies(), 2);
	EXPECT_EQ(Nexuses(), 0u);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Director, SetsUpAfreshWhenTheLevelWasSavedBeforeItWas) {
	Live([] {
		Journey journey({.place = "map", .tips = false});
		// Loads the level directly and stops as soon as it is there, because the director must not
		// have finished yet. The pause then saves a level without its progress, which leaves a
		// record.
		Game::Instance->LoadLevel(TRICKLE);
		ASSERT_TRUE(journey.Wait(
			[] { return Journey::Current() && Journey::Current()->LoadComplete && !Game::IsChangingScenes; }));
		ASSERT_FALSE(EnemyDirector::Instance()->SetupComplete());
		engine::Engine::Pause(true);
		EXPECT_TRUE(std::ranges::count(engine::CrashReporter::Records(), "NullEnemyDirector",
									   &engine::CrashReporter::Record::name));
	});
	Journey journey({.place = TRICKLE, .tips = false});
	EXPECT_TRUE(journey.Wait([] { return !Enemy::Enemies.empty(); }, 30));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(GrubbetLevels, AreWonByACalmPlayer) {
	Journey journey({.place = "Level_Home"});
	// Counted as won beforehand, so that the two levels are played as by somebody who has come
	// this far.
	for (const char *id :
		 {"Level_Start_1", "Level_Start_2", "Level_Grasslands_1", "Level_Grasslands_2", "Level_Grasslands_3"})
		LevelDataManager::Get(id)->TimesWon = 1;
	Merger::ReadTips();
	for (const char *kind : {HATCHLING, "Dragon_Grass_1_Root"})
		Hatch(kind);
	journey.Run(1);
	for (const char *id : {TRICKLE, WAVES}) {
		journey.Enter(id);
		journey.Run(2);
		TakePicture(std::string(id) + "-tip");
		PlayCalmly(id);
		journey.Arrive();
		EXPECT_EQ(LevelDataManager::Get(id)->TimesWon, 1);
		journey.Run(5);
		TakePicture(std::string(id) + "-on-the-map");
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(GrubbetLevels, KeepTheirBurrowsUntilTheLandBeneathIsWoken) {
	Journey journey({.place = "map", .tips = false});
	for (auto [id, kind] : {std::pair{TRICKLE, "Grubbet_Burrow_1"}, {WAVES, "Grubbet_Burrow_2"}}) {
		journey.Enter(id);
		journey.Run(0.5f);
		Ref<DrawnObject> burrow = ThingsOf(kind).at(0);
		Ref<Monster> dragon = Hatch("Dragon_Crimson_4_Root");
		dragon->SetRootPosition(burrow->Position2D());
		journey.Run(10, 0.1f);
		// On sleeping land even a dragon of level 4 that is set down on the burrow does it no
		// harm.
		EXPECT_EQ(burrow->HP, burrow->Definition->StartingHP);
		burrow->m_metaCell.Anchor()->TryInstantHeal();
		// A fight would come first for the dragon, and whether it ever gets a rest is luck.
		auto isRazed = [&] {
			// Runs at each look of the wait, so that new grubbets don't keep the dragon from the
			// burrow.
			ChaseAllOff();
			return !burrow;
		};
		EXPECT_TRUE(journey.Wait(isRazed, 120));
		EXPECT_TRUE(Journey::Current()->Data->AllGoalsIDMap["burrow"]->Complete()) << id;
		journey.LeaveForMap();
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(GrubbetLevels, AreLostBySomebodyWhoOnlyWatches) {
	Journey journey({.place = "map", .tips = false});
	for (const char *id : {TRICKLE, WAVES}) {
		SCOPED_TRACE(id);
		journey.Enter(id);
		size_t land = Board::Instance()->LivingCells.size();
		journey.Run(180, 0.2f);
		EXPECT_GT(Board::Instance()->LivingCells.size(), land / 2) << "there is time to come back from making tea";
		TakePicture(std::string(id) + "-watched");
		// The number of turns is bounded, so that a level which never ends fails at the check
		// below instead of hanging.
		for (int turns = 0; turns < 2000 && Journey::Current()->State() == LevelStateID::Playing; turns++)
			journey.Run(1, 0.2f);
		ASSERT_EQ(Journey::Current()->State(), LevelStateID::Defeat);
		EXPECT_THAT(Board::Instance()->LivingCells, IsEmpty());
		journey.Run(0.1f);
		EXPECT_GE(Nexuses(), 2u) << "more come to celebrate";
		journey.Run(7);
		TakePicture(std::string(id) + "-lost");
		ASSERT_TRUE(journey.Wait([] { return Journey::Place() == "map"; }));
		journey.Arrive();
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}
