// What the things that count by the clock add to a frame of the large camp.

#include "../level/LargeCamp.h"
#include "app/Game.h"
#include "board/behaviours/Component_ProgressMeter.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "liveops/chests/Component_Lumo_VictoryChestsEntryButton.h"
#include "liveops/chests/HwDailyChestsManager.h"
#include "liveops/chests/VictoryChestManager.h"
#include "liveops/quest/Component_DailyQuest_Ship.h"
#include "liveops/quest/Component_Lumo_DailyQuest_Progress.h"
#include "liveops/quest/DailyQuestManager.h"
#include "support/Shops.h"

#include <algorithm>
#include <ctime>

extern size_t s_allocations;

namespace {

using engine::Ref;
using engine::SceneObject;

constexpr int FRAMES_A_SECOND = 60, SECONDS = 10;

struct Frames {
	std::vector<double> microseconds;
	int thatAllocate = 0;

	// By this thread's work.
	void RunOneSecond() {
		auto now = [] {
			timespec time;
			clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
			return double(time.tv_sec) * 1e6 + double(time.tv_nsec) * 1e-3;
		};
		for (int frame = 0; frame < FRAMES_A_SECOND; frame++) {
			size_t before = s_allocations;
			double start = now();
			engine::Engine::Step(1.0f / FRAMES_A_SECOND);
			double end = now();
			thatAllocate += s_allocations > before;
			microseconds.push_back(end - start);
		}
	}
	double Middle() {
		std::ranges::sort(microseconds);
		return microseconds[microseconds.size() / 2];
	}
};

// The ship with its widget open, the plinth counting down, a victory chest unlocking and three alarms on offer.
std::vector<Ref<SceneObject>> BringTheRewards() {
	BringMerchant(Game_());
	Game::TutorialOn = false;
	Game::Instance->DailyQuestManager_->OnQuestPopupOpen();
	HwDailyChestsManager::ResetDailyChestTimer();
	Ref<DrawnObject> plinth = Journey::Put("Daily_Chest_Plinth");
	LevelDataManager::LevelData[LevelDataManager::LevelIDThatRewardsUnlockOn]->TimesWon = 1;
	Component_Lumo_VictoryChestsEntryButton::ShowChestHUD(false);
	VictoryChestManager::AddNewChestToInventory("VictoryChest_Crag_T2");
	VictoryChestManager::StartUnlocking(0);
	DrawnObject::DrawnObjects alarms;
	for (int i = 0; i < 3; i++)
		alarms.push_back(Journey::Put("Alarm_Bonus_0"));
	Journey::Run(8, 0.1f);
	Ref<DrawnObject> ship = DailyQuestManager::GetShip();
	std::vector<Ref<SceneObject>> rewards{ship->Root(), ship->Get<Component_DailyQuest_Ship>()->progressPopup->Object(),
										  plinth->Root(), plinth->GetProgressBar()->ProgressBar,
										  Component_Lumo_VictoryChestsEntryButton::GetChestTransform()};
	for (Ref<DrawnObject> alarm : alarms)
		rewards.insert(rewards.end(), {alarm->Root(), alarm->GetProgressBar()->ProgressBar});
	return rewards;
}

// The frames are stepped, not drawn. Seconds with and without take turns, so that a busy machine slows both.
void CampWithClockRewards(benchmark::State &state) {
	EnterCamp(state);
	std::vector<Ref<SceneObject>> rewards = BringTheRewards();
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
