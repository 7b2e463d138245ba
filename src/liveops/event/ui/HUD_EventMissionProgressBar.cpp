/*
 * Shows, once a second, how many goals of an event level are done, and asks for the final reward
 * when none is left. Polling ends when the player isn't in an event area or the goals are
 * complete, and starts again only when the widget is next enabled.
 */
#include "liveops/event/ui/HUD_EventMissionProgressBar.h"

#include "app/Game.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/lists/Grid.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/ui/EventScreens.h"
#include "ui/dialogs/PopupManager.h"

using Bar = HUD_EventMissionProgressBar;

void Bar::OnEnable() {
	SetBarShown(false);
	EverySecond::OnEnable();
}

void Bar::SetBarShown(bool isShown) {
	// The early return keeps the row from being laid out again on each tick, when nothing has
	// changed.
	if (m_progressBar->Object()->IsActiveSelf() == isShown)
		return;
	m_progressBar->Object()->SetActive(isShown);
	if (engine::Ref<engine::Grid> row = Get<engine::Grid>())
		row->RepositionLater();
}

void Bar::Tick() {
	SetBarShown(Game::InAnEventArea());
	if (!Game::InAnEventArea()) {
		StopTicking();
		return;
	}
	const LevelData &level = *Game::Instance->CurrentLevel->Data;
	int done = level.GoalsCompleteInAllChains(), total = level.GoalChainTotalCount();
	// A level without goals gives a full bar instead of a division by zero, and counts as complete
	// below.
	m_progressBar->SetValue(total > 0 ? float(done) / float(total) : 1);
	m_label->SetText(engine::Format("{0}/{1}", done, total));
	m_completeIcon->SetActive(done == total);
	m_chestIcon->SetActive(done != total && CurrentEventHasRewards());
	if (done == total) {
		// A restored record may not know of the reward.
		HwEventManager::TryGiveEndMissionReward();
		StopTicking();
		return;
	}
	// Opens the reward dialog when progress is made between two looks, as from 2 to 3 goals. The
	// starting value of -1 keeps the first look from opening it, and a step from 0 to 1 doesn't
	// open it either.
	if (_lastProgress > 0 && _lastProgress < done && !HwEventManager::RewardPopupAutoShown())
		OnClick();
	_lastProgress = done;
}

void Bar::OnClick() {
	if (CurrentEventHasRewards())
		PopupManager::Show(EventScreens::k_finalMission, PopupAdditionMode::STACK);
}

bool Bar::CurrentEventHasRewards() {
	return HwEventManager::eventDefinition && HwEventManager::eventDefinition->HasFinalMissionRewards();
}

void Bar::Describe(engine::Description<Bar> &d) {
	d.Field("progressBar", &Bar::m_progressBar);
	d.Field("label", &Bar::m_label);
	d.Field("chestIcon", &Bar::m_chestIcon);
	d.Field("completeIcon", &Bar::m_completeIcon);
	d.Operation("OnClick", &Bar::OnClick);
}
REGISTER_COMPONENT(HUD_EventMissionProgressBar)
