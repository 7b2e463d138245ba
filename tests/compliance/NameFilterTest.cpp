// The filter for names that players type.

#include "compliance/ProfanityCheck.h"
#include "creatures/dragons/Monster.h"
#include "engine/resources/Resources.h"
#include "engine/text/Numbers.h"
#include "foundation/text/ScriptLocalization.h"
#include "support/Journey.h"

#include <gmock/gmock.h>

#include <set>

// Tries the name filter on two small lists made up here, then on the names that dragons get from
// the game's texts. The lists go into the text resources before the first question, under the
// names by which the filter knows its own.
TEST(NameFilter, FindsAListedWordInAnyPieceOfAName) {
	Journey journey;
	for (auto [list, words] : {std::pair{ProfanityCheck::k_badNamesFile, "# turnip\nbeet toast\nox pea-pod\n"},
							   {ProfanityCheck::k_safeNamesFile, "beetle\n"}})
		engine::Resources::Add("text", std::make_unique<engine::TextResource>(list, words));
	// Look-alikes are undone first, so "b337" becomes "beet"; "box" falls for the "ox" inside it.
	for (const char *name : {"BEET", "b337", "\"Sir T0@st\"", "t.o_a小st", "box", "my pea-pod", "Beetles"})
		EXPECT_TRUE(ProfanityCheck::IsProfane(name)) << name;
	// "o.x" shrinks to "ox", too short on its own, while spaces and hyphens still part "b e e t"
	// and "be-et".
	for (const char *name : {"", "ox", "o.x", "小火", "\"BeetLe\"", "b e e t", "be-et", "peapod", "turnip"})
		EXPECT_FALSE(ProfanityCheck::IsProfane(name)) << name;
	EXPECT_EQ(ProfanityCheck::GetReducedInput("Iİé !@0123456789-+"), "i iaoizeasgtbg-");
}

TEST(NameFilter, PassesAllNamesThatDragonsAreBornWith) {
	Journey journey;
	std::set<std::string> names;
	for (int i = 0; i <= Monster::k_maxDragonNameIndex; i++) {
		std::string name = ScriptLocalization::Get(Monster::k_dragonNameBaseLocKey + engine::ToText(i));
		EXPECT_THAT(name, testing::MatchesRegex("\"[A-Za-z]{3,18}\""));
		EXPECT_FALSE(ProfanityCheck::IsProfane(name)) << name;
		names.insert(name);
	}
	// A set drops repeats, so this counts different names.
	EXPECT_THAT(names, testing::SizeIs(280));
	EXPECT_TRUE(ProfanityCheck::IsProfane("D4mn")) << "the real list was read";
	EXPECT_FALSE(ProfanityCheck::IsProfane("Grass"));
	EXPECT_THAT(journey.Reports(), testing::IsEmpty());
}
