#pragma once

#include "engine/core/Component.h"

// The screen at the end of a run that can't go on. It names a full disk, for that is what a player can mend, and writes
// the reason to the terminal too.
class FatalFailure : public engine::Component {
public:
	static void Describe(engine::Description<FatalFailure> &d);

private:
	void OnEnable() override;

	engine::Ref<engine::SceneObject> m_anyReason;
	engine::Ref<engine::SceneObject> m_fullDisk;
};
