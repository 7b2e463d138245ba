/*
 * Reports the loading of tips as complete in a single call and records the music switch; the other
 * calls here do nothing.
 */
#include "awaited/Awaited.h"
#include "ui/dialogs/Modal_Battery.h"
#include "ui/sound/MusicManager.h"
#include "ui/text/Shouts.h"
#include "ui/tips/TomeTip.h"

AWAITED void TomeTip::LoadTips(DataLoadStateID &loadState, float &scriptLoadPercent) {
	// Both outputs are overwritten in the same call, so a loader that polls them sees the end
	// after one step.
	loadState = DataLoadStateID::AllDataLoaded;
	scriptLoadPercent = 1;
}
AWAITED void TomeTip::CleanUpAfterLoad() {}
AWAITED void Shouts::LoadShouts() {}
AWAITED void Modal_Battery::SetApplicationFrameRate() {}
AWAITED void MusicManager::MusicToggled(bool isOn) {
	IsMusicOn = isOn;
}
