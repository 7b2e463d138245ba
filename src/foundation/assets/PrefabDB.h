#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Template.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/collections/UberDictionary.h"
#include "foundation/ids/CurrencyID.h"

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {
class SpriteRenderer;
}

// Templates by name: from the bundles, else from the built-in resources. What was found once is kept.
namespace PrefabDB {

// The name of the bundle that holds the texts.
inline constexpr const char *k_localisationBundle = "localisation_bundle";
// The bundles that the start waits for before anything else.
extern const std::vector<std::string> CoreAssetBundleNames;

// The particles that play when a currency reaches its bar.
extern const UberDictionary<CurrencyID, std::string> s_currencyHitUIParticles;

extern UberDictionary<std::string, engine::Ref<engine::Template>> NameToPrefabMap;

// The template of that name. Without one there is a report, and the answer is none.
engine::Ref<engine::Template> GetPrefab(std::string_view name);
bool PrefabExists(std::string_view name);

// The callback gets every name that could be found, inside this call when no bundle has to be loaded first.
using ResourcesByName = std::unordered_map<std::string, engine::Ref<engine::Resource>>;
void GetResourcesAsync(std::string_view kind, std::vector<std::string> names,
					   engine::Callback<const ResourcesByName &> callback);

template <class T>
void GetPrefabsAsync(std::vector<std::string> names,
					 engine::Callback<const std::unordered_map<std::string, engine::Ref<T>> &> callback) {
	GetResourcesAsync(T::KIND, std::move(names), [callback](const ResourcesByName &found) {
		std::unordered_map<std::string, engine::Ref<T>> typed;
		for (auto &[name, resource] : found)
			typed[name] = resource.template As<T>();
		callback(typed);
	});
}
template <class T>
void GetPrefabAsync(const std::string &name, engine::Callback<engine::Ref<T>> callback) {
	GetResourcesAsync(T::KIND, {name}, [name, callback](const ResourcesByName &found) {
		auto entry = found.find(name);
		callback(entry == found.end() ? engine::Ref<T>() : entry->second.template As<T>());
	});
}

// The renderer of a board object's picture, for reading its sprite at once: the picture is gone after this frame.
engine::Ref<engine::SpriteRenderer> GetSpriteRendererFromPrefab(std::string_view name);
void ClearAssetBundleCache();

} // namespace PrefabDB
