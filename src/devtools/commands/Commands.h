#pragma once

#include "devtools/console/CommandTable.h"

namespace ConsoleCommandsNew {

// Describes every command for the console.
CommandTable Table();

} // namespace ConsoleCommandsNew
