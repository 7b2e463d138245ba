/*
 * Shows an upgrade price on a button that keeps a fixed offset from its target. SetTarget only
 * stores the two values; the button moves when it is enabled and on each LateUpdate.
 */
#include "board/behaviours/Component_Lumo_DirectUpgrade.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"

void Component_Lumo_DirectUpgrade::Init(int upgradeCost) {
	UpgradeCost->SetText(engine::ToText(upgradeCost));
}

void Component_Lumo_DirectUpgrade::SetTarget(engine::Vec3 offset, engine::Ref<engine::SceneObject> target) {
	_offset = offset;
	_target = target;
}

void Component_Lumo_DirectUpgrade::Follow() {
	constexpr float SCALE = 0.006f;
	// With no target yet, or one that is gone, the button stays where it was last put.
	if (!_target)
		return;
	Object()->SetPosition(_target->Position() + _offset);
	// The scale is set on every follow, so a change made to it elsewhere lasts only until the next
	// one.
	Object()->SetLocalScale({SCALE, SCALE, SCALE});
}

void Component_Lumo_DirectUpgrade::Describe(engine::Description<Component_Lumo_DirectUpgrade> &d) {
	d.Field("UpgradeCost", &Component_Lumo_DirectUpgrade::UpgradeCost);
	// Clicks reach the code through this registered name, which the button's template has to
	// match.
	d.Operation("OnUpgradeClicked", &Component_Lumo_DirectUpgrade::OnUpgradeClicked);
}
REGISTER_COMPONENT(Component_Lumo_DirectUpgrade)
