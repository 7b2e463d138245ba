#include "engine/audio/AudioClip.h"

#include "engine/core/Exception.h"

#include <SDL.h>

#include <algorithm>

namespace engine {

namespace {

AudioClip::Samples ReadWav(std::string_view wav) {
	SDL_AudioSpec spec;
	uint8_t *bytes = nullptr;
	uint32_t size = 0;
	if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(wav.data(), int(wav.size())), 1, &spec, &bytes, &size))
		throw Exception(std::string("no sound that can be read: ") + SDL_GetError());
	std::unique_ptr<uint8_t, void (*)(uint8_t *)> loaded(bytes, SDL_FreeWAV);

	AudioClip::Samples samples;
	samples.rate = spec.freq;
	samples.channels = spec.channels > 1 ? 2 : 1;
	SDL_AudioCVT conversion;
	if (SDL_BuildAudioCVT(&conversion, spec.format, spec.channels, spec.freq, AUDIO_S16SYS, uint8_t(samples.channels),
			spec.freq) < 0)
		throw Exception(std::string("a sound in an unknown format: ") + SDL_GetError());
	std::vector<uint8_t> buffer(size_t(size) * size_t(std::max(1, conversion.len_mult)));
	std::copy_n(bytes, size, buffer.begin());
	conversion.buf = buffer.data();
	conversion.len = conversion.len_cvt = int(size);
	if (conversion.needed)
		SDL_ConvertAudio(&conversion);
	const int16_t *values = reinterpret_cast<const int16_t *>(buffer.data());
	samples.values.assign(values, values + conversion.len_cvt / 2);
	return samples;
}

const bool s_loader = [] {
	Resources::SetLoader(AudioClip::KIND,
		[](std::string_view name, std::string bytes, const FileSource &) -> std::unique_ptr<Resource> {
			return std::make_unique<AudioClip>(name, bytes);
		});
	return true;
}();

} // namespace

AudioClip::AudioClip(std::string_view name, std::string_view wav) : AudioClip(name, ReadWav(wav)) {}

AudioClip::AudioClip(std::string_view name, Samples samples)
	: Resource(name), m_samples(std::make_shared<const Samples>(std::move(samples))) {}

} // namespace engine
