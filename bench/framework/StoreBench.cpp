/*
 * Times reads of one key, sets of the same key, and the bare writing of the preferences file. All
 * three go through Store(), which builds and fills the store on its first call and returns the
 * same one afterwards, so they share its keys and its folder.
 */
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "framework/HwServices.h"
#include "framework/ServiceLocator.h"
#include "framework/store/PersistencyService.h"
#include "framework/store/PlayerPrefsAdapter.h"

#include <benchmark/benchmark.h>

#include <filesystem>

namespace {

// The registry's own store, with 1,000 keys in a folder of its own.
IPersistencyService &Store() {
	static IPersistencyService *store = [] {
		// The folder is set and the preferences reloaded before the adapter is made and the keys
		// are written, so that they go there.
		std::string folder = std::filesystem::temp_directory_path() / "wyrmhold_store_bench";
		engine::Files::SetDataFolder(folder);
		engine::Preferences::Reload();
		std::vector<std::shared_ptr<IDataStoreAdapter>> adapters = {std::make_shared<PlayerPrefsAdapter>()};
		ServiceLocator::Instance().LoadServices(
			ServiceBatch().Add<IPersistencyService>(std::make_shared<PersistencyService>(adapters)));
		for (int i = 0; i < 1000; i++)
			HwServices::GetDB()->SetInt("sttg/some_feature/" + std::to_string(i), i);
		return HwServices::GetDB();
	}();
	return *store;
}

void StoreRead100000(benchmark::State &state) {
	// Sets the store up before the timing. The loop then includes the GetDB call; 5 ms would mean
	// 50 ns a read.
	Store();
	for (auto _ : state)
		for (int i = 0; i < 100'000; i++)
			benchmark::DoNotOptimize(HwServices::GetDB()->GetInt("sttg/some_feature/500", 1));
	state.counters["reads"] = 100'000;
}
BENCHMARK(StoreRead100000)->Unit(benchmark::kMillisecond);

void StoreFlushingSet(benchmark::State &state) {
	int value = 0;
	// The value rises each time, so no set repeats the one before it.
	for (auto _ : state)
		Store().SetInt("sttg/some_feature/500", ++value, true);
	state.counters["keys"] = 1000;
}
BENCHMARK(StoreFlushingSet)->Unit(benchmark::kMillisecond);

// What the disk alone takes for the same file.
void StoreFileAlone(benchmark::State &state) {
	// Persists first, so that there is a file to read; its bytes are then read once, outside the
	// loop.
	Store().PersistData();
	std::string path = engine::Files::DataFolder() + "/preferences.json";
	std::string bytes = *engine::Files::Read(path);
	for (auto _ : state)
		engine::Files::WritePrivate(path, bytes);
	state.counters["bytes"] = double(bytes.size());
}
BENCHMARK(StoreFileAlone)->Unit(benchmark::kMillisecond);

} // namespace
