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

} // namespace

// Nothing opens behind a cinematic. Where two islands overlap, the finger means the one whose sign is nearer.
void MapPlaceTouch::OnClick() {
	Vec2 point = engine::UITouch::WorldPoint();
	if (HwCinematicController::Playing() || IsTakenByAnother(point))
		return;
	Vec2 pixel = CameraManager::Camera()->WorldToScreen(engine::Vec3(point)).XY();
	Ref<MapPlaceTouch> meant = this;
	for (Ref<MapPlaceTouch> other : engine::Scenes::FindAll<MapPlaceTouch>()) {
		// A second click is for the island that the first has chosen, which sees to it in Update.
		if (other->HasJustBeenClickedAt(pixel))
			return;
		if (other->Get<engine::Widget>()->Covers(point) && other->DistanceOfSign(point) < meant->DistanceOfSign(point))
			meant = other;
	}
	meant->m_clickedAt = pixel;
	meant->m_clickTime = engine::Clock::Now();
	meant->Place()->OnClick();
}

// The view glides away with a chosen island, and the panel comes in, perhaps right under the finger. A second click in
// the same place means the island all the same, unless it presses something that takes it.
void MapPlaceTouch::Update() {
	const std::vector<engine::Touch> &touches = engine::Input::Touches();
	if (touches.size() != 1 || !HasJustBeenClickedAt(touches.front().position) ||
		ModalDialogCounter::AreAnyPopupsShowing() || HwCinematicController::Playing()) {
		m_isPressedAgain = false;
		return;
	}
	const engine::Touch &touch = touches.front();
	if (touch.phase == engine::TouchPhase::Began) {
		Ref<engine::SceneObject> touched = engine::UITouch::ObjectAt(touch.position);
		m_isPressedAgain = !touched || touched->Get<MapPlaceTouch>() || engine::UITouch::IsHeldBack(*touched);
	} else if (touch.phase == engine::TouchPhase::Ended && std::exchange(m_isPressedAgain, false)) {
		m_clickTime.reset();
		Place()->OnClick();
	}
}

bool MapPlaceTouch::HasJustBeenClickedAt(Vec2 pixel) const {
	constexpr float SLACK_INCHES = 0.2f;
	return m_clickTime && engine::Clock::Now() - *m_clickTime <= WorldMapManager::k_DOUBLE_CLICK_TIME &&
		   InputManager::ScreenToInches(engine::Distance(pixel, m_clickedAt)) <= SLACK_INCHES;
}

Ref<WorldMapLocation> MapPlaceTouch::Place() const {
	return Object()->GetAbove<WorldMapLocation>();
}

float MapPlaceTouch::DistanceOfSign(Vec2 point) const {
	return engine::Distance(Place()->Object()->Position().XY(), point);
}

// A template has nothing to set in it.
void MapPlaceTouch::Describe(engine::Description<MapPlaceTouch> &d) {}
REGISTER_COMPONENT(MapPlaceTouch)
