#pragma once

#include "engine/core/Component.h"

class Component_Lumo_DrawnObjectIcon;
class Component_Lumo_UITransition;
class LabelTerm;
namespace engine {
class Label;
class Widget;
} // namespace engine

// Shows today's gems of the daily pass, and how many of its days are collected, missed and left.
class Component_Lumo_ModalCollectDailyGems : public engine::Component {
public:
	// The dialog of the HUD that is on the screen, if there is one.
	static engine::Ref<Component_Lumo_ModalCollectDailyGems> OfHud();

	void Show();
	void Event_OkayClicked();

	static void Describe(engine::Description<Component_Lumo_ModalCollectDailyGems> &d);

private:
	void Start() override;
	void SetInfo();

	// The label's text as its template has it, with the place for the number.
	static inline std::string s_cachedPlusGemsText;

	engine::Ref<LabelTerm> Header;
	engine::Ref<engine::Label> BodyText;
	engine::Ref<engine::Label> Label_PlusGems;
	engine::Ref<engine::SceneObject> Label_ComeBackTomorrow;
	engine::Ref<engine::SceneObject> Label_CollectionComplete;
	engine::Ref<Component_Lumo_UITransition> m_transitioner;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_giantGemIcon;
	engine::Ref<engine::Widget> m_burstParticlesInFrontOfThis;
};
