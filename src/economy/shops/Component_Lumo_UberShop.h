#pragma once

#include "engine/core/Component.h"
#include "engine/time/DateTime.h"

#include <string>
#include <vector>

class Component_Lumo_CloseWithBackButton;
namespace engine {
class Label;
}

// One tab of the shop panel.
class Component_Lumo_UberShop_Tab : public engine::Component {
public:
	void SetSelected(bool isSelected);
	void SetIsDisabled(bool isDisabled);

	static void Describe(engine::Description<Component_Lumo_UberShop_Tab> &d);

	engine::Ref<engine::SceneObject> SelectedSprite;
	engine::Ref<engine::SceneObject> Arrow;
	engine::Ref<engine::SceneObject> Icon;
	// A tab may lack these three.
	engine::Ref<engine::SceneObject> NewItemSashSelected;
	engine::Ref<engine::SceneObject> NewItemSashDeselected;
	engine::Ref<engine::SceneObject> LockedContainer;
};

// The one panel behind the shop button, with a tab for each shop. The first four open a page of the panel; the gem
// store and the offers are menus of their own, which close the panel and bring it back.
class Component_Lumo_UberShop : public engine::Component {
public:
	enum Tab { TIMED_SHOP, EGGS, CHESTS, BUILD, GEM_STORE, OFFERS, TAB_COUNT };

	// Opens on the remembered tab, or on the first that is active.
	void Show();
	// Called by a menu that gives way to the panel again. The panel stays closed when it has no page to show.
	void ShowAgain();
	void CloseShopClicked();
	bool IsShowing() const;
	void OnTabClicked(int index);
	void SetTabActive(int index, bool isActive);
	void ShowBuildTab() { OnTabClicked(BUILD); }
	void RefreshAllPips();

	static bool GetIsActiveAtIndex(int index);
	static int GetPipCountAtIndex(int index);
	static int GetNewItemCountAtIndex(int index);
	static std::string FormatTime(engine::TimeSpan span);

	static void Describe(engine::Description<Component_Lumo_UberShop> &d);

	// The page that the player has chosen last.
	static inline int currentTabIndex = TIMED_SHOP;

	engine::Ref<engine::Label> MirtCountdownText;
	std::vector<engine::Ref<Component_Lumo_UberShop_Tab>> TabButtons;
	// Shows while no purchase can be made.
	engine::Ref<engine::SceneObject> lockIcon;
	// Says why no page shows, after a tap on one of the last two tabs.
	engine::Ref<engine::Label> m_note;

private:
	void Awake() override;
	void Update() override;
	void OnDestroy() override;
	// The tab that the panel opens on.
	static int FirstTab();
	void HidePages();
	void OpenPage(int index);
	void OpenGemStore();
	void OpenOffers();
	void ShowNote(const char *term);

	// The page that shows now, which need not be the remembered one. -1 is none.
	int m_openTab = -1;
	engine::Ref<Component_Lumo_CloseWithBackButton> m_closer;
};
