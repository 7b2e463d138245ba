#include "ui/hud/Menu_ItemsDiscovered.h"

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"

void Menu_ItemsDiscovered::TryItemDiscovered(engine::Ref<DrawnObject> object) {
	MatchObjectDefinition &kind = *object->Definition;
	if (Game::InLevelOrHome() && kind.ChainObj && kind.m_discoveryState < DiscoveryItemStateID::JustDiscoveredAndUnlockable)
		kind.m_discoveryState = DiscoveryItemStateID::JustDiscoveredAndUnlockable;
}
