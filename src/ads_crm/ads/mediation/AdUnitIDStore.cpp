/*
 * Answers questions about placements and units for the device that the game runs on. The
 * constructor fills the back end and then measures the screen once; the resulting device type goes
 * along with the look-ups by placement, while the back end itself remembers whether a tablet's
 * banner fits. Empty names and ids are turned away before the back end is asked.
 */
#include "ads_crm/ads/mediation/AdUnitIDStore.h"

#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "platform/AdNetworks.h"
#include "platform/Device.h"

#include <cmath>

using engine::Format;

namespace {

constexpr double POINTS_PER_INCH = 160;
// In points.
constexpr double TABLET_BANNER_WIDTH = 728;

void Log(const std::string &text) {
	engine::Log::Info(AdUnitIDStore::TAG + (" " + text));
}

} // namespace

AdUnitIDStore::AdUnitIDStore(const std::vector<AdUnitInfo> &adUnitIdInfoList, bool testMode)
	: backend(AdUnitIDStoreBackendFactory::Create(testMode)) {
	backend->SetAdUnitIdConfig(adUnitIdInfoList);
	// This needs the back end to exist, for it reads the size limit from there and stores the
	// banner's verdict in it.
	DetectTablet();
}

void AdUnitIDStore::DetectTablet() {
	Device::DisplayInfo display = Device::Display();
	Log(Format("Screen DPI: {0}, WxH: {1}x{2}", display.dotsPerInch, display.width, display.height));
	Log(Format("Screen DP: Width: {0}", display.width * POINTS_PER_INCH / display.dotsPerInch));
	Log(Format("Device diagonal inches: {0}", GetDeviceDiagonalSizeInInches()));
	Log(Format("Canvas Width: {0}", GetCanvasWidth()));
	// A diagonal that equals the limit still makes a phone.
	isTablet = GetDeviceDiagonalSizeInInches() > backend->GetTabletDiagonalInchesLimitRatio();
	// A phone passes whatever its width, since the width is that of a tablet's banner. A tablet
	// 1200 pixels wide at 320 dots per inch has 1200 * 160 / 320 = 600 points, less than 728, so
	// it gets phone banners.
	backend->SetScreenHasEnoughSpaceToShowBanner(!isTablet || GetCanvasWidth() >= TABLET_BANNER_WIDTH);
	Log(isTablet ? "We are tablet!" : "We are not a tablet!");
}

// The diagonal is measured in pixels and divided once, so that exactly six inches don't come out as a little more.
float AdUnitIDStore::GetDeviceDiagonalSizeInInches() {
	Device::DisplayInfo display = Device::Display();
	// For example, 1200 x 1600 pixels have a diagonal of 2000, which at 320 dots per inch makes
	// 6.25 inches.
	return float(std::hypot(display.width, display.height) / display.dotsPerInch);
}

double AdUnitIDStore::GetCanvasWidth() {
	Device::DisplayInfo display = Device::Display();
	if (AdNetworks::IsAvailable())
		return display.width / double(display.density);
	return display.width * POINTS_PER_INCH / display.dotsPerInch;
}

std::optional<AdUnitInfo> AdUnitIDStore::GetAdUnitInfo(const std::string &infoId) const {
	bool foundMatch = false;
	return GetAdUnitInfo(infoId, foundMatch);
}

std::optional<AdUnitInfo> AdUnitIDStore::GetAdUnitInfo(const std::string &infoId, bool &foundMatch) const {
	// Cleared here because an empty name never reaches the back end, which sets the flag
	// otherwise.
	foundMatch = false;
	return infoId.empty() ? std::nullopt : backend->GetAdUnitIdInfo(DeviceType(), infoId, foundMatch);
}

std::optional<std::string> AdUnitIDStore::GetAdUnitId(const std::string &infoId) const {
	std::optional<AdUnitInfo> record = GetAdUnitInfo(infoId);
	return record ? std::optional(record->adUnitId) : std::nullopt;
}

std::optional<AdUnitInfo> AdUnitIDStore::GetAdUnitInfoByAdUnitId(const std::string &adUnitId) const {
	return adUnitId.empty() ? std::nullopt : backend->GetAdUnitInfoByAdUnitId(adUnitId);
}

std::optional<std::string> AdUnitIDStore::GetStringTypeOfAdUnit(const std::string &adUnitId) const {
	if (std::optional<AdUnitInfo> record = GetAdUnitInfoByAdUnitId(adUnitId))
		return engine::ToText(record->adType);
	Log("Cannot found AdUnitInfo of ad unit id: " + adUnitId);
	return std::nullopt;
}

std::vector<std::string> AdUnitIDStore::GetAllAdUnitIds(AdType adTypeFilter) const {
	return backend->GetAllAdUnitIds(DeviceType(), adTypeFilter);
}
