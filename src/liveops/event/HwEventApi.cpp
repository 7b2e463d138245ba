/*
 * Fetches event data in up to two requests, each step starting the next from its reply.
 * RequestEvent first gets the player's id, then asks for an event key, or goes straight to the
 * data if a key is remembered. Both steps send through Ask, which matches answers to requests by
 * id, and Parse reduces a reply to an error code or its values. A reply that holds an error makes
 * GiveUp forget the key, while a failed request leaves it for the next try.
 */
#include "liveops/event/HwEventApi.h"

#include "ads_crm/offers/OlvetVYRAdapter.h"
#include "compliance/identity/IRUVService.h"
#include "engine/files/Preferences.h"
#include "engine/log/Log.h"
#include "engine/text/FirstWords.h"
#include "engine/text/Format.h"
#include "foundation/Globals.h"

#include <algorithm>

using engine::Ref;

namespace {

constexpr const char *EVENT_ID = "_event_id";
constexpr const char *EVENT_VARIANT = "_event_variant";
constexpr const char *DATA_VARIANT = "_data_variant";

// Of several assignments for the experiment the first counts.
template <class Response>
Response Parse(const VYRGetAssignmentsResponse &reply, const std::string &experiment) {
	if (!reply.Data)
		return {.errorCode = "INVALID_RESPONSE"};
	auto assignment = std::ranges::find(*reply.Data, experiment, &VYRAssignmentsData::Experiment);
	if (assignment == reply.Data->end())
		return {.errorCode = "INVALID_RESPONSE"};
	// PLATFORM_NOT_FOUND is let through here and becomes NO_EVENT just below. Any other error
	// keeps its own code, or gets INVALID_RESPONSE if that is empty.
	if (assignment->Error && assignment->Error->Code != "PLATFORM_NOT_FOUND")
		return {.errorCode = assignment->Error->Code.empty() ? "INVALID_RESPONSE" : assignment->Error->Code};
	// The holdout and control variants count as having no event, which is an ordinary outcome and
	// not a failure.
	if (assignment->Error || assignment->Variant == "holdout" || assignment->Variant == "control")
		return {.errorCode = HwEventApi::ERROR_CODE_NO_EVENT};
	if (!assignment->Variables || assignment->Variables->Data.empty())
		return {.errorCode = "MISSING_DATA"};
	// Both response types declare error code, variant and payload in this order, so one positional
	// return fills either. Reordering their fields would mix up the values.
	return {"", assignment->Variant, assignment->Variables->Data};
}

} // namespace

HwEventApi::HwEventApi(std::shared_ptr<IOlvetVYRAdapter> vyr, IRUVService &ruv, std::string experimentId)
	: experimentId(std::move(experimentId)), _ruv(ruv), _vyr(std::move(vyr)) {}

// ---- What is remembered ----

std::string HwEventApi::eventId() const {
	return engine::Preferences::GetText(PreferenceKey(EVENT_ID));
}

std::string HwEventApi::eventVariantKey() const {
	return engine::Preferences::GetText(PreferenceKey(EVENT_VARIANT));
}

std::string HwEventApi::dataVariantKey() const {
	return engine::Preferences::GetText(PreferenceKey(DATA_VARIANT));
}

// While there is no event every map and camp asks again, and none of them should write the file.
void HwEventApi::Store(const char *ending, const std::string &value) const {
	if (engine::Preferences::GetText(PreferenceKey(ending)) == value)
		return;
	engine::Preferences::SetText(PreferenceKey(ending), value);
	engine::Preferences::Save();
}

void HwEventApi::ClearCache() {
	// Store skips a value that is already there, so clearing an empty cache writes nothing.
	Store(EVENT_VARIANT, "");
	Store(DATA_VARIANT, "");
	eventData.clear();
	Store(EVENT_ID, "");
}

// ---- The two steps ----

void HwEventApi::RequestEvent(VYRAttributes attributes, EventCallback callback) {
	if (!eventRequestId.empty() || !dataRequestId.empty())
		return;
	auto ask = [this, attributes, callback](const std::string &playerId) {
		if (eventId().empty())
			RequestEventKey(playerId, attributes, callback);
		else
			RequestEventData(playerId, eventId(), eventVariantKey(), attributes, callback);
	};
	// If no player id can be had, the caller gets an empty text and the remembered key stays.
	_ruv.GetRUV({Ref(this), ask}, [callback] { callback(""); });
}

void HwEventApi::RequestEventKey(const std::string &playerId, VYRAttributes attributes, EventCallback callback) {
	auto takeKey = [this, playerId, attributes, callback](const VYRGetAssignmentsResponse &reply) {
		EventKeyResponse parsed = ParseEventKey(reply);
		if (!parsed.errorCode.empty())
			return GiveUp(parsed.errorCode, callback);
		// The key must be stored before the data is requested, because both the request and the
		// parsing of its reply read it back through eventId. It also lets a later run skip this
		// step if the data request fails.
		Store(EVENT_ID, parsed.key);
		Store(EVENT_VARIANT, parsed.variant);
		RequestEventData(playerId, parsed.key, parsed.variant, attributes, callback);
	};
	// Ask reads the id from the member, so it has to be set first. A filled id is also what makes
	// RequestEvent drop further calls.
	eventRequestId = GenerateRequestId(experimentId);
	Ask(&HwEventApi::eventRequestId, playerId, experimentId, attributes, takeKey, callback);
}

void HwEventApi::RequestEventData(const std::string &playerId, const std::string &key, const std::string &variant,
								  VYRAttributes attributes, EventCallback callback) {
	// The attributes came by value, so these additions stay within this step. The key replaces any
	// earlier entry, whereas the variant below is added only if the caller gave none, and not at
	// all if it is empty or equal to the key.
	attributes["request.custom.eventkey"] = VYRValue(key);
	// The variant of an A/B test comes first.
	if (!variant.empty() && variant != key)
		attributes.try_emplace("request.custom.abtest.variant", VYRValue(variant));
	auto takeData = [this, callback](const VYRGetAssignmentsResponse &reply) {
		EventDataResponse parsed = ParseEventDataResponse(reply);
		if (!parsed.errorCode.empty())
			return GiveUp(parsed.errorCode, callback);
		// Kept before the callback runs, so that whoever reads eventData from there finds the new
		// data.
		eventData = parsed.json;
		Store(DATA_VARIANT, parsed.variant);
		callback(parsed.json);
	};
	dataRequestId = GenerateRequestId(key);
	Ask(&HwEventApi::dataRequestId, playerId, eventId(), std::move(attributes), takeData, callback);
}

void HwEventApi::Ask(std::string HwEventApi::*requestId, const std::string &playerId, const std::string &experiment,
					 VYRAttributes attributes, ReplyCallback onReply, EventCallback onFailure) {
	auto replied = [this, requestId, onReply](const std::string &id, const VYRGetAssignmentsResponse &reply,
											  const std::string &) {
		// An answer with another id is logged and dropped. The id stays, so the request in flight
		// can still be answered.
		if (id != this->*requestId)
			return LogException("got incorrect request id back");
		(this->*requestId).clear();
		// The id is already empty here, and must be: the handler may start the next step, or its
		// caller may call RequestEvent, which would be dropped while an id is set.
		onReply(reply);
	};
	auto failed = [this, requestId, onFailure](const std::string &id, const VYRErrorResponse &error,
											   const std::string &) {
		// A failure that belongs to another request is ignored without a log entry.
		if (id != this->*requestId)
			return;
		LogException(engine::Format("{0} - {1}", error.ErrorCode, engine::FirstWords(error.ErrorMessage)));
		(this->*requestId).clear();
		// GiveUp isn't involved, so the stored key and the last eventData survive, and the next
		// fetch can begin with the data step.
		onFailure("");
	};
	VYRGetAssignmetsRequest request;
	request.Attributes = std::move(attributes);
	request.Assignments = std::vector{VYRAttributes{{"experiment", VYRValue(experiment)}}};
	// The id is passed as a copy, since either answer empties the member.
	_vyr->GetAssignments(std::string(this->*requestId), playerId, std::move(request), {Ref(this), replied},
						 {Ref(this), failed});
}

void HwEventApi::GiveUp(const std::string &errorCode, const EventCallback &callback) {
	// The cache is cleared before the callback, so a new request made from there begins with the
	// first step. Having no event isn't recorded as an exception.
	ClearCache();
	if (errorCode != ERROR_CODE_NO_EVENT)
		LogException(errorCode);
	callback("");
}

HwEventApi::EventKeyResponse HwEventApi::ParseEventKey(const VYRGetAssignmentsResponse &reply) const {
	return Parse<EventKeyResponse>(reply, experimentId);
}

HwEventApi::EventDataResponse HwEventApi::ParseEventDataResponse(const VYRGetAssignmentsResponse &reply) const {
	// The reply is searched for the remembered key, which therefore has to stay in the preferences
	// until the answer comes.
	return Parse<EventDataResponse>(reply, eventId());
}

// ---- Telling of it ----

std::string HwEventApi::GetEnvironment() const {
	return _vyr->GetCurrentEnvironment();
}

void HwEventApi::Log(std::string_view message) {
	engine::Log::Info("[Event] " + std::string(message));
}

void HwEventApi::LogException(const std::string &code) {
	UberDictionary<std::string, std::string> keys;
	keys.Set("vyr_error", code);
	Globals::RecordException("VyrEventException", code, &keys);
}
