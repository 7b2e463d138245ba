/*
 * Plays the board with a finger: each move looks for the best thing to carry, turns world places
 * into pixels and drives the engine frame by frame while the touch lasts. Play ties this together:
 * it taps tips away, asks FindPlan for a step, prefers a tap when no merge of three is to be had,
 * and otherwise drags. Taps and drags share m_inVain, so what was tapped once, or dragged without
 * moving, is not chosen again by the same Merger.
 */
#include "level/Merger.h"

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/grid/MetaCell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "level/goals/Goal.h"
#include "level/land/Component_FogArea.h"
#include "ui/tips/TomeTip.h"
#include "world/camera/CameraManager.h"

#include <algorithm>

using engine::Ref;
using engine::TouchPhase;
using engine::Vec2;

namespace {

constexpr float FRAME = 1 / 30.0f;

// The step count is cut down to a whole number, so a time shorter than FRAME runs no step.
void Wait(float seconds) {
	engine::Engine::Steps(int(seconds / FRAME), FRAME);
}

// Which cells hold things of a kind that touch each other.
using Group = std::unordered_set<Ref<DrawnObject>>;

void Gather(Ref<DrawnObject> thing, Ref<DrawnObject> without, Group &group) {
	// A thing already in the group ends the recursion, so rings of touching things come to an end
	// and one that covers several cells counts once.
	if (!group.insert(thing).second)
		return;
	for (Ref<Cell> cell : thing->m_metaCell.Cells())
		for (Ref<Cell> next : {cell->m_left, cell->m_right, cell->m_up, cell->m_down})
			if (next && next->Occupant() && next->Occupant() != without &&
				next->Occupant()->Definition == thing->Definition)
				Gather(next->Occupant(), without, group);
}

// What a thing would touch if it lay there.
Group AlikeAround(Ref<DrawnObject> thing, const MetaCell &place) {
	Group group;
	// The place itself is searched along with its neighbours, since a thing may be dropped onto
	// its own kind. The carried thing is left out, as if already lifted.
	for (Ref<Cell> cell : place.Cells())
		for (Ref<Cell> next : {cell, cell->m_left, cell->m_right, cell->m_up, cell->m_down})
			if (next && next->Occupant() && next->Occupant() != thing &&
				next->Occupant()->Definition == thing->Definition)
				Gather(next->Occupant(), thing, group);
	return group;
}

// What can't be carried is worth going to.
int WorthOf(const Group &group) {
	// Size decides and dead land only breaks ties: three living things give 6, three with one on a
	// dead cell 7, four living ones 8.
	return 2 * int(group.size()) +
		   std::ranges::any_of(group, [](const Ref<DrawnObject> &thing) { return thing->OnAnyDeadCell(); });
}

} // namespace

// The pixel holds only as long as the camera stays where it is, so it has to be worked out right
// before the touch.
Vec2 Merger::Over(Vec2 world) {
	return CameraManager::Camera()->WorldToScreen(engine::Vec3(world)).XY();
}

void Merger::Tap(Vec2 screen) {
	engine::Input::FeedTouch(1, TouchPhase::Began, screen);
	Wait(0.1f);
	engine::Input::FeedTouch(1, TouchPhase::Ended, screen);
	Wait(0.7f);
}

void Merger::Drag(Vec2 from, Vec2 to) {
	engine::Input::FeedTouch(1, TouchPhase::Began, from);
	Wait(FRAME);
	for (int i = 1; i <= 6; i++) {
		engine::Input::FeedTouch(1, TouchPhase::Moved, engine::Lerp(from, to, float(i) / 6));
		Wait(FRAME);
	}
	Wait(0.8f);
	engine::Input::FeedTouch(1, TouchPhase::Ended, to);
	Wait(1.5f);
}

// The largest merge; without any, the step that brings most things together.
Merger::Plan Merger::FindPlan() {
	Plan best;
	for (const auto &[kind, things] : DrawnObject::DrawnObjectLists) {
		if (!kind->Matchable() || !kind->Draggable || things.size() < 3)
			continue;
		for (Ref<DrawnObject> thing : things) {
			if (!thing || !thing->m_metaCell || m_inVain.contains(thing) || thing->OnAnyDeadCell() ||
				!thing->IsInADraggableState())
				continue;
			Group around;
			Gather(thing, nullptr, around);
			for (Ref<Cell> cell : Board::Instance()->LivingCells) {
				MetaCell place = Board::Instance()->GetMetaCell(cell->m_xIndex, cell->m_yIndex, kind->WidthInTiles,
																kind->HeightInTiles, OOBErrorTypeID::SuppressErrors);
				if (!place || place == thing->m_metaCell || place.HasAnyDeadCells())
					continue;
				Group there = AlikeAround(thing, place);
				int alike = int(there.size()) + 1;
				int worth = WorthOf(there) + 2;
				// An occupied place will do if the thing itself lies there, or if at least three
				// would merge and the occupant is of the same kind.
				bool isFree = true;
				for (Ref<DrawnObject> other : place.GetOccupants())
					isFree &= other == thing || (alike > 2 && other->Definition == kind);
				// Without a merge the step must beat the group that is left behind. A lone thing
				// (2) carried beside one of its kind gives 4 and is taken; moving half of a living
				// pair (4) around the other half gives 4 again and is not, so pairs aren't
				// shuffled to and fro.
				if (isFree && worth > best.worth && (alike > 2 || worth > WorthOf(around)))
					best = {thing, place.Center, alike, worth};
			}
		}
	}
	return best;
}

bool Merger::TapSomething() {
	for (Ref<Component_FogArea> area : engine::Scenes::FindAll<Component_FogArea>())
		if (area->ExclamationIcon && area->ExclamationIcon->IsActive() && !area->m_inCompletionPhase &&
			m_inVain.insert(area->m_drawnObject).second) {
			Tap(Over(area->m_drawnObject->DrawnObjectPosition2D()));
			Wait(5);
			return true;
		}
	if (Board::Instance()->EmptyLivingCells.empty())
		return false;
	for (Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects()) {
		bool opens = thing->HasCustomLoot() || (thing->Definition->TapBehavior && thing->HasTapsAvailable());
		// The insert stands last, so only things that really get tapped are marked.
		if (opens && thing->InTappableState() && !thing->OnAnyDeadCell() && m_inVain.insert(thing).second) {
			Tap(Over(thing->DrawnObjectPosition2D()));
			Wait(1);
			return true;
		}
	}
	return false;
}

void Merger::ReadTips() {
	// On to the next page.
	constexpr Vec2 BUTTON = {1015, 140};
	for (int pages = 0; pages < 20 && TomeTip::AnyTutorialShowing(); pages++)
		Tap(BUTTON);
}

bool Merger::Play() {
	ReadTips();
	Plan plan = FindPlan();
	if (plan.alike < 3 && TapSomething())
		return true;
	if (!plan.thing)
		return false;
	// Counted from the plan, before the drag shows whether it worked.
	merges += plan.alike > 2;
	MetaCell from = plan.thing->m_metaCell;
	Drag(Over(plan.thing->Position2D()), Over(plan.place));
	// Something else lay under the finger.
	if (plan.thing && plan.thing->m_metaCell == from)
		m_inVain.insert(plan.thing);
	return true;
}
