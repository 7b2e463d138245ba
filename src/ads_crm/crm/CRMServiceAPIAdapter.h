#pragma once

#include "ads_crm/crm/CRMServiceConsts.h"

// The four calls of the maker's CRM. Each sends one request, and later calls exactly one of its two callbacks.
class ICRMServiceAPIAdapter {
public:
	using ErrorHandler = HwRESTConsts::InternalAPIErrorHandler;

	virtual ~ICRMServiceAPIAdapter() = default;
	virtual void RedeemCode(RedeemCodeRESTRequest request,
							CRMServiceConsts::InternalRedeemCodeAPISuccessHandler onSuccess, ErrorHandler onError) = 0;
	virtual void RedeemGift(RedeemGiftRESTRequest request,
							CRMServiceConsts::InternalRedeemGiftAPISuccessHandler onSuccess, ErrorHandler onError) = 0;
	virtual void FetchUserSegments(FetchUserSegmentsRESTRequest request,
								   CRMServiceConsts::FetchUserSegmentsAPISuccessHandler onSuccess,
								   ErrorHandler onError) = 0;
	virtual void GetUserAttributes(GetUserAttributesRESTRequest request,
								   CRMServiceConsts::GetUserAttributesSuccessHandler onSuccess,
								   ErrorHandler onError) = 0;
};

// Speaks to the CRM over HTTP. Its requests aren't signed, but a reply counts only with the signature of the shared
// secret. Nothing is tried again.
class HollowmirCRMServiceAPIAdapter final : public ICRMServiceAPIAdapter {
public:
	// Under this key the key-value store counts the answers with gifts. A request for gifts tells their number, unless
	// another one waits for its answer. So the CRM sees when an answer got lost.
	static constexpr const char *GIFT_ANSWERS = "crm_gift_answers";

	HollowmirCRMServiceAPIAdapter();

	void RedeemCode(RedeemCodeRESTRequest request, CRMServiceConsts::InternalRedeemCodeAPISuccessHandler onSuccess,
					ErrorHandler onError) override;
	void RedeemGift(RedeemGiftRESTRequest request, CRMServiceConsts::InternalRedeemGiftAPISuccessHandler onSuccess,
					ErrorHandler onError) override;
	void FetchUserSegments(FetchUserSegmentsRESTRequest request,
						   CRMServiceConsts::FetchUserSegmentsAPISuccessHandler onSuccess,
						   ErrorHandler onError) override;
	void GetUserAttributes(GetUserAttributesRESTRequest request,
						   CRMServiceConsts::GetUserAttributesSuccessHandler onSuccess, ErrorHandler onError) override;

private:
	template <class Response>
	void Post(const char *path, HwRESTBaseRequest &request,
			  engine::Callback<const Response &, const std::string &> onSuccess, ErrorHandler onError,
			  engine::WebFields headers = {});

	LogWriter logger;
	std::shared_ptr<IHttpAdapter> httpAdapter;
	std::string sharedS;
	// Lives as long as any request for gifts waits for its answer.
	std::weak_ptr<void> m_awaitedAnswers;
};

// Stands in for the CRM in development: it sends nothing, and answers at once with an empty reply.
class MockCRMServiceAPIAdapter final : public ICRMServiceAPIAdapter {
public:
	void RedeemCode(RedeemCodeRESTRequest, CRMServiceConsts::InternalRedeemCodeAPISuccessHandler onSuccess,
					ErrorHandler) override {
		onSuccess({}, "");
	}
	void RedeemGift(RedeemGiftRESTRequest, CRMServiceConsts::InternalRedeemGiftAPISuccessHandler onSuccess,
					ErrorHandler) override {
		onSuccess({}, "");
	}
	void FetchUserSegments(FetchUserSegmentsRESTRequest, CRMServiceConsts::FetchUserSegmentsAPISuccessHandler onSuccess,
						   ErrorHandler) override {
		onSuccess({}, "");
	}
	void GetUserAttributes(GetUserAttributesRESTRequest, CRMServiceConsts::GetUserAttributesSuccessHandler onSuccess,
						   ErrorHandler) override {
		onSuccess({}, "");
	}
};

// What the CRM's two services both do around a call.
namespace CRMCalls {

// Whether a request may go out. An incomplete one calls `onError`, or throws an HwException when there is none.
bool Admit(bool isComplete, const engine::Callback<> &onError, const char *operation, const char *source);
void FillCommonFields(HwRESTBaseRequest &request, const std::string &userId);
// A reply's "header" is a digest of the shared secret, so no log may hold it. The text need not be whole JSON.
std::string WithoutSignature(const std::string &reply);

} // namespace CRMCalls
