/*
 * Scales the interface to a fixed design height and keeps a list of enabled roots, of which the
 * one enabled last is current.
 */
#include "engine/widgets/UIRoot.h"

#include "engine/core/Description.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"

namespace engine {

namespace {
std::vector<UIRoot *> s_roots;
} // namespace

Ref<UIRoot> UIRoot::Current() {
	return s_roots.empty() ? nullptr : Ref<UIRoot>(s_roots.back());
}

Vec2 UIRoot::ScreenSize() const {
	float height = float(m_manualHeight);
	// The height is fixed and the width follows the screen's shape: 1440 units high on 1920 by
	// 1080 is 2560 wide.
	return {height * float(Screen::Width()) / float(Screen::Height()), height};
}

Ref<Camera> UIRoot::Camera_() const {
	return Object()->GetBelow<Camera>();
}

void UIRoot::OnEnable() {
	s_roots.push_back(this);
	float scale = 2 / float(m_manualHeight);
	Object()->SetLocalScale({scale, scale, 1});
}

void UIRoot::OnDisable() {
	std::erase(s_roots, this);
}

void UIRoot::Describe(Description<UIRoot> &d) {
	d.Field("manualHeight", &UIRoot::m_manualHeight);
}

REGISTER_COMPONENT(UIRoot)

} // namespace engine
