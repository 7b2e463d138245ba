// The chests that won levels give: their button, their room, and their way into the camp.

#include "DailyRewards.h"
#include "economy/Currencies.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/log/CrashReporter.h"
#include "engine/widgets/Slider.h"
#include "foundation/Globals.h"
#include "framework/HwServices.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "liveops/chests/Component_Lumo_ModalVictoryChest_PurchaseConfirmationItem.h"
#include "liveops/chests/Component_Lumo_VictoryChestRoom_ChestItem.h"
#include "liveops/chests/EggNestChestMap.h"
#include "save/records/SaveData_Level.h"
#include "support/DatabaseWrites.h"
#include "support/Shops.h"
#include "support/Tapping.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/sound/Component_PlayingAudio.h"
#include "world/map/Component_Lumo_LevelInfoPanel.h"
#include "world/map/WorldMap_UIEventHandler.h"

using namespace DailyRewards;
using namespace VictoryChestManager;
using engine::Ref;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

constexpr const char *LEVEL = "Level_Grasslands_3";
constexpr const char *ROOM = "ModalDialog_VictoryChestRoom";
constexpr const char *QUESTION = "ModalDialog_VictoryChestRoom_PurchaseConfirmation";
// Half an hour or 3 gems, and three hours or 15 gems.
constexpr const char *QUICK = "VictoryChest_Meadow_T1";
constexpr const char *SLOW = "VictoryChest_Crag_T2";

// A player whose rewards are unlocked, with these chests in their slots.
class Winner : public Journey {
public:
	// The chests take the slots in the order given. The 20 gems pay for one slow chest at 15 and
	// leave 5. With no chests given, the slots keep what an earlier process stored.
	Winner(const std::string &place, std::vector<std::string> chests, double later = 0)
		: Journey({.tips = false, .later = later}) {
		LevelDataManager::LevelData[LEVEL]->TimesWon = 1;
		for (const std::string &chest : chests)
			AddNewChestToInventory(chest);
		Currencies::SetPremium(20);
		place == "map" ? LeaveForMap() : Enter(place);
	}
};

void OpenRoom() {
	Tap("VictoryChests/Face");
	Journey::Run(0.5f);
}

// The next frame runs a little before so much of the first slot's time has passed.
void SkipTo(double seconds) {
	// The time counts from the start of the first slot's unlocking, which must have begun.
	// Stopping about half a second early keeps the text steady: after 0.75 hours some 2h 15m 0.4s
	// are left, shown as 2h 15m 0s.
	Journey::SkipTime(seconds - chestsInventory[0].TimeSinceUnlockStarted().TotalSeconds() - 0.5);
	Journey::Run(0.1f);
}

Component_Lumo_LevelInfoPanel &ShowPanel(const std::string &level) {
	Component_Lumo_LevelInfoPanel &panel = *WorldMap_UIEventHandler::Instance()->LevelInfoPanelScript;
	panel.ShowForLevel(level);
	Journey::Run(0.6f);
	return panel;
}

// The sounds that begin within that time.
int NewSounds(float seconds) {
	// Every sound met is remembered, so one that lasts over many frames counts once. Looking in
	// each frame also catches those that end before the time is over.
	std::vector<Ref<Component_PlayingAudio>> heard = engine::Scenes::FindAll<Component_PlayingAudio>();
	size_t before = heard.size();
	for (float time = 0; time < seconds; time += Journey::FRAME) {
		for (Ref<Component_PlayingAudio> sound : engine::Scenes::FindAll<Component_PlayingAudio>())
			if (!std::ranges::count(heard, sound))
				heard.push_back(sound);
		Journey::Run(Journey::FRAME);
	}
	return int(heard.size() - before);
}

} // namespace

TEST(VictoryChests, AreShownByThePanelAndWonInTheLevel) {
	Journey journey({.place = "map", .tips = false});
	EXPECT_FALSE(IsShown("VictoryChests"));
	ShowPanel("Level_Start_1");
	EXPECT_FALSE(IsShown("LevelInfo/Chest"));
	TakePicture("panel-locked");

	journey.Enter(LEVEL);
	EXPECT_FALSE(IsShown("VictoryChests"));
	// With no chance of a rare egg, the win does not depend on luck.
	Globals::k_rareEggChance = 0;
	Win();
	ASSERT_TRUE(journey.Wait([] { return IsShown("TakeHome/Collected"); }, 3));
	EXPECT_EQ(TextOf("TakeHome/UnlockTime"), "30m");
	EXPECT_EQ(TextOf("VictoryChests"), "New!");
	TakePicture("chest-won");
	// Inside a level the button takes the tap but opens nothing, and it has to return to its full
	// size.
	OpenRoom();
	journey.Run(2);
	EXPECT_NEAR(Shown("VictoryChests")->LocalScale().x, 1, 0.01);
	EXPECT_FALSE(IsShown(ROOM));
	Tap("TakeHome/Done");
	ASSERT_TRUE(journey.Wait([] { return Game::InWorld(); }));
	journey.Arrive();
	EXPECT_EQ(chestsInventory[0].m_chestPrefabName, QUICK);
	EXPECT_TRUE(IsShown("VictoryChests"));

	Component_Lumo_LevelInfoPanel &panel = ShowPanel(LEVEL);
	auto alpha = [&] { return panel.VictoryChestIcon->DrawnObj()->Get<engine::SpriteRenderer>()->color.a; };
	TakePicture("panel-chest");
	EXPECT_EQ(TextOf("LevelInfo/Description"), "Meadow Chest\n0h 30m 0s");
	EXPECT_EQ(TextOf("LevelInfo/Guaranteed"), "Yours if you win!");
	EXPECT_EQ(alpha(), 1);
	EXPECT_EQ(TextOf("LevelInfo/B/Rarity"), "Common");
	// With the chest just won, these two fill all three slots. The panel is open already and has
	// to change its text and fade the icon without being shown again.
	AddNewChestToInventory(SLOW);
	AddNewChestToInventory(SLOW);
	EXPECT_EQ(TextOf("LevelInfo/Guaranteed"), "Chest slots full");
	EXPECT_EQ(alpha(), 0.5f);

	// The pointer is shared with the level's data, so each change below reaches the panel the next
	// time it is shown.
	auto stats = LevelDataManager::LevelData[CAMP]->HomeStats = std::make_shared<SaveData_HomeStats>();
	// Both borders are tried from either side: the second tier begins at 200 and the third at 375.
	for (auto [healed, tier] : {std::pair(199, "T1"), {200, "T2"}, {374, "T2"}, {375, "T3"}}) {
		stats->m_healedLand = healed;
		EXPECT_EQ(ShowPanel(LEVEL).VictoryChestIcon->PrefabNameOfDrawnObject(),
				  std::string("VictoryChest_Meadow_") + tier);
	}
	TakePicture("panel-full");
	LevelDataManager::LevelData[LEVEL]->TimedChests_BasicSize.clear();
	ShowPanel(LEVEL);
	TakePicture("panel-without-chest");
	EXPECT_FALSE(IsShown("LevelInfo/Chest"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(VictoryChests, HaveNoButtonOnTheMapBeforeTheFirstWin) {
	Journey journey({.place = LEVEL, .tips = false});
	journey.LeaveForMap();
	EXPECT_FALSE(IsShown("VictoryChests"));
}

TEST(VictoryChests, UnlockOneAtATimeByTheClock) {
	// The spy is hired before the chests are added, or it would miss that they were received.
	Spy &spy = Spy::Hire();
	Winner camp(CAMP, {SLOW, QUICK});
	OpenRoom();
	TakePicture("room-new");
	EXPECT_EQ(TextOf("Slot1/Bar"), "3h 0m 0s");
	EXPECT_TRUE(IsShown("Slot3/Empty"));
	EXPECT_FALSE(IsShown("Slot1/LootInfo"));
	Tap("Slot1/Unlock");
	SkipTo(0.75 * HOUR);
	for (const char *bar : {"Slot1/Bar", "VictoryChests/Bar"}) {
		EXPECT_EQ(TextOf(bar), "2h 15m 0s");
		// A quarter of the three hours is over, and the bar stands slightly further, at 0.26.
		EXPECT_NEAR(Shown(bar)->Get<engine::Slider>()->Value(), 0.26, 0.001);
	}
	// The price is still the full one after 45 minutes.
	EXPECT_EQ(TextOf("Slot1/Buy"), "15");
	// While the first chest unlocks, the second can only be skipped for gems.
	EXPECT_FALSE(IsShown("Slot2/Unlock"));
	camp.Run(2);
	TakePicture("room-unlocking");

	// The room comes back after the question.
	Tap("Slot2/Skip");
	camp.Run(2);
	TakePicture("chest-question-locked");
	EXPECT_EQ(TextOf(std::string(QUESTION) + "/Bar"), "0h 30m 0s");
	PressBack();
	ASSERT_TRUE(camp.Wait([] { return IsShown(ROOM); }, 1));

	SkipTo(3 * HOUR);
	EXPECT_EQ(TextOf("Slot1/Bar"), "0h 0m 0s");
	// The chest becomes ready within these three seconds. One sound means that it does not ring in
	// every frame, nor once for the button and once for the room.
	EXPECT_EQ(NewSounds(3), 1);
	TakePicture("room-ready");
	EXPECT_EQ(TextOf("VictoryChests"), "Ready!");
	// A ready chest no longer blocks the next one, even before it is collected. Collecting it
	// empties slot 1 and leaves the other chest in slot 2.
	Tap("Slot2/Unlock");
	Tap("Slot1/Collect");
	EXPECT_TRUE(IsShown("Slot1/Empty"));
	Tap(std::string(ROOM) + "/Close");
	camp.Run(1.5f);
	TakePicture("chest-in-camp");
	TapThing(ThingsOf(SLOW).at(0));
	camp.Run(1.5f);
	EXPECT_THAT(ThingsOf(SLOW), IsEmpty());
	EXPECT_EQ(Currencies::Premium(), 20);
	// The slot reported matches the number of chests held and not a position: 0 and 1 before each
	// arrival, then 2 for both unlockings and for the collection.
	EXPECT_THAT(
		spy.Values("reward_chests", "step chest_slot chest_cooldown"),
		ElementsAre("received 0 -1", "received 1 -1", "unlock_started 2 -1", "unlock_started 2 -1", "collected 2 0"));

	// A clock that is set back only makes the wait longer.
	camp.SkipTime(-365 * 24 * HOUR);
	// The second chest had its 30 minutes, less the seconds played since. A year adds 365 * 24 =
	// 8760 hours, which gives 8760h 29m.
	camp.Run(0.1f);
	EXPECT_THAT(TextOf("VictoryChests/Bar"), testing::StartsWith("8760h 29m"));
	Debug_ReduceUnlockTimeInUnlockingChest();
	EXPECT_EQ(chestsInventory[1].TimeToUnlockInSeconds(), 30);
	DeleteChestsInventory();
	camp.Run(0.1f);
	EXPECT_FALSE(IsShown("VictoryChests/Bar") || IsShown("VictoryChests/New") || IsShown("VictoryChests/Ready"));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(VictoryChests, TheQuestionChargesNeitherThePoorNorThePatient) {
	Spy &spy = Spy::Hire();
	Winner map("map", {SLOW});
	HwServices::GetDB()->SetBool("lootBoxInfoEnabled", true);
	// One gem less than the price of 15.
	Currencies::SetPremium(14);
	OpenRoom();
	EXPECT_FALSE(IsShown("Slot2/LootInfo"));
	TakePicture("room-loot-info");
	Tap("Slot1/LootInfo");
	map.Run(0.5f);
	EXPECT_THAT(TextOnScreen(), HasSubstr("Rock Egg"));
	PressBack();
	Tap("Slot1/Unlock");
	Tap("Slot1/Buy");
	Tap("Buttons/Buy");
	map.Run(0.5f);
	TakePicture("chest-too-few-gems");
	EXPECT_THAT(TextOnScreen(), HasSubstr("enough"));
	// The refused purchase leaves the chest in its slot.
	EXPECT_EQ(NumberOfOccupiedSlots(), 1);
	PressBack();
	Tap("GemStore/Close");

	Currencies::SetPremium(15);
	Tap("Slot1/Buy");
	ASSERT_TRUE(map.Wait([] { return IsShown("Buttons/Buy"); }));
	// None of these taps buys: afterwards the 15 gems are untouched, and once the three hours are
	// over the same question offers to collect the chest for nothing.
	for (int taps = 0; taps < 5; taps++) {
		TapAt(OnScreen(Shown("Buttons/Buy")));
		map.Run(0.3f);
	}
	map.Run(2);
	TakePicture("chest-question");
	map.SkipTime(3 * HOUR);
	Tap("Buttons/Collect");
	map.Run(0.5f);
	EXPECT_FALSE(IsShown(ROOM));
	// On the map there is no board for the chest, so it is counted at the loot button.
	EXPECT_EQ(TextOf("LootChest"), "1");
	EXPECT_EQ(Currencies::Premium(), 15);
	EXPECT_EQ(spy.Values("reward_chests", "step").back(), "collected");

	// The slots are 0 to 2, so 3 names none. The question has to stay closed and leave a record.
	PopupManager::Show(std::make_shared<PurchaseConfirmationDefinition>(3), PopupAdditionMode::STACK);
	map.Run(0.5f);
	EXPECT_FALSE(IsShown(QUESTION));
	EXPECT_EQ(engine::CrashReporter::Records().back().name, "Attempt to purchase unexisting victory chest.");
}

TEST(VictoryChests, TheLootButtonKeepsItsSizeWhenPressedAsAChestArrives) {
	Winner map("map", {SLOW});
	map.Run(1);
	// The arriving chest and the tap both set the button in motion. If one took the other's
	// passing size for the normal one, the button would not end at 1.
	PlaceChest(0);
	map.Run(0.1f);
	TapAt(OnScreen(Shown("LootChest")));
	map.Run(2);
	EXPECT_TRUE(IsShown("LootInfo"));
	EXPECT_NEAR(Shown("LootChest")->LocalScale().x, 1, 0.01);
}

// One way to get a chest: where the player is, whether gems or patience pay for it, and whether
// the board has room.
struct Claim {
	const char *name;
	const char *place;
	bool isBought;
	bool isFull;
};

class VictoryChestClaim : public testing::TestWithParam<Claim> {};

TEST_P(VictoryChestClaim, GivesThePaidChestOnceInOneWrite) {
	Claim claim = GetParam();
	// The claim runs in a process of its own, and the journey below starts from what that one
	// stored. So the checks there see only what reached the database.
	Live([&] {
		DatabaseWrites::Watch();
		Spy &spy = Spy::Hire();
		Winner winner(claim.place, {SLOW});
		if (claim.isFull)
			FillTheBoard();
		OpenRoom();
		Tap("Slot1/Unlock");
		std::function<void()> press;
		if (claim.isBought) {
			Tap("Slot1/Buy");
			winner.Run(0.5f);
			// The method is called directly, because a tap would let frames pass between the two
			// presses.
			press = [] {
				Shown(QUESTION)->Get<Component_Lumo_ModalVictoryChest_PurchaseConfirmationItem>()->ButtonPressed();
			};
		} else {
			winner.SkipTime(3 * HOUR);
			press = [] { Shown("Slot1")->Get<Component_Lumo_VictoryChestRoom_ChestItem>()->ChestPressed(); };
		}
		// The second press comes in the same frame and must neither give nor charge again. A
		// single write holds the emptied slot, the payment and the chest, so the game can't end
		// with only part of them stored.
		EXPECT_EQ(DatabaseWrites::During([&] { press(), press(); }), 1);
		EXPECT_EQ(spy.Values("reward_chests", "step").back(), claim.isBought ? "unlock_skipped" : "collected");
		// The flag serves as a number: one payment if the chest was bought, none if it was not.
		EXPECT_THAT(spy.Values("econ_spend", "amount"), SizeIs(claim.isBought));
		EXPECT_THAT(winner.Reports(), IsEmpty());
	});
	Journey journey({.place = CAMP, .tips = false});
	journey.Run(3);
	EXPECT_EQ(NumberOfOccupiedSlots(), 0);
	EXPECT_EQ(Currencies::Premium(), claim.isBought ? 5 : 20);
	// This counts the chest wherever it is kept, while the next line asks whether it stands on the
	// board. It does so only if it was claimed in a camp with room.
	ASSERT_EQ(Owned(SLOW), 1);
	EXPECT_THAT(Living(SLOW), SizeIs(claim.place == std::string(CAMP) && !claim.isFull));
	MakeRoomAndOpenOrbs();
	// The chest has been paid for with gems or time, so opening it must cost nothing more.
	EXPECT_FALSE(Living(SLOW).at(0)->OnTapRequiresPayment());
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// The names become part of the test names, so they have to be unique and without spaces.
INSTANTIATE_TEST_SUITE_P(
	, VictoryChestClaim,
	testing::Values(Claim{"CollectedInCamp", CAMP, false, false}, Claim{"BoughtInCamp", CAMP, true, false},
					Claim{"CollectedInFullCamp", CAMP, false, true}, Claim{"BoughtInFullCamp", CAMP, true, true},
					Claim{"CollectedOnMap", "map", false, false}, Claim{"BoughtOnMap", "map", true, false}),
	[](const auto &info) { return info.param.name; });

TEST(VictoryChests, ShareAnOrbWhenNoSquareIsLeftForAnother) {
	Winner camp(CAMP, {SLOW, SLOW, SLOW});
	FillTheBoard();
	// Setting the flag by hand passes over the rule of one at a time, so that all three are ready
	// after the same three hours.
	for (VictoryChestVO &slot : chestsInventory)
		slot.m_hasStartedUnlocking = true;
	camp.SkipTime(3 * HOUR);
	OpenRoom();
	for (const char *button : {"Slot1/Collect", "Slot2/Collect", "Slot3/Collect"})
		Tap(button);
	camp.Run(1);
	// No square was free, so the chests had to be kept together, and none may be lost.
	EXPECT_EQ(Owned(SLOW), 3);
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(VictoryChests, UnlockWhileTheGameIsClosedAndForgetAKindThatIsGone) {
	Live([] {
		Winner map("map", {SLOW});
		// The name is written straight into the empty second slot, as if a stored chest's kind had
		// since left the game.
		chestsInventory[1].m_chestPrefabName = "VictoryChest_Gone_T1";
		chestsInventory[0].StartUnlocking();
	});
	// No chests are given, so the slots come from the process above, three hours later.
	Winner journey("map", {}, 3 * HOUR);
	OpenRoom();
	EXPECT_TRUE(IsShown("Slot1/Collect"));
	EXPECT_TRUE(IsShown("Slot2/Empty"));
	// Exactly one report, naming the kind, is expected for the slot that was emptied.
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("VictoryChest_Gone_T1")));
}

TEST(EggHomes, AWinOffersTheVaultOfItsEggIfThatHasOne) {
	Journey journey({.tips = false});
	// Chances of 1 make sure that the offer comes and that it is the vault.
	LevelData::k_chanceOfFreeEggChest = LevelData::k_chanceOfFreeEggVaultInsteadOfChest = 1;
	LevelDataManager::TotalLevelStarsEarned = 75;
	for (const auto &[id, level] : LevelDataManager::LevelData) {
		// A level has timed chests exactly when it has a free egg.
		EXPECT_EQ(level->HasTimedChests(), bool(level->FreeRewardEgg)) << id;
		for (engine::Def<MatchObjectDefinition> egg : {level->FreeRewardEgg, level->RareRewardEgg})
			EXPECT_TRUE(!egg || EggNestChestMap::Map.ContainsKey(egg->PrefabName)) << id;
	}
	// The level's rare egg is the Sharp one.
	for (float rareChance : {0, 1}) {
		// At chance 0 the win brings the common egg, which has a vault. At chance 1 it brings the
		// rare one, for which none may be offered.
		journey.Enter(LEVEL);
		Globals::k_rareEggChance = rareChance;
		Win();
		journey.Run(1);
		EXPECT_EQ(TextOnScreen().find("Vault") != std::string::npos, rareChance == 0) << TextOnScreen();
		journey.LeaveForMap();
	}
	EXPECT_EQ(EggNestChestMap::TryGetChestDefinition("Dragon_Rock_0")->PrefabName, "Dragon_Rock_Chest");
	EXPECT_FALSE(EggNestChestMap::TryGetChestDefinition("Dragon_Moon_0"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}
