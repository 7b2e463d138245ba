/*
 * Turns a diary into JSON text in a file and back, and merges diaries so that counts add up while
 * faults and secrets keep the entry already there.
 */
#include "careless/Diary.h"

#include "engine/files/Files.h"
#include "engine/text/Json.h"

#include <nlohmann/json.hpp>

namespace careless {

// The fields' names are the keys in the file, and a file that lacks one of them makes Read throw.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Diary, deeds, places, dialogs, widgets, kinds, excused, faults, secrets)

Diary Diary::Read(const std::string &path) {
	std::optional<std::string> text = engine::Files::Read(path);
	return text ? nlohmann::json::parse(*text).get<Diary>() : Diary();
}

void Diary::Write(const std::string &path) const {
	// Without replace, dump would throw on a name that isn't valid UTF-8.
	engine::Files::Write(path, nlohmann::json(*this).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace));
}

void Diary::Add(const Diary &other) {
	for (Counts Diary::*chapter :
		 {&Diary::deeds, &Diary::places, &Diary::dialogs, &Diary::widgets, &Diary::kinds, &Diary::excused})
		for (const auto &[name, count] : other.*chapter)
			(this->*chapter)[name] += count;
	faults.insert(other.faults.begin(), other.faults.end());
	secrets.insert(other.secrets.begin(), other.secrets.end());
}

std::string Diary::TextOf(const Counts &counts) {
	std::string text;
	for (const auto &[name, count] : counts)
		text += (text.empty() ? "" : ", ") + name + " " + std::to_string(count);
	return text;
}

} // namespace careless
