/*
 * Finds templates by name and keeps them in NameToPrefabMap. A lookup tries the map, then the
 * bundles, then the built-in resources. GetPrefab answers at once, while GetResourcesAsync gathers
 * what is at hand and leaves the rest to Bundled::GetAsync, then hands over both together.
 */
#include "foundation/assets/PrefabDB.h"

#include "foundation/Reports.h"
#include "foundation/assets/Bundled.h"

const std::vector<std::string> PrefabDB::CoreAssetBundleNames = {"shader_bundle", "game_data_bundle",
																 k_localisationBundle};

namespace PrefabDB {

const UberDictionary<CurrencyID, std::string> s_currencyHitUIParticles = [] {
	UberDictionary<CurrencyID, std::string> particles("s_currencyHitUIParticles", "PrefabDB");
	particles.Add(CurrencyID::Emblems, "ParticleRoot_EmblemHitUI");
	particles.Add(CurrencyID::Stone, "ParticleRoot_StoneHitUI");
	particles.Add(CurrencyID::Premium, "ParticleRoot_PremiumHitUI");
	particles.Add(CurrencyID::Energy, "ParticleRoot_EnergyHitUI");
	return particles;
}();

UberDictionary<std::string, engine::Ref<engine::Template>> NameToPrefabMap{"NameToPrefabMap", "PrefabDB"};

engine::Ref<engine::Template> GetPrefab(std::string_view name) {
	// An entry may hold none: its bundle did not load then.
	if (auto *known = NameToPrefabMap.TryGetValue(name); known && *known)
		return *known;
	engine::Ref<engine::Template> prefab =
		Bundled::Has(name) ? Bundled::Get<engine::Template>(name) : engine::Resources::Get<engine::Template>(name);
	if (prefab)
		NameToPrefabMap.Set(name, prefab);
	else
		Globals::ReportError("Could not find a prefab to load with the name [" + std::string(name) + "]");
	return prefab;
}

// Neither reports nor adds to the map, so it suits names that may have no template.
bool PrefabExists(std::string_view name) {
	return NameToPrefabMap.ContainsKey(name) || Bundled::Has(name) || engine::Resources::Get<engine::Template>(name);
}

void GetResourcesAsync(std::string_view kind, std::vector<std::string> names,
					   engine::Callback<const ResourcesByName &> callback) {
	// The map holds templates alone, so other kinds go past it both when looking and when keeping.
	bool areTemplates = kind == engine::Template::KIND;
	auto keep = [areTemplates](const std::string &name, const engine::Ref<engine::Resource> &resource) {
		if (areTemplates)
			NameToPrefabMap.Set(name, resource.As<engine::Template>());
	};

	ResourcesByName found;
	std::vector<std::string> toFetch;
	for (std::string &name : names) {
		auto *known = areTemplates ? NameToPrefabMap.TryGetValue(name) : nullptr;
		if (known && *known) {
			found[name] = *known;
		} else if (Bundled::Has(name)) {
			toFetch.push_back(std::move(name));
		} else if (engine::Ref<engine::Resource> resource = engine::Resources::Get(kind, name)) {
			keep(name, resource);
			found[name] = resource;
		} else {
			Globals::ReportError("Could not find a prefab to load with the name [" + name +
								 "] in a 'Resources' folder.");
		}
	}
	if (toFetch.empty())
		return callback(found);
	// The lambda takes copies, as it may run after this call has returned. The error text is not
	// passed on.
	Bundled::GetAsync(kind, toFetch, [found, keep, callback](const Bundled::Assets &assets, const std::string &) {
		// Copied again because what a lambda captures by value is const inside it.
		ResourcesByName all = found;
		for (auto &[name, asset] : assets) {
			keep(name, asset);
			all[name] = asset;
		}
		callback(all);
	});
}

void ClearAssetBundleCache() {
	// NameToPrefabMap is left alone, so templates already found still come from there.
	Bundled::ClearCache();
}

} // namespace PrefabDB
