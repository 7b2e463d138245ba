/*
 * Shows or hides a group of sprites as the help desk's count of messages changes. It starts hidden
 * and listens from Start until it is destroyed. A count of 3 turns the sprites on; a count of 0
 * turns them off and destroys the component.
 */
#include "ui/hud/buttons/HUD_HelpshiftMailPip.h"

#include "ads_crm/crm/HwHelpshiftDelegate.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/UISprite.h"

void HUD_HelpshiftMailPip::Start() {
	// Must come before HideSprites: without a list, ToggleSprites destroys the component.
	renderers = Object()->GetAllBelow<engine::UISprite>();
	HideSprites();
	if (HwHelpshiftDelegate::Exists())
		HwHelpshiftDelegate::Instance()->SubscribeToNotificationCountChange(
			{this, &HUD_HelpshiftMailPip::Event_HasNumberOfMessagesChanged});
}

void HUD_HelpshiftMailPip::OnDestroy() {
	// The delegate may already be gone when the scene is torn down. The callback names the same
	// object and method as in Start.
	if (HwHelpshiftDelegate::Exists())
		HwHelpshiftDelegate::Instance()->UnsubscribeToNotificationCountChange(
			{this, &HUD_HelpshiftMailPip::Event_HasNumberOfMessagesChanged});
}

void HUD_HelpshiftMailPip::Event_HasMessagesPollCompleted(bool hasMessages) {
	ToggleSprites(hasMessages);
	// Destruction also leads to OnDestroy, which ends the subscription, so later counts are not
	// heard.
	if (!hasMessages)
		engine::Destroy(engine::Ref<Component>(this));
}

void HUD_HelpshiftMailPip::ToggleSprites(bool on) {
	// Tests whether the list was ever gathered. A gathered list without sprites passes and the
	// loop does nothing.
	if (!renderers) {
		engine::Destroy(engine::Ref<Component>(this));
		return;
	}
	for (const engine::Ref<engine::UISprite> &sprite : *renderers)
		sprite->SetEnabled(on);
}

// A template has nothing to set in it.
void HUD_HelpshiftMailPip::Describe(engine::Description<HUD_HelpshiftMailPip> &d) {}
REGISTER_COMPONENT(HUD_HelpshiftMailPip)
