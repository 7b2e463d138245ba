#pragma once

#include "foundation/NotBuilt.h"

// Reminders that the device shows while the game is closed.
class HwNotifications {
public:
	void OnLaunch() { NotBuilt("clock rewards"); }
	void AskForPermission() { NotBuilt("clock rewards"); }
	void ToggleLocalNotifications() { NotBuilt("clock rewards"); }
	void ScheduleNotifications() { NotBuilt("clock rewards"); }
	void ClearAllNotifications() { NotBuilt("clock rewards"); }
	bool isPermissionGranted() const {
		NotBuilt("clock rewards");
		return false;
	}
};
