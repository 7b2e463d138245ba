#pragma once

#include "foundation/ids/LoadScriptID.h"
#include "save/records/SaveRecord.h"

#include <functional>
#include <memory>
#include <string_view>
#include <type_traits>
#include <vector>

// A save file as the table of owners names it: its id, the step of the staged load that reads it, and its reader.
template <class T>
struct OwnersFile {
	std::string_view id;
	LoadScriptID step;
	std::shared_ptr<T> (*read)();
};

// A row of the table of owners: somebody who holds something of the player's, and how that begins, is saved and comes
// back. Rows are made by the three functions below; an operation that an owner doesn't need is nullptr.
struct Owner {
	using Record = std::shared_ptr<ISaveFile>;
	using Act = void (*)();

	// The owner has some fields of a record that others write into as well. When there is no such record to load,
	// `loadWithout` runs in place of `load`.
	template <class T>
	static Owner Share(const OwnersFile<T> &file, Act start, std::type_identity_t<void (*)(T &)> save,
					   std::type_identity_t<void (*)(const T &)> load, Act loadWithout = nullptr) {
		auto write = [save](Record &record) {
			if (!record)
				record = std::make_shared<T>();
			if (save)
				save(static_cast<T &>(*record));
		};
		auto apply = [load, loadWithout](const ISaveFile *record) {
			if (record && load)
				load(static_cast<const T &>(*record));
			if (!record && loadWithout)
				loadWithout();
		};
		return {file.id, file.step, start, write, file.read, apply};
	}

	// The owner has an essential file to itself: `save` makes its record, and `load` reads it.
	static Owner Whole(std::string_view file, LoadScriptID step, Act start, std::function<Record()> save, Act load) {
		Owner owner = Apart(step, start, load);
		owner.file = file;
		owner.save = [save](Record &record) { record = save(); };
		return owner;
	}

	// The owner is in no essential save: it stores its state itself when that changes, or never.
	static Owner Apart(LoadScriptID step, Act start, Act load) {
		auto apply = [load](const ISaveFile *) {
			if (load)
				load();
		};
		return {{}, step, start, nullptr, nullptr, apply};
	}

	// Every owner, in the order in which they load.
	static const std::vector<Owner> &Table();

	std::string_view file;
	LoadScriptID step;
	Act start;
	std::function<void(Record &)> save;
	// Only a share has its record read for it.
	std::function<Record()> read;
	std::function<void(const ISaveFile *)> load;
};
