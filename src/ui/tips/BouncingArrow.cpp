/*
 * Collects arrows in a shared list as they wake, so that static calls can find them by type. An
 * arrow can't be shown before it has woken. Destroyed arrows aren't taken out, hence the null
 * tests, and SceneExitCleanup empties the list.
 */
#include "ui/tips/BouncingArrow.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"

std::vector<engine::Ref<BouncingArrow>> BouncingArrow::Arrows;

void BouncingArrow::Awake() {
	if (ArrowType != HelpArrowTypeID::NONE) {
		Arrows.push_back(this);
		return;
	}
	Globals::ReportError("Bouncing Arrow has a HelpArrowTypeID of NONE. This needs to be set to something meaningful "
						 "in the editor. Arrow will be deleted.");
	engine::Destroy(this);
}

void BouncingArrow::Enable(HelpArrowTypeID arrowType) {
	// NONE finds nothing and passes quietly, since Awake keeps such arrows out of the list. Tip
	// pages without an arrow rely on this.
	for (const engine::Ref<BouncingArrow> &arrow : Arrows)
		if (arrow && arrow->ArrowType == arrowType) {
			arrow->ArrowObj->SetActive(true);
			return;
		}
}

void BouncingArrow::Disable(HelpArrowTypeID arrowType) {
	if (arrowType == HelpArrowTypeID::NONE)
		Globals::ReportError("Cannot request to disable arrows of type NONE.");
	for (const engine::Ref<BouncingArrow> &arrow : Arrows)
		if (arrow && arrow->ArrowType == arrowType)
			arrow->ArrowObj->SetActive(false);
}

void BouncingArrow::SceneExitCleanup() {
	Arrows.clear();
}

void BouncingArrow::Describe(engine::Description<BouncingArrow> &d) {
	d.Field("ArrowType", &BouncingArrow::ArrowType);
	d.Field("ArrowObj", &BouncingArrow::ArrowObj);
}
REGISTER_COMPONENT(BouncingArrow)
