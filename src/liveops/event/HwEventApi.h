#pragma once

#include "ads_crm/offers/VYRRecords.h"
#include "engine/core/Callback.h"

#include <memory>
#include <string>
#include <string_view>

class IOlvetVYRAdapter;
class IRUVService;

// Fetches the live event's data from the parent firm's assignment service, in two steps: the main experiment assigns
// the player the key of an event, and the experiment of that key carries the data. The key is remembered, so that later
// runs take the second step alone. An empty text stands for none throughout.
class HwEventApi : public engine::Referable {
public:
	// Gets the event's JSON, or an empty text when there is no event or the fetch has failed.
	using EventCallback = engine::Callback<const std::string &>;

	static constexpr const char *ERROR_CODE_NO_EVENT = "NO_EVENT";

	struct EventKeyResponse {
		std::string errorCode;
		std::string variant;
		std::string key;
	};
	struct EventDataResponse {
		std::string errorCode;
		std::string variant;
		std::string json;
	};

	HwEventApi(std::shared_ptr<IOlvetVYRAdapter> vyr, IRUVService &ruv, std::string experimentId);

	// These three lie in the preferences.
	std::string eventId() const;
	std::string eventVariantKey() const;
	std::string dataVariantKey() const;
	// Forgets the key, so that the next fetch begins with the first step.
	void ClearCache();

	// While a request is in flight the call is dropped, and its callback is never called.
	void RequestEvent(VYRAttributes attributes, EventCallback callback);
	void RequestEventKey(const std::string &playerId, VYRAttributes attributes, EventCallback callback);
	void RequestEventData(const std::string &playerId, const std::string &key, const std::string &variant,
						  VYRAttributes attributes, EventCallback callback);
	EventKeyResponse ParseEventKey(const VYRGetAssignmentsResponse &reply) const;
	EventDataResponse ParseEventDataResponse(const VYRGetAssignmentsResponse &reply) const;

	std::string GetEnvironment() const;
	static std::string GenerateRequestId(const std::string &key) { return key; }
	static void Log(std::string_view message);
	static void LogException(const std::string &code);

	// The data that came last.
	std::string eventData;

private:
	using ReplyCallback = engine::Callback<const VYRGetAssignmentsResponse &>;

	// Sends one step under the id in that member, and empties the member when its answer has come.
	void Ask(std::string HwEventApi::*requestId, const std::string &playerId, const std::string &experiment,
			 VYRAttributes attributes, ReplyCallback onReply, EventCallback onFailure);
	void GiveUp(const std::string &errorCode, const EventCallback &callback);
	std::string PreferenceKey(const char *ending) const { return "vyr_" + experimentId + ending; }
	void Store(const char *ending, const std::string &value) const;

	const std::string experimentId;
	IRUVService &_ruv;
	std::shared_ptr<IOlvetVYRAdapter> _vyr;
	std::string eventRequestId;
	std::string dataRequestId;
};
