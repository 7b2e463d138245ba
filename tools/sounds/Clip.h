#pragma once

#include "Recipe.h"

#include <filesystem>
#include <string>
#include <vector>

// What a recipe sounds like, and what can be measured of it.
class Clip {
public:
	explicit Clip(const Recipe &recipe);

	double Seconds() const { return double(Size()) / m_rate; }
	// Decibels below the loudest that a file can hold.
	double Peak() const;
	// As an ear weighs it: of music the whole, of a sound its loudest moment.
	double Loudness(bool onLaptop = false) const;
	// What an ear would stumble over, each in a sentence.
	std::vector<std::string> Faults() const;

	// 16 bit, one channel for a sound, two for music.
	bool Write(const std::filesystem::path &path) const;

private:
	using Samples = std::vector<float>;

	size_t Size() const { return m_channels[0].size(); }
	void Play(const Recipe &recipe);
	void AddEcho(Echo echo);
	void TrimEnd();
	void TurnToQuietStart();
	void SetLoudness();

	int m_rate;
	Volume m_volume;
	bool m_loops;
	std::vector<Samples> m_channels;
};
