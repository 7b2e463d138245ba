#pragma once

#include "engine/core/Ref.h"
#include "framework/IService.h"

#include <memory>
#include <string>
#include <string_view>

class DrawnObject;
struct BundleData;

// Bundles of objects that are sold for a while.
class IBundleService : public virtual IService {
public:
	// It replaces one of the same id.
	virtual void AddBundle(std::shared_ptr<BundleData> bundle) = 0;
	virtual std::shared_ptr<BundleData> GetBundle(std::string_view id) = 0;
	virtual void RefreshBundleData() = 0;
	virtual void StartBundleTimer(const std::string &id, bool listen) = 0;
	virtual void StopBundleTimer(const std::string &id) = 0;
	virtual void CreateLootContentsFromBundle(std::shared_ptr<BundleData> bundle, engine::Ref<DrawnObject> chest) = 0;
};
