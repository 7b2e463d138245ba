/*
 * Carries the three calls of the A/B tests to their backend and turns each reply into a typed
 * response or an error. Register, NotifyStatus and GetTestStatus differ in address, body and
 * response type, and share Send, which logs the call, starts it and later picks the handler.
 * FindFailure judges the reply before it is read as the expected type. The Members functions name
 * the JSON fields of requests and replies.
 */
#include "analytics/abtests/ABTestAPIAdapter.h"

#include "engine/bytes/SecureRandom.h"
#include "engine/text/Format.h"
#include "framework/HwApp.h"
#include "framework/HwUtils.h"
#include "framework/web/HttpAdapter.h"
#include "framework/web/HwREST.h"
#include "platform/Deployment.h"

using namespace ABTestServiceConsts;

namespace {

constexpr const char *SERVICE_NAME = "ABTest";
// Marks errors made by the client itself; the backend's own errors keep the code they came with.
constexpr int TRANSPORT_ERROR = 10000;

ErrorResponse Failure(std::string message) {
	ErrorResponse error;
	error.ResponseStatus = API::PAYLOAD_KEY__RESPONSE_STATUS__ERROR;
	error.ErrorCode = TRANSPORT_ERROR;
	error.ErrorMessage = std::move(message);
	return error;
}

// Only an object is a record; null is none.
template <class T>
std::optional<T> ReadObject(const std::string &json) {
	// Two optionals are nested: the outer is empty if the text can't be read, the inner if it is
	// null. Both become a plain nullopt, so callers have one case to test.
	return HwJson::Deserialize<std::optional<T>>(json).value_or(std::nullopt);
}

// None for a good reply, which is a JSON object.
std::optional<ErrorResponse> FindFailure(const HttpResult &result) {
	// ABTestInstanceData serves here only to test that the text is an object, whichever call was
	// made. Send reads it again as the real type.
	if (result.Error == HttpError::None)
		return !result.ResponseAsText.empty() && ReadObject<ABTestInstanceData>(result.ResponseAsText)
				   ? std::nullopt
				   : std::optional(Failure("INVALID_JSON"));
	if (result.ErrorPayload.empty())
		return Failure("UNKNOWN");
	// The backend's own error is preferred. If the payload isn't an object, the reply's text
	// becomes the message under the client's code.
	if (auto sent = ReadObject<ErrorResponse>(result.ErrorPayload))
		return sent;
	return Failure(result.ResponseAsText);
}

std::string Url(const std::string &path) {
	// Staging and production put the deployment's address in front; for other environments the
	// path stands alone.
	HwEnvironment environment = HwApp::Environment();
	bool isLive = environment == HwEnvironment::STAGING || environment == HwEnvironment::PRODUCTION;
	return (isLive ? Deployment::Get().abtests.address : "") + path;
}

std::string Url(const char *path, const std::string &testKey) {
	// The key is escaped before it enters the path, so a key such as "a/b" stays one segment.
	return Url(engine::Format(path, engine::Web::Escape(testKey)));
}

// One of the three calls: logs it, and sorts what comes back. Without a body it asks, with one it posts.
template <class Response>
void Send(IHttpAdapter &adapter, const LogWriter &logger, const char *operation, const std::string &url,
		  const std::string &request, bool hasBody, engine::Callback<const Response &, const std::string &> success,
		  engine::Callback<const ErrorResponse &, const std::string &> error) {
	logger.Info(HwRESTUtils::CreateCallLogString(SERVICE_NAME, hasBody ? "POST" : "GET", operation, url, request,
												 ABTestServiceConsts::SDK_VERSION));
	// Copies what it uses, since the reply comes after Send has returned and its reference
	// parameters may be gone. The adapter isn't among the copies.
	HttpResponseHandler handler = [=](const HttpResult &result) {
		const std::string &text = result.ResponseAsText;
		logger.Info(HwRESTUtils::CreateResponseLogString(SERVICE_NAME, operation, url, text, result.Error,
														 result.ErrorPayload));
		std::optional<ErrorResponse> failure = FindFailure(result);
		std::optional<Response> response = failure ? std::nullopt : ReadObject<Response>(text);
		// One handler runs, never both. A good reply that doesn't fit Response also ends as
		// INVALID_JSON. The error handler gets the raw error payload as its second argument, not
		// the reply's text.
		if (response)
			success(*response, text);
		else
			error(failure ? *failure : Failure("INVALID_JSON"), result.ErrorPayload);
	};
	// For a GET the request text appears in the log but is not sent.
	if (hasBody)
		adapter.Post(url, request, handler);
	else
		adapter.Get(url, handler);
}

} // namespace

BaseRequest::BaseRequest() : RequestKey(engine::NewGuid()), RequestTimestamp(TimeUtils::GetEpochTimestamp()) {}

void BaseRequest::Members(JsonMembers &json) {
	json("appId", AppID);
	json("appVersion", AppVersion);
	json("platform", Platform);
	json("userId", UserID);
}

// Members isn't virtual, so a request must be serialized as its own type; through a BaseRequest
// reference the fields added here would be left out. The base is called first to keep its fields
// in front.
void RegisterRequest::Members(JsonMembers &json) {
	BaseRequest::Members(json);
	json("type", UserType);
}

void NotifyStatusRequest::Members(JsonMembers &json) {
	BaseRequest::Members(json);
	json("testInstanceStatus", TestInstanceStatus);
	json("reason", Reason);
}

BaseResponse::BaseResponse() : ResponseKey(engine::NewGuid()), ResponseTimestamp(TimeUtils::GetEpochTimestamp()) {}

void BaseResponse::Members(JsonMembers &json) {
	AnyAsText(json, "status", ResponseStatus);
}

void NotifyStatusResponse::Members(JsonMembers &json) {
	BaseResponse::Members(json);
	AnyAsText(json, "testKey", TestKey);
	AnyAsText(json, "testInstanceStatus", TestInstanceStatus);
}

void GetTestStatusResponse::Members(JsonMembers &json) {
	BaseResponse::Members(json);
	AnyAsText(json, "testStatus", TestStatus);
}

void ErrorResponse::Members(JsonMembers &json) {
	BaseResponse::Members(json);
	json("errorCode", ErrorCode);
	AnyAsText(json, "errorMessage", ErrorMessage);
}

HollowmirABTestAPIAdapter::HollowmirABTestAPIAdapter(float timeoutValue)
	: m_httpAdapter(std::make_shared<HttpAdapterCorvaImpl>(std::make_shared<CoroutineContollerImpl>(), timeoutValue)),
	  m_logger(HwLogger::GetLogWriter<HollowmirABTestAPIAdapter>()) {}

void HollowmirABTestAPIAdapter::Register(const RegisterRequest &request, InternalRegisterSuccessHandler success,
										 InternalRegisterErrorHandler error) {
	Send<ABTestInstanceData>(
		*m_httpAdapter, m_logger, "register", Url(API::REGISTER_ENDPOINT), HwJson::Serialize(request), true,
		[success](const ABTestInstanceData &test, const std::string &text) {
			// The reply is the test record itself and has no status field, so success is filled in
			// here. An error reply doesn't reach this handler.
			RegisterResponse response;
			response.ResponseStatus = API::PAYLOAD_KEY__RESPONSE_STATUS__SUCCESS;
			response.TestData = test;
			success(response, text);
		},
		error);
}

void HollowmirABTestAPIAdapter::NotifyStatus(const NotifyStatusRequest &request,
											 InternalNotifyStatusSuccessHandler success,
											 InternalNotifyStatusErrorHandler error) {
	Send<NotifyStatusResponse>(*m_httpAdapter, m_logger, "notify-status",
							   Url(API::NOTIFY_STATUS_ENDPOINT, request.TestKey), HwJson::Serialize(request), true,
							   success, error);
}

void HollowmirABTestAPIAdapter::GetTestStatus(const GetTestStatusRequest &request,
											  InternalGetTestStatusSuccessHandler success,
											  InternalGetTestStatusErrorHandler error) {
	// The false makes this a GET, so the test key in the address is all of the request that the
	// backend receives.
	Send<GetTestStatusResponse>(*m_httpAdapter, m_logger, "get-test-status",
								Url(API::GET_TEST_ENDPOINT, request.TestKey), HwJson::Serialize(request), false,
								success, error);
}
