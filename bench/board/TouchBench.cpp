// What a frame costs while the player drags something, and what a flight costs.

#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "level/HwChallengeLevelController.h"
#include "level/goals/GameActionTypeID.h"
#include "support/Hand.h"

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <new>

// Of the whole program.
size_t s_allocations = 0;

void *operator new(size_t size) {
	s_allocations++;
	if (void *memory = std::malloc(size ? size : 1))
		return memory;
	throw std::bad_alloc();
}
void operator delete(void *memory) noexcept {
	std::free(memory);
}
void operator delete(void *memory, size_t) noexcept {
	std::free(memory);
}

namespace {

// A hundred like things in a block, two free places beside it, and others around: 600 on 30 x 30 cells.
std::string Crowd() {
	std::string drawing;
	for (int y = 0; y < 30; y++)
		for (int x = 0; x < 30; x++) {
			bool isBlock = x >= 10 && x < 20 && y >= 10 && y < 20;
			bool isFree = x >= 8 && x < 10 && y >= 10 && y < 20;
			char other = char('b' + (x + 2 * y) % 7);
			char square = isBlock ? 'a' : isFree || (x * 7 + y * 3) % 10 >= 6 ? '.' : other;
			drawing += std::string(1, x == 8 && y == 15 ? 'a' : square) + (x < 29 ? " " : "\n");
		}
	return drawing;
}

// The finger rests beside the hundred, or goes to and fro between two places there, so that they are looked up again.
void DraggingBesideAHundredLikeThings(benchmark::State &state) {
	DrawnBoard board(Crowd());
	// What every level has: the interface, which comes with a goal, and the controller. In a scene without them,
	// whoever asks for them looks through all of it.
	board.AddGoal(GameActionTypeID::Match, 1000);
	engine::SceneObject::Create("Controller")->Add<HwChallengeLevelController>();
	Hand hand(board);
	hand.camera->SetZoom(10);
	engine::Ref<DrawnObject> thing = board.Thing(8, 14);
	hand.Press(8, 14);
	hand.Slide(9, 14);
	bool isMoving = state.range(0);
	bool isUp = false;
	for (auto _ : state) {
		hand.MoveTo(hand.Over(9, isUp ? 14 : 15));
		isUp ^= isMoving;
	}
	state.counters["partners"] = double(thing->MatchPartners().size());
	state.counters["things"] = double(board->AllCells.size() - board->EmptyCells.size());
}
BENCHMARK(DraggingBesideAHundredLikeThings)->ArgName("new place")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

void OneStepOfAFlight(benchmark::State &state) {
	DrawnBoard board("a . . . . . . . . . . . . . . . . . . . .\n");
	board.Run(5);
	engine::Ref<DrawnObject> thing = board.Thing(0, 0);
	MetaCell ends[] = {MetaCell(0, 0, 1, 1), MetaCell(20, 0, 1, 1)};
	size_t allocations = 0;
	int step = 0;
	for (auto _ : state) {
		if (step++ % 16 == 0) {
			state.PauseTiming();
			thing->SetRootPosition(ends[0].Center);
			thing->OccupyMetaCell(ends[1]);
			thing->SetMatchState(MatchStateID::SwoopingToCell);
			state.ResumeTiming();
		}
		size_t before = s_allocations;
		thing->Update_SwoopToCell();
		allocations += s_allocations - before;
	}
	state.counters["allocations"] = double(allocations);
}
BENCHMARK(OneStepOfAFlight);

} // namespace
