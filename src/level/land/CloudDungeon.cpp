#include "level/land/CloudDungeon.h"

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "foundation/NotBuilt.h"
#include "level/land/FogMap.h"
#include "level/maps/MapData.h"
#include "level/maps/TiledTile.h"

bool CloudDungeon::IsUnlocked(FogGroupID group) {
	for (const auto &column : Board::Instance()->m_cells)
		for (const engine::Ref<Cell> &cell : column)
			if (cell && cell->IsKeyhole && cell->KeyedFogGroupId == group)
				return !cell->IsLockedKeyhole();
	return false;
}

bool CloudDungeon::FitsKeyhole(engine::Ref<DrawnObject> possibleKey, const Cell &keyholeCell) {
	return keyholeCell.KeyObjectDefinition &&
		   possibleKey->Definition->PrefabName == keyholeCell.KeyObjectDefinition->PrefabName;
}

void CloudDungeon::MakeCellKeyhole(const MetaCell &metaCell, FogGroupID fogId,
								   engine::Def<MatchObjectDefinition> keyDefinition) {
	engine::Ref<Cell> anchor = metaCell.Anchor();
	anchor->KeyedFogGroupId = fogId;
	anchor->IsKeyhole = true;
	anchor->KeyObjectDefinition = keyDefinition;
	NotBuilt("board life"); // The key's silhouette.
}

bool CloudDungeon::IsThereAnyCellWithFogAndDead() {
	engine::Ref<Board> board = Board::Instance();
	const MapData::Grid &death = board->m_mapData->Death;
	for (size_t x = 0; x < death.size(); x++)
		for (size_t y = 0; y < death[x].size(); y++)
			if (death[x][y] && death[x][y]->DeadLevelValue != 0 && board->m_fogMap->FoggedAt(int(x), int(y)))
				return true;
	return false;
}

// No map has a keyhole yet.
void CloudDungeon::UnlockCloudDungeon(FogGroupID fogGroupId) {
	NotBuilt("board life");
}
