#include "engine/core/Component.h"
#include "engine/core/Description.h"
#include "engine/widgets/TouchListener.h"

// Lies on an ad that is drawn among the game's own widgets. No scene has such an ad.
class NativeAdClickHandler final : public engine::Component, public engine::TouchListener {
public:
	// The press is taken and goes no further, for the ad's network counts the click itself.
	void OnPress(bool) override {}

	static void Describe(engine::Description<NativeAdClickHandler> &) {}
};
REGISTER_COMPONENT(NativeAdClickHandler)
