#include "engine/graphics/Screen.h"

#include "engine/graphics/Window.h"

#include <algorithm>

namespace engine::Screen {

namespace {
constexpr float USUAL_DPI = 96;
// Some screens tell their shape, such as 16 x 9 millimetres, for their size. A drag would then begin nowhere.
constexpr float MOST_DPI = 1000;
// The window's.
int s_width = 1280;
int s_height = 720;
float s_dpi = USUAL_DPI;
} // namespace

int Width() {
	return s_width;
}
int Height() {
	return std::clamp(s_width * 3 / 4, 1, s_height);
}
int BarHeight() {
	return (s_height - Height()) / 2;
}

void SetSize(int width, int height) {
	width = std::max(width, 1);
	height = std::max(height, 1);
	if (width == s_width && height == s_height)
		return;
	s_width = width;
	s_height = height;
	Window::SetSize(width, height);
	Resized().Fire();
}

Event<> &Resized() {
	static Event<> resized;
	return resized;
}

float Dpi() {
	return s_dpi;
}
void SetDpi(float dpi) {
	s_dpi = dpi > 0 && dpi < MOST_DPI ? dpi : USUAL_DPI;
}

} // namespace engine::Screen
