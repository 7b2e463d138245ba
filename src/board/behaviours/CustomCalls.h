#pragma once

#include "board/object/DeathReasonID.h"
#include "engine/core/Callback.h"

#include <string_view>

class DrawnObject;
enum class MonsterTypeID;

// What the sheet of objects can name to happen when an object is made or destroyed, or when the land beside it lives
// again. Each hook lies with its feature, in a file whose name ends in "Hooks".
namespace CustomCalls {

// Hooks for an object that was made, or that lies beside land that lives again
void NeighborHealerActivate_Tapped(engine::Ref<DrawnObject> obj);
void NeighborHealerActivate(engine::Ref<DrawnObject> obj);
void Created_CurrencyStorage(engine::Ref<DrawnObject> obj);
void Created_EnemyNexus_Grubbet1(engine::Ref<DrawnObject> obj);
void Created_EnemyNexus_Grubbet2(engine::Ref<DrawnObject> obj);
void Created_EnemyNexus_Grubbet3(engine::Ref<DrawnObject> obj);
void Created_EnemyNexus_Grubbet4(engine::Ref<DrawnObject> obj);
void Created_DragonPortal_Random(engine::Ref<DrawnObject> obj);
void Created_DragonPortal_Harvester(engine::Ref<DrawnObject> obj);
void Created_DragonPortal_Trophy(engine::Ref<DrawnObject> obj);
void Created_DragonPortal_Defender(engine::Ref<DrawnObject> obj);
void Created_DragonPortal_Zoomer(engine::Ref<DrawnObject> obj);
void Created_PlayFireworks_1(engine::Ref<DrawnObject> obj);
void Created_GoldChest_SetCustomLootContents(engine::Ref<DrawnObject> obj);
void Created_TimeBundleChest(engine::Ref<DrawnObject> obj);
void Created_GoldVault_SetCustomLootContents(engine::Ref<DrawnObject> obj);
void Created_DragonGrass_1_Root(engine::Ref<DrawnObject> obj);
void Created_ProgressionDupe_Case(engine::Ref<DrawnObject> obj);
void Created_ProgressionDupe_Case_Purchased(engine::Ref<DrawnObject> obj);
void Created_Home(engine::Ref<DrawnObject> obj);
// Hooks for an object that is destroyed
void Destroyed_CurrencyStorage(engine::Ref<DrawnObject> obj, DeathReasonID reason);
void Destroyed_MonsterHome(engine::Ref<DrawnObject> obj, DeathReasonID reason);

// Calls a dragon from the camp, if the portal came of a merge. Without one of that type, any other comes.
void SummonDragonFromPortal(engine::Ref<DrawnObject> portal, MonsterTypeID type, bool isFallback);

using CreatedHook = engine::Callback<engine::Ref<DrawnObject>>;
using DestroyedHook = engine::Callback<engine::Ref<DrawnObject>, DeathReasonID>;

// Find a hook by its exact name. An unknown name gives none.
CreatedHook FindCreated(std::string_view name);
DestroyedHook FindDestroyed(std::string_view name);

} // namespace CustomCalls
