#pragma once

#include "foundation/ids/CurrencyID.h"

#include <optional>
#include <string>
#include <vector>

enum class BundleType { STARTER_BUNDLE, ENABLE_BY_RULE };

enum class BundlePurchaseType { FREE, GEM, IAP };

enum class BundleEnableAction { STATIC_ON_MAP, FALL_FROM_SKY };

enum class BundleEnableRuleType { CAMP_STARS, MANUALLY_TRIGGERED };

// What an item of a bundle or an offer is: an amount of a currency, or objects for the board.
enum class BundleItemType { IN_GAME_ITEM, COIN, STONE, GEM, MONSTER };
ENUM_NAMES(BundleItemType, IN_GAME_ITEM, COIN, STONE, GEM, MONSTER)

// The currency of an amount, and none for anything else.
inline std::optional<CurrencyID> CurrencyOf(BundleItemType type) {
	switch (type) {
	case BundleItemType::COIN:
		return CurrencyID::Emblems;
	case BundleItemType::STONE:
		return CurrencyID::Stone;
	case BundleItemType::GEM:
		return CurrencyID::Premium;
	default:
		return std::nullopt;
	}
}

// The key-value store holds it as a number, under the bundle's id.
enum class BundleStatus { DEACTIVE, ACTIVE, PURCHASED, EXPIRED };

// One thing in a bundle: an object, a creature, or an amount of a currency.
struct BundleItem {
	// The name of its kind. A currency may have any name.
	std::string BundleItemID;
	BundleItemType Type = BundleItemType::IN_GAME_ITEM;
	// An object or a creature has no amount.
	int Amount = 0;
};

// How a bundle is sold.
struct BundleConfig {
	BundlePurchaseType PurchaseType = BundlePurchaseType::FREE;
	int GemCost = 0;
	std::string PremiumPackID;
	// The chest that stands for it on the board.
	std::string InGameItemID;
	double ExpireSeconds = -1;
	std::string ExpiredBundleId;
};

// When a bundle is offered.
struct BundleEnableConfig {
	BundleEnableAction EnableAction = BundleEnableAction::STATIC_ON_MAP;
	BundleEnableRuleType EnableRuleType = BundleEnableRuleType::MANUALLY_TRIGGERED;
	std::string StatKey;
	int StatValue = 0;
};

// Things that are sold or given away together.
struct BundleData {
	void AddBundleItem(BundleItem item) { BundleItems.push_back(std::move(item)); }

	// In lower case.
	std::string ID;
	std::string NameLocKey;
	std::string DescriptionLocKey;
	BundleType Type = BundleType::STARTER_BUNDLE;
	BundleConfig Config;
	BundleEnableConfig EnableConfig;
	std::vector<BundleItem> BundleItems;
};
