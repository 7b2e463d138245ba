/*
 * Looks names up in a request's raw text, which is split and unescaped anew at each call; of
 * repeated names the first counts, except in QueryAll.
 */
#include "platform/local/LoopbackRequest.h"

#include "engine/text/Strings.h"

#include <algorithm>

namespace LoopbackServer {

namespace {

std::vector<std::string> ValuesOf(std::string_view pairs, std::string_view name) {
	// The plus signs go first, so that an escaped one survives: "a%2Bb+c" gives "a+b c".
	auto plain = [](std::string_view text) { return engine::Web::Unescape(engine::Replace(text, "+", " ")); };
	std::vector<std::string> values;
	for (std::string_view pair : engine::Split(pairs, '&')) {
		// Without a sign the value is empty: for "flag" both cuts are held at 4, its end.
		size_t sign = std::min(pair.find('='), pair.size());
		if (plain(pair.substr(0, sign)) == name)
			values.push_back(plain(pair.substr(std::min(sign + 1, pair.size()))));
	}
	return values;
}

std::string First(const std::vector<std::string> &values) {
	return values.empty() ? "" : values.front();
}

} // namespace

std::string Request::Header(std::string_view name) const {
	for (const auto &[key, value] : headers)
		if (engine::EqualsIgnoreCase(key, name))
			return value;
	return "";
}

std::string Request::Query(std::string_view name) const {
	return First(QueryAll(name));
}

std::vector<std::string> Request::QueryAll(std::string_view name) const {
	return ValuesOf(query, name);
}

std::string Request::Form(std::string_view name) const {
	// The body is searched only when no part has the name.
	auto part = std::ranges::find(parts, name, &engine::WebPart::name);
	return part != parts.end() ? part->content : First(ValuesOf(body, name));
}

} // namespace LoopbackServer
