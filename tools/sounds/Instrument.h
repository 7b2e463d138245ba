#pragma once

#include <string>
#include <vector>

// One note, ready to be played: whatever chance or bars had to say about it is settled.
struct Note {
	double start = 0;  // seconds
	double length = 0; // until it has all but faded; a held note goes on at full strength until then
	double pitch = 0;  // Hz
	double pitchAtEnd = 0;
	double gain = 1;
};

// A tone is a sum of sines. Each has its place over the base note, its strength,
// and the share of the note's length that it rings.
struct Partial {
	float ratio;
	float level;
	float ring;
};

// What strikes, plucks, blows or hisses. An instrument is a row of the table in Instrument.cpp.
struct Instrument {
	std::string name;
	std::vector<Partial> partials;
	bool held = false;       // keeps its strength for the note's length, where others ring away from the start
	double length = 1;       // of a note that doesn't say
	double rise = 0.003;     // seconds to full strength
	double fall = 0;         // seconds from the end of a held note to silence
	double vibrato = 0;      // share of the pitch
	double noise = 0;        // strength of the breath, or of the knock at the start
	double noiseRatio = 1;   // its pitch over the base note
	double noiseWidth = 0.5; // 0 whistles, 1 rushes
	double noiseRing = 1;    // share of the note's length

	static const std::vector<Instrument> &All();
	static const Instrument *Find(const std::string &name);

	// Adds the note to an empty buffer, which grows to what it needs. A rise below 0 is the instrument's own.
	void Play(const Note &note, double rise, int rate, unsigned seed, std::vector<float> &out) const;
};
