/*
 * Opens a dialog for each bar of the purse, named by a fixed text and stacked on whatever is open.
 * Each class lists its press handler as an operation under its name and is then registered as a
 * component; none of them keeps any state.
 */
#include "economy/PurseButtons.h"

#include "app/Game.h"
#include "engine/core/Description.h"
#include "ui/dialogs/PopupManager.h"

void Component_Lumo_Button_Coins::Event_ButtonPressed() {
	PopupManager::Show("ModalCoins", PopupAdditionMode::STACK);
}

void Component_Lumo_Button_Coins::Describe(engine::Description<Component_Lumo_Button_Coins> &d) {
	// The operation is listed by text, so renaming the method alone doesn't change the name it is
	// known by.
	d.Operation("Event_ButtonPressed", &Component_Lumo_Button_Coins::Event_ButtonPressed);
}
REGISTER_COMPONENT(Component_Lumo_Button_Coins)

void Component_Lumo_Button_Stones::Event_ButtonPressed() {
	PopupManager::Show("ModalStone", PopupAdditionMode::STACK);
}

void Component_Lumo_Button_Stones::Describe(engine::Description<Component_Lumo_Button_Stones> &d) {
	d.Operation("Event_ButtonPressed", &Component_Lumo_Button_Stones::Event_ButtonPressed);
}
REGISTER_COMPONENT(Component_Lumo_Button_Stones)

void Component_Lumo_Button_Energy::Event_ButtonPressed() {
	// Energy has two dialogs, and where the player is at the moment of the press decides between
	// them.
	PopupManager::Show(Game::InWorld() ? "ModalEnergyWorldMap" : "ModalEnergy", PopupAdditionMode::STACK);
}

void Component_Lumo_Button_Energy::Describe(engine::Description<Component_Lumo_Button_Energy> &d) {
	d.Operation("Event_ButtonPressed", &Component_Lumo_Button_Energy::Event_ButtonPressed);
}
REGISTER_COMPONENT(Component_Lumo_Button_Energy)
