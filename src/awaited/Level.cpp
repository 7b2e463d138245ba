/*
 * Supplies neutral results for saving building sites, for owned monsters and for entering home or
 * camp. Save data comes out default-valued, and loading it leaves the site as it was.
 */
#include "awaited/Awaited.h"
#include "board/behaviours/Component_Constructible.h"
#include "creatures/OwnedMonsterManager.h"
#include "liveops/retention/DailyQuestManager.h"
#include "liveops/retention/HwAlarmClockManager.h"
#include "save/SaveData_DrawnObject.h"

AWAITED SaveData_Constructible Component_Constructible::GetSaveDataObject() const {
	return {};
}
AWAITED void Component_Constructible::InitFromSaveData(const SaveData_Constructible &) {}
AWAITED void OwnedMonsterManager::UnSummon(engine::Ref<Monster>) {}
AWAITED bool OwnedMonsterManager::ShouldSaveMonsterToNormalLevelFile(engine::Ref<Monster>) {
	// False for every monster, so a caller that filters by this answer keeps none of them.
	return false;
}
AWAITED void HwAlarmClockManager::OnEnterHome() {}
AWAITED void DailyQuestManager::OnEnterCamp(bool) {}
