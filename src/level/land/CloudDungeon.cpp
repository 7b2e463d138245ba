/*
 * Turns squares of the board into keyholes and lifts the fog of a group once its key lies in
 * place. All state is kept on the cells and in the fog map: a cell knows its group, its key, its
 * silhouette and whether it is unlocked, and the functions find it by going through the board's
 * cells. MakeCellKeyhole must have run for a cell before the others can find it. Unlocking lifts
 * the fog first and then settles the keyhole itself.
 */
#include "level/land/CloudDungeon.h"

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabNames.h"
#include "level/land/Component_FogArea.h"
#include "level/land/Component_KeyObject.h"
#include "level/land/FogMap.h"
#include "level/maps/MapData.h"
#include "level/maps/TiledTile.h"

#include <algorithm>

using engine::Ref;

bool CloudDungeon::IsUnlocked(FogGroupID group) {
	return std::ranges::any_of(Board::Instance()->AllCells, [group](const Ref<Cell> &cell) {
		return cell->IsKeyhole && cell->IsUnlocked && cell->KeyedFogGroupId == group;
	});
}

// Compares the names of the prefabs, not the objects. The key must not be null, so callers check
// that the cell is occupied; a cell without a key definition fits nothing.
bool CloudDungeon::FitsKeyhole(Ref<DrawnObject> possibleKey, const Cell &keyholeCell) {
	return keyholeCell.KeyObjectDefinition &&
		   possibleKey->Definition->PrefabName == keyholeCell.KeyObjectDefinition->PrefabName;
}

Ref<Cell> CloudDungeon::FindKeyholeCellForFogId(FogGroupID group) {
	for (const Ref<Cell> &cell : Board::Instance()->AllCells)
		if (cell->IsKeyhole && cell->KeyedFogGroupId == group)
			return cell;
	return nullptr;
}

void CloudDungeon::MakeCellKeyhole(const MetaCell &metaCell, FogGroupID fogId,
								   engine::Def<MatchObjectDefinition> keyDefinition) {
	// The anchor alone carries the keyhole's state, even when the metacell spans several cells.
	// The silhouette is placed at the centre of the whole.
	Ref<Cell> anchor = metaCell.Anchor();
	anchor->KeyedFogGroupId = fogId;
	anchor->IsKeyhole = true;
	anchor->KeyObjectDefinition = keyDefinition;
	anchor->KeyObjectSilhoutte = CreateSilhoutte(keyDefinition->PrefabName, metaCell);
	// A silhouette that is made on dead land has to be given the dead look here, as it wasn't
	// there when the land was set up.
	if (anchor->KeyObjectSilhoutte && anchor->Dead())
		anchor->KeyObjectSilhoutte->MakeDead();
}

// Gives null when the prefab can't be created; the keyhole then works without a silhouette.
Ref<Component_KeyObject> CloudDungeon::CreateSilhoutte(std::string_view prefabName, const MetaCell &metaCell) {
	Ref<DrawnObject> silhouette = DrawnObject::Create(prefabName);
	if (!silhouette)
		return nullptr;
	silhouette->SetRootPosition(metaCell.Center);
	silhouette->InitAsKeyhole();
	return silhouette->Object()->Add<Component_KeyObject>();
}

void CloudDungeon::UnlockCloudDungeon(FogGroupID fogGroupId) {
	// The area stays null for a board without fog and for fog that a goal opens. An entry may also
	// exist whose area is gone, hence the two tests below.
	FogMap *fog = Board::Instance()->m_fogMap.get();
	const Ref<Component_FogArea> *area =
		fog && IsCloudDungeonFogId(fogGroupId) ? fog->FogAreas.TryGetValue(fogGroupId) : nullptr;
	if (!area || !*area)
		return;
	(*area)->Unfog();
	Globals::CreateFromPrefabAt(PrefabDB::kPrefabName_Particles_ChestUnlock, (*area)->Object()->Position());

	// The fog is already lifted by now, so a group without a keyhole still opens, just without the
	// effects on the cell.
	Ref<Cell> keyhole = FindKeyholeCellForFogId(fogGroupId);
	if (!keyhole)
		return;
	// The key may lie in another keyhole of the group.
	Ref<engine::SceneObject> place = keyhole->Occupied() ? keyhole->Occupant()->Root() : keyhole->Object();
	Globals::CreateFromPrefabAt(PrefabDB::kPrefabName_Particles_KeyholeUnlock, place->Position());
	keyhole->IsUnlocked = true;
	if (keyhole->KeyObjectSilhoutte) {
		// Destroys the drawn object that the silhouette belongs to, not just the component, and
		// then drops the reference so that the cell doesn't keep pointing at it.
		keyhole->KeyObjectSilhoutte->drawnObject->DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
		keyhole->KeyObjectSilhoutte = nullptr;
		keyhole->TryRemovePendingKeyholeParticles();
	}
}

void CloudDungeon::UnlockWhereKeysLie() {
	// Occupied is tested before the occupant is handed to FitsKeyhole, which reads it unchecked.
	// The group is passed on, not the cell.
	for (const Ref<Cell> &cell : Board::Instance()->AllCells)
		if (cell->IsLockedKeyhole() && cell->Occupied() && FitsKeyhole(cell->Occupant(), *cell))
			UnlockCloudDungeon(cell->KeyedFogGroupId);
}

bool CloudDungeon::IsThereAnyCellWithFogAndDead() {
	Ref<Board> board = Board::Instance();
	const MapData::Grid &death = board->m_mapData->Death;
	// Entries of the grid may be empty, and a level of 0 means living land; the fog is asked about
	// only for squares that are dead.
	for (size_t x = 0; x < death.size(); x++)
		for (size_t y = 0; y < death[x].size(); y++)
			if (death[x][y] && death[x][y]->DeadLevelValue != 0 && board->m_fogMap->FoggedAt(int(x), int(y)))
				return true;
	return false;
}
