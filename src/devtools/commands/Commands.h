#pragma once

class CommandTable;

// What developers do to a running game, by typing into the console. Every command acts on the player's real state,
// which is then saved as any other. docs/developer-tools.md lists them.
namespace ConsoleCommandsNew {

// Describes every command for the console.
CommandTable Table();

// Starts the payment of the smallest pack of gems. The map has a developers' button for it.
void TestPurchase();

} // namespace ConsoleCommandsNew
