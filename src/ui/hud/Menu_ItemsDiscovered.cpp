#include "ui/hud/Menu_ItemsDiscovered.h"

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Log.h"
#include "foundation/NotBuilt.h"

std::vector<engine::Def<MatchObjectDefinition>> Menu_ItemsDiscovered::NewDiscoveryList;

void Menu_ItemsDiscovered::AddToNewDiscoveryList(engine::Def<MatchObjectDefinition> definition) {
	if (definition->HasChain)
		NewDiscoveryList.push_back(definition);
	else
		engine::Log::Error("Tried to add item to discovery list without a chain: prefab=" + definition->PrefabName);
}

void Menu_ItemsDiscovered::TryItemDiscovered(engine::Ref<DrawnObject> object) {
	NotBuilt("screen");
	MatchObjectDefinition &kind = *object->Definition;
	if (Game::InLevelOrHome() && kind.ChainObj &&
		kind.m_discoveryState < DiscoveryItemStateID::JustDiscoveredAndUnlockable)
		kind.m_discoveryState = DiscoveryItemStateID::JustDiscoveredAndUnlockable;
}
