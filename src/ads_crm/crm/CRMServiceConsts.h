#pragma once

#include "ads_crm/crm/CRMRecords.h"
#include "framework/Context.h"

#include <functional>

// Applies the codes of one product.
class ICRMServiceRedeemCodeImpl {
public:
	virtual ~ICRMServiceRedeemCodeImpl() = default;
	virtual std::string GetProductType() const = 0;
	// True when the code was applied.
	virtual bool CompleteRedeem(const RedeemedCodeData &redeemedCode) = 0;
};

// Applies the gifts of one reply.
class ICRMServiceRedeemGiftImpl {
public:
	virtual ~ICRMServiceRedeemGiftImpl() = default;
	// True when the list was accepted.
	virtual bool CompleteRedeem(const RedeemGifts &gifts) = 0;
};

// The CRM's clients know nothing of the game. It hands them what they need of it through their context.
namespace CRMServiceConsts {

inline constexpr const char *SDK_VERSION = "1.1.1";
inline constexpr const char *SERVICE_MODULE_NAME = "CRM-API";

// The callbacks for a call that has succeeded. Each takes the checked reply, and the text that it was read from.
using InternalRedeemCodeAPISuccessHandler = engine::Callback<const RedeemCodeRESTResponse &, const std::string &>;
using InternalRedeemGiftAPISuccessHandler = engine::Callback<const RedeemGiftRESTResponse &, const std::string &>;
using FetchUserSegmentsAPISuccessHandler = engine::Callback<const FetchUserSegmentsRESTResponse &, const std::string &>;
using GetUserAttributesSuccessHandler = engine::Callback<const GetUserAttributesRESTResponse &, const std::string &>;

namespace Config {

inline constexpr const char *CONTEXT_NAME = "ctx/crmservice";
inline constexpr const char *KEY__SDK_VERSION = "SDKVersion";
inline constexpr const char *KEY__REDEEM_CODE_IMPL = "redeemcodeimpl";
inline constexpr const char *KEY__REDEEM_GIFT_IMPL = "redeemgiftimpl";
inline constexpr const char *KEY__PAYLOAD = "payload";
inline constexpr const char *KEY__FORCE_DISABLE = "forcedisable";

// The context holds its values as these types. The code handlers stand under their products.
using CodeHandlers = std::map<std::string, std::shared_ptr<ICRMServiceRedeemCodeImpl>>;
using GiftHandler = std::shared_ptr<ICRMServiceRedeemGiftImpl>;
using PayloadProviders = std::vector<std::pair<std::string, std::function<std::optional<std::string>()>>>;

// These read the settings. One that holds a value of another type counts as absent.
std::string SHARED_SECRET();
std::optional<CodeHandlers> REDEEM_CODE_IMPL();
GiftHandler REDEEM_GIFT_IMPL();
// What the game knows of the player, as the payload's providers tell it at this moment.
CRMValues PAYLOAD();
bool FORCE_DISABLE();

} // namespace Config

} // namespace CRMServiceConsts

// Refuses the service unless it has its version, the shared secret and handlers for codes.
class CRMServiceContextDef final : public ISubContextDef {
public:
	void Init() override;
	bool Validate(std::string &notValidatedReason) override;
};

namespace CrmHelper {
// None unless the player is logged in at the social network.
std::optional<std::string> GetFacebookId();
} // namespace CrmHelper
