/*
 * Ties the fields of the CRM's records, requests and replies to their JSON names, and builds the
 * texts against which replies are verified. Where a request or reply has its own Members, it calls
 * the base's first, so the common fields are included. Each CreateValidationString joins the
 * reply's time, something of its content and the secret with dashes. Order and separators are part
 * of the signed text, so changing them makes genuine replies fail.
 */
#include "ads_crm/crm/CRMRecords.h"

#include "engine/text/Format.h"

#include <algorithm>

std::string CRMRedeemPayloadData::ToString() const {
	return engine::Format("{0}: {1}, {2}: {3}", "id", id, "amount", amount);
}

void CRMRedeemPayloadData::Members(JsonMembers &json) {
	json("id", id);
	json("amount", amount);
}

int64_t RedeemGiftData::CountThings() const {
	int64_t count = 0;
	// A negative amount counts as nothing, so it can't offset a large one: 5, -3 and 10 give 15.
	// The 64-bit sum has room for many large int amounts.
	for (const CRMRedeemPayloadData &payload : payloads)
		count += std::max(payload.amount, 0);
	return count;
}

void RedeemGiftData::Members(JsonMembers &json) {
	json("id", ID);
	json("amount", Amount);
	json("product", Product);
	json("status", Status);
	json("payload", payloads);
}

void RedeemedCodeData::Members(JsonMembers &json) {
	json("value", Code);
	json("amount", Amount);
	json("product", Product);
	json("appId", AppID);
	json("platform", Platform);
}

void RedeemCodeRESTRequest::Members(JsonMembers &json) {
	HwRESTBaseRequest::Members(json);
	json("value", Code);
}

void GetUserAttributesRESTRequest::Members(JsonMembers &json) {
	HwRESTBaseRequest::Members(json);
	json("payload", Payload);
}

std::string RedeemCodeRESTResponse::CreateValidationString(std::string_view secret) const {
	// A reply without a code is described by an empty record here, and Validate refuses it.
	RedeemedCodeData code = RedeemedCode.value_or(RedeemedCodeData());
	return engine::Format("{0}-{1}-{2}-{3}-{4}-{5}-{6}", ResponseTimestamp, code.Amount, code.AppID, code.Platform,
						  code.Product, code.Code, secret);
}

void RedeemCodeRESTResponse::Members(JsonMembers &json) {
	HwRESTBaseResponse::Members(json);
	json("code", RedeemedCode);
}

std::string RedeemGiftRESTResponse::CreateValidationString(std::string_view secret) const {
	return Gifts ? engine::Format("{0}-{1}-{2}", ResponseTimestamp, Gifts->size(), secret) : "";
}

void RedeemGiftRESTResponse::Members(JsonMembers &json) {
	HwRESTBaseResponse::Members(json);
	json("gifts", Gifts);
}

std::string GetUserAttributesRESTResponse::CreateValidationString(std::string_view secret) const {
	// Missing data counts as zero entries and gives the same text as an empty list, unlike missing
	// gifts.
	return engine::Format("{0}-{1}-{2}", ResponseTimestamp, Data ? Data->size() : 0, secret);
}

void GetUserAttributesRESTResponse::Members(JsonMembers &json) {
	HwRESTBaseResponse::Members(json);
	json("data", Data);
}

std::string FetchUserSegmentsRESTResponse::CreateValidationString(std::string_view secret) const {
	return engine::Format("{0}-{1}-{2}", ResponseTimestamp, UserSegments.size(), secret);
}

void FetchUserSegmentsRESTResponse::Members(JsonMembers &json) {
	HwRESTBaseResponse::Members(json);
	json("userSegments", UserSegments);
}
