/*
 * Builds the console's command table by letting each subject add its commands in turn, and tells
 * whether there is a board to act on.
 */
#include "devtools/commands/Commands.h"

#include "app/Game.h"
#include "devtools/commands/Subjects.h"

bool ConsoleCommandsNew::HasBoard() {
	return Game::GameState == GameStateID::InLevel && Game::InLevelOrHome();
}

CommandTable ConsoleCommandsNew::Table() {
	CommandTable table("ConsoleCommandsNew");
	for (auto add : {AddObjectCommands, AddWalletCommands, AddLevelCommands, AddCreatureCommands, AddSwitchCommands,
					 AddShopCommands, AddSaveCommands})
		add(table);
	return table;
}
