#include "board/behaviours/CustomCalls.h"

#include <string>
#include <unordered_map>

namespace CustomCalls {

// Each comes to life with the part of the game that it belongs to.
void NeighborHealerActivate_Tapped(engine::Ref<DrawnObject> obj) {}
void NeighborHealerActivate(engine::Ref<DrawnObject> obj) {}
void Created_CurrencyStorage(engine::Ref<DrawnObject> obj) {}
void Created_EnemyNexus_Grubbet1(engine::Ref<DrawnObject> obj) {}
void Created_EnemyNexus_Grubbet2(engine::Ref<DrawnObject> obj) {}
void Created_EnemyNexus_Grubbet3(engine::Ref<DrawnObject> obj) {}
void Created_EnemyNexus_Grubbet4(engine::Ref<DrawnObject> obj) {}
void Created_DragonPortal_Random(engine::Ref<DrawnObject> obj) {}
void Created_DragonPortal_Harvester(engine::Ref<DrawnObject> obj) {}
void Created_DragonPortal_Trophy(engine::Ref<DrawnObject> obj) {}
void Created_DragonPortal_Defender(engine::Ref<DrawnObject> obj) {}
void Created_DragonPortal_Zoomer(engine::Ref<DrawnObject> obj) {}
void Created_PlayFireworks_1(engine::Ref<DrawnObject> obj) {}
void Created_GoldChest_SetCustomLootContents(engine::Ref<DrawnObject> obj) {}
void Created_TimeBundleChest(engine::Ref<DrawnObject> obj) {}
void Created_GoldVault_SetCustomLootContents(engine::Ref<DrawnObject> obj) {}
void Created_DragonGrass_1_Root(engine::Ref<DrawnObject> obj) {}
void Created_ProgressionDupe_Case(engine::Ref<DrawnObject> obj) {}
void Created_ProgressionDupe_Case_Purchased(engine::Ref<DrawnObject> obj) {}
void Created_Home(engine::Ref<DrawnObject> obj) {}
void Destroyed_CurrencyStorage(engine::Ref<DrawnObject> obj, DeathReasonID reason) {}
void Destroyed_MonsterHome(engine::Ref<DrawnObject> obj, DeathReasonID reason) {}

namespace {

#define HOOK(name) {#name, &name}

const std::unordered_map<std::string_view, CreatedHook> CREATED = {
	HOOK(NeighborHealerActivate_Tapped),
	HOOK(NeighborHealerActivate),
	HOOK(Created_CurrencyStorage),
	HOOK(Created_EnemyNexus_Grubbet1),
	HOOK(Created_EnemyNexus_Grubbet2),
	HOOK(Created_EnemyNexus_Grubbet3),
	HOOK(Created_EnemyNexus_Grubbet4),
	HOOK(Created_DragonPortal_Random),
	HOOK(Created_DragonPortal_Harvester),
	HOOK(Created_DragonPortal_Trophy),
	HOOK(Created_DragonPortal_Defender),
	HOOK(Created_DragonPortal_Zoomer),
	HOOK(Created_PlayFireworks_1),
	HOOK(Created_GoldChest_SetCustomLootContents),
	HOOK(Created_TimeBundleChest),
	HOOK(Created_GoldVault_SetCustomLootContents),
	HOOK(Created_DragonGrass_1_Root),
	HOOK(Created_ProgressionDupe_Case),
	HOOK(Created_ProgressionDupe_Case_Purchased),
	HOOK(Created_Home),
};

const std::unordered_map<std::string_view, DestroyedHook> DESTROYED = {
	HOOK(Destroyed_CurrencyStorage),
	HOOK(Destroyed_MonsterHome),
};

#undef HOOK

} // namespace

CreatedHook FindCreated(std::string_view name) {
	auto hook = CREATED.find(name);
	return hook == CREATED.end() ? CreatedHook() : hook->second;
}

DestroyedHook FindDestroyed(std::string_view name) {
	auto hook = DESTROYED.find(name);
	return hook == DESTROYED.end() ? DestroyedHook() : hook->second;
}

std::vector<std::string_view> CreatedNames() {
	std::vector<std::string_view> names;
	for (const auto &[name, hook] : CREATED)
		names.push_back(name);
	return names;
}

std::vector<std::string_view> DestroyedNames() {
	std::vector<std::string_view> names;
	for (const auto &[name, hook] : DESTROYED)
		names.push_back(name);
	return names;
}

} // namespace CustomCalls
