#pragma once

#include "engine/text/EnumNames.h"

#include <optional>
#include <string>

enum class ProductType { Consumable, NonConsumable, Subscription };
ENUM_NAMES(ProductType, Consumable, NonConsumable, Subscription)

// What the store says of a product that the player has bought.
struct StoreProduct {
	// The store's own text about the purchase, and its signature under that.
	struct Receipt {
		std::string payload;
		std::string signature;
	};

	std::string id;
	std::string storeSpecificId;
	ProductType type = ProductType::Consumable;
	std::string transactionID;
	std::string isoCurrencyCode;
	double localizedPrice = 0;
	// None when the store's receipt can't be read.
	std::optional<Receipt> receipt;
};
