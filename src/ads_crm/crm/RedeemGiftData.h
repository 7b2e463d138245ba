#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class JsonMembers;

// A part of a gift: a number of board objects of one kind.
struct CRMRedeemPayloadData {
	void SetAmount(int value) { amount = value; }
	std::string ToString() const;
	void Members(JsonMembers &json);

	std::string id;
	int amount = 0;
};

// One gift, as the CRM sends it: an amount of a currency, a daily pass, or board objects.
struct RedeemGiftData {
	bool Validate() const { return !ID.empty() && !Product.empty() && !Status.empty() && Amount > 0; }
	// The number of its board objects.
	int64_t CountThings() const;
	void Members(JsonMembers &json);

	std::string ID = {};
	int Amount = 0;
	std::string Product = {};
	// Only a gift that is "WAITING" is granted.
	std::string Status = {};
	std::vector<CRMRedeemPayloadData> payloads = {};
};

// Two gifts may be alike in every member, so a gift is known by its pointer.
using RedeemGifts = std::vector<std::shared_ptr<RedeemGiftData>>;

// What the CRM gives for a code.
struct RedeemedCodeData {
	bool Validate() const {
		return !Code.empty() && !Product.empty() && !AppID.empty() && !Platform.empty() && Amount > 0;
	}
	void Members(JsonMembers &json);

	std::string Code = {};
	int Amount = 0;
	std::string Product = {};
	std::string AppID = {};
	std::string Platform = {};
};
