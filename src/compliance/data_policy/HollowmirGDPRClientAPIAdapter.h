#pragma once

#include "compliance/data_policy/IGDPRClientAPIAdapter.h"

// Speaks to the makers' data-policy service. Every request is one signed POST, and its answer counts only with the
// right signature. Nothing is tried again or logged.
class HollowmirGDPRClientAPIAdapter final : public IGDPRClientAPIAdapter {
public:
	HollowmirGDPRClientAPIAdapter();

	void AcceptToS(AcceptToSRESTRequest request, Success<AcceptToSRESTResponse> success, Failure failure) override;
	void AcceptConsent(AcceptConsentRESTRequest request, Success<AcceptConsentRESTResponse> success,
					   Failure failure) override;
	void DenyConsent(DenyConsentRESTRequest request, Success<DenyConsentRESTResponse> success,
					 Failure failure) override;
	void ShowPersonalDataRequest(ShowPersonalDataRequestRESTRequest request,
								 Success<ShowPersonalDataRequestRESTResponse> success, Failure failure) override;
	void VerifyEmailForShowPersonalData(VerifyEmailForShowPersonalDataRESTRequest request,
										Success<ShowPersonalDataRequestRESTResponse> success, Failure failure) override;
	void DeletePersonalDataRequest(DeletePersonalDataRequestRESTRequest request,
								   Success<ShowPersonalDataRequestRESTResponse> success, Failure failure) override;
	void GetTextRequest(GetTextRESTRequest request, Success<GetTextRESTResponse> success, Failure failure) override;
	void GetLanguageContentRequest(GetLanguageContentRESTRequest request,
								   Success<GetLanguageContentRESTResponse> success, Failure failure) override;
	void GetUserData(GetUserDataRESTRequest request, Success<GetUserDataRESTResponse> success,
					 Failure failure) override;
	// The service has no such request, so this calls neither handler.
	void PostStatusToServer(const std::string &, const RequestParameter &, const std::string &,
							Success<HwRESTBaseResponse>, Failure) override {}

private:
	template <class TResponse>
	void Post(const char *path, GDPRRequest &request, Success<TResponse> success, Failure failure,
			  bool isChecked = true);

	HttpAdapterCorvaImpl m_httpAdapter;
	std::string m_sharedS;
};
