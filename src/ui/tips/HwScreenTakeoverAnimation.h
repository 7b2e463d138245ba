#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"

// A lesson that fills the screen until the player confirms it. No tip shows one: cinematics end their takeovers
// themselves.
class HwScreenTakeoverAnimation : public engine::Component {
public:
	void Init(engine::Callback<> onTutorialConfirmed) { _onTutorialConfirmed = std::move(onTutorialConfirmed); }
	// Calls back once, and takes the lesson away.
	void OnTutorialConfirmClicked();

	static void Describe(engine::Description<HwScreenTakeoverAnimation> &d);

private:
	engine::Callback<> _onTutorialConfirmed;
};
