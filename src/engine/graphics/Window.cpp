#include "engine/graphics/Window.h"

#include "engine/graphics/LostDisplay.h"
#include "engine/log/Log.h"
#include "engine/log/LogSink.h"

#include <GLES2/gl2.h>
#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <csignal>
#include <string_view>

namespace engine::Window {

namespace {

// In a smaller window the letters can't be read.
constexpr int LEAST_WIDTH = 640, LEAST_HEIGHT = 480;

SDL_Window *s_window = nullptr;
SDL_GLContext s_connection = nullptr;
unsigned s_context = 0;

// Without a display the window's own picture can't change its size, so another one stands in for it.
bool s_standIn = false;
unsigned s_frame = 0;
unsigned s_picture = 0;
int s_width = 0;
int s_height = 0;

bool StartVideo() {
	Log::Hush hush;
	return SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
}

bool IsUnseen() {
	const char *driver = SDL_GetCurrentVideoDriver();
	return driver && (std::string_view(driver) == "offscreen" || std::string_view(driver) == "dummy");
}

void MakeStandIn() {
	if (!s_frame) {
		glGenFramebuffers(1, &s_frame);
		glGenRenderbuffers(1, &s_picture);
	}
	glBindRenderbuffer(GL_RENDERBUFFER, s_picture);
	// Most cards offer more than the standard's 16 bits.
	constexpr GLenum RGBA8 = 0x8058;
	glRenderbufferStorage(GL_RENDERBUFFER, RGBA8, s_width, s_height);
	glBindFramebuffer(GL_FRAMEBUFFER, s_frame);
	glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, s_picture);
}

// A window keeps its size on a screen of 1920 × 1080, and grows with a larger one, so that the letters don't shrink. On
// a small screen it leaves room for its title bar.
SDL_Rect FirstPlace(SDL_Rect room, int width, int height) {
	constexpr float MOST = 0.9f;
	float larger = std::max(1.0f, std::min(float(room.w) / 1920, float(room.h) / 1080));
	width = int(std::min(float(width) * larger, float(room.w) * MOST));
	height = int(std::min(float(height) * larger, float(room.h) * MOST));
	return {room.x + (room.w - width) / 2, room.y + (room.h - height) / 2, width, height};
}

// SDL turns SIGTERM into a closed window, which saves. A terminal that is closed does the same, unless the game was
// started to outlive it. Whoever read the game's output may have gone first.
void LeaveWithTheTerminal() {
	if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN)
		std::signal(SIGHUP, SIG_IGN);
	std::signal(SIGPIPE, SIG_IGN);
}

} // namespace

bool Open(const std::string &title, int width, int height) {
	SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
	// The desktop shows it where it lists who plays sound.
	SDL_SetHint(SDL_HINT_APP_NAME, title.c_str());
	// Otherwise the screen would never lock nor the machine sleep while the game is open, even minimised.
	SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
	if (title.empty())
		SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
	bool hasStarted = StartVideo();
	// The library makes do without a display, and the game would run where nobody sees it.
	if (hasStarted && IsUnseen() && !SDL_GetHint(SDL_HINT_VIDEODRIVER)) {
		SDL_SetError("there is no display to open a window on.");
	} else if (hasStarted) {
		SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
		SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
		SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
		SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
		SDL_Rect room = {SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height};
		if (!IsUnseen() && SDL_GetDisplayUsableBounds(0, &room) == 0)
			room = FirstPlace(room, width, height);
		width = room.w;
		height = room.h;
		s_window = SDL_CreateWindow(title.c_str(), room.x, room.y, width, height,
									SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
		if (s_window)
			s_connection = SDL_GL_CreateContext(s_window);
	}
	if (!s_connection) {
		Log::Error(std::string("Nothing can be drawn: ") + SDL_GetError());
		Close();
		return false;
	}
	LeaveWithTheTerminal();
	LostDisplay::Watch(s_window);
	s_context++;
	s_width = width;
	s_height = height;
	s_standIn = IsUnseen();
	if (s_standIn) {
		MakeStandIn();
	} else {
		SDL_SetWindowMinimumSize(s_window, LEAST_WIDTH, LEAST_HEIGHT);
		// Wayland takes no pictures of a hidden window, and a swap would wait for it for good. When asked to keep the
		// pace, SDL waits only for a moment.
		SDL_GL_SetSwapInterval(1);
	}
	return true;
}

void Close() {
	if (s_connection)
		SDL_GL_DeleteContext(s_connection);
	if (s_window)
		SDL_DestroyWindow(s_window);
	s_connection = nullptr;
	s_window = nullptr;
	s_frame = s_picture = 0;
	SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool IsOpen() {
	return s_connection != nullptr;
}
bool IsSeen() {
	return IsOpen() && !s_standIn;
}
unsigned Context() {
	return s_context;
}

void SetIcon(const std::string &file) {
	if (SDL_Surface *icon = IMG_Load(file.c_str())) {
		SDL_SetWindowIcon(s_window, icon);
		SDL_FreeSurface(icon);
	}
}

void SetSize(int width, int height) {
	int oldWidth, oldHeight;
	if (!IsOpen() || (ReadSize(oldWidth, oldHeight), width == oldWidth && height == oldHeight))
		return;
	s_width = width;
	s_height = height;
	if (s_standIn)
		MakeStandIn();
	else
		SDL_SetWindowSize(s_window, width, height);
}

void ReadSize(int &width, int &height) {
	if (s_standIn) {
		width = s_width;
		height = s_height;
	} else {
		SDL_GL_GetDrawableSize(s_window, &width, &height);
	}
}

float Dpi() {
	float dpi = 0;
	return SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(s_window), &dpi, nullptr, nullptr) == 0 ? dpi : 0;
}

int DisplayRate() {
	SDL_DisplayMode mode;
	bool isKnown = IsSeen() && SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(s_window), &mode) == 0;
	return isKnown ? mode.refresh_rate : 0;
}

void AskForAttention() {
	if (s_window)
		SDL_FlashWindow(s_window, SDL_FLASH_UNTIL_FOCUSED);
}

void Swap() {
	// Without a display no swap makes the card draw: all frames would wait for the end of the program.
	if (s_standIn) {
		glFlush();
		return;
	}
	LostDisplay::Check();
	SDL_GL_SwapWindow(s_window);
}

} // namespace engine::Window
