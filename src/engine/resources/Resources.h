#pragma once

#include "engine/core/Ref.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Something that the game loads by name and shares: a template, a sprite, a material, a clip, a text.
class Resource : public Referable {
public:
	const std::string &Name() const { return m_name; }

	// Some are there before all of them has been read, such as a sound without its samples. This begins to read the
	// rest beside the main thread; whoever needs it earlier waits.
	virtual void Prepare() const {}
	// Whether nobody would have to wait.
	virtual bool IsReady() const { return true; }

protected:
	explicit Resource(std::string_view name) : m_name(name) {}

private:
	std::string m_name;
};

// A text asset: a sheet, a map, a list.
class TextResource final : public Resource {
public:
	static constexpr const char *KIND = "text";
	TextResource(std::string_view name, std::string text) : Resource(name), text(std::move(text)) {}

	const std::string text;
};

// A place that files come from: a folder, or a bundle in memory.
class FileSource {
public:
	virtual ~FileSource() = default;
	// Whether there is such a file; its bytes replace those of the text.
	virtual bool Read(std::string_view file, std::string &bytes) const = 0;
};

// Makes a resource of what has been read already.
using ResourceMaker = std::function<std::unique_ptr<Resource>()>;

// What one index lists: a line for each resource, with its kind, name and file. It is loaded when it is first asked
// for, and kept.
class ResourceList {
public:
	// False when the source has no index.
	bool Read(std::shared_ptr<const FileSource> source);
	Ref<Resource> Get(std::string_view kind, std::string_view name);
	void Prepare(std::string_view kind, std::string_view name);
	bool IsReady(std::string_view kind, std::string_view name) const;
	bool Has(std::string_view kind, std::string_view name) const;
	// The names of all resources of a kind, in the index's order.
	std::vector<std::string> Names(std::string_view kind) const;
	Ref<Resource> Add(std::string_view kind, std::unique_ptr<Resource> resource);

private:
	struct Entry;
	// Makes an entry, or none when the name is taken.
	Entry *Enter(std::string_view kind, std::string_view name);
	Entry *Find(std::string_view kind, std::string_view name) const;

	std::map<std::string, std::map<std::string, std::shared_ptr<Entry>, std::less<>>, std::less<>> m_kinds;
	std::map<std::string, std::vector<std::string>, std::less<>> m_names;
};

// The built-in resources, which lie in one folder.
namespace Resources {

void Open(std::string_view folder);
void Close();
// The folder that was opened. Other files that came with the game lie there too.
const std::string &Folder();
// What this lists, and no built-in resource is called, is found here as well, until Close.
void Attach(std::shared_ptr<ResourceList> list);

// How a kind is made of its file, in two steps: the loader decodes the bytes, maybe beside the main thread, and answers
// what makes the resource of them on the main thread. Both steps may throw, which is reported and reads as none.
using Loader = ResourceMaker (*)(std::string name, std::string bytes);
void SetLoader(std::string_view kind, Loader loader);

// A file may hold many resources: each enters with a kind and a name of its own, and a way to make it when it is first
// asked for.
struct Part {
	std::string kind;
	std::string name;
	ResourceMaker make;
};
// Tells what is in a file of such a kind. Called when the index is read, so it should be quick.
using Opener = std::vector<Part> (*)(std::string_view file, const std::string &text,
									 const std::shared_ptr<const FileSource> &source);
void SetOpener(std::string_view kind, Opener opener);

// The resource, or none, without a report.
Ref<Resource> Get(std::string_view kind, std::string_view name);
template <class T>
Ref<T> Get(std::string_view name) {
	return static_cast<T *>(Get(T::KIND, name).Get());
}
// Begins to read it beside the main thread. Get then waits only for what is left to read.
void Prepare(std::string_view kind, std::string_view name);
// Whether it would wait for nothing, also because there is no such resource.
bool IsReady(std::string_view kind, std::string_view name);

// A resource on its way:
//
//	auto castle = Resources::Load<Sprite>("Castle");
//	co_await castle;
//	picture->sprite = castle.Get();
template <class T>
class Request {
public:
	Request() = default;
	explicit Request(std::string_view name) : m_name(name) { Prepare(T::KIND, name); }
	bool Done() const { return IsReady(T::KIND, m_name); }
	Ref<T> Get() const { return Resources::Get<T>(m_name); }

private:
	std::string m_name;
};
template <class T>
Request<T> Load(std::string_view name) {
	return Request<T>(name);
}

bool Has(std::string_view kind, std::string_view name);
std::vector<std::string> Names(std::string_view kind);

// Adds one made at run time, for code and tests; an older one of that name goes.
Ref<Resource> Add(std::string_view kind, std::unique_ptr<Resource> resource);

} // namespace Resources

} // namespace engine
