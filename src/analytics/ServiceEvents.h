#pragma once

#include <string>

// The events that the services below the game send. play_events/, where every event is built, defines them.
namespace HwAnalyticsHelper {

void SendSaveEvent(const std::string &type);
void SendAssetBundleEvent(const std::string &bundle, const std::string &source, bool success);

} // namespace HwAnalyticsHelper
