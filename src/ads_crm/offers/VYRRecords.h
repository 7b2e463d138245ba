#pragma once

#include "foundation/text/HwJson.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

// What travels to and from the parent firm's assignment service. A text that a reply leaves out is empty.

// Named numbers, booleans and texts, each of which travels as what it is.
using VYRAttributes = std::map<std::string, JsonText>;

// Makes a value for such a map: `attributes["request.custom.gem_count"] = VYRValue(12)`.
template <class T>
JsonText VYRValue(const T &value) {
	if constexpr (std::is_convertible_v<T, std::string>)
		return {HwJson::Serialize(std::string(value))};
	else
		return {HwJson::Serialize(value)};
}

// Names the game and the player. The adapter fills in all of it that is sent.
struct VYRBaseRequest {
	VYRBaseRequest() = default;
	VYRBaseRequest(std::string appID, std::string environment, std::string clientId, std::string playerId);
	void Members(JsonMembers &json);

	std::string AppID;
	std::string Environment;
	std::string ClientId;
	std::string PlayerId;
	std::string OlvetId;
	// The key and the time are never sent, and only the full constructor sets them.
	std::string RequestKey;
	int64_t RequestTimestamp = 0;
};

// Asks which variants of some experiments the player belongs to, by what the game knows of them.
struct VYRGetAssignmetsRequest : VYRBaseRequest {
	void Members(JsonMembers &json);

	std::optional<VYRAttributes> Attributes;
	// Each holds the single entry "experiment".
	std::optional<std::vector<VYRAttributes>> Assignments;
};

// Why an experiment has no variant for the player.
struct VYRAssignmentsError {
	void Members(JsonMembers &json);

	std::string Code;
	std::string Message;
};

// The offer that a variant carries. The live event uses Data alone.
struct VYRAssignmentsVariables {
	void Members(JsonMembers &json);

	std::string Id;
	std::string BundleId;
	// The name and the description are plain texts, or JSON objects of translations.
	std::string Name;
	std::string Description;
	int32_t Price = 0;
	float Savings = 0;
	// In seconds.
	uint32_t Duration = 0;
	// A JSON array.
	std::string Items;
	std::string ImageLink;
	std::string Currency;
	std::string OfferType;
	bool IsOneTime = false;
	std::string Data;
};

// The answer about one experiment: a variant and what it carries, or an error.
struct VYRAssignmentsData {
	void Members(JsonMembers &json);

	std::string Experiment;
	std::string Variant;
	std::optional<VYRAssignmentsVariables> Variables;
	std::string PayLoad;
	std::optional<VYRAssignmentsError> Error;
};

// What the service's replies have in common, which is no member yet.
struct VYRBaseResponse {};

// The answers about the experiments that were asked for.
struct VYRGetAssignmentsResponse : VYRBaseResponse {
	void Members(JsonMembers &json) { json("data", Data); }

	std::optional<std::vector<VYRAssignmentsData>> Data;
};

// The reply to a request that failed as a whole.
struct VYRErrorResponse : VYRBaseResponse {
	void Members(JsonMembers &json);

	int32_t ErrorCode = 0;
	std::string ErrorMessage;
};
