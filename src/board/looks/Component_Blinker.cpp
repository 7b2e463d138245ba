/*
 * Drives a pair of shut eyes that stay hidden except for brief blinks. Start finds the picture,
 * Update first waits for the eyes to open once, and from then on lets a delay and a blink duration
 * take turns. Unblink closes each cycle and draws the next delay.
 */
#include "board/looks/Component_Blinker.h"

#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/widgets/UISprite.h"
#include "foundation/Reports.h"
#include "foundation/collections/WeightedCollections.h"

namespace {

// The seconds between two blinks. The short ones make a double blink.
const RangeF k_blinkTimeShort(0.1f, 0.2f);
const RangeF k_blinkTimeMedium(3, 5);
const RangeF k_blinkTimeLong(10, 12);
const ChanceBag<RangeF> k_blinkChances{{k_blinkTimeShort, 0.3f}, {k_blinkTimeMedium, 0.5f}, {k_blinkTimeLong, 0.7f}};

} // namespace

void Component_Blinker::Start() {
	m_shutEyes = Get<engine::SpriteRenderer>();
	if (!m_shutEyes)
		m_shutEyes = Get<engine::UISprite>();
	if (!m_shutEyes) {
		Globals::ReportError(
			"Blinker Component needs to be attached to a game object with a sprite renderer or Lumo sprite.");
		SetEnabled(false);
		engine::Destroy(this);
		return;
	}
	m_blinkDelay = Timer(k_blinkTimeLong);
}

void Component_Blinker::Update() {
	if (!m_firstUnblinkHappened) {
		TryFirstUnblink();
		return;
	}
	m_blinkDelay.Update(engine::Clock::Delta());
	// Only Unblink sets a new delay, so it stays run out for the whole blink and Update gets past
	// here to count the blink duration.
	if (m_blinkDelay.Going())
		return;
	if (!m_blinking) {
		Blink();
		return;
	}
	m_blinkDuration.Update(engine::Clock::Delta());
	if (m_blinkDuration.Done())
		Unblink();
}

void Component_Blinker::TryFirstUnblink() {
	// The count starts at 3, so two calls return at 2 and 1, and the third reaches 0 and opens the
	// eyes.
	if (m_firstUnblinkHappened || --m_updatesToFirstUnblink > 0)
		return;
	m_firstUnblinkHappened = true;
	Unblink();
}

void Component_Blinker::Blink() {
	m_shutEyes->SetEnabled(true);
	m_blinking = true;
}

void Component_Blinker::Unblink() {
	m_shutEyes->SetEnabled(false);
	m_blinkDuration.Reset();
	m_blinkDelay.Set(k_blinkChances.Random());
	m_blinking = false;
}

// A template has nothing to set in it.
void Component_Blinker::Describe(engine::Description<Component_Blinker> &d) {}
REGISTER_COMPONENT(Component_Blinker)
