#include "engine/audio/AudioClip.h"

#include "engine/core/Exception.h"
#include "engine/core/Guard.h"
#include "engine/text/Strings.h"

#include <SDL.h>

#include <algorithm>
#include <map>

namespace engine {

namespace {

// A list of names with the file that each one plays.
std::vector<Resources::Part> OpenClips(std::string_view file, const std::string &list,
									   const std::shared_ptr<const FileSource> &source) {
	std::string folder(file.substr(0, file.rfind('/') + 1));
	std::map<std::string, std::shared_ptr<AudioClip::Recording>, std::less<>> recordings;
	std::vector<Resources::Part> parts;
	for (std::string_view line : Split(list, '\n')) {
		size_t blank = line.find(' ');
		if (blank == line.npos)
			continue;
		std::string name(line.substr(0, blank)), path = folder + std::string(Trim(line.substr(blank)));
		std::shared_ptr<AudioClip::Recording> &recording = recordings[path];
		if (!recording) {
			recording = std::make_shared<AudioClip::Recording>();
			recording->reading = Reading<AudioClip::Samples>([path, source] {
				std::string wav;
				if (!source->Read(path, wav))
					throw Exception("there is no sound " + path);
				return AudioClip::ReadWav(wav);
			});
		}
		parts.push_back(
			{AudioClip::KIND, name, [name, recording] { return std::make_unique<AudioClip>(name, recording); }});
	}
	return parts;
}

const bool s_opener = [] {
	Resources::SetOpener("clips", OpenClips);
	return true;
}();

} // namespace

AudioClip::AudioClip(std::string_view name, Samples samples)
	: Resource(name), m_recording(std::make_shared<Recording>()) {
	m_recording->samples = std::make_shared<const Samples>(std::move(samples));
}

const std::shared_ptr<const AudioClip::Samples> &AudioClip::Data() const {
	Recording &recording = *m_recording;
	if (!recording.samples) {
		Samples samples;
		Guarded("sound " + Name(), [&] { samples = recording.reading.Take(); });
		recording.samples = std::make_shared<const Samples>(std::move(samples));
	}
	return recording.samples;
}

AudioClip::Samples AudioClip::ReadWav(std::string_view wav) {
	SDL_AudioSpec spec;
	uint8_t *bytes = nullptr;
	uint32_t size = 0;
	if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(wav.data(), int(wav.size())), 1, &spec, &bytes, &size))
		throw Exception(std::string("no sound that can be read: ") + SDL_GetError());
	std::unique_ptr<uint8_t, void (*)(uint8_t *)> loaded(bytes, SDL_FreeWAV);

	Samples samples;
	samples.rate = spec.freq;
	samples.channels = spec.channels > 1 ? 2 : 1;
	if (spec.format == AUDIO_S16SYS && samples.channels == spec.channels) {
		const int16_t *values = reinterpret_cast<const int16_t *>(bytes);
		samples.values.assign(values, values + size / 2);
		return samples;
	}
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

} // namespace engine
