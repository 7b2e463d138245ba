/*
 * Turns a note into an XML element and back. GetNode writes the state of the boxes and the tags as
 * attributes and the text as character data, and SetNode looks for the same names. The id is
 * written but not read back, since it comes from the object that carries the note. isPrefab and
 * maxHeight take no part in the exchange.
 */
#include "devtools/scene_tools/Note.h"

#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/text/Strings.h"

#include <pugixml.hpp>

namespace {

// A missing attribute gives an empty text in pugixml, so it is treated like one that can't be
// read.
void Read(pugi::xml_attribute attribute, float &field) {
	field = engine::ParseFloat(attribute.value()).value_or(field);
}

// Case and outer spaces don't count: " True " sets the field, while "1" or an empty text changes
// nothing.
void Read(pugi::xml_attribute attribute, bool &field) {
	std::string word = engine::ToLower(engine::Trim(attribute.value()));
	if (word == "true" || word == "false")
		field = word == "true";
}

} // namespace

int Note::instanceID() const {
	return int(Object()->ReferenceSlot());
}

pugi::xml_node Note::GetNode(pugi::xml_node document) const {
	pugi::xml_node element = document.append_child("Note");
	auto write = [&](const char *name, const auto &value) {
		element.append_attribute(name) = engine::Format("{0}", value).c_str();
	};
	write("id", instanceID());
	write("expanded", expanded);
	write("height", height);
	write("icon", iconPath);
	write("lockHeight", lockHeight);
	write("managerHeight", managerHeight);
	write("managerScrollPosX", managerScrollPos.x);
	write("managerScrollPosY", managerScrollPos.y);
	write("scrollPosX", scrollPos.x);
	write("scrollPosY", scrollPos.y);
	write("wordWrap", wordWrap);
	write("tags", engine::Join(tags, ";"));
	element.append_child(pugi::node_cdata).set_value(text.c_str());
	return element;
}

void Note::SetNode(pugi::xml_node element) {
	// A text that holds the end mark of a section is written as several sections.
	text.clear();
	for (pugi::xml_node section : element.children())
		text += section.value();
	// The sprite belongs to the old path, so it is dropped when the path changes and kept when it
	// is the same. A missing attribute counts as an empty path.
	if (std::string path = element.attribute("icon").value(); path != iconPath) {
		iconPath = path;
		icon = nullptr;
	}
	Read(element.attribute("expanded"), expanded);
	Read(element.attribute("height"), height);
	Read(element.attribute("lockHeight"), lockHeight);
	Read(element.attribute("managerHeight"), managerHeight);
	Read(element.attribute("managerScrollPosX"), managerScrollPos.x);
	Read(element.attribute("managerScrollPosY"), managerScrollPos.y);
	Read(element.attribute("scrollPosX"), scrollPos.x);
	Read(element.attribute("scrollPosY"), scrollPos.y);
	Read(element.attribute("wordWrap"), wordWrap);
	std::vector<std::string_view> read = engine::Split(element.attribute("tags").value(), ';');
	// The pieces only point into the document's memory, so the note takes its own copies.
	tags.assign(read.begin(), read.end());
	tagsStr = engine::Join(tags, "; ");
}

void Note::Describe(engine::Description<Note> &d) {
	d.Field("text", &Note::text);
	d.Field("tags", &Note::tags);
	d.Field("iconPath", &Note::iconPath);
	d.Field("isPrefab", &Note::isPrefab);
}
REGISTER_COMPONENT(Note)
