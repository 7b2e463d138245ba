#pragma once

#include "engine/core/Ref.h"
#include "foundation/ids/FogGroupID.h"

class Cell;
class DrawnObject;
class MatchObjectDefinition;
class MetaCell;

// Keyholes on the board, and the fog that their keys lift.
namespace CloudDungeon {

// Fog that a key opens, not a goal.
constexpr bool IsCloudDungeonFogGroup(FogGroupID group) {
	return group >= FogGroupID::Key_A;
}
// Whether the key of that group was in its hole when the level was saved.
bool IsUnlocked(FogGroupID group);

bool FitsKeyhole(engine::Ref<DrawnObject> possibleKey, const Cell &keyholeCell);
void MakeCellKeyhole(const MetaCell &metaCell, FogGroupID fogId, engine::Def<MatchObjectDefinition> keyDefinition);
// The key has found its hole.
void UnlockCloudDungeon(FogGroupID fogGroupId);
// Whether dead land still lies hidden.
bool IsThereAnyCellWithFogAndDead();

} // namespace CloudDungeon
