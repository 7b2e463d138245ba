#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"

class Component_Lumo_UITransition;

// The panel that tells the player that a video couldn't be played. Nothing in this edition shows it.
class Component_Lumo_VideoFailed : public engine::Component {
public:
	// Keeps what the OK button is to call. Showing the panel is left to the caller.
	void Show(engine::Callback<> onOkay) { callback = std::move(onOkay); }
	void OnOkay();

	static void Describe(engine::Description<Component_Lumo_VideoFailed> &d);

private:
	engine::Ref<Component_Lumo_UITransition> transition;
	engine::Callback<> callback;
};
