#pragma once

#include "ads_crm/ads/mediation/AdUnitIDStoreBackend.h"

// Tells which unit of the mediation serves a placement on this device, and which placement a unit belongs to. Whether
// the device is a tablet is decided once, when the store is made.
class AdUnitIDStore {
public:
	static constexpr const char *TAG = "[AdUnitIDStore]";

	// Throws an engine::Exception when a placement has two units for one type of device.
	AdUnitIDStore(const std::vector<AdUnitInfo> &adUnitIdInfoList, bool testMode);

	std::optional<AdUnitInfo> GetAdUnitInfo(const std::string &infoId) const;
	// `foundMatch` tells a placement whose unit is left empty from one that nobody has configured.
	std::optional<AdUnitInfo> GetAdUnitInfo(const std::string &infoId, bool &foundMatch) const;
	std::optional<std::string> GetAdUnitId(const std::string &infoId) const;
	std::optional<AdUnitInfo> GetAdUnitInfoByAdUnitId(const std::string &adUnitId) const;
	std::optional<std::string> GetStringTypeOfAdUnit(const std::string &adUnitId) const;
	std::vector<std::string> GetAllAdUnitIds(AdType adTypeFilter) const;
	std::vector<AdUnitInfo> GetAllAdInfo(AdDeviceType deviceType) const { return backend->GetAllAdInfo(deviceType); }

	void SetTestMode(bool value) { backend->SetTestMode(value); }
	bool GetTestMode() const { return backend->GetTestMode(); }
	void SetCustomTestModeIdList(const std::vector<AdUnitInfo> &list) { backend->SetCustomTestModeIdList(list); }
	void RestoreTestModeIdList() { backend->RestoreTestModeIdList(); }

	static float GetDeviceDiagonalSizeInInches();
	// The screen's width in points, of which an inch has 160.
	static double GetCanvasWidth();

private:
	void DetectTablet();
	AdDeviceType DeviceType() const { return isTablet ? AdDeviceType::TABLET : AdDeviceType::MOBILE; }

	bool isTablet = false;
	std::unique_ptr<AdUnitIDStoreBackendAbstract> backend;
};
