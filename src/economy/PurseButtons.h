#pragma once

#include "engine/core/Component.h"

// The bars of the purse are buttons: each opens the dialog that tells about its currency.

// The bar of the coins.
class Component_Lumo_Button_Coins : public engine::Component {
public:
	void Event_ButtonPressed();
	static void Describe(engine::Description<Component_Lumo_Button_Coins> &d);
};

// The bar of the stone bricks.
class Component_Lumo_Button_Stones : public engine::Component {
public:
	void Event_ButtonPressed();
	static void Describe(engine::Description<Component_Lumo_Button_Stones> &d);
};

// The bar of the energy.
class Component_Lumo_Button_Energy : public engine::Component {
public:
	void Event_ButtonPressed();
	static void Describe(engine::Description<Component_Lumo_Button_Energy> &d);
};
