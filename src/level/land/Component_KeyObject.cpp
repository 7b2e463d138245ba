/*
 * Turns an object into a dark silhouette on waking and creates a separate indicator above it.
 * Later calls about the state of the land or a pending unlock are passed on to that indicator. The
 * silhouette owns it and destroys it at its own end.
 */
#include "level/land/Component_KeyObject.h"

#include "app/Game.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/input/Colliders.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabNames.h"
#include "level/land/Component_KeyIndicator.h"

using engine::Ref;

void Component_KeyObject::Awake() {
	drawnObject = Get<DrawnObject>();
	Darken();
	CreateIndicator();
	for (Ref<engine::Collider> collider : Object()->GetAll<engine::Collider>())
		engine::Destroy(collider);
}

void Component_KeyObject::Darken() {
	std::vector<Ref<engine::SceneObject>> parts = Globals::GetChildren(Object());
	parts.push_back(Object());
	for (Ref<engine::SceneObject> part : parts)
		if (Ref<engine::SpriteRenderer> sprite = part->Get<engine::SpriteRenderer>()) {
			// Half-transparent black, for the object itself and its children alike.
			sprite->color = {0, 0, 0, 0.5f};
			// Each part moves back by the same step, so their order among themselves stays: 5 and
			// 6 become 4 and 5.
			sprite->SetSortingOrder(sprite->SortingOrder() - 1);
		}
}

// The silhouette is measured upright.
void Component_KeyObject::CreateIndicator() {
	constexpr float ABOVE = 0.4f;
	constexpr float IN_FRONT = -2;
	Ref<DrawnObject> indicator = DrawnObject::Create(PrefabDB::kPrefabName_CloudDungeon_Key);
	// KeyIndicator then stays empty, which is why the calls below check it.
	if (!indicator)
		return;
	engine::Quat rotation = Object()->LocalRotation();
	// Turned, the object would have other bounds, and the indicator would hang at another height.
	// The rotation is put back once the place is known.
	Object()->SetLocalRotation({});
	engine::Vec3 place = Object()->ToWorld({0, 0, IN_FRONT});
	// Only the height comes from the bounds: a top edge at 3 puts the indicator at 3.4.
	indicator->SetRootPosition(place.x, Globals::GetTotalBounds(Object()).max.y + ABOVE, place.z);
	Object()->SetLocalRotation(rotation);
	KeyIndicator = indicator->Get<Component_KeyIndicator>();
}

void Component_KeyObject::OnDestroy() {
	// During a scene change or on quitting, the indicator is left alone.
	if (KeyIndicator && !Game::IsChangingScenes && !engine::Engine::IsQuitting())
		KeyIndicator->Get<DrawnObject>()->DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
}

void Component_KeyObject::MakeDead() {
	if (KeyIndicator)
		KeyIndicator->MakeDead();
}

void Component_KeyObject::MakeAlive() {
	if (KeyIndicator)
		KeyIndicator->MakeAlive();
}

void Component_KeyObject::ValidUnlockPending() {
	if (KeyIndicator)
		KeyIndicator->ValidUnlockPending();
}

void Component_KeyObject::ValidUnlockPending_Ended() {
	if (KeyIndicator)
		KeyIndicator->ValidUnlockPending_Ended();
}

// A template has nothing to set in it.
void Component_KeyObject::Describe(engine::Description<Component_KeyObject> &d) {}
REGISTER_COMPONENT(Component_KeyObject)
