// Players who take all that the clock has for them: one comes back every day for a month, and one taps at random.

#include "DailyRewards.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/widgets/Button.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "liveops/chests/HwDailyChestsManager.h"
#include "liveops/chests/VictoryChestManager.h"
#include "liveops/egg_bank/HwEggBankManager.h"
#include "support/Dragons.h"
#include "ui/dialogs/DialogClosers.h"

#include <cstdlib>
#include <random>

using namespace DailyRewards;
using engine::Ref;
namespace Bank = HwEggBankManager;

namespace {

void CloseDialogs() {
	for (int tries = 0; tries < 5 && ModalDialogCounter::AreAnyPopupsShowing(); tries++) {
		PressBack();
		Journey::Run(0.4f, 0.1f);
	}
}

// The player has grown what the merchant asks for.
void HelpTheMerchant() {
	for (int i = 0; i < Quests().GetRequestItemCount(); i++)
		Journey::Put(Quests().GetRequestItemPrefab());
	Journey::Run(3.6f, 0.3f);
	TapThe("Mirt_Ship");
	Tap("DailyQuest/Give");
	Journey::Run(1.8f, 0.2f);
	TapThe("Mirt_Ship");
	Tap("DailyQuest/Collect");
	Journey::Run(1.5f, 0.1f);
}

// Ends on the map, with one more chest.
void WinALevel(Journey &journey) {
	journey.Enter("Level_Grasslands_3");
	Win();
	ASSERT_TRUE(journey.Wait([] { return IsShown("TakeHome/Collected"); }, 3));
	Tap("TakeHome/Done");
	ASSERT_TRUE(journey.Wait([] { return Game::InWorld(); }));
	journey.Arrive();
}

void PressInChestRoom(const char *button) {
	Tap("VictoryChests/Face");
	Tap(button);
	CloseDialogs();
}

// Reveals and decides every egg, and pays for them.
void OpenTheBank() {
	Currencies::SetPremium(Bank::GetCost());
	Tap("Place_EggBank/EggBank");
	for (int i = 0; i < Bank::MaxEggs; i++) {
		const std::string &egg = Bank::GetEggAt(i)->Name;
		auto tapEgg = [i] {
			Journey::Run(0.4f, 0.1f);
			Tap(Shown("EggBankDialog/Eggs")->Child(size_t(i)));
		};
		while (HwEggBankItemDefinition::IsUnopened(egg))
			tapEgg();
		if (HwEggBankItemDefinition::IsDecision(egg)) {
			tapEgg();
			Tap("Choice2/Touch");
			Tap("DecisionEgg/Okay");
		}
	}
	Tap("EggBankDialog/Open");
	Tap("Confirm");
	Journey::Run(3, 0.2f);
}

// Opens the day's gifts, and counts them.
int Unpack() {
	int gifts = 0;
	for (Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects()) {
		const std::string &kind = thing->Definition->PrefabName;
		bool isGift = kind.starts_with("QuestGiver_") || kind.starts_with("VictoryChest_") ||
					  kind.starts_with("EggBank") || (kind.starts_with("Daily_Chest_") && !kind.ends_with("Plinth"));
		if (isGift || kind == "JeweledEggNormal")
			thing->TriggerTapBehavior();
		gifts += isGift;
	}
	Journey::Run(2, 0.1f);
	CloseDialogs();
	return gifts;
}

// What they have got is used up by the next day.
void ClearTheLand() {
	for (Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects())
		if (!thing->Dead() && thing->Definition->Draggable && !thing->IsABeing() &&
			!thing->HasCategory(CategoryID::MonsterHouse))
			thing->DestroyDrawnObject();
}

// Any of the buttons that the rewards have put on the screen, whether a finger can reach it or not.
std::vector<Ref<engine::SceneObject>> ButtonsOfRewards() {
	std::vector<Ref<engine::SceneObject>> buttons;
	for (Ref<engine::Button> button : engine::Scenes::FindAll<engine::Button>()) {
		std::string path;
		for (Ref<engine::SceneObject> part = button->Object(); part; part = part->Parent())
			path += part->Name();
		for (const char *owner : {"DailyQuest", "EggBank", "DecisionEgg", "VictoryChest", "AlarmOffer", "Modal"})
			if (button->Object()->IsActive() && path.find(owner) != path.npos)
				buttons.push_back(button->Object());
	}
	return buttons;
}

// All that the clock can bring is there at once.
void BringEverything(Journey &journey) {
	journey.LeaveForMap();
	journey.SkipTime(24.1 * HOUR);
	while (VictoryChestManager::IsThereFreeSpace())
		VictoryChestManager::AddNewChestToInventory("VictoryChest_Crag_T2");
	while (Bank::GetCollectedEggsCount() < 4)
		Bank::AddEgg(false);
	Currencies::SetPremium(170);
	journey.Enter(CAMP);
	ClearTheLand();
	Journey::Run(0.1f);
	for (int i = 0; i < Quests().GetRequestItemCount(); i++)
		Journey::Put(Quests().GetRequestItemPrefab());
	Journey::Run(3.6f, 0.3f);
}

void ExpectNothingStuck() {
	// An egg in the air may yet open the bank.
	for (int turn = 0; turn < 2; turn++) {
		Journey::Run(3, 0.2f);
		CloseDialogs();
	}
	ASSERT_FALSE(ModalDialogCounter::AreAnyPopupsShowing()) << TextOnScreen();
	if (Quests().HasQuest()) {
		TapThe("Mirt_Ship");
		EXPECT_TRUE(IsShown("DailyQuest")) << TextOnScreen();
	}
}

} // namespace

TEST(DailyVisits, ThirtyDaysCauseNoReport) {
	EmptyCamp camp;
	auto level = LevelDataManager::LevelData.begin();
	int banksOpened = 0;
	for (int day = 1; day <= 30; day++) {
		SCOPED_TRACE("day " + std::to_string(day));
		// A level takes long to load, so on most days its chest comes without it.
		if (day % 7 == 1) {
			WinALevel(camp);
		} else {
			VictoryChestManager::AddNewChestToInventory("VictoryChest_Crag_T1");
			camp.LeaveForMap();
		}
		PressInChestRoom("Slot1/Unlock");
		camp.SkipTime(24.1 * HOUR);
		camp.Enter(CAMP);
		// What has come home from the level may stand before the plinth.
		MakeRoomAndOpenOrbs();
		ClearTheLand();
		TapThe("Daily_Chest_Plinth");
		PressInChestRoom("Slot1/Collect");
		HelpTheMerchant();
		EXPECT_GE(Unpack(), 3);
		if (Bank::IsFull()) {
			OpenTheBank();
			// The mystery egg lies in the bag.
			EXPECT_EQ(Unpack(), 1);
			EXPECT_EQ(Unpack(), 1);
			banksOpened++;
		}
		ASSERT_EQ(Quests().GetNumOfHelp(), day);
		ASSERT_EQ(HwDailyChestsManager::GetTotalChestsCollected(), day);
		ASSERT_EQ(VictoryChestManager::NumberOfOccupiedSlots(), 0);
		ASSERT_THAT(camp.Reports(), testing::IsEmpty());
		ClearTheLand();
		// A level a day brings the later quests.
		if (level != LevelDataManager::LevelData.end()) {
			auto &[id, row] = *level;
			row->TimesWon = row->IsAHomeArea ? 0 : 1;
			++level;
		}
	}
	EXPECT_GE(banksOpened, 30 / 7);
}

TEST(DailyVisits, HastyFingersMeetNoFaultAndLeaveNoDialogStuck) {
	EmptyCamp camp;
	LevelDataManager::LevelData[LevelDataManager::LevelIDThatRewardsUnlockOn]->TimesWon = 1;
	const char *count = std::getenv("TOUCHES"), *seed = std::getenv("SEED");
	std::mt19937 random(seed ? uint32_t(std::atoi(seed)) : 1);
	for (int i = 0; i < (count ? std::atoi(count) : 300); i++) {
		SCOPED_TRACE("touch " + std::to_string(i));
		if (i % 150 == 0)
			BringEverything(camp);
		std::vector<Ref<engine::SceneObject>> buttons = ButtonsOfRewards();
		const char *THINGS[] = {"Mirt_Ship", "Daily_Chest_Plinth", "JeweledEggNormal"};
		uint32_t whim = random() % 24;
		if (whim < 6 && !Living(THINGS[whim % 3]).empty())
			TapThe(THINGS[whim % 3]);
		else if (whim == 6 && ModalDialogCounter::AreAnyPopupsShowing())
			PressBack();
		else if (whim == 7)
			engine::Engine::Pause(true), camp.SkipTime(HOUR), engine::Engine::Pause(false);
		else if (!buttons.empty())
			TapAt(OnScreen(buttons[random() % buttons.size()]));
		Journey::Run(0.1f * float(random() % 5), 0.1f);
		ASSERT_THAT(camp.Reports(), testing::IsEmpty());
		if (i % 50 == 49)
			ExpectNothingStuck();
	}
}
