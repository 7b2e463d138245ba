#pragma once

#include "engine/core/Routine.h"
#include "framework/IAssetBundleService.h"

#include <memory>
#include <string>
#include <vector>

// Fetches one bundle, from the app's own folder or from the content network, with a few tries and the other source when
// all fail. Whoever asks after it has finished gets its result at once.
class AssetBundleDownloader {
public:
	explicit AssetBundleDownloader(engine::Def<const AssetMapBundle> bundleInfo) : m_bundleInfo(bundleInfo) {}

	engine::Def<const AssetMapBundle> BundleInfo() const { return m_bundleInfo; }
	// Either may be none.
	void AddListeners(AssetBundleProgressEvent progressListener, AssetBundleLoadedEvent loadedListener);
	void Run();

	bool isRunning = false;
	bool isDone = false;
	bool hasError = false;

private:
	engine::Routine RequestBundle();
	engine::Routine RequestBundleFromRemote(bool isLocalFile);
	void TellProgress(float progress, uint64_t bytes, int numCachedRemaining);
	bool ShouldLoadBundleFromLocalFile() const;
	static std::string GetRemoteUrl(std::string_view bundleName);
	static std::string GetLocalUrl(std::string_view bundleName);
	void OnStartRequest() { m_activeRequests++; }
	void OnFinishRequest();
	void OnFailRequest();

	engine::Def<const AssetMapBundle> m_bundleInfo;
	AssetBundleHandle m_result;
	int m_activeRequests = 0;
	std::vector<AssetBundleProgressEvent> m_progressListeners;
	std::vector<AssetBundleLoadedEvent> m_downloadListeners;
};

// Runs requests for several bundles. Two that want the same one share its download.
namespace AssetBundleDownloaderFactory {
engine::RoutineHandle RequestAssetBundles(std::vector<engine::Def<const AssetMapBundle>> bundles,
										  AssetBundleProgressEvent progressListener,
										  AssetBundlesLoadedEvent responseListener);
}
