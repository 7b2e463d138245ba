/*
 * Plays sign-in, payment and the account service against a local server and local plug-ins, whose
 * answers are set by each test. Requests land in the server's journal and plug-in calls in a list,
 * so the tests can check what was sent as well as what came back. Because answers need both the
 * web and the engine to move on, the fixture steps them together until something has happened. The
 * account tests add a dialog and listeners, and read the notices as the player would. A last test
 * looks up countries by locale.
 */
#include "compliance/data_policy/GDPRClientService.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/graphics/Graphics.h"
#include "engine/web/Web.h"
#include "engine/widgets/Label.h"
#include "foundation/text/LanguageManager.h"
#include "framework/EventDispatcher.h"
#include "framework/user/UserData.h"
#include "platform/Deployment.h"
#include "platform/Device.h"
#include "platform/Links.h"
#include "platform/local/LocalPlugins.h"
#include "platform/local/LoopbackServer.h"
#include "social/WechatPlugin.h"
#include "support/Built.h"
#include "support/DataFolder.h"
#include "support/LogListener.h"
#include "support/Pictures.h"
#include "ui/dialogs/MyModalDialog.h"

#include <gmock/gmock.h>

#include <cstdlib>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

namespace {

constexpr const char *AUTH_INFO = "wechat_auth_info";

// The folder is a member, so it exists before the constructor's body starts the engine and goes
// only after the destructor's body has stopped it.
struct SignInTest : testing::Test {
	SignInTest() {
		engine::Engine::Start(
			{.dataFolder = BuiltData(), .picture = ArePicturesWanted(), .window = false, .sound = false});
	}
	// Modes, plug-in results, the journal and the user are static and would otherwise reach the
	// next test.
	~SignInTest() override {
		for (const char *service : {"messaging", "account", "partner"})
			LoopbackServer::SetMode(service, "");
		LocalPlugins::SetLoginResult("local-code");
		LocalPlugins::SetPayResult("");
		Links::SetOpener(nullptr);
		engine::Engine::Stop();
		LoopbackServer::ClearJournal();
		UserData::wx.reset();
	}

	// Gives up after 2000 rounds, which is 20 seconds of game time at 0.01 each, and then fails
	// the test instead of hanging.
	template <class F>
	static void StepUntil(F happened) {
		for (int i = 0; i < 2000 && !happened(); i++) {
			engine::Web::Poll(5);
			engine::Engine::Step(0.01f);
		}
		EXPECT_TRUE(happened());
	}

	// How a sign-in ends: a name, "none", or "inside" before it when the call itself answered.
	static std::string Login() {
		// Appended to and not assigned, so that a second answer within the wait would show as a
		// doubled name.
		std::string outcome;
		WechatPlugin::Instance->Login(
			[&](std::optional<WeChatUserData> user) { outcome += user ? user->nickname : "none"; });
		// Text that is here before any step was taken means that the callback ran within Login.
		if (!outcome.empty())
			return "inside " + outcome;
		StepUntil([&] { return !outcome.empty(); });
		return outcome;
	}

	DataFolder folder;
};

TEST_F(SignInTest, TheFirstAsksThePlatformAndLaterOnesRemember) {
	LogListener log;
	engine::SceneObject::Create("WechatPlugin")->Add<WechatPlugin>();
	EXPECT_EQ(LocalPlugins::Calls().back().method, "setAppId");

	LocalPlugins::SetLoginResult("failed");
	EXPECT_EQ(Login(), "none");
	// Holds a space, an ampersand and an equals sign, which would break the query if they weren't
	// escaped; the journal is checked for %20, %26 and %3D below.
	LocalPlugins::SetLoginResult("a code&x=1");
	// The last three are sound JSON but lack what a sign-in needs. Whichever way it fails, the
	// player gets no user and nothing is stored.
	for (const char *mode : {"offline", "error", "broken", "{}", R"({"access_token":"a"})", R"({"errcode":40029})"}) {
		LoopbackServer::SetMode("messaging", mode);
		EXPECT_EQ(Login(), "none") << mode;
	}
	EXPECT_FALSE(engine::Preferences::Has(AUTH_INFO));

	LoopbackServer::SetMode("messaging", "");
	// Drops the failed tries, so that the journal holds only the two requests of the good one: the
	// token first, then the user's data.
	LoopbackServer::ClearJournal();
	EXPECT_EQ(Login(), "旅人");
	auto journal = LoopbackServer::Journal();
	// Must stop the test here on failure, as the two entries are read by index next.
	ASSERT_EQ(journal.size(), 2u);
	EXPECT_EQ(journal[0].path, "/sns/oauth2/access_token");
	EXPECT_THAT(journal[0].query, HasSubstr("&code=a%20code%26x%3D1&grant_type=authorization_code"));
	EXPECT_EQ(journal[1].path + "?" + journal[1].query,
			  "/sns/userinfo?access_token=local-access-token&openid=local-player");
	// As it came, with all that this version doesn't know.
	EXPECT_THAT(engine::Preferences::GetText(AUTH_INFO),
				StartsWith(R"({"openid":"local-player","nickname":"旅人","sex":0)"));

	// Answered from the stored reply: it comes within the call, and the journal stays at 2
	// requests.
	EXPECT_EQ(Login(), "inside 旅人");
	EXPECT_EQ(LoopbackServer::Journal().size(), 2u);
	EXPECT_THAT(log.Text(), HasSubstr("用户信息获取成功:"));
	EXPECT_THAT(log.Text(), Not(HasSubstr("local-player")));

	WechatPlugin::Instance->FakeLoginInEditor();
	EXPECT_EQ(Login(), "inside user12");

	// Cut off in the middle of the id. Login answers with no user and removes the entry, and the
	// log may not quote the text.
	engine::Preferences::SetText(AUTH_INFO, R"({"openid":"secret-per)");
	EXPECT_EQ(Login(), "inside none");
	EXPECT_FALSE(engine::Preferences::Has(AUTH_INFO));
	EXPECT_THAT(log.Text(), Not(HasSubstr("secret-per")));
	// Nor when the whole file is cut there.
	engine::Files::Write(folder.path + "/preferences.json", R"({"wechat_auth_info":"{\"openid\":\"secret-fi)");
	// Reads the cut file anew, so the failure now comes from the preferences and no longer from
	// the sign-in.
	engine::Preferences::Reload();
	EXPECT_FALSE(engine::Preferences::Has(AUTH_INFO));
	EXPECT_THAT(log.Text(), Not(HasSubstr("secret-fi")));
}

TEST_F(SignInTest, AnOrderIsPaidOnce) {
	engine::SceneObject::Create("WechatPlugin")->Add<WechatPlugin>();
	UserData::nUserID = 1001;
	std::vector<std::string> outcomes;
	// Each outcome is the pack's name with the state's number behind it: "gems & more" paid with
	// state 0 gives "gems & more0".
	auto pay = [&](const char *pack, float price) {
		WechatPlugin::Instance->Pay(
			[&outcomes, pack](PayResultState state) { outcomes.push_back(pack + std::to_string(int(state))); }, price,
			3, pack);
	};
	LoopbackServer::SetOffers("goods", R"([{"name":"gems & more","Title":{"en":"Gems"},"Price":12.5,"Item":3},
		{"name":"old","Title":{"en":"Old"},"Price":6,"Item":3},{"name":"new","Title":{"en":"New"},"Price":6,"Item":3}])");
	// The plug-in's answer is set before paying, since it is given as soon as the order reaches
	// it.
	LocalPlugins::SetPayResult("0");
	pay("gems & more", 12.5f);
	StepUntil([&] { return !outcomes.empty(); });
	EXPECT_EQ(LoopbackServer::Journal().back().query, "userid=1001&price=12.5&rid=3&saveid=gems%20%26%20more");
	const LocalPlugins::Call &call = LocalPlugins::Calls().back();
	EXPECT_EQ(call.method, "sendPayReqEx");
	// The arguments are read by index next, so a wrong count has to end the test.
	ASSERT_EQ(call.arguments.size(), 7u);
	EXPECT_EQ(std::get<std::string>(call.arguments[2]), "local-order-1");
	// Said again, it gives nothing.
	WechatPlugin::Instance->OnPayResult("0");
	EXPECT_THAT(outcomes, ElementsAre("gems & more0"));

	// A newer payment drops the order that is still on its way.
	size_t calls = LocalPlugins::Calls().size();
	// No step is taken between the two payments, so the first order can't have been answered when
	// the second replaces it. Only "new" reports, and the plug-in is called once for both.
	pay("old", 6);
	LocalPlugins::SetPayResult("-2");
	pay("new", 6);
	StepUntil([&] { return outcomes.size() == 2; });
	EXPECT_EQ(outcomes.back(), "new-2");
	EXPECT_EQ(LocalPlugins::Calls().size(), calls + 1);

	// A reply without the order's details: the plug-in must not be called with it.
	LoopbackServer::SetMode("partner", R"({"info":{"appid":"a"}})");
	pay("lost", 6);
	size_t requests = LoopbackServer::Journal().size();
	// The request may be in the journal before the count was taken, and then it never grows; an
	// idle web ends the wait in that case. The five steps after it give a wrong call time to show
	// up.
	StepUntil([&] { return LoopbackServer::Journal().size() > requests || engine::Web::Running() == 0; });
	engine::Engine::Steps(5);
	EXPECT_EQ(LocalPlugins::Calls().size(), calls + 1);
	// Nor does a late answer pay an order that never reached the plug-in.
	WechatPlugin::Instance->OnPayResult("0");
	// Not a number at all, and equally without effect when no order is waiting.
	WechatPlugin::Instance->OnPayResult("soon");
	EXPECT_EQ(outcomes.size(), 2u);
}

// The partner's account service, and the notices that the player sees.
struct AccountTest : SignInTest {
	// The dialog is placed under UIRoot, where the service's notices appear. The opener only notes
	// the address and says that it worked, so no browser starts.
	AccountTest() {
		engine::Ref<engine::SceneObject> top = engine::Instantiate("UIRoot");
		dialog = engine::Instantiate("MyModalDialog", top);
		listener = EventDispatcher::AddEventListener(
			GDPRClientServiceConsts::EVENT__BOOT_COMPLETE,
			[this](const std::string &, const EventDispatcher::EventPayload &payload) {
				statuses.push_back(std::any_cast<int>(payload.at("gdpr-boot-complete-payload-concent-status")));
			});
		Links::SetOpener([this](const std::string &address) {
			opened.push_back(address);
			return true;
		});
	}

	~AccountTest() override {
		// The callback holds this object, so it has to go before the object does.
		EventDispatcher::RemoveEventListener(GDPRClientServiceConsts::EVENT__BOOT_COMPLETE, listener);
	}

	bool IsShown() const { return dialog->Find("Holder")->IsActive(); }
	std::string Text(const char *path) const { return dialog->Find(path)->Get<engine::Label>()->Text(); }
	void Confirm() { dialog->Get<MyModalDialog>()->OnBtnConfirm(); }
	// Starts a boot with the given server answer, waits for the notice and returns its text and
	// its button's label with a bar between them. The dialog has to be hidden beforehand, or the
	// wait ends at once and the old notice is read.
	std::string Notice(const std::string &mode, const char *picture = nullptr) {
		LoopbackServer::SetMode("account", mode);
		engine::Routines::Start(service.dispatchBootCompleteEvent(ConsentStatus::DENY));
		StepUntil([this] { return IsShown(); });
		if (picture)
			TakePicture(picture);
		return Text("Holder/Dialog/Text/View/Text") + "|" + Text("Holder/Dialog/Confirm/Label");
	}

	GDPRClientService service;
	engine::Ref<engine::SceneObject> dialog;
	std::string listener;
	std::vector<int> statuses;
	std::vector<std::string> opened;
};

TEST_F(AccountTest, AFailureAsksAgainUntilTheFirstGoodReply) {
	UserData::wx = WeChatUserData{.openid = "o", .nickname = "a&b=#{0} 龙", .sex = 1, .unionid = "u"};
	LogListener log;
	// Valid JSON with a good status, but nested 100,000 deep. It has to count as a failed reply
	// and may not exhaust the stack.
	std::string deep = R"({"status":1,"info":)" + std::string(100'000, '[') + std::string(100'000, ']') + "}";
	EXPECT_EQ(Notice("offline", "network"), "Couldn't connect. Please check your network.|Try again");
	// Hides the notice without confirming, so no new try starts from it.
	MyModalDialog::Hide();
	LanguageManager::SetCurrentLangaugeCode("zh-CN");
	for (const char *mode : {"offline", "error", "broken", "[]", "{}", R"({"status":"many"})", deep.c_str()}) {
		EXPECT_EQ(Notice(mode, "network"), "网络异常，请检查网络连接|确定") << std::string(mode).substr(0, 20);
		MyModalDialog::Hide();
	}
	// A reply may repeat the player's ids.
	EXPECT_THAT(log.Text(), HasSubstr("HTTP 500, 71 bytes"));
	EXPECT_THAT(log.Text(), Not(HasSubstr("maintenance")));
	EXPECT_EQ(Notice("offline"), "网络异常，请检查网络连接|确定");
	// Confirming closes the notice and asks again; as the server is still offline, the notice
	// returns.
	Confirm();
	EXPECT_FALSE(IsShown());
	StepUntil([this] { return IsShown(); });
	EXPECT_TRUE(statuses.empty());
	// Set before the button is pressed, so that the next try meets the good reply.
	LoopbackServer::SetMode("account", R"({"status":1,"userid":"77","account":"me"})");
	Confirm();
	// A second press on the same notice must not start a second try, which would add another
	// status.
	Confirm();
	StepUntil([this] { return !statuses.empty(); });
	engine::Engine::Steps(5);
	// With the answer of the first try, and once.
	EXPECT_THAT(statuses, ElementsAre(2));
	EXPECT_EQ(UserData::nUserID, 77);
	EXPECT_EQ(UserData::nUserType, 41);
	EXPECT_EQ(UserData::strWXOpenID, "me");
	EXPECT_EQ(LocalPlugins::Calls().back().method, "onLogin");
	// In the player's texts each byte is written as lower-case hex, even plain letters: "o"
	// becomes %6f, and the last character of the nickname its three UTF-8 bytes e9, be and 99. The
	// empty fields are still sent.
	EXPECT_EQ(LoopbackServer::Journal().back().query, "game_id=&open_id=%6f&sessionid=%75&headurl=&machinename=&"
													  "nickname=%61%26%62%3d%23%7b%30%7d%20%e9%be%99&gametype=1"
													  "&buffhd=" +
														  GDPRClientService::UrlEncode(Device::UniqueIdentifier()) +
														  "&clienttype=1&user_type=41&sex=1&version=1");
}

TEST_F(AccountTest, AFullDiskIsNotTakenForTheNetwork) {
	Deployment::Get();
	// This folder never has room for a file.
	engine::Files::SetDataFolder("/proc");
	// The server fails too, yet the notice names the disk, as a new try can't succeed before there
	// is room.
	EXPECT_EQ(Notice("error", "full-disk"), "The disk is full. Free some space, then try again.|Try again");
}

TEST_F(AccountTest, UpdatesAndRefusalsEndTheGame) {
	LanguageManager::SetCurrentLangaugeCode("zh-TW");
	// Status 0 is a refusal: the server's own words are shown, and confirming them quits the game.
	EXPECT_EQ(Notice(R"({"info":"账号已停用","status":0})", "refused"), "账号已停用|确定");
	Confirm();
	EXPECT_TRUE(engine::Engine::IsQuitting());
	// A reply with a reason but no status is shown in the same way.
	EXPECT_EQ(Notice(R"({"info":"账号已停用"})"), "账号已停用|确定");
	MyModalDialog::Hide();
	// Left open on purpose; each use below adds an address and closes the text.
	std::string update = R"({"info":"update","status":1,"headurl":")";
	EXPECT_EQ(Notice(update + "https://example.org/new\"}", "update"), "版本更新，请前往下载最新版本|前往");
	Confirm();
	// The notice looks the same, but confirming it may open only a web address, so the list below
	// holds just the first one.
	EXPECT_EQ(Notice(update + "file:///bin/sh\"}"), "版本更新，请前往下载最新版本|前往");
	Confirm();
	EXPECT_THAT(opened, ElementsAre("https://example.org/new"));
	EXPECT_TRUE(statuses.empty());
}

TEST(DataPolicyTest, KnowsTheCountriesWithItsRules) {
	// The part behind the underscore decides, in either case: "en_gb" counts because of gb, while
	// "en" names no country.
	for (const char *locale : {"de_DE", "en_gb"})
		EXPECT_TRUE(Util::IsEEAUser(locale)) << locale;
	for (const char *locale : {"en", "zh_Hans_CN", "zh_CN"})
		EXPECT_FALSE(Util::IsEEAUser(locale)) << locale;
	// An empty locale is an error and not a plain no.
	EXPECT_THROW(Util::IsEEAUser(""), engine::Exception);
}

} // namespace
