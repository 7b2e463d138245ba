#pragma once

#include "engine/core/Component.h"

// What the HUD's buttons for shops and offers do. Templates bind their buttons to it.
class Component_UIButtonEventHandler : public engine::Component {
public:
	void UberShop_Buton_Pressed();
	void BuildButton_Pressed();
	void ShopButton_Pressed();
	void EggShopButton_Pressed();
	void EggBankButton_Pressed();
	void DragonBookButton_Pressed();
	void GachaButton_Pressed();
	void Land2TimedOffer_Pressed();
	// Boosters belonged to competition events, which are over for good.
	void BoosterShovel_Pressed();
	void BoosterBomb_Pressed();
	void BoosterSwapper_Pressed();

	static void Describe(engine::Description<Component_UIButtonEventHandler> &d);
};
