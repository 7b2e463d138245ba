/*
 * Lists, for each record, the JSON names of its fields. One Members function serves both
 * directions, since the visitor gets references that it can read from or write to. Records with
 * common fields call their base first and then add their own. The names are the API's wire format
 * and, for UserStateData, also the format of the stored state.
 */
#include "compliance/moderation/PictoloomRecords.h"

#include "compliance/moderation/UserStateData.h"
#include "foundation/text/HwJson.h"

namespace {

// A text that is empty stands for none, and is written as null.
void TextOrNull(JsonMembers &json, const char *name, std::string &text) {
	// Writing turns "" into null, and reading turns null back into "". The last line copies the
	// value back, without which a text that was read would be lost.
	std::optional<std::string> value = text.empty() ? std::nullopt : std::optional(text);
	json(name, value);
	text = value.value_or("");
}

} // namespace

void UserStateData::Members(JsonMembers &json) {
	TextOrNull(json, "incidentTag", incidentTag);
	json("isInformed", isInformed);
	json("expireTimestamp", expireTimestamp);
	TextOrNull(json, "reasonId", reasonId);
	json("state", state);
}

void UserStateRequest::Members(JsonMembers &json) {
	HwRESTBaseRequest::Members(json);
	json("language", Language);
}

void ReportUserRequest::Members(JsonMembers &json) {
	HwRESTBaseRequest::Members(json);
	// Both ids go out as null when empty, whereas the player's own words below are written as they
	// are, even if empty.
	TextOrNull(json, "reportedUserId", ReportedUserID);
	TextOrNull(json, "reportingReasonId", ReportingReasonID);
	json("reportingReason", ReportingReason);
	json("language", Language);
}

void UserInformedRequest::Members(JsonMembers &json) {
	HwRESTBaseRequest::Members(json);
	TextOrNull(json, "incidentTag", IncidentTag);
}

void UserStateResponse::Members(JsonMembers &json) {
	HwRESTBaseResponse::Members(json);
	json("state", State);
	json("expireTimestamp", ExpireTimeStamp);
	json("reasonId", ReasonId);
	json("incidentTag", IncidentTag);
	json("isInformed", IsInformed);
}

void UserInformedResponse::Members(JsonMembers &json) {
	HwRESTBaseResponse::Members(json);
	json("incidentTag", IncidentTag);
	json("previousState", PreviousState);
	json("newState", NewState);
	json("expireTimestamp", ExpireTimeStamp);
}

void PublicInfoResponse::Members(JsonMembers &json) {
	HwRESTBaseResponse::Members(json);
	json("module", Module);
	json("version", Version);
}
