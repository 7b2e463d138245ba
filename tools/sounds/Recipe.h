#pragma once

#include "Instrument.h"
#include "Mistakes.h"

#include <filesystem>
#include <string>
#include <vector>

// The room that a sound stands in.
enum class Echo { None, Short, Long, Hall };

// How loud a sound is beside the others: like ones are made equally loud.
enum class Volume { Murmur, Quiet, Plain, Festive, Music };

// A line of a recipe: one instrument with its notes.
struct Voice {
	const Instrument *instrument = nullptr;
	std::vector<Note> notes;
	double rise = -1;   // seconds, or the instrument's own
	double below = 0;   // Hz: takes away what lies higher
	double above = 0;   // Hz: takes away what lies lower
	double flutter = 0; // beats a second
	double side = 0;    // -1 left, 1 right
};

// A clip as people write it: a name, and below it what is heard.
struct Recipe {
	std::string name;
	Place at;
	// All that was written, without comments: when it changes, the clip is made again.
	std::string text;
	Volume volume = Volume::Plain;
	Echo echo = Echo::Short;
	// Seconds after which it starts over; 0 when it plays once.
	double loop = 0;
	std::vector<Voice> voices;
};

std::vector<Recipe> ReadRecipes(const std::filesystem::path &file, Mistakes &mistakes);

// A remark may also stand behind them.
std::vector<std::string> WordsBeforeRemark(const std::string &line);
