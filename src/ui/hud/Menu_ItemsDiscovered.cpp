#include "ui/hud/Menu_ItemsDiscovered.h"

#include "app/Game.h"
#include "board/kinds/DiscoveryChain.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/Log.h"
#include "engine/widgets/Label.h"
#include "foundation/NotBuilt.h"
#include "ui/hud/DiscoveryMenuDefinition.h"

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

void Menu_ItemsDiscovered::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	auto *record = dynamic_cast<DiscoveryMenuDefinition *>(definition.get());
	if (!record)
		return;
	NotBuilt("screen"); // A list of names stands in for the rows.
	std::string names;
	for (engine::Def<MatchObjectDefinition> kind : record->Definition->ChainObj->Chain) {
		if (!kind)
			break;
		bool isKnown = kind == record->Definition || kind->m_discoveryState > DiscoveryItemStateID::Undiscovered;
		names += (names.empty() ? "" : "\n") + (isKnown ? kind->InfoPanelHeadlineText() : "?");
	}
	m_labelChain->SetText(record->Definition->ChainName());
	m_labelKinds->SetText(names);
}

void Menu_ItemsDiscovered::Describe(engine::Description<Menu_ItemsDiscovered> &d) {
	d.Field("m_labelChain", &Menu_ItemsDiscovered::m_labelChain);
	d.Field("m_labelKinds", &Menu_ItemsDiscovered::m_labelKinds);
}
REGISTER_COMPONENT(Menu_ItemsDiscovered)
