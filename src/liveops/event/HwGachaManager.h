#pragma once

#include "liveops/event/LiveEventGachaRO.h"

#include <memory>

// Sells the pulls of the live event's gacha.
// NotBuilt("live event"): only what the list of drop rates reads is here.
namespace HwGachaManager {

// None while the event has no gacha.
inline std::shared_ptr<LiveEventGachaRO> gachaDefinition;

} // namespace HwGachaManager
