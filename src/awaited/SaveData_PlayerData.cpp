/*
 * Hands out a new, default-built player record on each call, so two callers never share one;
 * reading and importing leave a record as it was.
 */
#include "save/SaveData_PlayerData.h"

std::shared_ptr<SaveData_PlayerData> SaveData_PlayerData::GetSaveDataObject() {
	return std::make_shared<SaveData_PlayerData>();
}
void SaveData_PlayerData::Write(HwBinaryWriter &writer) const {}
void SaveData_PlayerData::Read(HwBinaryReader &reader) {}
HwSyncObject SaveData_PlayerData::Export() const {
	return {};
}
void SaveData_PlayerData::Import(const HwSyncObject &document) {}
