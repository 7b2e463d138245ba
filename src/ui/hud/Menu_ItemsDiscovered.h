#pragma once

#include "engine/core/Component.h"
#include "ui/dialogs/ModalDialogDefinition.h"

#include <vector>

class Component_Lumo_UITransition;
class DrawnObject;
class ScrollItem_ItemDiscovered;
namespace engine {
class CenterOnChild;
class Grid;
class Label;
} // namespace engine

// The menu that shows a chain from left to right: the kinds that the player has discovered, question marks for the
// others, and a bauble to tap for one that is new. It also keeps the list of those new ones.
class Menu_ItemsDiscovered : public engine::Component, public IModalDialog {
public:
	using Kind = engine::Def<MatchObjectDefinition>;

	// The kinds that wait to be unlocked, each once and in the order in which they were found.
	static std::vector<Kind> NewDiscoveryList;
	static void AddToNewDiscoveryList(Kind definition);
	// Tells the player of an object that is the first of its kind.
	static void TryItemDiscovered(engine::Ref<DrawnObject> object);

	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void AddAllItems(Kind discoveredItem);
	void FocusScrollViewOnItem(Kind focusOn);
	void ClearAllItems();
	void CloseAndClear();

	static void Describe(engine::Description<Menu_ItemsDiscovered> &d);

	// The elements of the list, in the order of the chain.
	std::vector<engine::Ref<ScrollItem_ItemDiscovered>> GridChildren;

private:
	void Awake() override;
	void Update() override;
	void OnDestroy() override;
	void SetHideCallbacks(const engine::Callback<> &callback);

	engine::Ref<Component_Lumo_UITransition> m_transitioner;
	engine::Ref<engine::Label> m_labelChain;
	engine::Ref<engine::Grid> m_grid;
	engine::Ref<engine::CenterOnChild> m_centerOnChild;
	engine::Ref<engine::SceneObject> m_headerDiscovery;
	engine::Ref<engine::SceneObject> m_headerChainInfo;
	bool m_needsLayoutRefresh = false;
	Kind m_itemToFocusOnDuringRefresh;
};
