#include "framework/log/AppLogManager.h"

AppLogManager &AppLogManager::Instance() {
	static AppLogManager instance;
	return instance;
}

AppLogManager::AppLogManager() : m_plugin(JavaInterface::GetPlugin("AppLog")) {}

void AppLogManager::SetUserUniqueID(const std::string &uid) {
	Call("setUserUniqueID", {uid});
}

void AppLogManager::OnRegister(const std::string &method, bool isSuc) {
	Call("onRegister", {method, isSuc});
}

void AppLogManager::OnLogin(const std::string &method, bool isSuc) {
	Call("onLogin", {method, isSuc});
}

void AppLogManager::OnPurchase() {
	Call("onPurchase", {std::string()});
}

void AppLogManager::customEvent(const std::string &eventName, std::string_view json) {
	Call("customEvent", {eventName, std::string(json)});
}

void AppLogManager::Call(std::string_view method, const PlatformArguments &arguments) {
	if (m_plugin)
		JavaInterface::Call(m_plugin, method, arguments);
}
