// What a dialog costs, and whether anything of it stays behind.

#include "devtools/DialogGallery.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/motion/Tweens.h"
#include "engine/text/Utf.h"
#include "support/Built.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

namespace {

// Three frames run after the load, before a caller takes its first count or time.
void OpenGallery(bool picture) {
	engine::Engine::Start({.dataFolder = BuiltData(), .picture = picture, .window = false, .sound = false});
	engine::Scenes::Load("Dialog_Gallery");
	engine::Engine::Steps(3);
}

int CountObjects() {
	int count = 0;
	// The visitor returns the running count, at least 1, so as a condition it is never false.
	for (const engine::SceneObject *top : engine::Scenes::Roots())
		top->Visit([&](const engine::SceneObject &) { return ++count; });
	return count;
}

void OpenAndClose(const std::string &text) {
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button("A message", text),
					   PopupAdditionMode::ENQUEUE);
	engine::Engine::Step(0.1f);
	// The step above comes first, so that the dialog is in the scene to be found. Hiding it before
	// the next Show keeps the queue from growing.
	engine::Scenes::FindFirst<ModalDialogCounter>()->Get<Component_Lumo_UITransition>()->Hide();
	engine::Engine::Step(0.1f);
}

// Their players stay until the last page has been turned.
void WaitForSounds() {
	// 30 steps of 0.2 s are 6 s of game time.
	engine::Engine::Steps(30, 0.2f);
}

void DialogsOpenAndClose(benchmark::State &state) {
	OpenGallery(false);
	// One whole round before the baseline, so that what the first dialog makes once and keeps
	// doesn't count as left behind.
	OpenAndClose("First");
	WaitForSounds();
	int objects = CountObjects(), tweens = engine::Tweens::CountAll();
	for (auto _ : state)
		OpenAndClose("Something has happened, and the player should know.");
	WaitForSounds();
	// One object left by each dialog would show here as 1000, after the 1000 rounds.
	state.counters["objects_left"] = CountObjects() - objects;
	state.counters["tweens_left"] = engine::Tweens::CountAll() - tweens;
	engine::Engine::Stop();
}
BENCHMARK(DialogsOpenAndClose)->Iterations(1000)->Unit(benchmark::kMillisecond);

// What this thread has worked; a driver that draws in software keeps it waiting as well.
double SecondsOfWork() {
	timespec time;
	clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
	// 2 s and 500000000 ns give 2.5.
	return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

// 200 characters that nobody has seen yet. Compare the slowest frame with that of a dialog whose letters are known.
void DialogWithNewLetters(benchmark::State &state) {
	OpenGallery(true);
	// Steps half a second of game time, 30 frames of 1/60 s, and returns the slowest of them in
	// milliseconds.
	auto slowestFrame = [](const std::string &text) {
		PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button("", text), PopupAdditionMode::REPLACE);
		double slowest = 0;
		for (int frame = 0; frame < 30; frame++) {
			double start = SecondsOfWork();
			engine::Engine::Step(1 / 60.0f);
			slowest = std::max(slowest, SecondsOfWork() - start);
		}
		return slowest * 1000;
	};
	// Its result is dropped: this round only gets the loading out of the way.
	slowestFrame("The first dialog has its pictures to load.");
	double known = 0, unknown = 0;
	// Runs on through all iterations, so no text repeats a letter of an earlier one: 5 times 200
	// characters go from 0x5000 to 0x53E7.
	char32_t next = 0x5000;
	for (auto _ : state) {
		std::string text;
		for (int i = 0; i < 200; i++)
			engine::AppendCharacter(text, next++);
		// The order matters: the first showing makes the letters known, and the second measures
		// the same text again.
		unknown = std::max(unknown, slowestFrame(text));
		known = std::max(known, slowestFrame(text));
	}
	state.counters["slowest_ms"] = unknown;
	state.counters["slowest_known_ms"] = known;
	engine::Engine::Stop();
}
BENCHMARK(DialogWithNewLetters)->Iterations(5)->Unit(benchmark::kMillisecond);

} // namespace
