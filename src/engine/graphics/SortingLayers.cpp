/*
 * Turns layer names into their places in the fixed list and back. Both ways fall back to the
 * default layer, but only an unknown name is logged.
 */
#include "engine/graphics/SortingLayers.h"

#include "engine/log/Log.h"

#include <iterator>

namespace engine::SortingLayers {

int Find(std::string_view name) {
	for (size_t i = 0; i < std::size(NAMES); i++)
		if (NAMES[i] == name)
			return int(i);
	Log::Error("There is no sorting layer \"" + std::string(name) + "\".");
	return DEFAULT;
}

std::string Name(int layer) {
	return NAMES[layer >= 0 && size_t(layer) < std::size(NAMES) ? layer : DEFAULT];
}

} // namespace engine::SortingLayers
