#pragma once

#include "analytics/client/DictionaryFile.h"
#include "analytics/client/Event.h"
#include "analytics/client/Session.h"
#include "engine/core/Ref.h"

#include <memory>
#include <optional>
#include <string>

class ZvConfig;

namespace Zv {
class IBuffer;
class SceneAdapter;
} // namespace Zv

// The makers' client. By itself it sends one install record for each installation, and one login record for each start
// and each new session. Once the app has quit, or the client's data are destroyed, it does nothing more.
class ZvAnalytics {
public:
	explicit ZvAnalytics(std::shared_ptr<ZvConfig> config);
	~ZvAnalytics();

	const ZvConfig &Config() const { return *m_config; }
	bool HasPendingEvents() const;

	void TrackEvent(const std::string &name, const AnalyticsParameters &parameters);
	void TrackRevenue(int amount, const AnalyticsParameters &parameters);
	std::optional<Zv::Event> CreateServerRevenueEvent(int amount, const AnalyticsParameters &parameters);
	// This record is posted at once and only once, past the buffer.
	void TrackAttribution(const std::string &attributionId, const std::string &idfa);
	void DestroyAnalyticsData();
	// A client that runs would write them again.
	static void DeleteFiles();

private:
	void StartSession();
	void EndSession();
	void OnPause(bool paused);
	void Terminate();
	void TrackLogin();
	void Send(Zv::EventType type, std::optional<AnalyticsParameters> payload, const std::string &name = "",
			  int amount = 0);
	void LogInDebug(const char *line) const;

	std::shared_ptr<ZvConfig> m_config;
	engine::Ref<Zv::SceneAdapter> m_adapter;
	Zv::DictionaryFile m_storage;
	std::unique_ptr<Zv::IBuffer> m_buffer;
	// An ended session stays here, for a record that is built during a pause belongs to it.
	std::optional<Zv::Session> m_session;
	bool m_isInSession = false;
	// The index of the session that ended last in this run.
	int64_t m_lastIndex = -1;
	bool m_isPaused = false;
	bool m_isTerminated = false;
	bool analyticsDataDestroyed = false;
};
