// What widgets cost while nothing happens, while they move, and when a dialog opens.

#include "engine/core/Engine.h"
#include "engine/core/Layers.h"
#include "engine/core/Template.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Texture.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/TextureView.h"
#include "engine/widgets/UIRoot.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

constexpr int WIDGETS = 9999;

// One panel of widgets in rows of 100; each tenth is a short text.
class BenchPanel {
public:
	BenchPanel() {
		Engine::Start({.dataFolder = "", .picture = false, .sound = false});
		root = SceneObject::Create("Interface");
		root->SetLayer(Layers::INTERFACE);
		root->Add<UIRoot>();
		panel = SceneObject::Create("Panel", root);
		panel->SetLayer(Layers::INTERFACE);
		panel->Add<Panel>();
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
	}
	~BenchPanel() { Engine::Stop(); }

	// As a camera does it, up to the graphics card.
	void Draw() {
		list.Reset(1u << Layers::INTERFACE, {{-2, -1}, {2, 1}}, 360);
		DrawSource::DrawAll(list);
		benchmark::DoNotOptimize(list.QuadCount());
	}

	Texture texture{"White", Picture{1, 1, {255, 255, 255, 255}}};
	DrawList list;
	Ref<SceneObject> root, panel;
	std::vector<Ref<SceneObject>> widgets;
};

// Argument: how many of them move in each frame.
void FrameOf9999Widgets(benchmark::State &state) {
	BenchPanel bench;
	for (int i = 0; i < 100; i++)
		bench.Draw();
	int frame = 0;
	for (auto _ : state) {
		frame++;
		for (int i = 0; i < state.range(0); i++)
			bench.widgets[size_t(i)]->SetLocalPosition({float(frame % 100), float(i)});
		Engine::Step(1 / 60.0f);
		bench.Draw();
	}
	state.counters["widgets"] = WIDGETS;
	state.counters["quads"] = double(bench.list.QuadCount());
}
BENCHMARK(FrameOf9999Widgets)->ArgName("moving")->Arg(0)->Arg(1)->Arg(WIDGETS)->Unit(benchmark::kMicrosecond);

} // namespace
