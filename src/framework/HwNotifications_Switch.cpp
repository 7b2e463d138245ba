// Whether the player and the system want reminders.

#include "engine/log/Log.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/HwNotifications.h"
#include "framework/HwServices.h"
#include "framework/IPushNotification.h"
#include "framework/store/IPersistencyService.h"

bool HwNotifications::isLocalNotificationsOn() const {
	return HwServices::GetDB()->GetBool(k_toggleKey);
}

void HwNotifications::SetisLocalNotificationsOn(bool isOn) {
	HwServices::GetDB()->SetBool(k_toggleKey, isOn, true);
}

bool HwNotifications::isPermissionGranted() const {
	return HwServices::GetPushNotification()->HasPermission();
}

bool HwNotifications::isFeatureEnabled() const {
	return BrightmarrowAppConfig::LOCAL_NOTIFICATIONS_ENABLED();
}

void HwNotifications::AskForPermission() {
	if (isFeatureEnabled())
		HwServices::GetPushNotification()->Register();
}

void HwNotifications::ToggleLocalNotifications() {
	// With the feature off, the stored switch keeps its value.
	if (!isFeatureEnabled())
		return;
	SetisLocalNotificationsOn(!isLocalNotificationsOn());
	// Reads back the value just stored, so only the change from off to on asks for permission.
	// Switching off leaves the registration as it is.
	if (isLocalNotificationsOn())
		AskForPermission();
}

void HwNotifications::OnLaunch() {
	IPersistencyService *store = HwServices::GetDB();
	// A stored switch, whether on or off, marks a player who has used it before; new players are
	// left alone.
	if (!store->HasKey(k_toggleKey) || store->GetBool(k_migrationKey))
		return;
	engine::Log::Info("[Notifications] Migrating user from previous provider");
	HwServices::GetPushNotification()->Register();
	// Set after Register, so if that throws, the next launch tries again.
	store->SetBool(k_migrationKey, true, true);
}
