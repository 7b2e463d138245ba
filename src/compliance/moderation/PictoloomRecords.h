#pragma once

// What goes to the moderation API, and what comes back.

#include "framework/web/HwREST.h"

// Asks for the player's state.
struct UserStateRequest final : HwRESTBaseRequest {
	void Members(JsonMembers &json) override;

	std::string Language;
};

// Reports another player.
struct ReportUserRequest final : HwRESTBaseRequest {
	bool Validate() const override {
		return HwRESTBaseRequest::Validate() && !ReportedUserID.empty() && !ReportingReasonID.empty();
	}
	void Members(JsonMembers &json) override;

	std::string ReportedUserID;
	std::string ReportingReasonID;
	// The reporting player's own words.
	std::string ReportingReason;
	std::string Language;
};

// Tells that the player has seen the notice of an incident.
struct UserInformedRequest final : HwRESTBaseRequest {
	bool Validate() const override { return HwRESTBaseRequest::Validate() && !IncidentTag.empty(); }
	void Members(JsonMembers &json) override;

	std::string IncidentTag;
};

// What all replies have in common. The API signs none of them; TLS alone vouches for them.
struct PictoloomResponse : HwRESTBaseResponse {
	std::string CreateValidationString(std::string_view) const override { return {}; }
	bool IsOk() const { return Status == HwRESTConsts::RESPONSE_STATUS__SUCCESS; }
};

// The player's state, and the incident behind it.
struct UserStateResponse final : PictoloomResponse {
	bool Validate() const override { return HwRESTBaseResponse::Validate() && !State.empty(); }
	void Members(JsonMembers &json) override;

	std::string State;
	std::optional<int64_t> ExpireTimeStamp;
	std::string ReasonId;
	std::string IncidentTag;
	bool IsInformed = false;
};

// The answer to a report, which says no more than whether it was accepted.
struct ReportUserResponse final : PictoloomResponse {};

// The answer to an acknowledgement: the player's state before and after it.
struct UserInformedResponse final : PictoloomResponse {
	bool Validate() const override { return HwRESTBaseResponse::Validate() && !NewState.empty(); }
	void Members(JsonMembers &json) override;

	std::string IncidentTag;
	std::string PreviousState;
	std::string NewState;
	std::optional<int64_t> ExpireTimeStamp;
};

// The answer of "/info", which the game never asks.
struct PublicInfoResponse final : PictoloomResponse {
	void Members(JsonMembers &json) override;

	std::string Module;
	std::string Version;
};
