/*
 * Reads and prints JSON with nlohmann::json, after a scan of the raw text has turned away nesting
 * beyond the limit.
 */
#include "engine/text/Json.h"

#include "engine/core/Exception.h"

#include <nlohmann/json.hpp>

namespace engine {

namespace {

bool IsTooDeep(std::string_view text) {
	int depth = 0;
	bool isQuoted = false;
	// Brackets in quotes don't count, and a backslash there skips a letter, so \" doesn't end the
	// string. A negative depth ends the scan; the parser refuses such a text itself.
	for (size_t i = 0; i < text.size() && depth >= 0 && depth <= MAX_JSON_DEPTH; i++) {
		if (text[i] == '"')
			isQuoted = !isQuoted;
		else if (isQuoted)
			i += text[i] == '\\';
		else
			depth += (text[i] == '[' || text[i] == '{') - (text[i] == ']' || text[i] == '}');
	}
	return depth > MAX_JSON_DEPTH;
}

} // namespace

Json ReadJson(std::string_view text) {
	if (IsTooDeep(text))
		throw Exception("the JSON text is nested too deeply");
	return Json::parse(text);
}

Json TryReadJson(std::string_view text) {
	return IsTooDeep(text) ? Json(Json::value_t::discarded) : Json::parse(text, nullptr, false);
}

std::string PrintJson(const Json &json) {
	return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

} // namespace engine
