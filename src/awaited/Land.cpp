/*
 * Answers each premium question about a fog area with false, and lets a player's touch pass
 * without showing a meter.
 */
#include "awaited/Awaited.h"
#include "level/Component_FilledWithDeath.h"
#include "level/Component_FogArea.h"

AWAITED void Component_FilledWithDeath::TryShowMeterFromPlayerTouch() {}
AWAITED bool Component_FogArea::IsPremium() const {
	return false;
}
AWAITED bool Component_FogArea::IsPremium2() const {
	return false;
}
AWAITED bool Component_FogArea::IsPremium3() const {
	return false;
}
