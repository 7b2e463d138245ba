#pragma once

// The books of a scripted player: what they own, what was stored of it, and what a deal must change. Whatever doesn't
// add up is a fault in the notebook.

#include <functional>
#include <map>
#include <string>

namespace WholeGame::Holdings {

// By the names of figures: "gems", "coins", "stone", "purchases", "quests", "daily chests", "waiting chests",
// "land 1" to "land 3", or "pack ID" for a pack that can be had only once. Any other name counts the things whose kinds
// begin with it: on the board, inside of what lies there, and on their way to the camp.
using Changes = std::map<std::string, int>;

int Figure(const std::string &name);

// Has the game saved, lets the player act, and expects exactly these changes. Should a kill come in between, the next
// start must find all of them or none.
void Deal(const std::string &what, const Changes &changes, const std::function<void()> &act);

// Notes the dragons, purchases and wins that the game's files hold now. None of them may ever get fewer.
void NoteWhatIsStored();
// At a start: the game has all that was stored, and a deal that a kill has cut short is whole or undone.
void CheckAfterStart();
// In the camp: each stored dragon is there.
void CheckDragons();

} // namespace WholeGame::Holdings
