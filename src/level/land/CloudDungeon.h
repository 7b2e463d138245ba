#pragma once

#include "engine/core/Ref.h"
#include "foundation/ids/FogGroupID.h"

#include <string_view>

class Cell;
class Component_KeyObject;
class DrawnObject;
class MatchObjectDefinition;
class MetaCell;

// Keyholes on the board, and the fog that their keys lift. A keyhole takes nothing but its key, whose silhouette stands
// in it until then.
namespace CloudDungeon {

// Whether that fog is opened by a key, and not by a goal.
constexpr bool IsCloudDungeonFogId(FogGroupID group) {
	return group >= FogGroupID::Key_A;
}
// Whether a key of that group has found its hole.
bool IsUnlocked(FogGroupID group);
bool FitsKeyhole(engine::Ref<DrawnObject> possibleKey, const Cell &keyholeCell);
// The keyhole of that group, or the first one where it has several.
engine::Ref<Cell> FindKeyholeCellForFogId(FogGroupID group);

void MakeCellKeyhole(const MetaCell &metaCell, FogGroupID fogId, engine::Def<MatchObjectDefinition> keyDefinition);
engine::Ref<Component_KeyObject> CreateSilhoutte(std::string_view prefabName, const MetaCell &metaCell);
// The key has come to rest in its hole.
void UnlockCloudDungeon(FogGroupID fogGroupId);
// A key that was held over its hole when the level was saved lies in it once the board is loaded.
void UnlockWhereKeysLie();
// Whether dead land still lies hidden.
bool IsThereAnyCellWithFogAndDead();

} // namespace CloudDungeon
