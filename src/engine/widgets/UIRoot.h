#pragma once

#include "engine/core/SceneObject.h"

namespace engine {

class Camera;

// The top of the interface: it gives its object the scale at which the screen is ManualHeight units high.
//
// The interface's camera hangs below it and sees one unit of the world above and below its middle, so the scale is
// 2 / 1440. Widgets that live in the world hang below a Panel at 1 / 240 instead and need no root.
class UIRoot : public Component {
public:
	// The design height, in layout units.
	int ManualHeight() const { return m_manualHeight; }
	// The screen in layout units.
	Vec2 ScreenSize() const;
	// The first active camera on this object or below it.
	Ref<Camera> Camera_() const;

	// The root of the loaded scene, or none.
	static Ref<UIRoot> Current();

	static void Describe(Description<UIRoot> &d);

protected:
	void OnEnable() override;
	void OnDisable() override;

private:
	int m_manualHeight = 1440;
};

} // namespace engine
