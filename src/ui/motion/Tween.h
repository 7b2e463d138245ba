#pragma once

#include "engine/core/Ref.h"
#include "engine/motion/Tweens.h"
#include "ui/motion/TweenTypeID.h"

#include <string>

class DrawnObject;

// How the game moves things: punches, shakes, moves, scales and turns with the game's own amounts. A board object moves
// in three parts: its root stands on the board, what animates its place lies below that, and the object itself turns
// and grows.
namespace Tween {

using engine::EaseType;
using engine::LoopType;
using Object = engine::Ref<engine::SceneObject>;
using BoardObject = engine::Ref<DrawnObject>;

// The object that covers the screen in black while the camera fades out.
extern Object s_cameraFadeObject;

// A punch springs out and settles where it began; a shake trembles and dies away. Growth is a share of the resting
// scale.
void PunchScale(BoardObject object, const std::string &name, float time, float xGrowth, float yGrowth,
				bool resetToRestingScaleFirst);
void PunchScale(BoardObject object, const std::string &name, bool resetToRestingScaleFirst = true);
void PunchScale(BoardObject object, const std::string &name, float xyGrowth, bool resetToRestingScaleFirst);
void PunchScale(BoardObject object, const std::string &name, float time, float xyGrowth);
void PunchScale(Object object, const std::string &name, float time, float xyGrowth);
void PunchScale(Object object, const std::string &name, float magnitude = 1);
void PunchPosition(Object object, const std::string &name, float time, float x, float y, LoopType loopType);
void ShakePosition(Object object, const std::string &name, float xAmount, float yAmount);
void ShakeCamera(float amount, float seconds);
void ShakeCamera(float scale = 1);
void ShakeCamera_LandKilled();
void ShakeCamera_Defeated();
void ShakeCamera_VerticalImpact(float amount = 0.075f);

void TryAddCameraFadeObject();
void FadeCameraOut(float seconds);
void FadeCameraIn(float seconds);

void MoveTo(Object object, const std::string &name, bool isLocal, float time, float x, float y);
void MoveTo(BoardObject object, const std::string &name, float time, float x, float y);
void MoveTo_Root(BoardObject object, const std::string &name, float time, float x, float y);
void MoveBy(Object object, const std::string &name, float time, float xDisplacement, float yDisplacement,
			LoopType loopType, EaseType easeType = EaseType::OutQuad);
void MoveBy(BoardObject object, const std::string &name, float time, float xDisplacement, float yDisplacement,
			LoopType loopType, EaseType easeType = EaseType::OutQuad);
void ScaleBy(Object object, const std::string &name, float time, float scaleMultiplier, LoopType loopType,
			 EaseType easeType = EaseType::OutQuad);
void ScaleBy(BoardObject object, const std::string &name, float time, float scaleMultiplier, LoopType loopType,
			 EaseType easeType = EaseType::OutQuad);
void ScaleTo(Object object, const std::string &name, float time, float targetScaleX, float targetScaleY,
			 LoopType loopType);
void ScaleTo(BoardObject object, const std::string &name, float time, float targetScaleX, float targetScaleY,
			 LoopType loopType);
void ScaleTo_Root(BoardObject object, const std::string &name, float time, float targetScaleX, float targetScaleY,
				  LoopType loopType);
void ScaleToZero(BoardObject object, const std::string &name, float time);
void RotateBy(Object object, const std::string &name, float time, float rotationDegrees, LoopType loopType,
			  EaseType easeType = EaseType::OutQuad);
void RotateBy(BoardObject object, const std::string &name, float time, float rotationDegrees, LoopType loopType,
			  EaseType easeType = EaseType::OutQuad);
// The object hears of the end of each pass.
void RotateByWithCallback(BoardObject object, const std::string &name, float time, float rotationDegrees,
						  LoopType loopType, EaseType easeType);
void RotateTo(BoardObject object, const std::string &name, float time, float rotationDegreesTarget);

bool ObjectHasScaleAnimPlaying(BoardObject object);
bool ObjectHasScaleAnimPlaying(Object object);
float GetRelativeScaleFactor(BoardObject object, float xyGrowth);

// Stops all tweens on the object and puts it at rest at once.
void StopTweensOn(BoardObject object);
void StopTweensOfTypeOn(BoardObject object, TweenTypeID type);
// These three govern the object's idle motion. A stopped one begins again by itself, a disabled one doesn't.
void StopBaseAnims(BoardObject object);
void DisableBaseAnims(BoardObject object);
void EnableBaseAnims(BoardObject object);
void EaseBackToOriginalPosition(BoardObject object);
void EaseBackToOriginalScale(BoardObject object);
void EaseBackToOriginalRotation(BoardObject object);
void EaseBackToOriginalEverything(BoardObject object);

} // namespace Tween

namespace TweenExtensions {
// Lets a routine wait for the end of a tween: `co_await TweenExtensions::Wait(tween)`.
inline engine::TweenHandle Wait(engine::TweenHandle tween) {
	return tween;
}
} // namespace TweenExtensions
