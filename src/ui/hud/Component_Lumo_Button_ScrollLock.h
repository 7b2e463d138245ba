/*
 * Declares a button with two looks, one for the locked view and one for the free view, which
 * change places as a whole.
 */
#pragma once

#include "engine/core/Component.h"

// Locks the view, so that a drag on the board doesn't scroll it.
class Component_Lumo_Button_ScrollLock : public engine::Component {
public:
	// Takes over the saved state, so Game::Instance must exist by then.
	void Init_LevelLoaded();
	void SetScrollLockState(bool setScrollLockActive);
	void ActivateScrollLock();
	void DeactivateScrollLock();
	void Event_ButtonPressed();

	static void Describe(engine::Description<Component_Lumo_Button_ScrollLock> &d);

	// While locked, LockBright, ArrowsDark, BorderLocked and LabelLocked are active; otherwise the
	// other four are.
	engine::Ref<engine::SceneObject> Obj_LockBright;
	engine::Ref<engine::SceneObject> Obj_LockDark;
	engine::Ref<engine::SceneObject> Obj_ArrowsLight;
	engine::Ref<engine::SceneObject> Obj_ArrowsDark;
	engine::Ref<engine::SceneObject> Obj_BorderLocked;
	engine::Ref<engine::SceneObject> Obj_BorderUnlocked;
	engine::Ref<engine::SceneObject> Obj_LabelLocked;
	engine::Ref<engine::SceneObject> Obj_LabelUnlocked;

private:
	void ShowState(bool isLocked);
};
