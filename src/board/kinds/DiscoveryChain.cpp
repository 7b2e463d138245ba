/*
 * Sorts kinds into merge progressions and answers which kind comes next, which has a given
 * position and whether a chain has been discovered. AddToChain finds or opens the chain in the
 * shared map, and Add fills the slot. Positions count from 1, array places from 0. ChainSize
 * counts filled slots, so it equals the last position only in a chain without gaps.
 */
#include "board/kinds/DiscoveryChain.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "foundation/MakeDef.h"
#include "foundation/Reports.h"
#include "foundation/text/LanguageManager.h"

UberDictionary<std::string, engine::Def<DiscoveryChain>> DiscoveryChain::DiscoveryChains{"Discovery Chains",
																						 "DiscoveryChain"};

using engine::Def;

Def<DiscoveryChain> DiscoveryChain::AddToChain(Def<MatchObjectDefinition> def) {
	if (!def->HasChain)
		return nullptr;
	Def<DiscoveryChain> *known = DiscoveryChains.TryGetValue(def->EnglishChainName);
	Def<DiscoveryChain> chain = known ? *known : nullptr;
	// Only position 1 opens a chain, so the first kind of a chain must be added before the others.
	// A kind with position 2 that comes earlier ends in the error below.
	if (!chain && def->ChainPosition == 1) {
		chain = MakeDef<DiscoveryChain>();
		DiscoveryChains.Add(def->EnglishChainName, chain);
	}
	if (!chain || def->ChainPosition < 1 || def->ChainPosition > k_MAX_CHAIN_PLANNED_FOR) {
		Globals::ReportError("Object " + def->PrefabName + " has no place in its discovery chain: " +
							 engine::ToText(def->ChainPosition) + " in " + def->EnglishChainName);
		return nullptr;
	}
	chain->Add(def);
	return chain;
}

void DiscoveryChain::Add(Def<MatchObjectDefinition> def) {
	// Position 1 goes to place 0. The reference lets the assignment below write into the array
	// itself.
	Def<MatchObjectDefinition> &slot = Chain.at(size_t(def->ChainPosition - 1));
	// On a clash the first kind keeps its slot and the size stays as it was.
	if (slot) {
		Globals::ReportError("An object wants to have the same position in a discovery chain as another object: " +
							 def->Name() + ". Fix this error in Object Definition data!");
		return;
	}
	slot = def;
	ChainSize++;
}

Def<MatchObjectDefinition> DiscoveryChain::GetNextAfter(Def<MatchObjectDefinition> afterThisObject) const {
	int position = afterThisObject->ChainPosition;
	// The 1-based position is also the array place of the next kind: position 3 reads place 3,
	// which holds position 4. The last kind, whose position equals ChainSize, gets null.
	return position >= 0 && position < ChainSize ? Chain.at(size_t(position)) : nullptr;
}

Def<MatchObjectDefinition> DiscoveryChain::GetChainSiblingAtIndex(Def<MatchObjectDefinition> def,
																  int chainOrder1Based) {
	// No kind or an unknown chain gives null quietly, whereas a position outside the chain is
	// reported.
	Def<DiscoveryChain> *chain = def ? DiscoveryChains.TryGetValue(def->EnglishChainName) : nullptr;
	if (!chain)
		return nullptr;
	if (chainOrder1Based < 1) {
		Globals::ReportError("DiscoveryChain::GetChainSiblingAtIndex() was given a chainOrder1Based that was 0, which "
							 "is not allowed. These are 1-based. In chain: " +
							 def->EnglishChainName);
		return nullptr;
	}
	if (chainOrder1Based > (*chain)->ChainSize) {
		Globals::ReportError("DiscoveryChain::GetChainSiblingAtIndex() was given a chainOrder1Based that was greater "
							 "than the size of the chain: " +
							 engine::ToText(chainOrder1Based) + " in chain: " + def->EnglishChainName);
		return nullptr;
	}
	return (*chain)->Chain.at(size_t(chainOrder1Based - 1));
}

bool DiscoveryChain::IsDiscoveredBreed(std::string_view chainLocKey) {
	// The chains are kept under English names, so the key is turned into English whatever language
	// is shown.
	Def<DiscoveryChain> *chain = DiscoveryChains.TryGetValue(LanguageManager::GetEnglish(chainLocKey));
	if (!chain)
		return false;
	for (int i = 0; i < (*chain)->ChainSize; i++) {
		Def<MatchObjectDefinition> kind = (*chain)->Chain.at(size_t(i));
		// One such kind is enough. An egg counts only while it is just discovered; once plainly
		// Discovered, it no longer does.
		if (kind && (kind->m_discoveryState == DiscoveryItemStateID::JustDiscoveredAndUnlockable ||
					 (kind->m_discoveryState == DiscoveryItemStateID::Discovered && !kind->IsEgg)))
			return true;
	}
	return false;
}
