#pragma once

#include "board/kinds/CategoryID.h"
#include "engine/core/Ref.h"
#include "foundation/ids/FogGroupID.h"
#include "level/goals/GameActionTypeID.h"
#include "level/goals/GoalChainID.h"

#include <array>
#include <string>
#include <string_view>

class Component_FogArea;
class ExcelRow;
struct SaveData_Goal;

// One thing to achieve in a level: for a star, in one of the chains of a camp, or to open an area of fog.
class Goal {
public:
	// What replaces the level's own reward, by OverrideStarRewardIndex.
	static constexpr std::array<const char *, 6> FallenStars = {"Fallen_Star_1", "Fallen_Star_2", "Fallen_Star_3",
																"Fallen_Star_4", "Fallen_Star_5", "Fallen_Star_0"};

	Goal() = default;
	explicit Goal(const ExcelRow &row);

	bool Complete() const { return m_completed; }
	bool CanPayToSkip() const { return SkipCostGems > 0; }
	bool IsFogGoal() const { return FogGroup != FogGroupID::NONE; }
	bool HasIcon() const { return !IconPrefabName.empty(); }
	bool HasOverrideStar() const {
		return OverrideStarRewardIndex >= 0 && OverrideStarRewardIndex < int(FallenStars.size());
	}
	const std::string &CountLabelText() const { return m_countLabelText; }
	std::string Text() const;
	std::string HelpText() const;
	std::string DoSubstitutions(std::string_view text) const;
	engine::Ref<Component_FogArea> FogArea() const;
	// Which star of the HUD stands for the goal, from 0.
	int UIIndex() const;
	std::string ToString() const;

	void UpdateCountText();
	void SatisfyOnce();
	void SetSatisfactionCount(int count);
	void TryComplete();
	void ForceComplete();
	void Skip();
	void Reset();
	void CompleteGoalInUI(float delay);
	void DropReward();
	std::string GetNormalRewardPrefab() const;
	SaveData_Goal GetSaveDataObject() const;
	void InitFromSaveData(const SaveData_Goal &data);
	void Debug_ForceComplete() { m_completed = true; }
	void Debug_TryCompleteGoalInUI();

	GameActionTypeID GoalType = GameActionTypeID::None;
	GoalChainID ChainID = GoalChainID::NONE;
	int SkipCostGems = -1;
	int OverrideStarRewardIndex = -1;
	// The goal's place in its chain, from 1.
	int ChainQuestNumber = 0;
	int TimesToComplete = 1;
	int TimesDoneSoFar = 0;
	bool m_completed = false;
	bool EverViewed = false;
	std::string LevelID;
	std::string m_locKey_text;
	std::string m_locKey_helpText;
	std::string LocalID;
	FogGroupID FogGroup = FogGroupID::NONE;
	std::string m_countLabelText;
	std::string PrefabName;
	CategoryID TargetCategory = CategoryID::NONE;
	std::string IconPrefabName;

private:
	// The alarm clocks follow all stars, the statistics those of the camp.
	void TellOthersOfCompletion() const;
};
