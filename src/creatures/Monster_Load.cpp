// Dragons arrive with their level.
#include "creatures/Monster.h"
#include "foundation/NotBuilt.h"
#include "level/goals/GoalManager.h"

void Monster::LevelLoadComplete() {
	NotBuilt("dragons");
	GoalManager::DragonPowerChanged();
}
