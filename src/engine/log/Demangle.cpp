/*
 * Asks the C++ ABI for the readable name, and returns the given one if that fails.
 */
#include "engine/log/Demangle.h"

#include <cstdlib>
#include <memory>

#include <cxxabi.h>

std::string engine::Demangled(const char *name) {
	int status = 0;
	std::unique_ptr<char, void (*)(void *)> plain(abi::__cxa_demangle(name, nullptr, nullptr, &status), std::free);
	return plain ? plain.get() : name;
}
