#pragma once

#include "engine/core/ComponentType.h"

namespace engine {

// What a message about a wrong name of a field or an operation ends with: "; it has a, b, c".
template <class Access>
std::string KnownNames(const std::vector<ComponentType::Named<Access>> &list) {
	std::string names;
	for (const auto &named : list)
		names += (names.empty() ? "; it has " : ", ") + named.name;
	return names.empty() ? "; it has none" : names;
}

} // namespace engine
