/*
 * Gives the save tests one record in two forms: binary through Write and Read, in a fixed order,
 * and a document through Export and Import, under the keys 0 and 1.
 */
#pragma once

#include "save/HwLocalSaveManager.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveRecord.h"
#include "support/SyncFixture.h"

// A small save file. A number below 0 can't be saved, nor read.
struct SmallFile : ISaveFile {
	SmallFile() = default;
	explicit SmallFile(int number, std::string text = "") : number(number), text(std::move(text)) {}

	void Write(HwBinaryWriter &writer) const override {
		Check();
		writer.Int32(number);
		writer.Text(text);
	}
	void Read(HwBinaryReader &reader) override {
		number = reader.Int32();
		text = reader.Text();
		// Both fields are already overwritten when this throws, so a record that failed to read
		// holds the refused values.
		Check();
	}
	HwSyncObject Export() const override {
		Check();
		HwSyncObject document;
		document.SetValue(0, number);
		document.SetValue(1, text);
		return document;
	}
	void Import(const HwSyncObject &document) override {
		number = document.GetInt(0);
		text = document.GetString(1);
		Check();
	}
	void Check() const {
		if (number < 0)
			throw engine::Exception("no such number");
	}

	int number = 0;
	std::string text;
};
