/*
 * Guards the single client behind free functions. Init checks the configuration, builds the client
 * and sets the pointer that the tracking calls and queries test; without it they log a complaint
 * or quietly give nothing. The pointer is not cleared when the data is destroyed, so later calls
 * still reach the client, which has to turn records away itself.
 */
#include "analytics/client/Zv.h"

#include "analytics/client/ZvAnalytics.h"
#include "analytics/client/ZvConfig.h"
#include "framework/HwLogger.h"

namespace Zv {

namespace {

ZvAnalytics *_analytics = nullptr;

LogWriter Logger() {
	return HwLogger::GetLogWriter("Zv");
}

// Logs the complaint unless the condition holds.
bool Require(bool condition, const char *complaint) {
	if (!condition)
		Logger().Info(complaint);
	return condition;
}

bool RequireClient() {
	return Require(_analytics, "SDK has not been initialized. Initialize it first with VeskAnalytics.Init().");
}

} // namespace

bool IsValidConfig(const ZvConfig &config) {
	// The chain stops at the first part that is missing, so a configuration without a user id and
	// a version logs just the complaint about the user id.
	return Require(!config.ApplicationId.empty(), "Config does not provide an application identifier.") &&
		   Require(!config.UserUniqueId.empty(), "Config does not provide a unique user identifier.") &&
		   Require(!config.ApplicationVersion.empty(),
				   "Config does not provide an Application Version, events will not be logged without a version.");
}

void Init(std::shared_ptr<ZvConfig> config) {
	if (!Require(IsValidConfig(*config), "Invalid configuration provided.") ||
		!Require(!_analytics, "Already initialized, no action taken."))
		return;
	// Made this late, the client ends before the libraries that its worker uses do.
	static ZvAnalytics client(std::move(config));
	// Set after the constructor is done, so calls made while the client is being built find none.
	_analytics = &client;
}

const ZvConfig *Config() {
	return _analytics ? &_analytics->Config() : nullptr;
}

void TrackEvent(const std::string &eventType, const AnalyticsParameters &parameters) {
	if (RequireClient())
		_analytics->TrackEvent(eventType, parameters);
}

void TrackRevenue(int amount, const AnalyticsParameters &parameters) {
	if (RequireClient())
		_analytics->TrackRevenue(amount, parameters);
}

std::optional<Event> CreateServerRevenueEvent(int amount, const AnalyticsParameters &parameters) {
	return RequireClient() ? _analytics->CreateServerRevenueEvent(amount, parameters) : std::nullopt;
}

void TrackAttribution(const std::string &attributionId, std::string idfa, const std::string &) {
	if (!RequireClient())
		return;
	if (idfa.empty())
		idfa = _analytics->Config().IDFA;
	// An id that is missing in both places is logged, and the record still goes out with an empty
	// one.
	if (idfa.empty())
		Logger().Info("You need to provide IDFA either via parameter or in Config for Attribution.");
	_analytics->TrackAttribution(attributionId, idfa);
}

bool HasPendingEvents() {
	return _analytics && _analytics->HasPendingEvents();
}

void DestroyAnalyticsData() {
	if (!_analytics)
		return;
	Logger().Debug("------------------------------- delete 003");
	_analytics->DestroyAnalyticsData();
}

} // namespace Zv
