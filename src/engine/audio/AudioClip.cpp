/*
 * Decodes WAV files into 16-bit samples and limits how much of them stays in memory. Each line of
 * a clips list becomes a named AudioClip, and names with the same path share one Recording.
 * Prepare starts the reading early; otherwise Data does it at the first use, stores the samples
 * and lets MakeRoom drop idle ones. The list of read recordings and the use counter are shared by
 * all and have no lock, so Data belongs on one thread.
 */
#include "engine/audio/AudioClip.h"

#include "engine/core/Exception.h"
#include "engine/core/Guard.h"
#include "engine/resources/Reading.h"
#include "engine/text/Strings.h"

#include <SDL.h>

#include <algorithm>
#include <functional>
#include <map>
#include <utility>

namespace engine {

// The samples of one file. They are read beside the main thread, and leave the memory when others need the room.
class AudioClip::Recording : public std::enable_shared_from_this<Recording> {
public:
	// The function is kept besides the reading, because MakeRoom needs it to build a new one.
	// m_read must stay declared before m_reading, which is initialised from it.
	explicit Recording(std::function<Samples()> read) : m_read(std::move(read)), m_reading(m_read) {}
	// Has no function to read it again, and never enters s_read, so MakeRoom can't drop it.
	explicit Recording(Samples samples) : m_samples(std::make_shared<const Samples>(std::move(samples))) {}

	void Prepare() { m_reading.Begin(); }
	bool IsReady() const { return m_samples || m_reading.Done(); }

	const std::shared_ptr<const Samples> &Data(const std::string &name) {
		m_lastUse = ++s_uses;
		if (!m_samples) {
			Samples samples;
			// If the reading fails, the samples stay empty and are stored all the same. The clip
			// is then silent, and the file isn't tried again at each call.
			Guarded("sound " + name, [&] { samples = m_reading.Take(); });
			m_samples = std::make_shared<const Samples>(std::move(samples));
			s_read.push_back(weak_from_this());
			MakeRoom();
		}
		return m_samples;
	}

private:
	// The recordings that were played longest ago go first.
	static void MakeRoom() {
		// The list is emptied here and refilled below with what stays, which also sheds recordings
		// that no longer exist.
		std::vector<std::shared_ptr<Recording>> read;
		for (const std::weak_ptr<Recording> &recording : std::exchange(s_read, {}))
			if (std::shared_ptr<Recording> there = recording.lock())
				read.push_back(std::move(there));
		std::ranges::sort(read, std::greater(), &Recording::m_lastUse);
		size_t idleBytes = 0;
		for (const std::shared_ptr<Recording> &recording : read) {
			size_t bytes = recording->m_samples->values.size() * sizeof(int16_t);
			// A count of 1 means that no voice holds the samples. The recording of the current
			// call is spared as well, for Data is about to return a reference to its samples.
			bool isIdle = recording->m_samples.use_count() == 1 && recording->m_lastUse != s_uses;
			// Newest first, idle recordings of 3, 2 and 1 MiB against a limit of 4: the first
			// stays, the second makes 5 and goes. Its bytes remain counted, so the third goes too.
			if (isIdle && bytes && (idleBytes += bytes) > MOST_IDLE_BYTES) {
				recording->m_samples = nullptr;
				// A fresh reading, so that the next Prepare or Data can load the file again.
				recording->m_reading = Reading<Samples>(recording->m_read);
			} else {
				s_read.push_back(recording);
			}
		}
	}

	static inline std::vector<std::weak_ptr<Recording>> s_read;
	static inline uint64_t s_uses = 0;

	std::function<Samples()> m_read;
	Reading<Samples> m_reading;
	std::shared_ptr<const Samples> m_samples;
	uint64_t m_lastUse = 0;
};

namespace {

// A list of names with the file that each one plays.
std::vector<Resources::Part> OpenClips(std::string_view file, const std::string &list,
									   const std::shared_ptr<const FileSource> &source) {
	// Paths in the list are relative to its own folder. Without a slash, rfind gives npos, and
	// adding 1 makes it 0: an empty folder.
	std::string folder(file.substr(0, file.rfind('/') + 1));
	std::map<std::string, std::shared_ptr<AudioClip::Recording>, std::less<>> recordings;
	std::vector<Resources::Part> parts;
	for (std::string_view line : Split(list, '\n')) {
		// Only the first blank divides name from path, so a path may contain blanks. Lines without
		// one are skipped.
		size_t blank = line.find(' ');
		if (blank == line.npos)
			continue;
		std::string name(line.substr(0, blank)), path = folder + std::string(Trim(line.substr(blank)));
		std::shared_ptr<AudioClip::Recording> &recording = recordings[path];
		// The function holds the source too, which keeps it alive for readings long after the list
		// is closed.
		if (!recording)
			recording = std::make_shared<AudioClip::Recording>([path, source] {
				std::string wav;
				if (!source->Read(path, wav))
					throw Exception("there is no sound " + path);
				return AudioClip::ReadWav(wav);
			});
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

AudioClip::AudioClip(std::string_view name, std::shared_ptr<Recording> recording)
	: Resource(name), m_recording(std::move(recording)) {}
AudioClip::AudioClip(std::string_view name, Samples samples)
	: AudioClip(name, std::make_shared<Recording>(std::move(samples))) {}

// The reference is to the recording's own pointer, which MakeRoom may reset later. Whoever plays
// on must copy it.
const std::shared_ptr<const AudioClip::Samples> &AudioClip::Data() const {
	return m_recording->Data(Name());
}

void AudioClip::Prepare() const {
	m_recording->Prepare();
}
bool AudioClip::IsReady() const {
	return m_recording->IsReady();
}

AudioClip::Samples AudioClip::ReadWav(std::string_view wav) {
	SDL_AudioSpec spec;
	uint8_t *bytes = nullptr;
	uint32_t size = 0;
	if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(wav.data(), int(wav.size())), 1, &spec, &bytes, &size))
		throw Exception(std::string("no sound that can be read: ") + SDL_GetError());
	// Frees SDL's buffer on every way out, also when the conversion throws.
	std::unique_ptr<uint8_t, void (*)(uint8_t *)> loaded(bytes, SDL_FreeWAV);

	Samples samples;
	samples.rate = spec.freq;
	// Anything above stereo is mixed down to two channels by the conversion below.
	samples.channels = spec.channels > 1 ? 2 : 1;
	// Already in the wanted form, so the bytes are copied as they are, two to a sample.
	if (spec.format == AUDIO_S16SYS && samples.channels == spec.channels) {
		const int16_t *values = reinterpret_cast<const int16_t *>(bytes);
		samples.values.assign(values, values + size / 2);
		return samples;
	}
	SDL_AudioCVT conversion;
	if (SDL_BuildAudioCVT(&conversion, spec.format, spec.channels, spec.freq, AUDIO_S16SYS, uint8_t(samples.channels),
						  spec.freq) < 0)
		throw Exception(std::string("a sound in an unknown format: ") + SDL_GetError());
	// SDL converts in place, and len_mult says how far the data may grow on the way.
	std::vector<uint8_t> buffer(size_t(size) * size_t(std::max(1, conversion.len_mult)));
	std::copy_n(bytes, size, buffer.begin());
	conversion.buf = buffer.data();
	// len_cvt is preset for the case that nothing needs converting, since only SDL_ConvertAudio
	// would write it. For 1000 bytes of 8-bit mono it becomes 2000, which gives 1000 samples.
	conversion.len = conversion.len_cvt = int(size);
	if (conversion.needed)
		SDL_ConvertAudio(&conversion);
	const int16_t *values = reinterpret_cast<const int16_t *>(buffer.data());
	samples.values.assign(values, values + conversion.len_cvt / 2);
	return samples;
}

} // namespace engine
