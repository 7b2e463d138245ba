#pragma once

#include "engine/core/Component.h"

namespace engine {
class Label;
}

// The screen at the end of a run that can't go on. It names a full disk and a damaged file, for those are what a player
// can mend, and writes the reason to the terminal too.
class FatalFailure : public engine::Component {
public:
	static void Describe(engine::Description<FatalFailure> &d);

private:
	void OnEnable() override;

	engine::Ref<engine::SceneObject> m_anyReason;
	engine::Ref<engine::SceneObject> m_fullDisk;
	engine::Ref<engine::SceneObject> m_damagedFile;
	engine::Ref<engine::Label> m_path;
};
