#pragma once

#include "engine/core/Component.h"
#include "ui/dialogs/ModalDialogDefinition.h"

#include <vector>

namespace engine {
class Button;
class Grid;
class Label;
} // namespace engine

class CRMRedeemModalDefintion;
class Component_Lumo_DrawnObjectIcon;
class DrawnObject;

// One tile of the gift dialog: a kind of object, and how many of it there are.
class CRMRedeemItemModalElement : public engine::Component {
public:
	// An id that names no kind is shown as it is, without a picture.
	void Init(const std::string &id, int amount);
	// Keeps the picture inside the dialog's window, whatever the value.
	void ActivateMask(bool value);

	static void Describe(engine::Description<CRMRedeemItemModalElement> &d);

private:
	engine::Ref<engine::Label> ItemName;
	engine::Ref<engine::Label> ItemCount;
	engine::Ref<DrawnObject> m_itemDrawnObject;
	engine::Ref<Component_Lumo_DrawnObjectIcon> itemIcon;
};

// Shows the objects of gifts, three tiles a page. However the player closes it, they get them.
class CRMRedeemItemModal : public engine::Component, public IModalDialog {
public:
	enum class Direction { Left, Right };

	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void NavigateItem(Direction direction);
	void RedeemItems();
	void RemoveAllItems();
	void ActivateMask();
	void SendHwAnalyticEvent(const std::string &type);

	static void Describe(engine::Description<CRMRedeemItemModal> &d);

private:
	void Awake() override;
	void Update() override;
	void TurnLeft() { NavigateItem(Direction::Left); }
	void TurnRight() { NavigateItem(Direction::Right); }
	void EndTurn() { _isTweening = false; }
	bool CanTurn(Direction direction) const;
	void LayOutTiles();
	void ShowArrows();

	engine::Ref<engine::Button> leftButton;
	engine::Ref<engine::Button> rightButton;
	engine::Ref<engine::Button> redeemButton;
	engine::Ref<engine::Button> closeButton;
	engine::Ref<engine::Grid> grid;
	std::vector<engine::Ref<CRMRedeemItemModalElement>> Lumo_MenuItems;
	std::shared_ptr<CRMRedeemModalDefintion> _definition;
	bool _isTweening = false;
	int _pageIndex = 0;
	// A tile shows while it stands between these two, as seen from the grid.
	float _leftEdgePos = 0;
	float _rightEdgePos = 0;
};
