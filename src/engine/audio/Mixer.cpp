/*
 * Resamples all voices to the card's rate, adds them up in stereo and keeps the sum within range.
 * The main thread changes the voices while holding Lock, and Render takes the same mutex on the
 * card's thread. An ended voice is only marked at first: the next Render fades it out and sets it
 * over, and Tidy removes it later. The voices stay sorted by id, on which the binary searches
 * rely.
 */
#include "engine/audio/Mixer.h"

#include <algorithm>
#include <cmath>

namespace engine {

Mixer::Playing *Mixer::Find(uint32_t id) {
	auto found = std::lower_bound(m_playing.begin(), m_playing.end(), id,
								  [](const Playing &playing, uint32_t id) { return playing.voice.id < id; });
	return found != m_playing.end() && found->voice.id == id ? &*found : nullptr;
}

void Mixer::Set(const Voice &voice, bool isNew, double time) {
	Playing *playing = Find(voice.id);
	if (!playing) {
		// One that is not new has been played to its end by the card, which is a little ahead.
		if (!isNew)
			return;
		auto behind = std::upper_bound(m_playing.begin(), m_playing.end(), voice.id,
									   [](uint32_t id, const Playing &playing) { return id < playing.voice.id; });
		playing = &*m_playing.insert(behind, Playing());
		// Starts at full strength, so the beginning of a sound isn't softened by a glide. A
		// resting voice starts from silence and glides in when it wakes.
		playing->left = voice.resting ? 0 : voice.left;
		playing->right = voice.resting ? 0 : voice.right;
	}
	playing->voice = voice;
	if (isNew)
		playing->position = time * voice.samples->rate;
}

void Mixer::End(uint32_t id) {
	if (Playing *playing = Find(id))
		playing->ending = true;
}

void Mixer::EndAll() {
	m_playing.clear();
}

void Mixer::Tidy() {
	std::erase_if(m_playing, [](const Playing &playing) { return playing.over; });
}

void Mixer::Add(Playing &playing, float *output, size_t frames, int rate) {
	const AudioClip::Samples &samples = *playing.voice.samples;
	const double length = double(samples.Frames());
	// Clip frames per output frame: 0.5 for a clip of 22050 Hz at pitch 1 on a card of 44100.
	const double step = double(playing.voice.pitch) * samples.rate / rate;
	const bool silent = playing.ending || playing.voice.resting;
	const float left = silent ? 0 : playing.voice.left;
	const float right = silent ? 0 : playing.voice.right;
	const float leftStep = (left - playing.left) / float(frames);
	const float rightStep = (right - playing.right) / float(frames);
	const size_t stride = size_t(samples.channels);
	// Needs a clip with at least one frame, or this would wrap around.
	const size_t last = samples.Frames() - 1;

	for (size_t i = 0; i < frames; i++, playing.position += step) {
		playing.left += leftStep;
		playing.right += rightStep;
		if (playing.position < 0)
			continue;
		if (playing.position >= length) {
			if (!playing.voice.loop) {
				playing.over = true;
				return;
			}
			playing.position = std::fmod(playing.position, length);
		}
		size_t at = size_t(playing.position);
		// The last frame blends into the first when looping, and otherwise into itself.
		size_t next = at < last ? at + 1 : playing.voice.loop ? 0 : last;
		// At 10.25 this is 0.25, so samples of 100 and 200 give 125.
		float part = float(playing.position - double(at));
		const int16_t *a = &samples.values[at * stride];
		const int16_t *b = &samples.values[next * stride];
		output[i * 2] += (float(a[0]) + float(b[0] - a[0]) * part) * playing.left;
		// In mono the stride is 1, so both sides read the same sample.
		output[i * 2 + 1] += (float(a[stride - 1]) + float(b[stride - 1] - a[stride - 1]) * part) * playing.right;
	}
	// Set exactly, because the added steps round, and Render compares with 0 to recognise a faded
	// voice.
	playing.left = left;
	playing.right = right;
	playing.over = playing.ending;
}

void Mixer::Render(float *output, size_t frames, int rate) {
	std::fill_n(output, frames * 2, 0.0f);
	// Add and Limit divide by the number of frames.
	if (!frames)
		return;
	std::lock_guard lock(m_mutex);
	for (Playing &playing : m_playing) {
		// One that rests has been faded out by the first call.
		bool still = playing.voice.resting && playing.left == 0 && playing.right == 0;
		// A resting voice is skipped once silent, but not if it is ending, as only Add can mark it
		// over.
		if (!playing.over && !(still && !playing.ending))
			Add(playing, output, frames, rate);
	}
	Limit(output, frames);
}

// Many sounds at once come out quieter, not torn.
void Mixer::Limit(float *output, size_t frames) {
	constexpr float LOUDEST = 0.98f;
	constexpr float RECOVERY = 1.02f;
	// Brings 16-bit values to between -1 and 1, times the volume.
	float scale = m_volume / 32768.0f;
	float peak = 0;
	for (size_t i = 0; i < frames * 2; i++) {
		output[i] *= scale;
		peak = std::max(peak, std::abs(output[i]));
	}
	// A peak of 1.5 gives a gain of 0.98 / 1.5, about 0.65. Each quieter block then raises it by 2
	// percent, up to 1.
	float target = std::min(1.0f, m_gain * RECOVERY);
	if (peak * target > LOUDEST)
		target = LOUDEST / peak;
	// The volume comes up slowly, but goes down within a millisecond. Any faster, and it would click.
	constexpr size_t FRAMES_DOWN = 44;
	size_t glide = target < m_gain ? std::min(frames, FRAMES_DOWN) : frames;
	for (size_t i = 0; i < frames; i++) {
		float gain = m_gain + (target - m_gain) * std::min(float(i + 1) / float(glide), 1.0f);
		// While the gain is still going down, a loud sample can exceed the range, so it is cut off
		// here.
		output[i * 2] = std::clamp(output[i * 2] * gain, -1.0f, 1.0f);
		output[i * 2 + 1] = std::clamp(output[i * 2 + 1] * gain, -1.0f, 1.0f);
	}
	m_gain = target;
}

} // namespace engine
