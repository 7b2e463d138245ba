// The sheet of tuning numbers.

#include "analytics/abtests/ChaliceTestManager.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "creatures/dragons/Monster.h"
#include "economy/Currencies.h"
#include "foundation/Globals.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/Level.h"
#include "level/LevelData.h"

#include <variant>

namespace {

// A time that the sheet gives in minutes, and the game uses in seconds.
struct Minutes {
	// Wrapping the pointer makes it a type of its own. A plain int pointer would select the
	// overload of Read that stores the number without converting it.
	int *seconds;
};

// A row of the sheet, and the variable that takes its value.
struct Row {
	// The key looked up in the sheet's Variable column, so it has to follow the wording there, odd
	// spellings included.
	const char *name;
	// The type of the variable decides how its cell is parsed, as the variant takes the matching
	// pointer and that picks the overload of Read. A new type of number needs an alternative here
	// and an overload below. The pointers must lead to variables that live as long as the program,
	// since ROWS keeps them.
	std::variant<int *, float *, bool *, std::string *, std::optional<RangeI> *, std::optional<RangeF> *, Minutes>
		target;
};

void Read(const ExcelCell &cell, int *target) {
	*target = cell.Int32();
}
void Read(const ExcelCell &cell, float *target) {
	*target = cell.Float();
}
void Read(const ExcelCell &cell, bool *target) {
	*target = cell.Bool();
}
void Read(const ExcelCell &cell, std::string *target) {
	*target = cell.String();
}
void Read(const ExcelCell &cell, std::optional<RangeI> *target) {
	*target = cell.RangeI();
}
void Read(const ExcelCell &cell, std::optional<RangeF> *target) {
	*target = cell.RangeF();
}
// A cell of 30 becomes 1800 seconds. The cell is read as a whole number, so the sheet can't ask
// for half a minute. Multiplying by 60.0 works in double, so a large cell can't overflow an int on
// the way.
void Read(const ExcelCell &cell, Minutes target) {
	*target.seconds = Globals::WholePart(cell.Int32() * 60.0);
}

// These stand apart from ROWS because their values are set by currency through
// CurrencyBaseStorageAmounts, not written through a pointer. The row for coins sets the storage of
// Emblems.
const std::pair<const char *, CurrencyID> BASE_STORAGES[] = {
	{"Base Coin Storage", CurrencyID::Emblems},    {"Base Stone Storage", CurrencyID::Stone},
	{"Base Premium Storage", CurrencyID::Premium}, {"Base Energy Storage", CurrencyID::Energy},
	{"Base Life Storage", CurrencyID::Life},
};
// The boosters have no storage row in the sheet. LoadGlobalVariables gives all three this amount.
constexpr int BOOSTER_STORAGE = 99;

// To tune another number from the sheet, add its row here, and LoadGlobalVariables picks it up. A
// time in minutes needs the Minutes wrapper. The energy interval is left out on purpose, as it
// takes one more step after it is read.
const Row ROWS[] = {
	{"Chance of Free Item on Level Recomplete", &Globals::k_chanceToGetFreeItemOnLevelRecomplete},
	{"Max Concurrent Monsters Harvesting", &Monster::s_baseNumConcurrentHarvesters},
	{"Speed Bonus Points Multiplier Range", &Level::s_speedBonusPointsMutliplierRange},
	{"Multiplier of Level Good Time to get Default Best Time", &LevelData::k_goodTimeMultForDefaultBestTime},
	{"Dead Tile Revival Points Multiplier On Level Win", &Level::s_winDeadTileRestorePointsMult},
	{"Dead Tile Revival Points Multiplier On Pull Object Off",
	 &Cell::k_pointMultiplierForHealingDeadTileByPullingObjectFromIt},
	{"Tiles Left At Which To Add Level Dying VFX", &Board::k_tilesLeftAtWhichToAddLevelDyingVFX},
	{"Premium Cost per Energy", &Currencies::k_energyCostInPremium},
	{"DropBonusPoints_InHomeLevels", &Globals::DropBonusPoints_InHomeLevels},
	{"DropBonusPoints_InAwayLevels", &Globals::DropBonusPoints_InAwayLevels},
	{"DropBonusPoints_MinStars", &Globals::DropBonusPoints_MinStars},
	{"Rare Egg Chance in Level Rewards", &Globals::k_rareEggChance},
	{"Pick and Choose Rewards: Elite Nest Chance", &Globals::k_pickAndChoose_EliteNestChance},
	{"Pick and Choose Rewards: Exalted Nest Chance", &Globals::k_pickAndChoose_ExaltedNestChance},
	{"Pick and Choose Rewards: Basic Egg Free Chance", &Globals::k_pickAndChoose_BasicEggIsFreeChance},
	{"Pick and Choose Rewards: Basic Egg Free Chance - Victory Chests",
	 &Globals::k_pickAndChoose_BasicEggIsFreeChance_VictoryChest},
	{"Pick and Choose Rewards: Chance of Basic Egg if Not Free", &Globals::k_pickAndChoose_ChanceOfBasicEggIfNotFree},
	{"Level_Progress_Reward_2", &LevelData::k_levelProgressReward2},
	{"Level_Progress_Reward_3", &LevelData::k_levelProgressReward3},
	{"Level_WinsToReward1", &LevelData::k_baseWinsToReward1},
	{"Level_WinsToReward2", &LevelData::k_baseWinsToReward2},
	{"Level_WinsToReward3", &LevelData::k_baseWinsToReward3},
	{"Level_WinsToReward_Inc", &LevelData::k_winRequirementIncrement},
	{"BringHome_CountRangePerNormalFreeItem", &LevelData::k_countRangePerNormalFreeItem},
	{"BringHome_ChanceOfFreeNestChest", &LevelData::k_chanceOfFreeEggChest},
	{"BringHome_ChanceOfFreeVaultInsteadOfChest", &LevelData::k_chanceOfFreeEggVaultInsteadOfChest},
	{"Premium Cost per Life", &Currencies::k_lifeCostPerEachInPremium},
	{"Premium Cost to refill Life", &Currencies::k_lifeCostToRefill},
	{"Life Every N Minutes", Minutes{&Currencies::k_lifeEveryNSeconds}},
	{"Booster_Initial_Value_Shovel", &Currencies::k_Booster_Initial_Value_Shovel},
	{"Booster_Initial_Value_Bomb", &Currencies::k_Booster_Initial_Value_Bomb},
	{"Booster_Initial_Value_Swapper", &Currencies::k_Booster_Initial_Value_Swapper},
	{"Premium Cost per Shovel", &Currencies::k_PremiumCostShovel},
	{"Premium Cost per Bomb", &Currencies::k_PremiumCostBomb},
	{"Premium Cost per Swapper", &Currencies::k_PremiumCostSwapper},
	{"Premium Cost per Many Shovel", &Currencies::k_PremiumCostBundleShovel},
	{"Premium Cost per Many Bomb", &Currencies::k_PremiumCostBundleBomb},
	{"Premium Cost per Many Swapper", &Currencies::k_PremiumCostBundleSwapper},
	{"Shovel Bundle Size", &Currencies::k_ShovelBundleSize},
	{"Bomb Bundle Size", &Currencies::k_BombBundleSize},
	{"Swapper Bundle Size", &Currencies::k_SwapperBundleSize},
};

} // namespace

namespace Globals {

// Not a number from the sheet: it is multiplied anew at each call from two values of the app's
// config, so it follows them without a reload.
float k_minDragonPowerMultiplierToDropT2ProxyChest() {
	return BrightmarrowAppConfig::LOCKED_CHEST_TIER_CONST() *
		   BrightmarrowAppConfig::LOCKED_CHEST_APPEARANCE_MULTIPLIER();
}

void Init() {
	LoadGlobalVariables();
}

void LoadGlobalVariables() {
	// The table lives only in this function, and find gives out pointers into it. Read copies what
	// it needs at once, so no cell may be kept for later.
	auto variables = ExcelTextDatabase({k_DataResourceFileName}).GetTwoColumnDictionary("Variable", "Value");
	// None after a report: the number then stays as it was.
	auto find = [&](const char *name) {
		const ExcelCell *cell = variables.TryGetValue(name);
		if (!cell)
			Globals::ReportError("The variable [" + std::string(name) + "] is missing in " + k_DataResourceFileName);
		return cell;
	};

	// A missing row costs just its own currency the new amount, and the loop goes on with the
	// others.
	for (auto &[name, currency] : BASE_STORAGES)
		if (const ExcelCell *cell = find(name))
			CurrencyBaseStorageAmounts.Set(currency, cell->Int32());
	// Set on each load and without a look into the sheet, so a missing row can't affect the
	// boosters.
	for (CurrencyID booster : {CurrencyID::Booster_Shovel, CurrencyID::Booster_Bomb, CurrencyID::Booster_Swapper})
		CurrencyBaseStorageAmounts.Set(booster, BOOSTER_STORAGE);

	// The visit unpacks the pointer with its real type, so the right Read is chosen when this is
	// compiled. A target type without an overload stops the build instead of failing in the game.
	for (const Row &row : ROWS)
		if (const ExcelCell *cell = find(row.name))
			std::visit([&](auto target) { Read(*cell, target); }, row.target);

	// The player may take part in a test of this one.
	if (const ExcelCell *cell = find("Energy Every N Minutes")) {
		// The sheet's value is stored first and then handed to the test manager, whose answer
		// replaces it. A cell of 5 thus goes in as 300 seconds.
		Read(*cell, Minutes{&Currencies::k_energyEveryNSeconds});
		// This stays inside the check for the row. Otherwise a second load with the row missing
		// would send the manager its own former answer instead of the sheet's value.
		Currencies::k_energyEveryNSeconds =
			ChaliceTestManager::GetChaliceRefreshDurationInSeconds(Currencies::k_energyEveryNSeconds);
	}
}

} // namespace Globals
