// A camp of 2,500 cells and 1,000 objects as its document, its JSON text, and in the database.

#include "engine/core/Component.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/files/Files.h"
#include "save/records/SaveData_Level.h"
#include "sync/HwSyncManagerSQLite.h"
#include "sync/Sqlite.h"

#include <benchmark/benchmark.h>
#include <nlohmann/json.hpp>

#include <cstdlib>
#include <malloc.h>

namespace {

// Times the camp as a document, as text, as records and in a SQLite database. Camp builds the
// document, and CampRecord imports it into records. Database sets up a folder, the engine and a
// manager for the two benchmarks that save and load. Those reach the manager through
// HwSyncManager::Instance, so their Database has to live as long as they run.
HwSyncObject Camp() {
	HwSyncObject camp, board, cells, objects;
	for (int x = 0; x < 50; x++) {
		for (int y = 0; y < 50; y++) {
			HwSyncObject cell, death;
			// 833 of the cells get data; in the rest the object stays empty.
			if ((x + y) % 3 == 0)
				death = HwSyncObject(R"({"0":2,"1":40,"2":55,"3":3,"4":1.25})");
			cell.SetValue(0, x);
			cell.SetValue(1, y);
			cell.SetValue(2, std::move(death));
			cell.SetValue(3, false);
			cell.SetValue(4, false);
			cell.SetValue(5, nullptr);
			cell.SetValue(6, nullptr);
			cells.SetValue(std::to_string(x) + "_" + std::to_string(y), std::move(cell));
		}
	}
	for (int guid = 0; guid < 1000; guid++) {
		HwSyncObject object(
			R"({"0":"7","1":"Flower_Life_5","2":{"x":1,"y":2,"z":0},"5":true,"6":{"0":12.5,"1":30,"2":{"0":20,"1":40}},)"
			R"("18":0,"19":false,"20":false,"23":1,"24":1,"25":true,"26":true,"27":6})");
		// Replaces the template's id. The multiples of 37 modulo 1,000 take each value from 0 to
		// 999 once, here 0, 37, 74 and so on, so no object overwrites another under the same key
		// below.
		object.SetValue(0, uint64_t(guid * 37 % 1000));
		object.SetValue(2, SyncData_Vector3::Migrate({float(guid) * 0.37f, float(guid % 50) * 1.01f, 0}));
		objects.SetValue(guid * 37 % 1000, std::move(object));
	}
	camp.SetValue(0, 1234);
	board.SetValue(0, std::move(cells));
	camp.SetValue(1, std::move(board));
	camp.SetValue(2, std::move(objects));
	return camp;
}

void DocumentToText(benchmark::State &state) {
	HwSyncObject camp = Camp();
	for (auto _ : state)
		benchmark::DoNotOptimize(camp.WriteToJson());
	state.counters["bytes"] = double(camp.WriteToJson().size());
}
BENCHMARK(DocumentToText)->Unit(benchmark::kMillisecond);

void DocumentToTextByTheLibrary(benchmark::State &state) {
	// ordered_json keeps the keys in the order of the text, where the plain json type would sort
	// them. In the dump, -1 asks for one line without indentation, and true for escapes in place
	// of non-ASCII characters.
	auto camp = nlohmann::ordered_json::parse(Camp().WriteToJson());
	for (auto _ : state)
		benchmark::DoNotOptimize(camp.dump(-1, ' ', true));
}
BENCHMARK(DocumentToTextByTheLibrary)->Unit(benchmark::kMillisecond);

void TextToDocument(benchmark::State &state) {
	std::string text = Camp().WriteToJson();
	for (auto _ : state)
		benchmark::DoNotOptimize(HwSyncObject(text).GetCount());
}
BENCHMARK(TextToDocument)->Unit(benchmark::kMillisecond);

void TextToDocumentByTheLibrary(benchmark::State &state) {
	std::string text = Camp().WriteToJson();
	for (auto _ : state)
		benchmark::DoNotOptimize(nlohmann::ordered_json::parse(text).size());
}
BENCHMARK(TextToDocumentByTheLibrary)->Unit(benchmark::kMillisecond);

SaveData_Level CampRecord() {
	SaveData_Level camp;
	camp.m_playTimeData.emplace();
	camp.m_cameraData.emplace();
	camp.Import(Camp());
	// Comes after Import, since m_boardData has to hold a board before it is reached into.
	camp.m_boardData->m_fogMapData.m_fogGroupIDMap.assign(50, std::vector<FogGroupID>(50));
	return camp;
}

void RecordsToText(benchmark::State &state) {
	SaveData_Level camp = CampRecord();
	for (auto _ : state)
		benchmark::DoNotOptimize(camp.Export().WriteToJson());
	state.counters["bytes"] = double(camp.Export().WriteToJson().size());
	// These two counters show how much Import took over from the document.
	state.counters["objects"] = double(camp.m_drawnObjectsData.size());
	state.counters["cells"] = double(camp.m_boardData->m_cellsData.size());
}
BENCHMARK(RecordsToText)->Unit(benchmark::kMillisecond);

void TextToRecords(benchmark::State &state) {
	std::string text = CampRecord().Export().WriteToJson();
	for (auto _ : state) {
		SaveData_Level camp;
		camp.Import(HwSyncObject(text));
		benchmark::DoNotOptimize(camp);
	}
}
BENCHMARK(TextToRecords)->Unit(benchmark::kMillisecond);

// The saved game in a database of its own.
struct Database {
	Database() {
		// mkdtemp writes the name it made over the X's in folder itself, so the destructor deletes
		// that same folder. The data folder is set before the engine and the manager start.
		engine::Files::SetDataFolder(mkdtemp(folder.data()));
		engine::Engine::Start({.dataFolder = "", .picture = false, .sound = false});
		Open();
	}
	~Database() {
		// The manager is let go while the engine still runs, and the files are deleted last.
		HwSyncManager::Instance = nullptr;
		engine::Engine::Stop();
		engine::Files::Delete(folder);
	}
	static void Open() {
		struct Host : engine::Component {};
		HwSyncManager::CreateInstance(std::make_shared<HwSyncManagerSQLite>(),
									  engine::SceneObject::Create("Host")->Add<Host>());
	}
	static double Bytes() { return double(engine::Files::Size(SqliteUtilities::GetPathToDatabaseFile("qd_db"))); }

	std::string folder = "/var/tmp/wyrmhold-XXXXXX";
};

// Ten files in one batch, the camp among them. Its bytes and the database's stay what they are after many rounds.
void SaveOfTheCamp(benchmark::State &state) {
	Database database;
	HwSyncObject camp = Camp();
	double bytesAfterTen = 0;
	size_t memoryAfterTen = 0;
	int saves = 0;
	for (auto _ : state) {
		state.PauseTiming();
		HwSyncAction files(SyncType::Asynchronous, SyncAction_ReplaceFile("Level_Home", camp));
		for (int i = 0; i < 9; i++)
			files.Add(SyncAction_ReplaceFile("file" + std::to_string(i),
											 HwSyncObject(R"({"0":3,"1":"some text","2":{"0":5}})")));
		state.ResumeTiming();
		// The action is asynchronous, so Flush belongs to the timed part as well. Building the ten
		// files doesn't.
		HwSyncManager::Instance->ApplyActionToGameState(std::move(files));
		HwSyncManager::Instance->Flush(nullptr);
		// The tenth save is the base line: a growth of 1 means that the 990 after it added
		// nothing. Fewer than ten iterations would leave both divisors at 0.
		if (++saves == 10) {
			bytesAfterTen = Database::Bytes();
			memoryAfterTen = mallinfo2().uordblks;
		}
	}
	state.counters["bytes"] = double(camp.WriteToJson().size());
	state.counters["rows"] = 10;
	state.counters["database_growth"] = Database::Bytes() / bytesAfterTen;
	state.counters["memory_growth"] = double(mallinfo2().uordblks) / double(memoryAfterTen);
}
BENCHMARK(SaveOfTheCamp)->Unit(benchmark::kMillisecond)->Iterations(1000);

void LoadOf150Levels(benchmark::State &state) {
	Database database;
	HwSyncObject camp = Camp();
	HwSyncAction files(SyncType::Synchronous);
	// Each is a quarter of the camp.
	std::vector<std::string> cells = camp.GetSyncObjectReference(1).GetSyncObjectReference(0).GetKeys();
	// Removes 1,875 of the 2,500 cells and leaves 625. The keys are in a list of their own, so
	// removing doesn't disturb the loop.
	for (size_t i = 0; i < cells.size() * 3 / 4; i++)
		camp.GetSyncObjectReference(1).GetSyncObjectReference(0).Remove(cells[i]);
	std::vector<std::string> objects = camp.GetSyncObjectReference(2).GetKeys();
	// 750 of the 1,000 objects go and 250 stay.
	for (size_t i = 0; i < objects.size() * 3 / 4; i++)
		camp.GetSyncObjectReference(2).Remove(objects[i]);
	for (int i = 0; i < 150; i++)
		files.Add(SyncAction_ReplaceFile("Level_" + std::to_string(i), camp));
	HwSyncManager::Instance->ApplyActionToGameState(std::move(files));
	for (auto _ : state) {
		state.PauseTiming();
		// Each load gets a new manager that has read nothing yet; making it isn't timed.
		Database::Open();
		state.ResumeTiming();
		HwSyncManager::Instance->LoadGameState(nullptr);
	}
	state.counters["bytes"] = Database::Bytes();
}
BENCHMARK(LoadOf150Levels)->Unit(benchmark::kMillisecond);

} // namespace
