#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Routine.h"
#include "engine/time/DateTime.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

class IPersistencyService;
namespace engine {
class Texture;
}

// The kinds of picture file, by their names' endings.
enum class ImageExtension { UNKNOWN, PNG, JPG };

// Fetches the pictures of offers and of the live event, and keeps them in memory and in a folder. The store owns its
// textures. Its two users have one each, and share the folder.
class CRMImageDownloader : public engine::Referable {
public:
	using ImageCallback = engine::Callback<engine::Ref<engine::Texture>>;

	static constexpr const char *PERSISTENCY_KEY__LAST_USAGE = "crm_images_last_usages";
	static constexpr int MAX_ATTEMPT = 3;
	static constexpr const char *IMAGE_FOLDER_PATH = "/CRMImages/";
	static constexpr int IMAGE_COOLDOWN_HOURS = 96;

	// A new store deletes the files that have long been out of use.
	explicit CRMImageDownloader(IPersistencyService &persistencyService);
	~CRMImageDownloader() override;

	// Calls back at once for a picture in memory or on disk, later for one that is downloaded, and never when four
	// downloads have failed.
	void GetImage(const std::string &address, ImageCallback onSuccess);
	// Answers with the texture that is kept, which is the older one when the address has one already.
	engine::Ref<engine::Texture> AddToCache(const std::string &address, std::unique_ptr<engine::Texture> texture);
	// Destroys the texture. The file's last hours count from now.
	void RemoveFromCache(const std::string &address);

	static std::string GetImageNameFromURL(std::string_view address);
	static std::string GetImageFolder();
	// Empty for a name that could lead out of the folder; such a picture lives in memory alone.
	static std::string GetImagePath(std::string_view fileName);
	static ImageExtension GetExtensionOfImage(std::string_view path);

private:
	void LoadLastUsageDictionary();
	void PersistLastUsageDictionary();
	void DeleteUnusedTextures();

	static engine::Routine DownloadImage(engine::Ref<CRMImageDownloader> self, std::string address,
										 ImageCallback onComplete);
	// The bytes are stored as they came.
	static void SaveImageToDisk(const std::string &path, std::string_view bytes);
	static std::unique_ptr<engine::Texture> LoadImageFromDisk(const std::string &path);
	static void DeleteImageFromDisk(const std::string &path);

	// The pictures in memory, by address.
	std::map<std::string, std::unique_ptr<engine::Texture>> textureCache;
	// How often each picture was asked for since it was last wanted, by file name.
	std::map<std::string, int> downloadAttempts;
	// When each picture was last in use, by address and in UTC.
	std::map<std::string, engine::DateTime> lastUsages;
	IPersistencyService &persistencyService;
};
