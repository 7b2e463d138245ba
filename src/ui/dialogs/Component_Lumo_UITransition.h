#pragma once

#include "engine/core/Component.h"
#include "engine/text/EnumNames.h"
#include "foundation/values/Timer.h"

#include <optional>

namespace engine {
class Widget;
}
class TapDelay;

// Where a transition stands between hidden and shown.
enum class UIStateTransitionID {
	DelayBeforeTransitionIn,
	TransitionIn,
	DelayBeforeTransitionOut,
	TransitionOut,
	FullyVisible,
	FullyHidden
};

// A choice that a template may leave open.
enum class YesNoUnsetID { UNSET, Yes, No };
ENUM_NAMES(YesNoUnsetID, UNSET, Yes, No)

// Fades the widget of its object in and out: every dialog, menu and banner comes and goes with one.
class Component_Lumo_UITransition : public engine::Component {
public:
	void Show();
	void Show(bool playOpenPageSound);
	void Hide();
	void HideWithParams(bool playCloseSound) { HideWithParamsEx(playCloseSound, false); }
	// Hides without the wait before the fade.
	void HideImmediate();
	void HideWithParamsEx(bool playCloseSound, bool skipAutoTransDelay);
	// Keeps taps off for a moment, also when what shows turns to another page.
	void DelayTaps();

	bool IsShowing() const {
		return m_state == UIStateTransitionID::TransitionIn || m_state == UIStateTransitionID::FullyVisible;
	}
	UIStateTransitionID State() const { return m_state; }
	float TotalTransTime() const { return TotalTransInTime() + TotalTransOutTime(); }
	float TotalTransInTime() const { return m_transInSeconds + m_delayTransInBySeconds; }
	float TotalTransOutTime() const { return m_transOutSeconds + m_delayTransOutBySeconds; }
	bool UseDelay_TransitionIn() const { return m_delayBeforeTransitionIn.has_value(); }
	bool UseDelay_TransitionOut() const { return m_delayBeforeTransitionOut.has_value(); }

	static void Describe(engine::Description<Component_Lumo_UITransition> &d);

	float m_transInSeconds = 0.05f;
	float m_delayTransInBySeconds = 0;
	float m_transOutSeconds = 0.05f;
	float m_delayTransOutBySeconds = 0;
	// Hides itself as soon as it is fully seen.
	bool m_triggerTransOutAfterTransIn = false;
	YesNoUnsetID PlayPageSounds = YesNoUnsetID::UNSET;
	// Whether it keeps taps off for a moment, as dialogs and menus do and the HUD's own bars don't.
	bool m_delaysTaps = true;
	// While this one shows, the fade-in doesn't begin.
	engine::Ref<Component_Lumo_UITransition> m_after;

private:
	void Update() override;
	// False without a widget, for then there is nothing to fade.
	bool Initialize();
	void Begin(UIStateTransitionID state, std::optional<Timer> &timer);

	std::optional<Timer> m_delayBeforeTransitionIn;
	std::optional<Timer> m_delayBeforeTransitionOut;
	std::optional<Timer> m_transitionInTime;
	std::optional<Timer> m_transitionOutTime;
	UIStateTransitionID m_state = UIStateTransitionID::FullyHidden;
	engine::Ref<engine::Widget> UI_Container;
	engine::Ref<TapDelay> m_tapDelay;
	bool m_initialized = false;
};
