#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

class PlatformPlugin;

// What goes to a plug-in and comes back.
using PlatformValue =
	std::variant<std::monostate, bool, int8_t, int32_t, float, double, std::string, std::shared_ptr<PlatformPlugin>>;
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
// Gives none on a device without that plug-in.
std::shared_ptr<PlatformPlugin> GetPlugin(std::string_view pluginName);

using Object = std::shared_ptr<PlatformPlugin>;
// Throws an engine::Exception without an object, as all of them do.
PlatformValue Ask(const Object &object, std::string_view method, const PlatformArguments &arguments);
void Call(const Object &object, std::string_view method, const PlatformArguments &arguments = {});
// A method of the object's class; a plug-in tells them apart by name.
void CallStatic(const Object &object, std::string_view method, const PlatformArguments &arguments = {});

// These throw when the answer is of another type.
template <class T>
T CallRet(const Object &object, std::string_view method, const PlatformArguments &arguments = {}) {
	return std::get<T>(Ask(object, method, arguments));
}
template <class T>
T CallStaticRet(const Object &object, std::string_view method, const PlatformArguments &arguments = {}) {
	return CallRet<T>(object, method, arguments);
}
bool CallRetBool(const Object &object, std::string_view method, const PlatformArguments &arguments = {});
int8_t CallRetByte(const Object &object, std::string_view method, const PlatformArguments &arguments = {});
int32_t CallRetInt(const Object &object, std::string_view method, const PlatformArguments &arguments = {});
float CallRetFloat(const Object &object, std::string_view method, const PlatformArguments &arguments = {});
double CallRetDouble(const Object &object, std::string_view method, const PlatformArguments &arguments = {});
std::string CallRetStr(const Object &object, std::string_view method, const PlatformArguments &arguments = {});
bool CallStaticRetBool(const Object &object, std::string_view method, const PlatformArguments &arguments = {});
int8_t CallStaticRetByte(const Object &object, std::string_view method, const PlatformArguments &arguments = {});
int32_t CallStaticRetInt(const Object &object, std::string_view method, const PlatformArguments &arguments = {});
float CallStaticRetFloat(const Object &object, std::string_view method, const PlatformArguments &arguments = {});
double CallStaticRetDouble(const Object &object, std::string_view method, const PlatformArguments &arguments = {});
std::string CallStaticRetStr(const Object &object, std::string_view method, const PlatformArguments &arguments = {});

} // namespace JavaInterface

// Takes the kit's messages, one for each code until the next frame, on whatever thread they come. Nobody reads them in
// this edition.
class AndroidCallback {
public:
	void sendMessageToLua(int code, const std::string &message);
	// The plug-in calls these two, and the game has no use for either.
	void releaseFunction(int) {}
	void DisMessage(int, const std::string &) {}
	void Update();

private:
	std::mutex m_mutex;
	std::map<int, std::string> m_msgDic;
};
