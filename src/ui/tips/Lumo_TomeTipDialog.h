#pragma once

#include "engine/core/Component.h"

#include <string>

namespace engine {
class Label;
}

class Component_Lumo_DrawnObjectIcon;
class Component_Lumo_UITransition;
class TomeTip;

// Shows the pages of a tip.
class Lumo_TomeTipDialog : public engine::Component {
public:
	bool IsShowing() const;
	void SetData(engine::Def<TomeTip> tomeTip);
	// Turns to the next page, or ends the tip after the last one.
	void Tapped();
	void PreviousTapped();

	static void Describe(engine::Description<Lumo_TomeTipDialog> &d);

	engine::Ref<Component_Lumo_DrawnObjectIcon> m_drawnSpeaker;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_drawnFocalObject;
	engine::Ref<engine::Label> m_label_focusObject;
	// The narrow text stands beside a focal object, the wide one without it.
	engine::Ref<engine::SceneObject> m_obj_textWide;
	engine::Ref<engine::Label> m_label_textWide;
	engine::Ref<engine::SceneObject> m_obj_textNarrow;
	engine::Ref<engine::Label> m_label_textNarrow;
	engine::Ref<engine::Label> m_label_header;
	engine::Ref<engine::SceneObject> m_obj_pageCount;
	engine::Ref<engine::Label> m_label_pageCount;
	engine::Ref<engine::SceneObject> m_obj_nextArrow;
	engine::Ref<engine::SceneObject> m_obj_doneCheckmark;
	engine::Ref<engine::SceneObject> m_obj_prevArrow;
	engine::Ref<Component_Lumo_UITransition> m_transitioner;

private:
	// Stands near the lower edge of the screen or near the upper one.
	void StandAbove(bool above);
	// Moves to the other edge if it would cover fewer of the things there that the page speaks of.
	void StandClearOfFocalObject();
	int CoveredFocalObjects() const;
	void ShowSpeaker(const std::string &prefabName);
	void ShowFocalObject(const std::string &prefabName);

	engine::Def<TomeTip> m_currentTomeTip;
	bool m_isAbove = false;
};
