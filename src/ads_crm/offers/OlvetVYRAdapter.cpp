/*
 * Completes an assignment request with the app, the client, the environment and the player, posts
 * it as JSON under signed headers, and turns the HTTP result into a typed record for one of two
 * callbacks. The host and the key's halves are read from the deployment at each call. Nothing of a
 * request is kept in the adapter, so several can be under way at once.
 */
#include "ads_crm/offers/OlvetVYRAdapter.h"

#include "ads_crm/offers/ParentFirmToken.h"
#include "engine/text/Format.h"
#include "engine/web/Failures.h"
#include "framework/web/HwREST.h"
#include "platform/Deployment.h"

using namespace OlvetVYRAdapterConsts;

namespace {

constexpr const char *SERVICE_NAME = "OlvetVYRAdapter";
constexpr const char *ENDPOINT = "get-assignments";

// None for an empty text, the JSON null, and whatever is no such record.
template <class T>
std::optional<T> RecordOf(const std::string &text) {
	if (text.empty())
		return std::nullopt;
	// Deserialize yields an optional within an optional: the outer is none for a wrong form, the
	// inner for the JSON null. value_or makes one none of both.
	return HwJson::Deserialize<std::optional<T>>(text).value_or(std::nullopt);
}

VYRErrorResponse OwnError(std::string message) {
	return {.ErrorCode = HwRESTConsts::CommonResponseCodes::UNKNWOWN, .ErrorMessage = std::move(message)};
}

// Each path ends in one callback. A reply of the right form is a success here even if its entries
// hold errors; OnAssignments in the offer service sorts those out.
void tryToParseResponse(const std::string &requestId, const HttpResult &result,
						const InternalVYRGetAssignmentsSuccessHandler &onSuccess,
						const InternalVYRGetAssignmentsErrorHandler &onError) {
	const std::string &payload = result.ErrorPayload;
	auto fail = [&](const std::string &reason, const VYRErrorResponse &error) {
		engine::Web::LogFailure("Assignments", requestId, reason);
		onError(requestId, error, payload);
	};
	if (result.Error != HttpError::None) {
		VYRErrorResponse own = OwnError(payload.empty() ? RequestRejectReason::UNKNOWN : result.ResponseAsText);
		// The server's own error record is preferred. The one made here stands in when the payload
		// is empty, null or no such record.
		fail(result.Reason, RecordOf<VYRErrorResponse>(payload).value_or(own));
	} else if (auto response = RecordOf<VYRGetAssignmentsResponse>(result.ResponseAsText)) {
		onSuccess(requestId, *response, result.ResponseAsText);
	} else {
		fail("The reply has the wrong form.", OwnError(RequestRejectReason::INVALID_JSON));
	}
}

} // namespace

std::string API::API_URL() {
	return Deployment::Get().parent_firm.api + "/optimize/v3/{0}";
}

const std::string &API::SHARED_SECRET() {
	return Deployment::Get().parent_firm.shared_secret;
}

const std::string &API::SEED() {
	return Deployment::Get().parent_firm.seed;
}

// The bar and the order of the halves belong to the key, so changing either changes the digest in
// ParentFirmToken.
std::string API::SECRET() {
	return SHARED_SECRET() + "|" + SEED();
}

// Only the production name passes the check and the default is production as well, so an override
// such as "staging" also ends as production.
OlvetVYRAdapter::OlvetVYRAdapter(std::string appId, std::string clientId, std::string_view environmentOverride,
								 float timeoutSeconds)
	: AppId(std::move(appId)), ClientId(std::move(clientId)),
	  httpAdapter(std::make_shared<HttpAdapterCorvaImpl>(std::make_shared<CoroutineContollerImpl>(), timeoutSeconds)),
	  logger(HwLogger::GetLogWriter<OlvetVYRAdapter>()),
	  environment(OlvetVYRUtils::IsValidEnvironmentName(environmentOverride) ? std::string(environmentOverride)
																			 : OlvetVYRUtils::GetDefaultEnvironment()) {
}

void OlvetVYRAdapter::GetAssignments(const std::string &requestId, const std::string &playerId,
									 VYRGetAssignmetsRequest request, InternalVYRGetAssignmentsSuccessHandler onSuccess,
									 InternalVYRGetAssignmentsErrorHandler onError) {
	// The request is this method's own copy. Whatever the caller had put in these five fields is
	// overwritten.
	request.AppID = AppId;
	request.ClientId = ClientId;
	request.Environment = environment;
	request.PlayerId = request.OlvetId = playerId;
	std::string url = engine::Format(API::API_URL(), API::ASSIGMENT_METHODS), body = HwJson::Serialize(request);
	logger.Info(HwRESTUtils::CreateCallLogString(SERVICE_NAME, "POST", ENDPOINT, url, body, "0"));
	// The logger is copied by name so that the lambda does not capture this. A reply can then be
	// handled even after the adapter is gone.
	auto onReply = [=, logger = logger](const HttpResult &result) {
		logger.Info(HwRESTUtils::CreateResponseLogString(SERVICE_NAME, ENDPOINT, url, result.ResponseAsText,
														 result.Error, result.ErrorPayload));
		tryToParseResponse(requestId, result, onSuccess, onError);
	};
	httpAdapter->Post(url, body, onReply, false, ParentFirmToken::Headers(playerId, AppId));
}
