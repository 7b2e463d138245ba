/*
 * Holds hooks for board objects that are made or destroyed, and finds them by name for callers
 * that only have text. Two tables pair each hook's spelled-out name with its function, one for
 * created and one for destroyed, because the two kinds take different arguments. The tables grow
 * from the lists in HookNames.h, so a hook joins them through its list entry and needs a function
 * of the same name here.
 */
#include "board/behaviours/CustomCalls.h"

#include "board/behaviours/HookNames.h"
#include "foundation/NotBuilt.h"

#include <string>
#include <unordered_map>

namespace CustomCalls {

// Each comes to life with the part of the game that it belongs to.
void NeighborHealerActivate_Tapped(engine::Ref<DrawnObject> obj) {
	NotBuilt("board life");
}
void NeighborHealerActivate(engine::Ref<DrawnObject> obj) {
	NotBuilt("board life");
}
void Created_CurrencyStorage(engine::Ref<DrawnObject> obj) {
	NotBuilt("board life");
}
void Created_EnemyNexus_Grubbet1(engine::Ref<DrawnObject> obj) {
	NotBuilt("board life");
}
void Created_EnemyNexus_Grubbet2(engine::Ref<DrawnObject> obj) {
	NotBuilt("board life");
}
void Created_EnemyNexus_Grubbet3(engine::Ref<DrawnObject> obj) {
	NotBuilt("board life");
}
void Created_EnemyNexus_Grubbet4(engine::Ref<DrawnObject> obj) {
	NotBuilt("board life");
}
void Created_DragonPortal_Random(engine::Ref<DrawnObject> obj) {
	NotBuilt("board life");
}
void Created_DragonPortal_Harvester(engine::Ref<DrawnObject> obj) {
	NotBuilt("board life");
}
void Created_DragonPortal_Trophy(engine::Ref<DrawnObject> obj) {
	NotBuilt("board life");
}
void Created_DragonPortal_Defender(engine::Ref<DrawnObject> obj) {
	NotBuilt("board life");
}
void Created_DragonPortal_Zoomer(engine::Ref<DrawnObject> obj) {
	NotBuilt("board life");
}
void Created_PlayFireworks_1(engine::Ref<DrawnObject> obj) {
	NotBuilt("board life");
}
void Created_GoldChest_SetCustomLootContents(engine::Ref<DrawnObject> obj) {
	NotBuilt("board life");
}
void Created_TimeBundleChest(engine::Ref<DrawnObject> obj) {
	NotBuilt("board life");
}
void Created_GoldVault_SetCustomLootContents(engine::Ref<DrawnObject> obj) {
	NotBuilt("board life");
}
void Created_DragonGrass_1_Root(engine::Ref<DrawnObject> obj) {
	NotBuilt("board life");
}
void Created_ProgressionDupe_Case(engine::Ref<DrawnObject> obj) {
	NotBuilt("board life");
}
void Created_ProgressionDupe_Case_Purchased(engine::Ref<DrawnObject> obj) {
	NotBuilt("board life");
}
void Created_Home(engine::Ref<DrawnObject> obj) {
	NotBuilt("board life");
}
void Destroyed_CurrencyStorage(engine::Ref<DrawnObject> obj, DeathReasonID reason) {
	NotBuilt("board life");
}
void Destroyed_MonsterHome(engine::Ref<DrawnObject> obj, DeathReasonID reason) {
	NotBuilt("board life");
}

namespace {

// Turns one list entry into a table row and ends it with a comma, so that the rows can follow each
// other. HOOK(Created_Home) becomes {"Created_Home", &Created_Home}, and a listed name without a
// function stops the build.
#define HOOK(name) {#name, &name},

// The keys are views of string literals, which live as long as the program, so the table needs no
// copies of them. It is filled during static initialization and doesn't change afterwards.
const std::unordered_map<std::string_view, CreatedHook> CREATED = {CREATED_HOOKS(HOOK)};
const std::unordered_map<std::string_view, DestroyedHook> DESTROYED = {DESTROYED_HOOKS(HOOK)};

#undef HOOK

} // namespace

CreatedHook FindCreated(std::string_view name) {
	auto hook = CREATED.find(name);
	// The match is exact, capitals included. A miss gives an empty callback, so a caller has to
	// test for that before calling it.
	return hook == CREATED.end() ? CreatedHook() : hook->second;
}

DestroyedHook FindDestroyed(std::string_view name) {
	auto hook = DESTROYED.find(name);
	return hook == DESTROYED.end() ? DestroyedHook() : hook->second;
}

} // namespace CustomCalls
