#pragma once

// The flags that the developers' commands set for trying things. The commands themselves are in devtools/commands/.
namespace ConsoleCommandsNew {

// A press of the back key that nobody made. Whoever acts on it takes it back.
inline bool TEST_SimulateAndroidBackButtonPress = false;
// Every place of the world map with a challenge leads to that one.
inline bool TEST_CHALLENGES_MODE_ENABLED = false;
// The offer for a second merge result comes after each merge that could have one.
inline bool TEST_ALWAYS_PROGRESSION_DUPE = false;

} // namespace ConsoleCommandsNew
