// A tip is shown, read page by page, and followed by what comes after it.
#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/log/Log.h"
#include "foundation/DEBUG.h"
#include "level/Level.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/sound/AudioManager.h"
#include "ui/tips/Component_TomeTipObj.h"
#include "ui/tips/Lumo_TomeTipDialog.h"
#include "ui/tips/TomeTip.h"
#include "world/cinematics/CinematicsData.h"
#include "world/cinematics/HwCinematicController.h"
#include "world/map/WorldMapManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

#include <algorithm>

using engine::Def;
using engine::Ref;

namespace {

Ref<Level> CurrentLevel() {
	return Game::Instance ? Game::Instance->CurrentLevel : nullptr;
}

// That of the place where the player is.
Ref<Lumo_TomeTipDialog> CurrentDialog() {
	if (Game::InLevelOrHome())
		return InLevel_UIEventHandler::Exists() ? InLevel_UIEventHandler::Instance()->TomeTipWindowComponent : nullptr;
	if (Game::InWorld() && WorldMap_UIEventHandler::Exists())
		return WorldMap_UIEventHandler::Instance()->TomeTipWindowComponent;
	return nullptr;
}

// Anywhere but in a level or at home this takes the map's controller if there is one, without
// asking InWorld as CurrentDialog does.
Ref<HwCinematicController> CurrentCinematics() {
	if (Game::InLevelOrHome())
		return InLevel_UIEventHandler::Exists() ? InLevel_UIEventHandler::Instance()->HwCinematicController_ : nullptr;
	return WorldMap_UIEventHandler::Exists() ? WorldMap_UIEventHandler::Instance()->HwCinematicController_ : nullptr;
}

} // namespace

// An unknown id gives false without a report. ShowGameTip goes through GetTip first, which does
// report it.
bool TomeTip::ShowDialog(std::string_view id) {
	Def<TomeTip> *tip = tipsRegular.TryGetValue(std::string(id));
	return tip && (Game::TutorialOn || (*tip)->ForceEvenIfTutorialIsOff) && (*tip)->Show();
}

bool TomeTip::ShowGameTip(GameTipTypeID tipID) {
	return GetTip(tipID) && ShowDialog(engine::EnumName(tipID));
}

// Goes by which handler exists, the level's first, and not by where the player is, as
// CurrentDialog does.
bool TomeTip::AnyTutorialShowing() {
	Ref<Lumo_TomeTipDialog> dialog;
	if (InLevel_UIEventHandler::Exists())
		dialog = InLevel_UIEventHandler::Instance()->TomeTipWindowComponent;
	else if (WorldMap_UIEventHandler::Exists())
		dialog = WorldMap_UIEventHandler::Instance()->TomeTipWindowComponent;
	return dialog && dialog->IsShowing();
}

bool TomeTip::LeadOn() {
	Ref<Lumo_TomeTipDialog> dialog = CurrentDialog();
	if (!dialog || !dialog->IsShowing())
		return false;
	dialog->Tapped();
	return true;
}

// Refuses first if tutorials are off, if a once-only tip was already read, or if another tip is
// open. A cinematic that starts makes this return true before any page is set; the pages then wait
// for the callback, which calls Show again.
bool TomeTip::Show(Ref<Component_TomeTipObj> tomeTipObjectComponent, bool tipRequestedManuallyByPlayer,
				   bool showCinematic) {
	// A request by the player or a forced tip gets past the switch for tutorials, but not past the
	// two checks below.
	if (!Game::TutorialOn && !tipRequestedManuallyByPlayer && !ForceEvenIfTutorialIsOff)
		return false;
	if (OnlyOnce && !DEBUG::Tips_AllowRepeats && std::ranges::find(TipsShownBefore, ID) != TipsShownBefore.end())
		return false;
	Ref<Lumo_TomeTipDialog> dialog = CurrentDialog();
	if (dialog && dialog->IsShowing())
		return false;

	if (showCinematic && !m_cinematicsID.empty()) {
		bool isOnlyCinematic = CurrentStep->m_locKey_header.empty();
		auto showTip = [this, tomeTipObjectComponent, tipRequestedManuallyByPlayer, isOnlyCinematic] {
			// The last argument is false so that the second pass goes on to the pages instead of
			// starting the cinematic again. The checks at the top are made anew.
			if (!isOnlyCinematic)
				Show(tomeTipObjectComponent, tipRequestedManuallyByPlayer, false);
		};
		// One that can't play doesn't keep its tip from the player.
		if (StartCinematic(CinematicTimingID::Before, showTip))
			return true;
		// Without a header the page can still have a body, which is then shown. With neither there
		// is nothing to open.
		if (isOnlyCinematic && CurrentStep->m_locKey_body.empty())
			return false;
	}

	// Stored even when null: Advance tells this object that its tip is complete, and a tip opened
	// without an object must not complete the one before it.
	s_mostRecentTomeTipObjectComponent = tomeTipObjectComponent;
	DialogComplete = false;
	// An earlier reading leaves CurrentStep on the page where it ended, so a tip of several pages
	// is put back to its first. The page event below reads CurrentStep too.
	if (HasMultiplePages())
		CurrentStep = Steps.front();
	if (dialog) {
		dialog->SetData(this);
		dialog->m_transitioner->Show(false);
	}
	AudioManager::Play(&AudioManager::SFX_OpenTomeTip);
	SendPageEvent();
	return true;
}

// "World Map" takes the place of a level ID whenever there is no current level or the player is
// outside levels and home.
void TomeTip::SendPageEvent() const {
	Ref<Level> level = Game::InLevelOrHome() ? CurrentLevel() : nullptr;
	HwAnalyticsHelper::SendTutorialEvent(level ? level->ID : "World Map", ID, CurrentStep->PageNumber);
}

// Page numbers start at 1, indexes at 0. A tip of one page has empty Steps, where at() would
// throw, so the callers check the ends first: Advance with OnLastPage, GoBackOnePage with page 1.
void TomeTip::GoToPage(int pageNumber) {
	CurrentStep = Steps.at(size_t(pageNumber - 1));
	// A page without a header keeps the one that was shown last.
	if (!CurrentStep->m_locKey_header.empty())
		m_locKey_header = CurrentStep->m_locKey_header;
}

// On the last page CurrentStep stays where it is, so the event at the end repeats that page's
// number. A tip of two pages read straight through sends 1 from Show, then 2 for the turn and 2
// again for the end.
void TomeTip::Advance() {
	if (OnLastPage()) {
		EverViewed = DialogComplete = true;
		if (Ref<Level> level = CurrentLevel())
			level->TomeTipFinishedShowing();
		SaveCompletedState();
		// By now the tip is marked and listed as read, so code of the object that asks EverViewed
		// or EverShown gets the new answer.
		if (Ref<Component_TomeTipObj> object = s_mostRecentTomeTipObjectComponent) {
			object->UpdateQuestionMarkAndEffectsState();
			object->CompletedTheTip();
		}
		// Comes after SaveCompletedState, so the tip is already listed as read when the level is
		// won through it.
		if (Ref<Level> level = CurrentLevel(); level && AutoWin)
			level->SetState(LevelStateID::Complete);
	} else {
		GoToPage(CurrentStep->PageNumber + 1);
	}
	SendPageEvent();
	AudioManager::Play(&AudioManager::SFX_Bundle_PageFlipSound);
}

void TomeTip::GoBackOnePage() {
	if (CurrentStep->PageNumber == 1)
		return;
	GoToPage(CurrentStep->PageNumber - 1);
	AudioManager::Play(&AudioManager::SFX_Bundle_PageFlipSound);
	SendPageEvent();
}

void TomeTip::TomeTipFinishedShowing() {
	if (Ref<Level> level = CurrentLevel();
		level && Game::InAwayLevel() && level->ID == "Level_Grasslands_1" && ID == "Tip_DoubleTap")
		ShowDoubleTapArrowOnFlower();
	// A cinematic timed for before the tip does nothing here, because StartCinematic compares the
	// timing.
	if (!m_cinematicsID.empty())
		TryToShowCinematics(CinematicTimingID::After, [] {
			// Tested when the callback runs and not when it is handed over, as the player may be
			// somewhere else by then.
			if (Game::InWorld() && WorldMapManager::Exists())
				WorldMapManager::Instance()->ShowIvroQuestBubble();
		});
}

void TomeTip::TryToShowCinematics(CinematicTimingID timing, engine::Callback<> onCinematicComplete) {
	StartCinematic(timing, std::move(onCinematicComplete));
}

// True only if the id is known, the timing matches, there is a controller and it accepts. The
// order of the tests matters: the data is checked before it is read, and the controller is asked
// last, so that a cinematic of another timing is never started.
bool TomeTip::StartCinematic(CinematicTimingID timing, engine::Callback<> onCinematicComplete) {
	Def<CinematicsData> *data = CinematicsData::CinematicsDefinitions.TryGetValue(m_cinematicsID);
	if (!data)
		engine::Log::Error("The tip " + ID + " names the unknown cinematic " + m_cinematicsID);
	Ref<HwCinematicController> cinematics = CurrentCinematics();
	return data && (*data)->CinematicsTiming == timing && cinematics &&
		   cinematics->TryStartCinematic(*data, std::move(onCinematicComplete));
}

// The search stops at the first object that takes the arrow, so one call gives out one arrow at
// most. Dreamflower_3 is tried only if no Dreamflower_2 took it.
void TomeTip::ShowDoubleTapArrowOnFlower() {
	for (const char *flower : {"Dreamflower_2", "Dreamflower_3"}) {
		const Def<MatchObjectDefinition> *kind = MatchObjectDefinition::Definitions.TryGetValue(flower);
		const DrawnObject::DrawnObjects *objects = kind ? DrawnObject::DrawnObjectLists.TryGetValue(*kind) : nullptr;
		if (objects &&
			std::ranges::any_of(*objects, [](const auto &object) { return object && object->TryAddDoubleTapArrow(); }))
			return;
	}
}
