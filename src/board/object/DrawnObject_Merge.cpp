// The merge: the inputs slide to their leader, and what they become springs up there.

#include "app/Game.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Placement.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/merge/ChainMatchInfo.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "economy/bundles/HwProgressionDupeController.h"
#include "engine/core/Clock.h"
#include "foundation/DEBUG.h"
#include "foundation/Reports.h"
#include "foundation/values/Rarity.h"
#include "level/Level.h"
#include "level/goals/GameActionHandler.h"
#include "play_events/HwAnalyticsHelper.h"
#include "play_events/LevelUtils.h"
#include "ui/motion/ObjectAnim.h"

#include <algorithm>
#include <utility>

using engine::Def;
using engine::Ref;
using engine::Vec2;

namespace {

// A recipe may name kinds that don't exist, also in its loot tables.
constexpr int MAX_ROLLS = 20;

// One roll of the recipe that begins with a known kind, or nothing.
std::vector<std::string> RollOutputs(const MatchObjectDefinition &inputs) {
	// The recipe may roll at random, so a roll that starts with an unknown kind is thrown away and
	// made again, up to MAX_ROLLS times. Only the first name is checked here. Unknown names
	// further back stay in the list, and Update_Matching_HandleChanceDrops passes over whatever
	// can't be created.
	for (int roll = 0; roll < MAX_ROLLS && inputs.Matchable(); roll++) {
		std::vector<std::string> names = inputs.GetMatchOutputList();
		// Empty names go first, so that front() tests a real name.
		std::erase(names, "");
		if (!names.empty() && MatchObjectDefinition::Definitions.ContainsKey(names.front()))
			return names;
	}
	// An empty list is the sign of failure: the main roll then calls the merge off, while an extra
	// or bonus roll merely yields nothing.
	return {};
}

// Sends everybody home: nothing can come of this merge.
void CallOff(DrawnObject &leader) {
	// Partners may already be in the Matching state, and ReleaseMatchReservation reports an error
	// for a living object that isn't reserved. So they are put back to reserved before
	// ClearMatchPartners releases them.
	for (Ref<DrawnObject> partner : leader.m_matchPartners)
		if (partner)
			partner->SetMatchState(MatchStateID::ReservedForMatch);
	leader.ClearMatchPartners();
	leader.m_matchTarget = nullptr;
	leader.SetMatchState(MatchStateID::Idle);
	if (leader.MatchChainOriginatorGuid != DrawnObject::k_NO_GUID)
		ChainMatchInfo::ObjectFailedToChain(&leader);
	leader.ChainReactionDepth = 0;
	// It stands over one of its partners.
	if (MetaCell place = leader.m_metaCell; place && place.IsOverlapObject(&leader)) {
		// The cell is given up before the leader is pushed elsewhere; place is a copy, so it still
		// says where to start from.
		leader.VacateMetaCell();
		leader.ForcePushHomelessObjectToNewLocationOrOrb(place);
	}
}

} // namespace

// ---- The start ----

bool DrawnObject::TryActivateMatch() {
	// What another merge has claimed can't lead its own.
	if (!Definition->Matchable() || DEBUG::DisableMatching || m_matchPartners.empty() ||
		_matchState == MatchStateID::ReservedForMatch || _matchState == MatchStateID::Matching)
		return false;
	// A grubbet's shot may have broken a partner while the finger held this one.
	auto isGone = [](Ref<DrawnObject> partner) { return !partner || partner->_matchState == MatchStateID::Death; };
	// The number of partners is tested again only if some were lost. With two partners, losing one
	// leaves too few and the merge is called off; with four and the ordinary minimum of two, it
	// goes on with three.
	if (std::erase_if(m_matchPartners, isGone) > 0 && !EnoughMatchPartners()) {
		CallOff(*this);
		return false;
	}

	// The leader becomes its own target, while the partners below get the leader as theirs.
	SetToMatchingState(this);
	// The loop runs over a copy, because SetToMatchingState fires OnMergeStart, and a handler that
	// changed m_matchPartners would upset a loop over the list itself.
	for (Ref<DrawnObject> partner : DrawnObjects(m_matchPartners)) {
		ObjectAnim::StopPotentialMatch(partner);
		partner->SetToMatchingState(this);
	}

	// The leader isn't in its own partner list, hence the one more. Four partners make 5 inputs
	// and an overflow of 2.
	int inputs = int(m_matchPartners.size()) + 1;
	m_matchInputOverflowPast3 = inputs - 3;
	// This counts whole fives among the inputs, whatever the tally does with them: 6 inputs
	// register one group here, though the tally splits them into two threes.
	if (inputs >= 5)
		GameActionHandler::RegisterAction(GameActionTypeID::Match5Groups, this, inputs / 5);
	// The counts are cleared here because the tally is skipped in score puzzles, and old values
	// would otherwise give extra results at the finale.
	m_extraMatchTriples = m_bonusMatchOutputsFrom5Matches = m_matchObjectRemainders = 0;
	if (Rarity::IsRare(Definition->Rarity_) && CurrentLevel())
		HwAnalyticsHelper::SendMergeEvent(CurrentLevel()->ID, Definition, int64_t(m_guid), inputs, ChainReactionDepth,
										  Game::InAHomeArea());
	LevelUtils::levelStats.mergeCount++;
	if (ChainReactionDepth >= 1) {
		LevelUtils::levelStats.comboCount++;
		GameActionHandler::RegisterAction(GameActionTypeID::MatchCombo, this, ChainReactionDepth);
	}
	if (!Game::InAnEventArea_Type2_ScorePuzzle())
		TryActivateMatch_TallyMergeOutputs_NormalLevel(inputs);
	return true;
}

// The target is set before the state changes and the event fires, so handlers can already see whom
// this object is merging into.
void DrawnObject::SetToMatchingState(Ref<DrawnObject> matchLeaderTarget) {
	m_matchTarget = matchLeaderTarget;
	SetMatchState(MatchStateID::Matching);
	OnMergeStart.Fire(this);
}

// Fives first, for each gives a bonus. A rest of 6, 7 or 9 goes in threes, which use up all that they can: fives would
// give as many results, but one more thing back.
void DrawnObject::TryActivateMatch_TallyMergeOutputs_NormalLevel(int totalMatchInputs) {
	// With 8 inputs, one five leaves 3, and one three leaves nothing: 2 rolls, 1 bonus, no
	// remainder. With 11, one five leaves 6, which goes as two threes: 3 rolls and 1 bonus. With
	// 7, two threes leave a remainder of 1.
	int rolls = 0;
	int rest = totalMatchInputs;
	while (rest >= 3) {
		bool goesInThrees = rest == 6 || rest == 7 || rest == 9;
		if (rest >= 5 && !goesInThrees) {
			m_bonusMatchOutputsFrom5Matches++;
			rest -= 5;
		} else {
			rest -= 3;
		}
		rolls++;
	}
	m_matchObjectRemainders = rest;
	// One roll is the main one, made by the finale itself, so only the others count as extra.
	m_extraMatchTriples = rolls - 1;
}

// ---- Each frame ----

void DrawnObject::Update_Matching() {
	if (IsMatchLeader())
		Update_Matching_CheckForFinaleReadiness();
	else
		Update_Matching_MatchSlaveUpdate();
}

// Once this object is marked ready it stays put until the leader ends the merge. An object without
// a target has nowhere to go.
void DrawnObject::Update_Matching_MatchSlaveUpdate() {
	if (m_readyToBeDestroyedOnMatchComplete || !m_matchTarget)
		return;
	Vec2 rest = m_matchTarget->Position2D() - Position2D();
	// The ratio is meant for a sixtieth of a second and is scaled by the real frame time. In a
	// long frame the step can reach or exceed the rest; the test below then marks arrival instead
	// of moving past the leader.
	Vec2 step = rest * (engine::Clock::Delta() * 60 * k_MatchSwoopDistanceRatioToCoverPer60thSecond);
	if (rest.Length() <= step.Length() + k_SwoopDistanceTolerance)
		m_readyToBeDestroyedOnMatchComplete = true;
	else
		MoveRootPosition(step);
}

// ---- The end ----

void DrawnObject::Update_Matching_CheckForFinaleReadiness() {
	// The finale waits for the slowest partner. Empty references don't hold it up.
	if (std::ranges::any_of(m_matchPartners, [](Ref<DrawnObject> partner) {
			return partner && !partner->m_readyToBeDestroyedOnMatchComplete;
		}))
		return;
	// The roll comes before anything is destroyed, so that a recipe without usable results can
	// still be called off with all inputs intact.
	std::vector<std::string> outputs = RollOutputs(*Definition);
	if (outputs.empty()) {
		Globals::ReportError("Match Outputs for matching [" + Definition->PrefabName +
							 "] has zero elements that exist! It merges no more.");
		// The recipe is taken from the definition, not from this object, so the whole kind stops
		// merging.
		Definition->MatchRecipe_ = nullptr;
		CallOff(*this);
		return;
	}

	// The inputs go first, so that the outputs find room. The leader can still be read until the frame ends.
	while (!m_matchPartners.empty()) {
		// Each partner leaves the list before it is destroyed, so its destruction can't disturb
		// the loop or find it still listed.
		Ref<DrawnObject> partner = m_matchPartners.back();
		m_matchPartners.pop_back();
		if (partner)
			partner->DestroyDrawnObject(DeathReasonID::SlaveMatched);
	}
	// Place, originator and depth are read before the leader is destroyed. A leader that belongs
	// to no chain starts one under its own guid.
	Vec2 place = Position2D();
	uint64_t originator = MatchChainOriginatorGuid != k_NO_GUID ? MatchChainOriginatorGuid : m_guid;
	int depth = ChainReactionDepth;
	GameActionHandler::RegisterAction(GameActionTypeID::Match, this, 1);
	ChainMatchInfo::MasterCreatedAMatch(this, Definition->PrefabName);
	DestroyDrawnObject(DeathReasonID::MasterMatched);

	// The first name becomes the main result; the names left after the erase are treated as chance
	// drops.
	Ref<DrawnObject> output = CreateAtPointAndSwoopToFreeCell(outputs.front(), place);
	outputs.erase(outputs.begin());
	// This assignment starts the sum anew. Later drops add to it, so it has to come before them.
	m_dragonPowerCreatedInMatch = output->Definition->DragonPower;
	output->ChainReactionDepth = depth + 1;
	output->CreatedByMatch = output->WasTheMasterMatchOutput = output->MasterCreatedByMatch = true;
	output->MatchChainOriginatorGuid = originator;
	ChainMatchInfo::MatchOutputCreated(output);
	ObjectAnim::PlayNewObjectAppear(output, true);
	CreateMatchParticlesFor(output);
	output->PlayMatchCreatedSound();
	// A name is handed down only from one monster to another, and an empty one doesn't overwrite
	// the child's.
	if (Ref<Monster> parent = AsMonster(), child = output->AsMonster(); parent && child && !parent->FirstName.empty())
		child->FirstName = parent->FirstName;

	if (!Game::InAnEventArea_Type2_ScorePuzzle())
		Update_Matching_HandleChanceDrops(originator, depth, outputs, place);
	Update_Matching_HandleExcessInputs(originator, depth, output, Definition);
	// The leader retires from the chain only after its results and leftovers have been announced.
	ChainMatchInfo::MatchLeaderRetired(this);
	HandletDragonPowerDeltaForCurrentMatch(output);
	output->MatchCreated_HandleSpecialCelebrations();
	MatchCreated_UpdateIvroHUD(output);
}

Ref<DrawnObject> DrawnObject::Update_Matching_HandleChanceDrops(uint64_t originatorGuid, int originatorDepth,
																const std::vector<std::string> &outputNames,
																Vec2 creationPoint) {
	// The first object created is returned, so the caller can treat it as the bonus. It stays null
	// if nothing could be made.
	Ref<DrawnObject> first;
	// On a full board all of a roll share it.
	Ref<LootOrb> orb;
	for (const std::string &name : outputNames) {
		Ref<DrawnObject> created = CreateAtPointAndSwoopToFreeCell(name, creationPoint, orb, nullptr, false);
		if (!created)
			continue;
		if (!first)
			first = created;
		created->ChainReactionDepth = originatorDepth + 1;
		created->MatchChainOriginatorGuid = originatorGuid;
		created->CreatedByMatch = true;
		ChainMatchInfo::MatchOutputCreated(created);
		m_dragonPowerCreatedInMatch += created->Definition->DragonPower;
		// The first orb to appear is passed to the later calls of this roll.
		if (!orb)
			orb = created->Get<LootOrb>();
	}
	return first;
}

void DrawnObject::Update_Matching_HandleExcessInputs(uint64_t originatorGuid, int originatorDepth,
													 Ref<DrawnObject> mainOutput,
													 Def<MatchObjectDefinition> inputDefinition) {
	Vec2 place = mainOutput->Position2D();
	// Each extra is a fresh roll with its full list, first name included. With 8 inputs this runs
	// once and the bonus loop once, which makes three rolls with the main one.
	for (int i = 0; i < m_extraMatchTriples; i++)
		Update_Matching_HandleChanceDrops(originatorGuid, originatorDepth, RollOutputs(*inputDefinition), place);
	for (int i = 0; i < m_bonusMatchOutputsFrom5Matches; i++) {
		Ref<DrawnObject> bonus =
			Update_Matching_HandleChanceDrops(originatorGuid, originatorDepth, RollOutputs(*inputDefinition), place);
		if (bonus) {
			TreatAsBonusDrop(bonus);
			if ((Game::InAHomeArea() || Game::InAnEventArea()) && HwProgressionDupeController::Exists())
				HwProgressionDupeController::Instance()->CreateCase(bonus);
		}
		// The action counts for each bonus five, even if its roll gave nothing.
		GameActionHandler::RegisterAction(GameActionTypeID::Match5Plus, this, 1);
	}
	// Leftovers are new objects of the input kind. They join the chain by guid but aren't marked
	// as created by a match, get no depth and add no dragon power.
	for (int i = 0; i < m_matchObjectRemainders; i++) {
		Ref<DrawnObject> leftover = CreateAtPointAndSwoopToFreeCell(inputDefinition->PrefabName, place);
		leftover->IsLeftoverFromMatch = true;
		leftover->MatchChainOriginatorGuid = originatorGuid;
		ChainMatchInfo::MatchOutputCreated(leftover);
	}
}

void DrawnObject::HandletDragonPowerDeltaForCurrentMatch(Ref<DrawnObject> newObject) {
	// If the results hold 10 power and three inputs of 2 were used, the gain is 4. No text is
	// shown for a gain of zero or a loss.
	int gain = m_dragonPowerCreatedInMatch - NumItemsUsedInMatch() * Definition->DragonPower;
	if (gain >= 1)
		Globals::Specific_ThrowDragonPowerFloatingText(newObject, gain);
}
