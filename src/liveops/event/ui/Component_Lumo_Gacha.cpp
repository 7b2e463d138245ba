/*
 * Fills the dialog that sells the gacha's pulls, and works out what each pull can give.
 * InitFromDefinition sets the texts and requests the templates of the kinds involved; FillCards
 * runs when they have arrived, and Update then keeps the cards and the first price current. Cards
 * and pulls are matched by position, the index of a card being cast to GachaLevel. The static
 * methods prefer the numbers and items of the event, and fall back on what tapping the chest
 * yields. Two small components at the end show the countdown and the mark of the free pull.
 */
#include "liveops/event/ui/Component_Lumo_Gacha.h"

#include "board/kinds/LootListDefinition.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "engine/widgets/lists/Grid.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/goals/GameActionTypeID.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/ui/EventScreens.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/hud/HudParts.h"

#include <algorithm>
#include <set>

using engine::Format;
using engine::Ref;
using Kind = engine::Def<MatchObjectDefinition>;
using View = Component_Lumo_Gacha;
namespace Script = ScriptLocalization::Script;

namespace {

// A fixed number for the text, which isn't read from the event's data.
constexpr int CHANCES = 5;
constexpr size_t REWARDS_SHOWN = 2;

int PointsOfOneTap(const MatchObjectDefinition &kind) {
	return HwEventManager::GetActionRewardValue(GameActionTypeID::Activate, kind);
}

int PointsOfAllTaps(const std::string &prefabName, bool most) {
	Kind kind = MatchObjectDefinition::TryGetDef(prefabName);
	// A kind with 3 to 5 taps at 2 points each gives 6 at least and 10 at most. An unknown kind
	// gives 0.
	return kind ? PointsOfOneTap(*kind) * View::EvaluateRange(kind->NumTaps, most) : 0;
}

// Null for an unknown chest as well as for one that does nothing when tapped, so callers have to
// test it.
engine::Def<OnTapBehaviorDefinition> TapOf(const LiveEventGachaTierRO &tier) {
	Kind chest = MatchObjectDefinition::TryGetDef(tier.PrefabName);
	return chest ? chest->TapBehavior : nullptr;
}

void FillCard(GachaCard &card, const LiveEventGachaTierRO &tier, bool tellsMost) {
	card.Price->SetText(engine::ToText(tier.Cost));
	ShowHudIcon(card.Chest, tier.PrefabName, true);
	// With 50 and 80 points the card reads "50-80" or, when the most isn't told, "50+".
	card.Points->SetText(
		Format(tellsMost ? "{0}-{1}" : "{0}+", View::GetRewardPoints(tier, false), View::GetRewardPoints(tier, true)));
	std::vector<std::string> rewards = View::GetRewardPrefabNames(tier, REWARDS_SHOWN);
	for (size_t i = 0; i < card.PossibleRewards.size(); i++) {
		// The index is tested first, because there may be fewer rewards than pictures. Pictures
		// left over, or those of unknown kinds, are hidden.
		bool isKnown = i < rewards.size() && MatchObjectDefinition::TryGetDef(rewards[i]);
		SetShown(card.PossibleRewards[i], isKnown);
		if (isKnown)
			ShowHudIcon(card.PossibleRewards[i], rewards[i], false);
	}
}

} // namespace

// ---- The dialog ----

void View::InitFromDefinition(std::shared_ptr<ModalDialogDefinition>) {
	std::shared_ptr<HwEventDefinition> event = HwEventManager::eventDefinition;
	// Without a gacha or an event nothing is filled in and nothing is loaded.
	if (!HwGachaManager::gachaDefinition || !event)
		return;
	m_title->SetText(Format(Script::Thanksgiving_Event_Gacha_Title(), event->EventName()));
	m_chances->SetText(Format(Script::XChances(), CHANCES));
	for (const Ref<GachaCard> &card : m_cards)
		EventScreens::ShowCurrency(card->CurrencyIcon, *event);

	// Pulls may share kinds, and the set asks for each name once.
	std::set<std::string> names;
	for (const LiveEventGachaTierRO &tier : HwGachaManager::gachaDefinition->GachaTierMap.Values()) {
		names.insert(tier.PrefabName);
		for (const LiveEventGachaEntryRO &entry : tier.Items)
			names.insert(entry.RewardId);
	}
	// Names without a definition are dropped before the request for templates is made.
	std::erase_if(names, [](const std::string &name) { return !MatchObjectDefinition::TryGetDef(name); });
	PrefabDB::GetPrefabsAsync<engine::Template>({names.begin(), names.end()},
												{Ref(this), [this](const auto &) { FillCards(); }});
}

void View::FillCards() {
	// The cards must stand in the order of GachaLevel. One whose pull is missing keeps its old
	// contents, and Update hides it.
	for (size_t i = 0; i < m_cards.size(); i++)
		if (const LiveEventGachaTierRO *tier = HwGachaManager::FindTier(GachaLevel(i)))
			FillCard(*m_cards[i], *tier, GachaLevel(i) >= GachaLevel::Large);
	const LiveEventGachaTierRO *largest = HwGachaManager::FindTier(GachaLevel::ExtraLarge);
	// The group depends on the event's own items for the largest pull; rewards derived from its
	// chest don't count here.
	SetShown(m_chanceGroup, largest && !largest->Items.empty());
	// Kept for Update, which switches the first price between this and 0.
	if (const LiveEventGachaTierRO *smallest = HwGachaManager::FindTier(GachaLevel::Small))
		smallGachaCost = smallest->Cost;
	// Hides the cards without a pull at once, instead of at the next update.
	Update();
}

void View::Update() {
	// The event may be fetched anew while the dialog is open.
	bool haveChanged = false;
	for (size_t i = 0; i < m_cards.size(); i++) {
		bool isOffered = HwGachaManager::FindTier(GachaLevel(i));
		// The old state has to be compared before SetShown overwrites it.
		haveChanged |= m_cards[i]->Object()->IsActiveSelf() != isOffered;
		SetShown(m_cards[i], isOffered);
	}
	// The grid is laid out anew only when a card has come or gone. It belongs to the parent of the
	// first card, so there must be at least one card.
	if (haveChanged)
		m_cards.at(0)->Object()->Parent()->Get<engine::Grid>()->Reposition();
	// The free pull applies to the first card alone, and this replaces the price that FillCard
	// wrote.
	m_cards.at(0)->Price->SetText(engine::ToText(HwGachaManager::IsGachaFree() ? 0 : smallGachaCost));
}

void View::Pull(GachaLevel level) {
	// A click counts only while the transition reports that the dialog is showing. The dialog is
	// then told to hide before the purchase begins.
	if (!Get<Component_Lumo_UITransition>()->IsShowing())
		return;
	Hide();
	HwGachaManager::TryPurchaseGacha(level, &View::OnPurchase);
}

void View::Hide() {
	Get<Component_Lumo_UITransition>()->Hide();
}

// ---- What a pull gives ----

std::vector<std::string> View::GetRewardPrefabNames(const LiveEventGachaTierRO &tier, size_t limit) {
	std::vector<std::string> names;
	for (const LiveEventGachaEntryRO &entry : tier.Items)
		names.push_back(entry.RewardId);
	// The chest's loot is consulted only if the event lists no items of its own, whose order is
	// kept as written.
	if (engine::Def<OnTapBehaviorDefinition> tap = TapOf(tier); tap && names.empty()) {
		std::vector<Kind> kinds;
		for (const std::string &name : tap->ScrapePrefabNames())
			if (Kind kind = MatchObjectDefinition::TryGetDef(name); kind && PointsOfOneTap(*kind) == 0)
				kinds.push_back(kind);
		// The category outweighs the cost: a dragon that costs 10 is the pair (3, 10) and comes
		// before an egg that costs 500, which is (1, 500). Equal pairs keep their order.
		std::ranges::stable_sort(kinds, std::greater(), [](const Kind &kind) {
			return std::pair(GetCategoryValue(*kind), kind->TakeHomeCost);
		});
		for (const Kind &kind : kinds)
			names.push_back(kind->PrefabName);
	}
	// Without the minimum, resize would fill a short list up with empty names.
	names.resize(std::min(names.size(), limit));
	return names;
}

int View::GetRewardPoints(const LiveEventGachaTierRO &tier, bool most) {
	// Each end is decided by itself, so one can come from the event while the other is worked out
	// from the chest.
	if (int points = most ? tier.MaxResource : tier.MinResource; points > 0)
		return points;
	engine::Def<OnTapBehaviorDefinition> tap = TapOf(tier);
	if (!tap)
		return 0;
	// If the main loot has 3 to 5 taps at 2 points and is created 4 to 6 times, it adds 2 * 3 * 4
	// = 24 at least and 2 * 5 * 6 = 60 at most. Bonus loot is added in the same way.
	return GetRewardForLootTable(tap->CreateOnTap(), most) * EvaluateRange(tap->CreationCount_Range, most) +
		   GetRewardForLootTable(tap->BonusLoot(), most) * EvaluateRange(tap->BonusLootCount_Range, most) +
		   GetRewardForLootList(tap->BonusLootList, most);
}

int View::GetRewardForLootTable(engine::Def<LootTable> table, bool most) {
	// The table's default kind stands for whatever it may draw, and a missing table adds nothing.
	return table ? PointsOfAllTaps(table->GetDefaultLootPrefab(), most) : 0;
}

int View::GetRewardForLootList(engine::Def<LootListDefinition> list, bool most) {
	int points = 0;
	// The counts in the list are fixed, so the least and the most differ only by the taps of its
	// kinds.
	if (list)
		for (const ItemAmountPair &item : list->Items)
			points += PointsOfAllTaps(item.ItemID, most) * item.Count;
	return points;
}

int View::GetCategoryValue(const MatchObjectDefinition &kind) {
	// Tested from the highest rank down, so a kind with several of these categories gets the best
	// one.
	if (kind.HasCategory(CategoryID::Dragons))
		return 3;
	if (kind.HasCategory(CategoryID::Nests))
		return 2;
	return kind.HasCategory(CategoryID::Eggs) ? 1 : 0;
}

int View::EvaluateRange(const RangeI &range, bool most) {
	return most ? range.Max : range.Min;
}

void View::Describe(engine::Description<View> &d) {
	d.Field("title", &View::m_title);
	d.Field("cards", &View::m_cards);
	d.Field("chanceGroup", &View::m_chanceGroup);
	d.Field("chances", &View::m_chances);
	d.Operation("OnSmallGachaClicked", &View::OnSmallGachaClicked);
	d.Operation("OnMediumGachaClicked", &View::OnMediumGachaClicked);
	d.Operation("OnLargeGachaClicked", &View::OnLargeGachaClicked);
	d.Operation("OnExtraLargeGachaClicked", &View::OnExtraLargeGachaClicked);
	d.Operation("Hide", &View::Hide);
}
REGISTER_COMPONENT(Component_Lumo_Gacha)

void GachaCard::Describe(engine::Description<GachaCard> &d) {
	d.Field("points", &GachaCard::Points);
	d.Field("price", &GachaCard::Price);
	d.Field("currencyIcon", &GachaCard::CurrencyIcon);
	d.Field("chest", &GachaCard::Chest);
	d.Field("possibleRewards", &GachaCard::PossibleRewards);
}
REGISTER_COMPONENT(GachaCard)

// ---- The free pull ----

void Component_Lumo_GachaCountdown::Update() {
	// Fetched on each update, so the text runs down without anyone having to report a change.
	m_label->SetText(HwGachaManager::GetGachaCountdownText());
}

void Component_Lumo_GachaCountdown::Describe(engine::Description<Component_Lumo_GachaCountdown> &d) {
	d.Field("label", &Component_Lumo_GachaCountdown::m_label);
}
REGISTER_COMPONENT(Component_Lumo_GachaCountdown)

void Component_Lumo_GachaFree::Update() {
	// Polled in the same way, so the mark follows the free pull as it is used and comes back.
	m_container->SetActive(HwGachaManager::IsGachaFree());
}

void Component_Lumo_GachaFree::Describe(engine::Description<Component_Lumo_GachaFree> &d) {
	d.Field("container", &Component_Lumo_GachaFree::m_container);
}
REGISTER_COMPONENT(Component_Lumo_GachaFree)
