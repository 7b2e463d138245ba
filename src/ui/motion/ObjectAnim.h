#pragma once

#include "board/grid/MetaCell.h"
#include "engine/core/Ref.h"
#include "engine/core/Vector.h"

namespace engine {
class SceneObject;
}

class DrawnObject;

// The animations that board objects play at moments of the game, each with its own name and measures.
namespace ObjectAnim {

using BoardObject = engine::Ref<DrawnObject>;

// Three tenths of a cell to either side.
engine::Vec2 pushLeft();
engine::Vec2 pushRight();

// A partner leans to where the merge will be, and swells. The owner stands still meanwhile. A cell may be none.
void PlayPotentialMatch(BoardObject drawnObject, BoardObject partner, const MetaCell &targetCell);
void StopPotentialMatch(BoardObject partner);
void PlayPotentialMatch_OnOwner(BoardObject owner);
void StopPotentialMatch_OnOwner(BoardObject owner);

void PlayDropFromCarry(BoardObject drawnObject, engine::Vec2 worldSpaceDestination);
void PlayDropFromCarry_ScaleUpOnly(BoardObject drawnObject);
void PlaySpawnedSomething(BoardObject drawnObject);
void PlayDieFromTimeout(BoardObject drawnObject);
void PlayHitBoundary(BoardObject drawnObject);
void PlayGrabbed(BoardObject drawnObject);
void PlayPushed(BoardObject pushedObj, const MetaCell &pushZone);
void StopPushed(BoardObject pushedObj);
void PlayNewObjectAppear(BoardObject drawnObject, bool resetToRestingScaleFirst = true);
void PlayNewEnemyAppear(BoardObject drawnObject);
void PlayNewUIIconObjectAppear(engine::Ref<engine::SceneObject> object);
void PlayGreenArrowAppear(BoardObject arrow);
void PlayObjectHitByProjectile(BoardObject target);
void PlayObjectTargettedByEnemy(BoardObject target);
void Stop_ObjectTargettedByEnemy(BoardObject target);
void PlayBeingFiredProjectile(BoardObject being, BoardObject firedAt);
void PlayCellAppears(int xCellIndex, int yCellIndex);
void PlayTapBehaviorJitter(BoardObject target);

} // namespace ObjectAnim
