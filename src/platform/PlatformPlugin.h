#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

class PlatformPlugin;

// What goes to a plug-in and comes back.
using PlatformValue = std::variant<std::monostate, bool, int8_t, int32_t, float, double, std::string,
	std::shared_ptr<PlatformPlugin>>;
using PlatformArguments = std::vector<PlatformValue>;

// A part of the publisher's kit that lives outside the game, such as the sign-in of the messaging platform. It answers
// by calling an operation of a scene object by name.
class PlatformPlugin {
public:
	virtual ~PlatformPlugin() = default;
	// Throws an engine::Exception for a method that it doesn't have.
	virtual PlatformValue Call(std::string_view method, const PlatformArguments &arguments) = 0;
};

// The one way to the publisher's kit.
namespace JavaInterface {

// Binds the kit, again when it was bound already.
void Init();
// None on a device without that plug-in.
std::shared_ptr<PlatformPlugin> GetPlugin(std::string_view pluginName);
void Call(const std::shared_ptr<PlatformPlugin> &object, std::string_view method, const PlatformArguments &arguments = {});

// Throws when the answer is of another type.
template <class T>
T CallRet(const std::shared_ptr<PlatformPlugin> &object, std::string_view method, const PlatformArguments &arguments = {}) {
	return std::get<T>(object->Call(method, arguments));
}

} // namespace JavaInterface
