#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"
#include "engine/core/Vector.h"

#include <optional>
#include <string>
#include <vector>

class CameraManager;
class CinematicsData;
namespace engine {
class Camera;
class Panel;
} // namespace engine

// Plays cinematics: bars at the top and bottom, no HUD, and the camera on its way; or a takeover, an animation that
// fills the screen until its button is tapped. Its object is switched off while it plays neither.
class HwCinematicController : public engine::Component {
public:
	static constexpr engine::Vec3 kTopBarOnPosition{0, 630, 0};
	static constexpr engine::Vec3 kTopBarOffPosition{0, 810, 0};
	static constexpr engine::Vec3 kBottomBarOnPosition{0, -630, 0};
	static constexpr engine::Vec3 kBottomBarOffPosition{0, -810, 0};

	// The one that plays just now, if any.
	static engine::Ref<HwCinematicController> Playing();

	// Each answers whether it plays; one that doesn't has changed nothing. A row's callback comes at its end.
	bool TryStartCinematic(engine::Def<CinematicsData> cinematicsData, engine::Callback<> onCinematicComplete);
	// These last until EndCinematic. Their callback comes once, when the camera has arrived; a camera that isn't moved
	// never does.
	bool TryStartCinematic(const std::string &targetName, engine::Callback<> onTransitionComplete,
						   bool shouldMoveCamera, float transitionTime, float zoom);
	bool TryStartCinematic(float x, float y, float z, engine::Callback<> onTransitionComplete, bool shouldMoveCamera,
						   float transitionTime, float zoom);
	bool TryStartCinematic(engine::Ref<engine::SceneObject> target, engine::Callback<> onTransitionComplete,
						   bool shouldMoveCamera, float transitionTime, float zoom);
	bool TryStartCinematic(engine::Callback<> onTransitionComplete);
	void EndCinematic(float delay);
	void OnOKClicked();
	bool IsInCinematic() const { return _isInCinematicMode; }
	bool IsInTakeover() const { return bool(_screenTakeoverAnimation); }

	// A zoom below 1 keeps the size.
	void ZoomToSize(float zoom, float transitionTime);
	void ReturnToInitialZoom();
	void StartCustomAnimation(const std::string &id);

	static void Describe(engine::Description<HwCinematicController> &d);

	engine::Ref<engine::Camera> MainCamera;
	// With this one the camera also glides as it does elsewhere in the game.
	engine::Ref<CameraManager> CameraManager_;
	engine::Ref<engine::SceneObject> TopBlackBar;
	engine::Ref<engine::SceneObject> BottomBlackBar;
	std::vector<engine::Ref<engine::SceneObject>> CinematicTargets;
	// The panels that hide. They are made clear and not switched off, so that whatever runs in them goes on.
	std::vector<engine::Ref<engine::Panel>> HUD;
	engine::Ref<engine::SceneObject> ScreenTakeoverUI;

private:
	void OnDestroy() override;

	bool TryStartTakeover(const CinematicsData &data, engine::Callback<> onConfirmed);
	// Both are none, after a line in the log, for a place that isn't there.
	std::optional<engine::Vec3> PointOf(const CinematicsData &data) const;
	engine::Ref<engine::SceneObject> FindTarget(const std::string &targetName) const;
	// Shows and allows what fits the cinematic and the takeover that play, if any.
	void ApplyState();
	void PlaceBars(float shown);
	void MoveCamera(engine::Vec2 goal, float seconds);
	engine::Routine ArriveAfter(float seconds);
	void Arrive();
	engine::Routine EndAfter(float delay);
	void TweenZoom(float size, float seconds, engine::Callback<> onComplete);

	bool _isInCinematicMode = false;
	bool m_areBarsLeaving = false;
	engine::Callback<> m_onTransitionComplete;
	engine::Callback<> _onCinematicComplete;
	engine::Callback<> m_onTakeoverConfirmed;
	engine::Ref<engine::SceneObject> _screenTakeoverAnimation;
	// The camera's size from before the zoom, until it has that again; else 0.
	float _currentZoom = 0;
};
