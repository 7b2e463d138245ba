#pragma once

#include "foundation/ids/LoadScriptID.h"

#include <memory>
#include <string_view>

class ISaveFile;

// The one way into and out of the player's state. The staged load, the essential save, a reload and deleting all saves
// go through the table in Owners_Table.cpp, so that none of them forgets an owner.
namespace Owners {

// Every owner begins anew, as before anything was loaded.
void Start();
// Makes the record of an essential file from its owners, as they are now.
std::shared_ptr<ISaveFile> Save(std::string_view file);
// The owners of one step of the staged load take what is stored.
void Load(LoadScriptID step);
// Loads the step as well, but those who share a record take this one in place of the stored one.
void Load(LoadScriptID step, const ISaveFile &record);
// Every owner begins anew and then takes what is stored: nothing of the former player stays.
void Reload();

} // namespace Owners
