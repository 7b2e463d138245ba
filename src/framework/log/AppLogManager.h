#pragma once

#include <memory>
#include <string>
#include <string_view>

class PlatformPlugin;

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

	std::shared_ptr<PlatformPlugin> m_plugin;
};
