#pragma once

#include "ui/dialogs/ModalDialogDefinition.h"

// Why the menu was opened: for something new, or from the info bar.
enum class DiscoveryMenuTypeID { Discovery, ChainInfo };

// Asks for the menu that shows the whole chain of a kind, centred on that kind.
class DiscoveryMenuDefinition : public ModalDialogDefinition {
public:
	DiscoveryMenuDefinition(engine::Def<MatchObjectDefinition> definition, DiscoveryMenuTypeID type)
		: ModalDialogDefinition("ModalDiscovery"), Definition(definition), Type(type) {}

	engine::Def<MatchObjectDefinition> Definition;
	DiscoveryMenuTypeID Type;
};
