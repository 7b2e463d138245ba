#pragma once

// The requests to the maker's CRM, and its replies.

#include "ads_crm/crm/RedeemGiftData.h"
#include "foundation/text/HwJson.h"
#include "framework/web/HwREST.h"

// Values of any kind, by their names.
using CRMValues = std::map<std::string, JsonText>;

// Asks what a code that the player has typed is worth.
struct RedeemCodeRESTRequest final : HwRESTBaseRequest {
	bool Validate() const override { return HwRESTBaseRequest::Validate() && !Code.empty(); }
	void Members(JsonMembers &json) override;

	std::string Code;
};

// Asks for the gifts that wait for the player. Who that is stands in the common fields.
struct RedeemGiftRESTRequest final : HwRESTBaseRequest {};

// Asks for the segments that the player is in.
struct FetchUserSegmentsRESTRequest final : HwRESTBaseRequest {};

// Tells what the game knows of the player, and asks for the attributes that follow from it.
struct GetUserAttributesRESTRequest final : HwRESTBaseRequest {
	void Members(JsonMembers &json) override;

	CRMValues Payload;
};

// The answer to a code, which is signed as a whole.
struct RedeemCodeRESTResponse final : HwRESTBaseResponse {
	bool Validate() const override {
		return HwRESTBaseResponse::Validate() && RedeemedCode && RedeemedCode->Validate();
	}
	std::string CreateValidationString(std::string_view secret) const override;
	void Members(JsonMembers &json) override;

	std::optional<RedeemedCodeData> RedeemedCode;
};

// The gifts that wait. The signature of this reply and of the two below covers only its time and the number of entries.
struct RedeemGiftRESTResponse final : HwRESTBaseResponse {
	// A reply without a list of gifts has no such text, and so never passes.
	std::string CreateValidationString(std::string_view secret) const override;
	void Members(JsonMembers &json) override;

	std::optional<RedeemGifts> Gifts;
};

// The player's attributes.
struct GetUserAttributesRESTResponse final : HwRESTBaseResponse {
	std::string CreateValidationString(std::string_view secret) const override;
	void Members(JsonMembers &json) override;

	std::optional<CRMValues> Data;
};

// The player's segments.
struct FetchUserSegmentsRESTResponse final : HwRESTBaseResponse {
	std::string CreateValidationString(std::string_view secret) const override;
	void Members(JsonMembers &json) override;

	std::vector<std::string> UserSegments;
};
