#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"

#include <optional>
#include <string>
#include <vector>

namespace engine {
class Sprite;
}
namespace pugi {
class xml_node;
}

// A developer's note on a scene object, with tags and with the state of the boxes in which an editor would show it. It
// is exchanged as an XML element. There is no editor, so nothing draws it or its icon.
class Note : public engine::Component {
public:
	static constexpr const char *GIZMO = "NoteGizmo.png";
	static inline engine::Ref<engine::Sprite> defaultIcon;

	std::string title() const { return (isPrefab ? "Prefab: " : "") + Name(); }
	// No two objects that exist at one time have the same id.
	int instanceID() const;

	// Appends the note's element to a document, or to an element of one.
	pugi::xml_node GetNode(pugi::xml_node document) const;
	// An attribute that can't be read leaves its field as it is.
	void SetNode(pugi::xml_node element);

	static void Describe(engine::Description<Note> &d);

	std::string text;
	std::vector<std::string> tags;
	// The tags as a person types them.
	std::string tagsStr;
	std::string iconPath;
	engine::Ref<engine::Sprite> icon;
	bool isPrefab = false;

	bool expanded = true;
	bool wordWrap = false;
	bool lockHeight = false;
	float height = 45;
	float maxHeight = 800;
	engine::Vec2 scrollPos;
	// These two are of its box in the list of all notes.
	float managerHeight = 45;
	engine::Vec2 managerScrollPos;
};
