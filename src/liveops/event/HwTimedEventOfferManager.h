#pragma once

#include "foundation/NotBuilt.h"

#include <memory>

class HwEventDefinition;

// The offer that a live event makes for a while.
namespace HwTimedEventOfferManager {

// Gives what the event's offer holds, once it is paid for.
inline void OnPurchaseEventOffer(std::shared_ptr<HwEventDefinition> definition) {
	NotBuilt("live event");
}

} // namespace HwTimedEventOfferManager
