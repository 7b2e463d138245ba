// A careless player in a lively camp, and the game killed now and then.

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "creatures/dragons/MonsterDefinition.h"
#include "creatures/dragons/OwnedMonsterManager.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "engine/core/Engine.h"
#include "engine/text/Numbers.h"
#include "support/Dragons.h"
#include "support/Merger.h"
#include "support/Tapping.h"
#include "ui/dialogs/PopupManager.h"
#include "world/camera/CameraManager.h"

#include <gmock/gmock.h>

#include <random>
#include <set>

using engine::Ref;
using testing::IsEmpty;

namespace {

// Every dragon with all that a save must keep of it.
std::string Roll() {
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

void ExpectOrder() {
	for (Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects()) {
		for (Ref<DrawnObject> user : thing->m_users)
			ASSERT_TRUE(user && user->AsMonster()->ActionTarget() == thing) << thing->Definition->PrefabName;
		ASSERT_GE(thing->m_numDragonAttackers, 0);
	}
	for (Ref<Monster> dragon : Monster::Monsters) {
		ASSERT_NE(dragon->IsActive(), bool(dragon->HomeCurrentlyInside));
		ASSERT_EQ(bool(dragon->m_carryObject), dragon->MonsterState == MonsterStateID::DropItem);
	}
	ASSERT_EQ(OwnedMonsterManager::GetOwnedMonstersCount(), Monster::NumMonsters());
}

// The board reports an orb for which not even one square is left, so the player tidies up before that.
void MakeRoom() {
	for (Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects())
		if (Board::Instance()->EmptyLivingCells.size() < 8 && thing && thing->m_metaCell && thing->Idle() &&
			!thing->Dead() && thing->Definition->Draggable && !thing->HasCategory(CategoryID::MonsterHouse) &&
			!thing->Selected())
			thing->DestroyDrawnObject();
}

void Play(uint64_t seed, int moves) {
	constexpr const char *GIFTS[] = {"Dragon_Grass_1_Root", "Dragon_Rock_1_Root", "Dreamflower_4",
									 "Green_Tree_3",        "MonsterHouse_1",     "Dragon_Moon_0"};
	std::mt19937_64 chance(seed);
	auto any = [&](const auto &list) { return list[chance() % std::size(list)]; };
	Merger merger;
	for (int move = 0; move < moves; move++) {
		MakeRoom();
		Ref<DrawnObject> thing = any(DrawnObject::GetAllDrawnObjects());
		Ref<Monster> dragon = Monster::ActiveMonsters.empty() ? nullptr : any(Monster::ActiveMonsters);
		switch (chance() % 6) {
		case 0:
			DrawnObject::CreateAtPointAndSwoopToFreeCell(any(GIFTS), thing->Position2D());
			break;
		case 1:
			merger.Play();
			break;
		case 2:
			Monster::TrySendDragonToInteractWithTarget_FromDoubleTap(any(DrawnObject::Harvestables));
			break;
		case 3:
			if (dragon) {
				CameraManager::Instance->CenterOn(dragon);
				Journey::Run(0.1f);
				if (dragon)
					DragFromTo(OnScreen(dragon->Object()), {float(340 + chance() % 600), float(200 + chance() % 320)});
			}
			break;
		case 4:
			if (dragon && dragon->Idle() && dragon->ActionTarget() && dragon->MonsterState == MonsterStateID::Harvest)
				dragon->ActionTarget()->TrySetToSetToDying(DeathReasonID::Replaced);
			break;
		default:
			Journey::Run(float(chance() % 12));
		}
		while (!PopupManager::ModalDialogs.empty()) {
			PressBack();
			Journey::Run(1);
		}
		Journey::Run(0.5f);
		ASSERT_NO_FATAL_FAILURE(ExpectOrder()) << "move " << move;
	}
}

TEST(LongDay, EveryDragonIsThereOnceAfterEachKill) {
	std::string roll;
	for (uint64_t life = 0; life < 3; life++)
		roll = Live([&] {
			Journey journey({.place = life ? "" : "Level_Home", .tips = false});
			if (life == 0)
				for (int i = 0; i < 18; i++)
					Hatch(i % 2 ? HATCHLING : "Dragon_Sharp_2_Root")->FirstName = engine::ToText(i);
			EXPECT_EQ(life ? Roll() : "", roll);
			Play(life, 80);
			EXPECT_THAT(journey.Reports(), IsEmpty());
			engine::Engine::Pause(true);
			Tell(Roll());
		});
}

} // namespace
