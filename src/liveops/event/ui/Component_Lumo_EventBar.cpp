/*
 * Animates gains of event points along a line of tiers, and interrupts itself to announce the
 * prizes it passes. AnimateIncrease queues the crossed tiers and starts a tween, whose steps lead
 * through CatchUp to ShowPlace or ShowRewardReceived. A message pauses the tween, and closing it
 * resumes the tween or calls CatchUp again. The queue, the tween and the message number are shared
 * by all of these, and OnDisable resets them.
 */
#include "liveops/event/ui/Component_Lumo_EventBar.h"

#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/UISprite.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/ui/EventScreens.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/hud/HudParts.h"

#include <algorithm>
#include <cmath>

using Bar = Component_Lumo_EventBar;
using engine::Ref;

namespace {

constexpr float SECONDS_PER_TIER = 0.3f;

// Level 2 with half of its tier done gives 2.5. The cap keeps the place at the end of the last
// tier, however many points follow.
float PlaceOf(const HwEventProgress &progress, int tiers) {
	return std::min(float(progress.level) + progress.relativeProgressInCurrentTier(), float(tiers));
}

} // namespace

void Bar::Awake() {
	SetShown(m_currencyIcon, false);
	SetShown(m_nextReward, false);
}

void Bar::OnEnable() {
	m_watching = StartRoutine(WatchConnection());
}

// The next event that shows the bar begins it anew.
void Bar::OnDisable() {
	m_watching.Stop();
	m_animation.Stop();
	m_unannounced.clear();
	// A callback from a message still open now finds another number and does nothing. The counter
	// itself runs on, so that no later message gets the old number.
	m_message = 0;
	// AnimateIncrease never lowers the goal, so one left from an earlier event would carry the
	// next bar too far.
	m_goal = 0;
}

engine::Routine Bar::WatchConnection() {
	while (true) {
		co_await engine::Seconds{1};
		SetShown(m_offlineIcon, EventScreens::IsOffline());
	}
}

// ---- What it shows ----

void Bar::SetEventCurrencyIcon(const HwEventDefinition &definition) {
	bool hasCurrency = !definition.GetEventResourceId().empty();
	SetShown(m_currencyIcon, hasCurrency);
	if (hasCurrency)
		EventScreens::ShowCurrency(m_currencyIcon, definition);
}

void Bar::SetReward(const std::string &prefabName) {
	SetShown(m_nextReward, !prefabName.empty());
	if (!prefabName.empty())
		ShowHudIcon(m_nextReward, prefabName, false);
}

void Bar::SetOverallRewardProgress(int level) {
	for (int i = 0; i < int(m_indicators.size()); i++)
		m_indicators[size_t(i)]->SetSpriteName(GetSpriteName(i, i < level));
}

void Bar::SetCurrentRewardProgress(int value, int outOf) {
	// A tier of 0 points shows as full, which also avoids dividing by zero.
	SetBarFraction(outOf > 0 ? float(value) / float(outOf) : 1);
	m_label->SetText(engine::Format("{0}/{1}", value, outOf));
}

void Bar::SetBarFraction(float fraction) {
	m_slider->SetValue(std::clamp(fraction, 0.0f, 1.0f));
}

const std::string &Bar::GetSpriteName(int index, bool isFilled) const {
	return isFilled ? GetFilledSprite(index) : GetUnfilledSprite(index);
}

const std::string &Bar::GetFilledSprite(int index) const {
	return IsStar(index) ? indicator_star_filled_name : indicator_circle_filled_name;
}

const std::string &Bar::GetUnfilledSprite(int index) const {
	return IsStar(index) ? indicator_star_unfilled_name : indicator_circle_unfilled_name;
}

// ---- A gain ----

void Bar::AnimateIncrease(const HwEventProgress &oldProgress, const HwEventProgress &newProgress,
						  const std::vector<HwEventRewardTier> &rewardTiers) {
	int count = int(rewardTiers.size());
	// This also returns when there are no tiers, and ShowPlace relies on having at least one.
	if (oldProgress.level >= count || !IsActiveAndEnabled())
		return;
	m_tiers = rewardTiers;
	// Going from level 1 to level 3 queues tiers 1 and 2. The set keeps a waiting tier from being
	// queued twice.
	for (int tier = oldProgress.level; tier < std::min(newProgress.level, count); tier++)
		m_unannounced.insert(tier);

	// Points fly for different times, so an earlier gain may arrive after a later one.
	float from = PlaceOf(oldProgress, count);
	// A running animation goes on from the place it shows, so the bar doesn't jump.
	if (!m_animation.Done())
		from = m_place;
	m_goal = std::max(m_goal, PlaceOf(newProgress, count));
	m_place = from;
	m_animation.Stop();
	// From 1.5 to 3.2 is 1.7 tiers, rounded down to 1, so it takes 0.3 * (1 + 1) = 0.6 seconds. A
	// gain of less than a tier takes 0.3.
	m_animation = engine::Tweens::Value(Object(), from, m_goal, {this, &Bar::Step},
										{.time = SECONDS_PER_TIER * (1 + std::floor(m_goal - from))});
	// The tween is a new one, so the pause of the open message has to be applied again.
	if (m_message)
		m_animation.Pause();
}

void Bar::Step(float place) {
	// The last step takes the exact goal, so rounding can't leave a finished tier just short of
	// its end.
	m_place = m_animation.Done() ? m_goal : place;
	CatchUp();
}

void Bar::CatchUp() {
	// Tier 2 is complete at place 3. If a step lands on 3.4, the bar shows 3 and announces that
	// prize, while m_place keeps 3.4 for later.
	if (!m_unannounced.empty() && float(*m_unannounced.begin() + 1) <= m_place) {
		int tier = m_unannounced.extract(m_unannounced.begin()).value();
		ShowPlace(float(tier + 1));
		ShowRewardReceived(m_tiers.at(size_t(tier)).rewardId);
		return;
	}
	ShowPlace(m_place);
	if (m_animation.Done())
		HwEventManager::HighlightReceivedRewards();
}

void Bar::ShowPlace(float place) {
	int level = int(place), count = int(m_tiers.size());
	// At the very end the level equals the count, so the last tier is shown, and shown full.
	const HwEventRewardTier &tier = m_tiers.at(size_t(std::min(level, count - 1)));
	float fraction = level < count ? place - float(level) : 1;
	SetOverallRewardProgress(level);
	SetReward(tier.rewardId);
	SetCurrentRewardProgress(int(std::nearbyint(double(fraction) * tier.pointsInTier)), tier.pointsInTier);
	// The call above set the bar from whole points. Setting the exact fraction again keeps the
	// movement smooth in tiers of few points.
	SetBarFraction(fraction);
}

void Bar::ShowRewardReceived(const std::string &prefabName) {
	m_animation.Pause();
	m_message = ++m_messageCount;
	// A message that another dialog has covered says twice that it was closed.
	auto goOn = [this, message = m_message] {
		if (message != m_message || EventScreens::IsSceneEnding())
			return;
		m_message = 0;
		m_animation.Resume();
		// A tween that has ended makes no more steps, so the remaining prizes must be taken up
		// here. There are no tiers if a message was shown without any gain before it.
		if (m_animation.Done() && !m_tiers.empty())
			CatchUp();
	};
	EventScreens::AnnouncePrize(prefabName, {Ref(this), goOn});
}

void Bar::Describe(engine::Description<Bar> &d) {
	d.Field("label", &Bar::m_label);
	d.Field("slider", &Bar::m_slider);
	d.Field("indicators", &Bar::m_indicators);
	d.Field("currencyIcon", &Bar::m_currencyIcon);
	d.Field("nextReward", &Bar::m_nextReward);
	d.Field("offlineIcon", &Bar::m_offlineIcon);
	d.Field("indicator_circle_unfilled_name", &Bar::indicator_circle_unfilled_name);
	d.Field("indicator_circle_filled_name", &Bar::indicator_circle_filled_name);
	d.Field("indicator_star_unfilled_name", &Bar::indicator_star_unfilled_name);
	d.Field("indicator_star_filled_name", &Bar::indicator_star_filled_name);
}
REGISTER_COMPONENT(Component_Lumo_EventBar)
