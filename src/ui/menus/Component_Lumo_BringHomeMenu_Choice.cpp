// What the player has ticked in the take-home menu, as a record for the camp and as events for the makers.

#include "app/Game.h"
#include "app/player/SaveLoad.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "liveops/chests/VictoryChestManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "play_events/Track.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "ui/menus/Component_Lumo_BringHomeMenu.h"
#include "ui/menus/Component_Lumo_BringHomeMenuItem.h"

using engine::Ref;
using Menu = Component_Lumo_BringHomeMenu;
using Row = Component_Lumo_BringHomeMenuItem;

namespace {

// What a dragon carries stays behind, for it has a row of its own.
std::shared_ptr<SaveData_DrawnObject> RecordForTheWay(Ref<DrawnObject> object) {
	SaveLoad::ProcessRewardObjectForSave(object);
	std::shared_ptr<SaveData_DrawnObject> record = object->GetSaveDataObject();
	record->m_monsterData.m_exists_carryObject = record->m_isBeingCarried = false;
	return record;
}

} // namespace

Menu::Rows Menu::GetSelectedItems() {
	Rows rows = Lumo_MenuItems;
	std::erase_if(rows, [](const Ref<Row> &row) { return !row->m_selected; });
	return rows;
}

std::shared_ptr<SaveData_BringHome> Menu::GetSaveDataObject() {
	Rows rows = GetSelectedItems();
	if (rows.empty())
		return nullptr;
	std::shared_ptr<SaveData_BringHome> record = HwSaveLoad::LoadBringHomeData();
	if (!record)
		record = std::make_shared<SaveData_BringHome>();
	for (Ref<Row> row : rows) {
		// An object whose time has run out behind the menu was paid for all the same, and goes home as a new one.
		if (Ref<DrawnObject> object = row->m_drawnObjectInstance; object && !object->IsDying()) {
			record->m_drawnObjectsData.push_back(RecordForTheWay(object));
			continue;
		}
		for (int i = 0; i < row->m_count; i++)
			record->m_drawnObjectsData.emplace_back(DrawnObject::Create_SaveData(row->m_drawnObjectDef))
				->m_onTapCostPaid = true;
	}
	return record;
}

void Menu::TrackSelectedPurchases() {
	const std::string &levelID = Game::Instance->CurrentLevel->Data->LevelID;
	for (Ref<Row> row : Lumo_MenuItems) {
		Kind kind = row->m_drawnObjectDef;
		int price = row->Price();
		if (row->m_selected && price > 0) {
			Track::SpendGems(levelID, price, "Take Home: " + Track::GetDrawnObjDisplayName(kind));
			HwAnalyticsHelper::SendEconSpendEvent(CurrencyID::Premium, EnumEconSpendType::LEVEL_REWARD, levelID, kind,
												  -1, price, "", "");
			if (row->m_isVictoryChest)
				HwAnalyticsHelper::SendRewardChestEvent("victory", "purchased", kind->PrefabName,
														VictoryChestManager::NumberOfOccupiedSlots(), -1);
		}
		HwAnalyticsHelper::SendLevelRewardEvent(levelID, kind, -1, row->m_selected, CurrencyID::Premium, price);
	}
}
