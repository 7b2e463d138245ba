// What many coins and chests leave behind in the scene.

#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "support/Journey.h"
#include "support/SceneCount.h"
#include "support/Tapping.h"

#include <benchmark/benchmark.h>

namespace {

// Once all has come to rest.
double SceneObjectsOfAnEmptyCamp() {
	Journey::Run(3);
	ClearBoard();
	Journey::Run(5);
	return double(CountSceneObjects());
}

void PutAndTap(const char *kind) {
	engine::Ref<DrawnObject> thing = Journey::Put(kind);
	Journey::Run(0.1f);
	thing->ConfirmedTap();
}

void AThousandCoinsAndAHundredChests(benchmark::State &state) {
	Journey journey({.place = "Level_Home", .tips = false});
	// Clearing the camp wakes land, and the goal for that drops a star.
	SceneObjectsOfAnEmptyCamp();
	double before = SceneObjectsOfAnEmptyCamp();
	int collected = 0;
	for (auto _ : state) {
		for (int round = 0; round < 100; round++) {
			Currencies::SetEmblems(0);
			for (int coin = 0; coin < 10; coin++)
				PutAndTap("Magic_Coin_1_Root");
			collected += Currencies::Emblems();
			PutAndTap(round % 2 ? "Treasure_Chest" : "Treasure_Chest_Royal");
			journey.Run(1);
			ClearBoard();
		}
	}
	state.counters["coins"] = collected;
	state.counters["objects"] = before;
	state.counters["more objects"] = SceneObjectsOfAnEmptyCamp() - before;
}
BENCHMARK(AThousandCoinsAndAHundredChests)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
