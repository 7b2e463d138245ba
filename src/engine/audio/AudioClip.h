#pragma once

#include "engine/resources/Resources.h"

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

namespace engine {

// A sound. The game knows hundreds, and most are seldom heard. So it is read from its file when it is played or
// measured, and those that were played last stay in memory.
class AudioClip final : public Resource {
public:
	static constexpr const char *KIND = "clip";

	struct Samples {
		int rate = 44100;
		int channels = 1;
		// The samples of all frames, and within each frame those of its channels.
		std::vector<int16_t> values;
		size_t Frames() const { return values.size() / size_t(channels); }
	};
	// What several clips may share.
	class Recording;

	AudioClip(std::string_view name, std::shared_ptr<Recording> recording);
	AudioClip(std::string_view name, Samples samples);

	// So many bytes of recordings that aren't heard at the moment stay in memory.
	static constexpr size_t MOST_IDLE_BYTES = 4 << 20;

	// Reads the bytes of a WAV file; throws for others.
	static Samples ReadWav(std::string_view wav);

	// Seconds at normal pitch.
	float Length() const { return float(Data()->Frames()) / float(Data()->rate); }
	// Shared, because the sound card may play on while the clip goes. Silence when the file can't be read.
	const std::shared_ptr<const Samples> &Data() const;

	void Prepare() const override;
	bool IsReady() const override;

private:
	std::shared_ptr<Recording> m_recording;
};

} // namespace engine
