#pragma once

#include "careless/Diary.h"

#include <memory>

namespace careless {

// Watches one life. It sorts the game's reports into faults and those that have an excuse, keeps every line
// of the log in a file for the search for secrets, and prints where the game stood when it crashes or hangs.
class Witness {
public:
	Witness();
	~Witness();

	// Puts the reports since the last call into the diary. A life in which no call comes for two minutes hangs.
	void Testify(Diary &diary, const std::string &circumstances);

private:
	struct Sink;
	std::shared_ptr<Sink> m_sink;
};

} // namespace careless
