#pragma once

#include "save/HwBinary.h"
#include "sync/HwSyncObject.h"

class RecordFields;

// What every save record can: into bytes and back, as old saves hold it, and into a document and back. Most list their
// fields once, and all four follow from that list.
#define RECORD_OPERATIONS                                                                                              \
	void Write(HwBinaryWriter &writer) const;                                                                          \
	void Read(HwBinaryReader &reader);                                                                                 \
	HwSyncObject Export() const;                                                                                       \
	void Import(const HwSyncObject &document);                                                                         \
	void Fields(RecordFields &f);

// A record that is a save file of its own; the others only live inside one.
class ISaveFile {
public:
	virtual ~ISaveFile() = default;
	virtual void Write(HwBinaryWriter &writer) const = 0;
	virtual void Read(HwBinaryReader &reader) = 0;
	virtual HwSyncObject Export() const = 0;
	virtual void Import(const HwSyncObject &document) = 0;
};
