// Opens the window, loads the first scene that the data names, and runs until the player leaves.

#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/files/Files.h"
#include "engine/graphics/Graphics.h"
#include "engine/resources/Resources.h"

#include <SDL.h>

int main(int count, char **arguments) {
	using namespace engine;

	FolderLock lock;
	if (!lock.Take(Files::DataFolder()))
		return 1;
	// What the game reads lies beside the program.
	char *base = SDL_GetBasePath();
	Engine::Start({.dataFolder = Files::Join(base ? base : ".", "data")});
	SDL_free(base);
	if (!Graphics::IsOpen())
		return 1;

	std::vector<std::string> scenes = Resources::Names("scene");
	std::string first = scenes.empty() ? "" : scenes.front();
	// `--scene NAME` begins elsewhere.
	for (int i = 1; i + 1 < count; i++)
		if (std::string_view(arguments[i]) == "--scene")
			first = arguments[i + 1];
	Scenes::Load(first);
	Engine::Run();
	Engine::Stop();
	return 0;
}
