#pragma once

#include "engine/core/Component.h"
#include "engine/widgets/TouchListener.h"

// Takes the fingers on an island of the map. A tap opens the place, and a drag moves the map, for unlike a button this
// leaves the finger to the camera.
class MapPlaceTouch : public engine::Component, public engine::TouchListener {
public:
	static void Describe(engine::Description<MapPlaceTouch> &d);

private:
	void Update() override;
	void OnClick() override;
	// No click follows a drag that a listener wants.
	bool WantsDrag(engine::Vec2 way) const override { return true; }
	float DistanceOfSign(engine::Vec2 point) const;
};
