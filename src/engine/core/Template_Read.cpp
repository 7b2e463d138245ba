// Templates and scenes as people write them; data/templates/README.md describes the form.

#include "engine/core/Description.h"
#include "engine/core/KnownNames.h"
#include "engine/core/Layers.h"
#include "engine/core/Template.h"
#include "engine/text/Strings.h"

#include <algorithm>

namespace engine {

using Parameters = std::vector<std::pair<std::string, std::string>>;

// One line of the file that counts, with the lines one tab deeper kept in `below`. The text has
// lost its tabs, and the number counts from 1 with blank and # lines included, so that errors
// point at the real line.
struct TemplateFile::Line {
	std::string text;
	int number = 0;
	std::vector<Line> below;
};

// `NAME(a = 1, b) like BASE`, after the first word.
struct TemplateFile::Heading {
	// `Wolf(size = 2, tail) like Beast` gives the name Wolf, the base Beast and the parameters
	// size = "2" and tail = "".
	std::string name;
	std::string base;
	Parameters parameters;
};

// One for each entry, at the same index as in m_entries. A template or scene points at its own
// heading and has no family; a table row points at the row and takes its body from the family. The
// pointer leads into m_lines, which must therefore not change once the sources are made.
struct TemplateFile::Source {
	const Line *line;
	// A look-alike's family, and the row that it stands in.
	std::string family;
	// Empty for a plain template or scene. A row starts with "name", followed by the cells that it
	// fills in.
	Parameters cells;
};

namespace {

[[noreturn]] void Fail(std::string_view file, int line, std::string_view what) {
	throw TemplateError(std::string(file) + ":" + std::to_string(line) + ": " + std::string(what));
}

// "object Door like Gate" gives "object" and "Door like Gate". Text without a blank is all first
// word, and the rest is empty.
std::pair<std::string_view, std::string_view> FirstWord(std::string_view text) {
	size_t blank = text.find(' ');
	return {text.substr(0, blank), blank == text.npos ? std::string_view() : Trim(text.substr(blank + 1))};
}

// Whether the class is the other one, or describes all that the other one does by taking it over.
bool BuildsOn(const ComponentType &type, const ComponentType &base) {
	// Fields are compared by their accessors, not by their names. A base without fields matches
	// itself only, for all_of holds on an empty list and would make every class build on it.
	return &type == &base || (!base.fields.empty() && std::ranges::all_of(base.fields, [&](const auto &field) {
		return std::ranges::any_of(type.fields, [&](const auto &own) { return own.access == field.access; });
	}));
}

template <class Line>
void Substitute(std::vector<Line> &lines, const Parameters &parameters) {
	// With size = 3 the line "scale: $size" becomes "scale: 3", at whatever depth it stands. The
	// parameters go in one after the other, so a $name inside a value is replaced only when that
	// parameter comes later in the order.
	for (Line &line : lines) {
		if (Contains(line.text, "$"))
			for (const auto &[name, value] : parameters)
				line.text = Replace(line.text, "$" + name, value);
		Substitute(line.below, parameters);
	}
}

// Longer names first, so that $name2 is not read as $name.
Parameters Sorted(Parameters parameters) {
	// With the name Bob and the shorter one first, $name2 would turn into Bob2. Names of the same
	// length keep their order.
	std::stable_sort(parameters.begin(), parameters.end(),
					 [](const auto &a, const auto &b) { return a.first.size() > b.first.size(); });
	return parameters;
}

Quat ReadRotation(std::string_view text, FieldContext &context) {
	// A single number turns about z, so "90" is a quarter turn on the board. With commas the text
	// holds angles in degrees about x, y and z.
	if (!Contains(text, ","))
		return Quat::AboutZ(ReadFieldFloat(text));
	return Quat::FromDegrees(FieldType<Vec3>::Read(text, context));
}

Vec3 ReadScale(std::string_view text, FieldContext &context) {
	// "2" scales all three axes by 2. "2, 3" gives {2, 3, 1}, as z counts only when three parts
	// are written.
	if (!Contains(text, ",")) {
		float scale = ReadFieldFloat(text);
		return {scale, scale, scale};
	}
	Vec3 scale = FieldType<Vec3>::Read(text, context);
	return {scale.x, scale.y, Split(text, ',').size() == 3 ? scale.z : 1};
}

} // namespace

TemplateFile::Heading TemplateFile::ReadHeading(std::string_view text) {
	Heading heading;
	size_t open = text.find('(');
	size_t like = text.find(" like ");
	if (open != text.npos) {
		size_t close = text.find(')', open);
		// Commas part the parameters before anything else is looked at, so a default can't hold
		// one.
		for (std::string_view part : Split(text.substr(open + 1, close - open - 1), ',')) {
			// A parameter without "=" gets empty text as its default.
			size_t equals = part.find('=');
			heading.parameters.emplace_back(Trim(part.substr(0, equals)),
											equals == part.npos ? std::string_view() : Trim(part.substr(equals + 1)));
		}
	}
	if (like != text.npos)
		heading.base = Trim(text.substr(like + 6));
	// The name ends at the bracket or at " like ", whichever comes first. A missing one is npos,
	// the largest value, so min passes it over; with both missing the whole text is the name.
	heading.name = Trim(text.substr(0, std::min(open, like)));
	return heading;
}

// Turns the tabs into a tree in one pass. lists[d] is where a line with d tabs goes, and each line
// read opens the list for the depth below it.
std::vector<TemplateFile::Line> TemplateFile::ReadLines(const std::string &text, std::string_view file) {
	std::vector<Line> top;
	// The list that a line of each depth belongs to.
	std::vector<std::vector<Line> *> lists{&top};
	int number = 0;
	for (std::string_view raw : Split(text, '\n')) {
		number++;
		size_t tabs = raw.find_first_not_of('\t');
		// A line of tabs alone has no first other character, and substr would throw at npos.
		std::string_view content = TrimEnd(tabs == raw.npos ? std::string_view() : raw.substr(tabs));
		if (content.empty() || content.front() == '#')
			continue;
		if (content.front() == ' ')
			Fail(file, number, "depth is shown by tabs, not by blanks");
		// A line may go one deeper than the line before it at most. After a line with one tab
		// there are three lists, so two tabs fit and three don't.
		if (tabs >= lists.size())
			Fail(file, number, "one tab too many");
		// Drops the deeper lists before the new line goes in. They lie inside lines of the list
		// that now grows, and growing may move those lines and leave the pointers dangling.
		lists.resize(tabs + 1);
		lists[tabs]->push_back({std::string(content), number, {}});
		lists.push_back(&lists[tabs]->back().below);
	}
	return top;
}

// Builds the plans of one template or scene. Fields are read at the end, when every object that they may name is there.
class TemplateFile::Builder final : public FieldContext {
public:
	Builder(Template &result, std::string_view file) : m_result(result), m_file(file) {}

	// Appends a copy of another template's objects and returns the index of the first. The base
	// counts its objects from 0, so each index moves up: added behind 5 objects, a child with
	// parent 0 gets parent 5, and an object with parent -1 hangs under the given parent.
	int AddBase(std::string_view name, int parent, int line) {
		Ref<Template> base = Resources::Get<Template>(name);
		if (!base)
			Fail(m_file, line, "there is no template \"" + std::string(name) + "\"");
		int first = int(m_result.objects.size());
		// Each plan is copied, since the base is shared and must stay as it is.
		for (Template::ObjectPlan plan : base->objects) {
			plan.parent = plan.parent < 0 ? parent : plan.parent + first;
			// Objects named in a value keep the base's numbering, and firstObject carries the
			// shift. Shifts add up: a base put at 2 in a template that is itself put at 5 ends
			// with 7.
			for (Template::ComponentPlan &component : plan.components)
				for (Template::ValuePlan &value : component.values)
					value.firstObject += first;
			m_result.objects.push_back(std::move(plan));
		}
		return first;
	}

	// Objects are only ever appended, so an index stays good while a reference into the list may
	// not. A parent must exist before its child, and SetLayer and LeaveOut rely on that when they
	// search behind the parent only.
	int AddObject(std::string_view name, int parent) {
		Template::ObjectPlan plan;
		plan.name = name;
		plan.parent = parent;
		m_result.objects.push_back(std::move(plan));
		return int(m_result.objects.size()) - 1;
	}

	void SetName(int object, std::string_view name) { m_result.objects[size_t(object)].name = name; }

	// The lines below an object's heading.
	void ReadObject(int object, const std::vector<Line> &lines) {
		// Lines take effect from top to bottom. The first word is tested before the colon, and
		// "position: 1, 2" has the first word "position:", so it goes on to ReadOwnField. What has
		// neither a known word nor a colon names a component.
		for (const Line &line : lines) {
			size_t colon = line.text.find(':');
			auto [word, rest] = FirstWord(line.text);
			if (word == "object")
				ReadChild(object, line);
			else if (word == "without")
				LeaveOut(object, rest, line);
			else if (word == "new")
				ReadComponent(object, rest, line, true);
			else if (colon != line.text.npos)
				ReadOwnField(object, Trim(std::string_view(line.text).substr(0, colon)),
							 Trim(std::string_view(line.text).substr(colon + 1)), line);
			else
				ReadComponent(object, line.text, line, false);
		}
	}

	void ReadChild(int parent, const Line &line) {
		Heading heading = ReadHeading(FirstWord(line.text).second);
		// A child that a base has brought is changed in place. One that was left out is not found,
		// so its name may be used again for a new child.
		int child = ChildOf(parent, heading.name);
		if (child >= 0 && !heading.base.empty())
			Fail(m_file, line.number, "there is a child \"" + heading.name + "\" already");
		if (child < 0)
			child = heading.base.empty() ? AddObject(heading.name, parent) : AddBase(heading.base, parent, line.number);
		// The top object of a base arrives with a name of its own, which gives way to the one in
		// this heading.
		SetName(child, heading.name);
		ReadObject(child, line.below);
	}

	// Reads the fields that were put off.
	void Finish() {
		for (const Pending &pending : m_pending) {
			// Paths in the text start at this object when the field's reader calls FindObject.
			m_object = pending.object;
			auto &values = m_result.objects[size_t(pending.object)].components[pending.component].values;
			// The last value wins: one from the base, or from an earlier line for the same field,
			// makes room here.
			std::erase_if(values, [&](const Template::ValuePlan &value) { return value.field == pending.field; });
			try {
				// The shift is 0 because FindObject already answers in this template's numbering.
				values.push_back({pending.field, pending.field->Read(pending.text, *this), 0});
			} catch (const FieldError &error) {
				Fail(m_file, pending.line, pending.name + ": " + error.what());
			}
		}
	}

	// "//Door" looks among the top objects, "/Door" below the top of the object's own tree, and
	// "../Door" beside the object itself. An empty path or "." is the object itself.
	int FindObject(std::string_view path) override {
		int object = m_object;
		std::string_view rest = path;
		if (rest.starts_with("//")) {
			object = -1;
			rest.remove_prefix(2);
		} else if (rest.starts_with('/')) {
			while (m_result.objects[size_t(object)].parent >= 0)
				object = m_result.objects[size_t(object)].parent;
			rest.remove_prefix(1);
		}
		for (std::string_view part : Split(rest, '/')) {
			if (part == "." || part.empty())
				continue;
			// Above a top object ".." gives -1, which counts as not found. At the level of the top
			// objects ".." is looked up like any other name.
			int next = part == ".." && object >= 0 ? m_result.objects[size_t(object)].parent : ChildOf(object, part);
			if (next < 0)
				throw FieldError("there is no object \"" + std::string(path) + "\"");
			object = next;
		}
		// Only a path such as "//", without a name behind it, is still at -1 here.
		if (object < 0)
			throw FieldError("\"" + std::string(path) + "\" names no object");
		return object;
	}

private:
	// A field whose reading waits for Finish. Object and component are indices because both lists
	// may still grow and move.
	struct Pending {
		int object;
		size_t component;
		const FieldAccess *field;
		std::string name;
		std::string text;
		int line;
	};

	// A parent of -1 searches the top objects. Of several children with one name the first is
	// found.
	int ChildOf(int parent, std::string_view name) const {
		for (size_t i = 0; i < m_result.objects.size(); i++)
			if (const Template::ObjectPlan &plan = m_result.objects[i];
				plan.parent == parent && plan.name == name && !plan.leftOut)
				return int(i);
		return -1;
	}

	void ReadComponent(int object, std::string_view name, const Line &line, bool another) {
		const ComponentType *type = ComponentType::Find(name);
		if (!type)
			Fail(m_file, line.number, "there is no component \"" + std::string(name) + "\"");
		auto &components = m_result.objects[size_t(object)].components;
		size_t index = 0;
		// Takes the first component whose class builds on the named one, so that naming a base
		// class changes the more special component already there. With `another` the search always
		// runs to the end, and a component is added.
		while (index < components.size() && (another || !BuildsOn(*components[index].type, *type)))
			index++;
		if (index == components.size())
			components.push_back({type, true, {}});

		for (const Line &field : line.below) {
			size_t colon = field.text.find(':');
			if (colon == field.text.npos)
				Fail(m_file, field.number, "a field needs a colon");
			std::string fieldName(Trim(std::string_view(field.text).substr(0, colon)));
			std::string value(Trim(std::string_view(field.text).substr(colon + 1)));
			// Deeper lines continue the value: "points:" with "1" and "2" below it reads as "1,
			// 2".
			for (const Line &part : field.below)
				value += (value.empty() ? "" : ", ") + part.text;
			// This belongs to the component's plan and not to the fields of its class. It needs no
			// other object, so it is read at once.
			if (fieldName == "enabled") {
				try {
					components[index].enabled = FieldType<bool>::Read(value, *this);
				} catch (const FieldError &error) {
					Fail(m_file, field.number, "enabled: " + std::string(error.what()));
				}
				continue;
			}
			// The class found may be a more special one than the line names, and then its
			// additional fields can be set too.
			const ComponentType &found = *components[index].type;
			const FieldAccess *access = found.Field(fieldName);
			if (!access)
				Fail(m_file, field.number,
					 found.name + " has no field \"" + fieldName + "\"" + KnownNames(found.fields));
			m_pending.push_back({object, index, access, fieldName, value, field.number});
		}
	}

	void ReadOwnField(int object, std::string_view name, std::string_view value, const Line &line) {
		// The reference holds through the whole method, as nothing called here adds an object.
		Template::ObjectPlan &plan = m_result.objects[size_t(object)];
		try {
			if (name == "position")
				plan.position = FieldType<Vec3>::Read(value, *this);
			else if (name == "rotation")
				plan.rotation = ReadRotation(value, *this);
			else if (name == "scale")
				plan.scale = ReadScale(value, *this);
			else if (name == "layer")
				SetLayer(object, LayerByName(value));
			else if (name == "active")
				plan.active = FieldType<bool>::Read(value, *this);
			else if (name == "kept")
				plan.kept = FieldType<bool>::Read(value, *this);
			else
				throw FieldError("an object has no such field; it has position, rotation, scale, layer, active, kept");
		} catch (const FieldError &error) {
			Fail(m_file, line.number, std::string(name) + ": " + error.what());
		}
	}

	// Sets the layer also below the object, where a base may have brought children.
	void SetLayer(int object, int layer) {
		// Reaches only the objects that exist by now. A child added by a later line keeps its own
		// layer, while one from an earlier line is overwritten.
		m_result.objects[size_t(object)].layer = layer;
		for (size_t i = size_t(object) + 1; i < m_result.objects.size(); i++)
			if (m_result.objects[i].parent == object)
				SetLayer(int(i), layer);
	}

	void LeaveOut(int object, std::string_view name, const Line &line) {
		auto &components = m_result.objects[size_t(object)].components;
		for (size_t i = 0; i < components.size(); i++) {
			// The name must be exact here; a base class doesn't stand for the classes that build
			// on it.
			if (components[i].type->name == name) {
				// Erasing shifts the components behind it, and a pending field finds its component
				// by index. With a field waiting for component 2, erasing component 0 would send
				// it to the wrong one.
				if (std::any_of(m_pending.begin(), m_pending.end(),
								[&](const Pending &p) { return p.object == object; }))
					Fail(m_file, line.number, "leave components out before others are changed");
				components.erase(components.begin() + std::ptrdiff_t(i));
				return;
			}
		}
		int child = ChildOf(object, name);
		if (child < 0)
			Fail(m_file, line.number, "there is no \"" + std::string(name) + "\" to leave out");
		LeaveOut(child);
	}

	void LeaveOut(int object) {
		// The object is marked and not erased, as parents, pending fields and values all count on
		// the indices. What hangs below it is marked too.
		m_result.objects[size_t(object)].leftOut = true;
		for (size_t i = size_t(object) + 1; i < m_result.objects.size(); i++)
			if (m_result.objects[i].parent == object)
				LeaveOut(int(i));
	}

	Template &m_result;
	// Only a view, so the string behind it must outlive the builder.
	std::string_view m_file;
	std::vector<Pending> m_pending;
	// The object whose field Finish is reading.
	int m_object = -1;
};

TemplateFile::TemplateFile(const std::string &text, std::string_view name)
	: m_name(name), m_lines(ReadLines(text, name)) {
	for (const Line &line : m_lines) {
		auto [word, rest] = FirstWord(line.text);
		if (word == "template" || word == "scene") {
			// Only the headings are read here. A mistake in a body shows when Read builds that
			// entry.
			m_entries.push_back({word == "scene" ? "scene" : "template", ReadHeading(rest).name});
			m_sources.push_back({&line, {}, {}});
		} else if (word == "table") {
			// Under "table Beast: size | tail" the row "Wolf | 3 | _" gives name = Wolf and size =
			// 3, and leaves tail to the default in Beast's heading.
			size_t colon = rest.find(':');
			std::string family(Trim(rest.substr(0, colon)));
			std::vector<std::string_view> columns;
			if (colon != rest.npos)
				columns = Split(rest.substr(colon + 1), '|');
			for (const Line &row : line.below) {
				std::vector<std::string_view> cells = Split(row.text, '|');
				// The first cell is the name, hence one more than there are columns. A shorter row
				// is fine, and the missing cells take the defaults.
				if (cells.size() > columns.size() + 1)
					Fail(m_name, row.number, "more cells than the table has columns");
				Source source{&row, family, {{"name", std::string(Trim(cells[0]))}}};
				for (size_t i = 1; i < cells.size(); i++)
					if (std::string_view cell = Trim(cells[i]); cell != "_")
						source.cells.emplace_back(Trim(columns[i - 1]), cell);
				m_entries.push_back({"template", source.cells[0].second});
				m_sources.push_back(std::move(source));
			}
		} else {
			Fail(m_name, line.number,
				 "a file holds templates, tables and scenes; \"" + std::string(word) + "\" is none");
		}
	}
}

TemplateFile::~TemplateFile() = default;

// Builds the named entry anew at each call. An unknown name gives null, while a mistake in the
// text throws.
std::unique_ptr<Template> TemplateFile::Read(std::string_view name) const {
	size_t index = 0;
	while (index < m_entries.size() && m_entries[index].name != name)
		index++;
	if (index == m_entries.size())
		return nullptr;

	const Source &source = m_sources[index];
	const Line *line = source.line;
	if (!source.family.empty()) {
		auto family = std::find_if(m_entries.begin(), m_entries.end(),
								   [&](const Entry &entry) { return entry.name == source.family; });
		if (family == m_entries.end())
			Fail(m_name, line->number, "the family \"" + source.family + "\" is not in this file");
		// From here on `line` is the family's heading, while source.line stays with the row for
		// messages about its cells.
		line = m_sources[size_t(family - m_entries.begin())].line;
	}

	auto result = std::make_unique<Template>(name);
	Builder builder(*result, m_name);
	Heading heading = ReadHeading(FirstWord(line->text).second);

	if (m_entries[index].kind == "scene") {
		for (const Line &part : line->below) {
			if (FirstWord(part.text).first == "object") {
				builder.ReadChild(-1, part);
			} else {
				// The whole line is the name of a template, and the lines below it change this one
				// copy.
				int top = builder.AddBase(part.text, -1, part.number);
				builder.ReadObject(top, part.below);
			}
		}
	} else {
		// The row's cells, then the defaults, which may use the row's name.
		Parameters parameters = source.cells;
		// A plain template has no cells, so its own name is put in for $name.
		if (parameters.empty())
			parameters.emplace_back("name", name);
		for (auto [parameter, value] : heading.parameters) {
			bool given = std::any_of(parameters.begin(), parameters.end(),
									 [&, &parameter = parameter](const auto &cell) { return cell.first == parameter; });
			// A default of "$name.png" becomes "Wolf.png" for the row Wolf.
			if (!given)
				parameters.emplace_back(parameter, Replace(value, "$name", name));
		}
		// Without this check a misspelt column would have no effect and go unnoticed.
		for (const auto &cell : source.cells)
			if (cell.first != "name" &&
				std::none_of(heading.parameters.begin(), heading.parameters.end(),
							 [&](const auto &parameter) { return parameter.first == cell.first; }))
				Fail(m_name, source.line->number, source.family + " has no parameter \"" + cell.first + "\"");

		// A copy, because other rows fill the same lines with other values.
		std::vector<Line> lines = line->below;
		Substitute(lines, Sorted(parameters));
		int top = heading.base.empty() ? builder.AddObject(name, -1) : builder.AddBase(heading.base, -1, line->number);
		builder.SetName(top, name);
		builder.ReadObject(top, lines);
	}
	// Must come last, when all objects stand and paths to later ones can be found.
	builder.Finish();
	return result;
}

namespace {

std::vector<Resources::Part> OpenTemplates(std::string_view file, const std::string &text,
										   const std::shared_ptr<const FileSource> &) {
	// Each part's function holds the file's lines alive, and a template is built only when its
	// part is asked for.
	auto templates = std::make_shared<TemplateFile>(text, file);
	std::vector<Resources::Part> parts;
	for (const TemplateFile::Entry &entry : templates->Entries())
		parts.push_back(
			{std::string(entry.kind), entry.name, [templates, name = entry.name] { return templates->Read(name); }});
	return parts;
}

// Setting up this constant registers the opener, with no call from elsewhere. Nothing needs to
// read its value.
[[maybe_unused]] const bool s_known = [] {
	Resources::SetOpener("templates", OpenTemplates);
	return true;
}();

} // namespace

} // namespace engine
