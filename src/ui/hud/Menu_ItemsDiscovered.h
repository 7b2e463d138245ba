#pragma once

#include "engine/core/Component.h"
#include "ui/dialogs/ModalDialogDefinition.h"

#include <vector>

class DrawnObject;
namespace engine {
class Label;
}

// The menu that shows a chain: the kinds that the player has discovered, and question marks for the others.
class Menu_ItemsDiscovered : public engine::Component, public IModalDialog {
public:
	// The kinds whose discovery has not been looked at yet.
	static std::vector<engine::Def<MatchObjectDefinition>> NewDiscoveryList;
	static void AddToNewDiscoveryList(engine::Def<MatchObjectDefinition> definition);
	// Tells the player of an object that is the first of its kind.
	static void TryItemDiscovered(engine::Ref<DrawnObject> object);

	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;

	static void Describe(engine::Description<Menu_ItemsDiscovered> &d);

private:
	engine::Ref<engine::Label> m_labelChain;
	engine::Ref<engine::Label> m_labelKinds;
};
