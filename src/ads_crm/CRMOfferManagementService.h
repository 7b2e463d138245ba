/*
 * Answers for offers with fixed values, and reports nearly every call through NotBuilt. Only the
 * pending purchase offer is really kept: it is shared with whoever set it, and stays until the
 * next call replaces it.
 */
#pragma once

#include "ads_crm/ICRMOfferManagementService.h"
#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"

// There are none yet.
class CRMOfferManagementService final : public AbstractService, public ICRMOfferManagementService {
public:
	std::vector<std::shared_ptr<QDCRMOffer>> GetOffers() override {
		NotBuilt("offers");
		return {};
	}
	int GetShowCount(const std::string &) override {
		NotBuilt("offers");
		// The count is one more than the times an offer has ended, and none ends here.
		return 1;
	}
	void LoadOffers() override { NotBuilt("offers"); }
	bool ShowOffer(const std::string &) override {
		NotBuilt("offers");
		return false;
	}
	void ExpireOffer(const std::string &) override { NotBuilt("offers"); }
	// A null offer clears the pending one.
	void SetPendingPurchaseOffer(std::shared_ptr<QDCRMOffer> offer) override {
		m_pendingPurchaseOffer = std::move(offer);
	}
	std::shared_ptr<QDCRMOffer> GetPendingPurchaseOffer() override { return m_pendingPurchaseOffer; }
	void OnOfferPurchased(const std::string &) override { NotBuilt("offers"); }
	void Awake() override { NotBuilt("offers"); }
	void Start() override { NotBuilt("offers"); }
	void Destroy() override { NotBuilt("offers"); }

private:
	std::shared_ptr<QDCRMOffer> m_pendingPurchaseOffer;
};
