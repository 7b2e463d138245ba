/*
 * Turns the three moderation calls into signed HTTP posts, or, in the mock, into canned answers.
 * Each public call hands its request to one template, which signs it, posts it and returns a
 * Pending made of two closures: one tells whether the reply is there, the other parses it. Parsing
 * therefore happens when the result is asked for, and that is also where a failed reply throws.
 */
#include "compliance/moderation/PictoloomAdapter.h"

#include "compliance/LiveAddress.h"
#include "compliance/moderation/PictoloomServiceConsts.h"
#include "engine/core/Clock.h"
#include "framework/HwException.h"
#include "platform/Deployment.h"

using namespace PictoloomServiceConsts;

namespace {

// moreMembers is pasted in just before the closing brace, so it must be empty or start with a
// comma, as in GetUserStateAsync below.
template <class T>
IPictoloomAdapter::Reply<T> FixedReply(std::string_view moreMembers = {}) {
	std::string body = R"({"responseTimestamp": 1546300800000, "header": "<calculated-hash-value>", "status": "ok")" +
					   std::string(moreMembers) + "}";
	// The due time is fixed when the call is made, not at the first poll. The body is copied into
	// the closure because the local string is gone by then.
	return {[due = engine::Clock::RealNow() + 0.1] { return engine::Clock::RealNow() >= due; },
			[body] { return HwJson::Deserialize<T>(body); }};
}

} // namespace

PictoloomAdapter::PictoloomAdapter()
	: logger(HwLogger::GetLogWriter<PictoloomAdapter>()),
	  httpAdapter(std::make_unique<HttpAdapterAsyncImpl>(float(Config::HttpTimeOut()), true)) {}

std::optional<std::string> PictoloomAdapter::createHeaderHash(const std::vector<std::string> &fields) {
	return HwRESTUtils::createHeaderHash(Config::SecretKey(), fields);
}

bool PictoloomAdapter::validateAPIResponse(const HwRESTBaseResponse *reply) {
	// A null reply counts as invalid.
	return reply && HwRESTAdapterHelper::validateAPIResponse(*reply, Config::SecretKey());
}

std::string PictoloomAdapter::getAPIEndpoint() {
	return LiveAddress(Deployment::Get().moderation.address);
}

template <class T>
IPictoloomAdapter::Reply<T> PictoloomAdapter::Post(const char *path, HwRESTBaseRequest &request) {
	// The signature covers these six values in this order, so they must be final before Post is
	// called. A field changed afterwards would no longer match its Header.
	request.Header = createHeaderHash({request.AppID, request.AppVersion, request.Platform,
									   std::to_string(request.RequestTimestamp), request.SDKVersion, request.UserID});
	std::string url = getAPIEndpoint() + path;
	logger.Info("Calling " + url);
	std::shared_ptr<HttpReply> reply = httpAdapter->Post(url, HwJson::Serialize(request));
	// Both closures share ownership of the reply, which keeps it alive for as long as the caller
	// holds the Pending.
	return {[reply] { return reply->Done(); },
			[reply] {
				try {
					return RecordOfReply<T>(*reply);
				} catch (const std::exception &failure) {
					throw HwExceptionHelper::CreateException(HwCoreErrors::GENERIC_EXCEPTION,
															 std::string_view(failure.what()));
				}
			}};
}

IPictoloomAdapter::Reply<ReportUserResponse> PictoloomAdapter::SubmitReportAsync(ReportUserRequest request) {
	return Post<ReportUserResponse>(API::REPORT_ENDPOINT, request);
}

IPictoloomAdapter::Reply<UserStateResponse> PictoloomAdapter::GetUserStateAsync(UserStateRequest request) {
	return Post<UserStateResponse>(API::GET_STATE_ENDPOINT, request);
}

IPictoloomAdapter::Reply<UserInformedResponse> PictoloomAdapter::SetUserInformedAsync(UserInformedRequest request) {
	return Post<UserInformedResponse>(API::USER_INFORMED_ENDPOINT, request);
}

IPictoloomAdapter::Reply<ReportUserResponse> MockPictoloomAdapter::SubmitReportAsync(ReportUserRequest) {
	return FixedReply<ReportUserResponse>();
}

IPictoloomAdapter::Reply<UserStateResponse> MockPictoloomAdapter::GetUserStateAsync(UserStateRequest) {
	return FixedReply<UserStateResponse>(R"(, "state": "BANNED", "incidentTag": "usfgdjfl")");
}

IPictoloomAdapter::Reply<UserInformedResponse> MockPictoloomAdapter::SetUserInformedAsync(UserInformedRequest) {
	return FixedReply<UserInformedResponse>();
}
