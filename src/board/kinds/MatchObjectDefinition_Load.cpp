// Kinds of objects are read from the sheet of objects: one row, one kind.
#include "board/behaviours/CustomCalls.h"
#include "board/kinds/DiscoveryChain.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/MatchRecipe.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "board/kinds/RowReader.h"
#include "board/kinds/SpawnBehaviorDefinition.h"
#include "foundation/DEBUG.h"
#include "foundation/MakeDef.h"
#include "foundation/Reports.h"
#include "foundation/text/LanguageManager.h"
#include "foundation/values/Rarity.h"
#include "framework/BrightmarrowAppConfig.h"
#include "liveops/chests/EnhancedChestValueAB.h"

#include <algorithm>
#include <cmath>

using engine::Def;

const std::vector<std::string> MatchObjectDefinition::k_DataResourceFileNames = {"_Data_Object Definitions",
																				 "_Data_Object Definitions - Event"};
std::shared_ptr<ExcelTextDatabase> MatchObjectDefinition::matchDataDB;

// ---- The sheet ----

void MatchObjectDefinition::LoadMatchObjectDefs(DataLoadStateID &loadState, float &scriptLoadPercent) {
	// An empty matchDataDB marks the first call. Later calls go on from currentLoadRow with the
	// same sheet.
	if (!matchDataDB) {
		matchDataDB = std::make_shared<ExcelTextDatabase>(k_DataResourceFileNames);
		currentLoadRow = 0;
	}
	loadState = DataLoadStateID::AllDataLoaded;
	// With 12000 rows the calls read 5000, 5000 and 2000, and the third one reports the end. With
	// exactly 5000 rows the first call still says there is more, and the second finds the end at
	// once.
	for (int i = 0; i < k_rowsToLoadPerFrame; i++) {
		loadState = LoadRowBaseData(currentLoadRow);
		if (loadState == DataLoadStateID::AllDataLoaded)
			break;
	}
	size_t rows = matchDataDB->Rows.size();
	// A sheet without rows counts as fully loaded, which also avoids dividing by zero.
	scriptLoadPercent = rows ? float(currentLoadRow) / float(rows) : 1;
}

DataLoadStateID MatchObjectDefinition::LoadRowBaseData(int index) {
	if (!matchDataDB || size_t(index) >= matchDataDB->Rows.size())
		return DataLoadStateID::AllDataLoaded;
	// Moves on before the row is looked at, so a row without a name or with a taken one is passed
	// over and can't hold up the load.
	currentLoadRow++;
	const ExcelRow &row = matchDataDB->Rows.at(size_t(index));
	std::string name = row["Prefab"].String();
	// Before the row is parsed, so that a dropped one leaves nothing in categories and chains.
	if (!name.empty() && !ReportIfNameIsTaken(name)) {
		Def<MatchObjectDefinition> definition = MakeDef<MatchObjectDefinition>();
		definition->LoadRowBaseData(row);
		AddDefinitionToDictionary(definition);
	}
	return DataLoadStateID::MoreDataToLoad;
}

void MatchObjectDefinition::CleanUpAfterLoad() {
	// The kinds stay when the sheet goes. A later LoadMatchObjectDefs would open the sheet again
	// and start at row 0.
	matchDataDB.reset();
}

bool MatchObjectDefinition::ReportIfNameIsTaken(const std::string &prefabName) {
	if (!Definitions.ContainsKey(prefabName))
		return false;
	Globals::ReportError("ERROR: Found two Match Object Definitions with the same Prefab Name! --> [" + prefabName +
						 "]");
	return true;
}

void MatchObjectDefinition::AddDefinitionToDictionary(Def<MatchObjectDefinition> definition) {
	// Asked again here, so that no caller can replace the kind that came first.
	if (!ReportIfNameIsTaken(definition->PrefabName))
		Definitions.Add(definition->PrefabName, definition);
}

void MatchObjectDefinition::ParseCategories(const std::vector<std::string> &strings) {
	// Clears this kind's own list only. CategoryObjects just grows, so parsing the same kind twice
	// would file it twice there.
	Categories.clear();
	for (const std::string &name : strings) {
		Categories.push_back(Globals::GetEnumValue<CategoryID>(name));
		CategoryObjects[name].push_back(this);
	}
}

// ---- A row ----

namespace {

void ReadTexts(const RowReader &row, MatchObjectDefinition &kind) {
	row.Read("Key - Name", kind.m_locKey_Name);
	if (!kind.m_locKey_Name.empty())
		kind.EnglishName = LanguageManager::GetEnglish(kind.m_locKey_Name);
	row.Read("Key - Name - Plural", kind.m_locKey_NamePlural);
	row.ReadOptional("Key - Desc", kind.m_locKey_Description);
	row.ReadOptional("Key - Chain", kind.m_locKey_Chain);
	row.ReadOptional("Key - Action", kind.m_locKey_Action);
	row.ReadOptional("Key - Text2", kind.m_locKey_Text2);
	row.Read("On Selected: Game Tip", kind.Selected_GameTip);
	row.ReadOptional("On Created: Dialog ID", kind.OnCreatedDialogID);
}

void ReadProgress(const RowReader &row, MatchObjectDefinition &kind) {
	row.Read("iLvl", kind.ItemLevel);
	row.Read("Visible Level", kind.VisibleLevel);
	row.Read("Sort Order", kind.CollectionBookSortOrder);
	row.Read("Dragon Power", kind.DragonPower);
	row.Read("Creation Score", kind.CreationScore);
	row.ReadFilled("Disc Reward Level", kind.DiscoveryRewardLevel);
	row.ReadFilled("SFX Unique Appear", kind._sfxUniqueAppearByMatchingRef);
	row.ReadOptionalFilled("Chain Bonus Loot Drop", kind._chainBonusLootTableRef);
	if (row.ReadFilled("Rarity", kind.RarityID_))
		kind.Rarity_ = Rarity::Rarities()[kind.RarityID_];

	// Needs the chain key that ReadTexts has read. A kind without one keeps ChainPosition at -1
	// and isn't marked as prediscovered, whatever its row says.
	kind.HasChain = !kind.m_locKey_Chain.empty();
	if (!kind.HasChain)
		return;
	kind.EnglishChainName = LanguageManager::GetEnglish(kind.m_locKey_Chain);
	row.Read("Chain Order", kind.ChainPosition);
	// The place in the chain is read before this, so the chain receives a kind that already knows
	// its position.
	kind.ChainObj = DiscoveryChain::AddToChain(&kind);
	row.Read("Prediscovered?", kind.IsPrediscovered);
	if (kind.IsPrediscovered)
		kind.m_discoveryState = DiscoveryItemStateID::Discovered;
}

void ReadRules(const RowReader &row, MatchObjectDefinition &kind) {
	row.Read("Saves", kind.Saves);
	row.ReadOptional("Can Spawn Directly", kind.CanSpawnDirectly);
	row.ReadOptionalFilled("Track Creation in Home Levels", kind.TrackCreationInHomeLevels);
	// A cost of 0 still lets the kind be taken home, -1 doesn't. When the cell isn't read,
	// CanTakeHome stays false although TakeHomeCost is 0 then too.
	if (row.ReadOptionalFilled("Bring Home Cost", kind.TakeHomeCost))
		kind.CanTakeHome = kind.TakeHomeCost >= 0;
	row.ReadOptionalFilled("Force Into Take Home List", kind.ForceIntoTakeHomeList);
	row.ReadOptionalFilled("Is Egg", kind.IsEgg);
	row.ReadOptionalFilled("Is Dead", kind.IsDeadThing);
	row.ReadOptional("UI?", kind.IsUIKindOfObject);
	row.ReadOptional("DAPL", kind.DisallowAsPrefabLoot);
	row.ReadOptional("Immune to Death Component", kind.ImmuneToDeathComponent);
	row.ReadOptionalFilled("Win Proxy", kind._winProxyPrefabRef);
	if (row.HasColumn("Level Egg Home Proxy")) {
		float minimum = 0;
		row.Read("Level Egg Home Proxy", kind.LEVEL_EGG_HomeProxy);
		row.Read("LEHP_T2", kind.LEVEL_EGG_HomeProxy_Tier2);
		row.Read("Egg Proxy - Min DP", minimum);
		// Rounds to the nearest whole number, with halves going to the even one in the default
		// rounding mode: a minimum of 5 times 0.5 is 2.5 and becomes 2.
		kind.LEVEL_EGG_Proxy_MinDragonPower =
			int(std::nearbyint(minimum * BrightmarrowAppConfig::LOCKED_CHEST_APPEARANCE_MULTIPLIER()));
	}
}

void ReadHandling(const RowReader &row, MatchObjectDefinition &kind) {
	row.Read("Can Drag", kind.Draggable);
	row.Read("Can Select", kind.Selectable);
	row.Read("Hide Selection Info and Highlight", kind.HideInfoAndHighlight);
	if (kind.Draggable && !kind.Selectable) {
		Globals::ReportError(
			"Object " + kind.PrefabName +
			" is set to be draggable but not selectable. This makes no sense. Temporarily letting it be selectable. "
			"Please fix the definition.");
		// After this, a draggable kind read from a row is selectable as well, whatever the row
		// said.
		kind.Selectable = true;
	}

	row.ReadOptionalFilled("W", kind.WidthInTiles);
	row.ReadOptionalFilled("H", kind.HeightInTiles);
	row.ReadOptionalFilled("ZPush", kind.ZPush);
	// The sheet says the opposite of the field. Starting from the field's own value means that a
	// read that finds nothing changes nothing.
	bool offGrid = !kind.RequiresCellPlacement;
	row.ReadOptional("Off-Grid", offGrid);
	kind.RequiresCellPlacement = !offGrid;
	row.ReadOptional("Allow Drop Far Out Of Bounds", kind.CanDropFarOutOfBounds);
	if (kind.CanDropFarOutOfBounds && kind.RequiresCellPlacement)
		Globals::ReportError("Object " + kind.PrefabName +
							 " has CanDropFarOutOfBounds set true, but it isn't an off-grid object.");
	row.ReadOptional("On Creation: Keep At Birth Point", kind.KeepAtBirthPoint);
	row.ReadOptional("On Created by Other Object: Spawn at Root", kind.SpawnAtSpawnersRoot);
}

void ReadValue(const RowReader &row, MatchObjectDefinition &kind) {
	if (row.ReadOptionalFilled("Sell Value", kind.m_baseSellValue)) {
		// A value below 0 can't be sold, so a kind with a sell value moves from -1 to 0 for events
		// and then takes the event cell if there is one. Without a sell value the event cell isn't
		// looked at and both stay at -1.
		kind.m_eventBaseSellValue = 0;
		row.ReadOptional("Event Sell Value", kind.m_eventBaseSellValue);
		row.Read("Confirm Sell?", kind.ConfirmSell);
		row.ReadFilled("Stop Sell if Last of Category", kind.PreventSellIfLastInThisCategory);
	}
	if (row.ReadOptionalFilled("Dupe Chance", kind.m_dupeChance))
		row.Read("Dupe Cost", kind.m_dupeCostGems);
	if (row.ReadOptionalFilled("Event Dupe Chance", kind.m_eventDupeChance))
		row.Read("Event Dupe Cost", kind.m_eventDupeCostGems);
}

// Tries out other numbers of eggs in a nest.
RangeI NestTapsInTest(RangeI taps) {
	using BrightmarrowAppConfig::NestDropVariant;
	switch (BrightmarrowAppConfig::NEST_DROP_TEST_VARIANT()) {
	case NestDropVariant::Balanced:
		// Same middle, less spread: 3 to 7 and 4 to 6 both centre on 5. Other ranges stay as they
		// are.
		return taps == RangeI(3, 7) ? RangeI(4, 6) : taps;
	case NestDropVariant::High:
		// Lifts only the lower end: 3 to 7 becomes 5 to 7, while 2 to 6 stays as it is.
		return taps.Min == 3 || taps.Min == 4 ? RangeI(5, taps.Max) : taps;
	default:
		return taps;
	}
}

void ReadTaps(const RowReader &row, MatchObjectDefinition &kind) {
	// The categories have to be parsed by now, or a nest would keep the numbers of its row even in
	// the test.
	if (row.ReadFilled("On Tap: Num Taps", kind.NumTaps) && kind.HasCategory(CategoryID::Nests))
		kind.NumTaps = NestTapsInTest(kind.NumTaps);
	// Worked out after the test has changed the range. 0 to 0 means taps without end, 1 to 1 a
	// single tap.
	kind.InfiniteTaps = kind.NumTaps.Max < 1;
	row.ReadOptional("Tap Arrow?", kind.ShowTapArrowBeforeFirstTap);
	row.ReadOptional("Tap Confirm?", kind.ConfirmOnTap);
	float unlockHours = 0;
	// 1.5 hours become 5400 seconds. Without a filled cell TimedUnlockSeconds stays at -1.
	if (row.ReadOptionalFilled("Unlock Hours", unlockHours))
		kind.TimedUnlockSeconds = unlockHours * 60 * 60;
}

void ReadHarvest(const RowReader &row, MatchObjectDefinition &kind) {
	// Read before the exit below, so it is set even for kinds without harvest loot. The cells
	// after the exit are skipped for those, and their fields keep the defaults.
	row.ReadOptional("Max Concurrent Harvesters", kind.MaxConcurrentHarvesters);
	if (!row.ReadOptionalFilled("Harvest Loot", kind._harvestLootRef))
		return;
	row.Read("Harvest Seconds", kind.HarvestSeconds);
	row.Read("Harvest Charges", kind.HarvestCharges);
	row.Read("Harvest Timeout Seconds", kind.HarvestTimeoutSeconds);
	row.Read("Harvest Requires Dead Land", kind.HarvestRequiresDeadLand);
	row.Read("Stop Home Harvest?", kind.PreventHomeAutonomyHarvest);
	row.ReadOptional("On Harvest: Shrink", kind.ShrinkWithHarvest);
}

void ReadEnd(const RowReader &row, MatchObjectDefinition &kind) {
	row.ReadOptional("Lifetime Range", kind.LifetimeRange);
	row.ReadOptional("Insta-Death on Die", kind.InstaDeathOnDie);
	row.ReadOptional("Lifetime / Tap / Harvest: On Die", kind._deathLootTableRef);
	// A table here makes the kind a decay object, which IsDecayObject finds out by looking the
	// table up.
	row.ReadOptional("Level End Loot Swap", kind._transformOnLevelWinLootTableRef);
}

void ReadNumbers(const RowReader &row, MatchObjectDefinition &kind) {
	row.Read("Strength", kind.Strength);
	row.ReadOptional("Float Register 2", kind.FloatRegister2);
	row.ReadOptional("Float Register 3", kind.FloatRegister3);
	row.ReadOptional("Uses Dynamic Strength", kind.UsesDynamicStrength);
	row.ReadOptionalFilled("Stores Currency Enum", kind.CurrencyTypeStored);
}

void ReadHooks(const RowReader &row, MatchObjectDefinition &kind) {
	// One string serves the three cells. Each lookup runs only after its own cell was read, so a
	// name left from the cell before isn't used again.
	std::string name;
	if (row.ReadFilled("On Created: Custom Function", name))
		kind.Event_CreatedFunction = CustomCalls::FindCreated(name);
	if (row.ReadFilled("On Destroyed: Custom Function", name))
		kind.Event_DestroyedFunction = CustomCalls::FindDestroyed(name);
	// FindCreated serves here too, since both hooks take only the object.
	if (row.ReadOptionalFilled("Adjacent Tile Restored Callback", name))
		kind.Event_AdjacentTileRestored = CustomCalls::FindCreated(name);
}

void ReadCombat(const RowReader &row, MatchObjectDefinition &kind) {
	row.ReadOptionalFilled("Can Steal", kind.Stealable);
	row.ReadFilled("HP", kind.StartingHP);
	// A running maximum over the kinds read so far. It starts at 1, so the -1 of a kind without
	// hit points never lowers it.
	MatchObjectDefinition::s_maxStartingHPFound =
		std::max(MatchObjectDefinition::s_maxStartingHPFound, kind.StartingHP);
	if (row.ReadOptionalFilled("Destroyed VFX", kind.DieVFXPrefabName) && kind.StartingHP < 1)
		Globals::ReportError("Object Definition for " + kind.PrefabName +
							 " has value for Destroyed VFX, but has no HP defined.");
	row.ReadFilled("Destroyed SFX", kind._sfxDestroyedRef);
	if (row.ReadOptionalFilled("Break: Breaks Into", kind._breaksIntoRef)) {
		row.Read("Enemy Breakable", kind.EnemyBreakable);
		row.Read("Dragon Breakable", kind.DragonBreakable);
		// The count is 2 unless the row has its own range. A kind that breaks into nothing has no
		// range at all.
		kind.BreakIntoCountRange = RangeI(2, 2);
		row.ReadFilled("Break: Count Range", kind.BreakIntoCountRange);
	}
	row.ReadOptional("Projectile ID: Basic Attack", kind.m_projectileID_BasicAttack);
	row.ReadOptional("Attack Initiation Range", kind.AttackInitiationRange);
	row.ReadOptional("Attack Distance Range", kind.AttackDistanceRange);
	row.ReadOptionalFilled("Defeated: Loot 1", kind._onDefeated_Loot1Ref);
	if (row.ReadOptionalFilled("Defeated: Loot 2", kind._onDefeated_Loot2Ref))
		row.Read("Defeated: Loot 2 Drop Count Range", kind.OnDefeated_Loot2CountRange);
}

} // namespace

void MatchObjectDefinition::LoadRowBaseData(const ExcelRow &excelRow) {
	// The order matters. PrefabName comes first because reports and the recipe lookup use it, and
	// ReadTexts goes before ReadProgress, which asks for the chain key.
	RowReader row(excelRow);
	row.Read("Prefab", PrefabName);
	if (row.IsFilled("Categories"))
		ParseCategories(excelRow["Categories"].StringArray());
	ReadTexts(row, *this);
	ReadProgress(row, *this);
	ReadRules(row, *this);
	ReadHandling(row, *this);
	ReadValue(row, *this);
	// Both depend on the categories.
	TapBehavior = OnTapBehaviorDefinition::CreateIfHasBehaviors(excelRow, this);
	ReadTaps(row, *this);
	ReadHarvest(row, *this);
	ReadEnd(row, *this);
	ReadNumbers(row, *this);
	ReadHooks(row, *this);
	ReadCombat(row, *this);
	// Without this cell SpawnDefinition stays empty and SpawnsObjects is false.
	if (row.IsFilled("Loot Spawn Nearby"))
		SpawnDefinition = MakeDef<SpawnBehaviorDefinition>(excelRow);

	// A recipe has to be in MatchRecipes by now to be found here. A kind without one is still
	// kept, and the lack is logged only when the debug switch is on.
	if (Def<MatchRecipe> *recipe = MatchRecipe::MatchRecipes.TryGetValue(PrefabName))
		MatchRecipe_ = *recipe;
	else if (DEBUG::PrintNoMatchRecipeWarning)
		Globals::LogCorvaMessage("Build Match Object Definition for [" + PrefabName +
								 "]. It has no recipes to match into. Is this okay?");
	// Goes last, so that it gets a kind and a tap behaviour whose row has been read in full.
	EnhancedChestValueAB::TryToEnhanceLootFor(this, TapBehavior);
}
