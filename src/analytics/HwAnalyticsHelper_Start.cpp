/*
 * Builds the payloads of the events around start-up, saving, language, bundles and the device, and
 * passes them to the analytics service's TrackEvent. Each function makes its own map of text
 * fields, so numbers and bools are turned into strings here. Only the load event keeps state
 * between calls, namely the time of its first call. The service is fetched anew for each event and
 * used directly, so it must exist before the first one is sent.
 */
#include "analytics/HwAnalyticsHelper.h"

#include "analytics/IAnalyticsService.h"
#include "engine/core/Clock.h"
#include "engine/files/Files.h"
#include "engine/graphics/Graphics.h"
#include "foundation/NotBuilt.h"
#include "framework/HwServices.h"

#include <GLES2/gl2.h>
#include <SDL.h>

// Events of the start, and of what may go wrong in it.
namespace HwAnalyticsHelper {

void SendLoadEvent(const std::string &type, const std::string &step) {
	NotBuilt("analytics"); // The events of this file lack their common fields.
	// Set once, on the first call in the process, and shared by all types and steps. If RealNow
	// then gives 12.5, this stays 12500, and a call at 14.25 reports 14250 - 12500 = 1750. It must
	// be read before the delta, or the first delta could be negative.
	static const int64_t first = int64_t(engine::Clock::RealNow() * 1000);
	int64_t delta = int64_t(engine::Clock::RealNow() * 1000) - first;
	HwServices::GetAnalytics()->TrackEvent(
		"load", AnalyticsParameters{{"type", type}, {"step", step}, {"timeDelta", std::to_string(delta)}});
}

void SendSaveEvent(const std::string &type) {
	HwServices::GetAnalytics()->TrackEvent("save", AnalyticsParameters{{"type", type}});
}

void SendLanguageEvent(const std::string &type, const std::string &savedLanguage, const std::string &systemLanguage,
					   const std::string &supportedLanguage) {
	HwServices::GetAnalytics()->TrackEvent("language", AnalyticsParameters{{"type", type},
																		   {"saved_lang", savedLanguage},
																		   {"system_lang", systemLanguage},
																		   {"supported_lang", supportedLanguage}});
}

// The payload holds only text, so the result travels as the word "true" or "false".
void SendAssetBundleEvent(const std::string &bundle, const std::string &source, bool success) {
	HwServices::GetAnalytics()->TrackEvent(
		"asset_bundle_download",
		AnalyticsParameters{{"bundle_id", bundle}, {"source", source}, {"success", success ? "true" : "false"}});
}

void SendNoPurchaseModeEvent(bool noPurchaseModeOn) {
	HwServices::GetAnalytics()->TrackEvent("disable_purchase_state",
										   AnalyticsParameters{{"state", noPurchaseModeOn ? "enabled" : "disabled"}});
}

void SendDeviceInfoEvent() {
	NotBuilt("analytics"); // The device port should answer these.
	// glGetString needs a current GL context and may return null, and building a std::string from
	// null is undefined. So the window is tested first and the pointer second, and either failure
	// gives an empty text. The cast is needed because GLubyte is unsigned.
	auto graphics = [](GLenum name) {
		const GLubyte *text = engine::Graphics::IsOpen() ? glGetString(name) : nullptr;
		return std::string(text ? reinterpret_cast<const char *>(text) : "");
	};
	// What the system doesn't tell counts as 0.
	HwServices::GetAnalytics()->TrackEvent(
		"device_info", AnalyticsParameters{{"deviceName", SDL_GetPlatform()},
										   {"graphicsDeviceName", graphics(GL_RENDERER)},
										   {"graphicsDeviceType", "OpenGLES2"},
										   {"graphicsDeviceVendor", graphics(GL_VENDOR)},
										   {"graphicsDeviceVersion", graphics(GL_VERSION)},
										   {"graphicsMemorySize", "0"},
										   {"graphicsMultiThreaded", "False"},
										   {"graphicsShaderLevel", "0"},
										   {"processorCount", std::to_string(SDL_GetCPUCount())},
										   {"processorType", ""},
										   {"systemMemorySize", std::to_string(SDL_GetSystemRAM())}});
}

void SendAndroidPathEvent() {
	HwServices::GetAnalytics()->TrackEvent("storage_path", AnalyticsParameters{{"p", engine::Files::DataFolder()}});
}

} // namespace HwAnalyticsHelper
