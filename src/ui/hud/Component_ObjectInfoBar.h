#pragma once

#include "engine/core/Component.h"

#include <string>

class Component_Lumo_UITransition;
class DrawnObject;
class MatchObjectDefinition;
namespace engine {
class Button;
class Label;
class UISprite;
class Widget;
} // namespace engine

// The bar that tells what the selected object is, with buttons that use it, sell it and show its chain. The player can
// put the bar away, and that choice is saved.
class Component_ObjectInfoBar : public engine::Component {
public:
	// The board tells the scene's bar. In a scene without one these do nothing.
	static void ShowFor(engine::Ref<DrawnObject> selectedObject);
	// Any deselection empties the bar, whichever object it shows.
	static void ObjectDeselected(engine::Ref<DrawnObject> deselectedObject);
	static void UpdateActionButtonState();

	// Shows a kind without an object: nothing can be sold then.
	void ShowForDefinition(engine::Def<MatchObjectDefinition> definition);
	void ClearInfo();
	void UpdateVisibilityOfInfoBarBasedOnCurrentState(bool playOpenCloseSound);
	// Does what a tap on the object does, unless it stands on dead land or beside the board.
	void TryTriggerObjectAction();

	// Buttons
	void ShowHideButtonPressed();
	void DragonPowerClicked();
	void TrashSellButtonClicked();
	void ObjectChainInfoButtonClicked();

	static void Describe(engine::Description<Component_ObjectInfoBar> &d);

	// The bar with the button that puts it away.
	engine::Ref<engine::Widget> WholeBar;
	engine::Ref<engine::Widget> ObjectInfoPanel;
	engine::Ref<engine::Label> ObjectName;
	// A name lies on this plate; the hint of the empty bar stands in the middle without it.
	engine::Ref<engine::SceneObject> NamePlate;
	engine::Ref<engine::Label> ObjectDesc;
	engine::Ref<engine::Button> Button_Action;
	engine::Ref<engine::Label> Button_Action_Text;
	engine::Ref<engine::Button> Button_Sell;
	engine::Ref<engine::UISprite> SellIcon;
	engine::Ref<engine::UISprite> TrashIcon;
	engine::Ref<engine::Label> Button_Sell_Amount;
	engine::Ref<engine::Label> Label_SellText;
	engine::Ref<engine::SceneObject> DragonPowerContainer;
	engine::Ref<engine::Label> Label_DragonPower;
	engine::Ref<engine::SceneObject> ShowHideButton_LeftArrow;
	engine::Ref<engine::SceneObject> ShowHideButton_RightArrow;
	engine::Ref<engine::SceneObject> ChainInfoButton_ForDragons;
	engine::Ref<engine::SceneObject> ChainInfoButton_ForNonDragons;

private:
	void Awake() override;
	void Update() override;
	void MakeRoomForTips();
	void Fill(engine::Ref<DrawnObject> object);
	void ShowTexts(const MatchObjectDefinition &kind, const std::string &description);
	void ShowNamePlate(bool isShown);
	void ShowActionButton();
	void ShowSale(bool isSellable, int value);
	void HideObjectButtons();

	static inline engine::Ref<Component_ObjectInfoBar> s_sceneBar;

	engine::Ref<DrawnObject> m_activeInfoObject;
	engine::Ref<Component_Lumo_UITransition> m_UITransition;
};
