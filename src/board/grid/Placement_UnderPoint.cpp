// Which objects lie under a point.

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/grid/Placement.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Colliders.h"
#include "engine/input/TextCollider.h"
#include "foundation/DEBUG.h"
#include "ui/GuiManager.h"
#include "world/camera/CameraManager.h"

using engine::Ref;

namespace {

// From afar, a sign's words reach over land without fog. What stands there under them goes before them.
std::vector<Ref<engine::Collider>> HitsAt(engine::Vec2 world) {
	// The hits come with the frontmost first; the callers rely on that order.
	std::vector<Ref<engine::Collider>> hits = engine::Picking::AllHitsAt(world);
	if (hits.size() > 1 && dynamic_cast<engine::TextCollider *>(hits[0].Get())) {
		Ref<DrawnObject> next = hits[1]->Get<DrawnObject>();
		// The words keep their place if the second hit is no board object or sits on the same
		// scene object as they do.
		if (next && hits[1]->Object() != hits[0]->Object() && !next->Definition->IsFog)
			hits.erase(hits.begin());
	}
	return hits;
}

// Fills world even when nothing is hit, since GetObjectUnderScreenPoint then looks up the cell
// there.
Ref<engine::Collider> HitAtScreen(int x, int y, engine::Vec2 &world) {
	world = CameraManager::Camera()->ScreenToWorld({float(x), float(y), 0}).XY();
	// Each frame asks this, and hardly ever are words on top.
	Ref<engine::Collider> nearest = engine::Picking::HitAt(world);
	// Taking the first entry needs a list that isn't empty. HitsAt keeps to that, as it removes
	// the words only when a second hit follows them.
	return dynamic_cast<engine::TextCollider *>(nearest.Get()) ? HitsAt(world)[0] : nearest;
}

} // namespace

// A collider takes precedence over the grid. If one is hit that belongs to no board object, the
// answer is null and the cell isn't asked.
Ref<DrawnObject> Globals::GetObjectUnderScreenPoint(int screenX, int screenY) {
	if (!CameraManager::Camera())
		return nullptr;
	engine::Vec2 world;
	if (Ref<engine::Collider> hit = HitAtScreen(screenX, screenY, world)) {
		if (DEBUG::PrintClickedObjects)
			GuiManager::Message("Object clicked: " + hit->Name());
		Ref<DrawnObject> object = hit->Get<DrawnObject>();
		if (!object || !object->Root() || !object->Root()->Parent())
			return object;
		// Something that is part of another object: that one counts.
		for (Ref<DrawnObject> outer : object->Root()->Topmost()->GetAllBelow<DrawnObject>())
			if (outer->Root() && !outer->Root()->Parent())
				return outer;
		return nullptr;
	}
	// Without a collider the cell under the point answers, which needs a board to exist.
	if (!Game::InLevelOrHome() || !Board::Exists())
		return nullptr;
	Ref<Cell> cell = Board::Instance()->GetCell(world.x, world.y);
	return cell ? cell->Occupant() : nullptr;
}

// Gives the scene object of the collider itself, without going up to an outer object or falling
// back to the cell.
Ref<engine::SceneObject> Globals::GetGameObjectUnderScreenPoint(int screenX, int screenY) {
	if (!CameraManager::Camera())
		return nullptr;
	engine::Vec2 world;
	Ref<engine::Collider> hit = HitAtScreen(screenX, screenY, world);
	return hit ? hit->Object() : nullptr;
}

// Parts of other objects are listed as themselves. An object hit through two colliders appears
// twice.
std::vector<Ref<DrawnObject>> Globals::GetObjectsUnderWorldPoint(float worldX, float worldY) {
	std::vector<Ref<DrawnObject>> objects;
	for (const Ref<engine::Collider> &hit : HitsAt({worldX, worldY}))
		if (Ref<DrawnObject> object = hit->Get<DrawnObject>())
			objects.push_back(object);
	return objects;
}
