/*
 * Covers the scene object that lends frames, pauses and coroutines to code that has no place in
 * the scene. Counters show how often each routine or listener ran, while the engine is stepped by
 * hand without picture, window or sound. Listeners change the lists during a pass, and at the end
 * the object itself is destroyed.
 */
#include "framework/SceneAttachment.h"

#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Scenes.h"

#include <gtest/gtest.h>

namespace {

engine::Routine Count(int *count) {
	while (true) {
		++*count;
		co_await engine::NextFrame{};
	}
}

TEST(SceneAttachmentTest, GivesServicesAPlaceInTheScene) {
	engine::Engine::Start({.picture = false, .window = false, .sound = false});
	int routine = 0;
	engine::RoutineHandle handle = SceneAttachment::AttachCoroutine(Count(&routine));
	// A routine runs up to its first wait inside AttachCoroutine, so this one counts once although
	// it is stopped at once. That makes 2.
	SceneAttachment::AttachCoroutine(Count(&routine)).Stop();
	EXPECT_EQ(engine::Scenes::FindAll<SceneAttachment>().size(), 1u);
	EXPECT_EQ(routine, 2);

	// Added twice, it is called once a frame; it may leave while it is called.
	int frames = 0;
	engine::Callback<> listener;
	listener = [&] {
		if (++frames == 2)
			SceneAttachment::GetInstance()->RemoveUpdateListener(listener);
	};
	SceneAttachment::GetInstance()->AddUpdateListener(listener);
	SceneAttachment::GetInstance()->AddUpdateListener(listener);
	engine::Engine::Steps(4);
	EXPECT_EQ(frames, 2);
	// 2 from the attaching and one for each of the 4 steps; the stopped routine adds nothing.
	EXPECT_EQ(routine, 6);
	SceneAttachment::KillCoroutine(handle);
	engine::Engine::Steps(1);
	EXPECT_EQ(routine, 6);

	// One that another removes is still called in that pass.
	int calls = 0;
	engine::Callback<> onFrame = [&] { calls++; };
	engine::Callback<bool> onPause = [&](bool) { calls += 10; };
	engine::Ref<SceneAttachment> attachment = SceneAttachment::GetInstance();
	attachment->AddUpdateListener([&] { attachment->RemoveUpdateListener(onFrame); });
	attachment->AddUpdateListener(onFrame);
	attachment->AddPauseListener([&](bool) { attachment->RemovePauseListener(onPause); });
	attachment->AddPauseListener(onPause);
	engine::Engine::Steps(2);
	engine::Engine::Pause(true);
	engine::Engine::Pause(false);
	// onFrame is called in the first step only, which gives 1, and onPause in the first pause
	// change only, which gives 10.
	EXPECT_EQ(calls, 11);

	engine::Ref<SceneAttachment> old = SceneAttachment::GetInstance();
	engine::DestroyNow(old->Object());
	// GetInstance brings a new object after the old one is gone, while references to the old one
	// turn false.
	EXPECT_TRUE(SceneAttachment::GetInstance());
	EXPECT_FALSE(old);
	engine::Engine::Stop();
}

} // namespace
