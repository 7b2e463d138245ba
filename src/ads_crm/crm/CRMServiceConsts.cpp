/*
 * Reads the CRM's settings from the shared Context and decides whether they are complete. The
 * Config functions go through Read, which gives nothing for an absent or mistyped value, and most
 * add a fallback of their own. Validate uses the same readers, so it judges the settings just as
 * the services will see them. The shared secret comes from a common context, the rest from the
 * service's own.
 */
#include "ads_crm/crm/CRMServiceConsts.h"

#include "engine/text/Json.h"
#include "engine/text/Strings.h"
#include "framework/HwServices.h"
#include "social/IFacebook.h"

#include <nlohmann/json.hpp>

namespace Config = CRMServiceConsts::Config;

namespace {

constexpr const char *COMMON_CONTEXT = "ctx/common";
constexpr const char *KEY__SHARED_SECRET = "shared_s";

template <class T>
std::optional<T> Read(const char *key, const char *context = Config::CONTEXT_NAME) {
	std::any value = Context::GetInstance().GetData(context, key);
	// The pointer form of any_cast gives null on a mismatch instead of throwing. The stored type
	// must be exactly T: an int isn't found as a bool.
	const T *typed = std::any_cast<T>(&value);
	return typed ? std::optional(*typed) : std::nullopt;
}

} // namespace

std::string Config::SHARED_SECRET() {
	return Read<std::string>(KEY__SHARED_SECRET, COMMON_CONTEXT).value_or("");
}

std::optional<Config::CodeHandlers> Config::REDEEM_CODE_IMPL() {
	// Stays optional so that Validate can tell absent handlers from an empty map, which passes.
	return Read<CodeHandlers>(KEY__REDEEM_CODE_IMPL);
}

Config::GiftHandler Config::REDEEM_GIFT_IMPL() {
	return Read<GiftHandler>(KEY__REDEEM_GIFT_IMPL).value_or(nullptr);
}

CRMValues Config::PAYLOAD() {
	CRMValues payload;
	for (const auto &[key, provider] : Read<PayloadProviders>(KEY__PAYLOAD).value_or(PayloadProviders())) {
		std::optional<std::string> value = provider();
		// A provider with nothing to tell still leaves its key, with an empty text.
		payload[key] = {value ? engine::PrintJson(*value) : ""};
	}
	return payload;
}

bool Config::FORCE_DISABLE() {
	return Read<bool>(KEY__FORCE_DISABLE).value_or(false);
}

void CRMServiceContextDef::Init() {
	// Only the version is put in here. The secret and the code handlers must come from elsewhere
	// before Validate can pass.
	ContextBuilder()
		.BeginContext(Config::CONTEXT_NAME)
		.PutData(Config::KEY__SDK_VERSION, CRMServiceConsts::SDK_VERSION);
}

bool CRMServiceContextDef::Validate(std::string &notValidatedReason) {
	const std::string name = Config::CONTEXT_NAME;
	if (!Context::GetInstance().HasContext(name)) {
		notValidatedReason = "Context " + name + "is missing.";
		return false;
	}
	// All gaps are gathered into one message, such as
	// "[Missing:shared_s],[Missing:redeemcodeimpl],". The gift handler and the payload aren't
	// required: without that handler, RedeemGift ends in onError.
	const std::pair<const char *, bool> needs[] = {
		{Config::KEY__SDK_VERSION, !Read<std::string>(Config::KEY__SDK_VERSION).value_or("").empty()},
		{KEY__SHARED_SECRET, !Config::SHARED_SECRET().empty()},
		{Config::KEY__REDEEM_CODE_IMPL, Config::REDEEM_CODE_IMPL().has_value()},
	};
	std::string missing;
	for (const auto &[key, isThere] : needs)
		if (!isThere)
			missing += std::string("[Missing:") + key + "],";
	notValidatedReason = missing.empty() ? "" : "Problem on context parameters : [" + name + "]: " + missing;
	return missing.empty();
}

std::optional<std::string> CrmHelper::GetFacebookId() {
	IFacebook *network = HwServices::GetFacebookAdapter();
	std::optional<FBUser> me = network && network->IsLoggedIn() ? network->GetMe() : std::nullopt;
	// An id of blanks counts as none. Any other is returned untrimmed.
	if (!me || engine::Trim(me->Id).empty())
		return std::nullopt;
	return me->Id;
}
