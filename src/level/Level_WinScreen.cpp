// What the player sees of a win: the banner, the stars and the score.

#include "app/Game.h"
#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UITouch.h"
#include "engine/widgets/Widget.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabNames.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "play_events/LevelUtils.h"
#include "play_events/Track.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/hud/Component_ToWinPanel.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"

#include <algorithm>

using engine::Ref;
using engine::SceneObject;
using engine::ToText;

namespace {

using Hud = InLevel_UIEventHandler;

// These are pointers to members, not to objects, so the table can be constant and hold nothing
// from a scene. Part looks up the real object each time one is used.
struct WinStar {
	Ref<SceneObject> Hud::*empty;
	Ref<SceneObject> Hud::*full;
	AudioManager::Clip AudioManager::*sound;
};
const WinStar STARS[] = {
	{&Hud::Win_Star1_Empty, &Hud::Win_Star1_Full, &AudioManager::SFX_StarAppearsOnWinScreen_Star1},
	{&Hud::Win_Star2_Empty, &Hud::Win_Star2_Full, &AudioManager::SFX_StarAppearsOnWinScreen_Star2},
	{&Hud::Win_Star3_Empty, &Hud::Win_Star3_Full, &AudioManager::SFX_StarAppearsOnWinScreen_Star3},
};

// A part of the interface that the scene leaves out shows nothing; the win goes on.
template <class T>
Ref<T> Part(Ref<T> Hud::*part) {
	return Hud::Exists() ? (*Hud::Instance()).*part : nullptr;
}
void Show(Ref<SceneObject> Hud::*part, bool isShown = true) {
	if (Ref<SceneObject> object = Part(part))
		object->SetActive(isShown);
}
void SetText(Ref<engine::Label> Hud::*part, const std::string &text) {
	if (Ref<engine::Label> label = Part(part))
		label->SetText(text);
}
void SetAlpha(Ref<engine::Widget> Hud::*part, float alpha) {
	if (Ref<engine::Widget> widget = Part(part))
		widget->SetAlpha(alpha);
}
void Fade(Ref<engine::Widget> Hud::*part, bool isShown) {
	Ref<engine::Widget> widget = Part(part);
	// Both the widget and its transition must be there, otherwise nothing changes.
	Ref<Component_Lumo_UITransition> transition = widget ? widget->Get<Component_Lumo_UITransition>() : nullptr;
	if (!transition)
		return;
	if (isShown) {
		// The object is made active before its transition runs. Hiding is asked only of an active
		// object, so one that was never shown stays quiet.
		widget->Object()->SetActive(true);
		transition->Show();
	} else if (widget->Object()->IsActive()) {
		transition->Hide();
	}
}

// It slams in when the player has earned it.
void StarSlam(int number, const LevelData &level) {
	// The number runs from 1 to 3, the table from 0.
	const WinStar &star = STARS[number - 1];
	// Stars fill in order by how many goals are done, not by which ones. With two goals done,
	// stars 1 and 2 are full and star 3 is empty.
	if (level.GetNumStarGoalsComplete() < number) {
		Show(star.empty);
		AudioManager::Play(&AudioManager::SFX_EmptyStarAppearsOnWinScreen);
		return;
	}
	Show(star.full);
	Tween::ShakeCamera(2);
	if (Ref<SceneObject> full = Part(star.full))
		Globals::CreateUIParticles(PrefabDB::kPrefabName_Particles_UIStarSlam, full);
	AudioManager::Play(star.sound);
	AudioManager::Play(&AudioManager::SFX_StarAppearsOnWinScreen_SupplementImpact);
	// The last possible star being full means that all were won. With a maximum of 2, the sound
	// comes with star 2.
	if (number == level.MaxStars())
		AudioManager::Play(&AudioManager::SFX_GotAllStarsOnWinScreen);
}

// Any press goes on, wherever it falls, unless it begins on a button or while something lies over the score. Whoever
// closes that with it hasn't seen the score yet.
bool IsTappedToContinue() {
	if (std::ranges::count(engine::Input::Touches(), engine::TouchPhase::Began, &engine::Touch::phase) == 0 ||
		ModalDialogCounter::AreAnyPopupsShowing() || engine::UITouch::IsLate())
		return false;
	Ref<SceneObject> touched = engine::UITouch::ObjectUnderTouch();
	return !touched || !touched->Get<engine::Button>();
}

void AttachQualityStampTo(WinStampTierID tier, Ref<engine::Widget> locator) {
	static constexpr const char *STAMPS[] = {PrefabDB::kPrefabName_Win_QualityStamp_Good,
											 PrefabDB::kPrefabName_Win_QualityStamp_Great,
											 PrefabDB::kPrefabName_Win_QualityStamp_Epic};
	if (!locator)
		return;
	// The table starts at the lowest tier, whose value is 1, so the tier must not be NONE.
	// Win_TickScoreUp keeps to this by entering the stamp step only when a tier was reached.
	if (Ref<SceneObject> stamp = Globals::CreateFromPrefab(STAMPS[int(tier) - 1])) {
		// The stamp gets its parent first; the position and scale after it are then relative to
		// the locator, and it sits exactly there.
		stamp->SetParent(locator->Object());
		stamp->SetLocalPosition({});
		stamp->SetLocalScale({1, 1, 1});
	}
}

} // namespace

void Level::Win_HideOtherInterface() {
	if (Hud::Exists())
		Hud::Instance()->HideNonLevelWinUI();
	Show(&Hud::ToWinGoalStar_GlowRays);
}

void Level::Win_LevelWinBanner() {
	if (!m_stateDelay.Done())
		return;
	Show(&Hud::Headline_LevelCompleteBanner);
	Data->PlayLevelCompleteSound();
	if (Ref<SceneObject> banner = Part(&Hud::Headline_LevelCompleteBanner))
		Globals::CreateUIParticles(PrefabDB::kPrefabName_Particles_LevelCompleteHeadline, banner);
	// This win hasn't been counted yet: TimesWon goes up only in Win_ReturnToWorldMap. The check
	// therefore speaks of the time before this win.
	if (!Data->EverCompleted())
		Game::Instance->m_levelIDJustCompletedForFirstTime = ID;
	Game::Instance->m_levelJustWon = ID;
	m_stateDelay.Set(k_win_displayLevelBannerFor);
	m_completedState = LevelCompleteStateID::PauseBeforeLevelStatsScreen;
}

void Level::Win_PauseBeforeLevelStatsScreen() {
	if (!m_stateDelay.Done())
		return;
	m_starTallyState = StarTallyStateID::Star1;
	m_completedState = LevelCompleteStateID::StarTally;
	// A new timer with the pause between stars; Win_StarTally restarts it after each star.
	m_stateDelay = Timer(k_win_delayBeforeEachStar);
	for (const WinStar &star : STARS) {
		// Both pictures of each star are hidden, and StarSlam later shows one of the two.
		Show(star.empty, false);
		Show(star.full, false);
	}
	Show(&Hud::Win_Star_Container, !Data->ActiveStarGoals.empty());
	Show(&Hud::ToWinGoalStar, false);
	if (Ref<Component_ToWinPanel> panel = Part(&Hud::ToWinPanel))
		panel->Hide();
}

// Shows one star each time the delay runs out and hands over to the score after the third.
void Level::Win_StarTally() {
	if (!m_stateDelay.Done())
		return;
	int number = int(m_starTallyState);
	// Stars beyond the level's maximum aren't shown but still take their delay, so the score
	// appears after the same time in every level.
	if (Data->MaxStars() >= number)
		StarSlam(number, *Data);
	if (m_starTallyState != StarTallyStateID::Star3) {
		m_starTallyState = StarTallyStateID(number + 1);
		m_stateDelay.Reset();
		return;
	}
	m_pointsTallyState = PointsTallyStateID::PlayerScoreTickUp;
	m_completedState = LevelCompleteStateID::PointsTally;
	m_stateDelay = Timer(k_win_pointsPreSpeedBonusDelay);
	m_uiTickUpTime.Reset();
	Win_ShowScoreUIChunk();
}

void Level::Win_ShowScoreUIChunk() {
	// This is still the old record. It is raised only when the win is locked in, so the player can
	// compare the two scores.
	SetText(&Hud::Win_Label_HighScore, ToText(Data->HighScore));
	SetText(&Hud::Win_Label_SpeedBonusMultiplier, "-");
	SetText(&Hud::Win_Label_YourScore, "0");
	SetAlpha(&Hud::Win_NewHighScoreStamp, 0);
	Fade(&Hud::Win_AllScoreContainer, true);
}

// ---- The score ----

void Level::Win_PointsTally() {
	// Once the delay is over it stays over until a step sets a new one. That is why the score can
	// tick up in each frame and the tap is looked for in each frame.
	if (!m_stateDelay.Done())
		return;
	switch (m_pointsTallyState) {
	case PointsTallyStateID::NONE:
		Globals::ReportError(
			"In Level::Update_Complete_Points() when m_pointsTallyState is NONE. This should not happen.");
		return;
	case PointsTallyStateID::PlayerScoreTickUp:
		return Win_TickScoreUp();
	case PointsTallyStateID::PlayerScoreQualityStamp:
		// The stamp is attached once, as Win_CheckForHighScore always moves on to another state.
		AttachQualityStampTo(m_scoreStamp, Part(&Hud::Win_PlayerScoreQualityStampLocator));
		AudioManager::Play(&AudioManager::SFX_Bundle_WinQualityStamps, BundlePlayTypeID::Sequential);
		Track::LevelWin_Points(Data, Points);
		return Win_CheckForHighScore();
	case PointsTallyStateID::NewHighScoreRecord:
		SetAlpha(&Hud::Win_NewHighScoreStamp, 1);
		AudioManager::Play(&AudioManager::SFX_WinNewHighScore);
		m_pointsTallyState = PointsTallyStateID::WaitForContinueTap;
		return;
	case PointsTallyStateID::WaitForContinueTap:
		if (IsTappedToContinue())
			Win_Continue();
		return;
	default:
		Globals::ReportError("In Level::Update_Complete_Points() -- unhandled state: " +
							 ToText(int(m_pointsTallyState)));
	}
}

// While the timer runs, the label shows that share of the points: at a quarter of the time, 800
// points read 200. When it has run out, the tier is chosen and the level's end is reported. Both
// paths then leave this state, so that happens once.
void Level::Win_TickScoreUp() {
	if (m_uiTickUpTime.Going()) {
		m_uiTickUpTime.Update(engine::Clock::Delta(), true);
		SetText(&Hud::Win_Label_YourScore, ToText(int(m_uiTickUpTime.PercentElapsed() * float(Points))));
		// Keeps the sound from playing in every frame. If the skip count were 3, the counter would
		// go 1, 2, 3, 4, play and fall back to 1, so it sounds every third frame from then on.
		if (++soundSkipper > k_soundSkipFrameCount) {
			soundSkipper -= k_soundSkipFrameCount;
			AudioManager::Play(&AudioManager::SFX_WinScreenTickUps);
		}
		return;
	}
	// The highest target is tested first, or a great score would stop at the lowest tier. With
	// targets of 100, 200 and 300, a score of 250 is Great. Below the lowest target no stamp is
	// given.
	if (Points >= Data->ScoreTarget_Epic)
		m_scoreStamp = WinStampTierID::Epic;
	else if (Points >= Data->ScoreTarget_Great)
		m_scoreStamp = WinStampTierID::Great;
	else if (Points >= Data->ScoreTarget_Good)
		m_scoreStamp = WinStampTierID::Good;
	LevelUtils::EndLevel(this, EnumLevelEndStatus::SUCCESS);
	if (m_scoreStamp == WinStampTierID::NONE) {
		Win_CheckForHighScore();
	} else {
		m_stateDelay = Timer(k_win_qualityStampDelay);
		m_pointsTallyState = PointsTallyStateID::PlayerScoreQualityStamp;
	}
}

void Level::Win_CheckForHighScore() {
	// A score equal to the record is not a new one. The stored record isn't changed here, only the
	// stamp is prepared.
	if (Data->HighScore < Points) {
		m_stateDelay = Timer(k_win_newRecordStampDelay);
		m_pointsTallyState = PointsTallyStateID::NewHighScoreRecord;
	} else {
		m_pointsTallyState = PointsTallyStateID::WaitForContinueTap;
	}
}

void Level::Win_Continue() {
	m_pointsTallyState = PointsTallyStateID::NONE;
	Fade(&Hud::Win_AllTimeContainer, false);
	Fade(&Hud::Win_AllScoreContainer, false);
	Show(&Hud::Win_Star_Container, false);
	// This must come before the lines below, because BringHomeMenuDone moves the state on to
	// ReturnToWorldMap and would otherwise be overwritten.
	m_completedState = LevelCompleteStateID::BringHomeMenu;
	// Without the HUD there is no menu whose closing could end the wait, so the win goes on
	// directly.
	if (Hud::Exists())
		Hud::SetUpBringHomeMenuState();
	else
		BringHomeMenuDone();
}
