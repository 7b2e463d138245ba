#pragma once

#include "engine/core/Ref.h"
#include "framework/IService.h"

#include <memory>
#include <string>
#include <string_view>

class DrawnObject;
enum class BundleStatus;
struct BundleData;

// Bundles of objects that are sold for a while.
class IBundleService : public virtual IService {
public:
	// The new bundle takes the place of one with the same id.
	virtual void AddBundle(std::shared_ptr<BundleData> bundle) = 0;
	// Both take the id in any case. A bundle that is unknown is none, and has expired.
	virtual std::shared_ptr<BundleData> GetBundle(std::string_view id) = 0;
	virtual BundleStatus GetBundleStatus(std::string_view id) = 0;
	// Forgets all bundles but the built-in ones.
	virtual void RefreshBundleData() = 0;
	// The id must be the bundle's own, in lower case. A countdown that exists goes on. With `listen` its end is noted
	// in the key-value store.
	virtual void StartBundleTimer(const std::string &id, bool listen) = 0;
	virtual void StopBundleTimer(const std::string &id) = 0;
	virtual bool IsBundlePurchasable(std::shared_ptr<BundleData> bundle) = 0;
	// The chest gets the bundle's objects, but none of its currencies.
	virtual void CreateLootContentsFromBundle(std::shared_ptr<BundleData> bundle, engine::Ref<DrawnObject> chest) = 0;
};
