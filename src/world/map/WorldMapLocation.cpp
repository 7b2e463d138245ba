/*
 * Answers what the rest of the map asks about a place: which of its two levels is in force,
 * whether it is open and whether it shows. The answers are worked out anew on each call from the
 * level data and the configuration, so a win counts at once. Init_LevelIDs must have found the
 * level data first, since most of the methods here read it untested.
 */
#include "world/map/WorldMapLocation.h"

#include "engine/core/Description.h"
#include "engine/widgets/Label.h"
#include "foundation/ConsoleCommandsNew.h"
#include "foundation/DEBUG.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/LevelData.h"
#include "ui/text/Localization_TextObjectToggler.h"

#include <algorithm>

using engine::Ref;

bool WorldMapLocation::IsChallengeActive() const {
	if (!BrightmarrowAppConfig::CHALLENGE_LEVELS_ENABLED() || !m_challengeLevelData)
		return false;
	// In version 2 a challenge with two wins is still in force, and the third hands the place to
	// the ordinary level. Otherwise the first win does.
	return m_challengeLevelData->TimesWon < (BrightmarrowAppConfig::CHALLENGE_LEVEL_VERSION_2_ACTIVE() ? 3 : 1);
}

std::string WorldMapLocation::ActiveLevelID() const {
	// The test mode changes the ID alone. ActiveLevelData goes on following the wins.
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

// One completed parent is enough. A win of either level here also keeps the place open, and the
// challenge's win counts even while challenges are switched off.
bool WorldMapLocation::Unlocked() const {
	return m_regularLevelData->StartsVisible || DEBUG::UnlockAllLevels || m_regularLevelData->EverCompleted() ||
		   (m_challengeLevelData && m_challengeLevelData->EverCompleted()) ||
		   std::ranges::any_of(m_regularLevelData->Parents, [](auto parent) { return parent->EverCompleted(); });
}

bool WorldMapLocation::ShouldBeVisible() const {
	return Unlocked() || DEBUG::UnlockAllLevels;
}

// Unlike in Unlocked, a challenge's win counts here only while challenges are switched on.
bool WorldMapLocation::ShouldActivateChildrenOnMap() const {
	return m_regularLevelData->EverCompleted() || (BrightmarrowAppConfig::CHALLENGE_LEVELS_ENABLED() &&
												   m_challengeLevelData && m_challengeLevelData->EverCompleted());
}

bool WorldMapLocation::StartsVisibleOnMap() const {
	// The number of wins plays no part, so a challenge that has been won still decides this.
	bool isChallenge = BrightmarrowAppConfig::CHALLENGE_LEVELS_ENABLED() && m_challengeLevelData;
	return (isChallenge ? m_challengeLevelData : m_regularLevelData)->StartsVisible;
}

// The level data, the star set and the unlock list aren't named here, because Init and the
// manager's Awake find them.
void WorldMapLocation::Describe(engine::Description<WorldMapLocation> &d) {
	d.Field("m_levelID", &WorldMapLocation::m_levelID);
	d.Field("m_challengeLevelID", &WorldMapLocation::m_challengeLevelID);
	d.Field("m_challengeIconLocator", &WorldMapLocation::m_challengeIconLocator);
	d.Field("MainIcon", &WorldMapLocation::MainIcon);
	d.Field("Island", &WorldMapLocation::Island);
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
