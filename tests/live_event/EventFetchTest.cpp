#include "liveops/event/HwEventManager.h"
#include "support/LiveEvents.h"
#include <gmock/gmock.h>
TEST(EventFetch, Smoke) {
	EventJourney journey;
	EXPECT_TRUE(HwEventManager::IsEventLoaded());
	EXPECT_TRUE(HwEventManager::IsPlayerInEventLevelAndEventIsPlayable(journey.Place()));
	EXPECT_TRUE(HwEventManager::eventDefinition->GetEventTeaserTexture());
	EXPECT_THAT(journey.Reports(), testing::IsEmpty());
}
