// Creatures carry objects home, over their heads.

#include "board/grid/MetaCell.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Renderer.h"
#include "foundation/SceneHelpers.h"
#include "ui/motion/ObjectAnim.h"
#include "ui/sound/AudioManager.h"

using engine::Ref;

// Puts an object on a carrier and takes it off again, changing match state, sorting layer and root
// parent as it goes. A carry begins in YouAreBeingCarried, which hangs the root under the
// carrier's animated target. It ends either in BeDroppedFromCarry, on the board, or in
// YouAreGoingToBeDroppedIntoLootOrbFromCarry, which just unparents and goes back to Idle.
void DrawnObject::YouAreBeingCarried(Ref<DrawnObject> carrier) {
	SetMatchState(MatchStateID::BeingCarried);
	SetLocalScaleToXOnLargestSide(k_CarryObjectSize);
	Ref<engine::Renderer> carriers = carrier->Renderer();
	Renderer()->SetSortingLayer(carriers->SortingLayer());
	// A picture has an empty margin, and a carrier hangs lower than it hovers. The load lies on what is seen.
	constexpr float AIR_OVER_THE_HEAD = 0.3f;
	float top = carriers->WorldBounds().max.y - AIR_OVER_THE_HEAD;
	// The target's local offset, shrunk to carry size, is taken off: with top 2.0, size 0.5 and
	// offset 0.4, the root goes to y 1.8.
	SetRootPosition(carrier->X(), top - k_CarryObjectSize * m_localPositionAnimTarget->LocalPosition().y);
	m_root->SetParent(carrier->LocalPositionAnimTarget());
	ObjectAnim::PlayNewObjectAppear(this, false);
}

void DrawnObject::BeDroppedFromCarry(const MetaCell &targetMetaCell) {
	const MetaCell target = targetMetaCell;
	m_root->SetParent(nullptr);
	if (RequiresCellPlacement()) {
		OccupyMetaCell(target);
		ObjectAnim::PlayDropFromCarry(this, target.Center);
	} else {
		ObjectAnim::PlayDropFromCarry_ScaleUpOnly(this);
	}
	AudioManager::PlayAt(&AudioManager::SFX_Bundle_DropFromCarryHitGround, engine::Vec3(target.Center));
	SetMatchState(MatchStateID::Idle);
	// Gives back the layer borrowed from the carrier.
	Renderer()->SetSortingLayer(m_originalSortingLayerID);
	TryAddTapArrow(false);
	TryPlayUniqueAppearSound();
	// Off-grid objects occupied no cell above, so they travel to the target's coordinates instead.
	if (!RequiresCellPlacement())
		SwoopOffGridTo(target.X(), target.Y(), false, false);
}

void DrawnObject::YouAreGoingToBeDroppedIntoLootOrbFromCarry() {
	m_root->SetParent(nullptr);
	SetMatchState(MatchStateID::Idle);
}
