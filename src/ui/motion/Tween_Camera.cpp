// The camera shakes and fades.
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/widgets/Panel.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "ui/GuiManager.h"
#include "ui/motion/Tween.h"
#include "world/camera/CameraManager.h"
#include "world/camera/Component_ShakeWatcher.h"

namespace Tweens = engine::Tweens;
using engine::Callback;

namespace Tween {

// Holds the one cover that the fades share. It outlasts a single fade, so a later one finds it
// here and animates it again.
Object s_cameraFadeObject;

namespace {

constexpr const char *k_cameraFadePrefabName = "CameraFade";

// Runs the cover's alpha from one value to the other at an even pace. If the prefab gave no
// object, there is no fade.
void FadeCamera(float from, float to, float seconds) {
	TryAddCameraFadeObject();
	if (!s_cameraFadeObject)
		return;
	engine::Ref<engine::Panel> cover = s_cameraFadeObject->Get<engine::Panel>();
	// An earlier fade may still be running, and two tweens would pull the same alpha in different
	// directions.
	Tweens::Stop(s_cameraFadeObject);
	Tweens::Value(s_cameraFadeObject, from, to, Callback<float>(cover, &engine::Panel::SetAlpha),
				  {.name = "CameraFade", .time = seconds, .ease = EaseType::Linear});
}

} // namespace

void ShakeCamera(float amount, float seconds) {
	if (engine::Ref<engine::Camera> camera = CameraManager::Camera())
		Tweens::ShakePosition(camera->Object(), {amount, amount}, {.time = seconds}, Tweens::Space::World);
}
// One factor sets both strength and length: a scale of 2 shakes by 0.1 for 1 second.
void ShakeCamera(float scale) {
	ShakeCamera(0.05f * scale, 0.5f * scale);
}
void ShakeCamera_LandKilled() {
	ShakeCamera(0.05f, 1);
}
void ShakeCamera_Defeated() {
	ShakeCamera(0.12f, 5);
}
void ShakeCamera_VerticalImpact(float amount) {
	Object shaken;
	if (engine::Ref<Component_ShakeWatcher> handler = CameraManager::ShakeHandler()) {
		shaken = handler->Object();
	} else {
		Globals::ReportError("Trying to shake a camera that doesn't have a shake handler. It's best to only shake a "
							 "camera's shake target, otherwise the shake will stop all normal camera movement.");
		// After the report the shake still happens, on the camera's own object.
		if (engine::Ref<engine::Camera> camera = CameraManager::Camera())
			shaken = camera->Object();
	}
	// The zero for x keeps this shake vertical.
	Tweens::ShakePosition(shaken, {0, amount}, {.time = 0.5f}, Tweens::Space::World);
}

void TryAddCameraFadeObject() {
	if (s_cameraFadeObject)
		return;
	s_cameraFadeObject = Globals::CreateFromPrefab(k_cameraFadePrefabName);
	if (s_cameraFadeObject)
		s_cameraFadeObject->SetParent(GuiManager::UIRoot(), false);
}
// Alpha goes from 0 to 1, and nothing here removes the cover afterwards. FadeCameraIn has to bring
// it back to 0.
void FadeCameraOut(float seconds) {
	FadeCamera(0, 1, seconds);
}
void FadeCameraIn(float seconds) {
	FadeCamera(1, 0, seconds);
}

} // namespace Tween
