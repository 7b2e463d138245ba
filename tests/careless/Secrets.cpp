/*
 * Collects secret values from the recorded requests and from the deployment's state, and looks for
 * them in the log files. Headers, queries and bodies all end in Note, which judges by a field's
 * name whether its value is a secret. The notes must be taken before the search, which knows just
 * what the diary holds by then.
 */
#include "careless/Secrets.h"

#include "engine/files/Files.h"
#include "engine/text/Strings.h"
#include "platform/local/LocalState.h"
#include "platform/local/LoopbackServer.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <cctype>
#include <cstring>
#include <filesystem>

using engine::Json;

namespace careless {

namespace {

constexpr const char *SECRET_NAMES[] = {"token",    "secret",        "openid",  "unionid",
										"password", "authorization", "deviceid"};
// A shorter secret counts only as a whole word, for chance may put its letters into any digest.
constexpr size_t UNMISTAKABLE_LENGTH = 12;

// Device-ID and device_id both become deviceid here. In a value without a space rfind gives npos,
// and npos + 1 is 0, so nothing is cut off.
void Note(Diary &diary, std::string name, std::string_view value) {
	std::erase_if(name, [](char letter) { return letter == '_' || letter == '-'; });
	std::ranges::transform(name, name.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
	// "Bearer" and its like stand before the token.
	value.remove_prefix(value.rfind(' ') + 1);
	if (value.size() >= 8 && std::ranges::any_of(SECRET_NAMES, [&](auto word) { return engine::Contains(name, word); }))
		diary.secrets.emplace(value, name);
}

void NoteMembers(Diary &diary, const std::string &name, const Json &json) {
	if (json.is_structured()) {
		// The elements of an array have no names, so they are judged by the name of the array.
		for (const auto &member : json.items())
			NoteMembers(diary, json.is_object() ? member.key() : name, member.value());
	} else if (json.is_string()) {
		const std::string &text = json.get_ref<const std::string &>();
		// A string may hold JSON of its own, which is unpacked in turn. If it can't be read, the
		// discarded value is neither structured nor a string, and nothing is noted.
		text.starts_with('{') ? NoteMembers(diary, name, engine::TryReadJson(text)) : Note(diary, name, text);
	}
}

void NoteFields(Diary &diary, std::string_view fields) {
	for (std::string_view pair : engine::Split(fields, '&'))
		if (size_t sign = pair.find('='); sign != pair.npos)
			NoteMembers(diary, std::string(pair.substr(0, sign)), engine::Web::Unescape(pair.substr(sign + 1)));
}

// A refused match moves the search on by one character. In "xabcd1234 abcd1234" the first abcd1234
// is refused for the x before it, and the second is found at 10.
size_t Find(const std::string &text, const std::string &secret) {
	auto isInWord = [&](size_t place) { return place < text.size() && std::isalnum(uint8_t(text[place])); };
	for (size_t from = 0; from < text.size(); from++) {
		const void *found = memmem(text.data() + from, text.size() - from, secret.data(), secret.size());
		if (!found)
			break;
		from = size_t(static_cast<const char *>(found) - text.data());
		// At the start of the text from - 1 wraps round to the largest size_t, which isInWord
		// rejects as out of range.
		if (secret.size() >= UNMISTAKABLE_LENGTH || (!isInWord(from - 1) && !isInWord(from + secret.size())))
			return from;
	}
	return text.npos;
}

} // namespace

void NoteSentSecrets(Diary &diary) {
	for (const LoopbackServer::Request &request : LoopbackServer::Journal()) {
		for (const auto &[name, value] : request.headers)
			Note(diary, name, value);
		NoteFields(diary, request.query);
		Json body = engine::TryReadJson(request.body);
		body.is_discarded() ? NoteFields(diary, request.body) : NoteMembers(diary, "", body);
	}
	LoopbackServer::ClearJournal();
}

void NoteSettledSecrets(Diary &diary) {
	// These are noted whatever their name or length, without the tests in Note.
	for (const auto &[name, value] : LocalState().All("deployment/secrets"))
		diary.secrets.emplace(value.get<std::string>(), name);
}

void SearchLogsForSecrets(Diary &diary) {
	for (const auto &entry : std::filesystem::recursive_directory_iterator(engine::Files::DataFolder())) {
		std::string file = entry.path().filename();
		// The name need not end in .log, so a file such as game.log.1 is searched too.
		if (!entry.is_regular_file() || !engine::Contains(file, ".log"))
			continue;
		std::string text = engine::Files::Read(entry.path().string()).value();
		diary.deeds["logs searched"]++;
		for (const auto &[secret, name] : diary.secrets)
			if (size_t place = Find(text, secret); place != text.npos) {
				// On the first line rfind gives npos, and npos + 1 is 0, the start of the text.
				size_t line = text.rfind('\n', place) + 1;
				diary.faults.emplace(file + " holds " + name, text.substr(line, place + secret.size() - line));
			}
	}
}

} // namespace careless
