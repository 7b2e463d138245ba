#pragma once

#include "engine/core/Component.h"

#include <vector>

class Component_Lumo_DrawnObjectIcon;
class LevelData;
class MatchObjectDefinition;
namespace engine {
class Label;
} // namespace engine

// One stage of a challenge in the map's panel: its reward until it is won, and then its trophy.
class Component_Lumo_ChallengeReward : public engine::Component {
public:
	void Init(engine::Def<MatchObjectDefinition> reward, bool isComplete, int timeTaken);

	static void Describe(engine::Description<Component_Lumo_ChallengeReward> &d);

private:
	engine::Ref<engine::SceneObject> PrizeContainer;
	engine::Ref<engine::SceneObject> TrophyContainer;
	engine::Ref<engine::Label> RewardHeader;
	engine::Ref<engine::Label> RewardDescription;
	engine::Ref<Component_Lumo_DrawnObjectIcon> RewardIcon;
	engine::Ref<engine::Label> TimeTakenLabel;
};

// What the map's panel shows of a challenge: its three stages, and the time for the next one.
class Component_Lumo_ChallengeUIHolder_v2 : public engine::Component {
public:
	void Init(const LevelData &levelData);

	static void Describe(engine::Description<Component_Lumo_ChallengeUIHolder_v2> &d);

private:
	engine::Ref<engine::Label> ChallengeTimeLimit;
	std::vector<engine::Ref<Component_Lumo_ChallengeReward>> Rewards;
};

// What the panel shows while challenges have only one stage: its reward and its time.
class Component_Lumo_ChallengeUIHolder_v1 : public engine::Component {
public:
	void Init(const LevelData &levelData);

	static void Describe(engine::Description<Component_Lumo_ChallengeUIHolder_v1> &d);

private:
	engine::Ref<engine::Label> RewardHeader;
	engine::Ref<engine::Label> ChallengeTimeLimit;
	engine::Ref<engine::Label> RewardDescription;
	engine::Ref<Component_Lumo_DrawnObjectIcon> RewardIcon;
};
