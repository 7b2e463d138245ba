/*
 * Moves no bytes for a level in either direction and ignores an imported document, while export
 * throws an exception that its caller must be ready for.
 */
#include "save/SaveData_Level.h"

#include "engine/core/Exception.h"

void SaveData_Level::Write(HwBinaryWriter &writer) const {}
void SaveData_Level::Read(HwBinaryReader &reader) {}
HwSyncObject SaveData_Level::Export() const {
	throw engine::Exception("Saving a level is not written yet");
}
void SaveData_Level::Import(const HwSyncObject &document) {}
