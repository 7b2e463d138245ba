/*
 * Builds a playable level around a single map. Start loads the kinds, reads the map's file, makes
 * a Game if there is none, loads the level tables, and only then hands a Level to the Game and the
 * map to the Board. Last it fits the camera to the cells. LateUpdate then drives input and camera
 * by hand in each frame. Map has to be set before Start runs.
 */
#include "devtools/BoardPreview.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/KindsAtOnce.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "creatures/ProjectileDefinition.h"
#include "creatures/enemies/EnemyDefinition.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "foundation/MakeDef.h"
#include "foundation/sheets/LoadedXmlData.h"
#include "foundation/text/LanguageManager.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/GoalManager.h"
#include "level/maps/MapData.h"
#include "level/maps/TilesetManager.h"
#include "ui/tips/TomeTip.h"
#include "world/camera/CameraManager.h"
#include "world/input/InputManager.h"

#include <algorithm>

std::string BoardPreview::Map = "Level_Grasslands_1";

void BoardPreview::LoadKinds() {
	// The kinds stay loaded in a static table, so a second call has nothing to do. DialogGallery
	// calls this too.
	if (!MatchObjectDefinition::Definitions.IsEmpty())
		return;
	LanguageManager::Initialize();
	TilesetManager::Instance().GetTileset("Land");
	LoadKindsAtOnce();
}

// Without its goals, its tip and its enemies a map would report what it doesn't lack.
static void LoadLevels() {
	// The tips load in portions, and the loop goes on until LoadTips reports another state.
	DataLoadStateID state = DataLoadStateID::MoreDataToLoad;
	for (float share = 0; state == DataLoadStateID::MoreDataToLoad;)
		TomeTip::LoadTips(state, share);
	EnemyDefinition::LoadEnemyDefs();
	ProjectileDefinition::LoadProjectileDefinitions();
	LevelDataManager::LoadLevelData();
	GoalManager::LoadGoals();
}

void BoardPreview::Start() {
	LoadKinds();
	LoadedXmlData xml("Levels/" + Map);
	// A map that can't be read leaves the scene without a level or a board.
	if (xml.HadLoadError)
		return;
	if (!Game::Instance)
		engine::SceneObject::Create("Game")->Add<Game>();
	LoadLevels();
	// A new map may have no level yet.
	auto *data = LevelDataManager::LevelData.TryGetValue(Map);
	auto level = std::make_shared<Level>();
	level->ID = Map;
	level->Data = data ? *data : MakeDef<LevelData>();
	Game::Instance->SetLevel(level);
	engine::Ref<Board> board = Board::Instance();
	board->LoadNewBoard(level.get(), std::make_shared<MapData>(xml));
	// The level is marked as loaded only once its board stands, and before it starts to play.
	level->LoadComplete = true;
	level->SetState(LevelStateID::Playing);

	// The camera takes in the whole board.
	if (engine::Ref<engine::Camera> camera = engine::Camera::Main()) {
		engine::Bounds land;
		for (engine::Ref<Cell> cell : board->AllCells)
			land.Grow(engine::Vec3(cell->Center()));
		// The size is half the visible height, so the width is turned into a height first. Land of
		// 24 by 10 at an aspect of 1.5 gives max(10, 16) * 0.5 + 1.2 = 9.2. The bounds run through
		// the cells' centres, so the margin must also cover what the outer cells show beyond them.
		camera->orthographicSize = std::max(land.Size().y, land.Size().x / camera->Aspect()) * 0.5f + 1.2f;
		camera->Object()->SetPosition({land.Center().x, land.Center().y, camera->Object()->Position().z});
		engine::Ref<CameraManager> manager = camera->Object()->GetOrAdd<CameraManager>();
		manager->bounds = board->m_bounds;
		manager->residualDragTime = CameraManager::s_residualDragTimesPerScene.at(SceneID::Scene_Level);
	}
}

// Touches and the camera move on as they do late in each frame of a level.
void BoardPreview::LateUpdate() {
	InputManager::LateUpdate_PlayingState();
	// Start may have returned before it gave the camera a manager.
	if (CameraManager::Instance)
		CameraManager::Instance->LateUpdate_Custom();
	InputManager::FinalUpdate();
}

// A template has nothing to set in it.
void BoardPreview::Describe(engine::Description<BoardPreview> &d) {}
REGISTER_COMPONENT(BoardPreview)
