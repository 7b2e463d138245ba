/*
 * Plays a level by itself, turn by turn, as somebody with one finger would. Play goes down a list
 * of sorts, methods that each look for one sort of act: the first that finds something to do
 * returns true and ends the turn, and false passes it on. They read the board through Things and
 * the helpers below, and act mostly through Make, which carries, and Tap. Both write to the diary
 * first, and put what did not respond into m_inVain, which Things leaves out until Play clears it.
 * A careful player weighs the goals and keeps the order of the list; any other goes by a seeded
 * whim.
 */
#include "support/players/Wayfarer.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/MatchRecipe.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "creatures/enemies/Enemy.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/Screen.h"
#include "level/Component_WindCarried.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/goals/Goal.h"
#include "level/goals/GoalManager.h"
#include "level/land/Component_FogArea.h"
#include "level/land/Component_NeighborHealer.h"
#include "support/Journey.h"
#include "support/players/Merger.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <algorithm>
#include <map>

using engine::Def;
using engine::Ref;
using Action = GameActionTypeID;

namespace {

using Cells = std::vector<Ref<Cell>>;

// The neighbours to the four sides. At the edge of the board a side is null and is dropped, so
// callers may use what they get without a check.
Cells Around(Ref<Cell> cell) {
	Cells around{cell->m_left, cell->m_right, cell->m_up, cell->m_down};
	std::erase_if(around, [](Ref<Cell> next) { return !next; });
	return around;
}

long DeadAround(Ref<Cell> cell) {
	return std::ranges::count_if(Around(cell), [](Ref<Cell> next) { return next->Dead(); });
}

// Empty when the kind would stick out of the board, touch dead land or cover a locked keyhole.
// Things that already lie there do not matter here, so callers who need a free place must look at
// the occupants themselves.
MetaCell PlaceAt(Ref<Cell> cell, Def<MatchObjectDefinition> kind) {
	MetaCell place = Board::Instance()->GetMetaCell(cell->m_xIndex, cell->m_yIndex, kind->WidthInTiles,
													kind->HeightInTiles, OOBErrorTypeID::SuppressErrors);
	bool isUsable = place && !place.HasAnyDeadCells() &&
					std::ranges::none_of(place.Cells(), [](Ref<Cell> part) { return part->IsLockedKeyhole(); });
	return isUsable ? place : MetaCell();
}

// Where one of that kind would touch its like.
std::vector<MetaCell> PlacesBeside(Def<MatchObjectDefinition> kind) {
	auto holdsOne = [kind](Ref<Cell> cell) { return cell && cell->Occupant() && cell->Occupant()->Definition == kind; };
	// The square itself counts as well as its neighbours, so a place on top of a like thing is
	// found too. Neighbours may be null here, which is why holdsOne checks for it.
	auto touchesOne = [&](Ref<Cell> cell) {
		return std::ranges::any_of(std::array{cell, cell->m_left, cell->m_right, cell->m_up, cell->m_down}, holdsOne);
	};
	std::vector<MetaCell> places;
	// A kind of one square can be ruled out by its own square before a place is looked up. A
	// larger one may touch its like with another of its squares, so for it all places are tried.
	for (Ref<Cell> cell : Board::Instance()->LivingCells)
		if (kind->AreaInTiles() > 1 || touchesOne(cell))
			if (MetaCell place = PlaceAt(cell, kind); place && std::ranges::any_of(place.Cells(), touchesOne))
				places.push_back(place);
	return places;
}

bool CanBeCarried(Ref<DrawnObject> thing) {
	return thing->m_metaCell && !thing->OnAnyDeadCell() && thing->IsInADraggableState();
}

// The next kind in the chain, or null where the chain ends or the recipe names no known kind.
// WorthOfMerge walks along this until null.
Def<MatchObjectDefinition> MadeOf(Def<MatchObjectDefinition> kind) {
	auto *made =
		kind->Matchable()
			? MatchObjectDefinition::Definitions.TryGetValue(kind->MatchRecipe_->m_defaultOutput.GetOutputName())
			: nullptr;
	return made ? *made : nullptr;
}

// Things without a place on the grid or on dead land are left out, for they can't be carried to a
// merge. A kind that has no list counts as 0.
long CountLiving(Def<MatchObjectDefinition> kind) {
	const auto *things = DrawnObject::DrawnObjectLists.TryGetValue(kind);
	return things ? std::ranges::count_if(*things, CanBeCarried) : 0;
}

bool IsLamp(Ref<DrawnObject> thing) {
	return thing->Definition->PrefabName.starts_with("Event_MothLamp");
}

bool IsADragonFree() {
	return Monster::CountNumInState(MonsterStateID::Idle) + Monster::CountNumInState(MonsterStateID::Wander) > 0;
}

bool IsPlaying() {
	return Journey::Current() && Journey::Current()->State() == LevelStateID::Playing;
}

} // namespace

Wayfarer::Wayfarer(Manner manner, uint64_t seed) : m_isCareful(manner == Manner::Careful), m_whim(seed) {}

// The order is the order of preference for a careful player, since a turn ends with the first sort
// that succeeds. What stands late, such as MakeRoom, is reached only when all before it found
// nothing.
std::vector<Wayfarer::Sort> Wayfarer::Sorts() {
	using W = Wayfarer;
	std::vector sorts{&W::RingBell,   &W::CatchFromWind, &W::LiftFog,       &W::TurnKey, &W::TapForGoal,
					  &W::MergeWell,  &W::LayOutFive,    &W::ClearBramble,  &W::Merge,   &W::ChaseGrubbet,
					  &W::SendDragon, &W::TapSomething,  &W::BringTogether, &W::MakeRoom};
	if (Game::InAnEventArea())
		sorts.insert(sorts.begin(), {&W::OpenNextGoal, &W::CollectLamp, &W::SpendOrb});
	return sorts;
}

// The count of turns bounds the loop as well as the clock does: Play(60) stops after 120 turns
// even if no time passes in the level.
void Wayfarer::Play(float seconds) {
	std::vector<Sort> sorts = Sorts();
	Ref<Level> level = Journey::Current();
	// The level's clock stands still under a dialog that nobody closes.
	for (int turn = 0; turn < 2 * seconds && IsPlaying() && level->PlayerTime().Time() < seconds; turn++) {
		if (answerScreen)
			answerScreen();
		else
			Merger::ReadTips();
		// Answering the screen may have ended the level, and the rest of the turn needs it.
		if (!level)
			return;
		// What failed some turns ago may work by now, because the board has changed around it.
		if (turn % 16 == 0)
			m_inVain.clear();
		if (!PopupManager::ModalDialogs.empty())
			PressBack();
		// Fetched anew in each turn, so in the camp a shuffle doesn't build on the one before.
		if (Game::InHomeCampArea())
			sorts = SortsOfCamp();
		// A shuffle for those who aren't careful: from the second sort on, each changes places
		// with one at or before it.
		for (size_t i = 1; !m_isCareful && i < sorts.size(); i++)
			std::swap(sorts[i], sorts[size_t(m_whim.Range(0, int(i) + 1))]);
		// The level is asked for again, since a closed dialog may have ended it. any_of stops at
		// the first success, so one turn makes one act.
		if (IsPlaying() && std::ranges::any_of(sorts, [this](auto sort) { return (this->*sort)(); }))
			continue;
		// Nobody found anything to do. With the failures forgotten and a second gone by, the next
		// turn starts afresh.
		m_inVain.clear();
		Journey::Run(1, 0.1f);
	}
}

// ---- What they see ----

std::vector<Wayfarer::Thing> Wayfarer::Things() const {
	// A list of its own, so a caller can go on through it while the act changes the board's lists.
	std::vector<Thing> things = DrawnObject::GetAllDrawnObjects();
	std::erase_if(things, [this](Thing thing) {
		return m_inVain.contains(thing) || thing->Dead() || !thing->IsInASelectableState() ||
			   thing->Definition->PrefabName == spared;
	});
	return things;
}

// Without a kind, any open goal of that type will do. With one, the goal must name it, accept
// anything, or ask for a category it has. False for all who aren't careful, so no goal holds them
// back.
bool Wayfarer::IsWanted(Action type, Kind kind) const {
	return m_isCareful && std::ranges::any_of(GoalManager::StarGoals(), [&](Def<Goal> goal) {
			   return !goal->Complete() && goal->GoalType == type &&
					  (!kind || goal->PrefabName == kind->PrefabName || goal->TargetCategory == CategoryID::ANY ||
					   kind->HasCategory(goal->TargetCategory));
		   });
}

// Outside the camp this is true even when fewer than five exist. WorthOfMerge then refuses threes
// of that kind, and BestMove doesn't bring pairs of it together, so that they are saved up for
// LayOutFive.
bool Wayfarer::WantsFive(Kind kind) const {
	// The camp's goals have time, so nothing waits there for a fifth.
	return (IsWanted(Action::Match5Groups, kind) || IsWanted(Action::Match5Plus, kind)) &&
		   (!Game::InHomeCampArea() || CountLiving(kind) >= 5);
}

// True when one more of what is made would end the level while a star goal is still open. If the
// level asks for 2 and 1 is there, 1 + 1 reaches it; a goal of 10 merges that stands at 9 is
// counted as met, one at 8 is not.
bool Wayfarer::WouldWinTooSoon(Kind made) const {
	const LevelData &level = *Journey::Current()->Data;
	// The winning merge counts as one too.
	auto isMet = [](Def<Goal> goal) {
		return goal->Complete() || (goal->GoalType == Action::Match && goal->TargetCategory == CategoryID::ANY &&
									goal->TimesDoneSoFar + 1 == goal->TimesToComplete);
	};
	// Those that sleep win the level too, once they wake.
	return m_isCareful && made && made->PrefabName == level.LevelCompletion_PrefabName &&
		   int(DrawnObject::DrawnObjectLists[made].size()) + 1 >= level.LevelCompletion_PrefabAmount &&
		   !std::ranges::all_of(GoalManager::StarGoals(), isMet);
}

// ---- Merges ----

float Wayfarer::WorthOfMerge(Thing thing, const MetaCell &place, const Moves::Group &partners, bool onlyGood) {
	// The partners don't include the carried thing, so two of them make a merge of three and four
	// make one of five.
	Kind kind = thing->Definition, made = MadeOf(kind);
	// Partners on dead land. A careless player's worth is a whim from 1 to 2, with 1 on top for
	// exactly two partners that are both on living land.
	auto woken = std::ranges::count_if(partners, [](Thing partner) { return partner->OnAnyDeadCell(); });
	if (!m_isCareful)
		return m_whim.Range(1.0f, 2.0f) + (woken == 0 && partners.size() == 2);
	// Counts the merges that would follow by themselves: if two of what is made lie around the
	// place, they merge with it, and so on. Afterwards made is the last thing of that chain, and
	// it is this one that WouldWinTooSoon judges.
	int following = 0;
	for (; made && made->Matchable() && Moves::AlikeAround(made, place, thing).size() >= 2; made = MadeOf(made))
		following++;
	bool isFive = partners.size() >= 4;
	// Zero refuses the merge. Otherwise three lone things of level 2, with nothing woken and
	// nothing following, are worth 100 - 6 - 1 = 93; as five they are worth 113, and with one
	// following merge 123.
	if (WouldWinTooSoon(made) || (onlyGood && !woken && !following && !isFive) || (WantsFive(kind) && !isFive))
		return 0;
	// Small things go first, for what they become may be the third of a larger pair.
	return float(100 + 30 * following + 20 * isFive + 5 * woken - 3 * kind->ItemLevel) -
		   float(Moves::GroupOf(thing).size());
}

// Weighs all things against all places beside their like. With merges it wants two partners or
// more; without, exactly one, to lay a pair for later. The filter counts may be empty, and then
// all kinds are admitted.
Wayfarer::Move Wayfarer::BestMove(bool merges, bool onlyGood, const std::function<bool(Kind)> &counts) {
	Move best;
	// Kept by kind, because things of one kind share their places and nothing moves during the
	// search.
	std::map<const MatchObjectDefinition *, std::vector<MetaCell>> places;
	// In a challenge a kind stays if its name, cut to one letter less than the goal's, begins the
	// goal's name. With the goal "Seed4", "Seed2" is cut to "Seed" and stays, while "Stone1"
	// becomes "Ston" and is skipped.
	const std::string &goal = Journey::Current()->Data->LevelCompletion_PrefabName;
	for (Thing thing : Things()) {
		Kind kind = thing->Definition;
		if (!kind->Matchable() || !CanBeCarried(thing) || DrawnObject::DrawnObjectLists[kind].size() < 3 ||
			IsWanted(Action::Activate, kind) || (!merges && WantsFive(kind)) || (counts && !counts(kind)))
			continue;
		// Against the clock only the chain that wins counts.
		if (Journey::Current()->Data->IsChallenge && !goal.starts_with(kind->PrefabName.substr(0, goal.size() - 1)))
			continue;
		// What it would leave behind. It is compared below only when things are brought together,
		// so that a thing isn't taken from a group that is worth as much or more.
		int worthHere = Moves::WorthOf(Moves::GroupOf(thing));
		if (!places.contains(&*kind))
			places[&*kind] = PlacesBeside(kind);
		for (const MetaCell &place : places[&*kind]) {
			if (place == thing->m_metaCell)
				continue;
			Moves::Group partners = Moves::AlikeAround(kind, place, thing);
			if (partners.empty() || merges != (partners.size() >= 2))
				continue;
			// Without a merge the worth is 10 divided by the level, so 10 at level 1 and 2.5 at
			// level 4, or 0 where the new group, with 2 added, doesn't beat the old one.
			float worth = merges ? WorthOfMerge(thing, place, partners, onlyGood)
								 : 10.0f * float(Moves::WorthOf(partners) + 2 > worthHere) / float(kind->ItemLevel);
			// What lies there is pushed aside, if it is alone and can be.
			for (Thing other : place.GetOccupants())
				if (other != thing && (other->Definition != kind || !merges))
					worth *= other->Definition != kind && CanBeCarried(other) && Moves::GroupOf(other).size() == 1
								 ? 0.9f
								 : 0;
			// Distance only decides between near equals: 5 units cost 0.05, while one thing to
			// push aside costs a tenth, which takes 93 down to 83.7.
			worth -= engine::Distance(thing->Position2D(), place.Center) * 0.01f;
			if (worth > best.worth)
				best = {thing, place, worth};
		}
	}
	return best;
}

// Four go around a free square. The fifth is then a good merge like any other.
bool Wayfarer::LayOutFive() {
	Move best;
	for (Thing thing : Things()) {
		Kind kind = thing->Definition;
		if (!kind->Matchable() || !CanBeCarried(thing) || !WantsFive(kind) || CountLiving(kind) < 5)
			continue;
		auto holdsOne = [&](Ref<Cell> cell) { return cell->Occupant() && cell->Occupant()->Definition == kind; };
		// A free living square where the thing would not yet have two partners, for otherwise it
		// would merge as a three and the five would be lost.
		auto takesOne = [&](Ref<Cell> cell) {
			return !cell->Dead() && !cell->Occupant() &&
				   Moves::AlikeAround(kind, PlaceAt(cell, kind), thing).size() < 2;
		};
		for (Ref<Cell> middle : Board::Instance()->EmptyLivingCells) {
			Cells arms = Around(middle);
			auto filled = std::ranges::count_if(arms, holdsOne);
			// Passed over are squares whose four sides are already filled, which BestMove can
			// finish, those that can't get four, those the thing itself already stands beside, and
			// those no further along than the best so far.
			if (filled == 4 || filled + std::ranges::count_if(arms, takesOne) < 4 ||
				std::ranges::count(arms, thing->m_metaCell.Anchor()) || float(filled + 1) <= best.worth)
				continue;
			// There is an arm to find, since fewer than four are filled and the open ones make up
			// the rest. Two filled arms give a worth of 3, so the square nearest to completion is
			// served first.
			best = {thing, PlaceAt(*std::ranges::find_if(arms, takesOne), kind), float(filled + 1)};
		}
	}
	return Make(best);
}

// For the large thing in a bubble, they empty the block of squares on which least lies.
bool Wayfarer::MakeRoom() {
	for (Thing bubble : DrawnObject::GetAllDrawnObjects()) {
		if (!bubble->HasCustomLoot() || bubble->CustomLootBundle()->Kinds().empty())
			continue;
		MetaCell best;
		for (Ref<Cell> cell : Board::Instance()->LivingCells) {
			// The size comes from the first kind in the bubble. A block counts only if all that
			// lies on it can be carried off.
			MetaCell block = PlaceAt(cell, bubble->CustomLootBundle()->Kinds().front());
			if (block && std::ranges::all_of(block.GetOccupants(), CanBeCarried) &&
				(!best || block.GetOccupants().size() < best.GetOccupants().size()))
				best = block;
		}
		// An empty block means that there is room already.
		if (!best || best.GetOccupants().empty())
			continue;
		// One thing leaves the block in a turn, and later turns take the rest. If it failed
		// before, the search goes on with the next bubble.
		Thing thing = best.GetOccupants().front();
		for (Ref<Cell> cell : Board::Instance()->EmptyLivingCells)
			if (!m_inVain.contains(thing) && !std::ranges::count(best.Cells(), cell))
				return Make({thing, PlaceAt(cell, thing->Definition)});
	}
	return false;
}

// ---- All else that the road teaches ----

bool Wayfarer::RingBell() {
	for (Thing bell : Things()) {
		if (!bell->Get<Component_NeighborHealer>() || !CanBeCarried(bell))
			continue;
		const Cells &free = Board::Instance()->EmptyLivingCells;
		// A bell with no dead land beside it is first carried to the free square that has the
		// most. The check for free squares comes first, because the maximum of an empty range is
		// undefined.
		if (!DeadAround(bell->m_metaCell.Anchor()) && !free.empty())
			if (Ref<Cell> best = std::ranges::max(free, {}, DeadAround); DeadAround(best))
				return Make({bell, PlaceAt(best, bell->Definition)});
		// Reached when dead land is beside the bell, and also when no better square exists.
		return Tap(bell);
	}
	return false;
}

bool Wayfarer::CatchFromWind() {
	for (Thing thing : Things()) {
		// Its place as a share of the screen's width. On a screen 1000 wide it is tapped between
		// 200 and 800, away from the sides.
		float across = Merger::Over(thing->Position2D()).x / float(engine::Screen::Width());
		if (thing->Get<Component_WindCarried>() && across > 0.2f && across < 0.8f &&
			Board::Instance()->EmptyLivingCells.size() > 4)
			return Tap(thing);
	}
	return false;
}

bool Wayfarer::ChaseGrubbet() {
	for (Thing thing : Things())
		if (thing->IsAnEnemy() && thing->BeingIsAttackable() && Monster::NumMonsters() > 0 &&
			Monster::CountNumInState(MonsterStateID::Attack) == 0)
			return Tap(thing);
	return false;
}

bool Wayfarer::LiftFog() {
	for (Ref<Component_FogArea> area : engine::Scenes::FindAll<Component_FogArea>())
		if (area->ExclamationIcon && area->ExclamationIcon->IsActive() && !area->m_inCompletionPhase &&
			!area->IsAnyPremiumType() && !m_inVain.contains(area->m_drawnObject))
			return Tap(area->m_drawnObject);
	return false;
}

bool Wayfarer::TurnKey() {
	// Things are gathered only for a locked keyhole; for other squares the inner loop has nothing
	// to do. The place is built directly, because PlaceAt refuses locked keyholes.
	for (Ref<Cell> keyhole : Board::Instance()->LivingCells)
		for (Thing key : keyhole->IsLockedKeyhole() ? Things() : std::vector<Thing>())
			if (key->Definition == keyhole->KeyObjectDefinition && CanBeCarried(key))
				return Make({key, MetaCell(keyhole->m_xIndex, keyhole->m_yIndex, 1, 1)});
	return false;
}

bool Wayfarer::TapForGoal() {
	for (Thing thing : Things()) {
		if (IsWanted(Action::Activate, thing->Definition) && thing->m_metaCell && !thing->m_lock &&
			Moves::IsWorthATap(*thing))
			return Tap(thing);
		// These goals need a dragon, which is sent with two taps. Things that are worth a tap of
		// their own are left out below, since the taps would be spent on that.
		bool wantsDragon =
			IsWanted(Action::DropDragonOn, thing->Definition) || IsWanted(Action::HarvestFrom, thing->Definition);
		// An island has more dragons than a reed has room for, and each that is sent would drive another from its work.
		if (Game::InAnEventArea() && thing->HasUsers())
			continue;
		if (wantsDragon && IsADragonFree() && thing->HasActionsAvailable(AutonomyLevelID::UserDirected) &&
			!Moves::IsWorthATap(*thing) && !IsSavedUpInCamp(thing->Definition))
			return Tap(thing, 2);
	}
	return false;
}

bool Wayfarer::TapSomething() {
	// Trees and lamps are passed over; lamps have their own rules in CollectLamp. An orb is
	// carried at most once, as m_carriedOrbs remembers it, and is tapped on a later turn.
	for (Thing thing : Things()) {
		if (!thing->m_metaCell || !Moves::IsWorthATap(*thing) || thing->HasCategory(CategoryID::FruitTrees) ||
			IsLamp(thing))
			continue;
		// Once the land under the burrows lives, no more grubbets come.
		if (thing->HasCategory(CategoryID::LifeOrbs) && IsWanted(Action::KillGrubbets, nullptr))
			continue;
		// A spark looks for the nearest land that sleeps, so an orb is taken to where it is needed.
		if (thing->HasCategory(CategoryID::LifeOrbs) && CanBeCarried(thing))
			if (Ref<Cell> place = PlaceForOrb(); place && m_carriedOrbs.insert(thing).second)
				return Make({thing, PlaceAt(place, thing->Definition)});
		return Tap(thing);
	}
	return false;
}

bool Wayfarer::OpenNextGoal() {
	Ref<InLevel_UIEventHandler> hud = InLevel_UIEventHandler::Instance();
	if (hud->Universal_Goals_NextGoalButton->IsActive() && PopupManager::ModalDialogs.empty()) {
		::Tap(hud->Universal_Goals_NextGoalButton);
		Journey::Run(1);
		return true;
	}
	// The goals and the full buttons are matched by index, so the goals must stay in this order.
	GoalManager::Goals goals = GoalManager::StarGoals();
	for (size_t i = 0; i < goals.size() && PopupManager::ModalDialogs.empty(); i++) {
		if (!goals[i]->Complete() || !hud->GoalButtons_Full[i]->IsActive() ||
			std::ranges::count(m_openedGoals, goals[i]))
			continue;
		// Remembered before the tap, so a goal whose button does nothing isn't tried again in
		// every turn.
		m_openedGoals.push_back(goals[i]);
		::Tap(hud->GoalButtons_Full[i]);
		Journey::Run(1);
		return true;
	}
	return false;
}

// Lamps are merged as far as they go. Only a full board costs the smallest of them.
bool Wayfarer::CollectLamp() {
	std::vector<Thing> lamps = Things();
	std::erase_if(lamps, [](Thing thing) { return !IsLamp(thing) || !CanBeCarried(thing); });
	// A lamp that can't be matched has reached the end of its chain, and waiting would gain
	// nothing.
	for (Thing lamp : lamps)
		if (!lamp->Definition->Matchable())
			return Tap(lamp);
	if (lamps.empty() || !Board::Instance()->EmptyLivingCells.empty())
		return false;
	return Tap(std::ranges::min(lamps, {}, [](Thing lamp) { return lamp->Strength(); }));
}

// On an island there is always something to merge, so a large orb doesn't wait for a quiet moment.
bool Wayfarer::SpendOrb() {
	for (Thing orb : Things())
		if (orb->HasCategory(CategoryID::LifeOrbs) && orb->Definition->ItemLevel >= 3 && CanBeCarried(orb))
			return Tap(orb);
	return false;
}

// The free square nearest to the keyhole or burrow that sleeps.
Ref<Cell> Wayfarer::PlaceForOrb() {
	const Cells &free = Board::Instance()->EmptyLivingCells;
	// The first sleeping burrow or keyhole in the list decides, even if another lies closer to a
	// free square. Null when there is none or the board is full.
	for (Ref<Cell> dead : Board::Instance()->DeadCells) {
		bool isBurrow = dead->Occupant() && dead->Occupant()->HasCategory(CategoryID::GrubbetSpawner);
		if (!free.empty() && (isBurrow || dead->IsLockedKeyhole()))
			return std::ranges::min(free, {},
									[&](Ref<Cell> cell) { return engine::Distance(cell->Center(), dead->Center()); });
	}
	return nullptr;
}

bool Wayfarer::SendDragon() {
	if (!IsADragonFree())
		return false;
	for (Thing thing : Things()) {
		// Flowers are only worth a dragon while some land is dead. What dragons can break is worth
		// one at any time, unless one is already at it.
		bool givesLife = thing->HasCategory(CategoryID::LifeFlowers) && Board::Instance()->HasDeadCells();
		if ((givesLife || thing->Definition->DragonBreakable) && !thing->HasDragonAttackers() &&
			thing->HasActionsAvailable(AutonomyLevelID::UserDirected) && !Moves::IsWorthATap(*thing))
			return Tap(thing, 2);
	}
	return false;
}

// One that bars the way to something asleep, or any when the board is nearly full.
bool Wayfarer::ClearBramble() {
	for (Thing thing : Things()) {
		if (thing->Definition->PrefabName != "Bramble")
			continue;
		Cells around = Around(thing->m_metaCell.Anchor());
		// With more than two free squares, only a bramble beside a dead square that holds
		// something is cleared.
		bool isInTheWay = std::ranges::any_of(around, [](Ref<Cell> cell) { return cell->Dead() && cell->Occupant(); });
		if (!isInTheWay && Board::Instance()->EmptyLivingCells.size() > 2)
			continue;
		// Tap returns true even if it failed, so the button on the screen tells whether there is
		// something to sell. The plain Tap is the method here; the one with :: taps the screen's
		// own widgets.
		if (Tap(thing) && IsPlaying() && IsShown("InfoBar/Sell")) {
			::Tap("InfoBar/Sell");
			Journey::Run(1);
		}
		return true;
	}
	return false;
}

// ---- The finger ----

bool Wayfarer::Make(const Move &move) {
	// An empty move is how the searches say that they found nothing, and false lets the next sort
	// try. Once a move is attempted the turn is spent, whether it worked or not.
	if (!move.thing || !move.place)
		return false;
	Thing thing = move.thing;
	// Written before the carrying, for a merge may use the thing up and its name would be gone.
	Note("to " + engine::ToText(move.place.Anchor()->m_xIndex) + "," + engine::ToText(move.place.Anchor()->m_yIndex),
		 thing);
	MetaCell from = thing->m_metaCell;
	if (!Moves::Carry(thing, move.place.Center))
		Uncover(thing);
	// A thing that is gone has merged. One that still lies where it was is left alone for a while,
	// or the same move would be chosen again.
	if (thing && thing->m_metaCell == from)
		m_inVain.insert(thing);
	return true;
}

// What hides a thing is carried as far away as there is room, and no further than the view can hold.
void Wayfarer::Uncover(Thing thing) {
	constexpr float FARTHEST = 10;
	// The thing may be gone after the failed attempt, and then there is nothing to uncover.
	Thing cover = thing ? Moves::ThingAt(thing->DrawnCenter().XY()) : nullptr;
	// In the camp something without a place on the grid can lie on top, and it is only nudged
	// aside by one unit each way.
	if (cover && Game::InHomeCampArea() && !cover->m_metaCell && cover->IsInADraggableState())
		Moves::Carry(cover, cover->Position2D() + engine::Vec2(1, 1));
	if (!cover || !CanBeCarried(cover))
		return;
	// Starts at its own place, so without a free square within reach it goes back to where it was.
	// Of the rest the farthest from the hidden thing wins, if it is less than 10 units away.
	engine::Vec2 to = cover->Position2D();
	auto distance = [&](engine::Vec2 at) { return engine::Distance(at, thing->Position2D()); };
	for (Ref<Cell> cell : Board::Instance()->EmptyLivingCells)
		if (MetaCell place = PlaceAt(cell, cover->Definition);
			place && place.GetOccupants().empty() && distance(place.Center) < FARTHEST)
			to = std::ranges::max(to, place.Center, {}, distance);
	Moves::Carry(cover, to);
}

bool Wayfarer::Tap(Thing thing, int times) {
	Note(times == 1 ? "tap" : "double tap", thing);
	// Compared after the tap. If the count hasn't changed, the thing goes into m_inVain and others
	// get their turn; if the thing is gone, the tap has worked.
	int taps = thing->m_tapsLeft;
	bool isHidden = !Moves::Tap(thing, times);
	if (isHidden && Game::InHomeCampArea())
		Uncover(thing);
	if (isHidden || (thing && thing->m_tapsLeft == taps))
		m_inVain.insert(thing);
	return true;
}

void Wayfarer::Note(const std::string &what, Thing thing) {
	moves++;
	// The seconds are cut, not rounded, so a tap at 12.7 gives a line such as "12 s: Bramble tap".
	diary += engine::ToText(int(Journey::Current()->PlayerTime().Time())) + " s: " + thing->Definition->PrefabName +
			 " " + what + "\n";
}
