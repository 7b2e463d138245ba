#pragma once

#include <string>

// The desktop's clipboard. A game without a window has one of its own.
namespace Clipboard {

// Throws an engine::Exception when the desktop refuses the text.
void SetText(const std::string &text);
std::string Text();

} // namespace Clipboard
