// How long the take-home menu and a chain take to open, and whether a chain or the settings leave anything behind.

#include "app/Game.h"
#include "board/kinds/DiscoveryChain.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/Graphics.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "support/DataFolder.h"
#include "support/Journey.h"
#include "support/SceneCount.h"
#include "support/Tapping.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/DiscoveryMenuDefinition.h"
#include "ui/hud/Menu_ItemsDiscovered.h"
#include "ui/menus/Component_Lumo_BringHomeMenu.h"
#include "ui/menus/Component_Lumo_BringHomeMenuItem.h"
#include "ui/settings/Modal_Settings.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

namespace {

// Processor time of the main thread for the opening, the three frames in which rows and icons are laid out, and one
// picture. The software renderer's own threads are left out.
double MillisecondsToOpen(const std::function<void()> &open) {
	auto now = [] {
		timespec time{};
		clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
		return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
	};
	// A journey draws no frames, and a player has seen many by now.
	while (engine::Graphics::PrepareNext()) {
	}
	engine::Graphics::Capture();
	// A virtual machine's memory comes from its host when it is first touched, which may take longer than the opening.
	benchmark::DoNotOptimize(std::vector<char>(256 << 20, 'x').data());
	double start = now();
	open();
	engine::Engine::Steps(3);
	engine::Graphics::Capture();
	return now() - start;
}

void Report(benchmark::State &state, const std::vector<double> &times) {
	state.counters["first ms"] = times.front();
	state.counters["best ms"] = std::ranges::min(times);
}

void TakeHomeMenuOpens(benchmark::State &state) {
	using Menu = Component_Lumo_BringHomeMenu;
	DataFolder folder;
	Journey journey({.place = "Level_Grasslands_3", .tips = false, .isDrawn = true});
	ClearBoard();
	MatchObjectDefinition::Definitions["Dreamflower_4"]->ForceIntoTakeHomeList = true;
	for (int i = 0; i < 13; i++)
		Journey::Put("Dreamflower_4");
	Game::Instance->LevelCompleted();
	Journey::Current()->m_completedState = LevelCompleteStateID::BringHomeMenu;
	std::vector<double> times;
	for (auto _ : state) {
		times.push_back(MillisecondsToOpen(Menu::TriggerBringHomeMenu));
		state.counters["rows"] = double(Menu::Lumo_MenuItems.size());
		for (engine::Ref<Component_Lumo_BringHomeMenuItem> row : Menu::Lumo_MenuItems)
			engine::Destroy(row->Object());
		Menu::SceneChangeCleanup();
		engine::Engine::Steps(1);
	}
	Report(state, times);
}
BENCHMARK(TakeHomeMenuOpens)->Unit(benchmark::kMillisecond)->Iterations(10);

void ChainOfTenOpens(benchmark::State &state) {
	DataFolder folder;
	Journey journey({.tips = false, .isDrawn = true});
	engine::Def<MatchObjectDefinition> egg = MatchObjectDefinition::Definitions["Dragon_Crimson_0"];
	DiscoveryChain &chain = *egg->ChainObj;
	for (; chain.ChainSize < 10; chain.ChainSize++)
		chain.Chain.at(size_t(chain.ChainSize)) = chain.Chain[2];
	for (int i = 0; i < chain.ChainSize; i++)
		chain.Chain.at(size_t(i))->m_discoveryState = DiscoveryItemStateID::Discovered;
	std::vector<size_t> objects;
	std::vector<double> times;
	for (auto _ : state) {
		times.push_back(MillisecondsToOpen([&] {
			PopupManager::Show(std::make_shared<DiscoveryMenuDefinition>(egg, DiscoveryMenuTypeID::ChainInfo),
							   PopupAdditionMode::STACK);
		}));
		engine::Scenes::FindFirst<Menu_ItemsDiscovered>()->CloseAndClear();
		// The players of its sounds go when they are silent.
		journey.Run(6, 0.2f);
		objects.push_back(CountSceneObjects());
	}
	Report(state, times);
	state.counters["more objects"] = double(objects.back()) - double(objects.at(1));
}
BENCHMARK(ChainOfTenOpens)->Unit(benchmark::kMillisecond)->Iterations(100);

void SettingsOpen(benchmark::State &state) {
	DataFolder folder;
	Journey journey({.place = "map", .tips = false});
	std::vector<size_t> objects;
	for (auto _ : state) {
		Modal_Settings::Show();
		journey.Run(0.3f);
		engine::Scenes::FindFirst<Modal_Settings>()->Event_Done();
		journey.Run(6, 0.2f);
		objects.push_back(CountSceneObjects());
	}
	state.counters["more objects"] = double(objects.back()) - double(objects.at(1));
}
BENCHMARK(SettingsOpen)->Unit(benchmark::kMillisecond)->Iterations(100);

} // namespace
