/*
 * Keeps a ledger of how many things of each kind the board should hold and compares it with what
 * the scene really holds. Open takes the first count; from then on deaths and merges reported by
 * the game, along with the caller's Expect and ExpectEnd, move the numbers. Check belongs after
 * each frame, because it carries merge times and the fullness of the board over to its next call;
 * it also rebuilds the cell lists, registries and match claims from the scene and compares them.
 * Restless is the stricter look at a board that has been left alone. Both return their faults as
 * text.
 */
#include "support/players/Accounts.h"

#include "app/Game.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/MatchRecipe.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Scenes.h"
#include "level/goals/GameActionHandler.h"
#include "level/land/Component_FogArea.h"

#include <algorithm>

using engine::Ref;
using engine::ToText;

namespace {

using Objects = std::vector<Ref<DrawnObject>>;

// In seconds of unpaused play, as Check adds them up; a thing that stays in the Matching state for
// longer is reported.
constexpr float LONGEST_MERGE = 3;

// Every fault is a line.
class Faults {
public:
	void Add(const DrawnObject &object, const std::string &fault) {
		text += object.Definition->PrefabName + " " + object.GUID_String() + " (" +
				engine::ToText(object.MatchState()) + ") " + fault + "\n";
	}
	// Order doesn't count but duplicates do: {A, B} agrees with {B, A}, while {A, A, B} differs
	// from {A, B}. Equal sizes in the text mean that the members differ.
	void Compare(const std::string &name, const Objects &objects, const Objects &expected) {
		if (Sorted(objects) != Sorted(expected))
			text += name + " has " + ToText(objects.size()) + " objects, not the " + ToText(expected.size()) +
					" of the scene\n";
	}
	void Compare(const std::string &name, const Board::Cells &cells, const Board::Cells &expected) {
		if (Sorted(cells) != Sorted(expected))
			text += name + " has " + ToText(cells.size()) + " cells, not the " + ToText(expected.size()) +
					" of the board\n";
	}

	std::string text;

private:
	template <class T>
	static std::vector<size_t> Sorted(const std::vector<Ref<T>> &list) {
		std::vector<size_t> hashes;
		for (const Ref<T> &element : list)
			hashes.push_back(element.Hash());
		std::ranges::sort(hashes);
		return hashes;
	}
};

Objects AllObjects() {
	return engine::Scenes::FindAll<DrawnObject>(true);
}

// An orb isn't counted under its own name; what it carries is. An orb whose custom loot lists a, a
// and b adds 2 to a and 1 to b, and one without custom loot adds nothing. Dying things are left
// out, so a thing leaves the count when it starts to die, not when it leaves the scene.
std::map<std::string, int> CountKinds(const Objects &objects) {
	std::map<std::string, int> count;
	for (const Ref<DrawnObject> &object : objects) {
		if (object->IsDying() || object->Definition->IsFog || object->Get<Component_FogArea>())
			continue;
		if (!object->Get<LootOrb>())
			count[object->Definition->PrefabName]++;
		else if (object->HasCustomLoot())
			for (engine::Def<MatchObjectDefinition> kind : object->CustomLootBundle()->Kinds())
				count[kind->PrefabName]++;
	}
	return count;
}

// Walks from the thing to its cells: whatever needs a place must have a footprint, and the cells
// in it must name the thing in return. CheckCells walks the other way.
void CheckFootprint(const DrawnObject &object, bool wasFull, std::set<uint64_t> &homelessOrbs, Faults &faults) {
	if (!object.RequiresCellPlacement() || !object.m_initialized)
		return;
	if (!object.m_metaCell) {
		// An orb found without a place while the board is full is remembered by GUID, so it stays
		// excused in later frames, even after cells have become free.
		if (object.Get<LootOrb>() && wasFull)
			homelessOrbs.insert(object.GUID());
		if (!homelessOrbs.contains(object.GUID()))
			faults.Add(object, "has no footprint");
		return;
	}
	// A cell has two slots, one for its occupant and one for a thing that overlaps it. The
	// footprint tells which of them has to name this thing.
	bool isOver = object.m_metaCell.IsOverlapObject(const_cast<DrawnObject *>(&object));
	for (const Ref<Cell> &cell : object.m_metaCell.Cells())
		if ((isOver ? cell->OverlapOccupant() : cell->Occupant()) != &object)
			faults.Add(object, "doesn't hold " + cell->UniqueCellID());
}

// Offsets count from the lower left cell, and the width itself is already outside: a footprint 2
// wide at column 4 covers columns 4 and 5, while column 6 gives offset 2 and is refused.
bool Covers(const MetaCell &footprint, const Cell &cell) {
	int column = cell.m_xIndex - footprint.m_xCellIndexLowerLeft;
	int row = cell.m_yIndex - footprint.m_yCellIndexLowerLeft;
	return column >= 0 && column < footprint.m_widthInCells && row >= 0 && row < footprint.m_heightInCells;
}

// Those of a save are on no list.
Board::Cells WithoutKeyholes(Board::Cells cells) {
	// Used on both sides of a comparison, so a locked keyhole may be listed or not without a
	// fault. The list comes by value, and the board's own stays whole.
	std::erase_if(cells, [](const Ref<Cell> &cell) { return cell->IsLockedKeyhole(); });
	return cells;
}

// Rebuilds the four lists from the state of the cells, then checks that whatever a cell names also
// covers that cell. A name left behind after a thing has moved away shows up here.
void CheckCells(Faults &faults) {
	Board &board = *Board::Instance();
	Board::Cells living, dead, empty, emptyLiving;
	for (const Ref<Cell> &cell : board.AllCells) {
		(cell->Dead() ? dead : living).push_back(cell);
		if (!cell->Occupied())
			empty.push_back(cell);
		if (cell->EmptyAndAlive())
			emptyLiving.push_back(cell);
		for (const Ref<DrawnObject> &object : {cell->m_occupant, cell->m_overlapOccupant}) {
			// WasSet tells a slot whose object has been destroyed from one that is simply empty.
			if (object.WasSet() && !object)
				faults.text += cell->UniqueCellID() + " names an object that is gone\n";
			else if (object && !Covers(object->m_metaCell, *cell))
				faults.Add(*object, "is named by " + cell->UniqueCellID());
		}
	}
	faults.Compare("LivingCells", board.LivingCells, living);
	faults.Compare("DeadCells", board.DeadCells, dead);
	faults.Compare("EmptyCells", WithoutKeyholes(board.EmptyCells), WithoutKeyholes(empty));
	faults.Compare("EmptyLivingCells", WithoutKeyholes(board.EmptyLivingCells), WithoutKeyholes(emptyLiving));
}

// Sorts the initialized things of the scene by kind, category and placement, and holds the static
// registries of DrawnObject against the result.
void CheckRegistries(const Objects &objects, Faults &faults) {
	std::map<const MatchObjectDefinition *, Objects> kinds;
	std::map<CategoryID, Objects> categories;
	Objects known, offGrid;
	int dragonPower = 0;
	for (const Ref<DrawnObject> &object : objects) {
		if (!object->m_initialized)
			continue;
		known.push_back(object);
		kinds[object->Definition.Get()].push_back(object);
		for (CategoryID category : object->Definition->Categories)
			categories[category].push_back(object);
		if (!object->Definition->RequiresCellPlacement)
			offGrid.push_back(object);
		dragonPower += object->Definition->DragonPower;
	}
	faults.Compare("GuidMap", DrawnObject::GuidMap.Values(), known);
	// The comparison above looks at the values alone, so the keys need a check of their own.
	for (const auto &[guid, object] : DrawnObject::GuidMap)
		if (object && object->GUID() != guid)
			faults.Add(*object, "is known by another GUID");
	// Indexing gives an empty list for a kind without things, so a registry list that should have
	// run empty is still compared.
	for (const auto &[kind, list] : DrawnObject::DrawnObjectLists)
		faults.Compare("The list of " + kind->PrefabName, list, kinds[kind.Get()]);
	for (const auto &[category, list] : DrawnObject::CategoryObjects)
		faults.Compare("The list of " + ToText(category), list, categories[category]);
	faults.Compare("OffGridObjects", DrawnObject::OffGridObjects, offGrid);
	// These five must stay empty; a single entry in one of them is a fault.
	for (const Objects *list : {&DrawnObject::Harvestables, &DrawnObject::Buildables, &DrawnObject::Stealables,
								&DrawnObject::EnemyBreakables, &DrawnObject::LivingDragonBreakables})
		faults.Compare("A list of roles", *list, {});
	if (DrawnObject::TotalDragonPower != dragonPower)
		faults.text +=
			"The dragon power is " + ToText(DrawnObject::TotalDragonPower) + ", not " + ToText(dragonPower) + "\n";
}

// Adds up how often each thing appears among the partners of others. Those led in a merge or
// reserved for one must be claimed exactly once, the rest not at all: in a merge of three, both
// partners come to 1 and the leader to 0.
void CheckClaims(const Objects &objects, Faults &faults) {
	std::map<const DrawnObject *, int> claims;
	for (const Ref<DrawnObject> &object : objects)
		for (const Ref<DrawnObject> &partner : object->MatchPartners())
			claims[partner.Get()]++;
	for (const Ref<DrawnObject> &object : objects) {
		bool isLed = object->MatchState() == MatchStateID::Matching && !object->IsMatchLeader();
		int needed = isLed || object->MatchState() == MatchStateID::ReservedForMatch;
		if (claims[object.Get()] != needed)
			faults.Add(*object, "is claimed " + ToText(claims[object.Get()]) + " times");
	}
}

} // namespace

// Both listeners are active before Open is called; what they count until then is overwritten by
// it.
Accounts::Accounts()
	: m_deaths(DrawnObject::OnObjectDestroy.Add([this](Ref<DrawnObject> object) { CountDeath(object); })),
	  m_merges(GameActionHandler::OnAction.Add([this](GameActionTypeID action, Ref<DrawnObject> target, int count) {
		  CountMerge(action, target, count);
	  })) {}

// The listeners hold a pointer to this object, so they must go before it does.
Accounts::~Accounts() {
	DrawnObject::OnObjectDestroy.Remove(m_deaths);
	GameActionHandler::OnAction.Remove(m_merges);
}

// Call it once the board is furnished. Merge times and excused orbs from earlier checks are kept.
void Accounts::Open() {
	m_expected = CountKinds(AllObjects());
	m_wasFull = WithoutKeyholes(Board::Instance()->EmptyLivingCells).empty();
}

std::map<std::string, int> Accounts::Things() const {
	std::map<std::string, int> things = m_expected;
	// Check needs the entries at zero to know the kind; for a caller, a kind that is used up
	// should read like one that never was.
	std::erase_if(things, [](const auto &entry) { return entry.second == 0; });
	return things;
}

void Accounts::CountDeath(Ref<DrawnObject> object) {
	// What goes into a merge or is replaced is taken off here as it is destroyed. Other reasons
	// change nothing, so those ends have to be announced through ExpectEnd.
	constexpr DeathReasonID REASONS[] = {DeathReasonID::MasterMatched, DeathReasonID::SlaveMatched,
										 DeathReasonID::Replaced};
	if (std::ranges::find(REASONS, object->m_deathReason) != std::end(REASONS))
		m_expected[object->Definition->PrefabName]--;
}

// By what the leader has promised.
void Accounts::CountMerge(GameActionTypeID action, Ref<DrawnObject> leader, int) {
	if (action != GameActionTypeID::Match)
		return;
	const MatchObjectDefinition &kind = *leader->Definition;
	// One output comes in any case, and extra triples and the bonus add to it; the remainder
	// returns as the input kind. With 1 extra triple, no bonus and 1 left over, the output gains 2
	// and the input kind 1. The things used up are taken off by CountDeath.
	m_expected[kind.MatchRecipe_->m_defaultOutput.GetOutputName()] +=
		1 + leader->m_extraMatchTriples + leader->m_bonusMatchOutputsFrom5Matches;
	m_expected[kind.PrefabName] += leader->m_matchObjectRemainders;
}

std::string Accounts::Check(float seconds) {
	Objects objects = AllObjects();
	Faults faults;
	std::map<std::string, int> count = CountKinds(objects);
	// Indexing count adds a 0 for a kind that is gone from the scene. The second loop passes over
	// such entries, because it reports only kinds that the ledger doesn't know.
	for (const auto &[kind, expected] : m_expected)
		if (count[kind] != expected)
			faults.text += "There are " + ToText(count[kind]) + " of " + kind + ", not " + ToText(expected) + "\n";
	for (const auto &[kind, number] : count)
		if (!m_expected.contains(kind))
			faults.text += "There are " + ToText(number) + " of " + kind + " from nowhere\n";

	bool isFull = WithoutKeyholes(Board::Instance()->EmptyLivingCells).empty();
	std::map<uint64_t, float> matching;
	for (const Ref<DrawnObject> &object : objects) {
		// An orb may have been made early in the frame, before a cell became free, so a board that
		// was full at either end of it counts as full.
		CheckFootprint(*object, isFull || m_wasFull, m_homelessOrbs, faults);
		if (object->MatchState() != MatchStateID::Matching)
			continue;
		// Only things still matching are carried into the new map, so a later merge starts again
		// from 0. At 0.1 seconds a frame, about thirty frames reach the limit; paused frames add
		// nothing.
		float time = matching[object->GUID()] = m_matching[object->GUID()] + (Game::IsSimulationPaused() ? 0 : seconds);
		if (time > LONGEST_MERGE)
			faults.Add(*object, "merges for ever");
	}
	// Red cells belong to something being held, so they are allowed only while a thing is
	// selected.
	bool isHeld = std::ranges::any_of(objects, [](const Ref<DrawnObject> &object) { return object->Selected(); });
	for (const Ref<Cell> &cell : Board::Instance()->AllCells)
		if (cell->HighlightedRed() && !isHeld)
			faults.text += cell->UniqueCellID() + " is red for nobody\n";
	m_matching = matching;
	m_wasFull = isFull;
	CheckCells(faults);
	CheckRegistries(objects, faults);
	CheckClaims(objects, faults);
	return faults.text;
}

// A thing gets one line at most, for the first test it fails. One that is still awake may yet
// move, so its place, glow and pose aren't judged.
std::string Accounts::Restless() const {
	Faults faults;
	for (const Ref<DrawnObject> &object : AllObjects()) {
		if (object->Enabled())
			faults.Add(*object, "is awake");
		else if (!object->Idle() || !object->MatchPartners().empty())
			faults.Add(*object, "sleeps");
		else if (object->m_metaCell && object->Position2D() != object->m_metaCell.Center)
			faults.Add(*object, "lies beside its footprint");
		else if (object->Highlighted())
			faults.Add(*object, "glows");
		else if (!object->AtOriginalLocalTransform())
			faults.Add(*object, "stands crooked");
	}
	for (const Ref<Cell> &cell : Board::Instance()->AllCells)
		if (cell->Enabled())
			faults.text += cell->UniqueCellID() + " is awake\n";
	return faults.text;
}
