#pragma once

#include "ads_crm/crm/RedeemGiftData.h"

#include <optional>

// Gifts of objects, which wait until the player takes them in the camp. The CRM sends a gift only once, so each stays
// in the key-value store from its arrival until it is granted, whatever becomes of its dialog.
class CRMRedeemPopupQueue {
public:
	static constexpr const char *KEY = "crm_item_gifts";

	void Add(std::shared_ptr<RedeemGiftData> gift);
	// Gives the gifts that no dialog has yet, in the order of their arrival. They are still owed.
	RedeemGifts Consume();
	// Stacks the dialog with those gifts, if there are any.
	void ShowQueued();
	// Shows all that is still owed.
	void OnEnterCamp();
	// Strikes a gift off as it is granted. False when it isn't owed any more.
	bool Settle(const std::shared_ptr<RedeemGiftData> &gift);

private:
	RedeemGifts &Owed();
	void Store();

	RedeemGifts queue;
	// None until the store has been read, for the game is made before its services.
	std::optional<RedeemGifts> m_owed;
};
