/*
 * Flattens one level of a JSON object into a sorted map of texts, whatever the type of each value.
 */
#include "platform/ReplyTexts.h"

#include "engine/text/Json.h"

#include <nlohmann/json.hpp>

std::optional<std::map<std::string, std::string, std::less<>>> ReplyTexts(std::string_view json,
																		  std::string_view member) {
	engine::Json object = engine::TryReadJson(json);
	if (!member.empty())
		object = object.is_object() ? object.value(std::string(member), engine::Json()) : engine::Json();
	if (!object.is_object())
		return std::nullopt;
	std::map<std::string, std::string, std::less<>> texts;
	// Strings go in without quotes, other values in their JSON form: 7 becomes "7", a nested
	// object its whole text.
	for (const auto &[name, value] : object.items())
		if (!value.is_null())
			texts[name] = value.is_string() ? value.get<std::string>() : value.dump();
	return texts;
}
