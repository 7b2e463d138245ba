// Motions end, and the thing comes back to where it rests.
#include "board/object/DrawnObject.h"
#include "ui/motion/Component_BaseAnimTween.h"
#include "ui/motion/Tween.h"

namespace Tweens = engine::Tweens;

namespace Tween {

// Tweens can sit on the object itself or on its separate target for local position, so both are
// stopped.
void StopTweensOn(BoardObject object) {
	Tweens::Stop(object->Object());
	Tweens::Stop(object->m_localPositionAnimTarget);
	// Comes after the stops, since a tween still running would write over the restored values.
	object->RestoreLocalPositionScaleRotation();
}
void StopTweensOfTypeOn(BoardObject object, TweenTypeID type) {
	// The enumerator's own name is the text handed to StopKind, so renaming one changes which
	// tweens are stopped.
	std::string_view kind = engine::EnumName(type);
	Tweens::StopKind(object->Object(), kind);
	Tweens::StopKind(object->m_localPositionAnimTarget, kind);
	// Position, scale and rotation all go back, whichever type was stopped.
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
	// Only the turn about z, in degrees, is eased back.
	RotateTo(object, "EaseRotationHome", 0.2f, object->m_originalRotation.ToDegrees().z);
}
// Starts three separate tweens under different names. Unlike StopTweensOn, it stops nothing first
// and lets the object glide home instead of jumping.
void EaseBackToOriginalEverything(BoardObject object) {
	EaseBackToOriginalPosition(object);
	EaseBackToOriginalScale(object);
	EaseBackToOriginalRotation(object);
}

} // namespace Tween
