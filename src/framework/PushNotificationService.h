#pragma once

#include "foundation/NotBuilt.h"
#include "framework/IPushNotification.h"

#include <memory>

// No token, and no permission.
class PushNotificationServiceMock final : public IPushNotification {
public:
	void Register() override {}
	bool IsRegistered() override { return false; }
	bool IsAvailable() override { return false; }
	bool HasPermission() override { return false; }
	std::string GetToken() override { return {}; }
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};

namespace PushNotificationService {
inline std::shared_ptr<IPushNotification> GetPlatformService() {
	NotBuilt("cloud");
	return std::make_shared<PushNotificationServiceMock>();
}
} // namespace PushNotificationService
