#pragma once

#include <string>

namespace HwNativeShare {

// Lets the player pass a text on to others. On a desktop it goes to the clipboard. Nobody learns what becomes of it.
void Share(const std::string &text);

} // namespace HwNativeShare
