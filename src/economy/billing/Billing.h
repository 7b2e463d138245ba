#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Ref.h"
#include "framework/user/WeChatData.h"

#include <memory>
#include <string>

class PremiumCurrencyPackDefinition;

// Every button that takes money ends here. Billing has the partner make an order, lets the messaging platform take the
// payment, and gives what was paid for: once, and stored in the same frame.
class Billing {
public:
	using Pack = engine::Def<PremiumCurrencyPackDefinition>;

	// There is none until the last script of the load makes it.
	static inline std::unique_ptr<Billing> Instance;
	// Tells whether the catalogue is loaded.
	static inline bool Initialized = false;
	// A store that has to connect first would raise it. This one is ready from the start.
	static inline engine::Event<> OnReady;

	static void Initialize();
	// The pay window needs no connection beforehand, so the game can always ask for it.
	static bool Ready() { return true; }

	// Starts the payment, unless another is under way, purchases are switched off, the pack would give nothing, or the
	// disk stores nothing now. The order waits for the mall's price if that isn't known yet.
	void TryMakePurchase(Pack pack);
	// The pack whose payment has neither a result nor a failed order yet, or none.
	Pack PackBeingPaid() const { return m_packBeingPaid; }

	// Gives the pack of that CorvaID, counts the purchase and stores both. False when there is no such pack.
	bool tryCompletePurchaseForWechat(const std::string &id, const std::string &transactionID);
	// Gives the pack and does nothing else.
	bool tryAwardPurchasedItemsForWechat(const std::string &id, const std::string &transactionID);
	// The objects land in the camp, or wait for the player's next visit there.
	void DropBonusItemsFromGemPack(Pack pack);

	// The platform has no list of past purchases, so this never calls back.
	void RestorePurchases(engine::Callback<bool> completion);
	// Answers once whether sanctions allow this player to pay.
	void CheckOFAC(engine::Callback<bool> callback);
	// An offer that stayed pending would keep all later ones from showing.
	void ClearPendingCrmOfferIfAny(Pack pack);

private:
	void InitializeInstance();
	void Refuse(Pack pack);
	void OnPayResult(PayResultState result);
	void OnPaymentFailed();
	// Forgets the payment that has ended, and closes what would lie over its outcome or contradict it.
	void EndPayment();

	Pack m_packBeingPaid;
};
