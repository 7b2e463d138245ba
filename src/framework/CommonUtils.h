#pragma once

#include "engine/core/Exception.h"
#include "engine/text/EnumNames.h"
#include "engine/text/Strings.h"

#include <string>
#include <string_view>

// Names of enum values, as services write them.
namespace CommonUtils {

template <class T>
std::string EnumToString(T value, bool toLower) {
	std::string name(engine::EnumName(value));
	return toLower ? engine::ToLower(name) : name;
}

// Reads a name in any case. Throws an engine::Exception for one that no value has.
template <class T>
T ParseEnum(std::string_view text) {
	for (T value : engine::EnumValues<T>())
		if (engine::EqualsIgnoreCase(engine::EnumName(value), text))
			return value;
	throw engine::Exception("\"" + std::string(text) + "\" is none of the names.");
}

} // namespace CommonUtils
