// What other tests rely on: a tap that no player could make, and a life that went wrong, don't pass in silence.

#include "support/Journey.h"

#include "engine/core/Clock.h"

#include <gmock/gmock.h>

#include <csignal>

using testing::AllOf;
using testing::HasSubstr;
using testing::ThrowsMessage;

TEST(Support, TapsOnlyWhatAFingerCanReach) {
	Journey journey({.tips = false});
	EXPECT_FALSE(IsShown("LevelOptions"));
	Tap("Exit");
	journey.Run(0.5f);
	EXPECT_TRUE(IsShown("LevelOptions"));
	TakePicture("ways-out");
	EXPECT_THAT([] { Tap("Exit"); },
				ThrowsMessage<std::runtime_error>(AllOf(HasSubstr("No finger can tap"), HasSubstr("/Close"))));
}

TEST(Support, TheClockGoesOnFromLifeToLife) {
	std::string end = Live([] {
		Journey journey;
		journey.SkipTime(3600);
		Tell(std::to_string(engine::Clock::UtcTicks()));
	});
	EXPECT_THAT([] { Live([] { raise(SIGTERM); }); }, ThrowsMessage<std::runtime_error>(HasSubstr("crashed")));
	Journey journey({.isStranger = true, .later = 60});
	EXPECT_EQ(engine::Clock::UtcTicks() - std::stoll(end), 600'000'000);
}
