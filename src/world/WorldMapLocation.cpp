/*
 * Runs one marker on the world map, which can stand for a regular level or for a challenge in the
 * same place. Init looks up the data of both and then sets up texts, star, trophy and icons from
 * it; other methods read that data without a check, so Init must have succeeded first.
 * ActiveLevelID and ActiveLevelData choose between the two levels. The dead look is compared with
 * the level's data at each update and rebuilt only if it changed. A tap is passed on to
 * WorldMapManager.
 */
#include "world/WorldMapLocation.h"

#include "app/ILevelDBService.h"
#include "app/foundation/SceneHelpers.h"
#include "devtools/ConsoleCommandsNew.h"
#include "devtools/DEBUG.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/HwServices.h"
#include "framework/ServiceLocator.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/land/Component_FilledWithDeath.h"
#include "save/records/SaveData_Level.h"
#include "ui/GuiManager.h"
#include "ui/hud/HudParts.h"
#include "ui/motion/Tween.h"
#include "ui/text/Localization_TextObjectToggler.h"
#include "world/Component_MapStarSet.h"
#include "world/GameObjectTouchScale.h"
#include "world/WorldMapManager.h"

#include <algorithm>

using engine::Ref;

// ---- Which level ----

bool WorldMapLocation::IsChallengeActive() const {
	// The challenge data is loaded even when challenges are switched off, so the switch has to be
	// asked as well.
	if (!BrightmarrowAppConfig::CHALLENGE_LEVELS_ENABLED() || !m_challengeLevelData)
		return false;
	// With version 2 a challenge stays active at 0, 1 and 2 wins, and at 3 the marker turns back
	// into its regular level. Otherwise a single win is enough. SetupChallengeLevel uses the same
	// limits, written as "more than 2" and "more than 0", so change both together.
	return m_challengeLevelData->TimesWon < (BrightmarrowAppConfig::CHALLENGE_LEVEL_VERSION_2_ACTIVE() ? 3 : 1);
}

// The test mode picks the challenge even after it has been won, but only on markers that have one.
std::string WorldMapLocation::ActiveLevelID() const {
	bool isTested = ConsoleCommandsNew::TEST_CHALLENGES_MODE_ENABLED && !m_challengeLevelID.empty();
	return isTested || IsChallengeActive() ? m_challengeLevelID : m_levelID;
}

engine::Def<LevelData> WorldMapLocation::ActiveLevelData() const {
	return IsChallengeActive() ? m_challengeLevelData : m_regularLevelData;
}

bool WorldMapLocation::IsSecret() const {
	return ActiveLevelData()->IsSecret;
}

bool WorldMapLocation::IsCamp() const {
	return ActiveLevelData() && ActiveLevelData()->IsAHomeArea;
}

// One reason is enough: the level is visible from the start, everything is unlocked for debugging,
// the regular level or the challenge was completed once, or any one of the parents was. A level
// without parents needs one of the other reasons.
bool WorldMapLocation::Unlocked() const {
	return m_regularLevelData->StartsVisible || DEBUG::UnlockAllLevels || m_regularLevelData->EverCompleted() ||
		   (m_challengeLevelData && m_challengeLevelData->EverCompleted()) ||
		   std::ranges::any_of(m_regularLevelData->Parents, [](auto parent) { return parent->EverCompleted(); });
}

bool WorldMapLocation::ShouldBeVisible() const {
	return Unlocked() || DEBUG::UnlockAllLevels;
}

// A completed challenge counts here only while challenges are switched on. Unlocked counts it
// either way.
bool WorldMapLocation::ShouldActivateChildrenOnMap() const {
	return m_regularLevelData->EverCompleted() || (BrightmarrowAppConfig::CHALLENGE_LEVELS_ENABLED() &&
													  m_challengeLevelData && m_challengeLevelData->EverCompleted());
}

// Asks the challenge's data even after the challenge has been won, unlike ActiveLevelData.
bool WorldMapLocation::StartsVisibleOnMap() const {
	bool isChallenge = BrightmarrowAppConfig::CHALLENGE_LEVELS_ENABLED() && m_challengeLevelData;
	return (isChallenge ? m_challengeLevelData : m_regularLevelData)->StartsVisible;
}

// ---- Set-up ----

bool WorldMapLocation::Init() {
	// Has to come first, since the steps below read the level data. False means that the marker's
	// object has been given up for destruction, so nothing more is done with it.
	if (!Init_LevelIDs())
		return false;
	// Together with the search for the star set, this must come before UpdateElementVisibility,
	// which reads ImmuneToDeath and m_starSet.
	Init_ImmuneToDeath();
	m_originalPosition = Object()->Position();
	m_starSet = Object()->GetBelow<Component_MapStarSet>();
	m_touchScaler = Object()->GetBelow<GameObjectTouchScale>();
	Init_InProgressText();
	Init_LevelName();
	UpdateBigHomeStar();
	SetupChallengeLevel();
	// Follows the regular level alone, so a marker whose challenge was won but whose regular level
	// wasn't still looks locked.
	if (!IsCamp())
		ToggleLockedState(!m_regularLevelData->EverCompleted());
	UpdateElementVisibility();
	if (ServiceLocator::Instance().HasService<ILevelDBService>())
		ServiceLocator::Instance().GetService<ILevelDBService>()->SetLevelIsOnWorldMap(m_levelID);
	// A hidden marker is set up in full and still gives true.
	if (!ShouldBeVisible())
		Object()->SetActive(false);
	return true;
}

bool WorldMapLocation::Init_LevelIDs() {
	auto fail = [this](const std::string &report) {
		GuiManager::ErrorMessage(report);
		engine::Destroy(Object());
		return false;
	};
	if (m_levelID.empty())
		return fail(HasChallengeLevel()
						? "There is a level marker that has no regular level ID set for it, but does have a Challenge Level ID "
						  "set. Currently, this is not supported. All challenges must have a regular level ID set that they "
						  "will turn into once the challenge is completed."
						: "There is a level marker that has no level ID set on it. Currently, this is not supported.");
	// Both ids are checked before either is looked up, so the data pointers are set together or
	// not at all.
	if (!LevelDataManager::LevelData.ContainsKey(m_levelID))
		return fail("Level Marker has invalid regular level ID: " + m_levelID);
	if (HasChallengeLevel() && !LevelDataManager::LevelData.ContainsKey(m_challengeLevelID))
		return fail("Level Marker has invalid challenge level ID: " + m_challengeLevelID);
	m_regularLevelData = LevelDataManager::LevelData[m_levelID];
	if (HasChallengeLevel())
		m_challengeLevelData = LevelDataManager::LevelData[m_challengeLevelID];
	return true;
}

// Without an icon there is nothing to fill. A marker with a challenge level stays immune after the
// challenge is won too, because this asks whether it has one and not whether it is active.
void WorldMapLocation::Init_ImmuneToDeath() {
	ImmuneToDeath = !MainIcon || IsCamp() || IsSecret() ||
					(BrightmarrowAppConfig::CHALLENGE_LEVELS_ENABLED() && HasChallengeLevel());
	if (MainIcon && !MainIcon->Get<engine::SpriteRenderer>()) {
		GuiManager::ErrorMessage("WorldMapLocation for level [" + ActiveLevelID() +
								 "] has a MainIcon set, but it must be wrong because it has no sprite renderer.");
		// A wrong icon is reported but doesn't stop Init; the marker just never shows the dead
		// look.
		ImmuneToDeath = true;
	}
}

void WorldMapLocation::Init_InProgressText() {
	if (IsCamp() || !TextToggler_InProgressIndicator)
		return;
	// Looks for the save of the active level, so a regular level left half played doesn't count
	// while the challenge is active.
	bool isInProgress = Level::LevelSaveFileExists(ActiveLevelID());
	TextToggler_InProgressIndicator->Object()->SetActive(isInProgress);
	if (isInProgress) {
		TextToggler_InProgressIndicator->m_pollForLanguageUpdate = true;
		TextToggler_InProgressIndicator->SetText_ByLocKey("Script/Level_InProgressLabel");
	}
}

void WorldMapLocation::HideInProgressText() {
	SetShown(TextToggler_InProgressIndicator, false);
}

void WorldMapLocation::Init_LevelName() {
	if (!TextToggler_LevelName)
		return;
	TextToggler_LevelName->m_pollForLanguageUpdate = true;
	TextToggler_LevelName->SetText_ByLocKey(
		ActiveLevelData()->M_LocKey_OnMap(), "", "", ActiveLevelData()->LevelChainNumberString());
	// The name is set all the same, but a secret level doesn't show it.
	if (IsSecret())
		TextToggler_LevelName->Object()->SetActive(false);
}

void WorldMapLocation::UpdateBigHomeStar() {
	if (!BigHomeStar)
		return;
	// A level without HomeStats counts as 0 stars, which hides the star.
	int stars = ActiveLevelData()->HomeStats ? ActiveLevelData()->HomeStats->m_starsEarned : 0;
	BigHomeStar->SetActive(stars > 0);
	if (BigHomeStar_StarCount)
		BigHomeStar_StarCount->SetText(engine::ToText(stars));
}

void WorldMapLocation::SetupChallengeLevel() {
	if (!BrightmarrowAppConfig::CHALLENGE_LEVELS_ENABLED() || !m_challengeLevelData || !m_challengeIconLocator)
		return;
	int wins = m_challengeLevelData->TimesWon;
	// A secret level shows no trophy before its first win, and its icon stays as it is.
	if (wins == 0 && IsSecret())
		return;
	// With version 2, wins of 0, 1 and 2 give ChallengeTrophy_0, ChallengeTrophy_1 and
	// ChallengeTrophy_2, and from 3 on ChallengeTrophy_Complete. Otherwise 0 gives
	// ChallengeTrophy_0 and the first win already gives ChallengeTrophy_Complete.
	bool isComplete = wins > (BrightmarrowAppConfig::CHALLENGE_LEVEL_VERSION_2_ACTIVE() ? 2 : 0);
	Ref<engine::SceneObject> trophy =
		Globals::CreateFromPrefab("ChallengeTrophy_" + (isComplete ? "Complete" : engine::ToText(wins)));
	if (trophy) {
		trophy->SetParent(m_challengeIconLocator);
		// Place and scale are relative to the locator, so they are set after the parent.
		trophy->SetLocalPosition({});
		trophy->SetLocalScale({1, 1, 1});
	}
	SetShown(MainIcon, false);
}

// ---- Looks ----

void WorldMapLocation::UpdateElementVisibility() {
	UpdateDeadState();
	if (m_starSet)
		m_starSet->UpdateVisibility();
}

// Can be called again at any time after Init, as it acts only on a change.
void WorldMapLocation::UpdateDeadState() {
	if (ImmuneToDeath)
		return;
	int deadLevel = ActiveLevelData()->GetMapLocationDeadLevel();
	// With the dead look present, only an equal level ends here; without it, any level of 0 or
	// less does. So 2 shown and 2 wanted changes nothing, 2 and 0 removes it, 2 and 3 removes and
	// rebuilds it, and none and 1 builds it.
	if (m_death ? m_death->m_startingDeadLevel == deadLevel : deadLevel <= 0)
		return;
	RemoveDeathIfPresent();
	if (deadLevel >= 1)
		TryMakeDead(deadLevel);
}

void WorldMapLocation::TryMakeDead(int deadLevel) {
	if (!MainIcon)
		return;
	m_death = MainIcon->Add<Component_FilledWithDeath>();
	m_death->InitDeadLevel(deadLevel, MainIcon, false);
	TryAddDeathParticles(deadLevel);
}

void WorldMapLocation::RemoveDeathIfPresent() {
	if (m_death)
		m_death->RemoveAllDeathComponents();
	// Must be cleared, or the next update would compare with a look that has been removed.
	m_death = nullptr;
}

void WorldMapLocation::TryAddDeathParticles(int deadLevel) {
	// Only the highest dead level gets particles: levels count from 1, so the highest equals the
	// size of the list.
	if (deadLevel != int(Component_FilledWithDeath::LowToHighDeadLevels.size()) || IsSecret())
		return;
	if (Ref<engine::SceneObject> particles = Globals::CreateFromPrefabAt("Particles_DeadLevel", Object()->Position()))
		particles->SetParent(Object());
}

void WorldMapLocation::AddNewlyCompletedParticles() {
	// One unit lower in z than the marker, so that the effect doesn't lie at the same depth as the
	// icon.
	engine::Vec3 nearer = Object()->Position() - engine::Vec3(0, 0, 1);
	if (Ref<engine::SceneObject> particles = Globals::CreateFromPrefabAt("ParticleRoot_MapLoc_Unlocked", nearer))
		particles->SetParent(Object());
}

// Sprite_NotComplete is shown exactly when the other two are not. Init skips this for camps, which
// keep their sprites as they were set.
void WorldMapLocation::ToggleLockedState(bool isLocked) {
	SetShown(Sprite_NotComplete, isLocked);
	SetShown(Sprite_Complete, !isLocked);
	SetShown(LivingIcon, !isLocked);
}

// ---- Taps ----

void WorldMapLocation::OnClick() {
	// The marker opens no level itself; what a tap leads to is up to the manager.
	WorldMapManager::Instance()->LevelClicked(this);
	Tween::PunchScale(Object(), "LevelTapped", 1.5f, 0.3f);
}

// The level data, m_starSet and m_touchScaler are not listed, because Init finds them again from
// these fields and the objects below the marker.
void WorldMapLocation::Describe(engine::Description<WorldMapLocation> &d) {
	d.Field("m_levelID", &WorldMapLocation::m_levelID);
	d.Field("m_challengeLevelID", &WorldMapLocation::m_challengeLevelID);
	d.Field("m_challengeIconLocator", &WorldMapLocation::m_challengeIconLocator);
	d.Field("MainIcon", &WorldMapLocation::MainIcon);
	d.Field("TextToggler_LevelName", &WorldMapLocation::TextToggler_LevelName);
	d.Field("TextToggler_InProgressIndicator", &WorldMapLocation::TextToggler_InProgressIndicator);
	d.Field("BigHomeStar", &WorldMapLocation::BigHomeStar);
	d.Field("BigHomeStar_StarCount", &WorldMapLocation::BigHomeStar_StarCount);
	d.Field("Sprite_NotComplete", &WorldMapLocation::Sprite_NotComplete);
	d.Field("Sprite_Complete", &WorldMapLocation::Sprite_Complete);
	d.Field("LivingIcon", &WorldMapLocation::LivingIcon);
	d.Operation("OnClick", &WorldMapLocation::OnClick);
}
REGISTER_COMPONENT(WorldMapLocation)
