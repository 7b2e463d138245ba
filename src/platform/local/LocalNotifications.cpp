// The notification plug-in of this machine. A reminder that is due is a line in the log, and the window asks for
// attention.

#include "engine/core/Clock.h"
#include "engine/core/WhileAway.h"
#include "engine/graphics/Window.h"
#include "engine/log/Log.h"
#include "platform/NotificationPlugin.h"

#include <mutex>

using NotificationPlugin::Notification;

namespace {

struct Appointment {
	Notification notification;
	int64_t dueUtcTicks;
};

std::vector<Appointment> s_waiting;
std::vector<Notification> s_shown;

void ShowWhatIsDue() {
	auto isDue = [now = engine::Clock::UtcTicks()](const Appointment &entry) { return entry.dueUtcTicks <= now; };
	for (const Appointment &entry : s_waiting) {
		if (!isDue(entry))
			continue;
		engine::Log::Info("[Notifications] " + entry.notification.title + " " + entry.notification.text);
		engine::Window::AskForAttention();
		s_shown.push_back(entry.notification);
	}
	std::erase_if(s_waiting, isDue);
}

} // namespace

namespace NotificationPlugin {

// A desktop has only the one window to return to.
void SetActivityClass(const std::string &name) {}

void Schedule(const Notification &notification) {
	static std::once_flag s_listens;
	std::call_once(s_listens, [] { engine::WhileAway.Add([] { ShowWhatIsDue(); }); });
	std::erase_if(s_waiting, [&](const Appointment &entry) { return entry.notification.id == notification.id; });
	s_waiting.push_back({notification, engine::Clock::UtcTicks() + notification.delay.Ticks()});
}

void CancelAll() {
	s_waiting.clear();
}

void ClearAll() {
	s_shown.clear();
}

} // namespace NotificationPlugin

std::vector<Notification> LocalNotifications::Waiting() {
	std::vector<Notification> notifications;
	for (const Appointment &entry : s_waiting)
		notifications.push_back(entry.notification);
	return notifications;
}

std::vector<Notification> LocalNotifications::Shown() {
	return s_shown;
}
