#include "platform/local/LoopbackJournal.h"

#include "engine/text/Strings.h"

#include <algorithm>
#include <array>

#include <nlohmann/json.hpp>

namespace {

constexpr const char *MASK = "***";

// Whether a value of that name says who the player is, or opens a door.
bool IsPrivate(std::string_view name) {
	static constexpr std::array parts = {"secret",  "token", "code",   "sign",    "header", "headurl",
										 "headimg", "name",  "buffhd", "account", "email"};
	std::string lower = engine::ToLower(name);
	return lower.ends_with("id") ||
		   std::ranges::any_of(parts, [&](const char *part) { return engine::Contains(lower, part); });
}

// Reports name their values in the pair before: key0=friend_id&value0=...; a list of names hides its whole list.
std::string MaskedQuery(std::string_view query) {
	std::string masked;
	std::string_view before;
	for (std::string_view member : engine::Split(query, '&')) {
		size_t sign = std::min(member.find('='), member.size());
		std::string_view name = member.substr(0, sign);
		std::string_view value = member.substr(std::min(sign + 1, member.size()));
		bool isPrivate = IsPrivate(name);
		if (name.starts_with("value") || name == "track_value")
			for (std::string_view reported : engine::Split(before, "%7C"))
				isPrivate |= IsPrivate(reported);
		masked += (masked.empty() ? "" : "&") + std::string(name) + "=" + (isPrivate ? MASK : std::string(value));
		before = value;
	}
	return query.empty() ? "" : "?" + masked;
}

void MaskMembers(nlohmann::ordered_json &json) {
	if (json.is_object()) {
		for (auto member = json.begin(); member != json.end(); ++member) {
			if (IsPrivate(member.key()))
				*member = MASK;
			else
				MaskMembers(*member);
		}
	} else if (json.is_array()) {
		for (auto &element : json)
			MaskMembers(element);
	}
}

std::string MaskedBody(const std::string &body) {
	if (body.empty())
		return "";
	auto json = nlohmann::ordered_json::parse(body, nullptr, false);
	if (!json.is_structured())
		return " (" + std::to_string(body.size()) + " bytes)";
	MaskMembers(json);
	return " " + json.dump(-1, ' ', false, nlohmann::ordered_json::error_handler_t::replace);
}

} // namespace

LoopbackJournal::LoopbackJournal(const std::string &path) : m_file(path, std::ios::trunc) {}

void LoopbackJournal::Write(const LoopbackServer::Request &request) {
	m_file << Masked(request) << std::endl;
}

std::string LoopbackJournal::Masked(const LoopbackServer::Request &request) {
	return request.service + " " + request.method + " " + request.path + MaskedQuery(request.query) +
		   MaskedBody(request.body);
}
