/*
 * Sends the CRM's requests as JSON by HTTP POST and sorts the replies into success and failure.
 * The public calls differ in their path and reply type and share Post, which does the logging and
 * has the reply checked against the shared secret. RedeemGift also keeps a count of answers in the
 * key-value store and tracks whether a request is still waiting. The CRMCalls functions prepare
 * requests before they get here and blank signatures in text meant for logs.
 */
#include "ads_crm/crm/CRMServiceAPIAdapter.h"

#include "engine/text/Format.h"
#include "engine/web/Failures.h"
#include "framework/HwApp.h"
#include "framework/HwException.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "platform/Deployment.h"

using namespace CRMServiceConsts;
using Adapter = HollowmirCRMServiceAPIAdapter;

namespace {

constexpr float TIMEOUT_SECONDS = 15;

// Builds for development and tests have no CRM, and their requests fail.
std::string BaseAddress() {
	HwEnvironment environment = HwApp::Environment();
	bool hasCRM = environment == HwEnvironment::STAGING || environment == HwEnvironment::PRODUCTION;
	// Elsewhere the URL is just the path, such as "/v1/redeem/code".
	return hasCRM ? Deployment::Get().crm.address : "";
}

} // namespace

// The secret is read once, so it must be in the context before the adapter is made. A later change
// doesn't reach this adapter.
Adapter::HollowmirCRMServiceAPIAdapter()
	: logger(HwLogger::GetLogWriter<Adapter>()),
	  httpAdapter(std::make_shared<HttpAdapterCorvaImpl>(std::make_shared<CoroutineContollerImpl>(), TIMEOUT_SECONDS)),
	  sharedS(Config::SHARED_SECRET()) {}

template <class Response>
void Adapter::Post(const char *path, HwRESTBaseRequest &request,
				   engine::Callback<const Response &, const std::string &> onSuccess, ErrorHandler onError,
				   engine::WebFields headers) {
	HwRESTUtils::FixRequestPlatform(request);
	// The body is made after FixRequestPlatform, so that it carries the result. From here on the
	// request itself isn't needed, and the caller's object may go.
	std::string body = HwJson::Serialize(request), url = BaseAddress() + path;
	logger.Info(HwRESTUtils::CreateCallLogString(SERVICE_MODULE_NAME, "POST", path, url, body, SDK_VERSION));
	// Logger and secret are copied, so the reply doesn't need the adapter. The path is kept as a
	// bare pointer and must outlive the request, as a string literal does.
	auto onReply = [=, logger = logger, secret = sharedS](const HttpResult &result) {
		logger.Info(HwRESTUtils::CreateResponseLogString(
			SERVICE_MODULE_NAME, path, url, CRMCalls::WithoutSignature(result.ResponseAsText), result.Error,
			CRMCalls::WithoutSignature(result.ErrorPayload)));
		auto onFailure = [&](const HwRESTErrorResponse &error, const std::string &text) {
			engine::Web::LogFailure("CRM", path,
									result.Error == HttpError::None ? "The reply has the wrong form or signature."
																	: result.Reason);
			onError(error, text);
		};
		HwRESTAdapterHelper::HandleReply<Response>(result, secret, onSuccess, onFailure);
	};
	httpAdapter->Post(url, body, onReply, false, std::move(headers));
}

void Adapter::RedeemCode(RedeemCodeRESTRequest request, InternalRedeemCodeAPISuccessHandler onSuccess,
						 ErrorHandler onError) {
	Post("/v1/redeem/code", request, onSuccess, onError);
}

void Adapter::RedeemGift(RedeemGiftRESTRequest request, InternalRedeemGiftAPISuccessHandler onSuccess,
						 ErrorHandler onError) {
	IPersistencyService *store = HwServices::GetDB();
	// An answer that may still come isn't lost, so what is asked meanwhile tells no number.
	std::shared_ptr<void> awaited = m_awaitedAnswers.lock();
	engine::WebFields headers;
	// The shared int is only a token, and its value is never read. Say the count is 4: the first
	// request tells 4, and a second one sent meanwhile tells nothing but holds the same token.
	// Once the callbacks of both are gone, the weak pointer expires and the next request tells the
	// count again.
	if (!awaited) {
		m_awaitedAnswers = awaited = std::make_shared<int>();
		headers = {{"X-Gift-Answers", engine::ToText(store->GetInt(GIFT_ANSWERS))}};
	}
	// The token is captured by name because [=] takes only what the body uses. Without this it
	// would expire as soon as RedeemGift returns.
	auto onGifts = [=, awaited = awaited](const RedeemGiftRESTResponse &reply, const std::string &text) {
		// Whoever takes the gifts stores the number with them.
		if (!reply.Gifts->empty())
			store->SetInt(GIFT_ANSWERS, store->GetInt(GIFT_ANSWERS) + 1);
		// Comes after the count has gone up, so the receiver's own write finds the new number in
		// the store.
		onSuccess(reply, text);
	};
	// The lambda is wrapped because Post deduces Response from the callback's type.
	Post("/v1/redeem/gift", request, InternalRedeemGiftAPISuccessHandler(onGifts), onError, headers);
}

void Adapter::FetchUserSegments(FetchUserSegmentsRESTRequest request, FetchUserSegmentsAPISuccessHandler onSuccess,
								ErrorHandler onError) {
	Post("/v1/user-segmentation/segments", request, onSuccess, onError);
}

void Adapter::GetUserAttributes(GetUserAttributesRESTRequest request, GetUserAttributesSuccessHandler onSuccess,
								ErrorHandler onError) {
	Post("/v1/user-attributes", request, onSuccess, onError);
}

bool CRMCalls::Admit(bool isComplete, const engine::Callback<> &onError, const char *operation, const char *source) {
	if (!onError)
		throw HwExceptionHelper::CreateException(
			HwCoreErrors::GENERIC_EXCEPTION,
			engine::Format("CRMService.{0} method cannot be executed! errorCallback cannot be found! [source:{1}]",
						   operation, source));
	// Reports the error itself, so on false a caller just returns and must not call onError again.
	if (!isComplete)
		onError();
	return isComplete;
}

void CRMCalls::FillCommonFields(HwRESTBaseRequest &request, const std::string &userId) {
	request.AppID = HwApp::AppID();
	request.AppVersion = HwApp::AppVersion();
	request.UserID = userId;
	request.Platform = HwApp::PlatformStr();
	request.SDKVersion = SDK_VERSION;
}

// Copies the text but leaves out the string after each "header": {"header":"abc","n":1} becomes
// {"header":"","n":1}. A value that isn't a string stays.
std::string CRMCalls::WithoutSignature(const std::string &reply) {
	constexpr std::string_view NAME = "\"header\"";
	std::string blanked;
	size_t copied = 0;
	for (size_t at = reply.find(NAME); at != reply.npos; at = reply.find(NAME, std::max(at + 1, copied))) {
		size_t quote = reply.find_first_not_of(": \t\r\n", at + NAME.size());
		if (quote == reply.npos || reply[quote] != '"')
			continue;
		blanked.append(reply, copied, quote + 1 - copied);
		// Copying resumes at the closing quote. If the text breaks off before it, the rest is
		// dropped, and the limit keeps the last append within range.
		copied = std::min(reply.find('"', quote + 1), reply.size());
	}
	return blanked.append(reply, copied);
}
