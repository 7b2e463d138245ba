#pragma once

#include "foundation/NotBuilt.h"

// Reminders that the device shows while the game is closed.
class HwNotifications {
public:
	static constexpr const char *k_toggleKey = "local_notif_toggle";

	// The player's switch. It is stored at once.
	bool isLocalNotificationsOn() const;
	void SetisLocalNotificationsOn(bool isOn);
	bool isPermissionGranted() const;
	bool isFeatureEnabled() const;
	void AskForPermission();
	// Switching them on asks the system for its permission.
	void ToggleLocalNotifications();

	void OnLaunch() { NotBuilt("clock rewards"); }
	void ScheduleNotifications() { NotBuilt("clock rewards"); }
	void ClearAllNotifications() { NotBuilt("clock rewards"); }
};
