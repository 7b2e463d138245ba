// Dragons arrive with their level.
#include "creatures/Monster.h"
#include "level/goals/GoalManager.h"

void Monster::LevelLoadComplete() {
	GoalManager::DragonPowerChanged();
}
