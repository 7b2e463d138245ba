// The settings on the map, and the dialogs that they lead to.

#include "support/Journey.h"

#include "app/Game.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/files/Preferences.h"
#include "engine/input/Input.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "engine/web/Web.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/TextInput.h"
#include "engine/widgets/Widget.h"
#include "engine/widgets/lists/ScrollView.h"
#include "foundation/text/LanguageManager.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwServices.h"
#include "framework/PushNotificationService.h"
#include "framework/ServiceLocator.h"
#include "framework/user/IUserService.h"
#include "level/LevelData.h"
#include "platform/Deployment.h"
#include "platform/Links.h"
#include "play_events/Track.h"
#include "social/ISocialModuleFriendService.h"
#include "support/players/Merger.h"
#include "ui/dialogs/Modal_Battery.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/settings/BatterySliderNotch.h"
#include "ui/settings/Modal_Settings.h"
#include "ui/settings/NoPurchaseMode.h"
#include "ui/settings/ToggleButton.h"
#include "ui/sound/AudioManager.h"
#include "ui/sound/MusicManager.h"
#include "ui/text/Localization_TextObjectToggler.h"
#include "ui/tips/TomeTip.h"
#include "world/map/WorldMapLocation.h"

#include <gmock/gmock.h>

#include <sstream>

using engine::Ref;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;
namespace Script = ScriptLocalization::Script;

namespace {

// The start for tests that are about the dialogs alone, so tips are off. The first test leaves
// tips as they are and calls Merger::ReadTips itself, and the tutorial test starts with a plain
// Journey because it needs them.
const Departure ON_THE_MAP = {.place = "map", .tips = false};

// Waits up to three seconds for the dialog and then lets half a second more go by, whether it came
// or not, so a caller's next tap does not fall into the dialog's first frames. The answer is that
// of the wait; it is not asked again after the extra half second.
bool Comes(const char *dialog) {
	bool hasCome = Journey::Wait([&] { return IsShown(dialog); }, 3);
	Journey::Run(0.5f);
	return hasCome;
}

// A failed ASSERT here leaves this helper but not the test that called it, so later steps still
// run and may fail for the same reason.
void OpenSettings() {
	Tap("Place_Settings/Settings");
	ASSERT_TRUE(Comes("ModalSettings"));
}

// Scrolls until the row stands in the middle of the screen, or as near to it as it can.
void TapRow(const std::string &name) {
	Ref<engine::SceneObject> row = Shown("Rows/" + name);
	Ref<engine::ScrollView> list = row->GetAbove<engine::ScrollView>();
	// Tries 0, 0.25, 0.5, 0.75 and 1 and stops at the first place where the row is above 200 on
	// the screen. A row near the foot of the list may not get that high; the list then stays at 1
	// and the row is tapped where it is.
	for (float amount = 0; amount < 1.1f; amount += 0.25f) {
		list->SetDragAmount(0, amount);
		if (OnScreen(row).y > 200)
			break;
	}
	Tap(row);
	Journey::Run(0.5f);
}

// Reads the switch that the player sees, not the setting behind it. The two can differ, which is
// why the tests compare both. The settings must be open.
bool IsOn(const std::string &row) {
	return Shown("Rows/" + row)->Get<ToggleButton>()->isOn();
}

// Ties a row to the live variable that it switches, and to the value the variable has before
// anybody has touched it. The first test derives both of its rounds from that last column, so a
// changed default belongs here too.
const struct {
	const char *row;
	bool *setting;
	bool isOnAtFirst;
} SWITCHES[] = {{"Sounds", &AudioManager::IsSoundOn, true},
				{"Music", &MusicManager::IsMusicOn, true},
				{"Tutorial", &Game::TutorialOn, true},
				{"TapConfirm", &Game::TapConfirmSettingOn, false},
				{"Merge5", &Game::PreferDragonMerge5, false},
				{"Autonomy", &Game::CampAutonomyOn, true},
				{"Overlap", &Game::CampMergeRequiresOverlapToInitiate, false},
				{"ChainReactions", &Game::CampAllowChainReactions, true}};

// The digits of the code that shows, with blanks between them.
std::string ReadCode() {
	// A word's place in Digits is its value, so the word at index 7 becomes "7 ". Digits has to be
	// in the language the dialog was written in. The result ends with a blank, as in "0 4 7 1 ".
	const std::vector<std::string> &words = Modal_NoPurchaseModeToggle::Digits;
	std::istringstream shown(TextOf("ModalChildModeToggle/Code"));
	std::string digits;
	for (std::string word; shown >> word;)
		digits += engine::ToText(std::ranges::find(words, word) - words.begin()) + " ";
	return digits;
}

// The code may hold the blanks that ReadCode puts between the digits, for the dialog takes it
// either way. The field must be ready for typing, so wait for the dialog with Comes first.
void Enter(const std::string &code) {
	engine::Input::FeedText(code);
	Tap("ModalChildModeToggle/Okay");
	Journey::Run(0.5f);
}

} // namespace

// Two rounds of two lives: the first life of a round taps the switches, the second reads what was
// kept. The second round starts from what the first one left, so the rounds can't be swapped or
// run alone.
TEST(Settings, EachSwitchActsAtOnceAndOutlastsTheProgram) {
	// The dialog is closed before a kill, and still open when the window is closed.
	for (bool closesWindow : {false, true}) {
		Live([&] {
			Journey journey({.place = "map"});
			Merger::ReadTips();
			OpenSettings();
			TakePicture("settings");
			for (auto [row, setting, isOnAtFirst] : SWITCHES) {
				// Sounds is on at first: true != false gives on in the first round, and true !=
				// true gives off in the second, since the first round has switched it. TapConfirm,
				// off at first, goes the other way round.
				bool before = isOnAtFirst != closesWindow;
				EXPECT_EQ(*setting, before) << row;
				EXPECT_EQ(IsOn(row), before) << row;
				TapRow(row);
				// Read while the dialog is still open, so the setting must change with the tap and
				// not when the dialog closes.
				EXPECT_NE(*setting, before) << row;
				EXPECT_EQ(TextOf(std::string(row) + "/State"), before ? "Off" : "On") << row;
			}
			if (closesWindow) {
				// Leaves the settings open on purpose: what was switched must be kept without the
				// dialog's closing.
				engine::Engine::Quit();
			} else {
				Tap("ModalSettings/Close");
				journey.Run(0.5f);
			}
			EXPECT_THAT(journey.Reports(), IsEmpty());
		});
		Live([&] {
			Journey journey;
			// The opposite of what the round began with. After the first round Sounds must be off
			// (true == false), after the second it is on again (true == true).
			for (auto [row, setting, isOnAtFirst] : SWITCHES)
				EXPECT_EQ(*setting, isOnAtFirst == closesWindow) << row;
		});
	}
}

TEST(Settings, RemindersShowAsOnOnlyWithThePermission) {
	// A push service whose permission the test can grant while the dialog is open.
	struct AskingDevice final : PushNotificationServiceMock {
		bool HasPermission() override { return isPermitted; }
		bool isPermitted = false;
	};
	Live([] {
		auto device = std::make_shared<AskingDevice>();
		// Loaded before the Journey begins, so that the game starts with this service. The test
		// keeps its own pointer to change the answer later.
		ServiceLocator::Instance().LoadServices(ServiceBatch().Add<IPushNotification>(device));
		Journey journey(ON_THE_MAP);
		OpenSettings();
		EXPECT_FALSE(IsShown("Rows/Data"));
		// The tap can't turn the switch on while the device refuses; it must go on showing off.
		TapRow("Notifications");
		EXPECT_FALSE(IsOn("Notifications"));
		// Nothing is tapped after this. The open dialog has to notice the permission by itself
		// within a tenth of a second.
		device->isPermitted = true;
		journey.Run(0.1f);
		EXPECT_TRUE(IsOn("Notifications"));
	});
	// The counterpart, with no AskingDevice loaded: the row is on from the start and one tap turns
	// it off.
	Journey journey(ON_THE_MAP);
	OpenSettings();
	EXPECT_TRUE(IsOn("Notifications"));
	TapRow("Notifications");
	EXPECT_FALSE(IsOn("Notifications"));
}

// Sees the first tip once, switches the tutorial off, resets it, and expects the same level to
// show a tip again. Of the two buttons in the question, green backs out and red resets.
TEST(Settings, ComeBackAfterTheTutorialsResetAndTheFirstTipShowsAgain) {
	Journey journey;
	Tap("Takeover/OK");
	ASSERT_TRUE(journey.Wait(TomeTip::AnyTutorialShowing));
	Merger::ReadTips();
	journey.LeaveForMap();
	OpenSettings();
	// Switched off first, so that the checks below can tell whether a reset took place: off after
	// the green button, on after the red one.
	TapRow("Tutorial");
	TapRow("ResetTutorial");
	Tap("Buttons/Green");
	ASSERT_TRUE(Comes("ModalSettings"));
	EXPECT_FALSE(IsOn("Tutorial"));

	Tap("Rows/ResetTutorial"); // The list is where it was left.
	Tap("Buttons/Red");
	journey.Run(0.5f);
	EXPECT_THAT(TextOnScreen(), HasSubstr(Script::Dialog_ResetTutorialSuccess_Body()));
	// The message of success lies in front. Going back from it must lead to the settings again,
	// and closing those must leave no dialog behind.
	PressBack();
	ASSERT_TRUE(Comes("ModalSettings"));
	EXPECT_TRUE(IsOn("Tutorial"));
	Tap("ModalSettings/Close");
	journey.Run(0.5f);
	EXPECT_THAT(PopupManager::ModalDialogs, IsEmpty());
	journey.Enter("Level_Start_1");
	Tap("Takeover/OK");
	EXPECT_TRUE(journey.Wait(TomeTip::AnyTutorialShowing));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// Smooth is chosen twice, left once by Close and once by Okay. Until Okay is tapped, the choice
// may show in the dialog but must not touch the frame rate.
TEST(Settings, PerformanceAppliesWithOkayAlone) {
	Live([] {
		Journey journey(ON_THE_MAP);
		OpenSettings();
		// Close must leave the rate at 30, Okay must raise it to 60. The order matters: the second
		// round expects 30 and full bars at its start, which also proves that Close kept nothing.
		for (auto [button, rate] : {std::pair{"ModalBattery/Close", 30}, {"ModalBattery/Okay", 60}}) {
			TapRow("Performance");
			EXPECT_EQ(TextOf("Battery/Bars"), Modal_Battery::FillHigh);
			Tap("ModalBattery/Smooth");
			journey.Run(0.3f);
			TakePicture("performance");
			EXPECT_EQ(TextOf("Battery/Bars"), Modal_Battery::FillLow);
			// Smooth is already chosen here, and the bars have dropped, yet the game still runs at
			// the old rate.
			EXPECT_EQ(engine::Clock::TargetFrameRate(), 30);
			Tap(button);
			ASSERT_TRUE(Comes("ModalSettings"));
			EXPECT_EQ(engine::Clock::TargetFrameRate(), rate);
		}
		PressBack();
		journey.Run(0.5f);
	});
	Journey journey;
	// A new start has the 60 that was confirmed in the life before.
	EXPECT_EQ(engine::Clock::TargetFrameRate(), 60);

	// 0.5 and 0.8333334 each hit a notch. 0.55 lies on none: it yields a notch with 60 and one
	// report that names the value. ElementsAre also demands that the first two were found without
	// a report.
	EXPECT_EQ(BatterySliderNotch::GetNotchForSliderValue(0.5f).FPS_Target, 45);
	EXPECT_EQ(BatterySliderNotch::GetNotchForSliderValue(0.8333334f).BatteryLabelFill, "IIIIIII");
	EXPECT_EQ(BatterySliderNotch::GetNotchForSliderValue(0.55f).FPS_Target, 60);
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("BatterySliderNotch for slider value: 0.55")));
}

TEST(Settings, LinksAndMailLeaveTheGameAndALateIdIsDropped) {
	std::vector<std::string> opened;
	Journey journey(ON_THE_MAP);
	// Collects the addresses in place of opening them. The list is captured by reference and so
	// must live as long as the opener can be called; it is declared before the Journey and
	// outlives it.
	Links::SetOpener([&](const std::string &address) {
		opened.push_back(address);
		return true;
	});
	// This one is gone before the parent firm has answered.
	engine::DestroyNow(engine::Instantiate(Modal_Settings::k_templateName, engine::Scenes::Find("Interface/Modals")));
	OpenSettings();
	// The whole text has to match, as "v1.2 b34 name_5" would.
	EXPECT_THAT(TextOf("Version/Value"), testing::MatchesRegex("v[0-9.]+ b[0-9]+ .*_[0-9]+"));
	EXPECT_EQ(TextOf("Player/Value"), HwServices::GetUserService()->GetUserID());
	// Its button could only sign the player in.
	ASSERT_TRUE(HwServices::GetFriendService()->GetMyUserModel());
	EXPECT_FALSE(IsShown("Rows/Profile"));

	// Asked twice: red goes back without writing, green opens the mail. The list of addresses
	// below holds a single mailto, so the red button must have added none.
	TapRow("Mail");
	EXPECT_THAT(TextOnScreen(), HasSubstr("This edition has no mailbox"));
	TakePicture("write-to-us");
	Tap("Buttons/Red");
	ASSERT_TRUE(Comes("ModalSettings"));
	TapRow("Mail");
	Tap("Buttons/Green");
	ASSERT_TRUE(Comes("ModalSettings"));
	// Each of these rows closes the settings, so they have to be opened again for the next. Redeem
	// and Privacy lead to dialogs within the game, which must be closed first; neither adds an
	// address.
	for (const char *wayOut : {"Hints", "Redeem", "Privacy"}) {
		TapRow(wayOut);
		EXPECT_FALSE(IsShown("ModalSettings")) << wayOut;
		if (IsShown("PrivacySettingsDialog"))
			Tap("PrivacySettingsDialog/Close");
		if (std::string_view(wayOut) == "Redeem")
			Tap("CodeDialog/Close");
		OpenSettings();
	}
	// Exact in number and order: the mail, then the hints page. The question mark stands in
	// brackets because it would otherwise be an operator of the pattern.
	EXPECT_THAT(opened, ElementsAre(testing::ContainsRegex("^mailto:[?]subject=About.*Wyrmhold"),
									Deployment::Get().hints_page));
	// Out of the box this machine has a page for each link.
	for (const std::string &page : {Deployment::Get().hints_page, Deployment::Get().store_page}) {
		// The reply is empty-handed until the Journey has waited for it, so Succeeded may be asked
		// only after AwaitReplies.
		auto reply = engine::Web::Get(page);
		journey.AwaitReplies();
		EXPECT_TRUE(reply->Succeeded()) << page;
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Settings, TheHiddenDataSwitchAndRestoreAskFirst) {
	Journey journey(ON_THE_MAP);
	OpenSettings();
	// Brings out a row that the dialog keeps hidden, and taps it. The row must be hidden again
	// whenever the settings come back, since the first check runs anew on each call.
	auto press = [&](const std::string &group, const std::string &row) {
		EXPECT_FALSE(IsShown("Rows/" + row));
		// Searched from the group downwards, because the row itself does not show yet. Its
		// neighbours are then hidden and it moves to a fixed place, so none of them can take the
		// tap.
		Ref<engine::SceneObject> rows = Shown("Content/" + group)->Find("Rows");
		for (size_t i = 0; i < rows->ChildCount(); i++)
			rows->Child(i)->SetActive(rows->Child(i)->Name() == row);
		rows->Find(row)->SetLocalPosition({0, -64, 0});
		TapRow(row);
	};
	struct Case {
		const char *button;
		bool isOn;
		bool hasChanged;
	};
	// Green means on and red means off, whatever was set before. Starting from on, the answers
	// give on, off, off, on, so only the second and the fourth change something and bring up the
	// message of the change.
	for (Case answer :
		 {Case{"Green", true, false}, {"Red", false, true}, {"Red", false, false}, {"Green", true, true}}) {
		press("Play", "Data");
		// Compared before the answer is given, so the question must tell the state as it is now.
		EXPECT_THAT(TextOnScreen(), HasSubstr(Track::Enabled() ? "currently ON" : "currently OFF"));
		Tap(std::string("Buttons/") + answer.button);
		journey.Run(0.5f);
		EXPECT_EQ(Track::Enabled(), answer.isOn);
		EXPECT_EQ(TextOnScreen().find(Script::Setting_Changed()) != std::string::npos, answer.hasChanged);
		// The message lies before the settings and has to be dismissed first. Without a change
		// there is none, and a press of the back key would hit the settings.
		if (answer.hasChanged)
			PressBack();
		ASSERT_TRUE(Comes("ModalSettings"));
		EXPECT_EQ(Shown("Content/Play")->Find("Rows/Data")->Get<ToggleButton>()->isOn(), answer.isOn);
	}
	press("Account", "Restore");
	EXPECT_THAT(TextOnScreen(), HasSubstr(Script::Dialog_RestorePurchases_Body()));
	Tap("Buttons/Green");
	EXPECT_TRUE(Comes("ModalSettings"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Settings, TheLanguageChangesWithTheConfirmButtonEverywhereAndForGood) {
	// Rows are addressed by their place in the list: 0 is 中文, 1 is 繁體中文 and 2 is English. A new
	// language put before these would shift the indices used below.
	auto row = [](size_t index) { return Shown("ModalLanguageChooser/Content")->Child(index); };
	auto isMarked = [&](size_t index) { return row(index)->Find("Highlight")->IsActive(); };
	// Reads the name from the label on the map, so it shows whether texts outside the dialogs
	// follow the language too. Away from the map it finds no place and returns an empty text.
	auto nameOnMap = [] {
		for (Ref<WorldMapLocation> place : engine::Scenes::FindAll<WorldMapLocation>())
			if (place->m_levelID == "Level_Start_1")
				return place->TextToggler_LevelName->GetText();
		return std::string();
	};
	// The name handed to Tell comes out of this life as the result of Live, to be compared with
	// what the next start shows.
	std::string chineseName = Live([&] {
		Journey journey(ON_THE_MAP);
		std::string englishName = nameOnMap();
		OpenSettings();
		// Whoever was only curious comes back to English.
		for (auto [index, name] : {std::pair(0, "中文"), {2, "English"}}) {
			TapRow("Language");
			Tap(row(size_t(index)));
			Tap("ModalLanguageChooser/Okay");
			ASSERT_TRUE(Comes("ModalSettings"));
			EXPECT_EQ(TextOf("Language/Current"), name);
		}
		// The same choice is made twice. Close must drop it, so the second round finds English
		// again; Okay must keep it. Tapping row 0 and then row 1 shows that the mark moves and
		// does not stay on both.
		for (const char *button : {"ModalLanguageChooser/Close", "ModalLanguageChooser/Okay"}) {
			EXPECT_EQ(TextOf("Language/Current"), "English");
			TapRow("Language");
			EXPECT_TRUE(isMarked(2) && !isMarked(0) && !isMarked(1));
			Tap(row(0));
			Tap(row(1));
			EXPECT_TRUE(isMarked(1) && !isMarked(0));
			TakePicture("languages");
			Tap(button);
			ASSERT_TRUE(Comes("ModalSettings"));
		}
		EXPECT_EQ(TextOf("Language/Current"), "繁體中文");
		EXPECT_EQ(TextOf("ModalSettings/Header"), "設定");
		EXPECT_EQ(TextOf("Sounds/State"), "開");
		TakePicture("settings-chinese");
		// The names on the map may follow a little later than the open dialog, hence the wait of
		// up to five seconds.
		EXPECT_TRUE(journey.Wait([&] { return nameOnMap() != englishName; }, 5));
		EXPECT_THAT(journey.Reports(), IsEmpty());
		Tell(nameOnMap());
	});
	Journey journey({.place = "map", .language = "", .tips = false});
	// The map comes up in the chosen language from the start, without the settings having been
	// opened.
	EXPECT_EQ(nameOnMap(), chineseName);
	OpenSettings();
	TapRow("Language");
	EXPECT_TRUE(isMarked(1) && !isMarked(0));
	Tap("ModalLanguageChooser/Close");
	ASSERT_TRUE(Comes("ModalSettings"));
	Tap("ModalSettings/Close");
	journey.Enter("Level_Home");
	EXPECT_EQ(LanguageManager::CurrentLangaugeCode(), "zh-TW");
	EXPECT_THAT(TextOnScreen(), HasSubstr("分數"));
}

TEST(Settings, NoRowLiesOverAnother) {
	Journey journey(ON_THE_MAP);
	OpenSettings();
	std::vector<Ref<engine::Widget>> rows;
	// Takes whatever can be pressed, and the titles of the groups. Backgrounds and labels inside a
	// row lie over one another by design and must stay out.
	for (Ref<engine::Widget> widget : Shown("ModalSettings/Content")->GetAllBelow<engine::Widget>())
		if (widget->Get<engine::Button>() || widget->Object()->Name() == "Title")
			rows.push_back(widget);
	// Without this the loops below would pass on an empty list, for instance after the objects
	// were renamed.
	EXPECT_GT(rows.size(), 20u);
	// Compares each pair once: with 21 rows that makes 210 pairs.
	for (size_t i = 0; i < rows.size(); i++)
		for (size_t j = 0; j < i; j++)
			EXPECT_FALSE(rows[i]->WorldBounds().Overlaps(rows[j]->WorldBounds()))
				<< rows[i]->Object()->Name() << " and " << rows[j]->Object()->Name();
}

TEST(NoPurchaseMode, WantsAllFourDigitsAndSurvivesAKill) {
	Live([] {
		Journey journey(ON_THE_MAP);
		OpenSettings();
		TapRow("NoPurchases");
		EXPECT_EQ(TextOf("ModalChildMode/Current"), "Currently: - Off -");
		TakePicture("no-purchases");
		Tap("ModalChildMode/Switch");
		ASSERT_TRUE(Comes("ModalChildModeToggle"));
		// Draws new codes until one begins with zero. Such a code keeps its value as a number when
		// the zero is dropped, so it tells a comparison of digits from one of numbers.
		auto findCodeWithZeroFirst = [] {
			while (ReadCode().front() != '0')
				Shown("ModalChildModeToggle")->Get<Modal_NoPurchaseModeToggle>()->GenerateNewCode();
			return ReadCode();
		};
		std::string code = findCodeWithZeroFirst();
		// "0 4 7 1 " becomes "0471" and then "471": the same number, but one digit short. It must
		// be refused.
		Enter(engine::Replace(code, " ", "").substr(1));
		EXPECT_EQ(TextOf("ModalChildModeToggle/View"), Script::NoPurchaseMode_IncorrectCode());
		// A wrong entry brings a new code and empties the field. That is why the old code, entered
		// in full below, no longer counts.
		EXPECT_NE(ReadCode(), code);
		EXPECT_EQ(Shown("Input")->Get<engine::TextInput>()->Value(), "");
		TakePicture("no-purchases-code");
		Enter(code);
		EXPECT_TRUE(Game::CanMakePurchase());

		// This life ends with the confirmation still open. The mode must therefore be stored when
		// the code is accepted, not when the message is closed.
		Enter(findCodeWithZeroFirst());
		EXPECT_THAT(TextOnScreen(), HasSubstr(Script::Dialog_EnableNoPurchaseMode_Body()));
	});
	Journey journey(ON_THE_MAP);
	EXPECT_FALSE(Game::CanMakePurchase());
	OpenSettings();
	EXPECT_TRUE(IsOn("NoPurchases"));
	TapRow("NoPurchases");
	TakePicture("no-purchases-on");
	Tap("ModalChildMode/Switch");
	ASSERT_TRUE(Comes("ModalChildModeToggle"));
	// The same dialog serves both directions; its header tells which one. Lifting the mode takes a
	// code as well.
	EXPECT_EQ(TextOf("ModalChildModeToggle/Header"), Script::NoPurchaseMode_Disable());
	Enter(ReadCode());
	EXPECT_THAT(TextOnScreen(), HasSubstr(Script::Dialog_DisableNoPurchaseMode_Body()));
	PressBack();
	ASSERT_TRUE(Comes("ModalSettings"));
	TakePicture("settings-foot");
	EXPECT_FALSE(IsOn("NoPurchases"));
	EXPECT_TRUE(Game::CanMakePurchase());
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(NoPurchaseMode, OnAChildsDeviceIsNeverOfferedAndNeverLifted) {
	// Set before the Journey begins, so that the game finds it at its start.
	engine::Preferences::SetInt("child_mode_on", 1);
	Journey journey(ON_THE_MAP);
	OpenSettings();
	TapRow("NoPurchases");
	Tap("ModalChildMode/Switch");
	ASSERT_TRUE(Comes("ModalChildModeToggle"));
	EXPECT_EQ(TextOf("ModalChildModeToggle/Header"), Script::NoPurchaseMode_Disable());
	Enter(ReadCode());
	// The player's own mode is off, and purchases are still barred: the setting of the device bars
	// them by itself, and the right code does not lift that.
	EXPECT_FALSE(Game::NoPurchaseModeOn);
	EXPECT_FALSE(Game::CanMakePurchase());
}

TEST(NoPurchaseMode, WritesItsCodeInTheLanguageThatIsChosenNow) {
	Journey journey(ON_THE_MAP);
	OpenSettings();
	for (auto [language, zero] : {std::pair("zh-CN", "零"), {"en", "zero"}}) {
		// Changed behind the back of the open settings. The code dialog, opened afterwards, must
		// take its words from the new language.
		LanguageManager::SetCurrentLangaugeCode(language);
		TapRow("NoPurchases");
		Tap("ModalChildMode/Switch");
		ASSERT_TRUE(Comes("ModalChildModeToggle"));
		// The code is random, so it is drawn again until its first word is one that the test
		// knows. ReadCode finds the zero in both rounds only if Digits has followed the language.
		while (ReadCode().front() != '0')
			Shown("ModalChildModeToggle")->Get<Modal_NoPurchaseModeToggle>()->GenerateNewCode();
		EXPECT_THAT(TextOf("ModalChildModeToggle/Code"), StartsWith(zero));
		TakePicture("code");
		PressBack();
		ASSERT_TRUE(Comes("ModalSettings"));
	}
}
