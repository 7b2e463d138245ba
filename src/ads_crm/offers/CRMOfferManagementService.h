#pragma once

#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "ads_crm/offers/ICRMServiceForOffer.h"
#include "ads_crm/offers/QDCRMOffer.h"
#include "framework/AbstractService.h"
#include "framework/store/IPersistencyService.h"
#include "framework/timer/ITimerService.h"

class CRMImageDownloader;
class CRMRequestController;

// Owns the life of every offer on this device. An offer arrives, waits for its picture and for a place that allows it,
// pops up, counts down, and ends when it runs out, is bought or is closed. The active offers, their history and what
// was bought are kept in the key-value store. CRMOfferManager has the game's rules.
class CRMOfferManagementService final : public AbstractService,
										public ICRMOfferManagementService,
										public engine::Referable {
public:
	using Offer = std::shared_ptr<QDCRMOffer>;

	static constexpr const char *EVENT__OFFER_UPDATE = "crm_offer_event_update";
	static constexpr const char *EVENT__OFFER_EXPIRE = "crm_offer_event_expire";
	static constexpr const char *EVENT_KEY__OFFER_ID = "offer_id";
	static constexpr const char *EVENT_KEY__TIMER = "timer";
	static constexpr const char *PERSISTENCY__CRM_OFFERS = "crm_offers";
	static constexpr const char *PERSISTENCY__HISTORIC_CRM_OFFERS = "historic_crm_offers_v2";
	static constexpr const char *PERSISTENCY__HISTORIC_CRM_OFFERS_V1 = "historic_crm_offers";
	static constexpr const char *PERSISTENCY__PURCHASED_OFFERS = "purchased_crm_offers";

	void RequestOffer(const std::string &experimentID, VYRAttributes attributes, bool overwrite) override;
	void ExpireOffer(std::string id) override;
	void MakeNewOffer(Offer offer) override;
	std::vector<Offer> GetOffers() override;
	void LoadOffers() override { Load(true); }
	Offer GetOfferWithID(const std::string &id) override;
	void GetOfferImage(Offer offer, engine::Callback<engine::Ref<engine::Texture>> onSuccess) override;
	bool ShowOffer(Offer offer) override;
	void ShowPopup(Offer offer, bool isFirstTime, bool fromShop) override;
	void ShowButton(Offer offer) override;
	void SetPendingPurchaseOffer(Offer offer) override { pendingPurchaseOffer = std::move(offer); }
	Offer GetPendingPurchaseOffer() override { return pendingPurchaseOffer; }
	void OnOfferPurchased(const std::string &offerID) override;
	int GetShowCount(const std::string &offerID) override;
	void LetComeAgain(const std::string &id) override;

	// Nothing is needed before the start.
	void Awake() override {}
	void Start() override;
	void Destroy() override;

private:
	void OnNewOffer(const CRMOffer &offer);
	void OnBillingReady() { ShowOffer(nullptr); }
	bool IsAccepted(const QDCRMOffer &offer);
	void CreateOffer(Offer offer);

	void StartTimer(Offer offer, double seconds);
	void CancelTimer(const QDCRMOffer &offer) { timerService->StopTimer(offer.TimerId); }
	void OnTick(Offer offer);
	void HideButton(const std::string &endedID);

	// Ends the offer without a reload. False when it wasn't active.
	bool End(const std::string &id);
	// Ends those that a load has found to be over, from the last to the first.
	void EndAll(std::vector<Offer> offers);
	// Only the load for a new scene ends the one-time offers that have been shown.
	void Load(bool isNewScene);
	void ReadLists();
	void MigrateHistory();
	void CountEnd(const std::string &id);
	void SaveOffers();
	void SaveHistory();

	ServiceDependency<IPersistencyService> persistencyService{*this};
	ServiceDependency<ITimerService> timerService{*this};
	ServiceDependency<ICRMServiceForOffer> serviceForOffer{*this};
	std::shared_ptr<CRMImageDownloader> imageDownloader;
	std::shared_ptr<CRMRequestController> requestController;

	// Until the three lists are read, nothing may be written over them.
	bool m_areListsRead = false;
	std::vector<Offer> activeOffers;
	std::map<std::string, HistoricOffer> historicOffers;
	std::vector<std::string> purchasedOffers;
	Offer pendingPurchaseOffer;
};
