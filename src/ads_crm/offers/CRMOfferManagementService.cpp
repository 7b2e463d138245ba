/*
 * Leads offers from the server's reply to their end. MakeNewOffer checks a record and CreateOffer
 * puts it into activeOffers; ShowOffer starts its time, OnTick follows its timer, and End takes it
 * out. After an end, Load reads the lists from the store again and rebuilds timers and button from
 * them. So a change to a record must be saved before the next Load or it is lost, and a pointer
 * kept over a Load leads to an old record.
 */
#include "ads_crm/offers/CRMOfferManagementService.h"

#include "ads_crm/offers/CRMImageDownloader.h"
#include "ads_crm/offers/CRMOffer.h"
#include "ads_crm/offers/CRMOfferManager.h"
#include "ads_crm/offers/CRMRequestController.h"
#include "ads_crm/offers/Component_Lumo_CRMOfferButton.h"
#include "ads_crm/offers/OfferParts.h"
#include "ads_crm/offers/StoredJson.h"
#include "app/Game.h"
#include "economy/billing/Billing.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "engine/bytes/SecureRandom.h"
#include "foundation/Reports.h"
#include "foundation/values/HwDate.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "world/map/WorldMap_UIEventHandler.h"

#include <algorithm>

using OfferParts::SendStep;
using Service = CRMOfferManagementService;
using Offer = Service::Offer;

namespace {

// Does the work with the HUD of the map or of a home area. An ordinary level shows no offers.
void WithHud(auto work) {
	if (Game::InWorld() && WorldMap_UIEventHandler::Exists())
		work(*WorldMap_UIEventHandler::Instance());
	else if (Game::InAHomeArea() && InLevel_UIEventHandler::Exists())
		work(*InLevel_UIEventHandler::Instance());
}

double SecondsLeft(const QDCRMOffer &offer) {
	// The time runs from the first showing. With a Duration of 7200 seconds and a start 3000
	// seconds ago, 4200 are left. The result is negative when the offer ran out while the game was
	// closed.
	return (offer.Duration - (HwDate::UtcNow() - offer.StartDate)).TotalSeconds();
}

void AnnounceEnd(const QDCRMOffer &offer) {
	EventDispatcher::DispatchEvent(Service::EVENT__OFFER_EXPIRE, {{Service::EVENT_KEY__OFFER_ID, offer.Id}});
}

} // namespace

void Service::Start() {
	imageDownloader = std::make_shared<CRMImageDownloader>(*persistencyService.Get());
	requestController = std::make_shared<CRMRequestController>(*persistencyService.Get(), *serviceForOffer.Get(),
															   *timerService.Get(), *logger);
	// The controller must exist before this listener can be added. Destroy drops the controller,
	// and the listener with it, but has to take the one for Billing back by hand.
	requestController->OnNewOffer.Add({this, &Service::OnNewOffer});
	Billing::OnReady.Add({this, &Service::OnBillingReady});
}

void Service::Destroy() {
	Billing::OnReady.Remove({this, &Service::OnBillingReady});
	requestController = nullptr;
	imageDownloader = nullptr;
}

// ---- Questions ----

std::vector<Offer> Service::GetOffers() {
	std::vector<Offer> shown;
	// Offers that still wait for their first showing are left out.
	std::ranges::copy_if(activeOffers, std::back_inserter(shown), &QDCRMOffer::IsShowed);
	return shown;
}

Offer Service::GetOfferWithID(const std::string &id) {
	auto found = std::ranges::find(activeOffers, id, &QDCRMOffer::Id);
	return found == activeOffers.end() ? nullptr : *found;
}

int Service::GetShowCount(const std::string &offerID) {
	auto history = historicOffers.find(offerID);
	// Counts the showing that is under way. The history grows when an offer ends, so an offer
	// without history is at its first showing, and one with a counter of 2 is at its third.
	return history == historicOffers.end() ? 1 : history->second.showCounter + 1;
}

void Service::GetOfferImage(Offer offer, engine::Callback<engine::Ref<engine::Texture>> onSuccess) {
	imageDownloader->GetImage(offer->ImageLink, std::move(onSuccess));
}

// ---- A new offer ----

void Service::RequestOffer(const std::string &experimentID, VYRAttributes attributes, bool overwrite) {
	requestController->RequestOffer(experimentID, std::move(attributes), overwrite);
}

void Service::OnNewOffer(const CRMOffer &offer) {
	Offer record;
	try {
		// Building the record can throw. A reply that can't be read is reported and dropped,
		// before it touches the lists.
		record = std::make_shared<QDCRMOffer>(offer);
	} catch (const std::exception &failure) {
		return Globals::ReportError("The offer \"" + offer.Id + "\" could not be read: " + failure.what());
	}
	MakeNewOffer(record);
}

void Service::MakeNewOffer(Offer offer) {
	// A reply may come before LoadOffers. Saving writes a whole list at once, so without this the
	// new offer alone would replace all the stored ones.
	if (!m_areListsRead)
		ReadLists();
	if (offer->OfferedItems.empty()) {
		// The player belongs to the group that is offered nothing, and is counted there once.
		if (historicOffers.contains(offer->Id))
			return;
		SendStep("holdout", offer);
		CountEnd(offer->Id);
		SaveHistory();
	} else if (!offer->HasImage()) {
		CreateOffer(offer);
	} else if (IsAccepted(*offer)) {
		// The check comes before the download, so that no picture is fetched for an offer that
		// would be refused. CreateOffer checks again, which also covers the offers without a
		// picture.
		GetOfferImage(offer, {engine::Ref<Service>(this), [=, this](auto) { CreateOffer(offer); }});
	}
}

bool Service::IsAccepted(const QDCRMOffer &offer) {
	if (!CRMOfferManager::Instance().IsValidOffer(offer) || std::ranges::count(purchasedOffers, offer.Id) ||
		GetOfferWithID(offer.Id))
		return false;
	// An offer that has never ended has no history and is accepted. For the others, the count and
	// the pause that came with the new offer decide.
	auto history = historicOffers.find(offer.Id);
	return history == historicOffers.end() ||
		   history->second.CanShowAgain(offer.ShowCount, offer.CooldownAfterPrevious);
}

// While a picture was on its way, the same offer may have come again and been bought.
void Service::CreateOffer(Offer offer) {
	if (!IsAccepted(*offer))
		return;
	// The same offer may come again after its end. The fresh part of the id keeps its new timer
	// apart from the earlier one.
	offer->TimerId = offer->Id + "_" + engine::NewGuid();
	activeOffers.push_back(offer);
	// ShowOffer saves the list itself when it succeeds. An offer that has to wait is saved here,
	// so that a later Load finds it.
	if (!ShowOffer(offer))
		SaveOffers();
}

// ---- Showing ----

bool Service::ShowOffer(Offer offer) {
	// An offer whose purchase is still pending must not pop up a second time.
	auto fits = [this](const Offer &one) {
		return CRMOfferManager::Instance().CanShowPopup(one->OfferType) &&
			   !(pendingPurchaseOffer && pendingPurchaseOffer->Id == one->Id);
	};
	// Null asks for the first waiting offer that may be shown here, which is how OnBillingReady
	// catches up on offers that came too early.
	if (!offer) {
		auto waiting =
			std::ranges::find_if(activeOffers, [&](const Offer &one) { return !one->IsShowed && fits(one); });
		offer = waiting == activeOffers.end() ? nullptr : *waiting;
	}
	if (!m_areListsRead || !offer || !fits(offer))
		return false;

	// Set at the showing and not at the arrival, so waiting takes nothing from the offer's time.
	offer->StartDate = HwDate::UtcNow();
	if (!offer->IsOneTime) {
		StartTimer(offer, offer->Duration.TotalSeconds());
		ShowButton(offer);
	}
	if (auto pack = OfferParts::PackOf(*offer))
		offer->LocalizedPrice = pack->LocalizedCost;
	offer->IsShowed = true;
	// Saved before the dialog opens. StartDate and IsShowed are then in the store, and a restart
	// goes on with the countdown instead of beginning a new one.
	SaveOffers();
	ShowPopup(offer, true, false);
	return true;
}

void Service::ShowPopup(Offer offer, bool isFirstTime, bool fromShop) {
	// A one-time offer doesn't wait, for it ends with the scene, seen or not.
	bool isAfterTips = isFirstTime && !offer->IsOneTime;
	PopupManager::Show(std::make_shared<ModalCRMOfferBundleDefinition>(std::move(offer), isFirstTime, fromShop)
						   ->SetAfterTips(isAfterTips),
					   PopupAdditionMode::STACK);
}

void Service::ShowButton(Offer offer) {
	WithHud([&](auto &hud) {
		hud.ShowCRMOfferButton(offer);
		for (const Offer &active : std::vector(activeOffers))
			SendStep("visible", active);
	});
}

// The reload that follows gives the button to the next offer.
void Service::HideButton(const std::string &endedID) {
	WithHud([&](auto &hud) {
		Offer onButton = hud.crmOfferButton ? hud.crmOfferButton->m_offer : nullptr;
		// End calls this after it has taken the offer from the list, so an empty GetOffers means
		// that nothing is left to show. A button that holds another offer stays.
		if (GetOffers().empty() || (onButton && onButton->Id == endedID))
			hud.HideCRMOfferButton();
	});
}

// ---- Counting down ----

void Service::StartTimer(Offer offer, double seconds) {
	// The timer service keeps its timers over a restart, and ignores a second one of the same id.
	CancelTimer(*offer);
	// Set at once, so that the record has the right time before the first tick.
	offer->RemainingTime = seconds;
	timerService->AddTimer(std::make_shared<TimerData>(offer->TimerId, HwDate::UtcNow(), seconds), true);
	// The listener holds the record itself. Load therefore stops the timers before it replaces the
	// records, or ticks would go on for old ones.
	timerService->AddListener(offer->TimerId, {engine::Ref<Service>(this), [=, this](auto &&...) { OnTick(offer); }});
}

void Service::OnTick(Offer offer) {
	std::shared_ptr<TimerData> timer = timerService->GetTimer(offer->TimerId);
	if (!timer)
		return;
	offer->RemainingTime = timer->RemainingTime;
	if (timer->Status == EnumTimerStatus::EXPIRED) {
		// Listeners are told first, while GetOfferWithID still finds the offer. ExpireOffer then
		// removes it and reloads the lists.
		AnnounceEnd(*offer);
		SendStep("expired", offer);
		return ExpireOffer(offer->Id);
	}
	EventDispatcher::DispatchEvent(EVENT__OFFER_UPDATE,
								   {{EVENT_KEY__OFFER_ID, offer->Id}, {EVENT_KEY__TIMER, offer->RemainingTime}});
	// An offer can stop fitting while it counts down, for example when one of its lands is bought
	// another way. It then ends without the expiry event and step.
	if (!CRMOfferManager::Instance().IsValidOffer(*offer))
		ExpireOffer(offer->Id);
}

// ---- Ending ----

void Service::ExpireOffer(std::string id) {
	// The id is a copy, since the record that it came from may be gone after the reload. A second
	// call for the same id finds nothing and causes no reload.
	if (End(id))
		Load(false);
}

bool Service::End(const std::string &id) {
	// This pointer keeps the record alive after it is erased from the list, for the lines below
	// and for an id that belongs to it.
	Offer offer = GetOfferWithID(id);
	if (!offer)
		return false;
	CountEnd(id);
	SaveHistory();
	if (offer->HasImage())
		imageDownloader->RemoveFromCache(offer->ImageLink);
	CancelTimer(*offer);
	std::erase(activeOffers, offer);
	SaveOffers();
	HideButton(id);
	return true;
}

void Service::EndAll(std::vector<Offer> offers) {
	for (; !offers.empty(); offers.pop_back()) {
		// An offer that runs out together with another has lost its last tick to the reload.
		if (!offers.back()->IsOneTime)
			AnnounceEnd(*offers.back());
		// False when the offer has left the list in the meantime. The step is then not sent a
		// second time.
		if (End(offers.back()->Id))
			SendStep("expired", offers.back());
	}
	// One of them may have held the button.
	std::vector<Offer> left = GetOffers();
	if (auto timed = std::ranges::find(left, false, &QDCRMOffer::IsOneTime); timed != left.end())
		WithHud([&](auto &hud) { hud.ShowCRMOfferButton(*timed); });
}

void Service::CountEnd(const std::string &id) {
	// An existing entry is kept and a missing one is made, so the first end and later ones take
	// the same path.
	historicOffers.try_emplace(id, HistoricOffer{.offerID = id}).first->second.IncreaseShowCounter();
}

void Service::LetComeAgain(const std::string &id) {
	Offer offer = GetOfferWithID(id);
	if (!offer || !offer->IsOneTime)
		return;
	// Back among the waiting offers, it is shown by the next Load or by ShowOffer(nullptr). Timed
	// offers are kept out above, because a new showing would give them their full time again.
	offer->IsShowed = false;
	SaveOffers();
}

void Service::OnOfferPurchased(const std::string &offerID) {
	if (!m_areListsRead)
		ReadLists();
	// A repeated report of the same purchase changes nothing. An id in this list makes IsAccepted
	// refuse the offer from then on.
	if (std::ranges::count(purchasedOffers, offerID))
		return;
	purchasedOffers.push_back(offerID);
	persistencyService->SetString(PERSISTENCY__PURCHASED_OFFERS, HwJson::Serialize(purchasedOffers), true);
}

// ---- Loading and saving ----

void Service::Load(bool isNewScene) {
	// Must come before ReadLists, which replaces the records whose TimerId is needed to stop the
	// timers.
	for (const Offer &offer : activeOffers)
		CancelTimer(*offer);
	ReadLists();

	std::vector<Offer> ended;
	bool hasButton = false;
	// Goes over a copy, so that changes to activeOffers during the loop can't break it. A waiting
	// offer gets another chance to show, a shown one is either over or gets its timer back.
	for (const Offer &offer : std::vector(activeOffers)) {
		if (!offer->IsShowed) {
			ShowOffer(offer);
		} else if (offer->IsOneTime ? isNewScene : SecondsLeft(*offer) <= 0) {
			// Only gathered here. Ending them changes and saves activeOffers, which has to wait
			// until the loop is done.
			ended.push_back(offer);
		} else if (!offer->IsOneTime) {
			StartTimer(offer, SecondsLeft(*offer));
			// The exchange returns the old value, so just the first of the resumed offers asks for
			// the button.
			if (!std::exchange(hasButton, true))
				ShowButton(offer);
		}
	}
	if (!ended.empty())
		EndAll(ended);

	MigrateHistory();
	requestController->MigrateV1Requests();
	// Takes up the queue that an earlier session left behind. It does nothing while a request is
	// on its way.
	requestController->RequestNext();
}

void Service::ReadLists() {
	IPersistencyService &store = *persistencyService.Get();
	activeOffers = ReadStoredJson<decltype(activeOffers)>(store, PERSISTENCY__CRM_OFFERS);
	// The stored array may hold nulls, and the loops over activeOffers use each entry without a
	// check.
	std::erase(activeOffers, nullptr);
	historicOffers = ReadStoredJson<decltype(historicOffers)>(store, PERSISTENCY__HISTORIC_CRM_OFFERS);
	purchasedOffers = ReadStoredJson<decltype(purchasedOffers)>(store, PERSISTENCY__PURCHASED_OFFERS);
	m_areListsRead = true;
}

void Service::MigrateHistory() {
	IPersistencyService &store = *persistencyService.Get();
	if (!store.HasKey(PERSISTENCY__HISTORIC_CRM_OFFERS_V1))
		return;
	// The old list has ids without counts, so each id counts as one end. Ids with newer history
	// are passed over, which also makes a repeat harmless if the game stops before the old key is
	// removed.
	for (const std::string &id : ReadStoredJson<std::vector<std::string>>(store, PERSISTENCY__HISTORIC_CRM_OFFERS_V1))
		if (!historicOffers.contains(id))
			CountEnd(id);
	SaveHistory();
	store.Remove(PERSISTENCY__HISTORIC_CRM_OFFERS_V1);
	logger->Info("Migrated historic offers list.");
}

void Service::SaveOffers() {
	persistencyService->SetString(PERSISTENCY__CRM_OFFERS, HwJson::Serialize(activeOffers), true);
}

void Service::SaveHistory() {
	persistencyService->SetString(PERSISTENCY__HISTORIC_CRM_OFFERS, HwJson::Serialize(historicOffers), true);
}
