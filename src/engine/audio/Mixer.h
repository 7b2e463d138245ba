#pragma once

#include "engine/audio/AudioClip.h"

#include <cstdint>
#include <memory>
#include <mutex>
#include <vector>

namespace engine {

// Adds up all sounds for the card. The card's thread calls Render; everything else comes from the main thread, once per
// frame and in one go, between Lock and Unlock.
class Mixer {
public:
	struct Voice {
		uint32_t id = 0;
		std::shared_ptr<const AudioClip::Samples> samples;
		float left = 0;
		float right = 0;
		float pitch = 1;
		bool loop = false;
		bool resting = false;
	};

	std::unique_lock<std::mutex> Lock() { return std::unique_lock(m_mutex); }
	// Starts the voice at that time of its clip, or changes it. Ids grow.
	void Set(const Voice &voice, bool isNew, double time);
	// Fades it out quickly, for a sudden end clicks.
	void End(uint32_t id);
	void EndAll();
	// Lets go of what is over.
	void Tidy();
	void SetVolume(float volume) { m_volume = volume; }

	// Writes what is heard next, left and right in turn.
	void Render(float *output, size_t frames, int rate);

private:
	struct Playing {
		Voice voice;
		// How many frames of the clip have been played; negative while the voice waits.
		double position = 0;
		// What was heard last; a change of volume glides there.
		float left = 0;
		float right = 0;
		bool ending = false;
		bool over = false;
	};
	Playing *Find(uint32_t id);
	static void Add(Playing &playing, float *output, size_t frames, int rate);
	void Limit(float *output, size_t frames);

	std::mutex m_mutex;
	std::vector<Playing> m_playing;
	float m_volume = 1;
	float m_gain = 1;
};

} // namespace engine
