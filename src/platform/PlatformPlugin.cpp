/*
 * Passes calls on to plug-ins and holds the messages that come back. The calls all run through
 * Ask, which refuses a missing object, and the typed ones then take their type out of its answer.
 * AndroidCallback stands apart: messages may come on other threads, so sendMessageToLua and Update
 * share its map under a mutex.
 */
#include "platform/PlatformPlugin.h"

#include "engine/core/Exception.h"
#include "engine/log/Log.h"

PlatformValue JavaInterface::Ask(const Object &object, std::string_view method, const PlatformArguments &arguments) {
	if (!object)
		throw engine::Exception("There is no plug-in for \"" + std::string(method) + "\".");
	return object->Call(method, arguments);
}

void JavaInterface::Call(const Object &object, std::string_view method, const PlatformArguments &arguments) {
	Ask(object, method, arguments);
}

void JavaInterface::CallStatic(const Object &object, std::string_view method, const PlatformArguments &arguments) {
	Ask(object, method, arguments);
}

// Each use defines two functions that the header must declare. Nothing is converted: an answer
// held as int32_t makes CallRetDouble throw.
#define TYPED_CALL(TYPE, NAME)                                                                                         \
	TYPE JavaInterface::CallRet##NAME(const Object &object, std::string_view method,                                   \
									  const PlatformArguments &arguments) {                                            \
		return CallRet<TYPE>(object, method, arguments);                                                               \
	}                                                                                                                  \
	TYPE JavaInterface::CallStaticRet##NAME(const Object &object, std::string_view method,                             \
											const PlatformArguments &arguments) {                                      \
		return CallStaticRet<TYPE>(object, method, arguments);                                                         \
	}
TYPED_CALL(bool, Bool)
TYPED_CALL(int8_t, Byte)
TYPED_CALL(int32_t, Int)
TYPED_CALL(float, Float)
TYPED_CALL(double, Double)
TYPED_CALL(std::string, Str)
#undef TYPED_CALL

void AndroidCallback::sendMessageToLua(int code, const std::string &message) {
	std::unique_lock lock(m_mutex);
	// The first message of a code stays, and a later one is dropped with a warning until Update
	// empties the map.
	bool isFirst = m_msgDic.emplace(code, message).second;
	// Logging needs no lock, so other threads needn't wait for it.
	lock.unlock();
	if (!isFirst)
		engine::Log::Warning("it has one in dict,send message later!!");
}

void AndroidCallback::Update() {
	std::lock_guard lock(m_mutex);
	m_msgDic.clear();
}
