// What widgets cost while nothing happens, and while they move.

#include "engine/core/Engine.h"
#include "engine/core/Template.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Graphics.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/TextureView.h"
#include "engine/widgets/UIRoot.h"
#include "support/Built.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

constexpr int WIDGETS = 9999;

// Rows of 100 widgets in one panel; each tenth is a short text. Counts what drawing takes up to the driver. The
// argument says how many of them move in each frame.
void FrameOf9999Widgets(benchmark::State &state) {
	Engine::Start({.dataFolder = "", .window = false, .sound = false});
	Ref<SceneObject> root = SceneObject::Create("Interface");
	root->Add<UIRoot>();
	Ref<Camera> camera = SceneObject::Create("Camera", root)->Add<Camera>();
	camera->orthographicSize = 1;
	Ref<SceneObject> panel = SceneObject::Create("Panel", root);
	panel->Add<Panel>();
	Texture texture("White", Picture{1, 1, {255, 255, 255, 255}});
	std::vector<Ref<SceneObject>> widgets;
	for (int i = 0; i < WIDGETS; i++) {
		Ref<SceneObject> object = SceneObject::Create("Widget", panel);
		object->SetLocalPosition({float(i % 100) * 12 - 600, float(i / 100) * 12 - 600});
		if (i % 10 == 0) {
			object->Add<Label>()->SetText("12");
		} else {
			Ref<TextureView> view = object->Add<TextureView>();
			view->SetTexture(&texture);
			view->SetSize({10, 10});
		}
		widgets.push_back(object);
	}
	Graphics::Capture();
	Engine::Steps(3);
	float move = 0;
	for (auto _ : state) {
		move = move == 0 ? 3 : 0;
		for (int i = 0; i < state.range(0); i++)
			widgets[size_t(i)]->SetLocalPosition({float(i % 100) * 12 - 600 + move, float(i / 100) * 12 - 600});
		Engine::Step(1 / 60.0f);
		state.SetIterationTime(Graphics::LastFrame().seconds);
	}
	state.counters["draw calls"] = Graphics::LastFrame().drawCalls;
	state.counters["quads"] = Graphics::LastFrame().quads;
	Engine::Stop();
}
BENCHMARK(FrameOf9999Widgets)
	->ArgName("moving")
	->Arg(0)
	->Arg(1)
	->Arg(WIDGETS)
	->UseManualTime()
	->Iterations(100)
	->Unit(benchmark::kMicrosecond);

// A dialog with a header, a text, two buttons and a list comes and goes again, with a frame for each.
void OpenAndCloseADialog(benchmark::State &state) {
	Engine::Start({.dataFolder = BuiltData(), .picture = false, .sound = false});
	TemplateFile file(R"(
template BenchDialog like DialogPanel
	object Header like Header
	object Text like BodyText
		Label
			text: 声音、音乐和通知都可以在这里打开或关闭。 Changes count at once.
	object Close like CloseBox
	object Yes like Button_Green
	object No like Button_Red
	object List like ScrollArea
)",
					  "bench");
	Ref<Template> dialog = Resources::Add("template", file.Read("BenchDialog")).As<Template>();
	Ref<SceneObject> root = Instantiate("UIRoot");
	Ref<SceneObject> panel = SceneObject::Create("Panel", root);
	panel->Add<Panel>();
	state.counters["widgets"] = double(Instantiate(dialog, panel)->GetAllBelow<Widget>().size());
	for (auto _ : state) {
		Ref<SceneObject> shown = Instantiate(dialog, panel);
		Engine::Step(1 / 60.0f);
		Destroy(shown);
		Engine::Step(1 / 60.0f);
	}
	Engine::Stop();
}
BENCHMARK(OpenAndCloseADialog)->Unit(benchmark::kMicrosecond);

} // namespace
