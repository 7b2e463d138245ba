#pragma once

#include "engine/core/Component.h"
#include "ui/dialogs/ModalDialogDefinition.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {
class Grid;
class Label;
class ScrollView;
class Template;
class UISprite;
} // namespace engine

class DragonBookController;
class DragonBookItemView;
class DragonBookTabView;

// The screen of the dragon book: a row of ribbons, one for each breed, over the cards of the chosen one. It knows
// nothing of the game; its controller fills it. It is kept from one opening to the next, until the scene ends.
class DragonBookView : public engine::Component, public IModalDialog {
public:
	using Tab = engine::Ref<DragonBookTabView>;
	using Card = engine::Ref<DragonBookItemView>;

	static constexpr const char *k_templateName = "ModalDragonBook_v2";

	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void OnClose();

	const std::vector<Tab> &InstantiateTabs(int count);
	// Only a discovered tab can be chosen. The answer is the one that is active then.
	Tab SwitchTab(Tab tabView);
	const std::vector<Tab> &GetTabs() const { return tabs; }
	Tab GetActiveTab() const { return activeTab; }
	Tab GetTab(const std::string &id) const;
	Tab GetTab(int index) const { return tabs.at(size_t(index)); }

	void ClearItems();
	const std::vector<Card> &InstantiateItems(int count);
	const std::vector<Card> &RefreshItems(int count);
	const std::vector<Card> &GetItems() const { return items; }
	Card GetItem(uint64_t guid) const;

	void SetStats(int dragonPower, int discovered);
	void SetStrip(const std::string &name);
	// The frame of the card that shows its rarity. A common breed has none.
	static engine::Ref<engine::SceneObject> GetRarityFrameObject(Card card);
	// The gleam on the frames follows the device.
	void UpdateGyroTextures(Card card);

	static void Describe(engine::Description<DragonBookView> &d);

private:
	void OnEnable() override;
	void OnDisable() override;
	void OnDestroy() override;

	engine::Ref<engine::Template> tabPrefab;
	engine::Ref<engine::Template> itemPrefab;
	engine::Ref<engine::UISprite> stripSprite;
	// Tabs and cards are the children of these two.
	engine::Ref<engine::Grid> tabGrid;
	engine::Ref<engine::Grid> contentGrid;
	engine::Ref<engine::Label> discoveriesLabel;
	engine::Ref<engine::Label> dragonPowerLabel;
	engine::Ref<engine::ScrollView> contentScrollView;

	std::vector<Tab> tabs;
	std::vector<Card> items;
	Tab activeTab;
	std::shared_ptr<DragonBookController> _controller;
};
