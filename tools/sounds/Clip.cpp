#include "Clip.h"

#include "Chance.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <fstream>
#include <numbers>

namespace {

// Music has nothing above 10 kHz that would be missed; sounds have their sparkle there.
constexpr int MusicRate = 22050;
constexpr int SoundRate = 44100;

constexpr double HighestPeak = -3;
// Where a clip begins or ends, a step larger than this is heard as a click.
constexpr float Click = 0.002f;

// How loud the clips of each kind are, by Volume.
constexpr double Loudnesses[] = {-33, -27, -21, -18, -24};
// Clips of one kind stay this near to it, so that no two are 3 dB apart.
constexpr double LoudnessSlack = 1.4;

// The speakers of a laptop play next to nothing below this, and a sound must not lose more there.
constexpr double LaptopHertz = 300;
constexpr double MostLostOnLaptop = 6.5;

double Decibels(double amplitude) {
	return 20 * std::log10(std::max(amplitude, 1e-6));
}

// A filter of the second order, in the usual form.
class Filter {
public:
	enum Kind { LowPass, HighPass, HighShelf };

	Filter(Kind kind, double hertz, double q, int rate, double decibels = 0) {
		const double w = 2 * std::numbers::pi * std::min(hertz, rate * 0.49) / rate;
		const double c = std::cos(w), alpha = std::sin(w) / (2 * q);
		double a0 = 1 + alpha;
		m_a1 = -2 * c;
		m_a2 = 1 - alpha;
		if (kind == LowPass) {
			m_b0 = m_b2 = (1 - c) / 2;
			m_b1 = 1 - c;
		} else if (kind == HighPass) {
			m_b0 = m_b2 = (1 + c) / 2;
			m_b1 = -1 - c;
		} else {
			const double a = std::pow(10, decibels / 40), root = 2 * std::sqrt(a) * alpha;
			m_b0 = a * ((a + 1) + (a - 1) * c + root);
			m_b1 = -2 * a * ((a - 1) + (a + 1) * c);
			m_b2 = a * ((a + 1) + (a - 1) * c - root);
			a0 = (a + 1) - (a - 1) * c + root;
			m_a1 = 2 * ((a - 1) - (a + 1) * c);
			m_a2 = (a + 1) - (a - 1) * c - root;
		}
		for (double *factor : {&m_b0, &m_b1, &m_b2, &m_a1, &m_a2})
			*factor /= a0;
	}

	void Apply(std::vector<float> &samples) {
		for (float &sample : samples)
			sample = float(Next(sample));
	}
	double Next(double in) {
		const double out = m_b0 * in + m_s1;
		m_s1 = m_b1 * in - m_a1 * out + m_s2;
		m_s2 = m_b2 * in - m_a2 * out;
		return out;
	}

private:
	double m_b0 = 0, m_b1 = 0, m_b2 = 0, m_a1 = 0, m_a2 = 0;
	double m_s1 = 0, m_s2 = 0;
};

// Walls that throw a sound back and forth, ever softer and darker.
class Room {
public:
	struct Kind {
		double seconds; // until the echo has died away
		double size;    // of the walls' distances
		double level;
		double dark; // what each wall swallows of the highs
	};

	Room(const Kind &kind, int rate) : m_dark(float(kind.dark)), m_level(float(kind.level)) {
		// Milliseconds without a common beat. With fewer walls some notes would ring on, and others not.
		constexpr double distances[Walls] = {19.1, 22.3, 25.7, 28.1, 31.3, 34.9, 37.3, 41.9,
											 44.3, 47.7, 51.1, 54.7, 58.9, 62.3, 66.7, 71.3};
		for (int i = 0; i < Walls; ++i) {
			const double seconds = distances[i] * kind.size / 1000;
			m_walls[i].SetLength(size_t(seconds * rate));
			m_back[i] = float(std::pow(10, -3 * seconds / kind.seconds));
		}
		constexpr double corners[Corners] = {3.1, 5.3, 8.9};
		for (int i = 0; i < Corners; ++i)
			m_corners[i].SetLength(size_t(corners[i] / 1000 * rate));
	}

	// Gives what comes back to the left and the right ear.
	std::array<float, 2> Next(float in) {
		// Corners scatter a knock into many small ones.
		for (int i = 0; i < Corners; ++i) {
			const float late = m_corners[i].Get();
			const float kept = in + 0.6f * late;
			m_corners[i].Put(kept);
			in = late - 0.6f * kept;
		}
		float heard[Walls], sum = 0;
		for (int i = 0; i < Walls; ++i) {
			m_dull[i] += (m_walls[i].Get() - m_dull[i]) * (1 - m_dark);
			heard[i] = m_dull[i] * m_back[i];
			sum += heard[i];
		}
		float left = 0, right = 0;
		for (int i = 0; i < Walls; ++i) {
			m_walls[i].Put((i % 2 ? in : -in) + heard[i] - sum * (2.0f / Walls));
			left += i & 2 ? heard[i] : -heard[i];
			right += i & 4 ? heard[i] : -heard[i];
		}
		return {m_level * left, m_level * right};
	}

private:
	// Gives back what was put in some samples ago.
	class Delay {
	public:
		void SetLength(size_t length) { m_samples.assign(length, 0); }
		float Get() const { return m_samples[m_at]; }
		void Put(float sample) {
			m_samples[m_at] = sample;
			m_at = m_at + 1 == m_samples.size() ? 0 : m_at + 1;
		}

	private:
		std::vector<float> m_samples;
		size_t m_at = 0;
	};

	static constexpr int Walls = 16, Corners = 3;
	float m_dark, m_level;
	Delay m_walls[Walls], m_corners[Corners];
	float m_dull[Walls] = {};
	float m_back[Walls] = {};
};

// By Echo.
constexpr Room::Kind Rooms[] = {{0, 1, 0, 0}, {0.5, 0.4, 0.05, 0.35}, {1.3, 0.8, 0.06, 0.4}, {2.6, 1.1, 0.05, 0.4}};

} // namespace

Clip::Clip(const Recipe &recipe)
	: m_rate(recipe.volume == Volume::Music ? MusicRate : SoundRate), m_volume(recipe.volume),
	  m_loops(recipe.loop > 0) {
	Play(recipe);
	AddEcho(recipe.echo);
	if (m_loops)
		TurnToQuietStart();
	else
		TrimEnd();
	SetLoudness();
}

void Clip::Play(const Recipe &recipe) {
	double end = recipe.loop;
	if (!m_loops)
		for (const Voice &voice : recipe.voices)
			for (const Note &note : voice.notes)
				end = std::max(end, note.start + note.length * 2 + std::max(voice.rise, 0.0) +
										Rooms[int(recipe.echo)].seconds + 0.1);
	const size_t size = size_t(std::lround(end * m_rate));
	m_channels.assign(m_volume == Volume::Music ? 2 : 1, Samples(size, 0));

	Samples played;
	uint32_t seed = Chance::Seed(recipe.name);
	for (const Voice &voice : recipe.voices) {
		for (const Note &note : voice.notes) {
			voice.instrument->Play(note, voice.rise, m_rate, ++seed, played);
			if (voice.below > 0)
				Filter(Filter::LowPass, voice.below, 0.707, m_rate).Apply(played);
			if (voice.above > 0)
				Filter(Filter::HighPass, voice.above, 0.707, m_rate).Apply(played);
			if (voice.flutter > 0)
				for (size_t i = 0; i < played.size(); ++i)
					played[i] *= float(0.6 - 0.4 * std::cos(2 * std::numbers::pi * voice.flutter * i / m_rate));

			// What rings past the end of a loop goes on at its beginning.
			const long start = std::lround(note.start * m_rate);
			for (size_t channel = 0; channel < m_channels.size(); ++channel) {
				const double side = channel == 0 ? 1 - voice.side : 1 + voice.side;
				const float gain = m_channels.size() == 1 ? 1 : float(std::sqrt(side / 2));
				Samples &out = m_channels[channel];
				size_t at = size_t((start + long(size)) % long(size));
				for (float sample : played) {
					out[at] += sample * gain;
					at = at + 1 == size ? 0 : at + 1;
				}
			}
		}
	}
}

void Clip::AddEcho(Echo echo) {
	if (echo == Echo::None)
		return;
	const Room::Kind &kind = Rooms[int(echo)];
	Room room(kind, m_rate);
	auto dry = [&](size_t at) {
		return m_channels.size() == 1 ? m_channels[0][at] : 0.7f * (m_channels[0][at] + m_channels[1][at]);
	};
	// A loop's beginning stands in the echo of its end.
	if (m_loops)
		for (size_t i = 0, count = size_t(kind.seconds * 1.5 * m_rate); i < count; ++i)
			room.Next(dry((i + Size() * 100 - count) % Size()));
	for (size_t at = 0; at < Size(); ++at) {
		const std::array<float, 2> back = room.Next(dry(at));
		for (size_t channel = 0; channel < m_channels.size(); ++channel)
			m_channels[channel][at] += back[channel];
	}
}

void Clip::TrimEnd() {
	const double peak = std::pow(10, Peak() / 20);
	Samples &samples = m_channels[0];
	size_t end = samples.size();
	while (end > 1 && std::abs(samples[end - 1]) < peak * 0.0015)
		--end;
	samples.resize(end);
	const size_t fade = std::min(end, size_t(0.03 * m_rate));
	for (size_t i = 0; i < fade; ++i)
		samples[end - 1 - i] *= float(i) / float(fade);
}

// A circle can begin anywhere: just before the first note, where both channels pass through zero.
void Clip::TurnToQuietStart() {
	const size_t size = Size();
	size_t best = 0;
	float least = 1e9f;
	for (size_t back = size_t(0.01 * m_rate); back < std::min(size, size_t(0.25 * m_rate)); ++back) {
		float height = 0;
		for (const Samples &samples : m_channels)
			height = std::max(height, std::abs(samples[size - back]));
		if (height < least) {
			least = height;
			best = size - back;
		}
	}
	for (Samples &samples : m_channels)
		std::rotate(samples.begin(), samples.begin() + long(best), samples.end());
}

void Clip::SetLoudness() {
	const double wanted = Loudnesses[int(m_volume)] - Loudness();
	const double allowed = HighestPeak - 0.1 - Peak();
	const float gain = float(std::pow(10, std::min(wanted, allowed) / 20));
	for (Samples &samples : m_channels)
		for (float &sample : samples)
			sample *= gain;
}

double Clip::Peak() const {
	float peak = 0;
	for (const Samples &samples : m_channels)
		for (float sample : samples)
			peak = std::max(peak, std::abs(sample));
	return Decibels(peak);
}

double Clip::Loudness(bool onLaptop) const {
	// An ear takes about a third of a second to judge, hears the highs better and the lowest lows hardly at all.
	const size_t size = Size(), window = size_t(0.3 * m_rate);
	std::vector<double> power(size, 0);
	for (const Samples &samples : m_channels) {
		Filter head(Filter::HighShelf, 1682, 0.707, m_rate, 4), lows(Filter::HighPass, 38, 0.5, m_rate);
		Filter steep(Filter::HighPass, LaptopHertz, 0.54, m_rate), steeper(Filter::HighPass, LaptopHertz, 1.31, m_rate);
		for (size_t i = 0; i < size; ++i) {
			double heard = lows.Next(head.Next(samples[i]));
			if (onLaptop)
				heard = steeper.Next(steep.Next(heard));
			power[i] += heard * heard;
		}
	}
	double sum = 0, most = 0, all = 0;
	for (size_t i = 0; i < size; ++i) {
		all += power[i];
		sum += power[i] - (i >= window ? power[i - window] : 0);
		most = std::max(most, sum);
	}
	const double mean = m_volume == Volume::Music ? all / size : most / window;
	return 10 * std::log10(std::max(mean, 1e-12));
}

std::vector<std::string> Clip::Faults() const {
	std::vector<std::string> faults;
	char text[200];
	if (Peak() > HighestPeak) {
		std::snprintf(text, sizeof text, "its peak of %.1f dB is above %.0f dB", Peak(), HighestPeak);
		faults.push_back(text);
	}
	if (const double off = Loudness() - Loudnesses[int(m_volume)]; std::abs(off) > LoudnessSlack) {
		std::snprintf(
			text, sizeof text,
			"it stays %.1f dB below its like, for its loudest moment is too short: let it ring longer, or rise softer",
			-off);
		faults.push_back(text);
	}
	if (const double lost = Loudness() - Loudness(true); lost > MostLostOnLaptop) {
		std::snprintf(
			text, sizeof text,
			"the speakers of a laptop lose %.1f dB of it, for it lies below %.0f Hz: let something higher sound "
			"along",
			lost, LaptopHertz);
		faults.push_back(text);
	}
	for (const Samples &samples : m_channels) {
		const size_t size = samples.size();
		if (std::abs(samples[0]) > Click)
			faults.push_back("it clicks at its start");
		if (!m_loops && std::abs(samples[size - 1]) > Click)
			faults.push_back("it clicks at its end");
		if (m_loops) {
			// A seam that can't be heard bends no more sharply than the sound around it.
			auto bend = [&](size_t at) {
				return std::abs(samples[(at + size - 1) % size] - 2 * samples[at % size] + samples[(at + 1) % size]);
			};
			float around = 0;
			for (size_t i = 3; i < 200; ++i)
				around = std::max({around, bend(i), bend(size - i)});
			if (std::max({bend(size - 1), bend(0), bend(1)}) > 1.5f * around + Click / 2)
				faults.push_back("it clicks where it starts over");
		}
	}
	return faults;
}

bool Clip::Write(const std::filesystem::path &path) const {
	std::string bytes;
	auto number = [&](uint32_t value, int count) {
		for (int i = 0; i < count; ++i)
			bytes += char(value >> (8 * i));
	};
	const uint32_t frame = uint32_t(2 * m_channels.size()), data = uint32_t(Size()) * frame;
	bytes += "RIFF";
	number(36 + data, 4);
	bytes += "WAVEfmt ";
	number(16, 4);
	number(1, 2);
	number(uint32_t(m_channels.size()), 2);
	number(uint32_t(m_rate), 4);
	number(uint32_t(m_rate) * frame, 4);
	number(frame, 2);
	number(16, 2);
	bytes += "data";
	number(data, 4);
	for (size_t i = 0; i < Size(); ++i)
		for (const Samples &samples : m_channels)
			number(uint32_t(std::lround(samples[i] * 32767)), 2);
	std::ofstream out(path, std::ios::binary);
	out.write(bytes.data(), std::streamsize(bytes.size()));
	out.close();
	return out.good();
}
