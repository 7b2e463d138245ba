/*
 * Sends data-policy requests as signed JSON and passes each reply to the caller's handlers. The
 * public methods just choose a path, and the template Post does the rest for all of them: it
 * settles the platform, signs, sends and hands over the reply. One secret, read in the
 * constructor, serves both for signing requests and for checking replies.
 */
#include "compliance/data_policy/HollowmirGDPRClientAPIAdapter.h"

#include "compliance/LiveAddress.h"
#include "compliance/data_policy/GDPRClientServiceConsts.h"
#include "framework/Context.h"
#include "platform/Deployment.h"

namespace {

constexpr float TIME_OUT_SECONDS = 20;

} // namespace

HollowmirGDPRClientAPIAdapter::HollowmirGDPRClientAPIAdapter()
	: m_httpAdapter(std::make_shared<CoroutineContollerImpl>(), TIME_OUT_SECONDS) {
	// The secret has to be in the context before the adapter is built, as it isn't read again. The
	// pointer form of any_cast gives null instead of throwing when the entry holds no string, and
	// m_sharedS then stays empty.
	std::any secret = Context::GetInstance().GetData(GDPRClientServiceConsts::CONTEXT_NAME, "HashSecretCode");
	if (const std::string *text = std::any_cast<std::string>(&secret))
		m_sharedS = *text;
}

template <class TResponse>
void HollowmirGDPRClientAPIAdapter::Post(const char *path, GDPRRequest &request, Success<TResponse> success,
										 Failure failure, bool isChecked) {
	// The platform is part of the signed text, so it must be settled before signing, and the
	// signature must be in place before the request is serialized. Both steps change the request,
	// which is the public method's own copy.
	HwRESTUtils::FixRequestPlatform(request);
	// The order of these fields is part of the signature. A request without a language signs an
	// empty text in its place.
	request.Sign(HwRESTUtils::createHeaderHash(
		m_sharedS, {request.AppID, request.AppVersion, request.Language.value_or(""), request.Platform,
					std::to_string(request.RequestTimestamp), request.SDKVersion, request.UserID}));
	// Without a secret HandleReply has nothing to check the reply's signature against.
	std::optional<std::string> secret = isChecked ? std::optional(m_sharedS) : std::nullopt;
	m_httpAdapter.Post(LiveAddress(Deployment::Get().data_policy.address + "/v2") + path, HwJson::Serialize(request),
					   [secret, success, failure](const HttpResult &result) {
						   HwRESTAdapterHelper::HandleReply(result, secret, success, failure);
					   });
}

void HollowmirGDPRClientAPIAdapter::AcceptToS(AcceptToSRESTRequest request, Success<AcceptToSRESTResponse> success,
											  Failure failure) {
	Post("/accept", request, success, failure);
}

void HollowmirGDPRClientAPIAdapter::AcceptConsent(AcceptConsentRESTRequest request,
												  Success<AcceptConsentRESTResponse> success, Failure failure) {
	Post("/consent/accept", request, success, failure);
}

void HollowmirGDPRClientAPIAdapter::DenyConsent(DenyConsentRESTRequest request,
												Success<DenyConsentRESTResponse> success, Failure failure) {
	Post("/consent/deny", request, success, failure);
}

void HollowmirGDPRClientAPIAdapter::ShowPersonalDataRequest(ShowPersonalDataRequestRESTRequest request,
															Success<ShowPersonalDataRequestRESTResponse> success,
															Failure failure) {
	Post("/personal-data/show", request, success, failure);
}

void HollowmirGDPRClientAPIAdapter::VerifyEmailForShowPersonalData(VerifyEmailForShowPersonalDataRESTRequest request,
																   Success<ShowPersonalDataRequestRESTResponse> success,
																   Failure failure) {
	Post("/personal-data/verify-email", request, success, failure);
}

// Showing, verifying and deleting share one response type, and Post deduces it from the success
// handler.
void HollowmirGDPRClientAPIAdapter::DeletePersonalDataRequest(DeletePersonalDataRequestRESTRequest request,
															  Success<ShowPersonalDataRequestRESTResponse> success,
															  Failure failure) {
	Post("/personal-data/delete", request, success, failure);
}

void HollowmirGDPRClientAPIAdapter::GetTextRequest(GetTextRESTRequest request, Success<GetTextRESTResponse> success,
												   Failure failure) {
	Post("/get-text", request, success, failure);
}

void HollowmirGDPRClientAPIAdapter::GetLanguageContentRequest(GetLanguageContentRESTRequest request,
															  Success<GetLanguageContentRESTResponse> success,
															  Failure failure) {
	// The one request here whose reply is handled without the secret. The request itself is still
	// signed.
	Post("/get-language-content", request, success, failure, false);
}

void HollowmirGDPRClientAPIAdapter::GetUserData(GetUserDataRESTRequest request,
												Success<GetUserDataRESTResponse> success, Failure failure) {
	Post("/get-user-data", request, success, failure);
}
