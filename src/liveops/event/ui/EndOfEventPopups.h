#pragma once

#include "liveops/event/ui/Component_Lumo_ModalLiveEvent.h"

class EventRewardPopupDefinition;

// What both popups after an event's end share: a track that is read from the event's record, and a question before the
// player leaves.
class EndOfEventPopup : public Component_Lumo_ModalLiveEvent {
public:
	void OnCloseClicked();
	void HidePopup();

	static void Describe(engine::Description<EndOfEventPopup> &d);

protected:
	// Lays out the record's track. False for the definition of another kind of dialog.
	bool InitTrack(std::shared_ptr<ModalDialogDefinition> definition, bool withSlots);
	// Tells the player when they can't.
	static bool CanPay(int gems);

	std::shared_ptr<EventRewardPopupDefinition> m_popup;
	engine::Ref<engine::Label> m_itemDescription;
	engine::Ref<engine::Label> m_price;
};

// Sells the first prize that the player has missed, for gems by the points that were missing.
class Component_Lumo_ModalLiveEvent_Upsell : public EndOfEventPopup {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void OnPurchaseClicked();
	// Charges the price too, for both are stored together.
	void AwardExtraReward();

	static void Describe(engine::Description<Component_Lumo_ModalLiveEvent_Upsell> &d);

private:
	engine::Ref<engine::UISprite> m_previewFill;
};

// Sells spins of the prizes that the player has won. Each spin doubles three of them, and the last one counts.
class Component_Lumo_ModalLiveEvent_DoubleItems : public EndOfEventPopup {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void OnPurchaseClicked();
	void OnCollectClicked();
	int GetNextPurchaseCost() const;
	// Turns the wheels to the result that was drawn.
	void SpinWheel();

	static void Describe(engine::Description<Component_Lumo_ModalLiveEvent_DoubleItems> &d);

private:
	bool TakesTaps() const;
	void ShowButtons();

	engine::Ref<engine::SceneObject> m_collectButton;
	engine::Ref<engine::SceneObject> m_purchaseButton;
	engine::Ref<engine::SceneObject> m_leftButtonPosition;
	engine::Ref<engine::SceneObject> m_respinText;
	engine::Ref<engine::SceneObject> m_callToActionText;
	int numSlotsSpinning = 0;
};
