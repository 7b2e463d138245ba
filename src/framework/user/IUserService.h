#pragma once

#include "framework/AbstractService.h"
#include "framework/IService.h"
#include "framework/store/IPersistencyService.h"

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

// Makes the user's id once, and keeps it in the store.
class UserService final : public AbstractService, public IUserService {
public:
	std::string GetUserID() override;
	std::string GetIDFA() override;
	bool IsFirstInstall() override { return m_firstInstallFlag; }
	// Every device has the same id in this edition. Players are told apart by their user id.
	std::string GetDeviceID() override { return "HjajAqfudiOV:459163"; }
	// The service holds nothing to set up or to free.
	void Awake() override {}
	void Start() override;
	void Destroy() override {}

private:
	std::string generateUserId();

	std::string m_userID;
	bool m_firstInstallFlag = false;
	ServiceDependency<IPersistencyService> m_dataStoreProvider{*this};
};
