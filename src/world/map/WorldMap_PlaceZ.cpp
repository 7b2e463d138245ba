/*
 * Derives an object's depth from its height and writes it back to the object's position.
 */
#include "world/map/WorldMap_PlaceZ.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"

float WorldMap_PlaceZ::X() const {
	return Object()->Position().x;
}

float WorldMap_PlaceZ::Y() const {
	return Object()->Position().y;
}

float WorldMap_PlaceZ::Z() const {
	return Object()->Position().z;
}

void WorldMap_PlaceZ::PlaceByHeight() {
	// A height of 21.5 is halfway from 18 to 25, so share is 0.5. At height 18 share is 0, and
	// InvertSort turns the depth from 0 into 1.
	float share = K_YRANGE.GetPercentOfRangeAtValue(Y());
	Object()->SetPosition(
		{X(), Y(), K_ZRANGE.GetValueAtPercentOfRange(InvertSort ? 1 - share : share) + AdditionalZPush});
}

void WorldMap_PlaceZ::Describe(engine::Description<WorldMap_PlaceZ> &d) {
	d.Field("InvertSort", &WorldMap_PlaceZ::InvertSort);
	d.Field("AdditionalZPush", &WorldMap_PlaceZ::AdditionalZPush);
	d.Operation("PlaceByHeight", &WorldMap_PlaceZ::PlaceByHeight);
}
REGISTER_COMPONENT(WorldMap_PlaceZ)
