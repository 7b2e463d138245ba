/*
 * Turns moments of play into events for the attribution service. Each handler tests its own
 * condition, on a level, a day, a count or a total, and leaves the rest to ReportOnce. That
 * function shares one flag per event with the saved metrics, so handlers may be called again and
 * again without a second report.
 */
#include "play_events/AdjustEvents.h"

#include "analytics/IAnalyticsService.h"
#include "analytics/InnerMetrics.h"
#include "framework/HwServices.h"
#include "framework/ServiceLocator.h"
#include "save/records/SaveData_InnerMetrics.h"

#include <utility>

namespace AdjustEvents {

namespace {

using Metrics = SaveData_InnerMetrics;

// The flag is a pointer to a member, so a row can say which bool of the metrics it uses before
// there is any metrics object.
struct LevelMilestone {
	std::string_view levelId;
	const char *name;
	bool Metrics::*flag;
};

// A level and its challenge share an event and a flag, so whichever is won first reports: after
// "Level_Grove_7", winning "Level_Grove_7_Challenge1" sends nothing. A new row needs a flag of its
// own unless it stands for the same milestone.
constexpr LevelMilestone LEVEL_MILESTONES[] = {
	{"Level_Start_1", "event_level_1_complete", &Metrics::eventSentLevel1Complete},
	{"Level_Grasslands_1", "event_level_5_complete", &Metrics::eventSentLevel5Complete},
	{"Level_Grasslands_6", "event_level_10_complete", &Metrics::eventSentLevel10Complete},
	{"Level_Outskirts_1", "event_level_15_complete", &Metrics::eventSentLevel15Complete},
	{"Level_Outskirts_6", "event_level_20_complete", &Metrics::eventSentLevel20Complete},
	{"Level_Grove_7", "event_level_30_complete", &Metrics::eventSentLevel30Complete},
	{"Level_Grove_7_Challenge1", "event_level_30_complete", &Metrics::eventSentLevel30Complete},
	{"Level_Isles_2", "event_level_100_complete", &Metrics::eventSentLevel100Complete},
	{"Level_Isles_2_Challenge1", "event_level_100_complete", &Metrics::eventSentLevel100Complete},
};

// exchange sets the flag and returns its old value, so the flag is set before the service is
// looked for. Swapping the two conditions would leave it unset where no service runs.
void ReportOnce(const char *name, bool Metrics::*flag) {
	if (!std::exchange(InnerMetrics::Data().*flag, true) && ServiceLocator::Instance().HasService<IAnalyticsService>())
		HwServices::GetAnalytics()->TrackEvent(name, std::nullopt);
}

double DaysSinceFirstSession() {
	return double(TimeStamp::GetElapsedSecondsSince(InnerMetrics::Data().TimeStamp_FirstSession)) /
		   TimeStamp::k_SECONDS_IN_DAY;
}

} // namespace

void OnLaunch() {
	double days = DaysSinceFirstSession();
	// Days are spans of 24 hours from the first session, not calendar days. A start after 6.9 days
	// is too early, one after 7.5 counts, and one after 8 is too late for good.
	if (days >= 7 && days < 8)
		ReportOnce("event_day_7", &Metrics::eventSentDay7);
	if (days >= 30 && days < 31)
		ReportOnce("event_day_30", &Metrics::eventSentDay30);
}

void OnPurchase() {
	// The count must already include this purchase: 0 or 2 reports nothing.
	if (InnerMetrics::Data().NumPurchasesMade == 1)
		ReportOnce("event_first_purchase", &Metrics::eventSentFirstPurchase);
}

void OnLevelComplete(const std::string &levelId) {
	for (const LevelMilestone &milestone : LEVEL_MILESTONES)
		if (milestone.levelId == levelId)
			ReportOnce(milestone.name, milestone.flag);
}

void OnHomeUnlock() {
	ReportOnce("event_home_unlocked", &Metrics::eventSentHomeUnlocked);
}

void OnChestOpenedWithGem() {
	// The count rises before the time limit is tested, so it also includes chests opened later
	// than three days in.
	int count = ++InnerMetrics::Data().chestOpenWithGem;
	if (DaysSinceFirstSession() > 3)
		return;
	// Reaching 7 passes both tests, but the flag of the first event was normally set at 5. Testing
	// for "at least" also catches a count that was already past the mark.
	if (count >= 5)
		ReportOnce("event_chest_open5plus", &Metrics::eventSent5PlusChestsOpenedWithGem);
	if (count >= 7)
		ReportOnce("event_chest_open7plus", &Metrics::eventSent7PlusChestsOpenedWithGem);
}

void OnDragonPowerIncrease(int value) {
	if (value == 30)
		ReportOnce("event_30_dragon_power", &Metrics::eventSentDragonPower30Reached);
}

} // namespace AdjustEvents
