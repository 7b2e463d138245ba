#include "devtools/commands/Commands.h"

#include "foundation/ConsoleCommandsNew.h"

CommandTable ConsoleCommandsNew::Table() {
	NotBuilt("developer tools");
	CommandTable table("ConsoleCommandsNew");
	table.Add("TestPurchase", TestPurchase);
	return table;
}
