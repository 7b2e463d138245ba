#pragma once

#include "foundation/Singleton.h"

// The buttons that share one place on the HUD. A later one goes before an earlier one.
enum class HUDButtonSharedSpotIDs { NONE, Discovery, Ad, DailyGems };

// Three buttons share one place on the HUD, and this decides which of them shows. It remembers nothing: whoever changes
// what a button waits for calls UpdateButtonVisibility. Only the daily gems, which come with a new date, show by
// themselves.
class HUDButtonSpotManager : public Singleton<HUDButtonSpotManager> {
public:
	void UpdateButtonVisibility();
	void HideAll();
	HUDButtonSharedSpotIDs GetButtonThatShouldBeShowing() const;
	bool ShouldShow(HUDButtonSharedSpotIDs buttonID) const { return buttonID == GetButtonThatShouldBeShowing(); }

	bool DailyGemsWantsToShow() const;
	bool AdButtonWantsToShow() const;
	bool DiscoveryButtonWantsToShow() const;
	// The three buttons. In a scene that lacks one, it is none.
	engine::Ref<engine::SceneObject> DailyGemsButtonObj() const;
	engine::Ref<engine::SceneObject> AdButtonObj() const;
	engine::Ref<engine::SceneObject> DiscoveryButtonObj() const;

	static void Describe(engine::Description<HUDButtonSpotManager> &d);

private:
	void Update() override;
};
