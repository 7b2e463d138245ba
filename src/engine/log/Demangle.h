#pragma once

#include <string>

namespace engine {

// A function's or a type's name as people write it, from the compiler's form of it.
std::string Demangled(const char *name);

} // namespace engine
