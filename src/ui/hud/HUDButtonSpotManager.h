#pragma once

#include "engine/text/EnumNames.h"
#include "foundation/Singleton.h"

// A later one has the spot before an earlier one.
enum class HUDButtonSharedSpotIDs { NONE, Discovery, Ad, DailyGems };
ENUM_NAMES(HUDButtonSharedSpotIDs, NONE, Discovery, Ad, DailyGems)

// Three buttons share one place on the HUD, and this decides which of them shows. It remembers nothing: whoever changes
// what a button waits for calls UpdateButtonVisibility.
class HUDButtonSpotManager : public Singleton<HUDButtonSpotManager> {
public:
	void UpdateButtonVisibility();
	void HideAll();
	HUDButtonSharedSpotIDs GetButtonThatShouldBeShowing() const;
	bool ShouldShow(HUDButtonSharedSpotIDs buttonID) const { return buttonID == GetButtonThatShouldBeShowing(); }

	bool DailyGemsWantsToShow() const;
	bool AdButtonWantsToShow() const;
	bool DiscoveryButtonWantsToShow() const;
	// Each is none in a scene that lacks the button.
	engine::Ref<engine::SceneObject> DailyGemsButtonObj() const;
	engine::Ref<engine::SceneObject> AdButtonObj() const;
	engine::Ref<engine::SceneObject> DiscoveryButtonObj() const;

	static void Describe(engine::Description<HUDButtonSpotManager> &d);
};
