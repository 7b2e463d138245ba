// The hooks of fog, keyholes and healers.
#include "board/behaviours/Component_OnTapBehavior.h"
#include "board/behaviours/CustomCalls.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"
#include "level/land/Component_FogArea.h"
#include "level/land/Component_KeyIndicator.h"
#include "level/land/Component_NeighborHealer.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/hud/InLevel_UIEventHandler.h"

using engine::Ref;

namespace {

// None for an object that is dying, and after a report for one that is no healer.
Ref<Component_NeighborHealer> HealerOf(Ref<DrawnObject> obj) {
	// Tested before the component is looked up, so that a dying object that has lost its healer
	// causes no report.
	if (obj->IsDying())
		return nullptr;
	Ref<Component_NeighborHealer> healer = obj->Get<Component_NeighborHealer>();
	if (!healer)
		Globals::ReportError("Neighbor Healer had a meta didn't have a Component_NeighborHealer. " + obj->ToString());
	return healer;
}

} // namespace

// Differs from NeighborHealerActivate only in what the healer is told: here that it was tapped,
// there that a neighbour was healed. Both ignore an object for which HealerOf finds nothing.
void CustomCalls::NeighborHealerActivate_Tapped(Ref<DrawnObject> obj) {
	if (Ref<Component_NeighborHealer> healer = HealerOf(obj))
		healer->Tapped();
}

void CustomCalls::NeighborHealerActivate(Ref<DrawnObject> obj) {
	if (Ref<Component_NeighborHealer> healer = HealerOf(obj))
		healer->NeighborWasHealed();
}

void Component_OnTapBehavior::CustomCall_NeighborHealerActivate() {
	// Passes the owner on to the shared hook, so a tap gets the same checks for dying objects and
	// missing healers.
	CustomCalls::NeighborHealerActivate_Tapped(m_owner);
}

void Component_OnTapBehavior::CustomCall_FogAreaTapped() {
	// An object without the component ignores the tap without a report, unlike a missing healer.
	if (Ref<Component_FogArea> area = Get<Component_FogArea>())
		area->Tapped();
}

void Component_OnTapBehavior::CustomCall_FogAreaTapped_CloudDungeon() {
	// Instance is only asked for once the handler is known to exist. Without a handler or its
	// panel the tap does nothing.
	if (!InLevel_UIEventHandler::Exists())
		return;
	if (Ref<Component_Lumo_UITransition> panel =
			InLevel_UIEventHandler::Instance()->CloudDungeon_LockInfoPanel_Transitioner)
		panel->Show();
}

void Component_OnTapBehavior::CustomCall_KeyTapped_CloudDungeon() {
	if (Ref<Component_KeyIndicator> indicator = Get<Component_KeyIndicator>())
		indicator->ShowInfoPopup();
}
