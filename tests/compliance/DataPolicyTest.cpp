// The privacy menu, the two questions, and asking for one's data.

#include "DataPolicyStage.h"
#include "ads_crm/ads/mediation/MoPubAdapter.h"
#include "app/Game.h"
#include "compliance/data_policy/GlintmarkFormatter.h"
#include "compliance/data_policy/SwitchButton.h"
#include "compliance/data_policy/Translator.h"
#include "engine/core/Engine.h"
#include "engine/core/Template.h"
#include "engine/files/Preferences.h"
#include "engine/graphics/Camera.h"
#include "engine/text/Utf.h"
#include "engine/widgets/RichText.h"
#include "engine/widgets/lists/ScrollView.h"
#include "foundation/text/LanguageManager.h"
#include "framework/EventDispatcher.h"
#include "platform/Deployment.h"
#include "platform/Links.h"
#include "platform/local/ads/LocalAds.h"
#include "support/services/Spy.h"
#include "ui/dialogs/DialogClosers.h"

using namespace DataPolicyStage;
using namespace GDPRClientServiceConsts;
using namespace testing;

namespace {

// A player on the map whose opened pages, consent changes and reported steps are all written down.
// The callbacks hold a pointer to this object, so it must stay where it was made while the game
// runs.
struct Visitor {
	Visitor() {
		Links::SetOpener([this](const std::string &address) {
			// Cuts off the site and keeps the path, so that the tests compare "/privacy/policy"
			// whatever the deployment's site is.
			pages.push_back(address.substr(Deployment::Get().parent_firm.site.size()));
			return true;
		});
		EventDispatcher::AddEventListener(
			EVENT__CONSENT_CHANGE, [this](const std::string &, const EventDispatcher::EventPayload &payload) {
				changes.push_back(std::any_cast<int>(payload.at("gdpr-consent-change-payload-concent-status")));
				// By the time the event is heard, the service must already answer with the new
				// status.
				EXPECT_EQ(int(HwServices::GetGDPRService()->GetConsentStatus()), changes.back());
			});
	}
	// The steps since the last question.
	Texts Funnel() {
		Texts steps;
		// Empties the whole list of the spy, so events with other names are dropped too. Each
		// entry joins type and step with a space, as in "tos_notice accept".
		for (auto &[name, report] : std::exchange(spy.heard, {}))
			if (name == "gdpr_funnel")
				steps.push_back(report.Values("type step"));
		return steps;
	}

	// Members are made in this order, so the spy listens before the journey starts. The
	// constructor's body, with the opener and the listener, runs only after the map has been
	// reached.
	Spy &spy = Spy::Hire();
	Journey journey{{.place = "map", .tips = false}};
	Texts pages;
	std::vector<int> changes;
};

// The consent waits behind the notice and comes by itself once that is accepted. Its option turns
// it into a first question with a choice, rather than a change of an earlier answer.
void AskBothQuestions() {
	Dialogs()
		.BuildQueue()
		.Add(DialogType::Notice)
		.Add(DialogType::Consent, {{DialogOptions::SHOW_WITH_ALLOW_DENY, true}});
	Dialogs().Dequeue();
}

void Agree() {
	AskBothQuestions();
	Tap("NoticeDialog/Accept");
	Tap("Agree");
}

// Reverses the present status, whatever it is. The menu has this button only after the consent
// question was answered, so call Agree first.
void FlipConsent() {
	Choose("ChangeConsent");
	Tap("Switch");
	Tap("ConsentDialog/OK");
}

// Taps the second letter of these words in the text that has links.
void TapWords(const std::string &words) {
	Journey::Run(0.5f);
	engine::Ref<engine::RichText> text = Shown("GDPRCanvas_Legacy/View/Text")->Get<engine::RichText>();
	// Takes the last occurrence, in case the words appear more than once in the text.
	size_t place = text->PlainText().rfind(words);
	ASSERT_NE(place, std::string::npos);
	// The place is counted in bytes but the caret in characters. After "é ", which is three bytes
	// and two characters, the caret goes to 2 + 1 = 3, before the second letter of the words. The
	// offset of 8 and 30 then moves the spot off the caret and onto the letter.
	engine::Vec2 caret = text->CaretBefore(engine::CountCharacters(text->PlainText().substr(0, place)) + 1);
	engine::Ref<engine::SceneObject> spot = engine::SceneObject::Create("Spot", text->Object());
	spot->SetLocalPosition({caret.x + 8, caret.y - 30});
	TapAt(OnScreen(spot));
	Journey::Run(0.4f);
}

std::string CodeIn(const std::string &letter) {
	// The words searched for are 13 characters long, and the six after them are the code. This
	// holds for English letters only.
	return letter.substr(letter.find("Your code is ") + 13, 6);
}

void AskForCode() {
	Choose("ShowData");
	Tap("EnterCode");
}

// Opens the dialog from a routine inside the running game and not from between two frames, as the
// test itself would.
engine::Routine ShowWithinAFrame(DialogType type) {
	co_await engine::NextFrame{};
	Dialogs().ShowDialog(type, {});
}

std::vector<float> PlacesOfWidgets() {
	std::vector<float> places;
	for (const auto &widget : Dialogs().Object()->GetAllBelow<engine::Widget>())
		places.push_back(widget->Object()->LocalPosition().y);
	return places;
}

TEST(DataPolicy, ADialogIsInOrderInItsFirstPicture) {
	Visitor visitor;
	for (DialogType type :
		 {DialogType::Notice, DialogType::Consent, DialogType::ShowMyData, DialogType::DeleteMyData}) {
		Game::Instance->Object()->StartRoutine(ShowWithinAFrame(type));
		ASSERT_TRUE(Comes(type));
		// Taken as soon as the dialog is current, and compared one frame later. A layout that
		// settles only in its second frame would move a widget by more than 0.1 and fail.
		std::vector<float> places = PlacesOfWidgets();
		Journey::Run(Journey::FRAME);
		EXPECT_THAT(PlacesOfWidgets(), Pointwise(FloatNear(0.1f), places)) << int(type);
	}
}

TEST(DataPolicy, TheMenuOpensFromTheSettingsAndLeadsToThePages) {
	Visitor visitor;
	EXPECT_THAT(Asked(), IsEmpty());
	EXPECT_FALSE(Dialogs().Object()->IsActive());
	// Noted before the menu covers the button, so that the same spot can be tapped again with the
	// menu above it.
	engine::Vec2 hudButton = OnScreen(Shown("Place_Settings/Settings"));

	Tap("Place_Settings/Settings");
	Journey::Run(0.5f);
	// Scrolls the list to its end, as the row can't be tapped while it is out of view.
	Shown("Rows/Privacy")->GetAbove<engine::ScrollView>()->SetDragAmount(0, 1);
	Tap("Rows/Privacy");
	ASSERT_TRUE(Comes(DialogType::PrivacySettings));
	Journey::Run(1);
	TakePicture("privacy-menu");
	EXPECT_EQ(Shown("PrivacySettingsDialog")->Get<engine::Widget>()->Height(), 547);
	// The consent question hasn't been asked yet, so there is nothing to change and the menu goes
	// without that row.
	EXPECT_FALSE(IsShown("ChangeConsent"));
	EXPECT_EQ(OnScreen(Shown("Place_Settings/Settings")), hudButton);
	// The tap hits the menu and not the button behind it: the settings stay closed and the privacy
	// menu stays open.
	TapAt(hudButton);
	Journey::Run(0.5f);
	EXPECT_FALSE(IsShown("ModalSettings"));
	EXPECT_TRUE(ModalDialogCounter::AreAnyPopupsShowing());

	Tap("PrivacySettingsDialog/Terms");
	// Opening a page also closes the menu, which is why Choose can open it afresh for the next
	// one.
	EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing());
	EXPECT_THAT(visitor.Funnel(), ElementsAre("privacy_settings visible", "tos_notice terms_of_services"));
	Choose("Policy");
	EXPECT_THAT(visitor.pages, ElementsAre("/legal/terms-of-service", "/privacy/policy"));

	// The back key closes the menu, and doesn't go on to ask about quitting.
	HwServices::GetGDPRService()->ShowPrivacyPolicySettings();
	PressBack();
	Journey::Run(0.5f);
	EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing());
	EXPECT_EQ(visitor.Funnel().back(), "privacy_settings close");

	// The pages speak the game's language, whatever the browser's is.
	for (auto [language, spoken, note] : {std::tuple{"en", "en", "is no legal text"},
										  {"zh-CN", "zh-CN", "不是法律文本"},
										  {"zh-TW", "zh-TW", "不是法律文件"},
										  {"fr", "en", "is no legal text"}}) {
		// French has no pages of its own and gets the English ones. The note is looked for as well
		// as the language mark, so a page with the right mark but the wrong text fails.
		LanguageManager::SetCurrentLangaugeCode(language);
		for (const char *page : {"/legal/terms-of-service", "/privacy/policy", "/legal/ads"}) {
			auto reply = engine::Web::Get(Deployment::Get().parent_firm.site + page);
			ASSERT_TRUE(Journey::Wait([&] { return reply->Done(); }));
			EXPECT_THAT(reply->Body(), HasSubstr("lang=\"" + std::string(spoken) + '"'));
			EXPECT_THAT(reply->Body(), HasSubstr(note));
		}
	}
	EXPECT_THAT(visitor.journey.Reports(), IsEmpty());
}

TEST(DataPolicy, TheBackKeyClosesWhatAwaitsNoDecision) {
	Visitor visitor;
	// Consent stands in the table twice. Without this option it changes an earlier answer and may
	// be closed; with it the player has to decide first.
	const DialogOptionMap asked = {{DialogOptions::SHOW_WITH_ALLOW_DENY, true}};
	const struct {
		DialogType type;
		DialogOptionMap options;
		bool closes;
	} dialogs[] = {
		{DialogType::PrivacySettings, {}, true},
		{DialogType::ShowMyData, {}, true},
		{DialogType::Success, {}, true},
		{DialogType::DeleteMyData, {}, true},
		{DialogType::DeleteMyDataConfirmation, {}, true},
		{DialogType::Error, {}, true},
		{DialogType::Consent, {}, true},
		{DialogType::Consent, asked, false},
		{DialogType::Notice, {}, false},
	};
	for (const auto &dialog : dialogs) {
		Dialogs().ShowDialog(dialog.type, dialog.options);
		ASSERT_TRUE(Comes(dialog.type));
		PressBack();
		Journey::Run(0.5f);
		EXPECT_EQ(ModalDialogCounter::AreAnyPopupsShowing(), !dialog.closes) << int(dialog.type);
		// Puts away a dialog that the back key left open, so that the next row starts with none.
		Dialogs().HideDialog(false);
	}
}

TEST(DataPolicy, TheNewestCodeBringsTheLetterWithTheData) {
	Visitor visitor;
	Choose("ShowData");
	Type("a@b");
	// Return submits "a@b", which is refused. One more letter makes it "a@bc", and the message has
	// to vanish while typing.
	engine::Input::FeedKey(engine::Key::Return, true);
	Journey::Run(0.1f);
	EXPECT_TRUE(IsShown("Entry/Message"));
	// The address is mended at once, without another tap.
	engine::Input::FeedText("c");
	Journey::Run(0.1f);
	EXPECT_FALSE(IsShown("Entry/Message"));
	// The service knows no address yet. The message stays though something was typed before.
	Tap("EnterCode");
	ASSERT_TRUE(Comes(DialogType::ShowMyData));
	Journey::Run(0.3f);
	EXPECT_EQ(TextOf("Entry/Message"), "Please enter a valid e-mail");
	EXPECT_THAT(Asked(), ElementsAre("/v2/get-user-data"));
	// Fields without a value are sent as null and not left out.
	EXPECT_THAT(LastRequest().body, AllOf(HasSubstr(R"("email":null)"), HasSubstr(R"("segments":null)")));
	EXPECT_EQ(LastRequest().Header("Content-Type"), "");

	// The answer is held so that the spinner can be seen; otherwise it might be gone before the
	// check. The address has no Latin letters, so it also tests names and domains in other
	// scripts.
	LoopbackServer::HoldAnswer(SERVICE, "show");
	Type("旅人@例子.中国");
	Tap("Submit");
	ASSERT_TRUE(Journey::Wait([] { return LoopbackServer::HeldAnswers() > 0; }));
	EXPECT_TRUE(IsShown("LoadingIndicator"));
	TakePicture("privacy-spinner");
	EXPECT_EQ(visitor.Funnel().back(), "show_my_data submit_email");
	LoopbackServer::ReleaseAnswers();
	ASSERT_TRUE(Comes(DialogType::Confirmation));
	EXPECT_FALSE(IsShown("LoadingIndicator"));
	EXPECT_THAT(TextOf("LocalMail"), HasSubstr(LocalService::MailFolder()));
	// Nothing has been typed into the new dialog, so an empty code is refused on the spot.
	Tap("Submit");
	EXPECT_TRUE(IsShown("Entry/Message"));

	Tap("NewCode");
	Type("旅人@例子.中国");
	Tap("Submit");
	ASSERT_TRUE(Comes(DialogType::Confirmation));
	ASSERT_EQ(Letters().size(), 2);
	std::string older = CodeIn(Letters()[0]), code = CodeIn(Letters()[1]);
	// A second letter makes the first code worthless. Should both codes happen to be equal, the
	// older one would be accepted, so a surely wrong text is typed instead.
	Type(older == code ? "wrong" : older);
	Tap("Submit");
	Tap("ErrorDialog/OK");

	// The next letter comes in the game's new language.
	LanguageManager::SetCurrentLangaugeCode("zh-CN");
	AskForCode();
	ASSERT_TRUE(Comes(DialogType::Confirmation));
	// The newest code still works after a failed attempt and a change of language.
	Type(code);
	Tap("Submit");
	Tap("SuccessDialog/OK");
	// Two letters brought codes, so the one with the data is the third. It must be in Chinese,
	// name the user and call the address verified.
	EXPECT_THAT(Letters().at(2),
				AllOf(HasSubstr("你在《龙乡》中的数据"), HasSubstr(HwServices::GetUserService()->GetUserID()),
					  HasSubstr(R"("emailIsVerified": true)")));
	// The address is verified by now, so this time the data is sent without asking for a code.
	AskForCode();
	EXPECT_TRUE(Comes(DialogType::Success));

	std::string journal = engine::Files::Read(engine::Files::DataFolder() + "/loopback.log").value();
	// The signature travels in the body's field "header". Neither it nor the address may stand in
	// any log in the data folder, and in the journal the code is replaced by stars.
	std::string signature = engine::ReadJson(LastRequest().body)["header"];
	EXPECT_THAT(journal, HasSubstr(R"("emailVerificationCode":"***")"));
	for (const std::string &name : engine::Files::List(engine::Files::DataFolder()))
		if (name.ends_with(".log"))
			EXPECT_THAT(engine::Files::Read(engine::Files::DataFolder() + "/" + name).value(),
						Not(AnyOf(HasSubstr("例子"), HasSubstr(signature))))
				<< name;
	EXPECT_THAT(visitor.journey.Reports(), IsEmpty());
}

TEST(DataPolicy, TheConsentIsSentAtTheNextStartAndOnlyOnce) {
	Live([] {
		SetLocale("en_GB.UTF-8");
		Visitor visitor;
		AskBothQuestions();
		// This word is no link, so the tap must open nothing. Only the policy is found in the
		// pages below.
		TapWords("acknowledge");
		TapWords("Privacy Policy");
		EXPECT_THAT(visitor.pages, ElementsAre("/privacy/policy"));

		// Cuts the connection for one tap; the empty value given afterwards takes this setting
		// back.
		engine::Web::SetReachable(false);
		TapWords("Terms of Service");
		EXPECT_EQ(TextOf("ErrorDialog/Title"), "Connection Error");
		Tap("ErrorDialog/OK");
		engine::Web::SetReachable(std::nullopt);

		// Replaces the notice's text with one that has headings, lists and a quote, to see that
		// links still react where they are drawn.
		Shown("NoticeDialog/View/Text")
			->Get<engine::RichText>()
			->SetText(Util::MarkDownToGlintmarkRichText("## Terms\n\n- **Read** [this](tosLink)\n- *Play* "
														"[there](https://example.org)\n\n> A ~~quoted~~ line"));
		// This link leads to an outside address, and the list below shows that it opens no page.
		// The named link beside it opens the terms.
		TapWords("there");
		TapWords("this");
		TakePicture("privacy-markdown");
		Tap("NoticeDialog/Accept");
		TapWords("here");
		EXPECT_THAT(visitor.pages, ElementsAre("/privacy/policy", "/legal/terms-of-service", "/legal/ads"));
		Tap("Agree");
		EXPECT_THAT(visitor.changes, ElementsAre(1));
		EXPECT_THAT(visitor.Funnel(),
					IsSupersetOf({"tos_notice accept", "consent_notice visible", "consent_notice accept"}));
		// Agreeing sends nothing in the same life. The request is left to the next start.
		EXPECT_THAT(Asked(), IsEmpty());
	});
	// The system's locale changes between the consent and the request. The request must still
	// carry en_GB, where the consent was given.
	SetLocale("en_US.UTF-8");
	// A start whose request fails leaves it to the next.
	for (const char *mode : {"unsigned", ""})
		Live([mode] {
			LoopbackServer::SetMode(SERVICE, mode);
			Journey journey;
			// Both starts send the consent, since the first got an answer it couldn't accept.
			EXPECT_THAT(Asked(), ElementsAre("/v2/consent/accept"));
			if (*mode)
				EXPECT_EQ(engine::ReadJson(LastRequest().body)["locale"], "en_GB");
		});
	Journey journey;
	// The second start succeeded, so the third has nothing left to send.
	EXPECT_THAT(Asked(), IsEmpty());
}

TEST(DataPolicy, AChangedConsentIsSentAtOnceAndALateAnswerHidesNoFailure) {
	Visitor visitor;
	Agree();
	HwServices::GetGDPRService()->ShowPrivacyPolicySettings();
	// The menu was 547 high without the row for changing the consent; with it there are 100 more.
	EXPECT_EQ(Shown("PrivacySettingsDialog")->Get<engine::Widget>()->Height(), 647);
	Tap("ChangeConsent");
	EXPECT_EQ(TextOf("Change/Status"), "ON");
	EXPECT_EQ(Shown("Switch/Handle")->LocalPosition().x, 46);
	// Drops the steps so far, so that the next look shows only what the switch caused.
	visitor.Funnel();
	Tap("Switch");
	EXPECT_EQ(TextOf("Change/Status"), "OFF");
	// Switched off and on again, the consent is what it was before, so only the OK is reported and
	// nothing is sent.
	Tap("Switch");
	Tap("ConsentDialog/OK");
	EXPECT_THAT(visitor.Funnel(), ElementsAre("change_consent_status ok"));

	FlipConsent();
	// 1 is the agreement and 2 the refusal. Only the refusal was sent, as a first answer waits for
	// the next start.
	EXPECT_THAT(visitor.changes, ElementsAre(1, 2));
	EXPECT_THAT(Asked(), ElementsAre("/v2/consent/deny"));
	EXPECT_THAT(visitor.Funnel(), ElementsAre(_, _, "change_consent_status consent_off", "change_consent_status ok"));
	EXPECT_TRUE(HwServices::GetDB()->GetBool(KEY__CONSENT_SYNCED));

	// The next flip sends an accept whose answer is held, and the flip after it a deny that gets a
	// useless answer. When the accept then succeeds late, it must not mark the consent as synced,
	// because the player's last word is still unsent.
	LoopbackServer::HoldAnswer(SERVICE, "accept");
	LoopbackServer::FixAnswer(SERVICE, "deny", "{}");
	FlipConsent();
	ASSERT_TRUE(Journey::Wait([] { return LoopbackServer::HeldAnswers() > 0; }));
	FlipConsent();
	LoopbackServer::ReleaseAnswers();
	// One deny from before, then the held accept and the second deny.
	EXPECT_EQ(Asked().size(), 3);
	EXPECT_FALSE(HwServices::GetDB()->GetBool(KEY__CONSENT_SYNCED));

	auto &client = dynamic_cast<GDPRClientService &>(*HwServices::GetGDPRService());
	// A strange version makes the client compare the lists. They are still equal, so the answer is
	// no, and the current version is noted. A changed list then goes unnoticed until the version
	// differs again, which the last three lines show.
	HwServices::GetDB()->SetString(KEY__NETWORK_LIST_VERSION, "older");
	EXPECT_FALSE(client.isAdNetworksChanged());
	HwServices::GetDB()->SetString(KEY__NETWORK_LIST, R"({"localNetworkList": ["wayside"]})");
	EXPECT_FALSE(client.isAdNetworksChanged()) << "This version has been compared already.";
	HwServices::GetDB()->SetString(KEY__NETWORK_LIST_VERSION, "older");
	EXPECT_TRUE(client.isAdNetworksChanged());
}

TEST(DataPolicy, ALongConsentTextScrollsToItsLinksWhichAllLeadToThePageAboutAds) {
	Visitor visitor;
	std::string body =
		std::string(30, '\n') + R"(<link="privacyPolicyLink">first</link> <link="veskPrivacyPolicyLink">second</link>)";
	Translator::Instance()->SetTranslationsFromJSON(engine::Json{{"languageText", {{"Consent_Body", body}}}}.dump());
	Dialogs().ShowDialog(DialogType::Consent);
	Journey::Run(0.5f);
	engine::Vec2 middle = OnScreen(Shown("ConsentDialog/Body"));
	// Each drag covers 280, from 140 on one side of the middle to 140 on the other, and four of
	// them make 1120.
	for (int drags = 0; drags < 4; drags++)
		DragFromTo(middle - engine::Vec2{0, 140}, middle + engine::Vec2{0, 140});
	Journey::Run(1);
	// A drag that ends on the text must not count as a tap on a link.
	EXPECT_THAT(visitor.pages, IsEmpty());
	TapWords("first");
	TapWords("second");
	EXPECT_THAT(visitor.pages, ElementsAre("/legal/ads", "/legal/ads"));
}

TEST(DataPolicy, OfflineNothingIsSentOrOpened) {
	Visitor visitor;
	// The connection is cut just before the tap and restored after it. The way to each button has
	// to be online, since the menu itself refuses to open offline.
	auto tapOffline = [](const std::string &button) {
		engine::Web::SetReachable(false);
		Tap(button);
		ASSERT_TRUE(Comes(DialogType::Error)) << button;
		EXPECT_EQ(TextOf("ErrorDialog/Title"), "Connection Error");
		Tap("ErrorDialog/OK");
		engine::Web::SetReachable(std::nullopt);
	};
	for (const char *button : {"Terms", "Policy", "ShowData"}) {
		HwServices::GetGDPRService()->ShowPrivacyPolicySettings();
		tapOffline(std::string("PrivacySettingsDialog/") + button);
	}
	Choose("ShowData");
	Type("wren@wyrmhold.org");
	tapOffline("Submit");
	Choose("ShowData");
	Type("wren@wyrmhold.org");
	Tap("EnterCode");
	Type("123456");
	tapOffline("Submit");
	Choose("DeleteData");
	tapOffline("DeleteMyDataDialog/Yes");
	Choose("DeleteData");
	Tap("DeleteMyDataDialog/Yes");
	tapOffline("DeleteMyDataConfirmationDialog/Yes");

	// Offline even the menu stays shut: the call returns false and shows the error in its place.
	engine::Web::SetReachable(false);
	EXPECT_FALSE(HwServices::GetGDPRService()->ShowPrivacyPolicySettings());
	EXPECT_EQ(TextOf("ErrorDialog/Title"), "Connection Error");
	EXPECT_THAT(Asked(), IsEmpty());
	EXPECT_THAT(visitor.pages, IsEmpty());
}

TEST(DataPolicy, WithoutTheCanvasTheStartGoesOnAndSendsTheTerms) {
	Journey journey({.isStranger = true});
	// A canvas under the right name but without a controller. It is put in place after the journey
	// is made and before the player arrives, so that the start meets it.
	auto empty = std::make_unique<engine::Template>(GDPRDialogController::CANVAS);
	empty->objects.push_back({.name = "Nothing"});
	engine::Resources::Add(engine::Template::KIND, std::move(empty));
	engine::Preferences::SetText("wechat_auth_info", R"({"openid":"local-player","nickname":"Wren"})");
	journey.Arrive();
	// With no dialog to ask in, the start must not hang: it goes on and sends the terms by itself.
	EXPECT_THAT(Asked(), ElementsAre("/v2/accept"));
	EXPECT_TRUE(HwServices::GetDB()->GetBool(KEY__TERMS_SYNCED));
	EXPECT_FALSE(HwServices::GetGDPRService()->ShowPrivacyPolicySettings());
}

TEST(DataPolicy, TheDialogsAndTheRequestsFollowTheSystemAndNotTheGame) {
	for (auto [locale, name, title] :
		 {std::tuple{"ko_KR.UTF-8", "Korean", "인증"}, {"pt_BR.UTF-8", "Portuguese", "Confirmation"}})
		Live([locale = locale, name = name, title = title] {
			SetLocale(locale);
			// The game speaks Chinese while the system is Korean or Portuguese. Header and request
			// must follow the system.
			Journey journey({.language = "zh-CN", .tips = false});
			SendAddress("wren@wyrmhold.org");
			ASSERT_TRUE(Comes(DialogType::Confirmation));
			EXPECT_EQ(TextOf("ConfirmationDialog/Header"), title);
			EXPECT_EQ(engine::ReadJson(LastRequest().body)["language"], name);

			// The canvas stays up, and the locale is still watched, in another scene.
			journey.LeaveForMap();
			EXPECT_EQ(ModalDialogCounter::Count(), 1);
			engine::Engine::Pause(true);
			// The locale changes while the game is paused and is noticed on its return. The
			// original locale is kept, and only the last one becomes de_AT.
			SetLocale("de_AT.UTF-8");
			engine::Engine::Pause(false);
			EXPECT_EQ(HwServices::GetDB()->GetString(KEY__ORIGINAL_LOCALE) + ".UTF-8", locale);
			EXPECT_EQ(HwServices::GetDB()->GetString(KEY__LAST_LOCALE), "de_AT");
		});
}

TEST(DataPolicy, TheConsentReachesTheAdMediationOnceThatHasStarted) {
	Visitor visitor;
	// This adapter wakes before the mediation has started, so it is there to hear of the start.
	MoPubAdapter adapter({{AdDeviceType::TABLET, "PAUSE", "unit", AdType::INTERSTITIAL}}, "", false, {"PAUSE"}, {},
						 false, {}, false);
	adapter.Awake();
	LocalAds::calls.clear();
	Agree();
	// The consent was given too early to be passed on; it has to wait for the start of the
	// mediation.
	EXPECT_THAT(LocalAds::calls, IsEmpty());

	AdMediation::Initialize("unit");
	Journey::Run(0.5f);
	// The order matters: the consent must reach the mediation before the first ad is requested.
	EXPECT_THAT(std::exchange(LocalAds::calls, {}),
				ElementsAre("mediation.Initialize(unit)", "mediation.GrantConsent()",
							"mediation.RequestInterstitial(unit, , )"));
	FlipConsent();
	// Once the mediation runs, a change is passed on at once, and a refusal requests no new ad.
	EXPECT_THAT(std::exchange(LocalAds::calls, {}), ElementsAre("mediation.RevokeConsent()"));
	EXPECT_EQ(AdMediation::CurrentConsentStatus(), AdMediation::ConsentStatus::Denied);

	// An adapter that has missed the mediation's start begins its work at the next change.
	adapter.Destroy();
	MoPubAdapter late({{AdDeviceType::TABLET, "PAUSE", "unit", AdType::INTERSTITIAL}}, "", false, {"PAUSE"}, {}, false,
					  {}, false);
	late.Awake();
	Journey::Run(0.5f);
	FlipConsent();
	EXPECT_THAT(LocalAds::calls, ElementsAre("mediation.GrantConsent()", "mediation.RequestInterstitial(unit, , )"));
}

TEST(DataPolicy, EveryDialogHoldsItsTextsInEveryLanguage) {
	Journey journey({.place = "map", .width = 960, .tips = false});
	for (int number : SupportedLanguagePrototype::ToIntArray()) {
		Translator::SwitchTranslation(SupportedLanguage(number));
		// The canvas is made after the language was switched, so its texts are built in the new
		// one.
		engine::Ref<engine::SceneObject> canvas = engine::Instantiate(GDPRDialogController::CANVAS);
		// Runs through all types by number, with Error as the last. A type added after Error would
		// not be tested.
		for (int type = 1; type <= int(DialogType::Error); type++) {
			using enum DialogOptions;
			std::string name = std::string(engine::NamedLanguage::OfNumber(number).name) + "-" +
							   std::string(engine::EnumName(DialogType(type)));
			SCOPED_TRACE(name);
			// Every dialog gets all options, whether it uses them or not. The choice and the
			// connection error alternate: language number 2 gets both, number 3 neither, so both
			// forms are drawn without doubling the pictures.
			canvas->Get<GDPRDialogController>()->ShowDialog(DialogType(type),
															{{SHOW_WITH_ALLOW_DENY, number % 2 == 0},
															 {EXISTING_PLAYER_FIRST_TIME_AFTER_OLVET, true},
															 {CONFIRMATION_EMAIL, std::string("a@b.de")},
															 {SHOW_ENTER_EMAIL_ERROR, true},
															 {CONNECTION_ERROR, number % 2 == 0}});
			Journey::Run(0.4f, 0.1f);
			TakePicture("privacy-" + name);
			EXPECT_LT(canvas->Get<GDPRDialogController>()->DialogOf(DialogType(type))->Get<engine::Widget>()->Height(),
					  1300);
			for (engine::Ref<engine::Label> label : canvas->GetAllBelow<engine::Label>()) {
				// A label may shrink its font to fit, so a text too long for its place shows as a
				// size below 40.
				EXPECT_GE(label->FinalFontSize(), 40) << label->Text();
				// One of these characters in the plain text means a tag that wasn't understood or
				// a placeholder that wasn't filled.
				EXPECT_EQ(label->PlainText().find_first_of("<>{}"), std::string::npos) << label->Text();
			}
		}
		// Removed at once, so that the next language's canvas isn't drawn over this one.
		engine::DestroyNow(canvas);
	}
}

TEST(DataPolicy, TheControllerSwitchesQueuesAndSubstitutes) {
	Journey journey({.tips = false});
	GDPRDialogController &dialogs = Dialogs();
	// The client listens to the same events. Unsubscribed, it can't answer them with dialogs of
	// its own and disturb the order that is checked.
	dynamic_cast<GDPRClientService &>(*HwServices::GetGDPRService()).unsubsribeToDialogEvents();
	Texts heard;
	dialogs.OnShow.Add([&](DialogType type) { heard.push_back("+" + std::string(engine::EnumName(type))); });
	dialogs.OnHide.Add([&](DialogType type, bool) { heard.push_back("-" + std::string(engine::EnumName(type))); });
	dialogs.OnQueueCompleted.Add([&] { heard.push_back("done"); });

	// A confirmation without an address has nothing to confirm, so the question for the address
	// comes instead. The callback isn't called then: "loaded" is missing from what was heard.
	dialogs.ShowDialog(DialogType::Confirmation, {}, [&] { heard.push_back("loaded"); });
	EXPECT_TRUE(IsShown("ShowMyDataDialog/Message"));
	dialogs.ShowDialog(DialogType::Error);
	// The same type is already showing, so the second call changes nothing. Otherwise the title
	// would now be "Connection Error".
	dialogs.ShowDialog(DialogType::Error, {{DialogOptions::CONNECTION_ERROR, true}});
	EXPECT_EQ(TextOf("ErrorDialog/Title"), "Something went wrong");
	dialogs.HideDialog(false);
	EXPECT_THAT(std::exchange(heard, {}), ElementsAre("+ShowMyData", "+Error", "-Error"));

	dialogs.ShowDialog(DialogType::Success);
	dialogs.PutCurrentIntoQueue();
	// The promoted entry goes ahead of the Success in the queue. Its own action shows an Error, so
	// a Notice is never heard.
	dialogs.BuildQueue().Promote(DialogType::Notice,
								 [](GDPRDialogController &own) { own.ShowDialog(DialogType::Error); });
	// Three dialogs are hidden, but this hides four times. The surplus call must report neither
	// another hide nor a second "done".
	for (int i = 0; i < 4; i++)
		dialogs.HideDialog(false);
	EXPECT_THAT(heard, ElementsAre("+Success", "-Success", "+Error", "-Error", "+Success", "-Success", "done"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

} // namespace
