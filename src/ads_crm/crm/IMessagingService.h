#pragma once

#include "framework/IService.h"

// Tells the firms that send push messages where they can reach the player.
class IMessagingService : public virtual IService {
public:
	virtual void SavePushNotificationContact() = 0;
};
