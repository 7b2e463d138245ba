#pragma once

#include "engine/core/Component.h"
#include "ui/tips/HelpArrowTypeID.h"

#include <vector>

// An arrow that points the player at something. Code shows and hides the scene's arrows by their type.
class BouncingArrow : public engine::Component {
public:
	// Shows the first arrow of that type.
	static void Enable(HelpArrowTypeID arrowType);
	// Hides all arrows of that type.
	static void Disable(HelpArrowTypeID arrowType);
	static void SceneExitCleanup();

	static void Describe(engine::Description<BouncingArrow> &d);

	static std::vector<engine::Ref<BouncingArrow>> Arrows;

	HelpArrowTypeID ArrowType = HelpArrowTypeID::NONE;
	engine::Ref<engine::SceneObject> ArrowObj;

private:
	void Awake() override;
};
