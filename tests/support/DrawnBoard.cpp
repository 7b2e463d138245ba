/*
 * Turns a drawing made of text into a board that can be played, and back into text. The
 * constructor splits the drawing into squares, collects the things on them and what they merge
 * into, and completes the test's tables with rows for these. It then registers templates, a
 * tileset and a map as resources, and lets the board load them. Text() writes the board in the
 * same signs, and Drawing() brings an expected drawing into the same spacing. Much of the game's
 * state is static, so the destructor resets it for the next board.
 */
#include "support/DrawnBoard.h"

#include "app/Game.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Widget.h"
#include "foundation/MakeDef.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/sheets/LoadedXmlData.h"
#include "level/Level.h"
#include "level/goals/Goal.h"
#include "level/goals/GoalManager.h"
#include "level/land/Component_FilledWithDeath.h"
#include "level/land/Component_FogArea.h"
#include "level/land/FogMap.h"
#include "level/maps/MapData.h"
#include "level/maps/TilesetManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/tips/TomeTip.h"

#include <algorithm>
#include <functional>
#include <map>
#include <set>

using engine::Ref;
using engine::ToText;

namespace {

// Numbers of tiles in the drawn tileset; things follow.
enum { GROUND = 1, DEAD, FOG, FIRST_THING };

// Blank lines and extra spaces drop out, so a drawing may be indented and begin on a new line. An
// empty drawing gives no rows.
std::vector<std::vector<std::string>> SquaresOf(std::string_view drawing) {
	std::vector<std::vector<std::string>> rows;
	for (std::string_view line : engine::Split(drawing, '\n')) {
		std::vector<std::string> row;
		for (std::string_view square : engine::Split(line, ' '))
			if (std::string_view trimmed = engine::Trim(square); !trimmed.empty())
				row.emplace_back(trimmed);
		if (!row.empty())
			rows.push_back(row);
	}
	for (const auto &row : rows)
		if (row.size() != rows.front().size())
			throw engine::Exception("The rows of a drawn board are not equally long");
	return rows;
}

// The name of the thing on a square, without the marks of the land.
std::string ThingOn(std::string_view square) {
	// Skips the marks for dead land and fog, so "?~3" gives "3" and "~" gives nothing. Open land,
	// a hole and the further squares of a larger thing have no name either.
	size_t start = square.find_first_not_of("~?");
	std::string_view thing = start == square.npos ? "" : square.substr(start);
	return thing == "." || thing == "#" || thing == "+" ? "" : std::string(thing);
}

// The merge chains that need no recipe from the test: 1 becomes 2 and so on up to 9, and a becomes
// A. Both 9 and A end their chain, as does each name longer than one sign.
std::string OutputOf(const std::string &kind) {
	if (kind.size() != 1)
		return "";
	if (kind[0] >= '1' && kind[0] < '9')
		return std::string(1, char(kind[0] + 1));
	return kind[0] >= 'a' && kind[0] <= 'z' ? std::string(1, char(kind[0] - 'a' + 'A')) : "";
}

// The table with further columns and rows. Each column says what a row has in it that says nothing.
std::string Widen(std::string_view table, const std::vector<std::pair<std::string, std::string>> &columns,
				  const std::vector<std::map<std::string, std::string>> &rows) {
	// The cells in "added" go to the end of each row that the test wrote, in the order in which
	// their columns join the headers.
	std::vector<std::string> headers;
	std::string added;
	std::string text;
	for (std::string_view line : engine::Split(table, '\n')) {
		if (engine::Trim(line).empty())
			continue;
		// The first line that isn't blank holds the headers. Columns that the test wrote keep
		// their place and their cells, and just the absent ones are appended.
		if (headers.empty()) {
			for (std::string_view header : engine::Split(line, '|'))
				headers.emplace_back(engine::Trim(header));
			text += line;
			for (auto &[column, value] : columns)
				if (std::ranges::find(headers, column) == headers.end()) {
					headers.push_back(column);
					text += "|" + column;
					added += "|" + value;
				}
		} else {
			// Cells that were left out at the end of the line.
			auto cells = std::ranges::count(line, '|');
			// The bars that the test's own header had. If it wrote "Prefab|Can Drag" and a row
			// "rock", and "Can Select" joins with x, the new header has 2 bars and "added" has 1,
			// so 1 is wanted. The row has none and becomes "rock||x", with the x under its own
			// column.
			auto wanted = std::ranges::count(text.substr(0, text.find('\n')), '|') - std::ranges::count(added, '|');
			text += std::string(line) + std::string(size_t(std::max<ptrdiff_t>(wanted - cells, 0)), '|') + added;
		}
		text += "\n";
	}
	// Without a table from the test, the columns alone make the header.
	if (headers.empty()) {
		for (auto &[column, value] : columns) {
			headers.push_back(column);
			text += (text.empty() ? "" : "|") + column;
		}
		text += "\n";
	}
	// These rows get no defaults, and what they don't name stays empty. The fog kinds, for
	// example, have nothing under "Can Drag", where a test's row without that column would get an
	// x.
	for (const auto &row : rows) {
		for (size_t i = 0; i < headers.size(); i++)
			text += (i ? "|" : "") + (row.contains(headers[i]) ? row.at(headers[i]) : "");
		text += "\n";
	}
	return text;
}

// Names are found only at the start of a row, so a test's table must begin with the column of the
// kind or of the recipe's input. Otherwise the constructor would add a second row for the same
// name. The header's first cell gets into the set as well.
std::set<std::string> FirstColumn(std::string_view table) {
	std::set<std::string> names;
	for (std::string_view line : engine::Split(table, '\n'))
		names.emplace(engine::Trim(line.substr(0, line.find('|'))));
	return names;
}

void AddText(const std::string &name, std::string text) {
	engine::Resources::Add("text", std::make_unique<engine::TextResource>(name, std::move(text)));
}

// Makes a single object with the template's name. Without components it is an empty one, enough
// for effects that must merely exist.
void AddTemplate(const std::string &name, std::vector<engine::Template::ComponentPlan> components) {
	auto made = std::make_unique<engine::Template>(name);
	made->objects.push_back({.name = name, .components = std::move(components)});
	engine::Resources::Add("template", std::move(made));
}

// Words over the board. All look alike.
const std::string TEXTS = [] {
	std::string text = "template WordsOnADrawnBoard\n"
					   "\tLocalization_TextObjectToggler\n"
					   "\t\tm_scrivane: Rich\n"
					   "\t\tm_corvaTextObjs: Plain\n"
					   "\tobject Rich\n"
					   "\t\tTextMesh\n"
					   "\tobject Plain\n"
					   "\t\tTextMesh\n";
	for (const char *name : {"InfoNormal_Blue", "InfoNormal_Green", "InfoNormal_Red", "DragonPower_Up"})
		text += "template FloatingTextPro_" + std::string(name) + " like WordsOnADrawnBoard\n";
	return text + "template FloatingTextManager\n"
				  "\tFloatingTextManager\n"
				  "\t\tChainTextPrefabs: WordsOnADrawnBoard\n";
}();

void AddTexts() {
	// The manager's template names another one for its chain texts, so all are registered before
	// it is instantiated.
	engine::TemplateFile file(TEXTS, "the texts of a drawn board");
	for (const auto &[kind, name] : file.Entries())
		engine::Resources::Add(kind, file.Read(name));
	engine::Instantiate("FloatingTextManager");
}

// The tileset and the map that the game would read for such a drawing.
void AddMap(const std::vector<std::vector<std::string>> &rows, const std::vector<std::string> &things) {
	// Tiles count from 0 within a tileset, but from its firstgid, here 1, within a map. GROUND,
	// which is 1 on the map, is therefore tile 0 here.
	auto tile = [](int id, const std::string &property, const std::string &value) {
		return "<tile id=\"" + ToText(id - 1) + "\"><properties><property name=\"" + property + "\" value=\"" + value +
			   "\"/></properties></tile>\n";
	};
	std::string tileset = "<tileset tilewidth=\"1\" tileheight=\"1\"><image width=\"1000\" height=\"1\"/>\n";
	tileset += tile(GROUND, "prefab", "Cell_Drawn") + tile(FOG, "Fog", "A");
	// The first thing is number 4 on the map, the second 5. The Entities layer below counts the
	// same way, so both must use the same list in the same order.
	for (size_t i = 0; i < things.size(); i++)
		tileset += tile(FIRST_THING + int(i), "prefab", things[i]);
	AddText("Levels/Drawn", tileset + "</tileset>");

	std::string sheet =
		"Num Columns: 6\nTile ID\nDead Level\nDead Saturation\nDead Brightness\nDead HP\nRevival Score\n";
	// One value stands on each line, in the order of the headers above. Level 1 takes the tile of
	// DEAD; levels 2 and 3 take 902 and 903, which the Death layer never writes. The points to
	// heal are 5, 10 and 15, the scores 10, 20 and 30.
	for (int level = 1; level <= 3; level++)
		sheet += "ROW:\nd:" + ToText(level == 1 ? DEAD - 1 : 900 + level) + "\nd:" + ToText(level) +
				 "\nd:0.5\nd:0.9\nd:" + ToText(5 * level) + "\nd:" + ToText(10 * level) + "\n";
	AddText("_Data_Tiles_Drawn", sheet);

	std::string map = "<map><tileset firstgid=\"1\" source=\"Drawn.tsx\"/>\n";
	// Writes one number for each square, row by row from the top of the drawing, where 0 means
	// that the layer has nothing there.
	auto layer = [&](const std::string &name, const std::function<int(const std::string &)> &tileOn) {
		map += "<layer name=\"" + name + "\" width=\"" + ToText(rows.empty() ? 0 : rows.front().size()) +
			   "\" height=\"" + ToText(rows.size()) + "\"><data>\n";
		for (const auto &row : rows)
			for (const std::string &square : row)
				map += "<tile gid=\"" + ToText(tileOn(square)) + "\"/>";
		map += "</data></layer>\n";
	};
	// Only a hole lacks ground. Dead and fogged squares have it, and their own layers come on top.
	layer("Ground", [](const std::string &square) { return square == "#" ? 0 : GROUND; });
	layer("Death", [](const std::string &square) { return square.find('~') != square.npos ? DEAD : 0; });
	// The fog's mark counts only as the first sign, so a dead square under fog is written "?~3",
	// not "~?3".
	layer("Fog", [](const std::string &square) { return square.starts_with('?') ? FOG : 0; });
	// A "+" gives 0, so a larger thing is placed once, from the square that bears its name.
	layer("Entities", [&](const std::string &square) {
		auto thing = std::ranges::find(things, ThingOn(square));
		return thing == things.end() ? 0 : FIRST_THING + int(thing - things.begin());
	});
	AddText("Levels/DrawnMap", map + "</map>");
}

// These lists are static. Each board uses the same names for its tileset and sheet, so what an
// earlier board left here must go before the next map is read.
void ForgetTiles() {
	TilesetManager::Instance().Tilesets.Clear();
	TilesetManager::Instance().m_tilesetToFirstGIDMap.Clear();
	Component_FilledWithDeath::DeadLevels.Clear();
	Component_FilledWithDeath::LowToHighDeadLevels.clear();
	DeadLevel::s_MaxDeadLevel = 0;
}

} // namespace

DrawnBoard::DrawnBoard(std::string_view drawing, const Tables &tables) {
	std::vector<std::vector<std::string>> rows = SquaresOf(drawing);
	std::set<std::string> names;
	// Follows each thing to the end of its chain. A drawn 7 also brings 8 and 9, so that its
	// merges have something to make.
	for (const auto &row : rows)
		for (const std::string &square : row)
			for (std::string name = ThingOn(square); !name.empty(); name = OutputOf(name))
				names.insert(name);

	std::set<std::string> knownKinds = FirstColumn(tables.objects);
	std::set<std::string> knownRecipes = FirstColumn(tables.recipes);
	std::vector<std::map<std::string, std::string>> objects;
	std::vector<std::map<std::string, std::string>> recipes;
	// The test's own rows come first: a name that its tables have gets no second row. A drawn "a"
	// without any tables gives the objects a and A, and one recipe from a to A.
	for (const std::string &name : names) {
		if (!knownKinds.contains(name))
			objects.push_back({{"Prefab", name}, {"Can Drag", "x"}, {"Can Select", "x"}, {"Saves", "x"}});
		if (!knownRecipes.contains(name) && !OutputOf(name).empty())
			recipes.push_back({{"Match Input Item", name}, {"Default Output", OutputOf(name)}});
	}
	// One tap on this orb makes one "a" and ends it, unless the test's table has an orb of its
	// own.
	if (!knownKinds.contains(PrefabDB::kPrefabName_LootOrb1))
		objects.push_back({{"Prefab", PrefabDB::kPrefabName_LootOrb1},
						   {"Can Drag", "x"},
						   {"Can Select", "x"},
						   {"Saves", "x"},
						   {"Categories", "LootOrbs"},
						   {"On Tap: Create", "a"},
						   {"On Tap: Creation Count", "1"},
						   {"On Tap: Num Taps", "1"},
						   {"On Tap: Die", "x"}});
	bool hasFog = drawing.find('?') != drawing.npos;
	if (hasFog)
		for (const char *kind : {PrefabDB::kPrefabName_FogPurple, PrefabDB::kPrefabName_FogArea})
			objects.push_back({{"Prefab", kind}, {"Off-Grid", "x"}});
	// The defaults serve tests that write few columns: their things can still be dragged and
	// selected, and are saved.
	kinds.Objects(Widen(tables.objects,
						{{"Prefab", ""},
						 {"Can Drag", "x"},
						 {"Can Select", "x"},
						 {"Saves", "x"},
						 {"Categories", ""},
						 {"Off-Grid", ""},
						 {"On Tap: Create", ""},
						 {"On Tap: Creation Count", ""},
						 {"On Tap: Num Taps", ""},
						 {"On Tap: Die", ""}},
						objects));
	kinds.Recipes(Widen(tables.recipes, {{"Match Input Item", ""}, {"Default Output", ""}}, recipes));
	kinds.LootTables(tables.lootTables);
	kinds.LootLists(tables.lootLists);
	kinds.Load();

	// Asked after Load(), so the list has the kinds of the test and the generated ones. A kind's
	// place in it also decides its number on the map.
	std::vector<std::string> things = MatchObjectDefinition::Definitions.Keys();
	for (const std::string &thing : things)
		AddTemplate(thing, {{.type = &engine::TypeOf<DrawnObject>()}});
	// The loop above has registered the orb as a plain thing; this later entry brings the LootOrb
	// component.
	AddTemplate(PrefabDB::kPrefabName_LootOrb1,
				{{.type = &engine::TypeOf<DrawnObject>()}, {.type = &engine::TypeOf<LootOrb>()}});
	AddTemplate("Cell_Drawn", {{.type = &engine::TypeOf<Cell>()}});
	if (hasFog) {
		AddTemplate(PrefabDB::kPrefabName_FogArea,
					{{.type = &engine::TypeOf<DrawnObject>()}, {.type = &engine::TypeOf<Component_FogArea>()}});
		// The group is the same A that AddMap() writes on the fog tile.
		auto goal = MakeDef<Goal>();
		goal->GoalType = GameActionTypeID::DragonPower;
		goal->FogGroup = FogGroupID::A;
		levelData.FogGoals.Add(FogGroupID::A, goal);
	}
	// What the board makes by itself.
	for (const char *name :
		 {PrefabDB::kPrefabName_Root, PrefabDB::kPrefabName_CellSide_BrownRock, PrefabDB::kPrefabName_HighlightRed_Iso,
		  PrefabDB::kPrefabName_ParticlesTileDeadened, PrefabDB::kPrefabName_Particles_TileRestored,
		  PrefabDB::kPrefabName_Particles_HitByLifeParticle, PrefabDB::kPrefabName_Particles_FogCleared,
		  PrefabDB::kPrefabName_Particles_PremiumFogCleared, PrefabDB::kPrefabName_Particles_SpawnLife,
		  PrefabDB::kPrefabName_Particles_KeyholdPendingUnlock, PrefabDB::kPrefabName_Particles_MatchLow,
		  PrefabDB::kPrefabName_Particles_ShopBuyImpact, PrefabDB::kPrefabName_HighlightCircle_Iso,
		  "ParticleRoot_OpenChest1"})
		AddTemplate(name, {});
	for (const char *meter :
		 {PrefabDB::kPrefabName_ProgressBar_Fog, PrefabDB::kPrefabName_ProgressBar_InWorld_DeadeningTile})
		AddTemplate(meter, {{.type = &engine::TypeOf<engine::Widget>()}, {.type = &engine::TypeOf<engine::Slider>()}});
	AddTexts();
	// What lies under selected things.
	for (const char *kind : {"SelectedObject", "Brown", "Yellow", "Blue"})
		for (const char *size : {"1x1", "1x2", "2x1", "2x2", "3x2", "3x3"})
			AddTemplate("Highlight_" + std::string(kind) + size, {});
	// What it would tell the player; no dialog is there to show it.
	for (GameTipTypeID tip :
		 {GameTipTypeID::Tip_ImmovableObjects, GameTipTypeID::Tip_NonMatchingObjects, GameTipTypeID::Tip_LandFull,
		  GameTipTypeID::Tip_EvilFog, GameTipTypeID::Tip_ScreenDragLock, GameTipTypeID::Tip_FirstUnfog})
		if (std::string id(engine::EnumName(tip)); !TomeTip::Tips().ContainsKey(id)) {
			// The destructor leaves the tips in place, so a later board may find them and skip
			// this.
			engine::Def<TomeTip> added = MakeDef<TomeTip>();
			added->AddStep("", "", HelpArrowTypeID::NONE, "", "");
			TomeTip::Tips().Add(id, added);
		}
	ForgetTiles();
	AddMap(rows, things);

	// The destructor of an earlier board leaves this on.
	Game::IsChangingScenes = false;
	auto level = std::make_shared<Level>();
	level->ID = "Drawn";
	level->Data = &levelData;
	if (!Game::Instance)
		engine::SceneObject::Create("Game")->Add<Game>();
	// The level is set before the board loads, so the game already has it as its current one. Play
	// begins only after the load is complete.
	Game::Instance->SetLevel(level);
	Ref<engine::SceneObject> boardObject = engine::SceneObject::Create("Board");
	engine::SceneObject::Create("Meters", boardObject)->Add<engine::Panel>();
	board = boardObject->Add<Board>();
	board->LoadNewBoard(level.get(), std::make_shared<MapData>(LoadedXmlData("Levels/DrawnMap")));
	level->LoadComplete = true;
	level->SetState(LevelStateID::Playing);
}

DrawnBoard::~DrawnBoard() {
	// All objects go without a word, as when the player leaves a level.
	Game::IsChangingScenes = true;
	DrawnObject::SceneChangeCleanup();
	// The counters start over, so the numbering of things in one test doesn't depend on the tests
	// before it.
	DrawnObject::TotalDragonPower = 0;
	DrawnObject::s_guidCounter = 1;
	DrawnObject::s_highestGuidFound = 0;
	// The level points to this board's levelData, which is about to go, so the game must let go of
	// it.
	if (Game::Instance)
		Game::Instance->SetLevel(nullptr);
	ForgetTiles();
}

std::string DrawnBoard::Text() const {
	std::string text;
	// The highest y comes first, so the last line of the text is the row with y = 0.
	for (int y = board->m_heightInCells - 1; y >= 0; y--)
		for (int x = 0; x < board->m_widthInCells; x++) {
			Ref<Cell> cell = At(x, y);
			if (!cell) {
				// The fog map tells a fogged square from a hole where there is no cell. What was
				// drawn under the fog isn't written: "?3" comes back as "?".
				text += board->m_fogMap->FoggedAt(x, y) ? "?" : "#";
			} else {
				// Open land is ".", dead land "~", and a 3 on dead land "~3". A larger thing has
				// its name on its anchor and "+" on its other squares. Something that overlaps
				// follows after "&".
				std::string thing = cell->Dead() ? "" : ".";
				if (cell->Occupied())
					thing =
						cell->Occupant()->m_metaCell.Anchor() == cell ? cell->Occupant()->Definition->PrefabName : "+";
				text += (cell->Dead() ? "~" : "") + thing;
				if (cell->OverlapOccupied())
					text += "&" + cell->OverlapOccupant()->Definition->PrefabName;
			}
			text += x + 1 < board->m_widthInCells ? " " : "\n";
		}
	return text;
}

Ref<Cell> DrawnBoard::At(int x, int y) const {
	return board->GetCell(x, y);
}

// Null where there is no cell. Each square of a larger thing gives that same thing, not just its
// anchor.
Ref<DrawnObject> DrawnBoard::Thing(int x, int y) const {
	Ref<Cell> cell = At(x, y);
	return cell ? cell->Occupant() : nullptr;
}

// The size comes from the definition, so the kind must be in the tables, in the drawing or in a
// chain that starts there.
Ref<DrawnObject> DrawnBoard::Put(std::string_view kind, int x, int y) {
	engine::Def<MatchObjectDefinition> definition = Kind(kind);
	return definition->CreateInMetaCell(MetaCell(x, y, definition->WidthInTiles, definition->HeightInTiles));
}

engine::Def<MatchObjectDefinition> DrawnBoard::Kind(std::string_view name) {
	return MatchObjectDefinition::Definitions[name];
}

void DrawnBoard::Run(int frames, float seconds) {
	engine::Engine::Steps(frames, seconds);
}

Goal &DrawnBoard::AddGoal(GameActionTypeID type, int count) {
	GoalManager::Init();
	if (!InLevel_UIEventHandler::Exists()) {
		Ref<InLevel_UIEventHandler> hud = engine::SceneObject::Create("HUD")->Add<InLevel_UIEventHandler>();
		// The first goal makes a HUD with three objects in each list if there is none yet; later
		// goals share it.
		for (auto *buttons : {&hud->GoalButtons_Empty, &hud->GoalButtons_Full, &hud->GoalStarNewLabels})
			for (int i = 0; i < 3; i++)
				buttons->push_back(engine::SceneObject::Create("Goal", hud->Object()));
	}
	// The level keeps the goal's address and the caller gets a reference, so "goals" must be a
	// container that leaves its elements in place as it grows.
	Goal &goal = goals.emplace_back();
	goal.GoalType = type;
	goal.TimesToComplete = count;
	goal.LocalID = std::to_string(goals.size());
	levelData.ActiveStarGoals.push_back(&goal);
	return goal;
}

// Puts one space between squares and a line break after each row, as Text() does, so that the two
// can be compared.
std::string Drawing(std::string_view drawing) {
	std::string text;
	for (const auto &row : SquaresOf(drawing))
		for (size_t i = 0; i < row.size(); i++)
			text += row[i] + (i + 1 < row.size() ? " " : "\n");
	return text;
}
