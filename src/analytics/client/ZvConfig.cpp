/*
 * Takes the device's part of the settings at construction, and works out the rest when it is asked
 * for.
 */
#include "analytics/client/ZvConfig.h"

#include "engine/core/Clock.h"
#include "engine/core/Exception.h"
#include "engine/text/Format.h"
#include "platform/Deployment.h"
#include "platform/Device.h"

#include <cstdlib>

namespace {

std::string OffsetFromUtc() {
	constexpr int64_t TICKS_PER_SECOND = 10'000'000;
	int64_t offset = engine::Clock::LocalOffsetTicks(engine::Clock::UtcTicks()) / TICKS_PER_SECOND;
	// The sign is written apart from the digits: -12600 seconds give "-", then 12600 / 3600 = 3
	// and 12600 / 60 % 60 = 30, hence "-03:30:00".
	int64_t seconds = std::abs(offset);
	return engine::Format("{0}{1:00}:{2:00}:{3:00}", offset < 0 ? "-" : "", seconds / 3600, seconds / 60 % 60,
						  seconds % 60);
}

} // namespace

ZvConfig::ZvConfig() : Device(::Device::Model()), OS(::Device::OperatingSystem()), Timezone(OffsetFromUtc()) {}

// Reads Env at each call, so a later SetEnvironment still counts. AttributionEndPoint relies on
// the closing slash.
std::string ZvConfig::AnalyticsEndpoint() const {
	const auto &settings = Deployment::Get().analytics;
	return (Env == Zv::Environment::Production ? settings.address : settings.sandbox_address) + "/";
}

ZvConfig &ZvConfig::AddToPayload(const std::string &key, std::function<std::string()> function) {
	if (FindByKey(PayloadAdditions, key))
		throw engine::Exception("The payload has this addition already: " + key);
	PayloadAdditions.emplace_back(key, std::move(function));
	return *this;
}
