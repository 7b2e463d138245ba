/*
 * Runs the client from start to end. The constructor loads the store, hooks into the scene, makes
 * the buffer and opens a session. After that, pause and resume close and reopen the session, and
 * records go from EventFactory through Send into the buffer. Terminate, reached by a quit, by the
 * end of the scene object or by DestroyAnalyticsData, closes everything once, and from then on
 * nothing is sent.
 */
#include "analytics/client/ZvAnalytics.h"

#include "analytics/client/BufferAsync.h"
#include "analytics/client/BufferSync.h"
#include "analytics/client/ClientFiles.h"
#include "analytics/client/HTTPAdapter.h"
#include "analytics/client/SceneAdapter.h"
#include "engine/core/SceneObject.h"
#include "engine/files/Files.h"
#include "framework/HwLogger.h"

#include <utility>

using namespace Zv;

namespace {

const std::string STORE = "vesk_analytics_store";
const std::string BUFFER = "vesk_analytics_buffer";
constexpr const char *INSTALL_SENT = "installSent";

LogWriter Logger() {
	return HwLogger::GetLogWriter<ZvAnalytics>();
}

void Delete(const char *marker, const std::string &fileName) {
	std::string path = ClientFiles::PathOf(fileName);
	Logger().Debug(marker + path + " -- " + (engine::Files::Exists(path) ? "True" : "False"));
	engine::Files::Delete(path);
}

} // namespace

ZvAnalytics::ZvAnalytics(std::shared_ptr<ZvConfig> config) : m_config(std::move(config)), m_storage(STORE) {
	LogInDebug("Initializing Vesk Analytics in DEBUG mode.");
	LogInDebug("Initializing scene adapter.");
	// The adapter must exist before the buffer, which is given it, and the buffer before the first
	// record.
	m_adapter = SceneAdapter::Create(m_config->Mode);
	m_adapter->AddListeners([this](bool paused) { OnPause(paused); }, [this] { Terminate(); });

	if (m_config->bufferType == BufferType::ASYNC)
		m_buffer = std::make_unique<BufferAsync>(BUFFER, m_adapter, m_config);
	else
		m_buffer = std::make_unique<BufferSync>(BUFFER, m_adapter, m_config);
	m_buffer->KickQueue();

	StartSession();
	if (!m_storage.HasKey(INSTALL_SENT)) {
		LogInDebug("Tracking install.");
		Send(EventType::INSTALL, std::nullopt);
		// Stored after the record is handed over, so a kill in between leads to a second install
		// record, not to none.
		m_storage.SetBool(INSTALL_SENT, true, true);
	}
	TrackLogin();
}

ZvAnalytics::~ZvAnalytics() = default;

bool ZvAnalytics::HasPendingEvents() const {
	return !analyticsDataDestroyed && m_buffer->HasPendingEvents();
}

void ZvAnalytics::StartSession() {
	EndSession();
	// The Session decides by itself whether it goes on. After a break of 100 seconds index 4 stays
	// and no login follows; after 400 seconds it becomes 5, which differs from m_lastIndex, and a
	// login is sent.
	m_session.emplace(m_storage);
	m_isInSession = true;
	Logger().Log(LogLevel::Custom, "Creating session", HwLogger::COLOR__YELLOW);
	// The login of a run's first session is sent when the client is built.
	if (m_lastIndex == -1 || m_lastIndex == m_session->Index())
		return;
	Logger().Log(LogLevel::Custom, "Session is a new session, tracking new login.", HwLogger::COLOR__YELLOW);
	TrackLogin();
}

void ZvAnalytics::EndSession() {
	// The flag keeps a quit during a pause from moving the stored end to the time of the quit.
	// m_session stays filled, so records made in the pause still have a session.
	if (!std::exchange(m_isInSession, false))
		return;
	m_lastIndex = m_session->Index();
	m_session->End();
}

void ZvAnalytics::OnPause(bool paused) {
	if (std::exchange(m_isPaused, paused) == paused)
		return;
	if (paused)
		EndSession();
	else
		StartSession();
}

void ZvAnalytics::Terminate() {
	// The listener can fire for a quit and again for the object's end, so just the first call does
	// the work.
	if (std::exchange(m_isTerminated, true))
		return;
	EndSession();
	m_storage.Write();
	m_buffer->DestroyBuffer();
	LogInDebug("Destroying scene adapter.");
	m_adapter->RemoveListeners();
	// This also gives up posts still under way, whose callbacks point back to this client.
	m_adapter->StopAllRoutines();
	engine::Destroy(m_adapter->Object());
}

void ZvAnalytics::TrackLogin() {
	LogInDebug("Tracking login.");
	Send(EventType::LOGIN, std::nullopt);
}

void ZvAnalytics::TrackEvent(const std::string &name, const AnalyticsParameters &parameters) {
	LogInDebug("Tracking Event.");
	Send(EventType::EVENT, parameters, name);
}

void ZvAnalytics::TrackRevenue(int amount, const AnalyticsParameters &parameters) {
	LogInDebug("Tracking Revenue.");
	Send(EventType::REVENUE, parameters, "", amount);
}

std::optional<Event> ZvAnalytics::CreateServerRevenueEvent(int amount, const AnalyticsParameters &parameters) {
	// A quit alone doesn't stop this, since the record is handed back and touches no buffer.
	if (analyticsDataDestroyed)
		return std::nullopt;
	LogInDebug("Creating Server Revenue Event.");
	return EventFactory::CreateEvent(*m_session, EventType::SERVER_REVENUE, parameters, "", amount, *m_config);
}

void ZvAnalytics::TrackAttribution(const std::string &attributionId, const std::string &idfa) {
	if (m_isTerminated)
		return;
	LogInDebug("Tracking Attribution.");
	AnalyticsParameters payload = {{"adid", attributionId}, {"idfa", idfa}, {"platform", "android"}};
	Event record = EventFactory::CreateEvent(*m_session, EventType::EVENT, payload, "id_mapping", 0, *m_config);
	Logger().Info("Sending attribution: " + record.ToJson());
	// This bypasses the buffer, so a failed attribution is logged and not kept for another try.
	HTTPAdapter::SendAttribution(
		*m_adapter, *m_config, record, [this] { LogInDebug("Attribution sending results in success."); },
		[this] { LogInDebug("Attribution sending results in fail."); });
}

void ZvAnalytics::Send(EventType type, std::optional<AnalyticsParameters> payload, const std::string &name,
					   int amount) {
	if (m_isTerminated)
		return;
	Event record = EventFactory::CreateEvent(*m_session, type, std::move(payload), name, amount, *m_config);
	Logger().Info("Sending event: " + record.ToJson());
	m_buffer->Send(std::move(record));
}

void ZvAnalytics::DestroyAnalyticsData() {
	Logger().Debug("------------------------------- delete 004");
	// Terminate writes the store, so the files are deleted after it. The other way round they
	// would come back.
	Terminate();
	analyticsDataDestroyed = true;
	DeleteFiles();
}

void ZvAnalytics::DeleteFiles() {
	Delete("------------------------------- delete 005 ", STORE);
	Delete("------------------------------- delete 006 ", STORE + ".signature");
	Delete("------------------------------- delete 007 ", STORE + ClientFiles::TEMPORARY);
	Delete("------------------------------- delete 008 ", BUFFER);
	// A complete temporary pair left here would be put in place by the next load and bring the
	// store back.
	for (const std::string &fileName : {STORE + ".signature", BUFFER})
		engine::Files::Delete(ClientFiles::PathOf(fileName + ClientFiles::TEMPORARY));
}

void ZvAnalytics::LogInDebug(const char *line) const {
	if (m_config->Mode == Mode::DEBUG)
		Logger().Info(line);
}
