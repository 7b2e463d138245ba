// The keeper who pays: one of everything that has a price in money.

#include "whole_game/Keeper.h"

#include "ads_crm/offers/CRMOfferConstants.h"
#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "ads_crm/offers/Modal_CRMOffer.h"
#include "ads_crm/offers/QDCRMOffer.h"
#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/billing/Billing.h"
#include "economy/billing/PackGrants.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "economy/bundles/BundleData.h"
#include "economy/bundles/IBundleService.h"
#include "engine/core/Scenes.h"
#include "engine/text/Strings.h"
#include "foundation/QDConsts.h"
#include "framework/HwServices.h"
#include "level/land/Component_FogArea.h"
#include "liveops/event/HwLiveEventResponse.h"
#include "liveops/event/HwTimedEventOfferManager.h"
#include "support/Journey.h"
#include "support/players/Moves.h"
#include "support/players/Reach.h"
#include "support/services/Offers.h"
#include "support/services/Payments.h"
#include "whole_game/Holdings.h"
#include "whole_game/Notebook.h"

#include <algorithm>

using engine::Ref;
using WholeGame::Holdings::Changes;

namespace WholeGame {

namespace {

// The order counts: TakeOffer presses the first of these that is within reach.
const char *const PRICES[] = {"ModalDialog_CRMOffer/Buy", "ModalDialog_TimedBundle/Buy", "ModalTimedOffer/Buy",
							  "LandPanel/Buy"};

// Dragons harvest orbs and coins while the player pays, so those can't be counted.
void AddThings(Changes &goods, const std::string &name, int amount) {
	// Names without a definition are left out too. Amounts add up, so an item listed twice with 2
	// and 3 is expected as 5.
	engine::Def<MatchObjectDefinition> kind = MatchObjectDefinition::TryGetDef(name);
	if (kind && !kind->HasCategory(CategoryID::LifeOrbs) && !kind->HasCategory(CategoryID::Coins))
		goods[name] += amount;
}

Changes GoodsOf(const QDCRMOffer &offer) {
	Changes goods;
	for (const OfferItem &item : offer.OfferedItems)
		if (item.Type == OfferItemType::GEM)
			goods["gems"] += item.Amount;
		else
			AddThings(goods, item.ItemId, item.Amount);
	return goods;
}

// What the game has promised for that pack.
Changes GoodsOf(const PremiumCurrencyPackDefinition &pack) {
	// The first branch that fits decides, so the order matters for a pack that answers to more
	// than one of these questions.
	Changes goods;
	if (pack.IsCRMPremiumLandOffer()) {
		for (int land : CRMOfferConstants::FindLandOffer(pack.CorvaID)->lands)
			goods["land " + std::to_string(land)] = 1;
	} else if (pack.IsCRMOffer()) {
		// This needs the pending offer, so the goods must be worked out while the purchase is
		// still under way. AnswerPayWindow does so before it pays.
		goods = GoodsOf(*HwServices::GetCRMOfferService()->GetPendingPurchaseOffer());
	} else if (pack.IsCurrencyPack) {
		goods["gems"] = pack.NumberOfGems;
		for (const BundleItem &item : pack.BundleItems)
			AddThings(goods, item.BundleItemID, item.Amount);
	} else if (pack.IsEventOffer()) {
		// The two flags count as 0 or 1: an amount of 2 that goes to both the camp and the event
		// level is expected as 4.
		for (const HwEventRewardItem &item : *HwTimedEventOfferManager::GetCurrentOffer())
			AddThings(goods, item.PrefabName, item.Amount * (item.isInCamp + item.isInEventLevel));
	} else {
		goods["pack " + pack.CorvaID] = 1;
	}
	goods["purchases"] = 1;
	return goods;
}

// Several offers share a pack.
std::string NameOf(const PremiumCurrencyPackDefinition &pack) {
	// When the pending offer is for this pack, the offer's own Id is the name, so two offers with
	// one pack are noted apart and can both be paid for once.
	std::shared_ptr<QDCRMOffer> offer = HwServices::GetCRMOfferService()->GetPendingPurchaseOffer();
	return offer && pack.CorvaID == offer->BundleId ? offer->Id : pack.CorvaID;
}

} // namespace

void Keeper::AnswerPayWindow() {
	Billing::Pack pack = Billing::Instance->PackBeingPaid();
	// Also true when no pack is being paid any longer, which ends the wait early. The check after
	// the wait tells this case from an open window.
	auto isOpen = [] { return WithinReach("LocalPayWindow/Pay") || !Billing::Instance->PackBeingPaid(); };
	if (!Journey::Wait(isOpen, 20) || !Billing::Instance->PackBeingPaid())
		throw std::runtime_error("No pay window comes for " + pack->CorvaID + ":\n" + TextOnScreen());
	// OpenRunningOffers and ShopForGems look for "paid " and the same id to see what is done with,
	// so the wording has to stay alike in all three.
	std::string name = "paid " + NameOf(*pack);
	if (!m_habits.pays || Notebook::HasMet(name))
		return Tap("LocalPayWindow/Cancel");
	Holdings::Deal(name, GoodsOf(*pack), PayInWindow);
	Notebook::Meet(name);
}

bool Keeper::TakeOffer(const std::string &dialog) {
	std::shared_ptr<QDCRMOffer> offer = Modal_CRMOffer::activeCRMOffer;
	// The offer's Id is part of the name, so the same dialog with another offer in it isn't taken
	// for one that was already pressed.
	std::string name = dialog + (offer ? offer->Id : "");
	if (offer && !offer->IsGemPurchase())
		Notebook::Write("offered/" + offer->Id, 1);
	if (std::ranges::count(m_pressed, name))
		return false;
	// A price waits until the finger has rested.
	for (const char *button : PRICES)
		if (IsShown(button))
			Journey::Wait([button] { return bool(WithinReach(button)); }, 2);
	// Offers for gems are settled from the purse at once. Each is taken a single time, and only
	// when the gems cover the price.
	if (offer && offer->IsGemPurchase()) {
		if (Notebook::HasMet("took " + offer->Id) || Currencies::Premium() < offer->Price ||
			!WithinReach("ModalDialog_CRMOffer/Buy"))
			return false;
		Changes goods = GoodsOf(*offer);
		// The offer may itself contain gems: 20 gems for a price of 50 leave an expected change of
		// -30.
		goods["gems"] -= offer->Price;
		Notebook::Meet("took " + offer->Id);
		Holdings::Deal(offer->Id, goods, [] { Tap("ModalDialog_CRMOffer/Buy"); });
		return true;
	}
	for (const char *button : PRICES)
		if (WithinReach(button)) {
			// Remembered before the press, so a dialog that stays open or comes back is refused by
			// the check above until a caller clears the list.
			m_pressed.push_back(name);
			return Press(button);
		}
	return false;
}

// An offer whose popup was dropped waits behind its button.
void Keeper::OpenRunningOffers() {
	if (!m_habits.pays || !GoToCamp())
		return;
	for (const std::string &id : RunningOffers()) {
		// The press stands last, so the button is touched only for an offer that is neither paid
		// nor taken.
		if (Notebook::HasMet("paid " + id) || Notebook::HasMet("took " + id) || !Press("Place_Offers/OfferButton"))
			continue;
		// Without this, TakeOffer would refuse an offer that it has pressed before.
		m_pressed.clear();
		Press("OfferMenu/" + id, 0.5f);
		Settle(0.8f);
		Press("OfferMenu/Close");
	}
}

// Everybody looks at each of them once.
void Keeper::LookAtOfferChests() {
	for (Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects()) {
		// A thing that is null or dead gets an empty kind, which fits neither name below and is
		// skipped.
		std::string kind = thing && !thing->Dead() ? thing->Definition->PrefabName : "";
		if (!kind.starts_with("TimedBundleChest") && kind != "Gold_Vault_1")
			continue;
		std::string bundleID = kind == "Gold_Vault_1" ? QDConsts::BUNDLE__STARTER_PACK__ID : engine::ToLower(kind);
		// A keeper who pays taps a locked chest on every visit, the others once for each kind.
		if (thing->m_lock && (m_habits.pays || !Notebook::HasMet("offer " + kind)) && Moves::Tap(thing)) {
			Notebook::Meet("offer " + kind);
			m_pressed.clear();
			Settle(1.2f);
		}
		// Asked again, because the settling above gives time for a purchase: the lock may be gone,
		// or the thing itself. A chest freed just now is opened in the same pass.
		if (thing && !thing->m_lock && m_habits.pays)
			OpenBoughtChest(thing, bundleID);
	}
}

void Keeper::OpenBoughtChest(Ref<DrawnObject> chest, const std::string &bundleID) {
	// Copied now, since the chest may no longer exist when its opening is noted at the end.
	std::string kind = chest->Definition->PrefabName;
	Changes goods = {{kind, -1}};
	for (const BundleItem &item : HwServices::GetBundleService()->GetBundle(bundleID)->BundleItems)
		if (item.Type == BundleItemType::GEM)
			goods["gems"] += item.Amount;
		else
			AddThings(goods, item.BundleItemID, 1);
	Moves::LookAt(chest->Position2D());
	if (Moves::GripOf(chest)) {
		// Up to six tries are made. The reference turns false once the chest is gone, which ends
		// them early, and a tap that misses is followed by a short wait.
		Holdings::Deal("opening " + kind, goods, [&] {
			// A dragon may fly before the finger.
			for (int tries = 0; tries < 6 && chest; tries++)
				if (!Moves::Tap(chest))
					Journey::Run(0.7f);
		});
		Notebook::Meet("opened " + kind);
	}
}

// One pack a visit.
void Keeper::ShopForGems() {
	if (!m_habits.pays || Notebook::HasMet("all of the gem store") || !GoToCamp() || !Press("Purse/Premium"))
		return;
	Journey::Wait([] { return IsShown("GemStore/Buy"); }, 20);
	Journey::Run(0.5f, 0.1f);
	std::vector<std::string> packs = PacksInStore();
	// The first pack without a "paid" note is the one for this visit. When none is left, the note
	// below keeps later visits from opening the store.
	auto next = std::ranges::find_if(packs, [](const std::string &id) { return !Notebook::HasMet("paid " + id); });
	if (next == packs.end())
		return Notebook::Meet("all of the gem store");
	ScrollToPack(*next);
	// A pack that is sold out was paid for in the moment of a kill.
	if (!Press(*next + "/Buy"))
		Notebook::Meet("paid " + *next);
	else if (PackOf(*next)->IsSubscription())
		Press("PassConfirm/Okay", 1);
}

// They leave the lands to the offers for a while, which sell them cheaper.
void Keeper::BuyLand() {
	constexpr int DAYS_OF_WAITING = 4;
	if (!m_habits.pays || Notebook::Number("day") < DAYS_OF_WAITING || !GoToCamp())
		return;
	if (std::ranges::all_of(std::array{1, 2, 3}, PackGrants::IsLandBought))
		Notebook::Meet("all three lands");
	for (Ref<Component_FogArea> area : engine::Scenes::FindAll<Component_FogArea>()) {
		if (!area || !area->IsAnyPremiumType() || area->m_inCompletionPhase)
			continue;
		int land = area->IsPremium() ? 1 : area->IsPremium2() ? 2 : 3;
		// Land 1 is tapped from day 4, land 2 from day 16 and land 3 from day 28. A land that is
		// already bought doesn't wait for its day.
		if (!PackGrants::IsLandBought(land) && Notebook::Number("day") < DAYS_OF_WAITING + (land - 1) * 12)
			continue;
		m_pressed.clear();
		Moves::Tap(area->m_drawnObject);
		Settle(0.8f);
	}
}

} // namespace WholeGame
