#pragma once

#include "engine/core/Color.h"
#include "engine/core/Component.h"
#include "ui/dialogs/ModalDialogDefinition.h"

#include <string>
#include <vector>

class Component_Lumo_DrawnObjectIcon;
class Component_Lumo_LiveEvent_RewardDisc;
class Component_Lumo_LiveEvent_RewardDisc_Slot;
class HwEventDefinition;
namespace engine {
class Label;
class Template;
class UISprite;
class Widget;
} // namespace engine

// The dialog of the live event: how points are earned, the track of its prizes, the time left, and the way in. The two
// popups after an event's end build on its track. A part that their templates lack shows nothing.
class Component_Lumo_ModalLiveEvent : public engine::Component, public IModalDialog {
public:
	using Disc = Component_Lumo_LiveEvent_RewardDisc;
	// The colour of a prize's description when that names no rarity.
	static constexpr engine::Color Color_Default{0.121f, 0.215f, 0.457f, 1};

	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void Init(const HwEventDefinition &event);
	void Show();
	void Hide();
	void OnAffirmativeButtonClick();
	void OnCancelButtonClick();

	// Cuts the track into equal segments, one for each tier. It comes before the discs.
	void InitProgressDividers(const std::vector<int> &tierSegments, bool showDividers);
	// Stands a disc at the end of each segment.
	void InitRewards(const std::vector<std::string> &rewardIds, bool addCallbacks, bool setSlotDiscs);
	void SetProgress(int tierIndex, int current, int target);
	// Ticks the tiers that are won, and shows the prize of this one.
	void SetActiveReward(int tier, bool isCompleted);
	void OnClickReward(engine::Ref<Disc> disc);
	void SetSelectedRewardText(const MatchObjectDefinition &prize);

	void Update() override;

	static void Describe(engine::Description<Component_Lumo_ModalLiveEvent> &d);

protected:
	// Whether the player's taps still count: a dialog that fades takes none.
	bool IsShowing() const;
	// Lets a sprite cover the track from its left end, for so many tiers and a share of the next.
	void Fill(engine::Ref<engine::UISprite> fill, int tiers, int share, int shareOutOf);

	engine::Ref<engine::Label> m_title;
	engine::Ref<engine::UISprite> m_currencyIcon;
	engine::Ref<engine::SceneObject> m_rewardsContainer;
	std::vector<engine::Ref<Disc>> m_discs;
	std::vector<engine::Ref<Component_Lumo_LiveEvent_RewardDisc_Slot>> m_slots;

private:
	bool CanEnter() const;
	// The right end of a tier's segment, as the progress container sees it.
	float EndOfSegment(int tier) const;
	void ShowPrize(int tier, bool punch);

	engine::Ref<engine::Label> m_howToPlay;
	engine::Ref<engine::Label> m_buttonLabel;
	engine::Ref<engine::Label> m_timeLeft;
	engine::Ref<engine::Label> m_progressLabel;
	engine::Ref<engine::Label> m_rewardName;
	engine::Ref<engine::Label> m_rewardDescription;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_rewardImage;
	engine::Ref<engine::Widget> m_progressContainer;
	engine::Ref<engine::UISprite> m_progressFill;
	engine::Ref<engine::Template> m_discTemplate;
	engine::Ref<engine::Template> m_dividerTemplate;
	engine::Ref<engine::SceneObject> m_arrow;
	engine::Ref<engine::SceneObject> m_requirement;
	engine::Ref<engine::Label> m_requirementLabel;
	engine::Ref<engine::SceneObject> m_rewardsCollected;

	std::shared_ptr<HwEventDefinition> m_event;
	bool m_isOver = false;
	std::vector<engine::Ref<engine::SceneObject>> m_dividers;
	std::vector<std::string> _rewardIds;
	std::vector<int> _tierSegments;
	int m_trackWidth = 0;
	int m_currentTier = 0;
	bool m_isTierCompleted = false;
	// The tier whose prize is described. The picture of another one comes too late.
	int m_selectedTier = -1;
};
