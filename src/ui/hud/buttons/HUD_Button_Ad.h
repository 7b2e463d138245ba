#pragma once

#include "foundation/Singleton.h"

#include <vector>

class Component_Lumo_DrawnObjectIcon;
namespace engine {
class Template;
}

// Offers an egg for watching an advertisement, whenever the AdManager has one to show.
class HUD_Button_Ad : public Singleton<HUD_Button_Ad> {
public:
	// The button of the scene that is open. It is none in a scene without one.
	static engine::Ref<engine::SceneObject> AdButtonObj();

	bool WantsToShow() const;
	// Chooses what the button shows. The reward itself is chosen again when the advertisement is watched.
	void SetPrefabForReward();
	void RefreshButtonRewardIcon();
	void Event_Pressed();
	void Event_TriggerAd();
	// Nothing follows from a closed question.
	void Event_DialogClosed() {}

	static void Describe(engine::Description<HUD_Button_Ad> &d);

	std::vector<engine::Ref<engine::Template>> PossibleRewardPrefabs;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_drawnButtonIcon;
	engine::Ref<engine::Template> m_prefabForCurrentReward;

private:
	void Start() override { SetPrefabForReward(); }
};
