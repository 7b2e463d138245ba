#pragma once

#include "app/Game.h"
#include "foundation/QDConsts.h"
#include "play_events/HwAnalyticsHelper.h"

// Tells the makers of a step on the way through the gem store, and whether it was taken on the map.
inline void SendGemStoreStep(const char *step, engine::Def<PremiumCurrencyPackDefinition> pack,
							 const std::string &transactionID = "") {
	HwAnalyticsHelper::SendStoreFunnelIAPEvent(QDConsts::STORE_TYPE__IAP, step, pack,
											   Game::InWorld() ? "map" : "in_game", transactionID);
}
