#pragma once

#include "framework/ServiceLocator.h"
#include "framework/bundles/AssetBundleService.h"

#include <memory>
#include <string>
#include <vector>

// The bundles that each level waits for. Once they are late, each request waits until it is let go.
class LateBundles : public AssetBundleService {
public:
	// Takes the place of the game's own service. To be called before the journey begins.
	static std::shared_ptr<LateBundles> Install() {
		auto bundles = std::make_shared<LateBundles>();
		ServiceLocator::Instance().LoadServices(ServiceBatch().Add<IAssetBundleService>(bundles));
		return bundles;
	}

	void LoadAssetBundlesAsync(const std::vector<std::string> &names, AssetBundleProgressEvent progress,
							   AssetBundlesLoadedEvent response) override {
		if (isLate)
			waiting.push_back(response);
		else
			AssetBundleService::LoadAssetBundlesAsync(names, progress, response);
	}
	void Answer(size_t request, const std::string &error = "") { waiting.at(request)({}, error); }

	bool isLate = false;
	std::vector<AssetBundlesLoadedEvent> waiting;
};
