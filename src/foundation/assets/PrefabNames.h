/*
 * Gives code constants for template names, so that a mistyped constant fails to compile. The
 * values are lookup keys: GetPrefab and CreateFromPrefab take them as plain text, so a changed
 * value still compiles and shows as a report only when the lookup runs. Constant and value often
 * differ in wording, so take neither from the other. Some numbered families stand in arrays, which
 * count from 0 even where the names count from 1. Being inline, each constant is one object for
 * the whole program, however many sources include the header.
 */
#pragma once

#include <array>

// The templates that code asks for by name; data names many more. A name without a template stands for a look that this
// edition does without.
namespace PrefabDB {

// Meters in the world
inline constexpr const char *kPrefabName_ProgressBar_InWorldHarvest = "Lumo_InWorld_ProgressMeter_Harvest";
// The constants say ProgressBar and the values ProgressMeter. To find the template that belongs to
// a constant, search for the value.
inline constexpr const char *kPrefabName_ProgressBar_InWorldBuild = "Lumo_InWorld_ProgressMeter_Build";
inline constexpr const char *kPrefabName_ProgressBar_InWorld_HP_Normal = "Lumo_InWorld_ProgressMeter_HP_Normal";
inline constexpr const char *kPrefabName_ProgressBar_InWorld_DeadeningTile = "Lumo_InWorld_ProgressMeter_DeadeningTile";
inline constexpr const char *kPrefabName_ProgressBar_InWorld_HealLand = "Lumo_InWorld_ProgressMeter_HealLand";
// The constants are uneven: Harvest, Build, Sleep and Emit follow InWorld directly, HP_Normal,
// DeadeningTile and HealLand come after an underscore, and AlarmBonus and Fog have no InWorld. The
// values all begin with Lumo_InWorld_ProgressMeter_, so the difference lies in the C++ names
// alone.
inline constexpr const char *kPrefabName_ProgressBar_InWorldSleep = "Lumo_InWorld_ProgressMeter_Sleep";
inline constexpr const char *kPrefabName_ProgressBar_InWorldEmit = "Lumo_InWorld_ProgressMeter_Emit";
// AlarmBonus is one word here, but the bonus templates themselves are Alarm_Bonus_0 and so on.
inline constexpr const char *kPrefabName_ProgressBar_AlarmBonus = "Lumo_InWorld_ProgressMeter_AlarmBonus";
inline constexpr const char *kPrefabName_ProgressBar_Fog = "Lumo_InWorld_ProgressMeter_Fog";

// Duplicate offers
inline constexpr const char *kPrefabName_ProgressionDupeCase = "ProgressionDupe_Case";

// Enemies, alarm bonuses and win stamps
inline constexpr const char *kPrefabName_Enemy_Grubbet_1_Root = "Grubbet_1_Root";
// The four Grubbets are separate constants and not an array, so code that holds a number from 1 to
// 4 has to choose among them itself.
inline constexpr const char *kPrefabName_Enemy_Grubbet_2_Root = "Grubbet_2_Root";
inline constexpr const char *kPrefabName_Enemy_Grubbet_3_Root = "Grubbet_3_Root";
inline constexpr const char *kPrefabName_Enemy_Grubbet_4_Root = "Grubbet_4_Root";
// Alarm bonuses count from 0, where the Grubbets above count from 1. Alarm_Bonus_2 stands further
// down among the names that no code asks for yet, so a change to the family touches both places.
inline constexpr const char *kPrefabName_AlarmBonus_0 = "Alarm_Bonus_0";
inline constexpr const char *kPrefabName_AlarmBonus_1 = "Alarm_Bonus_1";
// The spaces and hyphens are part of the key. With underscores, in the manner of the neighbours,
// it would be a different name.
inline constexpr const char *kPrefabName_Win_QualityStamp_Good = "Lumo Container - Quality Stamp - Good";
inline constexpr const char *kPrefabName_Win_QualityStamp_Great = "Lumo Container - Quality Stamp - Great";
inline constexpr const char *kPrefabName_Win_QualityStamp_Epic = "Lumo Container - Quality Stamp - Epic";

// Objects, dialogs and menu items
inline constexpr const char *kPrefabName_TapArrow = "TapArrow_Root";
inline constexpr const char *kPrefabName_DoubleTapArrow = "DoubleTapArrow_Root";
// The value leaves out the Bubble that the constant has.
inline constexpr const char *kPrefabName_SpeechBubbleWithDragon = "Icon_SpeechWithDragon";
inline constexpr const char *kPrefabName_ImmuneLand = "Lumo_InWorld_ImmuneLand";
// Written out in full and not built from the constant above, so renaming the one template does not
// carry over to its popup.
inline constexpr const char *kPrefabName_ImmuneLand_Popup = "Lumo_InWorld_ImmuneLand_Popup";
inline constexpr const char *kPrefabName_KeyObject_Popup = "Lumo_InWorld_KeyObject_Popup";
// DeadInfo sits in the middle of the value, so this name can't be had by adding an ending to the
// KeyObject popup's.
inline constexpr const char *kPrefabName_KeyObject_DeadInfo_Popup = "Lumo_InWorld_KeyObject_DeadInfo_Popup";
// The DailyQuest values come from several families: Mirt_Ship, QuestGiver_Rucksack, ItemTrailFX.
// Of the six, the progress overlay alone has DailyQuest in its value.
inline constexpr const char *kPrefabName_DailyQuest_Ship = "Mirt_Ship";
inline constexpr const char *kPrefabName_DailyQuest_ProgressOverlay = "Lumo_InWorld_DailyQuest_Progress";
inline constexpr const char *kPrefabName_DailyQuest_Rucksack = "QuestGiver_Rucksack";
inline constexpr const char *kPrefabName_DailyQuest_Rucksack_Bonus = "QuestGiver_Rucksack_Bonus";
inline constexpr const char *kPrefabName_DailyQuest_ItemTrail_FX = "ItemTrailFX";
inline constexpr const char *kPrefabName_DailyQuest_ItemHit_FX = "ItemHitFX";
// LifeFlower in code is Dreamflower in the template's name; the number is the same in both.
inline constexpr const char *kPrefabName_LifeFlower2 = "Dreamflower_2";
inline constexpr const char *kPrefabName_LifeFlower3 = "Dreamflower_3";
inline constexpr const char *kPrefabName_GreenHighlight_Iso = "Highlight_SelectedObject";
// This key has a space, while Highlight_SelectedObject and Highlight_Red1x1 have underscores. The
// blue, brown and yellow circles further down begin with the same spaced words.
inline constexpr const char *kPrefabName_HighlightCircle_Iso = "Highlight Circle";
inline constexpr const char *kPrefabName_HighlightRed_Iso = "Highlight_Red1x1";
// The CloudDungeon constants share no common beginning in their values: this one is
// Key_Cloud_Dungeon, the next two begin with MysticCloud_, and the fog is Fog_Cloud_Dungeon. The
// fog's floating text writes CloudDungeon as one word.
inline constexpr const char *kPrefabName_CloudDungeon_Key = "Key_Cloud_Dungeon";
inline constexpr const char *kPrefabName_CloudDungeon_LockAndClouds = "MysticCloud_LockAndCloudsImage";
inline constexpr const char *kPrefabName_CloudDungeon_HowToUnlock = "MysticCloud_HowToUnlock";
inline constexpr const char *kPrefabName_FogPurple = "Fog_Purple";
inline constexpr const char *kPrefabName_FogGold = "Fog_Gold";
inline constexpr const char *kPrefabName_Fog_CloudDungeon = "Fog_Cloud_Dungeon";
// The words change places: ArrowDown in the constant, DownArrow in the value.
inline constexpr const char *kPrefabName_GreenArrowDown = "GreenDownArrow_Root";
// The same text as kPrefabNames_LootOrbs[0], so both share one entry in NameToPrefabMap. In that
// array the index is one less than the number in the name: index 2 is Loot_Orb_3_Root, and 5 is
// the last valid index.
inline constexpr const char *kPrefabName_LootOrb1 = "Loot_Orb_1_Root";
// CreateNewRoot makes its object from this template. If it can't be found, the caller gets none,
// after a report from GetPrefab and another from CreateFromPrefabAt.
inline constexpr const char *kPrefabName_Root = "Root";
inline constexpr const char *kPrefabName_CellSide_BrownRock = "CellSide_BrownRock";
inline constexpr const char *kPrefabName_CategoryMysteryEggs = "Category_MysteryEggs_Root";
inline constexpr const char *kPrefabName_Lumo_BuildMenu_Scroll_Item = "Lumo_BuildMenu_Scroll_Item";
inline constexpr const char *kPrefabName_Lumo_CRM_Offer_Menu_Item = "Lumo_CRM_Offer_Menu_Item";
// Underscores in the scroll item constants do not follow the values: CRMShopMenuScrollItem stands
// for Lumo_CRM_Shop_Menu_Scroll_Item, but ShopMenu_Scroll_Item for Lumo_ShopMenu_Scroll_Item. When
// adding one, copy the name from the template.
inline constexpr const char *kPrefabName_Lumo_CRMShopMenuScrollItem = "Lumo_CRM_Shop_Menu_Scroll_Item";
inline constexpr const char *kPrefabName_Lumo_ShopMenu_Scroll_Item = "Lumo_ShopMenu_Scroll_Item";
inline constexpr const char *kPrefabName_Lumo_TimedShopMenu_Scroll_Item = "Lumo_TimedShopMenu_Scroll_Item";
inline constexpr const char *kPrefabName_Lumo_TimedShopMenu_Mystery_Item = "Lumo_TimedShopMenu_Mystery_Item";
// The constant has the Lumo of its neighbours, the value does not.
inline constexpr const char *kPrefabName_Lumo_CRMRedeemItemElement = "ModalCRMRedeem_Item";
inline constexpr const char *kPrefabName_Lumo_BringHomeMenuItem = "Lumo_BringHomeMenu_Scroll_Item";
inline constexpr const char *kPrefabName_Lumo_DiscoveryScrollItem = "Lumo_ItemDiscovered_Scroll_Item";
inline constexpr const char *kPrefabName_PurpleStar = "Purple_Star_1";
// FogArea in the constants is Fog_Goal in the values. The one for premium land follows the same
// pattern in the last group.
inline constexpr const char *kPrefabName_FogArea = "FloatingTextPro_Fog_Goal";
inline constexpr const char *kPrefabName_FogArea_CloudDungeon = "FloatingTextPro_CloudDungeon_Fog_Goal";
inline constexpr const char *kPrefabName_ObjectLabel1 = "FloatingTextPro_ObjectLabel1";
// Unlike its neighbours, this value ends in an underscore, so it reads as the front part of a
// longer name. Joining needs a string, as two char pointers can't be added:
// std::string(kPrefabName_TextInfoNormal_Base) + "X" gives FloatingTextPro_InfoNormal_X. Without
// the underscore the two parts would run together.
inline constexpr const char *kPrefabName_TextInfoNormal_Base = "FloatingTextPro_InfoNormal_";
inline constexpr const char *kPrefabName_DragonSleepControl = "Lumo_DragonSleepControl";
inline constexpr const char *kPrefabName_Currency_StoneOverflow = "Stone_Overflow";
inline constexpr const char *kPrefabName_Currency_CoinsOverflow = "Magic_Coin_Overflow";
// TimeDown in the constant is Timedown in the value. Upper and lower case are different characters
// to a string key.
inline constexpr const char *kPrefabName_BundleTimeDownMeter = "Lumo_InWorld_TimedownMeter";
inline constexpr const char *kPrefabName_BundleTimeDownMeter_Dupe = "Lumo_InWorld_TimedownMeter_Dupe";
inline constexpr const char *kPrefabName_EggBank = "EggBank";
inline constexpr const char *kPrefabName_EggBankMystery = "EggBankMystery";
inline constexpr const char *kPrefabName_JeweledEgg_RevealFX = "JeweledEgg_RevealFX";
// The effect's name begins with DecisionEgg, while the egg itself is JeweledEggDecision further
// down. Neither name can be built from the other.
inline constexpr const char *kPrefabName_DecisionEgg_RevealFX = "DecisionEgg_RevealFX";
inline constexpr const char *kPrefabName_EggBankMysteryActive_InBankFX = "EggBankMysteryActive_InBankFX";
inline constexpr const char *kPrefabName_JeweledEggHudHitFX = "JeweledEggHudHitFX";
inline constexpr const char *kPrefabName_EggBankHudBounceFX = "EggBankHudBounceFX";
inline constexpr const char *kPrefabName_RedTarget = "RedTarget";

// Particles
inline constexpr const char *kPrefabName_Particles_HitByLifeParticle = "ParticleRoot_LifeParticleHit";
inline constexpr const char *kPrefabName_Particles_TileRestored = "ParticleRoot_TileRestored";
inline constexpr const char *kPrefabName_Particles_MatchLow = "ParticleRoot_MatchLow";
inline constexpr const char *kPrefabName_Particles_HarvestActivity = "ParticleRoot_HarvestActivity";
inline constexpr const char *kPrefabName_Particles_LevelCompleteHeadline = "ParticleRoot_LevelCompleteHeadline";
// This constant and the next three have no underscore after Particles. The values begin with
// ParticleRoot_ either way.
inline constexpr const char *kPrefabName_ParticlesUnSummon = "ParticleRoot_UnSummon";
inline constexpr const char *kPrefabName_ParticlesTileDeadeningInProgress = "ParticleRoot_TileDeadeningInProgress";
inline constexpr const char *kPrefabName_ParticlesTileDeadened = "ParticleRoot_TileDeadened";
inline constexpr const char *kPrefabName_ParticlesLevelDying = "ParticleRoot_LevelIsDying";
// The order of words is turned round: HitEnemyWithLifeParticle is LifeParticleHitEnemy in the
// value, just as HitByLifeParticle is LifeParticleHit.
inline constexpr const char *kPrefabName_Particles_HitEnemyWithLifeParticle = "ParticleRoot_LifeParticleHitEnemy";
inline constexpr const char *kPrefabName_Particles_FogCleared = "ParticleRoot_FogCleared";
// A whole key of its own. GetPrefab does not fall back to the plain FogCleared when this one can't
// be found; it reports and gives none.
inline constexpr const char *kPrefabName_Particles_FogCleared_CloudDungeon = "ParticleRoot_FogCleared_CloudDungeon";
inline constexpr const char *kPrefabName_Particles_PremiumFogCleared = "ParticleRoot_PremiumFogCleared";
inline constexpr const char *kPrefabName_Particles_SpeedUp = "ParticleRoot_SpeedUp";
inline constexpr const char *kPrefabName_Particles_SellOrTrash = "ParticleRoot_SellOrTrash";
inline constexpr const char *kPrefabName_Particles_EarthImpact = "ParticleRoot_EarthImpact";
inline constexpr const char *kPrefabName_Particles_Zzz = "ParticleRoot_Zzz";
inline constexpr const char *kPrefabName_Particles_ChimneySmoke = "ParticleRoot_ChimneySmoke";
// Monster in the constant is Action in the value. In the same way NeighborHealBurst stands for
// NeighborHealPulse, and GemExplosion for GemPurchase.
inline constexpr const char *kPrefabName_Particles_UserDirectedMonster = "ParticleRoot_UserDirectedAction";
inline constexpr const char *kPrefabName_Particles_ChestUnlock = "ParticleRoot_ChestUnlock";
inline constexpr const char *kPrefabName_Particles_NeighborHealBurst = "ParticleRoot_NeighborHealPulse";
inline constexpr const char *kPrefabName_Particles_LevelLootOrb = "ParticleRoot_LevelLootOrb";
inline constexpr const char *kPrefabName_Particles_UIStarSlam = "ParticleRoot_StarSlam";
inline constexpr const char *kPrefabName_Particles_BuildActivity = "ParticleRoot_BuildActivity";
inline constexpr const char *kPrefabName_Particles_SpawnLife = "ParticleRoot_SpawnLife";
inline constexpr const char *kPrefabName_Particles_ShopBuyImpact = "ParticleRoot_ShopBuyImpact";
inline constexpr const char *kPrefabName_Particles_GemExplosion = "ParticleRoot_GemPurchase";
// The value is tied to the cloud dungeon by its ending, which the constant does not show.
inline constexpr const char *kPrefabName_Particles_KeyholeUnlock = "ParticleRoot_KeyholeUnlock_CloudDungeon";
// Constant and value differ twice: Keyhold against Keyhole, and PendingUnlock against
// PendingMatch. A search for one does not turn up the other.
inline constexpr const char *kPrefabName_Particles_KeyholdPendingUnlock = "ParticleRoot_KeyholePendingMatch";
// The constant is named for the look, the value for a chest. ParticleRoot_OpenChest1 has a
// constant under its own name in the last group.
inline constexpr const char *kPrefabName_Particles_LightPillars = "ParticleRoot_OpenChest2";
// The one value in this group without ParticleRoot_ at its front, so that beginning can't serve as
// a test for particles.
inline constexpr const char *kPrefabName_Particles_TempleUpgrade = "TempleFX";

// A template of life essence that takes its strength when it is made.
inline constexpr const char *kPrefabName_DynamicLifeParticle = "Life_Particle_Dynamic_Root";

// Loot tables that spawn life on the empty squares of a won level.
inline constexpr std::array<const char *, 4> kPrefabNames_DeathToLife = {
	"Loot_DeathToLife_Flowers1_1x1", "Loot_DeathToLife_Trees1_1x1", "Loot_DeathToLife_Stones1_1x1",
	"Loot_DeathToLife_Misc1_1x1"};
// The loot orb's looks, by the size of what is inside.
inline constexpr std::array<const char *, 6> kPrefabNames_LootOrbs = {
	"Loot_Orb_1_Root", "Loot_Orb_2_Root", "Loot_Orb_3_Root", "Loot_Orb_4_Root", "Loot_Orb_5_Root", "Loot_Orb_6_Root"};
// Life essence of rising strength.
inline constexpr std::array<const char *, 5> kPrefabNames_LifeParticles = {
	"Life_Particle_1_Root", "Life_Particle_2_Root", "Life_Particle_3_Root", "Life_Particle_4_Root",
	"Life_Particle_5_Root"};

// ---- Names that no code asks for yet ----

// Where the game has such a template, the one file that makes it writes its name out.
inline constexpr const char *kPrefabName_HighlightBlue_1x1 = "Highlight_Blue1x1";
// The size is part of the key, and 1x2 and 2x1 are two different keys. There is a 3x2 but no 2x3
// in the list, so a name put together from a width and a height may be one that has no constant
// here.
inline constexpr const char *kPrefabName_HighlightBlue_1x2 = "Highlight_Blue1x2";
inline constexpr const char *kPrefabName_HighlightBlue_2x1 = "Highlight_Blue2x1";
inline constexpr const char *kPrefabName_HighlightBlue_2x2 = "Highlight_Blue2x2";
inline constexpr const char *kPrefabName_HighlightBlue_3x2 = "Highlight_Blue3x2";
inline constexpr const char *kPrefabName_HighlightBlue_3x3 = "Highlight_Blue3x3";
// Mixes both styles: a space inside Highlight Circle, then an underscore before the colour. The
// circles come in 1x1 alone.
inline constexpr const char *kPrefabName_HighlightBlueCircle_1x1 = "Highlight Circle_Blue1x1";
// Brown and yellow repeat the six sizes and the circle of blue with just the colour word changed.
// A size added to one colour needs a line in the other two to keep the sets alike.
inline constexpr const char *kPrefabName_HighlightBrown_1x1 = "Highlight_Brown1x1";
inline constexpr const char *kPrefabName_HighlightBrown_1x2 = "Highlight_Brown1x2";
inline constexpr const char *kPrefabName_HighlightBrown_2x1 = "Highlight_Brown2x1";
inline constexpr const char *kPrefabName_HighlightBrown_2x2 = "Highlight_Brown2x2";
inline constexpr const char *kPrefabName_HighlightBrown_3x2 = "Highlight_Brown3x2";
inline constexpr const char *kPrefabName_HighlightBrown_3x3 = "Highlight_Brown3x3";
inline constexpr const char *kPrefabName_HighlightBrownCircle_1x1 = "Highlight Circle_Brown1x1";
inline constexpr const char *kPrefabName_HighlightYellow_1x1 = "Highlight_Yellow1x1";
inline constexpr const char *kPrefabName_HighlightYellow_1x2 = "Highlight_Yellow1x2";
inline constexpr const char *kPrefabName_HighlightYellow_2x1 = "Highlight_Yellow2x1";
inline constexpr const char *kPrefabName_HighlightYellow_2x2 = "Highlight_Yellow2x2";
inline constexpr const char *kPrefabName_HighlightYellow_3x2 = "Highlight_Yellow3x2";
inline constexpr const char *kPrefabName_HighlightYellow_3x3 = "Highlight_Yellow3x3";
inline constexpr const char *kPrefabName_HighlightYellowCircle_1x1 = "Highlight Circle_Yellow1x1";
// The sized names extend kPrefabName_ProgressionDupeCase, which is a full key as well: its text
// with _2x1 added is the value of kPrefabName_ProgressionDupeCase_2x1. The sizes are the same six
// as for the highlights, though 2x2 stands before 2x1 here.
inline constexpr const char *kPrefabName_ProgressionDupeCase_1x1 = "ProgressionDupe_Case_1x1";
inline constexpr const char *kPrefabName_ProgressionDupeCase_1x2 = "ProgressionDupe_Case_1x2";
inline constexpr const char *kPrefabName_ProgressionDupeCase_2x2 = "ProgressionDupe_Case_2x2";
inline constexpr const char *kPrefabName_ProgressionDupeCase_2x1 = "ProgressionDupe_Case_2x1";
inline constexpr const char *kPrefabName_ProgressionDupeCase_3x2 = "ProgressionDupe_Case_3x2";
inline constexpr const char *kPrefabName_ProgressionDupeCase_3x3 = "ProgressionDupe_Case_3x3";
// The values begin with HwLeaderboard, the constants with Leaderboard. The rewards are separate
// constants, so their order from Diamond to Bronze means nothing to the compiler.
inline constexpr const char *kPrefabName_Leaderboard_PlayerItem = "HwLeaderboard_PlayerItem";
inline constexpr const char *kPrefabName_Leaderboard_RewardDiamondItem = "HwLeaderboard_RewardDiamondItem";
inline constexpr const char *kPrefabName_Leaderboard_RewardPlatinumItem = "HwLeaderboard_RewardPlatinumItem";
inline constexpr const char *kPrefabName_Leaderboard_RewardGoldItem = "HwLeaderboard_RewardGoldItem";
inline constexpr const char *kPrefabName_Leaderboard_RewardSilverItem = "HwLeaderboard_RewardSilverItem";
inline constexpr const char *kPrefabName_Leaderboard_RewardBronzeItem = "HwLeaderboard_RewardBronzeItem";
// No wins, one and two end in 0, 1 and 2, but the mastered trophy ends in Complete. A count of 3
// added to ChallengeTrophy_ would therefore miss it.
inline constexpr const char *kPrefabName_ChallengeTrophy_NoWins = "ChallengeTrophy_0";
inline constexpr const char *kPrefabName_ChallengeTrophy_1_Win = "ChallengeTrophy_1";
inline constexpr const char *kPrefabName_ChallengeTrophy_2_Wins = "ChallengeTrophy_2";
inline constexpr const char *kPrefabName_ChallengeTrophy_ChallengeMastered = "ChallengeTrophy_Complete";
// Here the mastered state does end in 3, unlike the set above, so the two sets can't share one
// rule for their endings. The spaces and the hyphen belong to the key.
inline constexpr const char *kPrefabName_Worldv2_ChallengeTrophy_NoWins = "World v2 Challenge Node - 0";
inline constexpr const char *kPrefabName_Worldv2_ChallengeTrophy_1_Win = "World v2 Challenge Node - 1";
inline constexpr const char *kPrefabName_Worldv2_ChallengeTrophy_2_Wins = "World v2 Challenge Node - 2";
inline constexpr const char *kPrefabName_Worldv2_ChallengeTrophy_ChallengeMastered = "World v2 Challenge Node - 3";
inline constexpr const char *kPrefabName_EnemyNexus0 = "Enemy_Spawn_Nexus_0_Root";
inline constexpr const char *kPrefabName_AlarmBonus_2 = "Alarm_Bonus_2";
inline constexpr const char *kPrefabName_TomeTipWindow = "TomeTipContainer";
inline constexpr const char *kPrefabName_Tutorial_GoalStar = "Tutorial_GoalStar";
inline constexpr const char *kPrefabName_GoToCampIcon = "Tutorial_GoToCamp";
inline constexpr const char *kPrefabName_ScreenshotSetCapture = "ScreenshotSetCapture";
inline constexpr const char *kPrefabName_MirtIdle = "Mirt_Idle";
inline constexpr const char *kPrefabName_DragonCrimson1 = "Dragon_Crimson_1_Root";
inline constexpr const char *kPrefabName_InWorld_Confirmation = "Lumo_InWorld_Confirmation";
inline constexpr const char *kPrefabName_DropTargetInfo = "DropTarget_Root";
inline constexpr const char *kPrefabName_BlueUseArrow = "BlueUseArrow_Root";
inline constexpr const char *kPrefabName_GroundGrid = "SkewedGrid";
// Not one of kPrefabNames_LifeParticles, whose values run from Life_Particle_1_Root at index 0 to
// Life_Particle_5_Root at index 4.
inline constexpr const char *kPrefabName_LifeEssence = "Life_Essence_Root";
inline constexpr const char *kPrefabName_Modal_1Button = "ModalDialogGeneric1Button";
// The value drops the button count that the constant has, and the next one shortens FocalObject to
// FocalObj.
inline constexpr const char *kPrefabName_Modal_1Button_Scrollable = "ModalDialogGenericScrollableText";
inline constexpr const char *kPrefabName_Modal_1ButtonFocalObject = "ModalDialogGeneric1ButtonFocalObj";
inline constexpr const char *kPrefabName_Modal_2Button = "ModalDialogGeneric2Button";
inline constexpr const char *kPrefabName_Modal_ConfirmPurchase = "ModalDialogConfirmPurchase";
inline constexpr const char *kPrefabName_LanguageSelectionItem = "LanguageSelectorItem";
inline constexpr const char *kPrefabName_Modal_ConfirmStarterPackPurchase = "ModalDialogConfirmStarterPackPurchase";
inline constexpr const char *kPrefabName_Lock = "Lock";
// The menu's value has Currency in it and its scroll item's value does not, so the item's name is
// not the menu's with an ending.
inline constexpr const char *kPrefabName_Lumo_PremiumMenu = "Lumo_PremiumCurrency_Menu";
inline constexpr const char *kPrefabName_Lumo_PremiumMenuScrollItem = "Lumo_PremiumMenu_Scroll_Item";
inline constexpr const char *kPrefabName_Lumo_PremiumCauldron = "PremiumPack_Large";
// Premium_1_Root stands in three places: here, in kPrefabName_Currency_Premium and as the first of
// kPrefabNames_Gems. All three lead to the same map entry. Renaming the template means changing
// all three; giving one of them another look means changing that one alone.
inline constexpr const char *kPrefabName_Lumo_PremiumDrawnIconGem = "Premium_1_Root";
inline constexpr const char *kPrefabName_Lumo_PremiumLandDrawnIcon = "PremLand1_DialogImg_Root";
inline constexpr const char *kPrefabName_Lumo_Bundle_StarterPackDrawnIcon = "Bundle_StarterPack_UI_Icon";
inline constexpr const char *kPrefabName_Lumo_DragonBookScrollItem = "Lumo_DragonBook_ScrollItem";
inline constexpr const char *kPrefabName_RewardChest_Free = "Reward_Chest_Free";
inline constexpr const char *kPrefabName_RewardChest_Elite = "Reward_Chest_Elite";
inline constexpr const char *kPrefabName_RewardChest_Exalted = "Reward_Chest_Exalted";
inline constexpr const char *kPrefabName_Lumo_RewardScrollItem = "Lumo_RewardMenu_Scroll_Item";
inline constexpr const char *kPrefabName_WorldMap_StarSet = "MapLevel_StarSet";
inline constexpr const char *kPrefabName_WorldMap_StarPair = "MapLevel_StarPair";
// The constant ends in _v2 and the value in _worldv2.
inline constexpr const char *kPrefabName_WorldMap_StarPair_v2 = "MapLevel_StarPair_worldv2";
inline constexpr const char *kPrefabName_HomeInfo_HealLand = "HomeInfo_HealLand";
inline constexpr const char *kPrefabName_WorldMap_LevelInProgressText = "WorldMapText-InProgress";
inline constexpr const char *kPrefabName_v2Node_NextNodeFX_Normal = "NextLevel_Normal_Indicator";
// The key is Callenge, letter for letter. Changing the spelling here works only together with the
// template's own name.
inline constexpr const char *kPrefabName_v2Node_NextNodeFX_Challenge = "NextLevel_Callenge_Indicator";
inline constexpr const char *kPrefabName_v2Node_NextNodeFX_Grubbet = "NextLevel_Grubbet_Indicator";
// Constant and value have no word in common, so this line is the one link between them here.
inline constexpr const char *kPrefabName_Points = "TriPhase_6_Root";
inline constexpr const char *kPrefabName_DragonPower = "LevelInfo_DragonPowerIcon";
inline constexpr const char *kPrefabName_Time = "LevelInfo_Time";
inline constexpr const char *kPrefabName_PremiumLand_FogArea = "FloatingTextPro_PremiumLand_Fog_Goal";
inline constexpr const char *kPrefabName_TextDragonPowerUp = "FloatingTextPro_DragonPower_Up";
inline constexpr const char *kPrefabName_TextEngagementEventCurrency = "FloatingTextPro_EngagementEventCurrency";
inline constexpr const char *kPrefabName_Currency_Emblems = "Magic_Coin_1_Root";
inline constexpr const char *kPrefabName_Currency_Stone = "Stone_1_Root";
inline constexpr const char *kPrefabName_Currency_Premium = "Premium_1_Root";
// Has no _Root, unlike the three currencies above, and the next one has neither a number nor
// _Root. The ending can't be added by rule.
inline constexpr const char *kPrefabName_Currency_Energy = "Energy_1";
inline constexpr const char *kPrefabName_Currency_Life = "Icon_Currency_Life";
inline constexpr const char *kPrefabName_TNS = "Lumo_TNS";
inline constexpr const char *kPrefabName_DecisionEgg = "JeweledEggDecision";
inline constexpr const char *kPrefabName_EggBankMysteryCampIdleFX = "EggBankMysteryCampIdleFX";
inline constexpr const char *kPrefabName_EggBankCampIdleFX = "EggBankCampIdleFX";
inline constexpr const char *kPrefabName_JeweledEggCampIdleFX = "JeweledEggCampIdleFX";
inline constexpr const char *kPrefabName_Particles_GoalCompleteUI = "ParticleRoot_GoalCompleteUI";
inline constexpr const char *kPrefabName_Particles_GoalProgressUI = "ParticleRoot_GoalProgressUI";
// Begins with Particles_ where the other particle values in this group begin with ParticleRoot_.
inline constexpr const char *kPrefabName_ParticlesDeadLevel = "Particles_DeadLevel";
inline constexpr const char *kPrefabName_ParticlesLevelNewlyCompleted = "ParticleRoot_MapLoc_Unlocked";
// Mapv2 in the constant is _JustBurst in the value. The rest is the same as in the line above.
inline constexpr const char *kPrefabName_ParticlesLevelNewlyCompleted_Mapv2 = "ParticleRoot_MapLoc_Unlocked_JustBurst";
// This value and the next two have ParticleRoot_ in front and _Root at the end as well. Looping is
// in the constant alone.
inline constexpr const char *kPrefabName_ParticlesObjectBeingSmashedLooping = "ParticleRoot_ObjectBeingSmashed_Root";
inline constexpr const char *kPrefabName_ParticlesSmashedWood = "ParticleRoot_Smashed_Wood_Root";
inline constexpr const char *kPrefabName_ParticlesSmashedRock = "ParticleRoot_Smashed_RockGray_Root";
inline constexpr const char *kPrefabName_Particles_OpenChest1 = "ParticleRoot_OpenChest1";
inline constexpr const char *kPrefabName_Particles_WinObjectParticles = "ParticleRoot_WinObject";
// Explosion in the constant is Purchase in the value, as with the gems.
inline constexpr const char *kPrefabName_Particles_ChaliceExplosion = "ParticleRoot_ChalicePurchase";
inline constexpr const char *kPrefabName_Particles_AdRewardImpact = "ParticleRoot_AdRewardImpact";

// A goal's reward; index 5 is star 0.
inline constexpr std::array<const char *, 6> kPrefabNames_FallenStars = {
	"Fallen_Star_1", "Fallen_Star_2", "Fallen_Star_3", "Fallen_Star_4", "Fallen_Star_5", "Fallen_Star_0"};
// Indexes 0 to 2 hold gems 1 to 3. The fallen stars above wrap round instead: the star at an index
// is (index + 1) % 6, so index 4 gives star 5 and index 5 gives star 0.
inline constexpr std::array<const char *, 3> kPrefabNames_Gems = {"Premium_1_Root", "Premium_2_Root", "Premium_3_Root"};

} // namespace PrefabDB
