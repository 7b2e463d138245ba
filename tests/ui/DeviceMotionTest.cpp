// What moves when the device is tilted or turned, and when the snow globe is shaken.

#include "support/Journey.h"

#include "board/looks/SnowGlobe.h"
#include "board/object/DrawnObject.h"
#include "creatures/book/DragonBookTabView.h"
#include "creatures/book/DragonBookView.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/input/Gyroscope.h"
#include "engine/widgets/SlidingTexture.h"
#include "level/land/Component_FogArea.h"
#include "support/Dragons.h"
#include "support/Tapping.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "world/camera/CameraManager.h"

#include <gmock/gmock.h>

#include <cmath>

using engine::Ref;
using engine::Vec2;
using engine::Vec3;
using testing::IsEmpty;

// Feeds touches, accelerations and rotation rates to the engine's input, lets a set number of
// frames pass, and measures how far things on the screen have moved. A fed reading stays in force
// until another replaces it, so the number of steps after it decides the result. The globe's
// flakes are measured frame by frame in local positions, at rest and then while a finger swings
// the globe to and fro. The islets, the victory's rays and the book's reflections are compared
// with exact distances, which hold only for the step lengths used here.
TEST(SnowGlobe, WhirlsUpWhenCarriedAndKeepsItsFlakes) {
	EmptyCamp camp;
	Ref<DrawnObject> globe = PutAtRest("Snow_Globe");
	TapThing(globe);
	auto flakes = globe->Object()->GetAllBelow<SnowGlobeSnowParticle>();
	ASSERT_FALSE(flakes.empty());
	// The longest way that a flake goes in one of the next frames.
	auto fastestFlake = [&](int frames, const std::function<void(int)> &move) {
		float fastest = 0;
		for (int frame = 0; frame < frames; frame++) {
			std::vector<Vec2> before;
			for (const auto &flake : flakes)
				before.push_back(flake->LocalPosition());
			move(frame);
			engine::Engine::Step(Journey::FRAME);
			for (size_t i = 0; i < flakes.size(); i++) {
				fastest = std::max(fastest, engine::Distance(before[i], flakes[i]->LocalPosition()));
				EXPECT_LT(engine::Distance(Vec2{}, flakes[i]->LocalPosition()), 100);
			}
		}
		return fastest;
	};
	camp.Run(2);
	EXPECT_LT(fastestFlake(60, [](int) {}), 3);

	Vec2 finger = OnScreen(globe->Object());
	auto drag = [&](int frame) {
		engine::Input::FeedTouch(1, frame ? engine::TouchPhase::Moved : engine::TouchPhase::Began,
								 finger + Vec2{80 * std::sin(float(frame) * 0.4f), 0});
	};
	EXPECT_GT(fastestFlake(60, drag), 30);
	TakePicture("snow-globe");
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(SnowGlobe, LiesUnderTheCampsFog) {
	Journey journey({.place = "Level_Home", .tips = false});
	// While the fog lies there, no snow is to be found. Only clearing it brings the globe, for
	// which up to 15 seconds are allowed.
	EXPECT_THAT(engine::Scenes::FindAll<SnowGlobeSnowSystem>(), IsEmpty());
	for (Ref<Component_FogArea> fog : engine::Scenes::FindAll<Component_FogArea>(true))
		fog->DEBUG_UnfogInstantly();
	EXPECT_TRUE(journey.Wait([] { return ThingsOf("Snow_Globe").size() == 1; }, 15));
}

TEST(DeviceMotion, TheFarIsletsFollowATiltWhileTheViewRests) {
	Journey journey({.tips = false});
	Ref<engine::SceneObject> islets = engine::Scenes::Find("Sea/FarIslets");
	// Gives the islets time to settle, so the tilt below starts from rest at zero.
	journey.Run(5);
	EXPECT_EQ(islets->LocalPosition(), Vec3());

	engine::Input::FeedAcceleration({0.4f, 0, 0});
	// The goal is half the tilt, 0.4 * 0.5 = 0.2. Five steps cover half the way, ten all of it,
	// and then the islets stand still.
	for (float shift : {0.1f, 0.2f, 0.2f}) {
		engine::Engine::Steps(5);
		EXPECT_NEAR(islets->LocalPosition().x, shift, 1e-4);
	}
	// Half of 3 would be 1.5, but the shift is held within 0.5 on each axis, in both directions.
	engine::Input::FeedAcceleration({3, -3, 0});
	engine::Engine::Steps(10);
	EXPECT_EQ(islets->LocalPosition(), Vec3(0.5f, -0.5f, 0));

	// They glide home when the view moves, and the way the device is held then is its new rest.
	Vec3 view = CameraManager::Instance->Object()->Position();
	CameraManager::Instance->CenterAt(view.x + 0.3f, view.y);
	ASSERT_TRUE(journey.Wait([&] { return islets->LocalPosition().x < 0.5f; }, 0.2f));
	// The wait ends at the first frame that moves them, so this is the first step of the way home:
	// from 0.5 to 0.35.
	EXPECT_NEAR(islets->LocalPosition().x, 0.35f, 1e-4);
	// No new reading is fed, so the device is still tilted as before. The islets reach zero all
	// the same.
	journey.Run(3);
	EXPECT_EQ(islets->LocalPosition(), Vec3());
}

TEST(DeviceMotion, ATurnMovesTheRaysAndTheReflectionOnlyWithAGyroscope) {
	for (bool hasGyroscope : {false, true})
		Live([&] {
			// A tenth of a second is one degree about each axis.
			auto turn = [&] {
				// Ten degrees a second, turned into radians, over two steps of 0.05 s. The rate is
				// set back to zero afterwards, or the turn would go on in later frames.
				if (hasGyroscope)
					engine::Input::FeedRotationRate(Vec3{10, 10, 10} * (1 / engine::RADIANS_TO_DEGREES));
				engine::Engine::Steps(2, 0.05f);
				if (hasGyroscope)
					engine::Input::FeedRotationRate({});
			};
			// Scales all the expected values: without a gyroscope they become 0, so the same
			// checks then demand that nothing moves.
			float degrees = hasGyroscope ? 1 : 0;
			EmptyCamp camp;
			// A turn before the popup shows must not count. Otherwise the light would be off by
			// two degrees' worth instead of one.
			turn();
			InLevel_UIEventHandler::Instance()->ShowVictoryAnimation("Hooray");
			ASSERT_TRUE(camp.Wait([] { return IsShown("Victory/Light"); }));
			turn();
			Ref<engine::SceneObject> light = Shown("Victory/Light");
			EXPECT_NEAR(light->LocalPosition().x, -2 * degrees, 1e-3);
			EXPECT_NEAR(light->LocalPosition().y, 2 * degrees, 1e-3);
			// One degree backwards reads as 359.
			EXPECT_NEAR(light->LocalRotation().ToDegrees().z, 359 * degrees, 1e-2);
			camp.Run(5);
			// Once the victory is over, nothing may keep the gyroscope running.
			EXPECT_FALSE(engine::Gyroscope::Enabled);

			Hatch("Dragon_Sharp_1_Root");
			Hatch("Dragon_Sharp_2_Root");
			InLevel_UIEventHandler::Instance()->ShowDragonBook();
			camp.Run(0.5f);
			Tap(Shown(DragonBookView::k_templateName)->Get<DragonBookView>()->GetTab("Chain/Dragon_Sharp")->Object());
			camp.Run(0.5f);
			turn();
			auto reflections = engine::Scenes::FindAll<engine::SlidingTexture>();
			// Without this the loop below could pass with nothing to check.
			ASSERT_GE(reflections.size(), 2u);
			for (Ref<engine::SlidingTexture> reflection : reflections) {
				// The texture slides by 0.02 for a degree, with opposite signs on the two axes.
				EXPECT_NEAR(reflection->TextureOffset().x, 0.02f * degrees, 1e-4);
				EXPECT_NEAR(reflection->TextureOffset().y, -0.02f * degrees, 1e-4);
			}
			TakePicture("book-reflection");
			EXPECT_THAT(camp.Reports(), IsEmpty());
		});
}
