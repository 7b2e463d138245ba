/*
 * Keeps the latest requests whole in memory and writes a masked line for each to a file. Masked
 * turns a request into such a line by the rules of its service, and Add stores the request and the
 * line together. Both stores are bounded: the oldest requests are dropped, and a full file is set
 * aside for a new one. Open must come before the first Add.
 */
#include "platform/local/LoopbackJournal.h"

#include "engine/text/Strings.h"
#include "platform/local/LocalService.h"

#include <algorithm>
#include <cstdio>

using engine::Json;
using LocalService::Service;
using LoopbackServer::Request;

namespace {

constexpr const char *MASK = "***";
constexpr size_t MAX_LINE = 8192;
// Of a longer body the file shows only the size.
constexpr size_t MAX_SHOWN_BODY = 256 << 10;
// How often a text in JSON may be JSON again.
constexpr int MAX_WRAPPINGS = 4;

std::string Size(size_t bytes) {
	return "(" + std::to_string(bytes) + " bytes)";
}

// Add counts a request with this when it comes and again when it goes, so stored requests must not
// change or m_bytes would drift.
size_t SizeOf(const Request &request) {
	size_t bytes = request.path.size() + request.query.size() + request.body.size();
	for (const auto &[name, value] : request.headers)
		bytes += name.size() + value.size();
	for (const engine::WebPart &part : request.parts)
		bytes += part.name.size() + part.fileName.size() + part.content.size();
	return bytes;
}

std::string MaskedPath(const Service &service, const std::string &path) {
	std::vector<std::string_view> folders = engine::Split(path, '/');
	std::vector<std::string> shown(folders.begin(), folders.end());
	for (const LocalService::Route &route : service.routes) {
		if (!route.Match(path))
			continue;
		std::vector<std::string_view> own = engine::Split(route.path, '/');
		// Match has made sure that both paths have equally many parts, so the index also fits
		// `shown`.
		for (size_t i = 0; i < own.size(); i++)
			if (own[i].starts_with('{') && service.Masks(own[i].substr(1, own[i].size() - 2)))
				shown[i] = MASK;
	}
	return engine::Join(shown, "/");
}

std::string MaskedQuery(const Service &service, std::string_view query) {
	std::string masked;
	for (std::string_view pair : engine::Split(query, '&')) {
		std::string name(pair.substr(0, pair.find('=')));
		masked += masked.empty() ? '?' : '&';
		// The name is unescaped for the question only, so "%74oken=1" is hidden as "token" is, and
		// shown as "%74oken=***".
		masked += service.Masks(engine::Web::Unescape(name)) ? name + "=" + MASK : std::string(pair);
	}
	return query.empty() ? "" : masked;
}

void MaskMembers(const Service &service, Json &json, int wrappings = 0) {
	if (json.is_object()) {
		for (auto member = json.begin(); member != json.end(); ++member) {
			// Asked before the masks, so a member in both lists shows its size. A text counts
			// without its quotes: "abc" gives "(3 bytes)".
			if (std::ranges::find(service.bySize, member.key()) != service.bySize.end())
				*member = Size((member->is_string() ? member->get<std::string>() : engine::PrintJson(*member)).size());
			else if (service.Masks(member.key()))
				*member = MASK;
			else
				MaskMembers(service, *member, wrappings);
		}
	} else if (json.is_array()) {
		for (Json &element : json)
			MaskMembers(service, element, wrappings);
	} else if (json.is_string()) {
		// A text may itself be JSON with members to hide. One that reads as a plain number or not
		// at all stays as it is.
		Json inner = engine::TryReadJson(json.get_ref<const std::string &>());
		if (!inner.is_structured() && !inner.is_string())
			return;
		// Four layers are opened, masked and packed again; a fifth is replaced whole, which also
		// bounds the recursion.
		if (wrappings < MAX_WRAPPINGS)
			MaskMembers(service, inner, wrappings + 1);
		json = wrappings < MAX_WRAPPINGS ? engine::PrintJson(inner) : MASK;
	}
}

// Only JSON is shown, for nothing else tells for sure what each of its values is.
std::string MaskedBody(const Service &service, const Request &request) {
	if (!request.parts.empty())
		return " (" + std::to_string(request.parts.size()) + " parts)";
	if (request.body.empty())
		return "";
	// A body over the limit isn't parsed at all. It stays null here and so ends as its size below.
	Json json = request.body.size() <= MAX_SHOWN_BODY ? engine::TryReadJson(request.body) : Json();
	bool isWrapped = json.is_string() && engine::TryReadJson(json.get<std::string>()).is_structured();
	if (!json.is_structured() && !isWrapped)
		return " " + Size(request.body.size());
	MaskMembers(service, json);
	return " " + engine::PrintJson(json);
}

} // namespace

// Takes the request by value, so the censor can change it without touching the one that Add keeps.
std::string LoopbackJournal::Masked(Request request) {
	std::string line = request.service + " " + request.method + " ";
	if (const Service *service = Service::Find(request.service)) {
		if (service->censor)
			service->censor(*service, request);
		line += MaskedPath(*service, request.path) + MaskedQuery(*service, request.query);
		line += MaskedBody(*service, request);
	} else {
		line += "(no such service)";
	}
	// Line breaks go too, so one request stays one line. The letter must be unsigned, or the bytes
	// of non-English letters could count as negative and be replaced.
	std::ranges::replace_if(line, [](unsigned char letter) { return letter < ' '; }, '?');
	return line.size() > MAX_LINE ? line.substr(0, MAX_LINE) + "..." : line;
}

void LoopbackJournal::Open(const std::string &path) {
	m_path = path;
	m_file = std::ofstream(path, std::ios::trunc);
	m_fileBytes = 0;
}

void LoopbackJournal::Add(const Request &request, const std::string &line) {
	m_requests.push_back(request);
	m_bytes += SizeOf(request);
	// A request that is larger than maxBytes by itself is dropped at once as well, though its line
	// still reaches the file.
	while (m_requests.size() > MAX_REQUESTS || m_bytes > maxBytes) {
		m_bytes -= SizeOf(m_requests.front());
		m_requests.pop_front();
	}

	// Checked before writing, with ">=" leaving room for the line break that is counted below.
	if (m_fileBytes + line.size() >= MAX_FILE_BYTES) {
		std::rename(m_path.c_str(), (m_path + ".old").c_str());
		Open(m_path);
	}
	// std::endl flushes, so the line is handed to the system before the next request.
	m_file << line << std::endl;
	m_fileBytes += line.size() + 1;
}

// Empties the memory only; the file and its count go on.
void LoopbackJournal::Clear() {
	m_requests.clear();
	m_bytes = 0;
}
