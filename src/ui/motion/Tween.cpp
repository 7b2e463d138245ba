/*
 * Turns the game's calls for motion into calls to engine::Tweens, filling in names, times and
 * default amounts. Short overloads pass on to fuller ones, and those for board objects choose
 * which part moves: the root, the part that animates its place, or the object itself. The name
 * given to each call travels with the tween. Most functions use the board object without testing
 * it, so it has to exist.
 */
#include "ui/motion/Tween.h"

#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"

namespace Tweens = engine::Tweens;
using engine::Callback;
using engine::Vec2;

namespace Tween {

// ---- Punches and shakes ----

void PunchScale(BoardObject object, const std::string &name, float time, float xGrowth, float yGrowth,
				bool resetToRestingScaleFirst) {
	// A null board object is quietly ignored here, and so in the shorter board overloads that end
	// here.
	if (!object)
		return;
	// Done before the punch starts, so that it springs from the resting scale and not from
	// wherever an earlier tween left it.
	if (resetToRestingScaleFirst)
		object->RestoreLocalScale();
	// Growth is turned into an amount by the resting scale: a resting scale of 2 with a growth of
	// 0.5 gives 1.
	Tweens::PunchScale(object->Object(), {object->m_restingScale.x * xGrowth, object->m_restingScale.y * yGrowth},
					   {.name = name, .time = time});
}
void PunchScale(BoardObject object, const std::string &name, bool resetToRestingScaleFirst) {
	// The bool in fourth place selects the overload whose third argument is growth, so 0.5 is a
	// growth and the time becomes 1.5.
	PunchScale(object, name, 0.5f, resetToRestingScaleFirst);
}
void PunchScale(BoardObject object, const std::string &name, float xyGrowth, bool resetToRestingScaleFirst) {
	PunchScale(object, name, 1.5f, xyGrowth, xyGrowth, resetToRestingScaleFirst);
}
// Here the third argument is the time, unlike the overload that ends in a bool. It always restores
// the resting scale first.
void PunchScale(BoardObject object, const std::string &name, float time, float xyGrowth) {
	PunchScale(object, name, time, xyGrowth, xyGrowth, true);
}
void PunchScale(Object object, const std::string &name, float time, float xyGrowth) {
	// A plain scene object has no resting scale, so the growth is used as the amount itself.
	Tweens::PunchScale(object, {xyGrowth, xyGrowth}, {.name = name, .time = time});
}
void PunchScale(Object object, const std::string &name, float magnitude) {
	// Magnitude stretches time and growth together: 1 gives 1.5 seconds and 0.5, 2 gives 3 seconds
	// and 1.
	PunchScale(object, name, 1.5f * magnitude, 0.5f * magnitude);
}
void PunchPosition(Object object, const std::string &name, float time, float x, float y, LoopType loopType) {
	Tweens::PunchPosition(object, {x, y}, {.name = name, .time = time, .loop = loopType}, Tweens::Space::World);
}
void ShakePosition(Object object, const std::string &name, float xAmount, float yAmount) {
	// The time is fixed at half a second; only the strength can be chosen.
	Tweens::ShakePosition(object, {xAmount, yAmount}, {.name = name, .time = 0.5f});
}

// ---- Moves, scales and turns ----

void MoveTo(Object object, const std::string &name, bool isLocal, float time, float x, float y) {
	Tweens::MoveTo(object, {x, y}, {.name = name, .time = time}, isLocal ? Tweens::Space::Local : Tweens::Space::World);
}
void MoveTo(BoardObject object, const std::string &name, float time, float x, float y) {
	// Moves the middle part in local space, so x and y count from its parent and the root keeps
	// its place on the board.
	MoveTo(object->m_localPositionAnimTarget, name, true, time, x, y);
}
// Moves the root and so everything below it. At the end the board object's own callback runs,
// which the other moves here don't do.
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
	// Scales the object itself, not the part that MoveBy shifts, so the two motions work on
	// different parts.
	ScaleBy(object->Object(), name, time, scaleMultiplier, loopType, easeType);
}
void ScaleTo(Object object, const std::string &name, float time, float targetScaleX, float targetScaleY,
			 LoopType loopType) {
	Tweens::ScaleTo(object, {targetScaleX, targetScaleY}, {.name = name, .time = time, .loop = loopType});
}
void ScaleTo(BoardObject object, const std::string &name, float time, float targetScaleX, float targetScaleY,
			 LoopType loopType) {
	// The targets are plain scales, not shares of the resting scale as in PunchScale.
	ScaleTo(object->Object(), name, time, targetScaleX, targetScaleY, loopType);
}
void ScaleTo_Root(BoardObject object, const std::string &name, float time, float targetScaleX, float targetScaleY,
				  LoopType loopType) {
	// Works on the root, so what hangs below it shrinks or grows along.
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
	Tweens::RotateBy(
		object->Object(), rotationDegrees,
		{.name = name,
		 .time = time,
		 .ease = easeType,
		 .loop = loopType,
		 .onComplete = Callback<>(object, [object, name] { object->TweenRotateByOnCompleteCallback(name); })});
}
void RotateTo(BoardObject object, const std::string &name, float time, float rotationDegreesTarget) {
	Tweens::RotateTo(object->Object(), rotationDegreesTarget, {.name = name, .time = time});
}

// ---- Questions ----

bool ObjectHasScaleAnimPlaying(BoardObject object) {
	// Asks about the object itself, the part that ScaleBy and ScaleTo work on, and not the root
	// that ScaleTo_Root scales.
	return ObjectHasScaleAnimPlaying(object->Object());
}
bool ObjectHasScaleAnimPlaying(Object object) {
	return Tweens::CountKindWith(object, "scale") > 0;
}
float GetRelativeScaleFactor(BoardObject object, float xyGrowth) {
	// Takes the mean of both resting axes, so an uneven scale gives one number: 2 and 4 with a
	// growth of 0.5 give 3 * 0.5 = 1.5.
	return (object->m_restingScale.x + object->m_restingScale.y) * 0.5f * xyGrowth;
}

} // namespace Tween
