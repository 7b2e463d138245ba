/*
 * Wipes the player's saves and keeps the stored list of rewards that wait for the camp. The
 * functions that add rewards all end in the overload that takes a vector of records, which loads
 * the list, appends to it and stores it whole. RewardsTakenHome counts entries from the front of
 * that list, so new ones must go to the back and the order must not change. ForgetRewardsTakenHome
 * later cuts off that many.
 */
#include "app/player/SaveLoad.h"

#include "app/Game.h"
#include "app/player/Handover.h"
#include "app/player/Owners.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "cloud/HwCloudSaveManager.h"
#include "creatures/dragons/Monster.h"
#include "foundation/Reports.h"
#include "framework/HwServices.h"
#include "framework/timer/ITimerService.h"
#include "save/HwLocalSaveManager.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "sync/HwSyncManager.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "world/map/Component_Lumo_LevelLootWorldButton.h"

#include <algorithm>
#include <iterator>

namespace SaveLoad {

void SetStartValues() {
	Owners::Start();
}

// Nothing is deleted by this call itself. It shows the popup and returns, and the deletion runs
// from the button's callback.
void DELETE_ALL_SAVES() {
	PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
						   "WARNING!", "Do you want to delete ALL SAVE DATA? This includes your balance of currencies!",
						   "DELETE SAVES", true, [] { DELETE_ALL_SAVES_CONFIRMED(); }),
					   PopupAdditionMode::STACK);
}

void DELETE_ALL_SAVES_CONFIRMED() {
	// The fresh game must not go over the cloud copy.
	if (HwSaveLoad::cloudManager) {
		HwSaveLoad::cloudManager->Deactivate();
		HwSaveLoad::cloudManager->ClearPendingAll();
	}
	// The former game's countdowns would run out in the new one.
	if (HwServices::isReady())
		for (const std::string &id : HwServices::GetTimerService()->GetTimerIDList())
			HwServices::GetTimerService()->StopTimer(id);
	// The files and the sync store are emptied before the restart below, or the reload would find
	// the former game again.
	HwSaveLoad::localManager->DeleteAllBinaryFiles();
	if (HwSyncManager *store = HwSyncManager::InUse())
		store->ClearAllData();
	// Without a running game there is nothing to reload, so just the owners go back to their start
	// values.
	if (Game::Instance)
		Game::Instance->ReloadFromSave();
	else
		SetStartValues();
}

void ProcessRewardObjectForSave(engine::Ref<DrawnObject> obj) {
	if (obj->IsAMonster())
		obj->AsMonster()->m_currentLevelID.clear();
}

// None, after a report, when there is no such kind.
static std::shared_ptr<SaveData_DrawnObject> RewardOf(const std::string &prefabName) {
	std::shared_ptr<SaveData_DrawnObject> reward;
	if (auto *kind = MatchObjectDefinition::Definitions.TryGetValue(prefabName))
		reward = DrawnObject::Create_SaveData(*kind);
	if (!reward)
		Globals::ReportError("There is no reward of the kind " + prefabName);
	return reward;
}

// Gives back the same record that went into the waiting list, not a copy, or null when the kind is
// unknown and nothing was stored.
std::shared_ptr<SaveData_DrawnObject> AddItemToSavedBringHomeRewards(const std::string &prefabName) {
	std::shared_ptr<SaveData_DrawnObject> reward = RewardOf(prefabName);
	if (reward)
		AddItemToSavedBringHomeRewards(reward);
	return reward;
}

void AddItemToSavedBringHomeRewards(std::shared_ptr<SaveData_DrawnObject> reward) {
	AddItemsToSavedBringHomeRewards(std::vector{std::move(reward)});
}

// An unknown name is reported and left out, and the others are still stored, in one write.
void AddItemsToSavedBringHomeRewards(const std::vector<std::string> &prefabNames) {
	std::vector<std::shared_ptr<SaveData_DrawnObject>> rewards;
	for (const std::string &name : prefabNames)
		if (std::shared_ptr<SaveData_DrawnObject> reward = RewardOf(name))
			rewards.push_back(std::move(reward));
	AddItemsToSavedBringHomeRewards(std::move(rewards));
}

void AddItemsToSavedBringHomeRewards(std::vector<std::shared_ptr<SaveData_DrawnObject>> rewards) {
	if (rewards.empty())
		return;
	std::shared_ptr<SaveData_BringHome> waiting = HwSaveLoad::LoadBringHomeData();
	if (!waiting)
		waiting = std::make_shared<SaveData_BringHome>();
	// New rewards go behind the stored ones because RewardsTakenHome counts from the front. With
	// three stored, two of them taken, and two added, the list holds five, and the first two are
	// still the ones to forget.
	std::ranges::move(rewards, std::back_inserter(waiting->m_drawnObjectsData));
	// The size is read before the next line moves the list away.
	Component_Lumo_LevelLootWorldButton::CurrentLevelRewardCount = int(waiting->m_drawnObjectsData.size());
	HwSaveLoad::SaveBringHomeData(std::move(waiting));
	Handover::Garnish(Component_Lumo_LevelLootWorldButton::ShowIfHidden);
}

void ForgetRewardsTakenHome() {
	// The count is set to zero as it is read, so a second call takes nothing more out.
	size_t taken = std::exchange(RewardsTakenHome, 0);
	std::shared_ptr<SaveData_BringHome> rewards = taken > 0 ? HwSaveLoad::LoadBringHomeData() : nullptr;
	if (!rewards)
		return;
	auto &objects = rewards->m_drawnObjectsData;
	if (objects.size() <= taken)
		return HwSaveLoad::ClearBringHomeData();
	// With five stored and three taken, the first three go, and the two left are counted and
	// stored.
	objects.erase(objects.begin(), objects.begin() + ptrdiff_t(taken));
	Component_Lumo_LevelLootWorldButton::CurrentLevelRewardCount = int(objects.size());
	HwSaveLoad::SaveBringHomeData(std::move(rewards));
}

void CountWaitingRewards() {
	if (std::shared_ptr<SaveData_BringHome> rewards = HwSaveLoad::LoadBringHomeData())
		Component_Lumo_LevelLootWorldButton::CurrentLevelRewardCount = int(rewards->m_drawnObjectsData.size());
}

} // namespace SaveLoad
