#pragma once

#include "engine/core/Component.h"
#include "foundation/values/Ranges.h"

// An aid for whoever lays the map out: it gives an object its depth by how high it stands. In the running game it
// switches itself off.
class WorldMap_PlaceZ : public engine::Component {
public:
	static inline const RangeF K_YRANGE{18, 25};
	static inline const RangeF K_ZRANGE{0, 1};

	float X() const;
	float Y() const;
	float Z() const;
	// What an editor calls while the object is moved.
	void PlaceByHeight();

	static void Describe(engine::Description<WorldMap_PlaceZ> &d);

	bool InvertSort = false;
	float AdditionalZPush = 0;

private:
	void Start() override { SetEnabled(false); }
};
