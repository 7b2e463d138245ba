/*
 * Asks the bundles first; a bundled name that yields no text resource still falls through to the
 * built-in one.
 */
#include "foundation/assets/TextAsset.h"

#include "foundation/assets/Bundled.h"

engine::Ref<engine::TextResource> TextAsset::Find(std::string_view assetName, std::string_view builtInName) {
	if (Bundled::Has(assetName))
		if (engine::Ref<engine::TextResource> asset = Bundled::Get<engine::TextResource>(assetName))
			return asset;
	return engine::Resources::Get<engine::TextResource>(builtInName);
}
