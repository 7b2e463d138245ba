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

#include <cstdio>

namespace {

constexpr const char *USAGE = R"(Usage: wyrmhold [OPTION VALUE]...

  --scene NAME          begins in another scene
  --map NAME            opens one board alone
  --picture FILE        saves what is seen after a second, and leaves
  --deployment FILE     names other hosts and keys
  --local SERVICE=MODE  lets a service of this machine misbehave, such as account=offline
)";

struct Options {
	std::string scene = "First";
	std::string picture;
	std::string deployment;

	// False for what is no option with its value.
	bool Read(int count, char **arguments) {
		for (int i = 1; i < count; i += 2) {
			std::string_view option = arguments[i];
			if (i + 1 == count)
				return false;
			const char *value = arguments[i + 1];
			if (option == "--scene") {
				scene = value;
			} else if (option == "--map") {
				scene = "Board_Preview";
				BoardPreview::Map = value;
			} else if (option == "--picture") {
				picture = value;
			} else if (option == "--deployment") {
				deployment = value;
			} else if (option == "--local") {
				LoopbackServer::SetMode(value);
			} else {
				return false;
			}
		}
		return true;
	}
};

} // namespace

int main(int count, char **arguments) {
	using namespace engine;

	if (count == 2 && std::string_view(arguments[1]) == "--help") {
		std::fputs(USAGE, stdout);
		return 0;
	}
	Options options;
	FolderLock lock;
	try {
		if (!options.Read(count, arguments)) {
			std::fputs(USAGE, stderr);
			return 1;
		}
		if (!lock.Take(Files::DataFolder()))
			return 1;
		Deployment::Load(options.deployment);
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

	Scenes::Load(options.scene);
	if (options.picture.empty()) {
		Engine::Run();
	} else {
		Engine::Steps(60);
		Graphics::SavePicture(options.picture);
	}
	Engine::Stop();
	return 0;
}
