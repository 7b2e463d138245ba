#pragma once

#include "engine/core/Callback.h"
#include "framework/IService.h"

#include <string>

// Knows the address under which the world sees this device.
class IInstrumentsSDKService : public virtual IService {
public:
	virtual void GetPublicIP(engine::Callback<const std::string &> successCallback,
							 engine::Callback<> errorCallback) = 0;
};
