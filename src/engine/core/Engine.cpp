#include "engine/core/Engine.h"

#include "engine/audio/Audio.h"
#include "engine/core/Clock.h"
#include "engine/core/SceneAccess.h"
#include "engine/core/WhileAway.h"
#include "engine/graphics/Graphics.h"
#include "engine/input/Input.h"
#include "engine/motion/Tweens.h"
#include "engine/resources/Resources.h"
#include "engine/web/Web.h"
#include "engine/widgets/UITouch.h"

#include <algorithm>
#include <chrono>
#include <thread>

namespace engine::Engine {

namespace {
bool s_quitting = false;
bool (*s_mayQuit)(Leaver leaver) = nullptr;
} // namespace

void Start(const EngineSettings &settings) {
	s_quitting = false;
	Clock::Reset();
	if (!settings.dataFolder.empty())
		Resources::Open(settings.dataFolder);
	if (settings.picture && !settings.firstPicture.empty())
		Resources::Prepare("sprite", settings.firstPicture);
	Graphics::Start(settings);
	Input::Reset();
	UITouch::Reset();
	Input::OpenSensors();
	if (settings.sound)
		Audio::Open();
}

static void RunFrame(float seconds) {
	Clock::BeginFrame(seconds);
	Input::Step();
	UITouch::Step();
	Web::Poll();
	Tweens::Step();
	Frame::Start();
	Frame::Update();
	Routines::Step();
	Frame::LateUpdate();
	Frame::Destroy();
	Graphics::Draw();
	Scenes::Step();
	Audio::Step();
}

void Step(float seconds) {
	Graphics::TakeEvents();
	RunFrame(seconds);
}

void Steps(int frames, float seconds) {
	for (int i = 0; i < frames; i++)
		Step(seconds);
}

void Run() {
	// A frame that took very long, as after a sleep of the device, counts as a short one.
	constexpr double LONGEST_FRAME = 1 / 3.0;
	double last = Clock::Stopwatch();
	for (Graphics::TakeEvents(); !s_quitting; Graphics::TakeEvents()) {
		if (Graphics::IsAway()) {
			// What the pause has sent off still gets there.
			Web::Poll();
			WhileAway.Fire();
			std::this_thread::sleep_for(std::chrono::milliseconds(50));
			last = Clock::Stopwatch();
			continue;
		}
		double now = Clock::Stopwatch();
		RunFrame(float(std::min(now - last, LONGEST_FRAME)));
		last = now;
		double rest = 1.0 / std::max(1, Clock::TargetFrameRate()) - (Clock::Stopwatch() - now);
		if (rest > 0)
			std::this_thread::sleep_for(std::chrono::duration<double>(rest));
	}
}

void Quit(Leaver leaver) {
	if (s_quitting)
		return;
	s_quitting = true;
	Frame::Quit();
	s_quitting = !s_mayQuit || s_mayQuit(leaver);
}

void AskBeforeEnd(bool (*mayQuit)(Leaver leaver)) {
	s_mayQuit = mayQuit;
}

bool IsQuitting() {
	return s_quitting;
}

void Pause(bool paused) {
	Frame::Pause(paused);
	Audio::SetPaused(paused);
}

void Stop() {
	s_quitting = true;
	Scenes::Clear();
	Tweens::StopAll();
	Audio::Close();
	Resources::Close();
	Graphics::Stop();
	Web::Shutdown();
}

} // namespace engine::Engine
