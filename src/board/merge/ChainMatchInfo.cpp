/*
 * Follows chains of merges from the first merge to the moment when no output can continue them. A
 * merge creates or lengthens the chain, its matchable outputs go on the pending list, and the
 * other calls take objects off that list or ask whether it is empty. CheckForChainEnd then shows
 * the text, drops the chain from the shared dictionary and plays the event sound. Outputs must be
 * registered before their leader retires or any check is made, or the chain would end too early.
 */
#include "board/merge/ChainMatchInfo.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "foundation/DEBUG.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/values/Chance.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/FloatingText.h"

#include <algorithm>

UberDictionary<uint64_t, std::shared_ptr<ChainMatchInfo>> ChainMatchInfo::ChainMatchInfos{"ChainMatchInfos",
																						  "ChainMatchInfo"};

using engine::Ref;
using engine::ToText;

namespace {

constexpr int MIN_COMBO = 2;
constexpr int LAST_TEXT_ROW = 8;
constexpr int LAST_TEXT_COLUMN = 2;
constexpr float TEXT_DEPTH = -2;

// The chain that it belongs to, or none.
std::shared_ptr<ChainMatchInfo> ChainOf(const DrawnObject &object) {
	// Objects find their chain by the GUID they carry, not by a pointer, so a chain that has
	// already ended simply gives null.
	auto *chain = ChainMatchInfo::ChainMatchInfos.TryGetValue(object.MatchChainOriginatorGuid);
	return chain ? *chain : nullptr;
}

bool Remove(std::vector<Ref<DrawnObject>> &list, Ref<DrawnObject> object) {
	return std::erase(list, object) > 0;
}

// Points come in when a chain ends during an event that counts them.
void PlayEventSound(int chainCount) {
	if (!HwEventManager::eventDefinition ||
		HwEventManager::eventDefinition->GetEventType() != HwEventType::MergeCombo || chainCount < MIN_COMBO)
		return;
	// A chain of 2 and one of 3 have their own sounds; 4 and more share the last.
	AudioManager::Play(chainCount == 2   ? &AudioManager::SFX_PointsEarned_Short_2
					   : chainCount == 3 ? &AudioManager::SFX_PointsEarned_Medium
										 : &AudioManager::SFX_PointsEarned_Long_2);
}

void LogRemainingChains() {
	for (const auto &[guid, chain] : ChainMatchInfo::ChainMatchInfos) {
		std::string text = ">>> Remaining Match Chain Info for originator: " + chain->OriginatorPrefabName +
						   "; it has " + ToText(chain->m_activePotentialMatchers.size()) +
						   " lingering objects in the potential match list.";
		// An object may be gone while its reference is still listed; it is then printed as empty
		// braces.
		for (Ref<DrawnObject> object : chain->m_activePotentialMatchers)
			text += "\n{" + (object ? object->Definition->PrefabName : "") + "}";
		Globals::LogCorvaMessage(text);
	}
}

} // namespace

std::string ChainMatchInfo::k_chainStrings(int row, int column) {
	// Row 3 and column 1 give "Misc/Combo_3B".
	return "Misc/Combo_" + ToText(row) + char('A' + column);
}

bool ChainMatchInfo::VerifyGUID(uint64_t guid, bool printErrors) {
	if (guid != DrawnObject::k_NO_GUID)
		return true;
	if (printErrors)
		Globals::ReportError("Got an object in ChainMatchInfo that has an invalid match originator guid.");
	return false;
}

void ChainMatchInfo::MasterCreatedAMatch(Ref<DrawnObject> masterDrawnObject, std::string_view masterPrefabName) {
	uint64_t guid = masterDrawnObject->MatchChainOriginatorGuid;
	// An object without a chain GUID starts a new chain under its own GUID. If object 7 merges,
	// chain 7 is made with a count of 1; when an output that carries 7 leads the next merge, the
	// same chain is found and counts 2.
	if (guid == DrawnObject::k_NO_GUID)
		guid = masterDrawnObject->m_guid;
	// This is a reference to the dictionary's own slot, so filling it below also stores the new
	// chain.
	std::shared_ptr<ChainMatchInfo> &chain = ChainMatchInfos.GetOrAdd(guid);
	if (!chain)
		chain = std::make_shared<ChainMatchInfo>(guid, std::string(masterPrefabName));
	chain->MostRecentMatchLeaderPosition = masterDrawnObject->m_root->Position();
	chain->ChainCount++;
}

void ChainMatchInfo::MatchOutputCreated(Ref<DrawnObject> drawnObjectOutput) {
	// Outputs that can't merge are never put on the list, as nothing would take them off in their
	// turn and the chain would not end.
	if (!drawnObjectOutput->Definition->Matchable() || !VerifyGUID(drawnObjectOutput->MatchChainOriginatorGuid, true))
		return;
	std::shared_ptr<ChainMatchInfo> chain = ChainOf(*drawnObjectOutput);
	if (!chain)
		return;
	auto &pending = chain->m_activePotentialMatchers;
	if (std::ranges::find(pending, drawnObjectOutput) == pending.end())
		pending.push_back(drawnObjectOutput);
	else
		Globals::ReportError(
			"In ChainMatchInfo::MatchOutputCreated(), trying to add the same drawnObjectOutput a 2nd time "
			"to the chainInfo.m_activePotentialMatchers list!");
}

// Its outputs are on the list by now, so the chain can't end by this.
void ChainMatchInfo::MatchLeaderRetired(Ref<DrawnObject> matchLeaderToRetire) {
	// The leader of a chain's first merge may carry no chain GUID and was never an output, so this
	// is no error and nothing is reported.
	if (!VerifyGUID(matchLeaderToRetire->MatchChainOriginatorGuid, false))
		return;
	std::shared_ptr<ChainMatchInfo> chain = ChainOf(*matchLeaderToRetire);
	if (!chain)
		Globals::ReportError("In ChainMatchInfo::MatchLeaderRetired(), the match leader to retire doesn't have an "
							 "originator guid that that's in the match info list.");
	else if (!Remove(chain->m_activePotentialMatchers, matchLeaderToRetire))
		Globals::ReportError(
			"In ChainMatchInfo::MatchLeaderRetired(), trying to retire a match leader that isn't even in "
			"the ChainInfo object.");
}

void ChainMatchInfo::ObjectFailedToChain(Ref<DrawnObject> drawnObject) {
	if (!VerifyGUID(drawnObject->MatchChainOriginatorGuid, true))
		return;
	std::shared_ptr<ChainMatchInfo> chain = ChainOf(*drawnObject);
	if (!chain) {
		Globals::ReportError(
			"In ChainMatchInfo::ObjectFailedToChain(), the drawnObject doesn't have an originator guid "
			"that that's in the match info list.");
	} else if (!Remove(chain->m_activePotentialMatchers, drawnObject)) {
		Globals::ReportError(
			"In ChainMatchInfo::ObjectFailedToChain(), trying to remove a drawnObject that isn't even in "
			"the ChainInfo object.");
	} else {
		// Cleared so that a later merge led by this object starts a chain of its own instead of
		// looking for this one.
		drawnObject->MatchChainOriginatorGuid = DrawnObject::k_NO_GUID;
		CheckForChainEnd(chain);
	}
}

void ChainMatchInfo::PingFromNonMatchableMatchOutput(Ref<DrawnObject> drawnObject) {
	// The object itself was never pending. The check is for a merge that left nothing matchable,
	// where no other output would bring the chain to its end.
	if (std::shared_ptr<ChainMatchInfo> chain = ChainOf(*drawnObject))
		CheckForChainEnd(chain);
}

// An output may be used up by a merge before its own turn came.
void ChainMatchInfo::PingFromDyingMatchSlaveInput(Ref<DrawnObject> m_dyingMatchInput) {
	if (std::shared_ptr<ChainMatchInfo> chain = ChainOf(*m_dyingMatchInput)) {
		// The result is ignored, since an input that carries the GUID need not be on the list any
		// more.
		Remove(chain->m_activePotentialMatchers, m_dyingMatchInput);
		CheckForChainEnd(chain);
	}
}

// The pointer is taken by value, which keeps the chain alive after its removal from the
// dictionary; the count is still read for the sound.
void ChainMatchInfo::CheckForChainEnd(std::shared_ptr<ChainMatchInfo> chainInfo) {
	if (!chainInfo->m_activePotentialMatchers.empty())
		return;
	if (DEBUG::PrintMatchChains)
		Globals::LogCorvaMessage("[" + ToText(chainInfo->ChainCount) + "] Match Chain Length from Originator [" +
								 chainInfo->OriginatorPrefabName +
								 "] for guid: " + ToText(chainInfo->MatchOriginatorGUID));
	chainInfo->ChainEndCelebration();
	ChainMatchInfos.Remove(chainInfo->MatchOriginatorGUID);
	PlayEventSound(chainInfo->ChainCount);
	if (DEBUG::CheckErrors_ThisIsASlowOperation)
		LogRemainingChains();
}

void ChainMatchInfo::ChainEndCelebration() {
	if (ChainCount < MIN_COMBO)
		return;
	engine::Vec3 place = MostRecentMatchLeaderPosition;
	place.z = TEXT_DEPTH;
	// Longer chains share the texts of the last row: a chain of 11 takes its term from row 8, but
	// the real count of 11 is still passed on.
	FloatingText::CreateChainText(
		k_chainStrings(std::min(ChainCount, LAST_TEXT_ROW), Globals::RandomInt(0, LAST_TEXT_COLUMN)), ChainCount,
		place);
}
