// A camp of 2,500 cells and 1,000 objects, from its records to JSON text and back, and as the bytes of old saves.

#include "board/kinds/MatchObjectDefinition.h"
#include "foundation/MakeDef.h"
#include "save/records/SaveData_Level.h"

#include <benchmark/benchmark.h>

namespace {

// Times SaveData_Level on its way to JSON text and to bytes, and back from each. Camp builds the
// same records on every call, and the reading benchmarks make their input from it once, outside
// the timed loop. They hold a Kind while they read, so that the name of the objects has a
// definition.
SaveData_Level Camp() {
	SaveData_Level camp;
	SaveData_Board &board = camp.m_boardData.emplace();
	board.m_fogMapData.m_fogGroupIDMap.assign(50, std::vector<FogGroupID>(50, FogGroupID::NONE));
	for (int x = 0; x < 50; x++) {
		for (int y = 0; y < 50; y++) {
			SaveData_Cell &cell = board.m_cellsData.emplace_back();
			cell.m_xIndex = x;
			cell.m_yIndex = y;
			// Marks 833 of the 2,500 cells, such as (0,0) and (1,2); the data below is filled in
			// for all of them.
			cell.m_exists_deathComponent = (x + y) % 3 == 0;
			cell.m_deathSaveData = {2, 40, 55, 3, 1.25f};
		}
	}
	for (int i = 0; i < 1000; i++) {
		auto object = std::make_shared<SaveData_DrawnObject>();
		// 37 and 1,000 share no factor, so the ids take each value from 1 to 1,000 once but out of
		// order: 1, 38, 75, and 37 at i = 28.
		object->m_guid = uint64_t(i * 37 % 1000) + 1;
		object->m_prefabName = "Flower_Life_5";
		object->m_exists_position = true;
		object->m_position = {float(i) * 0.37f, float(i % 50) * 1.01f, 0};
		object->m_exists_tapRechargeTimer = i % 2 == 0;
		object->m_tapRechargeTimer = {12.5f, 30, true, {20, 40}};
		object->m_widthInTiles = object->m_heightInTiles = 1;
		camp.m_drawnObjectsData.push_back(std::move(object));
	}
	camp.m_cameraData.emplace();
	camp.m_playTimeData.emplace();
	return camp;
}

// An object whose kind is unknown fills the log.
struct Kind {
	Kind() { MatchObjectDefinition::Definitions.Set("Flower_Life_5", MakeDef<MatchObjectDefinition>()); }
	~Kind() { MatchObjectDefinition::Definitions.Remove("Flower_Life_5"); }
};

void RecordsToText(benchmark::State &state) {
	SaveData_Level camp = Camp();
	for (auto _ : state)
		benchmark::DoNotOptimize(camp.Export().WriteToJson());
	state.counters["bytes"] = double(camp.Export().WriteToJson().size());
}
BENCHMARK(RecordsToText)->Unit(benchmark::kMillisecond);

void TextToRecords(benchmark::State &state) {
	Kind kind;
	std::string text = Camp().Export().WriteToJson();
	for (auto _ : state) {
		// A fresh record each round, so that nothing is imported on top of the last round's.
		SaveData_Level camp;
		camp.Import(HwSyncObject(text));
		benchmark::DoNotOptimize(camp.m_drawnObjectsData.size());
	}
}
BENCHMARK(TextToRecords)->Unit(benchmark::kMillisecond);

void RecordsToBytes(benchmark::State &state) {
	SaveData_Level camp = Camp();
	// Kept outside the loop because the writer is gone after each round.
	size_t size = 0;
	for (auto _ : state) {
		HwBinaryWriter writer;
		camp.Write(writer);
		size = writer.Bytes().size();
	}
	state.counters["bytes"] = double(size);
}
BENCHMARK(RecordsToBytes)->Unit(benchmark::kMillisecond);

void BytesToRecords(benchmark::State &state) {
	Kind kind;
	HwBinaryWriter writer;
	Camp().Write(writer);
	for (auto _ : state) {
		HwBinaryReader reader(writer.Bytes());
		SaveData_Level camp;
		camp.Read(reader);
		benchmark::DoNotOptimize(camp.m_drawnObjectsData.size());
	}
}
BENCHMARK(BytesToRecords)->Unit(benchmark::kMillisecond);

} // namespace
