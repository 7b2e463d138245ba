/*
 * Chooses the unit for a placement, first from the configured stack and then, in test mode, from a
 * second stack that replaces the choice with a test unit. That second stack is filled when test
 * mode goes on and dropped when it goes off. Banners have a rule of their own: a tablet without
 * enough space gets the phone's unit, both in single look-ups and in lists.
 */
#include "ads_crm/ads/mediation/AdUnitIDStoreBackend.h"

#include "ads_crm/ads/TestAdConfig.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"

using engine::Format;
using Backend = AdUnitIDStoreBackendAbstract;

void Backend::SetScreenHasEnoughSpaceToShowBanner(bool value) {
	if (value == screenHasEnoughSpaceToShowBanner)
		return;
	screenHasEnoughSpaceToShowBanner = value;
	DebugLog(Format("Screen Has Enough Space To Show Banner Value Has Changed: {0}", value));
}

bool Backend::NeedsPhoneBanner(AdDeviceType deviceType) const {
	return deviceType == AdDeviceType::TABLET && !screenHasEnoughSpaceToShowBanner;
}

std::optional<AdUnitInfo> Backend::GetAdUnitIdInfo(AdDeviceType deviceType, const std::string &infoId,
												   bool &foundMatch) const {
	std::optional<AdUnitInfo> record = adUnitIdStack.GetAdUnitInfo(deviceType, infoId);
	// Set before any replacement, so it speaks only of the configured stack and the device type
	// that was asked for.
	foundMatch = record.has_value();
	// This comes before the test mode, so a placement with an empty unit stays without ads there
	// too.
	if (record && record->adUnitId.empty())
		return std::nullopt;
	if (record && record->adType == AdType::BANNER && NeedsPhoneBanner(deviceType)) {
		// The device type changes along with the record, so that test mode below also picks the
		// phone's test banner.
		deviceType = AdDeviceType::MOBILE;
		record = adUnitIdStack.GetAdUnitInfo(deviceType, infoId);
		if (!record)
			return std::nullopt;
		DebugLog("[Fallback] Replacing Tablet Unit ID with Mobile Unit ID, because we don't have enough space to show "
				 "banner. Replaced AdUnitID: " +
				 record->adUnitId);
	}
	if (!GetTestMode())
		return record;
	// A placement that isn't configured may still be in the test list, as "TEST_BANNER" is. The
	// flag stays false for it.
	if (!record)
		record = testAdUnitIdStack->GetAdUnitInfo(deviceType, infoId);
	return record ? TestUnitFor(*record, deviceType) : std::nullopt;
}

// Matches by format and not by name: any placement of type REWARDED_VIDEO gets the unit listed as
// "TEST_REWARDED_VID". A custom list therefore has to use the three test names. The record
// returned carries the test placement's name, not the one asked for. Call it only in test mode,
// for it reads the test stack unchecked.
std::optional<AdUnitInfo> Backend::TestUnitFor(const AdUnitInfo &record, AdDeviceType deviceType) const {
	static const std::map<AdType, std::string> TEST_PLACEMENTS = {{AdType::BANNER, TestAdConfig::BANNER},
																  {AdType::INTERSTITIAL, TestAdConfig::INTERSTITIAL},
																  {AdType::REWARDED_VIDEO, TestAdConfig::REWARDED_VID}};
	auto placement = TEST_PLACEMENTS.find(record.adType);
	// A record of type UNKOWN has no test placement, and so gets no unit.
	if (placement == TEST_PLACEMENTS.end())
		return std::nullopt;
	std::optional<AdUnitInfo> test = testAdUnitIdStack->GetAdUnitInfo(deviceType, placement->second);
	DebugLog(Format("[TestMode] We are replacing current ad unit {0} ({1}) with {2} ({3})", record.infoId,
					record.adUnitId, placement->second, test ? test->adUnitId : ""));
	return test;
}

std::optional<AdUnitInfo> Backend::GetAdUnitInfoByAdUnitId(const std::string &adUnitId) const {
	std::optional<AdUnitInfo> record = adUnitIdStack.GetAdUnitInfoByAdUnitId(adUnitId);
	return record || !GetTestMode() ? record : testAdUnitIdStack->GetAdUnitInfoByAdUnitId(adUnitId);
}

std::vector<AdUnitInfo> Backend::GetAllAdInfo(AdDeviceType deviceType) const {
	std::vector<AdUnitInfo> records, phoneBanners;
	for (const AdUnitInfo &record : (GetTestMode() ? *testAdUnitIdStack : adUnitIdStack).GetAllAdUnitInfo()) {
		// Decided for each record, as only banners change sides. With the built-in test units, a
		// tablet that lacks space gets its own interstitial and rewarded video, and after them the
		// phone's banner; the tablet's banner is left out.
		bool fallsBack = record.adType == AdType::BANNER && NeedsPhoneBanner(deviceType);
		if (!record.adUnitId.empty() && record.deviceType == (fallsBack ? AdDeviceType::MOBILE : deviceType))
			(fallsBack ? phoneBanners : records).push_back(record);
	}
	records.insert(records.end(), phoneBanners.begin(), phoneBanners.end());
	return records;
}

// UNKOWN as the filter lets every format through.
std::vector<std::string> Backend::GetAllAdUnitIds(AdDeviceType deviceType, AdType adTypeFilter) const {
	std::vector<std::string> ids;
	for (const AdUnitInfo &record : GetAllAdInfo(deviceType))
		if (adTypeFilter == AdType::UNKOWN || record.adType == adTypeFilter)
			ids.push_back(record.adUnitId);
	return ids;
}

void Backend::SetAdUnitIdConfig(const std::vector<AdUnitInfo> &list) {
	SetAdUnitIdConfigWithIntoStack(list, adUnitIdStack);
}

void Backend::SetAdUnitIdConfigWithIntoStack(const std::vector<AdUnitInfo> &list, AdUnitIDStoreStack &stack) {
	for (const AdUnitInfo &record : list)
		stack.Add(record);
}

void Backend::SetTestMode(bool value) {
	// Without this return, a repeated call with true would put the built-in units in place of a
	// custom list.
	if (value == GetTestMode())
		return;
	DebugLog(Format("Test Mode Value Has Changed: {0}", value));
	if (value)
		FillTestStack(TestAdConfig::IDs());
	else
		testAdUnitIdStack.reset();
}

void Backend::SetCustomTestModeIdList(const std::vector<AdUnitInfo> &list) {
	// When test mode was off, this fills the stack with the built-in units first, and the custom
	// list then replaces them.
	SetTestMode(true);
	DebugLog("Setting custom test mode id list.");
	FillTestStack(list);
}

void Backend::RestoreTestModeIdList() {
	// Switching the mode on already loads the built-in units, so nothing is left to restore.
	if (!GetTestMode())
		return SetTestMode(true);
	DebugLog("Restoring actual test mode id list.");
	FillTestStack(TestAdConfig::IDs());
}

void Backend::FillTestStack(const std::vector<AdUnitInfo> &list) {
	// Emplacing discards the old stack, so the list replaces the earlier units and doesn't add to
	// them.
	SetAdUnitIdConfigWithIntoStack(list, testAdUnitIdStack.emplace());
}

void Backend::DebugLog(const std::string &text) const {
	engine::Log::Info(TAG() + " " + text);
}
