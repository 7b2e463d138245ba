#pragma once

#include "engine/core/Color.h"
#include "engine/core/Component.h"
#include "engine/core/Vector.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

// Looks along z at what lies around its object's place, without perspective, and draws the layers it is told to.
//
// The interface has a camera of its own with a half height of 1. Its widgets lie below a root that is scaled by 1/720,
// so a widget's unit is one of 1440 in the screen's height. Camera and root belong together.
class Camera final : public Component {
public:
	// The active camera that draws the world, the lowest if there are several; else none.
	static Ref<Camera> Main();
	// The active ones, as they are drawn one over the other.
	static const std::vector<Camera *> &InOrder();

	// Half the height of what it sees, in world units.
	float orthographicSize = 5;
	// A bit for each layer it draws.
	uint32_t layers = 1;
	// Greater ones are drawn over smaller ones.
	int order = 0;
	// The camera's part of the screen, from 0 to 1.
	Rect viewport{0, 0, 1, 1};
	// Fills its viewport first, unless the colour is transparent.
	Color background{0, 0, 0, 0};

	bool Draws(int layer) const { return layers >> (layer & 31) & 1; }
	// The camera's part of the screen in pixels.
	Rect PixelRect() const;
	float PixelsPerUnit() const;
	// Width by height of what it sees.
	float Aspect() const;
	// Pixels of the screen from the lower left; z is the distance from the camera.
	Vec3 WorldToScreen(Vec3 world) const;
	Vec3 ScreenToWorld(Vec3 screen) const;
	// What it sees of the world.
	Bounds View() const;

	void OnEnable() override;
	void OnDisable() override;

	static void Describe(Description<Camera> &d);

private:
	std::string LayerNames() const;
	void SetLayerNames(std::string names);
};

} // namespace engine
