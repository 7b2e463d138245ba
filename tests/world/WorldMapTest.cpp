// The map shows what the player has reached, and is the way into every level.

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "economy/Component_Lumo_ModalConfirmPurchase.h"
#include "economy/Currencies.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/input/Input.h"
#include "engine/widgets/Label.h"
#include "foundation/DEBUG.h"
#include "foundation/text/LanguageManager.h"
#include "framework/HwServices.h"
#include "level/ILevelDBService.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/land/Component_FilledWithDeath.h"
#include "liveops/chests/VictoryChestManager.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_Level.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/SaveData_World.h"
#include "support/Journey.h"
#include "support/LateBundles.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/sound/MusicManager.h"
#include "ui/text/Localization_TextObjectToggler.h"
#include "world/camera/CameraManager.h"
#include "world/map/Component_Lumo_LevelInfoPanel.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// The player begins in the first level, and gives it up for the map.
class WorldMapTest : public testing::Test {
protected:
	void Arrive() {
		// True only when a level is being left. Some tests arrive a second time from the map,
		// where there is none to delete.
		Game::Instance->DeleteCurrentLevel = bool(Journey::Current());
		journey.LeaveForMap();
		// No level comes, so the map stays to be looked at.
		bundles->isLate = true;
		Run(0.1f);
	}
	static void Run(float seconds) { Journey::Run(seconds, 1 / 60.0f); }
	// Handing the reports over also clears them: a test can expect one, and later expect none.
	std::vector<std::string> Reports() { return journey.Reports(); }

	// The wins are added to, while stars, time and score are overwritten. The panel shows the 143
	// seconds as "2m 23s" and the score as "1,240".
	static void Win(const std::string &levelID, int stars) {
		LevelData &level = Row(levelID);
		level.TimesWon++;
		level.TimesWonSinceLastReward++;
		level.MaxStarsAchieved = stars;
		level.BestTime = 143;
		level.HighScore = 1240;
		LevelDataManager::ReTallyNumStarsEarned();
	}
	static LevelData &Row(const std::string &levelID) { return *LevelDataManager::LevelData[levelID]; }
	static engine::Ref<WorldMapLocation> Place(const std::string &levelID) {
		return WorldMapManager::Instance()->GetLocationForLevelID(levelID);
	}
	static bool IsSeen(const std::string &levelID) { return Place(levelID)->Object()->IsActive(); }
	static Component_Lumo_LevelInfoPanel &Info() { return *WorldMap_UIEventHandler::Instance()->LevelInfoPanelScript; }

	static constexpr engine::Vec2 UP_TO_ITS_SIGN{0, 30};
	static void TapPlace(const std::string &levelID) { TapAt(OnScreen(Place(levelID)->Object()) + UP_TO_ITS_SIGN); }
	static WorldMapManager &Map() { return *WorldMapManager::Instance(); }
	static WorldMap_UIEventHandler &Hud() { return *WorldMap_UIEventHandler::Instance(); }
	// Since Arrive makes the bundles late, a level that is entered stays in this state, and the
	// tests can look at it at leisure.
	static bool IsLoading() { return Game::GameState == GameStateID::LoadingLevel; }
	// 10 is quite dead and 0 alive. A place without the component also gives 0.
	static int DeadLevelOf(const std::string &levelID) {
		auto death = Place(levelID)->m_death;
		return death ? death->m_startingDeadLevel : 0;
	}

	// Declared before the journey, since members are built in this order: the late bundles must be
	// installed before the game starts, and they outlive it.
	std::shared_ptr<LateBundles> bundles = LateBundles::Install();
	Journey journey{{.tips = false}};
};

TEST_F(WorldMapTest, ANewPlayerSeesTheFirstLevelUnderItsArrow) {
	Arrive();
	for (const char *level :
		 {"Level_Start_2", "Level_Grasslands_1", "Level_Grasslands_2", "Level_Grasslands_3", "Level_Home"})
		EXPECT_FALSE(IsSeen(level)) << level;
	EXPECT_TRUE(IsSeen("Level_Start_1"));
	EXPECT_TRUE(Hud().IvrosLevelArrow->IsActive());
	EXPECT_FALSE(Map().markerPawn->IsActive());
	EXPECT_EQ(DeadLevelOf("Level_Start_1"), 10);
	// It stays in view where a new player's camera begins.
	EXPECT_NEAR(CameraManager::Instance->X(), 2.56f, 0.01f);
	EXPECT_THAT(Reports(), IsEmpty());
}

TEST_F(WorldMapTest, TheRegisterOfLevelsLearnsWhichOfThemTheMapShows) {
	using testing::Contains, testing::Not;
	ILevelDBService &levels = *HwServices::GetLevelTestToolService();
	// The player has only been in a level so far; it is the first arrival on the map that fills
	// this in.
	EXPECT_FALSE(levels.IsWorldMapLevelsInitialised());
	Arrive();
	EXPECT_TRUE(levels.IsWorldMapLevelsInitialised());

	// After a reload the register holds the new rows, each once.
	LevelDataManager::ReloadFromSave();
	auto &rows = LevelDataManager::LevelData;
	EXPECT_EQ(levels.GetAllLevels(), rows.Values());
	// Fetched after the reload, because that puts new rows in place of the old ones. The first of
	// the two isn't unlocked yet but has a place on the map, and that is what counts.
	engine::Def<LevelData> hidden = rows["Level_Grasslands_3"], event = rows["Level_Event_Glowmoth"];
	EXPECT_THAT(levels.GetWorldMapLevels(), testing::AllOf(Contains(hidden), Not(Contains(event))));
	EXPECT_THAT(levels.GetNonWorldMapLevels(), testing::AllOf(Contains(event), Not(Contains(hidden))));
	EXPECT_THAT(levels.GetEventLevels(), testing::AllOf(Contains(event), Not(Contains(hidden))));
}

TEST_F(WorldMapTest, TheSecondTapEntersWhenItComesSoon) {
	Arrive();
	TapPlace("Level_Start_1");
	EXPECT_TRUE(Info().IsShowingFor("Level_Start_1"));
	EXPECT_FALSE(Hud().IvrosLevelArrow->IsActive());
	// This tap is too late to enter. The one after it comes 0.2 seconds later but 0.9 after the
	// panel opened, so it doesn't enter either: a late tap doesn't start the count anew.
	Run(0.7f);
	TapPlace("Level_Start_1");
	Run(0.2f);
	TapPlace("Level_Start_1");
	EXPECT_FALSE(IsLoading()) << "counted from the tap that opened the panel";

	// With the panel hidden the count begins again, and 0.3 seconds between the taps is soon
	// enough.
	Info().Transitioner->Hide();
	Run(0.5f);
	TapPlace("Level_Start_1");
	Run(0.3f);
	TapPlace("Level_Start_1");
	EXPECT_TRUE(IsLoading());
	EXPECT_EQ(Game::Instance->m_nextLevelID, "Level_Start_1");
}

TEST_F(WorldMapTest, TheLandmarkOfAPressedPlaceGrowsAndShrinksBack) {
	Win("Level_Start_1", 1);
	Arrive();
	engine::Ref<engine::SceneObject> landmark = Place("Level_Start_1")->MainIcon;
	engine::Ref<engine::SceneObject> living = Place("Level_Start_1")->LivingIcon->Find("Landmark");
	engine::Vec3 atRest = landmark->LocalScale();
	engine::Vec2 sign = OnScreen(Place("Level_Start_1")->Object()) + UP_TO_ITS_SIGN;
	// The touch is held, with no end sent, so the landmark can be measured while it is pressed.
	engine::Input::FeedTouch(1, engine::TouchPhase::Began, sign);
	Run(0.3f);
	EXPECT_FLOAT_EQ(landmark->LocalScale().x, atRest.x + 0.35f);
	EXPECT_EQ(living->LocalScale(), landmark->LocalScale());
	engine::Input::FeedTouch(1, engine::TouchPhase::Ended, sign);
	Run(0.5f);
	// Compared exactly, so that pressing a place again and again can't leave its landmark a little
	// larger each time.
	EXPECT_EQ(landmark->LocalScale(), atRest);
}

TEST_F(WorldMapTest, HoweverOftenTheyTapEnteringIsPaidOnce) {
	Win("Level_Start_1", 1);
	for (bool isOnIsland : {true, false}) {
		Arrive();
		// Read after arriving, since coming back from a level that never loaded returns what was
		// paid for it in the round before.
		int energy = Currencies::Energy();
		if (!isOnIsland)
			Map().LevelClicked("Level_Start_2");
		// On the island the first tap opens the panel, the second enters and the other four must
		// cost nothing. With the panel open the first tap on Play enters already, and the later
		// ones are made only while the button is still there.
		for (int i = 0; i < 6; i++)
			if (isOnIsland)
				TapPlace("Level_Start_2");
			else if (i == 0)
				Tap("Play");
			else if (IsShown("Play"))
				TapAt(OnScreen(Shown("Play")));
		EXPECT_TRUE(IsLoading());
		EXPECT_EQ(Currencies::Energy(), energy - Row("Level_Start_2").EnergyCost);
	}
}

TEST_F(WorldMapTest, EnteringTakesWhatThePanelSays) {
	Win("Level_Start_1", 0);
	Arrive();
	LevelData &level = Row("Level_Start_2");
	// The price is the cost, but at most 7. A cost of 9 takes 7: with an energy of 7 the player
	// enters and keeps 0, with 6 the level stays shut and the 6 are kept.
	struct {
		int cost, energy, price;
		bool enters;
	} cases[] = {{0, 0, 0, true}, {3, 5, 3, true}, {3, 2, 3, false}, {9, 7, 7, true}, {9, 6, 7, false}};
	for (auto &c : cases) {
		SCOPED_TRACE(c.cost);
		level.EnergyCost = c.cost;
		Currencies::SetEnergy(c.energy);
		Info().ShowForLevel("Level_Start_2");
		EXPECT_EQ(Info().GetCost(), c.price);
		// The case before may have left the game loading. Without this reset a refused entry would
		// look like one that succeeded.
		Game::GameState = GameStateID::WorldMap;
		EXPECT_EQ(WorldMapManager::TryEnterLevelAndChargeProperEnergyCost("Level_Start_2", true), c.enters);
		EXPECT_EQ(IsLoading(), c.enters);
		EXPECT_EQ(Currencies::Energy(), c.energy - (c.enters ? c.price : 0));
	}

	// A level that doesn't come costs nothing, also when the energy has come back meanwhile.
	level.EnergyCost = 3;
	for (bool isFull : {false, true}) {
		Currencies::SetEnergy(7);
		Game::GameState = GameStateID::WorldMap;
		WorldMapManager::TryEnterLevelAndChargeProperEnergyCost("Level_Start_2", true);
		if (isFull)
			Currencies::Fill(CurrencyID::Energy);
		Run(0.5f);
		// Going back to the map returns the 3 that were paid: 4 becomes 7 again. When the energy
		// was filled to 10 in the meantime, it stays at 10 and doesn't become 13.
		journey.LeaveForMap();
		EXPECT_EQ(Currencies::Energy(), isFull ? 10 : 7);
		EXPECT_EQ(SaveData_PlayerData::GetSaveDataObject()->m_energy, Currencies::Energy());
	}
}

TEST_F(WorldMapTest, AnUnfinishedLevelWaitsAndCostsMore) {
	auto saved = std::make_shared<SaveData_Level>();
	// The saved game carries the row's own version, so it can be resumed and the place is marked
	// as in progress.
	saved->m_mapVersion = Row("Level_Start_2").MapVersion;
	HwSaveLoad::SaveLevelData(saved, "Level_Start_2");
	Win("Level_Start_1", 1);
	Row("Level_Start_2").EnergyCost = 5;
	Row("Level_Start_2").TimesExitedWithoutEnd = 2;
	Arrive();
	auto isMarked = [] { return Place("Level_Start_2")->TextToggler_InProgressIndicator->Object()->IsActive(); };
	EXPECT_TRUE(isMarked());
	EXPECT_FALSE(Place("Level_Start_1")->TextToggler_InProgressIndicator->Object()->IsActive());
	// Each exit without an end adds 1 to the price: 5 and 2 exits make 7. With the cap lowered to
	// 6 the price follows it, as nobody could ever hold 7.
	EXPECT_EQ(WorldMapManager::GetEnergyCost("Level_Start_2"), 7);
	Currencies::CurrencyCaps.Set(CurrencyID::Energy, 6);
	EXPECT_EQ(WorldMapManager::GetEnergyCost("Level_Start_2"), 6);

	// The level has changed since: the old game goes, and the next tap begins a new one.
	Row("Level_Start_2").MapVersion++;
	int energy = Currencies::Energy();
	Info().ShowForLevel("Level_Start_2");
	// This click finds the saved game outdated. It removes it and tells the player in a dialog,
	// but neither loads nor charges.
	Info().PlayLevelButtonClicked();
	EXPECT_FALSE(IsLoading());
	EXPECT_FALSE(isMarked());
	EXPECT_EQ(Currencies::Energy(), energy);
	Run(0.5f);
	EXPECT_FALSE(Info().IsShowingFor("Level_Start_2"));
	EXPECT_EQ(PopupManager::ModalDialogs.size(), 1u);
	Info().ShowForLevel("Level_Start_2");
	Info().PlayLevelButtonClicked();
	EXPECT_TRUE(IsLoading());
	// With the old game gone, the price is the plain 5 again, without the 2 for the exits.
	EXPECT_EQ(Currencies::Energy(), energy - 5);
}

TEST(PriceOfReturn, IsWhatThePlayerIsToldBeforeLeaving) {
	Journey journey({.tips = false});
	// The same level is entered twice, and the second stay makes the return dearer by 1. The free
	// first level stays at 0.
	for (auto [id, price] : {std::pair{"Level_Start_2", 2}, {"Level_Start_2", 3}, {"Level_Start_1", 0}}) {
		SCOPED_TRACE(price);
		journey.Enter(id);
		// Whoever looks away for a moment has not left.
		for (int pause = 0; pause < 5; pause++) {
			// Five interruptions of an hour each. If they counted as exits, the price would be too
			// high by as many.
			engine::Engine::Pause(true);
			engine::Engine::Pause(false);
			journey.SkipTime(3600);
			journey.Run(0.1f);
		}
		const LevelData &level = *LevelDataManager::Get(id);
		// What is told before leaving must equal what GetEnergyCost asks afterwards. With true as
		// the argument, the answer is 1 for a level that costs something and 0 for a free one.
		EXPECT_EQ(WorldMapManager::GetEnergyCostOfReturn(level, false), price);
		EXPECT_EQ(WorldMapManager::GetEnergyCostOfReturn(level, true), price > 0 ? 1 : 0);
		journey.LeaveForMap();
		EXPECT_EQ(WorldMapManager::GetEnergyCost(id), price);
	}
}

class CampOnTheMap : public testing::TestWithParam<int> {};

TEST_P(CampOnTheMap, KeepsItsStarClearOfTheChestsButton) {
	Journey journey({.width = GetParam(), .tips = false});
	// One chained assignment gives each level one win and one star.
	for (const char *won : {"Level_Start_1", "Level_Start_2", "Level_Start_3", "Level_Start_4", "Level_Grasslands_1",
							"Level_Grasslands_2", "Level_Grasslands_3"})
		LevelDataManager::LevelData[won]->TimesWon = LevelDataManager::LevelData[won]->MaxStarsAchieved = 1;
	VictoryChestManager::AddNewChestToInventory("VictoryChest_Meadow_T1");
	journey.Enter("Level_Home");
	journey.LeaveForMap();
	Tap("Camp");
	journey.Run(3);
	ASSERT_TRUE(IsShown("VictoryChests"));
	LevelDataManager::LevelData["Level_Home"]->HomeStats->m_starsEarned = 37;
	engine::Ref<WorldMapLocation> camp = WorldMapManager::Instance()->GetLocationForLevelID("Level_Home");
	// The 37 stars were written straight into the camp's stats, so the star has to be refreshed by
	// hand before it shows them.
	camp->UpdateBigHomeStar();
	TakePicture("camp-star");
	// If the chests' button lay over the star, it would take this tap and open the chest room.
	TapAt(OnScreen(camp->BigHomeStar));
	journey.Run(1);
	EXPECT_FALSE(IsShown("ModalDialog_VictoryChestRoom"));
}

INSTANTIATE_TEST_SUITE_P(Widths, CampOnTheMap, testing::Values(960, 1280));

TEST_F(WorldMapTest, MissingEnergyCanBeBought) {
	Arrive();
	// Puts the energy back to 2, one less than the 3 asked for, so each offer starts from the same
	// shortage.
	auto offer = [] {
		Currencies::SetEnergy(2);
		Currencies::ShowNotEnoughEnergyDialog(3);
		Run(0.5f);
		return engine::Scenes::FindFirst<Component_Lumo_ModalConfirmPurchase>();
	};
	offer()->ConfirmButtonPressed();
	// The purchase adds 5 to the 2 and leaves the rest of the premium currency at 175.
	EXPECT_EQ(Currencies::Energy(), 7);
	EXPECT_EQ(Currencies::Premium(), 175);
	Run(0.5f);
	EXPECT_TRUE(PopupManager::ModalDialogs.empty());

	// Whoever declines is shown the way to the camp, if there is one.
	offer()->CloseBoxPressed();
	Run(0.5f);
	EXPECT_TRUE(PopupManager::ModalDialogs.empty());
	Game::Instance->m_mostRecentHomeID = "Level_Home";
	offer()->CloseBoxPressed();
	Run(0.5f);
	EXPECT_EQ(PopupManager::ModalDialogs.size(), 1u);

	// Clears the dialog that points to the camp, so that the next offer doesn't have to wait
	// behind it.
	PopupManager::SceneExitCleanup();
	Currencies::SetPremium(0);
	// Without premium currency the confirmation buys nothing, and both balances stay as they were.
	offer()->ConfirmButtonPressed();
	EXPECT_EQ(Currencies::Energy(), 2);
	EXPECT_EQ(Currencies::Premium(), 0);
	EXPECT_THAT(Reports(), IsEmpty());

	// One that nobody waits for is closed by its button all the same, and with two fingers has one answer.
	PopupManager::SceneExitCleanup();
	int cancelled = 0;
	PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
						   "", "", CurrencyID::Emblems, 1, true, nullptr, false, nullptr, [&] { cancelled++; }),
					   PopupAdditionMode::ENQUEUE);
	Run(0.5f);
	auto dialog = engine::Scenes::FindFirst<Component_Lumo_ModalConfirmPurchase>();
	dialog->ConfirmButtonPressed();
	// Confirm came first and is the answer. The close that follows must not call the cancel
	// callback as well.
	dialog->CloseBoxPressed();
	Run(0.5f);
	EXPECT_TRUE(PopupManager::ModalDialogs.empty());
	EXPECT_EQ(cancelled, 0);
	EXPECT_THAT(Reports(), ElementsAre(HasSubstr("A purchase confirmation callback must be passed in")));
}

TEST_F(WorldMapTest, MissingEnergyIsToldOnceHoweverItIsDismissed) {
	Arrive();
	Game::Instance->m_mostRecentHomeID = "Level_Home";
	Currencies::SetEnergy(0);
	// The back button, and a tap near the left edge beside the dialog. Both have to do the same.
	const std::function<void()> dismissals[] = {PressBack, [] { TapAt({40, 360}); }};
	for (const auto &dismiss : dismissals) {
		Currencies::ShowNotEnoughEnergyDialog(1);
		Run(0.6f);
		TakePicture("no-energy");
		dismiss();
		Run(0.6f);
		EXPECT_THAT(TextOnScreen(), HasSubstr("Take a break"));
		// The first dismissal turned down the offer and brought up the advice to rest. The second
		// closes that, and nothing more may follow.
		dismiss();
		Run(0.5f);
		// An ASSERT, since a dialog left over would be dismissed in the next round instead of the
		// new one.
		ASSERT_THAT(PopupManager::ModalDialogs, IsEmpty());
	}
}

TEST(MapMusic, PlaysAfterALevelAWinAndTheCamp) {
	Journey journey({.tips = false});
	auto expectMapMusic = [](const char *after) {
		// Long enough for the change of music to be over, as the volume is expected to have
		// reached its full value.
		Journey::Run(6);
		MusicManager &music = *MusicManager::Instance();
		EXPECT_THAT(music.MUSIC_World, testing::Contains(music.CurrentMusicSource->clip)) << after;
		EXPECT_TRUE(music.CurrentMusicSource->IsPlaying()) << after;
		EXPECT_FLOAT_EQ(music.CurrentMusicSource->volume, music.VOLUME_World.at(0)) << after;
	};
	for (const char *level : {"Level_Start_2", "Level_Home"}) {
		journey.Enter(level);
		journey.Run(6);
		journey.LeaveForMap();
		expectMapMusic(level);
	}
	journey.Enter("Level_Start_1");
	journey.Run(6);
	Game::Instance->LevelCompleted();
	// The menu can be left only once the win has come to the tally of points, so that state is
	// awaited first.
	ASSERT_TRUE(journey.Wait([] { return Journey::Current()->CompletedState() == LevelCompleteStateID::PointsTally; }));
	Journey::Current()->BringHomeMenuDone();
	ASSERT_TRUE(journey.Wait([] { return Journey::Place() == "map"; }));
	expectMapMusic("a win");
}

TEST_F(WorldMapTest, AFirstWinRevealsWhatItUnlocks) {
	LevelData &first = Row("Level_Start_1");
	// The first level gets two more children, so that a single win opens an ordinary level, a
	// secret one and the camp together.
	for (const char *other : {"Level_Grasslands_3", "Level_Home"})
		first.Children.push_back(LevelDataManager::LevelData[other]);
	Row("Level_Grasslands_3").IsSecret = true;
	Row("Level_Grasslands_3").Parents.push_back(&first);
	Win("Level_Start_1", 1);
	// ComeFromWinning isn't used here, so the game is told by hand that the win has just happened.
	Game::Instance->m_levelIDJustCompletedForFirstTime = Game::Instance->m_levelJustWon = "Level_Start_1";
	Arrive();
	EXPECT_FALSE(IsSeen("Level_Start_2"));
	EXPECT_TRUE(IsSeen("Level_Grasslands_3")) << "a secret one is just there";
	// Whoever leaves too early sees it the next time.
	Run(1);
	Arrive();
	EXPECT_FALSE(IsSeen("Level_Start_2"));
	Run(1.5f);
	EXPECT_TRUE(IsSeen("Level_Start_2"));
	EXPECT_TRUE(IsSeen("Level_Home"));
	EXPECT_TRUE(IsSeen("Level_Grasslands_3"));
	// The arrow itself is switched on, but something above it in the scene is still off, so it
	// can't be seen.
	EXPECT_TRUE(Hud().CampLevelArrow->IsActiveSelf());
	EXPECT_FALSE(Hud().CampLevelArrow->IsActive()) << "waits until the camp is healed";
	EXPECT_TRUE(Info().IsShowingFor("Level_Start_2"));
	// Forgotten only when the reveal has been played. That is why the visit broken off after a
	// second could be made up for by the next.
	EXPECT_EQ(Game::Instance->m_levelIDJustCompletedForFirstTime, "");
	Run(2);
	EXPECT_TRUE(Map().IsPawnAtLocation(Place("Level_Start_2")));
	// The island may move while it is being revealed, but must end where it belongs.
	EXPECT_NEAR(Place("Level_Start_2")->Object()->Position().x, Place("Level_Start_2")->m_originalPosition.x, 0.01f);
	EXPECT_THAT(Reports(), IsEmpty());
}

TEST_F(WorldMapTest, IslandsComeAliveWithStars) {
	Row("Level_Start_1").ActiveStarGoals.resize(3);
	Row("Level_Start_2").ActiveStarGoals.resize(3);
	Win("Level_Start_1", 3);
	Win("Level_Start_2", 1);
	Arrive();
	// Three stars of three leave nothing dead, one of three leaves 5, and a level never won keeps
	// the full 10.
	EXPECT_EQ(DeadLevelOf("Level_Start_1"), 0);
	EXPECT_EQ(DeadLevelOf("Level_Start_2"), 5);
	EXPECT_EQ(DeadLevelOf("Level_Grasslands_1"), 10);
	Win("Level_Start_2", 3);
	// Brings the island up to date without another arrival on the map.
	Place("Level_Start_2")->UpdateElementVisibility();
	EXPECT_EQ(DeadLevelOf("Level_Start_2"), 0);
}

TEST_F(WorldMapTest, ACampThatIsStillEmptyIsBuiltFirst) {
	Arrive();
	for (const char *language : {"zh-CN", "zh-TW"}) {
		LanguageManager::SetCurrentLangaugeCode(language);
		Info().ShowForLevel("Level_Home");
		// "Build", written alike in both scripts. A camp where things already are would have
		// another word on the button.
		EXPECT_EQ(Info().Label_PlayButtonText_NoEnergyRing->PlainText(), "建造");
	}
}

TEST_F(WorldMapTest, ThePanelTellsOfLevelsAndTheCamp) {
	// A hidden label gives "(hidden)" instead of its text, so that old words left in it aren't
	// taken for something the player sees.
	auto shown = [](const engine::Ref<engine::Label> &label) {
		return label->Object()->IsActive() ? label->PlainText() : "(hidden)";
	};
	// The newest dialog is expected at the front. One of another kind gives an empty text, which
	// then fails the comparison.
	auto lastDialog = [] {
		auto dialog = std::dynamic_pointer_cast<ModalGeneric1ButtonDefinition>(PopupManager::ModalDialogs.front());
		return dialog ? dialog->BodyText : "";
	};
	Win("Level_Start_2", 1);
	Row("Level_Start_2").HighScore = 1240;
	Arrive();
	struct {
		const char *level, *name, *best, *score, *freePlay, *play;
	} cases[] = {
		{"Level_Start_1", "The Waking Meadow", " - ", " - ", "Play", "(hidden)"},
		{"Level_Start_2", "Lantern Hollow", "2m 23s", "1,240", "(hidden)", "Play again"},
		{"Level_Home", "(hidden)", "0", "0", "Move in", "(hidden)"},
	};
	for (auto &c : cases) {
		SCOPED_TRACE(c.level);
		Info().ShowForLevel(c.level);
		EXPECT_EQ(shown(Info().Label_LevelName), c.name);
		EXPECT_EQ(shown(Info().Label_BestTime), c.best);
		EXPECT_EQ(shown(Info().Label_HighScore), c.score);
		// Exactly one of the two play labels shows: this one for a level without a cost, the other
		// beside the energy ring.
		EXPECT_EQ(shown(Info().Label_PlayButtonText_NoEnergyRing), c.freePlay);
		EXPECT_EQ(shown(Info().Label_PlayButtonText), c.play);
		EXPECT_EQ(Info().EnergySpriteObj->IsActive(), Row(c.level).EnergyCost > 0);
	}
	EXPECT_EQ(shown(Info().Label_CampName), "Your Camp");
	EXPECT_FALSE(Info().Slot3Container->IsActive());

	Info().ShowForLevel("Level_Start_2");
	// Win raised the count since the last reward to 1, and the gift comes at 2.
	EXPECT_EQ(shown(Info().Label_ItemsCollected), "1 / 2 wins for a gift");
	Info().PointsClicked();
	EXPECT_THAT(lastDialog(), HasSubstr("1,240"));
	Info().TimeDragonPowerClicked();
	EXPECT_THAT(lastDialog(), HasSubstr("[A804FF]2m 23s[-]!"));
	Info().RewardHealProgressClicked();
	EXPECT_THAT(lastDialog(), HasSubstr("1"));
	EXPECT_THAT(Reports(), IsEmpty());
	// The reward of one level is not taken for another's.
	Win("Level_Grasslands_3", 1);
	Row("Level_Start_2").FreeRewardEgg = MatchObjectDefinition::Definitions["Fallen_Star_1"];
	// Shown again after the egg was set, so that the panel takes up this level's reward and not
	// the one from before.
	Info().ShowForLevel("Level_Start_2");
	Run(0.1f);
	size_t dialogs = PopupManager::ModalDialogs.size();
	Info().Reward2Clicked();
	EXPECT_EQ(PopupManager::ModalDialogs.size(), dialogs + 1);
	EXPECT_THAT(Reports(), IsEmpty());
	// Without either egg the panel has nothing to describe, and the click leaves a report instead
	// of a dialog.
	Row("Level_Start_1").FreeRewardEgg = Row("Level_Start_1").RareRewardEgg = nullptr;
	Info().ShowForLevel("Level_Start_1");
	Info().Reward2Clicked();
	EXPECT_THAT(Reports(), ElementsAre(HasSubstr("Trying to show info for a null DrawnObject")));
}

TEST_F(WorldMapTest, ThePlayerIsWhereTheyWere) {
	Win("Level_Start_1", 1);
	Win("Level_Start_2", 1);
	Arrive();
	WorldMapManager::TryEnterLevelAndChargeProperEnergyCost("Level_Start_2", true);
	CameraManager::Instance->Object()->SetPosition({6, 21.41f, -10});
	// A copy, so that arriving again can't change what is about to be restored.
	SaveData_Map_World saved = *WorldMapManager::GetSaveDataObject();
	Arrive();
	WorldMapManager::InitFromSaveData(saved);
	EXPECT_TRUE(Map().IsPawnAtLocation(Place("Level_Start_2")));
	EXPECT_EQ(CameraManager::Instance->X(), 6);
	// With the first two levels won, the third is the furthest that is open.
	EXPECT_EQ(Map().GetHighestUnlockedLevel(), Place("Level_Start_3"));

	// From the camp the way goes on.
	Map().TeleportPawnTo("Level_Home");
	// Finding the pawn at the camp, this sends it on to the highest open level and opens that
	// level's panel.
	Map().OnWorldFinishedLoading();
	Run(1);
	EXPECT_TRUE(Map().IsPawnAtLocation(Place("Level_Start_3")));
	EXPECT_TRUE(Info().IsShowingFor("Level_Start_3"));
}

TEST_F(WorldMapTest, DevelopersSeeAllLevelsAndWhereTheCameraIs) {
	// Set before arriving, so that the map is built with them. They are shared by the whole
	// program, so the end of the test switches them off again for the tests that follow.
	DEBUG::CameraDebugCoordsEnabled = DEBUG::UnlockAllLevels = true;
	Arrive();
	EXPECT_TRUE(Hud().Label_Debug_CameraText->Object()->IsActive());
	EXPECT_THAT(Hud().Label_Debug_CameraText->Text(), HasSubstr("Zoom: "));
	EXPECT_TRUE(IsSeen("Level_Grasslands_3"));
	DEBUG::CameraDebugCoordsEnabled = DEBUG::UnlockAllLevels = false;
}

TEST_F(WorldMapTest, APlaceWithAnUnknownLevelGoesAndTheOthersWork) {
	// The row goes before the map is built, so the place meets an ID that nobody knows. It reports
	// this once and removes itself.
	LevelDataManager::LevelData.Remove("Level_Grasslands_1");
	Arrive();
	EXPECT_THAT(Reports(), ElementsAre(HasSubstr("Level Marker has invalid regular level ID: Level_Grasslands_1")));
	EXPECT_FALSE(Place("Level_Grasslands_1"));
	EXPECT_TRUE(Place("Level_Grasslands_2"));
	TapPlace("Level_Start_1");
	EXPECT_TRUE(Info().IsShowingFor("Level_Start_1"));
	// The search for the highest open level has to get past the gap without a report of its own.
	Map().JumpToHighestUnlockedLevel();
	EXPECT_THAT(Reports(), IsEmpty());
}

} // namespace
