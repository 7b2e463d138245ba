#pragma once

#include "foundation/NotBuilt.h"
#include "foundation/Singleton.h"

#include <vector>

class HwEventDefinition;
struct HwEventProgress;
struct HwEventRewardTier;

// The points of a live event, with its prizes. Event points fly to it.
class Component_Lumo_EventBar : public Singleton<Component_Lumo_EventBar> {
public:
	void SetEventCurrencyIcon(const HwEventDefinition &definition) { NotBuilt("live event"); }
	void SetReward(const std::string &prefabName) { NotBuilt("live event"); }
	void SetOverallRewardProgress(int level) { NotBuilt("live event"); }
	void SetCurrentRewardProgress(int value, int outOf) { NotBuilt("live event"); }
	void AnimateIncrease(const HwEventProgress &oldProgress, const HwEventProgress &newProgress,
						 const std::vector<HwEventRewardTier> &rewardTiers) {
		NotBuilt("live event");
	}

	static void Describe(engine::Description<Component_Lumo_EventBar> &d) { NotBuilt("live event"); }
};
