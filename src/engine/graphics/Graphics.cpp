/*
 * Runs the picture from opening the window to reading it back. Each frame, CollectThings fills one
 * list for each camera, and DrawFor sets up the camera's part of the window and gives its list to
 * the batcher. Draw shows the result, while Capture draws by the same path and reads the pixels
 * without a swap. The batcher exists only while a window is open, so whatever needs it asks IsOpen
 * first.
 */
#include "engine/graphics/Graphics.h"

#include "engine/core/Clock.h"
#include "engine/core/EngineSettings.h"
#include "engine/files/Files.h"
#include "engine/graphics/Batcher.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/PictureMemory.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Window.h"
#include "engine/graphics/text/Glyphs.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cstring>

namespace engine::Graphics {

namespace {

std::unique_ptr<Batcher> s_batcher;
// One for each camera, the lowest first.
std::vector<std::pair<Camera *, DrawList>> s_lists;
Counts s_counts;
bool s_drawsEveryFrame = true;

// Can run twice in one frame, so each list is reset before it is filled. Lists are matched to
// cameras by place and set anew each time, so cameras may come and go between frames.
void CollectThings() {
	const std::vector<Camera *> &cameras = Camera::InOrder();
	s_lists.resize(cameras.size());
	for (size_t i = 0; i < cameras.size(); i++) {
		auto &[camera, list] = s_lists[i];
		camera = cameras[i];
		list.Reset(camera->layers, camera->View(), camera->PixelsPerUnit());
		DrawSource::DrawAll(list);
	}
}

void DrawFor(const Camera &camera, DrawList &list) {
	Rect pixels = camera.PixelRect();
	// The graphics library counts from the bottom, so the bar below lifts every camera by its
	// height.
	int x = int(pixels.x), y = int(pixels.y) + Screen::BarHeight(), width = int(pixels.width),
		height = int(pixels.height);
	if (width <= 0 || height <= 0)
		return;
	glViewport(x, y, width, height);
	// Without a background, what earlier cameras drew stays visible. Clearing heeds the scissor
	// but not the viewport, hence the scissor here. It also replaces and doesn't blend: red at
	// alpha 0.5 becomes a solid 0.5 red.
	if (camera.background.a > 0) {
		Color color = camera.background;
		glEnable(GL_SCISSOR_TEST);
		glScissor(x, y, width, height);
		glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, 1);
		glClear(GL_COLOR_BUFFER_BIT);
		glDisable(GL_SCISSOR_TEST);
	}
	s_batcher->Draw(list);
}

// New letters get that many seconds to arrive.
void DrawCameras(double patience) {
	s_batcher->drawCalls = s_batcher->quads = 0;
	s_batcher->driverSeconds = 0;
	// Bars are as blue as the night.
	Color ground = Screen::BarHeight() > 0 ? Color{0.11f, 0.17f, 0.29f, 1} : Color{0, 0, 0, 1};
	glClearColor(ground.r, ground.g, ground.b, 1);
	glClear(GL_COLOR_BUFFER_BIT);
	Glyphs::Collect();
	double start = Clock::Stopwatch(), waited = 0;
	CollectThings();
	// The first lists lack the missing letters, so after the wait they are all built again.
	if (Glyphs::AreMissing()) {
		waited = Glyphs::Wait(patience);
		Glyphs::Collect();
		CollectThings();
	}
	for (auto &[camera, list] : s_lists)
		DrawFor(*camera, list);
	// Of 6 ms in all, with 4 spent waiting for letters and 1 in the driver, 1 ms is counted.
	s_counts = {s_batcher->drawCalls, s_batcher->quads, Clock::Stopwatch() - start - waited - s_batcher->driverSeconds};
}

} // namespace

void Start(const EngineSettings &settings) {
	s_drawsEveryFrame = settings.everyFrame;
	if (settings.picture)
		PictureMemory::Reserve();
	// If the window can't be opened, the engine goes on without a picture, and the screen takes
	// its size from the settings.
	if (settings.picture && Window::Open(settings.window ? settings.title : "", settings.width, settings.height)) {
		// Only now, for opening a window loads the driver, which asks the system for memory hundreds of times.
		if (!settings.dataFolder.empty())
			PictureMemory::MakeReady();
		if (settings.window)
			Window::SetIcon(Files::Join(settings.dataFolder, "Icon.svg"));
		s_batcher = std::make_unique<Batcher>();
		int width, height;
		Window::ReadSize(width, height);
		Screen::SetSize(width, height);
		Screen::SetDpi(Window::Dpi());
	} else {
		Screen::SetSize(settings.width, settings.height);
	}
}

void Stop() {
	Glyphs::Close();
	// Goes while the window is still open, in the reverse order of Start.
	s_batcher.reset();
	if (Window::IsOpen())
		Window::Close();
}

bool IsOpen() {
	return Window::IsOpen();
}
int DisplayRate() {
	return Window::DisplayRate();
}

void Draw() {
	// Stands before the return, so that hidden sources leave the list even when nothing is drawn.
	DrawSource::CloseGaps();
	if (!IsOpen() || !s_drawsEveryFrame)
		return;
	// A few are there in a moment; more of them follow with the next frames.
	DrawCameras(0.004);
	Window::Swap();
	PrepareNext();
}

bool PrepareNext() {
	Texture::SendNext();
	// The first picture comes first.
	constexpr uint64_t QUIET_FRAMES = 3;
	// In the first frames this says that work is left without asking the batcher. Without a window
	// it is false, though textures have had their turn above.
	return IsOpen() && (Clock::FrameCount() < QUIET_FRAMES || s_batcher->PrepareNext());
}

Picture Capture() {
	Picture picture;
	if (!IsOpen())
		return picture;
	// Letters rest on their pixels from the second time on.
	constexpr double LONG_ENOUGH = 10;
	// Both passes may wait up to ten seconds for letters, so this is not for use within a running
	// frame.
	DrawCameras(LONG_ENOUGH);
	DrawCameras(LONG_ENOUGH);
	picture.width = Screen::Width();
	picture.height = Screen::Height();
	size_t row = size_t(picture.width) * 4;
	// Rows arrive from the bottom up and are turned over below: of three rows, the last one read
	// becomes the first.
	std::vector<uint8_t> upsideDown(row * size_t(picture.height));
	glPixelStorei(GL_PACK_ALIGNMENT, 1);
	glReadPixels(0, Screen::BarHeight(), picture.width, picture.height, GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.data());
	picture.pixels.resize(upsideDown.size());
	for (size_t y = 0; y < size_t(picture.height); y++)
		std::memcpy(&picture.pixels[y * row], &upsideDown[(size_t(picture.height) - 1 - y) * row], row);
	// Blending can leave any alpha behind, and the picture is to be opaque.
	for (size_t i = 3; i < picture.pixels.size(); i += 4)
		picture.pixels[i] = 255;
	return picture;
}

void SavePicture(std::string_view path) {
	Files::Write(path, Capture().ToPng());
}

Counts LastFrame() {
	// Capture draws through DrawCameras too, so after it these are the counts of its second pass.
	return s_counts;
}

} // namespace engine::Graphics
