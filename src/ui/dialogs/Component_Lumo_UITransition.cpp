/*
 * Fades a widget in and out with a state machine that Update moves on. Show and Hide choose the
 * state; the full round is hidden, optional delay, fade in, visible, optional delay, fade out,
 * hidden. Delays and fades have their own timers, and the widget's alpha follows the timer of the
 * running fade. Show and Hide run Initialize first, because it finds the widget and makes the
 * timers. When a fade-out ends the object is made inactive, and the next Show activates it again.
 */
#include "ui/dialogs/Component_Lumo_UITransition.h"

#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/widgets/Widget.h"
#include "foundation/Reports.h"
#include "ui/dialogs/TapDelay.h"
#include "ui/sound/AudioManager.h"

using StateID = UIStateTransitionID;

namespace {

// A fade without length is over at once, also before its first step.
float ElapsedShare(const Timer &fade) {
	return fade.OriginalTime() > 0 ? fade.PercentElapsed() : 1;
}

} // namespace

bool Component_Lumo_UITransition::Initialize() {
	// Later calls only repeat the outcome of the first: true if a widget was found.
	if (m_initialized)
		return bool(UI_Container);
	m_initialized = true;
	UI_Container = Get<engine::Widget>();
	if (!UI_Container) {
		Globals::ReportError(
			"Component_Lumo_Transition could not find a UI Widget on the object that it's attached to: " + Name());
		engine::Destroy(this);
		return false;
	}
	UI_Container->SetAlpha(0);
	if (m_delaysTaps)
		m_tapDelay = Object()->GetOrAdd<TapDelay>();
	// The lengths are read once; changing the seconds afterwards does not reach these timers.
	m_transitionInTime = Timer(m_transInSeconds);
	m_transitionOutTime = Timer(m_transOutSeconds);
	// A delay timer is made only for a positive length, and Begin resets a timer without testing
	// that it exists.
	if (m_delayTransInBySeconds > 0)
		m_delayBeforeTransitionIn = Timer(m_delayTransInBySeconds);
	if (m_delayTransOutBySeconds > 0)
		m_delayBeforeTransitionOut = Timer(m_delayTransOutBySeconds);
	return true;
}

void Component_Lumo_UITransition::Begin(StateID state, std::optional<Timer> &timer) {
	m_state = state;
	timer->Reset();
}

void Component_Lumo_UITransition::DelayTaps() {
	if (m_tapDelay)
		m_tapDelay->Begin();
}

void Component_Lumo_UITransition::Show() {
	// Unset counts as yes here and in Hide, while HideImmediate is silent unless the value is Yes.
	Show(PlayPageSounds != YesNoUnsetID::No);
}

void Component_Lumo_UITransition::Show(bool playOpenPageSound) {
	if (!Initialize())
		return;
	if (!Object()->IsActiveSelf())
		Object()->SetActive(true);
	switch (m_state) {
	case StateID::FullyHidden:
		if (UseDelay_TransitionIn())
			Begin(StateID::DelayBeforeTransitionIn, m_delayBeforeTransitionIn);
		else
			Begin(StateID::TransitionIn, m_transitionInTime);
		if (playOpenPageSound)
			AudioManager::Play(&AudioManager::SFX_Bundle_PageFlipSound);
		DelayTaps();
		break;
	// Turns a running fade-out round without a new sound; the share already elapsed goes to the
	// other timer instead of a plain reset.
	case StateID::TransitionOut:
		DelayTaps();
		m_state = StateID::TransitionIn;
		m_transitionInTime->ResetToPercent(ElapsedShare(*m_transitionOutTime));
		break;
	// The alpha has not moved yet during the delay, so setting the state back is enough.
	case StateID::DelayBeforeTransitionOut:
		m_state = StateID::FullyVisible;
		break;
	default:
		break;
	}
}

void Component_Lumo_UITransition::Hide() {
	HideWithParamsEx(PlayPageSounds != YesNoUnsetID::No, false);
}

void Component_Lumo_UITransition::HideImmediate() {
	HideWithParamsEx(PlayPageSounds == YesNoUnsetID::Yes, true);
}

void Component_Lumo_UITransition::HideWithParamsEx(bool playCloseSound, bool skipAutoTransDelay) {
	if (!Initialize())
		return;
	switch (m_state) {
	case StateID::FullyVisible:
		if (UseDelay_TransitionOut())
			Begin(StateID::DelayBeforeTransitionOut, m_delayBeforeTransitionOut);
		else
			Begin(StateID::TransitionOut, m_transitionOutTime);
		if (playCloseSound && !m_triggerTransOutAfterTransIn)
			AudioManager::PlayDialogClosedSound();
		break;
	case StateID::TransitionIn:
		m_state = StateID::TransitionOut;
		m_transitionOutTime->ResetToPercent(ElapsedShare(*m_transitionInTime));
		break;
	case StateID::DelayBeforeTransitionOut:
		// A plain Hide lets the running delay go on; skipping ends it here, yet the fade itself
		// still plays.
		if (skipAutoTransDelay)
			Begin(StateID::TransitionOut, m_transitionOutTime);
		break;
	case StateID::DelayBeforeTransitionIn:
		m_state = StateID::FullyHidden;
		break;
	default:
		break;
	}
}

void Component_Lumo_UITransition::Update() {
	float seconds = engine::Clock::Delta();
	switch (m_state) {
	case StateID::DelayBeforeTransitionIn:
		m_delayBeforeTransitionIn->Update(seconds);
		if (m_delayBeforeTransitionIn->Done())
			Begin(StateID::TransitionIn, m_transitionInTime);
		break;
	case StateID::TransitionIn:
		// Waits for the other transition only before the first step; a fade that has begun goes
		// on.
		if (m_after && m_after->IsShowing() && m_transitionInTime->PercentElapsed() <= 0)
			break;
		m_transitionInTime->Update(seconds);
		if (m_transitionInTime->Done())
			m_state = StateID::FullyVisible;
		// In a fade of 0.5 seconds, 0.1 elapsed seconds give an alpha of 0.2. Once done the value
		// is exactly 1, which also covers a fade without length.
		UI_Container->SetAlpha(m_transitionInTime->Done() ? 1 : m_transitionInTime->PercentElapsed());
		break;
	case StateID::DelayBeforeTransitionOut:
		m_delayBeforeTransitionOut->Update(seconds);
		if (m_delayBeforeTransitionOut->Done())
			Begin(StateID::TransitionOut, m_transitionOutTime);
		break;
	case StateID::TransitionOut:
		m_transitionOutTime->Update(seconds);
		UI_Container->SetAlpha(m_transitionOutTime->Done() ? 0 : m_transitionOutTime->PercentLeft());
		if (m_transitionOutTime->Done()) {
			m_state = StateID::FullyHidden;
			Object()->SetActive(false);
		}
		break;
	case StateID::FullyVisible:
		// Runs in an Update after the fade-in has ended. Hide leaves this state at once, so it is
		// not called again with the next frame.
		if (m_triggerTransOutAfterTransIn)
			Hide();
		break;
	case StateID::FullyHidden:
		break;
	}
}

void Component_Lumo_UITransition::Describe(engine::Description<Component_Lumo_UITransition> &d) {
	// These names differ from those of the members; whatever sets a field by name must use them as
	// written here.
	d.Field("transInSeconds", &Component_Lumo_UITransition::m_transInSeconds);
	d.Field("delayTransInBySeconds", &Component_Lumo_UITransition::m_delayTransInBySeconds);
	d.Field("transOutSeconds", &Component_Lumo_UITransition::m_transOutSeconds);
	d.Field("delayTransOutBySeconds", &Component_Lumo_UITransition::m_delayTransOutBySeconds);
	d.Field("triggerTransOutAfterTransIn", &Component_Lumo_UITransition::m_triggerTransOutAfterTransIn);
	d.Field("playPageSounds", &Component_Lumo_UITransition::PlayPageSounds);
	d.Field("delaysTaps", &Component_Lumo_UITransition::m_delaysTaps);
	d.Field("after", &Component_Lumo_UITransition::m_after);
	d.Operation("Hide", &Component_Lumo_UITransition::Hide);
}
REGISTER_COMPONENT(Component_Lumo_UITransition)
