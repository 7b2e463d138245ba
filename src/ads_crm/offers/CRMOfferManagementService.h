#pragma once

#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "foundation/NotBuilt.h"
#include "foundation/text/HwJson.h"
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
		return 1;
	}
	void RequestOffer(const std::string &, std::map<std::string, JsonText>, bool) override {}
	void MakeNewOffer(std::shared_ptr<QDCRMOffer>) override {}
	std::shared_ptr<QDCRMOffer> GetOfferWithID(const std::string &) override { return nullptr; }
	void GetOfferImage(std::shared_ptr<QDCRMOffer>, engine::Callback<engine::Ref<engine::Texture>>) override {}
	void ShowPopup(std::shared_ptr<QDCRMOffer>, bool, bool) override {}
	void ShowButton(std::shared_ptr<QDCRMOffer>) override {}
	void LoadOffers() override { NotBuilt("offers"); }
	bool ShowOffer(std::shared_ptr<QDCRMOffer>) override {
		NotBuilt("offers");
		return false;
	}
	void ExpireOffer(std::string) override { NotBuilt("offers"); }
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
