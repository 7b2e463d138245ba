/*
 * Ties the fields of the assignment service's records to the JSON keys by which they travel. Each
 * Members function passes key and field pairs to the JsonMembers it is given, so a renamed key
 * here changes what is exchanged with the service.
 */
#include "ads_crm/offers/VYRRecords.h"

#include "engine/bytes/SecureRandom.h"
#include "foundation/values/HwDate.h"

// The player id is copied, not moved, because it fills two fields: "playerId" and "ruv" carry the
// same text.
VYRBaseRequest::VYRBaseRequest(std::string appID, std::string environment, std::string clientId, std::string playerId)
	: AppID(std::move(appID)), Environment(std::move(environment)), ClientId(std::move(clientId)), PlayerId(playerId),
	  OlvetId(playerId), RequestKey(engine::NewGuid()), RequestTimestamp(int64_t(HwDate::UtcNow().UnixSeconds())) {}

void VYRBaseRequest::Members(JsonMembers &json) {
	json("appId", AppID);
	json("environment", Environment);
	json("clientId", ClientId);
	json("playerId", PlayerId);
	json("ruv", OlvetId);
}

// The base runs first, which puts the game's and the player's ids in the same object as the
// attributes and assignments.
void VYRGetAssignmetsRequest::Members(JsonMembers &json) {
	VYRBaseRequest::Members(json);
	json("attributes", Attributes);
	json("assignments", Assignments);
}

void VYRAssignmentsError::Members(JsonMembers &json) {
	json("code", Code);
	json("message", Message);
}

void VYRAssignmentsVariables::Members(JsonMembers &json) {
	json("id", Id);
	json("bundle_id", BundleId);
	json("name", Name);
	json("description", Description);
	json("price", Price);
	json("savings", Savings);
	json("duration", Duration);
	json("items", Items);
	json("image_link", ImageLink);
	json("currency", Currency);
	json("offer_type", OfferType);
	json("is_one_time", IsOneTime);
	json("data", Data);
}

void VYRAssignmentsData::Members(JsonMembers &json) {
	json("experiment", Experiment);
	json("variant", Variant);
	json("variables", Variables);
	json("eventPayload", PayLoad);
	json("error", Error);
}

void VYRErrorResponse::Members(JsonMembers &json) {
	json("errorCode", ErrorCode);
	json("errorMessage", ErrorMessage);
}
