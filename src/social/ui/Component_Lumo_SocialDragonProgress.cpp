/*
 * Shows how far the player's invitations have come towards the social dragon and claims it as soon
 * as the service allows. UpdateUI drives this: it hides the panel at the claim limit, and
 * otherwise refreshes it and tries a claim. A granted claim calls UpdateUI again, while a separate
 * routine keeps the cooldown label current.
 */
#include "social/ui/Component_Lumo_SocialDragonProgress.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "foundation/text/ScriptLocalization.h"
#include "social/HwFriendUtils.h"
#include "social/ISocialModuleFriendService.h"
#include "social/ui/FriendScreens.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/HudParts.h"
#include "ui/sound/AudioManager.h"

using FriendScreens::Service;
using Progress = Component_Lumo_SocialDragonProgress;
using namespace ScriptLocalization;

namespace {

// Each invitation sent fills a quarter of the bar, so three give 0.75.
constexpr float FILL_OF_INVITATION = 0.25f;

engine::Def<MatchObjectDefinition> Reward() {
	return MatchObjectDefinition::Definitions[Progress::REWARD];
}

void ShowReward(const std::string &body) {
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(Script::Friend_Social_Dragon_Title(), body,
																			 Script::Button_Okay(), true, Reward(),
																			 true, nullptr, nullptr),
					   PopupAdditionMode::STACK);
}

} // namespace

void Progress::Awake() {
	// Stays hidden until UpdateUI has a player model and finds the claim limit not yet reached.
	SetShown(RewardIcon, false);
}

void Progress::OnEnable() {
	StartRoutine(KeepLabel());
}

engine::Routine Progress::KeepLabel() {
	for (;;) {
		// Read anew every second, so the countdown gives way to the description by itself when the
		// cooldown ends.
		ProgressLabel->SetText(Service()->IsSocialInviteInCooldown()
								   ? Service()->GetFormattedInviteCooldown()
								   : Dialogs::Friend_Social_Dragon_Desc_Short_Daily());
		co_await engine::Seconds{1};
	}
}

int Progress::socialDragonClaimed() {
	// Needs a player model; UpdateUI tests for one before it calls this.
	return Service()->GetMyUserModel()->RewardsClaimed;
}

void Progress::UpdateUI() {
	std::shared_ptr<HwUserModel::Player> me = Service()->GetMyUserModel();
	if (!me)
		return;
	// At the limit the whole panel goes, and no claim is tried.
	if (socialDragonClaimed() >= SocialDragonClaimLimit)
		return Object()->SetActive(false);
	SetShown(RewardIcon, true);
	ShowHudIcon(RewardIcon, REWARD, false);
	ProgressFill->SetFillAmount(float(me->InvitesSent) * FILL_OF_INVITATION);
	// With a limit of 5 and 2 claimed, the label would say 3.
	DragonsLeft->SetText(
		engine::Format(Script::Smart_Timed_Shop_Quantity_Left(), SocialDragonClaimLimit - socialDragonClaimed()));
	TryClaimDragon();
}

void Progress::TryClaimDragon() {
	if (!HwFriendUtils::IsConnectionActive())
		return HwFriendUtils::ShowGenericError();
	// UpdateUI can run again while a claim is open, and the flag keeps it from sending another.
	if (m_isClaiming || !Service()->CanClaimSocialDragon())
		return;
	m_isClaiming = true;
	// The dragon is the player's also when the hub has gone with its scene.
	Service()->TryClaimSocialDragon([panel = engine::Ref(this)](bool granted) {
		// Cleared for either answer, and before UpdateUI below, whose own call to TryClaimDragon
		// would otherwise stop at the flag.
		if (panel)
			panel->m_isClaiming = false;
		if (!granted)
			return HwFriendUtils::ShowGenericError();
		// Needs no panel, so the reward is handed over even if the panel has gone.
		AwardDragon();
		if (panel)
			panel->UpdateUI();
		FriendScreens::SendEvent("get_social_dragon", nullptr);
	});
}

void Progress::AwardDragon() {
	FriendScreens::Receive({REWARD});
	ShowReward(engine::Format(Script::Friend_Social_Dragon_Obtained(), Reward()->Name()));
	AudioManager::Play(&AudioManager::SFX_Friend_SocialDragonGet);
}

void Progress::OnSocialDragonClicked() {
	AudioManager::Play(&AudioManager::SFX_Friend_SocialDragonProgress);
	// Uses the same popup as an award, but only explains the dragon and claims nothing.
	ShowReward(Dialogs::Friend_Social_Dragon_Desc());
}

void Progress::Describe(engine::Description<Progress> &d) {
	d.Field("RewardIcon", &Progress::RewardIcon);
	d.Field("ProgressLabel", &Progress::ProgressLabel);
	d.Field("ProgressFill", &Progress::ProgressFill);
	d.Field("DragonsLeft", &Progress::DragonsLeft);
	d.Operation("OnSocialDragonClicked", &Progress::OnSocialDragonClicked);
}
REGISTER_COMPONENT(Component_Lumo_SocialDragonProgress)
