#pragma once

#include "engine/time/DateTime.h"

#include <string>

// Reminders that the device shows while the game is in the background.
class HwNotifications {
public:
	static constexpr const char *k_toggleKey = "local_notif_toggle";
	static constexpr const char *k_migrationKey = "local_notif_migration";

	// The player's switch. It is stored at once.
	bool isLocalNotificationsOn() const;
	void SetisLocalNotificationsOn(bool isOn);
	bool isPermissionGranted() const;
	bool isFeatureEnabled() const;
	void AskForPermission();
	// Switching them on asks the system for its permission.
	void ToggleLocalNotifications();

	// Asks once for the permission of a player who has used the switch before.
	void OnLaunch();
	// The camp must be saved first, for its sleeping dragons are read from the save.
	void ScheduleNotifications();
	void ClearAllNotifications();
	// It takes the place of an earlier one with the same id.
	void ScheduleLocalNotification(int id, const std::string &text, engine::DateTime fireTime);
};
