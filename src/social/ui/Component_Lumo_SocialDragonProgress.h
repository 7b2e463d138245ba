#pragma once

#include "engine/core/Component.h"

class Component_Lumo_DrawnObjectIcon;
namespace engine {
class Label;
class UISprite;
} // namespace engine

// The hub's panel about the dragon that four invitations earn. It shows how far the player has come, and claims the
// dragon as soon as it is due.
class Component_Lumo_SocialDragonProgress : public engine::Component {
public:
	static constexpr const char *REWARD = "Dragon_Friend_0";
	// No player gets more dragons than this.
	static constexpr int SocialDragonClaimLimit = 9;

	// Does nothing while the player has no model.
	void UpdateUI();
	void OnSocialDragonClicked();

	static void Describe(engine::Description<Component_Lumo_SocialDragonProgress> &d);

private:
	void Awake() override;
	void OnEnable() override;
	void OnDisable() override { StopAllRoutines(); }

	static int socialDragonClaimed();
	engine::Routine KeepLabel();
	void TryClaimDragon();
	static void AwardDragon();

	engine::Ref<Component_Lumo_DrawnObjectIcon> RewardIcon;
	engine::Ref<engine::Label> ProgressLabel;
	engine::Ref<engine::UISprite> ProgressFill;
	engine::Ref<engine::Label> DragonsLeft;
	// A refresh that comes while a claim is under way would be refused, and show an error beside the dragon.
	bool m_isClaiming = false;
};
