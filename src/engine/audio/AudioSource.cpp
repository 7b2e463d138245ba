#include "engine/audio/AudioSource.h"

#include "engine/audio/Audio.h"
#include "engine/audio/Mixer.h"
#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "engine/log/Log.h"
#include "engine/log/LogSink.h"

#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <future>
#include <optional>
#include <string>

namespace engine {

namespace {

Mixer &TheMixer() {
	static Mixer mixer;
	return mixer;
}

SDL_AudioDeviceID s_device = 0;
// How SDL reaches the card.
const char *s_driver = nullptr;
// The way to the card, also back to one that has gone, as when the system's sound server is restarted; and when to try
// it again.
std::future<SDL_AudioDeviceID> s_return;
std::optional<double> s_nextTry;
bool s_paused = false;
uint32_t s_lastVoice = 0;
// The sources that have sounds on their way.
std::vector<AudioSource *> s_sources;
std::vector<AudioListener *> s_listeners;
// Voices that were ended since the last step.
std::vector<uint32_t> s_ended;

} // namespace

// The part of the frame in which sources move on and are heard.
struct AudioStep {
	static void Advance(AudioSource &source) {
		for (AudioSource::Voice &voice : source.m_voices) {
			// A new one begins with the next frame.
			if (voice.isNew)
				continue;
			double before = voice.time;
			voice.time += double(Clock::RealDelta()) * (before < 0 ? 1 : double(source.pitch));
			if (source.loop && voice.time >= Length(voice))
				voice.time = std::fmod(voice.time, Length(voice));
		}
		std::erase_if(source.m_voices, [](const AudioSource::Voice &voice) { return voice.time >= Length(voice); });
	}

	static void Send(AudioSource &source, Vec2 listener, bool hasListener) {
		float left = source.mute ? 0 : source.volume;
		float right = left;
		if (hasListener && source.placed > 0) {
			Vec2 way = source.Object()->Position().XY() - listener;
			float range = std::max(source.farDistance - source.nearDistance, 0.001f);
			float near = std::clamp((source.farDistance - way.Length()) / range, 0.0f, 1.0f);
			// Never wholly on one side, for that is unpleasant with headphones.
			float side = std::clamp(way.x / std::max(source.farDistance, 0.001f), -0.7f, 0.7f) * source.placed;
			near = 1 + (near - 1) * source.placed;
			left *= near * std::min(1.0f, 1 - side);
			right *= near * std::min(1.0f, 1 + side);
		}
		for (AudioSource::Voice &voice : source.m_voices) {
			Mixer::Voice sent{voice.id,     voice.samples, left * voice.volumeFactor, right * voice.volumeFactor,
							  source.pitch, source.loop,   IsResting(source)};
			TheMixer().Set(sent, voice.isNew || !s_device, voice.time);
			voice.isNew = false;
		}
	}

	static bool IsResting(const AudioSource &source) { return source.m_paused || !source.IsActiveAndEnabled(); }
	static bool HasVoices(const AudioSource &source) { return !source.m_voices.empty(); }
	static int Count(const AudioSource &source) { return int(source.m_voices.size()); }

private:
	static double Length(const AudioSource::Voice &voice) {
		return double(voice.samples->Frames()) / voice.samples->rate;
	}
};

AudioSource::~AudioSource() {
	Stop();
}

void AudioSource::Start() {
	if (playAtStart && m_voices.empty())
		Play();
}

void AudioSource::Begin(Ref<AudioClip> started, float volumeFactor, float delay, bool isOwnClip) {
	if (!started || !started->Data()->Frames() || !Enabled() || !Object()->IsActive())
		return;
	if (m_voices.empty())
		s_sources.push_back(this);
	Voice &voice = m_voices.emplace_back();
	voice.id = ++s_lastVoice;
	voice.samples = started->Data();
	voice.volumeFactor = volumeFactor;
	voice.time = -double(std::max(delay, 0.0f));
	voice.isOwnClip = isOwnClip;
}

void AudioSource::Play(float delay) {
	m_paused = false;
	for (const Voice &voice : m_voices)
		if (voice.isOwnClip)
			s_ended.push_back(voice.id);
	std::erase_if(m_voices, [](const Voice &voice) { return voice.isOwnClip; });
	if (m_voices.empty())
		std::erase(s_sources, this);
	Begin(clip, 1, delay, true);
}

void AudioSource::Play(Ref<AudioClip> played, float delay) {
	clip = played;
	Play(delay);
}

void AudioSource::PlayOneShot(Ref<AudioClip> played, float volumeFactor) {
	Begin(played, volumeFactor, 0, false);
}

void AudioSource::Pause() {
	m_paused = true;
}
void AudioSource::UnPause() {
	m_paused = false;
}

void AudioSource::Stop() {
	m_paused = false;
	if (m_voices.empty())
		return;
	for (const Voice &voice : m_voices)
		s_ended.push_back(voice.id);
	m_voices.clear();
	std::erase(s_sources, this);
}

bool AudioSource::IsPlaying() const {
	return !m_voices.empty() && !AudioStep::IsResting(*this);
}

float AudioSource::Time() const {
	auto own = std::ranges::find_if(m_voices, &Voice::isOwnClip);
	return own == m_voices.end() ? 0 : float(std::max(own->time, 0.0));
}

void AudioSource::Describe(Description<AudioSource> &d) {
	d.Field("clip", &AudioSource::clip);
	d.Field("volume", &AudioSource::volume);
	d.Field("pitch", &AudioSource::pitch);
	d.Field("loop", &AudioSource::loop);
	d.Field("mute", &AudioSource::mute);
	d.Field("playAtStart", &AudioSource::playAtStart);
	d.Field("placed", &AudioSource::placed);
	d.Field("nearDistance", &AudioSource::nearDistance);
	d.Field("farDistance", &AudioSource::farDistance);
	d.Operation("Pause", &AudioSource::Pause);
	d.Operation("UnPause", &AudioSource::UnPause);
	d.Operation("Stop", &AudioSource::Stop);
}
REGISTER_COMPONENT(AudioSource)

void AudioListener::OnEnable() {
	s_listeners.push_back(this);
}
void AudioListener::OnDisable() {
	std::erase(s_listeners, this);
}
void AudioListener::Describe(Description<AudioListener> &) {}
REGISTER_COMPONENT(AudioListener)

namespace Audio {

// SDL begins anew each time, for its connection to a sound server ends with that server. Nothing is heard until the
// card is unpaused.
static SDL_AudioDeviceID OpenCard() {
	Log::Hush hush;
	SDL_AudioQuit();
	// Another way to the card would take it from the sound server that is just coming back.
	if (SDL_AudioInit(s_driver) != 0)
		return 0;
	SDL_AudioSpec wanted{};
	wanted.freq = 44100;
	wanted.format = AUDIO_F32SYS;
	wanted.channels = 2;
	// With less the music crackles while the machine is busy. A sound comes some 45 ms after its tap.
	wanted.samples = 2048;
	static int s_rate;
	wanted.callback = [](void *, uint8_t *output, int bytes) {
		TheMixer().Render(reinterpret_cast<float *>(output), size_t(bytes) / sizeof(float) / 2, s_rate);
	};
	SDL_AudioSpec got;
	SDL_AudioDeviceID device = SDL_OpenAudioDevice(nullptr, 0, &wanted, &got, SDL_AUDIO_ALLOW_FREQUENCY_CHANGE);
	if (device)
		s_rate = got.freq;
	return device;
}

// To leave a card takes several frames, and a sound server may let whoever comes wait, so a thread does both.
static std::future<SDL_AudioDeviceID> OpenCardMeanwhile() {
	return std::async(std::launch::async, [] {
		SDL_AudioDeviceID device = OpenCard();
		if (!device && !s_driver)
			Log::Info(std::string("No sound: ") + SDL_GetError());
		// SDL keeps an error for each thread, and lets go of it by itself only in threads of its own.
		SDL_TLSCleanup();
		return device;
	});
}

static void TakeCard() {
	constexpr double SECONDS_BETWEEN_TRIES = 5;
	s_device = s_return.get();
	if (s_device) {
		s_driver = SDL_GetCurrentAudioDriver();
		SDL_PauseAudioDevice(s_device, 0);
	} else if (s_driver) {
		s_nextTry = Clock::RealNow() + SECONDS_BETWEEN_TRIES;
	}
}

bool Open() {
	// The game doesn't wait longer for a sound server that hangs, and is heard as soon as that answers.
	constexpr std::chrono::seconds PATIENCE(2);
	if (s_device)
		return true;
	s_driver = nullptr;
	s_return = OpenCardMeanwhile();
	if (s_return.wait_for(PATIENCE) == std::future_status::ready)
		TakeCard();
	return s_device != 0;
}

static void ReturnToLostCard() {
	if (s_device && SDL_GetAudioDeviceStatus(s_device) == SDL_AUDIO_STOPPED) {
		s_device = 0;
		s_return = OpenCardMeanwhile();
	} else if (s_return.valid() && s_return.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
		TakeCard();
	} else if (s_nextTry && Clock::RealNow() >= *s_nextTry) {
		s_nextTry.reset();
		s_return = OpenCardMeanwhile();
	}
}

void Close() {
	if (s_return.valid())
		s_return.get();
	SDL_AudioQuit();
	s_device = 0;
	s_nextTry.reset();
	TheMixer().EndAll();
	s_paused = false;
}

void SetVolume(float volume) {
	auto lock = TheMixer().Lock();
	TheMixer().SetVolume(std::clamp(volume, 0.0f, 1.0f));
}

void SetPaused(bool paused) {
	s_paused = paused;
	if (s_device)
		SDL_PauseAudioDevice(s_device, paused);
}

int PlayingCount() {
	int count = 0;
	for (const AudioSource *source : s_sources)
		count += AudioStep::Count(*source);
	return count;
}

void Step() {
	if (s_paused)
		return;
	ReturnToLostCard();
	for (AudioSource *source : s_sources)
		if (!AudioStep::IsResting(*source))
			AudioStep::Advance(*source);
	std::erase_if(s_sources, [](const AudioSource *source) { return !AudioStep::HasVoices(*source); });

	Vec2 listener = s_listeners.empty() ? Vec2() : s_listeners.back()->Object()->Position().XY();
	auto lock = TheMixer().Lock();
	for (uint32_t id : s_ended)
		TheMixer().End(id);
	s_ended.clear();
	TheMixer().Tidy();
	// Nobody listens, so what a test renders follows this clock alone.
	if (!s_device)
		TheMixer().EndAll();
	for (AudioSource *source : s_sources)
		AudioStep::Send(*source, listener, !s_listeners.empty());
}

void Render(float *output, size_t frames, int rate) {
	TheMixer().Render(output, frames, rate);
}

} // namespace Audio

} // namespace engine
