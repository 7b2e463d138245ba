/*
 * Declares a store of bundles that are looked up by ID, behind the IBundleService interface.
 */
#pragma once

#include "economy/IBundleService.h"
#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"

#include <map>

// Knows the bundles that it is given. It has none of its own yet.
class BundleService final : public AbstractService, public IBundleService {
public:
	void AddBundle(std::shared_ptr<BundleData> bundle) override;
	// Null when no bundle is found, so the caller has to check.
	std::shared_ptr<BundleData> GetBundle(std::string_view id) override;
	void RefreshBundleData() override { NotBuilt("shops"); }
	void StartBundleTimer(const std::string &, bool) override { NotBuilt("shops"); }
	void StopBundleTimer(const std::string &) override { NotBuilt("shops"); }
	// Replaces whatever loot the chest had.
	void CreateLootContentsFromBundle(std::shared_ptr<BundleData> bundle, engine::Ref<DrawnObject> chest) override;
	void Awake() override { NotBuilt("shops"); }
	void Start() override { NotBuilt("shops"); }
	void Destroy() override { NotBuilt("shops"); }

private:
	// Ownership is shared: a bundle that GetBundle has handed out lives on even if its entry is
	// replaced.
	std::map<std::string, std::shared_ptr<BundleData>> bundleMap;
};
