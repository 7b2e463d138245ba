// Before a merge: which like things stand together, and whose they are.

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/MatchRecipe.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "foundation/DEBUG.h"
#include "foundation/Reports.h"
#include "ui/motion/ObjectAnim.h"

#include <algorithm>
#include <utility>

using engine::Ref;

namespace {

// The leader isn't counted, so 2 partners mean a merge of three and 4 a merge of five.
constexpr size_t ENOUGH_PARTNERS = 2;
constexpr size_t ENOUGH_PARTNERS_FOR_FIVE = 4;

bool Contains(const DrawnObject::DrawnObjects &list, Ref<DrawnObject> object) {
	return std::ranges::find(list, object) != list.end();
}

} // namespace

// The test goes one way: this object's recipe names the category and the other must belong to it.
// Matchable() is asked before the recipe is read.
bool DrawnObject::IsValidInputCategoryMatch(Ref<DrawnObject> other) const {
	return Verify(other) && Definition->Matchable() && Definition->MatchRecipe_->HasInputCategory() &&
		   other->HasCategory(Definition->MatchRecipe_->m_inputCategory);
}

bool DrawnObject::EnoughMatchPartners() const {
	if (m_matchPartners.empty())
		return false;
	Ref<DrawnObject> first = m_matchPartners.front();
	// The kind is judged by the first partner, not by this object. With the preference on, two
	// dragons beside a third aren't enough at home, but four are. Elsewhere two will do.
	bool needsFive = Game::PreferDragonMerge5 && first &&
					 (first->HasCategory(CategoryID::Dragons) || first->HasCategory(CategoryID::Eggs)) &&
					 Game::InAHomeArea();
	return m_matchPartners.size() >= (needsFive ? ENOUGH_PARTNERS_FOR_FIVE : ENOUGH_PARTNERS);
}

// ---- Claims ----

bool DrawnObject::TryClaimForMatch(Ref<DrawnObject> requesterToIgnore) {
	if (requesterToIgnore == this)
		return false;
	// What has all but arrived may start a merge of its own by this.
	if (_matchState == MatchStateID::SwoopingToCell && m_userDirectedOnGridSwoop &&
		SwoopToCell_IsCloseEnoughToForceComplete())
		SwoopToCell_ForceComplete();
	// The state is read again here, since a forced landing above may have changed it. An object
	// already reserved is refused, which keeps two leaders from sharing a partner; one under
	// recheck may be claimed again.
	if (!Idle() && _matchState != MatchStateID::ReservedForMatchRecheck)
		return false;
	Ref<Monster> monster = AsMonster();
	if ((monster && !monster->IsActive()) || WasUnlockedWithGems())
		return false;
	// From here on the object is held until ReleaseMatchReservation or the merge itself ends the
	// claim.
	SetMatchState(MatchStateID::ReservedForMatch);
	return true;
}

void DrawnObject::ReleaseMatchReservation() {
	bool isGone = _matchState == MatchStateID::Death;
	bool isReserved =
		_matchState == MatchStateID::ReservedForMatch || _matchState == MatchStateID::ReservedForMatchRecheck;
	if (!isGone && !isReserved)
		Globals::ReportError("Releasing " + ToString() +
							 " from a match reservation, but it wasn't in the reserved state. "
							 "It was " +
							 engine::ToText(_matchState));
	// The visuals are removed even from a dead object, but its state must stay Death, so nothing
	// after the check below runs for it.
	RemoveHighlight();
	ObjectAnim::StopPotentialMatch(this);
	if (isGone)
		return;
	SetMatchState(MatchStateID::Idle);
	// It was on its way into a merge.
	if (std::exchange(m_matchTarget, nullptr)) {
		// Without this reset it would count as arrived at the start of its next merge. If it still
		// has a cell, it swoops back from wherever the slide had brought it.
		m_readyToBeDestroyedOnMatchComplete = false;
		if (m_metaCell)
			TrySwitchToSwooping();
	}
}

void DrawnObject::ClearMatchPartners() {
	if (m_matchPartners.empty())
		return;
	// The list is emptied before the first release, so code that runs during a release sees no
	// partners that are about to go.
	for (Ref<DrawnObject> partner : std::exchange(m_matchPartners, {}))
		if (partner)
			partner->ReleaseMatchReservation();
	ObjectAnim::StopPotentialMatch_OnOwner(this);
}

// ---- On the grid ----

void DrawnObject::CheckForMatchPartners() {
	if (!Definition->Matchable() || DEBUG::DisableMatching || WasUnlockedWithGems())
		return;
	// Old partners are released first, because TryClaimForMatch refuses those still reserved, even
	// for the same leader.
	ClearMatchPartners();
	CheckForMatchPartners_CellBased();
	if (EnoughMatchPartners())
		AddVisualsToPotentialMatchPartners();
	else
		ClearMatchPartners();
}

void DrawnObject::CheckForMatchPartners_CellBased() {
	bool atHome = Game::InAHomeArea();
	if (atHome && !Game::CampAllowChainReactions && ChainReactionDepth > 0)
		return;
	// An object on its way to a cell looks for partners around its destination, not around the
	// cell it is leaving.
	MetaCell footprint = m_targetMetaCell ? m_targetMetaCell : m_metaCell;
	// Here a merge has to be started by holding the object over others that all fit. An empty
	// place, one stranger below or the object itself there ends the search. Results of a chain,
	// with a depth above zero, are exempt.
	if (atHome && Game::CampMergeRequiresOverlapToInitiate && ChainReactionDepth <= 0) {
		DrawnObjects below = footprint.GetOccupants();
		if (below.empty() || !std::ranges::all_of(below, [this](Ref<DrawnObject> object) {
				return object != this && (object->Definition == Definition || IsValidInputCategoryMatch(object));
			}))
			return;
	}
	if (footprint)
		footprint.FindAvailableMatchesFor_Recursive(Definition, m_matchPartners, this);
}

// Whatever the search finds stays in m_matchPartners, also when the answer is no.
bool DrawnObject::CheckForEnoughMatchPartnersWithRespectToCell(const MetaCell &metaCell) {
	metaCell.FindAvailableMatchesFor_Recursive(Definition, m_matchPartners, this);
	return EnoughMatchPartners();
}

// ---- Off the grid ----

void DrawnObject::CheckForMatchPartners_OffGrid() {
	Ref<Monster> monster = AsMonster();
	if (!Definition->Matchable() || DEBUG::DisableMatching || (monster && monster->Summoned()) ||
		(Game::InAHomeArea() && !Game::CampAllowChainReactions && ChainReactionDepth > 0))
		return;
	DrawnObjects before = std::exchange(m_matchPartners, {});
	// The recheck state lets partners be claimed again without being released in between, so their
	// highlight and leaning don't restart at each check.
	for (Ref<DrawnObject> partner : before)
		if (partner)
			partner->SetMatchState(MatchStateID::ReservedForMatchRecheck);
	CheckForMatchPartners_OffGridSubroutine();
	// Partners that weren't found again are let go. The others are back in m_matchPartners.
	for (Ref<DrawnObject> partner : before)
		if (partner && !Contains(m_matchPartners, partner))
			partner->ReleaseMatchReservation();
	if (!EnoughMatchPartners()) {
		ClearMatchPartners();
		return;
	}
	// Those that were there already go on leaning.
	for (Ref<DrawnObject> partner : m_matchPartners)
		if (!Contains(before, partner))
			partner->AddVisualsAsAMatchPartner(this, MetaCell());
	ObjectAnim::PlayPotentialMatch_OnOwner(this);
}

void DrawnObject::CheckForMatchPartners_OffGridSubroutine() {
	// With two or fewer of a kind there can't be a leader and two partners, so the search is
	// spared.
	const DrawnObjects *alike = DrawnObjectLists.TryGetValue(Definition);
	if (!alike || alike->size() <= ENOUGH_PARTNERS)
		return;
	Ref<Board> board = Board::Instance();
	// The board is told where the objects of this kind are now, before the cell below this one is
	// searched.
	board->UpdateOffGridMatchLocations(*alike);
	if (Ref<Cell> cell = board->GetCell(X(), Y()))
		cell->FindAvailableMatchesFor_OffGrid(this, m_matchPartners, this);
}

// ---- What the player sees ----

void DrawnObject::AddVisualsToPotentialMatchPartners() {
	for (Ref<DrawnObject> partner : m_matchPartners)
		partner->AddVisualsAsAMatchPartner(this, m_targetMetaCell);
	ObjectAnim::PlayPotentialMatch_OnOwner(this);
}

void DrawnObject::AddVisualsAsAMatchPartner(Ref<DrawnObject> master, const MetaCell &masterTargetMetaCell) {
	HighlightGreen();
	ObjectAnim::PlayPotentialMatch(master, this, masterTargetMetaCell);
}
