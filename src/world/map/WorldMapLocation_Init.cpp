// A place is set up when the map opens.
#include "engine/core/SceneObject.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/ServiceLocator.h"
#include "level/ILevelDBService.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "save/records/SaveData_Level.h"
#include "ui/hud/HudParts.h"
#include "ui/text/Localization_TextObjectToggler.h"
#include "world/input/GameObjectTouchScale.h"
#include "world/map/Component_MapStarSet.h"
#include "world/map/WorldMapLocation.h"

using engine::Ref;

// The IDs come first, for the later steps read the level data they lead to. Immunity and the star
// set must be known before UpdateElementVisibility, which uses both. After false the object has
// already been given up to be destroyed, so the caller must not keep the place.
bool WorldMapLocation::Init() {
	if (!Init_LevelIDs())
		return false;
	Init_ImmuneToDeath();
	m_originalPosition = Object()->Position();
	m_starSet = Object()->GetBelow<Component_MapStarSet>();
	m_touchScalers = Object()->GetAllBelow<GameObjectTouchScale>();
	Init_InProgressText();
	Init_LevelName();
	UpdateBigHomeStar();
	SetupChallengeLevel();
	// Locked means here that the ordinary level hasn't been won yet, not that the place is closed
	// to the player.
	if (!IsCamp())
		ToggleLockedState(!m_regularLevelData->EverCompleted());
	UpdateElementVisibility();
	if (ServiceLocator::Instance().HasService<ILevelDBService>())
		ServiceLocator::Instance().GetService<ILevelDBService>()->SetLevelIsOnWorldMap(m_levelID);
	// A hidden place has been set up in full by now, so activating its object is enough to show it
	// later, as DEBUG_SHOW_ALL_LOCATIONS does.
	if (!ShouldBeVisible())
		Object()->SetActive(false);
	return true;
}

bool WorldMapLocation::Init_LevelIDs() {
	// Takes away the whole object, not just this component, and returns false so that each check
	// below can end with it.
	auto fail = [this](const std::string &report) {
		Globals::ReportError(report);
		engine::Destroy(Object());
		return false;
	};
	if (m_levelID.empty())
		return fail(
			HasChallengeLevel()
				? "There is a level marker that has no regular level ID set for it, but does have a Challenge Level ID "
				  "set. Currently, this is not supported. All challenges must have a regular level ID set that they "
				  "will turn into once the challenge is completed."
				: "There is a level marker that has no level ID set on it. Currently, this is not supported.");
	if (!LevelDataManager::LevelData.ContainsKey(m_levelID))
		return fail("Level Marker has invalid regular level ID: " + m_levelID);
	if (HasChallengeLevel() && !LevelDataManager::LevelData.ContainsKey(m_challengeLevelID))
		return fail("Level Marker has invalid challenge level ID: " + m_challengeLevelID);
	m_regularLevelData = LevelDataManager::LevelData[m_levelID];
	// Without a challenge the pointer stays null, and that is what IsChallengeActive and others
	// test for.
	if (HasChallengeLevel())
		m_challengeLevelData = LevelDataManager::LevelData[m_challengeLevelID];
	return true;
}

void WorldMapLocation::Init_ImmuneToDeath() {
	// This goes by the challenge's ID and not by its wins, so such a place stays immune after the
	// challenge has been won, as long as challenges are switched on.
	ImmuneToDeath = !MainIcon || IsCamp() || IsSecret() ||
					(BrightmarrowAppConfig::CHALLENGE_LEVELS_ENABLED() && HasChallengeLevel());
	if (MainIcon && !MainIcon->Get<engine::SpriteRenderer>()) {
		Globals::ReportError("WorldMapLocation for level [" + ActiveLevelID() +
							 "] has a MainIcon set, but it must be wrong because it has no sprite renderer.");
		// UpdateDeadState then turns back at once, and no death is ever put on this icon.
		ImmuneToDeath = true;
	}
}

void WorldMapLocation::Init_InProgressText() {
	if (IsCamp() || !TextToggler_InProgressIndicator)
		return;
	// Only the level in force is looked up. A saved game of the ordinary level isn't announced
	// while the challenge comes first.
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
	TextToggler_LevelName->SetText_ByLocKey(ActiveLevelData()->M_LocKey_OnMap(), "", "",
											ActiveLevelData()->LevelChainNumberString());
	if (IsSecret())
		TextToggler_LevelName->Object()->SetActive(false);
}

void WorldMapLocation::UpdateBigHomeStar() {
	if (!BigHomeStar)
		return;
	// A level without home stats counts as having no stars, which hides the big star.
	int stars = ActiveLevelData()->HomeStats ? ActiveLevelData()->HomeStats->m_starsEarned : 0;
	BigHomeStar->SetActive(stars > 0);
	if (BigHomeStar_StarCount)
		BigHomeStar_StarCount->SetText(engine::ToText(stars));
}

void WorldMapLocation::SetupChallengeLevel() {
	if (!BrightmarrowAppConfig::CHALLENGE_LEVELS_ENABLED() || !m_challengeLevelData || !m_challengeIconLocator)
		return;
	int wins = m_challengeLevelData->TimesWon;
	// A secret place whose challenge hasn't been won yet gets no trophy and keeps its landmark.
	if (wins == 0 && IsSecret())
		return;
	// In version 2, wins of 0, 1 and 2 ask for ChallengeTrophy_0, _1 and _2, and from 3 on for
	// ChallengeTrophy_Complete. Otherwise 0 asks for ChallengeTrophy_0 and any win for the
	// complete one.
	bool isComplete = wins > (BrightmarrowAppConfig::CHALLENGE_LEVEL_VERSION_2_ACTIVE() ? 2 : 0);
	Ref<engine::SceneObject> trophy =
		Globals::CreateFromPrefab("ChallengeTrophy_" + (isComplete ? "Complete" : engine::ToText(wins)));
	if (trophy) {
		// The parent has to be set first, so that the zero position and the scale of 1 are
		// measured from the locator.
		trophy->SetParent(m_challengeIconLocator);
		trophy->SetLocalPosition({});
		trophy->SetLocalScale({1, 1, 1});
	}
	// The landmark stays hidden after the challenge is won as well, for the complete trophy then
	// stands in its place.
	SetShown(MainIcon, false);
}
