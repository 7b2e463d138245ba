#pragma once

#include "analytics/client/Event.h"

#include <memory>
#include <optional>
#include <string>

class ZvConfig;

// The way to the makers' client, of which a run has one. Until there is one, tracking only logs that there is none.
namespace Zv {

// Logs what is missing.
bool IsValidConfig(const ZvConfig &config);
// The client shares the configuration, and sees what is changed in it later.
void Init(std::shared_ptr<ZvConfig> config);
// A null pointer while there is no client.
const ZvConfig *Config();

void TrackEvent(const std::string &eventType, const AnalyticsParameters &parameters);
// Amounts are in hundredths of their currency.
void TrackRevenue(int amount, const AnalyticsParameters &parameters);
// Builds a record for a server to send, and sends nothing.
std::optional<Event> CreateServerRevenueEvent(int amount, const AnalyticsParameters &parameters);
// An empty advertising id stands for that of the configuration. The record bears the configuration's user id.
void TrackAttribution(const std::string &attributionId, std::string idfa, const std::string &userId);

bool HasPendingEvents();
// Deletes the client's files, and silences it for the rest of the run.
void DestroyAnalyticsData();

} // namespace Zv
