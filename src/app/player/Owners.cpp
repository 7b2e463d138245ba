/*
 * Walks the table of owners to start, save and load the player's state. The rows run in table
 * order, and each call reads a shared file at most once.
 */
#include "app/player/Owners.h"

#include "app/player/Owner.h"

#include <map>

namespace Owners {

namespace {

// A file that several owners share is read once for all of them.
class StoredRecords {
public:
	const ISaveFile *For(const Owner &owner) {
		if (!owner.read)
			return nullptr;
		auto [entry, isNew] = m_records.try_emplace(owner.file);
		// A null result is remembered too, so an absent file is not looked for again.
		if (isNew)
			entry->second = owner.read();
		return entry->second.get();
	}

private:
	std::map<std::string_view, Owner::Record> m_records;
};

} // namespace

void Start() {
	for (const Owner &owner : Owner::Table())
		if (owner.start)
			owner.start();
}

std::shared_ptr<ISaveFile> Save(std::string_view file) {
	// The first sharing owner creates the record and the later ones add to it. An id that no row
	// has gives null.
	Owner::Record record;
	for (const Owner &owner : Owner::Table())
		if (owner.file == file)
			owner.save(record);
	return record;
}

void Load(LoadScriptID step) {
	StoredRecords stored;
	for (const Owner &owner : Owner::Table())
		if (owner.step == step)
			owner.load(stored.For(owner));
}

void Load(LoadScriptID step, const ISaveFile &record) {
	// Share casts the record unchecked, so its type must fit the step.
	for (const Owner &owner : Owner::Table())
		if (owner.step == step && owner.read)
			owner.load(&record);
}

void Reload() {
	Start();
	StoredRecords stored;
	for (const Owner &owner : Owner::Table())
		owner.load(stored.For(owner));
}

} // namespace Owners
