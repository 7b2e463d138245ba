#include "ui/menus/Component_Lumo_BringHomeMenu.h"

#include "economy/Currencies.h"
#include "engine/core/Description.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UITouch.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <utility>

using Menu = Component_Lumo_BringHomeMenu;
using Hud = InLevel_UIEventHandler;

Menu::Rows Menu::Lumo_MenuItems;

void Menu::UpdateNumSelected(int delta) {
	s_numSelected += delta;
	Hud::Instance()->BringHomeMenu_SelectedObjectCount->SetText(engine::ToText(s_numSelected) + "/" +
																engine::ToText(Lumo_MenuItems.size()));
}

void Menu::HideMenu() {
	s_isOpen = false;
	Hud::Instance()->BringHomeMenu_Container->Get<Component_Lumo_UITransition>()->HideWithParams(false);
}

void Menu::SceneChangeCleanup() {
	// A choice that was never made costs nothing.
	if (GemsOnHold > 0)
		Currencies::Credit(CurrencyID::Premium, std::exchange(GemsOnHold, 0));
	s_isOpen = false;
	s_numSelected = 0;
	Lumo_MenuItems.clear();
}

// ---- The back key ----

void Menu::Awake() {
	m_closer = Get<Component_Lumo_CloseWithBackButton>();
	if (m_closer && Hud::Exists())
		m_closer->HideCallback = {Hud::Instance(), &Hud::DoneWithBringHomeMenuClicked};
}

// Until the player has seen the menu, the key takes the rewards from them as little as a tap does.
void Menu::Update() {
	if (m_closer)
		m_closer->SetEnabled(!engine::UITouch::IsHeldBack(*Object()));
}

void Menu::OnDestroy() {
	if (m_closer)
		m_closer->HideCallback = nullptr;
}

// A template has nothing to set in it.
void Menu::Describe(engine::Description<Menu> &d) {}
REGISTER_COMPONENT(Component_Lumo_BringHomeMenu)
