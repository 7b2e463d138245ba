// The large camp with every feature at work in it at once.

#include "../NewProcess.h"
#include "../level/LargeCamp.h"
#include "engine/graphics/Graphics.h"
#include "engine/text/Numbers.h"
#include "support/DataFolder.h"
#include "support/Dragons.h"
#include "support/GraphicsCard.h"
#include "support/Touches.h"
#include "support/services/LiveEvents.h"
#include "support/services/Offers.h"

#include <algorithm>
#include <ctime>

namespace {

constexpr int FRAMES_A_MINUTE = 60 * 60;

// Thirty dragons work and sleep, the rewards count down, an offer runs, and a live event is played in the camp.
void FurnishCamp(benchmark::State &state) {
	constexpr const char *BREEDS[] = {"Crimson", "Grass", "Rock", "Sharp", "Butterfly", "Pegasus", "Moon"};
	EnterCamp(state);
	for (int i = 0; i < 30; i++)
		Hatch(std::string("Dragon_") + BREEDS[i % 7] + "_" + engine::ToText(1 + i % 4) + "_Root");
	for (int i = 0; i < 3; i++)
		Journey::Put("MonsterHouse_1");
	BringClockRewards();
	AssignOffer("measured");
	CloseOfferDialogs();
	TestEvent::MakeCurrent(TestEvent::DataForCamp());
	Journey::Run(10, 0.1f);
	Tap("Modals/Close");
	Journey::Run(5, 0.1f);
	TakePicture("whole-camp");
}

void HourOfTheWholeCamp(benchmark::State &state) {
	PretendGraphicsCard();
	FurnishCamp(state);
	engine::Graphics::Capture();
	state.counters["draw calls"] = engine::Graphics::LastFrame().drawCalls;
	double hardestMinute = 0, worstFrame = 0;
	for (auto _ : state) {
		double minute = 0;
		for (int frame = 0; frame < FRAMES_A_MINUTE; frame++) {
			double work = WorkOfAFrame();
			minute += work;
			worstFrame = std::max(worstFrame, work);
		}
		hardestMinute = std::max(hardestMinute, minute);
		// A dialog that stops the game would make the figures look good.
		if (engine::Clock::TimeScale() == 0)
			state.SkipWithError("the game stands still");
	}
	state.counters["frame ms"] = hardestMinute / FRAMES_A_MINUTE;
	state.counters["worst frame ms"] = worstFrame;
}
BENCHMARK(HourOfTheWholeCamp)->Iterations(60)->Unit(benchmark::kMillisecond);

// The milliseconds of all processors for a drawn frame of the camp.
double WorkOfADrawnFrame(benchmark::State &state) {
	constexpr int PICTURES = 10, FRAMES_OF_A_PICTURE = 2;
	DataFolder folder;
	FurnishCamp(state);
	engine::Graphics::Capture();
	std::clock_t start = std::clock();
	for (int i = 0; i < PICTURES; i++)
		engine::Graphics::Capture();
	return double(std::clock() - start) * 1000 / CLOCKS_PER_SEC / PICTURES / FRAMES_OF_A_PICTURE;
}

void FrameWithoutGraphicsCard(benchmark::State &state) {
	for (auto _ : state) {
		double software = InNewProcess([&] { return WorkOfADrawnFrame(state); });
		double card = InNewProcess([&] {
			PretendGraphicsCard();
			return WorkOfADrawnFrame(state);
		});
		if (software <= 0 || card <= 0)
			return state.SkipWithError("a camp has crashed");
		state.counters["ms"] = software;
		state.counters["ms as for a card"] = card;
		state.counters["times a card's"] = software / card;
	}
}
BENCHMARK(FrameWithoutGraphicsCard)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
