#pragma once

#include "engine/core/Routine.h"
#include "liveops/chests/VictoryChestManager.h"
#include "liveops/chests/VictoryChestView.h"
#include "ui/dialogs/ModalDialogDefinition.h"

// Tells the confirmation which slot it is about.
struct PurchaseConfirmationDefinition : ModalDialogDefinition {
	explicit PurchaseConfirmationDefinition(int chestId)
		: ModalDialogDefinition("ModalDialog_VictoryChestRoom_PurchaseConfirmation"), ChestId(chestId) {}

	int ChestId;
};

// Offers to open a victory chest at once for gems. A chest that gets ready meanwhile can be collected here.
class Component_Lumo_ModalVictoryChest_PurchaseConfirmationItem : public VictoryChestView, public IModalDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void SetChest();
	void SetLockedState() { SetState(VictoryChestState::Locked); }
	void SetUnlockingState() { SetState(VictoryChestState::Unlocking); }
	void SetReadyState() { SetState(VictoryChestState::Ready); }
	void ButtonPressed();
	void ConfirmPurchase();
	void Hide();

	static void Describe(engine::Description<Component_Lumo_ModalVictoryChest_PurchaseConfirmationItem> &d);

private:
	void Update() override;
	// None when there is no such slot, or no chest in it.
	engine::Def<const VictoryChestVO> Chest() const;
	void SetState(VictoryChestState state);
	// Gives the chest, empties its slot and closes the room as well.
	void CollectChest(bool isSkipped);
	engine::Routine HideOnNextFrame();

	engine::Ref<engine::Label> labelReadyIn;
	engine::Ref<engine::Label> labelProgress;

	int _chestIndex = -1;
};
