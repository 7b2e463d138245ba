#pragma once

// Devices that share one backend, and what their players do with the cloud copy.

#include "app/Game.h"
#include "app/player/SaveLoad.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "cloud/HwCloudSaveManager.h"
#include "creatures/dragons/OwnedMonsterManager.h"
#include "economy/Currencies.h"
#include "economy/PurchaseHistoryManager.h"
#include "engine/bytes/Base64.h"
#include "engine/bytes/Gzip.h"
#include "engine/core/Clock.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/text/Format.h"
#include "engine/text/Strings.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "liveops/egg_bank/HwEggBankManager.h"
#include "platform/local/LocalState.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_Level.h"
#include "save/records/SaveData_OwnedMonsters.h"
#include "support/Dragons.h"
#include "support/services/Backend.h"
#include "support/services/SocialDoubles.h"
#include "support/services/Spy.h"
#include "sync/Sqlite.h"
#include "world/map/Component_Lumo_LevelLootWorldButton.h"
#include "world/map/WorldMap_UIEventHandler.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include <filesystem>

namespace CloudStage {

// The JSON of files by their ids.
using Files = std::map<std::string, std::string>;
using Texts = std::vector<std::string>;

inline constexpr const char *CAMP = "Level_Home";
inline constexpr const char *FULL = "setGameData";
inline constexpr const char *PARTIAL = "setGameDataPartially";
inline constexpr const char *LINK = "syncDataWithFacebookAuth";
inline constexpr const char *WREN = SocialNetwork::WREN;

inline HwCloudSaveManager &Cloud() {
	return *Game::Instance->CloudSaveManager;
}

// ---- What is stored ----

// Every row of the database on the disk.
inline Files AllRows() {
	Files rows;
	SqliteQueryResult result = SqliteDatabase(SqliteSchema("qd_db")).Query("SELECT file, data FROM storage").value();
	for (const SqliteQueryResultRow &row : result.rows)
		rows[std::get<std::string>(row.fields[0].value)] = std::get<std::string>(row.fields[1].value);
	return rows;
}

inline Files Rows() {
	Files rows = AllRows();
	rows.erase("CloudState");
	return rows;
}

inline Files Decoded(const std::string &envelope) {
	Files files;
	if (!envelope.empty())
		for (const auto &[id, value] : Files(engine::ReadJson(envelope)))
			if (id != "save_metadata")
				files[id] = engine::Gunzip(engine::FromBase64(value).value()).value();
	return files;
}

// The files of an account's copy, or of the device's own, without those that were cleared.
inline Files InCloud(const std::string &account = WREN) {
	Files files = Decoded(Backend::Stored(account));
	std::erase_if(files, [](const auto &file) { return file.second == "{}"; });
	return files;
}

inline Texts Ids(const Files &files) {
	Texts ids;
	for (const auto &[id, json] : files)
		ids.push_back(id);
	return ids;
}

// The ids of the files that only one side has, or that aren't the same on both. A record without content counts as
// none.
inline Texts Differences(Files left, Files right) {
	Texts ids;
	for (const Files &side : {left, right})
		for (const auto &[id, json] : side)
			if (left.try_emplace(id, "{}").first->second != right.try_emplace(id, "{}").first->second &&
				std::ranges::find(ids, id) == ids.end())
				ids.push_back(id);
	return ids;
}

inline std::vector<Files> Uploads(const char *kind) {
	std::vector<Files> uploads;
	for (Backend::Request &request : Backend::Requests(kind))
		uploads.push_back(Decoded(request.attributes["dataValue"]));
	return uploads;
}

// What tells one game from another, as the running game has it.
inline std::string GameAsText() {
	return engine::Format(
		"{0} stars, power {1}, {2} dragons, {3} stone, {4} rewards, {5} eggs, {6} bought, {7}, camp {8}",
		LevelDataManager::TotalStarsEarned(), LevelDataManager::GetTotalDragonPowerInAllCamps(),
		OwnedMonsterManager::GetSaveData()->OwnedMonsters.Count(), Currencies::Stone(),
		std::max(0, Component_Lumo_LevelLootWorldButton::CurrentLevelRewardCount),
		HwEggBankManager::CollectedEggs.size(), PurchaseHistoryManager::GetPurchaseCount("Dreamflower_2"),
		MatchObjectDefinition::Definitions["Dreamflower_5"]->m_discoveryState == DiscoveryItemStateID::Discovered
			? "knows the flower"
			: "no flower",
		HwSaveLoad::HasGameData(CAMP) ? Game::Instance->m_mostRecentHomeID : "none");
}

// ---- The player ----

// A journey with a social network that logs in, and a friend service that answers.
struct Player {
	explicit Player(Departure departure = {.place = "map", .tips = false}) : journey(std::move(departure)) {}

	static void WaitForSignIn() {
		ASSERT_TRUE(Journey::Wait([] { return Cloud().isReady(); }));
	}
	static void WaitForUploads() {
		ASSERT_TRUE(
			Journey::Wait([] { return !Cloud().isSyncing() && (!Cloud().isActive() || !Cloud().HasPending()); }));
	}
	static bool Reads(const std::string &text) {
		return Journey::Wait([&] { return TextOnScreen().find(text) != std::string::npos; }, 45);
	}
	static void Look(const std::string &picture) {
		Journey::Run(0.4f);
		TakePicture("cloud-" + picture);
	}

	static void Win(const std::string &level, int stars) {
		LevelData &row = *LevelDataManager::Get(level);
		row.TimesWon = 1;
		row.MaxStarsAchieved = stars;
		HwSaveLoad::SaveLevelStats(row.GetSaveDataObject(), level);
		LevelDataManager::ReTallyNumStarsEarned();
	}
	// Nine stars, a camp with dragons, and something of everything else. It ends on the map.
	void PlayFar() {
		for (const char *level : {"Level_Start_1", "Level_Start_2", "Level_Start_3"})
			Win(level, 3);
		journey.Enter(CAMP);
		for (int dragons = 0; dragons < 2; dragons++)
			Hatch("Dragon_Crimson_2_Root");
		Currencies::SetStone(11);
		HwEggBankManager::LoadEggsFromSaveData({"Dragon_Grass_0"});
		PurchaseHistoryManager::SetPurchaseCount("Dreamflower_2", 4);
		MatchObjectDefinition::Definitions["Dreamflower_5"]->m_discoveryState = DiscoveryItemStateID::Discovered;
		journey.LeaveForMap();
		SaveLoad::AddItemToSavedBringHomeRewards("Treasure_Chest");
	}
	// Two stars, in a level that the other game hasn't won.
	static void PlayALittle() {
		Win("Level_Start_4", 2);
		Currencies::SetStone(2);
		PurchaseHistoryManager::SetPurchaseCount("Dreamflower_2", 1);
		PurchaseHistoryManager::SetPurchaseCount("Green_Tree_1", 1);
		HwSaveLoad::SaveEssentials();
	}

	static void OpenSettings() {
		// The map hides its button half a second after it has come.
		Journey::Run(0.6f);
		WorldMap_UIEventHandler::Instance()->CloudButtonObj->SetActive(true);
		Tap("HUD/Cloud");
		ASSERT_TRUE(Journey::Wait([] { return IsShown("ModalCloudSettings"); }));
	}
	// Logs in, and closes the dialogs that tell of it and of the gems.
	void Connect() {
		WaitForSignIn();
		bool getsGems = !Cloud().collectedFirstTimeGemBonus();
		// The settings of an active copy have no button for it.
		if (Cloud().isActive()) {
			network.LogIn();
		} else {
			OpenSettings();
			Tap("Connect");
		}
		Tap("Confirm");
		if (getsGems)
			Tap("Confirm");
	}
	static void ConfirmRetrieve() {
		Tap("Retrieve");
		Tap("Green");
		Tap("Green");
	}
	void Retrieve() {
		ConfirmRetrieve();
		ASSERT_TRUE(Journey::Wait([] { return Game::IsChangingScenes; }, 1));
		journey.Arrive();
	}
	static void ConfirmUpload() {
		Tap("KeepLocal");
		Tap("Upload");
		Tap("Green");
	}

	// The steps of the funnel since the last question.
	Texts Steps(const char *keys = "type") {
		Texts steps;
		for (auto &[name, report] : std::exchange(spy.heard, {}))
			if (name == "fb_cloud_funnel")
				steps.push_back(report.Values(keys));
		return steps;
	}

	Spy &spy = Spy::Hire();
	SocialNetwork &network = SocialNetwork::Hire();
	FriendFacade &friends = FriendFacade::Hire();
	Journey journey;
};

// ---- Two devices ----

class TwoDevices : public testing::Test {
protected:
	~TwoDevices() override { engine::Files::SetDataFolder(m_top); }

	// One life of the game on the device of that name.
	std::string On(const std::string &device, const std::function<void()> &life) {
		return Live([&] {
			std::filesystem::create_directories(Folder(device));
			engine::Files::SetDataFolder(Folder(device));
			engine::Preferences::Reload();
			LocalState::SetFolder(Folder("backend"));
			life();
		});
	}
	// A has played far and connected. The answer is that game.
	std::string UploadFromA() {
		return On("A", [] {
			Player player;
			player.PlayFar();
			HwServices::GetDB()->SetString("FRIEND_TAG", "wren-1", true);
			engine::Clock::SetUtcTicks(engine::DateTime::FromUnixSeconds(1'800'000'000).Ticks());
			player.Connect();
			Player::WaitForUploads();
			Tell(GameAsText());
		});
	}
	std::string PlayALittleOnB() {
		return On("B", [] {
			Player player;
			Player::PlayALittle();
			Tell(GameAsText());
		});
	}
	// The game that the device finds at its next start.
	std::string GameOn(const std::string &device) {
		return On(device, [] {
			Player player;
			Tell(GameAsText());
		});
	}

	// Both devices and the backend are kept as they are now, and can be put back as often as a test likes.
	void Keep() { Copy("now", "kept"); }
	void PutBack() { Copy("kept", "now"); }

private:
	std::string Folder(const std::string &name) const { return m_top + "/now/" + name; }
	void Copy(const std::string &from, const std::string &to) {
		std::filesystem::remove_all(m_top + "/" + to);
		std::filesystem::copy(m_top + "/" + from, m_top + "/" + to, std::filesystem::copy_options::recursive);
	}

	std::string m_top = engine::Files::DataFolder();
};

} // namespace CloudStage
