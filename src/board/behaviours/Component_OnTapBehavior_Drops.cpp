// What comes out of a tapped object, and where it goes.
#include "board/behaviours/Component_OnTapBehavior.h"

#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Placement.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/LootListDefinition.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/meters/TapsLeft_Visualizer.h"
#include "board/object/DrawnObject.h"
#include "engine/text/Strings.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Chance.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/motion/Flasher.h"
#include "ui/text/FloatingText.h"
#include "ui/tips/TomeTip.h"

#include <algorithm>

using engine::Ref;

namespace {

// Gives each kind of the three bonuses as it is rolled: the first table, the second by its chance, then the list.
template <class Give>
void RollBonuses(const OnTapBehaviorDefinition &behavior, Give give) {
	// The count is rolled once, and an empty result still uses up one roll: a count of 3 with one
	// blank gives two things.
	auto roll = [&](LootTable &table, const RangeI &count) {
		for (int left = count.Random(); left > 0; left--)
			if (std::string kind = table.DropPrefab(); !kind.empty())
				give(kind);
	};
	if (behavior.BonusLoot())
		roll(*behavior.BonusLoot(), behavior.BonusLootCount_Range);
	// The chance is rolled once for the whole second table, not for each thing in it.
	if (behavior.BonusLoot_2() && Globals::Chance(behavior.BonusLoot_2_Chance))
		roll(*behavior.BonusLoot_2(), behavior.BonusLoot_2_CountRange);
	// The list involves no luck: entries with counts 2 and 1 give three things in every case.
	if (behavior.BonusLootList)
		for (const ItemAmountPair &item : behavior.BonusLootList->Items)
			for (int left = item.Count; left > 0; left--)
				give(item.ItemID);
}

// Objects with infinite taps stay silent here, since a tap costs them nothing.
void TellOfFullLand(Ref<DrawnObject> tapped) {
	if (tapped->Definition->InfiniteTaps)
		return;
	FloatingText::CreateInfoText(ScriptLocalization::Script::Info_NotEnoughSpace(), InfoTextColorID::Red, tapped);
	TomeTip::ShowGameTip(GameTipTypeID::Tip_LandFull);
}

} // namespace

// ---- Into orbs ----

void Component_OnTapBehavior::DropIntoLootOrbs() {
	// The size of the bundle replaces the number that Tap rolled.
	if (m_owner->HasCustomLoot())
		m_owner->m_lootLeftToDrop = m_owner->CustomLootBundle()->Count();
	Ref<DrawnObject> orb;
	while (m_owner->m_lootLeftToDrop > 0) {
		// The last orb takes just what remains. With 7 owed and rolls of 5 and 4, the orbs hold 5
		// and 2.
		int count = std::min(m_lootOrbCapacity.Random(), m_owner->m_lootLeftToDrop);
		if (m_owner->HasCustomLoot()) {
			// Taking everything at once ends the loop after this pass, so a bundle is never split.
			count = m_owner->m_lootLeftToDrop;
			orb = LootOrb::Create(*m_owner->CustomLootBundle());
		} else {
			orb = LootOrb::Create(*m_behavior->CreateOnTap(), count);
		}
		// This counts down even if no orb was made, so the loop can't get stuck on a failure.
		m_owner->m_lootLeftToDrop -= count;
		SendOffOrb(orb);
	}
	// There is no orb when nothing was owed or the last one could not be made, and then no bonus
	// is rolled.
	if (orb)
		AddBonusesTo(orb);
	Flasher::FlashWhite(m_owner);
}

void Component_OnTapBehavior::SendOffOrb(Ref<DrawnObject> orb) {
	if (!orb)
		return;
	orb->SetRootPosition(m_owner->X(), m_owner->Y(), m_owner->Z());
	Globals::SwoopDropToFreeMetaCell(orb);
}

void Component_OnTapBehavior::AddBonusesTo(Ref<DrawnObject> orb) {
	// Bonuses are added to the orb's own bundle instead of landing on the board, so the orb must
	// have one. The lack of it is reported only if there was a bonus to give.
	if (orb->HasCustomLoot())
		RollBonuses(*m_behavior, [&](const std::string &kind) { orb->Get<LootOrb>()->AddTreasure(kind); });
	else if (m_behavior->BonusLoot() || m_behavior->BonusLoot_2() || m_behavior->BonusLootList)
		Globals::ReportError("Expected loot orb to have custom loot bundle, but it didn't.");
}

// ---- Into free cells ----

void Component_OnTapBehavior::DropIntoFreeCells() {
	if (m_owner->HasCustomLoot())
		m_owner->m_lootLeftToDrop = m_owner->CustomLootBundle()->Count();
	std::vector<std::string> kinds;
	// The count drops only after a thing has landed. If 5 are owed and the third finds no room, 3
	// stay owed, and the next Tap goes on with them because RefundTap has cleared
	// m_tapBehaviorSuccess.
	for (; m_owner->m_lootLeftToDrop > 0; m_owner->m_lootLeftToDrop--) {
		Ref<DrawnObject> item = m_owner->HasCustomLoot() ? m_owner->CustomLootBundle()->TryDrop_CheckFreeCells()
														 : m_behavior->CreateOnTap()->TryDrop_CheckFreeCells(m_owner);
		if (!item) {
			m_owner->Deselect();
			RefundTap();
			TellOfFullLand(m_owner);
			break;
		}
		AddDropParticles(item);
		Flasher::FlashWhite(m_owner);
		SwoopOut(item);
		kinds.push_back(item->Definition->PrefabName);
	}
	// An orb that stays sells only for what is left in it.
	if (Ref<LootOrb> orb = Get<LootOrb>())
		orb->RefreshDynamicSellValue();
	// Bonuses wait for the tap that pays out the last of the loot, or each cut-short tap would
	// give them again. A bonus that can't be created is skipped without a refund.
	if (m_tapBehaviorSuccess)
		RollBonuses(*m_behavior, [&](const std::string &kind) {
			if (Ref<DrawnObject> item = DrawnObject::CreateAtPointAndSwoopToFreeCell(kind, m_owner->Position2D())) {
				AddDropParticles(item);
				kinds.push_back(kind);
			}
		});
	// A tap that was cut short reports only what it dropped, and nothing is sent if nothing came
	// out.
	if (m_owner->m_customLootBundle && m_owner->m_customLootBundle->IsLevelReward && !kinds.empty())
		HwAnalyticsHelper::SendRewardClaimEvent(engine::Join(kinds, ","), "claimed");
}

// Empties the bundle onto the board as far as there is room, puts the rest into an orb and removes
// the object.
void Component_OnTapBehavior::Drop_Loot_CustomLootOnly() {
	LootBundle &loot = *m_owner->CustomLootBundle();
	for (size_t next = 0; next < loot.PrefabLoot.size();) {
		engine::Def<MatchObjectDefinition> kind = MatchObjectDefinition::TryGetDef(loot.PrefabLoot[next]);
		Ref<DrawnObject> item =
			kind && !Board::Instance()->BoardTooFullFor(kind) ? DrawnObject::Create(kind->PrefabName) : nullptr;
		if (!item) {
			// Unknown kinds and those without room stay in the bundle, and the search moves past
			// them. After a drop the index stands still, because erasing shifts the next entry
			// into its place.
			next++;
			continue;
		}
		loot.PrefabLoot.erase(loot.PrefabLoot.begin() + ptrdiff_t(next));
		Flasher::FlashWhite(m_owner);
		SwoopOut(item);
	}
	// Saved objects and what found no room must outlive the object. Their orb may take its square.
	m_owner->VacateMetaCell();
	// The orb is made before the object goes, since loot refers to the object's own bundle.
	if (loot.HasLoot())
		SendOffOrb(LootOrb::Create(loot));
	m_owner->DestroyDrawnObject();
}

void Component_OnTapBehavior::AddDropParticles(Ref<DrawnObject> item) {
	bool isTreasure = m_owner->HasCategory(CategoryID::TreasureChests) || m_owner->HasCategory(CategoryID::LootOrbs);
	bool isPrecious = item->HasCategory(CategoryID::Eggs) || item->HasCategory(CategoryID::Nests) ||
					  item->HasCategory(CategoryID::Dragons);
	// Both sides must match: an egg from a chest gets the particles, an egg from any other object
	// does not.
	if (isTreasure && isPrecious)
		item->AttachParticles(PrefabDB::GetPrefab(PrefabDB::kPrefabName_Particles_ShopBuyImpact), 1.5f);
}

void Component_OnTapBehavior::SwoopOut(Ref<DrawnObject> item) {
	// Only the starting point depends on the kind. The depth is the owner's in both cases.
	engine::Vec2 start =
		item->Definition->SpawnAtSpawnersRoot ? m_owner->Position2D() : m_owner->DrawnObjectPosition2D();
	item->SetRootPosition(start.x, start.y, m_owner->Z());
	Globals::SwoopDropToFreeMetaCell(item);
}

void Component_OnTapBehavior::RefundTap() {
	// The flag is cleared for infinite taps too, because it also keeps Tap from reporting the tap
	// and from rolling new loot next time.
	m_tapBehaviorSuccess = false;
	if (m_owner->Definition->InfiniteTaps)
		return;
	// Tap never lowers m_tapsLeft itself, so this relies on the tap having been taken off before.
	// With the count back up, Tap finds taps available and neither kills the object nor removes
	// this component.
	m_owner->m_tapsLeft++;
	if (m_owner->m_tapVisualizer)
		m_owner->m_tapVisualizer->TapAmountChanged();
	m_owner->RefreshShrinkScaleFromTapOrHarvest();
}
