// The form in which players write to the partner.

#include "DevScene.h"
#include "engine/text/Json.h"
#include "engine/text/Utf.h"
#include "engine/widgets/TextInput.h"
#include "engine/widgets/lists/ScrollView.h"
#include "framework/user/UserData.h"
#include "platform/local/LocalState.h"
#include "platform/local/LoopbackServer.h"
#include "support/services/Arrivals.h"

#include <nlohmann/json.hpp>

using namespace testing;

namespace {

// Works whether or not the settings are open. The row has to be scrolled into view before it can
// be tapped.
void OpenForm() {
	if (!IsShown("ModalSettings"))
		Tap("Place_Settings/Settings");
	Journey::Run(0.5f);
	Shown("Rows/Feedback")->GetAbove<engine::ScrollView>()->SetDragAmount(0, 0.75f);
	Tap("Rows/Feedback");
	Journey::Run(0.5f);
}

std::string Typed() {
	return Shown("FeedbackForm/Input")->Get<engine::TextInput>()->Value();
}

// Reads what the partner has stored, not what was sent, so a refused upload doesn't appear here.
Texts Kept() {
	ArrivedAt("partner");
	Texts texts;
	for (auto &[number, feedback] : LocalState().All("partner/feedback"))
		texts.push_back(feedback["contents"]);
	return texts;
}

} // namespace

TEST(Feedback, ArrivesAlsoWhenTheSettingsAreClosedAtOnce) {
	Deploy(R"({"partner": {"feedback_seed": "abcde"}})");
	Journey journey({.place = "map", .tips = false});
	UserData::nUserID = 1001;
	OpenForm();
	TakePicture("feedback-empty");
	EXPECT_TRUE(IsShown("FeedbackForm/Note"));
	TypeInto("FeedbackForm/Input", "你好");
	// Return breaks the line and does not send the form.
	PressKey(engine::Key::Return);
	engine::Input::FeedText("& bye");
	TapAt({20, 400});
	Journey::Run(0.5f);
	EXPECT_EQ(Typed(), "你好\n& bye") << "a tap beside the form closes nothing";
	TakePicture("feedback-lines");

	// With the answer held back, the form and the settings close while the upload is still under
	// way. Each press of the back key closes one of them.
	LoopbackServer::HoldAnswer("partner", "uploadFeedbackImg");
	LogListener log;
	Tap("FeedbackForm/Okay");
	PressBack();
	Journey::Run(0.3f);
	EXPECT_TRUE(IsShown("ModalSettings") && !IsShown("FeedbackForm"));
	PressBack();
	ASSERT_TRUE(journey.Wait([] { return !IsShown("ModalSettings") && LoopbackServer::HeldAnswers() == 1; }));
	LoopbackServer::ReleaseAnswers();
	// The text is percent-encoded: the line break is %0A and the ampersand %26, which otherwise
	// would start a new field.
	EXPECT_THAT(ArrivedAt("partner"),
				Contains("contents=%E4%BD%A0%E5%A5%BD%0A%26%20bye&uid=1001&gametype=1&submit=Submit&"
						 "user_type=36&token=ab56b4d92b40713acc5af89985d4b786"));
	EXPECT_THAT(Kept(), ElementsAre("你好\n& bye"));
	journey.Run(0.1f);
	EXPECT_THAT(log.Take(), Contains("Form upload complete!"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Feedback, StaysLockedAfterAFailureAndIsSentAgainByASecondOK) {
	Journey journey({.place = "map", .tips = false});
	OpenForm();
	std::string words;
	// Each round adds 30 characters in 42 bytes. After 36 rounds that is 1080 characters, well
	// over the 500 that the field keeps, counted as characters and not bytes.
	while (words.size() < 1500)
		words += "The dragons are lovely. 小龙真可爱！";
	TypeInto("FeedbackForm/Input", words);
	std::string text = Typed();
	EXPECT_EQ(engine::CountCharacters(text), 500u);
	TakePicture("feedback-full");

	LogListener log;
	LoopbackServer::SetMode("partner", "error");
	Tap("FeedbackForm/Okay");
	EXPECT_THAT(Kept(), IsEmpty());
	journey.Run(0.1f);
	EXPECT_THAT(log.Take(), Contains(StartsWith("Status 5")));
	// The field stays locked after the failure, so the backspace changes nothing and the second OK
	// sends the same text.
	TapAt(OnScreen(Shown("FeedbackForm/Input")));
	PressKey(engine::Key::Backspace);
	EXPECT_EQ(Typed(), text);

	LoopbackServer::SetMode("partner", "");
	Tap("FeedbackForm/Okay");
	EXPECT_THAT(Kept(), ElementsAre(text));
	Tap("FeedbackForm/Close");
	// A form opened again is empty and unlocked, so only the new word stands in it.
	OpenForm();
	TypeInto("FeedbackForm/Input", "anew");
	EXPECT_EQ(Typed(), "anew");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}
