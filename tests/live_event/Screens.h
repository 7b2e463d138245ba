#pragma once

// What the tests of the live event's screens share.

#include "EventRules.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "liveops/event/HwEventDefinition.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/PopupManager.h"

inline constexpr const char *LIVE_EVENT = "ModalDialog_LiveEvent", *TEASER = "ModalEventEntry",
							*OFFER = "ModalTimedOffer", *GACHA = "ModalGachaShop",
							*MISSION = "ModalFinalEventMissionReward", *MESSAGE = "ModalDialogGeneric1Button",
							*PRIZE = "ModalDialogGeneric1ButtonFocalObj";

// The template of the dialog that shows or is about to; empty without one.
inline std::string OpenDialog() {
	return PopupManager::ModalDialogs.empty() ? "" : PopupManager::ModalDialogs.front()->PrefabName;
}

// The same for one that comes within that time, once it stands still.
inline std::string NextDialog(float seconds = 2.5f) {
	if (Journey::Wait([] { return !OpenDialog().empty(); }, seconds))
		Journey::Run(0.4f);
	return OpenDialog();
}

// Taps a button of the dialog, and gives the next one the time to come.
inline void Answer(const std::string &button) {
	Tap("Modals/" + button);
	Journey::Run(0.4f);
}

// Closes every announcement that comes within that time of the last, and gives the kinds that they showed.
inline Texts AnnouncedPrizes(float seconds = 1.5f) {
	Texts prizes;
	while (NextDialog(seconds) == PRIZE) {
		prizes.push_back(Shown("Modals/Object")->Get<Component_Lumo_DrawnObjectIcon>()->PrefabNameOfDrawnObject());
		Answer("Confirm");
	}
	return prizes;
}

inline std::string NameOf(const std::string &kind) {
	return MatchObjectDefinition::Definitions[kind]->Name();
}
