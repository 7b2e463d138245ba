#pragma once

#include "engine/text/Strings.h"

// What a player has typed, for a label that reads marks: a "[ff0000]" in it is shown and colours nothing.
inline std::string AsTyped(std::string_view text) {
	// The mark that does nothing breaks up whatever the bracket would have begun.
	return engine::Replace(text, "[", "[[c]");
}
