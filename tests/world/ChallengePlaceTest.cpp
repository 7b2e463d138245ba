// A challenge's place on the map, from its first stage to the regular level.

#include "OnTheMap.h"
#include "analytics/abtests/HwABTestUtils.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "foundation/QDConsts.h"
#include "save/HwSaveLoad.h"
#include "support/Challenges.h"
#include "support/players/Merger.h"
#include "world/map/Component_Lumo_LevelInfoPanel.h"

#include <gmock/gmock.h>

using namespace OnTheMap;

namespace {

constexpr const char *REGULAR = "Level_Grasslands_4";
constexpr const char *CHALLENGE = "Level_Grasslands_4_Challenge1";

void TapThePlace() {
	LookAt(Place(REGULAR)->m_originalPosition.x);
	Tap("Level_Grasslands_4/Touch/Island");
	Journey::Run(1);
}

// Enters by the panel, wins, and waits until the map has celebrated that.
void WinTheNextStage(Journey &journey) {
	Currencies::Fill(CurrencyID::Energy);
	Tap("LevelInfo/Play");
	// The stages share one name, so this holds at each call. A failed ASSERT leaves only this
	// function, and the test goes on.
	ASSERT_TRUE(journey.Wait([] { return Journey::Place() == CHALLENGE; }));
	journey.Arrive();
	StartTheClock();
	// Sets the win directly, so the stage needn't be played out.
	Journey::Current()->SetState(LevelStateID::Complete);
	ASSERT_TRUE(Merger::LeaveWinScreen());
	journey.Arrive();
	journey.Run(6, 0.1f);
}

} // namespace

TEST(ChallengePlace, EachWinBringsTheNextTrophyAndTheThirdTheRegularLevel) {
	Live([] {
		Journey journey({.place = "map", .tips = false});
		WinAllBefore(REGULAR);
		for (auto &[id, level] : LevelDataManager::LevelData)
			HwSaveLoad::SaveLevelStats(level->GetSaveDataObject(), id);
		journey.LeaveForMap();
		// The level behind stays hidden until the first stage is won.
		EXPECT_FALSE(Place(After(REGULAR))->Object()->IsActive());
		TapThePlace();
		TakePicture("challenge-place-0");
		WinTheNextStage(journey);
		EXPECT_TRUE(Place(After(REGULAR))->Object()->IsActive());
		EXPECT_EQ(TextOf("LootChest"), "1");
	});

	// Starts afresh, so the first win must come from what the life before has stored.
	Journey journey({.place = "map", .tips = false});
	EXPECT_TRUE(Place(After(REGULAR))->Object()->IsActive());
	// The first life won stage one. This loop wins the second and the third, and checks the trophy
	// and the time limit before each.
	for (auto [trophy, limit] : {std::pair{"ChallengeTrophy_1", "2m 18s"}, {"ChallengeTrophy_2", "1m 52s"}}) {
		TapThePlace();
		TakePicture(trophy);
		EXPECT_TRUE(IsShown(std::string("Level_Grasslands_4/") + trophy));
		EXPECT_THAT(TextOf("Challenge/Limit"), testing::EndsWith(limit));
		WinTheNextStage(journey);
	}
	TapThePlace();
	TakePicture("ChallengeTrophy_Complete");
	EXPECT_TRUE(IsShown("Level_Grasslands_4/ChallengeTrophy_Complete"));
	// With three stages won, the same place opens the regular level's panel, without the part
	// about the challenge.
	EXPECT_TRUE(Hud().LevelInfoPanelScript->IsShowingFor(REGULAR));
	EXPECT_FALSE(IsShown("LevelInfo/Challenge"));
	EXPECT_THAT(journey.Reports(), testing::IsEmpty());
}

TEST(ChallengePlace, CanBePassedByWhereChallengesAreOptional) {
	Live([] {
		Journey journey({.place = "map", .tips = false});
		// Set in a life of its own, so that the second journey has it from its start.
		HwABTestUtils::SetData(QDConsts::AB_TEST_KEY__CHALLENGE_LEVELS_OPTIONAL, true);
		engine::Engine::Pause(true);
	});
	Journey journey({.place = "map", .tips = false});
	ComeFromWinning(journey, "Level_Grasslands_3");
	journey.Run(4, 0.1f);
	// No stage has been won here, yet the level behind must be open too; in the test above it is
	// still hidden at this point.
	for (const std::string &level : {std::string(REGULAR), After(REGULAR)})
		EXPECT_TRUE(Place(level)->Object()->IsActive()) << level;
	EXPECT_THAT(journey.Reports(), testing::IsEmpty());
}
