#include "liveops/TimerService.h"

#include "foundation/NotBuilt.h"
#include "foundation/values/HwDate.h"

engine::DateTime TimerService::UtcNow() {
	NotBuilt("clock rewards");
	return HwDate::UtcNow();
}
