#pragma once

#include "engine/core/Component.h"

namespace engine {
class Label;
class UISprite;
} // namespace engine

class Component_Lumo_DrawnObjectIcon;
class Component_Lumo_UITransition;
class DailyQuestManager;

// The merchant's dialog: what he asks for, what he pays, and how long he waits. It is filled when it opens, and stays
// as it is while it is open.
class Modal_DailyQuest : public engine::Component {
public:
	// It stays shut when the quest names a kind that the game no longer has.
	void Show();
	void Hide();
	bool IsShowing() const;
	void SetProgressLabel();
	void OnGiveNow();
	void OnCollectReward();

	// Fills a bar and its label. The ship's widget has the same.
	static void ShowOnBar(engine::Label &label, engine::UISprite &fill, int fullWidth, int current, int requested);

	static void Describe(engine::Description<Modal_DailyQuest> &d);

private:
	static DailyQuestManager &questManager();

	engine::Ref<engine::Label> questTextLabel;
	engine::Ref<engine::Label> requestedItemNameLabel;
	engine::Ref<engine::Label> requestedItemLevelLabel;
	engine::Ref<engine::Label> requestedItemCountLabel;
	engine::Ref<engine::Label> requestedItemProgressLabel;
	engine::Ref<engine::Label> rewardItemNameLabel;
	engine::Ref<engine::Label> rewardItemLevelLabel;
	engine::Ref<engine::Label> rewardItemCountLabel;
	engine::Ref<engine::Label> bonusChanceLabel;
	engine::Ref<engine::Label> mirtHelpCountLabel;
	engine::Ref<engine::Label> timeRemainingLabel;
	engine::Ref<Component_Lumo_DrawnObjectIcon> requestedItemIcon;
	engine::Ref<Component_Lumo_DrawnObjectIcon> rewardItemIcon;
	engine::Ref<engine::UISprite> requestedItemProgressBarImage;
	int initialProgressBarSize = 0;
	engine::Ref<engine::SceneObject> giveNowButton;
	engine::Ref<engine::SceneObject> collectRewardButton;
	engine::Ref<engine::SceneObject> timeRemainingContainer;
	engine::Ref<engine::SceneObject> unfinishedNotice;
	engine::Ref<Component_Lumo_UITransition> transition;
};
