#pragma once

#include "engine/core/Component.h"
#include "engine/core/Engine.h"

// When the game is closed, what the disk has refused is written once more. If that fails too, the terminal says so, and
// the program ends with an error. A player who can still answer gets this dialog first.
class LastSave : public engine::Component {
public:
	// The engine asks this last of all in a quit. False while the player has to choose.
	static bool MayQuit(engine::Leaver leaver);
	// Whether the game has ended without what was played since the last save.
	static bool HasFailed();

	static void Describe(engine::Description<LastSave> &d);

private:
	void OnEnable() override;
	void TryAgain();
	void Leave();

	engine::Ref<engine::SceneObject> m_anyReason;
	engine::Ref<engine::SceneObject> m_fullDisk;
};
