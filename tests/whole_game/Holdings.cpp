/*
 * Keeps a scripted player's accounts by comparing texts of "name=number" lines. A deal writes its
 * figures before and after into the notebook, acts, and compares. If the process dies in between,
 * the notes survive, and the check at the next start holds the loaded game against both texts.
 * Beside that, the figures in the save files are held against those noted last time.
 */
#include "whole_game/Holdings.h"

#include "analytics/InnerMetrics.h"
#include "app/Game.h"
#include "app/player/SaveLoad.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/billing/PackGrants.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "engine/core/Engine.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "liveops/chests/HwDailyChestsManager.h"
#include "liveops/chests/VictoryChestManager.h"
#include "liveops/quest/DailyQuestManager.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "save/records/SaveData_DrawnObject.h"
#include "save/records/SaveData_InnerMetrics.h"
#include "save/records/SaveData_Level.h"
#include "save/records/SaveData_OwnedMonsters.h"
#include "support/Journey.h"
#include "whole_game/Fuse.h"
#include "whole_game/Notebook.h"

#include <cmath>
#include <sstream>

namespace WholeGame::Holdings {

namespace {

// Functions and not values, so that each lookup asks the game anew.
const std::map<std::string, int (*)()> FIGURES = {
	{"gems", Currencies::Premium},
	{"coins", Currencies::Emblems},
	{"stone", Currencies::Stone},
	{"purchases", [] { return InnerMetrics::Data().NumPurchasesMade; }},
	{"quests", [] { return Game::Instance->DailyQuestManager_->GetNumOfHelp(); }},
	{"daily chests", HwDailyChestsManager::GetTotalChestsCollected},
	{"waiting chests", VictoryChestManager::NumberOfOccupiedSlots},
};

// Loot inside a thing counts once for each kind that its bundle lists, in addition to the thing
// itself.
int CountThings(const std::string &prefix) {
	int count = 0;
	for (engine::Ref<DrawnObject> thing : Game::InWorld() ? DrawnObject::DrawnObjects() : DrawnObject::GetSaveList()) {
		count += thing->Definition->PrefabName.starts_with(prefix);
		if (thing->HasCustomLoot())
			for (engine::Def<MatchObjectDefinition> inside : thing->CustomLootBundle()->Kinds())
				count += inside->PrefabName.starts_with(prefix);
	}
	// The first RewardsTakenHome entries are passed over. With 5 entries and 2 taken home, entries
	// 2, 3 and 4 count.
	if (auto waiting = HwSaveLoad::LoadBringHomeData())
		for (size_t i = SaveLoad::RewardsTakenHome; i < waiting->m_drawnObjectsData.size(); i++)
			count += waiting->m_drawnObjectsData[i]->m_prefabName.starts_with(prefix);
	return count;
}

// A line for each figure, as it would be after so many of these deals.
std::string Statement(const Changes &changes, int deals) {
	// With 10 gems and a change of -3, no deal gives "gems=10" and one deal gives "gems=7". The
	// map sorts the names, so equal figures make equal texts.
	std::string text;
	for (const auto &[name, change] : changes)
		text += name + "=" + std::to_string(Figure(name) + deals * change) + "\n";
	return text;
}

// The same figures as they are now.
std::string Restate(const std::string &statement) {
	// Just the names are taken from the old text. The numbers are read from the game again.
	Changes figures;
	std::istringstream lines(statement);
	for (std::string line; std::getline(lines, line);)
		figures[line.substr(0, line.find('='))] = 0;
	return Statement(figures, 0);
}

// Dragons count as the hatchlings that went into them, so that no merge makes them fewer.
Changes Stored() {
	Changes stored;
	for (const auto &[id, level] : LevelDataManager::LevelData)
		if (auto stats = level->IsAHomeArea ? nullptr : HwSaveLoad::LoadLevelStats(id))
			stored["wins of " + id] = stats->m_timesWon;
	if (auto dragons = HwSaveLoad::LoadMonsters())
		for (const auto &[guid, dragon] : dragons->OwnedMonsters) {
			// "Dragon_Crimson_2_Root" is cut before its 2: the key is "Dragon_Crimson_", and level
			// 2 adds 3 to the power of 1, which is 3. A dragon of level 3 adds 9, as much as the
			// three of level 2 that it replaces.
			size_t digit = dragon->m_prefabName.find_first_of("123456789");
			int level = std::atoi(dragon->m_prefabName.c_str() + digit);
			stored[dragon->m_prefabName.substr(0, digit)] += int(std::pow(3, level - 1));
		}
	if (auto metrics = HwSaveLoad::LoadMetrics())
		stored["purchases"] = metrics->NumPurchasesMade;
	return stored;
}

// Three grown dragons of one breed leave a nest, which is no dragon until its eggs hatch as another breed.
bool MayBecomeFewer(const std::string &name) {
	// For "Dragon_Crimson_" this looks up "Dragon_Crimson_Elder_Nest". A smaller number is excused
	// once that nest has been discovered.
	auto *nest = MatchObjectDefinition::Definitions.TryGetValue(name + "Elder_Nest");
	return nest && (*nest)->m_discoveryState != DiscoveryItemStateID::Undiscovered;
}

} // namespace

// Exact names go first, then the two prefixes, and what is left is taken as the beginning of a
// kind's name. Land and packs give 0 or 1, so buying one is a change of 1. The land's number is
// the last character alone.
int Figure(const std::string &name) {
	if (FIGURES.contains(name))
		return FIGURES.at(name)();
	if (name.starts_with("land "))
		return PackGrants::IsLandBought(name.back() - '0');
	if (name.starts_with("pack "))
		return PackGrants::WouldGiveNothing(*PremiumCurrencyPackDefinition::DefinitionMap[name.substr(5)]);
	return CountThings(name);
}

void Deal(const std::string &what, const Changes &changes, const std::function<void()> &act) {
	// The window is minimised for a moment.
	engine::Engine::Pause(true);
	engine::Engine::Pause(false);
	std::string before = Statement(changes, 0), after = Statement(changes, 1);
	Notebook::Write("deal/before", before);
	Notebook::Write("deal/after", after);
	Notebook::Write("deal/place", Journey::Place());
	// This note comes after the others because a start takes it as the sign that a deal was under
	// way, and then relies on the statements and the place.
	Notebook::Write("deal", what);
	// The request is emptied before the fuse is lit, or the next life would kill itself in a deal
	// too. A fuse that already burns in this life is left as it is.
	if (std::string writes = Notebook::Text("kill in deal"); !writes.empty() && !Fuse::IsLit()) {
		Notebook::Write("kill in deal", "");
		Fuse::BlowAfterWrites(std::stoi(writes));
	}
	// The figures are compared as soon as this returns, so the act must wait for its own effects.
	// If it throws, the deal stays noted, and the next start judges it as if a kill had come.
	act();
	if (std::string now = Restate(after); now != after)
		Notebook::Fault(what + " has led from\n" + before + "to\n" + now + "and not to\n" + after);
	Notebook::Write("deal", "");
	Notebook::Count("deals");
}

// The comparison must come before the new figures replace the old. A name that has vanished from
// the files reads as 0 and is noted as 0, so one loss is reported once.
void NoteWhatIsStored() {
	Changes stored = Stored();
	for (const auto &[name, before] : Notebook::All("stored/"))
		if (stored[name] < std::stoi(before) && !MayBecomeFewer(name))
			Notebook::Fault("Lost: " + name + " was stored as " + before + ", and is " + std::to_string(stored[name]));
	for (const auto &[name, figure] : stored)
		Notebook::Write("stored/" + name, figure);
}

void CheckAfterStart() {
	// This goes first, as the checks below compare the loaded game with the notes that it has just
	// renewed.
	NoteWhatIsStored();
	for (const auto &[id, wins] : Notebook::All("stored/wins of "))
		if (LevelDataManager::Get(id)->TimesWon < std::stoi(wins))
			Notebook::Fault("A stored win isn't loaded: " + id);
	if (Figure("purchases") != Notebook::Number("stored/purchases"))
		Notebook::Fault("The stored purchases aren't those that are loaded.");

	std::string deal = Notebook::Text("deal"), before = Notebook::Text("deal/before");
	if (deal.empty())
		return;
	// If a deal turns coins=5, gems=10 into coins=6, gems=7, then coins=6, gems=10 matches neither
	// text and is a fault. A deal that changes nothing counts as undone.
	std::string now = Restate(before);
	if (Journey::Place() != Notebook::Text("deal/place"))
		Notebook::Fault("After a kill in " + Notebook::Text("deal/place") + " the game starts in " + Journey::Place());
	else if (now == before || now == Notebook::Text("deal/after"))
		Notebook::Count(now == before ? "deals undone" : "deals whole");
	else
		Notebook::Fault("A kill has left " + deal + " at\n" + now + "between\n" + before + "and\n" +
						Notebook::Text("deal/after"));
	// Without this the next start would judge the same deal again, by figures that have moved on
	// since.
	Notebook::Write("deal", "");
}

void CheckDragons() {
	auto stored = HwSaveLoad::LoadMonsters();
	if (!stored)
		return;
	for (const auto &[guid, dragon] : stored->OwnedMonsters) {
		// A portal may have called it to a level that isn't finished.
		const std::string &level = dragon->m_monsterData.m_currentLevelID;
		// A dragon is excused if its record names another level and that level has a saved game.
		// With no level named, or no saved game there, it must be here.
		if (!level.empty() && level != Journey::Place() && HwSaveLoad::HasGameData(level))
			continue;
		engine::Ref<DrawnObject> thing = DrawnObject::TryGetFromGuidMap(guid);
		if (!thing || thing->Definition->PrefabName != dragon->m_prefabName)
			Notebook::Fault("A stored dragon isn't in the camp: " + dragon->m_prefabName);
	}
}

} // namespace WholeGame::Holdings
