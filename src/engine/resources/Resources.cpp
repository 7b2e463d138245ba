/*
 * Turns an index into resources that are made when first asked for. Reading the index enters a
 * deferred reading for each plain line, or, where the kind has an opener, the parts that the
 * opener finds in the file. Get then runs what was entered and keeps the result, while Prepare can
 * start a reading earlier on another thread. The functions in Resources pass these calls on to one
 * global state of built-in and attached lists. Openers have to be set before Open, which consults
 * them while it reads the index.
 */
#include "engine/resources/Resources.h"

#include "engine/core/Guard.h"
#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/resources/Reading.h"
#include "engine/text/Strings.h"

#include <optional>

namespace engine {

namespace {

// The files of a folder on the disk.
class Folder final : public FileSource {
public:
	explicit Folder(std::string_view path) : m_path(path) {}
	bool Read(std::string_view file, std::string &bytes) const override {
		std::optional<std::string> read = Files::Read(Files::Join(m_path, file));
		if (read)
			bytes = std::move(*read);
		return read.has_value();
	}

private:
	std::string m_path;
};

struct State {
	std::string folder;
	ResourceList builtIn;
	std::vector<std::shared_ptr<ResourceList>> attached;
};

State &Current() {
	static State state;
	return state;
}

// Built-in ones come first, then those of the newest list.
ResourceList &ListWith(std::string_view kind, std::string_view name) {
	State &state = Current();
	// With nothing attached the first lookup is spared. A name that no list has also ends at the
	// built-in one, which then answers with none.
	if (!state.attached.empty() && !state.builtIn.Has(kind, name))
		for (auto list = state.attached.rbegin(); list != state.attached.rend(); ++list)
			if ((*list)->Has(kind, name))
				return **list;
	return state.builtIn;
}

// The map comes to life on first use, so a kind may be registered even during static
// initialisation.
std::map<std::string, Resources::Loader, std::less<>> &Loaders() {
	static std::map<std::string, Resources::Loader, std::less<>> loaders{
		{"text", [](std::string name, std::string bytes) -> ResourceMaker {
			 // The maker gives its bytes away, so only its first call is sure to have the text. It
			 // is mutable for that reason.
			 return [name, bytes = std::move(bytes)]() mutable {
				 return std::make_unique<TextResource>(name, std::move(bytes));
			 };
		 }}};
	return loaders;
}

std::map<std::string, Resources::Opener, std::less<>> &Openers() {
	static std::map<std::string, Resources::Opener, std::less<>> openers;
	return openers;
}

} // namespace

struct ResourceList::Entry {
	// How a resource with a file of its own is read.
	Reading<ResourceMaker> reading;
	// Of a part of a file. It stays, for it holds what the parts share, such as the picture that they are cut from.
	ResourceMaker make;
	// Null both before the making and after one that failed; isMade tells the two apart.
	std::unique_ptr<Resource> resource;
	// Whether the making was tried, also when it has failed.
	bool isMade = false;
};

bool ResourceList::Read(std::shared_ptr<const FileSource> source) {
	std::string index;
	if (!source->Read("index.txt", index))
		return false;
	for (std::string_view line : Split(index, '\n')) {
		std::vector<std::string_view> parts = Split(line, '\t');
		// Skips whatever isn't kind, name and file, blank lines included.
		if (parts.size() != 3)
			continue;
		// Copies, because the parts point into the index text, which is gone when this returns,
		// while the reading below may run much later.
		std::string kind(parts[0]), name(parts[1]), file(parts[2]);
		// The line's own name goes unused here, as the parts bring their kinds and names with
		// them.
		if (auto opener = Openers().find(kind); opener != Openers().end()) {
			std::string text;
			source->Read(file, text);
			// The opener returns all parts before the first is entered, so one that throws leaves
			// none of its parts behind.
			Guarded("game data", [&] {
				for (Resources::Part &part : opener->second(file, text, source))
					if (Entry *entry = Enter(part.kind, part.name))
						entry->make = std::move(part.make);
			});
			continue;
		}
		// Nothing is read yet. The closure shares ownership of the source, which therefore lives
		// on until the reading is done.
		if (Entry *entry = Enter(kind, name))
			entry->reading = Reading<ResourceMaker>([kind, name, file, source] {
				// Looked up only when the file is read, so a loader may still be set after Open,
				// but before the first Get or Prepare of its kind.
				auto loader = Loaders().find(kind);
				std::string bytes;
				if (loader == Loaders().end() || !source->Read(file, bytes))
					throw FileError("no " + kind + " can be read from " + file);
				return loader->second(name, std::move(bytes));
			});
	}
	return true;
}

// Looking up a new name creates an empty slot, so a filled one means that the name is taken. The
// first entry then stays, and the name isn't listed twice.
ResourceList::Entry *ResourceList::Enter(std::string_view kind, std::string_view name) {
	std::shared_ptr<Entry> &entry = m_kinds[std::string(kind)][std::string(name)];
	if (entry) {
		Log::Error("There are two resources of kind " + std::string(kind) + " named \"" + std::string(name) + "\".");
		return nullptr;
	}
	m_names[std::string(kind)].emplace_back(name);
	entry = std::make_shared<Entry>();
	return entry.get();
}

// Unlike the lookup in Enter this adds nothing, so asking for an unknown name leaves no empty
// slot.
ResourceList::Entry *ResourceList::Find(std::string_view kind, std::string_view name) const {
	auto entries = m_kinds.find(kind);
	if (entries == m_kinds.end())
		return nullptr;
	auto found = entries->second.find(name);
	return found == entries->second.end() ? nullptr : found->second.get();
}

Ref<Resource> ResourceList::Get(std::string_view kind, std::string_view name) {
	Entry *entry = Find(kind, name);
	if (!entry)
		return nullptr;
	// The making is tried once. If it throws, the resource stays null and later calls give none
	// without another try.
	if (!entry->isMade) {
		// Set before the making, this also ends a circle of templates that build on each other.
		entry->isMade = true;
		// Take reads the file now, or waits for a reading that has begun, and returns the maker;
		// the second pair of brackets runs it on this thread. Parts from an opener have no reading
		// and run their maker directly.
		Guarded(std::string(kind) + " \"" + std::string(name) + "\"",
				[&] { entry->resource = entry->reading ? entry->reading.Take()() : entry->make(); });
	}
	return entry->resource.get();
}

// A reading that nobody has taken is begun, and beginning it twice does no harm. A part of a file
// has none, so it is made right here, and the resource itself then prepares what it has left to
// read.
void ResourceList::Prepare(std::string_view kind, std::string_view name) {
	if (Entry *entry = Find(kind, name); entry && entry->reading)
		entry->reading.Begin();
	else if (Ref<Resource> made = Get(kind, name))
		made->Prepare();
}

bool ResourceList::IsReady(std::string_view kind, std::string_view name) const {
	const Entry *entry = Find(kind, name);
	// Until Prepare or Get has been called this stays false, however often one asks: a reading
	// isn't done before it has begun, and a part has none. So call Prepare before waiting for it.
	if (entry && !entry->isMade)
		return entry->reading && entry->reading.Done();
	return !entry || !entry->resource || entry->resource->IsReady();
}

// Looks only for the entry, so this is true as well for one that isn't made yet or has failed.
bool ResourceList::Has(std::string_view kind, std::string_view name) const {
	return Find(kind, name);
}

std::vector<std::string> ResourceList::Names(std::string_view kind) const {
	auto names = m_names.find(kind);
	return names == m_names.end() ? std::vector<std::string>() : names->second;
}

Ref<Resource> ResourceList::Add(std::string_view kind, std::unique_ptr<Resource> resource) {
	// Searched first, since Enter refuses a taken name. When Find gives none the name is free, so
	// Enter can't return null here.
	Entry *entry = Find(kind, resource->Name());
	if (!entry)
		entry = Enter(kind, resource->Name());
	entry->resource = std::move(resource);
	// Keeps Get from running an older reading or maker over the added resource.
	entry->isMade = true;
	return entry->resource.get();
}

namespace Resources {

void Open(std::string_view folder) {
	// This also drops the attached lists, so attach after opening.
	Close();
	Current().folder = folder;
	// The qualifier picks the class, as Folder alone would mean this namespace's function.
	if (!Current().builtIn.Read(std::make_shared<engine::Folder>(folder)))
		Log::Error("There is no game data in " + std::string(folder) + ".");
}

// Loaders and openers lie outside the state and stay set.
void Close() {
	Current() = State();
}

const std::string &Folder() {
	return Current().folder;
}

void Attach(std::shared_ptr<ResourceList> list) {
	Current().attached.push_back(std::move(list));
}

void SetLoader(std::string_view kind, Loader loader) {
	Loaders().insert_or_assign(std::string(kind), loader);
}

void SetOpener(std::string_view kind, Opener opener) {
	Openers().insert_or_assign(std::string(kind), opener);
}

Ref<Resource> Get(std::string_view kind, std::string_view name) {
	return ListWith(kind, name).Get(kind, name);
}

void Prepare(std::string_view kind, std::string_view name) {
	ListWith(kind, name).Prepare(kind, name);
}

bool IsReady(std::string_view kind, std::string_view name) {
	return ListWith(kind, name).IsReady(kind, name);
}

// Has, Names and Add work on the built-in list alone, so a resource that Get finds in an attached
// list can be absent here.
bool Has(std::string_view kind, std::string_view name) {
	return Current().builtIn.Has(kind, name);
}

std::vector<std::string> Names(std::string_view kind) {
	return Current().builtIn.Names(kind);
}

Ref<Resource> Add(std::string_view kind, std::unique_ptr<Resource> resource) {
	return Current().builtIn.Add(kind, std::move(resource));
}

} // namespace Resources

} // namespace engine
