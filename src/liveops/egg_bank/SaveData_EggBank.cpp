/*
 * Saves the bank as a plain list of egg names, in a binary form and in a sync document. The record
 * holds no data of its own: it reads from and loads into the manager's global list directly.
 */
#include "liveops/egg_bank/HwEggBankManager.h"
#include "save/records/RecordFields.h"
#include "save/records/SaveData_Retention.h"

std::shared_ptr<SaveData_EggBank> SaveData_EggBank::GetSaveDataObject() {
	return std::make_shared<SaveData_EggBank>();
}

void SaveData_EggBank::Write(HwBinaryWriter &writer) const {
	// The count must come first, as Read uses it to know how many texts follow.
	writer.Int32(HwEggBankManager::GetCollectedEggsCount());
	for (const std::string &name : HwEggBankManager::GetEggNames())
		writer.Text(name);
}

void SaveData_EggBank::Read(HwBinaryReader &reader) {
	std::vector<std::string> names;
	for (int left = reader.Int32(); left > 0; left--)
		names.push_back(reader.Text());
	// All the texts are read before the manager drops any, so the reader ends up past this record
	// even if some names are refused.
	HwEggBankManager::LoadEggsFromSaveData(names);
}

HwSyncObject SaveData_EggBank::Export() const {
	HwSyncObject document;
	document.SetValue(0, HwSyncUtils::SerializeList(HwEggBankManager::GetEggNames()));
	return document;
}

void SaveData_EggBank::Import(const HwSyncObject &document) {
	HwEggBankManager::CollectedEggs.clear();
	for (const std::string &name : HwSyncUtils::TryDeserializeTexts(document, 0))
		HwEggBankManager::CollectedEggs.push_back(std::make_shared<HwEggBankItemDefinition>(name));
}
