// The camp's name and portrait, and the pictures of other players.

#include "Hub.h"
#include "engine/core/Engine.h"
#include "engine/core/Template.h"
#include "engine/graphics/ForeignPicture.h"
#include "engine/graphics/Sprite.h"
#include "engine/web/Web.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "social/ui/Component_Lumo_CampProfilePic.h"
#include "social/ui/Component_Lumo_EditCampProfile.h"
#include "support/Built.h"
#include "support/StepUntil.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/tips/TomeTip.h"

#include <httplib.h>

#include <thread>

using namespace Hub;
using namespace testing;
using Profile = Component_Lumo_EditCampProfile;
namespace Script = ScriptLocalization::Script;

namespace {

engine::Ref<Profile> OpenProfile() {
	PopupManager::Show(Profile::TEMPLATE, PopupAdditionMode::STACK);
	Journey::Run(0.5f);
	return Shown(Profile::TEMPLATE)->Get<Profile>();
}

engine::Ref<engine::TextInput> NameField() {
	return Shown("Name/Input")->Get<engine::TextInput>();
}

std::string Png(int width, int height) {
	return engine::Picture{width, height, std::vector<uint8_t>(size_t(width * height) * 4, 200)}.ToPng();
}

// A grey picture of 8 by 8 pixels, whose header can claim another width.
std::string Jpeg(int width = 8) {
	using namespace std::string_literals;
	const std::string oneCode = "\1"s + std::string(16, '\0');
	// The s suffix keeps the zero bytes inside these texts, which would end at the first one as
	// plain C strings. The width goes in as two bytes, the high one first: 60000 becomes 0xEA and
	// 0x60.
	return "\xFF\xD8\xFF\xDB\0\x43\0"s + std::string(64, '\1') + "\xFF\xC4\0\x14\0"s + oneCode + "\xFF\xC4\0\x14\x10"s +
		   oneCode + "\xFF\xC0\0\x0B\x08\0\x08"s + char(width >> 8) + char(width) + "\1\1\x11\0"s +
		   "\xFF\xDA\0\x08\1\1\0\0\x3F\0\x3F\xFF\xD9"s;
}

} // namespace

TEST(CampProfile, ANameHoldsOnlyLettersDigitsAndPunctuationAndIsNoAddress) {
	Journey journey;
	// Case counts for addresses: the prefix and the ending that pass here in capitals are refused
	// below in small letters.
	for (const char *name : {"Fern's Nook (2)", "Camp.Name_1", "月溪小筑", "[Zoë] #7", "WWW.a", "my.COM"})
		EXPECT_TRUE(Profile::IsValidCampName(name)) << name;
	// Among them a combining accent, a letter beyond the basic plane, and a rude word in pieces.
	for (const char *name : {"", "A+B", "5$", "www.a", "a://b", "my.com", "Camp 🐉", "m²", "e\u0301", "𠀀", "s.h_i t"})
		EXPECT_FALSE(Profile::IsValidCampName(name)) << name;
}

TEST(CampProfile, AFirstTimePlayerMustSaveAndNothingIsStored) {
	Spy &spy = Spy::Hire();
	Prompter &service = Prompter::Hire();
	service.GetMyUserModel()->CampName = "";
	service.GetMyUserModel()->ProfilePicUrl = "https://elsewhere.invalid/me.png";
	EmptyCamp camp;
	ShowButton();
	Tap("OpenHub");
	camp.Run(0.5f);
	// The player has no camp name yet, so the button doesn't lead to the hub.
	EXPECT_FALSE(IsShown("FriendHub"));

	auto hud = engine::Scenes::FindFirst<InLevel_UIEventHandler>();
	EXPECT_FALSE(hud->ShouldAutoShowCampProfileUI());
	TomeTip::TipsShownBefore.push_back("SD_CampWelcome");
	// A missing name is not enough for the dialog to show by itself; the welcome tip must have
	// been shown before.
	EXPECT_TRUE(hud->ShouldAutoShowCampProfileUI());

	OpenProfile();
	EXPECT_THAT(NameField()->Value(), MatchesRegex("Camp #[1-9][0-9]{3}"));
	EXPECT_TRUE(IsShown("Portrait1/Highlight"));
	EXPECT_TRUE(IsShown("Reminder"));
	EXPECT_FALSE(IsShown("Modal_EditCampProfile/Close"));
	TakePicture("camp-profile");
	PressBack();
	// Neither going back nor this tap may close the dialog, or the tap on Portrait7 right after
	// would find nothing.
	TapAt({5, 360});
	Tap("Portrait7");
	EXPECT_EQ(Shown("Highlight")->Parent()->Name(), "Portrait7");

	// Blanks alone are no name, the wide one between the two plain spaces included. After the
	// message both the text and the chosen portrait are still there, so the player can go on from
	// them.
	NameField()->SetValue(" 　 ");
	Tap("Save");
	EXPECT_EQ(Dismiss(), Script::String_Not_Valid());
	EXPECT_EQ(NameField()->Value(), " 　 ");
	EXPECT_TRUE(IsShown("Portrait7/Highlight"));

	NameField()->SetValue(" Fern's Nook");
	Tap("Save");
	// The message doesn't confirm the name, and the service still counts the profile as not set.
	// The name is only reported as an event, with its leading space.
	EXPECT_THAT(Dismiss(), Not(HasSubstr("Fern")));
	EXPECT_FALSE(IsShown(Profile::TEMPLATE));
	EXPECT_FALSE(service.HasCampProfileBeenSet());
	auto sent = std::ranges::find(spy.heard, "profile", [](const auto &event) { return event.first; });
	ASSERT_NE(sent, spy.heard.end());
	EXPECT_EQ(sent->second["name"], " Fern's Nook");

	service.GetMyUserModel()->CampName = "Old Name";
	EXPECT_FALSE(hud->ShouldAutoShowCampProfileUI());
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(CampProfile, TheEndsOfAnUploadConfirmWithTheFiguresOrTellOfTheFailure) {
	Prompter &service = Prompter::Hire();
	service.GetMyUserModel()->BestLevelId = "Level_Start_2";
	EmptyCamp camp;
	ShowButton();
	Journey::Current()->Points = 4321;
	engine::Ref<Profile> profile = OpenProfile();
	EXPECT_EQ(NameField()->Value(), "Fern's Nook");
	EXPECT_TRUE(IsShown("Portrait10/Highlight"));
	EXPECT_FALSE(IsShown("Reminder"));
	// Called directly, in place of an upload that has ended. The third figure sent is the 4321
	// points set above, and the fourth is left unchecked.
	profile->_setProfileInfoSuccessHandler();
	EXPECT_THAT(service.stats, ElementsAre("8", "0", "4321", _, "Level_Start_2"));
	EXPECT_THAT(Dismiss(), HasSubstr("Fern's Nook"));

	OpenProfile()->_setProfileInfoErrorHandler();
	EXPECT_EQ(Dismiss(), Script::Friend_Generic_Error());
	EXPECT_FALSE(IsShown(Profile::TEMPLATE));
	OpenProfile();
	Tap("Modal_EditCampProfile/Close");
	EXPECT_TRUE(Goes(Profile::TEMPLATE));

	camp.LeaveForMap();
	// The score must still be known after the level has been left.
	EXPECT_EQ(Profile::GetCampScore(), 4321);
	EXPECT_THAT(Profile::GetBestLevelId(), StartsWith("Level_"));
}

// In a PNG the width and height stand at byte 16, four bytes each. Overwriting those eight bytes
// with 0x7FFF twice claims 32767 by 32767 pixels for a file that holds one.
TEST(ForeignPicture, IsMeasuredByItsHeader) {
	// The second argument is the longest side allowed, and it is allowed itself: 64 passes here,
	// while a height of 65 is refused below.
	EXPECT_EQ(engine::DecodeForeignPicture(Png(64, 3), 64).width, 64);
	EXPECT_EQ(engine::DecodeForeignPicture(Jpeg(), 8).height, 8);
	// The decoder would ask for gigabytes for the first of these.
	const std::pair<std::string, const char *> refused[] = {
		{Png(1, 1).replace(16, 8, std::string("\0\0\x7F\xFF\0\0\x7F\xFF", 8)), "32767 by 32767"},
		{Png(3, 65), "3 by 65"},
		{Jpeg(60000), "60000 by 8"},
		{Jpeg(0), "0 by 8"},
		{Jpeg().insert(2, "stray"), "no size"},
		{Jpeg().substr(0, 80), "ends within"},
		{Png(4, 4).substr(0, 18), "ends within"},
		{R"(<svg width="4" height="4"></svg>)", "neither"},
		{"", "neither"}};
	for (const auto &[bytes, reason] : refused)
		EXPECT_THAT([bytes = bytes] { engine::DecodeForeignPicture(bytes, 64); },
					ThrowsMessage<engine::PictureError>(HasSubstr(reason)));
}

TEST(ProfilePicture, ShowsOnlyPortraitsAndSmallPicturesFromTheWeb) {
	const std::map<std::string, std::string> files = {{"/good.png", Png(2048, 16)},
													  {"/good.jpg", Jpeg()},
													  {"/wide.png", Png(2049, 1)},
													  {"/heavy.png", Png(4, 4) + std::string(2 << 20, ' ')},
													  {"/drawing.svg", R"(<svg width="4" height="4"></svg>)"}};
	httplib::Server server;
	// Each answer claims to be a PNG, even for the drawing, so the declared type can't be what
	// decides. An unknown path gets status 404 with a good picture as its body, so a picture that
	// ignored the status would show it.
	server.Get(".*", [&](const httplib::Request &request, httplib::Response &response) {
		response.status = files.contains(request.path) ? 200 : 404;
		response.set_content(files.at(files.contains(request.path) ? request.path : "/good.jpg"), "image/png");
	});
	const std::string host = "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1"));
	std::jthread serving([&] { server.listen_after_bind(); });
	while (!server.is_running())
		std::this_thread::yield();

	engine::Engine::Start({.dataFolder = BuiltData(), .window = false, .sound = false});
	auto make = [] { return engine::Instantiate("CampProfilePic")->Get<Component_Lumo_CampProfilePic>(); };
	auto show = [](engine::Ref<Component_Lumo_CampProfilePic> picture, const std::string &name) {
		picture->Init(name);
		// These frames let the request start. The loop then waits until no download is running,
		// and two more frames let the result appear before its name is read.
		engine::Engine::Steps(2);
		while (engine::Web::Running() > 0)
			engine::Web::Poll(5);
		engine::Engine::Steps(2);
		return picture->Shown()->Name();
	};
	const Texts refused = {"UI_Icon_Gift",      "Profile_picture_11",  "file:///etc/passwd", host + "/wide.png",
						   host + "/heavy.png", host + "/drawing.svg", host + "/missing.png"};
	auto used = make();
	for (const std::string &name : {std::string("Profile_picture_10"), host + "/good.jpg", host + "/good.png"}) {
		EXPECT_EQ(show(used, name), name);
		EXPECT_EQ(used->FbFrame->IsActiveSelf(), name.starts_with("http"));
		// The width on screen stays 0.5, whether the picture has 8 pixels across or 2048.
		EXPECT_FLOAT_EQ(used->Shown()->LocalRect().width, 0.5f);
	}
	for (const std::string &name : refused) {
		// A refused picture leaves the last good one in place, here the PNG that the loop above
		// ended with. A fresh component has none and shows the default portrait.
		EXPECT_EQ(show(used, name), host + "/good.png") << name;
		EXPECT_EQ(show(make(), name), "Profile_picture_9") << name;
	}
	// An empty name is no refusal: it brings back the default, even on a component that showed
	// another picture.
	EXPECT_EQ(show(used, ""), "Profile_picture_9");

	// A picture that is hidden in the middle of its download gets it when it is back.
	used->Init(host + "/good.jpg");
	// A single frame, with no wait for the download, so that hiding the object falls in the middle
	// of it.
	engine::Engine::Steps(1);
	used->Object()->SetActive(false);
	used->Object()->SetActive(true);
	StepUntil([&] { return used->Shown()->Name() == host + "/good.jpg"; });
	engine::Engine::Stop();
	// Ends the listening, without which the serving thread could not be joined at the end of the
	// test.
	server.stop();
}
