#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"

class Component_Lumo_UITransition;

// Closes its dialog when the player presses the back key, unless another dialog lies over it.
class Component_Lumo_CloseWithBackButton : public engine::Component {
public:
	engine::Callback<> HideCallback;

	static void Describe(engine::Description<Component_Lumo_CloseWithBackButton> &d);

private:
	void OnEnable() override;
	void LateUpdate() override;

	engine::Ref<Component_Lumo_UITransition> _transition;
};

// Closes its dialog when the player taps outside of it, unless another dialog lies over it.
class Component_Lumo_CloseWithExternalTap : public engine::Component {
public:
	void Hide();

	engine::Callback<> Event_ToCallWhenHideIsActivated;

	static void Describe(engine::Description<Component_Lumo_CloseWithExternalTap> &d);

private:
	void OnEnable() override;
	void Update() override;

	// The tap that opened the dialog doesn't close it.
	bool _justCreated = true;
	// What darkens the screen around the dialog. It is a part of the dialog, and yet a tap there is outside.
	engine::Ref<engine::SceneObject> m_backdrop;
	engine::Ref<Component_Lumo_UITransition> m_uiTransition;
};

// Counts the dialogs on the screen. While there is one, the level rests.
class ModalDialogCounter : public engine::Component {
public:
	static bool AreAnyPopupsShowing() { return _numEnabledModals > 0; }
	static int Count() { return _numEnabledModals; }
	// Begins a new count; what was counted before no longer matters.
	static void Clear() {
		_numEnabledModals = 0;
		s_currentCount++;
	}

	static void Describe(engine::Description<ModalDialogCounter> &d);

private:
	void OnEnable() override;
	void OnDisable() override;

	static inline int _numEnabledModals = 0;
	static inline int s_currentCount = 0;
	// The count that this dialog is part of.
	int m_countedIn = -1;
};
