// Fireworks, and what happens later. Both go on over the life of whoever asked.

#include "engine/core/SceneObject.h"
#include "engine/core/Scenes.h"
#include "foundation/SceneHelpers.h"
#include "foundation/values/Chance.h"
#include "ui/GuiManager.h"
#include "ui/sound/AudioManager.h"
#include "world/camera/CameraManager.h"

#include <algorithm>

namespace Globals {

namespace {

// The scene that stood when this was made. The next one may bear the same name, but has a camera of its own.
class ThisScene {
public:
	bool Stands() const { return engine::Scenes::Current() == m_name && CameraManager::Instance == m_camera; }

private:
	std::string m_name = engine::Scenes::Current();
	engine::Ref<CameraManager> m_camera = CameraManager::Instance;
};

engine::Routine PlayFireworksRoutine(int amount, engine::Vec2 start) {
	ThisScene scene;
	PlaySingleFireworkAt(false, start);
	for (int played = 1; played < amount; played++) {
		co_await engine::Seconds{Random(0.2f, 0.4f)};
		if (!scene.Stands())
			co_return;
		PlaySingleFireworkAt(true, start);
	}
}

engine::Routine WaitThenDoRoutine(float seconds, engine::Callback<> action, bool abortIfSceneChanges) {
	ThisScene scene;
	co_await engine::Seconds{seconds};
	if (!abortIfSceneChanges || scene.Stands())
		action();
}

} // namespace

void PlayFireworks(int amount) {
	engine::Rect screen = GuiManager::GetWorldSpaceRectOfScreenByRatio(0, 0, 1, 1);
	PlayFireworksAt(amount, {screen.x + screen.width / 2, std::min(screen.y, screen.y + screen.height)});
}

void PlayFireworksAt(int amount, engine::Vec2 worldPosition) {
	engine::Routines::Start(PlayFireworksRoutine(amount, worldPosition));
}

void PlaySingleFireworkAt(bool scatterAroundScreen, engine::Vec2 worldPosition) {
	if (scatterAroundScreen) {
		// From the upper left corner, so the height is negative.
		engine::Rect upperHalf = GuiManager::GetWorldSpaceRectOfScreenByRatio(0.1f, 0.5f, 0.9f, 1);
		worldPosition.x = Random(upperHalf.x, upperHalf.x + upperHalf.width);
		worldPosition.y = Random(upperHalf.y, upperHalf.y + upperHalf.height);
	}
	engine::Vec3 place(worldPosition, -5);
	CreateFromPrefabAt("FireworksFX", place);
	AudioManager::PlayAt(&AudioManager::SFX_Bundle_IvroAppear_Fireworks, place);
}

void WaitThenDo(float seconds, engine::Callback<> action, bool abortIfSceneChanges) {
	engine::Routines::Start(WaitThenDoRoutine(seconds, action, abortIfSceneChanges));
}

} // namespace Globals
