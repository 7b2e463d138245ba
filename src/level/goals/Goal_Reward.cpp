// What falls onto the board for a goal.

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "foundation/assets/PrefabDB.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/goals/Goal.h"
#include "level/goals/PurpleStarManager.h"
#include "ui/GuiManager.h"
#include "ui/sound/AudioManager.h"

using engine::Ref;

namespace {

// A name without a definition, such as an empty one, counts as no normal star.
bool IsNormalFallenStar(const std::string &prefabName) {
	auto *kind = MatchObjectDefinition::Definitions.TryGetValue(prefabName);
	return kind && (*kind)->HasCategory(CategoryID::NormalFallenStars);
}

// The answer is whether something fell.
bool Drop(const std::string &prefabName) {
	Ref<DrawnObject> star = DrawnObject::CreateInFreeCell(prefabName, PrefabDB::GetPrefab("ParticleRoot_EarthImpact"),
														  true, true, true, GuiManager::GetScreenCenterInWorldSpace());
	// The sound plays at the new object, so it is left out when nothing could be placed.
	if (star)
		AudioManager::PlayAt(&AudioManager::SFX_StarImpact, star->Object());
	return bool(star);
}

} // namespace

// The goal's own star goes before the level's reward. An index outside FallenStars makes at()
// throw.
std::string Goal::GetNormalRewardPrefab() const {
	if (HasOverrideStar())
		return FallenStars.at(size_t(OverrideStarRewardIndex));
	return Game::Instance->CurrentLevel->Data->GoalRewardPrefab();
}

void Goal::DropReward() {
	// The order matters: the chance is rolled only where the level's reward is a normal star, and
	// the drop comes last, so madePurpleStar is true only if the star really fell. The level's
	// reward is tested here, not the goal's override: an override that isn't a normal star falls
	// in addition to the purple one.
	bool madePurpleStar = IsNormalFallenStar(Game::Instance->CurrentLevel->Data->GoalRewardPrefab()) &&
						  PurpleStarManager::CanCreatePurpleStar() && Drop(PrefabDB::kPrefabName_PurpleStar);
	std::string reward = GetNormalRewardPrefab();
	// The purple star takes the place of a plain one.
	if (!reward.empty() && !(madePurpleStar && IsNormalFallenStar(reward)))
		Drop(reward);
}
