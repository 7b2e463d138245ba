/*
 * Polls the friend service for the number of requests while the badge is enabled, and shows or
 * hides the badge accordingly.
 */
#include "social/ui/Component_Lumo_FriendRequestCountPip.h"

#include "engine/core/Description.h"
#include "engine/widgets/Label.h"
#include "social/ISocialModuleFriendService.h"
#include "social/ui/FriendScreens.h"
#include "ui/hud/HudParts.h"

using Pip = Component_Lumo_FriendRequestCountPip;

void Pip::OnEnable() {
	StartRoutine(KeepCount());
}

// Updates before the first wait, so the badge is right as soon as it is enabled. The loop ends
// only when OnDisable stops it.
engine::Routine Pip::KeepCount() {
	constexpr float REFRESH_SECONDS = 5;
	for (;;) {
		UpdateUI();
		co_await engine::Seconds{REFRESH_SECONDS};
	}
}

void Pip::UpdateUI() {
	// Without a service the count is zero, which hides the badge.
	int count = FriendScreens::Service() ? FriendScreens::Service()->GetRequestCount() : 0;
	SetShown(FriendMessagePipContainer, count > 0);
	if (FriendMessagePipValueLabel)
		FriendMessagePipValueLabel->SetText(engine::ToText(count));
}

void Pip::Describe(engine::Description<Pip> &d) {
	d.Field("FriendMessagePipContainer", &Pip::FriendMessagePipContainer);
	d.Field("FriendMessagePipValueLabel", &Pip::FriendMessagePipValueLabel);
}
REGISTER_COMPONENT(Component_Lumo_FriendRequestCountPip)
