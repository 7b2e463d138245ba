// Scene objects, components, references, routines and events, as the game leans on them.

#include "engine/core/Callback.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/log/CrashReporter.h"
#include "engine/time/DateTime.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Checks the life of scene objects: the order of callbacks, places in the tree, routines, scene
// changes, pauses and events. Components write what they hear into this shared journal, and the
// tests run the engine by hand and compare the entries. The journal outlives a test, so the
// fixture empties it at the start, and Journal empties it at each look. A check therefore sees
// only what came since the one before.
std::vector<std::string> s_journal;

// Writes down each callback it gets.
class Witness : public Component {
public:
	// Read after Destroy to show that the component stays usable until the frame ends.
	int value = 7;

	void Awake() override { Note("awake"); }
	void OnEnable() override { Note("enable"); }
	void Start() override { Note("start"); }
	void Update() override { Note("update"); }
	void LateUpdate() override { Note("late"); }
	void OnDisable() override { Note("disable"); }
	void OnDestroy() override { Note("destroy"); }

private:
	void Note(const char *what) { s_journal.push_back(Name() + " " + what); }
};

class Thrower : public Component {
	void Update() override { throw Exception("thrown on purpose"); }
};

class Counter : public Component {
public:
	// Counts frames for the tests: one update for each frame in which the component is on.
	int updates = 0;

private:
	void Update() override { updates++; }
};

class SceneTest : public testing::Test {
protected:
	SceneTest() {
		Engine::Start({.dataFolder = "", .picture = false, .sound = false});
		s_journal.clear();
	}
	~SceneTest() override { Engine::Stop(); }

	std::vector<std::string> Journal() { return std::exchange(s_journal, {}); }
};

TEST_F(SceneTest, CallbacksComeInTheirOrder) {
	Ref<SceneObject> object = SceneObject::Create("a");
	Ref<Witness> witness = object->Add<Witness>();
	// Awake and OnEnable run inside Add, while Start waits for the first frame.
	EXPECT_THAT(Journal(), ElementsAre("a awake", "a enable"));
	Engine::Step(0.1f);
	EXPECT_THAT(Journal(), ElementsAre("a start", "a update", "a late"));

	witness->SetEnabled(false);
	Engine::Step(0.1f);
	EXPECT_THAT(Journal(), ElementsAre("a disable"));
	witness->SetEnabled(true);
	Engine::Step(0.1f);
	// Switching on again brings no second start.
	EXPECT_THAT(Journal(), ElementsAre("a enable", "a update", "a late"));

	Destroy(object);
	EXPECT_EQ(witness->value, 7);
	Engine::Step(0.1f);
	// Destroy only marks the object. It lives through one more frame, and the end comes after its
	// late update.
	EXPECT_THAT(Journal(), ElementsAre("a update", "a late", "a disable", "a destroy"));
	EXPECT_FALSE(witness);
	EXPECT_THROW(witness->value++, MissingObject);
	// A reference to something gone can still be compared. It equals its own copies but not an
	// empty reference.
	EXPECT_EQ(witness, Ref<Witness>(witness));
	EXPECT_FALSE(witness == Ref<Witness>());
}

TEST_F(SceneTest, AnInactiveObjectAwakesAtItsFirstActivation) {
	Ref<SceneObject> parent = SceneObject::Create("parent");
	parent->SetActive(false);
	Ref<SceneObject> child = SceneObject::Create("child", parent);
	child->Add<Witness>();
	EXPECT_THAT(Journal(), ElementsAre());
	// The search passes over inactive objects unless it is told to include them.
	EXPECT_FALSE(parent->GetBelow<Witness>());
	EXPECT_TRUE(parent->GetBelow<Witness>(true));
	parent->SetActive(true);
	EXPECT_THAT(Journal(), ElementsAre("child awake", "child enable"));
	// One that never awoke hears nothing of its end.
	Ref<SceneObject> sleeper = SceneObject::Create("sleeper");
	sleeper->SetActive(false);
	sleeper->Add<Witness>();
	DestroyNow(sleeper);
	EXPECT_THAT(Journal(), ElementsAre());
	EXPECT_FALSE(sleeper);
}

TEST_F(SceneTest, OneBrokenComponentDoesNotEndTheFrame) {
	Ref<SceneObject> object = SceneObject::Create("broken");
	object->Add<Thrower>();
	Ref<Counter> after = object->Add<Counter>();
	size_t before = CrashReporter::Records().size();
	Engine::Steps(2);
	EXPECT_EQ(after->updates, 2);
	// One report a frame: the thrower is not switched off after its first failure, and the counter
	// added after it still gets both updates.
	EXPECT_EQ(CrashReporter::Records().size(), before + 2);
	EXPECT_EQ(CrashReporter::Records().back().reason, "thrown on purpose");
}

TEST_F(SceneTest, PlacesFollowTheTree) {
	Ref<SceneObject> parent = SceneObject::Create("parent");
	Ref<SceneObject> child = SceneObject::Create("child", parent);
	child->SetLocalPosition({1, 0, 0});
	parent->SetLocalPosition({10, 0, 5});
	parent->SetLocalRotation(Quat::AboutZ(90));
	parent->SetLocalScale({2, 2, 1});
	// Scale, turn, then move: (1, 0, 0) becomes (2, 0, 0), then (0, 2, 0), then (10, 2, 5).
	EXPECT_LT(Distance(child->Position(), Vec3(10, 2, 5)), 1e-5f);
	EXPECT_LT(Distance(parent->ToLocal(child->Position()), Vec3(1, 0, 0)), 1e-5f);

	// Keeps the place in the world, so the parent's scale moves into the child's own.
	child->SetParent(nullptr);
	EXPECT_LT(Distance(child->Position(), Vec3(10, 2, 5)), 1e-5f);
	EXPECT_LT(Distance(child->Scale(), Vec3(2, 2, 1)), 1e-5f);
	// With false the local numbers stay as they are, and the place in the world changes instead.
	child->SetParent(parent, false);
	EXPECT_LT(Distance(child->LocalPosition(), Vec3(10, 2, 5)), 1e-5f);
	// A parent below its own child would close a ring in the tree.
	EXPECT_THROW(parent->SetParent(child), Exception);
	EXPECT_LT(Distance(Quat::FromDegrees({0, 180, 0}) * Vec3(1, 0, 0), Vec3(-1, 0, 0)), 1e-5f);
	EXPECT_NEAR(Quat::AboutZ(30).ToDegrees().z, 30, 1e-4f);
}

// Routines

int s_step = 0;

Routine Inner() {
	co_await NextFrame{};
	s_step = 2;
}

// The reference is taken by value because the routine outlives the call that made it; the lambda
// copies it for the same reason.
Routine Outer(Ref<Counter> counter) {
	s_step = 1;
	co_await Inner();
	co_await Seconds{0.5f};
	s_step = 3;
	co_await Until{[counter] { return counter->updates >= 10; }};
	s_step = 4;
}

Routine Failing() {
	// Waits first, so that the exception arises in a later frame and has to travel through the
	// co_await of the routine that waits for it.
	co_await NextFrame{};
	throw Exception("inner trouble");
}

Routine Catching() {
	try {
		co_await Failing();
	} catch (const Exception &) {
		s_step = 5;
	}
}

TEST_F(SceneTest, RoutinesWaitAndEndWithTheirOwner) {
	Ref<SceneObject> object = SceneObject::Create("a");
	Ref<Counter> counter = object->Add<Counter>();
	RoutineHandle handle = counter->StartRoutine(Outer(counter), "outer");
	// Runs up to its first wait before StartRoutine returns, hence step 1 without a frame.
	EXPECT_EQ(s_step, 1);
	Engine::Step(0.1f);
	EXPECT_EQ(s_step, 2);
	Engine::Steps(4, 0.1f);
	EXPECT_EQ(s_step, 2);
	// Four frames gave 0.4 s. The extra hundredth brings the sum to 0.51, so that rounding cannot
	// leave it short of 0.5.
	Engine::Step(0.11f);
	EXPECT_EQ(s_step, 3);
	// The counter has 6 updates by now and reaches the awaited 10 within these frames.
	Engine::Steps(10, 0.1f);
	EXPECT_EQ(s_step, 4);
	EXPECT_FALSE(handle.Running());

	// A switched-off component's routines go on; a deactivated object's end.
	handle = counter->StartRoutine(Outer(counter));
	counter->SetEnabled(false);
	Engine::Step(0.1f);
	EXPECT_EQ(s_step, 2);
	object->SetActive(false);
	// Ends at once, without waiting for a frame.
	EXPECT_FALSE(handle.Running());

	Routines::Start(Catching());
	Engine::Step(0.1f);
	EXPECT_EQ(s_step, 5);
	Engine::Step(0.1f);
	EXPECT_EQ(Routines::Count(), 0u);
}

class Ringer : public Component {
public:
	int rings = 0;

	Routine Ring(bool real) {
		// Never ends by itself, so a ring that stops has been stopped from outside.
		while (true) {
			if (real)
				co_await RealSeconds{1};
			else
				co_await Seconds{1};
			rings++;
		}
	}
};

TEST_F(SceneTest, RoutinesStopByHandleByNameAndTogether) {
	Ref<Ringer> ringer = SceneObject::Create("bell")->Add<Ringer>();
	auto ringsIn = [&](int seconds) {
		int before = ringer->rings;
		// A little more than a second each, so that no rounding hides a ring.
		Engine::Steps(seconds, 1.001f);
		return ringer->rings - before;
	};
	RoutineHandle first = ringer->StartRoutine(ringer->Ring(false));
	ringer->StartRoutine(ringer->Ring(false), "bell");
	ringer->StartRoutine(ringer->Ring(false), "bell");
	ringer->StartRoutine(ringer->Ring(true), "clock");
	// Four routines ring twice each. Two of them share the name bell, which is allowed.
	EXPECT_EQ(ringsIn(2), 8);
	// Only real time goes on.
	Clock::SetTimeScale(0);
	EXPECT_EQ(ringsIn(3), 3);
	Clock::SetTimeScale(1);
	first.Stop();
	EXPECT_EQ(ringsIn(2), 6);
	ringer->StopRoutine("bell");
	// The name stopped both bells, and only the clock is left.
	EXPECT_EQ(ringsIn(2), 2);
	ringer->StopAllRoutines();
	EXPECT_EQ(ringsIn(2), 0);

	// An object and the shared host own routines as well.
	ringer->Object()->StartRoutine(ringer->Ring(false), "bell");
	ringer->Object()->StartRoutine(ringer->Ring(false), "clock");
	Routines::Start(ringer->Ring(false), "bell");
	EXPECT_EQ(ringsIn(1), 3);
	// A name counts only within its owner: the bell of the shared host rings on until
	// Routines::Stop.
	ringer->Object()->StopRoutine("bell");
	EXPECT_EQ(ringsIn(1), 2);
	Routines::Stop("bell");
	EXPECT_EQ(ringsIn(1), 1);
	ringer->Object()->StopAllRoutines();
	EXPECT_EQ(ringsIn(1), 0);
	EXPECT_EQ(Routines::Count(), 0u);
}

// Scenes

class Guest : public Component {
	void Start() override { s_journal.push_back(Name() + " starts"); }
	void OnApplicationPause(bool paused) override { s_journal.push_back(paused ? "sleeps" : "wakes"); }
	void OnApplicationQuit() override { s_journal.push_back("quits"); }
};

TEST_F(SceneTest, ASceneGivesWayToTheNextOne) {
	for (const char *name : {"Camp", "Map"})
		Resources::Add(
			"scene", TemplateFile("scene " + std::string(name) + "\n\tobject Top\n\t\tobject In" + name + "\n", "test")
						 .Read(name));
	// Only notes the wish; the scene stands after the next frame.
	Scenes::Load("Camp");
	Engine::Step(0.1f);
	Ref<SceneObject> camp = Scenes::Find("Top/InCamp");
	ASSERT_TRUE(camp);
	Ref<SceneObject> purse = SceneObject::Create("purse");
	purse->KeepOverScenes();
	Ref<SceneObject> late = SceneObject::Create("late");
	Destroy(late, 0.25f);

	Scenes::Loaded().Add([](const std::string &name, int) {
		s_journal.push_back(name + " stands");
		SceneObject::Create("guest")->Add<Guest>();
	});
	Engine::Step(0.1f);
	// 0.1 s have passed of the 0.25 s that it has left; two more frames make 0.3 s.
	EXPECT_TRUE(late);
	Engine::Steps(2, 0.1f);
	EXPECT_FALSE(late);
	Scenes::Load("Map");
	// The old scene stays whole until the next frame, so code that asks for a change can still
	// finish its work.
	EXPECT_TRUE(camp);
	Engine::Steps(2, 0.1f);
	EXPECT_FALSE(camp);
	EXPECT_TRUE(purse && Scenes::Find("Top/InMap"));
	// The event comes before the new objects start, so what a listener creates starts along with
	// the scene. It was added after Camp stood and hears only of Map.
	EXPECT_THAT(Journal(), ElementsAre("Map stands", "guest starts"));

	Engine::Pause(true);
	Engine::Pause(false);
	// Asked for before Run, so that the loop ends by itself.
	Engine::Quit();
	Engine::Run();
	EXPECT_THAT(Journal(), ElementsAre("sleeps", "wakes", "quits"));
}

class Watchman : public Component {
	void OnApplicationPause(bool paused) override {
		// Notes the clock as it stands during the callback: a sleep found afterwards must still be
		// told with the time at which it began.
		s_journal.push_back((paused ? "sleeps " : "wakes ") + DateTime(Clock::UtcTicks()).Text("HH:mm:ss"));
	}
};

TEST_F(SceneTest, ASleepOfTheMachineIsAPauseOfItsLength) {
	// Moves the clock without a frame, as a sleeping machine does. Steps move it as well, by their
	// own length.
	auto wait = [](int seconds) { Clock::SetUtcTicks(Clock::UtcTicks() + seconds * TimeSpan::TICKS_PER_SECOND); };
	auto hears = [this](int frames) {
		Engine::Steps(frames, 1);
		return Journal();
	};
	SceneObject::Create("watchman")->Add<Watchman>();
	Clock::SetUtcTicks(DateTime(2026, 3, 25, 14, 0, 0).Ticks());
	EXPECT_THAT(hears(1), IsEmpty());
	wait(59);
	EXPECT_THAT(hears(1), IsEmpty()) << "a slow frame";
	Engine::Step(3600);
	EXPECT_THAT(hears(1), IsEmpty()) << "a frame that a test makes long";
	wait(3600);
	// The first of the three frames finds an hour that no frame accounts for and tells both ends
	// of it. The other two add nothing.
	EXPECT_THAT(hears(3), ElementsAre("sleeps 15:01:02", "wakes 16:01:02"));

	Engine::Pause(true);
	wait(3600);
	Engine::Pause(false);
	// This sleep was already told by Pause, so the frames that follow must not tell it again.
	EXPECT_THAT(hears(3), ElementsAre("sleeps 16:01:05", "wakes 17:01:05")) << "a minimised window";

	// Neither does a clock that jumps to and fro tell of more than it brings.
	for (int jump : {-7200, 7200, -7200, 7200, -7200}) {
		wait(jump);
		// A jump forward that only makes up for one backward is no sleep.
		EXPECT_THAT(hears(1), IsEmpty());
	}
	// After 70 quiet seconds the earlier time is taken as the true one. The next hour counts
	// again, although 16:02:23 is still before the 17:01:12 reached during the jumps.
	EXPECT_THAT(hears(70), IsEmpty());
	wait(3600);
	EXPECT_THAT(hears(1), ElementsAre("sleeps 15:02:23", "wakes 16:02:23"));
}

// Events

class Listener : public Component {
public:
	std::vector<int> heard;
	Event<int> *event = nullptr;

	void Hear(int value) { heard.push_back(value); }
	void HearOnce(int value) {
		heard.push_back(-value);
		// Removes itself while the event is firing. The callback built here equals the added one
		// because object and method are the same.
		event->Remove(Callback<int>(this, &Listener::HearOnce));
	}
};

TEST_F(SceneTest, EventsKnowTheirListeners) {
	Ref<SceneObject> object = SceneObject::Create("a");
	Ref<Listener> listener = object->Add<Listener>();
	Event<int> event;
	listener->event = &event;
	ListenerHandle first = event.Add({listener, &Listener::Hear});
	// Adding the same callback again gives back the first handle, and Hear is called once for each
	// Fire.
	EXPECT_EQ(event.Add({listener, &Listener::Hear}), first);
	event.Add({listener, &Listener::HearOnce});
	event.Fire(1);
	event.Fire(2);
	EXPECT_THAT(listener->heard, ElementsAre(1, -1, 2));
	event.Remove(first);
	EXPECT_TRUE(event.IsEmpty());

	event.Add({listener, &Listener::Hear});
	DestroyNow(object);
	event.Fire(3);
	// The listener's end alone does not call Remove; after the next Fire its entry is gone.
	EXPECT_TRUE(event.IsEmpty());

	// An event that seldom fires would gather the listeners of all scenes.
	auto held = std::make_shared<int>();
	Ref<SceneObject> gone = SceneObject::Create("b");
	// The lambda holds a second share of the number, so the use count tells whether the event
	// still keeps it.
	event.Add({gone, [held](int) {}});
	DestroyNow(gone);
	event.Add([](int) {});
	// Adding a listener is enough to drop those whose owner is gone, without a Fire.
	EXPECT_EQ(held.use_count(), 1);
}

} // namespace
