/*
 * Answers what a scripted player asks about a board and turns the wish to carry or tap a thing
 * into touches. Groups are found by spreading from cell to neighbouring cell, and their worth lets
 * a player compare places. Carry and Tap bring the thing into view before they look for a grip,
 * because a screen position holds just for the present view, and then run the game so that the
 * board can answer.
 */
#include "support/players/Moves.h"

#include "board/behaviours/DirectUpgradeObject.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/grid/MetaCell.h"
#include "board/grid/Placement.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/widgets/UITouch.h"
#include "support/Journey.h"
#include "support/players/View.h"
#include "world/camera/CameraManager.h"

#include <algorithm>

using engine::Def;
using engine::Ref;
using engine::Vec2;

namespace {

void Gather(Ref<DrawnObject> thing, Ref<DrawnObject> without, Moves::Group &group) {
	// The group doubles as the list of things already visited; without this return two neighbours
	// would call each other for ever.
	if (!group.insert(thing).second)
		return;
	for (Ref<Cell> cell : thing->m_metaCell.Cells())
		for (Ref<Cell> next : {cell->m_left, cell->m_right, cell->m_up, cell->m_down})
			if (next && next->Occupant() && next->Occupant() != without &&
				next->Occupant()->Definition == thing->Definition)
				Gather(next->Occupant(), without, group);
}

Vec2 Over(Vec2 world) {
	return CameraManager::Camera()->WorldToScreen(engine::Vec3(world)).XY();
}

bool IsOnScreen(Vec2 pixel) {
	return engine::Rect{0, 0, float(engine::Screen::Width()), float(engine::Screen::Height())}.Contains(pixel);
}

} // namespace

Moves::Group Moves::GroupOf(Ref<DrawnObject> thing) {
	Group group;
	Gather(thing, nullptr, group);
	return group;
}

Moves::Group Moves::AlikeAround(Def<MatchObjectDefinition> kind, const MetaCell &place, Ref<DrawnObject> carried) {
	Group group;
	// The cells of the place itself are looked at too, so like things lying under it count. A
	// thing reached from several cells is counted once.
	for (Ref<Cell> cell : place.Cells())
		for (Ref<Cell> next : {cell, cell->m_left, cell->m_right, cell->m_up, cell->m_down})
			if (next && next->Occupant() && next->Occupant() != carried && next->Occupant()->Definition == kind)
				Gather(next->Occupant(), carried, group);
	return group;
}

// Two points for each thing and one more for the whole group if any lies on dead land. Three with
// one on dead land make 7, still less than the 8 of four living ones.
int Moves::WorthOf(const Group &group) {
	return 2 * int(group.size()) +
		   std::ranges::any_of(group, [](const Ref<DrawnObject> &thing) { return thing->OnAnyDeadCell(); });
}

bool Moves::IsWorthATap(const DrawnObject &thing) {
	Def<OnTapBehaviorDefinition> tap = thing.Definition->TapBehavior;
	if (!tap || !thing.IsInASelectableState() || thing.Definition->HideInfoAndHighlight ||
		thing.OnTapRequiresPayment() || thing.Get<DirectUpgradeObject>())
		return false;
	// Loot needs somewhere to land, so with no free living cell such a tap is not worth it.
	bool needsRoom = thing.HasCustomLoot() || tap->CreateOnTap();
	return (thing.HasCustomLoot() || thing.HasTapsAvailable()) &&
		   (!needsRoom || !Board::Instance()->EmptyLivingCells.empty());
}

void Moves::LookAt(Vec2 place) {
	View::AwaitRest();
	if (!View::Holds(place))
		View::Show(place, place);
}

Ref<DrawnObject> Moves::ThingAt(Vec2 point) {
	std::vector<Ref<DrawnObject>> hit = Globals::GetObjectsUnderWorldPoint(point.x, point.y);
	auto depth = [](Ref<DrawnObject> object) { return object->Object()->Position().z; };
	// Of the things under the point, the one with the smallest z is taken to be in front.
	return hit.empty() ? nullptr : std::ranges::min(hit, {}, depth);
}

std::optional<Vec2> Moves::GripOf(Ref<DrawnObject> thing) {
	if (!thing)
		return {};
	// The centre is tried first, then points around it. One counts if this thing is foremost
	// there, it is on the screen and no interface covers it.
	for (Vec2 offset : {Vec2(0, 0), {0, 0.2f}, {0, -0.15f}, {-0.18f, 0}, {0.18f, 0}, {0, 0.4f}, {0, -0.3f}}) {
		Vec2 point = thing->DrawnCenter().XY() + offset;
		if (ThingAt(point) == thing && IsOnScreen(Over(point)) && !engine::UITouch::ObjectAt(Over(point)))
			return point;
	}
	return {};
}

bool Moves::Carry(Ref<DrawnObject> thing, Vec2 to) {
	View::Show(thing->Position2D(), to);
	std::optional<Vec2> grip = GripOf(thing);
	if (!grip)
		return false;
	// The finger keeps its distance from the middle of the thing: gripped at (2, 3.2) while lying
	// at (2, 3) and bound for (5, 3), it ends over (5, 3.2).
	Vec2 end = Over(to + *grip - thing->Position2D());
	if (!IsOnScreen(end))
		return false;
	DragFromTo(Over(*grip), end);
	Journey::Run(1.5f, frame);
	return true;
}

bool Moves::Tap(Ref<DrawnObject> thing, int times) {
	LookAt(thing->Position2D());
	std::optional<Vec2> grip = GripOf(thing);
	if (!grip)
		return false;
	for (int tap = 0; tap < times; tap++)
		TapAt(Over(*grip));
	Journey::Run(0.7f, frame);
	return true;
}
