// What a frame of the camp costs with a button in every place of the HUD, against one without any places.

#include "../level/LargeCamp.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "support/Journey.h"

#include <benchmark/benchmark.h>

#include <algorithm>

// Of the whole program; bench/board/TouchBench.cpp counts them.
extern size_t s_allocations;

namespace {

using engine::Ref;
using engine::SceneObject;

struct Frame {
	double microseconds;
	size_t allocations;
};

// The middle one of 120 frames, by this thread's work: the board has a little to do now and then.
Frame MeasureFrames() {
	Journey::Run(0.5f);
	std::vector<double> times(120);
	std::vector<size_t> allocations(times.size());
	for (size_t i = 0; i < times.size(); i++) {
		size_t before = s_allocations;
		times[i] = WorkOfAFrame() * 1000;
		allocations[i] = s_allocations - before;
	}
	std::ranges::sort(times);
	std::ranges::sort(allocations);
	return {times[times.size() / 2], allocations[times.size() / 2]};
}

// The frames are stepped, not drawn.
void CampHudAtRest(benchmark::State &state) {
	Journey journey({.place = "Level_Home", .tips = false});
	journey.Run(6, 0.1f);
	std::vector<Ref<SceneObject>> added = {engine::Scenes::Find("Camera/Backdrop")};
	Ref<SceneObject> hud = engine::Scenes::Find("Interface/HUD");
	for (size_t i = 0; i < hud->ChildCount(); i++) {
		if (!hud->Child(i)->Name().starts_with("Place_"))
			continue;
		added.push_back(hud->Child(i));
		engine::Instantiate("HudButton_Discovery", hud->Child(i))->SetActive(true);
	}
	for (auto _ : state) {
		// The two take turns and the middle pair counts, so that a busy moment of the machine falls on neither.
		auto measure = [&](bool isFilled) {
			for (const Ref<SceneObject> &object : added)
				object->SetActive(isFilled);
			return MeasureFrames();
		};
		std::vector<std::pair<Frame, Frame>> pairs(21);
		for (auto &pair : pairs)
			pair = {measure(true), measure(false)};
		std::ranges::sort(pairs, {}, [](auto &pair) { return pair.first.microseconds / pair.second.microseconds; });
		auto [filled, bare] = pairs[pairs.size() / 2];
		state.counters["filled_us"] = filled.microseconds;
		state.counters["ratio"] = filled.microseconds / bare.microseconds;
		state.counters["allocations"] = double(filled.allocations);
		state.counters["allocations_bare"] = double(bare.allocations);
	}
}
BENCHMARK(CampHudAtRest)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
