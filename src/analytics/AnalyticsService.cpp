/*
 * Sends game events straight to the partner's server as a query string, and passes revenue,
 * settings and the deletion of data to the adapters. The constructor links the adapters to the
 * service, Awake reads the environment, and Start sets the ready flag once every adapter is ready.
 * Revenue and published events are refused until then, while TrackEvent doesn't look at the flag.
 */
#include "analytics/AnalyticsService.h"

#include "analytics/AdjustAdapter.h"
#include "analytics/VeskAnalyticsAdapter.h"
#include "engine/web/Web.h"
#include "framework/Context.h"
#include "framework/HwUtils.h"
#include "framework/ServiceLocator.h"
#include "framework/user/UserData.h"
#include "platform/Deployment.h"

#include <set>

namespace {

constexpr const char *CONTEXT_NAME = "AnalyticsService";
constexpr size_t MAX_PAIRS = 8;

// The partner takes only some kinds of events. Their first fields tell them apart.
bool IsWanted(const AnalyticsParameters &data) {
	static const std::set<std::string> unwanted = {"rewarded_type", "payload", "quest_id", "chest_type", "bundle_id"};
	// These are the keys of the first two fields, not a key with its value.
	static const std::set<std::pair<std::string, std::string>> unwantedPairs = {
		{"type", "screen"}, {"type", "step"}, {"level", "item"}, {"level", "d_power"}};
	// A missing field counts as an empty key, so lists with fewer than two fields can be checked
	// too.
	std::string first = data.size() > 0 ? data[0].first : "";
	std::string second = data.size() > 1 ? data[1].first : "";
	return !unwanted.contains(first) && !unwantedPairs.contains({first, second});
}

// What has no place of its own goes into two lists at the end.
std::string ReportQuery(const AnalyticsParameters &data) {
	using engine::Web::Escape;
	// The query opens with "?" here, so every later part can start with "&".
	std::string query = "?user_id=" + std::to_string(UserData::nUserID) +
						"&channel_id=" + std::to_string(UserData::nUserType) +
						"&ctime=" + std::to_string(TimeUtils::GetEpochTimestamp());
	std::string restOfKeys, restOfValues;
	size_t count = 0;
	for (const auto &[key, value] : data) {
		// With ten fields, the first eight become key0 and value0 up to key7 and value7. The keys
		// of the last two are joined as "a|b|", and their values likewise.
		if (count < MAX_PAIRS) {
			std::string number = std::to_string(count++);
			// Escaping keeps a "&" or "=" inside a text from splitting the query.
			query += "&key" + number + "=" + Escape(key) + "&value" + number + "=" + Escape(value);
		} else {
			restOfKeys += key + "|";
			restOfValues += value + "|";
		}
	}
	// Counts the numbered pairs only, so it stays at 8 however many fields go into the lists.
	query += "&count=" + std::to_string(count);
	if (!restOfKeys.empty())
		query += "&track_key=" + Escape(restOfKeys) + "&track_value=" + Escape(restOfValues);
	return query;
}

} // namespace

AnalyticsService::AnalyticsService(std::vector<std::shared_ptr<IAnalyticsAdapter>> implementations)
	: m_implementations(std::move(implementations)) {
	// The defaults must be in place before the loop below, which gives each adapter the service
	// that it publishes through.
	if (m_implementations.empty())
		m_implementations = {std::make_shared<VeskAnalyticsAdapter>(), std::make_shared<AdjustAdapter>()};
	for (const auto &adapter : m_implementations)
		adapter->SetService(this);
}

void AnalyticsService::Awake() {
	if (!Context::GetInstance().HasContext(CONTEXT_NAME)) {
		logger->Critical("The context 'AnalyticsService' is not defined. Analytics Service will not be initialized.");
		return;
	}
	// Read before the adapters wake, so that they can already ask the service for its environment.
	m_environment = Context::GetInstance().GetValue(CONTEXT_NAME, "Environment", HwEnvironment::PRODUCTION);
	for (const auto &adapter : m_implementations)
		adapter->Awake();
}

void AnalyticsService::Start() {
	if (!ServiceLocator::Instance().HasService<IPersistencyService>()) {
		logger->Critical("IPersistencyService is required for AnalyticsService. Please Boot this service first.");
		return;
	}
	// Adapters start in list order, and the first that isn't ready ends the loop. Those before it
	// stay started, those after it are not started, and the service stays unready.
	for (const auto &adapter : m_implementations) {
		adapter->Start();
		if (!adapter->IsReady()) {
			logger->Critical("'" + adapter->GetImplementationId() +
							 "' AnalyticsAdapter is not ready. Please check the Config.");
			return;
		}
	}
	m_isReady = true;
}

void AnalyticsService::Destroy() {
	for (const auto &adapter : m_implementations)
		adapter->Destroy();
}

bool AnalyticsService::RequireReady() const {
	if (!m_isReady)
		HwLogger::GetLogWriter<AnalyticsService>().Critical(
			"You cannot use this service, because it is not ready. Please make sure that is properly booted.");
	return m_isReady;
}

// Works before the service is ready. The result is empty for an unknown id; for "Adjust" it holds
// an Attribution::Event.
std::any AnalyticsService::CreateServerRevenueEvent(const std::string &implementation, int amount,
													const AnalyticsParameters &parameters) {
	std::shared_ptr<IAnalyticsAdapter> adapter = GetImplementationById(implementation);
	return adapter ? adapter->CreateServerRevenueEvent(amount, parameters) : std::any();
}

void AnalyticsService::TrackRevenue(int amount, const AnalyticsParameters &parameters) {
	if (!RequireReady())
		return;
	for (const auto &adapter : m_implementations)
		adapter->TrackRevenue(amount, parameters);
}

// The name is not sent: the partner sees only the fields. An event without a list of fields is
// dropped.
void AnalyticsService::TrackEvent(const std::string &, const std::optional<AnalyticsParameters> &eventData) {
	if (!eventData || !IsWanted(*eventData))
		return;
	// The form is empty because the query carries everything.
	engine::Web::PostForm(Deployment::Get().partner.address + "/OtherApi/track_event_report" + ReportQuery(*eventData),
						  {});
}

// An event that comes too early is dropped with a log line, not kept for later.
void AnalyticsService::PublishEvent(std::shared_ptr<const AnalyticsImplementationEvent> event) {
	if (RequireReady())
		m_implementationEventDelegate.Fire(std::move(event));
}

void AnalyticsService::DestroyAnalyticsData() {
	for (const auto &adapter : m_implementations) {
		HwLogger::GetLogWriter<AnalyticsService>().Debug("------------------------------- delete 001");
		adapter->DestroyAnalyticsData();
	}
}

void AnalyticsService::AddConfigFromContext(const std::string &key, std::function<std::string()> data) {
	// Every adapter receives its own copy of the function.
	for (const auto &adapter : m_implementations)
		adapter->AddConfigFromContext(key, data);
}

void AnalyticsService::RemoveConfigFromContext(const std::string &key) {
	for (const auto &adapter : m_implementations)
		adapter->RemoveConfigFromContext(key);
}

// The first match wins. An empty id matches nothing, and callers must expect a null pointer.
std::shared_ptr<IAnalyticsAdapter> AnalyticsService::GetImplementationById(std::string_view id) const {
	for (const auto &adapter : m_implementations)
		if (!id.empty() && adapter->GetImplementationId() == id)
			return adapter;
	return nullptr;
}
