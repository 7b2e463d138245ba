#pragma once

#include "foundation/NotBuilt.h"
#include "framework/IPushNotification.h"

#include <memory>

// No token, and no permission unless a test grants it.
class PushNotificationServiceMock final : public IPushNotification {
public:
	static inline bool IsPermitted = false;

	void Register() override {}
	bool IsRegistered() override { return false; }
	bool IsAvailable() override { return false; }
	bool HasPermission() override { return IsPermitted; }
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
