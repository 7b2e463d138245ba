// Taps on things of the scene that are neither objects of the board nor widgets.

#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/UITouch.h"
#include "world/input/InputManager.h"

using engine::Ref;

namespace {

// A null object, or one without a listener, is passed over in silence.
void Tell(const Ref<engine::SceneObject> &object, void (IGameObjectInputListener::*what)()) {
	if (!object)
		return;
	if (Ref<IGameObjectInputListener> listener = object->Get<IGameObjectInputListener>())
		(listener.Get()->*what)();
}

} // namespace

void InputManager::UpdateGameObjectTaps() {
	m_tapTimer.Update(engine::Clock::Delta());
	bool isDown = MainActionDown();
	if (isDown && !m_mainActionDownLastFrame)
		m_originalClickPoint = MouseFingerPosition();

	// The active object goes at once, but the last tapped one stays until the timer is done, or
	// the pause between two taps would lose the first.
	auto forget = [] {
		m_activeGameObject = nullptr;
		if (m_tapTimer.Done())
			m_previouslyTappedObject_ForDoubleTap = nullptr;
	};
	if (Lumo_HasPriority() || engine::UITouch::IsLate()) {
		forget();
	} else if (IsDown(KeyInputID::MainAction) && GameObjectUnderCursor()) {
		if (InputJustPressed(KeyInputID::MainAction)) {
			m_tapTimer.Reset();
			m_activeGameObject = GameObjectUnderCursor();
		} else if (m_activeGameObject == GameObjectUnderCursor()) {
			Tell(m_activeGameObject, &IGameObjectInputListener::On_GameObject_Held);
		} else {
			// The finger slid onto another object, which gets neither a hold nor a tap from this
			// press.
			forget();
		}
	} else if (InputJustReleased(KeyInputID::MainAction) && m_activeGameObject) {
		Ref<engine::SceneObject> released = m_activeGameObject;
		Tell(released, &IGameObjectInputListener::On_GameObject_Released);
		// A release 0.05 inches from the press is still a tap, one 0.2 inches away a drag.
		// On_GameObject_Released is told for both.
		float travel = ScreenToInches(engine::Distance(MouseFingerPosition(), m_originalClickPoint));
		bool isDrag = (isDown || m_mainActionDownLastFrame) && travel > k_screenInchesToInitiateObjectDrag;
		if (m_tapTimer.Going() && !isDrag) {
			bool isSecond = m_previouslyTappedObject_ForDoubleTap == released;
			Tell(released, isSecond ? &IGameObjectInputListener::On_GameObject_DoubleTapped
									: &IGameObjectInputListener::On_GameObject_Tapped);
			if (isSecond)
				m_activeGameObject = nullptr;
			else
				m_previouslyTappedObject_ForDoubleTap = released;
			// Gives the second tap a full span of its own, which the next press renews again.
			m_tapTimer.Reset();
		}
	} else {
		if (!InputJustReleased(KeyInputID::MainAction))
			Tell(GameObjectUnderCursor(), &IGameObjectInputListener::On_GameObject_Hovered);
		forget();
	}
	// Stays last, because the press and drag tests above need the value of the frame before.
	m_mainActionDownLastFrame = isDown;
}
