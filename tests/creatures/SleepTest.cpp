// Dragons sleep in their homes by the wall clock, and relax there when the camp is crowded.

#include "Homes.h"
#include "ads_crm/ads/HwAds.h"
#include "ads_crm/ads/IAdvertising.h"
#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/meters/Component_ProgressMeter.h"
#include "creatures/homes/Component_SleepingBar.h"
#include "creatures/homes/SleepingTimeData.h"
#include "economy/Currencies.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Engine.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/widgets/Button.h"
#include "foundation/QDConsts.h"
#include "framework/Context.h"
#include "framework/HwServices.h"
#include "liveops/alarms/HwAlarmClockManager.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_Level.h"
#include "save/records/SaveData_Monster.h"
#include "support/players/Merger.h"
#include "ui/sound/MusicManager.h"
#include "ui/tips/TomeTip.h"
#include "world/camera/CameraManager.h"

#include <gmock/gmock.h>

using engine::Ref;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using testing::UnorderedElementsAre;

namespace {

constexpr float FRAME = Journey::FRAME;

// Three hatchlings in the bed of a leaf hut, in a camp that was saved before and so sells speed-ups.
class ThreeAsleep : public EmptyCamp {
public:
	ThreeAsleep() {
		// By now the camp and its home exist, as the base class and the members are made before
		// this body runs.
		HwSaveLoad::AutoSaveLevel();
		CameraManager::Instance->CenterOn(home->HomeObject());
		EXPECT_TRUE(SendToBed(HatchMany(3)));
		// A copy of the order in which they sleep. It stays whole while home->Sleepers shrinks, so
		// tests can still name the first, second and third.
		queue = home->Sleepers;
	}

	Ref<Component_MonsterHome> home = OnlyHome();
	Monster::Dragons queue;
};

bool Emits(Ref<Component_MonsterHome> home, const char *where) {
	Ref<engine::ParticleSystem> particles = home->Object()->Find(where)->GetBelow<engine::ParticleSystem>();
	// A spot without particles counts as one that doesn't emit. The spot itself must exist.
	return particles && particles->IsEmitting();
}

} // namespace

TEST(Sleep, GoesOneDragonAfterTheOther) {
	ThreeAsleep camp;
	ASSERT_EQ(DrawnObject::TotalDragonPower, 3);
	EXPECT_TRUE(camp.Wait([] { return IsShown("DragonsAsleep") && IsShown("DragonsAsleepReminder"); }));
	// Sets the clock of the dragon whose turn it is. The others wait behind it with their full
	// time.
	SleepUntilLeft(camp.home, 250);
	camp.Run(0.4f);
	EXPECT_THAT(TextOnScreen(), HasSubstr("(3) Sleeping"));
	EXPECT_TRUE(Emits(camp.home, "Door"));
	TakePicture("home-asleep");

	SleepUntilLeft(camp.home, 2);
	camp.Run(FRAME);
	// Two seconds before the end nobody may be up. The next skip uses up just those two.
	EXPECT_THAT(Monster::ActiveMonsters, IsEmpty());
	camp.SkipTime(2);
	camp.Run(2 * FRAME);
	EXPECT_THAT(Monster::ActiveMonsters, ElementsAre(camp.queue[0]));
	EXPECT_THAT(ActionsOf(camp.queue), ElementsAre(12, 0, 0));
	// The next sleeper starts on 300 seconds of its own, and with the third waiting the home has
	// 600 left in all.
	EXPECT_NEAR(camp.home->sleepAppointmentFinishTime->SecondsLeft(), 300, 1);
	EXPECT_NEAR(camp.home->GetSleepSecondsLeftForAllOccupants(), 600, 1);

	camp.Run(1);
	// The dragon leaves the home small, and within a second it must have grown back to its resting
	// size.
	EXPECT_NEAR(camp.queue[0]->Object()->LocalScale().y, camp.queue[0]->m_restingScale.y, 0.05f);
	// An order wakes the second, and the third takes over the time that was left.
	SleepUntilLeft(camp.home, 100);
	EXPECT_THAT(camp.home->Wake_N_Sleepers(1, 0), ElementsAre(camp.queue[1]));
	camp.Run(FRAME);
	// It is 100 and not 300: the third sleeps on the clock of the one that was woken and doesn't
	// start its own.
	EXPECT_NEAR(camp.home->GetSleepSecondsLeftForAllOccupants(), 100, 1);
	camp.SkipTime(100);
	camp.Run(3 * FRAME);
	EXPECT_THAT(Monster::ActiveMonsters, SizeIs(3));
	EXPECT_FALSE(camp.home->HomeObject()->HasProgressMeter());
	EXPECT_FALSE(Emits(camp.home, "Door"));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Sleep, RestsTheMusicUntilADragonIsUp) {
	EmptyCamp camp;
	// Gives -1 while another place's track plays, or none.
	auto shareOfVolume = [&] {
		// Gives fades the time to end, so that the volume is read at rest.
		camp.Run(5);
		const MusicManager &music = *MusicManager::Instance();
		// MUSIC_Home and VOLUME_Home share their index. A track that isn't found gives the size of
		// the list, which the next line tests for.
		size_t track = size_t(std::ranges::find(music.MUSIC_Home, music.CurrentMusicTrack) - music.MUSIC_Home.begin());
		return track < music.MUSIC_Home.size() && MusicManager::Is(AudioStateID::PlayingNormally)
				   ? music.m_audioPlayer->m_source->volume / music.VOLUME_Home.at(track)
				   : -1;
	};
	// A camp without dragons is as quiet as one where they sleep.
	EXPECT_EQ(shareOfVolume(), 0);
	Ref<Component_MonsterHome> home = OnlyHome();
	Monster::Dragons dragons = HatchMany(3);
	EXPECT_EQ(shareOfVolume(), 1);
	ASSERT_TRUE(SendToBed(dragons));
	EXPECT_TRUE(camp.Wait([] { return MusicManager::Is(AudioStateID::Paused); }));
	home->WakeAllSleepers();
	EXPECT_EQ(shareOfVolume(), 1);

	// Back after a minute or a day, the player finds them asleep, or just getting up while the map's music fades.
	ASSERT_TRUE(SendToBed(dragons));
	// After 60 seconds the first sleep is still going on, and the music stays silent. A day is
	// enough for the three of them, so it plays in full.
	for (auto [secondsAway, expected] : {std::pair{60, 0}, {24 * 3600, 1}}) {
		camp.LeaveForMap();
		camp.SkipTime(secondsAway);
		camp.Enter("Level_Home");
		EXPECT_EQ(shareOfVolume(), expected) << secondsAway;
	}
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Sleep, BringsATipInPlaceOfTheFirstHeadline) {
	EmptyCamp camp;
	OnlyHome();
	// Tips belong to the tutorial, which has to be on for the tip to take the headline's place.
	Game::TutorialOn = true;
	ASSERT_TRUE(SendToBed(HatchMany(2)));
	camp.Run(1);
	EXPECT_THAT(TextOnScreen(), HasSubstr(TomeTip::GetTip(GameTipTypeID::Tip_AllAsleep)->CurrentStep->Header()));
	EXPECT_FALSE(IsShown("DragonsAsleep"));
}

TEST(Sleep, EndsForGemsAtThePriceThatWasNamed) {
	ThreeAsleep camp;
	// One gem short of the price of 12. The refusal must leave both the gems and the sleepers as
	// they were.
	Currencies::SetPremium(11);
	SleepUntilLeft(camp.home, 250);
	camp.home->Event_SpeedUpClicked();
	camp.home->Event_SpeedUpConfirmed();
	camp.Run(0.5f);
	// Reading the reports also clears them, so this expected one doesn't show up in the empty list
	// at the end.
	EXPECT_THAT(camp.Reports(), ElementsAre(HasSubstr("can't afford it. Cost: 12 Premium")));
	EXPECT_EQ(Currencies::Premium(), 11);
	EXPECT_THAT(camp.home->Sleepers, SizeIs(3));
	PressBack();

	Currencies::SetPremium(20);
	Tap("SpeedUp");
	camp.Run(0.5f);
	TakePicture("wake-all");
	// The sleep gets shorter while the dialog is open, but the price that was shown holds: 20 - 12
	// = 8 gems are left.
	camp.SkipTime(200);
	Tap("Confirm");
	camp.Run(0.2f);
	EXPECT_EQ(Currencies::Premium(), 8);
	EXPECT_THAT(ActionsOf(Monster::ActiveMonsters), ElementsAre(18, 18, 18));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Sleep, ThatEndedUnderTheDialogCostsNothing) {
	ThreeAsleep camp;
	Currencies::SetPremium(50);
	// Eight hours are a sleep of the machine, and then all three are up at once.
	for (auto [asleep, seconds] : {std::pair{3, 8 * 3600}, {1, 59}}) {
		SCOPED_TRACE(asleep);
		// Wakes nobody in the first round and two in the second, which begins with the three that
		// the first sent back to bed.
		camp.home->Wake_N_Sleepers(3 - asleep, 0);
		SleepUntilLeft(camp.home, 59);
		Tap("SpeedUp");
		camp.SkipTime(seconds);
		Tap("Confirm");
		camp.Run(1);
		EXPECT_EQ(Currencies::Premium(), 50);
		EXPECT_THAT(camp.home->Sleepers, IsEmpty());

		// Nor has the next sleep been paid for.
		ASSERT_TRUE(SendToBed(camp.queue));
		camp.Run(1);
		EXPECT_THAT(camp.home->Sleepers, SizeIs(3));
	}
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Sleep, GoesOnWhileTheGameIsClosed) {
	Live([] {
		ThreeAsleep camp;
		SleepUntilLeft(camp.home, 300);
		// The first life ends here with 300 seconds to go for the first sleeper, so 900 for the
		// three of them.
		engine::Engine::Pause(true);
	});
	// The game starts again 700 seconds later: the first was due after 300 and the second after
	// 600, which leaves the third 900 - 700 = 200.
	Journey journey({.place = "Level_Home", .tips = false, .later = 700});
	journey.Run(FRAME);
	// The home is looked up anew, as this one was loaded from the save.
	Ref<Component_MonsterHome> home = Component_MonsterHome::GetAllMonsterHomes().at(0);
	EXPECT_THAT(ActionsOf(Monster::ActiveMonsters), ElementsAre(3, 3));
	ASSERT_THAT(home->Sleepers, SizeIs(1));
	// The start of the game takes a few of the 200 seconds.
	EXPECT_THAT(home->GetSleepSecondsLeftForAllOccupants(), testing::AllOf(testing::Gt(190), testing::Le(200)));
	// The one still in bed counts towards the power too.
	EXPECT_EQ(DrawnObject::TotalDragonPower, 3);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Sleep, GoesOnWhileTheGameIsPausedAndBearsAnyAlarmBonus) {
	ThreeAsleep camp;
	// No frame runs between pausing and going on, so the time skipped has to be noticed when the
	// game resumes.
	auto pauseFor = [&](int seconds) {
		engine::Engine::Pause(true);
		camp.SkipTime(seconds);
		engine::Engine::Pause(false);
	};
	SleepUntilLeft(camp.home, 300);
	// One second short of the 300, so nobody may be up yet.
	pauseFor(299);
	EXPECT_THAT(camp.home->Sleepers, SizeIs(3));

	HwAlarmClockManager::totalSleepReduction = 150;
	// The pause is longer than the first sleep, but at a reduction of 150 the waking is refused
	// with a report, and the three stay in bed.
	pauseFor(400);
	EXPECT_THAT(camp.Reports(), ElementsAre(HasSubstr("negative energy")));
	EXPECT_THAT(camp.home->Sleepers, SizeIs(3));

	// At 100 a single second is enough for the three together, and the refusal before has cost
	// them nothing.
	HwAlarmClockManager::totalSleepReduction = 100;
	pauseFor(1);
	EXPECT_THAT(ActionsOf(Monster::ActiveMonsters), ElementsAre(3, 3, 3));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Sleep, IsOverForThoseWhoseHomeMerges) {
	ThreeAsleep camp;
	// With the home that is already there these make three of a kind, enough for a merge.
	PutAtRest("MonsterHouse_1");
	PutAtRest("MonsterHouse_1");
	Merger merger;
	// Merging destroys the old home, and the reference then turns false, which ends the loop. Ten
	// moves are the limit if no merge comes about.
	for (int move = 0; move < 10 && camp.home; move++)
		merger.Play();
	ASSERT_FALSE(camp.home);
	// A sleep cut short by the merge gives no actions.
	EXPECT_THAT(ActionsOf(camp.queue), Each(0));

	// They go to bed again, for the four minutes of the better home.
	ASSERT_TRUE(SendToBed(camp.queue));
	EXPECT_EQ(camp.queue[0]->HomeCurrentlyInside->SleepSeconds(), 240);

	PutAtRest("MonsterHouse_1");
	// The small home goes first, while another one stands. After that the better home is the last,
	// and the same call must leave it in place.
	for (const char *kind : {"MonsterHouse_1", "MonsterHouse_2"}) {
		ThingsOf(kind).at(0)->TrySell(true, false);
		camp.Run(2);
	}
	EXPECT_THAT(ThingsOf("MonsterHouse_1"), IsEmpty());
	EXPECT_THAT(ThingsOf("MonsterHouse_2"), SizeIs(1)) << "the last home can't be sold";
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Sleep, IsOverForGoodWhenTheHomeGoesIntoAnOrb) {
	ThreeAsleep camp;
	// The dragons come out tired, and with free will they could go back to bed before they are
	// counted.
	Monster::Cheat_AllAutonomyOn = false;
	ASSERT_TRUE(camp.home->HomeObject()->GoIntoLootOrb());
	camp.Run(2);
	// The newest orb is the one that holds the home. Tapping it brings the home back, but without
	// its sleepers.
	DrawnObject::CategoryObjects[CategoryID::LootOrbs].back()->ConfirmedTap();
	camp.Run(2);
	ASSERT_THAT(ThingsOf("MonsterHouse_1"), SizeIs(1));
	// Saving and loading must not put the dragons back into the home they once slept in.
	camp.LeaveForMap();
	camp.Enter("Level_Home");
	EXPECT_THAT(Monster::ActiveMonsters, SizeIs(3));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Sleep, IsOverForADragonWhoseHomeIsNotInTheSave) {
	ThreeAsleep camp;
	// A number of its own shows that the dragon keeps the actions it had and is not given those of
	// a finished sleep.
	camp.queue[1]->m_workCapacityLeft = 2;
	camp.LeaveForMap();
	std::shared_ptr<SaveData_Level> level = HwSaveLoad::LoadLevelData("Level_Home");
	// Takes the homes out of the save but leaves the dragons, whose records still say that they
	// sleep in one.
	std::erase_if(level->m_drawnObjectsData, [](const auto &object) { return object->m_exists_monsterHome; });
	HwSaveLoad::SaveLevelData(level, "Level_Home");
	camp.Enter("Level_Home");
	EXPECT_THAT(ActionsOf(Monster::ActiveMonsters), UnorderedElementsAre(0, 2, 0));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Crowd, SendsFiveOfTwentyIndoorsUntilTheHomeIsTapped) {
	EmptyCamp camp;
	Ref<Component_MonsterHome> home = OnlyHome("MonsterHouse_3");
	HatchMany(20);
	ASSERT_TRUE(camp.Wait([&] { return home->Relaxers.size() >= 5; }, 200));
	// Twenty more seconds show that the number stays at five and was not just passing it.
	camp.Run(20);
	EXPECT_THAT(home->Relaxers, SizeIs(5));
	EXPECT_TRUE(Emits(home, "Chimney"));
	CameraManager::Instance->CenterOn(home->HomeObject());
	camp.Run(0.5f);
	TakePicture("home-crowd");

	camp.LeaveForMap();
	camp.Enter("Level_Home");
	camp.Run(0.5f);
	// Loading has made new objects, so the old reference can't be used any longer.
	home = Component_MonsterHome::GetAllMonsterHomes().at(0);
	ASSERT_THAT(home->Relaxers, SizeIs(5));
	// Nobody may hover between the finger and the door.
	Monster::Cheat_AllAutonomyOn = false;
	for (Ref<Monster> dragon : Monster::ActiveMonsters) {
		dragon->SetToIdle();
		dragon->SetRootPosition(home->HomeObject()->Position2D() + engine::Vec2(3, 0));
	}
	TapThing(home->HomeObject());
	// One tap lets out one dragon.
	EXPECT_THAT(home->Relaxers, SizeIs(4));

	// With room on the board the others come by themselves.
	for (int i = 0; i < 8; i++)
		Monster::ActiveMonsters.front()->DestroyDrawnObject();
	// Eight of the sixteen outside are gone, so twelve dragons are left in all. The camp no longer
	// counts as crowded, and the four indoors come out without a tap.
	EXPECT_TRUE(camp.Wait([&] { return home->Relaxers.empty(); }));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Homes, AllWakeAtOnceWhenAsked) {
	ThreeAsleep camp;
	Ref<Monster> relaxer = Hatch();
	// Enters at once and for another reason than sleep, so it is among the Relaxers and not in the
	// queue for the bed.
	camp.home->EnterHome(relaxer, HomeEnterReasonID::Relax, false);
	Component_MonsterHome::AwakeAllDragons();
	// At power 4 the bonus of a new player is 6, and is for sleepers only.
	EXPECT_THAT(ActionsOf(Monster::ActiveMonsters), ElementsAre(9, 9, 9, 3));
	// The dragon is already out, so this second request must end in a report and change nothing.
	camp.home->ForceDragonOutOfHome(relaxer, Component_MonsterHome::ExitHomeMovementTypeID::OverlapHome, false);
	EXPECT_THAT(camp.Reports(), ElementsAre(HasSubstr("a home that it's not in")));
}

TEST(SleepControl, SendsAllToBedAndWakesThemForNothing) {
	EmptyCamp camp;
	// The setting has to be in place before there is a home or a sleeper, so that the whole test
	// runs under manual control.
	Context::GetInstance().PutData(QDConsts::SETTINGS__CONTEXT_KEY,
								   QDConsts::AB_TEST_KEY__DRAGON_SLEEP_MANUAL_CONTROL_ENABLED, true, true);
	HwSaveLoad::AutoSaveLevel();
	Ref<Component_MonsterHome> home = OnlyHome();
	CameraManager::Instance->CenterOn(home->HomeObject());
	HatchMany(17);
	Tap("ToBed");
	// One home takes in all 17.
	ASSERT_TRUE(camp.Wait([&] { return home->Sleepers.size() == 17; }));
	camp.Run(1);
	// Where waking is free, there is nothing to sell.
	EXPECT_FALSE(IsShown("SpeedUp"));
	TakePicture("sleep-control");

	Ref<Monster> relaxer = Hatch(), onItsWay = Hatch();
	relaxer->TrySendToRelax();
	home->EnterHome(relaxer, HomeEnterReasonID::Relax, false);
	// At 6 units from the door it is still flying when the button is pressed, so waking has to
	// deal with a dragon between board and bed.
	onItsWay->SetRootPosition(home->HomeObject()->Position2D() + engine::Vec2(6, 0));
	onItsWay->TrySendToSleep();
	Shown("Wake")->Get<engine::Button>()->Click();
	EXPECT_THAT(home->Sleepers, IsEmpty());
	// The one on its way is called off, or it would go to sleep just after everybody was woken.
	// The one that only relaxes is not disturbed.
	EXPECT_EQ(onItsWay->MonsterState, MonsterStateID::Idle);
	EXPECT_EQ(relaxer->MonsterState, MonsterStateID::Relax) << "or it would take orders unseen";
	EXPECT_THAT(home->Relaxers, ElementsAre(relaxer));

	// Without a home there is nobody to wake, and the button has to go as well.
	home->HomeObject()->DestroyDrawnObject();
	camp.Run(2 * FRAME);
	EXPECT_FALSE(IsShown("Wake"));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(SleepVideo, WakesTheAblestSleeper) {
	ThreeAsleep camp;
	Ref<Monster> ablest = Hatch("Dragon_Crimson_3_Root");
	// Holds quotes, a colour tag and a placeholder. The dialog puts the name into a text of its
	// own, and must show it as typed instead of filling in the {1}.
	ablest->FirstName = "\"[ff0000]{1}\"";
	ASSERT_TRUE(SendToBed({ablest}));
	EXPECT_FALSE(IsShown("Video")) << "no video is to be had";
	SleepUntilLeft(camp.home, 60);
	EXPECT_EQ(camp.home->GetBestMonster(), camp.queue[0]);
	// The offer depends on the time left: with 60 seconds to go the home is no candidate, with 200
	// it is.
	EXPECT_FALSE(Component_MonsterHome::GetRewardedVideoCandidateHome({camp.home}));
	camp.home->sleepAppointmentFinishTime->ResetTo(200);
	EXPECT_EQ(Component_MonsterHome::GetRewardedVideoCandidateHome({camp.home}), camp.home);

	// No video can be had in this test, so the button is called up by hand.
	Component_MonsterHome::ShowRewardedVideoOverlay(camp.home);
	camp.Run(5);
	TakePicture("video-button");
	Tap("Video");
	camp.Run(0.5f);
	EXPECT_THAT(TextOf("ModalWakeDragon/View"), HasSubstr("\"[ff0000]{1}\" wakes right away with 8 actions"));
	TakePicture("video-dialog");
	Tap("Confirm");

	// The reward carries a tag, and one meant for something else must leave the sleepers alone.
	Component_SleepingBar::OnVideoWatched("chalice", camp.home);
	EXPECT_THAT(Monster::ActiveMonsters, IsEmpty());
	Component_SleepingBar::OnVideoWatched("wake_dragons", camp.home);
	// The ablest went to bed last and still gets up first, ahead of the three that were in the
	// queue before it.
	EXPECT_THAT(Monster::ActiveMonsters, ElementsAre(ablest));
	EXPECT_EQ(ablest->m_workCapacityLeft, 8);
	camp.Run(FRAME);
	EXPECT_FALSE(IsShown("Video"));

	// A video that ends over an empty home is not counted.
	camp.home->WakeAllSleepers();
	camp.Run(FRAME);
	Component_SleepingBar::OnVideoWatched("wake_dragons", camp.home);
	EXPECT_EQ(Game::Instance->player.rvDragonSleepWatchCount, 1);
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(SleepVideo, IsNeverOfferedButTheNetworksRewardWakesOneDragon) {
	ThreeAsleep camp;
	IAdvertising *ads = HwServices::GetAds();
	// Sets what a press of the button would leave behind. Tag, home and callback must be in place
	// before the video is shown, as its reward is handed to them.
	auto watchFor = [&](Ref<Component_MonsterHome> home) {
		HwAds::rewardCallbackTag = "wake_dragons";
		HwAds::rewardCallbackData = home;
		HwAds::rewardCallback = Component_SleepingBar::OnVideoWatched;
		ASSERT_TRUE(ads->IsRewardedVideoLoaded(HwAds::ID_REWARDED_VIDEO));
		ads->ShowRewardedVideo(HwAds::ID_REWARDED_VIDEO, true);
	};
	camp.Run(5);
	EXPECT_FALSE(IsShown("Video"));

	// This home disappears between the start of the video and its reward, which comes only once
	// time runs. Nobody may wake in the other home instead, and the video is not counted.
	Ref<DrawnObject> sold = PutAtRest("MonsterHouse_2");
	watchFor(sold->Home());
	sold->DestroyDrawnObject();
	camp.Run(0.5f);
	EXPECT_THAT(Monster::ActiveMonsters, IsEmpty());
	EXPECT_EQ(Game::Instance->player.rvDragonSleepWatchCount, 0);

	watchFor(camp.home);
	camp.Run(0.5f);
	// One of the three gets up, not the whole bed.
	EXPECT_THAT(Monster::ActiveMonsters, SizeIs(1));
	EXPECT_EQ(Game::Instance->player.rvDragonSleepWatchCount, 1);
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(SleepVideo, ThatEndsLateLeavesAnotherHomesOfferStanding) {
	ThreeAsleep camp;
	// A second home, whose video ends while the button hangs over the first.
	Ref<Component_MonsterHome> watched = PutAtRest("MonsterHouse_2")->Home();
	Component_MonsterHome::ShowRewardedVideoOverlay(camp.home);
	camp.Run(5);
	Component_SleepingBar::OnVideoWatched("wake_dragons", watched);
	// The button must still be there and open the dialog for the first home.
	Tap("Video");
	EXPECT_TRUE(camp.Wait([] { return IsShown("ModalWakeDragon"); }, 1));
}

TEST(SleepingTimes, AreThoseOfTheNextThreshold) {
	using Table = SleepingTimeData;
	Journey journey;
	const int cases[][5] = {
		// Stars; level, progress and points of the tier; the threshold of the row that holds.
		{5, 0, 5, 10, 10},
		{25, 2, 0, 25, 50},
		{30, 2, 5, 25, 50},
		{60, 3, 10, 0, 50},
	};
	// With 30 stars the tier is level 2, which began at 25: progress is 30 - 25 = 5, and 25 points
	// lead to the next at 50. Past the last threshold, as with 60, no points are left to gain.
	for (const auto &[stars, level, progress, points, threshold] : cases) {
		std::array<int, 3> tier;
		Table::GetMasteryLevelDataFromStarCount(stars, tier[0], tier[1], tier[2]);
		EXPECT_THAT(tier, ElementsAre(level, progress, points)) << stars;
		// The row is the first whose threshold lies above the count, so exactly 25 stars already
		// use the row of 50. Beyond 50 the last row goes on holding.
		EXPECT_EQ(Table::GetDataAtLevel(stars).StarThreshold, threshold) << stars;
	}
	EXPECT_EQ(Table::GetSleepingTimeAtStarCount(10, Table::SleepingTimeVariant::High), 480);
	EXPECT_EQ(Table::GetBaseWorkCapacityAtStarCount(10, Table::WorkCapacityVariant::Mid), 6);
	// Variant 4 has no capacity of its own and gives 0, yet the price for skipping is still found
	// for it.
	EXPECT_EQ(Table::GetBaseWorkCapacityAtMasteryLevel(2, Table::WorkCapacityVariant(4)), 0);
	EXPECT_EQ(Table::GetGemSkipCost(30, Table::WorkCapacityVariant(4)), 2);
}
