// How board objects lean, slide, flash and turn, what flies and glitters over them, and how their pictures fit a
// widget.

#include "app/Game.h"
#include "board/grid/Cell.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Template.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/input/Colliders.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/widgets/UIRoot.h"
#include "engine/widgets/Widget.h"
#include "support/DrawnBoard.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/motion/Component_BaseAnimTween.h"
#include "ui/motion/Component_BurstToTarget.h"
#include "ui/motion/FacingFlips.h"
#include "ui/motion/Flasher.h"
#include "ui/motion/ObjectAnim.h"
#include "ui/motion/ParticleManager.h"
#include "ui/motion/Tween.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using engine::Ref;
using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Registers each entry under its own kind, so that a later Instantiate or a lookup by name finds
// it as if it had been loaded from a file.
void AddTemplates(const std::string &text) {
	engine::TemplateFile file(text, "test");
	for (const auto &entry : file.Entries())
		engine::Resources::Add(entry.kind, file.Read(entry.name));
}

// A picture of 1 x 2 units, held by its middle.
Ref<engine::Sprite> TallSprite() {
	// The static owns the picture and outlives the call, because the caller gets only a reference.
	// A second call destroys the picture that the first one gave.
	static std::unique_ptr<engine::Sprite> sprite;
	sprite = engine::Sprite::FromTexture("Tall", std::make_unique<engine::Texture>("Tall", 100, 200));
	return sprite.get();
}

} // namespace

// The partner stands two squares to the right of the owner, so its lean must point left, along the
// line between the two. Its idle bobbing has to give way to the lean and come back later.
TEST(ObjectMotion, APartnerLeansAndComesToRestAgain) {
	DrawnBoard board(". . . .\na . a .\n");
	Ref<DrawnObject> owner = board.Thing(0, 0), partner = board.Thing(2, 0);
	Ref<Component_BaseAnimTween> idle = partner->Object()->Add<Component_BaseAnimTween>();
	partner->m_baseAnimComponent = idle;
	idle->m_TweenPosY = 0.1f;
	idle->m_animTimePos = 1;
	// Two seconds at 60 frames each, so that whatever the things do on arriving is over before the
	// lean is measured.
	board.Run(120);
	Ref<SceneObject> target = partner->m_localPositionAnimTarget;

	ObjectAnim::PlayPotentialMatch(owner, partner, MetaCell());
	board.Run(30);
	// The lean is measured on the inner object that carries the picture, against its place at
	// rest. The root stays on its square, so the direction can be taken from the two roots.
	Vec2 lean = target->LocalPosition().XY() - partner->m_originalPosition.XY();
	EXPECT_NEAR(lean.Length(), 0.4f, 0.001f);
	EXPECT_NEAR(Distance(lean.Normalized(), (owner->Position2D() - partner->Position2D()).Normalized()), 0, 0.001f);
	EXPECT_NEAR(partner->Object()->LocalScale().x, 1.15f * partner->m_restingScale.x, 0.001f);

	ObjectAnim::StopPotentialMatch(partner);
	board.Run(13);
	// Compared exactly, not nearly: coming back must end on the stored place and scale, or small
	// errors would add up from one lean to the next.
	EXPECT_EQ(target->LocalPosition(), partner->m_originalPosition);
	EXPECT_EQ(partner->Object()->LocalScale(), partner->m_restingScale);
	// Three seconds, and five frames at rest.
	board.Run(180);
	// 13 + 180 = 193 frames after the stop there is still no tween on the target. Six frames later
	// the idle one runs again, and just once, however often it was interrupted.
	EXPECT_EQ(engine::Tweens::Count(target), 0);
	board.Run(6);
	EXPECT_EQ(engine::Tweens::Count(target, "BaseAnimTween"), 1);

	// What stands where the merge will be doesn't lean.
	ObjectAnim::PlayPotentialMatch(partner, partner, MetaCell());
	// Owner and partner are the same here, so the way between them has length zero. Dividing by
	// that length would give a place that is not a number, which no later tween could repair.
	board.Run(30);
	EXPECT_TRUE(std::isfinite(target->LocalPosition().x));
	EXPECT_THAT(board.Reports(), IsEmpty());
}

TEST(ObjectMotion, PushedThingsSlideAsideAndBack) {
	DrawnBoard board(". . . .\n. a b .\n");
	Ref<DrawnObject> pushed = board.Thing(1, 0);
	board.Run(120);
	// How far the thing is from its place at rest. The lambda reads the place afresh at each call,
	// so it can be used before and after the same push.
	auto way = [&] { return (pushed->m_localPositionAnimTarget->LocalPosition() - pushed->m_originalPosition).XY(); };
	// The thing stands in column 1, so the squares in columns 0 and 2 push it from either side.
	for (int side : {0, 2}) {
		ObjectAnim::PlayPushed(pushed, MetaCell(side, 0, 1, 1));
		board.Run(19);
		// The side is asked of the grid and not written down, so this holds the animation to the
		// same rule that the grid uses for left and right.
		Vec2 expected = pushed->m_metaCell.OverlapsLeftwardOn(MetaCell(side, 0, 1, 1)) ? ObjectAnim::pushLeft()
																					   : ObjectAnim::pushRight();
		EXPECT_NEAR(Distance(way(), expected), 0, 0.0001f);
		ObjectAnim::StopPushed(pushed);
		board.Run(13);
		EXPECT_EQ(way(), Vec2());
	}
}

// A push and an idle bob both move the same inner object. After the push the bob must swing around
// the old resting place, not around wherever the push left the thing.
TEST(ObjectMotion, WhatBobsAndSwaysGoesOnAfterAPush) {
	DrawnBoard board(". . . .\n. a b .\n");
	Ref<DrawnObject> pushed = board.Thing(1, 0);
	Ref<Component_BaseAnimTween> idle = pushed->Object()->Add<Component_BaseAnimTween>();
	pushed->m_baseAnimComponent = idle;
	// One value for three fields: it rises by 0.5 units, and both the rise and the sway take half
	// a second.
	idle->m_TweenPosY = idle->m_animTimePos = idle->m_animTimeRot = 0.5f;
	idle->m_TweenRot = 3;
	board.Run(300);
	ObjectAnim::PlayPushed(pushed, MetaCell(0, 0, 1, 1));
	board.Run(20);
	ObjectAnim::StopPushed(pushed);
	board.Run(20);
	// Both start outside the range that the bob can reach, so the first frame replaces them.
	float lowest = 1, highest = -1;
	// 60 frames are one second, enough for half a second up and half a second down. Both ends of
	// the bob are therefore seen, wherever in it the loop begins.
	for (int frame = 0; frame < 60; frame++) {
		board.Run(1);
		Vec3 way = pushed->m_localPositionAnimTarget->LocalPosition() - pushed->m_originalPosition;
		// The push went sideways and the bob goes up, so anything left in x would come from the
		// push.
		EXPECT_NEAR(way.x, 0, 0.0001f);
		lowest = std::min(lowest, way.y);
		highest = std::max(highest, way.y);
	}
	EXPECT_NEAR(lowest, 0, 0.01f);
	EXPECT_NEAR(highest, 0.5f, 0.01f);
}

// Each punch changes the scale. If a new one began from the scale that a running one had reached,
// the thing would end up bigger or smaller than it was.
TEST(ObjectMotion, PunchesDontPileUp) {
	DrawnBoard board("a .\n");
	board.Run(120);
	Ref<DrawnObject> thing = board.Thing(0, 0);
	ObjectAnim::PlayGrabbed(thing);
	ObjectAnim::PlayNewObjectAppear(thing);
	ObjectAnim::PlayHitBoundary(thing);
	// Three punches were asked for in a row, and one tween is left: a new punch takes the place of
	// the old.
	EXPECT_EQ(engine::Tweens::Count(thing->Object()), 1);
	board.Run(5);
	EXPECT_NE(thing->Object()->LocalScale(), thing->m_restingScale);
	// Stopped in the middle of a punch, the thing must go back to its resting scale at once, with
	// no frame run in between.
	Tween::StopTweensOn(thing);
	EXPECT_EQ(engine::Tweens::Count(thing->Object()), 0);
	EXPECT_TRUE(thing->AtOriginalLocalTransform());
}

TEST(ObjectMotion, AFlashEndsAsItBegan) {
	DrawnBoard board(".\n");
	Ref<SceneObject> object = SceneObject::Create("Lamp");
	Flasher::FlashWhite(object);
	EXPECT_FALSE(Flasher::IsFlashing(object)) << "there is nothing to see";
	Ref<engine::SpriteRenderer> sprite = object->Add<engine::SpriteRenderer>();
	// Kept so that the end can be compared with the very same material, not with one that merely
	// looks like it.
	Ref<engine::Material> before = sprite->SharedMaterial();
	Flasher::FlashWhite(object);
	EXPECT_EQ(HSV::ExtractFrom(sprite->SharedMaterial(), true), HSV::BrightWhite);
	board.Run(5);
	Flasher::NudgeHue(object, true);
	// The second flash came while the first was still running. It takes over the Flasher that is
	// there, as two of them would each put back what they found, and one would find the other's
	// colours.
	EXPECT_EQ(object->GetAll<Flasher>().size(), 1);
	EXPECT_LT(HSV::ExtractFrom(sprite->SharedMaterial(), true).V, 7);
	board.Run(5);
	// The colours are back to normal here, and one frame later the shared material itself is back
	// in place.
	EXPECT_EQ(HSV::ExtractFrom(sprite->SharedMaterial(), false), HSV());
	board.Run(1);
	EXPECT_EQ(sprite->SharedMaterial(), before);
	EXPECT_FALSE(Flasher::IsFlashing(object));
}

// The turn goes at 15 degrees a frame. Six frames give 90, two frames back give 90 - 30 = 60, and
// the 120 that are left to 180 need eight of the nine frames. The whole way back needs twelve of
// the thirteen.
TEST(ObjectMotion, ThingsFaceTheWayTheyMove) {
	DrawnBoard board(".\n");
	Ref<SceneObject> object = SceneObject::Create("Bird");
	Ref<HwRotator> rotator = object->Add<HwRotator>();
	board.Run(1);
	// The object jumps once and then stands still while the frames run, so a turn that has begun
	// must go on without further movement.
	auto move = [&](float x, int frames) {
		object->SetPosition(object->Position() + Vec3(x, 0, 0));
		board.Run(frames);
		return object->LocalRotation().ToDegrees().y;
	};
	EXPECT_NEAR(move(0.1f, 6), 90, 0.01f);
	EXPECT_NEAR(move(-0.1f, 2), 60, 0.01f) << "it turns back in mid-turn";
	EXPECT_NEAR(move(0.1f, 9), 180, 0.01f);
	EXPECT_FALSE(rotator->InTheMiddleOfAFlip());
	// Standing still is no reason to turn: it keeps facing the way it last went.
	EXPECT_NEAR(move(0, 9), 180, 0.01f);
	EXPECT_NEAR(move(-0.1f, 13), 0, 0.01f);
}

TEST(ObjectMotion, AFlightCurvesToItsTarget) {
	DrawnBoard board("a . . .\n");
	Ref<DrawnObject> flier = DrawnObject::Create("a");
	Ref<Component_BurstToTarget> flight = flier->Object()->Add<Component_BurstToTarget>();
	Ref<SceneObject> target = SceneObject::Create("Target");
	target->SetPosition({3, 1, 0});
	// The last number is the top speed in units a second, which the loop below holds each frame
	// to: 4 / 60, or about 0.067 units.
	flight->Init(target, {0, 0}, -0.2f, 0.2f, 100, 4);
	int frames = 0;
	// The straight way from the origin is about 3.16 units, so at least 48 frames at top speed.
	// 120 leave room for the curve, and end the loop if the flight circles its target for good.
	for (; frames < 120 && !flight->ReachedTarget(); frames++) {
		Vec2 before = flier->Position2D();
		board.Run(1);
		EXPECT_LE(Distance(before, flier->Position2D()), 4 / 60.0f + 0.001f);
		// The ten frames of the pause aren't counted in the loop. The flag is global, so it must
		// be cleared again before the flight goes on.
		if (frames == 10) {
			Game::PausedByPlayer = true;
			before = flier->Position2D();
			board.Run(10);
			EXPECT_EQ(flier->Position2D(), before);
			Game::PausedByPlayer = false;
		}
	}
	EXPECT_LT(frames, 120);
	flight->SetNewTarget(nullptr);
	EXPECT_THAT(board.Reports(), ElementsAre("BurstToTarget Component got null as a target in SetNewTarget()"));
}

TEST(Effects, GoOnUntilTheyAreEnded) {
	DrawnBoard board("a .\n");
	// Glitter runs until it is removed. Puff gives one burst after half a second, whose particles
	// live 0.2 seconds. Long would run on, but has a limit of one second.
	AddTemplates("template Glitter\n\tParticleSystem\n"
				 "template Puff\n\tParticleSystem\n\t\tloop: no\n\t\trate: 0\n\t\tbursts: 0.5 3\n\t\tlifetime: 0.2\n"
				 "\tComponent_ParticleAutoKill\n"
				 "template Long\n\tParticleSystem\n\tComponent_ParticleAutoKill\n\t\tm_useTimeout: yes\n"
				 "\t\tm_timeToLive: 1\n");
	Ref<DrawnObject> thing = board.Thing(0, 0);
	Ref<SceneObject> effect = ParticleManager::AddLoopedParticlesTo("Glitter", thing);
	EXPECT_EQ(effect->Parent(), thing->m_localPositionAnimTarget->Parent());
	// A second one of the same name on the same thing isn't made. The caller gets the one that is
	// running, and the mistake is reported.
	EXPECT_EQ(ParticleManager::AddLoopedParticlesTo("Glitter", thing), effect);
	EXPECT_THAT(board.Reports(), ElementsAre(HasSubstr("Trying to add duplicate particle system Glitter to ")));

	// Destroyed behind the manager's back, so the manager still has an entry for it. That entry
	// mustn't count as a duplicate.
	engine::DestroyNow(effect);
	EXPECT_TRUE(ParticleManager::AddLoopedParticlesTo("Glitter", thing)) << "one that is gone may begin again";
	ParticleManager::RemoveLoopedParticlesFrom("Glitter", thing, true);
	// Reading the reports also empties them, so the duplicate from above doesn't show up again
	// here.
	EXPECT_THAT(board.Reports(), IsEmpty());
	// Nothing is left to remove. The last argument decides whether that is worth a report: false
	// keeps quiet, true complains, as the next removal does.
	ParticleManager::RemoveLoopedParticlesFrom("Glitter", thing, false);
	EXPECT_THAT(board.Reports(), IsEmpty());
	ParticleManager::RemoveLoopedParticlesFrom("Glitter", "key", true);
	EXPECT_THAT(board.Reports(),
				ElementsAre("Trying to remove particle system Glitter with key: key, but none was found."));

	// Those that end by themselves: not before they have begun, and not later than they may.
	Ref<SceneObject> puff = engine::Instantiate("Puff"), longOne = engine::Instantiate("Long");
	// 40 frames are 0.67 seconds. The burst of Puff came at 0.5 and lives until 0.7, so it must
	// still be there. Ending it for want of particles in its first frames would have lost the
	// burst.
	board.Run(40);
	EXPECT_TRUE(puff);
	EXPECT_TRUE(longOne);
	// 65 frames in all, or 1.08 seconds: just past the limit of Long.
	board.Run(25);
	EXPECT_FALSE(longOne);
	board.Run(300);
	EXPECT_FALSE(puff);
}

TEST(ObjectIcon, FillsItsAreaHoweverOftenItIsFitted) {
	DrawnBoard board("a .\n");
	AddTemplates(
		"template UI\n\tUIRoot\n\tobject Camera\n\t\tCamera\n\t\t\tsize: 1\n\t\t\tlayers: Interface\n"
		"\tobject Frame\n\t\tWidget\n\t\tBoxCollider\n\t\t\tsize: 200, 300\n\t\tComponent_Lumo_DrawnObjectIcon\n"
		"\t\t\tm_drawInFrontOf: .\n");
	Ref<SceneObject> frame = engine::Instantiate("UI")->Find("Frame");
	Ref<Component_Lumo_DrawnObjectIcon> icon = frame->Get<Component_Lumo_DrawnObjectIcon>();
	EXPECT_EQ(icon->PrefabNameOfDrawnObject(), "");

	Ref<DrawnObject> shown = DrawnObject::CreateIcon_ForLumo("a", icon, false);
	shown->Object()->GetOrAdd<engine::SpriteRenderer>()->sprite = TallSprite();
	Ref<engine::ParticleSystem> sparks = shown->Object()->Add<engine::ParticleSystem>();
	// With this scaling the sparks don't simply follow the icon's size, so fitting has to change
	// their start size as well.
	sparks->scaling = engine::ParticleScaling::Local;
	auto size = [&] {
		// The fitting happens in the frames after a change, so the bounds are read only after
		// these.
		board.Run(2);
		Vec3 inWorld = shown->Object()->Get<engine::SpriteRenderer>()->WorldBounds().Size();
		// The factor 720 turns world units into the widget's units, and rounding lets the sizes be
		// compared exactly.
		return Vec2(std::round(inWorld.x * 720), std::round(inWorld.y * 720));
	};
	// The area is 200 x 300 and the picture 1 x 2. The height is reached first, so it is 300 high
	// and 150 wide.
	EXPECT_EQ(size(), Vec2(150, 300)) << "twice as high as wide";
	float sparkSize = sparks->startSize.max;
	// Each round must start from the original size. If a scale were applied to the last result,
	// the second round would give about 38 x 75 and a quarter of the spark size.
	for (int i = 0; i < 5; i++) {
		icon->SetIconScale(0.5f);
		EXPECT_EQ(size(), Vec2(75, 150));
		EXPECT_NEAR(sparks->startSize.max, sparkSize / 2, 0.0001f);
	}
	EXPECT_EQ(icon->PrefabNameOfDrawnObject(), "a");

	// Only what was made as a picture is taken.
	icon->AttachDrawnObject(board.Thing(0, 0), true);
	board.Run(2);
	// The old picture goes although the new one is refused, so the icon ends up empty.
	EXPECT_FALSE(shown);
	EXPECT_FALSE(icon->HasDrawnObject());
	EXPECT_THAT(board.Reports(), ElementsAre(HasSubstr("it isn't in the Icon state")));
}
