// All that the player has comes back through the one door for saves, and deleting it forgets nothing.

#include "app/player/Owners.h"
#include "SaveFixture.h"
#include "analytics/InnerMetrics.h"
#include "app/Game.h"
#include "app/player/Owner.h"
#include "app/player/SaveLoad.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "creatures/dragons/OwnedMonsterManager.h"
#include "economy/Currencies.h"
#include "economy/PurchaseHistoryManager.h"
#include "economy/billing/DailyPass.h"
#include "economy/shops/PermaCostIncManager.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/core/Clock.h"
#include "engine/time/DateTime.h"
#include "foundation/Globals.h"
#include "foundation/MakeDef.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "liveops/alarms/HwAlarmClockManager.h"
#include "liveops/chests/HwDailyChestsManager.h"
#include "liveops/chests/VictoryChestManager.h"
#include "liveops/egg_bank/HwEggBankManager.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/ui/retired/HwLeaderboardController.h"
#include "liveops/quest/DailyQuestManager.h"
#include "save/records/SaveData_BringHome.h"
#include "save/records/SaveData_InnerMetrics.h"
#include "save/records/SaveData_Level.h"
#include "save/records/SaveData_OwnedMonsters.h"
#include "save/records/SaveData_PlayerData.h"
#include "support/Journey.h"
#include "support/LogListener.h"
#include "sync/HwSyncManagerSQLite.h"
#include "ui/dialogs/Modal_Battery.h"
#include "ui/sound/AudioManager.h"
#include "ui/sound/MusicManager.h"
#include "ui/tips/TomeTip.h"
#include "world/map/Component_Lumo_LevelLootWorldButton.h"

#include <nlohmann/json.hpp>

#include <map>

using engine::DateTime;

namespace {

using Json = nlohmann::json;
using Records = std::map<std::string, std::string>;

// The record as its bytes hold it, which lack what only documents hold.
HwSyncObject ThroughBytes(const std::string &file, const ISaveFile &record) {
	// A second record, made from the file's name alone, reads what the first one wrote. Whatever
	// Write leaves out therefore shows in the export as Read leaves it in a new record.
	HwBinaryWriter writer;
	record.Write(writer);
	std::string bytes = writer.Take();
	HwBinaryReader reader(bytes);
	std::unique_ptr<ISaveFile> read = HwSaveLoad::GetDataType(file);
	read->Read(reader);
	return read->Export();
}

// Every essential file as it would be saved now, in a document or in bytes.
Records Everything(bool inBytes = false) {
	// Both forms end as JSON text, so a caller can compare records field by field whichever way
	// they went. A file without a record fails the test at once and gets no entry in the map, and
	// a later look-up of it with at() throws.
	Records files;
	for (const auto &[id, record] : HwSaveLoad::GetEssentialSaveObjects())
		if (record)
			files[id] = (inBytes ? ThroughBytes(id, *record) : record->Export()).WriteToJson();
		else
			ADD_FAILURE() << "Nobody in the table of owners saves " << id;
	return files;
}

// Values that stay as they are, whatever is played.
const char *const UNCHANGED[] = {
	// These hold the level that is being played.
	"_playerData/16/", "_playerData/17/",
	// Each load clears this count, unless the makers open a window for its videos.
	"_Settings/8/",
	// The merchant's quest has one version, and all players have it.
	"_playerData/20/-1/", "_playerData/20/3/",
	// Nobody owns these any more. Older games know them.
	"_playerData/2/", "_playerData/19/", "_playerData/26/", "_playerData/27/", "_playerData/28/", "_playerData/29/",
	"_playerData/46/", "_playerData/47/", "_playerData/48/", "_playerData/49/", "_playerData/50/", "_playerData/51/",
	"_playerData/52/", "_playerData/53/", "_playerData/54/", "_Settings/12/"};

// The slash added to the value lets a path match itself and all below it, but no longer key:
// "_playerData/2/" covers "_playerData/2" and "_playerData/2/0", not "_playerData/20".
bool MayStay(const std::string &value) {
	return std::ranges::any_of(UNCHANGED, [&](const char *path) { return (value + "/").starts_with(path); });
}

// Tries the keys 0 to 99 on the document and on the objects within it. A key that is there keeps
// its value, since emplace doesn't overwrite.
void AddMissingKeys(Json &document, const Json &missing) {
	for (int key = 0; key < 100; key++)
		document.emplace(std::to_string(key), missing);
	// Only objects that already hold something are entered. An empty one may be a list without
	// entries, and numbered keys would look like entries in it.
	for (Json &value : document)
		if (value.is_object() && !value.empty())
			AddMissingKeys(value, missing);
}

// A new file with all that may be missing: a part is there as soon as the document has its key, and a value once it is
// something.
Json WithAllParts(const std::string &file) {
	Json document = Json::object();
	// These two files are lists, and their records read them into the game.
	if (file == HwSaveLoad::EGG_BANK || file == HwSaveLoad::PURCHASE_HISTORY)
		return document;
	// One record serves for all four rounds. Each round offers it the keys that the document lacks
	// and takes its export as the next document, so parts that appear in one round are filled
	// within in the next.
	std::unique_ptr<ISaveFile> record = HwSaveLoad::GetDataType(file);
	// Three rounds with null open nested parts step by step. The last offers true, which reaches
	// only the keys that the export still leaves out after the nulls.
	for (const Json &missing : {Json(), Json(), Json(), Json(true)}) {
		AddMissingKeys(document, missing);
		record->Import(HwSyncObject(document.dump()));
		document = Json::parse(record->Export().WriteToJson());
	}
	return document;
}

// A value that its owner doesn't save is as it was at first, or missing both times.
void ExpectAllChanged(const Records &atFirst, const Records &played) {
	// Two questions are asked of each file: whether a value is the same before and after, and
	// whether a part that the record can hold is absent after playing. A failure names the file
	// with the path of the value, in the form that UNCHANGED uses.
	for (const auto &[file, json] : played) {
		Json before = Json::parse(atFirst.at(file)), now = Json::parse(json);
		// Flattening gives one entry for each leaf, keyed by its path, such as "/18/0/tag". Only
		// these paths are used; the values are looked up in the unflattened documents.
		Json values = now.flatten(), parts = WithAllParts(file).flatten();
		// An empty list is null among the flattened values, so each is looked up where it stands.
		for (const auto &[key, value] : values.items())
			if (Json::json_pointer at(key); before.contains(at) && before[at] == now[at] && !MayStay(file + key))
				ADD_FAILURE() << file << key << " is still " << now[at];
		// This finds what the first loop can't: a key that the played document doesn't have at
		// all. The value in the parts is a mere filler and isn't compared.
		for (const auto &[key, value] : parts.items())
			if (!now.contains(Json::json_pointer(key)) && !MayStay(file + key))
				ADD_FAILURE() << file << key << " is missing";
	}
}

// Names the values that differ.
void ExpectSame(const Records &now, const Records &expected) {
	// Only the files in the expected records are compared, and as text, so the order of keys
	// counts too. The printed patch leads from the expected document to the present one; if
	// nothing but the order differs, it is empty.
	for (const auto &[file, json] : expected)
		EXPECT_TRUE(now.at(file) == json) << file << ": " << Json::diff(Json::parse(json), Json::parse(now.at(file)));
}

// The smallest dragon that the tests need. The flag goes with the nested monster record and says
// that it is there, so both are set together.
std::shared_ptr<SaveData_DrawnObject> Dragon(uint64_t guid) {
	auto dragon = std::make_shared<SaveData_DrawnObject>();
	dragon->m_guid = guid;
	dragon->m_prefabName = "Dreamflower_4";
	dragon->m_exists_monsterData = true;
	dragon->m_monsterData.m_name = "Rex";
	return dragon;
}

// Changes every value of every owner.
void PlayForYears() {
	// Whatever is saved by an owner has to get a value here that differs from its start value,
	// otherwise ExpectAllChanged reports it. A new saved field therefore needs a line in this
	// function, or a path in UNCHANGED if it can't change.
	DrawnObject::s_guidCounter = 1000;
	// Each amount below stays under its cap: 800 of 900 emblems, 70 of 800 stone, 60 of 700
	// premium and 5 of 23 energy. The tests later look for the 800 emblems and the 70 stone.
	Currencies::CurrencyCaps.Set(CurrencyID::Emblems, 900);
	Currencies::CurrencyCaps.Set(CurrencyID::Stone, 800);
	Currencies::CurrencyCaps.Set(CurrencyID::Premium, 700);
	Currencies::CurrencyCaps.Set(CurrencyID::Energy, 23);
	Currencies::SetEmblems(800);
	Currencies::SetStone(70);
	Currencies::SetPremium(60);
	Currencies::SetEnergy(5);
	// The number is in seconds from the present, so this moment lies 500 seconds ahead.
	Currencies::s_nextEnergyTime = TimeStamp(500);
	Monster::s_earnedAdditionalConcurrentHarvesters = 2;
	Level::UnlockedAnyCamps = true;
	PermaCostIncManager::ItemPurchasedWithIncrementTag("tag", 30);
	ShopSaveManager::PlayerActivatedUnlocks = {"unlock"};
	ShopSaveManager::HardCoinIDsPurchased = {"gems"};
	ShopSaveManager::EventTimedOffersPurchased = {"offer"};
	ShopSaveManager::DidPurchasePremiumLand = ShopSaveManager::DidPurchasePremiumLand2 =
		ShopSaveManager::DidPurchasePremiumLand3 = ShopSaveManager::DidPurchaseStarterPack = true;
	ShopSaveManager::PurchasedTimedBundleChests = {"bundle"};
	ShopSaveManager::PurchasedProgressionDupes = {"dupe"};
	ShopSaveManager::SmartTimedShopEntries = {
		std::make_shared<SaveData_TimedShopEntry>(SaveData_TimedShopEntry{"s", "Dreamflower_4", 3, 1})};
	ShopSaveManager::ShopLimitedItems = {
		std::make_shared<SaveData_ShopLimitedItem>(SaveData_ShopLimitedItem{"Dreamflower_5", 1})};
	DailyPass::Instance.emplace();
	DailyPass::Instance->DaysLeftToCollect = 12;
	DailyPass::Instance->LastUpdatedTime = DateTime(2026, 3, 25);
	PurchaseHistoryManager::IncPurchaseCount("Egg");
	HwAlarmClockManager::purchasedAlarmIds = {"alarm"};
	HwAlarmClockManager::spawnedStarGoals = {5};
	HwAlarmClockManager::totalSleepReduction = 10;
	HwDailyChestsManager::_timeOfLastDailyChest = DateTime(2026, 3, 25, 1);
	HwDailyChestsManager::_totalDailyFreeChestsReceived = 3;
	// All slots get the same chest, which lets DamagedValuesDoNotStopTheGame harm slot 1 and still
	// know what name to expect in it.
	VictoryChestManager::chestsInventory.fill({"Dreamflower_5", DateTime(2026, 3, 24), true});
	HwEggBankManager::LoadEggsFromSaveData({"Dreamflower_4", "Green_Tree_4"});
	auto event = std::make_shared<SaveData_Event>();
	event->m_eventId = "spring";
	event->m_eventProgress = 42;
	event->m_eventAtlasName = "spring_screens";
	event->m_eventIconName = "";
	HwEventManager::userEventData = {event};
	HwChallengeLevelController::hasReceivedFreeTimeBoost = true;
	// A name outside ASCII, so its UTF-8 bytes have to survive both the files and the database.
	HwLeaderboardController::PlayerName = "旅人";
	// The key in the map is the dragon's own GUID. It lies below the counter of 1000 set above, as
	// it would for an object that was made earlier.
	OwnedMonsterManager::GetSaveData()->OwnedMonsters.Add(7, Dragon(7));
	OwnedMonsterManager::GetSaveData()->m_haveAllLeft = true;
	// This is a reference to the game's own metrics, so the assignments below take effect without
	// a save or a set call.
	SaveData_InnerMetrics &metrics = InnerMetrics::Data();
	metrics.GemsSpent = metrics.GemsPurchased = metrics.NumPurchasesMade = metrics.NumAdsWatched =
		metrics.DollarsSpent = metrics.DollarsSpentCounted = metrics.chestOpenWithGem = 11;
	metrics.MetricsOn = false;
	// Negative seconds put a stamp into the past, here 500 and 400 seconds ago.
	metrics.TimeStamp_FirstSession = metrics.TimeStamp_MostRecentAdDialog = TimeStamp(-500);
	metrics.TimeStamp_MostRecentSpend = TimeStamp(-400);
	metrics.PurchaseFlag = metrics.eventSentLevel1Complete = metrics.eventSentLevel5Complete =
		metrics.eventSentLevel10Complete = metrics.eventSentLevel15Complete = metrics.eventSentLevel20Complete =
			metrics.eventSentLevel30Complete = metrics.eventSentLevel100Complete = metrics.eventSentFirstPurchase =
				metrics.eventSentDay7 = metrics.eventSentDay30 = metrics.eventSentHomeUnlocked =
					metrics.eventSent5PlusChestsOpenedWithGem = metrics.eventSent7PlusChestsOpenedWithGem =
						metrics.eventSentDragonPower30Reached = true;
	TomeTip::TipsShownBefore.push_back("First");
	// Two kinds get two different discovery states, so that a record which mixes up its lists is
	// noticed. The third, Green_Tree_4, is left alone.
	MatchObjectDefinition::Definitions["Dreamflower_4"]->m_discoveryState = DiscoveryItemStateID::Discovered;
	MatchObjectDefinition::Definitions["Dreamflower_5"]->m_discoveryState =
		DiscoveryItemStateID::JustDiscoveredAndUnlockable;
	MatchObjectDefinition::TapArrow_EverTappedList = {"Dreamflower_5"};
	// Flipped rather than set, so it differs from its start value whatever that was.
	Modal_Battery::IsHighPerformance = !Modal_Battery::IsHighPerformance;
	AudioManager::IsSoundOn = MusicManager::IsMusicOn = false;
	Game::TutorialOn = Game::CampAutonomyOn = Game::CampAllowChainReactions = false;
	Game::NoPurchaseModeOn = Game::TapConfirmSettingOn = Game::PreferDragonMerge5 = true;
	Game::CampMergeRequiresOverlapToInitiate = true;
	// The game must exist by now: OwnersTest adds one by hand, and in the journeys it is the
	// running game.
	Game &game = *Game::Instance;
	game.m_mostRecentHomeID = "Level_Home";
	game.ShowingObjectInfoBar = game.ScrollLock_SavedState = false;
	game.NotificationPermissionPromptShown_1 = game.NotificationPermissionPromptShown_2 = true;
	game.player.rvDragonSleepWatchCount = 2;
	game.player.rvChaliceWatchTime = game.player.rvDragonSleepWatchTime =
		DateTime(2026, 3, 25, 14, 0, 0, DateTime::Kind::Utc).FileTime();
	game.DailyQuestManager_ = std::make_shared<DailyQuestManager>();
	// The reference points into the manager made on the line before. Taken earlier, it would
	// belong to the manager that is replaced.
	DailyQuest &quest = game.DailyQuestManager_->quest;
	quest.numOfTimesPlayerEnteredCamp = quest.numOfQuestsCompleted = 3;
	quest.isEnabled = quest.playerHasLookedAtQuest = true;
	quest.lastRefreshTime = DateTime(2026, 3, 25);
	quest.previousQuestId = "previous";
	quest.activeQuestInfo = {"quest", "Text", "Dreamflower_4", 5, 2, "Dreamflower_5", 1, 12.5f, "Green_Tree_4", 1};
}

// Runs each test twice: with the parameter false on plain files, with true on the SQLite store.
// The constructor leaves a game at its start values with the store open, and the tests call Forget
// and Start again to act out a second run within one process.
class OwnersTest : public SyncFixture, public testing::WithParamInterface<bool> {
protected:
	OwnersTest() {
		// The clock stands at 14:00 on the day that PlayForYears uses for its latest dates, so
		// none of its dates lies in the future.
		engine::Clock::SetUtcTicks(DateTime(2026, 3, 25, 14, 0, 0).Ticks());
		// Without its first callback, which would start the services.
		auto object = engine::SceneObject::Create("Game");
		// This has to come before Add, because the component would otherwise join an active
		// object.
		object->SetActive(false);
		Game::Instance = object->Add<Game>();
		// The base amounts of 500 and 7 differ from the caps of 900 and 23 that PlayForYears sets,
		// so the two can't be taken for each other in a comparison.
		Globals::CurrencyBaseStorageAmounts.Set(CurrencyID::Emblems, 500);
		Globals::CurrencyBaseStorageAmounts.Set(CurrencyID::Energy, 7);
		// These are the kinds that the test data refers to by name. They are registered before the
		// start values are set and before anything is loaded.
		for (const char *name : {"Dreamflower_4", "Dreamflower_5", "Green_Tree_4"}) {
			auto kind = MakeDef<MatchObjectDefinition>();
			kind->PrefabName = name;
			MatchObjectDefinition::Definitions.Set(name, kind);
		}
		Forget();
		Start();
	}
	// The start values are set while the kinds are still registered. Then the shared tables are
	// emptied, since they are static and would reach into the next test.
	~OwnersTest() override {
		SaveLoad::SetStartValues();
		MatchObjectDefinition::Definitions.Clear();
		Globals::CurrencyBaseStorageAmounts.Clear();
	}

	// As a run begins, before anything is loaded.
	static void Forget() {
		// The dragons are set up apart from the other start values, and null stands for a run that
		// has loaded none.
		SaveLoad::SetStartValues();
		OwnedMonsterManager::Init(nullptr);
	}

	void Start() {
		// With plain files there is no store to open. With the database a new store is started and
		// its state loaded, which a second call in the same test uses to read what the first one
		// stored.
		if (GetParam())
			StartStore<HwSyncManagerSQLite>()->LoadGameState(nullptr);
	}
};
INSTANTIATE_TEST_SUITE_P(, OwnersTest, testing::Bool(),
						 [](const auto &info) { return info.param ? "Database" : "Files"; });

TEST_P(OwnersTest, EverythingComesBack) {
	// Owners without a file of their own are passed over. For the others the file must be among
	// the essential ones, because Everything and SaveEssentials deal with those alone.
	for (const Owner &owner : Owner::Table())
		if (!owner.file.empty())
			EXPECT_THAT(HwSaveLoad::essentialFiles, testing::Contains(owner.file));
	Forget();
	auto atFirst = Everything();
	PlayForYears();
	// This comparison uses documents in both variants, as they hold more than the bytes do.
	ExpectAllChanged(atFirst, Everything());
	// Plain files keep records as bytes, so their expectation goes through bytes as well;
	// otherwise values that only documents hold would seem lost. The database keeps documents and
	// is compared with them.
	auto played = Everything(!GetParam());
	HwSaveLoad::SaveEssentials();

	// Memory is proved to be back at the start before loading, so what is found after the reload
	// can only come from the store.
	Forget();
	ExpectSame(Everything(), atFirst);

	Start();
	Owners::Reload();
	ExpectSame(Everything(!GetParam()), played);
	EXPECT_EQ(Currencies::Emblems(), 800);
	// PlayForYears changes only the list of tapped names. The flag on the kind itself has to be
	// set from that list by the reload.
	EXPECT_EQ(MatchObjectDefinition::Definitions["Dreamflower_5"]->EverTapped, true);
}

TEST_P(OwnersTest, DeletingAllSavesForgetsNothing) {
	Forget();
	// A new player's gift, once.
	Currencies::SetNewGameData();
	// The gift is already part of this snapshot. After the deletion it must have been given again
	// exactly once, for none or two would change the amounts.
	auto atFirst = Everything();
	PlayForYears();
	HwSaveLoad::SaveEssentials();
	SaveLoad::DELETE_ALL_SAVES_CONFIRMED();
	// First the stored files must be gone, then the values in memory must equal those of a new
	// player. Either could hold without the other.
	for (const std::string &file : HwSaveLoad::essentialFiles)
		EXPECT_FALSE(HwSaveLoad::HasGameData(file)) << file;
	ExpectSame(Everything(), atFirst);
}

TEST_P(OwnersTest, AReloadLeavesNothingOfTheFormerPlayer) {
	MatchObjectDefinition::Definitions["Green_Tree_4"]->IsPrediscovered = true;
	Forget();
	Currencies::SetNewGameData();
	// This player is stored, while the one that PlayForYears makes next lives in memory only. The
	// reload must bring back the first and leave no trace of the second.
	auto other = Everything();
	HwSaveLoad::SaveEssentials();
	PlayForYears();
	// The count of waiting rewards is in none of the records that Everything collects, so it is
	// set and checked by itself.
	Component_Lumo_LevelLootWorldButton::CurrentLevelRewardCount = 4;
	Game::Instance->ReloadFromSave();
	ExpectSame(Everything(), other);
	EXPECT_EQ(Component_Lumo_LevelLootWorldButton::CurrentLevelRewardCount, 0);
	// No record says that this kind was found. Its state comes from IsPrediscovered, which the
	// reload has to apply again after the former player's states are cleared.
	EXPECT_EQ(MatchObjectDefinition::Definitions["Green_Tree_4"]->m_discoveryState, DiscoveryItemStateID::Discovered);
}

// After a crash the player's file may be older than what else was saved.
TEST_P(OwnersTest, NoGuidIsHandedOutTwice) {
	// The player's file is saved with the counter at 1000. Rewards and dragons are stored after it
	// with higher GUIDs, as if the crash came before the player was saved again.
	PlayForYears();
	HwSaveLoad::SaveEssentials();
	auto rewards = std::make_shared<SaveData_BringHome>();
	rewards->m_drawnObjectsData = {Dragon(2000)};
	HwSaveLoad::SaveBringHomeData(rewards);
	auto dragons = std::make_shared<SaveData_OwnedMonsters>();
	dragons->OwnedMonsters.Add(1500, Dragon(1500));
	// The highest GUID, 3000, belongs to an object that a dragon carries, so the search has to
	// look inside the dragons too. The next free one is 3001, above 1500 and 2000 as well.
	dragons->OwnedMonsters[1500]->m_monsterData.m_exists_carryObject = true;
	dragons->OwnedMonsters[1500]->m_monsterData.m_carryObject = Dragon(3000);
	HwSaveLoad::SaveMonsters(dragons);
	HwSaveLoad::LoadPlayerData()->InitGameWithLoadedPlayerData();
	EXPECT_EQ(DrawnObject::s_guidCounter, 3001u);

	// The player's file may also be lost alone.
	HwSaveLoad::ClearGameData(HwSaveLoad::PLAYER);
	// With the player's file cleared and the counter back at 1, only the rewards and the dragons
	// can tell which GUIDs are taken.
	DrawnObject::s_guidCounter = 1;
	Game::Instance->ReloadFromSave();
	EXPECT_EQ(DrawnObject::s_guidCounter, 3001u);
}

// What is damaged costs only itself, and never the next start.
TEST_P(OwnersTest, DamagedValuesDoNotStopTheGame) {
	PlayForYears();
	std::shared_ptr<SaveData_PlayerData> player = SaveData_PlayerData::GetSaveDataObject();
	// The lowest and highest 64-bit numbers are no dates that a calendar can hold. They are put
	// into the record after it is collected, so that they reach the store as they are.
	player->timeOfLastDailyChest = player->m_dailyQuestData->lastRefreshTime = INT64_MIN;
	player->victoryChestsInventory[1].m_timeUnlockStarted = INT64_MAX;
	HwSaveLoad::SavePlayerData(player);
	Forget();
	Game::Instance->ReloadFromSave();
	// The emblems are in the same file as the damaged times and show that the rest of it was still
	// read. The unreadable time of the last daily chest leaves a chest ready, and slot 1 keeps its
	// chest's name.
	EXPECT_EQ(Currencies::Emblems(), 800);
	EXPECT_TRUE(HwDailyChestsManager::IsDailyChestUnlocked());
	EXPECT_EQ(VictoryChestManager::chestsInventory[1].m_chestPrefabName, "Dreamflower_5");
}

TEST_P(OwnersTest, DamagedDragonsAreKeptAside) {
	if (!GetParam())
		return;
	// Dragon 5 has the text "yes" under key 19, where a truth value belongs. The document goes
	// straight into the store, since a record could not be made to write it.
	std::string dragons = R"({"0":{"5":{"0":"5","19":"yes"}}})";
	HwSyncManager &store = *HwSyncManager::Instance;
	store.ApplyActionToGameState(SyncType::Synchronous,
								 SyncAction_ReplaceFile("_ownedMonsters", HwSyncObject(dragons)));
	OwnedMonsterManager::Forget();
	OwnedMonsterManager::Init(HwSaveLoad::LoadMonsters());
	// The backup must hold the stored text unchanged. Saving afterwards must still work and leave
	// the store connected.
	EXPECT_EQ(engine::Files::Read(folder + "/_ownedMonsters_BACKUP.txt"), dragons);
	HwSaveLoad::SaveEssentials();
	EXPECT_TRUE(store.IsConnected());
}

TEST_P(OwnersTest, RewardsWaitUntilTheCampIsStored) {
	PlayForYears();
	SaveLoad::AddItemToSavedBringHomeRewards(Dragon(1));
	// The level keeps a pointer to this data, so the data is declared first and outlives it.
	LevelData data;
	data.IsAHomeArea = true;
	Level camp;
	camp.ID = "Level_Home";
	camp.Data = &data;
	// Without a board the camp can't be saved. All else can.
	HwSaveLoad::SaveCamp(&camp);
	EXPECT_FALSE(HwSaveLoad::HasGameData("Level_Home"));
	// The stone shows that the player was stored although the camp was not. The reward stays in
	// its file until the camp that would take it in is stored, since it would otherwise be in
	// neither.
	EXPECT_EQ(HwSaveLoad::LoadPlayerData()->m_stone, 70);
	EXPECT_EQ(HwSaveLoad::LoadBringHomeData()->m_drawnObjectsData.size(), 1u);
}

TEST_P(OwnersTest, RewardsWaitForTheCamp) {
	SaveLoad::AddItemToSavedBringHomeRewards(Dragon(1));
	SaveLoad::AddItemToSavedBringHomeRewards(Dragon(2));
	EXPECT_EQ(HwSaveLoad::LoadBringHomeData()->m_drawnObjectsData.size(), 2u);
	Errors errors;
	// A name without a kind gives null and a single message in the log, and the list keeps the two
	// rewards it had.
	EXPECT_EQ(SaveLoad::AddItemToSavedBringHomeRewards("Gone"), nullptr);
	EXPECT_EQ(errors.Take().size(), 1u);
	EXPECT_EQ(HwSaveLoad::LoadBringHomeData()->m_drawnObjectsData.size(), 2u);
}

TEST_P(OwnersTest, ANewPlayerIsStored) {
	if (!GetParam())
		return;
	// Nothing is saved here by hand: loading an empty database in the fixture's constructor has
	// already put the new player's documents into it.
	HwSyncManager &store = *HwSyncManager::Instance;
	EXPECT_EQ(store.GetGameState("_WorldMap").WriteToJson(),
			  R"({"0":{"0":{"x":2.56,"y":21.41,"z":-10},"1":3},"1":null,"2":{}})");
	EXPECT_EQ(store.GetGameState("_playerData").GetString(17), "Level_Start_1");
	EXPECT_EQ(store.GetGameState("_playerData").GetInt(8), 95);
}

// ---- The whole game ----

constexpr const char *LEVEL = "Level_Start_2";

// All that the running game knows of the player, a line for each value.
std::string PlayerAsText() {
	std::string text;
	for (const auto &[file, json] : Everything())
		text += file + ": " + json + "\n";
	text += LevelDataManager::LevelData[LEVEL]->GetSaveDataObject()->Export().WriteToJson() + "\n";
	// A count below zero is written as none, so that two states which both mean no rewards give
	// the same text.
	int rewards = std::max(Component_Lumo_LevelLootWorldButton::CurrentLevelRewardCount, 0);
	return text + engine::ToText(rewards) + " rewards wait\n";
}

// The same, and what only a whole game has.
void PlayTheWholeGameForYears() {
	PlayForYears();
	Journey::Current()->Data->HighScore = 1234;
	// A failed ASSERT leaves only this function, and the caller goes on after it.
	ASSERT_TRUE(Journey::Put("Dreamflower_3"));
	ASSERT_TRUE(SaveLoad::AddItemToSavedBringHomeRewards("Dreamflower_2"));
}

// As a copy in the cloud would hold them.
HwSaveLoad::FileDocuments StoredFiles() {
	// A copy holds whatever names the store lists, levels included, and not only the essential
	// files.
	HwSaveLoad::FileDocuments files;
	for (const std::string &file : HwSyncManager::Instance->GetFilenames())
		files.emplace_back(file, HwSyncManager::Instance->GetGameState(file));
	return files;
}

TEST(OwnersJourney, APausedPlayerOutlivesAKill) {
	// The first life never calls SaveEssentials, so the pause has to store the player, the level
	// and the board. The text is taken after the pause and compared in the second life.
	std::string paused = Live([] {
		Journey journey({.place = LEVEL});
		PlayTheWholeGameForYears();
		engine::Engine::Pause(true);
		Tell(PlayerAsText() + Journey::Record());
	});
	// No place is given this time: the game has to find its way back to the level from what it
	// stored.
	Journey journey;
	ASSERT_EQ(Journey::Place(), LEVEL);
	EXPECT_EQ(PlayerAsText() + Journey::Record(), paused);
}

TEST(OwnersJourney, AReloadMakesOnePlayerOfAnother) {
	struct Somebody {
		HwSaveLoad::FileDocuments files;
		std::string text;
	};
	Journey journey({.place = LEVEL});
	// The order matters: the level is left first, then all is saved, and only then are the stored
	// files and the text for memory taken, so that both describe the same moment.
	auto leave = [&] {
		journey.LeaveForMap();
		HwSaveLoad::SaveEssentials();
		return Somebody{StoredFiles(), PlayerAsText()};
	};
	Somebody beginner = leave();
	journey.Enter(LEVEL);
	PlayTheWholeGameForYears();
	Somebody veteran = leave();

	// The memory holds the veteran when the loop starts. The sequence therefore replaces more by
	// less, less by more, and more by less again.
	for (const Somebody &next : {beginner, veteran, beginner}) {
		// The store is emptied first, because a file that the next player doesn't have would
		// otherwise stay behind from the former one.
		HwSyncManager::Instance->ClearAllData();
		HwSaveLoad::SaveAllSyncObjects(next.files, nullptr);
		Game::Instance->ReloadFromSave();
		EXPECT_EQ(PlayerAsText(), next.text);
		journey.Arrive();
		EXPECT_EQ(Journey::Place(), "map");
	}
}

// With a cycle of 60 seconds, an appointment at 90 counts one cycle when it is due and one more
// for each 60 seconds after. At 240, 150 seconds have passed, which makes 2 + 1 = 3 cycles, and
// the appointment moves by 180 to 270.
TEST(TimeStampTest, AppointmentsComeRoundAgain) {
	auto at = [](int second) {
		engine::Clock::SetUtcTicks((DateTime(2026, 3, 25) + engine::TimeSpan::FromSeconds(second)).Ticks());
	};
	at(0);
	TimeStamp appointment(90);
	EXPECT_EQ(appointment.SecondsLeft(), 90);
	at(80);
	EXPECT_TRUE(appointment.Going());
	EXPECT_EQ(appointment.Appointment_GetElapsedCycles(60, true), 0);
	EXPECT_FALSE(appointment.HappenedWithin_Hours(1));
	at(90);
	EXPECT_TRUE(appointment.Done());
	// With false the appointment is only asked and stays at 90. Had it moved to 150, the count at
	// 240 would be 2 and not 3.
	EXPECT_EQ(appointment.Appointment_GetElapsedCycles(60, false), 1);
	at(240);
	EXPECT_EQ(appointment.Appointment_GetElapsedCycles(60, true), 3);
	EXPECT_EQ(appointment.SecondsLeft(), 30);
	// An hour counts from the moved appointment at 270 and includes its last second: 3600 seconds
	// later is within it, 3601 is not.
	at(270 + 3600);
	EXPECT_TRUE(appointment.HappenedWithin_Hours(1));
	at(270 + 3601);
	EXPECT_FALSE(appointment.HappenedWithin_Hours(1));
}

} // namespace
