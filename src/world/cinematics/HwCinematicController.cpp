/*
 * Runs two kinds of show on one object: a cinematic, with bars and a camera flight, and a
 * takeover, an animation placed before the camera. The starts of a cinematic all end in the one
 * with coordinates, which sets the mode, lets ApplyState switch the object on, and then starts the
 * bars, the zoom and the flight. Arrive gives the transition callback its call. EndAfter slides
 * the bars out, and only then clears the mode, returns the zoom and calls the row's callback. Both
 * kinds share ApplyState and _currentZoom.
 */
#include "world/cinematics/HwCinematicController.h"

#include "app/Game.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/graphics/Camera.h"
#include "engine/log/Log.h"
#include "engine/motion/Tweens.h"
#include "engine/text/Format.h"
#include "engine/widgets/Panel.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/hud/HudParts.h"
#include "world/camera/CameraManager.h"
#include "world/cinematics/CinematicsData.h"
#include "world/input/InputManager.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"

#include <algorithm>
#include <utility>

using engine::Ref;
using engine::Vec2;
using engine::Vec3;
namespace Tweens = engine::Tweens;

namespace {

constexpr float BAR_SECONDS = 0.3f;
constexpr float MOVE_DELAY = 0.1f;
constexpr float RETURN_SECONDS = 1;
constexpr const char *BARS = "CinematicBars";
constexpr const char *MOVE = "CinematicMove";
constexpr const char *ZOOM = "CinematicZoom";

// The nearest point at which the camera may stay.
Vec2 WithinReach(Vec2 goal) {
	Ref<CameraManager> camera = CameraManager::Instance;
	// Without a manager, or with empty bounds, the goal passes unchanged.
	if (!camera || camera->bounds.IsEmpty())
		return goal;
	const engine::Bounds &bounds = camera->bounds;
	// With x from -5 to 5, a goal at 8 becomes 5. Under a horizontal lock the goal's own y doesn't
	// count.
	return {std::clamp(goal.x, bounds.min.x, bounds.max.x),
			camera->LockedToHorizontal ? camera->HorizontalLockYPos() : std::clamp(goal.y, bounds.min.y, bounds.max.y)};
}

} // namespace

Ref<HwCinematicController> HwCinematicController::Playing() {
	return engine::Scenes::FindFirst<HwCinematicController>();
}

// ---- A row of the sheet ----

bool HwCinematicController::TryStartCinematic(engine::Def<CinematicsData> cinematicsData,
											  engine::Callback<> onCinematicComplete) {
	const CinematicsData &data = *cinematicsData;
	engine::Log::Info(
		engine::Format("Showing Cinematic with id {0} and screentakeover: {1} ", data.ID, data.screenTakeoverId));
	// A level's start tip comes in the frame of its load, when the camera has yet to jump to its first view.
	if (Ref<CameraManager> camera = CameraManager::Instance; camera && camera->State == CameraStateID::JumpToPosition)
		camera->LateUpdate_Custom();
	// A takeover is decided before the test for a running cinematic, so only another takeover or
	// an absent animation refuses it.
	if (!data.screenTakeoverId.empty())
		return TryStartTakeover(data, std::move(onCinematicComplete));
	// While a cinematic plays the place isn't even looked up, and the callback of the one that
	// plays stays stored.
	std::optional<Vec3> point = _isInCinematicMode ? std::nullopt : PointOf(data);
	if (!point)
		return false;

	_onCinematicComplete = std::move(onCinematicComplete);
	// This comes before ApplyState switches the object on, so a custom call can't count on a
	// routine of this object.
	StartCustomAnimation(data.CustomAnimationId);
	engine::Callback<> hold;
	// The hold is the transition callback, so it counts from the arrival. With no CameraManager_,
	// a flight of 2 seconds and a duration of 3 let the bars leave after 0.1 + 2 + 3 = 5.1
	// seconds.
	if (data.CinematicDuration > 0)
		hold = [this, seconds = data.CinematicDuration] { EndCinematic(seconds); };
	return TryStartCinematic(point->x, point->y, point->z, hold, true, data.TransitionDuration, data.Zoom);
}

std::optional<Vec3> HwCinematicController::PointOf(const CinematicsData &data) const {
	// The target's name goes before the level, and the level before the plain position. A name
	// that isn't found gives no point; it doesn't fall through to the next.
	if (!data.TargetName.empty()) {
		Ref<engine::SceneObject> target = FindTarget(data.TargetName);
		return target ? std::optional(target->Position()) : std::nullopt;
	}
	if (data.LevelId.empty())
		return Vec3(data.ScreenPositionX, data.ScreenPositionY, 0);
	// A place that has just opened is still sliding to where it belongs.
	if (auto place =
			WorldMapManager::Exists() ? WorldMapManager::Instance()->GetLocationForLevelID(data.LevelId) : nullptr)
		return Vec3(place->m_originalPosition.XY());
	engine::Log::Error("Cannot start cinematic to level: " + data.LevelId + ", location not found");
	return std::nullopt;
}

Ref<engine::SceneObject> HwCinematicController::FindTarget(const std::string &targetName) const {
	for (const Ref<engine::SceneObject> &target : CinematicTargets)
		if (target && target->Name() == targetName)
			return target;
	engine::Log::Error(engine::Format("Cannot start cinematic to target: {0}, target not found", targetName));
	return nullptr;
}

// ---- Takeovers ----

bool HwCinematicController::TryStartTakeover(const CinematicsData &data, engine::Callback<> onConfirmed) {
	if (IsInTakeover())
		return false;
	Ref<engine::Template> animation = engine::Resources::Get<engine::Template>(data.screenTakeoverId);
	if (!animation) {
		engine::Log::Error("Cannot start screen takeover: " + data.screenTakeoverId + ", animation not found");
		return false;
	}
	if (data.screenTakeoverId == "TutorialMerge")
		HwAnalyticsHelper::SendFirstStepsEvent("Level_Start_1", "first_merge", "1");
	ZoomToSize(data.Zoom, data.TransitionDuration);
	_screenTakeoverAnimation = engine::InstantiateAt(animation, MainCamera->Object()->Position() + Vec3(0, 0, 1));
	m_onTakeoverConfirmed = std::move(onConfirmed);
	// Must follow the line that stores the animation, since IsInTakeover reads just that.
	ApplyState();
	return true;
}

void HwCinematicController::OnOKClicked() {
	if (!IsInTakeover())
		return;
	// The reference is emptied first, so ApplyState no longer sees a takeover. A cinematic that
	// still plays keeps the HUD hidden.
	engine::Destroy(std::exchange(_screenTakeoverAnimation, nullptr));
	ApplyState();
	ReturnToInitialZoom();
	std::exchange(m_onTakeoverConfirmed, nullptr)();
}

// ---- The camera and the bars ----

bool HwCinematicController::TryStartCinematic(const std::string &targetName, engine::Callback<> onTransitionComplete,
											  bool shouldMoveCamera, float transitionTime, float zoom) {
	return TryStartCinematic(FindTarget(targetName), std::move(onTransitionComplete), shouldMoveCamera, transitionTime,
							 zoom);
}

bool HwCinematicController::TryStartCinematic(Ref<engine::SceneObject> target, engine::Callback<> onTransitionComplete,
											  bool shouldMoveCamera, float transitionTime, float zoom) {
	if (!target)
		return false;
	Vec3 point = target->Position();
	return TryStartCinematic(point.x, point.y, point.z, std::move(onTransitionComplete), shouldMoveCamera,
							 transitionTime, zoom);
}

bool HwCinematicController::TryStartCinematic(engine::Callback<> onTransitionComplete) {
	// The point is only a filler: the camera isn't moved, and a zoom of 0 leaves its size alone.
	return TryStartCinematic(1, 1, 1, std::move(onTransitionComplete), false, 1, 0);
}

// The camera keeps its depth.
bool HwCinematicController::TryStartCinematic(float x, float y, float, engine::Callback<> onTransitionComplete,
											  bool shouldMoveCamera, float transitionTime, float zoom) {
	if (_isInCinematicMode)
		return false;
	_isInCinematicMode = true;
	// The object has to be on before the flight starts its routine on it.
	ApplyState();
	Tweens::Value(Object(), 0, 1, {this, &HwCinematicController::PlaceBars}, {.name = BARS, .time = BAR_SECONDS});
	if (zoom > 0)
		ZoomToSize(zoom, transitionTime);
	if (shouldMoveCamera) {
		// Stored before the move, because a flight without duration arrives inside MoveCamera.
		m_onTransitionComplete = std::move(onTransitionComplete);
		MoveCamera(WithinReach({x, y}), transitionTime);
	}
	return true;
}

void HwCinematicController::ApplyState() {
	// Everything below follows from both states together, so the end of one show doesn't bring the
	// HUD back while the other goes on.
	bool isPlaying = _isInCinematicMode || IsInTakeover();
	Object()->SetActive(isPlaying);
	SetShown(ScreenTakeoverUI, IsInTakeover());
	for (const Ref<engine::Panel> &panel : HUD)
		panel->SetAlpha(isPlaying ? 0 : 1);
	InputManager::IsZoomDisabled = isPlaying;
}

void HwCinematicController::PlaceBars(float shown) {
	// At 0 the bar is off the screen and at 1 in place; at 0.5 the top one stands at 810 - 180 *
	// 0.5 = 720.
	TopBlackBar->SetLocalPosition(kTopBarOffPosition + (kTopBarOnPosition - kTopBarOffPosition) * shown);
	BottomBlackBar->SetLocalPosition(kBottomBarOffPosition + (kBottomBarOnPosition - kBottomBarOffPosition) * shown);
}

void HwCinematicController::MoveCamera(Vec2 goal, float seconds) {
	// Whatever the camera was following or gliding to would pull at it.
	if (Ref<CameraManager> camera = CameraManager::Instance) {
		camera->ClearFollowTarget();
		camera->State = CameraStateID::Idle;
	}
	if (seconds <= 0) {
		if (MainCamera)
			MainCamera->Object()->SetPosition(Vec3(goal, MainCamera->Object()->Position().z));
		else if (CameraManager_)
			CameraManager_->CenterAt(goal.x, goal.y);
		Arrive();
		return;
	}
	if (MainCamera)
		Tweens::MoveTo(MainCamera->Object(), goal,
					   {.name = MOVE, .time = seconds, .delay = MOVE_DELAY, .ease = engine::EaseType::InOutQuad});
	// The longer the flight, the smaller the part of the way covered in each step: twice the
	// seconds halve the ratio.
	if (CameraManager_)
		CameraManager_->SwoopTo(goal.x, goal.y, {this, &HwCinematicController::Arrive},
								CameraManager::k_SwoopDistanceRatioToCoverPer60thSecond / seconds);
	// The glide reports its arrival too, but there may be no CameraManager_. The timer makes sure
	// that the callback comes, and whichever is second finds it gone.
	StartRoutine(ArriveAfter(MOVE_DELAY + seconds));
}

engine::Routine HwCinematicController::ArriveAfter(float seconds) {
	co_await engine::Seconds{seconds};
	Arrive();
}

void HwCinematicController::Arrive() {
	std::exchange(m_onTransitionComplete, nullptr)();
}

// ---- The end ----

void HwCinematicController::EndCinematic(float delay) {
	// A takeover alone isn't ended here; that is left to OnOKClicked.
	if (_isInCinematicMode)
		StartRoutine(EndAfter(delay));
}

// The first end that comes is the one.
engine::Routine HwCinematicController::EndAfter(float delay) {
	if (delay > 0)
		co_await engine::Seconds{delay};
	// Several ends may wait at once, such as a row's own hold and a call from elsewhere. The flag
	// turns away those that come while the bars slide out.
	if (std::exchange(m_areBarsLeaving, true))
		co_return;
	auto finish = [this] {
		// Ends that are still waiting were meant for this cinematic, and not for the next.
		StopAllRoutines();
		// If the end comes before the camera has arrived, the transition callback is dropped.
		m_onTransitionComplete = nullptr;
		// Both flags are cleared before the row's callback runs at the end, so that it can start
		// the next cinematic.
		_isInCinematicMode = m_areBarsLeaving = false;
		ApplyState();
		if (Game::InLevelOrHome())
			ReturnToInitialZoom();
		std::exchange(_onCinematicComplete, nullptr)();
	};
	// An end within the first 0.3 seconds finds the bars still sliding in, and two tweens would
	// set their places against each other.
	Tweens::Stop(Object(), BARS);
	Tweens::Value(Object(), 1, 0, {this, &HwCinematicController::PlaceBars},
				  {.name = BARS, .time = BAR_SECONDS, .onComplete = finish});
}

// The scene may be left in the middle of it.
void HwCinematicController::OnDestroy() {
	// The flag is static and outlives this object, and no ApplyState would come to clear it.
	InputManager::IsZoomDisabled = false;
}

// ---- Zoom ----

void HwCinematicController::ZoomToSize(float zoom, float transitionTime) {
	if (!MainCamera)
		return;
	// Only the first zoom records the size. From 5 to 8 and then to 3, it stays 5, and that is
	// where the camera returns.
	if (_currentZoom <= 0)
		_currentZoom = MainCamera->orthographicSize;
	TweenZoom(zoom < 1 ? MainCamera->orthographicSize : zoom, transitionTime, nullptr);
}

void HwCinematicController::ReturnToInitialZoom() {
	// The stored size is cleared only when the return is complete. A zoom that begins during it so
	// keeps the true initial size, and not one from halfway.
	if (_currentZoom > 0)
		TweenZoom(_currentZoom, RETURN_SECONDS, {Ref<HwCinematicController>(this), [this] { _currentZoom = 0; }});
}

// The tween is the camera's, for it goes on while the controller is switched off.
void HwCinematicController::TweenZoom(float size, float seconds, engine::Callback<> onComplete) {
	Tweens::Stop(MainCamera->Object(), ZOOM);
	auto setSize = [camera = MainCamera](float now) { camera->orthographicSize = now; };
	// Without duration the size is set at once and onComplete isn't called. The one caller that
	// passes a callback uses RETURN_SECONDS, which is above 0.
	if (seconds <= 0)
		setSize(size);
	else
		Tweens::Value(MainCamera->Object(), MainCamera->orthographicSize, size, setSize,
					  {.name = ZOOM, .time = seconds, .ease = engine::EaseType::InOutQuad, .onComplete = onComplete});
}

void HwCinematicController::Describe(engine::Description<HwCinematicController> &d) {
	d.Field("MainCamera", &HwCinematicController::MainCamera);
	d.Field("CameraManager", &HwCinematicController::CameraManager_);
	d.Field("TopBlackBar", &HwCinematicController::TopBlackBar);
	d.Field("BottomBlackBar", &HwCinematicController::BottomBlackBar);
	d.Field("CinematicTargets", &HwCinematicController::CinematicTargets);
	d.Field("HUD", &HwCinematicController::HUD);
	d.Field("ScreenTakeoverUI", &HwCinematicController::ScreenTakeoverUI);
	d.Operation("OnOKClicked", &HwCinematicController::OnOKClicked);
}
REGISTER_COMPONENT(HwCinematicController)
