/*
 * Finds the pack and the running record behind an offer, shows its price and saving, picks its
 * sprites, and passes on the countdown events of one offer. Only Countdown keeps state, the ids of
 * its two bus listeners, which Follow sets and Stop removes as a pair. The rest works from the
 * offer it is given and what the catalogue or the service holds at that moment.
 */
#include "ads_crm/offers/OfferParts.h"

#include "ads_crm/offers/CRMOfferConstants.h"
#include "ads_crm/offers/CRMOfferManagementService.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "engine/core/Guard.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "framework/EventDispatcher.h"
#include "framework/HwServices.h"
#include "play_events/HwAnalyticsHelper.h"

#include <algorithm>
#include <cmath>

using EventDispatcher::EventPayload;
using Service = CRMOfferManagementService;

namespace OfferParts {

engine::Def<PremiumCurrencyPackDefinition> PackOf(const QDCRMOffer &offer) {
	auto *pack = PremiumCurrencyPackDefinition::DefinitionMap.TryGetValue(offer.BundleId);
	return pack ? *pack : nullptr;
}

// The id leads back to the service's record, so a caller may pass an old copy. An offer not yet
// shown gives none as well.
std::shared_ptr<QDCRMOffer> Running(const QDCRMOffer &offer) {
	std::shared_ptr<QDCRMOffer> current = HwServices::GetCRMOfferService()->GetOfferWithID(offer.Id);
	return current && current->IsShowed ? current : nullptr;
}

void SendStep(const char *step, std::shared_ptr<QDCRMOffer> offer) {
	engine::Guarded("An offer's analytics", [&] { HwAnalyticsHelper::SendCRMOfferEvent(step, offer, ""); });
}

void ShowPrice(engine::Ref<engine::Label> label, engine::Ref<engine::SceneObject> gem, const QDCRMOffer &offer) {
	constexpr float ROOM_FOR_GEM = 44;
	bool isInGems = offer.IsGemPurchase();
	engine::Def<PremiumCurrencyPackDefinition> pack = PackOf(offer);
	// Gems come first, then the pack's cost; the offer's own LocalizedPrice serves only when the
	// catalogue has no pack.
	label->SetText(isInGems ? engine::ToText(offer.Price) : pack ? pack->LocalizedCost : offer.LocalizedPrice);
	gem->SetActive(isInGems);
	if (engine::Vec3 place = label->Object()->LocalPosition(); isInGems && place.x != ROOM_FOR_GEM)
		label->Object()->SetLocalPosition({ROOM_FOR_GEM, place.y, place.z});
}

// Part of a percent is dropped, so a saving of 0.125 reads "-12%".
void ShowSaving(engine::Ref<engine::Label> label, const QDCRMOffer &offer) {
	// The product is a float on purpose: as a double, 0.35 would give 34.
	label->SetText("-" + engine::ToText(std::floor(offer.Savings * 100.0f)) + "%");
	label->Object()->Parent()->SetActive(offer.Savings > 0);
}

Sprites SpritesOf(const QDCRMOffer &offer) {
	if (CRMOfferConstants::IsPremiumLand(offer.BundleId))
		return {"New_Land_Offer_Button", "New_Premium_Land_icon"};
	// all_of holds for an empty list, so an offer without items takes this look too.
	if (std::ranges::all_of(offer.OfferedItems, [](const OfferItem &item) { return item.Type == OfferItemType::GEM; }))
		return {"camp_entry_offer_button", "camp_entry_offer_icon"};
	return {"New_Offer_Button", "NewCrmOffer_icon"};
}

void Countdown::Follow(const std::string &offerID, engine::Callback<double> onUpdated, engine::Callback<> onEnded) {
	Stop();
	// The listeners hear of other offers too, so each compares the id first. any_cast throws
	// unless the id is a std::string and the timer a double.
	auto isOwn = [offerID](const EventPayload &payload) {
		return std::any_cast<const std::string &>(payload.at(Service::EVENT_KEY__OFFER_ID)) == offerID;
	};
	m_updateListener = EventDispatcher::AddEventListener(
		Service::EVENT__OFFER_UPDATE, [=](const std::string &, const EventPayload &payload) {
			if (isOwn(payload))
				onUpdated(std::any_cast<double>(payload.at(Service::EVENT_KEY__TIMER)));
		});
	m_expireListener = EventDispatcher::AddEventListener(Service::EVENT__OFFER_EXPIRE,
														 [=](const std::string &, const EventPayload &payload) {
															 if (isOwn(payload))
																 onEnded();
														 });
}

void Countdown::Stop() {
	// The two ids are set and cleared together, so testing one is enough. The exchange empties
	// them, which makes a second call do nothing.
	if (m_updateListener.empty())
		return;
	EventDispatcher::RemoveEventListener(Service::EVENT__OFFER_UPDATE, std::exchange(m_updateListener, ""));
	EventDispatcher::RemoveEventListener(Service::EVENT__OFFER_EXPIRE, std::exchange(m_expireListener, ""));
}

} // namespace OfferParts
