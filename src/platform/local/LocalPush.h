#pragma once

#include <string>

// This machine's push provider. It is available, and has one token for each data folder, until somebody changes that.
namespace LocalPush {

void SetToken(const std::string &token);
// Sets the token and tells the game's listener of it.
void RefreshToken(const std::string &token);
void SetServicesState(int code);
// While it is broken, every call throws.
void SetBroken(bool isBroken);

} // namespace LocalPush
