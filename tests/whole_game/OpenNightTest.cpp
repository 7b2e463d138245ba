// What never runs out must come to rest in a camp that is left open, or nothing is free there in the morning.

#include "board/kinds/KindsAtOnce.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/MatchRecipe.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "board/kinds/SpawnBehaviorDefinition.h"
#include "engine/resources/Resources.h"
#include "foundation/text/LanguageManager.h"
#include "support/Built.h"

#include <gmock/gmock.h>

#include <algorithm>

using engine::Def;

namespace {

using Kind = Def<MatchObjectDefinition>;

bool GoesByItself(Kind kind) {
	Def<OnTapBehaviorDefinition> tap = kind->TapBehavior;
	return kind->DiesAfterTimeout() || (tap && tap->Has_AutoTap && tap->DieOnTap && !kind->InfiniteTaps);
}

std::vector<Kind> KindsIn(Def<LootTable> loot) {
	std::vector<std::string> names;
	loot->AddPossibleKinds(names);
	std::vector<Kind> kinds;
	for (const std::string &name : names)
		kinds.push_back(MatchObjectDefinition::Definitions[name]);
	return kinds;
}

// Dragons harvest it unasked, for ever. It may need sleeping land: then the orbs that they bring must wake that land,
// for nobody taps them.
bool FillsByHarvest(Kind kind) {
	return kind->HarvestLoot() && !kind->HarvestIsExhaustible() && !kind->PreventHomeAutonomyHarvest &&
		   !(kind->HarvestRequiresDeadLand && std::ranges::any_of(KindsIn(kind->HarvestLoot()), GoesByItself));
}

// The squares right around it are soon full, but what flies needs none.
bool FillsBySpawning(Kind kind) {
	return kind->SpawnDefinition && kind->SpawnDefinition->HasInfiniteSpawns() &&
		   (kind->SpawnDefinition->SpawnRadius > 1 ||
			std::ranges::any_of(KindsIn(kind->SpawnDefinition->SpawnNearby_LootTable()),
								[](Kind made) { return !made->RequiresCellPlacement && !GoesByItself(made); }));
}

// It rests once it has dropped its fruit faster than that grows.
bool FillsByTaps(Kind kind) {
	Def<OnTapBehaviorDefinition> tap = kind->TapBehavior;
	return tap && tap->Has_AutoTap && tap->CreateOnTap() &&
		   (kind->InfiniteTaps || (tap->RechargesTaps && tap->RechargeTapEveryNSeconds <= tap->AutoTap_Seconds));
}

} // namespace

TEST(OpenNight, LeavesRoomInTheCamp) {
	engine::Resources::Open(BuiltData());
	LanguageManager::Initialize();
	LoadKindsAtOnce();
	std::vector<std::string> filling;
	for (const auto &[name, kind] : MatchObjectDefinition::Definitions)
		// Reeds grow only on the island of an event, where there is always something to harvest.
		if (!name.starts_with("Event_Reeds") && (FillsByHarvest(kind) || FillsBySpawning(kind) || FillsByTaps(kind)))
			filling.push_back(name);
	EXPECT_THAT(filling, testing::IsEmpty())
		<< "These go on until no square is free. \"Stop Home Harvest?\" lets dragons wait to be asked.";
}

// The other way round: merges must leave some of what everything else in the camp begins with.
TEST(OpenNight, UsesNoSourceUp) {
	engine::Resources::Open(BuiltData());
	LanguageManager::Initialize();
	LoadKindsAtOnce();
	for (const char *chain : {"Puffball_", "Plum_Hedge_"})
		EXPECT_THAT(MatchRecipe::MatchRecipes[std::string(chain) + "3"]->GetPrefabsOfOutputs(),
					testing::Contains(testing::StartsWith(chain)));
}
