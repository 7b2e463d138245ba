#include "world/map/MapPlaceTouch.h"

#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Colliders.h"
#include "engine/input/Input.h"
#include "engine/widgets/UITouch.h"
#include "engine/widgets/Widget.h"
#include "social/ui/Component_Lumo_FriendNode.h"
#include "ui/dialogs/DialogClosers.h"
#include "world/camera/CameraManager.h"
#include "world/cinematics/HwCinematicController.h"
#include "world/input/InputManager.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"
#include "world/towers/Component_GrubbetTower.h"

#include <utility>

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

struct Click {
	Ref<MapPlaceTouch> island;
	Vec2 pixel;
	double time = 0;
	// Whether a finger is down there once more.
	bool isPressedAgain = false;
};
// It is forgotten once the second one has had its effect.
Click s_lastClick;

// The view glides away with a chosen island, and the panel may come to lie where it was. A second click in the same
// place means the island all the same.
bool IsSecondClick(Vec2 pixel) {
	constexpr float SLACK_INCHES = 0.2f;
	return s_lastClick.island && engine::Clock::Now() - s_lastClick.time <= WorldMapManager::k_DOUBLE_CLICK_TIME &&
		   InputManager::ScreenToInches(engine::Distance(pixel, s_lastClick.pixel)) <= SLACK_INCHES;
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
	Vec2 pixel = CameraManager::Camera()->WorldToScreen(engine::Vec3(point)).XY();
	if (IsSecondClick(pixel))
		meant = std::exchange(s_lastClick, {}).island;
	else
		s_lastClick = {meant, pixel, engine::Clock::Now()};
	meant->Object()->GetAbove<WorldMapLocation>()->OnClick();
}

// A second click reaches no island by itself where none is, or where one glides away under the finger.
void MapPlaceTouch::Update() {
	if (s_lastClick.island != this)
		return;
	for (const engine::Touch &touch : engine::Input::Touches()) {
		bool isThere = IsSecondClick(touch.position) && !ModalDialogCounter::AreAnyPopupsShowing();
		Ref<engine::SceneObject> touched = engine::UITouch::ObjectAt(touch.position);
		if (touch.phase == engine::TouchPhase::Began)
			s_lastClick.isPressedAgain =
				!touched || touched->Get<MapPlaceTouch>() || engine::UITouch::IsHeldBack(*touched);
		s_lastClick.isPressedAgain &= isThere;
		if (touch.phase == engine::TouchPhase::Ended && s_lastClick.isPressedAgain) {
			s_lastClick = {};
			Object()->GetAbove<WorldMapLocation>()->OnClick();
		}
	}
}

float MapPlaceTouch::DistanceOfSign(Vec2 point) const {
	return engine::Distance(Object()->GetAbove<WorldMapLocation>()->Object()->Position().XY(), point);
}

// A template has nothing to set in it.
void MapPlaceTouch::Describe(engine::Description<MapPlaceTouch> &d) {}
REGISTER_COMPONENT(MapPlaceTouch)
