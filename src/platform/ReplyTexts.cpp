#include "platform/ReplyTexts.h"

#include <nlohmann/json.hpp>

std::optional<std::map<std::string, std::string, std::less<>>> ReplyTexts(std::string_view json,
																		  std::string_view member) {
	nlohmann::json object = nlohmann::json::parse(json, nullptr, false);
	if (!member.empty())
		object = object.is_object() ? object.value(std::string(member), nlohmann::json()) : nlohmann::json();
	if (!object.is_object())
		return std::nullopt;
	std::map<std::string, std::string, std::less<>> texts;
	for (const auto &[name, value] : object.items())
		if (!value.is_null())
			texts[name] = value.is_string() ? value.get<std::string>() : value.dump();
	return texts;
}
