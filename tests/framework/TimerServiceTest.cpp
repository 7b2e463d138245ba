// Countdowns that outlive the game, and the server's time.

#include "framework/timer/TimerService.h"
#include "app/Game.h"
#include "app/player/SaveLoad.h"
#include "engine/core/Engine.h"
#include "engine/web/Web.h"
#include "foundation/values/HwDate.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "platform/local/LoopbackServer.h"
#include "support/Journey.h"
#include "support/LogListener.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Looked up at each call, since a test may go through more than one life of the game.
ITimerService &Timers() {
	return *HwServices::GetTimerService();
}

std::string Stored() {
	return HwServices::GetDB()->GetString(TimerService::PERSISTENCY_KEY);
}

void Begin(const std::string &id, double seconds) {
	Timers().AddTimer(std::make_shared<TimerData>(id, HwDate::UtcNow(), seconds), true);
}

// Notes what a timer tells its listeners. The callback holds this object, so a Listener has to
// stay where it is for as long as its timer can call.
struct Listener {
	explicit Listener(const std::string &id, std::function<void()> atTheEnd = [] {}) {
		// False when the timer takes no listener, for example because it has already expired.
		isListening =
			Timers().AddListener(id, [=, this](const std::string &, double, double left, EnumTimerStatus status) {
				told.push_back(left);
				if (status == EnumTimerStatus::EXPIRED) {
					ends++;
					atTheEnd();
				}
			});
	}
	bool isListening = false;
	std::vector<double> told;
	int ends = 0;
};

// Time moves only between pause and resume, so the game learns of it all at once on its return.
void Minimise(double seconds) {
	engine::Engine::Pause(true);
	Journey::SkipTime(seconds);
	engine::Engine::Pause(false);
}

// Waits until no request is running and then runs a moment longer, so that the last answer has
// also been taken in. The count covers the journal since it was last cleared.
size_t TimeRequests() {
	Journey::Wait([] { return engine::Web::Running() == 0; }, 600);
	Journey::Run(0.1f);
	return size_t(std::ranges::count(LoopbackServer::Journal(), "time", &LoopbackServer::Request::service));
}

TEST(Countdowns, RunOnWhileTheGameIsClosedOrMinimised) {
	Live([] {
		Journey journey({.tips = false});
		Begin("tea", 600);
		Listener first("tea"), second("tea");
		journey.Wait([&] { return first.told.size() == 10; });
		// One call a second: after ten of them 590 of the 600 seconds are left.
		EXPECT_EQ(first.told.back(), 590);
		EXPECT_EQ(second.told, first.told);
		// Subtracts what has already passed, so this life ends 100 seconds after the timer's start
		// however long the test took.
		journey.SkipTime(100 - Timers().GetTimer("tea")->TimeSinceUnlockStarted().TotalSeconds());
	});
	Journey journey({.tips = false, .later = 290});
	// The start itself has taken a moment.
	journey.SkipTime(399.999 - Timers().GetTimer("tea")->TimeSinceUnlockStarted().TotalSeconds());
	// 399.999 seconds after its start 200.001 of the 600 are left, given as a whole 200.
	EXPECT_EQ(Timers().GetTimer("tea")->RemainingTime, 200);

	// Stops the timer from within its last call; the second listener must still hear of the end.
	Listener stopper("tea", [] { Timers().StopTimer("tea"); }), other("tea");
	Minimise(120);
	journey.Wait([&] { return !other.told.empty(); });
	// 200 less the 120 minimised is 80, and the first call comes a second later. The skipped
	// seconds are not made up for with calls of their own.
	EXPECT_THAT(other.told, ElementsAre(testing::DoubleNear(79, 0.01)));
	journey.Run(85);
	EXPECT_EQ(stopper.ends, 1);
	EXPECT_EQ(other.ends, 1);
	EXPECT_EQ(other.told.back(), 0);
	// With no timer left nothing is kept, not even an empty list.
	EXPECT_EQ(Stored(), "");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Countdowns, KeepCountingWhateverTheOtherListenersDo) {
	Journey journey({.tips = false});
	for (auto [id, seconds] : {std::pair("short", 2), {"removed", 50}, {"throws", 50}, {"long", 50}})
		Begin(id, seconds);
	// Removes another timer in the middle of a pass over all of them.
	Listener ending("short", [] { Timers().RemoveTimer("removed"); }), dropped("removed");
	// Removes itself and then throws, so the pass must bear both a changed list and an exception.
	Timers().AddListener("throws", [](const std::string &id, double, double, EnumTimerStatus) {
		Timers().RemoveListener(id);
		throw std::runtime_error("a broken listener");
	});
	Listener steady("long");
	std::string before = Stored();
	journey.Wait([&] { return steady.told.size() == 2; });
	// Mere ticking doesn't write. After two calls "short" is at 0 but has not expired yet.
	EXPECT_EQ(Stored(), before);
	journey.Wait([&] { return steady.told.size() == 5; });

	EXPECT_THAT(steady.told, ElementsAre(49, 48, 47, 46, 45));
	// The third call repeats the 0 and is the one with the status EXPIRED, so the end is counted
	// once.
	EXPECT_THAT(ending.told, ElementsAre(1, 0, 0));
	EXPECT_EQ(ending.ends, 1);
	// Called in the first two passes; in the third "short" ends and removes it before its turn.
	EXPECT_THAT(dropped.told, SizeIs(2));
	EXPECT_FALSE(Timers().HasListener("removed"));
	// An expired timer stays stored, with its status, until it is removed.
	EXPECT_THAT(Stored(), HasSubstr(R"("Duration":2.0,"Status":3,"RemoteSyncFlag":false})"));
	EXPECT_FALSE(Listener("short").isListening);
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("a broken listener")));
}

TEST(Countdowns, ThatAreDamagedAreForgotten) {
	// No JSON at all, an entry that is no object, and a time that can't be read.
	for (const char *damaged : {"tea for two", "[null]", R"([{"ID":"tea","ActivationTime":"five o'clock"}])"}) {
		Live([=] {
			Journey journey;
			// Saved at once in one life, because the timers are read from the store when the next
			// one starts.
			HwServices::GetDB()->SetString(TimerService::PERSISTENCY_KEY, damaged, true);
		});
		Live([=] {
			Journey journey;
			EXPECT_THAT(Timers().GetTimerIDList(), IsEmpty()) << damaged;
		});
	}
}

TEST(Countdowns, EndWithAGameThatIsDeletedButNotWithACopyFromTheCloud) {
	Journey journey({.place = "map", .tips = false});
	Begin("tea", 600);
	// Loading the save again, as after taking a copy from the cloud, leaves the timers alone;
	// deleting all saves below ends them.
	Game::Instance->ReloadFromSave();
	journey.Arrive();
	EXPECT_THAT(Timers().GetTimerIDList(), ElementsAre("tea"));
	SaveLoad::DELETE_ALL_SAVES_CONFIRMED();
	journey.Arrive();
	EXPECT_THAT(Timers().GetTimerIDList(), IsEmpty());
	EXPECT_EQ(Stored(), "");
}

// The start asks for the time once the game backend has answered. That request is waited for, and not counted.
void LetTheStartAsk() {
	// A failed ASSERT leaves only this function, and the test goes on after it.
	ASSERT_TRUE(Journey::Wait([] { return !Timers().IsRemoteTimeDirty(); }));
	LoopbackServer::ClearJournal();
}

TEST(ServerTime, IsAskedForOnceAtEachResume) {
	for (const char *place : {"Level_Home", "map"})
		Live([=] {
			Journey journey({.place = place, .tips = false});
			LetTheStartAsk();
			// The server is now 1000 seconds ahead, which the offset below must show.
			LoopbackServer::SetClockOffset(1000);
			Timers().UpdateRemoteTime();
			// The first request is still on its way, so this one sends nothing and the count is 1.
			Timers().UpdateRemoteTime();
			EXPECT_EQ(TimeRequests(), 1u);
			EXPECT_NEAR((Timers().UtcNow() - HwDate::UtcNow()).TotalSeconds(), 1000, 1);

			// The journal isn't cleared in between, so each resume adds one to the count.
			for (size_t requests : {2u, 3u}) {
				EXPECT_FALSE(Timers().IsRemoteTimeDirty());
				engine::Engine::Pause(true);
				// The pause already marks the time as out of date; the resume then asks for it.
				EXPECT_TRUE(Timers().IsRemoteTimeDirty()) << place;
				engine::Engine::Pause(false);
				EXPECT_EQ(TimeRequests(), requests) << place;
			}
		});
}

TEST(ServerTime, IsAskedForAgainWhenTheAnswerIsFromBeforeAPause) {
	Journey journey({.tips = false});
	LetTheStartAsk();
	// Once with a pause and once with the clock alone jumping 13 hours ahead.
	for (bool isMinimised : {true, false}) {
		Timers().UpdateRemoteTime();
		// The answer is there before the clock moves, and is read afterwards.
		isMinimised ? Minimise(13 * 3600) : Journey::SkipTime(13 * 3600);
		TimeRequests();
		EXPECT_FALSE(Timers().IsRemoteTimeDirty());
		// Taken as it is, the old answer would be 46,800 seconds off; a new request has to bring
		// the offset back to about 0.
		EXPECT_NEAR(Timers().RemoteLocalTimeDelta(), 0, 1) << isMinimised;
	}
}

TEST(ServerTime, KeepsItsOffsetWhenNoTimeComes) {
	Journey journey({.tips = false});
	LetTheStartAsk();
	LoopbackServer::SetClockOffset(1000);
	Timers().UpdateRemoteTime();
	size_t requests = TimeRequests();
	double offset = Timers().RemoteLocalTimeDelta();
	Complaints complaints;
	// Besides failing requests there are replies without a time, with a negative one, and with one
	// that fits 64 bits but no date.
	for (const char *mode : {"offline", "error", "broken", "{}", R"({"responseTimestamp":-5})",
							 R"({"responseTimestamp":9000000000000000000})", "slow"}) {
		LoopbackServer::SetMode("time", mode);
		// Cleared first, so that the dirty mark afterwards can only come from this failure.
		Timers().MarkRemoteTimeClear();
		Timers().UpdateRemoteTime();
		// Puts the new count into requests and keeps the one from the previous round.
		size_t before = std::exchange(requests, TimeRequests());
		EXPECT_GT(requests, before) << mode;
		EXPECT_TRUE(Timers().IsRemoteTimeDirty()) << mode;
		// Compared exactly: a failure may not shift the offset even slightly.
		EXPECT_EQ(Timers().RemoteLocalTimeDelta(), offset) << mode;
	}
	// A reason that stays the same is logged once.
	EXPECT_THAT(complaints.Take(),
				ElementsAre(testing::_, testing::StartsWith("[Time] / brought nothing: Status 500: "),
							"[Time] / brought nothing: The reply holds no responseTimestamp.", testing::_));
	// The next try comes by itself.
	LoopbackServer::SetMode("time", "");
	// Nothing asks here; the service has to try again on its own within the 40 seconds.
	EXPECT_TRUE(journey.Wait([] { return !Timers().IsRemoteTimeDirty(); }, 40));
}

} // namespace
