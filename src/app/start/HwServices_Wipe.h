#pragma once

namespace HwServices {

// Takes the player off this device after they have had their data deleted. The game runs on until it quits, but saves
// and uploads nothing more.
void OnDeleteDataFromDeviceCallback();
// Deletes what is left of a deletion that was killed, or of which a step failed. It must run before anything reads the
// player's files, and needs no service.
void FinishInterruptedDeletion();

} // namespace HwServices
