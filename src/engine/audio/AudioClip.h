#pragma once

#include "engine/resources/Resources.h"

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

namespace engine {

// A sound in memory.
class AudioClip final : public Resource {
public:
	static constexpr const char *KIND = "clip";

	struct Samples {
		int rate = 44100;
		int channels = 1;
		// Channel by channel within each frame.
		std::vector<int16_t> values;
		size_t Frames() const { return values.size() / size_t(channels); }
	};

	// From the bytes of a WAV file; throws for others.
	AudioClip(std::string_view name, std::string_view wav);
	AudioClip(std::string_view name, Samples samples);

	// Seconds at normal pitch.
	float Length() const { return float(m_samples->Frames()) / float(m_samples->rate); }
	// Shared, because the sound card may play on while the clip goes.
	const std::shared_ptr<const Samples> &Data() const { return m_samples; }

private:
	std::shared_ptr<const Samples> m_samples;
};

} // namespace engine
