/*
 * Runs the two last offers of an ended event: buying the next tier's prize, and spins that double
 * prizes already reached. The constructor fixes the popup's position from the event's record, and
 * every price and slot is derived from it, while points and flags are written to the record found
 * by Record(). Spin() charges and parks the result among the bring-home rewards, and Collect()
 * later moves it to the board or leaves it there. s_uncollected keeps a spun popup alive between
 * the two, so CollectWhatIsLeft() can finish what its dialog didn't. Both offers end through
 * Close(), which acts once.
 */
#include "liveops/event/ui/EventRewardPopupDefinition.h"

#include "app/Game.h"
#include "app/player/Handover.h"
#include "app/player/SaveLoad.h"
#include "board/behaviours/LootOrb.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "foundation/QDConsts.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/values/Chance.h"
#include "level/Level.h"
#include "liveops/SpareOrb.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/ui/EventScreens.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "save/records/SaveData_DrawnObject.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/SaveData_Retention.h"
#include "ui/dialogs/PopupManager.h"
#include "world/map/Component_Lumo_LevelLootWorldButton.h"

#include <algorithm>
#include <numeric>

using Popup = EventRewardPopupDefinition;

namespace {

constexpr int GEMS_PER_HUNDRED_POINTS = 15;
constexpr size_t DOUBLED_PER_SPIN = 3;

// The popup whose spin is paid and not yet collected.
std::shared_ptr<Popup> s_uncollected;

// The thresholds are running totals in ascending order, and reaching one exactly counts. With
// thresholds 100 and 250, 120 points give tier 1, current 20 and target 150; 250 points give tier
// 2 and two zeros.
Popup::Position PositionOf(const SaveData_Event &record) {
	int tier = 0, before = 0;
	for (int threshold : record.m_rewardProgressThresholds) {
		if (threshold > record.m_eventProgress)
			return {tier, record.m_eventProgress - before, threshold - before};
		tier++;
		before = threshold;
	}
	return {tier, 0, 0};
}

bool CanDeliverHere() {
	return Game::InAHomeArea() && !EventScreens::IsSceneEnding();
}

// Prefers a spare orb, which takes the saved object itself; otherwise a new object is made from
// the prefab's name. False means that nothing was placed, and the caller must then keep the prize
// where it waits.
bool PutOnBoard(std::shared_ptr<SaveData_DrawnObject> prize) {
	if (engine::Ref<LootOrb> orb = SpareOrbNear({})) {
		orb->AddTreasure(prize);
		return true;
	}
	engine::Ref<engine::Template> impact = PrefabDB::GetPrefab(PrefabDB::kPrefabName_Particles_ShopBuyImpact);
	return bool(DrawnObject::CreateInFreeCell(prize->m_prefabName, impact, true, true, false, {}));
}

void SavePlayer() {
	HwSaveLoad::SavePlayerData(SaveData_PlayerData::GetSaveDataObject());
}

// An entry must match in both guid and prefab name. The world button's count is renewed from what
// is left, and an emptied record is cleared rather than saved.
void TakeFromBringHomeRewards(const SaveData_DrawnObject &prize) {
	std::shared_ptr<SaveData_BringHome> rewards = HwSaveLoad::LoadBringHomeData();
	if (!rewards)
		return;
	auto &waiting = rewards->m_drawnObjectsData;
	std::erase_if(waiting, [&](const auto &reward) {
		return reward->m_guid == prize.m_guid && reward->m_prefabName == prize.m_prefabName;
	});
	Component_Lumo_LevelLootWorldButton::CurrentLevelRewardCount = int(waiting.size());
	if (waiting.empty())
		HwSaveLoad::ClearBringHomeData();
	else
		HwSaveLoad::SaveBringHomeData(std::move(rewards));
}

} // namespace

// The position is read from the member, since the parameter has been moved from by then. This
// relies on EventSave being declared before position, and the record must not be null.
Popup::EventRewardPopupDefinition(Type type, std::shared_ptr<SaveData_Event> eventSave)
	: ModalDialogDefinition(type == Type::UPSELL ? "ModalDialog_LiveEvent_Upsell"
												 : "ModalDialog_LiveEvent_DoubleItems"),
	  Type_(type), EventSave(std::move(eventSave)), position(PositionOf(*EventSave)) {}

// Writes have to go through this, because a flag or points set on a replaced record would not be
// in the list that is kept now. The popup's own record serves when the list has none with this id.
SaveData_Event &Popup::Record() const {
	for (const std::shared_ptr<SaveData_Event> &record : HwEventManager::userEventData)
		if (record->m_eventId == EventSave->m_eventId)
			return *record;
	return *EventSave;
}

void Popup::MarkSeen() {
	(Type_ == Type::UPSELL ? Record().m_hasUserSeenEventUpSellPopup : Record().m_hasUserSeenDoubleOffer) = true;
}

// The exchange lets repeated calls through only once, for instance when both the back key and a
// message's callback end the popup. The reject event is for a double popup that was closed without
// a spin.
void Popup::Close() {
	if (std::exchange(m_isClosed, true))
		return;
	PopupManager::RemoveFromQueue(shared_from_this());
	if (Type_ == Type::UPSELL) {
		CloseUpsell();
	} else if (spinCount > 0) {
		Collect();
	} else {
		SavePlayer();
		HwAnalyticsHelper::SendEventOverDoubleEvent("reject", {}, position.tier, 0, SpinCost());
	}
}

// ---- The upsell ----

// In floats, 400 missing points would cost 61 gems.
int Popup::UpsellCost() const {
	// Adding 99 before the division rounds up to a whole gem: 70 points give 1050 + 99 = 1149,
	// hence 11 gems. The wider type keeps the product from overflowing.
	return int((int64_t(PointsToNextItem()) * GEMS_PER_HUNDRED_POINTS + 99) / 100);
}

const std::string &Popup::NextPrize() const {
	// The tier is also the index of the first prize not reached. at() throws when the list has no
	// such entry, so an upsell needs a tier that is still open.
	return EventSave->m_rewardIds.at(size_t(position.tier));
}

void Popup::BuyNextPrize() {
	engine::Def<MatchObjectDefinition> prize = MatchObjectDefinition::TryGetDef(NextPrize());
	// A second tap ends here, and so does a prize without a definition, in both cases before
	// anything is charged.
	if (hasItemBeenAwarded || !prize)
		return;
	hasItemBeenAwarded = true;
	int64_t itemId = -1;
	Handover::InOneWrite([&] {
		if (CanDeliverHere()) {
			std::shared_ptr<SaveData_DrawnObject> item = DrawnObject::Create_SaveData(prize);
			itemId = int64_t(item->m_guid);
			if (engine::Ref<LootOrb> orb = SpareOrbNear({}))
				orb->AddTreasure(item);
			else
				Level::DropLevelLootOrb(Level::CreateLevelLootOrb({item}));
		} else {
			SaveLoad::AddItemToSavedBringHomeRewards(prize->PrefabName);
		}
		Currencies::Charge(CurrencyID::Premium, UpsellCost());
		// This lifts the record one point past the threshold: 30 of 100 points become 101. The
		// popup's position is constant, so UpsellCost() still gives the price that was paid in the
		// event sent below.
		Record().m_eventProgress += PointsToNextItem() + 1;
		MarkSeen();
	});
	HwAnalyticsHelper::SendEconSpendEvent(CurrencyID::Premium, EnumEconSpendType::EVENT_FINAL_ITEM,
										  EventSave->m_eventName, prize, itemId, UpsellCost(), "", "");
	PopupManager::RemoveFromQueue(shared_from_this());
	// The callback owns the popup, which keeps it alive after it has left the queue. Close() then
	// reports and saves once the message is gone.
	EventScreens::AnnouncePrize(prize->PrefabName,
								[self = std::static_pointer_cast<Popup>(shared_from_this())] { self->Close(); });
}

void Popup::CloseUpsell() {
	// The share of the tier is told in whole numbers.
	int fraction = position.target > 0 ? position.current / position.target : 0;
	HwAnalyticsHelper::SendEventOverPopupEvent(hasItemBeenAwarded, MatchObjectDefinition::TryGetDef(NextPrize()), 0,
											   fraction, UpsellCost());
	// A scene that is being left has saved the player already.
	if (EventScreens::IsSceneEnding())
		return;
	SavePlayer();
	// A prize bought outside a home area went to the bring-home rewards, so the player is taken
	// home to it, after the save.
	if (hasItemBeenAwarded && !Game::InAHomeArea())
		Game::Instance->Request_LoadHome(true);
}

// ---- The double popup ----

int Popup::SpinCost() const {
	const auto &costs = QDConsts::EVENT_DOUBLE_SPIN_COSTS;
	// Spins past the end of the list cost as much as its last entry: with three prices, the fourth
	// spin pays the third. The list needs at least one.
	return costs[std::min(size_t(spinCount), costs.size() - 1)];
}

std::vector<int> Popup::DoubledSlots() const {
	std::vector<int> slots;
	for (size_t i = 0; i < doublingVector.size(); i++)
		if (doublingVector[i])
			slots.push_back(int(i));
	return slots;
}

void Popup::Spin() {
	bool isFirst = spinCount == 0;
	// Both events go out before the charge, while spinCount still selects this spin's price and
	// the slots are those of the previous result, which are none for a first spin.
	HwAnalyticsHelper::SendEventOverDoubleEvent(isFirst ? "spin" : "respin", DoubledSlots(), position.tier, spinCount,
												SpinCost());
	HwAnalyticsHelper::SendEconSpendEvent(CurrencyID::Premium,
										  isFirst ? EnumEconSpendType::SPIN : EnumEconSpendType::RESPIN,
										  EventSave->m_eventName, nullptr, -1, SpinCost(), "", "");
	Handover::InOneWrite([&] {
		// The charge must come before spinCount rises, or the next spin's price would be taken.
		Currencies::Charge(CurrencyID::Premium, SpinCost());
		GenerateDoublingVector();
		spinCount++;
		MarkSeen();
		// A respin replaces the former result, so its prizes leave the bring-home rewards before
		// the new ones join them.
		for (const auto &former : std::exchange(m_waitingPrizes, {}))
			TakeFromBringHomeRewards(*former);
		for (int slot : DoubledSlots())
			if (auto prize = SaveLoad::AddItemToSavedBringHomeRewards(EventSave->m_rewardIds.at(size_t(slot))))
				m_waitingPrizes.push_back(prize);
	});
	s_uncollected = std::static_pointer_cast<Popup>(shared_from_this());
}

// Shuffles the indices of the reached tiers and marks the first three. With five tiers and the
// order 4, 1, 0, 3, 2, slots 0, 1 and 4 are doubled; with three tiers or fewer, all of them are.
void Popup::GenerateDoublingVector() {
	std::vector<size_t> slots(size_t(position.tier));
	std::iota(slots.begin(), slots.end(), 0);
	RandomExtensions::Shuffle(slots);
	doublingVector.assign(slots.size(), false);
	for (size_t i = 0; i < std::min(slots.size(), DOUBLED_PER_SPIN); i++)
		doublingVector[slots[i]] = true;
}

void Popup::Collect() {
	// The count is tested first, so a call before any spin doesn't use up the one collection.
	if (spinCount == 0 || std::exchange(prizeCollected, true))
		return;
	// Clearing s_uncollected and leaving the queue may drop the last other owners, so this
	// reference keeps the popup alive to the end of the method.
	Shared self = shared_from_this();
	s_uncollected = nullptr;
	PopupManager::RemoveFromQueue(self);
	std::vector<int> slots = DoubledSlots();
	if (CanDeliverHere())
		Handover::InOneWrite([&] {
			// A prize leaves the bring-home rewards only after it was placed. One that finds no
			// room, or is collected away from home, goes on waiting there.
			for (const auto &prize : m_waitingPrizes)
				if (PutOnBoard(prize))
					TakeFromBringHomeRewards(*prize);
		});
	HwAnalyticsHelper::SendEventOverDoubleEvent("collect", slots, position.tier, spinCount, SpinCost());
	if (EventScreens::IsSceneEnding())
		return;
	// What is stacked last shows first.
	for (auto slot = slots.rbegin(); slot != slots.rend(); ++slot)
		EventScreens::AnnouncePrize(EventSave->m_rewardIds.at(size_t(*slot)));
}

void Popup::CollectWhatIsLeft() {
	// The local copy holds the popup while Collect() clears the static pointer.
	if (std::shared_ptr<Popup> popup = s_uncollected)
		popup->Collect();
}
