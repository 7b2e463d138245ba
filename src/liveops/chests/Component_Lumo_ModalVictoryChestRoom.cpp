#include "liveops/chests/Component_Lumo_ModalVictoryChestRoom.h"

#include "economy/Component_Lumo_LootInfoButton.h"
#include "engine/core/Description.h"
#include "engine/log/Log.h"
#include "framework/BrightmarrowAppConfig.h"
#include "liveops/chests/Component_Lumo_VictoryChestRoom_ChestItem.h"
#include "liveops/chests/VictoryChestManager.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/hud/HudParts.h"

using Room = Component_Lumo_ModalVictoryChestRoom;

void Room::OnEnable() {
	engine::Log::Info("[HOLLOWMIR] Setting chests in chest room");
	VictoryChestManager::UpdatedChests.Add({this, &Room::RefreshChests});
	RefreshChests();
}

void Room::OnDisable() {
	VictoryChestManager::UpdatedChests.Remove({this, &Room::RefreshChests});
}

void Room::RefreshChests() {
	for (size_t i = 0; i < VictoryChestManager::chestsInventory.size(); i++) {
		chestItems.at(i)->chestIndex = int(i);
		chestItems[i]->SetChest();
		SetShown(lootInfoButtons.at(i), VictoryChestManager::chestsInventory[i].IsNotEmpty() &&
											BrightmarrowAppConfig::LOOT_BOX_INFO_ENABLED());
	}
}

void Room::Hide() {
	Get<Component_Lumo_UITransition>()->Hide();
}

void Room::Describe(engine::Description<Room> &d) {
	d.Field("chestItems", &Room::chestItems);
	d.Field("lootInfoButtons", &Room::lootInfoButtons);
	d.Operation("Hide", &Room::Hide);
}
REGISTER_COMPONENT(Component_Lumo_ModalVictoryChestRoom)
