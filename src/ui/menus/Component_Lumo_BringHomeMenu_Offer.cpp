// What the take-home menu offers. The order of the rows and of the rolls is the order of this file.

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Template.h"
#include "engine/widgets/lists/Grid.h"
#include "engine/widgets/lists/ScrollView.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/values/Chance.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/GoalManager.h"
#include "liveops/chests/EggNestChestMap.h"
#include "liveops/chests/VictoryChestManager.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/menus/Component_Lumo_BringHomeMenu.h"
#include "ui/menus/Component_Lumo_BringHomeMenuItem.h"

#include <climits>

using engine::Ref;
using Globals::Chance;
using Menu = Component_Lumo_BringHomeMenu;
using Row = Component_Lumo_BringHomeMenuItem;

namespace {

// The row joins Lumo_MenuItems at once but is blank until SetInfo is called on it, which each
// caller does straight away.
Ref<Row> NewRow(Ref<engine::Grid> grid) {
	Ref<engine::Template> prefab = PrefabDB::GetPrefab(PrefabDB::kPrefabName_Lumo_BringHomeMenuItem);
	return Menu::Lumo_MenuItems.emplace_back(engine::Instantiate(prefab, grid->Object())->Get<Row>());
}

// The grid's own widget fills the window, so that a few rows stand in its middle.
void LayOut(engine::Grid &grid) {
	Ref<engine::ScrollView> view = grid.Object()->GetAbove<engine::ScrollView>();
	// The width has to be set before Reposition, which places the rows within it.
	grid.Get<engine::Widget>()->SetWidth(view->Panel_()->Window().width);
	grid.Reposition();
	view->ResetPosition();
}

// One filling of the menu. The player's stars allow a number of rows, and the level a number of free ones; chests, the
// premium reward and forced objects come on top of both.
class Offer {
public:
	// A negative MaxFreeLoot means no limit, while 0 allows no free row among those that are
	// counted.
	Offer(const LevelData &level, Ref<engine::Grid> grid, int allowance)
		: m_level(level), m_grid(grid), m_placesLeft(allowance),
		  m_freeLeft(level.MaxFreeLoot < 0 ? INT_MAX : level.MaxFreeLoot) {}

	void Make() {
		AddVictoryChest();
		AddEgg();
		if (m_level.PremiumReward && Chance(m_level.PremiumRewardChance))
			Menu::AddMenuItem(m_grid, m_level.PremiumReward, false, 1);
		AddEggChest();
		DrawnObject::DrawnObjects objects = DrawnObject::GetCanBringHomeList();
		// Forced objects leave the list here, so AddBoardObjects can't offer them a second time.
		AddForcedObjects(objects);
		if (m_freeLeft > 0 && m_placesLeft > 0 && m_level.FreeCoin1)
			AddCounted(m_level.FreeCoin1, true, m_level.FreeCoin_CountRange.value_or(RangeI(1, 1)).Random());
		// Nests take their places before the free items, but stand behind them.
		Menu::Kind exalted = ReserveNest(m_level.ExaltedReward_Nest, Globals::k_pickAndChoose_ExaltedNestChance);
		Menu::Kind elite = ReserveNest(m_level.EliteReward_Nest, Globals::k_pickAndChoose_EliteNestChance);
		// The second free item comes in half of the fillings. This is rolled before the first item
		// is added, whether or not there is a place for either.
		bool hasSecondItem = Globals::RandomInt(1, 2) == 2;
		AddFreeItem(m_level.FreeReward_Chance1);
		if (hasSecondItem)
			AddFreeItem(m_level.FreeReward_Chance2);
		// ReserveNest has already taken the place, so these rows go past AddCounted. A nest that
		// was not reserved is none and gets no row.
		Menu::AddMenuItem(m_grid, exalted, false, 1);
		Menu::AddMenuItem(m_grid, elite, false, 1);
		if (m_placesLeft > 0 && !m_level.CreationLootDisabled)
			AddBoardObjects(std::move(objects));
	}

private:
	// A row takes one place whatever its count, so three coins in one row cost one place. A kind
	// that is none costs nothing.
	void AddCounted(Menu::Kind kind, bool isFree, int count) {
		if (!Menu::AddMenuItem(m_grid, kind, isFree, count))
			return;
		m_placesLeft--;
		m_freeLeft -= isFree;
	}

	// Each call rolls anew, so the egg of AddEgg and the one inside the egg chest may differ in
	// rarity.
	Menu::Kind RollEgg() const {
		return Chance(Globals::k_rareEggChance) ? m_level.RareRewardEgg : m_level.FreeRewardEgg;
	}

	void AddVictoryChest() {
		if (!VictoryChestManager::FeatureIsActive() || !m_level.HasTimedChests() ||
			Game::Instance->CurrentLevel->VictoryChestCollected)
			return;
		const auto &byTier =
			Chance(Globals::k_rareEggChance) ? m_level.TimedChests_BigSize : m_level.TimedChests_BasicSize;
		const std::string &name = byTier.at(size_t(VictoryChestManager::GetCurrentTierIndex()));
		Menu::AddVictoryChestMenuItem(m_grid, MatchObjectDefinition::Definitions[name]);
	}

	// No test for a place is needed: AddAllMenuItems stops below an allowance of 1, and no counted
	// row comes earlier. An egg that isn't free gets a second roll and, if that succeeds, is
	// offered at its price.
	void AddEgg() {
		float chanceOfFree = BrightmarrowAppConfig::RETENTION_CHESTS_ENABLED()
								 ? Globals::k_pickAndChoose_BasicEggIsFreeChance_VictoryChest
								 : Globals::k_pickAndChoose_BasicEggIsFreeChance;
		bool isFree = Chance(chanceOfFree) && m_freeLeft > 0;
		if (isFree || Chance(Globals::k_pickAndChoose_ChanceOfBasicEggIfNotFree))
			AddCounted(RollEgg(), isFree, 1);
	}

	void AddEggChest() {
		if (!Chance(LevelData::k_chanceOfFreeEggChest))
			return;
		Menu::Kind egg = RollEgg();
		// The chest is held back until the camp's dragons have the power that the egg inside asks
		// for.
		if (!egg || DrawnObject::GetCampDragonPower() < egg->LEVEL_EGG_Proxy_MinDragonPower)
			return;
		Menu::Kind chest = Chance(LevelData::k_chanceOfFreeEggVaultInsteadOfChest)
							   ? EggNestChestMap::TryGetVaultDefinition(egg->PrefabName)
							   : EggNestChestMap::TryGetChestDefinition(egg->PrefabName);
		// The row is free but goes past AddCounted, so it uses up neither a place nor a free item.
		Menu::AddMenuItem(m_grid, chest, true, 1);
	}

	// Takes them out of the list, the last one first.
	void AddForcedObjects(DrawnObject::DrawnObjects &objects) {
		// Going backwards keeps the indices still to be visited valid after an erase. With three
		// objects i is 2, 1, 0, and with none the body never runs.
		for (size_t i = objects.size(); i-- > 0;) {
			if (!objects[i]->Definition->ForceIntoTakeHomeList)
				continue;
			Menu::AddMenuItem(m_grid, objects[i], objects[i]->Definition->TakeHomeCost == 0);
			objects.erase(objects.begin() + std::ptrdiff_t(i));
		}
	}

	// The place is taken now although the row is added later, so that the free items can't use it.
	// The roll comes last and is made only if there is a nest and a place.
	Menu::Kind ReserveNest(Menu::Kind nest, float chance) {
		if (m_placesLeft <= 0 || !nest || !Chance(chance))
			return nullptr;
		m_placesLeft--;
		return nest;
	}

	// A free item never takes the last place.
	void AddFreeItem(Menu::Kind kind) {
		// With an allowance of 3 and an egg in the menu, two places are left: the first free item
		// takes one, and the second is then refused.
		if (m_freeLeft <= 0 || m_placesLeft < 2 || !kind)
			return;
		int count = LevelData::k_countRangePerNormalFreeItem.value_or(RangeI(1, 1)).Random();
		// A count above 2 is cut to 2 half of the time, so a roll of 3 ends as 3 or 2 with equal
		// chance. Counts of 1 and 2 stay.
		AddCounted(kind, true, count > 2 && Globals::CoinFlip() ? 2 : count);
	}

	// Of the dragons for which no place is left, one is offered all the same.
	void AddBoardObjects(DrawnObject::DrawnObjects objects) {
		DrawnObject::DrawnObjects dragons;
		// Objects are dropped at random until the rest fit. With five objects and two places three
		// are dropped, and if a dragon is among them, one such dragon makes a third row.
		while (int(objects.size()) > m_placesLeft)
			if (Ref<DrawnObject> removed = Globals::RemoveRandomElement(objects); removed->IsAMonster())
				dragons.push_back(removed);
		if (!dragons.empty())
			Menu::AddMenuItem(m_grid, Globals::RandomElement(dragons), false);
		for (Ref<DrawnObject> object : objects)
			Menu::AddMenuItem(m_grid, object, false);
	}

	// This is a reference, so an Offer must not outlive the level's data. AddAllMenuItems uses it
	// as a temporary within one statement.
	const LevelData &m_level;
	Ref<engine::Grid> m_grid;
	int m_placesLeft;
	int m_freeLeft;
};

} // namespace

void Menu::TriggerBringHomeMenu() {
	Ref<InLevel_UIEventHandler> hud = InLevel_UIEventHandler::Instance();
	AddAllMenuItems();
	if (Lumo_MenuItems.empty()) {
		Game::Instance->CurrentLevel->BringHomeMenuDone();
		return;
	}
	// Rows ignore taps until this is set.
	s_isOpen = true;
	hud->BringHomeMenu_Container->Get<Component_Lumo_UITransition>()->Show(false);
	LayOut(*hud->BringHomeMenu_Grid);
	// A change of 0 leaves the count alone and only writes the label for the new rows, such as
	// "0/4".
	UpdateNumSelected(0);
}

void Menu::AddAllMenuItems() {
	Ref<Level> level = Game::Instance->CurrentLevel;
	int allowance = LevelDataManager::GetNumPickAndChooseRewardsAllowed();
	if (allowance < 1) {
		Globals::ReportError("Trying to add rewards to Take Home menu, but the level says it has a max of: " +
							 engine::ToText(allowance) + ". We shouldn't have gotten here.");
		level->BringHomeMenuDone();
		return;
	}
	// Every row asks whether a goal of the camp wants its kind.
	GoalManager::InitActiveGoalsWithSaveFileData(Globals::k_homeLevelID);
	Offer(*level->Data, InLevel_UIEventHandler::Instance()->BringHomeMenu_Grid, allowance).Make();
}

bool Menu::AddMenuItem(Ref<engine::Grid> grid, Kind def, bool isFreeItem, int count) {
	if (def)
		NewRow(grid)->SetInfo(def, isFreeItem, count);
	return bool(def);
}

// The object itself is kept in the row, so that its own record can go to the camp and a dragon can
// show its name.
void Menu::AddMenuItem(Ref<engine::Grid> grid, Ref<DrawnObject> obj, bool isFreeItem) {
	NewRow(grid)->SetInfo(obj, isFreeItem, 1);
}

// It is passed as not free, but the price matters only if no slot is free; otherwise SetInfo lets
// the row collect the chest at once.
void Menu::AddVictoryChestMenuItem(Ref<engine::Grid> grid, Kind def) {
	AddMenuItem(grid, def, false, 1);
}
