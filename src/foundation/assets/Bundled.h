#pragma once

#include "engine/core/Callback.h"
#include "engine/resources/Resources.h"

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

// All that the foundation needs of the asset bundles. The framework, which owns them, defines these functions.
namespace Bundled {

using Assets = std::unordered_map<std::string, engine::Ref<engine::Resource>>;

// Whether the game has bundles. A scene that is opened without the game has none.
bool Exist();
// Tells whether some bundle lists the asset, loaded or not.
bool Has(std::string_view name);
// The asset is none unless its bundle is loaded.
engine::Ref<engine::Resource> Get(std::string_view kind, std::string_view name);
// Loads the bundles that are needed first. The second argument says what went wrong, and is empty when nothing did.
void GetAsync(std::string_view kind, const std::vector<std::string> &names,
			  engine::Callback<const Assets &, const std::string &> callback);
void ClearCache();

template <class T>
engine::Ref<T> Get(std::string_view name) {
	return Get(T::KIND, name).template As<T>();
}

} // namespace Bundled
