#pragma once

#include "engine/resources/Resources.h"

#include <memory>
#include <string>
#include <string_view>

// A loaded bundle: packed files, with an index of the resources that they hold.
class AssetBundle : public engine::FileSource {
public:
	// Throws an engine::Exception for bytes that are no bundle.
	static std::shared_ptr<AssetBundle> Open(std::string name, std::string bytes);

	virtual const std::string &Name() const = 0;
	// Made when it is first asked for, and kept as long as the bundle; none when it isn't in here.
	virtual engine::Ref<engine::Resource> Get(std::string_view kind, std::string_view assetName) = 0;
};
