#include "platform/PlatformPlugin.h"

#include "platform/local/LocalPlugins.h"

// The kit of this machine is part of the game.
void JavaInterface::Init() {}

std::shared_ptr<PlatformPlugin> JavaInterface::GetPlugin(std::string_view pluginName) {
	return LocalPlugins::Find(pluginName);
}

void JavaInterface::Call(
	const std::shared_ptr<PlatformPlugin> &object, std::string_view method, const PlatformArguments &arguments) {
	object->Call(method, arguments);
}
