#pragma once

#include "framework/AbstractService.h"
#include "framework/store/IPersistencyService.h"
#include "framework/user/IUserService.h"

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
