/*
 * Serves pictures by address from the quickest place that has them: memory, then the folder, then
 * the network. A downloaded picture is written to the folder and put into memory before the caller
 * gets it. Memory and last uses go by full address, but files and attempt counts by the name after
 * the last slash, so two addresses can share a file. Dates of last use are stored between runs,
 * and decide which files a new store deletes.
 */
#include "ads_crm/offers/CRMImageDownloader.h"

#include "ads_crm/offers/StoredJson.h"
#include "engine/files/Files.h"
#include "engine/graphics/ForeignPicture.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "engine/text/Strings.h"
#include "engine/web/Web.h"
#include "foundation/values/HwDate.h"
#include "framework/SceneAttachment.h"
#include "save/SaveSwitches.h"

using engine::Texture;
namespace Files = engine::Files;

namespace {

using DateTexts = std::map<std::string, std::string>;

// Throws a PictureError for what is no picture, or one too large to be unpacked safely.
std::unique_ptr<Texture> Decode(const std::string &name, std::string_view bytes) {
	constexpr int LONGEST_SIDE = 4096;
	return std::make_unique<Texture>(name, engine::DecodeForeignPicture(bytes, LONGEST_SIDE));
}

// None, and a line in the log, when the download failed or brought no picture.
std::unique_ptr<Texture> TextureOf(const std::string &name, const engine::WebReply &reply) {
	// A refused reply may carry no error text, so its status serves as the reason. If the bytes
	// can't be decoded, the decoder's own reason takes its place.
	std::string reason = reply.Error().empty() ? "status " + std::to_string(reply.Status()) : reply.Error();
	try {
		if (reply.Succeeded())
			return Decode(name, reply.Body());
	} catch (const engine::PictureError &error) {
		reason = error.what();
	}
	engine::Log::Info(engine::Format("Cannot download offer image! Reason: {0}", reason));
	return nullptr;
}

} // namespace

CRMImageDownloader::CRMImageDownloader(IPersistencyService &persistencyService)
	: persistencyService(persistencyService) {
	// The dates must be loaded first, for the clean-up goes by them and not by what lies in the
	// folder.
	LoadLastUsageDictionary();
	DeleteUnusedTextures();
}

CRMImageDownloader::~CRMImageDownloader() = default;

// Memory

void CRMImageDownloader::GetImage(const std::string &address, ImageCallback onSuccess) {
	if (auto cached = textureCache.find(address); cached != textureCache.end())
		return onSuccess(cached->second.get());
	std::string name = GetImageNameFromURL(address);
	// A new request starts the count afresh, so a picture that failed earlier gets its full number
	// of attempts again.
	downloadAttempts[name] = 0;
	if (std::unique_ptr<Texture> texture = LoadImageFromDisk(GetImagePath(name)))
		onSuccess(AddToCache(address, std::move(texture)));
	else
		SceneAttachment::AttachCoroutine(DownloadImage(this, address, std::move(onSuccess)));
}

engine::Ref<Texture> CRMImageDownloader::AddToCache(const std::string &address, std::unique_ptr<Texture> texture) {
	lastUsages[address] = HwDate::UtcNow();
	// The file's earlier address must not have it deleted while this one uses it.
	auto sharesFile = [&](const auto &usage) {
		return usage.first != address && GetImageNameFromURL(usage.first) == GetImageNameFromURL(address);
	};
	// The shortened list is stored at once. Otherwise the next run would still find the old
	// address with its old date, and delete the shared file. If nothing was dropped, the new date
	// waits in memory for the next write.
	if (std::erase_if(lastUsages, sharesFile) > 0)
		PersistLastUsageDictionary();
	// When two downloads of one address overlap, try_emplace keeps the first texture and the
	// second is destroyed, so references already handed out stay good.
	return textureCache.try_emplace(address, std::move(texture)).first->second.get();
}

void CRMImageDownloader::RemoveFromCache(const std::string &address) {
	textureCache.erase(address);
	lastUsages[address] = HwDate::UtcNow();
	PersistLastUsageDictionary();
}

// The routine can outlive the store, so it is static and holds a Ref that it tests after each
// wait. Address and callback are taken by value, because references could dangle once the routine
// is suspended.
engine::Routine CRMImageDownloader::DownloadImage(engine::Ref<CRMImageDownloader> self, std::string address,
												  ImageCallback onComplete) {
	std::string name = GetImageNameFromURL(address);
	while (self) {
		self->downloadAttempts[name]++;
		std::shared_ptr<engine::WebReply> reply = engine::Web::Get(address);
		co_await reply;
		if (!self)
			break;
		if (std::unique_ptr<Texture> texture = TextureOf(name, *reply)) {
			SaveImageToDisk(GetImagePath(name), reply->Body());
			onComplete(self->AddToCache(address, std::move(texture)));
			break;
		}
		// The count went up before the download, so failures 1, 2 and 3 are followed by waits of
		// 4, 9 and 16 seconds. The fourth failure exceeds MAX_ATTEMPT and ends the routine.
		int attempts = self->downloadAttempts[name];
		if (attempts > MAX_ATTEMPT)
			break;
		co_await engine::Seconds{float((attempts + 1) * (attempts + 1))};
	}
}

// Last uses

void CRMImageDownloader::LoadLastUsageDictionary() {
	// An entry whose date can't be parsed is skipped, and the clean-up then leaves its file alone.
	for (const auto &[address, text] : ReadStoredJson<DateTexts>(persistencyService, PERSISTENCY_KEY__LAST_USAGE))
		if (std::optional<engine::DateTime> date = engine::DateTime::Parse(text))
			lastUsages[address] = *date;
}

void CRMImageDownloader::PersistLastUsageDictionary() {
	DateTexts texts;
	for (const auto &[address, date] : lastUsages)
		texts[address] = date.IsoText();
	persistencyService.SetString(PERSISTENCY_KEY__LAST_USAGE, HwJson::Serialize(texts), true);
}

void CRMImageDownloader::DeleteUnusedTextures() {
	std::erase_if(lastUsages, [](const auto &usage) {
		// A picture last used exactly 96 hours ago is kept; at 97 hours its file and its entry
		// both go. The shortened list is stored with the next write.
		if ((HwDate::UtcNow() - usage.second).TotalHours() <= IMAGE_COOLDOWN_HOURS)
			return false;
		DeleteImageFromDisk(GetImagePath(GetImageNameFromURL(usage.first)));
		return true;
	});
}

// Files

std::string CRMImageDownloader::GetImageNameFromURL(std::string_view address) {
	// Without a slash, rfind gives npos, and adding 1 wraps it to 0, so the whole text is the
	// name. A query stays in it: "one/pic.png?v=2" gives "pic.png?v=2".
	return std::string(address.substr(address.rfind('/') + 1));
}

std::string CRMImageDownloader::GetImageFolder() {
	return Files::DataFolder() + IMAGE_FOLDER_PATH;
}

std::string CRMImageDownloader::GetImagePath(std::string_view fileName) {
	// The length is given because the third character is a zero byte, at which a view made from
	// the bare literal would end.
	constexpr std::string_view FORBIDDEN("/\\\0", 3);
	if (fileName.empty() || fileName == "." || fileName == ".." || fileName.find_first_of(FORBIDDEN) != fileName.npos)
		return {};
	return GetImageFolder() + std::string(fileName);
}

// The case of the ending doesn't matter, but nothing may follow it: "PIC.PNG" is a PNG, while
// "pic.png?v=2" and "pic.jpeg" are UNKNOWN, and so are never stored.
ImageExtension CRMImageDownloader::GetExtensionOfImage(std::string_view path) {
	std::string name = engine::ToLower(GetImageNameFromURL(path));
	if (name.ends_with(".png"))
		return ImageExtension::PNG;
	return name.ends_with(".jpg") ? ImageExtension::JPG : ImageExtension::UNKNOWN;
}

void CRMImageDownloader::SaveImageToDisk(const std::string &path, std::string_view bytes) {
	// An empty path has no ending and counts as UNKNOWN, so this test also keeps it from
	// Files::Write.
	if (GetExtensionOfImage(path) == ImageExtension::UNKNOWN || SaveLoad::DISABLE_SAVE_FOR_SAVE_DELETION)
		return;
	try {
		// A failed write costs only the copy on disk. The caller still gets the texture, and a
		// later run downloads it again.
		Files::Write(path, bytes);
	} catch (const engine::FileError &error) {
		engine::Log::Warning(std::string("A downloaded picture could not be stored: ") + error.what());
	}
}

std::unique_ptr<Texture> CRMImageDownloader::LoadImageFromDisk(const std::string &path) {
	try {
		// An empty path, or a file that yields nothing, falls through to nullptr without a
		// warning, and GetImage then downloads the picture.
		if (std::optional<std::string> bytes = path.empty() ? std::nullopt : Files::Read(path))
			return Decode(GetImageNameFromURL(path), *bytes);
	} catch (const engine::Exception &error) {
		engine::Log::Warning(std::string("A stored picture could not be read, and is fetched again: ") + error.what());
		DeleteImageFromDisk(path);
	}
	return nullptr;
}

// A file error is logged and goes no further, for the constructor's clean-up runs through here,
// and one stubborn file must not stop the rest. An empty path, as GetImagePath gives for a refused
// name, is ignored.
void CRMImageDownloader::DeleteImageFromDisk(const std::string &path) {
	try {
		if (!path.empty())
			Files::Delete(path);
	} catch (const engine::FileError &error) {
		engine::Log::Warning(std::string("A stored picture could not be deleted: ") + error.what());
	}
}
