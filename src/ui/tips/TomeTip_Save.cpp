/*
 * Copies the list of finished tips to and from the save record and keeps the EverViewed flags of
 * the loaded tips in step with it.
 */
#include "save/records/SaveData_Discoveries.h"
#include "ui/tips/TomeTip.h"

SaveData_Tutorial TomeTip::GetSaveDataObject() {
	SaveData_Tutorial data;
	data.m_tipsShownBefore = TipsShownBefore;
	return data;
}

void TomeTip::InitFromSaveData(const SaveData_Tutorial &data) {
	TipsShownBefore = data.m_tipsShownBefore;
	// A saved id without a loaded tip stays in the list but sets no flag.
	for (const std::string &id : TipsShownBefore)
		if (auto *tip = Tips().TryGetValue(id))
			(*tip)->EverViewed = true;
}

void TomeTip::ResetAllProgress() {
	TipsShownBefore.clear();
	for (auto &[id, tip] : Tips())
		tip->ClearProgress();
}
