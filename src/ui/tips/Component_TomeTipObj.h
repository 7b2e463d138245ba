#pragma once

#include "engine/core/Component.h"

class DrawnObject;
class TomeTip;

// An object of a level that holds a tip: it shows a question mark until the tip was read, and opens it at a tap.
class Component_TomeTipObj : public engine::Component {
public:
	void DrawnObjectTapped();
	void UpdateQuestionMarkAndEffectsState();
	void CompletedTheTip();

	static void Describe(engine::Description<Component_TomeTipObj> &d);

	engine::Ref<engine::SceneObject> m_bouncingArrow;
	engine::Ref<DrawnObject> m_drawnObject;
	engine::Ref<engine::SceneObject> m_blockAllInputObject;
	engine::Def<TomeTip> m_tomeTip;

private:
	void Start() override;
	bool WantsToBeRead() const;
};
