/*
 * Keeps the voices of all sources on a clock of their own and passes them to the mixer once per
 * frame. Begin adds a voice and lists its source in s_sources; Play and Stop remove voices and
 * leave their ids in s_ended. Audio::Step then moves the voices on, drops those that are through,
 * and under the mixer's lock ends the old ones and sends the rest. Only the mixer is shared with
 * the card's thread; the lists here have no lock and belong to the main thread.
 */
#include "engine/audio/AudioSource.h"

#include "engine/audio/Audio.h"
#include "engine/audio/Mixer.h"
#include "engine/audio/SoundCard.h"
#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// The card's thread may still play from the mixer when the program ends, so the mixer is never destroyed.
Mixer &TheMixer() {
	static Mixer &s_mixer = *new Mixer;
	return s_mixer;
}

bool s_paused = false;
// Only ever counts up, because the mixer keeps its voices sorted by id.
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
			// Pitch doesn't shorten the wait. With pitch 2 and a frame of 0.1 s, -0.5 becomes
			// -0.4, while 0.2 becomes 0.4.
			voice.time += double(Clock::RealDelta()) * (before < 0 ? 1 : double(source.pitch));
			// Wrapped before the removal below, which would otherwise take a looping voice: in a
			// clip of 2 s, 2.1 becomes 0.1.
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
			// The lower bound prevents a division by zero when both distances are equal.
			float range = std::max(source.farDistance - source.nearDistance, 0.001f);
			// With distances of 5 and 30, a source 17.5 away gets (30 - 17.5) / 25 = 0.5.
			float near = std::clamp((source.farDistance - way.Length()) / range, 0.0f, 1.0f);
			// Never wholly on one side, for that is unpleasant with headphones.
			float side = std::clamp(way.x / std::max(source.farDistance, 0.001f), -0.7f, 0.7f) * source.placed;
			// Blends between no fading and full fading: 0.5 at half placement becomes 0.75.
			near = 1 + (near - 1) * source.placed;
			// Only the far side gets quieter. A side of 0.5 halves the left and leaves the right
			// as it is.
			left *= near * std::min(1.0f, 1 - side);
			right *= near * std::min(1.0f, 1 + side);
		}
		for (AudioSource::Voice &voice : source.m_voices) {
			Mixer::Voice sent{voice.id,     voice.samples, left * voice.volumeFactor, right * voice.volumeFactor,
							  source.pitch, source.loop,   IsResting(source)};
			// With a card, the mixer keeps its own position and takes the time only for new
			// voices. Without one, Step has just emptied the mixer, so each voice is set anew at
			// the time of this clock.
			TheMixer().Set(sent, voice.isNew || !SoundCard::IsOpen(), voice.time);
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
	// s_sources holds bare pointers, so a source must be off the list before it is gone.
	Stop();
}

void AudioSource::Start() {
	// A clip that was already started by hand isn't begun a second time.
	if (playAtStart && m_voices.empty())
		Play();
}

void AudioSource::Begin(Ref<AudioClip> started, float volumeFactor, float delay, bool isOwnClip) {
	// A clip without frames is refused, because the wrapping in Advance divides by its length and
	// the mixer needs at least one frame.
	if (!started || !started->Data()->Frames() || !Enabled() || !Object()->IsActive())
		return;
	// Must come before the voice is added: only a source without voices is unlisted, and this
	// keeps it from being listed twice.
	if (m_voices.empty())
		s_sources.push_back(this);
	Voice &voice = m_voices.emplace_back();
	voice.id = ++s_lastVoice;
	voice.samples = started->Data();
	voice.volumeFactor = volumeFactor;
	// A delay of 0.5 starts at -0.5, and the voice is heard from 0 on. Negative delays count as
	// none.
	voice.time = -double(std::max(delay, 0.0f));
	voice.isOwnClip = isOwnClip;
}

// Replaces the source's own clip and lets its one-shots play on.
void AudioSource::Play(float delay) {
	m_paused = false;
	for (const Voice &voice : m_voices)
		if (voice.isOwnClip)
			s_ended.push_back(voice.id);
	std::erase_if(m_voices, [](const Voice &voice) { return voice.isOwnClip; });
	// Unlisted for the moment, as Begin lists a source without voices again, or refuses and leaves
	// it off.
	if (m_voices.empty())
		std::erase(s_sources, this);
	Begin(clip, 1, delay, true);
}

void AudioSource::Play(Ref<AudioClip> played, float delay) {
	// Stays set, so a later Play without a clip repeats this one.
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
	// Lifted even when nothing plays, or the next one-shot would begin paused.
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

void Open() {
	SoundCard::Open();
}

void Close() {
	// Before the lock is taken, for the card's thread may need it to finish a last Render, and
	// closing waits for that thread.
	SoundCard::Close();
	auto lock = TheMixer().Lock();
	TheMixer().EndAll();
	s_paused = false;
}

void SetVolume(float volume) {
	auto lock = TheMixer().Lock();
	TheMixer().SetVolume(std::clamp(volume, 0.0f, 1.0f));
}

void SetPaused(bool paused) {
	s_paused = paused;
	SoundCard::SetPaused(paused);
}

int PlayingCount() {
	int count = 0;
	for (const AudioSource *source : s_sources)
		count += AudioStep::Count(*source);
	return count;
}

void Step() {
	// Voices don't age while paused, and ids in s_ended wait for the next full step.
	if (s_paused)
		return;
	// First, so that the card's state is up to date for the decisions below.
	SoundCard::Step();
	for (AudioSource *source : s_sources)
		if (!AudioStep::IsResting(*source))
			AudioStep::Advance(*source);
	std::erase_if(s_sources, [](const AudioSource *source) { return !AudioStep::HasVoices(*source); });

	// The listener that was enabled last counts.
	Vec2 listener = s_listeners.empty() ? Vec2() : s_listeners.back()->Object()->Position().XY();
	auto lock = TheMixer().Lock();
	// A voice that was begun and stopped between two steps never reached the mixer, which ignores
	// its id.
	for (uint32_t id : s_ended)
		TheMixer().End(id);
	s_ended.clear();
	TheMixer().Tidy();
	// Nobody listens, so what a test renders follows this clock alone.
	if (!SoundCard::IsOpen())
		TheMixer().EndAll();
	for (AudioSource *source : s_sources)
		AudioStep::Send(*source, listener, !s_listeners.empty());
}

void Render(float *output, size_t frames, int rate) {
	// Takes the mixer's lock itself, so it must not be called while holding it.
	TheMixer().Render(output, frames, rate);
}

} // namespace Audio

} // namespace engine
