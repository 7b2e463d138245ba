#pragma once

#include "framework/IService.h"

#include <string>

// Messages that reach the player while the game is closed.
class IPushNotification : public IProvider {
public:
	virtual void Register() = 0;
	virtual bool IsRegistered() = 0;
	virtual bool IsAvailable() = 0;
	virtual bool HasPermission() = 0;
	// Gives the device's token, which is empty when the device has none.
	virtual std::string GetToken() = 0;
};
