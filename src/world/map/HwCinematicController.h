#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"

#include <string>

class CinematicsData;

// Plays cinematics: bars at the top and bottom, no HUD, and the camera on its way.
class HwCinematicController : public engine::Component {
public:
	// Whether it plays. The callback comes at its end.
	bool TryStartCinematic(engine::Def<CinematicsData> cinematicsData, engine::Callback<> onCinematicComplete);
	bool TryStartCinematic(const std::string &targetName, engine::Callback<> onTransitionComplete,
						   bool shouldMoveCamera, float transitionTime, float zoom);
	bool TryStartCinematic(float x, float y, float z, engine::Callback<> onTransitionComplete, bool shouldMoveCamera,
						   float transitionTime, float zoom);
	bool TryStartCinematic(engine::Ref<engine::SceneObject> target, engine::Callback<> onTransitionComplete,
						   bool shouldMoveCamera, float transitionTime, float zoom);
	bool TryStartCinematic(engine::Callback<> onTransitionComplete);
	void EndCinematic(float delay);
	bool IsInCinematic() const { return _isInCinematicMode; }

	static void Describe(engine::Description<HwCinematicController> &d);

private:
	bool _isInCinematicMode = false;
};
