#pragma once

// The requests to the maker's CRM, and its replies.

#include "ads_crm/crm/RedeemGiftData.h"
#include "foundation/text/HwJson.h"
#include "framework/web/HwREST.h"

using CRMValues = std::map<std::string, JsonText>;

struct RedeemCodeRESTRequest final : HwRESTBaseRequest {
	bool Validate() const override { return HwRESTBaseRequest::Validate() && !Code.empty(); }
	void Members(JsonMembers &json) override;

	std::string Code;
};

struct RedeemGiftRESTRequest final : HwRESTBaseRequest {};

struct FetchUserSegmentsRESTRequest final : HwRESTBaseRequest {};

struct GetUserAttributesRESTRequest final : HwRESTBaseRequest {
	void Members(JsonMembers &json) override;

	CRMValues Payload;
};

struct RedeemCodeRESTResponse final : HwRESTBaseResponse {
	bool Validate() const override {
		return HwRESTBaseResponse::Validate() && RedeemedCode && RedeemedCode->Validate();
	}
	std::string CreateValidationString(std::string_view secret) const override;
	void Members(JsonMembers &json) override;

	std::optional<RedeemedCodeData> RedeemedCode;
};

// The signatures of the other three replies cover only their time and how many entries they have.
struct RedeemGiftRESTResponse final : HwRESTBaseResponse {
	// Without a list of gifts there is none, and so the reply never passes.
	std::string CreateValidationString(std::string_view secret) const override;
	void Members(JsonMembers &json) override;

	std::optional<RedeemGifts> Gifts;
};

struct GetUserAttributesRESTResponse final : HwRESTBaseResponse {
	std::string CreateValidationString(std::string_view secret) const override;
	void Members(JsonMembers &json) override;

	std::optional<CRMValues> Data;
};

struct FetchUserSegmentsRESTResponse final : HwRESTBaseResponse {
	std::string CreateValidationString(std::string_view secret) const override;
	void Members(JsonMembers &json) override;

	std::vector<std::string> UserSegments;
};
