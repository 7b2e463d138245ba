#include "world/map/MapPlaceTouch.h"

#include "engine/core/Description.h"
#include "engine/core/Scenes.h"
#include "engine/input/Colliders.h"
#include "engine/widgets/UITouch.h"
#include "engine/widgets/Widget.h"
#include "social/ui/Component_Lumo_FriendNode.h"
#include "world/cinematics/HwCinematicController.h"
#include "world/map/WorldMapLocation.h"
#include "world/towers/Component_GrubbetTower.h"

using engine::Ref;
using engine::Vec2;

namespace {

// The map has told towers and friends of the touch when it began.
bool IsTakenByAnother(Vec2 point) {
	Ref<engine::Collider> hit = engine::Picking::HitAt(point);
	if (!hit)
		return false;
	Ref<Component_Lumo_FriendNode> friends = hit->Get<Component_Lumo_FriendNode>();
	return hit->Get<Component_GrubbetTower>() || (friends && friends->CanFanOut());
}

} // namespace

// Nothing opens behind a cinematic. Where two islands overlap, the finger means the one whose sign is nearer.
void MapPlaceTouch::OnClick() {
	Vec2 point = engine::UITouch::WorldPoint();
	if (HwCinematicController::Playing() || IsTakenByAnother(point))
		return;
	Ref<MapPlaceTouch> meant = this;
	for (Ref<MapPlaceTouch> other : engine::Scenes::FindAll<MapPlaceTouch>())
		if (other->Get<engine::Widget>()->Covers(point) && other->DistanceOfSign(point) < meant->DistanceOfSign(point))
			meant = other;
	meant->Object()->GetAbove<WorldMapLocation>()->OnClick();
}

float MapPlaceTouch::DistanceOfSign(Vec2 point) const {
	return engine::Distance(Object()->GetAbove<WorldMapLocation>()->Object()->Position().XY(), point);
}

// A template has nothing to set in it.
void MapPlaceTouch::Describe(engine::Description<MapPlaceTouch> &d) {}
REGISTER_COMPONENT(MapPlaceTouch)
