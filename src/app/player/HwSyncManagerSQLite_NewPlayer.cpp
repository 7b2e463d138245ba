// What an empty database begins with: a view of the map, a new wallet, and the first level to wake up in.
#include "economy/Currencies.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/SaveData_World.h"
#include "sync/HwSyncManagerSQLite.h"

void HwSyncManagerSQLite::LoadNewUserGameState(engine::Callback<bool> callback) {
	SaveData_Map_World map;
	map.m_cameraData = {{2.56f, 21.41f, -10}, 3};
	HwSyncObject worldMap = map.Export();
	worldMap.SetValue(2, HwSyncObject());
	ApplyActionToGameState(SyncType::Asynchronous, SyncAction_ReplaceFile("_WorldMap", std::move(worldMap)));

	Currencies::SetNewGameData();
	HwSyncObject player = SaveData_PlayerData::GetSaveDataObject()->Export();
	player.SetValue(16, true);
	player.SetValue(17, "Level_Start_1");
	ApplyActionToGameState(SyncType::Asynchronous, SyncAction_ReplaceFile("_playerData", std::move(player)));
	Flush(std::move(callback));
}
