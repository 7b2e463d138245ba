#pragma once

#include "ads_crm/ads/mediation/AdUnitIDStoreStack.h"

#include <memory>

// Chooses a placement's unit for a type of device. A tablet that is too narrow for its own banner gets the phone's, and
// in test mode every unit is replaced by the test unit of its format.
class AdUnitIDStoreBackendAbstract {
public:
	virtual ~AdUnitIDStoreBackendAbstract() = default;

	virtual std::string TAG() const { return "[AdUnitIDStoreBackendAbstract]"; }
	// A device with a longer diagonal than this is a tablet.
	virtual float GetTabletDiagonalInchesLimitRatio() const = 0;
	void SetScreenHasEnoughSpaceToShowBanner(bool value);

	// A placement whose unit is empty gives none, and yet it counts as found.
	std::optional<AdUnitInfo> GetAdUnitIdInfo(AdDeviceType deviceType, const std::string &infoId,
											  bool &foundMatch) const;
	std::optional<AdUnitInfo> GetAdUnitInfoByAdUnitId(const std::string &adUnitId) const;
	// The filter UNKOWN lets every format through.
	std::vector<std::string> GetAllAdUnitIds(AdDeviceType deviceType, AdType adTypeFilter) const;
	std::vector<AdUnitInfo> GetAllAdInfo(AdDeviceType deviceType) const;

	// A duplicate throws; the records before it stay, and those after it are not added.
	void SetAdUnitIdConfig(const std::vector<AdUnitInfo> &list);
	static void SetAdUnitIdConfigWithIntoStack(const std::vector<AdUnitInfo> &list, AdUnitIDStoreStack &stack);

	// Switching test mode off forgets a custom list.
	void SetTestMode(bool value);
	bool GetTestMode() const { return testAdUnitIdStack.has_value(); }
	// These two switch test mode on.
	void SetCustomTestModeIdList(const std::vector<AdUnitInfo> &list);
	void RestoreTestModeIdList();

	void DebugLog(const std::string &text) const;

private:
	bool NeedsPhoneBanner(AdDeviceType deviceType) const;
	std::optional<AdUnitInfo> TestUnitFor(const AdUnitInfo &record, AdDeviceType deviceType) const;
	void FillTestStack(const std::vector<AdUnitInfo> &list);

	AdUnitIDStoreStack adUnitIdStack;
	// It exists exactly while test mode is on.
	std::optional<AdUnitIDStoreStack> testAdUnitIdStack;
	bool screenHasEnoughSpaceToShowBanner = true;
};

// The back end that every platform has. A tablet measures more than six inches from corner to corner.
class AdUnitIDStoreBackendAndroid final : public AdUnitIDStoreBackendAbstract {
public:
	static constexpr float tabletDiagonalInchesLimit = 6;

	// The mode is set here and not in the base, so that its line in the log bears this tag.
	explicit AdUnitIDStoreBackendAndroid(bool testMode) { SetTestMode(testMode); }

	std::string TAG() const override { return "[AdUnitIDStoreBackendAndroid]"; }
	float GetTabletDiagonalInchesLimitRatio() const override { return tabletDiagonalInchesLimit; }
};

namespace AdUnitIDStoreBackendFactory {

inline std::unique_ptr<AdUnitIDStoreBackendAbstract> Create(bool testMode) {
	return std::make_unique<AdUnitIDStoreBackendAndroid>(testMode);
}

} // namespace AdUnitIDStoreBackendFactory
