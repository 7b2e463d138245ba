#pragma once

#include "engine/motion/Tweens.h"
#include "foundation/Singleton.h"
#include "liveops/event/HwEventDefinition.h"

#include <set>
#include <string>
#include <vector>

class Component_Lumo_DrawnObjectIcon;
namespace engine {
class Label;
class Slider;
class UISprite;
} // namespace engine

// The points of a live event, with a mark for each prize and a picture of the next one. Event points fly to it. It
// fills tier by tier, and stands still while it tells of a prize.
class Component_Lumo_EventBar : public Singleton<Component_Lumo_EventBar> {
public:
	void SetEventCurrencyIcon(const HwEventDefinition &definition);
	// An empty name hides the picture.
	void SetReward(const std::string &prefabName);
	// Fills the marks of so many tiers.
	void SetOverallRewardProgress(int level);
	void SetCurrentRewardProgress(int value, int outOf);
	void SetBarFraction(float fraction);
	// A gain that comes while another one runs joins it. Every tier that a gain crosses is announced once.
	void AnimateIncrease(const HwEventProgress &oldProgress, const HwEventProgress &newProgress,
						 const std::vector<HwEventRewardTier> &rewardTiers);
	// The bar waits until the message is closed.
	void ShowRewardReceived(const std::string &prefabName);

	// Each takes the index of a mark.
	const std::string &GetSpriteName(int index, bool isFilled) const;
	const std::string &GetFilledSprite(int index) const;
	const std::string &GetUnfilledSprite(int index) const;
	bool IsStar(int index) const { return index == int(m_indicators.size()) - 1; }

	static void Describe(engine::Description<Component_Lumo_EventBar> &d);

private:
	void Awake() override;
	void OnEnable() override;
	void OnDisable() override;
	engine::Routine WatchConnection();
	void Step(float place);
	// Shows the place that the animation has reached, or stops at the first prize before it.
	void CatchUp();
	void ShowPlace(float place);

	engine::Ref<engine::Label> m_label;
	engine::Ref<engine::Slider> m_slider;
	std::vector<engine::Ref<engine::UISprite>> m_indicators;
	engine::Ref<engine::UISprite> m_currencyIcon;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_nextReward;
	engine::Ref<engine::SceneObject> m_offlineIcon;
	std::string indicator_circle_unfilled_name;
	std::string indicator_circle_filled_name;
	std::string indicator_star_unfilled_name;
	std::string indicator_star_filled_name;

	engine::RoutineHandle m_watching;
	engine::TweenHandle m_animation;
	std::vector<HwEventRewardTier> m_tiers;
	// Places count in tiers: 2.5 is the middle of the third.
	float m_place = 0;
	float m_goal = 0;
	// The tiers that were crossed and not yet announced.
	std::set<int> m_unannounced;
	// The number of the message that shows, counted from 1; 0 while there is none.
	int m_message = 0;
	int m_messageCount = 0;
};
