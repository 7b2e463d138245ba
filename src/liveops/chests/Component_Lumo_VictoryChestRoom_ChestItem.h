/*
 * Declares the view of one chest slot. SetChest picks one of the named state setters, and each of
 * them only passes its value to the private SetState.
 */
#pragma once

#include "liveops/chests/VictoryChestView.h"

// What the slot shows, as against VictoryChestState, which says how the chest stands. Locked there
// becomes StartUnlock or CannotUnlock here, and Unlocking becomes OpenNow.
enum class VictoryChestStateID { NONE, CannotUnlock, OpenNow, Ready, Empty, StartUnlock };

// One slot of the chest room. Its button starts the unlocking, asks for gems or collects the chest.
class Component_Lumo_VictoryChestRoom_ChestItem : public VictoryChestView {
public:
	void SetChest();
	void SetCantUnlockState() { SetState(VictoryChestStateID::CannotUnlock); }
	void SetUnlockingBuyToOpenNowState() { SetState(VictoryChestStateID::OpenNow); }
	void SetReadyState() { SetState(VictoryChestStateID::Ready); }
	void SetEmptyState() { SetState(VictoryChestStateID::Empty); }
	void SetStartUnlockState() { SetState(VictoryChestStateID::StartUnlock); }
	void ChestPressed();
	void ShowPurchaseConfirmation();

	static void Describe(engine::Description<Component_Lumo_VictoryChestRoom_ChestItem> &d);

	// The slot's place in VictoryChestManager::chestsInventory. An item whose index is never set
	// shows the first slot.
	int chestIndex = 0;
	VictoryChestStateID state = VictoryChestStateID::NONE;

private:
	void Update() override;
	const VictoryChestVO &Slot() const;
	void SetState(VictoryChestStateID newState);

	engine::Ref<engine::Label> labelEmpty;
	engine::Ref<engine::Label> labelProgressBar;
	engine::Ref<engine::Label> labelFindChestsInLevelsToUnlock;
	engine::Ref<engine::Button> buttonCantUnlock;
	engine::Ref<engine::Button> buttonStartUnlocking;
	engine::Ref<engine::UISprite> progressBarFrame;
};
