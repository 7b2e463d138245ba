#include "ui/motion/Tween.h"

#include "app/foundation/SceneHelpers.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/widgets/Panel.h"
#include "ui/GuiManager.h"
#include "ui/motion/Component_BaseAnimTween.h"
#include "ui/motion/ScreenFit.h"
#include "world/CameraManager.h"

namespace Tweens = engine::Tweens;
using engine::Callback;
using engine::Vec2;

namespace Tween {

Object s_cameraFadeObject;

namespace {

constexpr const char *k_cameraFadePrefabName = "CameraFade";

void FadeCamera(float from, float to, float seconds) {
	TryAddCameraFadeObject();
	if (!s_cameraFadeObject)
		return;
	engine::Ref<engine::Panel> cover = s_cameraFadeObject->Get<engine::Panel>();
	Tweens::Stop(s_cameraFadeObject);
	Tweens::Value(s_cameraFadeObject, from, to, Callback<float>(cover, &engine::Panel::SetAlpha),
		{.name = "CameraFade", .time = seconds, .ease = EaseType::Linear});
}

} // namespace

// ---- Punches and shakes ----

void PunchScale(BoardObject object, const std::string &name, float time, float xGrowth, float yGrowth,
	bool resetToRestingScaleFirst) {
	if (!object)
		return;
	if (resetToRestingScaleFirst)
		object->RestoreLocalScale();
	Tweens::PunchScale(object->Object(), {object->m_restingScale.x * xGrowth, object->m_restingScale.y * yGrowth},
		{.name = name, .time = time});
}
void PunchScale(BoardObject object, const std::string &name, bool resetToRestingScaleFirst) {
	PunchScale(object, name, 0.5f, resetToRestingScaleFirst);
}
void PunchScale(BoardObject object, const std::string &name, float xyGrowth, bool resetToRestingScaleFirst) {
	PunchScale(object, name, 1.5f, xyGrowth, xyGrowth, resetToRestingScaleFirst);
}
void PunchScale(BoardObject object, const std::string &name, float time, float xyGrowth) {
	PunchScale(object, name, time, xyGrowth, xyGrowth, true);
}
void PunchScale(Object object, const std::string &name, float time, float xyGrowth) {
	Tweens::PunchScale(object, {xyGrowth, xyGrowth}, {.name = name, .time = time});
}
void PunchScale(Object object, const std::string &name, float magnitude) {
	PunchScale(object, name, 1.5f * magnitude, 0.5f * magnitude);
}
void PunchPosition(Object object, const std::string &name, float time, float x, float y, LoopType loopType) {
	Tweens::PunchPosition(object, {x, y}, {.name = name, .time = time, .loop = loopType}, Tweens::Space::World);
}
void ShakePosition(Object object, const std::string &name, float xAmount, float yAmount) {
	Tweens::ShakePosition(object, {xAmount, yAmount}, {.name = name, .time = 0.5f});
}

// ---- The camera ----

void ShakeCamera(float amount, float seconds) {
	if (engine::Ref<engine::Camera> camera = CameraManager::Camera())
		Tweens::ShakePosition(camera->Object(), {amount, amount}, {.time = seconds}, Tweens::Space::World);
}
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
		GuiManager::ErrorMessage("Trying to shake a camera that doesn't have a shake handler. It's best to only shake a "
								 "camera's shake target, otherwise the shake will stop all normal camera movement.");
		if (engine::Ref<engine::Camera> camera = CameraManager::Camera())
			shaken = camera->Object();
	}
	Tweens::ShakePosition(shaken, {0, amount}, {.time = 0.5f}, Tweens::Space::World);
}

void TryAddCameraFadeObject() {
	if (s_cameraFadeObject)
		return;
	s_cameraFadeObject = Globals::CreateFromPrefab(k_cameraFadePrefabName);
	if (s_cameraFadeObject)
		s_cameraFadeObject->SetParent(GuiManager::UIRoot(), false);
}
void FadeCameraOut(float seconds) {
	FadeCamera(0, 1, seconds);
}
void FadeCameraIn(float seconds) {
	FadeCamera(1, 0, seconds);
}

// ---- Moves, scales and turns ----

void MoveTo(Object object, const std::string &name, bool isLocal, float time, float x, float y) {
	Tweens::MoveTo(object, {x, y}, {.name = name, .time = time}, isLocal ? Tweens::Space::Local : Tweens::Space::World);
}
void MoveTo(BoardObject object, const std::string &name, float time, float x, float y) {
	MoveTo(object->m_localPositionAnimTarget, name, true, time, x, y);
}
void MoveTo_Root(BoardObject object, const std::string &name, float time, float x, float y) {
	Tweens::MoveTo(object->m_root, {x, y},
		{.name = name,
			.time = time,
			.onComplete = Callback<>(object, &DrawnObject::Tween_MoveTo_Root_OnCompleteCallback)});
}
void MoveBy(Object object, const std::string &name, float time, float xDisplacement, float yDisplacement,
	LoopType loopType, EaseType easeType) {
	Tweens::MoveBy(object, {xDisplacement, yDisplacement},
		{.name = name, .time = time, .ease = easeType, .loop = loopType});
}
void MoveBy(BoardObject object, const std::string &name, float time, float xDisplacement, float yDisplacement,
	LoopType loopType, EaseType easeType) {
	MoveBy(object->m_localPositionAnimTarget, name, time, xDisplacement, yDisplacement, loopType, easeType);
}
void ScaleBy(Object object, const std::string &name, float time, float scaleMultiplier, LoopType loopType,
	EaseType easeType) {
	Tweens::ScaleBy(object, {scaleMultiplier, scaleMultiplier},
		{.name = name, .time = time, .ease = easeType, .loop = loopType});
}
void ScaleBy(BoardObject object, const std::string &name, float time, float scaleMultiplier, LoopType loopType,
	EaseType easeType) {
	ScaleBy(object->Object(), name, time, scaleMultiplier, loopType, easeType);
}
void ScaleTo(Object object, const std::string &name, float time, float targetScaleX, float targetScaleY,
	LoopType loopType) {
	Tweens::ScaleTo(object, {targetScaleX, targetScaleY}, {.name = name, .time = time, .loop = loopType});
}
void ScaleTo(BoardObject object, const std::string &name, float time, float targetScaleX, float targetScaleY,
	LoopType loopType) {
	ScaleTo(object->Object(), name, time, targetScaleX, targetScaleY, loopType);
}
void ScaleTo_Root(BoardObject object, const std::string &name, float time, float targetScaleX, float targetScaleY,
	LoopType loopType) {
	ScaleTo(object->m_root, name, time, targetScaleX, targetScaleY, loopType);
}
void ScaleToZero(BoardObject object, const std::string &name, float time) {
	ScaleTo(object, name, time, 0, 0, LoopType::None);
}
void RotateBy(Object object, const std::string &name, float time, float rotationDegrees, LoopType loopType,
	EaseType easeType) {
	Tweens::RotateBy(object, rotationDegrees, {.name = name, .time = time, .ease = easeType, .loop = loopType});
}
void RotateBy(BoardObject object, const std::string &name, float time, float rotationDegrees, LoopType loopType,
	EaseType easeType) {
	RotateBy(object->Object(), name, time, rotationDegrees, loopType, easeType);
}
void RotateByWithCallback(BoardObject object, const std::string &name, float time, float rotationDegrees,
	LoopType loopType, EaseType easeType) {
	Tweens::RotateBy(object->Object(), rotationDegrees,
		{.name = name, .time = time, .ease = easeType, .loop = loopType,
			.onComplete = Callback<>(object, [object, name] { object->TweenRotateByOnCompleteCallback(name); })});
}
void RotateTo(BoardObject object, const std::string &name, float time, float rotationDegreesTarget) {
	Tweens::RotateTo(object->Object(), rotationDegreesTarget, {.name = name, .time = time});
}

// ---- Questions ----

bool ObjectHasScaleAnimPlaying(BoardObject object) {
	return ObjectHasScaleAnimPlaying(object->Object());
}
bool ObjectHasScaleAnimPlaying(Object object) {
	return Tweens::CountKindWith(object, "scale") > 0;
}
float GetRelativeScaleFactor(BoardObject object, float xyGrowth) {
	return (object->m_restingScale.x + object->m_restingScale.y) * 0.5f * xyGrowth;
}

// ---- The way home ----

void StopTweensOn(BoardObject object) {
	Tweens::Stop(object->Object());
	Tweens::Stop(object->m_localPositionAnimTarget);
	object->RestoreLocalPositionScaleRotation();
}
void StopTweensOfTypeOn(BoardObject object, TweenTypeID type) {
	std::string_view kind = engine::EnumName(type);
	Tweens::StopKind(object->Object(), kind);
	Tweens::StopKind(object->m_localPositionAnimTarget, kind);
	object->RestoreLocalPositionScaleRotation();
}
void StopBaseAnims(BoardObject object) {
	if (object->m_baseAnimComponent)
		object->m_baseAnimComponent->StopAnim();
}
void DisableBaseAnims(BoardObject object) {
	if (object->m_baseAnimComponent)
		object->m_baseAnimComponent->DisableAnim();
}
void EnableBaseAnims(BoardObject object) {
	if (object->m_baseAnimComponent)
		object->m_baseAnimComponent->EnableAnim();
}
void EaseBackToOriginalPosition(BoardObject object) {
	MoveTo(object, "EasePositionHome", 0.2f, object->m_originalPosition.x, object->m_originalPosition.y);
}
void EaseBackToOriginalScale(BoardObject object) {
	ScaleTo(object, "EaseScaleHome", 0.2f, object->m_restingScale.x, object->m_restingScale.y, LoopType::None);
}
void EaseBackToOriginalRotation(BoardObject object) {
	RotateTo(object, "EaseRotationHome", 0.2f, object->m_originalRotation.ToDegrees().z);
}
void EaseBackToOriginalEverything(BoardObject object) {
	EaseBackToOriginalPosition(object);
	EaseBackToOriginalScale(object);
	EaseBackToOriginalRotation(object);
}

} // namespace Tween
