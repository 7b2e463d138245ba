// What the canvas of the privacy dialogs costs while nobody looks at it.

#include "compliance/data_policy/GDPRDialogController.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/Graphics.h"
#include "framework/HwServices.h"
#include "framework/HwUtils.h"
#include "support/Journey.h"

#include <benchmark/benchmark.h>

#include <algorithm>

using engine::Ref;

namespace {

// Checks what the privacy canvas costs once its dialog is closed, and whether it piles up over
// scene changes. The first benchmark times frames of the map with the canvas hidden, then destroys
// it to see how many draw calls go with it. The second enters a level and returns repeatedly, then
// counts the canvases and notifiers that are left.
void HiddenPrivacyCanvas(benchmark::State &state) {
	Journey journey({.place = "map", .tips = false, .isDrawn = true});
	HwServices::GetGDPRService()->ShowPrivacyPolicySettings();
	Tap("PrivacySettingsDialog/Close");
	Ref<engine::SceneObject> canvas = engine::Scenes::FindAll<GDPRDialogController>(true).at(0)->Object();
	for (auto _ : state)
		Journey::Run(Journey::FRAME);
	auto isRunning = [](Ref<engine::Component> component) { return component->IsActiveAndEnabled(); };
	state.counters["running components"] =
		double(std::ranges::count_if(canvas->GetAllBelow<engine::Component>(true), isRunning));
	engine::Graphics::Capture();
	// Kept now, because LastFrame tells of the second capture later. With 45 calls before and 43
	// after, the canvas accounts for 2.
	int drawCalls = engine::Graphics::LastFrame().drawCalls;
	engine::DestroyNow(canvas);
	Journey::Run(Journey::FRAME);
	engine::Graphics::Capture();
	state.counters["draw calls of the map"] = drawCalls;
	state.counters["draw calls"] = drawCalls - engine::Graphics::LastFrame().drawCalls;
}
BENCHMARK(HiddenPrivacyCanvas)->Iterations(5)->Unit(benchmark::kMillisecond);

// The notifier's event takes no listener twice, so it has one when it has any.
void PrivacyCanvasOverScenes(benchmark::State &state) {
	Journey journey({.place = "map", .tips = false});
	for (auto _ : state) {
		journey.Enter("Level_Start_1");
		journey.LeaveForMap();
	}
	auto notifiers = engine::Scenes::FindAll<ApplicationPauseNotifier>(true);
	// Counted after all the rounds, so a canvas added by each scene change would show up here as a
	// growing number.
	state.counters["canvases"] = double(engine::Scenes::FindAll<GDPRDialogController>(true).size());
	state.counters["notifiers"] = double(notifiers.size());
	if (notifiers.empty() || notifiers[0]->OnApplicationPauseStatus.IsEmpty())
		state.SkipWithError("Nobody hears of a pause any more.");
}
BENCHMARK(PrivacyCanvasOverScenes)->Iterations(25)->Unit(benchmark::kMillisecond);

} // namespace
