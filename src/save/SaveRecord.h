#pragma once

#include "save/HwBinary.h"
#include "sync/HwSyncObject.h"

// What every save record can: into bytes and back, as old saves hold it, and into a document and back.
#define RECORD_OPERATIONS                                                                                              \
	void Write(HwBinaryWriter &writer) const;                                                                          \
	void Read(HwBinaryReader &reader);                                                                                 \
	HwSyncObject Export() const;                                                                                       \
	void Import(const HwSyncObject &document);

// A record that is a save file of its own; the others only live inside one.
class ISaveFile {
public:
	virtual ~ISaveFile() = default;
	virtual void Write(HwBinaryWriter &writer) const = 0;
	virtual void Read(HwBinaryReader &reader) = 0;
	virtual HwSyncObject Export() const = 0;
	virtual void Import(const HwSyncObject &document) = 0;
};
