#pragma once

#include "engine/core/Component.h"

#include <vector>

class Component_Lumo_LootInfoButton;
class Component_Lumo_VictoryChestRoom_ChestItem;

// The dialog with the three victory chests. It follows their slots while it shows.
class Component_Lumo_ModalVictoryChestRoom : public engine::Component {
public:
	static constexpr const char *k_prefabName = "ModalDialog_VictoryChestRoom";

	void RefreshChests();
	void Hide();

	static void Describe(engine::Description<Component_Lumo_ModalVictoryChestRoom> &d);

private:
	void OnEnable() override;
	void OnDisable() override;

	// Both are in the order of the slots.
	std::vector<engine::Ref<Component_Lumo_VictoryChestRoom_ChestItem>> chestItems;
	std::vector<engine::Ref<Component_Lumo_LootInfoButton>> lootInfoButtons;
};
