#pragma once

#include "engine/core/Ref.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Something that the game loads by name and shares: a template, a sprite, a material, a clip, a text.
class Resource : public Referable {
public:
	const std::string &Name() const { return m_name; }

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

// The built-in resources, by the index that the build writes: one line each with kind, name and file.
namespace Resources {

// Reads the index of a folder. What it lists is loaded when first asked for, and kept.
void Open(std::string_view folder);
void Close();

// How a kind is made of its file. A loader may answer none, and it may throw: both are reported and read as none.
using Loader = std::unique_ptr<Resource> (*)(std::string_view name, std::string bytes, const FileSource &source);
void SetLoader(std::string_view kind, Loader loader);

// A file may hold many resources: each enters with a kind and a name of its own, and a way to make it when it is first
// asked for.
struct Part {
	std::string kind;
	std::string name;
	std::function<std::unique_ptr<Resource>()> load;
};
// Tells what is in a file of such a kind. Called when the index is read, so it should be quick.
using Opener = std::vector<Part> (*)(
	std::string_view file, const std::string &text, const std::shared_ptr<const FileSource> &source);
void SetOpener(std::string_view kind, Opener opener);

// The resource, or none, without a report.
Ref<Resource> Get(std::string_view kind, std::string_view name);
template <class T>
Ref<T> Get(std::string_view name) {
	return static_cast<T *>(Get(T::KIND, name).Get());
}
bool Has(std::string_view kind, std::string_view name);
std::vector<std::string> Names(std::string_view kind);

// Adds one made at run time, for code and tests; an older one of that name goes.
Ref<Resource> Add(std::string_view kind, std::unique_ptr<Resource> resource);

} // namespace Resources

} // namespace engine
