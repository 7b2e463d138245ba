/*
 * Builds a text over a board object, fills it with a translation or the plain string, and hands
 * out the term for saving. Create ties the steps together: it adds the component to the object,
 * makes the text from a prefab, sets the words and then places it. A missing toggler is reported
 * when text is read or set, and the label then stays without a picture.
 */
#include "board/behaviours/Component_ObjectLabel.h"

#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "save/records/SaveData_DrawnObject.h"
#include "ui/text/Localization_TextObjectToggler.h"

using engine::Ref;

Ref<Component_ObjectLabel> Component_ObjectLabel::Create(Ref<DrawnObject> drawnObject, const std::string &label) {
	Ref<Component_ObjectLabel> component = drawnObject->Object()->Add<Component_ObjectLabel>();
	component->m_owner = drawnObject;
	if (Ref<engine::SceneObject> text = engine::Instantiate(PrefabDB::GetPrefab(PrefabDB::kPrefabName_ObjectLabel1)))
		component->m_textObjectToggler = text->GetBelow<Localization_TextObjectToggler>(true);
	component->SetLabel(label);
	component->PlaceOverOwner();
	return component;
}

void Component_ObjectLabel::SetLabel(const std::string &label) {
	// The key is kept as given, because it is what gets saved. SetText leaves it alone, so words
	// set there directly are not in the save.
	_localeKey = label;
	std::string translation = ScriptLocalization::Get(label);
	SetText(translation.empty() ? label : translation);
}

std::string Component_ObjectLabel::Text() const {
	if (m_textObjectToggler)
		return m_textObjectToggler->GetText();
	Globals::ReportError("Null Text CorvaEngine.Object Toggler in Component_ObjectLabel for text");
	return {};
}

void Component_ObjectLabel::SetText(const std::string &text) {
	if (m_textObjectToggler)
		m_textObjectToggler->SetText(text);
	else
		Globals::ReportError("Null Text CorvaEngine.Object Toggler in Component_ObjectLabel for text: " + text);
}

// The label hangs below what animations move, so that it bounces and shrinks with the object.
void Component_ObjectLabel::PlaceOverOwner() {
	constexpr float GAP = 0.05f;
	if (!m_textObjectToggler)
		return;
	Ref<engine::SceneObject> text = m_textObjectToggler->Object()->Topmost();
	engine::Vec3 place = m_owner->Root()->Position();
	// With the object's top at 1.2 the text lies at 1.25. The bounds are measured before the text
	// joins the object, or its own height could count too.
	place.y = Globals::GetTotalBounds(m_owner->Root()).max.y + GAP;
	place.z = m_owner->Object()->Position().z;
	text->SetPosition(place);
	text->SetParent(m_owner->LocalPositionAnimTarget() ? m_owner->LocalPositionAnimTarget() : m_owner->Object());
	m_text = text;
}

void Component_ObjectLabel::Destroy() {
	// The text hangs on the owner and not on this component, so it has to be destroyed separately.
	engine::Destroy(m_text);
	engine::Destroy(this);
}

SaveData_ObjectLabelComponent Component_ObjectLabel::GetSaveDataObject() const {
	return {_localeKey};
}

// A template has nothing to set in it.
void Component_ObjectLabel::Describe(engine::Description<Component_ObjectLabel> &d) {}
REGISTER_COMPONENT(Component_ObjectLabel)
