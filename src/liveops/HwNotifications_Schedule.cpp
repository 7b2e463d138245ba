// The four reminders, and when each is due.

#include "board/kinds/MatchObjectDefinition.h"
#include "economy/Currencies.h"
#include "foundation/Globals.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/HwDate.h"
#include "framework/HwNotifications.h"
#include "level/Level.h"
#include "platform/NotificationPlugin.h"
#include "save/TimeStamp.h"
#include "save/records/SaveData_DrawnObject.h"
#include "save/records/SaveData_Level.h"

#include <algorithm>
#include <cmath>

using engine::TimeSpan;

namespace {

constexpr int ONE_DAY_AWAY = 1001;
constexpr int SEVEN_DAYS_AWAY = 1002;
constexpr int ENERGY_FULL = 1003;
constexpr int DRAGONS_AWAKE = 1004;

constexpr const char *TITLE = "Wyrmhold!";
constexpr const char *MAIN_ACTIVITY = "wyrmhold.MainActivity";

std::optional<TimeSpan> UntilEnergyIsFull() {
	const int *cap = Currencies::CurrencyCaps.TryGetValue(CurrencyID::Energy);
	const int *amount = Currencies::CurrencyAmounts.TryGetValue(CurrencyID::Energy);
	// There is nothing to remind of when the energy is at its cap or above, or when no next point
	// is on its way.
	if (!cap || !amount || *amount >= *cap || !Currencies::s_nextEnergyTime)
		return {};
	// The next point has its own time, so one less is counted here. With a cap of 7 and an amount
	// of 4, two more points follow it, each taking k_energyEveryNSeconds.
	double later = (double(*cap) - *amount - 1) * Currencies::k_energyEveryNSeconds;
	return TimeSpan::FromSeconds(Currencies::s_nextEnergyTime->SecondsLeft() + later);
}

// The dragons of a home sleep one after the other. Alarm clocks are left out of account.
std::optional<TimeSpan> UntilDragonsAreAwake() {
	std::shared_ptr<SaveData_Level> camp = Level::LoadSaveFileWithID(Globals::k_homeLevelID);
	if (!camp)
		return {};
	// Homes run side by side, so the one that takes longest decides when all are awake.
	double longest = 0;
	for (const std::shared_ptr<SaveData_DrawnObject> &object : camp->m_drawnObjectsData) {
		if (!object || !object->m_exists_monsterHome)
			continue;
		const SaveData_MonsterHome &home = object->m_monsterHomeComponent;
		if (!home.m_existsSleepAppt || !object->Definition())
			continue;
		// The appointment covers the first sleeper, and the others wait behind it. The size is
		// made an int before the subtraction, so an empty list gives -1 and then 0 instead of
		// wrapping.
		int waiting = std::max(int(home.m_sleeperGuids.size()) - 1, 0);
		// FloatRegister2 is taken as minutes for each sleeper. With 10 minutes, three sleepers and
		// 120 seconds left, the home needs 120 + 10 * 60 * 2 = 1320 seconds.
		float later = object->Definition()->FloatRegister2 * 60 * float(waiting);
		longest = std::max(longest, std::ceil(TimeStamp(home.m_sleepTimeAppointment).SecondsLeft() + double(later)));
	}
	// The times were rounded up to whole seconds, so anything below 1 means that nobody is left to
	// wait for.
	return longest >= 1 ? std::optional(TimeSpan::FromSeconds(longest)) : std::nullopt;
}

} // namespace

void HwNotifications::ScheduleNotifications() {
	namespace Script = ScriptLocalization::Script;
	if (!isFeatureEnabled() || !isLocalNotificationsOn())
		return;
	// A reminder without a delay is left out, and the others are still scheduled.
	auto remind = [this](int id, const std::string &text, std::optional<TimeSpan> delay) {
		if (delay)
			ScheduleLocalNotification(id, text, HwDate::UtcNow() + *delay);
	};
	remind(ENERGY_FULL, Script::Notifications_Energy_Full(), UntilEnergyIsFull());
	remind(ONE_DAY_AWAY, Script::Notifications_1Day_NoPlay(), TimeSpan::FromDays(1));
	remind(SEVEN_DAYS_AWAY, Script::Notifications_7Days_NoPlay(), TimeSpan::FromDays(7));
	remind(DRAGONS_AWAKE, Script::Notifications_Dragons_Awake(), UntilDragonsAreAwake());
}

void HwNotifications::ClearAllNotifications() {
	NotificationPlugin::CancelAll();
	NotificationPlugin::ClearAll();
}

// The delay is taken in UTC, so that a change to summer time doesn't move it.
void HwNotifications::ScheduleLocalNotification(int id, const std::string &text, engine::DateTime fireTime) {
	NotificationPlugin::SetActivityClass(MAIN_ACTIVITY);
	// The plugin wants a delay, so the moment is turned back into one, shorter by the time that
	// has passed since it was worked out.
	NotificationPlugin::Schedule({.id = id,
								  .title = TITLE,
								  .text = text,
								  .alertsOnce = true,
								  .cancelsItself = true,
								  .delay = fireTime.ToUtc() - HwDate::UtcNow(),
								  .largeIcon = "icon_512",
								  .smallIcon = "default_icon"});
}
