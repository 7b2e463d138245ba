#include "liveops/TimerService.h"

#include "foundation/values/HwDate.h"

engine::DateTime TimerService::UtcNow() {
	return HwDate::UtcNow();
}
