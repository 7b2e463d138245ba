/*
 * Turns the game server's JSON into the structs that the game works with, and builds the text of
 * simple requests. Reading goes in two steps: Response::Read parses the envelope, and PayloadJson
 * parses the payload's text when a caller asks for it. The Members methods tie keys to fields for
 * JsonMembers, so a new field needs its line there to be read.
 */
#include "social/gameserver/Payload.h"

#include "engine/core/Exception.h"
#include "engine/text/Json.h"

#include <nlohmann/json.hpp>

#include <utility>

// The reader's own message would show a piece of the text, which may be a token.
Response Response::Read(std::string_view text) {
	// Broken text, arrays and bare numbers all fail the test for an object and end in the same
	// fixed message.
	engine::Json json = engine::TryReadJson(text);
	if (!json.is_object())
		throw engine::Exception("The game server's answer is no envelope.");
	Response response;
	JsonMembers::Read(json, response);
	return response;
}

std::shared_ptr<JsonMembers::Json> Response::PayloadJson() const {
	engine::Json json = engine::TryReadJson(payload.text);
	// Refuses only text that isn't JSON. An array or a null passes, and its shape is first put to
	// the test when PayloadAs reads it into a type.
	if (json.is_discarded())
		throw engine::Exception("The game server's answer has no payload that can be read.");
	return std::make_shared<engine::Json>(std::move(json));
}

void Response::Members(JsonMembers &json) {
	// SendTarnquillId takes 1 as success, so the default of 0 counts as a failure there.
	json("status_code", status_code);
	json("payload", payload);
}

void Payload::Metadata::Gifts::Members(JsonMembers &json) {
	json("recipients", recipients);
	json("reset_timestamp", reset_timestamp);
}

void Payload::Metadata::Invite::Members(JsonMembers &json) {
	json("rewards_claimed", rewards_claimed);
	json("invites_sent", invites_sent);
	json("reset_timestamp", reset_timestamp);
}

void Payload::Metadata::Members(JsonMembers &json) {
	// Gifts and invitations are nested objects, each read through a Members method of its own.
	json("gifts", gifts);
	json("invite", invite);
}

void Payload::Stats::Members(JsonMembers &json) {
	json("best_level", best_level);
	json("dragon_power", dragon_power);
	json("dragons_discovered", dragons_discovered);
	json("score", score);
	json("stars", stars);
}

void Payload::UserMetadata::Members(JsonMembers &json) {
	json("tag", tag);
	json("best_level", best_level);
	json("tarnquill_id", tarnquill_id);
	json("dragon_power", dragon_power);
	json("dragons_discovered", dragons_discovered);
	json("score", score);
	json("stars", stars);
	json("disabled", disabled);
}

void Payload::User::Members(JsonMembers &json) {
	json("id", id);
	json("display_name", display_name);
	json("avatar_url", avatar_url);
	json("metadata", metadata);
}

void Payload::Invite::Members(JsonMembers &json) {
	json("timestamp", timestamp);
}

void Payload::Gift::Members(JsonMembers &json) {
	json("gift_id", gift_id);
}

std::string Request::Of(const std::string &key, const std::string &text) {
	// The inner braces form one pair, and nlohmann makes an object of a list of such pairs:
	// "tarnquill_id" and "42" give {"tarnquill_id":"42"}.
	return engine::PrintJson({{key, text}});
}

void Request::UpdateInfo::Members(JsonMembers &json) {
	// CreateProfile is an alias of this struct, so a change of keys here affects both requests.
	json("display_name", display_name);
	json("avatar_url", avatar_url);
}

void VisitData::Members(JsonMembers &json) {
	json("camp", camp);
	json("dragons", dragons);
}
