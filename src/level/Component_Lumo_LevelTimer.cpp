/*
 * Shows the time that it is given and counts none itself. Each call of SetTimerValue derives the
 * bar, its colour, the plus button, the trembling and the label from the time left and the total.
 * It also sets the flag that decides whether OnTimerClicked does anything. Awake must have stored
 * the clock's resting place before the first trembling.
 */
#include "level/Component_Lumo_LevelTimer.h"

#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/UISprite.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <algorithm>
#include <cmath>

namespace {

// Both are shares of the stage's time.
constexpr float YELLOW_BELOW = 0.5f;
constexpr float RED_BELOW = 0.25f;

} // namespace

std::string Component_Lumo_LevelTimer::FormatTimeSpan(float seconds) {
	// Fractions are cut off, so 59.9 counts as 59 seconds. For 3725 seconds there are 62 whole
	// minutes, of which 2 remain without the hour, and 5 seconds.
	int whole = int(seconds), minutes = whole / 60 % 60;
	if (minutes < 1)
		return engine::Format(ScriptLocalization::Get("Challenge/Seconds"), whole % 60);
	return engine::Format(ScriptLocalization::Get("Challenge/MinutesSeconds"), minutes, whole % 60);
}

void Component_Lumo_LevelTimer::Awake() {
	initialClockPosition = ClockTransform->LocalPosition();
}

void Component_Lumo_LevelTimer::SetTimerValue(float currentTimeInSeconds, float totalTimeInSeconds, bool isPaused) {
	// A total of 0 or less gives an empty bar instead of a division by zero. Bought time can
	// exceed the total, and the clamp then keeps the bar full.
	float fraction = totalTimeInSeconds > 0 ? std::clamp(currentTimeInSeconds / totalTimeInSeconds, 0.0f, 1.0f) : 0;
	Slider->SetValue(fraction);
	isBuyTimeActive = fraction < RED_BELOW;
	// Both limits are strict: of 100 seconds, 50 is still green and 25 still yellow.
	sliderFill->SetColor(isBuyTimeActive ? RED : fraction < YELLOW_BELOW ? YELLOW : GREEN);
	PlusButtonTransform->SetActive(isBuyTimeActive);
	if (isBuyTimeActive) {
		float tremble = float(std::sin(shakeFrequency * engine::Clock::Now()));
		// The offset is added to the stored place, not the current one, so the clock swings by at
		// most 1 to either side and doesn't wander off.
		ClockTransform->SetLocalPosition(initialClockPosition + engine::Vec3{tremble, 0, 0});
	}

	// A pause stores -1, which no running time can equal, so the first call after it writes the
	// time over the pause text. Otherwise the label is written only when the whole second changes.
	int seconds = isPaused ? -1 : int(std::max(currentTimeInSeconds, 0.0f));
	if (isPaused)
		TimerLabel->SetText(ScriptLocalization::Script::Paused());
	else if (seconds != m_shownSeconds)
		TimerLabel->SetText(FormatTimeSpan(float(seconds)));
	m_shownSeconds = seconds;
}

void Component_Lumo_LevelTimer::OnTimerClicked() {
	if (isBuyTimeActive)
		InLevel_UIEventHandler::Instance()->ShowBuyTimePopup();
}

void Component_Lumo_LevelTimer::Describe(engine::Description<Component_Lumo_LevelTimer> &d) {
	using View = Component_Lumo_LevelTimer;
	d.Field("PlusButtonTransform", &View::PlusButtonTransform);
	d.Field("ClockTransform", &View::ClockTransform);
	d.Field("TimerLabel", &View::TimerLabel);
	d.Field("Slider", &View::Slider);
	d.Field("sliderFill", &View::sliderFill);
	d.Field("shakeFrequency", &View::shakeFrequency);
	d.Operation("OnTimerClicked", &View::OnTimerClicked);
}
REGISTER_COMPONENT(Component_Lumo_LevelTimer)
