/*
 * Puts board objects down. An object either occupies grid cells or, if it needs none, gets a plain
 * world point. MoveDropToFreeMetaCell does the search and the move; the OrShoveIntoOrb functions
 * first ask whether the board is too full and, if so, place a loot orb made from the object.
 * Callers of those must go on with the returned object, as the one they passed in may have been
 * destroyed. The other functions swoop to a chosen target, create a leftover of currency, turn off
 * shadows and show a delayed text.
 */
#include "board/grid/Placement.h"

#include "app/Game.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/ShadowCompanion.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/values/Chance.h"
#include "ui/motion/Tween.h"
#include "ui/text/FloatingText.h"

using engine::Ref;

namespace Globals {

void MoveDropToFreeMetaCell(Ref<DrawnObject> obj, ObjectPlacementMoveTypeID moveType, bool allowStickyCells) {
	const MatchObjectDefinition &kind = *obj->Definition;
	if (kind.KeepAtBirthPoint)
		return;
	// The search starts at the object's present position, so callers put it near the wanted place
	// first.
	Ref<Board> board = Board::Instance();
	if (!obj->RequiresCellPlacement()) {
		engine::Vec2 place =
			board->GetEmptyWorldPointNear(obj->Position2D(), -1, CellProximitySearchTypeID::PreferCloser, false);
		if (moveType == ObjectPlacementMoveTypeID::Jump)
			obj->SetRootPosition(place);
		else
			obj->SwoopOffGridTo(place.x, place.y, false, false);
		return;
	}
	// The kind's width and height go into the search, so a larger object isn't given a place that
	// fits only a single tile.
	MetaCell place = board->GetEmptyMetaCellNear(obj->Position2D(), 1, 1, true, -1, kind.WidthInTiles,
												 kind.HeightInTiles, CellProximitySearchTypeID::PreferCloser,
												 CellAdjacencySearchTypeID::AllowAll, false, allowStickyCells);
	// Orbs come when the board is too full, so nobody has promised one a square. Without any it stays where it is,
	// unless that is off the board.
	if (!place && obj->Get<LootOrb>()) {
		if (!board->InBounds_WorldSpace(obj->Position2D(), true))
			if (Ref<Cell> cell = board->GetRandomLivingCell(true)) {
				// A little lower is in front of what stands there.
				obj->SetRootPosition(cell->Center() - engine::Vec2(0, 0.1f));
				obj->UpdateZ(true);
			}
		return;
	}
	if (!place) {
		Globals::ReportError("Globals::SwoopDropToFreeCell failed to find a free cell, but Board.BoardTooFull returned "
							 "false and thus said there were some : (.");
		return;
	}
	// The cell is occupied before the movement starts: TrySwitchToSwooping is given no target of
	// its own.
	obj->OccupyMetaCell(place);
	if (moveType == ObjectPlacementMoveTypeID::Swoop) {
		obj->TrySwitchToSwooping();
	} else {
		// Each move type other than Swoop ends here, with the object set on the centre at once.
		// Its depth is updated after that, since it depends on the new position.
		obj->SetRootPosition(place.Center);
		obj->UpdateZ(true);
	}
}

Ref<DrawnObject> MoveDropToFreeMetaCell_OrShoveIntoOrb(Ref<DrawnObject> obj, bool wasObjectCreatedThisFrame,
													   ObjectPlacementMoveTypeID moveType) {
	if (!Board::Instance()->BoardTooFullFor(obj->Definition)) {
		MoveDropToFreeMetaCell(obj, moveType, true);
		return obj;
	}
	// Its record must hold what its first frame would have given it.
	if (wasObjectCreatedThisFrame)
		obj->MainInitialization();
	// The orb is made while the object still exists, because its content is taken from it. If no
	// orb comes back, the object is returned alive and stays where it was.
	Ref<DrawnObject> orb = LootOrb::CreateFromInstance(obj);
	if (!orb)
		return obj;
	MoveDropToFreeMetaCell(orb, moveType, true);
	// An object from this frame is removed at once, so it doesn't live on beside the orb that now
	// holds it. Older ones go the ordinary way.
	if (wasObjectCreatedThisFrame)
		obj->DestroyDrawnObject_Immediate();
	else
		obj->DestroyDrawnObject();
	return orb;
}

Ref<DrawnObject> JumpDropToFreeMetaCell_OrShoveIntoOrb(Ref<DrawnObject> obj, bool wasObjectCreatedThisFrame,
													   Ref<engine::Template> particles, bool parentParticles,
													   bool shakeCameraVerticalImpact) {
	Ref<DrawnObject> placed =
		MoveDropToFreeMetaCell_OrShoveIntoOrb(obj, wasObjectCreatedThisFrame, ObjectPlacementMoveTypeID::Jump);
	// The effect follows the returned object, so it appears at the orb if the object went into
	// one.
	if (particles) {
		engine::Vec3 place = placed->Object()->Position();
		Ref<engine::SceneObject> made = CreateFromPrefabAt(particles, {place.x, place.y, place.z - 0.5f});
		// The effect becomes a sibling of the placed object, not its child: it gets the same
		// parent.
		if (made && parentParticles)
			made->SetParent(placed->Object()->Parent());
	}
	if (shakeCameraVerticalImpact)
		Tween::ShakeCamera_VerticalImpact();
	return placed;
}

void SwoopDropToMetaCell(Ref<DrawnObject> obj, const MetaCell &target, engine::Vec2 startingPosition) {
	if (obj->Definition->KeepAtBirthPoint)
		return;
	// The start is set before the cell is occupied and the swoop begins, so that the flight starts
	// from there. The target is used as given, with no search for another one.
	obj->SetRootPosition(startingPosition);
	if (obj->RequiresCellPlacement()) {
		obj->OccupyMetaCell(target);
		obj->TrySwitchToSwooping();
	} else {
		obj->SwoopOffGridTo(target.X(), target.Y(), false, false);
	}
}

// Here startingPosition is only the centre around which the target is drawn; the object isn't set
// there first.
void SwoopOffGridObjectToLocationInCellRadius(Ref<DrawnObject> obj, int cellRadius, engine::Vec2 startingPosition) {
	if (obj->Definition->KeepAtBirthPoint)
		return;
	if (obj->RequiresCellPlacement()) {
		Globals::ReportError("Trying to call SwoopOffGridObjectToMetaCellInRadius() on a non-off-grid object: " +
							 obj->ToString());
		return;
	}
	engine::Vec2 grid = Board::MapWorldToGrid(startingPosition);
	float radius = float(cellRadius);
	// Each axis gets its own offset in grid units, so targets spread over a square, not a circle.
	// With radius 2 around grid point (5, 5), x and y each lie between 3 and 7.
	grid.x += Random(-radius, radius);
	grid.y += Random(-radius, radius);
	engine::Vec2 target = Board::MapGridToWorld(grid);
	obj->SwoopOffGridTo(target.x, target.y, false, false);
}

void HandleCurrencyRemainderCreation(engine::Vec3 startLocation, std::string_view prefabName, float remainder) {
	std::string name(prefabName);
	// Asked before creation, because a full board could turn the new object into an orb. The
	// remainder is then given up and only logged.
	if (Board::Instance()->BoardTooFullFor(prefabName)) {
		LogCorvaMessage("Lost currency because board was too full to drop remainder! [ " + name + ", " +
						engine::ToText(remainder) + "]");
		return;
	}
	Ref<DrawnObject> created = DrawnObject::CreateAtPointAndSwoopToFreeCell(prefabName, startLocation.XY());
	if (!created) {
		Globals::ReportError("Tried to create: " + name + " but got null back.");
		return;
	}
	// Strength carries the amount, so it may only be set on the wanted kind. Anything else is
	// reported and destroyed below.
	if (created->Definition->PrefabName == prefabName) {
		created->SetStrength(remainder);
		created->SetLabel("x" + engine::ToText(remainder));
		return;
	}
	if (created->Get<LootOrb>())
		Globals::ReportError(name +
							 " Currency collection had a remainder, but when creating a remainder object, got a "
							 "loot orb when we already checked for not having enough room, and tried to skip this "
							 "case from happening.");
	else
		Globals::ReportError(
			name + " collection had a remainder, but when creating a remainder object, got an unexpected type: " +
			created->Definition->PrefabName);
	created->DestroyDrawnObject_Immediate(DeathReasonID::Error);
}

void RemoveShadows(Ref<DrawnObject> obj) {
	for (Ref<ShadowCompanion> shadow : obj->Root()->GetAllBelow<ShadowCompanion>(true))
		shadow->TurnOffShadow();
}

namespace {
engine::Routine ShowDragonPowerLater(Ref<DrawnObject> owner, int delta) {
	// The place is noted before the wait, so the text still has one if the owner is gone by then.
	// An owner that still exists gives its newer position.
	engine::Vec3 place = owner->DrawnObjectPosition();
	co_await engine::Seconds{owner->IsABeing() ? 4.0f : 2.0f};
	if (owner)
		place = owner->DrawnObjectPosition();
	// Asked again after the wait of two or four seconds, as the player may have left the home area
	// meanwhile.
	if (Game::InAHomeArea())
		FloatingText::CreateDragonPowerUpAtLocation(place, delta);
}
} // namespace

void Specific_ThrowDragonPowerFloatingText(Ref<DrawnObject> owner, int deltaToShow) {
	if (DrawnObject::Verify(owner) &&
		DrawnObject::DragonPowerHeadlineStyle == DragonPowerHeadlineStyleID::OverallDelta && Game::InAHomeArea())
		engine::Routines::Start(ShowDragonPowerLater(owner, deltaToShow));
}

} // namespace Globals
