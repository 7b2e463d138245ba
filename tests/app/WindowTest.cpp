// The window and the terminal, as somebody at a desk meets them.

#include "engine/core/Engine.h"
#include "engine/core/Template.h"
#include "engine/files/Files.h"
#include "framework/log/RuntimeLogger.h"
#include "platform/NotificationPlugin.h"
#include "support/Built.h"
#include "support/Journey.h"
#include "support/players/Merger.h"
#include "ui/tips/TomeTip.h"

#include <SDL.h>
#include <gmock/gmock.h>

#include <linux/capability.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

using testing::HasSubstr;

namespace {

// SDL copies the event into its queue and allows this from other threads, which Sleeper depends
// on.
void Send(SDL_WindowEventID what) {
	SDL_Event event{};
	event.window = {.type = SDL_WINDOWEVENT, .event = Uint8(what)};
	SDL_PushEvent(&event);
}

// Loses the focus, is minimised, gets its window back a while later, and leaves.
struct Sleeper : engine::Component {
	// The frames are the script. The first loses the focus, which must not pause the game, the
	// third sends two minimise events, which must be heard as one, and the fifth quits.
	void Update() override {
		heard += "frame ";
		if (++frames == 1)
			Send(SDL_WINDOWEVENT_FOCUS_LOST);
		for (int twice = 0; twice < 2 && frames == 3; twice++)
			Send(SDL_WINDOWEVENT_MINIMIZED);
		if (frames == 5)
			engine::Engine::Quit();
	}
	void OnApplicationPause(bool paused) override {
		heard += paused ? "pause " : "resume ";
		// No frame runs while the window is minimised, so Update could not bring it back. A thread
		// does so after 100 milliseconds, with two events that must be heard as one return.
		if (paused)
			player = std::jthread([] {
				SDL_Delay(100);
				Send(SDL_WINDOWEVENT_RESTORED);
				Send(SDL_WINDOWEVENT_MAXIMIZED);
			});
	}

	int frames = 0;
	std::string heard;
	// A jthread joins when it is destroyed, so the thread cannot outlive the component.
	std::jthread player;
};

// The variables that name a display are removed first, and the caller's environment can then set
// its own. The timeout ends a game that hangs, and the error output is joined to the text that is
// returned. The options are not quoted, so the shell splits them into words.
Answer Play(const std::string &environment, const std::string &options) {
	return Ask("env -u DISPLAY -u WAYLAND_DISPLAY -u SDL_VIDEODRIVER SDL_AUDIODRIVER=dummy " + environment +
			   " timeout 60 '" + (BuildFolder() / "wyrmhold").string() + "' " + options + " 2>&1");
}

} // namespace

TEST(Window, MinimisedNoFrameRunsAndTheGameHearsOfItOnce) {
	engine::Engine::Start({.width = 64, .height = 48, .window = false, .sound = false});
	engine::Ref<Sleeper> sleeper = engine::SceneObject::Create("Sleeper")->Add<Sleeper>();
	NotificationPlugin::Schedule({.id = 1});
	engine::Engine::Run();
	// Five frames, with one pause and one return after the third. The lost focus and the second
	// event of each pair leave no trace.
	EXPECT_EQ(sleeper->heard, "frame frame frame pause resume frame frame ");
	EXPECT_EQ(LocalNotifications::Shown().size(), 1u) << "a reminder that is due comes meanwhile";
	engine::Engine::Stop();
}

TEST(Window, InANarrowOneTheFirstTipCanBeRead) {
	Journey journey({.width = 960, .height = 1040});
	Tap("Takeover/OK");
	// The first tip may have further pages or be the last one, so either button will do.
	ASSERT_TRUE(journey.Wait([] { return IsShown("Controls/Next") || IsShown("Controls/Done"); }));
	journey.Run(1);
	engine::Vec2 button = OnScreen(Shown(IsShown("Controls/Next") ? "Controls/Next" : "Controls/Done"));
	// The middle of the button has to lie left of 920, which keeps it 40 pixels away from the
	// right edge.
	EXPECT_LT(button.x, 960 - 40);
	Merger::ReadTips();
	EXPECT_FALSE(TomeTip::AnyTutorialShowing());
}

TEST(Window, TheFatalScreenNamesAFullDisk) {
	Journey journey({.isStranger = true});
	engine::Ref<engine::SceneObject> screen = engine::Instantiate("FatalFailure");
	EXPECT_THAT(TextOnScreen(), testing::Not(HasSubstr("disk")));
	// The screen looks for the cause when it is switched on, so it is off while the folder
	// changes.
	screen->SetActive(false);
	// This folder never has room for a file.
	engine::Files::SetDataFolder("/proc");
	screen->SetActive(true);
	EXPECT_THAT(TextOf("FatalFailure"), HasSubstr("The disk is full"));
	TakePicture("full-disk");
}

TEST(Window, TheFatalScreenNamesADamagedFile) {
	std::string file = engine::Files::Join(engine::Files::DataFolder(), "qd_db.db");
	// 5000 letters make a file that exists and can be read but is no database. It must be there
	// before the journey starts.
	engine::Files::Write(file, std::string(5000, 'x'));
	Journey journey({.isStranger = true});
	Tap("Login");
	ASSERT_TRUE(Journey::Wait([] { return IsShown("Failure"); }));
	EXPECT_THAT(TextOnScreen(), AllOf(HasSubstr("is damaged"), HasSubstr(file)));
	TakePicture("damaged-file");
}

// The player has put a copy in its place that is read-only, or belongs to somebody else; or the folder does.
TEST(Window, TheFatalScreenNamesAFileThatCantBeWritten) {
	using std::filesystem::perms;
	// A first life creates the file, since permissions can be set only on something that exists.
	Live([] { Journey journey; });
	std::string file = engine::Files::Join(engine::Files::DataFolder(), "qd_db.db");
	// In the third case the file itself may be written, but its folder may not.
	for (auto [path, access] : {std::pair{file, perms::owner_read},
								{file, perms::none},
								{engine::Files::DataFolder(), perms::owner_read | perms::owner_exec}}) {
		// Undoes the round before, where the file may have lost all its rights. This must come
		// first, because in two of the cases the next line changes the same file.
		std::filesystem::permissions(file, perms::owner_all);
		std::filesystem::permissions(path, access);
		Live([&] {
			// An administrator may write everything until these are gone.
			__user_cap_header_struct header{_LINUX_CAPABILITY_VERSION_3, 0};
			__user_cap_data_struct none[_LINUX_CAPABILITY_U32S_3] = {};
			// Zeroed sets take every capability from the calling thread. It happens inside the
			// life, so the test keeps its own rights and can change the permissions again for the
			// next round.
			ASSERT_EQ(syscall(SYS_capset, &header, none), 0);
			Journey journey({.isStranger = true});
			// Depending on the case, the failure may come before there is a button to press.
			if (IsShown("Login"))
				Tap("Login");
			ASSERT_TRUE(Journey::Wait([] { return IsShown("Failure"); }));
			// The line break matters: the folder's path is the beginning of the file's path, so
			// without it a message about the file would pass for one about the folder.
			EXPECT_THAT(TextOnScreen(), AllOf(HasSubstr("can't be written"), HasSubstr(path + "\n")));
			journey.Run(0.1f);
			TakePicture("protected-file");
		});
	}
}

TEST(Terminal, WhatEndsTheGameIsSaidInOneLine) {
	struct {
		const char *environment, *options, *line;
	} cases[] = {
		{"", "", "no display"},
		{"SDL_VIDEODRIVER=offscreen", "--scene Nowhere", "no scene \"Nowhere\""},
		{"SDL_VIDEODRIVER=offscreen", "--map Nowhere", "no map \"Nowhere\""},
		{"SDL_VIDEODRIVER=offscreen", "--local account", "names no mode"},
		{"", "--picture /proc/seen.png", "Can't write /proc/seen.png"},
	};
	// The last case has no display either, yet must complain about the picture, because a picture
	// needs no window.
	for (auto [environment, options, line] : cases) {
		// A desktop's own display server would be found in its folder.
		Answer answer = Play("XDG_RUNTIME_DIR=/nowhere " + std::string(environment), options);
		EXPECT_TRUE(answer.failed) << line;
		EXPECT_THAT(answer.text, HasSubstr(line));
		// One line break means one line of output, with no log around it.
		EXPECT_EQ(std::ranges::count(answer.text, '\n'), 1) << answer.text;
	}
}

TEST(Terminal, IsQuietUnlessAskedAndTheFileHasTheLog) {
	// With a picture to take, the game ends by itself and needs neither a display nor a player.
	std::string picture = "--picture " + engine::Files::Join(engine::Files::DataFolder(), "seen.png");
	Answer quiet = Play("", picture);
	EXPECT_FALSE(quiet.failed);
	EXPECT_EQ(quiet.text, "");
	std::string log = engine::Files::Join(engine::Files::DataFolder(), RuntimeLogger::LOG_FILENAME);
	// A missing log reads as empty text, so the check fails with a message and not with an
	// exception.
	EXPECT_THAT(engine::Files::Read(log).value_or(""), HasSubstr("build:"));
	EXPECT_THAT(Play("", picture + " --verbose yes").text, HasSubstr("build:"));
}
