/*
 * Saves the current screen into the folder that PICTURES names, and once more for each further
 * shape in PICTURES_WINDOW. Language and size go into the file name, so pictures of one name in
 * different shapes stand side by side.
 */
#include "support/Pictures.h"

#include "engine/core/Engine.h"
#include "engine/files/Files.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/Screen.h"
#include "engine/text/Strings.h"
#include "foundation/text/LanguageManager.h"

#include <cstdio>
#include <cstdlib>
#include <vector>

bool ArePicturesWanted() {
	return std::getenv("PICTURES") != nullptr;
}

namespace {

// After which all panels have followed the window.
constexpr int FRAMES_TO_FOLLOW = 12;

// PICTURES must be set here, which TakePicture checks first.
void SavePicture(std::string_view name) {
	using namespace engine;
	std::string file(name);
	if (const std::string &language = LanguageManager::CurrentLangaugeCode(); !language.empty())
		file += "." + language;
	file += "." + std::to_string(Screen::Width()) + "x" + std::to_string(Screen::Height()) + ".png";
	Graphics::SavePicture(Files::Join(std::getenv("PICTURES"), file));
}

} // namespace

void TakePicture(std::string_view name) {
	using namespace engine;
	if (!ArePicturesWanted() || !Graphics::IsOpen())
		return;
	SavePicture(name);
	const char *windows = std::getenv("PICTURES_WINDOW");
	if (!windows)
		return;
	// The test began in the first of them.
	const int width = Screen::Width(), height = Screen::Height();
	std::vector<std::string_view> shapes = Split(windows, ',');
	// With "1280x720,800x600" only 800x600 is left to do, for the picture above shows the first
	// shape.
	for (size_t i = 1; i < shapes.size(); i++) {
		// What sscanf can't read keeps the starting size: "800" changes the width alone.
		int otherWidth = width, otherHeight = height;
		std::sscanf(std::string(shapes[i]).c_str(), "%dx%d", &otherWidth, &otherHeight);
		Screen::SetSize(otherWidth, otherHeight);
		Engine::Steps(FRAMES_TO_FOLLOW);
		SavePicture(name);
	}
	// A single shape has resized nothing, so no frames run for it.
	if (shapes.size() > 1) {
		Screen::SetSize(width, height);
		Engine::Steps(FRAMES_TO_FOLLOW);
	}
}
