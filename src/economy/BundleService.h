#pragma once

#include "economy/IBundleService.h"
#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"

// There are no bundles yet.
class BundleService final : public AbstractService, public IBundleService {
public:
	std::shared_ptr<BundleData> GetBundle(std::string_view) override {
		NotBuilt("shops");
		return nullptr;
	}
	void RefreshBundleData() override { NotBuilt("shops"); }
	void StartBundleTimer(const std::string &, bool) override { NotBuilt("shops"); }
	void StopBundleTimer(const std::string &) override { NotBuilt("shops"); }
	void CreateLootContentsFromBundle(std::shared_ptr<BundleData>, engine::Ref<DrawnObject>) override {
		NotBuilt("shops");
	}
	void Awake() override { NotBuilt("shops"); }
	void Start() override { NotBuilt("shops"); }
	void Destroy() override { NotBuilt("shops"); }
};
