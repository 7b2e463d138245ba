#include "whole_game/Moments.h"

#include "analytics/InnerMetrics.h"
#include "app/Game.h"
#include "app/player/SaveLoad.h"
#include "board/behaviours/Component_Constructible.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "economy/Currencies.h"
#include "economy/shops/PermaCostIncManager.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "engine/log/StackTrace.h"
#include "engine/text/Strings.h"
#include "engine/time/DateTime.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/goals/Goal.h"
#include "level/land/Component_FilledWithDeath.h"
#include "liveops/chests/HwDailyChestsManager.h"
#include "liveops/chests/VictoryChestManager.h"
#include "liveops/egg_bank/HwEggBankManager.h"
#include "liveops/quest/DailyQuestManager.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_DrawnObject.h"
#include "save/records/SaveData_Level.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/SaveData_Settings.h"
#include "save/records/SaveData_Shop.h"
#include "save/records/SaveData_World.h"
#include "support/DatabaseWrites.h"
#include "support/Journey.h"
#include "sync/HwSyncManager.h"
#include "ui/menus/Component_Lumo_BringHomeMenu.h"
#include "whole_game/Notebook.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <sstream>
#include <stdexcept>

using engine::Def;
using engine::Ref;

namespace WholeGame::Moments {

namespace {

constexpr const char *PURSE[] = {"purse/gems", "purse/coins", "purse/stone"};
constexpr const char *CAMP = "Level_Home";

int s_file = -1;
bool s_hasBegun = false;
// Who has written something in this frame.
std::vector<engine::StackTrace> s_writers;
Figures s_last;
Figures s_storedCamp;
int s_frames = 0;

// ---- A thing, as it lies there and as it is stored ----

void Count(Figures &figures, const SaveData_Constructible &site) {
	// One that was sped up has a second left.
	bool isNearlyDone = site.m_timeLeft.m_timeLeft <= 1;
	figures["camp/site of " + site.m_targetPrefabName + (isNearlyDone ? ", nearly done" : "")]++;
}

void Count(Figures &figures, const SaveData_DrawnObject &record) {
	const std::string &name = record.m_prefabName;
	Def<MatchObjectDefinition> kind = record.Definition();
	if (record.m_exists_monsterData) {
		figures["dragons/" + std::to_string(record.m_guid) + ", " + name]++;
		if (record.m_monsterData.m_exists_carryObject)
			Count(figures, *record.m_monsterData.m_carryObject);
		return;
	}
	figures["camp/" + name]++;
	if (record.m_exists_customLootBundle) {
		for (const std::string &inside : record.m_customLootData.m_lootPrefabNames)
			figures["camp/" + inside]++;
		for (const auto &inside : record.m_customLootData.m_instanceLoot)
			Count(figures, *inside);
	}
	figures["camp/paid " + name] += record.m_onTapCostPaid;
	if (kind && kind->NumTaps.Max != 0)
		figures["camp/taps of " + name] += record.m_tapsLeft;
	if (kind && kind->HarvestIsExhaustible())
		figures["camp/harvests of " + name] += record.m_harvestChargesLeft;
	if (record.m_exists_constructible)
		Count(figures, record.m_constructibleData);
	if (record.m_exists_monsterHome)
		figures["camp/asleep"] += int64_t(record.m_monsterHomeComponent.m_sleeperGuids.size());
}

// What a used-up thing leaves when it has gone.
void CountSuccessor(Figures &figures, DrawnObject &thing) {
	DeathReasonID reason = thing.m_deathReason;
	if (reason != DeathReasonID::LifeTimedOut && reason != DeathReasonID::HarvestedAway &&
		reason != DeathReasonID::Tapped)
		return;
	std::vector<std::string> kinds;
	if (Def<LootTable> loot = thing.Definition->DeathLootTable())
		loot->AddPossibleKinds(kinds);
	if (kinds.size() == 1)
		figures["camp/" + kinds[0]]++;
	else if (!kinds.empty())
		figures["camp/what comes of " + thing.Definition->PrefabName]++;
}

void Count(Figures &figures, Ref<DrawnObject> thing, const MatchObjectDefinition &kind) {
	const std::string &name = kind.PrefabName;
	if (!kind.Saves || thing->IsFlyingToUI() || !thing->HasSavablePosition())
		return;
	if (thing->IsDying())
		return CountSuccessor(figures, *thing);
	if (thing->IsAMonster()) {
		figures["dragons/" + thing->GUID_String() + ", " + name]++;
		return;
	}
	figures["camp/" + name]++;
	if (thing->HasCustomLoot()) {
		for (const std::string &inside : thing->CustomLootBundle()->PrefabLoot)
			figures["camp/" + inside]++;
		for (const auto &inside : thing->CustomLootBundle()->InstanceLoot)
			Count(figures, *inside);
	}
	figures["camp/paid " + name] += thing->m_onTapCostPaid;
	if (kind.NumTaps.Max != 0)
		figures["camp/taps of " + name] += thing->m_tapsLeft;
	if (kind.HarvestIsExhaustible())
		figures["camp/harvests of " + name] += thing->m_harvestChargesLeft;
	if (thing->Constructible)
		Count(figures, thing->Constructible->GetSaveDataObject());
	if (thing->m_homeComponent)
		figures["camp/asleep"] += int64_t(thing->Home()->Sleepers.size());
}

// ---- The camp ----

void CountCamp(Figures &figures) {
	for (const auto &[kind, things] : DrawnObject::DrawnObjectLists)
		for (Ref<DrawnObject> thing : things)
			if (thing)
				Count(figures, thing, *kind);
	for (Ref<DrawnObject> thing : DrawnObject::Newborns)
		if (thing && !thing->m_initialized && thing->Object()->IsActive()) {
			Def<MatchObjectDefinition> kind = thing->Definition;
			if (!kind)
				kind = MatchObjectDefinition::TryGetDef(thing->Name());
			if (kind)
				Count(figures, thing, *kind);
		}
	for (Ref<Cell> cell : Board::Instance()->AllCells)
		if (Ref<Component_FilledWithDeath> death = cell ? cell->DeathComponent() : nullptr)
			figures["camp/dead land"] += death->DeadEnoughToSave();
	for (Def<Goal> goal : Journey::Current()->Data->AllStarGoals())
		figures["camp/goal " + goal->LocalID] = goal->TimesDoneSoFar + goal->Complete();
}

void CountStoredCamp(Figures &figures) {
	if (auto camp = HwSaveLoad::LoadLevelData(CAMP)) {
		for (const auto &record : camp->m_drawnObjectsData)
			Count(figures, *record);
		for (const SaveData_Cell &cell : camp->m_boardData->m_cellsData)
			figures["camp/dead land"] += cell.m_exists_deathComponent;
		for (const SaveData_Goal &goal : camp->m_goals)
			figures["camp/goal " + goal.m_localID] = goal.m_timesDoneSoFar + goal.m_completed;
	}
	if (auto dragons = HwSaveLoad::LoadMonsters())
		for (const auto &[guid, record] : dragons->OwnedMonsters)
			Count(figures, *record);
}

// ---- All else ----

void Count(Figures &figures, const SaveData_PlayerData &player) {
	figures["purse/gems"] = player.m_premium;
	figures["purse/coins"] = player.m_emblems;
	figures["purse/stone"] = player.m_stone;
	figures["purse/energy"] = player.m_energy;
	figures["purse/room for coins"] = player.m_cap_emblems;
	figures["purse/room for stone"] = player.m_cap_stone;
	if (player.m_shopSaveData) {
		const SaveData_Shop &shop = *player.m_shopSaveData;
		for (const std::string &id : shop.UnlocksActivatedByPlayer)
			figures["purse/unlocked " + id]++;
		for (const std::string &id : shop.HardCoinIDsPurchased)
			figures["purse/paid " + id]++;
		for (const std::string &id : shop.PurchasedProgressionDupes)
			figures["purse/doubled " + id]++;
		for (const auto &item : shop.ShopLimitedItems)
			figures["purse/bought " + item->m_prefabId] += item->m_totalPurchased;
		for (const auto &item : shop.SmartTimedShopEntries)
			figures["purse/bought from the merchant " + item->m_timedShopId] += item->m_timesPurchased;
	}
	if (player.m_permaCostIncs)
		for (const auto &[tag, dearer] : player.m_permaCostIncs->PermaIncrements)
			figures["purse/dearer " + tag] = dearer;
	for (const SaveData_VictoryChest &chest : player.victoryChestsInventory)
		if (chest.m_chestPrefabName != VictoryChestVO::k_Empty)
			figures["purse/waiting " + chest.m_chestPrefabName + (chest.m_hasStartedUnlocking ? ", started" : "")]++;
	figures["purse/daily chests"] = player.totalDailyChestsReceived;
	if (player.m_dailyQuestData) {
		figures["purse/quests"] = player.m_dailyQuestData->numOfQuestsCompleted;
		if (player.m_dailyQuestData->hasActiveQuest)
			figures["purse/given for " + player.m_dailyQuestData->questId] =
				player.m_dailyQuestData->collectedItemCount;
	}
}

// Without those that lie on the camp's board already.
void CountWaiting(Figures &figures, size_t taken) {
	if (auto waiting = HwSaveLoad::HasGameData(HwSaveLoad::BRING_HOME) ? HwSaveLoad::LoadBringHomeData() : nullptr)
		for (size_t i = taken; i < waiting->m_drawnObjectsData.size(); i++)
			Count(figures, *waiting->m_drawnObjectsData[i]);
}

void Count(Figures &figures, const std::vector<std::string> &eggs, const SaveData_ObjectDefState &kinds,
		   const SaveData_InnerMetrics &metrics) {
	for (const std::string &egg : eggs)
		figures["purse/banked " + egg]++;
	for (const std::string &name : kinds.m_justDiscoveredItems)
		figures["purse/unread " + name]++;
	figures["purse/purchases"] = metrics.NumPurchasesMade;
}

Figures Stored() {
	Figures figures;
	CountStoredCamp(figures);
	CountWaiting(figures, 0);
	if (auto player = HwSaveLoad::LoadPlayerData())
		Count(figures, *player);
	auto kinds = HwSaveLoad::LoadObjectStates();
	auto metrics = HwSaveLoad::LoadMetrics();
	if (kinds && metrics)
		Count(figures, HwSyncUtils::TryDeserializeTexts(HwSyncManager::Instance->GetGameState(HwSaveLoad::EGG_BANK), 0),
			  *kinds, *metrics);
	std::erase_if(figures, [](const auto &figure) { return figure.second == 0; });
	return figures;
}

// While the player is elsewhere, the camp is what the files hold.
const Figures &StoredCamp() {
	if (s_storedCamp.empty()) {
		CountStoredCamp(s_storedCamp);
		CountWaiting(s_storedCamp, 0);
	}
	return s_storedCamp;
}

// Also while it is being left, for it is stored then.
bool IsInCamp() {
	return Game::GameState == GameStateID::InLevel && Game::InHomeCampArea() && Journey::Current()->LoadComplete;
}

// ---- The log ----

// Only what has changed is written: a line for each figure, and one that ends the moment and says when it was.
void Write(const Figures &now, const std::string &occasion) {
	std::string text;
	for (const auto &[name, figure] : now)
		if (auto last = s_last.find(name); last == s_last.end() || last->second != figure)
			text += name + "=" + std::to_string(figure) + "\n";
	for (const auto &[name, figure] : s_last)
		if (!now.contains(name))
			text += name + "=0\n";
	if (text.empty())
		return;
	text += "@" + Notebook::Text("doing") + ", " + occasion + " " + std::to_string(s_frames) + "\n";
	if (write(s_file, text.data(), text.size()) != ssize_t(text.size()))
		throw std::runtime_error("The moments can't be noted.");
}

// The price and what it buys belong to the same moment.
void CheckPrices(const Figures &now) {
	std::string fallen;
	for (const auto &[name, figure] : now) {
		auto last = s_last.find(name);
		int64_t before = last == s_last.end() ? 0 : last->second;
		if (figure == before)
			continue;
		if (std::ranges::find(PURSE, name) == std::end(PURSE) || figure > before)
			return;
		fallen += name + " ";
	}
	if (!fallen.empty() &&
		std::ranges::all_of(s_last, [&now](const auto &figure) { return now.contains(figure.first); }))
		Notebook::Fault("Paid for nothing: " + fallen + "fell alone, at " + Notebook::Text("doing"));
}

std::string ReadAll() {
	std::string text(size_t(lseek(s_file, 0, SEEK_END)), 0);
	if (pread(s_file, text.data(), text.size(), 0) != ssize_t(text.size()))
		throw std::runtime_error("The moments can't be read.");
	return text;
}

int64_t FigureOf(const Figures &figures, const std::string &name) {
	auto found = figures.find(name);
	return found == figures.end() ? 0 : found->second;
}

// What differs from the moments of the log, which are read in their order.
struct Difference {
	// Each part of the game is compared by itself too, for that tells which of them is old.
	const char *part;
	Figures now, least;
	std::string when;

	void Set(const std::string &name, int64_t figure, int64_t loaded) {
		if (!name.starts_with(part))
			return;
		if (figure == loaded)
			now.erase(name);
		else
			now[name] = figure;
	}
	void EndMoment(const std::string &moment) {
		if (!when.empty() && now.size() > least.size())
			return;
		least = now;
		when = moment;
	}
};

// Answers with the differences from the nearest moment, or with nothing when the game has one of them.
std::string Compare(const Figures &loaded) {
	Difference differences[] = {{.part = ""}, {.part = "purse/"}, {.part = "camp/"}, {.part = "dragons/"}};
	auto &[all, purse, camp, dragons] = differences;
	for (const auto &[name, figure] : loaded)
		for (Difference &difference : differences)
			difference.Set(name, 0, figure);
	std::istringstream lines(ReadAll());
	for (std::string line; std::getline(lines, line) && !lines.eof();) {
		size_t middle = line.rfind('=');
		std::string name = line.substr(0, middle);
		for (Difference &difference : differences)
			if (line.starts_with("@"))
				difference.EndMoment(line.substr(1));
			else
				difference.Set(name, std::stoll(line.substr(middle + 1)), FigureOf(loaded, name));
	}
	if (all.least.empty())
		return "";
	std::string text = "the files hold no moment of play. The nearest is " + all.when;
	for (const auto &[name, figure] : all.least)
		text += "\n  " + name + " was " + std::to_string(figure) + ", and is " + std::to_string(FigureOf(loaded, name));
	for (const Difference &part : {purse, camp, dragons})
		text += std::string("\n  ") + part.part + " is that of " + part.when +
				(part.least.empty() ? "" : ", but for " + std::to_string(part.least.size()));
	return text;
}

// The functions that have asked for a save.
std::string NameOf(const engine::StackTrace &writer) {
	std::string stack = writer.Text();
	std::vector<std::string_view> functions = engine::Split(stack, '\n');
	auto isDoor = [](std::string_view function) { return engine::Contains(function, "HwSaveLoad::"); };
	auto last = std::find_if(functions.rbegin(), functions.rend(), isDoor);
	size_t begin = last == functions.rend() ? 0 : size_t(functions.rend() - last) - 1;
	std::string text;
	for (size_t i = begin; i < std::min(begin + 4, functions.size()); i++)
		text += "\n    " + std::string(functions[i]);
	return text;
}

void CheckWhatIsStored(const char *occasion, const Figures &stored) {
	std::string difference = Compare(stored);
	if (difference.empty())
		return;
	for (const engine::StackTrace &writer : s_writers)
		difference += "\n  It was written by" + NameOf(writer);
	Notebook::Fault(occasion + difference);
}

void Look(const std::string &occasion) {
	if (!s_hasBegun)
		return;
	Figures now = Now();
	if (!s_last.empty())
		CheckPrices(now);
	Write(now, occasion);
	s_last = std::move(now);
}

void LookAtWrite() {
	Look("write in frame");
	s_writers.push_back(engine::StackTrace::Here());
	s_storedCamp.clear();
	DatabaseWrites::BeforeNext(LookAtWrite);
}

} // namespace

Figures Now() {
	Figures figures;
	if (IsInCamp()) {
		CountCamp(figures);
		CountWaiting(figures, SaveLoad::RewardsTakenHome);
	} else {
		figures = StoredCamp();
	}
	Count(figures, *SaveData_PlayerData::GetSaveDataObject());
	Count(figures, HwEggBankManager::GetEggNames(), *SaveData_ObjectDefState::GetSaveDataObject(),
		  InnerMetrics::Data());
	std::erase_if(figures, [](const auto &figure) { return figure.second == 0; });
	return figures;
}

void Open() {
	s_file = fileno(std::tmpfile());
	fcntl(s_file, F_SETFL, O_APPEND);
}

void Follow() {
	DatabaseWrites::Watch();
	DatabaseWrites::BeforeNext(LookAtWrite);
}

void Note() {
	Notebook::Write("clock", int64_t(engine::DateTime(engine::Clock::UtcTicks()).UnixSeconds()));
	// What a start finds is the first moment of the new life.
	if (!s_hasBegun && Game::IsLoaded()) {
		s_hasBegun = true;
		s_writers.clear();
		Figures stored = Stored();
		CheckWhatIsStored("After a kill ", stored);
		if (ftruncate(s_file, 0) != 0)
			throw std::runtime_error("The moments can't be forgotten.");
		s_last.clear();
		Write(stored, "the load in frame");
		s_last = std::move(stored);
	}
	s_frames += s_hasBegun;
	Look("frame");
	if (s_frames % 100 == 1)
		Notebook::Count("moments", 100);
	if (!s_writers.empty() && s_hasBegun)
		CheckWhatIsStored("After a write ", Stored());
	s_writers.clear();
}

} // namespace WholeGame::Moments
