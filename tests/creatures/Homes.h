#pragma once

// A camp with one home, and dragons that go to bed in it.

#include "creatures/homes/Component_MonsterHome.h"
#include "support/Dragons.h"
#include "support/Tapping.h"

// Takes the place of whatever homes the camp had.
inline engine::Ref<Component_MonsterHome> OnlyHome(const std::string &kind = "MonsterHouse_1") {
	for (engine::Ref<Component_MonsterHome> home : Component_MonsterHome::GetAllMonsterHomes())
		home->HomeObject()->DestroyDrawnObject();
	return PutAtRest(kind)->Home();
}

inline Monster::Dragons HatchMany(int count, const std::string &kind = HATCHLING) {
	Monster::Dragons dragons;
	for (int i = 0; i < count; i++)
		dragons.push_back(Hatch(kind));
	return dragons;
}

// They run out of actions, and find their own way there.
inline bool SendToBed(const Monster::Dragons &dragons) {
	for (engine::Ref<Monster> dragon : dragons)
		dragon->m_workCapacityLeft = 0;
	return Journey::Wait([&] {
		return std::ranges::all_of(dragons,
								   [](engine::Ref<Monster> dragon) { return bool(dragon->HomeCurrentlyInside); });
	});
}

// The wall clock jumps to where the current sleeper has that many seconds left.
inline void SleepUntilLeft(engine::Ref<Component_MonsterHome> home, int seconds) {
	Journey::Run(Journey::FRAME);
	Journey::SkipTime(home->sleepAppointmentFinishTime->SecondsLeft() - seconds);
}

inline std::vector<int> ActionsOf(const Monster::Dragons &dragons) {
	std::vector<int> actions;
	for (engine::Ref<Monster> dragon : dragons)
		actions.push_back(dragon->m_workCapacityLeft);
	return actions;
}
