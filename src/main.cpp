// Opens the window, loads the first scene, and runs until the player leaves.

#include "app/LastSave.h"
#include "devtools/BoardPreview.h"
#include "devtools/commands/Commands.h"
#include "devtools/console/DeveloperConsole.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/Exception.h"
#include "engine/core/Scenes.h"
#include "engine/files/Files.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/text/TextLayout.h"
#include "engine/log/Log.h"
#include "engine/log/LogSink.h"
#include "engine/random/Random.h"
#include "engine/random/RandomStream.h"
#include "engine/resources/Resources.h"
#include "engine/text/Numbers.h"
#include "foundation/text/LanguageManager.h"
#include "platform/Deployment.h"
#include "platform/local/LocalState.h"
#include "platform/local/LoopbackServer.h"

#include <SDL.h>

#include <algorithm>
#include <cstdio>

namespace {

constexpr const char *FIRST_SCENE = "First";

std::string s_scene = FIRST_SCENE;
std::string s_picture;
std::string s_deployment;
std::string s_language;
bool s_isVerbose = false;
bool s_isDeveloper = false;

// What the command line may say. Every option has a value.
struct Option {
	const char *name;
	const char *value;
	const char *help;
	void (*take)(const char *value);
};

void OpenMapAlone(const char *map) {
	s_scene = "Board_Preview";
	BoardPreview::Map = map;
}

void SetLocalClock(const char *seconds) {
	std::optional<int32_t> offset = engine::ParseInt(seconds);
	if (!offset)
		throw engine::Exception("--local-clock takes a whole number of seconds.");
	LoopbackServer::SetClockOffset(*offset);
}

void ChooseLanguage(const char *code) {
	if (!LanguageManager::IsLanguageCode(code))
		throw engine::Exception("There is no language \"" + std::string(code) + "\". Choose en, zh-CN or zh-TW.");
	s_language = code;
}

bool IsYes(const std::string &option, std::string_view answer) {
	if (answer != "yes" && answer != "no")
		throw engine::Exception(option + " takes yes or no.");
	return answer == "yes";
}

const Option OPTIONS[] = {
	{"--language", "CODE", "plays in en, zh-CN or zh-TW, from now on", ChooseLanguage},
	{"--verbose", "yes", "prints the whole log, not only what ends the game",
	 [](const char *answer) { s_isVerbose = IsYes("--verbose", answer); }},
	{"--developer", "yes", "adds the console, whose commands change the real save",
	 [](const char *answer) { s_isDeveloper = IsYes("--developer", answer); }},
	{"--scene", "NAME", "begins in another scene", [](const char *name) { s_scene = name; }},
	{"--map", "NAME", "opens one board alone", OpenMapAlone},
	{"--picture", "FILE", "saves what is seen after a second, and leaves", [](const char *file) { s_picture = file; }},
	{"--deployment", "FILE", "names other hosts and keys", [](const char *file) { s_deployment = file; }},
	{"--local", "SERVICE=MODE", "lets a service of this machine misbehave, such as account=offline",
	 [](const char *setting) { LoopbackServer::SetMode(setting); }},
	{"--local-state", "FOLDER", "keeps what those services remember there; several games may share it",
	 [](const char *folder) { LocalState::SetFolder(folder); }},
	{"--local-clock", "SECONDS", "sets the clock of those services ahead, or back", SetLocalClock},
};

void PrintUsage(std::FILE *to) {
	std::fputs("Usage: wyrmhold [OPTION VALUE]...\n\n", to);
	for (const Option &option : OPTIONS)
		std::fprintf(to, "  %-23s %s\n", (std::string(option.name) + " " + option.value).c_str(), option.help);
}

// False for what is no option with its value.
bool ReadOptions(int count, char **arguments) {
	for (int i = 1; i < count; i += 2) {
		auto option = std::ranges::find(OPTIONS, std::string_view(arguments[i]), &Option::name);
		if (option == std::end(OPTIONS) || i + 1 == count)
			return false;
		option->take(arguments[i + 1]);
	}
	return true;
}

void LimitTerminalTo(engine::Log::Terminal lines) {
	engine::Log::ShowInTerminal(s_isVerbose ? engine::Log::Terminal::Everything : lines);
}

// Reports a scene or a map that the command line names and the game doesn't have.
bool HasWhatIsAskedFor() {
	using namespace engine;
	if (!Resources::Has("scene", s_scene))
		Log::Error("There is no scene \"" + s_scene + "\".");
	else if (!Resources::Has("text", "Levels/" + BoardPreview::Map))
		Log::Error("There is no map \"" + BoardPreview::Map + "\".");
	else
		return true;
	return false;
}

// Plays for a second and saves what is seen. False when the file can't be written.
bool TakePicture() {
	using namespace engine;
	Engine::Steps(60);
	try {
		Graphics::SavePicture(s_picture);
		return true;
	} catch (const Exception &failure) {
		LimitTerminalTo(Log::Terminal::Errors);
		Log::Error(failure.what());
		return false;
	}
}

} // namespace

int main(int count, char **arguments) {
	using namespace engine;

	if (count == 2 && std::string_view(arguments[1]) == "--help") {
		PrintUsage(stdout);
		return 0;
	}
	FolderLock lock;
	try {
		if (!ReadOptions(count, arguments)) {
			PrintUsage(stderr);
			return 1;
		}
		// Until the game runs, each error ends it.
		LimitTerminalTo(Log::Terminal::Errors);
		if (!lock.Take(Files::DataFolder()))
			return 1;
		Deployment::Load(s_deployment);
		if (!s_language.empty())
			LanguageManager::SetCurrentLangaugeCode(s_language);
	} catch (const Exception &wrong) {
		Log::Error(wrong.what());
		return 1;
	}
	// What the game reads lies beside the program.
	char *base = SDL_GetBasePath();
	Engine::Start(
		{.dataFolder = Files::Join(base ? base : ".", "data"), .firstPicture = "Splash", .window = s_picture.empty()});
	SDL_free(base);
	// Another game each time; tests keep their seed.
	Random::SetSeed(uint64_t(Clock::UtcTicks()));
	SecondRandom().SetSeed(~uint64_t(Clock::UtcTicks()));
	if (!Graphics::IsOpen() || !HasWhatIsAskedFor()) {
		Engine::Stop();
		return 1;
	}
	// Only the first scene begins a log file; the errors of the others would be seen nowhere.
	if (s_scene == FIRST_SCENE)
		LimitTerminalTo(Log::Terminal::Nothing);
	// The letters of all texts, in the sizes of most dialogs, so that none waits for them.
	if (Ref<TextResource> texts = Resources::Get<TextResource>("texts"))
		for (float size : {40.0f, 46.0f, 54.0f})
			PrepareGlyphs(texts->text, size * float(Screen::Height()) / 1440);

	// The content network of this machine serves what the build has packed.
	LoopbackServer::SetContentFolder(Files::Join(Resources::Folder(), "bundles/Android"));
	LoopbackServer::WriteJournalOnly();

	if (s_isDeveloper)
		DeveloperConsole::Make(ConsoleCommandsNew::Table());
	Scenes::Load(s_scene);
	bool isWell = true;
	if (s_picture.empty())
		Engine::Run();
	else
		isWell = TakePicture();
	Engine::Stop();
	return isWell && !LastSave::HasFailed() ? 0 : 1;
}
