#pragma once

// What the tools of an editor keep. The game has no editor, and reads none of these.

#include "engine/core/Ref.h"

#include <string>
#include <vector>

namespace engine {
class Template;
}

// The limits that an editor offers for a field that holds a range.
struct MinMaxRangeAttribute {
	float minLimit = 0;
	float maxLimit = 0;
};

// The browser of the content network keeps these.
namespace BrowseCdn {

// A file of the network.
struct AssetBundleFile {
	std::string name;
	int bytes = 0;
	std::string timestamp;
};

// One version of the bundles.
struct AssetBundleFolder {
	std::string name;
	std::vector<AssetBundleFile> files;
};

// A name that stands for a version.
struct AssetVersionPointer {
	std::string name;
	std::string pointer;
};

// All that the network has for one kind of device.
struct AssetPlatform {
	std::string name;
	std::vector<AssetVersionPointer> pointers;
	std::vector<AssetBundleFolder> versions;
};

// What the browser has seen, and when.
struct CachedBrowseCdnData {
	std::vector<AssetPlatform> sandbox;
	std::vector<AssetPlatform> production;
	std::string timestamp_sandbox;
	std::string timestamp_production;
};

} // namespace BrowseCdn

// The sprite finder keeps these: each sprite, with the templates and the scene objects that use it.
struct CachedFindSprite {
	std::string name;
	bool isOrphan = false;
	std::vector<engine::Ref<engine::Template>> assets;
	std::vector<std::string> sceneObjects;
};

// The sprites that are packed into one picture.
struct CachedFindAtlas {
	std::string name;
	std::vector<CachedFindSprite> sprites;
};

// The last search, and when it was made.
struct CachedSpriteSearchData {
	std::vector<CachedFindAtlas> data;
	std::string timestamp;
};
