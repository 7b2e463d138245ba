/*
 * Shows the dragon book's button and keeps the number on it current. A change on the board goes
 * through TryUpdateDragonBookPIP, which drops objects that the book cannot merge, and then
 * ForceUpdatePIPCount takes a new count.
 */
#include "creatures/book/DragonBookPip.h"

#include "app/Game.h"
#include "board/object/DrawnObject.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/InLevel_UIEventHandler.h"

namespace DragonBookPip {

bool ShouldDragonBookButtonBeVisible() {
	constexpr int TOO_LITTLE_POWER = 4;
	// A total of 4 is still too little, 5 is enough.
	return Game::InHomeCampArea() && DrawnObject::TotalDragonPower > TOO_LITTLE_POWER;
}

void TryUpdateDragonBookPIP(engine::Ref<DrawnObject> thingCreatedOrDestroyed) {
	if (!InLevel_UIEventHandler::Exists() ||
		!DrawnObject::IsTypeMergeableFromDragonBook(thingCreatedOrDestroyed->Definition))
		return;
	engine::Ref<engine::SceneObject> button = InLevel_UIEventHandler::Instance()->Obj_DragonBookButton;
	// The camp and power are asked about only while the button is hidden.
	if (!button || (!button->IsActiveSelf() && !ShouldDragonBookButtonBeVisible()))
		return;
	button->SetActive(true);
	ForceUpdatePIPCount();
}

// The HUD must exist by now, for only TryUpdateDragonBookPIP checks that.
void ForceUpdatePIPCount() {
	engine::Ref<InLevel_UIEventHandler> hud = InLevel_UIEventHandler::Instance();
	int merges = DrawnObject::CountMergesForDragonBookPIP();
	if (hud->Label_DragonBook_PipCount)
		hud->Label_DragonBook_PipCount->SetText(engine::ToText(merges));
	SetShown(hud->DragonBook_Pip, merges > 0);
}

} // namespace DragonBookPip
