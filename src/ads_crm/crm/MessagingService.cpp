/*
 * Passes the device's push token to the messaging adapters, of which the parent firm's is the
 * default. The service forwards each call to its list. The firm's adapter first checks that a
 * token can be had, then asks for the player id, and at last puts both into one HTTP request.
 * Replies and failures end in the log, and nothing is handed back to the caller.
 */
#include "ads_crm/crm/MessagingService.h"

#include "ads_crm/offers/ParentFirmToken.h"
#include "compliance/identity/IRUVService.h"
#include "engine/text/Format.h"
#include "engine/text/Json.h"
#include "foundation/text/LanguageManager.h"
#include "framework/HwServices.h"
#include "framework/IPushNotification.h"
#include "framework/store/IPersistencyService.h"
#include "framework/user/IUserService.h"
#include "framework/web/HwREST.h"
#include "platform/Deployment.h"

#include <nlohmann/json.hpp>

namespace {

constexpr float TIMEOUT_SECONDS = 15;
constexpr const char *CLIENT_ID = "3";
constexpr const char *PUSH_PLATFORM = "GCM";
// This is the game's number at the push platform.
constexpr const char *PUSH_PROJECT = "978518079164";
constexpr const char *KEY__DEVICE_TOKEN = "olvet_device_token";

// The player id may be known before the texts are read.
std::string LanguageCode() {
	const std::string &current = LanguageManager::CurrentLangaugeCode();
	return current.empty() ? LanguageManager::StartLanguageCode() : current;
}

} // namespace

const LogWriter &AbstractMessagingAdapter::logger() {
	// The log is made at first use, because typeid(*this) names the derived class only once that
	// class's constructor has begun. In the base constructor it would name the base.
	if (!_logger)
		_logger = HwLogger::GetLogWriter(typeid(*this));
	return *_logger;
}

OlvetMessagingAdapter::OlvetMessagingAdapter()
	: httpAdapter(std::make_shared<HttpAdapterCorvaImpl>(std::make_shared<CoroutineContollerImpl>(), TIMEOUT_SECONDS)) {
	// The listener holds a copy of the log writer and not the adapter, so it needs nothing of the
	// adapter when it is called. It only notes that a token came, and sends no contact.
	ListenableExtensions::AddListener(*HwServices::GetDB(), KEY__DEVICE_TOKEN,
									  [log = logger()](const std::string &key, const std::any &) {
										  log.Debug("A token was received for the key " + key);
									  });
}

void OlvetMessagingAdapter::SavePushNotificationContact() {
	IPushNotification *push = HwServices::GetPushNotification();
	if (!push->HasPermission())
		return logger().Debug("Has no permission for notifications, can't save push notification contact");
	if (!push->IsAvailable())
		return logger().Debug("Service is not available, can't save push notification contact");
	if (push->GetToken().empty())
		return logger().Debug("Token is null, can't save push notification contact");
	// The id may come after this method has returned. Both callbacks hold this, so the adapter
	// must live until then. The token isn't passed along: Send reads it again, and so sends the
	// one that is current by then.
	HwServices::GetRUVService()->GetRUV(
		[this](const std::string &playerId) { Send(playerId); },
		[this] { logger().Debug("Could not get RUV. Push notification contact could not be set."); });
}

void OlvetMessagingAdapter::Send(const std::string &playerId) {
	engine::Json body = {{"client_id", CLIENT_ID},     {"device_id", HwServices::GetUserService()->GetDeviceID()},
						 {"locale", LanguageCode()},   {"platform", PUSH_PLATFORM},
						 {"product_id", PUSH_PROJECT}, {"token", HwServices::GetPushNotification()->GetToken()}};
	logger().Debug("Saving the push notification contact of " + playerId);
	const auto &firm = Deployment::Get().parent_firm;
	// The player id is escaped because it becomes a part of the path, where a character with a
	// meaning of its own would change the address.
	std::string url = firm.api + engine::Format("/messaging/v1/app/{0}/channel/pn/id/{1}", firm.app_id,
												engine::Web::Escape(playerId));
	// The handler owns copies of the address and the log, since the locals of Send are gone when
	// the reply comes. It logs success and failure alike.
	auto onReply = [url, log = logger()](const HttpResult &result) {
		log.Info(HwRESTUtils::CreateResponseLogString("OlvetMessagingAdapter", "save-push-notification-contact", url,
													  result.ResponseAsText, result.Error, result.ErrorPayload));
		log.Debug(result.ResponseAsText);
	};
	httpAdapter->Put(url, engine::PrintJson(body), onReply, false, ParentFirmToken::Headers(playerId, firm.app_id));
}

// Only a missing list brings in the default adapter. An empty list is taken as it is, and leaves
// the service with nobody to call.
MessagingService::MessagingService(std::optional<Adapters> adapters)
	: implementations(adapters ? std::move(*adapters) : Adapters{std::make_shared<OlvetMessagingAdapter>()}) {}

// The call through the member pointer is still virtual, so each adapter runs its own override.
void MessagingService::CallAll(void (IMessagingAdapter::*operation)()) {
	for (const std::shared_ptr<IMessagingAdapter> &adapter : implementations)
		(*adapter.*operation)();
}
