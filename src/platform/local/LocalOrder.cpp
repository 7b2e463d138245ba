/*
 * Signs an order's fields and trades them, once, for the order kept in the local state. Keep
 * stores title and price under the order's id, and Take looks there only after the signature has
 * matched.
 */
#include "platform/local/LocalOrder.h"

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "engine/text/Strings.h"
#include "platform/local/LocalState.h"

#include <nlohmann/json.hpp>

namespace {

constexpr const char *ORDERS = "partner/orders";
constexpr size_t PLACE_OF_ID = 2;
constexpr size_t FIELD_COUNT = 6;

} // namespace

std::string LocalOrder::Signature(const std::vector<std::string> &fields, std::string_view secret) {
	return engine::ToHex(engine::HmacSha256(secret, engine::Join(fields, "\n")));
}

void LocalOrder::Keep(LocalState &state, std::string_view id) const {
	state.Put(ORDERS, id, {{"title", title}, {"price", price}});
}

std::optional<LocalOrder> LocalOrder::Take(std::vector<std::string> signedFields, std::string_view secret) {
	// Six fields and their signature make seven. This comes first, for back() and the index below
	// need them.
	if (signedFields.size() != FIELD_COUNT + 1)
		return std::nullopt;
	std::string signature = signedFields.back();
	signedFields.pop_back();
	if (!engine::SameDigest(signature, Signature(signedFields, secret)))
		return std::nullopt;

	LocalState state;
	engine::Json order = state.Get(ORDERS, signedFields[PLACE_OF_ID]);
	if (order.is_null())
		return std::nullopt;
	// Erased and committed before the order is handed out, so the same fields find nothing a
	// second time.
	state.Erase(ORDERS, signedFields[PLACE_OF_ID]);
	state.Commit();
	return LocalOrder{order.at("title"), order.at("price")};
}
