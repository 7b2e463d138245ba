// Whenever the game dies, purse, dragons and board come back as they were at one and the same moment.

#include "app/Game.h"
#include "app/LastSave.h"
#include "app/player/Handover.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "cloud/CloudFiles.h"
#include "creatures/dragons/OwnedMonsterManager.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "liveops/chests/VictoryChestManager.h"
#include "save/records/SaveData_PlayerData.h"
#include "support/DataFolder.h"
#include "support/DatabaseWrites.h"
#include "support/Dragons.h"
#include "support/Owned.h"
#include "support/Shops.h"
#include "support/Tapping.h"
#include "sync/HwSyncManager.h"
#include "ui/menus/Component_Lumo_BringHomeMenu.h"
#include "world/map/WorldMapManager.h"

#include <gmock/gmock.h>

#include <algorithm>

using engine::Ref;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

constexpr const char *CAMP = "Level_Home";

// The purse, the dragons, and what stands in the camp, a line for each. Paid chests are marked, and the ship that an
// entry may bring is left out.
std::string Moment() {
	// Sorted, because the order of the objects need not be the same after loading. Equal things
	// keep a line each, so a lost or doubled one shows.
	std::vector<std::string> things;
	for (Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects())
		if (thing->ShouldSave() && !thing->Definition->IsFog && thing->Definition->PrefabName != "Mirt_Ship")
			things.push_back(thing->Definition->PrefabName + (thing->m_onTapCostPaid ? " (paid)" : ""));
	std::ranges::sort(things);
	std::string text = engine::ToText(Currencies::Premium()) + " gems, " + engine::ToText(Currencies::Emblems()) +
					   " coins, " + engine::ToText(OwnedMonsterManager::GetOwnedMonstersCount()) + " dragons\n";
	for (const std::string &thing : things)
		text += thing + "\n";
	return text;
}

// ---- What saves the player's files ----

void RefillEnergy() {
	// Each tap needs what the one before has brought up, hence the half seconds between them. None
	// follows the last tap: the caller decides when the next frame comes.
	Currencies::SetEnergy(0);
	Tap("Purse/Energy");
	Journey::Run(0.5f);
	Tap("Refill");
	Journey::Run(0.5f);
	Tap("Confirm");
}

void LookAtALimitedRow() {
	OpenShop("Chests");
}

void UnlockAVictoryChest() {
	VictoryChestManager::AddNewChestToInventory("VictoryChest_Meadow_T1");
	VictoryChestManager::StartUnlocking(0);
}

// ---- What the player does on the board ----

void PayForAChest() {
	// Throws when no chest stands in the camp, so the errand has to list one.
	TapThing(ThingsOf("Egg_Chest").at(0));
	Journey::Run(0.5f);
	Tap("Confirm");
}

void PickUpGems() {
	TapThing(ThingsOf("Premium_3_Root").at(0));
}

void MergeTheLastDragons() {
	// Takes every dragon there is. The errand hatches three of one kind, which must leave exactly
	// one nest.
	MergeDragons({Monster::Monsters.begin(), Monster::Monsters.end()});
	ASSERT_THAT(ThingsOf("Dragon_Crimson_Elder_Nest"), SizeIs(1));
}

void PackTheOnlyDragon() {
	ASSERT_TRUE(Monster::Monsters.at(0)->GoIntoLootOrb());
}

// The things are put into the camp first. Then run changes board or purse, and save at once stores
// the player's files by a way of its own, with no frame between the two.
struct Errand {
	const char *name;
	std::vector<const char *> things;
	void (*run)();
	void (*save)();
};
const Errand ERRANDS[] = {
	{"PayForAChest", {"Egg_Chest"}, PayForAChest, RefillEnergy},
	{"PickUpGems", {"Premium_3_Root"}, PickUpGems, LookAtALimitedRow},
	{"MergeTheLastDragons",
	 {"Dragon_Crimson_4_Root", "Dragon_Crimson_4_Root", "Dragon_Crimson_4_Root"},
	 MergeTheLastDragons,
	 RefillEnergy},
	{"PackTheOnlyDragon", {"Dragon_Crimson_4_Root"}, PackTheOnlyDragon, UnlockAVictoryChest},
};

using OneTruthOf = testing::TestWithParam<Errand>;
INSTANTIATE_TEST_SUITE_P(, OneTruthOf, testing::ValuesIn(ERRANDS), [](const auto &info) { return info.param.name; });

} // namespace

// The text told inside Live is what the next start must show. It is taken after the frame that
// writes, so it describes what should have reached the disk.
TEST_P(OneTruthOf, BoardAndPurseAfterAKill) {
	std::string killed = Live([] {
		EmptyCamp camp;
		Monster::Cheat_AllAutonomyOn = false;
		Currencies::SetPremium(500);
		// Dragons have to hatch, other things are simply put down. The casts to void give both
		// branches one type.
		for (const char *thing : GetParam().things)
			std::string(thing).starts_with("Dragon") ? void(Hatch(thing)) : void(PutAtRest(thing));
		camp.Run(1);
		// A pause stores everything, so the disk holds the moment before the errand. If only the
		// purse or only the board were stored afterwards, the two would no longer match.
		engine::Engine::Pause(true);
		std::string before = Moment();
		GetParam().run();
		GetParam().save();
		// Saves wait for the end of the frame, so one has to pass before the kill.
		camp.Run(Journey::FRAME);
		// An errand that changed nothing would make the comparison after the restart worthless.
		EXPECT_NE(Moment(), before);
		EXPECT_THAT(camp.Reports(), IsEmpty());
		Tell(Moment());
	});
	// No place is asked for, so the save itself has to lead back to the camp.
	Journey journey({.tips = false});
	EXPECT_EQ(Journey::Place(), CAMP);
	EXPECT_EQ(Moment(), killed);
}

TEST(OneTruth, AFrameIsOneWriteHoweverOftenItSaves) {
	DatabaseWrites::Watch();
	EmptyCamp camp;
	auto savePlayer = [] { HwSaveLoad::SavePlayerData(SaveData_PlayerData::GetSaveDataObject()); };
	// Counts the writes of the work itself together with those of the frame that follows.
	auto writesOfFrame = [&](const std::function<void()> &work) {
		return DatabaseWrites::During([&] {
			work();
			camp.Run(Journey::FRAME);
		});
	};
	// An idle frame writes nothing, so whatever is counted below comes from the saves.
	EXPECT_EQ(writesOfFrame([] {}), 0);
	EXPECT_EQ(writesOfFrame([&] {
				  for (int row = 0; row < 20; row++)
					  savePlayer();
				  HwSaveLoad::SaveEssentials();
			  }),
			  1);
	// A purchase is stored at once, and takes along what has waited.
	EXPECT_EQ(writesOfFrame([&] {
				  savePlayer();
				  // One write inside and one in total: the purchase took the waiting save along
				  // and left nothing for the frame.
				  EXPECT_EQ(DatabaseWrites::During([&] { Handover::InOneWrite(savePlayer); }), 1);
			  }),
			  1);
	// What waits can be read.
	Currencies::SetPremium(345);
	savePlayer();
	EXPECT_EQ(HwSaveLoad::LoadPlayerData()->m_premium, 345);
	// What is saved later wins over what waits.
	Currencies::SetPremium(300);
	Handover::InOneWrite(savePlayer);
	// The save with 345 was still waiting when 300 was stored, and must not come back over it.
	EXPECT_EQ(HwSaveLoad::LoadPlayerData()->m_premium, 300);
	// No frame comes after a pause, which stores all by itself.
	auto pause = [] { engine::Engine::Pause(true); };
	// The first pause clears what still waits, so the second measures a bare pause. A waiting save
	// must then add no write of its own.
	pause();
	int writesOfPause = DatabaseWrites::During(pause);
	EXPECT_EQ(DatabaseWrites::During([&] {
				  savePlayer();
				  pause();
			  }),
			  writesOfPause);
}

// A copy from the cloud comes while the former game's camp is on the screen.
TEST(OneTruth, AReloadLeavesTheFormerBoardBehind) {
	std::string stored = Live([] {
		EmptyCamp camp;
		ASSERT_TRUE(PutAtRest("Wyrm_Statue_2"));
		engine::Engine::Pause(true);
		HwSaveLoad::FileDocuments copy;
		// The copy holds the camp with the first statue only, and stands in for what the cloud
		// would bring.
		for (const std::string &file : HwSyncManager::Instance->GetFilenames())
			copy.emplace_back(file, HwSyncManager::Instance->GetGameState(file));
		std::string before = Moment();

		// The second statue and the 999 gems belong to the former game. Their save is still
		// waiting when the files are replaced, and has to be dropped.
		ASSERT_TRUE(PutAtRest("Wyrm_Statue_3"));
		Currencies::SetPremium(999);
		HwSaveLoad::SaveEssentials();
		ASSERT_TRUE(HwSaveLoad::ReplaceAllFiles(std::move(copy)));
		Game::Instance->ReloadFromSave();
		// The former board is still there at this point, and saving it now would overwrite the
		// copy.
		HwSaveLoad::SaveEssentials();
		camp.Run(Journey::FRAME);
		// Tells the moment of the copy, not what the camp shows now.
		Tell(before);
	});
	Journey journey({.place = CAMP, .tips = false});
	EXPECT_EQ(Moment(), stored);
}

// The disk is well, but the guard of the player's progress has refused something.
TEST(OneTruth, TheScreenOfAFailureStoresNoPurseWithoutItsBoard) {
	std::string played = Live([] {
		EmptyCamp camp;
		ASSERT_TRUE(PutAtRest("Egg_Chest"));
		Currencies::SetPremium(500);
		camp.Run(1);
		engine::Engine::Pause(true);
		PayForAChest();
		// Told before anything fails: the chest is paid for and the gems are gone, and both must
		// be found together later.
		Tell(Moment());
		// Emptying the dragons' file is what brings up the screen of the failure.
		HwSaveLoad::ClearGameData(HwSaveLoad::MONSTERS);
		ASSERT_TRUE(camp.Wait([] { return Game::GameState == GameStateID::Error; }));
		// Three chances to store something from that screen: this save, the frame and the quit.
		// None may change the purse or the board on the disk.
		HwSaveLoad::SaveEssentials();
		camp.Run(1);
		engine::Engine::Quit();
		EXPECT_FALSE(LastSave::HasFailed());
	});
	Journey journey({.place = CAMP, .tips = false});
	EXPECT_EQ(Moment(), played);
}

// ---- What is on its way out ----

TEST(OneTruth, ASaveHoldsWhatComesOfAnythingThatDies) {
	// The successor is null where nothing is left behind.
	struct Death {
		const char *kind;
		DeathReasonID reason;
		const char *successor;
	};
	// No successor is itself among the dying, so exactly one of each can be expected afterwards.
	const Death DEATHS[] = {{"Green_Tree_3", DeathReasonID::HarvestedAway, "Green_Tree_1"},
							{"Green_Tree_4", DeathReasonID::Tapped, "Green_Tree_2"},
							{"Dreamflower_1", DeathReasonID::Sold, nullptr}};
	Live([&] {
		EmptyCamp camp;
		for (const Death &death : DEATHS)
			PutAtRest(death.kind);
		// The game quits without another frame, so the deaths are still under way when the camp is
		// stored. The save must hold the outcome, neither the old thing nor two of the new.
		for (const Death &death : DEATHS)
			ASSERT_TRUE(Living(death.kind).at(0)->TrySetToSetToDying(death.reason));
		engine::Engine::Quit();
	});
	Journey journey({.place = CAMP, .tips = false});
	for (const Death &death : DEATHS) {
		EXPECT_THAT(Living(death.kind), IsEmpty()) << death.kind;
		if (death.successor)
			EXPECT_THAT(Living(death.successor), SizeIs(1)) << death.kind;
	}
}

// The last save found it in the dragon's claws, and the shop saves the camp when it closes.
TEST(OneTruth, WhatADragonHasDroppedIsStoredOnce) {
	constexpr const char *LOAD = "Green_Tree_2";
	Live([] {
		EmptyCamp camp;
		Monster::Cheat_AllAutonomyOn = false;
		Ref<Monster> dragon = Hatch();
		dragon->CarryAndDrop(DrawnObject::Create(LOAD));
		OpenShop("Eggs");
		// Stores the camp while the tree is still carried. The drop that follows changes the
		// board, so the save on closing the shop must not count the tree both as carried and as
		// standing.
		engine::Engine::Pause(true);
		dragon->TryForceDropCarriedItem(true);
		CloseShop();
		EXPECT_THAT(Living(LOAD), SizeIs(1));
	});
	Journey journey({.place = CAMP, .tips = false});
	EXPECT_THAT(Living(LOAD), SizeIs(1));
}

// ---- Between two places ----

TEST(OneTruth, ALevelThatNeverLoadedCostsNoEnergy) {
	// The level is entered and never arrives, once with a proper quit and once with only a save
	// before the end.
	for (bool isClosed : {false, true}) {
		SCOPED_TRACE(isClosed ? "closed" : "killed");
		// A folder for each turn, so that the second does not start from the purse of the first.
		DataFolder folder;
		Live([&] {
			Journey journey({.place = "map", .tips = false});
			LevelDataManager::LevelData["Level_Start_2"]->EnergyCost = 2;
			Currencies::SetEnergy(5);
			ASSERT_TRUE(WorldMapManager::TryEnterLevelAndChargeProperEnergyCost("Level_Start_2", false, nullptr, {}));
			// 5 less the cost of 2. The next start has to give the 2 back, although 3 was in the
			// purse when it was saved.
			ASSERT_EQ(Currencies::Energy(), 3);
			isClosed ? engine::Engine::Quit() : HwSaveLoad::SaveEssentials();
		});
		Live([] {
			Journey journey({.place = "map", .tips = false});
			EXPECT_EQ(Currencies::Energy(), 5);
		});
	}
}

// A win is over only when the player has chosen what to take home.
TEST(OneTruth, AWinThatWasCutShortGoesOnAndGivesItsChestOnce) {
	constexpr const char *LEVEL = "Level_Grasslands_3";
	// The tap is part of the condition, so it is repeated until the menu is open.
	auto awaitMenu = [](Journey &journey) {
		return journey.Wait([] {
			TapAt({640, 20});
			return Component_Lumo_BringHomeMenu::IsOpen();
		});
	};
	auto chests = [] { return VictoryChestManager::NumberOfOccupiedSlots(); };
	for (bool hasMenu : {false, true}) {
		SCOPED_TRACE(hasMenu ? "killed in the menu" : "killed before the menu");
		DataFolder folder;
		Live([&] {
			Journey journey({.place = LEVEL, .tips = false});
			journey.Run(1);
			Game::Instance->LevelCompleted();
			if (hasMenu)
				ASSERT_TRUE(awaitMenu(journey));
			else
				journey.Run(3);
			// The chest comes with the menu: 0 before it, 1 once it is open.
			EXPECT_EQ(chests(), hasMenu);
			HwSaveLoad::SaveEssentials();
			journey.Run(Journey::FRAME);
		});
		Live([&] {
			Journey journey({.tips = false});
			// No place is asked for, so an unfinished win must lead back into its level.
			EXPECT_EQ(Journey::Place(), LEVEL);
			ASSERT_TRUE(awaitMenu(journey));
			// Holds for both turns: the first gets its chest only now, the second already had it
			// and must not get another.
			EXPECT_EQ(chests(), 1);
			// The win counts only after the choice is confirmed, so it is still 0 here and 1 once
			// the player is back in the world.
			EXPECT_EQ(LevelDataManager::LevelData[LEVEL]->TimesWon, 0);
			Tap("TakeHome/Done");
			ASSERT_TRUE(journey.Wait([] { return Game::InWorld(); }));
			journey.Arrive();
			EXPECT_EQ(LevelDataManager::LevelData[LEVEL]->TimesWon, 1);
			EXPECT_THAT(journey.Reports(), IsEmpty());
		});
	}
}
