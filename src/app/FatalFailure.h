#pragma once

#include "engine/core/Component.h"

namespace engine {
class Label;
}

// The screen at the end of a run that can't go on. It names a full disk, and a file that is damaged or can't be
// written, for those are what a player can mend. The reason goes to the terminal too.
class FatalFailure : public engine::Component {
public:
	// Says in a sentence why the game can't go on, or can't save.
	static std::string Reason();

	static void Describe(engine::Description<FatalFailure> &d);

private:
	void OnEnable() override;

	engine::Ref<engine::SceneObject> m_anyReason;
	engine::Ref<engine::SceneObject> m_fullDisk;
	engine::Ref<engine::SceneObject> m_damagedFile;
	engine::Ref<engine::SceneObject> m_protectedFile;
	engine::Ref<engine::Label> m_path;
};
