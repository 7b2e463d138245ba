#pragma once

namespace HwServices {

// Takes the player off this device after they have had their data deleted. The game runs on until it quits, but saves
// and uploads nothing more.
void OnDeleteDataFromDeviceCallback();

} // namespace HwServices
