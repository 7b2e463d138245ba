// What it costs to draw many sprites, and to show the first picture.

#include "../NewProcess.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/text/TextMesh.h"
#include "engine/text/Utf.h"
#include "support/GraphicsCard.h"

#include <GLES2/gl2.h>
#include <SDL.h>
#include <benchmark/benchmark.h>

#include <cmath>

using namespace engine;

namespace {

Ref<Camera> AddCamera() {
	Ref<SceneObject> object = SceneObject::Create("Camera");
	object->SetPosition({0, 0, -10});
	return object->Add<Camera>();
}

// Everything from the start on. The driver's libraries are loaded only once in each process.
double SecondsOfNewProcess(void (*work)()) {
	return InNewProcess([work] {
		double start = Clock::Stopwatch();
		work();
		return Clock::Stopwatch() - start;
	});
}

void ShowFirstFrame() {
	char *base = SDL_GetBasePath();
	Engine::Start(
		{.dataFolder = std::string(base) + "data", .firstPicture = "Splash", .window = false, .sound = false});
	Scenes::Load("First");
	// The first frame ends with the new scene, the second one shows it.
	Engine::Steps(2);
	glFinish();
}

// The same for somebody who only clears the screen.
void ShowNothing() {
	SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
	SDL_InitSubSystem(SDL_INIT_VIDEO);
	SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
	SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
	SDL_GL_CreateContext(SDL_CreateWindow("", 0, 0, 1280, 720, SDL_WINDOW_OPENGL));
	glClear(GL_COLOR_BUFFER_BIT);
	glFinish();
}

void FirstFrame(benchmark::State &state) {
	double best = 60, bare = 60;
	for (auto _ : state) {
		double seconds = SecondsOfNewProcess(ShowFirstFrame);
		state.SetIterationTime(seconds);
		best = std::min(best, seconds);
		bare = std::min(bare, SecondsOfNewProcess(ShowNothing));
	}
	state.counters["best ms"] = best * 1000;
	state.counters["empty window ms"] = bare * 1000;
}
BENCHMARK(FirstFrame)->UseManualTime()->Iterations(5)->Unit(benchmark::kMillisecond);

void FrameOf5000Sprites(benchmark::State &state) {
	PretendGraphicsCard();
	Engine::Start({.window = false, .sound = false});
	AddCamera();
	std::vector<std::unique_ptr<Texture>> atlases;
	std::vector<std::unique_ptr<Sprite>> sprites;
	for (int i = 0; i < 6; i++) {
		atlases.push_back(
			std::make_unique<Texture>("Atlas", Picture{256, 256, std::vector<uint8_t>(256 * 256 * 4, 200)}));
		sprites.push_back(std::make_unique<Sprite>("Sprite", atlases.back().get(), Rect{8, 8, 16, 16}));
	}
	std::vector<Ref<SceneObject>> objects;
	for (int i = 0; i < 5000; i++) {
		Ref<SceneObject> object = SceneObject::Create("Sprite");
		object->Add<SpriteRenderer>()->sprite = sprites[size_t(i) % sprites.size()].get();
		objects.push_back(object);
	}
	float time = 0;
	double best = 1;
	for (auto _ : state) {
		time += 1 / 60.0f;
		for (size_t i = 0; i < objects.size(); i++)
			objects[i]->SetPosition(
				{std::sin(time + float(i)) * 8, std::cos(time * 0.7f + float(i)) * 4.5f, float(i % 97)});
		Engine::Step(1 / 60.0f);
		state.SetIterationTime(Graphics::LastFrame().seconds);
		best = std::min(best, Graphics::LastFrame().seconds);
	}
	// What it takes when the machine does nothing else.
	state.counters["best ms"] = best * 1000;
	state.counters["draw calls"] = Graphics::LastFrame().drawCalls;
	state.counters["sprites"] = Graphics::LastFrame().quads;
	Engine::Stop();
}
BENCHMARK(FrameOf5000Sprites)->UseManualTime()->Iterations(200)->Unit(benchmark::kMillisecond);

// 200 Chinese characters that were never drawn before, in a dialog that opens: the longest frame counts.
void FramesOfNewText(benchmark::State &state) {
	Engine::Start({.window = false, .sound = false});
	AddCamera();
	Ref<TextMesh> text = SceneObject::Create("Text")->Add<TextMesh>();
	text->SetStyle({.size = 0.3f, .width = 14});
	text->SetText("龙");
	Engine::Steps(5);
	char32_t next = 0x4E00;
	double longest = 0;
	for (auto _ : state) {
		std::string characters;
		for (int i = 0; i < 200; i++)
			AppendCharacter(characters, next++);
		double worst = 0;
		for (int frame = 0; frame < 20; frame++) {
			double start = Clock::Stopwatch();
			if (frame == 0)
				text->SetText(characters);
			Engine::Step(1 / 60.0f);
			worst = std::max(worst, Clock::Stopwatch() - start);
			// Without a window nothing else waits until the frame is seen.
			glFinish();
		}
		state.SetIterationTime(worst);
		longest = std::max(longest, worst);
	}
	state.counters["longest ms"] = longest * 1000;
	Engine::Stop();
}
BENCHMARK(FramesOfNewText)->UseManualTime()->Iterations(20)->Unit(benchmark::kMillisecond);

} // namespace
