// What running offers cost: writes while they count down, frames while their services are silent, and leaks.

#include "../level/LargeCamp.h"
#include "ads_crm/offers/CRMOfferManagementService.h"
#include "engine/files/Files.h"
#include "engine/graphics/Texture.h"
#include "engine/widgets/TextureView.h"
#include "framework/EventDispatcher.h"
#include "framework/HwServices.h"
#include "platform/local/LoopbackServer.h"
#include "support/SceneCount.h"
#include "support/services/Offers.h"

namespace {

// Five offers run on the map while it lives. The first has a picture.
struct FiveOffers {
	// Leaves the camp for the map, then assigns ids made of the name and a number, such as
	// "counted0" to "counted4".
	explicit FiveOffers(const std::string &name) {
		Game_().LeaveForMap();
		for (int i = 0; i < 5; i++)
			AssignOffer(name + std::to_string(i), i == 0 ? R"({"Picture": "Offer_Garden"})" : "{}");
		CloseOfferDialogs();
	}
	// Expires whatever RunningOffers lists, not just the five assigned here, so another offer that
	// should go on running must not share this object's life.
	~FiveOffers() {
		for (const std::string &id : RunningOffers())
			HwServices::GetCRMOfferService()->ExpireOffer(id);
	}
};

// Runs the game for a short stretch in each iteration and compares the stored preferences before
// and after it.
void OffersCountDown(benchmark::State &state) {
	FiveOffers offers("counted");
	auto stored = [] {
		return engine::Files::Read(engine::Files::Join(engine::Files::DataFolder(), "preferences.json")).value();
	};
	int writes = 0;
	for (auto _ : state) {
		std::string before = stored();
		Journey::Run(1, 0.1f);
		// Adds at most one per iteration: two writes within one run count once, and a write that
		// leaves the same text counts as none.
		writes += stored() != before;
	}
	state.counters["offers"] = double(RunningOffers().size());
	state.counters["writes"] = writes;
}
BENCHMARK(OffersCountDown)->Unit(benchmark::kMillisecond)->Iterations(60);

void OffersWithSilentServices(benchmark::State &state) {
	EnterCamp(state);
	// Workers read the camp's files, so the number of frames wavers.
	auto fewestFrames = [] {
		// Starts at the largest value, so the first of the five entries replaces it.
		uint64_t fewest = UINT64_MAX;
		for (int i = 0; i < 5; i++) {
			Game_().LeaveForMap();
			// Taken after leaving for the map, so that only the frames of entering the camp count.
			uint64_t start = engine::Clock::FrameCount();
			Game_().Enter(CAMP);
			fewest = std::min(fewest, engine::Clock::FrameCount() - start);
		}
		// As a double, the later difference may fall below zero; 40 less 42 frames gives -2
		// instead of wrapping round.
		return double(fewest);
	};
	auto setModes = [](const char *mode) {
		for (const char *service : {"parent_firm", "crm", "id_mapping", "game_backend"})
			LoopbackServer::SetMode(service, mode);
	};
	for (auto _ : state) {
		// The plain figure has to come before the offers exist, as it is what the second one is
		// compared with.
		double plain = fewestFrames();
		FiveOffers offers("silent");
		setModes("slow");
		state.counters["more frames"] = fewestFrames() - plain;
		setModes("");
		// The offers live until the end of this loop body, so they are still running while the
		// replies come in.
		Journey::AwaitReplies();
	}
}
BENCHMARK(OffersWithSilentServices)->Unit(benchmark::kMillisecond)->Iterations(1);

void OfferDialogOpens(benchmark::State &state) {
	using Service = CRMOfferManagementService;
	FiveOffers offers("opened");
	std::vector<double> objects, listeners;
	engine::Ref<engine::Texture> first;
	int otherTextures = 0;
	for (auto _ : state) {
		for (std::string id : {"opened0", "opened1"}) {
			Tap("OfferButton");
			Tap("OfferMenu/" + id);
			Journey::Run(0.3f, 0.1f);
			if (IsShown("Frame/Picture")) {
				engine::Ref<engine::Texture> shown = Shown("Frame/Picture")->Get<engine::TextureView>()->Texture_();
				// The first picture shown becomes the measure and adds 0; each later one adds 1 if
				// it is another texture object.
				otherTextures += shown != (first.WasSet() ? first : first = shown);
			}
			CloseOfferDialogs();
		}
		// The players of its sounds go when they are silent.
		Journey::Run(4, 0.5f);
		objects.push_back(double(CountSceneObjects()));
		listeners.push_back(EventDispatcher::EventListenerCountByType(Service::EVENT__OFFER_UPDATE) +
							EventDispatcher::EventListenerCountByType(Service::EVENT__OFFER_EXPIRE));
	}
	// Counts from the second iteration, so that what the first opening loads once is not taken for
	// a leak. This needs at least two iterations, since at(1) throws otherwise.
	state.counters["more objects"] = objects.back() - objects.at(1);
	state.counters["more listeners"] = listeners.back() - listeners.at(1);
	state.counters["more textures"] = otherTextures;
}
BENCHMARK(OfferDialogOpens)->Unit(benchmark::kMillisecond)->Iterations(100);

} // namespace
