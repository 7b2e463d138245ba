// How the land fares: what of it lives, what is dead and what lies under fog.
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "foundation/assets/PrefabNames.h"
#include "level/land/Component_FilledWithDeath.h"
#include "level/land/Component_FogArea.h"
#include "level/land/FogMap.h"
#include "level/maps/MapData.h"
#include "ui/motion/ParticleManager.h"

#include <algorithm>

using engine::Ref;
using engine::ToText;

void Board::SetLandHealthStats(int &unhealed, int &healed, int &fogged) const {
	unhealed = healed = fogged = 0;
	for (int x = 0; x < m_widthInCells; x++)
		for (int y = 0; y < m_heightInCells; y++) {
			// Fog is asked first, since a fogged square may have no cell yet. With ground on the
			// map it counts as fogged and as unhealed, so the three numbers can add up to more
			// than the squares. A clear hole counts nowhere.
			if (m_fogMap->FoggedAt(x, y)) {
				fogged++;
				if (m_mapData->Ground[size_t(x)][size_t(y)])
					unhealed++;
			} else if (Ref<Cell> cell = GetCell(x, y)) {
				(cell->Dead() ? unhealed : healed)++;
			}
		}
}

int Board::GetHealedCellCount() const {
	int unhealed, healed, fogged;
	SetLandHealthStats(unhealed, healed, fogged);
	return healed;
}

bool Board::IsAllLandHealed_ExcludingFoggedPremium() const {
	if (HasDeadCells())
		return false;
	// Land under fog has no entry in DeadCells, so an area still listed here counts as unhealed
	// unless it is premium.
	for (auto &[group, area] : m_fogMap->FogAreas)
		if (!area->IsAnyPremiumType())
			return false;
	return true;
}

Ref<Component_FilledWithDeath> Board::AddDeathComponentToCell(Ref<Cell> cell) {
	// A second call for a dead cell gives back what is there, which keeps the cell from entering
	// DeadCells twice.
	if (cell->Dead())
		return cell->DeathComponent();
	Ref<Component_FilledWithDeath> death = cell->Object()->Add<Component_FilledWithDeath>();
	death->Event_OnRevived.Add({cell, &Cell::CellReturnedToLife});
	cell->m_deathComponent = death;
	DeadCells.push_back(cell);
	if (cell->IsOutterRingCell && std::ranges::find(OutterRingDeadCells, cell) == OutterRingDeadCells.end())
		OutterRingDeadCells.push_back(cell);
	// The cell leaves the lists of the living but stays in EmptyCells, because death does not
	// occupy it.
	std::erase(EmptyLivingCells, cell);
	std::erase(LivingCells, cell);
	return death;
}

void Board::LogTotalDeadTilePoints() const {
	int points = 0;
	for (const Ref<Cell> &cell : DeadCells)
		points += cell->DeathComponent()->m_deadLevel->HP;
	engine::Log::Info("Death Count: " + ToText(points));
}

std::string Board::LevelDyingParticleKey() const {
	// The key holds the living count, such as levelDyingParticles12. An effect is found again only
	// if LivingCells has the same size at removal as when it was added.
	return "levelDyingParticles" + ToText(LivingCells.size());
}

// Each death from the limit on starts an effect of its own, and each return to life ends one.
void Board::TryAddLevelDyingVFX() {
	// The limit starts at -1, which no count can reach, so no effect appears until a limit is set.
	if (int(LivingCells.size()) <= k_tilesLeftAtWhichToAddLevelDyingVFX)
		ParticleManager::AddLoopedParticlesAt(PrefabDB::kPrefabName_ParticlesLevelDying, CentralParticleLocator(),
											  LevelDyingParticleKey());
}

void Board::TryRemoveLevelDyingVFX() {
	if (int(LivingCells.size()) <= k_tilesLeftAtWhichToAddLevelDyingVFX)
		ParticleManager::RemoveLoopedParticlesFrom(PrefabDB::kPrefabName_ParticlesLevelDying, LevelDyingParticleKey(),
												   false);
}
