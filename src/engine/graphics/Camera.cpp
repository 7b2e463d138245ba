/*
 * Keeps a list of the enabled cameras and converts between world units and screen pixels. OnEnable
 * and OnDisable maintain the list, from which InOrder and Main choose afresh at each call. The
 * conversions rest on PixelRect and half the visible height, so a change of screen, viewport or
 * size takes effect at once.
 */
#include "engine/graphics/Camera.h"

#include "engine/core/Description.h"
#include "engine/core/Layers.h"
#include "engine/graphics/Screen.h"

#include <algorithm>

namespace engine {

namespace {

std::vector<Camera *> &Active() {
	static std::vector<Camera *> active;
	return active;
}

} // namespace

// The vector is refilled by the next call, so don't keep the reference or call this again while
// walking through it. Cameras of equal order stay in the order in which they were enabled.
const std::vector<Camera *> &Camera::InOrder() {
	static std::vector<Camera *> cameras;
	cameras.clear();
	for (Camera *camera : Active())
		cameras.insert(std::ranges::upper_bound(cameras, camera->order, {}, &Camera::order), camera);
	return cameras;
}

Ref<Camera> Camera::Main() {
	Camera *main = nullptr;
	for (Camera *camera : Active())
		if (camera->Draws(Layers::WORLD) && (!main || camera->order < main->order))
			main = camera;
	return main;
}

void Camera::OnEnable() {
	Active().push_back(this);
}
void Camera::OnDisable() {
	std::erase(Active(), this);
}

Rect Camera::PixelRect() const {
	float width = float(Screen::Width()), height = float(Screen::Height());
	return {viewport.x * width, viewport.y * height, viewport.width * width, viewport.height * height};
}

float Camera::Aspect() const {
	Rect pixels = PixelRect();
	// At least 1, so that a screen without height doesn't divide by zero.
	return pixels.width / std::max(pixels.height, 1.0f);
}

float Camera::PixelsPerUnit() const {
	// With 1080 pixels and a size of 5, a unit takes 1080 / 10 = 108 pixels.
	return PixelRect().height / (2 * orthographicSize);
}

Vec3 Camera::WorldToScreen(Vec3 world) const {
	Vec3 from = world - Object()->Position();
	Vec2 middle = PixelRect().Center();
	float scale = PixelsPerUnit();
	return {middle.x + from.x * scale, middle.y + from.y * scale, from.z};
}

// Undoes WorldToScreen; z is not scaled in either.
Vec3 Camera::ScreenToWorld(Vec3 screen) const {
	Vec2 middle = PixelRect().Center();
	float scale = PixelsPerUnit();
	return Object()->Position() + Vec3((screen.x - middle.x) / scale, (screen.y - middle.y) / scale, screen.z);
}

Bounds Camera::View() const {
	return Bounds::Around(Object()->Position(), {2 * orthographicSize * Aspect(), 2 * orthographicSize});
}

std::string Camera::LayerNames() const {
	std::string names;
	// Only these three layers are named; other bits don't show up in the text.
	for (const char *name : {"World", "Interface", "Effects"})
		if (Draws(LayerByName(name)))
			names += (names.empty() ? "" : ", ") + std::string(name);
	return names;
}

void Camera::SetLayerNames(std::string names) {
	layers = 0;
	for (const std::string &name : SplitFieldList(names))
		layers |= 1u << LayerByName(name);
}

void Camera::Describe(Description<Camera> &d) {
	d.Field("size", &Camera::orthographicSize);
	d.Field("layers", &Camera::LayerNames, &Camera::SetLayerNames);
	d.Field("order", &Camera::order);
	d.Field("background", &Camera::background);
}

REGISTER_COMPONENT(Camera)

} // namespace engine
