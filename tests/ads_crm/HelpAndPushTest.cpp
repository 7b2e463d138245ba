// The help desk with its mail pip, and the push contact.

#include "CRMServer.h"
#include "ads_crm/crm/HwHelpshiftDelegate.h"
#include "ads_crm/crm/HwHelpshiftUtils.h"
#include "ads_crm/crm/IMessagingService.h"
#include "analytics/InnerMetrics.h"
#include "app/Game.h"
#include "economy/Currencies.h"
#include "engine/core/Scenes.h"
#include "engine/files/Files.h"
#include "engine/input/Input.h"
#include "engine/widgets/UISprite.h"
#include "engine/widgets/lists/ScrollView.h"
#include "framework/HwServices.h"
#include "framework/IPushNotification.h"
#include "framework/store/IPersistencyService.h"
#include "framework/user/IUserService.h"
#include "platform/local/LocalPush.h"
#include "platform/local/PersonalData.h"
#include "save/records/SaveData_InnerMetrics.h"
#include "ui/settings/Modal_Settings.h"

using namespace CRMServer;
using namespace testing;

namespace {

// These tests work the help desk and the push contact from both ends: taps and typed text on the
// side of the game, and the server's journal and stored state on the other. Where Live is used, it
// plays a first session, and the code after it begins a second one on the data which that left
// behind. The push tests then count the requests under the contact path, since the right outcome
// is often that none was sent.
constexpr const char *WINDOW = "LocalHelpWindow";
constexpr const char *CONTACT = "/messaging/v1/";

bool PipShows() {
	// The pip needs a moment to follow the count. Its sprite is switched on and off while the
	// object stays, so the sprite is what is asked.
	Journey::Run(0.3f);
	return Shown("Place_Settings")->Find("MailPip/Letter")->Get<engine::UISprite>()->Enabled();
}

void Write(const std::string &message) {
	// The window must be open already. The tap gives the field the focus, without which the fed
	// text would have nowhere to go.
	Tap("Sheet/Message");
	engine::Input::FeedText(message);
	Tap("Sheet/Send");
}

} // namespace

TEST(HelpDesk, AnAnswerIsMarkedUntilItIsRead) {
	Live([] {
		Journey journey({.place = "map", .tips = false});
		Tap("Place_Settings/Settings");
		journey.Run(0.5f);
		// The button lies far down the list of settings and has to be scrolled into reach before
		// the tap.
		Shown("HelpDesk")->GetAbove<engine::ScrollView>()->SetDragAmount(0, 0.8f);
		Tap("HelpDesk");
		// A message of nothing but spaces is not sent.
		Write("   ");
		EXPECT_FALSE(IsShown("LocalHelpMessage"));
		// The square brackets look like label markup, and the player's text has to come back with
		// them whole.
		Write("My [s]dragon ate the tome. What now?");
		EXPECT_EQ(TextOf("LocalHelpMessage"), "My [s]dragon ate the tome. What now?");
		EXPECT_FALSE(IsShown("LocalHelpAnswer"));
		TakePicture("help-desk");

		// The back key closes the window, and not the settings below it.
		PressBack();
		EXPECT_TRUE(PipShows());
		EXPECT_FALSE(IsShown(WINDOW));
		EXPECT_TRUE(IsShown("HelpDesk"));
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});
	Journey journey({.place = "map", .tips = false});
	// The answer came after the window was closed, and its mark is still there in the next
	// session.
	EXPECT_TRUE(PipShows());
	// Two calls with no frame between them act as a double tap, and the one Close further down has
	// to be enough for both.
	Game::Instance->Event_ContactUsTapped();
	Game::Instance->Event_ContactUsTapped();
	journey.Run(0.5f);
	EXPECT_TRUE(IsShown("LocalHelpAnswer"));
	Shown("Questions/View")->Get<engine::ScrollView>()->SetDragAmount(0, 1);
	TakePicture("help-desk-answer");
	Tap("Sheet/Close");
	EXPECT_FALSE(PipShows());

	// The window and its listener outlast a scene change.
	std::vector<int> counts;
	// Subscribing reports nothing by itself: the list checked at the end holds only what came
	// later.
	HwHelpshiftDelegate::Instance()->SubscribeToNotificationCountChange([&](int count) { counts.push_back(count); });
	HwHelpshiftUtils::ShowHelpshift();
	journey.Enter(CAMP);
	// Enter sends too, and what follows it is the next message.
	Write("One");
	engine::Input::FeedText("Two");
	engine::Input::FeedKey(engine::Key::Return, true);
	engine::Input::FeedText("Three");
	journey.Run(0.2f);
	EXPECT_THAT(TextOnScreen(), AllOf(HasSubstr("\nTwo\n"), HasSubstr("\nThree\n")));
	TakePicture("help-desk-long");
	Tap("Sheet/Close");
	journey.Run(0.3f);
	// One and Two were sent and Three stayed in the field, so closing the window brings a count of
	// 2. A count that is not a number reaches the listener as -1.
	HwHelpshiftDelegate::Instance()->didReceiveUnreadMessagesCount("many");
	EXPECT_THAT(counts, ElementsAre(2, -1));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(HelpDesk, IsToldWhoThePlayerIs) {
	Journey journey({.place = "map", .tips = false});
	// Before the first purchase the entry is left out altogether, and not given as zero.
	EXPECT_FALSE(HwHelpshiftUtils::GetMetadataMap().contains("iap_most_recent_purchase"));
	SaveData_InnerMetrics &metrics = InnerMetrics::Data();
	metrics.DollarsSpentCounted = 4;
	metrics.NumPurchasesMade = 1;
	metrics.GemsSpent = 20;
	metrics.GemsPurchased = 30;
	// Times are told in days: 36 hours since the first session become 1.5, and 6 hours since the
	// last spend become 0.25.
	metrics.TimeStamp_FirstSession = TimeStamp(-36 * 3600);
	metrics.TimeStamp_MostRecentSpend = TimeStamp(-6 * 3600);
	Currencies::SetPremium(77);
	HwHelpshiftUtils::ShowHelpshift();
	journey.Run(0.3f);
	// The pattern must match the whole text, so the order of the lines counts and an extra line
	// fails.
	EXPECT_THAT(TextOf("Content/Metadata"),
				MatchesRegex("iap_spent_amount_dollars: 4\niap_num_purchase_made: 1\niap_most_recent_purchase: 0.25\n"
							 "gems_spent: 20\ngems_purchased: 30\ngems_amount: 77\nengage_days_played: 1.5\n"
							 "engage_dragon_power: 0\nengage_total_stars: 0\ncloud_save_active: false\nfacebook_id: \n"
							 "tarnquill_id: " +
							 HwServices::GetUserService()->GetUserID() +
							 "\napp_version: [0-9.]+\napp_build: [0-9]+\n"
							 "sync_connected: True\nsync_error_code: none\nsync_error_message: none"));
}

TEST(PushContact, EachStartSendsTheTokenOnce) {
	Live([] {
		Journey journey;
		Journey::AwaitReplies();
		EXPECT_THAT(Requests(CONTACT), SizeIs(1));
	});
	LocalPush::SetToken("a-push-token");
	Journey journey({.place = "map", .language = "zh-TW"});
	Journey::AwaitReplies();
	std::vector<LoopbackServer::Request> requests = Requests(CONTACT);
	ASSERT_THAT(requests, SizeIs(1));
	// The path carries the id stored under this key, and not the user id of the game.
	std::string player = HwServices::GetDB()->GetString("olvet_ruv");
	EXPECT_EQ(requests[0].method + " " + requests[0].path, "PUT /messaging/v1/app/5004763/channel/pn/id/" + player);
	// The body is compared as text, so the order of its keys counts too.
	EXPECT_EQ(requests[0].body, R"({"client_id":"3","device_id":"HjajAqfudiOV:459163","locale":"zh-TW",)"
								R"("platform":"GCM","product_id":"978518079164","token":"a-push-token"})");
	// The log may name the path, but neither the push token nor the authorization header, which is
	// the word token and a long Base64 text.
	EXPECT_THAT(
		engine::Files::Read(engine::Files::Join(engine::Files::DataFolder(), "loopback.log")).value(),
		AllOf(HasSubstr("/channel/pn/"), Not(HasSubstr("a-push-token")), Not(ContainsRegex("token [A-Za-z0-9]{20}"))));

	// The firm keeps the contact until its user is forgotten.
	LocalState state;
	EXPECT_EQ(state.Get("parent_firm/push_contacts", player)["token"], "a-push-token");
	// Contacts are filed under the player id while forgetting is given the user id, so the one has
	// to lead to the other.
	for (const LocalService::PersonalData &data : LocalService::PersonalData::All())
		data.forget(state, HwServices::GetUserService()->GetUserID());
	EXPECT_THAT(state.All("parent_firm/push_contacts"), IsEmpty());
}

TEST(PushContact, NeedsTheProviderAndAPlayerIdWhichCannotChangeThePath) {
	// With the mapping offline no player id can be had, and so nothing is sent at the start.
	LoopbackServer::SetMode("id_mapping", "offline");
	Journey journey;
	Journey::AwaitReplies();
	EXPECT_THAT(Requests(CONTACT), IsEmpty());

	std::string user = HwServices::GetUserService()->GetUserID();
	// The mapping now yields an id full of characters that mean something in a path. The next two
	// attempts still send nothing, each for a reason of its own.
	LoopbackServer::SetMode("id_mapping", Json{{user, {{"18", "../a b?"}}}}.dump());
	LocalPush::SetServicesState(1);
	HwServices::GetMessagingService()->SavePushNotificationContact();
	Journey::AwaitReplies();
	EXPECT_THAT(Requests(CONTACT), IsEmpty());

	LocalPush::SetServicesState(0);
	LocalPush::SetToken("");
	// The token is taken from the provider and from the store, so that no earlier copy can serve
	// in its place.
	HwServices::GetDB()->Remove("key_device_token");
	HwServices::GetMessagingService()->SavePushNotificationContact();
	Journey::AwaitReplies();
	EXPECT_THAT(Requests(CONTACT), IsEmpty());

	LocalPush::SetToken("a-push-token");
	HwServices::GetMessagingService()->SavePushNotificationContact();
	Journey::AwaitReplies();
	// Of all the attempts only the last sends. Unescaped, the slash would add a step to the path
	// and the question mark would begin a query.
	EXPECT_THAT(Requests(CONTACT), ElementsAre(Field(&LoopbackServer::Request::path, EndsWith("/id/..%2Fa%20b%3F"))));
}

TEST(PushContact, NeedsThePermissionWhichAMessageToTheHelpDeskAsksFor) {
	// This service offers push and even has a token, but no permission, so the permission alone
	// can be what holds the contact back.
	struct Unasked final : IPushNotification {
		void Register() override { registrations++; }
		bool IsRegistered() override { return false; }
		bool IsAvailable() override { return true; }
		bool HasPermission() override { return false; }
		std::string GetToken() override { return "a-push-token"; }
		void Awake() override {}
		void Start() override {}
		void Destroy() override {}
		int registrations = 0;
	};
	auto push = std::make_shared<Unasked>();
	// The service has to be in place before the journey starts the game, which uses it from the
	// first moment.
	ServiceLocator::Instance().LoadServices(ServiceBatch().Add<IPushNotification>(push));
	Journey journey({.place = "map", .tips = false});
	Journey::AwaitReplies();
	EXPECT_THAT(Requests(CONTACT), IsEmpty());
	// The start may register too, so only the difference made by the message is counted.
	int before = push->registrations;
	HwHelpshiftUtils::ShowHelpshift();
	Write("Hello");
	EXPECT_EQ(push->registrations, before + 1);
}
