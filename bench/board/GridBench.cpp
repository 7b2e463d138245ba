// How long the board takes to come out of its map, and to find room.

#include "app/Game.h"
#include "board/grid/Cell.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Scenes.h"
#include "engine/resources/Resources.h"
#include "foundation/sheets/LoadedXmlData.h"
#include "level/Level.h"
#include "level/maps/MapData.h"
#include "support/DrawnBoard.h"

#include <benchmark/benchmark.h>
#include <pugixml.hpp>

namespace {

// A square board with so many things in each ten squares.
std::string Drawn(int size, int thingsInTen) {
	// A square holds a thing if (7x + 3y) % 10 is below thingsInTen. Along a row, ten squares in
	// turn give each remainder once, so the share is exact. The letter is one of eight and differs
	// between direct neighbours. With 7 in ten the first row begins "a . c h".
	std::string drawing;
	for (int y = 0; y < size; y++)
		for (int x = 0; x < size; x++)
			drawing +=
				std::string((x * 7 + y * 3) % 10 < thingsInTen ? std::string(1, char('a' + (x * 5 + y) % 8)) : ".") +
				(x + 1 < size ? " " : "\n");
	return drawing;
}

void GridOfAMap(benchmark::State &state) {
	DrawnBoard board(Drawn(100, 7));
	// The board comes first, since it supplies the map that is read here. Parsing stays outside
	// the loop, so only the building of MapData is timed.
	LoadedXmlData xml("Levels/DrawnMap");
	for (auto _ : state)
		benchmark::DoNotOptimize(MapData(xml).m_widthInCells);
	state.counters["squares"] = 5 * 100 * 100;
}
BENCHMARK(GridOfAMap)->Unit(benchmark::kMillisecond);

// What pugixml needs for the same file, to compare with.
void ParsingThatMap(benchmark::State &state) {
	DrawnBoard board(Drawn(100, 7));
	// Fetched once before the loop, to keep the look-up of the resource out of the time.
	const std::string text = engine::Resources::Get<engine::TextResource>("Levels/DrawnMap")->text;
	for (auto _ : state) {
		pugi::xml_document document;
		benchmark::DoNotOptimize(document.load_buffer(text.data(), text.size()).status);
	}
	state.counters["bytes"] = double(text.size());
}
BENCHMARK(ParsingThatMap)->Unit(benchmark::kMillisecond);

// From the parsed map to the end of the first frame.
void LoadingABoard(benchmark::State &state) {
	DrawnBoard board(Drawn(30, 7));
	// Parsed once and shared by all the loads, so no iteration pays for the XML.
	auto map = std::make_shared<MapData>(LoadedXmlData("Levels/DrawnMap"));
	board.Run(1);
	size_t things = 0;
	for (auto _ : state) {
		state.PauseTiming();
		for (engine::Ref<DrawnObject> object : engine::Scenes::FindAll<DrawnObject>(true))
			object->DestroyDrawnObject();
		// Lets a frame pass after the things are destroyed, before the board itself goes.
		board.Run(1);
		engine::DestroyNow(board.board->Object());
		state.ResumeTiming();
		// The old component was destroyed with its object, so the holder must point to the new one
		// before anything below uses it.
		board.board = engine::SceneObject::Create("Board")->Add<Board>();
		board->LoadNewBoard(Game::Instance->CurrentLevel, map);
		board.Run(1);
		// Cells that are not empty count as taken; the last load gives the figure shown.
		things = board->AllCells.size() - board->EmptyCells.size();
	}
	state.counters["cells"] = double(board->AllCells.size());
	state.counters["things"] = double(things);
}
BENCHMARK(LoadingABoard)->Unit(benchmark::kMillisecond);

void RoomForALargeThingOnAFullBoard(benchmark::State &state) {
	// With ten in ten, each remainder from 0 to 9 passes the test in Drawn, so the drawing has no
	// free square.
	DrawnBoard board(Drawn(30, 10));
	engine::Vec2 middle = Board::MapGridToWorld(15.5f, 15.5f);
	for (auto _ : state)
		benchmark::DoNotOptimize(board->GetEmptyMetaCellNear(middle, 1, 1, true, -1, 2, 2,
															 CellProximitySearchTypeID::PreferCloser,
															 CellAdjacencySearchTypeID::PreferAdjacent, false, true));
	// Shows whether the board was really full during the search.
	state.counters["free cells"] = double(board->EmptyCells.size());
}
BENCHMARK(RoomForALargeThingOnAFullBoard)->Unit(benchmark::kMicrosecond);

void FrameAtRest(benchmark::State &state) {
	DrawnBoard board(Drawn(30, 7));
	// Three frames go by untimed, so that the work of the first ones is not taken for that of a
	// board at rest.
	board.Run(3);
	for (auto _ : state)
		board.Run(1);
	state.counters["cells"] = double(board->AllCells.size());
}
BENCHMARK(FrameAtRest)->Unit(benchmark::kMicrosecond);

} // namespace
