// Commands for enemies and dragons.

#include "app/Game.h"
#include "creatures/dragons/Monster.h"
#include "creatures/enemies/Enemy.h"
#include "creatures/enemies/EnemyDirector.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "devtools/commands/Subjects.h"
#include "foundation/DEBUG.h"
#include "foundation/Reports.h"
#include "level/Level.h"
#include "level/LevelData.h"

namespace ConsoleCommandsNew {
namespace {

// On a board without enemies it says so.
bool HasEnemies() {
	if (!HasBoard())
		return false;
	// CurrentLevel is read only once HasBoard has held. The director must exist as well, for the
	// commands behind this check use its instance directly.
	if (Game::Instance->CurrentLevel->Data->HasEnemyScenario() && EnemyDirector::Exists())
		return true;
	Globals::LogCorvaMessage("This level has no Enemy Scenario Director!");
	return false;
}

void EnemiesOff() {
	DEBUG::EnemiesOff = true;
	Globals::LogCorvaMessage("Enemies are OFF.");
	// The loop goes over a copy of the list, so it holds even if a dying enemy changes
	// Enemy::Enemies.
	for (engine::Ref<Enemy> enemy : std::vector(Enemy::Enemies))
		if (enemy)
			enemy->TrySetToSetToDying(DeathReasonID::CheatUsed);
}

void EnemiesOn() {
	DEBUG::EnemiesOff = false;
	Globals::LogCorvaMessage("Enemies are back ON again.");
}

void WakeAll() {
	// Both switches are cleared even without a board, for they outlast it. Only the homes below
	// need one.
	DEBUG::ForceAllMonstersToRelax = DEBUG::ForceAllMonstersToSleep = false;
	if (!HasBoard())
		return;
	for (engine::Ref<Component_MonsterHome> home : Component_MonsterHome::GetAllMonsterHomes()) {
		home->SpedUp_WakeAllDragons();
		home->EjectAllMonstersWithoutRest();
	}
}

} // namespace

void AddCreatureCommands(CommandTable &table) {
	// CommandTable::Run asks HasEnemies just before it calls one of these, so they don't look for
	// the director themselves.
	table.OnlyWhen(HasEnemies)
		.Add(
			"SpawnNextEnemy", +[] { EnemyDirector::Instance()->Cheat_SpawnNextEnemy(); })
		.Add(
			"NextOnslaught", +[] { EnemyDirector::Instance()->ForceNextOnslaught(); })
		.Add(
			"ForceAnEnemy", +[] { EnemyDirector::Instance()->ForceAnEnemy(); })
		.Add("EnemiesOff", EnemiesOff)
		.Add("EnemiesOn", EnemiesOn);
	// These need no condition: WakeAll looks for the board itself, and the others only write a
	// switch.
	table.Always()
		.Add(
			"RelaxAll", +[](bool relax) { DEBUG::ForceAllMonstersToRelax = relax; })
		.Add(
			"SleepAll", +[](bool sleep) { DEBUG::ForceAllMonstersToSleep = sleep; })
		.Add("WakeAll", WakeAll)
		.Add("ToggleAutonomy", Flip<Monster::Cheat_AllAutonomyOn>);
}

} // namespace ConsoleCommandsNew
