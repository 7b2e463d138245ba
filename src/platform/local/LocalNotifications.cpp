// The notification plug-in of this machine. The desktop shows a reminder that is due. Where it has no service for that,
// the window asks for attention, and the reminder stands in the log alone.

#include "engine/core/Clock.h"
#include "engine/core/WhileAway.h"
#include "engine/files/Files.h"
#include "engine/graphics/Window.h"
#include "engine/log/Log.h"
#include "engine/resources/Resources.h"
#include "platform/NotificationPlugin.h"
#include "platform/local/DesktopNotices.h"

#include <mutex>

using NotificationPlugin::Notification;

namespace {

struct Appointment {
	Notification notification;
	int64_t dueUtcTicks;
};

std::vector<Appointment> s_waiting;
std::vector<Notification> s_shown;
// Whether the desktop shows them, which it tells when it likes.
std::vector<std::future<bool>> s_answers;

void ShowOnDesktop(const Notification &notification) {
	std::string icon = engine::Files::Join(engine::Resources::Folder(), "Icon.svg");
	s_answers.push_back(DesktopNotices::Show(notification.title, notification.text, icon));
}

void ReadAnswers() {
	std::erase_if(s_answers, [](std::future<bool> &answer) {
		if (answer.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
			return false;
		if (!answer.get())
			engine::Window::AskForAttention();
		return true;
	});
}

void ShowWhatIsDue() {
	auto isDue = [now = engine::Clock::UtcTicks()](const Appointment &entry) { return entry.dueUtcTicks <= now; };
	for (const Appointment &entry : s_waiting) {
		if (!isDue(entry))
			continue;
		engine::Log::Info("[Notifications] " + entry.notification.title + " " + entry.notification.text);
		s_shown.push_back(entry.notification);
		if (engine::Window::IsSeen())
			ShowOnDesktop(entry.notification);
	}
	std::erase_if(s_waiting, isDue);
	ReadAnswers();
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
	if (engine::Window::IsSeen() && !s_shown.empty())
		DesktopNotices::TakeBackAll();
	s_shown.clear();
	s_answers.clear();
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
