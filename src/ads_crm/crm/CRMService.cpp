/*
 * Turns a wish for a code, for gifts or for attributes into one call of the adapter, and reports
 * the outcome through the caller's callbacks. Each request passes CRMCalls::Admit, gets its common
 * fields and goes out. Codes and gifts from a valid reply go to a handler from the context, whose
 * answer picks the callback, while attributes go straight to the caller. Awake has to run before
 * the first request, as it makes the adapter.
 */
#include "ads_crm/crm/CRMService.h"

#include "ads_crm/crm/CRMServiceAPIAdapter.h"

#include <nlohmann/json.hpp>

namespace Config = CRMServiceConsts::Config;

namespace {

constexpr const char *SOURCE = "CRMService";

// The handlers are looked up when the reply comes, not when the request is sent. For an unknown
// product, operator[] adds a null entry to this local copy only, and the result is false.
bool Apply(const RedeemedCodeData &code) {
	Config::CodeHandlers handlers = Config::REDEEM_CODE_IMPL().value_or(Config::CodeHandlers());
	std::shared_ptr<ICRMServiceRedeemCodeImpl> handler = handlers[code.Product];
	return handler && handler->CompleteRedeem(code);
}

// False without a handler or a list. An empty list still goes to the handler.
bool Apply(const std::optional<RedeemGifts> &gifts) {
	Config::GiftHandler handler = Config::REDEEM_GIFT_IMPL();
	return handler && gifts && handler->CompleteRedeem(*gifts);
}

} // namespace

CRMService::CRMService() : AbstractService(std::make_shared<CRMServiceContextDef>()) {}

void CRMService::Awake() {
	// This replaces an adapter that was set earlier, so another one has to be put in after Awake.
	adapter = std::make_shared<HollowmirCRMServiceAPIAdapter>();
}

void CRMService::RedeemPromoCode(const std::string &code, engine::Callback<> onSuccess, engine::Callback<> onError) {
	// An empty code is treated like a missing onSuccess: no request goes out.
	if (!CRMCalls::Admit(onSuccess && !code.empty(), onError, "RedeemPromoCode", SOURCE))
		return;
	RedeemCodeRESTRequest request;
	CRMCalls::FillCommonFields(request, userService->GetUserID());
	request.Code = code;
	auto onReply = [=](const RedeemCodeRESTResponse &reply, const std::string &) {
		if (reply.Validate())
			(Apply(*reply.RedeemedCode) ? onSuccess : onError)();
	};
	adapter->RedeemCode(request, onReply, [=](const HwRESTErrorResponse &, const std::string &) { onError(); });
}

void CRMService::RedeemGift(engine::Callback<> onSuccess, engine::Callback<> onError) {
	if (!CRMCalls::Admit(bool(onSuccess), onError, "RedeemGift", SOURCE))
		return;
	RedeemGiftRESTRequest request;
	CRMCalls::FillCommonFields(request, userService->GetUserID());
	auto onReply = [=](const RedeemGiftRESTResponse &reply, const std::string &) {
		if (reply.Validate())
			(Apply(reply.Gifts) ? onSuccess : onError)();
	};
	adapter->RedeemGift(request, onReply, [=](const HwRESTErrorResponse &, const std::string &) { onError(); });
}

void CRMService::GetServerUserAttributes(engine::Callback<const engine::Json &> onSuccess, engine::Callback<> onError) {
	if (!CRMCalls::Admit(bool(onSuccess), onError, "GetServerUserAttributes", SOURCE))
		return;
	GetUserAttributesRESTRequest request;
	CRMCalls::FillCommonFields(request, userService->GetUserID());
	request.Payload = Config::PAYLOAD();
	// The log writer is copied, so the reply can be handled without reaching back into the
	// service.
	auto onReply = [=, log = *logger](const GetUserAttributesRESTResponse &reply, const std::string &) {
		if (!reply.Validate())
			return onError();
		// Missing data is logged but isn't an error for the caller, who gets onSuccess with
		// attributes written from an empty set of values.
		if (!reply.Data)
			log.Critical("Could not parse response data. Error details: the reply has no \"data\"");
		engine::Json attributes;
		JsonMembers::Write(attributes, reply.Data.value_or(CRMValues()));
		onSuccess(attributes);
	};
	auto onFailure = [=, log = *logger](const HwRESTErrorResponse &, const std::string &text) {
		log.Critical("Could not get the data from server. Error response: " + CRMCalls::WithoutSignature(text));
		onError();
	};
	adapter->GetUserAttributes(request, onReply, onFailure);
}
