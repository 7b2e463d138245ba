// A careless player in a lively camp and among grubbets, and the game killed now and then. MINUTES=60 plays an hour in
// each place.

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "creatures/dragons/MonsterDefinition.h"
#include "creatures/dragons/OwnedMonsterManager.h"
#include "creatures/enemies/Enemy.h"
#include "creatures/enemies/EnemyDirector.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/text/Numbers.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "support/Dragons.h"
#include "support/players/Merger.h"
#include "ui/dialogs/PopupManager.h"
#include "world/camera/CameraManager.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <random>
#include <set>

using engine::Ref;

namespace {

// Every dragon with all that a save must keep of it.
std::string Roll() {
	// The set sorts the lines, and each starts with the dragon's GUID, so two rolls can be
	// compared as plain text even if loading has put Monster::Monsters in another order.
	std::set<std::string> lines;
	for (Ref<Monster> dragon : Monster::Monsters)
		lines.insert(
			dragon->GUID_String() + dragon->FirstName + engine::ToText(dragon->m_workCapacityLeft) + " " +
			(dragon->m_carryObject ? dragon->m_carryObject->Definition->PrefabName : "") +
			(dragon->HomeCurrentlyInside ? dragon->HomeCurrentlyInside->Get<DrawnObject>()->GUID_String() : ""));
	std::string roll;
	for (const std::string &line : lines)
		roll += line + "\n";
	return roll;
}

// The ASSERT macros leave only this function, so Play wraps the call in ASSERT_NO_FATAL_FAILURE to
// end the run at the first broken rule.
void ExpectOrder() {
	for (Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects()) {
		// A thing and its users must point at each other: a user that is gone, or that has since
		// chosen another target, would keep the thing reserved for nobody.
		for (Ref<DrawnObject> user : thing->m_users)
			ASSERT_TRUE(user && user->AsMonster()->ActionTarget() == thing) << thing->Definition->PrefabName;
		ASSERT_GE(thing->m_numDragonAttackers, 0);
		if (thing->MatchState() == MatchStateID::ReservedByEnemy)
			ASSERT_TRUE(
				std::ranges::any_of(Enemy::Enemies, [&](auto enemy) { return enemy->ActionTarget() == thing; }));
	}
	for (Ref<Monster> dragon : Monster::Monsters) {
		// The two must differ: a dragon is either active on the board or inside a home, not both
		// and not neither.
		ASSERT_NE(dragon->IsActive(), bool(dragon->HomeCurrentlyInside));
		// A load and the state DropItem come and go together, so a load held in another state
		// fails here as surely as a DropItem with empty claws.
		ASSERT_EQ(bool(dragon->m_carryObject), dragon->MonsterState == MonsterStateID::DropItem);
	}
	if (Journey::Current()->Data->IsAHomeArea)
		ASSERT_EQ(OwnedMonsterManager::GetOwnedMonstersCount(), Monster::NumMonsters());
}

// The board reports an orb for which not even one square is left, so the player tidies up before that.
void MakeRoom() {
	// The free squares are counted again for each thing, so the clearing stops once eight are
	// free. Things in hand, busy or fixed are passed over, and so are homes, which the dragons
	// need.
	for (Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects())
		if (Board::Instance()->EmptyLivingCells.size() < 8 && thing && thing->m_metaCell && thing->Idle() &&
			!thing->Dead() && thing->Definition->Draggable && !thing->HasCategory(CategoryID::MonsterHouse) &&
			!thing->Selected())
			thing->DestroyDrawnObject();
}

// A level that was won or lost is begun anew.
void GoOn(Journey &journey, const std::string &place) {
	Ref<Level> level = Journey::Current();
	if (level && level->State() == LevelStateID::Playing)
		return;
	// Only a won level has a win screen to leave. After a loss the wait for the map is enough.
	if (level && level->State() == LevelStateID::Complete)
		ASSERT_TRUE(Merger::LeaveWinScreen());
	ASSERT_TRUE(journey.Wait([] { return Journey::Place() == "map"; }));
	journey.Arrive();
	journey.Enter(place);
	Hatch();
}

void Play(Journey &journey, uint64_t seed, double seconds) {
	const std::string place = Journey::Place();
	// The end is set by the real clock, so the seed fixes the order of the choices but not how
	// many moves fit in.
	const double end = engine::Clock::RealNow() + seconds;
	constexpr const char *GIFTS[] = {"Dragon_Grass_1_Root", "Dragon_Rock_1_Root", "Dreamflower_4",
									 "Green_Tree_3",        "MonsterHouse_1",     "Dragon_Moon_0"};
	std::mt19937_64 chance(seed);
	// The remainder by the size needs a list that is not empty, which is why ActiveMonsters and
	// Harvestables are tested before they are drawn from.
	auto any = [&](const auto &list) { return list[chance() % std::size(list)]; };
	Merger merger;
	for (int move = 0; engine::Clock::RealNow() < end; move++) {
		MakeRoom();
		Ref<DrawnObject> thing = any(DrawnObject::GetAllDrawnObjects());
		Ref<Monster> dragon = Monster::ActiveMonsters.empty() ? nullptr : any(Monster::ActiveMonsters);
		// Rolls 0 to 5 have a case of their own, and 6 falls to the default, which lets 0 to 11
		// seconds go by.
		switch (chance() % 7) {
		case 0:
			DrawnObject::CreateAtPointAndSwoopToFreeCell(any(GIFTS), thing->Position2D());
			break;
		case 1:
			merger.Play();
			break;
		case 2:
			if (!DrawnObject::Harvestables.empty())
				Monster::TrySendDragonToInteractWithTarget_FromDoubleTap(any(DrawnObject::Harvestables));
			break;
		case 3:
			if (dragon) {
				CameraManager::Instance->CenterOn(dragon);
				Journey::Run(0.1f);
				// Time has passed since the dragon was chosen, and it may have been merged or
				// destroyed meanwhile, so the reference is tested again before its place on the
				// screen is read.
				if (dragon)
					DragFromTo(OnScreen(dragon->Object()), {float(340 + chance() % 600), float(200 + chance() % 320)});
			}
			break;
		case 4:
			// Takes the harvest away from under a dragon at work, which must then let go of it for
			// ExpectOrder to pass.
			if (dragon && dragon->Idle() && dragon->ActionTarget() && dragon->MonsterState == MonsterStateID::Harvest)
				dragon->ActionTarget()->TrySetToSetToDying(DeathReasonID::Replaced);
			break;
		case 5:
			if (place != "Level_Home")
				EnemyDirector::Instance()->ForceAnEnemy();
			break;
		default:
			Journey::Run(float(chance() % 12));
		}
		while (!PopupManager::ModalDialogs.empty()) {
			PressBack();
			Journey::Run(1);
		}
		Journey::Run(0.5f);
		// GoOn comes first because ExpectOrder reads the data of the current level, and a level
		// just won or lost has to be replaced before that.
		ASSERT_NO_FATAL_FAILURE(GoOn(journey, place));
		ASSERT_NO_FATAL_FAILURE(ExpectOrder()) << "move " << move;
	}
}

class LongDay : public testing::TestWithParam<std::string> {};

TEST_P(LongDay, EveryDragonIsThereOnceAfterEachKill) {
	constexpr int MINUTES_OF_A_LIFE = 2;
	const char *minutes = std::getenv("MINUTES");
	const bool isCamp = GetParam() == "Level_Home";
	// With MINUTES=60 this gives 60 / 2 = 30 lives. Without it the camp gets three and a level
	// two, so that at least one restart is tried.
	const int lives = minutes ? std::atoi(minutes) / MINUTES_OF_A_LIFE : isCamp ? 3 : 2;
	std::string roll;
	for (int life = 0; life < lives; life++)
		roll = Live([&] {
			// Later lives name no place: the game has to find its own way back from the save,
			// which the next line checks.
			Journey journey({.place = life ? "" : GetParam(), .tips = false});
			ASSERT_EQ(Journey::Place(), GetParam());
			// Only the first life hatches dragons, 18 in the camp or 2 in a level. Later ones must
			// live on what was saved.
			for (int i = 0; life == 0 && i < (isCamp ? 18 : 2); i++)
				Hatch(i % 2 ? HATCHLING : "Dragon_Sharp_2_Root")->FirstName = engine::ToText(i);
			// In the first life both sides are empty. After that the roll told at the end of one
			// life must match what the next one loads.
			EXPECT_EQ(life ? Roll() : "", roll);
			Play(journey, uint64_t(life), MINUTES_OF_A_LIFE * 60);
			EXPECT_THAT(journey.Reports(), testing::IsEmpty());
			// The pause is the last thing the game hears before its life ends, and the roll is
			// taken after it, so nothing can change between the two.
			engine::Engine::Pause(true);
			Tell(Roll());
		});
}
// The place itself becomes the name of the case, which works because these names hold only
// letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(, LongDay, testing::Values("Level_Home", "Level_Grasslands_5", "Level_Outskirts_3"),
						 [](const auto &place) { return place.param; });

} // namespace
