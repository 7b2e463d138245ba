// Opens the window, loads the first scene, and runs until the player leaves.

#include "devtools/BoardPreview.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/Exception.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Scenes.h"
#include "engine/files/Files.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/TextLayout.h"
#include "engine/resources/Resources.h"
#include "platform/Deployment.h"
#include "platform/local/LoopbackServer.h"

#include <SDL.h>

int main(int count, char **arguments) {
	using namespace engine;

	FolderLock lock;
	if (!lock.Take(Files::DataFolder()))
		return 1;
	// `--deployment FILE` names other hosts and keys; `--local account=offline` lets a service of this machine misbehave.
	std::string_view deployment;
	try {
		for (int i = 1; i + 1 < count; i++) {
			if (std::string_view(arguments[i]) == "--deployment")
				deployment = arguments[i + 1];
			if (std::string_view(arguments[i]) == "--local")
				LoopbackServer::SetMode(arguments[i + 1]);
		}
		Deployment::Load(deployment);
	} catch (const Exception &wrong) {
		Log::Error(wrong.what());
		return 1;
	}
	// What the game reads lies beside the program.
	char *base = SDL_GetBasePath();
	Engine::Start({.dataFolder = Files::Join(base ? base : ".", "data"), .firstPicture = "Splash"});
	SDL_free(base);
	// Another game each time; tests keep their seed.
	Random::SetSeed(uint64_t(Clock::UtcTicks()));
	if (!Graphics::IsOpen())
		return 1;
	// The letters of all texts, in the sizes of most dialogs, so that none waits for them.
	if (Ref<TextResource> texts = Resources::Get<TextResource>("texts"))
		for (float size : {40.0f, 46.0f, 54.0f})
			PrepareGlyphs(texts->text, size * float(Screen::Height()) / 1440);

	// The content network of this machine serves what the build has packed.
	LoopbackServer::SetContentFolder(Files::Join(Resources::Folder(), "bundles/Android"));

	std::string first = "First";
	// `--scene NAME` begins elsewhere, `--map NAME` opens one board alone, `--picture FILE` saves what is seen after a
	// second and leaves.
	std::string picture;
	for (int i = 1; i + 1 < count; i++) {
		if (std::string_view(arguments[i]) == "--scene")
			first = arguments[i + 1];
		if (std::string_view(arguments[i]) == "--picture")
			picture = arguments[i + 1];
		if (std::string_view(arguments[i]) == "--map") {
			first = "Board_Preview";
			BoardPreview::Map = arguments[i + 1];
		}
	}
	Scenes::Load(first);
	if (picture.empty()) {
		Engine::Run();
	} else {
		Engine::Steps(60);
		Graphics::SavePicture(picture);
	}
	Engine::Stop();
	return 0;
}
