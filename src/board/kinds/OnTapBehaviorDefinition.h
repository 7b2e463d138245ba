/*
 * Holds what the tap columns of a row say, and carries out a tap by them. A definition is made
 * through CreateIfHasBehaviors, which fills the fields by ReadRow; the loot tables, particles and
 * sound are kept as references and resolved through the accessors. The taps left are counted on
 * the tapped object, not here, since one definition serves a whole kind.
 */
#pragma once

#include "board/kinds/LootTableRef.h"
#include "foundation/assets/PrefabRef.h"
#include "foundation/values/Ranges.h"
#include "ui/sound/AudioClipRef.h"

#include <string>
#include <vector>

class Component_OnTapBehavior;
class DrawnObject;
class ExcelRow;
class LootListDefinition;
class MatchObjectDefinition;

// What a tap on an object of one kind does, from the tap columns of its row.
class OnTapBehaviorDefinition {
public:
	using TapHook = void (Component_OnTapBehavior::*)();

	// Reads the tap columns of a row. A row that has nothing in them gives none.
	static engine::Def<OnTapBehaviorDefinition> CreateIfHasBehaviors(const ExcelRow &row,
																	 engine::Def<MatchObjectDefinition> owner);

	// Payment is checked before the taps left, and a limited tap is counted off before the
	// component acts on it.
	void ActivateTapBehavior(engine::Ref<DrawnObject> objectTapped);
	// Only opens the question. No tap is spent here; the object's TapPaymentConfirmed is handed
	// over as the answer's callback.
	void TryCollectTapPayment(engine::Ref<DrawnObject> objectTapped);
	// The kinds that a tap can give.
	std::vector<std::string> ScrapePrefabNames() const;
	static void AddLootPrefabNameList(engine::Def<LootListDefinition> list, std::vector<std::string> &result);
	static void AddLootPrefabNameTable(engine::Def<LootTable> table, std::vector<std::string> &result,
									   float baseProbability);

	bool HasOnTapGemCost() const { return OnTapGemCost > 0; }
	engine::Def<LootTable> CreateOnTap() const { return _createOnTapRef.LootTable_(); }
	engine::Def<LootTable> BonusLoot() const { return _bonusLootRef.LootTable_(); }
	engine::Def<LootTable> BonusLoot_2() const { return _bonusLoot_2Ref.LootTable_(); }
	engine::Ref<engine::Template> OnTapParticles() const;
	engine::Ref<engine::AudioClip> AudioClip() const { return _audioClipRef.AudioClip(); }

	int OnTapGemCost = 0;
	LootTableRef _createOnTapRef;
	RangeI CreationCount_Range;
	bool ShrinkOnTap = false;
	bool DieOnTap = false;
	PrefabRef _onTapParticlesRef;
	bool UseLootOrb = false;
	AudioClipRef _audioClipRef;
	// Null unless the row names a custom script.
	TapHook Event_CustomTapFunction = nullptr;
	bool Has_AutoTap = false;
	// Stays -1 while Has_AutoTap is false.
	float AutoTap_Seconds = -1;
	bool RechargesTaps = false;
	float RechargeTapEveryNSeconds = 0;
	engine::Def<LootListDefinition> BonusLootList;
	LootTableRef _bonusLootRef;
	RangeI BonusLootCount_Range;
	LootTableRef _bonusLoot_2Ref;
	RangeI BonusLoot_2_CountRange;
	// An empty chance cell leaves this at 1.
	float BonusLoot_2_Chance = 1;

private:
	// The owner is needed for its categories, which decide whether the chest price multiplier
	// applies.
	void ReadRow(const ExcelRow &row, const MatchObjectDefinition &owner);
};
