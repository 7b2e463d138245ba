// Reports, blocks, warnings and bans, against this machine's moderation.

#include "DataPolicyStage.h"
#include "Heard.h"
#include "compliance/identity/IRUVService.h"
#include "compliance/moderation/IPictoloomService.h"
#include "compliance/moderation/PictoloomAdapter.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Toggle.h"
#include "framework/Context.h"
#include "framework/HwException.h"
#include "framework/HwUtils.h"
#include "framework/store/IPersistencyService.h"
#include "framework/user/IUserService.h"
#include "platform/Deployment.h"
#include "social/HwUserModel.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/PopupManager.h"

using namespace Heard;
using engine::Json;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

namespace {

constexpr const char *SERVICE = "moderation";
const Departure ON_MAP = {.place = "map", .tips = false};

IPictoloomService &Moderation() {
	return *HwServices::GetPictoloomService();
}

std::string User() {
	return HwServices::GetUserService()->GetUserID();
}

// Stored under the player's id, so a journey must be running to supply it. A null incident takes
// the current one away.
void SetIncident(const Json &incident) {
	LocalState state;
	state.Put("moderation/incidents", User(), incident);
	state.Commit();
}

// A life after which moderation holds this against the player. The game hears of it at its next start.
void Offend(const char *state, Json seconds = nullptr) {
	// The journey settles first, so this life's own question about the player's state is answered
	// before the incident exists. Without seconds the expiry is null; otherwise it lies that many
	// seconds from now.
	Live([&] {
		Journey journey;
		Settle();
		SetIncident(
			{{"state", state},
			 {"incidentTag", "case-1"},
			 {"reasonId", "offensive_camp"},
			 {"expireTimestamp", seconds.is_null() ? seconds : Json(TimeUtils::GetEpochTimestamp() + int(seconds))}});
	});
}

template <class Definition, class... Args>
void Show(Args... args) {
	PopupManager::Show(std::make_shared<Definition>(args...), PopupAdditionMode::STACK);
	Journey::Run(2 * Journey::FRAME);
}

// The name carries a colour code, a bold tag and a format placeholder, and the dialogs must show
// them as plain characters. Every call makes a new model with the same values, so a test may call
// it again just to compare the name.
std::shared_ptr<HwUserModel> Rascal() {
	auto rascal = std::make_shared<HwUserModel>();
	rascal->Name = "[ff0000]<b>Rascal[-]{0}";
	rascal->TarnquillId = "rascal-7";
	return rascal;
}

bool Comes(const char *dialog) {
	return Journey::Wait([=] { return IsShown(dialog); }, 2);
}

// Both the list of dialogs and the separate counter must be back at zero; a dialog that closes
// without giving back its count fails here.
bool AllClose() {
	return Journey::Wait([] { return PopupManager::ModalDialogs.empty() && !ModalDialogCounter::Count(); }, 2);
}

bool Works(const char *button) {
	return Shown(button)->Get<engine::Button>()->IsActiveAndEnabled();
}

void Type(const std::string &text) {
	Tap("Modal_Report/Detail");
	engine::Input::FeedText(text);
	Journey::Run(0.1f);
}

// The button is looked up once and clicked twice with no frame in between, so the second click
// comes before the dialog has had a frame to react to the first.
void PressTwice(const char *name) {
	Journey::Run(0.3f);
	engine::Ref<engine::Button> button = Shown(name)->Get<engine::Button>();
	button->Click();
	button->Click();
}

TEST(Moderation, SignsWithoutAKeyUnlessOneIsGiven) {
	// This has to come before the settings are loaded below, since the hash is expected as it is
	// without a key.
	EXPECT_EQ(PictoloomAdapter::createHeaderHash({"A", "V", "P", "1", "0.3.0", "U"}),
			  "MTQzMTQ0OTg2ZTdjNWZkMGQ3YjY4MDg2N2YyZTI5NTM=");
	std::string file = engine::Files::Join(engine::Files::DataFolder(), "settings.json");
	engine::Files::Write(file, R"({"moderation": {"key": "open sesame"}})");
	Deployment::Load(file);
	Journey journey;
	ASSERT_THAT(At("/user/get-state"), SizeIs(1));
	LoopbackServer::Request request = At("/user/get-state")[0];
	EXPECT_EQ(request.Header("Content-Type"), "");
	EXPECT_THAT(request.body, testing::AllOf(HasSubstr(R"("segments":null)"), HasSubstr(R"("language":"English")")));

	Pending<bool> report = Moderation().SubmitReport("a", {"other", "", "words"}, "");
	Settle();
	EXPECT_TRUE(report.Done() && report.Result());
	// The key is taken from the server alone, so the two sides no longer agree. The failure is
	// kept in the pending report and thrown when its result is asked for.
	LoopbackServer::SetSetting("moderation.key", "");
	report = Moderation().SubmitReport("b", {"other", "", "words"}, "");
	Settle();
	EXPECT_THAT(report.Result, testing::Throws<HwException>(testing::Field(&HwException::ErrorCode, 80000)));
}

TEST(Moderation, TheMockBansAfterATenthOfASecond) {
	Journey journey;
	MockPictoloomAdapter mock;
	auto state = mock.GetUserStateAsync({});
	EXPECT_FALSE(state.Done());
	// The state is due after 0.1 seconds, so 0.15 seconds of frames are enough. The report below
	// is answered without any frame.
	journey.Run(0.15f);
	ASSERT_TRUE(state.Done());
	EXPECT_EQ(state.Result()->State + " " + state.Result()->IncidentTag, "BANNED usfgdjfl");
	EXPECT_EQ(mock.SubmitReportAsync({}).Result()->ResponseTimestamp, 1546300800000);
}

TEST(Moderation, AReportIsSentOnceAndBarsTheNextForADay) {
	std::string sentAt = Live([] {
		Spy &spy = Spy::Hire();
		// The game runs in Chinese so that the language sent can be told from the English default:
		// the report must carry the full name of the language and not its tag.
		Journey journey({.place = "map", .language = "zh-CN", .tips = false});
		Show<ModalBlockOrReportDefinition>(Rascal(), nullptr);
		Tap("Buttons/Report");
		// Closing the report leads back to the dialog it was opened from, which is why the report
		// button can be pressed again.
		Tap("Modal_Report/Close");
		ASSERT_TRUE(Comes("Modal_BlockOrReport"));
		PressTwice("Buttons/Report");
		ASSERT_TRUE(Comes("Modal_Report"));
		EXPECT_THAT(TextOf("Modal_Report/Question"), HasSubstr(Rascal()->Name));
		EXPECT_FALSE(Works("Send"));
		// Blanks do not count as a text, so the button stays off, but they do hide the
		// placeholder.
		Type("   ");
		EXPECT_FALSE(Works("Send"));
		EXPECT_FALSE(IsShown("Placeholder"));
		Type("rude words");
		auto reasons = Shown("Reasons")->GetAllBelow<engine::Toggle>();
		ASSERT_THAT(reasons, SizeIs(3));
		EXPECT_TRUE(reasons[0]->Value());
		// The reasons exclude one another and the first is chosen beforehand. The second is taken
		// so that the reason sent below cannot be a mere default.
		Tap(reasons[1]->Object());
		EXPECT_TRUE(!reasons[0]->Value() && reasons[1]->Value());
		TakePicture("report");
		PressTwice("Send");

		ASSERT_THAT(At("/user/report"), SizeIs(1));
		Json sent = engine::ReadJson(At("/user/report")[0].body);
		EXPECT_EQ(sent["reportedUserId"], "rascal-7");
		EXPECT_EQ(sent["reportingReasonId"], "offensive_camp");
		EXPECT_THAT(std::string(sent["reportingReason"]), HasSubstr("rude words"));
		EXPECT_EQ(sent["language"], "Chinese (Simplified)");
		EXPECT_THAT(Events(spy, "report_user_complaints", "reported_user_id reason_id"),
					ElementsAre("rascal-7 offensive_camp"));
		Tap("Modal_ReportOkay/Okay");
		EXPECT_TRUE(AllClose());
		EXPECT_THAT(journey.Reports(), IsEmpty());
		// The time of the report is handed out of this life, as the next one measures the day from
		// it.
		Tell(engine::ReadJson(HwServices::GetDB()->GetString("reported_users_info"))["rascal-7"].dump());
	});
	Journey journey(ON_MAP);
	Show<ModalBlockOrReportDefinition>(Rascal(), nullptr);
	journey.Run(0.5f);
	EXPECT_EQ(TextOf("Modal_BlockOrReport/Name"), Rascal()->Name);
	EXPECT_FALSE(Works("Buttons/Report"));
	EXPECT_THAT(TextOf("Modal_BlockOrReport/Question"), HasSubstr("You reported this player"));
	EXPECT_TRUE(Moderation().CanReport("somebody else"));
	// The bar lasts 86400 seconds from the stored time. With a report at 1000, the clock is moved
	// to 87399, where it still holds, and one second later, at 87400, it is gone.
	journey.SkipTime(double(std::stoll(sentAt) + 86399 - TimeUtils::GetEpochTimestamp()));
	EXPECT_FALSE(Moderation().CanReport("rascal-7"));
	journey.SkipTime(1);
	EXPECT_TRUE(Moderation().CanReport("rascal-7"));
}

TEST(Moderation, AReportThatFailsGetsTheSameThanksAndLeavesNoTrace) {
	Spy &spy = Spy::Hire();
	Journey journey(ON_MAP);
	for (const char *mode : {"offline", "error", "broken", "null", R"({"status":"error"})"}) {
		SCOPED_TRACE(mode);
		// Requests of the round before must end first, or they would meet the new mode.
		Settle();
		LoopbackServer::SetMode(SERVICE, mode);
		Show<ModalReportDefinition>(Rascal());
		Type("words");
		Tap("Send");
		Tap("Modal_ReportOkay/Okay");
		EXPECT_TRUE(AllClose());
		EXPECT_THAT(Events(spy, "report_user_complaints", "reason_id"), IsEmpty());
		EXPECT_TRUE(Moderation().CanReport("rascal-7"));
	}
	// One request for each of the five modes: a failed report is not sent again.
	EXPECT_THAT(At("/user/report"), SizeIs(5));
}

TEST(Moderation, NoNameIsTooLongForAReport) {
	Journey journey(ON_MAP);
	// Two ways to be too long: 300 letters without a place to break, and ten short lines, 30
	// characters with their line breaks.
	for (const std::string &name : {std::string(300, 'W'), engine::Replace(std::string(10, '-'), "-", "Ra\n")}) {
		std::shared_ptr<HwUserModel> rascal = Rascal();
		rascal->Name = name;
		Show<ModalReportDefinition>(rascal);
		Type("words");
		TakePicture("report-name-" + std::to_string(name.size()));
		Tap("Send");
		Tap("Modal_ReportOkay/Okay");
		EXPECT_TRUE(AllClose());
	}
	EXPECT_THAT(At("/user/report"), SizeIs(2));
}

TEST(Moderation, ALongReportStaysInItsFieldAndOutOfTheLogsAndGoesWithTheDeletion) {
	Journey journey(ON_MAP);
	// Asks for the player's id so that the mapping leaves an entry, one of the three that the
	// deletion has to remove at the end.
	HwServices::GetRUVService()->GetRUV(nullptr, nullptr);
	Show<ModalReportDefinition>(Rascal());
	std::string words;
	// Sixty words of ten characters make 600, a hundred more than the field takes; the report must
	// carry exactly the first 500.
	while (words.size() < 600)
		words += "scoundrel ";
	Type(words);
	TakePicture("report-long");
	engine::Bounds field = Shown("Detail")->Get<engine::Widget>()->WorldBounds();
	float caret = Shown("Detail")->Find("Window/View/Text/Caret")->Position().y;
	// The text is longer than the field shows, so it has to scroll with the caret, which must stay
	// between the lower and the upper edge.
	EXPECT_TRUE(caret > field.min.y && caret < field.max.y);
	Tap("Send");
	Tap("Modal_ReportOkay/Okay");
	Json sent = engine::ReadJson(At("/user/report").at(0).body);
	EXPECT_EQ(sent["reportingReason"], words.substr(0, 500));
	EXPECT_THAT(ArrivedReports("reported_user_id"), SizeIs(1));
	// The makers' client sends what it has gathered.
	journey.Run(70, 1);
	Settle();
	std::string logs = Logs();
	// The path must be in the logs, or the search below would pass on logs that never recorded the
	// report.
	EXPECT_THAT(logs, HasSubstr("/user/report"));
	for (std::string secret :
		 Texts{"scoundrel", "rascal-7", sent["header"], Deployment::Get().risk.key,
			   At("/riskservice/riskservice").at(0).Query("sig"), At("/riskservice/riskservice").at(0).Query("msg")})
		EXPECT_EQ(logs.find(secret), logs.npos) << secret;

	// Opens the state anew at each call, so it counts what is stored at that moment: the report,
	// the incident and the id mapping.
	auto kept = [] {
		LocalState state;
		return state.All("moderation/reports").size() + state.All("moderation/incidents").size() +
			   state.All("id_mapping/ids").size();
	};
	SetIncident({{"state", "WARNED"}, {"incidentTag", "case-1"}});
	EXPECT_EQ(kept(), 3u);
	DataPolicyStage::SayYesTwice();
	Settle();
	EXPECT_EQ(kept(), 0u);
}

TEST(Moderation, BlockingAsksOnceMoreAndActsOnce) {
	Journey journey(ON_MAP);
	int actions = 0;
	engine::Callback<> action = [&] { actions++; };
	Show<ModalBlockOrReportDefinition>(Rascal(), action);
	Tap("Buttons/Block");
	ASSERT_TRUE(Comes("Modal_BlockUnBlock"));
	EXPECT_EQ(actions, 0);
	EXPECT_EQ(TextOf("Modal_BlockUnBlock/Question"), "Block this player?");
	// The action runs on the confirmation and not on the first button, and a double press must not
	// run it twice.
	PressTwice("Modal_BlockUnBlock/Confirm");
	EXPECT_TRUE(AllClose());
	EXPECT_EQ(actions, 1);

	// With false the same dialog asks about unblocking. Closing it must leave the count of actions
	// at one.
	Show<ModalBlockUnBlockDefinition>(false, Rascal(), action);
	ASSERT_TRUE(Comes("Modal_BlockUnBlock"));
	EXPECT_EQ(TextOf("Modal_BlockUnBlock/Confirm"), "Unblock");
	EXPECT_EQ(TextOf("Modal_BlockUnBlock/Question"), "Unblock this player?");
	Tap("Modal_BlockUnBlock/Close");
	EXPECT_TRUE(AllClose());
	EXPECT_EQ(actions, 1);
}

TEST(Moderation, ABanCountsDownByTheServersClock) {
	// The server is an hour ahead of this machine. A countdown by the local clock would be 3600
	// seconds too long, and 59 seconds would show as an hour.
	LoopbackServer::SetClockOffset(3600);
	Journey journey({.place = "map", .language = "zh-CN", .tips = false});
	Settle();
	auto show = [](const char *state, std::optional<int64_t> left) {
		PopupManager::SceneExitCleanup();
		Journey::Run(Journey::FRAME);
		// The dialog comes within the same second of the clock.
		int64_t before = TimeUtils::GetEpochTimestamp();
		// Waiting for the clock to turn gives the dialog nearly a whole second before the next
		// change; started late in a second, it could show one less than expected.
		Journey::Wait([&] { return TimeUtils::GetEpochTimestamp() > before; });
		UserStateData ban{.reasonId = "spam[b]", .state = state};
		if (left)
			ban.expireTimestamp = TimeUtils::GetEpochTimestamp() + 3600 + *left;
		Show<ModalBanReceivedDefinition>(ban);
		Journey::Run(0.3f);
		return IsShown("Time/Countdown") ? TextOf("Time/Countdown") : "closed";
	};
	// A permanent ban ignores its expiry, a ban without one shows dots, and one already over
	// closes its dialog by itself.
	EXPECT_EQ(show("BANNED_PERMANENTLY", 5), "∞");
	EXPECT_EQ(TextOf("Modal_BanReceived/Reason"), "spam[b]");
	EXPECT_EQ(show("BANNED", std::nullopt), "...");
	EXPECT_EQ(show("BANNED", -1), "closed");
	// 40000 days are 3456000000 seconds, more than 32 bits with a sign can hold, so the arithmetic
	// must be done in 64 bits.
	EXPECT_EQ(show("BANNED", 86400ll * 40000 + 90), "40000日 0时 1分");
	// 93784 is 86400 + 7200 + 180 + 4: one day, two hours, three minutes, and the 4 seconds are
	// dropped. Likewise 3725 is one hour, two minutes and 5 seconds that are not shown.
	EXPECT_EQ(show("BANNED", 93784), "1日 2时 3分");
	EXPECT_EQ(show("BANNED", 3725), "1时 2分");
	EXPECT_EQ(show("BANNED", 59), "0分 59秒");
	EXPECT_EQ(show("BANNED", 3), "0分 3秒");
	// About 2.3 seconds have passed since the dialog came, so one of the three is left. At zero it
	// closes without a tap.
	journey.Run(2);
	EXPECT_EQ(TextOf("Time/Countdown"), "0分 1秒");
	EXPECT_TRUE(AllClose());
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Moderation, ABanIsAcknowledgedOnceAndStaysUntilItsEnd) {
	Offend("BANNED", 1000);
	Live([] {
		Spy &spy = Spy::Hire();
		Journey journey(ON_MAP);
		Settle();
		// Either button acknowledges the ban, but the server and the analytics hear of it once,
		// although the dialog is shown twice. Help opens a window on top, which has to be closed
		// before the count of dialogs can reach zero.
		for (const char *button : {"Modal_BanReceived/Close", "Modal_BanReceived/Help"}) {
			Show<ModalBanReceivedDefinition>(Moderation().GetUserState());
			Settle();
			EXPECT_EQ(TextOf("Modal_BanReceived/Reason"), "Offensive camp");
			Tap(button);
			if (std::string_view(button).ends_with("Help"))
				Tap("LocalHelpWindow/Close");
			EXPECT_TRUE(AllClose());
		}
		EXPECT_THAT(At("/user/informed"), SizeIs(1));
		EXPECT_THAT(Events(spy, "report_user_state", "action_type prev_state new_state reason_id"),
					ElementsAre("GET_INFORMED BANNED BANNED offensive_camp"));
		EXPECT_THAT(Events(spy, "ui", "screen type"), testing::Contains("ban_received_popup visible").Times(2));
		EXPECT_TRUE(Moderation().GetUserState().IsBanned());
	});
	// Starts the next life 1000 seconds later, the length of the ban, so the state is clear
	// without anyone lifting it.
	Journey journey({.later = 1000});
	Settle();
	EXPECT_TRUE(Moderation().GetUserState().IsClear());
}

TEST(Moderation, AWarningIsOverOnceSeenAndTheNextStartAcknowledgesIt) {
	Offend("WARNED");
	Live([] {
		Journey journey(ON_MAP);
		Settle();
		ASSERT_TRUE(Moderation().GetUserState().IsWarned());
		LoopbackServer::SetMode(SERVICE, "offline");
		Show<ModalReportReceivedDefinition>(Moderation().GetUserState());
		// The warning is cleared in the game as soon as it is shown, even though the server cannot
		// be reached. The acknowledgement is tried again after a minute, which makes two requests
		// in this life.
		EXPECT_TRUE(Moderation().GetUserState().IsClear());
		Settle();
		// An answer without a state confirms nothing.
		LoopbackServer::SetMode(SERVICE, R"({"status":"ok"})");
		journey.Run(61, 0.25f);
		EXPECT_THAT(At("/user/informed"), SizeIs(2));
	});
	// The fetch may overtake the acknowledgement, and then its answer may come last.
	LoopbackServer::FixAnswer(SERVICE, "get-state", "{}");
	Journey journey;
	EXPECT_THAT(At("/user/informed"), SizeIs(1));
	EXPECT_TRUE(Moderation().GetUserState().IsClear());
	// The tag of the incident is kept from one life to the next until the server confirms it, and
	// then the list is empty.
	EXPECT_EQ(HwServices::GetDB()->GetString("incident_tags_to_inform"), "[]");
	EXPECT_THAT(LocalState().All("moderation/incidents"), IsEmpty());
}

TEST(Moderation, NoFailureLiftsABanAndTheFetchIsTriedAgain) {
	Offend("BANNED_PERMANENTLY");
	Live([] {
		Journey journey;
		Settle();
		// The server forgets the ban but the game has already stored it, so from here on the ban
		// rests on the game's own record until a good answer comes.
		SetIncident(nullptr);
		HwServices::GetDB()->SetString("reported_users_info", "{damaged", true);
	});
	LoopbackServer::SetMode(SERVICE, "offline");
	Journey journey(ON_MAP);
	// A damaged record of reports counts as none, so reporting stays possible.
	EXPECT_TRUE(Moderation().CanReport("anybody"));
	// Each mode meets the try that comes after that wait.
	const std::pair<float, const char *> tries[] = {
		{60, "error"}, {300, "broken"}, {600, "null"}, {600, "{}"}, {600, R"({"status":"error","state":"CLEAR"})"},
		{600, ""}};
	// The start has already asked once, while the service was offline.
	size_t asked = 1;
	for (auto [wait, mode] : tries) {
		SCOPED_TRACE(mode);
		Settle();
		LoopbackServer::SetMode(SERVICE, mode);
		// Up to 20 seconds before the wait is over there must be no new request; then one has to
		// come within about 25 seconds. For the wait of 60 that means silence for 40 and a try by
		// about 65. The waits grow to 600 and stay there.
		journey.Run(wait - 20, 4);
		EXPECT_THAT(At("/user/get-state"), SizeIs(asked));
		// Checked before every try, so it covers the failure of the round before, including an
		// error that names the state CLEAR.
		EXPECT_TRUE(Moderation().GetUserState().IsBannedPermanently());
		for (int second = 0; second < 25 && At("/user/get-state").size() == asked; second++)
			journey.Run(1, 1);
		EXPECT_THAT(At("/user/get-state"), SizeIs(++asked));
	}
	EXPECT_TRUE(Moderation().GetUserState().IsClear());
	// Longer than the longest wait: once an answer is good, the game stops asking.
	journey.Run(700, 4);
	EXPECT_THAT(At("/user/get-state"), SizeIs(asked));
}

} // namespace
