/*
 * Shows the dragon that a definition carries and passes the player's answer back to whoever opened
 * the dialog. InitFromDefinition keeps the definition, and Answer hides the dialog, lets go of the
 * definition and runs the chosen callback. Both buttons share that path and differ only in the
 * callback they name.
 */
#include "creatures/homes/Component_Lumo_ModalWakeDragon.h"

#include "creatures/dragons/Monster.h"
#include "creatures/dragons/MonsterDefinition.h"
#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/text/AsTyped.h"

#include <utility>

void Component_Lumo_ModalWakeDragon::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	// A definition of another kind becomes null here. The dialog then fills in nothing, and an
	// answer only hides it.
	_definition = std::dynamic_pointer_cast<ModalWakeDragonDefinition>(definition);
	if (!_definition)
		return;
	engine::Ref<Monster> dragon = _definition->Monster_;
	DrawnObject::CreateIcon_ForLumo(dragon->Definition->PrefabName, DragonIcon, false);
	// The very first dragons have no name of their own.
	std::string name = dragon->FirstName.empty() ? dragon->Definition->Name() : AsTyped(dragon->FirstName);
	DragonDescriptionLabel->SetText(engine::Format(ScriptLocalization::Script::RV_Wake_GetDialog_Body_2(), name,
												   dragon->MonsterDef()->WorkCapacity));
}

// Only the first answer counts.
void Component_Lumo_ModalWakeDragon::Answer(engine::Callback<> ModalDialogDefinition::*callback) {
	Hide();
	// The member is emptied before the callback runs, so a second click, or a callback that leads
	// back here, finds nothing to call. The local pointer keeps the definition alive until the
	// callback returns.
	if (std::shared_ptr<ModalDialogDefinition> definition = std::exchange(_definition, nullptr))
		((*definition).*callback)();
}

void Component_Lumo_ModalWakeDragon::Hide() {
	Get<Component_Lumo_UITransition>()->Hide();
}

void Component_Lumo_ModalWakeDragon::Describe(engine::Description<Component_Lumo_ModalWakeDragon> &d) {
	using View = Component_Lumo_ModalWakeDragon;
	d.Field("DragonDescriptionLabel", &View::DragonDescriptionLabel);
	d.Field("DragonIcon", &View::DragonIcon);
	d.Operation("OnConfirm", &View::OnConfirm);
	d.Operation("OnCancel", &View::OnCancel);
}
REGISTER_COMPONENT(Component_Lumo_ModalWakeDragon)
