#pragma once

#include "compliance/data_policy/GDPRRecords.h"

namespace GDPRClientServiceConsts {
// The callbacks for a reply and for a failure. Both take the record, and the text that it was read from.
template <class TResponse>
using InternalPostStatusSuccessHandler = engine::Callback<const TResponse &, const std::string &>;
using InternalPostStatusErrorHandler = HwRESTConsts::InternalAPIErrorHandler;
} // namespace GDPRClientServiceConsts

// The fields of a status request, one by one.
struct RequestParameter {
	std::string userId, appId, appVersion, platform;
	int64_t requestTimestamp = 0;
	std::string sdkVersion, hash, language;
};

// The data-policy service. Each request calls exactly one of its handlers, in a later frame.
class IGDPRClientAPIAdapter {
public:
	template <class TResponse>
	using Success = GDPRClientServiceConsts::InternalPostStatusSuccessHandler<TResponse>;
	using Failure = GDPRClientServiceConsts::InternalPostStatusErrorHandler;

	virtual ~IGDPRClientAPIAdapter() = default;
	virtual void AcceptToS(AcceptToSRESTRequest request, Success<AcceptToSRESTResponse> success, Failure failure) = 0;
	virtual void AcceptConsent(AcceptConsentRESTRequest request, Success<AcceptConsentRESTResponse> success,
							   Failure failure) = 0;
	virtual void DenyConsent(DenyConsentRESTRequest request, Success<DenyConsentRESTResponse> success,
							 Failure failure) = 0;
	virtual void ShowPersonalDataRequest(ShowPersonalDataRequestRESTRequest request,
										 Success<ShowPersonalDataRequestRESTResponse> success, Failure failure) = 0;
	virtual void VerifyEmailForShowPersonalData(VerifyEmailForShowPersonalDataRESTRequest request,
												Success<ShowPersonalDataRequestRESTResponse> success,
												Failure failure) = 0;
	virtual void DeletePersonalDataRequest(DeletePersonalDataRequestRESTRequest request,
										   Success<ShowPersonalDataRequestRESTResponse> success, Failure failure) = 0;
	virtual void GetTextRequest(GetTextRESTRequest request, Success<GetTextRESTResponse> success, Failure failure) = 0;
	virtual void GetLanguageContentRequest(GetLanguageContentRESTRequest request,
										   Success<GetLanguageContentRESTResponse> success, Failure failure) = 0;
	virtual void GetUserData(GetUserDataRESTRequest request, Success<GetUserDataRESTResponse> success,
							 Failure failure) = 0;
	virtual void PostStatusToServer(const std::string &url, const RequestParameter &parameters,
									const std::string &actionPath, Success<HwRESTBaseResponse> success,
									Failure failure) = 0;
};
