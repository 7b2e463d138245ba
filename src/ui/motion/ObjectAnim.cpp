/*
 * Starts and stops named tweens on board objects, cells and icons. Three parts of an object are
 * animated separately: its root, the object itself, and m_localPositionAnimTarget, which takes the
 * small punches so that they don't disturb the root's place on the board. Looping animations need
 * their matching Stop call, which halts the tween by name and then eases the object back. Several
 * one-shot animations first check whether a similar one is running and then do nothing.
 */
#include "ui/motion/ObjectAnim.h"

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/SpriteRenderer.h"
#include "foundation/values/Chance.h"
#include "ui/motion/Tween.h"

namespace Tweens = engine::Tweens;
using engine::LoopType;
using engine::Ref;
using engine::Vec2;

namespace ObjectAnim {

namespace {

// These names are also used to find a running tween again through Stop or Count, so starting and
// looking up must share the same constant.
constexpr const char *k_potentialMatch = "PotentialMatch_ObjectAnim";
constexpr const char *k_newObjectAppear = "NewObjectAppear_Scale_ObjectAnim";
constexpr const char *k_targettedByEnemy = "ObjectTargettedByEnemy";
constexpr const char *k_beingFiredProjectile = "BeingFiredProjectile";

// How far a partner leans, and how much it swells.
constexpr float k_lean = 0.4f;
constexpr float k_swell = 1.15f;

// A punch to the upper right, by chance up to those amounts.
void PunchByChance(BoardObject target, const char *name, float maxX, float maxY, LoopType loop) {
	float x = Globals::Random(0, maxX);
	float y = Globals::Random(0, maxY);
	Tween::PunchPosition(target->m_localPositionAnimTarget, name, 0.3f, x, y, loop);
}

} // namespace

Vec2 pushLeft() {
	return Board::MapGridToWorld(-0.3f, 0);
}
Vec2 pushRight() {
	return Board::MapGridToWorld(0.3f, 0);
}

// ---- Partners of a merge ----

void PlayPotentialMatch(BoardObject drawnObject, BoardObject partner, const MetaCell &targetCell) {
	// Without a target cell the partner leans toward the drawn object instead.
	Vec2 aim = targetCell ? targetCell.Center : drawnObject->Position2D();
	// Normalizing makes the lean equally long at any distance: an aim 3 right and 4 up gives (0.6,
	// 0.8) * 0.4 = (0.24, 0.32).
	Vec2 lean = (aim - partner->Position2D()).Normalized() * k_lean;
	// The idle animations are stopped and the rotation restored first, so that lean and swell
	// start from a settled pose.
	Tween::StopBaseAnims(partner);
	partner->RestoreLocalRotation();
	Tween::MoveBy(partner, k_potentialMatch, 0.5f, lean.x, lean.y, LoopType::PingPong);
	Tween::ScaleBy(partner, k_potentialMatch, 0.5f, k_swell, LoopType::PingPong);
}
void StopPotentialMatch(BoardObject partner) {
	// The name is stopped on both the object and its position target, since the lean and the swell
	// share it. The eases then bring the partner home from wherever the ping-pong was halted.
	Tweens::Stop(partner->Object(), k_potentialMatch);
	Tweens::Stop(partner->m_localPositionAnimTarget, k_potentialMatch);
	Tween::EaseBackToOriginalPosition(partner);
	Tween::EaseBackToOriginalScale(partner);
}
void PlayPotentialMatch_OnOwner(BoardObject owner) {
	// Disabled before the pose is restored, or a base animation could move the owner again.
	// StopPotentialMatch_OnOwner must follow to enable them.
	Tween::DisableBaseAnims(owner);
	owner->RestoreLocalPositionScaleRotation();
}
void StopPotentialMatch_OnOwner(BoardObject owner) {
	Tween::EnableBaseAnims(owner);
}

// ---- In the hand ----

void PlayDropFromCarry(BoardObject drawnObject, Vec2 worldSpaceDestination) {
	Tween::MoveTo_Root(drawnObject, "DropFromCarry", 0.5f, worldSpaceDestination.x, worldSpaceDestination.y);
	PlayDropFromCarry_ScaleUpOnly(drawnObject);
}
void PlayDropFromCarry_ScaleUpOnly(BoardObject drawnObject) {
	// With a scale animation playing, the appearing punch is stopped and the scale eased back.
	// Otherwise the scale waits 0.75 s and takes 0.25 s, so after a 0.5 s drop it starts 0.25 s
	// after landing.
	if (Tween::ObjectHasScaleAnimPlaying(drawnObject)) {
		Tweens::Stop(drawnObject->Object(), k_newObjectAppear);
		Tween::EaseBackToOriginalScale(drawnObject);
	} else {
		Tweens::ScaleTo(drawnObject->Object(), drawnObject->m_restingScale.XY(),
						{.name = "EaseScaleHome", .time = 0.25f, .delay = 0.75f});
	}
}
void PlayHitBoundary(BoardObject drawnObject) {
	// A second scale animation on top would compete for the same scale, so the punch is skipped
	// while one plays.
	if (!Tween::ObjectHasScaleAnimPlaying(drawnObject))
		Tween::PunchScale(drawnObject, "HitABoundary_ObjectAnim");
}
void PlayGrabbed(BoardObject drawnObject) {
	if (!Tween::ObjectHasScaleAnimPlaying(drawnObject))
		Tween::PunchScale(drawnObject, "Grabbed_ObjectAnim", 0.2f, true);
}
void PlayPushed(BoardObject pushedObj, const MetaCell &pushZone) {
	// An object without a cell goes left, since it has no overlap to compare.
	bool toLeft = !pushedObj->m_metaCell || pushedObj->m_metaCell.OverlapsLeftwardOn(pushZone);
	Vec2 offset = toLeft ? pushLeft() : pushRight();
	Tween::MoveBy(pushedObj, "Push", 0.3f, offset.x, offset.y, LoopType::None);
}
void StopPushed(BoardObject pushedObj) {
	if (pushedObj)
		Tween::EaseBackToOriginalPosition(pushedObj);
}
void PlayTapBehaviorJitter(BoardObject target) {
	PunchByChance(target, "ObjectOnTapBehaviorSuccess", 0.6f, 0.2f, LoopType::None);
}

// ---- Coming and going ----

void PlaySpawnedSomething(BoardObject drawnObject) {
	Tween::PunchScale(drawnObject, "SpawnedSomething", 1.5f, 0.5f, 0, true);
}
void PlayDieFromTimeout(BoardObject drawnObject) {
	// Each sprite shrinks on its own while the root keeps its scale. Removing the object is left
	// to the caller.
	for (const Ref<engine::SpriteRenderer> &sprite : drawnObject->m_root->GetAllBelow<engine::SpriteRenderer>())
		Tween::ScaleTo(sprite->Object(), "DieFromTimeout", 0.6f, 0.001f, 0.001f, LoopType::None);
}
void PlayNewObjectAppear(BoardObject drawnObject, bool resetToRestingScaleFirst) {
	if (!Tween::ObjectHasScaleAnimPlaying(drawnObject))
		Tween::PunchScale(drawnObject, k_newObjectAppear, resetToRestingScaleFirst);
}
void PlayNewEnemyAppear(BoardObject drawnObject) {
	// This check must come before the scale is set, or the animation under way would be broken off
	// by a jump.
	if (Tween::ObjectHasScaleAnimPlaying(drawnObject))
		return;
	// Starts flat, with no height and 0.7 of the width, and rises to full size in 0.6 s.
	drawnObject->m_root->SetLocalScale({0.7f, 0, 1});
	Tween::ScaleTo_Root(drawnObject, "NewEnemyAppear_Scale_ObjectAnim", 0.6f, 1, 1, LoopType::None);
}
void PlayNewUIIconObjectAppear(Ref<engine::SceneObject> object) {
	if (!Tween::ObjectHasScaleAnimPlaying(object))
		Tween::PunchScale(object, "NewUIIconObjectAppear_Scale_ObjectAnim", 1.5f, 0.05f);
}
void PlayGreenArrowAppear(BoardObject arrow) {
	Tween::ScaleTo(arrow, "GreenArrowAppear", 0.25f, 0, 0, LoopType::None);
}
void PlayCellAppears(int xCellIndex, int yCellIndex) {
	// No board, or no cell at these indices, means there is nothing to animate.
	Ref<Board> board = Board::Exists() ? Board::Instance() : nullptr;
	Ref<Cell> cell = board ? board->GetCell(xCellIndex, yCellIndex) : nullptr;
	if (!cell)
		return;
	Tween::PunchPosition(cell->Object(), "CellAppear", 1.5f, 0, 0.3f, LoopType::None);
	// The occupant gets the same punch as its cell, so the two bob together.
	if (cell->Occupied())
		Tween::PunchPosition(cell->Occupant()->m_localPositionAnimTarget, "CellAppear_EntityOccupant", 1.5f, 0, 0.3f,
							 LoopType::None);
}

// ---- In a fight ----

void PlayObjectHitByProjectile(BoardObject target) {
	// Shares its name with the looping punch of PlayObjectTargettedByEnemy, so a hit adds nothing
	// while that loop or an earlier hit is still running.
	if (!Tweens::Count(target->m_localPositionAnimTarget, k_targettedByEnemy))
		PunchByChance(target, k_targettedByEnemy, 0.3f, 0.2f, LoopType::None);
}
void PlayObjectTargettedByEnemy(BoardObject target) {
	// Loops until Stop_ObjectTargettedByEnemy is called.
	PunchByChance(target, k_targettedByEnemy, 0.3f, 0.2f, LoopType::Loop);
}
void Stop_ObjectTargettedByEnemy(BoardObject target) {
	Tweens::Stop(target->m_localPositionAnimTarget, k_targettedByEnemy);
	Tween::EaseBackToOriginalPosition(target);
}
void PlayBeingFiredProjectile(BoardObject being, BoardObject firedAt) {
	// One recoil lasts 1.5 s; shots fired within that time don't stack another on it.
	if (Tweens::Count(being->m_localPositionAnimTarget, k_beingFiredProjectile))
		return;
	// The recoil points away from the one fired at: with it 3 right and 4 up, away is (-0.6,
	// -0.8), and a random strength of 0.3 gives (-0.18, -0.24).
	Vec2 away = (being->DrawnObjectPosition2D() - firedAt->DrawnObjectPosition2D()).Normalized();
	Vec2 recoil = away * Globals::Random(0.2f, 0.4f);
	Tween::PunchPosition(being->m_localPositionAnimTarget, k_beingFiredProjectile, 1.5f, recoil.x, recoil.y,
						 LoopType::None);
}

} // namespace ObjectAnim
