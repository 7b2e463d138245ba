#pragma once

#include <string>
#include <string_view>

namespace engine {

// The beginning of another's text, such as a server's, as one line for the log. A long word may be a key, a token or
// somebody's id, and is left out.
std::string FirstWords(std::string_view text);

} // namespace engine
