#pragma once

#include "analytics/AnalyticsParameters.h"

#include <string>

// Whether the client's buffer writes its file on the main thread or on a thread of its own.
enum class BufferType { SYNC, ASYNC };

namespace Zv {
// In DEBUG the client logs each of its steps.
enum class Mode { DEBUG, PROD };
enum class Environment { Sandbox, Production };
} // namespace Zv

// Who the makers' client speaks for, and to whom. Only the main thread uses it.
class ZvConfig {
public:
	static constexpr const char *SDKVersion = "2.0.1";

	// Asks the device for its model, its system and its time zone.
	ZvConfig();

	std::string AnalyticsEndpoint() const;
	std::string AttributionEndPoint() const { return AnalyticsEndpoint() + "id-mapping"; }

	ZvConfig &SetApplicationId(std::string id) { return Set(ApplicationId, std::move(id)); }
	ZvConfig &SetMode(Zv::Mode mode) { return Set(Mode, mode); }
	ZvConfig &SetUserId(std::string id) { return Set(UserUniqueId, std::move(id)); }
	ZvConfig &SetIDFA(std::string id) { return Set(IDFA, std::move(id)); }
	ZvConfig &SetApplicationVersion(std::string version) { return Set(ApplicationVersion, std::move(version)); }
	ZvConfig &SetEnvironment(Zv::Environment environment) { return Set(Env, environment); }
	ZvConfig &SetBuffertype(BufferType type) { return Set(bufferType, type); }
	ZvConfig &SetSDKOnline() { return Set(isSDKOnline, "1"); }
	ZvConfig &SetSDKOffline() { return Set(isSDKOnline, "0"); }
	// Throws for a key that is there already.
	ZvConfig &AddToPayload(const std::string &key, std::function<std::string()> function);

	Zv::Mode Mode = Zv::Mode::DEBUG;
	std::string UserUniqueId;
	// The advertising id may be empty.
	std::string IDFA;
	std::string ApplicationId;
	std::string ApplicationVersion;
	std::string Device;
	std::string OS;
	// The offset from UTC, such as "08:00:00" or "-03:30:00".
	std::string Timezone;
	Zv::Environment Env = Zv::Environment::Production;
	// "0" while the last post has failed.
	std::string isSDKOnline = "1";
	BufferType bufferType = BufferType::SYNC;
	PayloadFunctions PayloadAdditions;

private:
	template <class T>
	ZvConfig &Set(T &field, std::type_identity_t<T> value) {
		field = std::move(value);
		return *this;
	}
};
