// What becomes of a merge's outputs: some merge on by themselves. And what the dragon book may merge.

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/merge/ChainMatchInfo.h"
#include "board/object/DrawnObject.h"
#include "creatures/book/GameData.h"

#include <algorithm>

using engine::Def;
using engine::Ref;

// Lets a merge's output try to merge again, and answers which objects the dragon book can merge.
// TryChainReactionMatch passes its flag once, then skips objects without a chain originator. A
// successful merge returns early and keeps ChainReactionDepth; otherwise ChainMatchInfo is told
// and the depth falls to 0.
void DrawnObject::TryChainReactionMatch() {
	if (m_checkedForChainReactions)
		return;
	m_checkedForChainReactions = true;
	if (MatchChainOriginatorGuid == k_NO_GUID)
		return;
	if (Definition->Matchable()) {
		if (Idle() && (MasterCreatedByMatch || IsLeftoverFromMatch) && TryFindAndTriggerAnyMerges())
			return;
		ChainMatchInfo::ObjectFailedToChain(this);
	} else {
		ChainMatchInfo::PingFromNonMatchableMatchOutput(this);
	}
	ChainReactionDepth = 0;
}

// The partner search must run first, as TryActivateMatch takes no arguments and works from what it
// found.
bool DrawnObject::TryFindAndTriggerAnyMerges() {
	if (Definition->RequiresCellPlacement)
		CheckForMatchPartners();
	else
		CheckForMatchPartners_OffGrid();
	return TryActivateMatch();
}

// ---- The dragon book ----

bool DrawnObject::IsMergeableFromDragonBookUI() const {
	return IsInASelectableState();
}

bool DrawnObject::IsTypeMergeableFromDragonBook(Def<MatchObjectDefinition> definition) {
	if (definition->IsAMonsterDef())
		return true;
	// An egg qualifies only if its chain key equals the id of a known breed.
	return definition->IsEgg && std::ranges::any_of(GameData::breeds, [&](const DragonBreed &breed) {
			   return breed.id == definition->m_locKey_Chain;
		   });
}

int DrawnObject::CountMergesForDragonBookPIP() {
	size_t needed = Game::PreferDragonMerge5 ? 5 : 3;
	int merges = 0;
	// Each kind adds at most one, so nine ready dragons of one kind still count as one merge.
	for (const auto &[kind, objects] : DrawnObjectLists)
		if (objects.size() >= needed && IsTypeMergeableFromDragonBook(kind) &&
			std::ranges::count_if(objects, [](Ref<DrawnObject> object) {
				return Verify(object) && object->IsMergeableFromDragonBookUI();
			}) >= 3)
			merges++;
	return merges;
}
