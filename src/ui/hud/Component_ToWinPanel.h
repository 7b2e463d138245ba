#pragma once

#include "engine/core/Component.h"
#include "engine/widgets/TouchListener.h"

class Component_Lumo_DrawnObjectIcon;
class Component_Lumo_UITransition;
class LevelData;
namespace engine {
class Label;
}

// Names what wins the level: so many of one kind.
class Component_ToWinPanel : public engine::Component {
public:
	void Show();
	void Hide();

	static void Describe(engine::Description<Component_ToWinPanel> &d);

	engine::Ref<Component_Lumo_DrawnObjectIcon> m_drawnIcon_winObject;
	engine::Ref<engine::Label> m_label_count;
	engine::Ref<engine::Label> m_label_objectName;
	engine::Ref<Component_Lumo_UITransition> m_transitioner;

private:
	void FillIn(const LevelData &level);

	bool m_initialized = false;
};

// The trophy beside the goals. It keeps in sight what wins the level, and opens that panel while the pointer rests on
// it.
class Component_ToWinStar : public engine::Component, public engine::TouchListener {
public:
	void ShowGoal(const LevelData &level);
	void OnHover(bool isOver) override;

	static void Describe(engine::Description<Component_ToWinStar> &d);

	engine::Ref<Component_Lumo_DrawnObjectIcon> m_picture;
	engine::Ref<engine::Label> m_count;
};
