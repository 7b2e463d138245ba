#pragma once

#include "engine/resources/Reading.h"
#include "engine/resources/Resources.h"

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

namespace engine {

// A sound. It is read from its file when it is first played or measured, for the game knows hundreds.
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
	// What several clips may share.
	struct Recording {
		Reading<Samples> reading;
		std::shared_ptr<const Samples> samples;
	};

	AudioClip(std::string_view name, std::shared_ptr<Recording> recording)
		: Resource(name), m_recording(std::move(recording)) {}
	AudioClip(std::string_view name, Samples samples);

	// From the bytes of a WAV file; throws for others.
	static Samples ReadWav(std::string_view wav);

	// Seconds at normal pitch.
	float Length() const { return float(Data()->Frames()) / float(Data()->rate); }
	// Shared, because the sound card may play on while the clip goes. Silence when the file can't be read.
	const std::shared_ptr<const Samples> &Data() const;

	void Prepare() const override { m_recording->reading.Begin(); }
	bool IsReady() const override { return m_recording->reading.Done(); }

private:
	std::shared_ptr<Recording> m_recording;
};

} // namespace engine
