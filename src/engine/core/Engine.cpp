#include "engine/core/Engine.h"

#include "engine/audio/Audio.h"
#include "engine/core/AfterCallbacks.h"
#include "engine/core/Clock.h"
#include "engine/core/FramePace.h"
#include "engine/core/SceneAccess.h"
#include "engine/core/WhileAway.h"
#include "engine/graphics/Graphics.h"
#include "engine/input/Input.h"
#include "engine/motion/Tweens.h"
#include "engine/resources/Resources.h"
#include "engine/time/DateTime.h"
#include "engine/web/Web.h"
#include "engine/widgets/UITouch.h"

#include <algorithm>
#include <chrono>
#include <optional>
#include <thread>

namespace engine::Engine {

namespace {

bool s_quitting = false;
bool (*s_mayQuit)(Leaver leaver) = nullptr;
bool s_isPaused = false;

// The furthest that the device's clock has been ahead of the frames, and the real time of the frame that saw it.
struct Lead {
	int64_t ticks = 0;
	double seenAt = 0;
};
// There is none before the first frame.
std::optional<Lead> s_lead;

} // namespace

void Start(const EngineSettings &settings) {
	s_quitting = s_isPaused = false;
	s_lead.reset();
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

// While the machine sleeps no frame runs, and only the device's clock shows it afterwards. Everybody then hears of a
// pause at the time of the last frame, and of a resume now, as if the window had been minimised. But the player may be
// in the middle of something, so fingers stay down and sounds go on. A clock that is set forward looks the same.
static void TellOfSleep() {
	constexpr int64_t SHORTEST_SLEEP = 60 * TimeSpan::TICKS_PER_SECOND;
	constexpr double SECONDS_TO_TRUST_A_CLOCK_SET_BACK = 60;
	Lead lead{Clock::UtcLead(), Clock::RealNow()};
	Lead last = s_lead.value_or(lead);
	// A clock that jumps to and fro brings nothing new each time.
	if (lead.ticks < last.ticks && lead.seenAt - last.seenAt < SECONDS_TO_TRUST_A_CLOCK_SET_BACK)
		return;
	s_lead = lead;
	int64_t slept = lead.ticks - last.ticks;
	if (s_isPaused || slept <= SHORTEST_SLEEP)
		return;
	Clock::HoldUtcTicks(Clock::UtcTicks() - slept);
	Frame::Pause(true);
	Clock::ReleaseUtcTicks();
	Frame::Pause(false);
}

static void RunFrame(float seconds) {
	TellOfSleep();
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
	AfterCallbacks.Fire();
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
	FramePace pace;
	for (Graphics::TakeEvents(); !s_quitting; Graphics::TakeEvents()) {
		if (Graphics::IsAway()) {
			// What the pause has sent off still gets there.
			Web::Poll();
			WhileAway.Fire();
			AfterCallbacks.Fire();
			std::this_thread::sleep_for(std::chrono::milliseconds(50));
			last = Clock::Stopwatch();
			continue;
		}
		double now = Clock::Stopwatch();
		RunFrame(float(std::min(now - last, LONGEST_FRAME)));
		last = now;
		double frameRate = FramePace::EvenRate(Clock::TargetFrameRate(), Graphics::DisplayRate());
		double rest = pace.Rest(Clock::Stopwatch(), frameRate);
		std::this_thread::sleep_for(std::chrono::duration<double>(rest));
	}
}

void Quit(Leaver leaver) {
	if (s_quitting)
		return;
	s_quitting = true;
	Frame::Quit();
	AfterCallbacks.Fire();
	s_quitting = !s_mayQuit || s_mayQuit(leaver);
}

void AskBeforeEnd(bool (*mayQuit)(Leaver leaver)) {
	s_mayQuit = mayQuit;
}

bool IsQuitting() {
	return s_quitting;
}

void Pause(bool paused) {
	s_isPaused = paused;
	s_lead = {Clock::UtcLead(), Clock::RealNow()};
	Frame::Pause(paused);
	AfterCallbacks.Fire();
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
