#pragma once

// Reminders that the device shows while the game is closed.
class HwNotifications {
public:
	void OnLaunch() {}
	void AskForPermission() {}
	void ToggleLocalNotifications() {}
	void ScheduleNotifications() {}
	void ClearAllNotifications() {}
	bool isPermissionGranted() const { return false; }
};
