#pragma once

// The developer switches. Code all over the game asks them; only developer commands change them. Three have no effect:
// PrintObjectCreation, BypassAdTimeouts, and SkipApplicationPauseEventInEditor, as the game runs in no editor.
namespace DEBUG {

inline bool SkipApplicationPauseEventInEditor = true;
inline bool PrintDebugLogMessages = true;
inline bool PrintInput = false;
inline bool PrintMouseCoords = false;
inline bool CheckErrors_ThisIsASlowOperation = false;
inline bool LogRecipes = false;
inline bool PrintClickedObjects = false;
inline bool PrintObjectCreation = false;
inline bool PrintLootTables = false;
inline bool PrintNoMatchRecipeWarning = false;
inline bool PrintHarvestableCount = false;
inline bool CheckForMissingOrDupedKeys = false;
inline bool PrintObjectDestruction = false;
inline bool PrintMatchChains = false;
inline bool PrintObjectCreationTimes = false;
inline bool PrintCurrencyCapUpdates = false;
inline bool PrintSaveLoadMessages = false;
inline bool PrintSharedDeadMaterialCounts = false;
inline bool ForceAllMonstersToRelax = false;
inline bool ForceAllMonstersToSleep = false;
inline bool EnemiesOff = false;
inline bool Tips_AllowRepeats = false;
inline bool UnlockAllLevels = false;
inline bool AllowCrashIntoDataLoading = false;
inline bool CameraBoundsUnlocked = false;
inline bool CameraDebugCoordsEnabled = false;
inline bool CameraDebugStateEnabled = false;
inline bool DisableMatching = false;
inline bool BypassAdTimeouts = false;
inline bool PrintBackButtonStack = false;
inline bool PrintGoalsOnLoad = false;

} // namespace DEBUG
