#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Vector.h"
#include "engine/resources/Resources.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class SceneObject;
class FieldAccess;
class FieldValue;
struct ComponentType;

// A tree of objects with their components and fields, read from text once and stood up as often as needed.
//
// The text form is described in data/templates/README.md. A mistake in it throws TemplateError with file and line.
class Template final : public Resource {
public:
	static constexpr const char *KIND = "template";

	struct ValuePlan {
		const FieldAccess *field;
		// The value is shared with the templates that build on this one.
		std::shared_ptr<const FieldValue> value;
		// The object from which the value counts those it refers to.
		int firstObject = 0;
	};
	struct ComponentPlan {
		const ComponentType *type;
		bool enabled = true;
		std::vector<ValuePlan> values;
	};
	struct ObjectPlan {
		std::string name;
		int parent = -1;
		Vec3 position;
		Quat rotation;
		Vec3 scale{1, 1, 1};
		// Without a layer of its own the object takes its parent's.
		std::optional<int> layer;
		bool active = true;
		bool kept = false;
		// Whether only the base has the object and this template doesn't. Its number stays taken.
		bool leftOut = false;
		std::vector<ComponentPlan> components;
	};

	explicit Template(std::string_view name) : Resource(name) {}

	// Parents come before their children. A scene has several without a parent.
	std::vector<ObjectPlan> objects;
};

// Stands a template up. Its components awake before this returns, parents first; none is reported and gives none.
Ref<SceneObject> Instantiate(Ref<Template> source, Ref<SceneObject> parent = nullptr);
Ref<SceneObject> InstantiateAt(Ref<Template> source, Vec3 position, Ref<SceneObject> parent = nullptr);
// Stands up the built-in template of that name.
Ref<SceneObject> Instantiate(std::string_view name, Ref<SceneObject> parent = nullptr);

// Thrown for a template that can't be read. The message names its file and line.
class TemplateError : public Exception {
public:
	using Exception::Exception;
};

// One file of templates and scenes. Each is read when first asked for, together with those it builds on.
class TemplateFile {
public:
	struct Entry {
		// "template" or "scene".
		std::string_view kind;
		std::string name;
	};

	// The name is for messages.
	TemplateFile(const std::string &text, std::string_view name);
	~TemplateFile();

	const std::vector<Entry> &Entries() const { return m_entries; }
	std::unique_ptr<Template> Read(std::string_view name) const;

private:
	struct Line;
	struct Heading;
	class Builder;
	struct Source;

	static std::vector<Line> ReadLines(const std::string &text, std::string_view file);
	static Heading ReadHeading(std::string_view text);

	std::string m_name;
	std::vector<Line> m_lines;
	std::vector<Entry> m_entries;
	// The lines that each entry is made of.
	std::vector<Source> m_sources;
};

} // namespace engine
