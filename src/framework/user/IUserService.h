#pragma once

#include "framework/IService.h"

#include <set>
#include <string>

// Tells by which ids this installation, its device and its player are known.
class IUserService : public virtual IService {
public:
	virtual std::string GetUserID() = 0;
	// Gives the device's advertising id, which is empty when the player doesn't want to be followed.
	virtual std::string GetIDFA() = 0;
	virtual bool IsFirstInstall() = 0;
	virtual std::string GetDeviceID() = 0;
};

namespace UserServiceConsts {
inline constexpr const char *PERSISTENCY__USER_ID_KEY = "userService_UserId";
extern const std::set<std::string> BLACKLISTED_DEVICE_ID_MAP;
extern const std::set<std::string> KNOWN_DUPLICATE_USER_ID_MAP;
} // namespace UserServiceConsts
