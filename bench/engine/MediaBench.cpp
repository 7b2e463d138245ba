// What motion, sound, particles and picking cost in a frame.

#include "engine/audio/Audio.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/SoundCard.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Colliders.h"
#include "engine/motion/Tweens.h"
#include "engine/particles/ParticleSystem.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

using namespace engine;

namespace {

struct Quiet {
	Quiet() { Engine::Start({.dataFolder = "", .picture = false, .sound = false}); }
	~Quiet() { Engine::Stop(); }
};

// A frame of running tweens: bobbing, swaying and breathing objects.
void BM_Tweens(benchmark::State &state) {
	Quiet engine;
	int count = int(state.range(0));
	for (int i = 0; i < count; i++) {
		Ref<SceneObject> object = SceneObject::Create("Bobbing");
		TweenSettings settings{
			.name = "Idle", .time = 1 + 0.001f * float(i), .ease = EaseType::InOutQuad, .loop = LoopType::PingPong};
		if (i % 3 == 0)
			Tweens::MoveBy(object, {0, 0.2f}, settings);
		else if (i % 3 == 1)
			Tweens::RotateBy(object, 5, settings);
		else
			Tweens::ScaleBy(object, {1.1f, 1.1f}, settings);
	}
	for (auto _ : state) {
		Clock::BeginFrame(1 / 60.0f);
		Tweens::Step();
	}
	state.counters["tweens"] = Tweens::CountAll();
}
BENCHMARK(BM_Tweens)->Arg(10000)->Unit(benchmark::kMillisecond);

// The frame in which that many sounds start, with the card's thread at work.
void BM_StartSounds(benchmark::State &state) {
	Quiet engine;
	SDL_SetHint("SDL_AUDIODRIVER", "dummy");
	Audio::Open();
	while (!SoundCard::IsOpen())
		Audio::Step();
	AudioClip clip("Coin", AudioClip::Samples{44100, 2, std::vector<int16_t>(44100, 1000)});
	Ref<AudioSource> source = SceneObject::Create("Player")->Add<AudioSource>();
	for (auto _ : state) {
		for (int i = 0; i < state.range(0); i++)
			source->PlayOneShot(&clip);
		Clock::BeginFrame(1 / 60.0f);
		Audio::Step();
		state.PauseTiming();
		state.counters["sounds"] = Audio::PlayingCount();
		source->Stop();
		Audio::Step();
		state.ResumeTiming();
	}
}
BENCHMARK(BM_StartSounds)->Arg(100)->Unit(benchmark::kMillisecond);

// What the card's thread does for one block of 512 frames, 12 ms of sound.
void BM_MixSounds(benchmark::State &state) {
	Quiet engine;
	AudioClip clip("Coin", AudioClip::Samples{44100, 2, std::vector<int16_t>(441000, 1000)});
	Ref<AudioSource> source = SceneObject::Create("Player")->Add<AudioSource>();
	source->loop = true;
	for (int i = 0; i < state.range(0); i++)
		source->PlayOneShot(&clip);
	Engine::Step(1 / 60.0f);
	std::vector<float> output(1024);
	for (auto _ : state)
		Audio::Render(output.data(), 512, 44100);
	state.counters["sounds"] = double(state.range(0));
}
BENCHMARK(BM_MixSounds)->Arg(100)->Unit(benchmark::kMillisecond);

// A finger that drags over a board on which every object has moved since the last frame.
void BM_Picking(benchmark::State &state) {
	Quiet engine;
	std::vector<Ref<SceneObject>> objects;
	for (int i = 0; i < state.range(0); i++) {
		objects.push_back(SceneObject::Create("Object"));
		objects.back()->Add<BoxCollider>();
	}
	float shift = 0;
	size_t hits = 0;
	for (auto _ : state) {
		shift += 0.001f;
		for (size_t i = 0; i < objects.size(); i++)
			objects[i]->SetLocalPosition({float(i % 50) * 0.7f + shift, float(i / 50) * 0.7f, float(i)});
		hits = Picking::AllHitsAt({10 + shift, 10}).size();
	}
	state.counters["colliders"] = double(state.range(0));
	state.counters["hits"] = double(hits);
}
BENCHMARK(BM_Picking)->Arg(2000)->Unit(benchmark::kMillisecond);

// A frame of flying particles, without drawing them.
void BM_Particles(benchmark::State &state) {
	Quiet engine;
	Ref<ParticleSystem> system = SceneObject::Create("Sparks")->Add<ParticleSystem>();
	system->rate = 0;
	system->maxParticles = int(state.range(0));
	system->lifetime = 1e9f;
	system->gravity = 1;
	system->Emit(int(state.range(0)));
	for (auto _ : state)
		Engine::Step(1 / 60.0f);
	state.counters["particles"] = system->ParticleCount();
}
BENCHMARK(BM_Particles)->Arg(5000)->Unit(benchmark::kMillisecond);

} // namespace
