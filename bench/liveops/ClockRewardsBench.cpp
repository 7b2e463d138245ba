// What the things that count by the clock add to a frame of the large camp.

#include "../level/LargeCamp.h"
#include "engine/core/SceneObject.h"

#include <algorithm>

extern size_t s_allocations;

namespace {

using engine::Ref;
using engine::SceneObject;

constexpr int FRAMES_A_SECOND = 60, SECONDS = 10;

struct Frames {
	std::vector<double> microseconds;
	int thatAllocate = 0;

	void RunOneSecond() {
		for (int frame = 0; frame < FRAMES_A_SECOND; frame++) {
			size_t before = s_allocations;
			double work = WorkOfAFrame();
			thatAllocate += s_allocations > before;
			microseconds.push_back(work * 1000);
		}
	}
	double Middle() {
		std::ranges::sort(microseconds);
		return microseconds[microseconds.size() / 2];
	}
};

// The frames are stepped, not drawn. Seconds with and without take turns, so that a busy machine slows both.
void CampWithClockRewards(benchmark::State &state) {
	EnterCamp(state);
	std::vector<Ref<SceneObject>> rewards = BringClockRewards();
	for (auto _ : state) {
		Frames with, without;
		for (int turn = 0; turn < 2 * SECONDS; turn++) {
			for (Ref<SceneObject> reward : rewards)
				reward->SetActive(turn % 2);
			Journey::Run(0.5f);
			(turn % 2 ? with : without).RunOneSecond();
		}
		state.counters["us"] = with.Middle();
		state.counters["ratio"] = with.Middle() / without.Middle();
		state.counters["frames that allocate without"] = double(without.thatAllocate) / SECONDS;
		state.counters["more frames that allocate"] = double(with.thatAllocate - without.thatAllocate) / SECONDS;
	}
}
BENCHMARK(CampWithClockRewards)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
