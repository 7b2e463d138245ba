#pragma once

#include "engine/core/Color.h"
#include "engine/core/Component.h"

#include <string>
#include <vector>

class Component_Lumo_ChallengeUIHolder_v1;
class Component_Lumo_ChallengeUIHolder_v2;
class Component_Lumo_DrawnObjectIcon;
class Component_Lumo_UITransition;
class LevelData;
class TapDelay;
class WorldMapLocation;
namespace engine {
class Label;
class Slider;
class Widget;
} // namespace engine

// What the player sees of a level before they enter: its name, its rewards, their best, and the cost of energy.
class Component_Lumo_LevelInfoPanel : public engine::Component {
public:
	static constexpr engine::Color Color_ProgressBarLightBlue{0.714f, 0.612f, 1, 1};
	static constexpr engine::Color Color_ProgressBarDuskBlue{0.945f, 0.612f, 1, 1};

	// The panel takes no taps for half a second, for it may come by itself.
	void ShowForLevel(const std::string &levelID);
	// The player has chosen this level, and needn't wait to enter it.
	void LetPlayAtOnce();
	bool IsShowingFor(const std::string &levelID) const;
	// The level that the panel shows, or empty while it is closed.
	std::string GetCurrentLevelID() const;
	int GetCost() const;
	void UpdateLevelInfo();

	// Buttons
	void PlayLevelButtonClicked();
	void TimeDragonPowerClicked();
	void PointsClicked();
	void RewardHealProgressClicked();
	void Reward1Clicked() { ShowItemInfoForClickedRewardOrDragon(0); }
	void Reward2Clicked() { ShowItemInfoForClickedRewardOrDragon(1); }
	void Reward3Clicked() { ShowItemInfoForClickedRewardOrDragon(2); }

	static void Describe(engine::Description<Component_Lumo_LevelInfoPanel> &d);

	engine::Ref<engine::Label> Label_LevelName;
	engine::Ref<engine::Label> Label_CampName;
	std::vector<engine::Ref<engine::SceneObject>> EggIconObjects;
	std::vector<engine::Ref<Component_Lumo_DrawnObjectIcon>> EggDrawnObjectIcons;
	std::vector<engine::Ref<engine::Label>> EggRarityLabels;
	engine::Ref<engine::Label> Label_NoIndigenousEggs;
	engine::Ref<engine::Label> Label_BestTime;
	engine::Ref<engine::Label> Label_HighScore;
	engine::Ref<engine::Label> Label_ItemsCollected;
	engine::Ref<engine::Label> Label_PlayButtonText;
	engine::Ref<engine::Label> Label_PlayButtonText_NoEnergyRing;
	engine::Ref<engine::SceneObject> Obj_LabelRewards;
	engine::Ref<engine::SceneObject> Obj_LabelBestDragons;
	engine::Ref<engine::SceneObject> DragonPowerIconObj;
	engine::Ref<engine::SceneObject> ClockIconObj;
	engine::Ref<engine::SceneObject> Slot3Container;
	engine::Ref<Component_Lumo_DrawnObjectIcon> DrawnIcon3;
	engine::Ref<engine::Slider> Slot3ProgressSlider;
	engine::Ref<engine::SceneObject> EnergySpriteObj;
	engine::Ref<engine::Label> Label_EnergyCost;
	engine::Ref<Component_Lumo_UITransition> Transitioner;
	engine::Ref<TapDelay> PlayDelay;
	// The camera leaves as much room as this is wide.
	engine::Ref<engine::Widget> CameraScreenOffsetWidthMarker;
	engine::Ref<engine::SceneObject> RewardsLockIconObj;
	engine::Ref<Component_Lumo_DrawnObjectIcon> VictoryChestIcon;
	engine::Ref<engine::Label> VictoryChestDescription;
	// Says whether a slot is free for the chest.
	engine::Ref<engine::Label> Label_Guaranteed;
	// The rows that give way to the block of a challenge.
	std::vector<engine::Ref<engine::SceneObject>> StandardUI;
	engine::Ref<Component_Lumo_ChallengeUIHolder_v1> ChallengeLevelUI_v1;
	engine::Ref<Component_Lumo_ChallengeUIHolder_v2> ChallengeLevelUI_v2;
	engine::Ref<engine::SceneObject> rewardedVideoButton;

	std::string m_currentLevelID;
	engine::Ref<WorldMapLocation> m_currentLocation;
	engine::Def<LevelData> m_currentLevelData;

private:
	void Awake() override;
	void Update() override;
	void FollowLanguage();
	// Whether the player lacks energy for the level, and the videos that they may still watch would bring enough.
	bool WouldVideosPayForEntry() const;
	void SetUpForChallengeLevel(bool isChallengeLevel);
	void SetLevelName();
	void SetEggIconsOrBestDragons();
	void SetEggIcons();
	void SetBestDragons();
	void SetEggIcon(size_t slot, const std::string &kind);
	void SetTimeOrDragonPower();
	void SetLandHealedOrWinProgressToReward();
	void SetHighScore();
	void SetVictoryChests();
	void SetIconPositions(bool isUpper);
	void SetPlayButtonText();
	void SetCost(int cost);
	void ShowItemInfoForClickedRewardOrDragon(int slot);
};
