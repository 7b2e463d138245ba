#pragma once

#include "engine/core/Component.h"

#include <string>

class DrawnObject;
class Localization_TextObjectToggler;
struct SaveData_ObjectLabelComponent;

// A text that floats over a board object and is saved with it. It is a term, or plain text.
class Component_ObjectLabel : public engine::Component {
public:
	static constexpr float k_verticalSpacer = 0;

	static engine::Ref<Component_ObjectLabel> Create(engine::Ref<DrawnObject> drawnObject, const std::string &label);
	void SetLabel(const std::string &label);
	void Destroy();

	// The text that the player sees.
	std::string Text() const;
	void SetText(const std::string &text);
	SaveData_ObjectLabelComponent GetSaveDataObject() const;

	static void Describe(engine::Description<Component_ObjectLabel> &d);

private:
	void PlaceOverOwner();

	engine::Ref<engine::SceneObject> m_text;
	engine::Ref<Localization_TextObjectToggler> m_textObjectToggler;
	std::string _localeKey;
	engine::Ref<DrawnObject> m_owner;
};
