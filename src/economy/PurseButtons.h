#pragma once

#include "engine/core/Component.h"

// The bars of the purse are buttons: each opens the dialog that tells about its currency.

class Component_Lumo_Button_Coins : public engine::Component {
public:
	void Event_ButtonPressed();
	static void Describe(engine::Description<Component_Lumo_Button_Coins> &d);
};

class Component_Lumo_Button_Stones : public engine::Component {
public:
	void Event_ButtonPressed();
	static void Describe(engine::Description<Component_Lumo_Button_Stones> &d);
};

class Component_Lumo_Button_Energy : public engine::Component {
public:
	void Event_ButtonPressed();
	static void Describe(engine::Description<Component_Lumo_Button_Energy> &d);
};
