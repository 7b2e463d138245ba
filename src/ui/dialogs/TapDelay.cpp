#include "ui/dialogs/TapDelay.h"

#include "app/Game.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/input/Input.h"
#include "engine/widgets/Button.h"

#include <algorithm>

namespace {

constexpr float MOST_SECONDS_WITHOUT_REST = 3;

// One that only lies on the screen is at rest.
bool HasFingerCome() {
	return std::ranges::count(engine::Input::Touches(), engine::TouchPhase::Began, &engine::Touch::phase) > 0;
}

} // namespace

void TapDelay::Begin() {
	m_secondsLeft = m_seconds;
	m_mostSecondsLeft = MOST_SECONDS_WITHOUT_REST;
	// A new scene stands only once its first frame has been drawn, and that one may take long too.
	m_firstFrame = engine::Clock::FrameCount() + (Game::IsChangingScenes ? 1 : 0);
}

// Switched off and on again within a frame, it was never gone.
void TapDelay::OnEnable() {
	if (m_frameOfLeaving != engine::Clock::FrameCount())
		Begin();
}

void TapDelay::OnDisable() {
	m_frameOfLeaving = engine::Clock::FrameCount();
}

bool TapDelay::HoldsBack(const engine::SceneObject &touched) const {
	return m_secondsLeft > 0 && !(m_beside && m_beside.Get() == &touched);
}

void TapDelay::Update() {
	// A price that waits for the finger to rest looks so.
	if (engine::Ref<engine::Button> price = m_awaitsRest ? Get<engine::Button>() : nullptr)
		price->SetWaiting(m_secondsLeft > 0);
	// The frame that makes a dialog may take long, and nobody sees the dialog before its end.
	if (m_secondsLeft <= 0 || engine::Clock::FrameCount() <= m_firstFrame + 1)
		return;
	m_mostSecondsLeft -= engine::Clock::RealDelta();
	m_secondsLeft = m_awaitsRest && HasFingerCome() ? m_seconds : m_secondsLeft - engine::Clock::RealDelta();
	m_secondsLeft = std::min(m_secondsLeft, m_mostSecondsLeft);
}

void TapDelay::Describe(engine::Description<TapDelay> &d) {
	d.Field("seconds", &TapDelay::m_seconds);
	d.Field("awaitsRest", &TapDelay::m_awaitsRest);
	d.Field("beside", &TapDelay::m_beside);
	d.Operation("Begin", &TapDelay::Begin);
}
REGISTER_COMPONENT(TapDelay)
