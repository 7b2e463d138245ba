/*
 * Starts the engine without window, sound or data folder, and builds a small interface in it: a
 * root, a camera that sees the interface layer, and a panel for the widgets. Tests add widgets
 * under root, then call Touch or Tap, which feed the input and step the engine so that widgets
 * react. The engine is one for the whole program, so it is stopped after each test.
 */
#pragma once

#include "engine/core/Engine.h"
#include "engine/core/Layers.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/UIRoot.h"
#include "engine/widgets/Widget.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

// An interface with one panel, on a screen that is 1440 pixels high: a layout unit is a pixel.
class WidgetFixture : public testing::Test {
protected:
	static constexpr int WIDTH = 1920, HEIGHT = 1440;

	explicit WidgetFixture(bool picture = false) {
		using namespace engine;
		Engine::Start(
			{.dataFolder = "", .width = WIDTH, .height = HEIGHT, .picture = picture, .window = false, .sound = false});
		Ref<SceneObject> top = SceneObject::Create("Interface");
		top->SetLayer(Layers::INTERFACE);
		top->Add<UIRoot>();
		Ref<Camera> camera = SceneObject::Create("Camera", top)->Add<Camera>();
		camera->orthographicSize = 1;
		// A bit for each layer; objects on other layers aren't drawn by this camera.
		camera->layers = 1u << Layers::INTERFACE;
		root = AddPanel(top)->Object();
	}
	~WidgetFixture() override { engine::Engine::Stop(); }

	engine::Ref<engine::Panel> AddPanel(engine::Ref<engine::SceneObject> parent) {
		engine::Ref<engine::SceneObject> object = engine::SceneObject::Create("Panel", parent);
		object->SetLayer(engine::Layers::INTERFACE);
		return object->Add<engine::Panel>();
	}

	// With its middle at that place in the parent.
	template <class T = engine::Widget>
	engine::Ref<T> Add(engine::Ref<engine::SceneObject> parent, engine::Vec2 place, engine::Vec2 size) {
		engine::Ref<engine::SceneObject> object = engine::SceneObject::Create("Widget", parent);
		object->SetLocalPosition(engine::Vec3(place));
		engine::Ref<T> widget = object->Add<T>();
		widget->SetSize(size);
		return widget;
	}

	// Places count from the middle of the screen, as widgets do.
	static void Touch(engine::TouchPhase phase, engine::Vec2 place, int finger = 0) {
		// Input counts from a corner, so half the screen is added: the middle, {0, 0}, becomes
		// {960, 720}. The step lets widgets see this phase before the next one arrives.
		engine::Input::FeedTouch(finger, phase, place + engine::Vec2{WIDTH / 2, HEIGHT / 2});
		engine::Engine::Step(1 / 60.0f);
	}
	static void Tap(engine::Vec2 place) {
		Touch(engine::TouchPhase::Began, place);
		Touch(engine::TouchPhase::Ended, place);
		// One frame more, for what follows after the finger is lifted.
		engine::Engine::Step(1 / 60.0f);
	}

	engine::Ref<engine::SceneObject> root;
};
