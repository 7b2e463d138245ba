/*
 * Decides whether a purple star may fall: places and players that are ruled out get none, and for
 * the rest a chance is picked by test group and by the level's energy cost, then rolled once per
 * call.
 */
#include "level/goals/PurpleStarManager.h"

#include "app/Game.h"
#include "foundation/values/Chance.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/Level.h"
#include "level/LevelData.h"

#include <algorithm>

float PurpleStarManager::GetChance(int experiment, int energyCost) {
	// Costs of 1 to 7 become indices 0 to 6. A cost of 0 also gives 0, and one of 9 gives 6, so
	// the tables are never read out of bounds.
	int cost = std::clamp(energyCost - 1, 0, 6);
	switch (experiment) {
	case 1:
		return K_FLAT_CHANCE_LOW;
	case 2:
		return K_FLAT_CHANCE_MID;
	case 3:
		return K_FLAT_CHANCE_HIGH;
	case 4:
		return K_CHALICE_BASED_LOW[cost];
	case 5:
		return K_CHALICE_BASED_MID[cost];
	case 6:
		return K_CHALICE_BASED_HIGH[cost];
	// Groups outside 1 to 6 get the ordinary chance.
	default:
		return K_CHANCE_OF_DRAGON_STAR;
	}
}

bool PurpleStarManager::CanCreatePurpleStar() {
	if (!Game::CanMakePurchase() || Game::InAnEventArea() || Game::InAChallengeArea())
		return false;
	return Globals::Chance(
		GetChance(BrightmarrowAppConfig::PURPLE_STARS_AB_TEST(), Game::Instance->CurrentLevel->Data->EnergyCost));
}
