/*
 * Puts dragons straight where a test needs them, then lets frames and a drag of the finger do the
 * rest. The helpers that take no journey need one that is already running.
 */
#include "support/Dragons.h"

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "world/camera/CameraManager.h"

using engine::Ref;

EmptyCamp::EmptyCamp() : Journey({.tips = false}) {
	// Set before Enter(), so that the camp finds the win when it loads.
	LevelDataManager::LevelData["Level_Start_1"]->TimesWon = 1;
	Enter("Level_Home");
	Run(0.1f);
	for (Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects())
		if (!thing->Dead() && thing->RequiresCellPlacement() && !thing->HasCategory(CategoryID::MonsterHouse))
			thing->DestroyDrawnObject();
	Run(0.1f);
}

Ref<Monster> Hatch(const std::string &kind) {
	Ref<DrawnObject> dragon = DrawnObject::Create(kind);
	dragon->SetRootPosition(Board::Instance()->GetRandomLivingCell(true)->Center());
	dragon->MainInitialization();
	return dragon->AsMonster();
}

void MergeDragons(const std::vector<Ref<Monster>> &dragons) {
	engine::Vec2 spot = dragons.front()->Position2D();
	CameraManager::Instance->CenterOn(dragons.front());
	for (Ref<Monster> dragon : dragons)
		dragon->SetRootPosition(spot);
	// Two units aside, or the drag would begin at its own target.
	dragons.back()->SetRootPosition(spot + engine::Vec2(2, 0));
	Journey::Run(1);
	DragFromTo(OnScreen(dragons.back()->Object()), OnScreen(dragons.front()->Object()));
	Journey::Run(2);
}

bool WaitUntilAtWork(Ref<Monster> dragon, MonsterStateID state, float seconds) {
	return Journey::Wait(
		[&] {
			// The state alone may begin while the dragon is still on its way, so one of the
			// substates must show it using or attacking something.
			return dragon->MonsterState == state &&
				   (dragon->BeingSubState_UseObjectState == BeingSubState_UseObjectStateID::UsingObject ||
					dragon->BeingSubstate_InBattleState == BeingSubstate_InBattleID::Attacking);
		},
		seconds);
}
