// The clients of the maker's CRM against the local one, and what is switched off as shipped.

#include "ads_crm/crm/CRMService.h"

#include "CRMServer.h"
#include "ads_crm/crm/CRMAttributeManagementService.h"
#include "ads_crm/crm/CRMServiceAPIAdapter.h"
#include "ads_crm/crm/ICRMUserSegmentationService.h"
#include "app/Game.h"
#include "economy/Currencies.h"
#include "engine/input/Input.h"
#include "engine/text/Strings.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/HwApp.h"
#include "framework/HwException.h"
#include "framework/HwServices.h"
#include "framework/HwUtils.h"
#include "support/LogListener.h"
#include "support/services/SocialDoubles.h"
#include "sync/backend/CommonGBSModule.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/settings/Modal_Settings.h"

using namespace CRMServer;
using namespace testing;
namespace Config = CRMServiceConsts::Config;

namespace {

ICRMService &Service() {
	return *HwServices::GetCRMService();
}

// If neither callback comes before the wait runs out, the result is an empty string, and if both
// come in one frame the words are joined. Comparing with a single word therefore catches silence
// and double answers too.
std::string RedeemCode(const std::string &code) {
	return OutcomeOf([&](auto success, auto error) { Service().RedeemPromoCode(code, success, error); });
}

std::string AskForGifts() {
	return OutcomeOf([](auto success, auto error) { Service().RedeemGift(success, error); });
}

// The value starts as "error" and changes only when the success callback hands over attributes, so
// a failure and a silence look the same to the caller.
Json Attributes() {
	Json got = "error";
	OutcomeOf([&](auto success, auto error) {
		Service().GetServerUserAttributes([&, success](const Json &attributes) { got = attributes, success(); }, error);
	});
	return got;
}

// Works on a copy, so the reply passed in stays usable. A pointer to a missing member, or to the
// index after the last, adds it. The signature is not renewed, which lets a test change a field
// under the old one.
Json With(Json json, const char *pointer, const Json &value) {
	json[Json::json_pointer(pointer)] = value;
	return json;
}

} // namespace

// Talks to the local server with bare web requests rather than through the service, so the
// signature and the memory of what each user was given are checked on their own.
TEST(CRMService, TheLocalOneSignsItsRepliesAndHandsEachGiftToItsUsersOnce) {
	Journey journey({.tips = false});
	Journey::AwaitReplies();
	LoopbackServer::SetOffers("crm_gift", R"([{"name": "a", "Product": "gem"}, {"name": "b", "Product": "coin"},
		{"name": "late", "Product": "gem", "Day": 2}, {"name": "hers", "Product": "gem", "User": "ann"}])");
	LoopbackServer::SetSetting("rest.shared_secret", "s");
	auto ask = [](const char *user, int64_t time, const char *answers) {
		// No frame runs, and so the clock stands.
		LoopbackServer::SetClockOffset(time - TimeUtils::GetEpochTimestamp());
		auto reply = engine::Web::Send({.url = Deployment::Get().crm.address + "/v1/redeem/gift",
										.method = "POST",
										.headers = {{"X-Gift-Answers", answers}},
										.body = Json{{"userId", user}}.dump()});
		while (!reply->Done())
			engine::Web::Poll(10);
		return Json::parse(reply->Body());
	};
	auto names = [](const Json &reply) {
		std::string names;
		for (const Json &gift : reply.at("gifts"))
			names += gift.at("id").get<std::string>() + " ";
		return names;
	};
	// MIDNIGHT is 19676 days of 86400 seconds and so begins a UTC day. NOW lies 6400 seconds
	// earlier, on the day before.
	constexpr int64_t NOW = 1700000000, MIDNIGHT = 1700006400;
	EXPECT_EQ(ask("bob", NOW, "0").at("header"), "YmRhNDRhMDFjMzRhM2JjMGYzMmVjMDMyNTJhNmY1NjQ=");
	// The first request already brought bob a and b, so shortly before midnight nothing is left.
	// At midnight his second day begins and "late" falls due.
	EXPECT_EQ(names(ask("bob", MIDNIGHT - 10, "1")), "");
	EXPECT_EQ(names(ask("bob", MIDNIGHT, "1")), "late ");
	// This is ann's first request and so her first day: "late" is not due, while "hers" names her
	// as its user.
	EXPECT_EQ(names(ask("ann", MIDNIGHT, "0")), "a b hers ");
	EXPECT_EQ(ask("", NOW, "0").at("status"), "error");

	// Whoever asks while another answer is awaited says no number. That request may overtake the other.
	EXPECT_EQ(names(ask("eve", NOW, "")), "");
	EXPECT_EQ(names(ask("eve", NOW, "0")), "a b ");
	EXPECT_EQ(names(ask("eve", MIDNIGHT, "")), "");
	// With 0 eve says that no answer has reached her, so a and b are handed out again, now with
	// "late". Her 1 then settles them.
	EXPECT_EQ(names(ask("eve", MIDNIGHT, "0")), "a b late ");
	EXPECT_EQ(names(ask("eve", MIDNIGHT, "1")), "");
}

TEST(CRMService, AReplyThatFailsGrantsAndShowsNothing) {
	Journey journey({.place = CAMP, .tips = false});
	Journey::AwaitReplies();
	FrameworkLog log;
	Complaints complaints;
	int gems = Currencies::Premium();
	Json gift = {{"id", "g"}, {"amount", 5}, {"product", "bright_marrow_gem"}, {"status", "WAITING"}};
	Json good = Reply("gifts", Json::array({gift}), "1");
	// The same digest in capitals, which must not pass as the right signature.
	std::string shouted = engine::ToBase64(engine::ToUpper(*engine::FromBase64(good.at("header").get<std::string>())));
	// The edited replies keep the signature made for time 1 and one gift. Time 2 or a second gift
	// no longer fits it, an amount that is a word fits but cannot be read as a number, and the
	// last reply is signed for no gifts because its list has another name.
	const std::string modes[] = {"offline",
								 "error",
								 "broken",
								 "unsigned",
								 With(good, "/header", "").dump(),
								 With(good, "/header", shouted).dump(),
								 With(good, "/status", "").dump(),
								 With(good, "/responseTimestamp", 2).dump(),
								 With(good, "/gifts/1", gift).dump(),
								 With(good, "/gifts/0/amount", "many").dump(2),
								 Reply("presents", Json::array({gift}), "0").dump()};
	LoopbackServer::SetOffers("crm_gift", R"([{"name": "g", "Product": "gem"}])");
	for (const std::string &mode : modes) {
		LoopbackServer::SetMode("crm", mode);
		EXPECT_EQ(AskForGifts(), "error") << mode;
	}
	// The frames are long, so that the silence takes no real time.
	LoopbackServer::SetMode("crm", "slow");
	bool hasFailed = false;
	Service().RedeemGift([] { ADD_FAILURE(); }, [&] { hasFailed = true; });
	for (int i = 0; i < 100 && !hasFailed; i++)
		journey.Run(1, 1);
	EXPECT_TRUE(hasFailed);
	EXPECT_EQ(Currencies::Premium(), gems);
	constexpr const char *NOTHING = "[CRM] /v1/redeem/gift brought nothing: ";
	std::vector<std::string> reasons = complaints.Take();
	// Eleven modes and the timeout make twelve complaints in the order of the calls: index 1
	// belongs to "error", index 3 to "unsigned".
	ASSERT_THAT(reasons, SizeIs(std::size(modes) + 1));
	EXPECT_THAT(reasons[1], AllOf(StartsWith(NOTHING + std::string("Status 500: ")), HasSubstr("Under maintenance")));
	EXPECT_EQ(reasons[3], NOTHING + std::string("The reply has the wrong form or signature."));
	EXPECT_EQ(reasons.back(), NOTHING + std::string("Timeout"));
	EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing());

	// The status lies outside the signed text. "anything" is accepted, where the empty one above
	// was refused.
	LoopbackServer::SetMode("crm", With(good, "/status", "anything").dump());
	EXPECT_EQ(AskForGifts(), "success");
	EXPECT_EQ(Currencies::Premium(), gems + 5);

	LoopbackServer::SetMode("crm", With(good, "/data", 7).dump());
	EXPECT_EQ(Attributes(), "error");
	std::vector<std::string> lines = log.Take();
	EXPECT_THAT(lines, Contains(AllOf(HasSubstr("Response to CRM-API"), HasSubstr(R"("header":"","status")"))));
	EXPECT_THAT(lines, Contains(HasSubstr("Could not get the data from server.")));
	EXPECT_THAT(lines, Each(Not(HasSubstr(good.at("header").get<std::string>()))));
	// The word is kept where it is a value, and the value after the key is dropped even if the
	// text breaks off before its closing quote.
	EXPECT_EQ(CRMCalls::WithoutSignature(R"({"a":"header","header" : "cut of)"), R"({"a":"header","header" : ")");
}

TEST(CRMService, ACodeIsCreditedOnce) {
	Live([] {
		Spy &spy = Spy::Hire();
		Journey journey({.place = "map", .tips = false});
		Currencies::SetPremium(0);
		EXPECT_EQ(RedeemCode("NOSUCHCODE"), "error");
		// The covered text joins amount, appId, platform, product and value in this order. The
		// signature therefore fits, and it is the item as a product that is refused.
		Json code = {
			{"value", "X"}, {"amount", 1}, {"product", "bright_marrow_item"}, {"appId", "a"}, {"platform", "p"}};
		LoopbackServer::FixAnswer("crm", "/code", Reply("code", code, "1-a-p-bright_marrow_item-X").dump());
		EXPECT_EQ(RedeemCode("X"), "error");
		// The table's entry for stones declines a code for gems, even when it is called directly.
		EXPECT_FALSE(
			Config::REDEEM_CODE_IMPL()->at("bright_marrow_stone")->CompleteRedeem({"X", 1, "bright_marrow_gem"}));
		EXPECT_EQ(RedeemCode("SHINYSCALES"), "success");
		EXPECT_THAT(spy.Values("econ_earn", "redeemed_code amount"), ElementsAre("SHINYSCALES 25"));
	});
	Journey journey({.tips = false});
	EXPECT_EQ(RedeemCode("SHINYSCALES"), "error");
	// The purse was 0 before the first success, so 25 means that the gems outlasted the restart
	// and the second try added none.
	EXPECT_EQ(Currencies::Premium(), 25);
	Json sent = Json::parse(Requests("/v1/redeem/code").at(0).body);
	EXPECT_EQ(sent.at("userId"), HwServices::GetUserService()->GetUserID());
	EXPECT_EQ(sent.at("sdkVersion"), "1.1.1");
	// The member is sent as null; at would throw if it were left out.
	EXPECT_EQ(sent.at("header"), nullptr);
}

TEST(CRMService, SendsNothingForAnIncompleteCallTheMockOrTheCodeDialog) {
	Journey journey({.place = "map", .tips = false});
	Journey::AwaitReplies();
	// With the start's requests ended and the journal emptied, the check at the end sees only what
	// this test causes.
	LoopbackServer::ClearJournal();
	EXPECT_EQ(RedeemCode(""), "error");
	EXPECT_EQ(OutcomeOf([](auto, auto error) { Service().RedeemGift(nullptr, error); }), "error");
	EXPECT_THAT([] { Service().RedeemPromoCode("A", [] {}, nullptr); },
				ThrowsMessage<HwException>(HasSubstr("CRMService.RedeemPromoCode method cannot be executed! "
													 "errorCallback cannot be found! [source:CRMService]")));

	// The second round shows that the dialog opens without the code and the status of the first.
	for (int round = 0; round < 2; round++) {
		Tap("Place_Settings/Settings");
		ASSERT_TRUE(journey.Wait([] { return IsShown("Redeem"); }));
		Shown("Redeem")->GetAbove<Modal_Settings>()->OnClick_CRMRedeemCode();
		Tap("CodeDialog/Code");
		EXPECT_EQ(TextOf("CodeDialog/Code"), "");
		EXPECT_FALSE(IsShown("CodeDialog/Status"));
		engine::Input::FeedText("SHINYSCALES");
		journey.Run(0.1f);
		TakePicture("code-dialog");
		// This code succeeds when given to the service, but the dialog answers with the failure
		// title and sends no request.
		Tap("CodeDialog/Okay");
		EXPECT_EQ(TextOf("CodeDialog/Status"), ScriptLocalization::Script::Dialog_Purchase_Fail_Title());
		TakePicture("code-dialog-answered");
		Tap("CodeDialog/Done");
		EXPECT_TRUE(journey.Wait([] { return !IsShown("CodeDialog"); }));
	}

	// A build for development has no CRM.
	Context::GetInstance().PutData("ctx/coreapp", "environment", HwEnvironment::DEVELOPMENT, true);
	EXPECT_EQ(AskForGifts(), "error");

	dynamic_cast<CRMService &>(Service()).adapter = std::make_shared<MockCRMServiceAPIAdapter>();
	// With the mock neither callback may run, so a call of either one fails the test.
	Service().RedeemGift([] { ADD_FAILURE(); }, [] { ADD_FAILURE(); });
	EXPECT_EQ(Attributes(), "error");
	EXPECT_THAT(Requests("/v1/redeem"), IsEmpty());
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(CRMService, AContextThatLacksSomethingIsRefused) {
	CRMServiceContextDef definition;
	std::string reason;
	EXPECT_FALSE(definition.Validate(reason));
	EXPECT_EQ(reason, "Context ctx/crmserviceis missing.");

	ContextBuilder().BeginContext("ctx/common").PutData("shared_s", "s");
	// A number under redeemcodeimpl counts as missing, since it has the wrong type.
	ContextBuilder().BeginContext("ctx/crmservice").PutData("redeemcodeimpl", 7);
	EXPECT_FALSE(definition.Validate(reason));
	EXPECT_EQ(reason,
			  "Problem on context parameters : [ctx/crmservice]: [Missing:SDKVersion],[Missing:redeemcodeimpl],");
	// Init fills in SDKVersion, so only redeemcodeimpl is still complained of.
	definition.Init();
	EXPECT_FALSE(definition.Validate(reason));
	EXPECT_THAT(reason, EndsWith("]: [Missing:redeemcodeimpl],"));
}

TEST(CRMService, AttributesComeAsTheServerHasThem) {
	SocialNetwork &network = SocialNetwork::Hire();
	Journey journey({.tips = false});
	auto payload = [] { return Json::parse(Requests("/v1/user-attributes").back().body).at("payload").dump(); };
	LoopbackServer::SetOffers("crm_segment",
							  R"([{"name": "A", "Everybody": true, "Attributes": {"a": [1, true], "b": null}},
		{"name": "B", "Users": ["ann"], "Attributes": {"c": 1}}])");
	// Segment B is for ann alone, so its c must not appear.
	EXPECT_EQ(Attributes().dump(), R"({"a":[1,true],"b":null})");
	EXPECT_EQ(payload(), R"({"facebookUserId":null})");

	network.LogIn();
	Journey::AwaitReplies();
	// A signed reply without attributes is a success with an empty object, not an error.
	LoopbackServer::FixAnswer("crm", "/user-attributes", Reply("other", 1, "0").dump());
	EXPECT_EQ(Attributes(), Json::object());
	EXPECT_EQ(payload(), R"({"facebookUserId":"7001"})");
}

TEST(CRMService, OwnAttributesOutlastARestart) {
	constexpr const char *KEY = CRMAttributeManagementService::CRM_ATTRIBUTES;
	Live([] {
		Journey journey;
		// A stored array in place of an object must not keep the next life from setting
		// attributes.
		HwServices::GetDB()->SetString(KEY, "[1]", true);
	});
	Live([] {
		Journey journey;
		HwServices::GetCRMAttributeService()->SetAttribute("a", "old");
		HwServices::GetCRMAttributeService()->SetAttribute("b", "kept");
	});
	Journey journey;
	HwServices::GetCRMAttributeService()->SetAttribute("a", "new");
	EXPECT_EQ(HwServices::GetDB()->GetString(KEY), R"({"a":"new","b":"kept"})");
}

TEST(Teaser, ShowsToItsSegmentAsOftenAsTheLimitSays) {
	Spy &spy = Spy::Hire();
	Journey journey({.tips = false});
	ICRMUserSegmentationService &segments = *HwServices::GetCRMUserSegmentationService();
	auto fetch = [&](const Json &names) {
		Journey::AwaitReplies();
		// Signed for two names, so a list of another length fails the check.
		LoopbackServer::FixAnswer("crm", "/segments", Reply("userSegments", names, "2").dump());
		return OutcomeOf([&](auto success, auto error) { segments.FetchUserSegments(success, error); });
	};
	auto showsOnEntry = [&] {
		journey.Enter(CAMP);
		journey.Run(0.5f);
		return IsShown("Teaser");
	};
	EXPECT_EQ(fetch({"A", "VIPER_USER"}), "success");
	EXPECT_THAT(spy.Values("segment", "segments"), ElementsAre(R"(["A","VIPER_USER"])"));
	// Before the remote settings arrive, the teaser stays hidden even from its segment.
	EXPECT_FALSE(showsOnEntry());

	RemoteAppSettings settings;
	settings.DataMap = {{"hypePopupMaxShowCount", "2"}, {"crm_server_attributes_enabled", "true"}};
	Game::Instance->onUpdateRemoteApplicationSettingsSuccess(settings);
	EXPECT_TRUE(BrightmarrowAppConfig::CRM_SERVER_ATTRIBUTES_ENABLED());
	// Neither small letters nor a trailing space match the segment's name.
	fetch({"viper_user", "VIPER_USER "});
	EXPECT_FALSE(showsOnEntry());

	fetch({"A", "VIPER_USER"});
	EXPECT_EQ(fetch(Json::array({"wrongly signed"})), "error");
	// The failed fetch leaves the segments of the one before in place.
	EXPECT_TRUE(showsOnEntry());
	TakePicture("teaser");
	EXPECT_EQ(TextOf("Teaser/Header"), "You've been chosen!");
	Tap("Teaser/Okay");
	EXPECT_TRUE(showsOnEntry());
	PressBack();
	// Two showings use up the limit of 2, whether the button or the back key ended them.
	EXPECT_FALSE(showsOnEntry());
	EXPECT_THAT(spy.Values("viper_hype", "step"), ElementsAre("visible", "close", "visible", "close"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}
