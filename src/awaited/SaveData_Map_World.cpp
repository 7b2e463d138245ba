/*
 * Transfers no world map data: the binary calls touch no bytes, export gives a default-constructed
 * object, and import ignores its document.
 */
#include "save/SaveData_World.h"

void SaveData_Map_World::Write(HwBinaryWriter &writer) const {}
void SaveData_Map_World::Read(HwBinaryReader &reader) {}
HwSyncObject SaveData_Map_World::Export() const {
	return {};
}
void SaveData_Map_World::Import(const HwSyncObject &document) {}
