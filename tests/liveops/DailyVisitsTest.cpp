// A player who comes back every day for a month, and takes all that the clock has for them.

#include "DailyRewards.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "liveops/retention/HwDailyChestsManager.h"
#include "support/Dragons.h"
#include "ui/dialogs/DialogClosers.h"

using namespace DailyRewards;
using engine::Ref;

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

// Opens the day's gifts, and counts them.
int Unpack() {
	int gifts = 0;
	for (Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects()) {
		const std::string &kind = thing->Definition->PrefabName;
		bool isGift =
			kind.starts_with("QuestGiver_") || (kind.starts_with("Daily_Chest_") && !kind.ends_with("Plinth"));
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

} // namespace

TEST(DailyVisits, ThirtyDaysCauseNoReport) {
	EmptyCamp camp;
	auto level = LevelDataManager::LevelData.begin();
	for (int day = 1; day <= 30; day++) {
		SCOPED_TRACE("day " + std::to_string(day));
		camp.LeaveForMap();
		camp.SkipTime(24.1 * HOUR);
		camp.Enter(CAMP);
		HelpTheMerchant();
		TapThe("Daily_Chest_Plinth");
		camp.Run(1, 0.1f);
		EXPECT_GE(Unpack(), 2);
		ASSERT_EQ(Quests().GetNumOfHelp(), day);
		ASSERT_EQ(HwDailyChestsManager::GetTotalChestsCollected(), day);
		ASSERT_THAT(camp.Reports(), testing::IsEmpty());
		ClearTheLand();
		// A level a day brings the later quests.
		if (level != LevelDataManager::LevelData.end()) {
			auto &[id, row] = *level;
			row->TimesWon = row->IsAHomeArea ? 0 : 1;
			++level;
		}
	}
}
