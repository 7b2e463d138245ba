#pragma once

#include <functional>
#include <random>
#include <string>
#include <vector>

// Something of the game that reads what came from outside: a reply, a save, another player's camp, a download. It may
// refuse its input by an exception or a report. It must never crash, hang or ask for all memory.
struct Reader {
	// Its samples and its reading both need a running game, which has been in the camp.
	static const std::vector<Reader> &All();

	// Reads the input, and lets a refusal pass.
	void Try(const std::string &input) const;

	std::string name;
	// Sound inputs, from which the damaged ones are made.
	std::function<std::vector<std::string>()> samples;
	// This says whether the input was taken.
	std::function<bool(const std::string &input)> read;
};

// Gives a JSON text in which one value is missing, or replaced by one that nobody expects there. It also reaches into
// texts that are JSON themselves. Any other input has some of its bytes changed, or is cut short.
std::string Damage(const std::string &input, std::minstd_rand &chance);

// What the local services answer to each request in their journal, in its order.
std::vector<std::string> RepliesToJournal();
