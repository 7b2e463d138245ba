#pragma once

#include "engine/core/Vector.h"
#include "foundation/collections/UberDictionary.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class DrawnObject;

// A running chain of merges, each set off by an output of the one before. It knows which outputs may still merge; when
// the last of them has settled, the chain ends, with a text for two merges or more.
class ChainMatchInfo {
public:
	// The running chains, by the GUIDs of the objects that started them.
	static UberDictionary<uint64_t, std::shared_ptr<ChainMatchInfo>> ChainMatchInfos;

	static void MasterCreatedAMatch(engine::Ref<DrawnObject> masterDrawnObject, std::string_view masterPrefabName);
	static void MatchOutputCreated(engine::Ref<DrawnObject> drawnObjectOutput);
	static void MatchLeaderRetired(engine::Ref<DrawnObject> matchLeaderToRetire);
	static void ObjectFailedToChain(engine::Ref<DrawnObject> drawnObject);
	static void PingFromNonMatchableMatchOutput(engine::Ref<DrawnObject> drawnObject);
	static void PingFromDyingMatchSlaveInput(engine::Ref<DrawnObject> m_dyingMatchInput);
	static bool VerifyGUID(uint64_t guid, bool printErrors);
	static void CheckForChainEnd(std::shared_ptr<ChainMatchInfo> chainInfo);
	// The term of a text for a chain of that length: one of three.
	static std::string k_chainStrings(int row, int column);

	ChainMatchInfo(uint64_t originatorGuid, std::string originatorPrefabName)
		: MatchOriginatorGUID(originatorGuid), OriginatorPrefabName(std::move(originatorPrefabName)) {}
	void ChainEndCelebration();
	void IncrementMatches() { ChainCount++; }

	uint64_t MatchOriginatorGUID;
	std::string OriginatorPrefabName;
	engine::Vec3 MostRecentMatchLeaderPosition;
	int ChainCount = 0;
	std::vector<engine::Ref<DrawnObject>> m_activePotentialMatchers;
};
