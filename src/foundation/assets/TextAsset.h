#pragma once

#include "engine/resources/Resources.h"

#include <string_view>

// Sheets, maps and texts by name: from the bundles, else from the built-in resources, under a name that may differ.
namespace TextAsset {

// Gives none when neither the bundles nor the resources have it.
engine::Ref<engine::TextResource> Find(std::string_view assetName, std::string_view builtInName);
inline engine::Ref<engine::TextResource> Find(std::string_view name) {
	return Find(name, name);
}

} // namespace TextAsset
