#pragma once

#include "engine/core/Component.h"
#include "engine/widgets/TouchListener.h"

#include <optional>

class WorldMapLocation;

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
	bool HasJustBeenClickedAt(engine::Vec2 pixel) const;
	engine::Ref<WorldMapLocation> Place() const;
	float DistanceOfSign(engine::Vec2 point) const;

	// The click that has chosen this island, until a second one follows.
	engine::Vec2 m_clickedAt;
	std::optional<double> m_clickTime;
	bool m_isPressedAgain = false;
};
