// What the level's interface shows of the dragons: the book's button, and that all of them sleep.

#include "creatures/book/DragonBookPip.h"
#include "creatures/book/DragonBookView.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/tips/BouncingArrow.h"

// Shows or hides the dragon book's button, opens the book and raises the headlines for sleeping
// dragons, three tasks that share no state and need no order among them.
void InLevel_UIEventHandler::SetUpDragonBookButton() {
	bool isShown = DragonBookPip::ShouldDragonBookButtonBeVisible();
	SetShown(Obj_DragonBookButton, isShown);
	// The pip's count is brought up to date only when the button can be seen.
	if (isShown)
		DragonBookPip::ForceUpdatePIPCount();
}

void InLevel_UIEventHandler::ShowDragonBook() {
	BouncingArrow::Disable(HelpArrowTypeID::DragonBook);
	PopupManager::Show(
		ModalDialogDefinition::Create(DragonBookView::k_templateName)->SetPersist(true)->SetExternalTapClose(false),
		PopupAdditionMode::STACK);
}

void InLevel_UIEventHandler::ShowDragonsAsleep() {
	// The braced list works because both headlines have the same type. An unbound one is skipped
	// without holding back the other.
	for (const auto &headline : {Headline_DragonsAsleep_Transitioner, Headline_DragonsAsleep_WorldMapArrowReminder})
		if (headline)
			headline->Show();
}
