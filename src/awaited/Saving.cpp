/*
 * Updating owned monster data from the current level returns at once and changes no record.
 */
#include "awaited/Awaited.h"
#include "creatures/OwnedMonsterManager.h"

AWAITED void OwnedMonsterManager::UpdateAllOwnedMonsterDataFromCurrentLevel() {}
