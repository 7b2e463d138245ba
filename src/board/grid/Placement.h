#pragma once

#include "board/grid/MetaCell.h"
#include "engine/core/Ref.h"
#include "engine/core/Vector.h"
#include "foundation/ids/SceneHelperIDs.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class SceneObject;
class Template;
} // namespace engine

// Help with board objects: finding a place for them, and finding them under a point.
namespace Globals {

// These move an object to the nearest free place around it. With "OrShoveIntoOrb" an object that finds none goes into a
// loot orb, and the answer is what stands on the board then.
void MoveDropToFreeMetaCell(engine::Ref<DrawnObject> obj, ObjectPlacementMoveTypeID moveType, bool allowStickyCells);
inline void SwoopDropToFreeMetaCell(engine::Ref<DrawnObject> obj) {
	MoveDropToFreeMetaCell(obj, ObjectPlacementMoveTypeID::Swoop, true);
}
inline void JumpDropToFreeMetaCell(engine::Ref<DrawnObject> obj) {
	MoveDropToFreeMetaCell(obj, ObjectPlacementMoveTypeID::Jump, true);
}
engine::Ref<DrawnObject> MoveDropToFreeMetaCell_OrShoveIntoOrb(engine::Ref<DrawnObject> obj,
															   bool wasObjectCreatedThisFrame,
															   ObjectPlacementMoveTypeID moveType);
inline engine::Ref<DrawnObject> SwoopDropToFreeMetaCell_OrShoveIntoOrb(engine::Ref<DrawnObject> obj,
																	   bool wasObjectCreatedThisFrame) {
	return MoveDropToFreeMetaCell_OrShoveIntoOrb(obj, wasObjectCreatedThisFrame, ObjectPlacementMoveTypeID::Swoop);
}
engine::Ref<DrawnObject> JumpDropToFreeMetaCell_OrShoveIntoOrb(engine::Ref<DrawnObject> obj,
															   bool wasObjectCreatedThisFrame,
															   engine::Ref<engine::Template> particles,
															   bool parentParticles, bool shakeCameraVerticalImpact);
void SwoopDropToMetaCell(engine::Ref<DrawnObject> obj, const MetaCell &target, engine::Vec2 startingPosition);
void SwoopOffGridObjectToLocationInCellRadius(engine::Ref<DrawnObject> obj, int cellRadius,
											  engine::Vec2 startingPosition);
// Drops the part of a currency that didn't fit into the wallet.
void HandleCurrencyRemainderCreation(engine::Vec3 startLocation, std::string_view prefabName, float remainder);

void RemoveShadows(engine::Ref<DrawnObject> obj);
void Specific_ThrowDragonPowerFloatingText(engine::Ref<DrawnObject> owner, int deltaToShow);

// Repairs a place that can't be right, such as one out of a damaged save.
engine::Vec3 WideLevelBoundsCheck(engine::Def<const MatchObjectDefinition> definition, engine::Vec3 vec);

engine::Ref<DrawnObject> GetObjectUnderScreenPoint(int screenX, int screenY);
engine::Ref<engine::SceneObject> GetGameObjectUnderScreenPoint(int screenX, int screenY);
std::vector<engine::Ref<DrawnObject>> GetObjectsUnderWorldPoint(float worldX, float worldY);

} // namespace Globals
