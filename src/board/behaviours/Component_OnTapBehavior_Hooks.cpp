// What a tap can set off besides loot. The sheet of objects names these.
#include "board/behaviours/Component_OnTapBehavior.h"

#include "board/behaviours/HookNames.h"
#include "engine/core/SceneObject.h"
#include "foundation/NotBuilt.h"
#include "level/land/Component_FogArea.h"

#include <unordered_map>

// Hands the tap on to the fog area that sits on the same object, which decides what happens next.
void Component_OnTapBehavior::CustomCall_FogAreaTapped() {
	if (engine::Ref<Component_FogArea> area = Get<Component_FogArea>())
		area->Tapped();
}

// Each comes to life with the part of the game that it belongs to.
void Component_OnTapBehavior::CustomCall_NeighborHealerActivate() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_MonsterHomeTapped() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_OnTapMirtShip() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_EmblemTapped() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_StoneTapped() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_PremiumTapped() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_EnergyTapped() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_PointsTapped() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_EventCurrencyTapped() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_OnDailyChestPlinthTapped() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_TomeTipTapped() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_FogAreaTapped_CloudDungeon() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_KeyTapped_CloudDungeon() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_EggNestTapped() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_StarterPackGoldChestOpen() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_StarterPackDialogOpen() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_TimedBundleDialogOpen() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_OnTapAlarmBonus() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_ProgressionDupeDialogOpen() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_ProgressionDupePurchasedTap() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_ScorePuzzle_Generator() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_TapMonument() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_TapTemporaryObject() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_DirectUpgrade() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_JeweledEggTapped() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_MysteryEggTapped() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::CustomCall_ShakeCamera() {
	NotBuilt("board life");
}
void Component_OnTapBehavior::Drop_Loot_CustomLootOnly() {
	NotBuilt("board life");
}

namespace {

// Turns one name into a table entry: its spelling as the key and the method as the value. The two
// can't drift apart, and a listed name without a method of this class does not compile. The key is
// a string literal, which lives as long as the program, so a string_view to it stays valid.
#define HOOK(name) {#name, &Component_OnTapBehavior::name},

// TAP_HOOKS applies the macro to its names, so a new hook has to be listed there as well as
// declared in the class before the sheet can use it. The table is filled while the program's
// globals are set up, so FindHook must not be called from the setup of a global in another source
// file.
const std::unordered_map<std::string_view, OnTapBehaviorDefinition::TapHook> HOOKS = {TAP_HOOKS(HOOK)};

#undef HOOK

} // namespace

// The spelling must match exactly, including upper and lower case.
OnTapBehaviorDefinition::TapHook Component_OnTapBehavior::FindHook(std::string_view name) {
	auto hook = HOOKS.find(name);
	// Tap checks for null before it calls the hook, so a name that isn't found leaves the tap with
	// its loot, sound and particles only.
	return hook == HOOKS.end() ? nullptr : hook->second;
}
