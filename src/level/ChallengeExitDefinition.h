#pragma once

#include "ui/dialogs/ModalDialogDefinition.h"

// Asks a player who wants to leave a challenge whether the shop or more time would help.
class ChallengeExitDefinition : public ModalDialogDefinition {
public:
	ChallengeExitDefinition(engine::Callback<> onShopClicked, engine::Callback<> onTimeClicked,
							engine::Callback<> onExitClicked)
		: ModalDialogDefinition("ModalChallengeExit"), OnShopClicked(std::move(onShopClicked)),
		  OnTimeClicked(std::move(onTimeClicked)), OnExitClicked(std::move(onExitClicked)) {
		CloseWithExternalTap = false;
	}

	engine::Callback<> OnShopClicked;
	engine::Callback<> OnTimeClicked;
	engine::Callback<> OnExitClicked;
};
