/*
 * Weak and empty: completed goals and new star counts change neither fog areas nor the alarm
 * clock.
 */
#include "awaited/Awaited.h"
#include "level/Component_FogArea.h"
#include "liveops/retention/HwAlarmClockManager.h"

AWAITED void Component_FogArea::UpdateCountText() {}
AWAITED void Component_FogArea::GoalComplete() {}
AWAITED void HwAlarmClockManager::OnStarCountUpdated() {}
