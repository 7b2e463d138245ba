/*
 * Names an exception by its dynamic type, even through a base reference.
 */
#include "engine/core/Exception.h"

#include "engine/log/Demangle.h"

#include <typeinfo>

namespace engine {

std::string ExceptionName(const std::exception &exception) {
	std::string name = Demangled(typeid(exception).name());
	// Without a colon, npos + 1 wraps to 0 and the whole name stays.
	return name.substr(name.rfind(':') + 1);
}

} // namespace engine
