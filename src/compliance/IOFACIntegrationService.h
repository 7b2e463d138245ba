#pragma once

#include "engine/core/Callback.h"
#include "framework/IService.h"

#include <string>

// Whether the player may buy, by the lists of sanctions.
class IOFACIntegrationService : public virtual IService {
public:
	virtual void CheckStatusForClient(engine::Callback<const std::string &> successCallback,
									  engine::Callback<> errorCallback) = 0;
};
