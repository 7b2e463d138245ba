/*
 * Fits a widget to the screen and keeps an object's apparent size steady as the camera zooms.
 * ApplyScreenSize reads the layout height when enabled and starts a routine that sets the widget's
 * rectangle again and again until it is disabled. Component_MaintainScale remembers a base scale
 * in Awake and multiplies it by the camera's factor every frame.
 */
#include "ui/motion/ScreenFit.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Screen.h"
#include "engine/log/Log.h"
#include "engine/widgets/UIRoot.h"
#include "engine/widgets/Widget.h"
#include "world/camera/CameraManager.h"

#include <cmath>

using engine::Ref;

// ---- ApplyScreenSize ----

void ApplyScreenSize::OnEnable() {
	// The layout height is read only here, so a later change to the root takes effect after the
	// component is enabled again.
	if (Ref<engine::UIRoot> root = engine::UIRoot::Current()) {
		_uiRootManualHeight = root->ManualHeight();
	} else {
		_uiRootManualHeight = 1440;
		engine::Log::Error("UIRootNotFound. Applying default presumed content height");
	}
	// The name ties the routine to OnDisable, which stops it by the same text.
	StartRoutine(ApplyRect(), "ApplyRect");
}

void ApplyScreenSize::OnDisable() {
	StopRoutine("ApplyRect");
}

engine::Routine ApplyScreenSize::ApplyRect() {
	for (;;) {
		// With a layout height of 1440 on a 1280 by 720 screen, one pixel is 2 units. The halves
		// are 1280 and 720, and at Scale 1 the rectangle starts at -1280, -720 and measures 2560
		// by 1440.
		float unitsPerPixel = float(_uiRootManualHeight) / float(engine::Screen::Height());
		// Rounding the half up before doubling keeps the rectangle centred and at least as wide as
		// the screen at Scale 1.
		float halfWidth = std::ceil(unitsPerPixel * float(engine::Screen::Width()) * 0.5f);
		float halfHeight = std::ceil(float(_uiRootManualHeight) * 0.5f);
		// Fetched anew on each pass; without a widget the routine just waits for the next one.
		if (Ref<engine::Widget> widget = Get<engine::Widget>())
			widget->SetRect(-halfWidth * Scale.x, -halfHeight * Scale.y, 2 * halfWidth * Scale.x,
							2 * halfHeight * Scale.y);
		co_await engine::RealSeconds{1};
	}
}

void ApplyScreenSize::Describe(engine::Description<ApplyScreenSize> &d) {
	d.Field("Scale", &ApplyScreenSize::Scale);
	d.Field("applyIPhoneXScreenNotch", &ApplyScreenSize::applyIPhoneXScreenNotch);
}
REGISTER_COMPONENT(ApplyScreenSize)

// ---- Component_MaintainScale ----

void Component_MaintainScale::Awake() {
	m_originalScale = Object()->LocalScale();
}

void Component_MaintainScale::LateUpdate() {
	// Always starts from the remembered scale, so factors don't pile up: base 3 with factor 2 is 6
	// in every frame, not 12 in the second. Without a camera manager the last scale stays.
	if (CameraManager::Instance)
		Object()->SetLocalScale(m_originalScale * CameraManager::Instance->ZoomCounteractionScale());
}

// A template has nothing to set in it.
void Component_MaintainScale::Describe(engine::Description<Component_MaintainScale> &d) {}
REGISTER_COMPONENT(Component_MaintainScale)
