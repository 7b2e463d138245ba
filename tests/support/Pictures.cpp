#include "support/Pictures.h"

#include "engine/files/Files.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/Screen.h"
#include "foundation/text/LanguageManager.h"

#include <cstdlib>

bool ArePicturesWanted() {
	return std::getenv("PICTURES") != nullptr;
}

void TakePicture(std::string_view name) {
	using namespace engine;
	if (!ArePicturesWanted() || !Graphics::IsOpen())
		return;
	std::string file(name);
	if (const std::string &language = LanguageManager::CurrentLangaugeCode(); !language.empty())
		file += "." + language;
	file += "." + std::to_string(Screen::Width()) + "x" + std::to_string(Screen::Height()) + ".png";
	Graphics::SavePicture(Files::Join(std::getenv("PICTURES"), file));
}
