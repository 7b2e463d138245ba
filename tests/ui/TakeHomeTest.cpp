// The menu after a win: what it offers, what it costs, and what arrives in the camp.

#include "app/Game.h"
#include "app/player/SaveLoad.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "foundation/Globals.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/Goal.h"
#include "level/goals/GoalManager.h"
#include "liveops/chests/Component_Lumo_VictoryChestsEntryButton.h"
#include "liveops/chests/EggNestChestMap.h"
#include "liveops/chests/VictoryChestManager.h"
#include "liveops/quest/DailyQuestManager.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "support/Dragons.h"
#include "support/Owned.h"
#include "support/Tapping.h"
#include "support/players/Merger.h"
#include "support/services/Arrivals.h"
#include "support/services/Payments.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/menus/Component_Lumo_BringHomeMenu.h"
#include "ui/menus/Component_Lumo_BringHomeMenuItem.h"
#include "world/map/Component_Lumo_LevelLootWorldButton.h"

#include <gmock/gmock.h>

using engine::Ref;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;
using Menu = Component_Lumo_BringHomeMenu;
using Row = Component_Lumo_BringHomeMenuItem;
using Names = std::vector<std::string>;

namespace {

constexpr const char *LEVEL = "Level_Grasslands_3";
constexpr const char *EGG = "Dragon_Grass_0";
constexpr const char *COIN = "Magic_Coin_2_Root";
constexpr const char *FREE_ITEM = "Green_Tree_2";

// The returned definition is the shared one, so a test that writes a cost or flag through it
// changes the kind for the board and the menu alike.
engine::Def<MatchObjectDefinition> Kind(const std::string &name) {
	return MatchObjectDefinition::Definitions[name];
}

// A level with an empty board and four places in its menu. The egg is free, and nothing else is left to chance.
class Visit : public Journey {
public:
	// The default departure puts the visit in LEVEL with tips off. A test may pass its own, as the
	// one for the narrow screen does, but the place must stay LEVEL, because the member below
	// always points at that level's data.
	explicit Visit(Departure departure = {.place = LEVEL, .tips = false}) : Journey(departure) {
		Run(0.5f);
		// No goal drops its reward on the board.
		GoalManager::DisableGoalProgression();
		ClearBoard();
		Run(4);
		// A chance of 1 makes the egg certain and a chance of 0 rules the other offers out, so the
		// rows can be compared name by name.
		Globals::k_pickAndChoose_BasicEggIsFreeChance_VictoryChest = 1;
		Globals::k_rareEggChance = LevelData::k_chanceOfFreeEggChest = 0;
		Globals::k_pickAndChoose_EliteNestChance = Globals::k_pickAndChoose_ExaltedNestChance = 0;
		// The star total sets the number of places: two at 0 stars, four at 25, more at 75. Tests
		// that need room for more rows raise it.
		LevelDataManager::TotalLevelStarsEarned = 25;
		level.PremiumRewardChance = 0;
		// With -1 the egg, the coins and the free item can all be free at once. Tests that want
		// fewer free rows set a limit of 0 or more.
		level.MaxFreeLoot = -1;
		// Lowest and highest count are the same, so one coin row always stands for exactly three
		// coins.
		level.FreeCoin_CountRange = RangeI(3, 3);
		// Without names in this list no victory chest is won, which would otherwise add a row or
		// fill a slot.
		level.TimedChests_BasicSize.clear();
	}

	// Goes straight to the last step of a win, so that nothing grows on the board.
	static void Win() {
		// The state is written after LevelCompleted, so that it replaces whatever step the win
		// began with, and before the menu is set up from it. Rows follow the settings of this
		// moment: change the level, the globals and the board first, or call OfferAgain
		// afterwards.
		Game::Instance->LevelCompleted();
		Current()->m_completedState = LevelCompleteStateID::BringHomeMenu;
		InLevel_UIEventHandler::SetUpBringHomeMenuState();
	}

	// A reference into the shared level data, so writes reach the menu. It is bound after Journey
	// is constructed and before the constructor body, which already writes through it.
	LevelData &level = *LevelDataManager::LevelData[LEVEL];
};

// A price follows the kind, unless the row is free.
Names Offered() {
	// Keeps the order of the rows. A free egg reads "Dragon_Grass_0", the same egg at five gems
	// "Dragon_Grass_0 5", so one string checks both kind and price.
	Names names;
	for (Ref<Row> row : Menu::Lumo_MenuItems)
		names.push_back(row->m_drawnObjectDef->PrefabName + (row->m_free ? "" : " " + row->m_labelCost->Text()));
	return names;
}

// Builds the menu a second time from the present settings, without another win. It needs a menu
// that Win has opened. Rows fetched earlier are destroyed here, so ask RowOf again afterwards.
Names OfferAgain() {
	for (Ref<Row> row : Menu::Lumo_MenuItems)
		engine::Destroy(row->Object());
	// The old rows and the menu's own state go first and a frame passes, so that the new list
	// holds none of the old rows.
	Menu::SceneChangeCleanup();
	Journey::Run(Journey::FRAME);
	Menu::TriggerBringHomeMenu();
	return Offered();
}

// Gives the first row of the kind. A missing row throws with its name, which ends the test there
// instead of failing later on an empty Ref.
Ref<Row> RowOf(const std::string &kind) {
	for (Ref<Row> row : Menu::Lumo_MenuItems)
		if (row->m_drawnObjectDef->PrefabName == kind)
			return row;
	throw std::runtime_error("The menu has no row for " + kind);
}

// Without the chest that the first win of this level frees, whatever is ticked.
Names Waiting() {
	// Reads the saved goods and not the menu, so a name appears here only once it has been stored.
	// Without a save the list is empty.
	Names names;
	if (std::shared_ptr<SaveData_BringHome> goods = HwSaveLoad::LoadBringHomeData())
		for (const auto &object : goods->m_drawnObjectsData)
			names.push_back(object->m_prefabName);
	// Removes every entry of that name, so this list cannot be used to check a Treasure_Chest that
	// was chosen.
	std::erase(names, "Treasure_Chest");
	return names;
}

// With 70 gems, and rows for a statue of 40, a flower of 45 and the free coins.
void WinWithPrices(Visit &visit) {
	// The sums are chosen so that either row can be paid but not both: 70 - 40 leaves 30, which is
	// less than 45.
	Currencies::SetPremium(70);
	// The egg is neither free nor for sale, so it gets no row and the menu has exactly three.
	Globals::k_pickAndChoose_BasicEggIsFreeChance_VictoryChest = Globals::k_pickAndChoose_ChanceOfBasicEggIfNotFree = 0;
	// One free row is allowed, and with the egg gone it falls to the coins.
	visit.level.MaxFreeLoot = 1;
	Kind("Wyrm_Statue_3")->TakeHomeCost = 40;
	Kind("Dreamflower_3")->TakeHomeCost = 45;
	PutAtRest("Wyrm_Statue_3");
	PutAtRest("Dreamflower_3");
	visit.Win();
}

} // namespace

TEST(TakeHome, OpensFromTheThirdGrasslandsOnAndLeavesTheStarsAlone) {
	Journey journey({.place = "Level_Grasslands_2", .tips = false});
	Game::Instance->LevelCompleted();
	// The check inside the lambda runs at each poll, so a menu that opened only briefly on the way
	// to the map would still fail the test.
	EXPECT_TRUE(Journey::Wait([] {
		EXPECT_FALSE(Menu::IsOpen());
		Merger::Tap({640, 360});
		return Journey::Place() == "map";
	}));
	journey.Arrive();

	journey.Enter(LEVEL);
	LevelData &level = *LevelDataManager::LevelData[LEVEL];
	// Fulfils one star goal by hand, so that the win has at least one star to lose.
	level.ActiveStarGoals[0]->SetSatisfactionCount(level.ActiveStarGoals[0]->TimesToComplete);
	Game::Instance->LevelCompleted();
	ASSERT_TRUE(Journey::Wait([] {
		Merger::Tap({640, 360});
		return Menu::IsOpen();
	}));
	TakePicture("take-home");
	EXPECT_EQ(TextOf("TakeHome/Ticked"), "0/" + std::to_string(Menu::Lumo_MenuItems.size()));
	// Read while the menu is still open, to be compared with what the level has recorded after the
	// way to the map.
	int stars = level.GoalsCompleteInCurrentStarSet();
	Tap("TakeHome/Done");
	journey.Arrive();
	EXPECT_EQ(Journey::Place(), "map");
	EXPECT_GE(stars, 1);
	EXPECT_EQ(level.MaxStarsAchieved, stars);
	// The count is -1 when nothing was taken and nothing waits; with goods it is their number,
	// such as 6 in a later test.
	EXPECT_EQ(Component_Lumo_LevelLootWorldButton::CurrentLevelRewardCount, -1);
	EXPECT_THAT(Waiting(), IsEmpty());
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(TakeHome, TheLastPlaceGoesToTheBoardAndADragonIsNeverLeftOut) {
	Visit visit;
	for (const char *plant : {"Dreamflower_2", "Dreamflower_3", "Green_Tree_3", "Plum_Hedge_1"})
		PutAtRest(plant);
	// The lantern lies on the board like the plants but must never get a row, however often the
	// menu is drawn.
	PutAtRest("Sun_Lantern_1");
	Hatch();
	visit.Win();
	std::set<size_t> sizes;
	// The last place is drawn by chance, so the menu is built 25 times. Egg, coins and free item
	// take three places and the dragon follows them each time. Some draws end there with 4 rows,
	// others add a plant as the fifth, and both sizes must turn up.
	for (int i = 0; i < 25; i++) {
		Names rows = OfferAgain();
		sizes.insert(rows.size());
		EXPECT_THAT(rows, testing::Not(testing::Contains(HasSubstr("Lantern"))));
		// Cuts off the fifth row, whose kind varies, and leaves the four that must not.
		rows.resize(4);
		EXPECT_THAT(rows, ElementsAre(EGG, COIN, FREE_ITEM, std::string(HATCHLING) + " 15"));
	}
	EXPECT_THAT(sizes, ElementsAre(4, 5));
}

TEST(TakeHome, TheAllowanceAndTheFreeLimitDecideTheRows) {
	Visit visit;
	// A forced kind gets its row on top of the places, so it does not push others out.
	Kind("Wyrm_Statue_2")->ForceIntoTakeHomeList = true;
	for (const char *kind : {"Treasure_Chest", "Wyrm_Statue_2", "Dreamflower_3"})
		PutAtRest(kind);
	Kind("Wyrm_Statue_2")->CreationScore = 1000;
	// Lets the egg be offered at a price whenever it may not be free.
	Globals::k_pickAndChoose_ChanceOfBasicEggIfNotFree = 1;
	visit.Win();
	const std::string chest = "Treasure_Chest", statue = "Wyrm_Statue_2 4", flower = "Dreamflower_3 4";

	// Egg and coins fill the two places. Chest and statue come in addition, and the flower finds
	// no room.
	LevelDataManager::TotalLevelStarsEarned = 0;
	EXPECT_THAT(OfferAgain(), ElementsAre(EGG, chest, statue, COIN)) << "two places, and forced ones in reverse";

	LevelDataManager::TotalLevelStarsEarned = 25;
	// With no free rows allowed the egg costs 5 and the coins vanish, which makes room for the
	// flower. The forced chest still has no price, so it does not count against the limit.
	visit.level.MaxFreeLoot = 0;
	EXPECT_THAT(OfferAgain(), ElementsAre("Dragon_Grass_0 5", chest, statue, flower));

	visit.level.MaxFreeLoot = 2;
	// This takes the flower out, and it stays set for the last case too. The limit of 2 is used up
	// by egg and coins, so the free item is missing here and returns when the limit is 3.
	visit.level.CreationLootDisabled = true;
	EXPECT_THAT(OfferAgain(), ElementsAre(EGG, chest, statue, COIN));

	LevelDataManager::TotalLevelStarsEarned = 75;
	visit.level.MaxFreeLoot = 3;
	// Now everything that was left to chance is certain, to see the longest menu and its order.
	// Five of the nine rows carry no price although the limit is 3, so not every free row counts
	// against it.
	visit.level.PremiumRewardChance = LevelData::k_chanceOfFreeEggChest = Globals::k_rareEggChance = 1;
	Globals::k_pickAndChoose_EliteNestChance = Globals::k_pickAndChoose_ExaltedNestChance = 1;
	*EggNestChestMap::Map["Dragon_Sharp_0"] = {"Dragon_Sharp_0", "", "Egg_Chest", "Egg_Chest"};
	EXPECT_THAT(OfferAgain(), ElementsAre("Dragon_Sharp_0", "Treasure_Chest_Large 10", "Egg_Chest", chest, statue, COIN,
										  FREE_ITEM, "Dragon_Sharp_Nest 25", "Dragon_Grass_Nest 12"));
	visit.Run(1);
	TakePicture("take-home-full");
	EXPECT_THAT(visit.Reports(), IsEmpty());
}

TEST(TakeHome, ARowTellsItsRarityAndWhoWantsIt) {
	Visit visit;
	LevelDataManager::TotalLevelStarsEarned = 300;
	visit.level.MaxFreeLoot = 2;
	// All goals of the chain ask for the same flower, so it does not matter which of them is
	// active when the row looks for its mark.
	for (engine::Def<Goal> goal : LevelDataManager::LevelData["Level_Home"]->GoalChainA())
		goal->PrefabName = "Dreamflower_2";
	// The daily quest asks for the coins, which must light a different mark from the one for
	// goals.
	Game::Instance->DailyQuestManager_->quest.activeQuestInfo = {.requestedItemId = COIN};
	PutAtRest("Dreamflower_2");
	PutAtRest("Dreamflower_4");
	visit.Win();
	visit.Run(1);
	TakePicture("take-home-marks");

	Ref<Row> rare = RowOf("Dreamflower_4"), common = RowOf("Dreamflower_2"), coins = RowOf(COIN);
	EXPECT_EQ(rare->m_rarityLabel->Text(), "Rare!");
	EXPECT_EQ(rare->m_labelLevel->Text(), "Level 4");
	EXPECT_TRUE(rare->m_doubleStarDecoration->IsActive() && rare->m_rays->IsActive());
	// A row for a single thing shows no count; only the coins, three in one row, show "x 3".
	EXPECT_FALSE(rare->m_singleStarDecoration->IsActive() || rare->m_goalNeeds->IsActive() ||
				 rare->m_objCount->IsActive());
	EXPECT_EQ(common->m_rarityLabel->Text(), "Common");
	EXPECT_TRUE(common->m_goalNeeds->IsActive());
	EXPECT_FALSE(common->m_rays->IsActive() || common->m_singleStarDecoration->IsActive());
	EXPECT_TRUE(coins->m_mirtNeeds->IsActive());
	EXPECT_EQ(TextOf("TakeHome/Count"), "x 3");
}

TEST(TakeHome, ATickPaysAtOnceAndTheBackKeyBelongsToWhatLiesOnTop) {
	Visit visit;
	WinWithPrices(visit);
	// 70 - 40 = 30: the gems leave the purse with the tick and not with Done.
	Tap(RowOf("Wyrm_Statue_3")->Object());
	EXPECT_EQ(Currencies::Premium(), 30);
	EXPECT_EQ(TextOf("TakeHome/Ticked"), "1/3");
	visit.Run(0.5f);
	TakePicture("take-home-ticked");

	// The flower costs 45 and only 30 are left, so instead of a tick comes the dialog about
	// missing gems.
	Tap(RowOf("Dreamflower_3")->Object());
	visit.Run(0.5f);
	EXPECT_THAT(TextOnScreen(), HasSubstr(ScriptLocalization::Script::Dialog_NotEnoughGems_Title()));
	// The first back key answers that dialog and leads to the store, the second closes the store.
	// Neither may reach the menu beneath.
	PressBack();
	ASSERT_TRUE(visit.Wait([] { return IsShown("GemStore"); }));
	PressBack();
	visit.Run(0.5f);
	ASSERT_TRUE(Menu::IsOpen() && IsShown("TakeHome"));
	// A second tap takes the tick back and returns the 40 gems.
	Tap(RowOf("Wyrm_Statue_3")->Object());
	EXPECT_EQ(Currencies::Premium(), 70);

	Game::NoPurchaseModeOn = true;
	// Without purchases a free row can still be ticked, while the statue is locked and shown as
	// too dear although 70 gems would pay for it.
	Tap(RowOf(COIN)->Object());
	EXPECT_FALSE(RowOf("Wyrm_Statue_3")->m_button->Enabled());
	EXPECT_EQ(RowOf("Wyrm_Statue_3")->m_labelCost->Color_(), Currencies::Color_CurrencyTextUnaffordable);
	EXPECT_EQ(TextOf("TakeHome/Ticked"), "1/3");
	visit.Run(0.5f);
	TakePicture("take-home-no-purchases");

	// With nothing on top the back key counts as Done, so the ticked coins go along: one row,
	// three coins.
	PressBack();
	visit.Arrive();
	EXPECT_THAT(Waiting(), ElementsAre(COIN, COIN, COIN));
	EXPECT_EQ(Currencies::Premium(), 70);
	EXPECT_THAT(visit.Reports(), IsEmpty());
}

TEST(TakeHome, WhoTakesNothingStillSeesOnTheMapWhatWaits) {
	Visit visit;
	// Stored before the win, as if left from an earlier one. The chest on the map must count it
	// although this menu adds nothing.
	SaveLoad::AddItemToSavedBringHomeRewards("Dreamflower_2");
	visit.Win();
	Tap("TakeHome/Done");
	visit.Arrive();
	EXPECT_EQ(TextOf("LootChest"), "1");
	EXPECT_THAT(visit.Reports(), IsEmpty());
}

TEST(TakeHome, WhatIsTickedJoinsWhatWaitsAndFallsInTheCampOnce) {
	Visit visit;
	Currencies::SetPremium(70);
	SaveLoad::AddItemToSavedBringHomeRewards("Dreamflower_2");
	SaveLoad::AddItemToSavedBringHomeRewards("Dreamflower_3");
	// The brackets look like colour markup. The name must come through as plain text in the menu,
	// in the save and in the camp.
	Hatch()->FirstName = "Pip [ff0000]";
	visit.Win();
	Tap(RowOf(COIN)->Object());
	// Drags the list to the left to bring the dragon's row under the finger.
	DragFromTo({900, 360}, {400, 360});
	Tap(RowOf(HATCHLING)->Object());
	EXPECT_EQ(TextOf("TakeHome/DragonName"), "Pip [ff0000]");
	visit.Run(0.5f);
	TakePicture("take-home-dragon");
	// Drops the earlier reports, so that the ones counted below belong to this choice.
	ForgetArrivals();

	// The button, the back key and another tap, all in one frame.
	for (int i = 0; i < 2; i++)
		InLevel_UIEventHandler::Instance()->DoneWithBringHomeMenuClicked();
	// If this tap still counted, it would untick the dragon and give its 15 gems back.
	RowOf(HATCHLING)->m_button->Click();
	// Two flowers that waited, three coins and one dragon make six. A second Done that counted
	// would make it more.
	EXPECT_EQ(Component_Lumo_LevelLootWorldButton::CurrentLevelRewardCount, 6);
	visit.Arrive();
	EXPECT_EQ(Currencies::Premium(), 55);
	Names told;
	// One report for each of the four rows: egg and free item not taken, the coins taken for
	// nothing, the dragon taken for 15.
	for (const Report &report : ArrivedReports("level taken"))
		told.push_back(report.Values("taken price"));
	EXPECT_THAT(told, UnorderedElementsAre("False 0", "True 0", "False 0", "True 15"));

	// Visit switched this off for its own level; the camp is entered with goals at work again.
	GoalManager::EnableGoalProgression();
	visit.Enter("Level_Home");
	visit.Run(3);
	Names inOrb;
	// Only orbs that hold level rewards are looked into. A dragon is listed by its own name and
	// anything else by its kind, which shows that the very dragon came along.
	for (Ref<DrawnObject> orb : DrawnObject::GetAllDrawnObjects())
		if (orb->HasCustomLoot() && orb->CustomLootBundle()->IsLevelReward)
			for (const auto &object : orb->CustomLootBundle()->InstanceLoot)
				inOrb.push_back(object->m_exists_monsterData ? object->m_monsterData.m_name : object->m_prefabName);
	EXPECT_THAT(inOrb, UnorderedElementsAre("Dreamflower_2", "Dreamflower_3", COIN, COIN, COIN, "Pip [ff0000]"));
	EXPECT_THAT(visit.Reports(), IsEmpty());
}

TEST(TakeHome, ADragonLeavesItsLoadBehindAndThePlayersOwnAreNotForSale) {
	constexpr const char *LOAD = "Sun_Lantern_2", *OWN = "Dragon_Sharp_1_Root";
	Visit visit;
	Currencies::SetPremium(500);
	LevelDataManager::TotalLevelStarsEarned = 300;
	// Lets the carried lantern have a row of its own, so that dragon and load can both be chosen.
	Kind(LOAD)->CanTakeHome = true;
	// A dragon whose home is the camp belongs to the player already and must not be offered.
	Hatch(OWN)->m_homeLevelID = "Level_Home";
	Ref<Monster> dragon = Hatch();
	Ref<DrawnObject> load = DrawnObject::Create(LOAD);
	dragon->CarryAndDrop(load);
	dragon->m_idleTimer.TimeTravelTo(100);
	visit.Win();
	EXPECT_THAT(Offered(), testing::Not(testing::Contains(HasSubstr(OWN))));
	// Calls the rows directly, so they need not be in view for a tap.
	for (const char *kind : {HATCHLING, LOAD})
		RowOf(kind)->Event_Pressed();
	Tap("TakeHome/Done");
	visit.Arrive();

	visit.Enter("Level_Home");
	visit.Run(3);
	EXPECT_EQ(Owned(LOAD), 1);
	for (Ref<DrawnObject> orb : DrawnObject::GetAllDrawnObjects())
		if (orb->HasCustomLoot() && orb->CustomLootBundle()->IsLevelReward)
			while (orb && orb->HasCustomLoot()) {
				// Each tap may release only part of the loot, so it goes on until the orb is
				// empty. The orb can vanish on the last tap, which is why the loop tests the Ref
				// first.
				orb->ConfirmedTap();
				visit.Run(0.5f);
			}
	visit.Run(3);
	EXPECT_THAT(Living(HATCHLING), testing::SizeIs(1));
	ASSERT_THAT(Living(LOAD), testing::SizeIs(1));
	// The lantern must lie free in the camp. A second one, or one still in the dragon's grip,
	// would mean that the load travelled with its carrier.
	EXPECT_TRUE(Living(LOAD).at(0)->IsInADraggableState());
	EXPECT_THAT(visit.Reports(), IsEmpty());
}

TEST(TakeHome, GemsCanBeBoughtOverTheMenuAndWhatDiesBehindItStillGoesHome) {
	std::string gemsAfterBuying = Live([] {
		Visit visit;
		WinWithPrices(visit);
		Tap(RowOf("Wyrm_Statue_3")->Object());
		OpenGemStore();
		Order("small");
		PayInWindow();
		// Passes the balance out of the lambda. The 40 for the statue are already gone from it.
		Tell(std::to_string(Currencies::Premium()));
		ASSERT_TRUE(visit.Wait([] {
			PressBack();
			Journey::Run(0.5f);
			return !ModalDialogCounter::AreAnyPopupsShowing();
		}));
		ASSERT_TRUE(Menu::IsOpen());
		Tap(RowOf("Dreamflower_3")->Object());
		// The flower is ticked and paid, then leaves the board while the menu is open. What was
		// paid for must arrive all the same.
		ThingsOf("Dreamflower_3").at(0)->DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
		visit.Run(2);
		Tap("TakeHome/Done");
		EXPECT_THAT(visit.Reports(), IsEmpty());
	});
	Journey journey({.tips = false});
	// Only the flower's 45 are still to be paid after the balance was told, so the size of the gem
	// pack need not be known here.
	EXPECT_EQ(Currencies::Premium(), std::stoi(gemsAfterBuying) - 45);
	EXPECT_THAT(Waiting(), testing::IsSupersetOf({"Wyrm_Statue_3", "Dreamflower_3"}));
}

TEST(TakeHome, AChoiceThatIsCutShortCostsNothing) {
	Live([] {
		Visit visit;
		WinWithPrices(visit);
		Tap(RowOf("Wyrm_Statue_3")->Object());
		// At this moment the purse shows 30 and nothing has been confirmed. The next start must
		// find 70, so the tick alone may not be saved as spent.
		engine::Engine::Quit();
	});
	Journey journey({.tips = false});
	EXPECT_EQ(Currencies::Premium(), 70);
	EXPECT_THAT(Waiting(), IsEmpty());
}

TEST(TakeHome, GemsOnHoldComeBackWhenTheSceneChangesOverTheMenu) {
	Visit visit;
	WinWithPrices(visit);
	Tap(RowOf("Wyrm_Statue_3")->Object());
	ASSERT_EQ(Currencies::Premium(), 30);
	// Leaves without Done. The 40 gems of the ticked statue must return to the purse, and the
	// statue must not go home.
	Game::Instance->Request_LoadWorldMap();
	visit.Arrive();
	EXPECT_EQ(Currencies::Premium(), 70);
	EXPECT_THAT(Waiting(), IsEmpty());
}

TEST(TakeHome, KilledRightAfterDoneLeavesPriceGoodsAndWinEachOnce) {
	Live([] {
		Visit visit;
		WinWithPrices(visit);
		Tap(RowOf("Wyrm_Statue_3")->Object());
		InLevel_UIEventHandler::Instance()->DoneWithBringHomeMenuClicked();
	});
	Journey journey({.place = "map", .tips = false});
	// The end can come before or after the level's save is removed. If it is still there, loading
	// it must finish the win and lead to the map, without a second price, statue or win.
	if (Level::LevelSaveFileExists(LEVEL)) {
		Game::Instance->LoadLevel(LEVEL);
		journey.Wait([] { return Journey::Place() == "map" && !Level::LevelSaveFileExists(LEVEL); });
	}
	EXPECT_EQ(Currencies::Premium(), 30);
	EXPECT_THAT(Waiting(), ElementsAre("Wyrm_Statue_3"));
	EXPECT_EQ(LevelDataManager::LevelData[LEVEL]->TimesWon, 1);
}

TEST(TakeHome, KindsThatAreMissingGetNoRowAndWithoutRowsTheMapComes) {
	Visit visit;
	Globals::k_rareEggChance = 1;
	// The rare egg is certain but has no kind, the chests name kinds that do not exist, and no
	// free row is allowed. So no row is left, and an empty menu must not open.
	visit.level.RareRewardEgg = nullptr;
	visit.level.MaxFreeLoot = 0;
	visit.level.TimedChests_BasicSize = visit.level.TimedChests_BigSize = {"Gone", "Gone", "Gone"};
	visit.Win();
	EXPECT_FALSE(Menu::IsOpen());
	EXPECT_TRUE(Journey::Wait([] { return Journey::Place() == "map"; }));
	EXPECT_THAT(visit.Reports(), IsEmpty());
}

// The tap that leads on from the score is often a double one.
TEST(TakeHome, ASecondTapDoesNotEndTheMenu) {
	Visit visit;
	visit.Win();
	// The tap at 0.2 seconds falls on Done but comes too early to count. The one half a second
	// later does.
	visit.Run(0.2f);
	TapAt(OnScreen(Shown("TakeHome/Done")));
	visit.Run(0.5f);
	EXPECT_TRUE(Menu::IsOpen());
	Tap("TakeHome/Done");
	EXPECT_FALSE(Menu::IsOpen());
}

TEST(TakeHome, AVictoryChestFliesToAFreeSlotAndElseIsForSale) {
	Visit visit;
	engine::Def<MatchObjectDefinition> chest = Kind("Egg_Chest");
	chest->TimedUnlockSeconds = 12 * 3600;
	visit.level.TimedChests_BasicSize = visit.level.TimedChests_BigSize = {"Egg_Chest", "", ""};
	// Two chests are in the slots already, so the one that is won takes the third as soon as the
	// menu opens, before its icon has flown there.
	VictoryChestManager::AddNewChestToInventory("Egg_Chest");
	VictoryChestManager::AddNewChestToInventory("Egg_Chest");
	visit.Win();
	Ref<Row> row = RowOf("Egg_Chest");
	EXPECT_EQ(VictoryChestManager::NumberOfOccupiedSlots(), 3);
	Tap(row->Object());
	// The won chest is not a choice: it is already in its slot, and a tap must not tick it.
	EXPECT_FALSE(row->m_selected);
	EXPECT_EQ(TextOf("TakeHome/UnlockTime"), "12h");
	EXPECT_TRUE(IsShown("TakeHome/Lucky"));

	// The distance on screen between the row's icon and the button for the chests; depth is left
	// out.
	auto wayLeft = [&] {
		return (row->m_drawnMainIcon->Object()->Position() -
				Component_Lumo_VictoryChestsEntryButton::GetChestTransform()->Position())
			.XY()
			.Length();
	};
	float way = wayLeft();
	visit.Run(0.1f);
	// The icon rests at first: after 0.1 seconds it has moved by at most a hundredth of the way.
	// Then it must set off and be collected.
	EXPECT_NEAR(wayLeft(), way, way / 100);
	EXPECT_TRUE(Journey::Wait([] { return IsShown("TakeHome/Collected"); }, 1));
	EXPECT_LT(wayLeft(), way / 2);
	TakePicture("take-home-chest");

	// One hour less than before, and the lucky mark seen at 12 hours must be gone.
	chest->TimedUnlockSeconds = 11 * 3600;
	chest->TapBehavior->OnTapGemCost = 1200;
	Currencies::SetPremium(1250);
	// Lets the menu deal with the chest anew. The three slots are full now, so it becomes a row
	// with a price.
	visit.Current()->VictoryChestCollected = false;
	EXPECT_EQ(OfferAgain().front(), "Egg_Chest 1,200");
	Tap(RowOf("Egg_Chest")->Object());
	EXPECT_FALSE(IsShown("TakeHome/Lucky"));
	// 1250 - 1200 = 50.
	EXPECT_EQ(Currencies::Premium(), 50);
	Tap("TakeHome/Done");
	ASSERT_THAT(Waiting(), ElementsAre("Egg_Chest"));
	// The price in the menu was the price for opening, so the chest must remember that it is paid.
	EXPECT_TRUE(HwSaveLoad::LoadBringHomeData()->m_drawnObjectsData[0]->m_onTapCostPaid);
	EXPECT_THAT(visit.Reports(), IsEmpty());
}

TEST(TakeHome, LeavesTheGemsAndTheChestsFreeOnTheNarrowestScreen) {
	Visit visit({.place = LEVEL, .width = 960, .tips = false});
	visit.Win();
	visit.Run(1);
	TakePicture("take-home-narrow");
	// Bounds in world units let widgets from different parts of the interface be compared.
	auto bounds = [](Ref<engine::SceneObject> object) { return object->Get<engine::Widget>()->WorldBounds(); };
	EXPECT_LT(bounds(Shown("TakeHome/Header")).max.y, bounds(Shown("Purse/Premium")).min.y);
	EXPECT_LT(bounds(Shown("TakeHome")).max.x, bounds(Shown("Place_VictoryChests")).min.x);
}

TEST(TakeHome, EveryLevelButCampChallengesAndEventsHasRewards) {
	Journey journey;
	// Compares both ways: a normal level without rewards fails, and so does a camp, challenge or
	// event level that has them.
	for (const auto &[id, level] : LevelDataManager::LevelData)
		EXPECT_EQ(level->HasPickAndChooseRewards(),
				  !level->IsAHomeArea && !level->IsChallenge && !level->IsEventLevel())
			<< id;
}
