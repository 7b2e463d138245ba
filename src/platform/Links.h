#pragma once

#include <functional>
#include <string>

// Opens mail and web addresses in the device's own programs.
namespace Links {

// False when the device has nothing for it.
bool Open(const std::string &address);

// Takes the place of the device, or gives it back when empty.
void SetOpener(std::function<bool(const std::string &)> opener);

} // namespace Links
