#include "Instrument.h"

#include "Chance.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr double TwoPi = 2 * std::numbers::pi;
// Pitch and strength follow their curves in steps of this many samples.
constexpr int Step = 32;
// A ringing note is 40 dB down after its length and is cut off another 20 dB later.
constexpr double RingRate = 4.6;
constexpr double RingEnd = 1.5;

// Eight sines at once: a processor adds them as fast as one.
constexpr int Width = 8;
using Lanes = float __attribute__((vector_size(Width * sizeof(float))));

// The overtones of a string plucked at a part of its length, or of a pipe: strength falls with `slope`.
std::vector<Partial> Overtones(int count, double slope, double pluckedAt, double ringSlope) {
	std::vector<Partial> partials;
	for (int n = 1; n <= count; ++n) {
		double level = std::pow(n, -slope);
		if (pluckedAt > 0)
			level *= std::abs(std::sin(std::numbers::pi * n * pluckedAt)) / std::sin(std::numbers::pi * pluckedAt);
		// A stiff string's overtones lie a little high.
		double ratio = n * std::sqrt(1 + 0.00012 * n * n);
		partials.push_back({float(ratio), float(level), float(1 / (1 + ringSlope * (n - 1)))});
	}
	return partials;
}

// A singer, and two beside her who are never quite in tune.
std::vector<Partial> Choir(int overtones, double slope, double spread) {
	std::vector<Partial> partials;
	for (int n = 1; n <= overtones; ++n) {
		const double level = std::pow(n, -slope);
		partials.push_back({float(n), float(level * 0.6), 1});
		partials.push_back({float(n * (1 - spread)), float(level * 0.25), 1});
		partials.push_back({float(n * (1 + spread * 0.8)), float(level * 0.25), 1});
	}
	return partials;
}

// Lets pass what lies around a pitch, which may move.
class Band {
public:
	void Set(double g, double damping) {
		m_damping = damping;
		m_a1 = 1 / (1 + g * (g + damping));
		m_a2 = g * m_a1;
		m_a3 = g * m_a2;
	}
	double Next(double in) {
		const double rest = in - m_low;
		const double band = m_a1 * m_band + m_a2 * rest;
		const double low = m_low + m_a2 * m_band + m_a3 * rest;
		m_band = 2 * band - m_band;
		m_low = 2 * low - m_low;
		return m_damping * band;
	}

private:
	double m_damping = 1, m_a1 = 0, m_a2 = 0, m_a3 = 0;
	double m_band = 0, m_low = 0;
};

// From 0 to 1 without a corner at either end.
double Ease(double x) {
	return x <= 0 ? 0 : x >= 1 ? 1 : 0.5 - 0.5 * std::cos(std::numbers::pi * x);
}

} // namespace

const std::vector<Instrument> &Instrument::All() {
	static const std::vector<Instrument> all = {
		// A small bell with a warm, round tone; two sines side by side let it shimmer.
		{.name = "bell",
		 .partials = {{1, 1, 1},
					  {1.0035f, 0.35f, 0.9f},
					  {2.001f, 0.4f, 0.65f},
					  {3.01f, 0.2f, 0.45f},
					  {4.17f, 0.15f, 0.3f},
					  {5.43f, 0.1f, 0.2f},
					  {8.21f, 0.05f, 0.12f}},
		 .length = 1.2,
		 .rise = 0.003,
		 .noise = 0.05,
		 .noiseRatio = 4,
		 .noiseWidth = 0.8,
		 .noiseRing = 0.03},
		// Thin glass: high, clear and light.
		{.name = "glass",
		 .partials = {{1, 1, 1}, {2.997f, 0.2f, 0.5f}, {5.41f, 0.1f, 0.28f}, {8.14f, 0.04f, 0.16f}},
		 .length = 0.9,
		 .rise = 0.002},
		// A bar of wood over a hollow, struck with a soft mallet.
		{.name = "wood",
		 .partials = {{1, 1, 1}, {3.93f, 0.22f, 0.28f}, {9.2f, 0.06f, 0.12f}},
		 .length = 0.5,
		 .rise = 0.0015,
		 .noise = 0.3,
		 .noiseRatio = 2.5,
		 .noiseWidth = 0.9,
		 .noiseRing = 0.08},
		{.name = "harp",
		 .partials = Overtones(16, 1.25, 0.29, 0.35),
		 .length = 2.4,
		 .rise = 0.002,
		 .noise = 0.06,
		 .noiseRatio = 3,
		 .noiseWidth = 0.9,
		 .noiseRing = 0.02},
		// A short string under a finger: drier and darker than the harp.
		{.name = "pluck",
		 .partials = Overtones(12, 1.6, 0.37, 0.7),
		 .length = 0.8,
		 .rise = 0.002,
		 .noise = 0.12,
		 .noiseRatio = 2,
		 .noiseWidth = 0.9,
		 .noiseRing = 0.05},
		// A hand on a drum's skin.
		{.name = "drum",
		 .partials =
			 {{1, 1, 1}, {1.59f, 0.45f, 0.55f}, {2.14f, 0.25f, 0.4f}, {2.65f, 0.14f, 0.3f}, {3.6f, 0.06f, 0.2f}},
		 .length = 0.5,
		 .rise = 0.002,
		 .noise = 0.5,
		 .noiseRatio = 4,
		 .noiseWidth = 1,
		 .noiseRing = 0.12},
		{.name = "flute",
		 .partials = {{1, 1, 1}, {2, 0.22f, 1}, {3, 0.1f, 1}, {4, 0.03f, 1}},
		 .held = true,
		 .length = 0.4,
		 .rise = 0.06,
		 .fall = 0.14,
		 .vibrato = 0.004,
		 .noise = 0.09,
		 .noiseRatio = 1.5,
		 .noiseWidth = 0.6},
		// Low reeds, for what grumbles.
		{.name = "horn",
		 .partials = Overtones(10, 1.1, 0, 0),
		 .held = true,
		 .length = 0.4,
		 .rise = 0.05,
		 .fall = 0.12,
		 .vibrato = 0.003,
		 .noise = 0.03,
		 .noiseRatio = 2,
		 .noiseWidth = 0.8},
		// Many soft voices that come and go like breath.
		{.name = "pad", .partials = Choir(5, 1.7, 0.0032), .held = true, .length = 3, .rise = 1.4, .fall = 1.8},
		{.name = "air",
		 .partials = {},
		 .held = true,
		 .length = 0.2,
		 .rise = 10,
		 .fall = 10,
		 .noise = 1,
		 .noiseWidth = 0.85},
		// Air through a narrow gap: nearly a tone.
		{.name = "wind",
		 .partials = {},
		 .held = true,
		 .length = 0.5,
		 .rise = 10,
		 .fall = 10,
		 .noise = 1,
		 .noiseWidth = 0.2},
	};
	return all;
}

const Instrument *Instrument::Find(const std::string &name) {
	for (const Instrument &instrument : All())
		if (instrument.name == name)
			return &instrument;
	return nullptr;
}

void Instrument::Play(const Note &note, double ownRise, int rate, unsigned seed, std::vector<float> &out) const {
	const double wantedRise = ownRise >= 0 ? ownRise : rise;
	// A short held note still has a beginning, a middle and an end.
	const double riseSeconds = held ? std::min(wantedRise, note.length * 0.4) : wantedRise;
	const double fallSeconds = held ? std::min(fall, note.length) : 0.01;
	const double fallStart = held ? note.length : note.length * RingEnd + riseSeconds;
	const int size = int((fallStart + fallSeconds) * rate);
	out.assign(size, 0);

	struct Sine {
		double ratio, ring, phase;
		float level;
	};
	std::vector<Sine> sines;
	Chance chance(seed);
	for (const Partial &partial : partials) {
		// What lies too near the top of the file's range would come back as a wrong tone.
		double highest = std::max(note.pitch, note.pitchAtEnd) * partial.ratio;
		if (highest >= rate * 0.45)
			continue;
		// Base notes begin alike, so that two instruments on one note add up and never cancel out.
		const double phase = held && partial.ratio != 1 ? chance.Between(0, TwoPi) : 0;
		sines.push_back({partial.ratio, held ? 0 : RingRate / (note.length * partial.ring), phase, partial.level});
	}
	const double vibratoPhase = chance.Between(0, TwoPi);

	const bool glides = note.pitch != note.pitchAtEnd;
	auto pitchAt = [&](double seconds) {
		double pitch = note.pitch;
		if (glides)
			pitch *= std::pow(note.pitchAtEnd / note.pitch, Ease(seconds / note.length));
		if (vibrato > 0)
			pitch *= 1 + vibrato * Ease((seconds - 0.15) / 0.4) * std::sin(vibratoPhase + TwoPi * 4.8 * seconds);
		return pitch;
	};

	for (size_t first = 0; first < sines.size(); first += Width) {
		// Each sine is a hand going round: turned and shortened by the same step at every sample.
		Lanes x{}, y{}, turnX{}, turnY{};
		const int count = int(std::min<size_t>(Width, sines.size() - first));
		for (int i = 0; i < count; ++i) {
			x[i] = float(sines[first + i].level * std::cos(sines[first + i].phase));
			y[i] = float(sines[first + i].level * std::sin(sines[first + i].phase));
		}
		for (int begin = 0; begin < size; begin += Step) {
			if (begin == 0 || glides || vibrato > 0) {
				const double pitch = pitchAt(double(begin) / rate);
				for (int i = 0; i < count; ++i) {
					const double angle = TwoPi * pitch * sines[first + i].ratio / rate;
					const double shrink = std::exp(-sines[first + i].ring / rate);
					turnX[i] = float(shrink * std::cos(angle));
					turnY[i] = float(shrink * std::sin(angle));
				}
			}
			const int end = std::min(begin + Step, size);
			for (int at = begin; at < end; ++at) {
				const Lanes turned = x * turnX - y * turnY;
				y = x * turnY + y * turnX;
				x = turned;
				out[at] += ((y[0] + y[1]) + (y[2] + y[3])) + ((y[4] + y[5]) + (y[6] + y[7]));
			}
			// Numbers too small to hear are slow to reckon with.
			for (int i = 0; i < count; ++i)
				if (std::abs(x[i]) + std::abs(y[i]) < 1e-7f)
					x[i] = y[i] = 0;
		}
	}

	if (noise > 0) {
		// White noise through two filters that let a band around the pitch pass.
		const double noiseDecay = held ? 0 : RingRate / (note.length * noiseRing);
		const int noiseEnd = held ? size : std::min(size, int(2 * note.length * noiseRing * rate));
		const double damping = 0.08 + 1.6 * noiseWidth * noiseWidth;
		Band first, second;
		double strength = 0;
		for (int at = 0; at < noiseEnd; ++at) {
			if (at % Step == 0) {
				const double seconds = double(at) / rate;
				const double g =
					std::tan(std::numbers::pi * std::min(pitchAt(seconds) * noiseRatio, rate * 0.4) / rate);
				first.Set(g, damping);
				second.Set(g, damping);
				// Narrow and low bands let less through: make up for it.
				strength = noise / std::sqrt(damping * std::min(g, 1.0) + 0.002) * std::exp(-noiseDecay * seconds);
			}
			out[at] += float(strength * second.Next(first.Next(chance.Between(-1, 1))));
		}
	}

	const int riseEnd = std::min(size, int(riseSeconds * rate));
	for (int at = 0; at < riseEnd; ++at)
		out[at] *= float(Ease(double(at) / riseEnd));
	const int fallBegin = std::min(size, int(fallStart * rate));
	for (int at = fallBegin; at < size; ++at)
		out[at] *= float(Ease(double(size - at) / (size - fallBegin)));
	// Breath runs out a little while a note is held.
	const double sag = held ? 0.4 / size : 0;
	for (int at = 0; at < size; ++at)
		out[at] *= float(note.gain * (1 - sag * at));
}
