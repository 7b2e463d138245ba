#pragma once

#include "platform/local/LocalState.h"

#include <string>
#include <vector>

namespace LocalService {

// No mail leaves this machine: each letter is a file in this folder. It is for the game's thread; a handler reads the
// setting "mail.folder".
std::string MailFolder();

// A service's share of what a player can ask for, and have deleted, through the data policy. Both run in the
// transaction of that request. A service enters itself at the foot of its file:
//
//	const PersonalData::Entry GUESTS({"visits", TellOfGuest, ForgetGuest});
struct PersonalData {
	struct Entry {
		explicit Entry(const PersonalData &data) { All().push_back(data); }
	};
	static std::vector<PersonalData> &All() {
		static std::vector<PersonalData> all;
		return all;
	}

	// Names the `share` of `data/services/pages.txt` that heads it in the player's letter.
	std::string name;
	// Gives null when nothing is kept of that user.
	engine::Json (*tell)(LocalState &state, const std::string &userId);
	void (*forget)(LocalState &state, const std::string &userId);
};

} // namespace LocalService
