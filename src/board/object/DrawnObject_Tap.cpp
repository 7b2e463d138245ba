// What a tap on an object sets off.

#include "app/Game.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "board/meters/TapsLeft_Visualizer.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "economy/Currencies.h"
#include "engine/text/Numbers.h"
#include "foundation/Reports.h"
#include "level/Level.h"
#include "liveops/QDUtils.h"
#include "play_events/AdjustEvents.h"
#include "play_events/HwAnalyticsHelper.h"
#include "play_events/Track.h"

#include <algorithm>

namespace {

constexpr const char *GENERATOR = "ScorePuzzle_Generator";

void CountPaidTap(const DrawnObject &object, int cost) {
	std::string level = DrawnObject::CurrentLevel() ? DrawnObject::CurrentLevel()->ID : "";
	// Only gem-locked chests send the chest event; the spending events below go out for every paid
	// unlock.
	if (QDUtils::IsGemLockedChest(object))
		HwAnalyticsHelper::SendChestEvent("unlock", level, object.Definition, int64_t(object.GUID()));
	Track::SpendGems(level, cost, "Unlock Chest");
	Track::SpendGems_UnlockChest(cost);
	AdjustEvents::OnChestOpenedWithGem();
}

} // namespace

void DrawnObject::Tapped() {
	if (!InTappableState())
		return;
	// In a score puzzle, what stands on a sticky anchor ignores taps unless it is the generator.
	// An object without a cell passes.
	if (Game::InAnEventArea_Type2_ScorePuzzle() && Definition->PrefabName != GENERATOR && m_metaCell &&
		m_metaCell.Anchor()->IsSticky)
		return;
	if (Definition->ConfirmOnTap && Game::TapConfirmSettingOn)
		ShowConfirmationPopup();
	else
		ConfirmedTap();
}

void DrawnObject::ConfirmedTap() {
	// The behaviour runs first, so AvailableForGeneralUse() judges the object as the tap has left
	// it. The arrow and the tapped mark are updated even for a kind without a behaviour.
	TriggerTapBehavior();
	if (Definition->DragonBreakable && AvailableForGeneralUse())
		Monster::TrySendAttackerToTarget(this);
	TryRemoveTapArrow();
	UpdateEverTapped();
}

// The player agreed to pay gems for opening this.
void DrawnObject::TapPaymentConfirmed() {
	// It may be paid for, or have begun to go, since the question was asked.
	if (m_onTapCostPaid || IsDying())
		return;
	int cost = Definition->OnTapGemCost();
	// Checked before anything is charged or marked, so a refusal leaves both purse and object as
	// they were.
	if (!Currencies::CanAfford(CurrencyID::Premium, cost)) {
		Globals::ReportError("Somehow confirmed a tap unlock payment when it wasn't affordable. Cost: " +
							 engine::ToText(cost) + " " + engine::ToText(CurrencyID::Premium));
		return;
	}
	Currencies::Charge(CurrencyID::Premium, cost, EnumEconSpendType::UNLOCK, Definition, int64_t(m_guid));
	CountPaidTap(*this, cost);
	// From here on OnTapRequiresPayment() is false, and a second confirmation returns at the top
	// without charging again.
	m_onTapCostPaid = true;
	TryRemoveLock(true);
}

void DrawnObject::TriggerTapBehavior() {
	if (!Definition->TapBehavior)
		return;
	// Asked beforehand because the behaviour may use up the last tap: with 1 left, this tap still
	// sets the time stamp.
	bool hadTaps = HasTapsAvailable();
	Definition->TapBehavior->ActivateTapBehavior(this);
	if (hadTaps)
		m_tapToSendDragonTimeStamp = TimeStamp::Current();
}

// Its kind needs no arrow any more that says "tap me".
void DrawnObject::UpdateEverTapped() {
	if (!Definition->ShowTapArrowBeforeFirstTap || Definition->EverTapped)
		return;
	// The mark sits on the definition, so one tap settles it for all objects of the kind. The list
	// keeps each name once.
	Definition->EverTapped = true;
	auto &known = MatchObjectDefinition::TapArrow_EverTappedList;
	if (std::ranges::find(known, Definition->PrefabName) == known.end())
		known.push_back(Definition->PrefabName);
}

void DrawnObject::DoubleTapped() {
	// With confirmation on, a single tap already leads to the question, so the second one does
	// nothing.
	if (Definition->ConfirmOnTap && Game::TapConfirmSettingOn)
		return;
	TriggerTapBehavior();
	// Whoever has just opened it means no dragon to come.
	if (m_tapToSendDragonTimeStamp) {
		// The tap just triggered may have renewed the stamp, which makes the elapsed time about 0
		// and keeps the dragon away. An object out of taps renews nothing, so a dragon is sent
		// once the old stamp is past the limit.
		uint64_t elapsed = TimeStamp::Current().m_timestamp - m_tapToSendDragonTimeStamp->m_timestamp;
		if (float(elapsed) <= k_secondsTimeoutAfterTapToActivateBeforeDoubleTapSendsDragon)
			return;
	}
	Monster::TrySendDragonToInteractWithTarget_FromDoubleTap(this);
}

void DrawnObject::TryReplenishTap() {
	// Refills stop at the starting number: 2 of 3 becomes 3, and a further call changes nothing.
	if (m_tapsLeft >= m_startingTaps)
		return;
	m_tapsLeft++;
	if (m_tapVisualizer)
		m_tapVisualizer->TapAmountChanged();
	TryAddTapArrow(false);
	RefreshShrinkScaleFromTapOrHarvest();
}

std::string DrawnObject::GetDescriptionForInfoBar() const {
	return Definition->DescriptionShort_Base();
}
