#include "engine/audio/SoundCard.h"

#include "engine/audio/Audio.h"
#include "engine/core/Clock.h"
#include "engine/log/Log.h"

#include <SDL.h>
#include <dlfcn.h>

#include <chrono>
#include <future>
#include <optional>
#include <string>
#include <thread>
#include <utility>

namespace engine::SoundCard {

namespace {

struct Card {
	SDL_AudioDeviceID device = 0;
	// How SDL reaches the card.
	const char *driver = nullptr;
	// Why there is no card.
	std::string failure;
};

bool s_isWanted = false;
Card s_card;
std::future<Card> s_next;
std::optional<double> s_nextTry;

// The system's library prints each card that it tries in vain, unless there is somebody whom it can tell.
void Ignore(const char *file, int line, const char *function, int error, const char *format, ...) {}

void HushLibrary() {
	void *library = dlopen("libasound.so.2", RTLD_LAZY);
	void *tell = library ? dlsym(library, "snd_lib_error_set_handler") : nullptr;
	if (tell)
		reinterpret_cast<int (*)(decltype(&Ignore))>(tell)(Ignore);
}

// SDL begins anew each time, for its connection to a sound server ends with that server. Nothing is heard until the
// card is unpaused.
Card Find(const char *driver) {
	SDL_AudioQuit();
	// Another way to the card would take it from the sound server that is just coming back.
	if (SDL_AudioInit(driver) != 0)
		return {.driver = driver, .failure = SDL_GetError()};
	static int s_rate;
	SDL_AudioSpec wanted{};
	wanted.freq = 44100;
	wanted.format = AUDIO_F32SYS;
	wanted.channels = 2;
	// With less the music crackles while the machine is busy. A sound comes some 45 ms after its tap.
	wanted.samples = 2048;
	wanted.callback = [](void *, uint8_t *output, int bytes) {
		Audio::Render(reinterpret_cast<float *>(output), size_t(bytes) / sizeof(float) / 2, s_rate);
	};
	SDL_AudioSpec got;
	SDL_AudioDeviceID device = SDL_OpenAudioDevice(nullptr, 0, &wanted, &got, SDL_AUDIO_ALLOW_FREQUENCY_CHANGE);
	if (!device)
		return {.driver = driver, .failure = SDL_GetError()};
	s_rate = got.freq;
	return {.device = device, .driver = SDL_GetCurrentAudioDriver()};
}

Card Leave(const char *) {
	SDL_AudioQuit();
	return {};
}

// Does the work on a thread of its own, once the last such thread is done. One that hangs ends with the program.
void Begin(Card (*work)(const char *driver)) {
	std::packaged_task<Card()> task([last = std::move(s_next), driver = s_card.driver, work] {
		if (last.valid())
			last.wait();
		Card card = work(driver);
		// SDL keeps an error for each thread, and lets go of it by itself only in threads of its own.
		SDL_TLSCleanup();
		return card;
	});
	s_next = task.get_future();
	std::thread(std::move(task)).detach();
}

void Take(Card card) {
	// Without a card at the start there is seldom one later.
	constexpr double SECONDS_TO_A_LOST_CARD = 5, SECONDS_TO_A_FIRST_CARD = 60;
	if (card.device)
		SDL_PauseAudioDevice(card.device, 0);
	else
		s_nextTry = Clock::RealNow() + (card.driver ? SECONDS_TO_A_LOST_CARD : SECONDS_TO_A_FIRST_CARD);
	if (card.failure != s_card.failure && !card.failure.empty())
		Log::Info("No sound: " + card.failure);
	s_card = std::move(card);
}

} // namespace

void Open() {
	if (std::exchange(s_isWanted, true))
		return;
	HushLibrary();
	Begin(Find);
}

void Close() {
	constexpr std::chrono::seconds PATIENCE(1);
	if (!std::exchange(s_isWanted, false))
		return;
	Begin(Leave);
	s_next.wait_for(PATIENCE);
	s_card = {};
	s_nextTry.reset();
}

bool IsOpen() {
	return s_card.device != 0;
}

void SetPaused(bool paused) {
	if (IsOpen())
		SDL_PauseAudioDevice(s_card.device, paused);
}

void Step() {
	if (!s_isWanted)
		return;
	if (IsOpen() && SDL_GetAudioDeviceStatus(s_card.device) == SDL_AUDIO_STOPPED) {
		s_card.device = 0;
		Begin(Find);
	} else if (s_next.valid() && s_next.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
		Take(s_next.get());
	} else if (s_nextTry && Clock::RealNow() >= *s_nextTry) {
		s_nextTry.reset();
		Begin(Find);
	}
}

} // namespace engine::SoundCard
