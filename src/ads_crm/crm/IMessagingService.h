#pragma once

#include "framework/IService.h"

// Where the parent firm can reach the player.
class IMessagingService : public virtual IService {
public:
	virtual void SavePushNotificationContact() = 0;
};
