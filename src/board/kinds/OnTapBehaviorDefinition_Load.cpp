// Reads what a tap does from the row of its kind.
#include "board/behaviours/Component_OnTapBehavior.h"
#include "board/kinds/LootListDefinition.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/RowReader.h"
#include "foundation/MakeDef.h"
#include "foundation/Reports.h"
#include "framework/BrightmarrowAppConfig.h"

#include <algorithm>
#include <cmath>

using engine::Def;

Def<OnTapBehaviorDefinition> OnTapBehaviorDefinition::CreateIfHasBehaviors(const ExcelRow &excelRow,
																		   Def<MatchObjectDefinition> owner) {
	static constexpr const char *BEHAVIORS[] = {"On Tap: Create", "On Tap: Die", "On Tap: Particles",
												"On Tap: Custom Script", "On Tap: Audio"};
	// Only these five columns count. A row with just a gem cost, bonus loot or an auto tap gives
	// null, and its other tap columns are never read.
	if (std::ranges::none_of(BEHAVIORS, [&](const char *column) { return excelRow[column].HasValue(); }))
		return nullptr;
	Def<OnTapBehaviorDefinition> behavior = MakeDef<OnTapBehaviorDefinition>();
	// The owner must not be null here, and its categories must be filled already, as the price
	// below depends on them.
	behavior->ReadRow(excelRow, *owner);
	return behavior;
}

void OnTapBehaviorDefinition::ReadRow(const ExcelRow &excelRow, const MatchObjectDefinition &owner) {
	RowReader row(excelRow);
	// The count and the orb mean something only with a table to create from, so they keep their
	// defaults without one.
	if (row.ReadFilled("On Tap: Create", _createOnTapRef)) {
		row.Read("On Tap: Creation Count", CreationCount_Range);
		row.Read("On Tap: Use Loot Orb", UseLootOrb);
	}
	std::string name;
	if (row.ReadFilled("OT: Bonus List", name)) {
		// The loot lists have to be loaded before the kinds. An unknown name is reported and
		// leaves the list null.
		if (Def<LootListDefinition> *list = LootListDefinition::Definitions.TryGetValue(name))
			BonusLootList = *list;
		else
			Globals::ReportError("Could not find Loot List with ID: " + name);
	}
	// A sheet may lack the bonus columns, but one that fills this cell must have the count column
	// too.
	if (row.ReadOptionalFilled("OT: Bonus Loot", _bonusLootRef))
		row.Read("OT: Bonus Loot Count", BonusLootCount_Range);
	if (row.ReadOptionalFilled("OT: BL2", _bonusLoot_2Ref)) {
		row.Read("OT: BL2 Count", BonusLoot_2_CountRange);
		row.ReadFilled("OT: BL2 Chance", BonusLoot_2_Chance);
	}
	row.Read("On Tap: Die", DieOnTap);
	if (row.ReadFilled("On Tap: Custom Script", name))
		Event_CustomTapFunction = Component_OnTapBehavior::FindHook(name);
	row.ReadOptional("On Tap: Shrink", ShrinkOnTap);
	row.ReadFilled("On Tap: Particles", _onTapParticlesRef);
	row.ReadFilled("On Tap: Audio", _audioClipRef);
	// The flag tells whether the seconds were really read.
	Has_AutoTap = row.ReadOptionalFilled("Auto Tap After Num Seconds", AutoTap_Seconds);
	if (row.ReadFilled("On Tap: Recharge Every N Seconds", RechargeTapEveryNSeconds)) {
		// A time of 0 or less is reported and leaves recharging off, but the field keeps that
		// number, so test RechargesTaps first.
		RechargesTaps = RechargeTapEveryNSeconds > 0;
		if (!RechargesTaps)
			Globals::ReportError("Found an invalid On Tap Recharge Time: " + engine::ToText(RechargeTapEveryNSeconds));
	}
	row.ReadOptional("On Tap: Gem Cost", OnTapGemCost);
	float priceMultiplier = BrightmarrowAppConfig::CHEST_PRICE_MULTIPLIER();
	// A multiplier of 0 or less leaves the price alone. The result is rounded down: 25 gems at 1.5
	// make 37.5 and so 37, and 3 gems at 0.25 make 0, which HasOnTapGemCost takes as no price.
	if (OnTapGemCost > 0 && priceMultiplier > 0 &&
		(owner.HasCategory(CategoryID::EggChests) || owner.HasCategory(CategoryID::NestVaults)))
		OnTapGemCost = int(std::floor(priceMultiplier * float(OnTapGemCost)));
}
