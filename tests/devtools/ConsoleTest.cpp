// The console with commands of the test's own, its demo scene, and the box for developers' messages.

#include "Typing.h"
#include "devtools/DevMessage.h"
#include "devtools/console/DevGui.h"
#include "devtools/console/ExampleObject.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "ui/GuiManager.h"

#include <thread>

using namespace testing;
using engine::Format;

namespace {

// The commands return texts that name the overload and the values it received, so a test can read
// from the output what was chosen and converted. SetCapCoins returns nothing and SetCapStone
// throws. The plus sign turns each lambda into a plain function pointer.
CommandTable OwnCommands() {
	CommandTable table("Own");
	table.Add(
			 "SetCoins", +[](int amount) { return Format("one {0}", amount); })
		.Add(
			"SetCoins", +[](int amount, int more) { return Format("two {0} {1}", amount, more); })
		.Add(
			"SetCapCoins", +[] {})
		.Add(
			"SetCapStone", +[]() -> int { throw engine::Exception("No stone."); })
		.Add(
			"Say", +[](const std::string &a, const std::string &b) { return a + "|" + b; })
		.Add(
			"Mix", +[](engine::Vec2 place, bool flag, float share, engine::Color color) {
				// Of the color only the alpha is printed, which is its last part: 0.25 shows that
				// all four numbers were read.
				return Format("{0},{1} {2} {3} {4}", place.x, place.y, flag, share, color.a);
			});
	return table;
}

class Console : public Test {
protected:
	// Members are built in the order of their declaration, so the journey runs before the console
	// is made, and only then is the level entered. The console has to live through that change of
	// scene.
	Console() { journey.Enter("Level_Start_2"); }
	void Open() {
		PressBackQuote();
		// Long enough for the slide to end, so that the panel stands still before a test types or
		// taps.
		journey.Run(1.1f);
	}
	// The completion can still hold its lists while they are hidden, so what counts as offered
	// depends on whether the console shows them.
	std::vector<Texts> Offered() const {
		std::vector<Texts> lists;
		for (const ConsoleCompletion::Window &window : console->Completion().Windows())
			lists.push_back(window.names);
		return console->ShowsAutocomplete() ? lists : std::vector<Texts>();
	}
	// Waits out the pause between two moves of the selection.
	void PressArrow(engine::Key key) {
		PressKey(key);
		journey.Run(10 * Journey::FRAME);
	}

	Journey journey{{.place = "map", .tips = false}};
	engine::Ref<DeveloperConsole> console = DeveloperConsole::Make(OwnCommands());
};

} // namespace

// Without a console the back quote does nothing, and not one frame of the developers' interface is
// made.
TEST(NoConsole, IsThereForAPlayer) {
	Journey journey({.place = "Level_Start_2", .tips = false});
	PressBackQuote();
	journey.Run(1);
	EXPECT_FALSE(IsShown("Place_Console/Console"));
	EXPECT_FALSE(engine::Scenes::FindFirst<DeveloperConsole>());
	EXPECT_EQ(DevGui::FramesMade(), 0);
}

TEST_F(Console, SlidesOnceForEachKeyOrButtonAndKeepsTheInputFromTheGame) {
	PressKey(engine::Key('`'));
	engine::Engine::Steps(15, Journey::FRAME);
	// The panel is 360 high and slides from -360 to 0. Fifteen frames bring it halfway, to -180.
	EXPECT_THAT(console->Panel(), FieldsAre(64, FloatNear(-180, 1), 1152, 360));
	journey.Run(0.6f);
	PressBack();
	TapAt(OnScreen(Shown("Place_Console/Console")) + engine::Vec2{0, 150});
	// The back quote within a text is swallowed. It neither closes the panel nor stays in the
	// line, which is "ab" further down.
	Write("a`b");
	journey.Run(0.5f);
	EXPECT_FALSE(IsShown("LevelOptions"));
	EXPECT_TRUE(console->IsShowing());

	// The game below the panel still takes the pointer.
	Tap("Exit");
	journey.Run(0.5f);
	EXPECT_TRUE(IsShown("LevelOptions"));
	// The slide must not depend on the game's time: with the clock stopped the panel still reaches
	// -360. The typed text outlives the closing, and the back key belongs to the game again.
	engine::Clock::SetTimeScale(0);
	PressBackQuote();
	journey.Run(1.1f);
	EXPECT_EQ(console->Panel().y, -360);
	EXPECT_EQ(console->Text(), "ab");
	engine::Clock::SetTimeScale(1);
	PressBack();
	journey.Run(0.5f);
	EXPECT_FALSE(IsShown("LevelOptions"));

	// A slide without duration must arrive at once. The first tap on the button shows the panel,
	// the second hides it.
	console->transitionTime = 0;
	for (bool shows : {true, false}) {
		Tap("Place_Console/Console");
		journey.Run(0.1f);
		EXPECT_EQ(console->Panel().y, shows ? 0 : -360);
	}
	// At full height the panel covers the button too, so the tap lands on the panel and closes
	// nothing.
	console->ySizePercent = 1;
	PressBackQuote();
	TapAt(OnScreen(Shown("Place_Console/Console")));
	EXPECT_TRUE(console->IsShowing()) << "the button lies under the panel now";
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST_F(Console, FollowsTheLogUnlessOneHasScrolledUp) {
	Open();
	// Logs from another thread, as any part of the game may. The join makes sure that all lines
	// are written before the frames that have to show them.
	auto log = [&](int lines) {
		std::thread([=] {
			for (int i = 0; i < lines; i++)
				engine::Log::Info(Format("准备激励视频... 設定 line {0}", i));
		}).join();
		journey.Run(0.1f);
	};
	// A line is 22 high and 336 of the output is visible. Forty lines alone would end at 880 - 336
	// = 544.
	auto end = [&] { return 22 * float(console->Output().size()) - 336; };
	log(40);
	EXPECT_EQ(console->Output().back(), "Log Output: 准备激励视频... 設定 line 39");
	EXPECT_EQ(console->ScrollPosition(), end());

	// The pointer has to be over the panel for the wheel to scroll it. The camera's zoom is kept
	// to show that the wheel does not reach the game as well.
	engine::Input::FeedMouseMove({600, 600});
	journey.Run(0.1f);
	float zoom = engine::Camera::Main()->orthographicSize;
	engine::Input::FeedWheel(2);
	journey.Run(0.5f);
	float scrolled = console->ScrollPosition();
	EXPECT_LT(scrolled, end() - 22);
	EXPECT_EQ(engine::Camera::Main()->orthographicSize, zoom);
	// Once scrolled up, the view stays where it is while new lines come in.
	log(5);
	EXPECT_EQ(console->ScrollPosition(), scrolled);
	// Far more than there is to scroll: the view stops at the end and from there follows the log
	// again.
	engine::Input::FeedWheel(-20);
	journey.Run(0.1f);
	log(5);
	EXPECT_EQ(console->ScrollPosition(), end());

	TakePicture("console");
}

TEST_F(Console, CompletesNamesAndWalksItsHistory) {
	Open();
	Write("PRINT setc");
	EXPECT_THAT(Offered(), ElementsAre(ElementsAre("SetCoins", "SetCapCoins", "SetCapStone")));
	// The first arrow moves from SetCoins to SetCapCoins. The second comes within the pause
	// between two moves and is ignored, so Tab takes SetCapCoins and not SetCapStone.
	PressKey(engine::Key::Down);
	PressArrow(engine::Key::Down);
	PressKey(engine::Key::Tab);
	EXPECT_EQ(console->Text(), "PRINT SetCapCoins") << "the second arrow came too soon";
	Enter("");
	Enter("second");
	Enter("");

	// Letters and editing keys keep their order, however soon they follow a replaced text.
	Write("thirdd");
	journey.Run(0.2f);
	PressKey(engine::Key::Backspace);
	PressKey(engine::Key::Home);
	Write("a ");
	EXPECT_EQ(console->Text(), "a third");
	Enter("");
	Write("Se");
	// The back key only hides the list. With no list open, the arrows walk the history instead of
	// moving a selection.
	PressBack();
	EXPECT_THAT(Offered(), IsEmpty());
	// The history holds four lines, the empty one included. Up stops at the oldest. Down past the
	// newest gives an empty line and stays there, and the unfinished "Se" is gone.
	const std::pair<engine::Key, const char *> walk[] = {{engine::Key::Up, "a third"},
														 {engine::Key::Up, ""},
														 {engine::Key::Up, "second"},
														 {engine::Key::Up, "PRINT SetCapCoins"},
														 {engine::Key::Up, "PRINT SetCapCoins"},
														 {engine::Key::Down, "second"},
														 {engine::Key::Down, ""},
														 {engine::Key::Down, "a third"},
														 {engine::Key::Down, ""},
														 {engine::Key::Down, ""},
														 {engine::Key::Up, "a third"}};
	for (auto [key, text] : walk) {
		PressKey(key);
		EXPECT_EQ(console->Text(), text);
	}
	EXPECT_FALSE(IsShown("LevelOptions"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST_F(Console, ChoosesTheOverloadAndConvertsWhatIsTyped) {
	// Copied log lines would mix with the printed results, so a console that doesn't copy them
	// takes the place of the fixture's. The old one is destroyed at once, which leaves a single
	// console to answer the keys.
	engine::Ref<DeveloperConsole> quiet = DeveloperConsole::Make(OwnCommands());
	quiet->copyLogOutput = false;
	engine::DestroyNow(std::exchange(console, quiet)->Object());
	Open();
	// Results appear only after "print". Surplus words are dropped, as the 5 after "3 -4". An x
	// where a number belongs leads to the overload with one argument, and if none fits, the value
	// is 0. Empty quotes are skipped, and an open quote runs to the end of the line. Three numbers
	// for a place give 0,0 and the rest is still read, while "1,x" leaves all the arguments at
	// their defaults.
	const std::pair<const char *, Texts> cases[] = {
		{"print setcoins 3", {"one 3"}},
		{"setcoins 3", {}},
		{"print SetCoins  3 -4 5", {"two 3 -4"}},
		{"print SetCoins 3 x", {"one 3"}},
		{"print SetCoins abc 4", {"one 0"}},
		{"print SetCapCoins", {}},
		{R"(print Say "a b" "" c)", {"a b|c"}},
		{R"(print Say x "open end)", {"x|open end"}},
		{"print Mix 1,2 TRUE 0.5 1,1,1,0.25", {"1,2 True 0.5 0.25"}},
		{"print Mix 1,2,3 7 0.5", {"0,0 True 0.5 0"}},
		{"print Mix 1,x true 0.5", {"0,0 False 0 0"}},
		{"print Nothing 1", {}},
		{"", {}},
	};
	for (const auto &[line, printed] : cases) {
		size_t before = console->Output().size();
		Enter(line);
		EXPECT_EQ(Texts(console->Output().begin() + long(before), console->Output().end()), printed) << line;
		EXPECT_EQ(console->History().back(), line);
	}
	// An exception from a command is reported and must not stop the console: the next line still
	// prints.
	Enter("SetCapStone");
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("No stone.")));
	Enter("print SetCoins 1");
	EXPECT_EQ(console->Output().back(), "one 1");
}

TEST(ConsoleDemo, OffersTheCapsulesMembersAndRunsNoneOfThem) {
	DevScene scene("Dev_Console");
	engine::Ref<DeveloperConsole> console = engine::Scenes::FindFirst<DeveloperConsole>();
	engine::Ref<ExampleObject> capsule = engine::Scenes::FindFirst<ExampleObject>();
	auto windows = [&] { return console->Completion().Windows(); };
	TakePicture("console-demo");
	PressBackQuote();
	scene.Run(1.1f);
	Write("fa");
	EXPECT_THAT(windows(), ElementsAre(FieldsAre(_, ElementsAre("FastCube"))));
	Enter("");
	Write("cap");
	PressKey(engine::Key::Tab);
	Write(".");
	EXPECT_THAT(windows(), ElementsAre(FieldsAre("Components", ElementsAre("SpriteRenderer", "ExampleObject"))));

	// The second entry of the list is clicked.
	scene.Run(0.1f);
	// Heights count from the bottom of a screen 720 high. The panel's lower edge is at 360, and 26
	// + 30 below it, at 304, lies the second entry.
	TapAt({340, 720 - 360 - 26 - 30});
	Write(".");
	EXPECT_EQ(console->Text(), "Capsule.ExampleObject.");
	EXPECT_THAT(windows(),
				ElementsAre(FieldsAre("Methods", Contains("GetCurrentMaterial")),
							FieldsAre("Fields & Properties", ElementsAre("rotateSpeed", "isRotating", "materials"))));
	capsule->SetMaterial("Blue");
	scene.Run(0.1f);
	EXPECT_THAT(console->Output().back(), EndsWith("Valid names: Violet, Green, Red"));
	capsule->SetMaterial("Green");
	// Right goes from the methods to the fields, Down to the second field, and Tab writes it into
	// the line.
	PressKey(engine::Key::Right);
	PressKey(engine::Key::Down);
	TakePicture("console-members");
	PressKey(engine::Key::Tab);
	EXPECT_EQ(console->Text(), "Capsule.ExampleObject.isRotating");
	Enter("");
	Enter("Capsule.ExampleObject.SetMaterial Red");
	// The demo offers members but does not run them, so the typed line leaves the material at
	// Green.
	EXPECT_EQ(capsule->GetCurrentMaterial(), "Green");

	engine::Ref<engine::SpriteRenderer> picture = capsule->Get<engine::SpriteRenderer>();
	size_t before = console->Output().size();
	// Nine calls print three lines. "fast" is no float, so it prints the failure and the speed
	// stays 90. A field asked for as a property, a property asked for as a field, and an unknown
	// name print nothing and change nothing.
	console->SetField(capsule, "rotateSpeed", "90");
	console->SetField(capsule, "isRotating", "1");
	console->SetField(capsule, "rotateSpeed", "fast");
	console->SetProperty(capsule, "rotateSpeed", "1");
	console->GetField(capsule, "rotateSpeed");
	console->GetField(capsule, "nothing");
	console->SetProperty(picture, "sortingLayer", "Screen UI");
	console->GetField(picture, "sortingLayer");
	console->GetProperty(picture, "sortingLayer");
	EXPECT_THAT(Texts(console->Output().begin() + long(before), console->Output().end()),
				ElementsAre("Failed to set variable of type float", "90", "Screen UI"));
	// At 90 degrees a second, one second is a quarter turn, which carries the x axis onto the z
	// axis. Either direction will do.
	capsule->Object()->SetRotation({});
	scene.Run(1);
	EXPECT_NEAR(std::abs(capsule->Object()->ToWorld({1, 0, 0}).z), 1, 0.01);
	EXPECT_THAT(scene.Reports(), IsEmpty());
}

TEST(DevMessages, AreReadOneByOneOrSwitchedOff) {
	Journey journey({.place = "map", .tips = false});
	GuiManager::MessageQueue = {DevMessage(engine::Exception("The egg is square."), "It can't roll."),
								DevMessage("Two"), DevMessage("Three")};
	journey.Run(0.2f);
	TakePicture("dev-message");
	TapAt({700, 720 - 220});
	EXPECT_THAT(GuiManager::MessageQueue, SizeIs(2));
	TapAt({700, 20});
	// Counted after the tap that switches the messages off. The number must not grow any more.
	int frames = DevGui::FramesMade();
	journey.Run(0.2f);
	EXPECT_FALSE(GuiManager::s_errorsEnabled);
	EXPECT_EQ(DevGui::FramesMade(), frames);
}
