#pragma once

#include "engine/core/Callback.h"
#include "framework/IService.h"

#include <string>

namespace OFACIntegrationServiceConsts::CLIENT_OFAC_STATE {
inline constexpr const char *ENABLED = "enabled";
inline constexpr const char *BLOCKED = "blocked";
inline constexpr const char *ERROR = "error";
} // namespace OFACIntegrationServiceConsts::CLIENT_OFAC_STATE

// Tells whether the player may buy, by the lists of sanctions. The screening fails open, so it calls no error callback.
class IOFACIntegrationService : public virtual IService {
public:
	// Answers "enabled" or "blocked" for this device, at once while the last result is fresh.
	virtual void CheckStatusForClient(engine::Callback<const std::string &> successCallback,
									  engine::Callback<> errorCallback) = 0;
	// Answers "enabled", "blocked" or "error" for one address.
	virtual void CheckIP(const std::string &ipToCheck, engine::Callback<const std::string &> successCallback,
						 engine::Callback<> errorCallback) = 0;
};
