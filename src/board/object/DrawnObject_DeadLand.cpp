// Dead land takes hold of what stands on it, and lets go.

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "level/Level.h"
#include "level/goals/GoalManager.h"
#include "level/land/Component_FilledWithDeath.h"
#include "liveops/QDUtils.h"
#include "play_events/HwAnalyticsHelper.h"

#include <algorithm>

using engine::Ref;

namespace {

// Zero means living ground, or no ground at all. An object with a cell takes the average over its
// meta cell; one without looks at the single cell beneath its position.
int DeadLevelUnder(const DrawnObject &object) {
	if (object.RequiresCellPlacement())
		return object.m_metaCell ? object.m_metaCell.GetAverageDeathLevel() : 0;
	Ref<Cell> cell = Board::Exists() ? Board::Instance()->GetCell(object.X(), object.Y()) : nullptr;
	return cell && cell->Dead() ? cell->DeathComponent()->m_deadLevel->Level_ : 0;
}

} // namespace

void DrawnObject::TryAddDeathComponents() {
	if (!Definition || Definition->ImmuneToDeathComponent || Dead())
		return;
	int deadLevel = DeadLevelUnder(*this);
	// Living ground adds nothing, and an object that has the component already doesn't get a
	// second.
	if (deadLevel == 0 || Get<Component_FilledWithDeath>())
		return;
	DeathComponent = Object()->Add<Component_FilledWithDeath>();
	DeathComponent->InitDeadLevel(deadLevel, m_root, false);
	OnDeathComponentAdded.Fire(this, DeathComponent);
	// Dead objects leave the list of living breakables. TryRemoveDeathComponents puts them back,
	// so the two must stay in step.
	std::erase_if(LivingDragonBreakables, [this](const Ref<DrawnObject> &entry) { return entry == this; });
}

void DrawnObject::TryRemoveDeathComponents() {
	// One dead cell beneath a larger object is enough to keep it dead.
	if (!Dead() || OnAnyDeadCell())
		return;
	DeathComponent->RemoveAllDeathComponents();
	DeathComponent = nullptr;
	OnDeathComponentRemoved.Fire(this);
	if (Definition->DragonBreakable && m_initialized)
		LivingDragonBreakables.push_back(this);
	// This has to follow the removal of the component, because TryAddTapArrow refuses a dead
	// object.
	TryAddTapArrow(false);
	// It may have been the last one that the level needed, and asleep when the others were made.
	if (m_initialized)
		GoalManager::CheckForLevelCompletion(*this);
	// The chest counts as received now that it is alive; CreateInFreeCell sends the same event for
	// one it places.
	if (QDUtils::IsGemLockedChest(*this) && CurrentLevel())
		HwAnalyticsHelper::SendChestEvent("get", CurrentLevel()->ID, Definition, int64_t(m_guid));
	OnBecomeAlive.Fire(this);
}

void DrawnObject::NeighborCellJustRevived(Ref<Cell> neighborNowLiving) {
	Definition->Event_AdjacentTileRestored(this);
}
