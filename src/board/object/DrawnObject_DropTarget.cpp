// What a dragged object would act on if it were let go here.

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/grid/Placement.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "board/object/HighlightNames.h"
#include "board/object/MasterObjectMover.h"
#include "engine/core/SceneObject.h"
#include "foundation/SceneHelpers.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/text/Localization_TextObjectToggler.h"
#include "world/input/InputManager.h"

using engine::Ref;
using engine::Vec2;

Ref<DrawnObject> DrawnObject::GetDropTarget() {
	// Once a dialog has taken the touch over, the finger may be anywhere.
	Ref<DrawnObject> target = MasterObjectMover::IsDraggingObject()
								  ? GetDropTargetUnder(InputManager::MouseFingerPositionWorldSpace().XY())
								  : nullptr;
	if (target && target->HasActionsAvailable(AutonomyLevelID::UserDirected))
		return target;
	// The top of what the player sees of it.
	Vec2 top = m_originalPosition.Times(m_restingScale).XY() + Vec2(0, m_originalHeightOffsetToTop);
	return GetDropTargetUnder(Position2D() + top);
}

Ref<DrawnObject> DrawnObject::GetDropTargetUnder(Vec2 underThisPoint) {
	Ref<DrawnObject> nearest;
	for (const Ref<DrawnObject> &object : Globals::GetObjectsUnderWorldPoint(underThisPoint.x, underThisPoint.y))
		if (object != this && !object->IsAMonster() && (!nearest || object->Z() < nearest->Z()))
			nearest = object;
	if (nearest)
		return nearest;
	Ref<Cell> cell = Board::Exists() ? Board::Instance()->GetCell(underThisPoint.x, underThisPoint.y) : nullptr;
	return cell ? cell->Occupant() : nullptr;
}

// Only creatures act on others.
bool DrawnObject::UpdateDragTargetFeedback(Ref<DrawnObject>) {
	return false;
}

// A plain object does nothing with what it is dropped on.
void DrawnObject::DroppedOnPotentialActionObject(Ref<DrawnObject>, bool) {}

void DrawnObject::CheckForDropOnMonsterActionTarget(bool showFeedbackTextIfAvailable) {
	if (!IsAMonster() || !Idle())
		return;
	if (Ref<DrawnObject> target = GetDropTarget())
		DroppedOnPotentialActionObject(target, showFeedbackTextIfAvailable);
}

// ---- Showing it ----

void DrawnObject::ShowDropTargetHighlight(Ref<DrawnObject> dropTarget, const std::string &infoText) {
	std::string name = dropTarget->GetBlueHighlightPrefabName();
	engine::Vec3 place = dropTarget->Root()->Position();
	if (s_dropTargetHighlight && s_dropTargetHighlight->Name() == name) {
		s_dropTargetHighlight->SetActive(true);
		s_dropTargetHighlight->SetPosition(place);
	} else {
		engine::Destroy(s_dropTargetHighlight);
		s_dropTargetHighlight = Globals::CreateFromPrefabAt(name, place);
		if (s_dropTargetHighlight)
			s_dropTargetHighlight->SetName(name);
	}
	s_dropTargetMostRecentTarget = dropTarget;

	if (!InLevel_UIEventHandler::Exists())
		return;
	InLevel_UIEventHandler &hud = *InLevel_UIEventHandler::Instance();
	if (hud.DropTargetText)
		hud.DropTargetText->SetText(infoText);
	if (hud.DropTargetInfo) {
		hud.DropTargetInfo->SetPosition(dropTarget->PositionTopCenter());
		hud.DropTargetInfo->SetActive(true);
	}
}

void DrawnObject::HideDropTargetHighlightAndInfo() {
	if (!s_dropTargetHighlight || !s_dropTargetHighlight->IsActiveSelf())
		return;
	s_dropTargetHighlight->SetActive(false);
	if (InLevel_UIEventHandler::Exists() && InLevel_UIEventHandler::Instance()->DropTargetInfo)
		InLevel_UIEventHandler::Instance()->DropTargetInfo->SetActive(false);
}

std::string DrawnObject::GetBlueHighlightPrefabName() const {
	return HighlightName(*this, "Blue", "a blue");
}

// ---- Objects without hands do nothing by themselves ----

// No drop taps an object, so there is nothing to show for it, or to hide.
bool DrawnObject::CheckForDeadDropAutoTapConditions() {
	return false;
}

void DrawnObject::ShowDeadDropAutoTapTargetFeedback() {
	ShowDropTargetHighlight(this, ScriptLocalization::Script::Activate());
}

void DrawnObject::HideAnyDeadDropAutoTargetFeedback() {}
