#include "liveops/TimerService.h"

#include "app/foundation/HwDate.h"

engine::DateTime TimerService::UtcNow() {
	return HwDate::UtcNow();
}
