/*
 * Builds the headers of a signed request, with a fresh expiry at each call, so they should not be
 * kept for later ones.
 */
#include "ads_crm/offers/ParentFirmToken.h"

#include "ads_crm/offers/OlvetVYRAdapter.h"
#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "engine/text/Format.h"
#include "foundation/values/HwDate.h"

using engine::DateTime;
using engine::TimeSpan;

engine::WebFields ParentFirmToken::Headers(const std::string &playerId, const std::string &appId) {
	using namespace OlvetVYRAdapterConsts::API;
	// The parent firm expects the local clock's reading, counted as if it were UTC.
	DateTime expiry = HwDate::UtcNow().ToLocal() + TimeSpan::FromHours(24);
	// An expiry that reads 1970-01-02 00:00 gives 86400.
	int64_t seconds = (expiry - DateTime(1970, 1, 1)).Ticks() / TimeSpan::TICKS_PER_SECOND;
	std::string message = engine::Format(HEADER_DATA, playerId, appId, seconds);
	// The message follows its digest in plain form, as "<hex>|vesk|player|app|86400", before
	// Base64 wraps both.
	std::string token = engine::ToBase64(engine::ToHex(engine::HmacSha256(SECRET(), message)) + "|" + message);
	return {{"Authorization", "token " + token},
			{"app-id", appId},
			{"auth-type", "user"},
			{"content-type", "application/json"}};
}
