/*
 * Brings bundles in from the web or the app's own folder, checks them against a checksum, opens
 * them and hands the result to listeners. A request first finds or makes a downloader for each
 * bundle in s_activeDownloads and adds its listeners, then runs the downloaders one after another,
 * so overlapping requests for one bundle wait on the same download. A downloader runs once: it
 * tries its preferred source, then the other, and m_result is set only when a bundle has opened.
 * When each one is done, the request clears finished downloaders out of the shared list and
 * answers its caller once.
 */
#include "framework/bundles/AssetBundleDownloader.h"

#include "analytics/ServiceEvents.h"
#include "engine/bytes/Hash.h"
#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/resources/Reading.h"
#include "engine/text/Format.h"
#include "engine/web/Web.h"
#include "foundation/Globals.h"
#include "framework/HwServices.h"
#include "framework/SceneAttachment.h"
#include "framework/bundles/AssetBundle.h"
#include "framework/bundles/AssetBundleUtility.h"
#include "framework/bundles/AssetMap.h"

#include <map>

using AssetBundleUtility::LogError;
using engine::Format;
using engine::NextFrame;
using engine::Reading;
using engine::Until;

namespace {

// An empty error marks success, so callers test the error and not the bytes.
struct Fetched {
	std::string bytes;
	// Why there are none.
	std::string error;
};

Fetched Check(std::string bytes, uint32_t crc) {
	if (engine::Crc32(bytes) != crc)
		return {"", "its checksum is wrong"};
	return {std::move(bytes), ""};
}

// A missing file and a failed read both come back as an error text, so a FileError never leaves
// the work that calls this.
Fetched ReadFile(std::string path, uint32_t crc) {
	try {
		std::optional<std::string> bytes = engine::Files::Read(path);
		return bytes ? Check(std::move(*bytes), crc) : Fetched{"", "there is no such file"};
	} catch (const engine::FileError &failure) {
		return {"", failure.what()};
	}
}

// The source marker keeps the keys of different failures apart: a bundle "cards" that fails with
// "__R_" is recorded under "cards__R_crc" and "cards__R_url".
void Report(const char *error, const char *source, const AssetMapBundle &bundle, const std::string &url,
			const std::string &message) {
	UberDictionary<std::string, std::string> keys("keys", "AssetBundleDownloader");
	keys.Add(bundle.name + source + "crc", std::to_string(bundle.crc));
	keys.Add(bundle.name + source + "url", url);
	Globals::RecordException(error, message, &keys);
	LogError(message);
}

} // namespace

void AssetBundleDownloader::AddListeners(AssetBundleProgressEvent progressListener,
										 AssetBundleLoadedEvent loadedListener) {
	if (progressListener)
		m_progressListeners.push_back(std::move(progressListener));
	if (!loadedListener)
		return;
	// After the end the listener is called right here, before this method returns. Until then it
	// waits for RequestBundle to finish.
	if (isDone)
		loadedListener(m_bundleInfo->name, m_result);
	else
		m_downloadListeners.push_back(std::move(loadedListener));
}

void AssetBundleDownloader::Run() {
	// Never set back, so a second request that shares this downloader doesn't start it again.
	isRunning = true;
	SceneAttachment::AttachCoroutine(RequestBundle());
}

void AssetBundleDownloader::TellProgress(float progress, uint64_t bytes, int numCachedRemaining) {
	// A listener may ask for this bundle again, which adds another one.
	for (size_t i = 0; i < m_progressListeners.size(); i++) {
		// Copied, because a listener added during the call may move the vector's storage along
		// with the function that is running.
		AssetBundleProgressEvent listener = m_progressListeners[i];
		listener({progress, bytes, m_bundleInfo->name, numCachedRemaining});
	}
}

engine::Routine AssetBundleDownloader::RequestBundle() {
	const std::string &name = m_bundleInfo->name;
	OnStartRequest();
	TellProgress(0, 0, AssetBundleUtility::IsAssetBundleCached(name));
	bool fromFile = ShouldLoadBundleFromLocalFile();
	// Reading the same file again would gain nothing, so a file gets one try and the web three.
	// With the other source below, that makes at most two tries when starting from the file and
	// four when starting from the web.
	for (int tries = fromFile ? 1 : 3; tries > 0 && !m_result; tries--)
		co_await RequestBundleFromRemote(fromFile);
	if (!m_result) {
		engine::Log::Error(Format("Failed to load bundle={0} from {1}, will try {2} instead...", name,
								  fromFile ? "file" : "remote", fromFile ? "downloading" : "loading from file"));
		co_await RequestBundleFromRemote(!fromFile);
	}
	// isDone is set before any listener is called, so one that asks for this bundle again gets its
	// answer from AddListeners at once.
	if (m_result) {
		OnFinishRequest();
	} else {
		LogError("Request failed for bundle=" + name + ", giving up.");
		OnFailRequest();
	}
	// A listener may ask for the next bundle at once.
	std::vector<AssetBundleLoadedEvent> listeners = std::move(m_downloadListeners);
	for (const AssetBundleLoadedEvent &listener : listeners)
		listener(name, m_result);
}

// One try.
engine::Routine AssetBundleDownloader::RequestBundleFromRemote(bool isLocalFile) {
	const AssetMapBundle &bundle = *m_bundleInfo;
	const std::string url = isLocalFile ? GetLocalUrl(bundle.name) : GetRemoteUrl(bundle.name);
	const int cachedRemaining = AssetBundleUtility::IsAssetBundleCached(bundle.name);

	// Large ones are checked beside the game.
	Reading<Fetched> fetching;
	if (isLocalFile) {
		// The copy that came with the app may be older than the map.
		engine::Def<const AssetMapBundle> shipped = AssetBundleUtility::GetShippedBundleInfo(bundle.name);
		// The shipped file is checked against the crc in the app's own map, so after failed
		// downloads an older copy can still pass. With no row there, the crc of the current map is
		// used.
		fetching = Reading<Fetched>([url, crc = shipped ? shipped->crc : bundle.crc] { return ReadFile(url, crc); });
		TellProgress(0, 0, cachedRemaining);
	} else {
		engine::WebRequest request{.url = url};
		// A row without a size leaves the request's own limit in place.
		if (bundle.bytes > 0)
			request.replyLimit = bundle.bytes;
		std::shared_ptr<engine::WebReply> reply = engine::Web::Send(request);
		while (!reply->Done()) {
			TellProgress(reply->Progress(), reply->BytesReceived(), cachedRemaining);
			co_await NextFrame{};
		}
		// The work shares ownership of the reply, for it reads the body after this block has
		// ended.
		fetching = Reading<Fetched>([reply, crc = bundle.crc] {
			return reply->Succeeded() ? Check(reply->Body(), crc) : Fetched{"", AssetBundleUtility::ErrorOf(*reply)};
		});
	}
	fetching.Begin();
	co_await &fetching;
	Fetched fetched = fetching.Take();

	// A missing file, a failed request and a wrong checksum all end here. m_result stays empty,
	// which makes RequestBundle go on to its next try.
	if (!fetched.error.empty()) {
		if (isLocalFile)
			Report(
				"AssetBundleLocalError", "__L_", bundle, url,
				Format("Failed to load asset bundle={0} from file={1}, reason={2}", bundle.name, url, fetched.error));
		else
			Report("AssetBundleDownloadError", "__R_", bundle, url,
				   Format("Failed to download asset bundle={0} from url={1}, reason={2}", bundle.name, url,
						  fetched.error));
	} else if (HwServices::GetAssetBundleService()->IsAssetBundleLoaded(bundle.name)) {
		std::string message = "Downloaded asset bundle but it was already loaded: " + bundle.name;
		Globals::RecordException("AssetBundleDownloadConflict", message);
		LogError(message);
		TellProgress(1, bundle.bytes, 0);
	} else {
		// Bytes with the right checksum may still be no bundle. Open throws then, and catching it
		// here turns that into one more failed try.
		try {
			m_result = AssetBundle::Open(bundle.name, std::move(fetched.bytes));
			TellProgress(1, bundle.bytes, 0);
		} catch (const engine::Exception &failure) {
			engine::Log::Exception(failure);
			Report("AssetBundleCacheError", "__C_", bundle, url,
				   Format("Failed to load asset bundle={0} from url={1}, reason=internal error", bundle.name, url));
		}
	}
	// Sent for each try, not for each bundle: two failed downloads and a good third one send three
	// events.
	HwAnalyticsHelper::SendAssetBundleEvent(bundle.name, isLocalFile ? "file" : "remote", bool(m_result));
}

bool AssetBundleDownloader::ShouldLoadBundleFromLocalFile() const {
	return !AssetBundleUtility::IsAssetBundleDownloadEnabled() || AssetBundleUtility::IsAssetBundleBaked(*m_bundleInfo);
}

std::string AssetBundleDownloader::GetRemoteUrl(std::string_view bundleName) {
	// EndPointUrl already ends with the platform's name, so version 12 of "cards" is at the end
	// point followed by "/12/cards". An asset map has to be installed by now, as GetVersion reads
	// it.
	return Format("{0}/{1}/{2}", AssetBundleUtility::EndPointUrl(), AssetMap::GetVersion(),
				  engine::Web::Escape(bundleName));
}

std::string AssetBundleDownloader::GetLocalUrl(std::string_view bundleName) {
	return AssetBundleUtility::GetPathToStreamingAssetsBundle(bundleName);
}

void AssetBundleDownloader::OnFinishRequest() {
	if (--m_activeRequests <= 0)
		isDone = true;
}

void AssetBundleDownloader::OnFailRequest() {
	m_activeRequests = 0;
	// A failure counts as done too, because Run in the factory waits for isDone alone and would
	// otherwise never go on.
	isDone = hasError = true;
}

namespace AssetBundleDownloaderFactory {

namespace {

using Bundles = std::vector<engine::Def<const AssetMapBundle>>;

// One downloader for each bundle name. A finished one stays until a request that used it ends, and
// answers newcomers with its result until then.
std::map<std::string, std::shared_ptr<AssetBundleDownloader>> s_activeDownloads;

// What one request has reached.
struct Request {
	// Failed bundles are in here as well, with an empty handle.
	std::unordered_map<std::string, AssetBundleHandle> loaded;
	bool didAnyFail = false;
	// The listed sizes of the bundles that have ended, failed ones included.
	uint64_t currentBytes = 0;
	uint64_t totalBytes = 0;
	std::unordered_map<std::string, bool> isBundleCached;
	int numCachedBundles = 0;
	AssetBundleProgressEvent progressListener;

	void OnProgress(const AssetBundleProgressEventData &bundle) {
		if (bundle.progress >= 1 && isBundleCached[bundle.bundleName])
			numCachedBundles--;
		// With 400 bytes in total, a first bundle of 100 ended and 50 received of the second, this
		// gives 150 bytes and a progress of 0.375. A bundle's last progress comes before OnLoaded
		// adds its size, so it isn't counted twice. When no sizes are known, progress is 1.
		uint64_t bytes = currentBytes + bundle.bytes;
		float progress = totalBytes ? float(double(bytes)) / float(double(totalBytes)) : 1;
		progressListener({progress, bytes, bundle.bundleName, numCachedBundles});
	}
	void OnLoaded(const AssetMapBundle &bundle, const AssetBundleHandle &handle) {
		didAnyFail |= !handle;
		loaded[bundle.name] = handle;
		currentBytes += bundle.bytes;
	}
};

engine::Routine Run(Bundles bundles, AssetBundleProgressEvent progressListener, AssetBundlesLoadedEvent response) {
	// Shared with the listeners below, since a downloader keeps its progress listeners even after
	// it has called them.
	auto request = std::make_shared<Request>();
	request->totalBytes = AssetBundleUtility::GetTotalBytes(bundles);
	request->progressListener = progressListener;
	std::vector<std::shared_ptr<AssetBundleDownloader>> downloaders;
	for (engine::Def<const AssetMapBundle> bundle : bundles) {
		bool isCached = AssetBundleUtility::IsAssetBundleCached(bundle->name);
		request->isBundleCached[bundle->name] = isCached;
		request->numCachedBundles += isCached;
		// A new name makes an empty entry, filled below. A name that is already under way gives
		// its existing downloader.
		std::shared_ptr<AssetBundleDownloader> &downloader = s_activeDownloads[bundle->name];
		if (!downloader)
			downloader = std::make_shared<AssetBundleDownloader>(bundle);
		downloaders.push_back(downloader);
		// Its listener may start a request that changes the list of downloads.
		downloaders.back()->AddListeners(
			[request](const AssetBundleProgressEventData &progress) { request->OnProgress(progress); },
			[request, bundle](const std::string &, AssetBundleHandle handle) { request->OnLoaded(*bundle, handle); });
	}
	// Each download starts after the one before it is done, so bundles come in the order of the
	// list. One that another request has started is only waited for.
	for (std::shared_ptr<AssetBundleDownloader> downloader : downloaders) {
		if (!downloader->isRunning)
			downloader->Run();
		co_await Until{[downloader] { return downloader->isDone; }};
	}
	for (const std::shared_ptr<AssetBundleDownloader> &downloader : downloaders) {
		// Looked up by name again, because another request may have removed this downloader and
		// put a new one in its place, which must stay while it is still at work.
		auto active = s_activeDownloads.find(downloader->BundleInfo()->name);
		if (active != s_activeDownloads.end() && active->second->isDone)
			s_activeDownloads.erase(active);
	}
	// The bundles that did arrive are handed over even when the error text is set.
	response(request->loaded, request->didAnyFail ? "failed to download one or more asset bundles" : "");
}

} // namespace

engine::RoutineHandle RequestAssetBundles(Bundles bundles, AssetBundleProgressEvent progressListener,
										  AssetBundlesLoadedEvent responseListener) {
	return SceneAttachment::AttachCoroutine(Run(std::move(bundles), progressListener, responseListener));
}

} // namespace AssetBundleDownloaderFactory
