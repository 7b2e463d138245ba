#pragma once

#include "board/grid/MetaCell.h"
#include "board/kinds/CategoryID.h"
#include "board/kinds/DiscoveryItemStateID.h"
#include "board/kinds/LootTableRef.h"
#include "board/kinds/MatchObjectDefinitionTypeID.h"
#include "board/object/DeathReasonID.h"
#include "engine/core/Callback.h"
#include "foundation/assets/PrefabRef.h"
#include "foundation/collections/UberDictionary.h"
#include "foundation/ids/CurrencyID.h"
#include "foundation/ids/LoadScriptID.h"
#include "foundation/values/Ranges.h"
#include "ui/sound/AudioClipRef.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

class DiscoveryChain;
class ExcelRow;
class ExcelTextDatabase;
class MatchRecipe;
class MonsterDefinition;
class OnTapBehaviorDefinition;
class ProjectileDefinition;
class Rarity;
enum class RarityID;
class SpawnBehaviorDefinition;

// A kind of object: everything that all eggs of one sort have in common, from one row of the sheet of objects. The
// kind's name is the name of its template as well, and loot, recipes, maps and saves call it by that name.
class MatchObjectDefinition {
public:
	static const std::vector<std::string> k_DataResourceFileNames;
	static constexpr float k_firstTimeDupeChanceBonus = 0.1f;
	static constexpr int k_rowsToLoadPerFrame = 5000;

	// Every kind, creatures included.
	static UberDictionary<std::string, engine::Def<MatchObjectDefinition>> Definitions;
	// The kinds of each category, by the category's text as the rows write it.
	static std::unordered_map<std::string, std::vector<engine::Def<MatchObjectDefinition>>> CategoryObjects;
	static std::vector<std::string> TapArrow_EverTappedList;
	static inline int s_maxStartingHPFound = 1;
	static std::shared_ptr<ExcelTextDatabase> matchDataDB;
	static inline int currentLoadRow = 0;

	// Reads the sheets at the start, some rows in each call.
	static void LoadMatchObjectDefs(DataLoadStateID &loadState, float &scriptLoadPercent);
	static DataLoadStateID LoadRowBaseData(int index);
	static void CleanUpAfterLoad();
	// Whoever reads a row asks this first: the kind that came first stays.
	static bool ReportIfNameIsTaken(const std::string &prefabName);
	static void AddDefinitionToDictionary(engine::Def<MatchObjectDefinition> definition);
	// The kind of that name. An unknown name gives none, without a report.
	static engine::Def<MatchObjectDefinition> TryGetDef(std::string_view prefabName);
	static std::vector<engine::Def<MatchObjectDefinition>>
	GetDefinitionsForCategories(const std::vector<std::string> &categories);

	MatchObjectDefinition() = default;
	MatchObjectDefinition(const MatchObjectDefinition &) = delete;
	MatchObjectDefinition &operator=(const MatchObjectDefinition &) = delete;
	virtual ~MatchObjectDefinition() = default;

	void LoadRowBaseData(const ExcelRow &row);
	void ParseCategories(const std::vector<std::string> &strings);

	// Texts
	virtual std::string InfoPanelHeadlineText() const;
	std::string Name() const;
	std::string NamePlural() const;
	std::string ChainName() const;
	const std::string &ChainLocID() const { return m_locKey_Chain; }
	std::string Text2() const;
	std::string ActionText() const;
	std::string DescriptionShort_Base() const;
	std::string GetVisibleLevelText() const;
	std::string GetVisibleLevelTextShortParenthetical() const;

	engine::Def<MonsterDefinition> AsMonsterDef() const;
	bool IsAMonsterDef() const { return Type == MatchObjectDefinitionTypeID::Monster; }
	int AreaInTiles() const { return WidthInTiles * HeightInTiles; }
	bool IsSameSize(const MatchObjectDefinition &other) const {
		return WidthInTiles == other.WidthInTiles && HeightInTiles == other.HeightInTiles;
	}
	bool HasCategory(CategoryID category) const;
	bool HasDragonPower() const { return DragonPower > 0; }
	bool HasVisibleLevel() const { return VisibleLevel > 0; }
	bool HasDiscoveryBonus() const { return DiscoveryRewardLevel > 0; }
	bool Matchable() const { return bool(MatchRecipe_); }
	bool IsDecayObject() const { return bool(TransformOnLevelWinLootTable()); }
	bool HarvestIsExhaustible() const { return HarvestCharges > 0; }
	bool SpawnsObjects() const { return bool(SpawnDefinition); }
	bool DiesAfterTimeout() const { return LifetimeRange.has_value(); }
	bool HasHP() const { return StartingHP > 0; }
	bool Shoots() const { return bool(ProjectileDef_BasicAttack()); }
	bool IsWonder() const { return VisibleLevel <= 0 && ChainPosition > 4; }
	float GetStrength() const { return Strength; }
	int OnTapGemCost() const;

	bool GetIsSellable(bool isEvent) const;
	int GetSellValue(bool isEvent) const;
	bool HasDupeChance(bool isEvent) const { return (isEvent ? m_eventDupeChance : m_dupeChance) > 0; }
	float GetDupeChance(bool isEvent) const;
	int GetDupeCostGems(bool inEvent) const { return inEvent ? m_eventDupeCostGems : m_dupeCostGems; }

	// What the row names, looked up when it is first needed.
	engine::Ref<engine::Template> Prefab() const;
	engine::Ref<engine::Template> WinProxyPrefab() const { return _winProxyPrefabRef.Prefab(); }
	engine::Def<LootTable> BreaksInto() const { return _breaksIntoRef.LootTable_(); }
	engine::Def<LootTable> HarvestLoot() const { return _harvestLootRef.LootTable_(); }
	engine::Def<LootTable> DeathLootTable() const { return _deathLootTableRef.LootTable_(); }
	engine::Def<LootTable> TransformOnLevelWinLootTable() const {
		return _transformOnLevelWinLootTableRef.LootTable_();
	}
	engine::Def<LootTable> ChainBonusLootTable() const { return _chainBonusLootTableRef.LootTable_(); }
	engine::Def<LootTable> OnDefeated_Loot1() const { return _onDefeated_Loot1Ref.LootTable_(); }
	engine::Def<LootTable> OnDefeated_Loot2() const { return _onDefeated_Loot2Ref.LootTable_(); }
	engine::Ref<engine::AudioClip> SFX_UniqueAppearByMatchingSound() const {
		return _sfxUniqueAppearByMatchingRef.AudioClip();
	}
	engine::Ref<engine::AudioClip> SFX_Destroyed() const { return _sfxDestroyedRef.AudioClip(); }
	engine::Def<const AudioClips> SFX_Bundle_Destroyed() const { return _sfxDestroyedRef.AudioBundleClip(); }
	engine::Def<ProjectileDefinition> ProjectileDef_BasicAttack() const;

	// What a merge of this kind gives, rolled once from its recipe.
	std::vector<std::string> GetMatchOutputList() const;

	// A new object of this kind, free or in a footprint.
	engine::Ref<DrawnObject> CreateInstance() const;
	engine::Ref<DrawnObject> CreateInMetaCell(const MetaCell &target, bool isLevelLoad = false,
											  bool isFromFreshMapData = false) const;
	engine::Ref<DrawnObject> CreateInMetaCell_SwoopFrom(const MetaCell &target, engine::Vec2 originatorPosition) const {
		return CreateInMetaCell_SwoopFrom(target, false, originatorPosition);
	}
	engine::Ref<DrawnObject> CreateInMetaCell_SwoopFrom(const MetaCell &target, bool isLevelLoad,
														engine::Vec2 originatorPosition) const;

	// Terms
	std::string m_locKey_Name;
	std::string m_locKey_NamePlural;
	std::string m_locKey_Description;
	std::string m_locKey_Chain;
	std::string m_locKey_Action;
	std::string m_locKey_Text2;

	MatchObjectDefinitionTypeID Type = MatchObjectDefinitionTypeID::Base;
	std::string PrefabName;
	std::string EnglishName;
	std::vector<CategoryID> Categories;
	engine::Def<const Rarity> Rarity_;
	// The rarity as the sheet says it. Premium and Event have no Rarity to read or show.
	RarityID RarityID_{};
	int WidthInTiles = 1;
	int HeightInTiles = 1;
	// Added to the depth in which it is drawn.
	float ZPush = 0;
	bool RequiresCellPlacement = true;
	mutable engine::Ref<engine::Template> _prefab;

	// What changes while the game runs; all else is fixed by the row.
	bool EverTapped = false;
	DiscoveryItemStateID m_discoveryState = DiscoveryItemStateID::Undiscovered;
	bool IsFog = false;

	// Progress
	std::string EnglishChainName;
	// Every player knows this kind from the start.
	bool IsPrediscovered = false;
	bool HasChain = false;
	// Its place in the chain, counted from 1.
	int ChainPosition = -1;
	engine::Def<DiscoveryChain> ChainObj;
	engine::Def<MatchRecipe> MatchRecipe_;
	int ItemLevel = 1;
	// The level that players see. Below 1 it has none.
	int VisibleLevel = -1;
	int DiscoveryRewardLevel = 0;
	int DragonPower = 0;
	int CreationScore = 0;
	LootTableRef _chainBonusLootTableRef;
	AudioClipRef _sfxUniqueAppearByMatchingRef;
	int CollectionBookSortOrder = 0;

	// Which rules hold for it
	bool Saves = false;
	bool CanSpawnDirectly = true;
	bool CanTakeHome = false;
	bool TrackCreationInHomeLevels = false;
	// What it costs to take it to the camp. Below 0 it can't be taken.
	int TakeHomeCost = 0;
	// Whether the player can always take home one that is left on a won board.
	bool ForceIntoTakeHomeList = false;
	bool IsEgg = false;
	std::string LEVEL_EGG_HomeProxy;
	std::string LEVEL_EGG_HomeProxy_Tier2;
	int LEVEL_EGG_Proxy_MinDragonPower = 0;
	bool IsDeadThing = false;
	bool ImmuneToDeathComponent = false;
	bool Draggable = false;
	bool Selectable = false;
	bool HideInfoAndHighlight = false;
	bool CanDropFarOutOfBounds = false;
	bool KeepAtBirthPoint = false;
	bool SpawnAtSpawnersRoot = false;
	bool DisallowAsPrefabLoot = false;
	bool IsUIKindOfObject = false;
	std::string OnCreatedDialogID;
	std::string Selected_GameTip;
	PrefabRef _winProxyPrefabRef;

	// Selling and duplicates; a value below 0 can't be sold.
	int m_baseSellValue = -1;
	int m_eventBaseSellValue = -1;
	bool ConfirmSell = false;
	CategoryID PreventSellIfLastInThisCategory = CategoryID::NONE;
	float m_dupeChance = 0;
	float m_eventDupeChance = 0;
	int m_dupeCostGems = 0;
	int m_eventDupeCostGems = 0;

	// Taps
	engine::Def<OnTapBehaviorDefinition> TapBehavior;
	RangeI NumTaps;
	bool InfiniteTaps = false;
	bool ShowTapArrowBeforeFirstTap = false;
	bool ConfirmOnTap = false;
	float TimedUnlockSeconds = -1;

	// Harvests
	LootTableRef _harvestLootRef;
	float HarvestSeconds = 0;
	float HarvestTimeoutSeconds = 0;
	// How often it can be harvested. 0 is without end.
	int HarvestCharges = 0;
	bool HarvestRequiresDeadLand = false;
	bool ShrinkWithHarvest = false;
	int MaxConcurrentHarvesters = 1;
	bool PreventHomeAutonomyHarvest = false;

	// What it makes over time, and its end
	engine::Def<SpawnBehaviorDefinition> SpawnDefinition;
	std::optional<RangeF> LifetimeRange;
	bool InstaDeathOnDie = false;
	LootTableRef _deathLootTableRef;
	LootTableRef _transformOnLevelWinLootTableRef;

	// Numbers that hooks and components read
	float Strength = 0;
	float FloatRegister2 = 0;
	float FloatRegister3 = 0;
	bool UsesDynamicStrength = false;
	CurrencyID CurrencyTypeStored = CurrencyID::NONE;

	// Hooks
	engine::Callback<engine::Ref<DrawnObject>> Event_CreatedFunction;
	engine::Callback<engine::Ref<DrawnObject>, DeathReasonID> Event_DestroyedFunction;
	engine::Callback<engine::Ref<DrawnObject>> Event_AdjacentTileRestored;

	// Combat
	bool Stealable = false;
	bool EnemyBreakable = false;
	bool DragonBreakable = false;
	LootTableRef _breaksIntoRef;
	std::optional<RangeI> BreakIntoCountRange;
	std::string DieVFXPrefabName;
	// The hit points of a new one. Below 1 it has none.
	int StartingHP = -1;
	// Projectiles are read later than objects.
	std::string m_projectileID_BasicAttack;
	float AttackInitiationRange = 0;
	std::optional<RangeF> AttackDistanceRange;
	AudioClipBundleRef _sfxDestroyedRef;
	LootTableRef _onDefeated_Loot1Ref;
	LootTableRef _onDefeated_Loot2Ref;
	std::optional<RangeI> OnDefeated_Loot2CountRange;
};
