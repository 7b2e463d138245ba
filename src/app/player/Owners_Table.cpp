// Whoever holds something of the player's has a row in the table at the foot of this file, and is entered nowhere else.
// A feature's start, save and load lie in its own room; only what has no such room is written out here.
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
#include "economy/shops/Component_Lumo_TimedShopMenu.h"
#include "economy/shops/PermaCostIncManager.h"
#include "economy/shops/ShopSaveManager.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "foundation/values/HwDate.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "liveops/alarms/HwAlarmClockManager.h"
#include "liveops/chests/HwDailyChestsManager.h"
#include "liveops/chests/VictoryChestManager.h"
#include "liveops/egg_bank/HwDecisionEggManager.h"
#include "liveops/egg_bank/HwEggBankManager.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/ui/retired/HwLeaderboardController.h"
#include "liveops/quest/DailyQuestManager.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_Discoveries.h"
#include "save/records/SaveData_InnerMetrics.h"
#include "save/records/SaveData_OwnedMonsters.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/SaveData_Settings.h"
#include "ui/dialogs/Modal_Battery.h"
#include "ui/hud/Menu_ItemsDiscovered.h"
#include "ui/menus/Component_Lumo_BringHomeMenu.h"
#include "ui/sound/AudioManager.h"
#include "ui/sound/MusicManager.h"
#include "ui/tips/TomeTip.h"
#include "world/map/Component_Lumo_LevelLootWorldButton.h"
#include "world/map/WorldMapManager.h"

namespace {

using Player = SaveData_PlayerData;
using Settings = SaveData_Settings;
using Step = LoadScriptID;

// The rows that share this file work on one record: a save passes it from row to row, and a load
// of the step reads it once for all of them. Each row must therefore touch only its own fields.
constexpr OwnersFile<Player> PLAYER{HwSaveLoad::PLAYER, Step::LoadPlayerData, HwSaveLoad::LoadPlayerData};
constexpr OwnersFile<Settings> SETTINGS{HwSaveLoad::SETTINGS, Step::LoadSettings, HwSaveLoad::LoadSettings};
// The sound switches wait for the step that brings their managers.
constexpr OwnersFile<Settings> SOUND{HwSaveLoad::SETTINGS, Step::LoadAudioManager, HwSaveLoad::LoadSettings};

// ---- What the boards count for the player ----

void StartBoards() {
	// These are statics, so they outlive any level and have to be put back by hand. Counting
	// begins at 1 here, and LoadBoards replaces that with the stored counter.
	DrawnObject::s_guidCounter = 1;
	Monster::s_earnedAdditionalConcurrentHarvesters = 0;
	Level::UnlockedAnyCamps = false;
}

// Each field written here has its counterpart in StartBoards and in LoadBoards. A new one belongs
// in all three: left out of the start, it would carry over from the former player on a reload.
void SaveBoards(Player &data) {
	data.m_guidCounter = DrawnObject::s_guidCounter;
	data.m_earnedAdditionalConcurrentHarvesters = Monster::s_earnedAdditionalConcurrentHarvesters;
	data.m_unlockedAnyCamps = Level::UnlockedAnyCamps;
}

void LoadBoards(const Player &data) {
	DrawnObject::s_guidCounter = data.m_guidCounter;
	// This comes after the stored counter is in place, so that it works on that one. When there is
	// no player record, the table runs the same call alone, on the counter as it stands.
	Player::SkipGuidsInUse();
	Monster::s_earnedAdditionalConcurrentHarvesters = data.m_earnedAdditionalConcurrentHarvesters;
	Level::UnlockedAnyCamps = data.m_unlockedAnyCamps;
}

// ---- The wallet ----

// A price is paid once its goods are there: what is ticked in the take-home menu, or the level that still loads.
void SaveWallet(Player &data) {
	data.m_cap_emblems = Currencies::CurrencyCaps[CurrencyID::Emblems];
	data.m_cap_stone = Currencies::CurrencyCaps[CurrencyID::Stone];
	data.m_cap_premium = Currencies::CurrencyCaps[CurrencyID::Premium];
	data.m_cap_energy = Currencies::CurrencyCaps[CurrencyID::Energy];
	data.m_emblems = Currencies::Emblems();
	data.m_stone = Currencies::Stone();
	// The amount on hold is added back, so a save made in the middle of a transaction holds the
	// full sum. With 50 gems in the wallet and 10 on hold, 60 are stored. A reload sets the hold
	// to 0 before it loads, so the 10 are not counted twice. EnergyOfEntry works the same way for
	// energy.
	data.m_premium = Currencies::Premium() + Component_Lumo_BringHomeMenu::GemsOnHold;
	data.m_energy = Currencies::Energy() + WorldMapManager::EnergyOfEntry;
	// Without a running energy timer the field stays as it is in the record, and LoadWallet skips
	// a field that is not set.
	if (Currencies::s_nextEnergyTime)
		data.m_saveDataNextEnergyTimestamp = Currencies::s_nextEnergyTime->GetSaveDataObject();
}

void LoadWallet(const Player &data) {
	// The caps go in ahead of the amounts, so whatever the setters below do with a cap, they do
	// with the loaded one.
	Currencies::CurrencyCaps.Set(CurrencyID::Emblems, data.m_cap_emblems);
	Currencies::CurrencyCaps.Set(CurrencyID::Stone, data.m_cap_stone);
	Currencies::CurrencyCaps.Set(CurrencyID::Premium, data.m_cap_premium);
	Currencies::CurrencyCaps.Set(CurrencyID::Energy, data.m_cap_energy);
	Currencies::SetEmblems(data.m_emblems);
	Currencies::SetStone(data.m_stone);
	Currencies::SetPremium(data.m_premium);
	Currencies::SetEnergy(data.m_energy);
	// Only the stored moment comes from the record. The interval is taken from the current
	// constant, so a changed interval also holds for old saves.
	if (data.m_saveDataNextEnergyTimestamp)
		Currencies::s_nextEnergyTime =
			TimeStamp::OfSave(*data.m_saveDataNextEnergyTimestamp, Currencies::k_energyEveryNSeconds);
}

// ---- Purchases ----

void SavePrices(Player &data) {
	data.m_permaCostIncs = PermaCostIncManager::GetSaveDataObject();
}

void LoadPrices(const Player &data) {
	// A record may lack this part. The increments then stay as they are, which after the owners'
	// start means empty.
	if (data.m_permaCostIncs)
		PermaCostIncManager::InitFromSaveData(*data.m_permaCostIncs);
}

void SaveShop(Player &data) {
	data.m_shopSaveData = ShopSaveManager::GetSaveDataObject();
}

void LoadShop(const Player &data) {
	// As with the prices, a missing part leaves the state that ShopSaveManager::Reset has made.
	if (data.m_shopSaveData)
		ShopSaveManager::InitFromSaveData(*data.m_shopSaveData);
}

// ---- The app object: where the player is, and what they have chosen ----

void StartGame() {
	// The two camp rules are statics and are set in any case; what follows belongs to the app
	// object and is skipped while there is none.
	Game::CampMergeRequiresOverlapToInitiate = false;
	Game::CampAllowChainReactions = true;
	if (Game *game = Game::Instance.Get()) {
		game->m_mostRecentHomeID.clear();
		game->GamePreviouslyExitedOnLevelID.clear();
		// Both switches become true through the chained assignment, and on the next line both
		// prompts count as not yet shown.
		game->ShowingObjectInfoBar = game->ScrollLock_SavedState = true;
		game->NotificationPermissionPromptShown_1 = game->NotificationPermissionPromptShown_2 = false;
	}
}

void SaveGame(Player &data) {
	// While the scene changes, the player counts as being in no level. The flag also guards the
	// read of CurrentLevel below, so the level's id is taken only when a level is in play.
	data.m_wasSavedInLevel = Game::InLevelOrHome() && !Game::IsChangingScenes;
	data.m_campMergeRequiresOverlap = Game::CampMergeRequiresOverlapToInitiate;
	data.m_campAllowChainReactions = Game::CampAllowChainReactions;
	// Without an app object these fields keep the values that a new record begins with.
	if (const Game *game = Game::Instance.Get()) {
		data.m_mostRecentHomeID = game->m_mostRecentHomeID;
		if (data.m_wasSavedInLevel)
			data.m_savedInLevelID = game->CurrentLevel->ID;
		data.m_showingInfoBar = game->ShowingObjectInfoBar;
		data.m_scrollLockActive = game->ScrollLock_SavedState;
		data.m_notificationsPermission_asked_1 = game->NotificationPermissionPromptShown_1;
		data.m_notificationsPermission_asked_2 = game->NotificationPermissionPromptShown_2;
	}
}

void LoadGame(const Player &data) {
	Game::CampMergeRequiresOverlapToInitiate = data.m_campMergeRequiresOverlap;
	Game::CampAllowChainReactions = data.m_campAllowChainReactions;
	if (Game *game = Game::Instance.Get()) {
		game->m_mostRecentHomeID = data.m_mostRecentHomeID;
		// The id is taken over only if the save was made in a level. Otherwise
		// GamePreviouslyExitedOnLevelID keeps its value, which is empty after StartGame.
		if (data.m_wasSavedInLevel)
			game->GamePreviouslyExitedOnLevelID = data.m_savedInLevelID;
		game->ShowingObjectInfoBar = data.m_showingInfoBar;
		game->ScrollLock_SavedState = data.m_scrollLockActive;
		game->NotificationPermissionPromptShown_1 = data.m_notificationsPermission_asked_1;
		game->NotificationPermissionPromptShown_2 = data.m_notificationsPermission_asked_2;
	}
}

void StartSwitches() {
	// The chained assignments set whole groups at once: the tutorial and camp autonomy begin
	// switched on, the three switches on the next line begin switched off.
	Game::TutorialOn = Game::CampAutonomyOn = true;
	Game::NoPurchaseModeOn = Game::TapConfirmSettingOn = Game::PreferDragonMerge5 = false;
}

// The settings record is filled by several rows, of which this one adds five switches. The sound
// row writes into the same record, although it loads in a later step.
void SaveSwitches(Settings &data) {
	data.m_tutorialOn = Game::TutorialOn;
	data.m_noPurchaseModeOn = Game::NoPurchaseModeOn;
	data.m_tapConfirmOn = Game::TapConfirmSettingOn;
	data.m_campAutonomyOn = Game::CampAutonomyOn;
	data.m_preferDragonMerge = Game::PreferDragonMerge5;
}

void LoadSwitches(const Settings &data) {
	Game::TutorialOn = data.m_tutorialOn;
	Game::NoPurchaseModeOn = data.m_noPurchaseModeOn;
	Game::TapConfirmSettingOn = data.m_tapConfirmOn;
	Game::CampAutonomyOn = data.m_campAutonomyOn;
	Game::PreferDragonMerge5 = data.m_preferDragonMerge;
}

// Serves both the start, which switches everything on, and the load. The two statics are set even
// when no music manager exists yet; an existing one is told as well, so that the change reaches it
// at once.
void SetSound(bool isSoundOn, bool isMusicOn) {
	AudioManager::IsSoundOn = isSoundOn;
	MusicManager::IsMusicOn = isMusicOn;
	if (MusicManager::Exists())
		MusicManager::Instance()->MusicToggled(isMusicOn);
}

// Nobody holds these times, but the stored record has them.
void SaveSocialTimes(Player &data) {
	// Calling emplace without arguments builds a fresh timestamp in each field, so the three are
	// present in every player record that is saved. The row has neither a start nor a load, since
	// there is no state behind them.
	data.m_inviteResetTimestamp.emplace();
	data.m_giftResetTimestamp.emplace();
	data.m_findFriendsResetTimestamp.emplace();
}

// ---- The egg bank ----

void StartEggBank() {
	// Both managers begin anew together, so that no decision egg outlasts the collection it was
	// reset with.
	HwEggBankManager::CollectedEggs.clear();
	HwDecisionEggManager::Reset();
}

// A stored document may hold too many eggs, or kinds that are gone.
void LoadEggBank() {
	// The order matters: the document is loaded first, and only then are the egg names asked for
	// and passed through LoadEggsFromSaveData, which puts the final collection in place.
	HwSaveLoad::LoadEggBank();
	HwEggBankManager::LoadEggsFromSaveData(HwEggBankManager::GetEggNames());
}

// ---- The daily chest, and the daily quest, which the app object holds ----

void StartDailyChest() {
	// The empty braces put the time back to its default value, and the count begins at 0 with it.
	HwDailyChestsManager::_timeOfLastDailyChest = {};
	HwDailyChestsManager::_totalDailyFreeChestsReceived = 0;
}

// This makes a manager without a data sheet, only to drop the former player's quest. The load
// replaces it with one that is built on the sheet, whether or not a quest was stored.
void StartDailyQuest() {
	if (Game::Instance)
		Game::Instance->DailyQuestManager_ = std::make_shared<DailyQuestManager>();
}

void SaveDailyQuest(Player &data) {
	// The manager is a shared pointer that may be empty, so both it and the app object are
	// checked. If either is missing, the record holds no quest, and the next load makes a new one.
	if (Game::Instance && Game::Instance->DailyQuestManager_)
		data.m_dailyQuestData = Game::Instance->DailyQuestManager_->GetSaveDataObject();
}

// Used in two cases: the table calls it when there is no player record at all, and LoadDailyQuest
// when the record holds no quest.
void LoadNewDailyQuest() {
	if (Game::Instance)
		Game::Instance->DailyQuestManager_ =
			std::make_shared<DailyQuestManager>(ExcelTextDatabase({DailyQuestManager::DATA_FILE_NAME}));
}

void LoadDailyQuest(const Player &data) {
	// The stored quest is combined with a freshly read sheet. Without an app object the else
	// branch is taken too, but the check in LoadNewDailyQuest makes it do nothing.
	if (Game::Instance && data.m_dailyQuestData)
		Game::Instance->DailyQuestManager_ = std::make_shared<DailyQuestManager>(
			ExcelTextDatabase({DailyQuestManager::DATA_FILE_NAME}), *data.m_dailyQuestData);
	else
		LoadNewDailyQuest();
}

// ---- The counts of watched videos, which the app object holds ----

void StartWatchCounts() {
	// The whole HwPlayer is replaced, so whatever else it holds begins anew along with the counts
	// and times.
	if (Game::Instance)
		Game::Instance->player = HwPlayer();
}

void SaveWatchCounts(Settings &data) {
	if (const Game *game = Game::Instance.Get()) {
		// The times go into the record as plain file times. They are converted only on the way
		// back, in LoadWatchCounts.
		data.m_rvChaliceWatchCount = game->player.rvChaliceWatchCount;
		data.m_rvChaliceWatchTime = game->player.rvChaliceWatchTime;
		data.m_rvDragonSleepWatchCount = game->player.rvDragonSleepWatchCount;
		data.m_rvDragonSleepWatchTime = game->player.rvDragonSleepWatchTime;
	}
}

void LoadWatchCounts(const Settings &data) {
	// Each stored time passes through FromSavedFileTime and Mend before it becomes a file time
	// again, so the player object never receives the raw number from the file.
	auto load = [](int64_t time) { return HwDate::Mend(HwDate::FromSavedFileTime(time)).FileTime(); };
	if (Game *game = Game::Instance.Get()) {
		game->player.rvChaliceWatchCount = data.m_rvChaliceWatchCount;
		game->player.rvChaliceWatchTime = load(data.m_rvChaliceWatchTime);
		// The reset comes after both the count and its time are in place, so it works on the
		// loaded values. The second pair below keeps the same order.
		game->player.ResetRvChaliceCount();
		game->player.rvDragonSleepWatchCount = data.m_rvDragonSleepWatchCount;
		game->player.rvDragonSleepWatchTime = load(data.m_rvDragonSleepWatchTime);
		game->player.ResetRvDragonSleepCount();
	}
}

// ---- Tips and discoveries ----

void LoadTutorial() {
	// Without a stored file nothing is taken over, and the tips stay as the row's start,
	// ResetAllProgress, has left them.
	if (std::shared_ptr<SaveData_Tutorial> data = HwSaveLoad::LoadTutorial())
		TomeTip::InitFromSaveData(*data);
}

void StartDiscoveries() {
	// The walk covers the kinds that are defined at the time of the call. Discovery is not simply
	// cleared: a kind with IsPrediscovered begins as discovered, and the others as undiscovered.
	for (auto &[name, kind] : MatchObjectDefinition::Definitions) {
		kind->m_discoveryState =
			kind->IsPrediscovered ? DiscoveryItemStateID::Discovered : DiscoveryItemStateID::Undiscovered;
		kind->EverTapped = false;
	}
	// These two lists live outside the definitions and are emptied as well, or entries of the
	// former player would stay in them.
	MatchObjectDefinition::TapArrow_EverTappedList.clear();
	Menu_ItemsDiscovered::NewDiscoveryList.clear();
}

void LoadDiscoveries() {
	// The stored states are laid over those that StartDiscoveries has set. When there is no file,
	// the starting states remain.
	if (std::shared_ptr<SaveData_ObjectDefState> data = HwSaveLoad::LoadObjectStates())
		data->InitObjectDefStateFromSaveData();
}

} // namespace

// Each row reads: file, start, save, load. The rows stand in the order of the staged load.
// clang-format off
const std::vector<Owner> &Owner::Table() {
	// Built once, at the first call, and shared from then on. Within one step the rows load from
	// top to bottom, so moving a row changes what is already in place when it runs. Several Share
	// rows may name the same file, because each adds to the record it is handed. A Whole row puts
	// its own record in place of that one, so its file must appear in no other row. The Apart rows
	// without a load are there only for their start.
	static const std::vector<Owner> s_table = {
		Share(PLAYER, StartBoards, SaveBoards, LoadBoards, Player::SkipGuidsInUse),
		Share(PLAYER, Currencies::Init, SaveWallet, LoadWallet, Currencies::SetNewGameData),
		Apart(Step::LoadPlayerData,
			[] { Component_Lumo_BringHomeMenu::GemsOnHold = WorldMapManager::EnergyOfEntry = 0; }, nullptr),
		Share(PLAYER, StartGame, SaveGame, LoadGame),
		Share(PLAYER, [] { PermaCostIncManager::PermaIncrements.Clear(); }, SavePrices, LoadPrices),
		Share(PLAYER, ShopSaveManager::Reset, SaveShop, LoadShop),
		Apart(Step::LoadPlayerData, [] { Component_Lumo_TimedShopMenu::smartTimedShopIds.clear(); }, nullptr),
		Share(PLAYER, nullptr, SaveSocialTimes, nullptr),
		Share(PLAYER, [] { HwAlarmClockManager::OnLoad({}); },
			HwAlarmClockManager::OnSave, HwAlarmClockManager::OnLoad),
		Share(PLAYER, [] { HwEventManager::OnLoad({}); }, HwEventManager::OnSave, HwEventManager::OnLoad),
		Share(PLAYER, StartDailyChest, HwDailyChestsManager::OnSave, HwDailyChestsManager::OnLoad),
		Share(PLAYER, VictoryChestManager::DeleteChestsInventory,
			VictoryChestManager::OnSave, VictoryChestManager::OnLoad),
		Share(PLAYER, [] { HwChallengeLevelController::OnLoad({}); },
			HwChallengeLevelController::OnSave, HwChallengeLevelController::OnLoad),
		Share(PLAYER, StartDailyQuest, SaveDailyQuest, LoadDailyQuest, LoadNewDailyQuest),

		Share(SETTINGS, StartSwitches, SaveSwitches, LoadSwitches),
		Share(SETTINGS, [] { Modal_Battery::IsHighPerformance = true; },
			[](Settings &data) { data.m_performanceVsBatteryRatio = Modal_Battery::GetPerformanceAsFloat(); },
			[](const Settings &data) { Modal_Battery::InitPerformanceWithFloat(data.m_performanceVsBatteryRatio); }),
		Share(SETTINGS, StartWatchCounts, SaveWatchCounts, LoadWatchCounts),
		Share(SETTINGS, [] { HwLeaderboardController::PlayerName.clear(); },
			[](Settings &data) { data.m_playerName = HwLeaderboardController::PlayerName; },
			[](const Settings &data) { HwLeaderboardController::PlayerName = data.m_playerName; }),

		Whole(HwSaveLoad::MONSTERS, Step::LoadAllOwnedMonsters, OwnedMonsterManager::Forget,
			OwnedMonsterManager::GetSaveData, [] { OwnedMonsterManager::Init(HwSaveLoad::LoadMonsters()); }),
		Apart(Step::LoadAllOwnedMonsters, Monster::ClearLoadingTables, nullptr),
		Whole(HwSaveLoad::TUTORIAL, Step::LoadTutorial, TomeTip::ResetAllProgress,
			[] { return std::make_shared<SaveData_Tutorial>(TomeTip::GetSaveDataObject()); }, LoadTutorial),
		Whole(HwSaveLoad::OBJECT_STATES, Step::LoadObjectDefState, StartDiscoveries,
			SaveData_ObjectDefState::GetSaveDataObject, LoadDiscoveries),
		Whole(HwSaveLoad::METRICS, Step::LoadInnerMetrics, [] { InnerMetrics::Init(nullptr); },
			InnerMetrics::GetSaveDataObject, [] { InnerMetrics::Init(HwSaveLoad::LoadMetrics()); }),
		Share(SOUND, [] { SetSound(true, true); },
			[](Settings &data) { data.m_soundOn = AudioManager::IsSoundOn; data.m_musicOn = MusicManager::IsMusicOn; },
			[](const Settings &data) { SetSound(data.m_soundOn, data.m_musicOn); }),
		Whole(HwSaveLoad::EGG_BANK, Step::LoadEggBank, StartEggBank, SaveData_EggBank::GetSaveDataObject, LoadEggBank),
		Whole(HwSaveLoad::PURCHASE_HISTORY, Step::LoadPurchaseHistory,
			[] { PurchaseHistoryManager::PurchaseHistory.Clear(); },
			SaveData_PurchaseHistory::GetSaveDataObject, HwSaveLoad::LoadPurchaseHistory),
		Apart(Step::LoadWorldMap, Component_Lumo_LevelLootWorldButton::ClearLevelLootCount,
			SaveLoad::CountWaitingRewards),
	};
	return s_table;
}
// clang-format on
