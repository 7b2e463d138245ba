// The dragons of the camp follow portals into levels, and always come back.

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "creatures/dragons/OwnedMonsterManager.h"
#include "engine/core/Description.h"
#include "engine/core/Engine.h"
#include "engine/core/Template.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "save/records/SaveData_OwnedMonsters.h"
#include "support/Dragons.h"
#include "support/players/Merger.h"

#include <gmock/gmock.h>

using engine::Ref;
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using testing::UnorderedElementsAre;

namespace {

constexpr const char *CAMP = "Level_Home";
constexpr const char *LEVEL = "Level_Start_2";

void SettleTwo() {
	// The order matters: Edge hatches last, and one test reaches it as Monsters.back().
	Hatch()->FirstName = "Pip";
	Hatch("Dragon_Sharp_1_Root")->FirstName = "Edge";
}

void OpenPortal(const std::string &kind) {
	// The mark is set before time runs, so the portal carries it when it comes to act.
	Journey::Put(kind)->CreatedByMatch = true;
	Journey::Run(1);
}

std::vector<std::string> Names() {
	std::vector<std::string> names;
	for (Ref<Monster> dragon : Monster::Monsters)
		names.push_back(dragon->FirstName);
	return names;
}

TEST(OwnedDragons, APortalBorrowsOneWhichIsBackHoweverTheLevelEnds) {
	EmptyCamp journey;
	SettleTwo();
	// Each end is a plain function without captures, so the three fit in one table and share the
	// checks below.
	const std::pair<const char *, void (*)()> ENDS[] = {
		{"win", [] { Journey::Put(Journey::Current()->Data->LevelCompletion_PrefabName); }},
		{"reset", [] { Journey::Current()->SetState(LevelStateID::Resetting); }},
		{"defeat",
		 [] {
			 // Loops over a copy, because cells that die leave LivingCells during the loop.
			 for (Ref<Cell> cell : std::vector(Board::Instance()->LivingCells))
				 cell->MakeDead(1);
		 }},
	};
	// The same two dragons go through the three rounds, so a round can only start if the one
	// before gave Edge back.
	for (auto [name, end] : ENDS) {
		SCOPED_TRACE(name);
		journey.Enter(LEVEL);
		OpenPortal("DragonPortal_Defender");
		TakePicture("summoned");
		ASSERT_THAT(Names(), ElementsAre("Edge"));
		// A borrowed dragon belongs to the camp and may not be used up in a merge.
		EXPECT_FALSE(Monster::Monsters.front()->TryClaimForMatch(nullptr));

		// The level is left unfinished, and Edge stays in it: the camp shows Pip alone, and on
		// return Edge is still where it was. A dragon in both places would be a double.
		journey.Enter(CAMP);
		EXPECT_THAT(Names(), ElementsAre("Pip"));
		journey.Enter(LEVEL);
		ASSERT_THAT(Names(), ElementsAre("Edge"));
		end();
		EXPECT_TRUE(Merger::LeaveWinScreen());
		journey.Arrive();
		journey.Enter(CAMP);
		EXPECT_THAT(Names(), UnorderedElementsAre("Pip", "Edge"));
	}
	OpenPortal("DragonPortal_Random");
	EXPECT_THAT(Names(), SizeIs(2)) << "a portal in the camp calls no double";
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(OwnedDragons, OnceTheLevelIsWonAPortalCallsNobody) {
	EmptyCamp journey;
	SettleTwo();
	journey.Enter(LEVEL);
	OpenPortal("DragonPortal_Defender");
	ASSERT_THAT(Names(), ElementsAre("Edge"));
	// Placing this object wins the level. Edge then leaves by itself, before the win screen is
	// closed.
	journey.Put(journey.Current()->Data->LevelCompletion_PrefabName);
	ASSERT_TRUE(journey.Wait([] { return Monster::Monsters.empty(); }));
	ASSERT_FALSE(Game::IsSimulationPaused()) << "the board can still be played";
	// Pip is still free at home, so the list stays empty because the level is won and not for lack
	// of dragons.
	OpenPortal("DragonPortal_Random");
	EXPECT_THAT(Names(), IsEmpty());
	ASSERT_TRUE(Merger::LeaveWinScreen());
	journey.Arrive();
	journey.Enter(CAMP);
	EXPECT_THAT(Names(), UnorderedElementsAre("Pip", "Edge"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(OwnedDragons, APortalTakesAnotherTypeIfItMustButNoCarrier) {
	EmptyCamp journey;
	SettleTwo();
	// The last to hatch is Edge, which the Defender portal chose in the tests above. Its load now
	// keeps it at home.
	Monster::Monsters.back()->CarryAndDrop(DrawnObject::Create("River_Stone_1"));
	Monster::Monsters.back()->m_idleTimer.TimeTravelTo(100);
	journey.Enter(LEVEL);
	OpenPortal("DragonPortal_Defender");
	OpenPortal("DragonPortal_Random");
	// Two portals bring one dragon: Pip comes though he is of another type, and Edge is not called
	// even when nobody else is left.
	EXPECT_THAT(Names(), ElementsAre("Pip"));
}

TEST(OwnedDragons, NoneIsStrandedByADroppedSaveOrLostWithItsKind) {
	EmptyCamp journey;
	SettleTwo();
	uint64_t rare = Hatch("Dragon_Moon_1_Root")->GUID();
	// The level's save is lost in two ways: first its file is deleted, then the map gets a higher
	// version than the save was made for. Edge was in that save and must turn up in the camp both
	// times.
	for (bool isOutdated : {false, true}) {
		journey.Enter(LEVEL);
		OpenPortal("DragonPortal_Defender");
		ASSERT_THAT(Names(), ElementsAre("Edge"));
		journey.LeaveForMap();
		if (isOutdated)
			LevelDataManager::LevelData[LEVEL]->MapVersion++;
		else
			Level::DeleteSaveFileAndBackup(LEVEL);
		journey.Enter(CAMP);
		EXPECT_THAT(Names(), AllOf(SizeIs(3), Contains("Edge")));
	}

	// The record is changed from the map, while no dragon of the camp is on a board that could
	// write over it.
	journey.LeaveForMap();
	SaveData_DrawnObject &record = *OwnedMonsterManager::GetSaveData()->OwnedMonsters[rare];
	record.m_prefabName = "Dragon_Gone_1_Root";
	// Clears the definition that the record already holds, so that it has only the unknown name to
	// go by.
	record.SetDefinition(nullptr);
	journey.Enter(CAMP);
	EXPECT_THAT(Names(), UnorderedElementsAre("Pip", "Edge"));
	journey.LeaveForMap();
	// The dragon can't be shown, but its record is kept: two stand in the camp and three are
	// owned.
	EXPECT_EQ(OwnedMonsterManager::GetOwnedMonstersCount(), 3);
}

class Spoilt : public Monster {
public:
	static void Describe(engine::Description<Spoilt> &d) {}

private:
	// Stands for a dragon that fails while it is being made, after its kind was found without
	// trouble.
	void Awake() override { throw engine::Exception("It is spoilt."); }
};
REGISTER_COMPONENT(Spoilt)

TEST(OwnedDragons, ASpoiltOneKeepsNobodyFromTheCamp) {
	EmptyCamp journey;
	SettleTwo();
	// Both dragons must be stored before the template changes, as this test is about loading them.
	journey.LeaveForMap();
	// Replaces the hatchling's template by one with nothing but the failing component. This
	// strikes Pip and leaves Edge, who is of another kind.
	engine::TemplateFile file("template " + std::string(HATCHLING) + "\n\tSpoilt\n", "test");
	engine::Resources::Add("template", file.Read(HATCHLING));
	journey.Enter(CAMP);
	EXPECT_THAT(Names(), ElementsAre("Edge"));
	journey.LeaveForMap();
	// Pip fails to appear but is still owned.
	EXPECT_EQ(OwnedMonsterManager::GetOwnedMonstersCount(), 2);
}

} // namespace
