#pragma once

#include "economy/bundles/IBundleService.h"
#include "foundation/collections/UberDictionary.h"
#include "framework/AbstractService.h"

#include <any>

// Owns the bundles: it drops a chest into the camp when the camp's stars reach its number, runs the countdowns of the
// offers, and says what can still be bought. Buying happens in Modal_TimedBundle and in Billing.
class BundleService final : public AbstractService, public IBundleService {
public:
	// A bundle that is paid for with money can be bought this often.
	static constexpr int MAX_PURCHASES = 5;

	void AddBundle(std::shared_ptr<BundleData> bundle) override;
	std::shared_ptr<BundleData> GetBundle(std::string_view id) override;
	BundleStatus GetBundleStatus(std::string_view id) override;
	void RefreshBundleData() override;
	void StartBundleTimer(const std::string &id, bool listen) override;
	void StopBundleTimer(const std::string &id) override;
	bool IsBundlePurchasable(std::shared_ptr<BundleData> bundle) override;
	void CreateLootContentsFromBundle(std::shared_ptr<BundleData> bundle, engine::Ref<DrawnObject> chest) override;

	// Its maps are made with it, and hold nothing that needs an end.
	void Awake() override {}
	void Start() override;
	void Destroy() override {}

private:
	void OnStatChanged(const std::string &key, const std::any &value);
	void Enable(const BundleData &bundle);
	void OnTimerExpired(const std::string &id, double secondsLeft);

	UberDictionary<std::string, std::shared_ptr<BundleData>> bundleMap{"bundleMap", "BundleService"};
	// It mirrors the store as it was when the bundle was added.
	UberDictionary<std::string, BundleStatus> bundleStatusMap{"bundleStatusMap", "BundleService"};
};
