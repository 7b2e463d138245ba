#pragma once

#include "economy/IBundleService.h"
#include "framework/AbstractService.h"

// There are no bundles yet.
class BundleService final : public AbstractService, public IBundleService {
public:
	std::shared_ptr<BundleData> GetBundle(std::string_view) override { return nullptr; }
	void RefreshBundleData() override {}
	void StartBundleTimer(const std::string &, bool) override {}
	void StopBundleTimer(const std::string &) override {}
	void CreateLootContentsFromBundle(std::shared_ptr<BundleData>, engine::Ref<DrawnObject>) override {}
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};
