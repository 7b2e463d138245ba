#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"

// Its collider begins as large as a picture. It shrinks to the area in which the camera may stand so that the view
// never leaves the picture, whatever the shape of the window.
class ViewBounds : public engine::Component {
public:
	static void Describe(engine::Description<ViewBounds> &d);

private:
	void Awake() override;
	void Update() override;
	void Fit();

	engine::Vec2 m_picture;
	float m_shape = 0;
};
