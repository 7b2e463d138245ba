// A creature takes a thing up, finds a place for it beside its like, and puts it down.

#include "app/Game.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "creatures/Being.h"
#include "creatures/BeingDefinition.h"
#include "foundation/values/Chance.h"

using engine::Ref;

namespace {

constexpr int ANY_RADIUS = -1;
// Outside the camp creatures are only half as tidy.
constexpr float CHANCE_TO_TIDY_IN_A_LEVEL = 0.5f;

// A kind that needs no cell placement still counts as one square, so that the searches below have
// a size to look for.
IntCoordinate2D FootprintOf(const MatchObjectDefinition &kind) {
	return kind.RequiresCellPlacement ? IntCoordinate2D{kind.WidthInTiles, kind.HeightInTiles} : IntCoordinate2D{1, 1};
}

// A free place beside a thing of the same kind, or else of the same chain.
MetaCell PlaceBesideItsLike(engine::Def<MatchObjectDefinition> kind) {
	// The chain is searched only when nothing of the very same kind is on the board. One of the
	// finds is then drawn at random, and only its surroundings are tried. An empty MetaCell, which
	// tests as false, tells the caller to look elsewhere.
	const Board &board = *Board::Instance();
	std::vector<MetaCell> alike = board.GetMetaCellsWithOccupantOfType(kind, false);
	if (alike.empty() && kind->HasChain)
		alike = board.GetMetaCellsWithOccupantOfSameChainAs(kind->EnglishChainName, kind->ChainPosition, false);
	if (alike.empty())
		return {};
	auto [width, height] = FootprintOf(*kind);
	return board.GetEmptyMetaCellNear(Globals::RandomElement(alike), false, ANY_RADIUS, width, height,
									  CellProximitySearchTypeID::PreferCloser,
									  CellAdjacencySearchTypeID::PreferAdjacent, false, true);
}

// The inner size is that of the area around which the search begins: the carrier's own size when
// it chooses calmly, a single square when it must drop at once.
MetaCell PlaceNear(engine::Vec2 point, int innerWidth, int innerHeight, const MatchObjectDefinition &kind) {
	auto [width, height] = FootprintOf(kind);
	return Board::Instance()->GetMetaCellNear(point, innerWidth, innerHeight, true, ANY_RADIUS, width, height,
											  CellProximitySearchTypeID::PreferCloser,
											  CellAdjacencySearchTypeID::AllowAll, false, false, true);
}

} // namespace

// The creature must have its hands free, because m_carryObject is overwritten and an earlier load
// would not be put down. From here on BeingUpdate_DropItem does the rest, frame by frame.
void Being::CarryAndDrop(Ref<DrawnObject> carryObject) {
	AutonomyLevel = AutonomyLevelID::Autonomous;
	m_carryObject = carryObject;
	carryObject->YouAreBeingCarried(this);
	// A crop that was picked in this frame must be whole before it is saved or packed into an orb.
	carryObject->MainInitialization();
	Update_DropItem_EnterPausingToThinkState();
}

void Being::BeingUpdate_DropItem() {
	// The load can be destroyed by others while it is carried. The reference is let go before any
	// step uses it.
	if (!m_carryObject || m_carryObject->m_destroyedProperly) {
		m_carryObject = nullptr;
		return SetToIdle();
	}
	switch (BeingSubState_DropItemState) {
	case BeingSubState_DropItemID::PausingToThink:
		Update_TravelToCell_PickingDestination(m_carryObject);
		break;
	case BeingSubState_DropItemID::EnRoute:
		Update_DropItem_TravelToCell_EnRoute();
		break;
	case BeingSubState_DropItemID::JustArrived:
		Update_DropItem_TravelToCell_JustArrivedAtCell(m_carryObject);
		break;
	case BeingSubState_DropItemID::NONE:
		break;
	}
}

void Being::Update_DropItem_EnterPausingToThinkState() {
	BeingSubState_DropItemState = BeingSubState_DropItemID::PausingToThink;
	m_idleTimer.Reset();
}

void Being::Update_TravelToCell_PickingDestination(Ref<DrawnObject> objToDrop) {
	if (!WaitOutPause())
		return;
	engine::Def<MatchObjectDefinition> kind = objToDrop->Definition;
	// At home no dice are rolled, and the creature looks for its load's like each time.
	bool tidies = Game::InAHomeArea() || Globals::Chance(CHANCE_TO_TIDY_IN_A_LEVEL);
	m_metaCellToTravelTo = tidies ? PlaceBesideItsLike(kind) : MetaCell();
	if (!m_metaCellToTravelTo)
		m_metaCellToTravelTo = PlaceNear(Position2D(), Definition->WidthInTiles, Definition->HeightInTiles, *kind);
	// On failure the state stays at PausingToThink and only the timer starts again. After the next
	// pause the dice and the neighbour are drawn anew, so a crowded spot doesn't hold the creature
	// for good.
	if (!m_metaCellToTravelTo || Board::Instance()->BoardTooFullFor(kind))
		m_idleTimer.Reset();
	else
		BeingSubState_DropItemState = BeingSubState_DropItemID::EnRoute;
}

void Being::Update_DropItem_TravelToCell_EnRoute() {
	// Without a destination there is nothing to fly to, so the creature goes back to choosing one.
	if (!m_metaCellToTravelTo)
		Update_DropItem_EnterPausingToThinkState();
	else if (TravelTo(m_metaCellToTravelTo.Center, BeingDef()->CarrySpeed))
		BeingSubState_DropItemState = BeingSubState_DropItemID::JustArrived;
}

// Meanwhile somebody may have taken the place, or an enemy killed it.
void Being::Update_DropItem_TravelToCell_JustArrivedAtCell(Ref<DrawnObject> objectToDrop) {
	if (!objectToDrop)
		SetToIdle();
	else if (m_metaCellToTravelTo && !m_metaCellToTravelTo.Occupied() && !m_metaCellToTravelTo.HasAnyDeadCells() &&
			 !Board::Instance()->BoardTooFullFor(objectToDrop->Definition))
		DropCarriedItemNow(false);
	else
		Update_DropItem_EnterPausingToThinkState();
}

void Being::DropCarriedItemNow(bool wasForcedByPlayerInteraction) {
	// Load and place are taken out of the fields first, so the creature already counts as
	// empty-handed while the load lands. SetToIdle comes before JustDroppedCarryItem, or it would
	// wipe out whatever an override starts there.
	Ref<DrawnObject> load = std::exchange(m_carryObject, nullptr);
	load->BeDroppedFromCarry(std::exchange(m_metaCellToTravelTo, {}));
	SetToIdle();
	JustDroppedCarryItem(load, wasForcedByPlayerInteraction);
}

// Two obstacles are treated differently. If the board is too full for the kind, an orb is tried
// whatever the flag says. If merely no place is found near the creature, a false flag makes it
// keep the load and return false.
bool Being::TryForceDropCarriedItem(bool destroyObjectIfNoRoom) {
	if (!m_carryObject || m_carryObject->m_destroyedProperly) {
		m_carryObject = nullptr;
		return true;
	}
	if (Board::Instance()->BoardTooFullFor(m_carryObject->Definition))
		return TryPackLoadIntoOrb(destroyObjectIfNoRoom);
	MetaCell place = PlaceNear(Position2D(), 1, 1, *m_carryObject->Definition);
	// A carrier that is about to go can't wait for room.
	if (!place)
		return destroyObjectIfNoRoom && TryPackLoadIntoOrb(true);
	m_metaCellToTravelTo = place;
	DropCarriedItemNow(true);
	return true;
}

bool Being::TryPackLoadIntoOrb(bool destroyObjectIfNoRoom) {
	// The load is told of the orb before the orb is made from it. If that fails and the load may
	// be kept, YouAreBeingCarried puts it back into the carried state. With the flag set it is
	// destroyed even when no orb came about, so the answer is then true in either case.
	m_carryObject->YouAreGoingToBeDroppedIntoLootOrbFromCarry();
	if (!LootOrb::CreateFromInstance(m_carryObject) && !destroyObjectIfNoRoom) {
		m_carryObject->YouAreBeingCarried(this);
		return false;
	}
	DestroyCarryObjectWhileCarried();
	return true;
}

void Being::DestroyCarryObjectWhileCarried() {
	// The field is emptied before the load is destroyed, so nothing that runs meanwhile finds a
	// dying object in the creature's hands.
	std::exchange(m_carryObject, nullptr)->DestroyDrawnObject();
	m_metaCellToTravelTo = {};
	SetToIdle();
}

// The load hangs below the carrier's root, and would go with it.
void Being::DestroyDrawnObject(DeathReasonID deathReason) {
	// The first test keeps a second call from dropping anything again. While a scene changes or
	// the game shuts down, nothing is put on the board. Passing true makes sure that the hands are
	// empty before the base class takes the creature away.
	if (!m_destroyedProperly && !Game::IsChangingScenes && !Game::IsShuttingDown)
		TryForceDropCarriedItem(true);
	DrawnObject::DestroyDrawnObject(deathReason);
}
