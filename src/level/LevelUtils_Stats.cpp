/*
 * Tallies the dead land on the board into the shared levelStats, starting each count afresh so
 * that calls don't add up.
 */
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "level/land/Component_FilledWithDeath.h"
#include "play_events/LevelUtils.h"

LevelStats LevelUtils::levelStats;

void LevelUtils::CountDeadLand() {
	levelStats.totalDeadLandLeft = int(Board::Instance()->DeadCells.size());
	levelStats.totalSuperDeadLandLeft = 0;
	levelStats.totalHealAmountNeededForDeadTilesAtEnd = 0;
	for (engine::Ref<Cell> cell : Board::Instance()->DeadCells) {
		engine::Ref<Component_FilledWithDeath> death = cell ? cell->DeathComponent() : nullptr;
		if (!death)
			continue;
		// Immune land is counted apart and adds nothing to the heal amount, which sums the HP of
		// the other cells' dead levels.
		if (death->IsImmune())
			levelStats.totalSuperDeadLandLeft++;
		else if (death->m_deadLevel)
			levelStats.totalHealAmountNeededForDeadTilesAtEnd += death->m_deadLevel->HP;
	}
}
