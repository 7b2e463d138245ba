#include "ui/dialogs/TapDelay.h"

#include "app/Game.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/input/Input.h"
#include "engine/widgets/Button.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

constexpr float MOST_SECONDS_WITHOUT_REST = 3;

// One that only lies on the screen is at rest.
bool HasFingerCome() {
	return std::ranges::count(engine::Input::Touches(), engine::TouchPhase::Began, &engine::Touch::phase) > 0;
}

} // namespace

void TapDelay::Begin() {
	Begin(m_seconds);
	// Something new may take long to draw for the first time, and a new scene stands only after that.
	m_lastUnseenFrame += Game::IsChangingScenes ? 2 : 1;
}

// The frame that changes something may take long, and nobody sees the change before its end.
void TapDelay::Begin(float seconds) {
	m_secondsToWait = seconds;
	m_end = std::numeric_limits<double>::infinity();
	m_lastUnseenFrame = engine::Clock::FrameCount();
	m_waits = true;
}

void TapDelay::End() {
	m_waits = false;
	ShowOnPrice(false);
}

// A price that waits for the finger to rest looks switched off until then.
void TapDelay::ShowOnPrice(bool waits) const {
	if (engine::Ref<engine::Button> price = m_awaitsRest ? Get<engine::Button>() : nullptr)
		price->SetWaiting(waits);
}

// Switched off and on again within a frame, it was never gone.
void TapDelay::OnEnable() {
	if (m_frameOfLeaving != engine::Clock::FrameCount())
		Begin();
	ShowOnPrice(m_waits);
}

void TapDelay::OnDisable() {
	m_frameOfLeaving = engine::Clock::FrameCount();
	ShowOnPrice(false);
}

bool TapDelay::HoldsBack(const engine::SceneObject &touched) const {
	return m_waits && engine::Clock::RealNow() < m_end && !(m_beside && m_beside.Get() == &touched);
}

void TapDelay::Update() {
	if (!m_waits || engine::Clock::FrameCount() <= m_lastUnseenFrame)
		return;
	double now = engine::Clock::RealNow();
	if (std::isinf(m_end)) {
		m_end = now + m_secondsToWait;
		m_latestEnd = now + MOST_SECONDS_WITHOUT_REST;
	} else if (now < m_end && m_awaitsRest && HasFingerCome()) {
		m_end = std::min(now + m_secondsToWait, m_latestEnd);
	}
	m_waits = now < m_end;
	ShowOnPrice(m_waits);
}

void TapDelay::Describe(engine::Description<TapDelay> &d) {
	d.Field("seconds", &TapDelay::m_seconds);
	d.Field("awaitsRest", &TapDelay::m_awaitsRest);
	d.Field("beside", &TapDelay::m_beside);
}
REGISTER_COMPONENT(TapDelay)
