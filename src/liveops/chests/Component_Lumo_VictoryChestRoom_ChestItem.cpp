/*
 * Shows one slot of the inventory that VictoryChestManager holds, and acts on the tap of its
 * button. SetChest turns the state of the slot into one of the view's own states, and SetState
 * turns that into the set of parts to show. Between such calls Update runs the countdown and
 * notices when the time is up. ChestPressed reads the slot afresh, so a tap follows the inventory
 * and not the parts on show.
 */
#include "liveops/chests/Component_Lumo_VictoryChestRoom_ChestItem.h"

#include "app/player/Handover.h"
#include "engine/core/Description.h"
#include "engine/log/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "foundation/text/ScriptLocalization.h"
#include "liveops/chests/Component_Lumo_ModalVictoryChest_PurchaseConfirmationItem.h"
#include "liveops/chests/VictoryChestManager.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/sound/AudioManager.h"

using Item = Component_Lumo_VictoryChestRoom_ChestItem;

const VictoryChestVO &Item::Slot() const {
	// at() throws for an index outside the inventory; a negative one becomes a huge size_t and
	// throws as well.
	return VictoryChestManager::chestsInventory.at(size_t(chestIndex));
}

void Item::SetChest() {
	switch (Slot().GetState()) {
	case VictoryChestState::Empty:
		// The return skips the icon and ShowChest, which need a slot with a chest in it.
		return SetEmptyState();
	case VictoryChestState::Locked:
		VictoryChestManager::CanStartUnlocking() ? SetStartUnlockState() : SetCantUnlockState();
		break;
	case VictoryChestState::Unlocking:
		SetUnlockingBuyToOpenNowState();
		break;
	case VictoryChestState::Ready:
		SetReadyState();
		break;
	}
	drawnObjectIcon->SetIconScale(1.5f);
	ShowChest(Slot(), labelProgressBar);
}

void Item::SetState(VictoryChestStateID newState) {
	using enum VictoryChestStateID;
	state = newState;
	// Each part stands in one list only, so the order of these calls doesn't matter. A part named
	// in two lists would follow the later call.
	ShowParts(state != Empty, {progressBarFrame, labelName, labelProgressBar, drawnObjectIcon});
	ShowParts(state == Empty, {labelEmpty, labelFindChestsInLevelsToUnlock});
	ShowParts(state == StartUnlock || state == CannotUnlock, {progressBarBGDark});
	ShowParts(state == StartUnlock, {buttonStartUnlocking});
	ShowParts(state == CannotUnlock, {labelOtherUnlockInProgress, buttonCantUnlock});
	ShowParts(state == OpenNow, {gem, labelOpenNow, progressBarBGLight, progressBarUnlocking, buttonBuy});
	ShowParts(state == Ready, {progressBarReady, buttonCollect});
	if (state == Ready)
		labelProgressBar->SetText(ScriptLocalization::Script::Victory_Chest_Misc_5());
}

void Item::Update() {
	if (!Slot().IsUnlocking())
		return;
	if (!Slot().IsReady()) {
		m_countdown.Show(Slot(), slider, labelProgressBar);
	} else if (state != VictoryChestStateID::Ready) {
		// The state is set before the manager is told, so this branch runs once for a chest and
		// the event isn't fired again in every frame.
		SetReadyState();
		VictoryChestManager::ChestIsNowReady();
	}
}

// The manager tells the room of each change, and the room sets all of its slots anew.
void Item::ChestPressed() {
	// Kept as a copy, because the calls below may change the slot; the last log line reads the
	// slot again for that reason.
	VictoryChestState before = Slot().GetState();
	engine::Log::Info("[HOLLOWMIR] Victory Chest Button Pressed - State " + engine::ToText(before));
	if (before == VictoryChestState::Locked && VictoryChestManager::CanStartUnlocking()) {
		VictoryChestManager::StartUnlocking(chestIndex);
		AudioManager::Play(&AudioManager::SFX_VictoryChest_TapUnlock);
	} else if (before == VictoryChestState::Ready) {
		Handover::InOneWrite([this] {
			VictoryChestManager::PlaceChest(chestIndex);
			VictoryChestManager::CollectChest(chestIndex, false);
		});
		AudioManager::Play(&AudioManager::SFX_VictoryChest_TapCollect);
	} else if (before != VictoryChestState::Empty) {
		// Reached by a chest that is unlocking, and by a locked one that can't start now. An empty
		// slot only writes the log lines.
		ShowPurchaseConfirmation();
	}
	engine::Log::Info("[HOLLOWMIR] Victory Chest Button Pressed - State After: " + engine::ToText(Slot().GetState()));
}

void Item::ShowPurchaseConfirmation() {
	PopupManager::Show(std::make_shared<PurchaseConfirmationDefinition>(chestIndex), PopupAdditionMode::STACK);
}

void Item::Describe(engine::Description<Item> &d) {
	// The other parts that SetState names, such as gem and buttonBuy, are inherited from
	// VictoryChestView, so they aren't listed here.
	d.Base<VictoryChestView>();
	d.Field("labelEmpty", &Item::labelEmpty);
	d.Field("labelProgressBar", &Item::labelProgressBar);
	d.Field("labelFindChestsInLevelsToUnlock", &Item::labelFindChestsInLevelsToUnlock);
	d.Field("buttonCantUnlock", &Item::buttonCantUnlock);
	d.Field("buttonStartUnlocking", &Item::buttonStartUnlocking);
	d.Field("progressBarFrame", &Item::progressBarFrame);
	d.Operation("ChestPressed", &Item::ChestPressed);
}
REGISTER_COMPONENT(Component_Lumo_VictoryChestRoom_ChestItem)
