/*
 * Connects the analytics service to the Zv client. SetService comes first, because reading the
 * configuration asks the service for its environment; Start then fills the shared configuration,
 * checks it and starts the client. After that, events and revenue go straight through to Zv.
 * Attribution takes another path: it arrives through the service's event delegate and is sent
 * once, with a flag in the database to remember it.
 */
#include "analytics/VeskAnalyticsAdapter.h"

#include "analytics/client/Zv.h"
#include "framework/HwServices.h"
#include "framework/ServiceLocator.h"
#include "framework/store/IPersistencyService.h"
#include "framework/user/IUserService.h"

namespace {

constexpr const char *ATTRIBUTION_SENT = "AttributionSent";

} // namespace

void VeskAnalyticsAdapter::SetService(IAnalyticsService *service) {
	// The old listener goes first, while m_service still names the service that issued the handle.
	// The new one captures this, so SetService(nullptr), which Destroy calls, has to run before
	// the adapter is gone.
	if (m_service)
		m_service->implementationEventDelegate().Remove(m_listener);
	if (service)
		m_listener = service->implementationEventDelegate().Add(
			[this](std::shared_ptr<const AnalyticsImplementationEvent> event) {
				OnImplementationEventReceived(*event);
			});
	m_service = service;
}

bool VeskAnalyticsAdapter::ReadConfiguration() {
	ZvConfig &config = *m_config;
	config.SetApplicationVersion(AppSettings::version());
	// The user service is optional. Without it both IDs keep what they had until the context is
	// read.
	if (ServiceLocator::Instance().HasService<IUserService>())
		config.SetIDFA(HwServices::GetUserService()->GetIDFA()).SetUserId(HwServices::GetUserService()->GetUserID());
	// The chain stops at the first failure, leaving later fields unread. Only ApplicationId is
	// marked as required.
	if (!RequireContext() || !SetConfigFromContext(config.ApplicationId, "ApplicationId", ConfigOptions::Required) ||
		!SetConfigFromContext(config.ApplicationVersion, "ApplicationVersion") ||
		!SetConfigFromContext(config.IDFA, "IDFA") || !SetConfigFromContext(config.UserUniqueId, "UserUniqueId") ||
		!SetConfigFromContext(config.PayloadAdditions, "PayloadExtras") ||
		!SetConfigFromContext(config.bufferType, "BufferType"))
		return false;
	HwEnvironment environment = m_service->Environment();
	// Only DEVELOPMENT and TEST run in debug mode; STAGING counts as PROD.
	bool isDebug = environment == HwEnvironment::DEVELOPMENT || environment == HwEnvironment::TEST;
	config.SetMode(isDebug ? Zv::Mode::DEBUG : Zv::Mode::PROD);
	return true;
}

void VeskAnalyticsAdapter::Start() {
	m_isReady = ReadConfiguration() && Zv::IsValidConfig(*m_config);
	if (m_isReady)
		Zv::Init(m_config);
}

std::any VeskAnalyticsAdapter::CreateServerRevenueEvent(int amount, const AnalyticsParameters &parameters) {
	std::optional<Zv::Event> record = Zv::CreateServerRevenueEvent(amount, parameters);
	// Holds the Zv::Event itself, not the optional, so callers cast to Zv::Event and find an empty
	// any when there was none.
	return record ? std::any(std::move(*record)) : std::any();
}

void VeskAnalyticsAdapter::TrackRevenue(int amount, const AnalyticsParameters &parameters) {
	Zv::TrackRevenue(amount, parameters);
}

void VeskAnalyticsAdapter::TrackEvent(const std::string &eventName, const AnalyticsParameters &eventData) {
	Zv::TrackEvent(eventName, eventData);
}

void VeskAnalyticsAdapter::AddConfigFromContext(const std::string &key, std::function<std::string()> data) {
	SetByKey(m_config->PayloadAdditions, key, std::move(data));
}

void VeskAnalyticsAdapter::RemoveConfigFromContext(const std::string &key) {
	RemoveByKey(m_config->PayloadAdditions, key);
}

void VeskAnalyticsAdapter::OnImplementationEventReceived(const AnalyticsImplementationEvent &event) {
	// The type is tested before the cast below, which throws std::bad_cast for an event of another
	// class.
	if (event.type != AdjustAttributionEvent::TYPE)
		return;
	if (HwServices::GetDB()->GetBool(ATTRIBUTION_SENT)) {
		Logger().Debug("Adjust attribution sent previously. Skipping resending.");
		return;
	}
	Zv::TrackAttribution(dynamic_cast<const AdjustAttributionEvent &>(event).adId, "", "");
	// Set after the sending, so an exception there leaves the flag unset and a later event tries
	// again.
	HwServices::GetDB()->SetBool(ATTRIBUTION_SENT, true);
}

void VeskAnalyticsAdapter::DestroyAnalyticsData() {
	Logger().Debug("------------------------------- delete 002");
	Zv::DestroyAnalyticsData();
}
