#pragma once

#include "engine/time/DateTime.h"

#include <string>
#include <vector>

// The port to the device's plug-in that shows reminders at a later time. This machine's form is in
// local/LocalNotifications.cpp.
namespace NotificationPlugin {

// A reminder: what it says, and how long it waits.
struct Notification {
	int id = 0;
	std::string title;
	std::string text;
	bool alertsOnce = false;
	// A tap on it removes it.
	bool cancelsItself = false;
	engine::TimeSpan delay;
	std::string largeIcon;
	std::string smallIcon;
};

// Names what a tap on the following reminders opens.
void SetActivityClass(const std::string &name);
// It takes the place of a waiting one with the same id.
void Schedule(const Notification &notification);
// Drops the reminders that wait.
void CancelAll();
// Takes away those that were shown.
void ClearAll();

} // namespace NotificationPlugin

// This machine holds reminders only as long as the game runs, and shows them while its window is minimised.
namespace LocalNotifications {

// Both are in the order in which they came.
std::vector<NotificationPlugin::Notification> Waiting();
std::vector<NotificationPlugin::Notification> Shown();

} // namespace LocalNotifications
