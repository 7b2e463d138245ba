// What a tap can set off besides loot. The sheet of objects names these.
#include "board/behaviours/Component_OnTapBehavior.h"

#include <unordered_map>

// Each comes to life with the part of the game that it belongs to.
void Component_OnTapBehavior::CustomCall_NeighborHealerActivate() {}
void Component_OnTapBehavior::CustomCall_MonsterHomeTapped() {}
void Component_OnTapBehavior::CustomCall_OnTapMirtShip() {}
void Component_OnTapBehavior::CustomCall_EmblemTapped() {}
void Component_OnTapBehavior::CustomCall_StoneTapped() {}
void Component_OnTapBehavior::CustomCall_PremiumTapped() {}
void Component_OnTapBehavior::CustomCall_EnergyTapped() {}
void Component_OnTapBehavior::CustomCall_PointsTapped() {}
void Component_OnTapBehavior::CustomCall_EventCurrencyTapped() {}
void Component_OnTapBehavior::CustomCall_OnDailyChestPlinthTapped() {}
void Component_OnTapBehavior::CustomCall_TomeTipTapped() {}
void Component_OnTapBehavior::CustomCall_FogAreaTapped() {}
void Component_OnTapBehavior::CustomCall_FogAreaTapped_CloudDungeon() {}
void Component_OnTapBehavior::CustomCall_KeyTapped_CloudDungeon() {}
void Component_OnTapBehavior::CustomCall_EggNestTapped() {}
void Component_OnTapBehavior::CustomCall_StarterPackGoldChestOpen() {}
void Component_OnTapBehavior::CustomCall_StarterPackDialogOpen() {}
void Component_OnTapBehavior::CustomCall_TimedBundleDialogOpen() {}
void Component_OnTapBehavior::CustomCall_OnTapAlarmBonus() {}
void Component_OnTapBehavior::CustomCall_ProgressionDupeDialogOpen() {}
void Component_OnTapBehavior::CustomCall_ProgressionDupePurchasedTap() {}
void Component_OnTapBehavior::CustomCall_ScorePuzzle_Generator() {}
void Component_OnTapBehavior::CustomCall_TapMonument() {}
void Component_OnTapBehavior::CustomCall_TapTemporaryObject() {}
void Component_OnTapBehavior::CustomCall_DirectUpgrade() {}
void Component_OnTapBehavior::CustomCall_JeweledEggTapped() {}
void Component_OnTapBehavior::CustomCall_MysteryEggTapped() {}
void Component_OnTapBehavior::CustomCall_ShakeCamera() {}
void Component_OnTapBehavior::Drop_Loot_CustomLootOnly() {}

namespace {

#define HOOK(name) {#name, &Component_OnTapBehavior::name}

const std::unordered_map<std::string_view, OnTapBehaviorDefinition::TapHook> HOOKS = {
	HOOK(CustomCall_NeighborHealerActivate),
	HOOK(CustomCall_MonsterHomeTapped),
	HOOK(CustomCall_OnTapMirtShip),
	HOOK(CustomCall_EmblemTapped),
	HOOK(CustomCall_StoneTapped),
	HOOK(CustomCall_PremiumTapped),
	HOOK(CustomCall_EnergyTapped),
	HOOK(CustomCall_PointsTapped),
	HOOK(CustomCall_EventCurrencyTapped),
	HOOK(CustomCall_OnDailyChestPlinthTapped),
	HOOK(CustomCall_TomeTipTapped),
	HOOK(CustomCall_FogAreaTapped),
	HOOK(CustomCall_FogAreaTapped_CloudDungeon),
	HOOK(CustomCall_KeyTapped_CloudDungeon),
	HOOK(CustomCall_EggNestTapped),
	HOOK(CustomCall_StarterPackGoldChestOpen),
	HOOK(CustomCall_StarterPackDialogOpen),
	HOOK(CustomCall_TimedBundleDialogOpen),
	HOOK(CustomCall_OnTapAlarmBonus),
	HOOK(CustomCall_ProgressionDupeDialogOpen),
	HOOK(CustomCall_ProgressionDupePurchasedTap),
	HOOK(CustomCall_ScorePuzzle_Generator),
	HOOK(CustomCall_TapMonument),
	HOOK(CustomCall_TapTemporaryObject),
	HOOK(CustomCall_DirectUpgrade),
	HOOK(CustomCall_JeweledEggTapped),
	HOOK(CustomCall_MysteryEggTapped),
	HOOK(CustomCall_ShakeCamera),
	HOOK(Drop_Loot_CustomLootOnly),
};

#undef HOOK

} // namespace

OnTapBehaviorDefinition::TapHook Component_OnTapBehavior::FindHook(std::string_view name) {
	auto hook = HOOKS.find(name);
	return hook == HOOKS.end() ? nullptr : hook->second;
}

std::vector<std::string_view> Component_OnTapBehavior::HookNames() {
	std::vector<std::string_view> names;
	for (const auto &[name, hook] : HOOKS)
		names.push_back(name);
	return names;
}
