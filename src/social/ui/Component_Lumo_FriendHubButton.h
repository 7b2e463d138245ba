#pragma once

#include "engine/core/Component.h"

// The camp's button that opens the friend hub, with a sign for a banned player and one for a player who has no gifts
// left. It hides itself when it is made, and only a HUD whose friends are at the game backend shows it again.
class Component_Lumo_FriendHubButton : public engine::Component {
public:
	static constexpr const char *FriendTipShownKey = "FRIEND_TIP_SHOWN_KEY";
	static constexpr float UpdateInterval = 1;

	void OnLevelReady();
	void OnFriendButtonClicked();
	void OnBanIconClicked();

	static void Describe(engine::Description<Component_Lumo_FriendHubButton> &d);

private:
	void Awake() override;
	void Update() override;
	// False when the button has no place in this level.
	bool DecideVisibility();

	engine::Ref<engine::SceneObject> FriendsHubBannedIcon;
	engine::Ref<engine::SceneObject> FriendHubButton;
	engine::Ref<engine::SceneObject> FriendNoGiftCooldownPipContainer;
	// Whether the button was ever pressed.
	bool _tipShown = false;
	// In scaled seconds.
	double _nextUpdateTime = 0;
	bool _didLoadLevel = false;
};
