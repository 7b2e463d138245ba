// What a tap can set off besides loot. The sheet of objects names these.
#include "board/behaviours/Component_OnTapBehavior.h"

#include "board/behaviours/HookNames.h"
#include "engine/core/SceneObject.h"
#include "level/land/Component_FogArea.h"

#include <unordered_map>

void Component_OnTapBehavior::CustomCall_FogAreaTapped() {
	if (engine::Ref<Component_FogArea> area = Get<Component_FogArea>())
		area->Tapped();
}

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

#define HOOK(name) {#name, &Component_OnTapBehavior::name},

const std::unordered_map<std::string_view, OnTapBehaviorDefinition::TapHook> HOOKS = {TAP_HOOKS(HOOK)};

#undef HOOK

} // namespace

OnTapBehaviorDefinition::TapHook Component_OnTapBehavior::FindHook(std::string_view name) {
	auto hook = HOOKS.find(name);
	return hook == HOOKS.end() ? nullptr : hook->second;
}
