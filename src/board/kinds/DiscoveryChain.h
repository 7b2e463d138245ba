#pragma once

#include "foundation/collections/UberDictionary.h"

#include <array>
#include <string>
#include <string_view>

class MatchObjectDefinition;

// The kinds of one progression in the order in which they merge into each other.
class DiscoveryChain {
public:
	static constexpr int k_MAX_CHAIN_PLANNED_FOR = 18;
	// All chains by their English names.
	static UberDictionary<std::string, engine::Def<DiscoveryChain>> DiscoveryChains;

	static engine::Def<DiscoveryChain> AddToChain(engine::Def<MatchObjectDefinition> def);
	static engine::Def<MatchObjectDefinition> GetChainSiblingAtIndex(engine::Def<MatchObjectDefinition> def,
																	 int chainOrder1Based);
	static bool IsDiscoveredBreed(std::string_view chainLocKey);

	void Add(engine::Def<MatchObjectDefinition> def);
	engine::Def<MatchObjectDefinition> GetNextAfter(engine::Def<MatchObjectDefinition> afterThisObject) const;

	// The kinds in their order, beginning with position 1. A gap holds none.
	std::array<engine::Def<MatchObjectDefinition>, k_MAX_CHAIN_PLANNED_FOR> Chain;
	int ChainSize = 0;
};
