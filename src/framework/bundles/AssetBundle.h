#pragma once

#include "engine/resources/Resources.h"

#include <memory>
#include <string>
#include <string_view>

// A loaded bundle: packed files, with an index of the resources that they hold. Whatever was taken out of it stays when
// the bundle goes.
//
// Its bytes begin with a line "bundle 1", then a line for each file with its size and name, then an empty one. The
// files follow, one after the other.
class AssetBundle {
public:
	// Throws an engine::Exception for bytes that are no bundle.
	static std::shared_ptr<AssetBundle> Open(std::string name, std::string bytes);

	const std::string &Name() const { return m_name; }
	// Gives none when the bundle doesn't hold the asset.
	engine::Ref<engine::Resource> Get(std::string_view kind, std::string_view assetName) {
		return m_resources->Get(kind, assetName);
	}

private:
	std::string m_name;
	std::shared_ptr<engine::ResourceList> m_resources = std::make_shared<engine::ResourceList>();
};
