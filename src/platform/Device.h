#pragma once

#include <string>

namespace Device {

// Tells this player's device from all others, after a new installation into the same data folder too. It doesn't tell
// which one it is.
std::string UniqueIdentifier();

} // namespace Device
