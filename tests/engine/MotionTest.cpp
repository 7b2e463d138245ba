// Tweens and animations, as the game's own motion leans on them.

#include "engine/core/Description.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tweens.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace engine;
using testing::ElementsAre;

namespace {

// A 64th is exact in binary, so adding up frames brings no rounding error and many places below
// can be compared exactly.
constexpr float FRAME = 1 / 64.0f;

class MotionTest : public testing::Test {
protected:
	MotionTest() { Engine::Start({.dataFolder = "", .picture = false, .sound = false}); }
	~MotionTest() override { Engine::Stop(); }

	// Rounds to whole frames: 0.3 seconds are 19.2 frames, so 19 run, a little less than asked
	// for. The tests therefore run past a tween's end where its time is no multiple of a frame.
	static void Run(float seconds) { Engine::Steps(int(std::lround(seconds / FRAME)), FRAME); }
	static float Degrees(const SceneObject &object) {
		return std::remainder(object.LocalRotation().ToDegrees().z, 360.0f);
	}

	Ref<SceneObject> m_object = SceneObject::Create("Egg");
};

TEST_F(MotionTest, EasesBeginAndEndExactly) {
	for (EaseType type : EnumValues<EaseType>()) {
		EXPECT_EQ(Eased(type, 0), 0) << EnumName(type);
		EXPECT_EQ(Eased(type, 1), 1) << EnumName(type);
		// No jump at either end, nor in the middle.
		for (float t : {0.0f, 0.5f, 0.9999f})
			EXPECT_NEAR(Eased(type, t), Eased(type, t + 0.0001f), 0.015) << EnumName(type) << " at " << t;
	}
	// The numbers themselves are pinned, so an ease put in before these makes the test fail.
	EXPECT_EQ(int(EaseType::OutQuad), 1);
	EXPECT_EQ(int(EaseType::InOutQuad), 2);
	EXPECT_EQ(int(EaseType::Linear), 21);
	EXPECT_FLOAT_EQ(Eased(EaseType::OutQuad, 0.5f), 0.75f);
}

TEST_F(MotionTest, EachKindEndsExactlyWhereItShould) {
	const Quat tilted = Quat::FromDegrees({0, 180, 17});
	auto reset = [&] {
		m_object->SetLocalPosition({0.1f, 0.2f, 5});
		m_object->SetLocalScale({1.3f, 1.1f, 1});
		m_object->SetLocalRotation(tilted);
	};
	reset();

	Tweens::MoveTo(m_object, {3.3f, -1.7f}, {.time = 0.3f});
	Tweens::ScaleTo(m_object, {0.7f, 0}, {.time = 0.3f});
	Run(0.15f);
	EXPECT_GT(m_object->LocalPosition().x, 2);
	EXPECT_LT(m_object->LocalPosition().x, 3.3f);
	Run(0.2f);
	EXPECT_EQ(m_object->LocalPosition(), Vec3(3.3f, -1.7f, 5));
	EXPECT_EQ(m_object->LocalScale(), Vec3(0.7f, 0, 1));
	EXPECT_EQ(Tweens::Count(m_object), 0);

	reset();
	Tweens::MoveBy(m_object, {1, 0}, {.time = 0.3f});
	Tweens::ScaleBy(m_object, {2, 2}, {.time = 0.3f});
	Run(0.4f);
	EXPECT_EQ(m_object->LocalPosition(), Vec3(0.1f + 1, 0.2f, 5));
	EXPECT_EQ(m_object->LocalScale(), Vec3(2.6f, 2.2f, 1));

	// What swings comes back to the bit, and several at once do so too.
	reset();
	Tweens::PunchPosition(m_object, {0.3f, 0.2f}, {.time = 0.3f});
	Tweens::ShakePosition(m_object, {0.3f, 0.2f}, {.time = 0.5f});
	Tweens::PunchScale(m_object, {0.5f, 0.5f}, {.time = 0.3f});
	Tweens::ShakeScale(m_object, {0.5f, 0.5f}, {.time = 0.2f});
	Tweens::PunchRotation(m_object, 20, {.time = 0.3f});
	Tweens::ShakeRotation(m_object, 20, {.time = 0.2f});
	Run(0.05f);
	EXPECT_NE(m_object->LocalScale(), Vec3(1.3f, 1.1f, 1));
	EXPECT_NE(m_object->LocalPosition(), Vec3(0.1f, 0.2f, 5));
	EXPECT_NE(m_object->LocalRotation(), tilted);
	Run(0.5f);
	EXPECT_EQ(m_object->LocalPosition(), Vec3(0.1f, 0.2f, 5));
	EXPECT_EQ(m_object->LocalScale(), Vec3(1.3f, 1.1f, 1));
	EXPECT_EQ(m_object->LocalRotation(), tilted);
}

TEST_F(MotionTest, TurnsTakeTheShorterWayAndKeepOtherTurns) {
	m_object->SetLocalRotation(Quat::AboutZ(350));
	// From 350 to 10 the shorter way is 20 degrees forward, so halfway is 0; the longer way would
	// be at 180.
	Tweens::RotateTo(m_object, 10, {.time = 1, .ease = EaseType::Linear});
	Run(0.5f);
	EXPECT_NEAR(Degrees(*m_object), 0, 0.01);
	Run(0.6f);
	EXPECT_NEAR(Degrees(*m_object), 10, 0.001);

	m_object->SetLocalRotation({});
	// RotateBy takes its angle as it is: 360 is a whole turn, with 90 after a quarter of the time,
	// though start and end are alike.
	Tweens::RotateBy(m_object, 360, {.time = 1, .ease = EaseType::Linear});
	Run(0.25f);
	EXPECT_NEAR(Degrees(*m_object), 90, 0.01);
	Run(1);
	EXPECT_EQ(m_object->LocalRotation(), Quat());

	// A creature that sways turns around meanwhile.
	Tweens::RotateBy(m_object, 5, {.time = 0.5f, .ease = EaseType::Linear, .loop = LoopType::PingPong});
	Run(0.25f);
	// Written 2.5 degrees into the sway. After one second in all the sway has gone there and back,
	// so z is 0 again while the turn about y stays.
	m_object->SetLocalRotation(Quat::FromDegrees({0, 180, 0}));
	Run(0.75f);
	EXPECT_NEAR(m_object->LocalRotation().ToDegrees().y, 180, 0.01);
	EXPECT_NEAR(Degrees(*m_object), 0, 0.01);
}

TEST_F(MotionTest, LoopsPassDelaysAndCompletions) {
	int forth = 0, loops = 0, once = 0;
	TweenSettings settings{.name = "Bob", .time = 0.5f, .ease = EaseType::Linear, .loop = LoopType::PingPong};
	settings.onComplete = [&] { forth++; };
	Tweens::MoveBy(m_object, {1, 0}, settings);
	Run(0.25f);
	EXPECT_FLOAT_EQ(m_object->LocalPosition().x, 0.5f);
	Run(0.5f);
	EXPECT_FLOAT_EQ(m_object->LocalPosition().x, 0.5f);
	Run(0.25f);
	EXPECT_NEAR(m_object->LocalPosition().x, 0, 1e-5);
	// A ping-pong completes at the end of each leg, at 0.5 and at 1 second.
	EXPECT_EQ(forth, 2);

	Ref<SceneObject> other = SceneObject::Create("Other");
	settings.loop = LoopType::Loop;
	settings.onComplete = [&] { loops++; };
	Tweens::MoveBy(other, {1, 0}, settings);
	Tweens::Value(other, 2, 4, {}, {.time = 0.25f, .delay = 0.25f, .onComplete = [&] { once++; }});
	Run(0.25f);
	EXPECT_EQ(once, 0);
	Run(0.5f);
	// At 0.75 seconds the loop is halfway through its second round, which began at 0 again; had it
	// gone on from 1, x would be 1.5.
	EXPECT_FLOAT_EQ(other->LocalPosition().x, 0.5f);
	EXPECT_EQ(loops, 1);
	EXPECT_EQ(once, 1);
	EXPECT_EQ(Tweens::CountAll("Bob"), 2);
}

TEST_F(MotionTest, CountsAndStopsByNameAndKind) {
	Tweens::MoveBy(m_object, {1, 0}, {.name = "Lean", .loop = LoopType::PingPong});
	Tweens::MoveBy(m_object, {0, 1}, {.name = "Lean", .loop = LoopType::PingPong});
	Tweens::PunchScale(m_object, {1, 1}, {.name = "Grabbed"});
	// Still waiting out its delay, this one counts like those that move. It is also what is left
	// after the stops below, since less than 3 seconds pass.
	Tweens::ScaleTo(m_object, {1, 1}, {.name = "EaseHome", .delay = 3});
	EXPECT_EQ(Tweens::Count(m_object), 4);
	EXPECT_EQ(Tweens::Count(m_object, "Lean"), 2);
	// This finds both PunchScale and ScaleTo, while CountKind tells them apart and finds one each.
	EXPECT_EQ(Tweens::CountKindWith(m_object, "scale"), 2);
	EXPECT_EQ(Tweens::CountKind(m_object, "Punch"), 1);
	EXPECT_EQ(Tweens::CountKind(m_object, "Scale"), 1);
	Run(0.5f);

	// Stopped in the middle, it stays there.
	Vec3 place = m_object->LocalPosition();
	EXPECT_GT(place.y, 0.5f);
	Tweens::Stop(m_object, "Lean");
	Tweens::StopKind(m_object, "Punch");
	Run(0.1f);
	EXPECT_EQ(m_object->LocalPosition(), place);
	EXPECT_EQ(Tweens::Count(m_object), 1);

	// It glides home from there, though somebody pushes it at the same moment.
	Tweens::MoveBy(m_object, {1, 0}, {.name = "Push", .time = 0.3f});
	Run(0.1f);
	// The push still has about 0.2 seconds to go when this begins. MoveTo must land on its target
	// exactly, whatever the push adds meanwhile.
	Tweens::MoveTo(m_object, {0, 0}, {.time = 0.2f});
	Run(0.5f);
	EXPECT_EQ(m_object->LocalPosition(), Vec3());
	Tweens::Stop(m_object);
	EXPECT_EQ(Tweens::CountAll(), 0);
}

TEST_F(MotionTest, WhatOthersWriteCountsAsTheNewPlace) {
	Tweens::PunchPosition(m_object, {1, 1}, {.time = 0.5f});
	Run(0.1f);
	// Written in the middle of the swing, the new place becomes the one the punch swings around
	// and returns to.
	m_object->SetLocalPosition({7, 8, 9});
	Run(0.5f);
	EXPECT_EQ(m_object->LocalPosition(), Vec3(7, 8, 9));

	// An object that bobs is held inside the bob's range by a guard, and hit: the bob goes on in its place.
	Tweens::MoveBy(m_object, {0, 1}, {.time = 0.5f, .ease = EaseType::Linear, .loop = LoopType::PingPong});
	Tweens::PunchPosition(m_object, {0, 3}, {.time = 0.7f});
	float lowest = 100, highest = -100;
	// The punch throws the object out of 8 to 9, and the guard writes it back each frame. By frame
	// 200, over 3 seconds in, the punch is long past, and the bob must cover the whole range again
	// instead of being stuck at one end.
	for (int frame = 0; frame < 320; frame++) {
		Engine::Step(FRAME);
		Vec3 place = m_object->LocalPosition();
		m_object->SetLocalPosition({place.x, std::clamp(place.y, 8.0f, 9.0f), place.z});
		if (frame > 200) {
			lowest = std::min(lowest, m_object->LocalPosition().y);
			highest = std::max(highest, m_object->LocalPosition().y);
		}
	}
	EXPECT_NEAR(lowest, 8, 0.05);
	EXPECT_NEAR(highest, 9, 0.05);
}

TEST_F(MotionTest, WorldPlacesAndPathsBelowAParent) {
	Ref<SceneObject> parent = SceneObject::Create("Parent");
	parent->SetLocalPosition({10, 0, 0});
	parent->SetLocalScale({2, 2, 1});
	m_object->SetParent(parent, false);
	// In the parent, which lies at 10 and is twice as large, world {14, 6} is {(14 - 10) / 2, 6 /
	// 2} = {2, 3}. The 2 world units to the right that follow are 1 local one.
	Tweens::MoveTo(m_object, {14, 6}, {.time = 0.2f}, Tweens::Space::World);
	Run(0.3f);
	EXPECT_EQ(m_object->LocalPosition(), Vec3(2, 3, 0));
	Tweens::MoveBy(m_object, {2, 0}, {.time = 0.2f}, Tweens::Space::World);
	Run(0.3f);
	EXPECT_EQ(m_object->Position(), Vec3(16, 6, 0));

	// A half circle or nearly so, at an even pace, nose ahead.
	m_object->SetLocalPosition({});
	// The path is a curve from the object's place with two handles, {0, 4} and {6, 4}, and its end
	// {6, 0}. Its middle is at x (3 * 6 + 6) / 8 = 3 and y (3 * 4 + 3 * 4) / 8 = 3, where it runs
	// level, so the nose points at 0 degrees.
	Tweens::MoveAlong(m_object, {{0, 4}, {6, 4}, {6, 0}}, {.time = 1, .ease = EaseType::Linear}, true);
	Run(0.5f);
	EXPECT_NEAR(m_object->LocalPosition().x, 3, 0.05);
	EXPECT_NEAR(m_object->LocalPosition().y, 3, 0.05);
	EXPECT_NEAR(Degrees(*m_object), 0, 5);
	Run(0.6f);
	EXPECT_EQ(m_object->LocalPosition(), Vec3(6, 0, 0));
}

// The flag is written when the tween is over, so it must live as long as the routine waits.
Routine WaitFor(TweenHandle tween, bool *done) {
	co_await tween;
	*done = true;
}

TEST_F(MotionTest, TweensEndWithTheirObjectAndRestWithIt) {
	bool movedDone = false, goneDone = false;
	Ref<SceneObject> gone = SceneObject::Create("Gone");
	TweenHandle move = Tweens::MoveTo(m_object, {1, 0}, {.time = 0.25f});
	Routines::Start(WaitFor(move, &movedDone));
	Routines::Start(WaitFor(Tweens::MoveTo(gone, {1, 0}, {.time = 9}), &goneDone));

	m_object->SetActive(false);
	Run(1);
	EXPECT_EQ(m_object->LocalPosition(), Vec3());
	m_object->SetActive(true);
	Run(0.125f);
	EXPECT_FALSE(move.Done());
	EXPECT_FALSE(movedDone);
	Run(0.125f);
	EXPECT_TRUE(movedDone);
	EXPECT_FALSE(goneDone);

	Destroy(gone);
	// Whoever waits is let go also when the object is destroyed; two steps give the tween time to
	// end and the routine to go on.
	Engine::Steps(2, FRAME);
	EXPECT_TRUE(goneDone);
	EXPECT_EQ(Tweens::CountAll(), 0);
	EXPECT_TRUE(Tweens::MoveTo(gone, {1, 0}).Done());
}

TEST_F(MotionTest, APausedTweenStandsStillAndIsSilent) {
	std::vector<float> values;
	TweenHandle count = Tweens::Value(m_object, 0.0f, 4.0f, [&](float value) { values.push_back(value); },
									  {.time = 4 * FRAME, .ease = EaseType::Linear});
	TweenHandle move = Tweens::MoveBy(m_object, {4, 0}, {.time = 4 * FRAME, .ease = EaseType::Linear});
	Run(FRAME);
	count.Pause();
	move.Pause();
	Run(1);
	// Four frames from 0 to 4 make 1 a frame. The start value isn't reported, and the 64 paused
	// frames add no calls.
	EXPECT_THAT(values, ElementsAre(1));
	EXPECT_EQ(m_object->LocalPosition().x, 1);
	count.Resume();
	move.Resume();
	Run(3 * FRAME);
	EXPECT_THAT(values, ElementsAre(1, 2, 3, 4));
	EXPECT_EQ(m_object->LocalPosition().x, 4);
	EXPECT_TRUE(count.Done() && move.Done());
}

TEST_F(MotionTest, CallbacksMayStartStopAndDestroy) {
	std::vector<float> values;
	bool stoppedWasCalled = false;
	Ref<SceneObject> other = SceneObject::Create("Other");
	// Frame 1 gives 0.5, and frame 2 gives 1 and completes. The callback then stops the other
	// object's tweens, destroys the very object whose tween called it, and starts a new tween, all
	// while tweens are being run.
	Tweens::Value(m_object, 0, 1, [&](float value) { values.push_back(value); },
				  {.time = 2 * FRAME, .ease = EaseType::Linear, .onComplete = [&] {
					   Tweens::Stop(other);
					   DestroyNow(m_object);
					   Tweens::MoveTo(other, {5, 0}, {.time = FRAME});
				   }});
	Tweens::Value(other, 0, 1, {}, {.time = 3 * FRAME, .onComplete = [&] { stoppedWasCalled = true; }});
	// An exception from a callback must not keep the other tweens from running.
	Tweens::Value(other, 0, 1, [](float) { throw Exception("thrown on purpose"); }, {.time = FRAME});
	Engine::Steps(5, FRAME);
	EXPECT_THAT(values, ElementsAre(0.5f, 1));
	EXPECT_FALSE(stoppedWasCalled);
	EXPECT_EQ(other->LocalPosition().x, 5);
	EXPECT_EQ(Tweens::CountAll(), 0);
}

// Animations

class Lamp : public Component {
public:
	float brightness = 0;
	int level = 0;
	std::string text;
	Color color;
	std::vector<std::string> heard;

	void Hear(const std::string &what) { heard.push_back(what); }
	// These names are what an animation's text uses, as in Lamp.brightness or Lamp.Hear(half).
	static void Describe(Description<Lamp> &d) {
		d.Field("brightness", &Lamp::brightness);
		d.Field("level", &Lamp::level);
		d.Field("text", &Lamp::text);
		d.Field("color", &Lamp::color);
		d.Operation("Hear", &Lamp::Hear);
	}
};
REGISTER_COMPONENT(Lamp)

constexpr const char *LAMP = R"(# A lamp that breathes, and flashes when it is tapped.
clip Idle
	loop: yes
	Bulb
		scale: 0 = 1, 1 | 1 Linear = 3, 3 | 2 Linear = 1, 1

clip Flash
	on: Tap, Hit
	from: Idle
	then: Idle
	length: 1
	Bulb
		position: 0 = 0, 0 | 0.5 Linear = 0, 8
		Lamp.brightness: 0 = 0 | 1 Linear = 10
		Lamp.level: 0 = 1 | 0.5 = 2
		Lamp.text: 0 = "1" | 0.5 = out, now
		Lamp.color: 0 = #000000 | 1 Linear = #ffffff
		active: 0 = yes
	at 0.5: Bulb Lamp.Hear(half)
	at 1: Bulb Lamp.Hear(over)
)";

class AnimatorTest : public MotionTest {
protected:
	AnimatorTest() {
		// The clips find the object by its name, so it must match the Bulb in the text.
		m_bulb = SceneObject::Create("Bulb", m_object);
		m_lamp = m_bulb->Add<Lamp>();
		m_animator = m_object->Add<Animator>();
		m_animator->SetAnimation(
			static_cast<Animation *>(Resources::Add("animation", std::make_unique<Animation>("Lamp", LAMP)).Get()));
	}
	Ref<SceneObject> m_bulb;
	Ref<Lamp> m_lamp;
	Ref<Animator> m_animator;
};

TEST_F(AnimatorTest, TriggersLeadFromClipToClip) {
	Run(0.5f);
	EXPECT_EQ(m_animator->CurrentClip(), "Idle");
	EXPECT_FLOAT_EQ(m_bulb->LocalScale().x, 2);
	// Idle lasts 2 seconds and loops, so 2.5 seconds show the same as 0.5.
	Run(2);
	EXPECT_FLOAT_EQ(m_bulb->LocalScale().x, 2);

	m_animator->SetTrigger("Unknown");
	EXPECT_EQ(m_animator->CurrentClip(), "Idle");
	m_animator->SetTrigger("Tap");
	EXPECT_EQ(m_animator->CurrentClip(), "Flash");
	EXPECT_EQ(m_lamp->text, "1");
	Run(0.25f);
	// It only answers while idle, so it doesn't begin again.
	m_animator->SetTrigger("Hit");
	EXPECT_FLOAT_EQ(m_bulb->LocalPosition().y, 4);
	EXPECT_FLOAT_EQ(m_lamp->brightness, 2.5f);
	EXPECT_FLOAT_EQ(m_lamp->color.g, 0.25f);
	// Without Linear a value holds until its next key, so the level is 1 until 0.5.
	EXPECT_EQ(m_lamp->level, 1);
	EXPECT_TRUE(m_lamp->heard.empty());
	Run(0.25f);
	EXPECT_EQ(m_lamp->level, 2);
	EXPECT_EQ(m_lamp->text, "out, now");
	Run(0.75f);
	EXPECT_THAT(m_lamp->heard, ElementsAre("half", "over"));
	EXPECT_EQ(m_animator->CurrentClip(), "Idle");
	EXPECT_FLOAT_EQ(m_lamp->brightness, 10);
	// Flash ended at 1 second and the 0.25 left over went to Idle: 1 + 2 * 0.25 = 1.5. Idle has no
	// key for the brightness, which stays at 10.
	EXPECT_FLOAT_EQ(m_bulb->LocalScale().x, 1.5f);

	// Shown again, it begins from the first clip; look-alikes move out of step.
	m_object->SetActive(false);
	EXPECT_EQ(m_animator->CurrentClip(), "");
	// The time given while hidden counts once it is shown: 1 + 2 * 0.5 = 2.
	m_animator->Advance(0.5f);
	m_object->SetActive(true);
	EXPECT_FLOAT_EQ(m_bulb->LocalScale().x, 2);
}

TEST_F(AnimatorTest, PosesCountFromRestAndBlendIntoEachOther) {
	m_bulb->SetLocalPosition({10, 0, 3});
	m_animator->poses = true;
	m_animator->blend = 0.5f;
	const char *poses = "clip Rest\n"
						"clip Up\n\tBulb\n\t\tposition: 0 = 0, 4\n\t\tactive: 0 = no\n"
						"clip Roll\n\tBulb\n\t\trotation: 0 = 0 | 1 = 350\n";
	m_animator->SetAnimation(
		static_cast<Animation *>(Resources::Add("animation", std::make_unique<Animation>("Poses", poses)).Get()));
	m_animator->Play("Up");
	EXPECT_FALSE(m_bulb->IsActive());
	Run(0.25f);
	// Up adds 4 to the resting y of 0, and half of the blend is over, which makes 2. Being active
	// can't blend and switches at once.
	EXPECT_NEAR(m_bulb->LocalPosition().y, 2, 0.001);

	// Cut short, it goes back from where it is.
	m_animator->Play("Roll");
	EXPECT_TRUE(m_bulb->IsActive());
	Run(0.25f);
	// Roll says nothing of the position, so it blends from 2 back to rest and is halfway, at 1.
	EXPECT_NEAR(m_bulb->LocalPosition().y, 1, 0.001);
	Run(1);
	EXPECT_EQ(m_bulb->LocalPosition(), Vec3(10, 0, 3));

	// It ends its turn by the short way.
	m_animator->Play("Rest");
	Run(0.25f);
	// 350 degrees are -10, and half the way to 0 is -5; the long way would show 175.
	EXPECT_NEAR(Degrees(*m_bulb), -5, 0.01);
}

TEST_F(AnimatorTest, OutOfViewItMovesNothingButKeepsTime) {
	m_animator->restsWith = m_object->Add<SpriteRenderer>();
	m_animator->SetTrigger("Tap");
	// There is no camera, so nothing is in view: Flash passes in 1 second, calling its operations
	// but moving nothing, and Idle runs for the other 0.5.
	Run(1.5f);
	EXPECT_EQ(m_bulb->LocalPosition().y, 0);
	EXPECT_THAT(m_lamp->heard, ElementsAre("half", "over"));
	SceneObject::Create("Eye")->Add<Camera>();
	Run(0.25f);
	// Idle went on unseen: 0.5 + 0.25 seconds in, the scale is 1 + 2 * 0.75 = 2.5.
	EXPECT_FLOAT_EQ(m_bulb->LocalScale().x, 2.5f);
}

TEST_F(AnimatorTest, MistakesAreNamedWithTheirLine) {
	for (auto [text, message] : std::vector<std::pair<const char *, const char *>>{
			 {"", "no clip"},
			 {"clip A\n\tlenght: 2", "line 2: a clip has no \"lenght\""},
			 {"clip A\n\ton Bounce\n\t# A body\n\tBody\n\t\tscale: 0 = 1, 1",
			  "line 2: nothing stands below \"on Bounce\""},
			 {"clip A\n\t.\n\t\tscale: 1, 1", "line 3: a key is written"},
			 {"clip A\n\t.\n\t\tscale: 1 = 1, 1 | 0 = 1, 1", "not in order"},
			 {"clip A\n\t.\n\t\tscale: 0 = 1", "line 3: \"scale\" needs two numbers"},
			 {"clip A\n\tthen: B", "no clip B"},
			 {"clip A\n\t\tscale: 0 = 1, 1", "line 2: this line belongs"}}) {
		try {
			// Reading happens in the constructor, which must throw; getting past it is the
			// failure.
			Animation("Broken", text);
			ADD_FAILURE() << "\"" << text << "\" was read";
		} catch (const FieldError &error) {
			EXPECT_THAT(error.what(), testing::HasSubstr(message));
		}
	}
	// What doesn't fit the objects is left out; the rest plays.
	Ref<Animation> odd = static_cast<Animation *>(
		Resources::Add("animation",
					   std::make_unique<Animation>("Odd", "clip A\n\tNobody\n\t\tscale: 0 = 1, 1\n"
														  "\tBulb\n\t\tLamp.size: 0 = 1\n\t\tscale: 0 = 7, 7"))
			.Get());
	m_animator->SetAnimation(odd);
	// The clip names an object and a field that don't exist. No step is run, as setting the
	// animation already shows the keys at 0.
	EXPECT_EQ(m_bulb->LocalScale().x, 7);
}

} // namespace
