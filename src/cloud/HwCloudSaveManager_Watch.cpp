// The cloud copy follows the saves on this device.

#include "cloud/HwCloudSaveManager.h"
#include "foundation/Globals.h"
#include "save/HwSaveLoad.h"

std::shared_ptr<const ISaveFile> HwCloudSaveManager::OnFilesChanging(const FileIds &fileIds) {
	Ids ids(fileIds.begin(), fileIds.end());
	std::erase_if(ids, [](const std::string &id) { return HwSaveLoad::excludeFromCloud.contains(id); });
	return AddPending(ids) ? std::make_shared<SaveData_Cloud>(m_saveData) : nullptr;
}

void HwCloudSaveManager::OnFilesStored(const FileIds &fileIds) {
	HwSaveLoad::CloudSave(fileIds);
}

// A fresh wallet or camp must not go over the good one in the cloud.
void HwCloudSaveManager::OnFileUnreadable(const std::string &fileId) {
	if (isActive() && (fileId == HwSaveLoad::PLAYER || fileId == Globals::k_homeLevelID))
		Deactivate();
}
