#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class LocalState;

// An order of this machine's partner, on its way to this machine's payment plug-in. The partner keeps what is to be
// paid for, and signs the fields that the game carries from one to the other.
struct LocalOrder {
	// The fields are those of the reply, in its order: app, partner, order id, package, nonce and time.
	static std::string Signature(const std::vector<std::string> &fields, std::string_view secret);
	void Keep(LocalState &state, std::string_view id) const;
	// Gives the order of these fields with their signature behind them, and forgets it. None when the partner didn't
	// sign them, or when the order was taken before.
	static std::optional<LocalOrder> Take(std::vector<std::string> signedFields, std::string_view secret);

	std::string title;
	// In yuan.
	float price = 0;
};
