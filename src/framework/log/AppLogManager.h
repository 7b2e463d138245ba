#pragma once

#include "platform/PlatformPlugin.h"

#include <memory>
#include <string>
#include <string_view>

// Tells the publisher's "AppLog" plug-in of a few milestones.
class AppLogManager {
public:
	static AppLogManager &Instance();

	void SetUserUniqueID(const std::string &uid);
	void OnRegister(const std::string &method, bool isSuc);
	void OnLogin(const std::string &method, bool isSuc);
	void OnPurchase();
	void customEvent(const std::string &eventName, std::string_view json);

private:
	AppLogManager();
	void Call(std::string_view method, const PlatformArguments &arguments);

	std::shared_ptr<PlatformPlugin> m_plugin;
};
