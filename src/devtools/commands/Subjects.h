#pragma once

// What the files of the commands share: each subject adds its own to the table, and says where they can be used.

#include "devtools/console/CommandTable.h"

namespace ConsoleCommandsNew {

// A level or a home area stands, and the player isn't leaving it.
bool HasBoard();

template <bool &SWITCH>
void Flip() {
	SWITCH = !SWITCH;
}

void AddObjectCommands(CommandTable &table);
void AddWalletCommands(CommandTable &table);
void AddLevelCommands(CommandTable &table);
void AddCreatureCommands(CommandTable &table);
void AddSwitchCommands(CommandTable &table);
void AddShopCommands(CommandTable &table);
void AddSaveCommands(CommandTable &table);

} // namespace ConsoleCommandsNew
