// The texts of the privacy dialogs, their tags, and what goes over the wire.

#include "DataPolicyStage.h"
#include "compliance/data_policy/GlintmarkFormatter.h"
#include "compliance/data_policy/HollowmirGDPRClientAPIAdapter.h"
#include "compliance/data_policy/ShowMyDataDialogs.h"
#include "compliance/data_policy/Translator.h"
#include "engine/graphics/text/TextLayout.h"
#include "framework/Context.h"
#include "framework/HwApp.h"

using namespace DataPolicyStage;
using namespace testing;

namespace {

TEST(PrivacyTexts, AnAddressMayBeOfAnyScript) {
	// The last part of the address must be two to four characters long, counted in characters and
	// not in bytes: 中国中国 passes with four, although it takes twelve bytes in UTF-8.
	for (const char *valid : {"a.b-c_1@x-y.z.info", "旅人@例子.中国", "иван@почта.рф", "a@b.中国中国"})
		EXPECT_TRUE(ShowMyDataDialog::IsValidEmail(valid)) << valid;
	// The whole text has to match, so a trailing line break is enough to fail. The last part fails
	// here with one character (c, 中) and with five (earth), and the ideographic full stop does not
	// stand in for a dot.
	for (const char *invalid : {"", " ", "a@b", "a@b.c", "a@b.中", "a@b.earth", "a b@c.de", "a@b..de", "@b.de",
								"a@b@c.de", "a+b@c.de", "a@b.de\n", "a@例子。中国"})
		EXPECT_FALSE(ShowMyDataDialog::IsValidEmail(invalid)) << invalid;
}

TEST(PrivacyTexts, MarkdownBecomesTags) {
	const std::string grey = "<margin=5em><mark=#cecece><color=#000000>", greyEnd = "</color></mark></margin>";
	// Some results are easy to break: list numbers are dropped, a blank line between items puts
	// line breaks inside the indent, a null character reference turns into U+FFFD, and &copy; is
	// left as written. Code keeps its entities undecoded, and code within a sentence gets a block
	// of its own.
	const std::pair<std::string, std::string> cases[] = {
		{"## Terms\n\n- **Read** [this](tosLink)\n- *Play*",
		 "<size=+2>Terms</size>\n\n<indent=15%><b>Read</b> "
		 "<color=#1078FC><b><link=\"tosLink\">this</link></b></color></indent>\n<indent=15%>Play</indent>"},
		{"1. a\n\n2. b", "<indent=15%>\na\n</indent>\n<indent=15%>\nb\n</indent>"},
		{"~~a~~\n![b](c) <u>d</u>\n\n---\n\ne", "<s>a</s>\nb <u>d</u>\n\ne"},
		{"&amp;&#x9F99;&#65;&#0;&copy; [a](b&amp;c)",
		 "&龙A\uFFFD&copy; <color=#1078FC><b><link=\"b&c\">a</link></b></color>"},
		{"```\na &amp;\nb\n```", grey + "a &amp;\nb" + greyEnd},
		{"> a", grey + "\na\n" + greyEnd},
		{"a `b` c", "a \n" + grey + "b" + greyEnd + "\n\n c"},
		{"", ""}};
	for (const auto &[markdown, tags] : cases)
		EXPECT_EQ(Util::MarkDownToGlintmarkRichText(markdown), tags);
	// The function given to the formatter rewrites link targets, here tos to tosLink. In the first
	// case above, the target goes through unchanged.
	EXPECT_THAT(GlintmarkFormatter([](const std::string &target) { return target + "Link"; }).Format("[a](tos)"),
				HasSubstr("\"tosLink\""));
}

TEST(PrivacyTexts, TagsShapeTheLinesAndOtherBracketsAreShown) {
	auto set = [](std::string_view text) {
		engine::TextLayout layout;
		layout.Set(text, {.size = 40, .width = 1000, .tags = true});
		return layout;
	};
	// Unknown or malformed tags stay visible, while a stray closing tag and a bold tag that is
	// never closed both vanish. Inside noparse even a valid tag is plain text.
	EXPECT_EQ(set("1 < 2 <wing> <size=big></b><noparse><b>[b]</noparse><b>!").PlainText(),
			  "1 < 2 <wing> <size=big><b>[b]!");
	// The percentage is taken of the layout's width: 15% of 1000 is 150. The indent ends with its
	// tag, so the b on the next line starts at 0 again.
	EXPECT_FLOAT_EQ(set("<indent=15%>a</indent>\nb").CaretBefore(0).x, 150);
	EXPECT_FLOAT_EQ(set("<indent=15%>a</indent>\nb").CaretBefore(2).x, 0);
	// The size is relative to the 40 set above: 40 + 10 = 50, and a line is 1.2 times as high,
	// which gives 60.
	EXPECT_FLOAT_EQ(set("<size=+10>a</size>").Size().y, 60);
	const std::string twenty = "龙龙龙龙龙龙龙龙龙龙龙龙龙龙龙龙龙龙龙龙";
	EXPECT_EQ(set(twenty).LineCount(), 1);
	// The margin applies on both sides. Twenty full-width characters of 40 take 800; 5em is 200 a
	// side, which leaves 600, or fifteen characters a line. With 50em no width is left, and a line
	// still takes one character.
	EXPECT_EQ(set("<margin=5em>" + twenty).LineCount(), 2);
	EXPECT_EQ(set("<margin=50em>" + twenty).LineCount(), 20);
}

TEST(PrivacyTexts, TheTranslatorFollowsTheSystemAndTakesNewPhrases) {
	Journey journey({.isStranger = true});
	using enum SupportedLanguage;
	// A language without a translation falls back to English and does not keep the one before it:
	// plain zh comes right after zh-CN and must not stay Chinese. German has to come last, as the
	// lines after the loop use its translator.
	for (auto [tag, name, language] : {std::tuple{"zh-CN", "ChineseSimplified", CH},
									   {"zh", "Chinese", EN},
									   {"zh-TW", "ChineseTraditional", CH_TW},
									   {"pt-BR", "Portuguese", EN},
									   {"ja-JP", "Japanese", JP},
									   {"ru", "Russian", RU},
									   {"es", "Spanish", ES},
									   {"it", "Italian", IT},
									   {"fr-CA", "French", FR},
									   {"tlh", "Unknown", EN},
									   {"de-AT", "German", DE}}) {
		EXPECT_EQ(engine::NamedLanguage::OfTag(tag).name, name);
		Translator::SwitchTranslationViaSystemLanguage(engine::NamedLanguage::OfTag(tag));
		EXPECT_EQ(Translator::Instance()->Language(), language) << tag;
	}
	std::shared_ptr<Translator> german = Translator::Instance();
	Translator::SwitchTranslationViaSystemLanguageString("french");
	Translator::SwitchTranslation(DE);
	// Choosing German again must give back the very same object, so phrases set on it are not lost
	// by a switch.
	EXPECT_EQ(Translator::Instance(), german);
	EXPECT_EQ(german->GetPhrase("Lost", {"A", "B"}), "{Lost with ARGS  A, B}");

	// The phrases arrive as JSON inside a JSON string. They go to the translator they are given
	// to, and a key it does not know, such as Lost, is not added. The language named inside
	// becomes the current one, hence the Korean phrase below.
	german->SetTranslationsFromJSON(
		R"({"languageText": "{\"language\": \"Korean\", \"Error_Ok\": \"Gut\", \"Lost\": \"x\"}"})");
	EXPECT_EQ(german->GetPhrase("Error_Ok") + german->GetPhrase("Lost"), "Gut{Lost}");
	EXPECT_EQ(Translator::Instance()->GetPhrase("Error_Ok"), "확인");
	EXPECT_TRUE(Translator::Instance()->NeedsCustomFont() && Translator::Instance()->GetCustomFontAsset());
}

TEST(PrivacyWire, RequestsAreSignedAndRepliesChecked) {
	Journey journey({.tips = false});
	// The game and the local server each hold their own copy of the secret, so that a later step
	// can change one side alone.
	Context::GetInstance().PutData(GDPRClientServiceConsts::CONTEXT_NAME, "HashSecretCode", std::string("s"), true);
	LoopbackServer::SetSetting("data_policy.hash_secret", "s");
	HollowmirGDPRClientAPIAdapter adapter;
	GetTextRESTRequest request;
	std::tie(request.AppID, request.AppVersion, request.Language, request.Platform, request.RequestTimestamp,
			 request.SDKVersion, request.UserID) = std::tuple("a", "b", "c", "d", 1, "e", "f");
	request.TextKey = "Notice_Title";
	std::string outcome;
	auto failed = [&](const HwRESTErrorResponse &error, const std::string &) {
		outcome = std::to_string(error.ErrorCode);
	};
	// An empty outcome means that no answer has come yet, so the callbacks must write something.
	// The exchange clears it for the next request.
	auto await = [&] {
		Journey::Wait([&] { return !outcome.empty(); });
		return std::exchange(outcome, "");
	};
	auto getText = [&] {
		adapter.GetTextRequest(request, [&](const auto &reply, const auto &) { outcome = reply.TextValue; }, failed);
		return await();
	};
	EXPECT_EQ(getText(), "Notice");
	for (const char *member : {"header", "hash"})
		EXPECT_EQ(engine::ReadJson(LastRequest().body)[member], "MzViMDVhOTBlOGZjOWEwNWYyZjhkMzlhYmEwMTc0MzU=");

	LoopbackServer::SetMode(SERVICE, "unsigned");
	EXPECT_EQ(getText(), "10000");
	adapter.GetLanguageContentRequest(
		request, [&](const auto &reply, const auto &) { outcome = reply.LanguageTextDict()->at("Consent_Deny"); },
		failed);
	EXPECT_EQ(await(), "Decline");
	LoopbackServer::SetMode(SERVICE, "");
	LoopbackServer::SetSetting("data_policy.hash_secret", "another");
	EXPECT_EQ(getText(), "10006");

	// A number is signed in decimal, and a text that says "true" verifies nothing.
	engine::Json reply =
		engine::ReadJson(R"({"status": "ok", "responseTimestamp": 1, "userdata": {"appId": "a", "appVersion": 12,
		"language": "c", "platform": "d", "sdkVersion": "e", "userId": "f", "emailIsVerified": "true"}})");
	// The values are joined in a fixed order, the same as in the request above, with the timestamp
	// between platform and SDK version.
	reply["header"] = *HwRESTUtils::createHeaderHash("s", {"a", "12", "c", "d", "1", "e", "f"});
	auto getUser = [&] {
		LoopbackServer::SetMode(SERVICE, reply.dump());
		adapter.GetUserData(
			{},
			[&](const auto &user, const auto &) {
				outcome = user.IsTrue("emailIsVerified") ? "verified" : "not verified";
			},
			failed);
		return await();
	};
	EXPECT_EQ(getUser(), "not verified");
	reply["userdata"].erase("platform");
	// The reply is signed anew with an empty platform, so the refusal comes from the missing
	// member and not from an outdated signature.
	reply["header"] = *HwRESTUtils::createHeaderHash("s", {"a", "12", "c", "", "1", "e", "f"});
	EXPECT_EQ(getUser(), "10000");

	LoopbackServer::SetMode(SERVICE, "");
	Context::GetInstance().PutData(CoreAppConsts::Context::NAME, CoreAppConsts::Context::KEY__ENVIRONMENT,
								   HwEnvironment::DEVELOPMENT, true);
	// The server still has the other secret, yet the code is 10000 here and not the 10006 of a
	// mismatch.
	EXPECT_EQ(getText(), "10000");
}

} // namespace
