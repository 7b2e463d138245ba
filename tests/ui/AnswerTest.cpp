// What the player's answers do.

#include "support/DialogFixture.h"

#include "engine/widgets/Button.h"
#include "foundation/ConsoleCommandsNew.h"
#include "foundation/text/ScriptLocalization.h"

#include <functional>

using engine::Ref;
using Mode = PopupAdditionMode;

namespace {

// Puts a question with two buttons on the screen, answers it in different ways, and checks which
// callbacks ran and in which order. The three callbacks given by Ask each append a word to one
// string, so comparing that string checks both. Ask empties the string and lets the dialog open,
// so it has to come before the answer, and some time must run after the answer before the result
// is read.
class AnswerTest : public DialogFixture {
protected:
	void Ask(engine::Callback<> confirmed = nullptr) {
		said.clear();
		PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
							   "Sell", "Sell it?", "Yes", "No",
							   [this, confirmed] {
								   said += "confirm ";
								   confirmed();
							   },
							   [this] { said += "decline "; }, [this] { said += "closed "; }, true, true),
						   Mode::ENQUEUE);
		Run(0.6f);
	}
	// The middle of a part, from the middle of the screen.
	static engine::Vec2 PlaceOf(std::string_view part) {
		engine::Vec3 place = Dialog()->Find(part)->Position() * 720;
		return place.XY();
	}
	std::string said;
};

TEST_F(AnswerTest, CallBackInOrder) {
	struct Case {
		const char *name;
		std::function<void()> answer;
		std::string said;
	};
	// "closed" follows a button's own word and stands alone when the question is dismissed. An
	// empty string means that the dialog has to stay.
	const Case cases[] = {
		{"green", [] { Tap("Buttons/Green"); }, "confirm closed "},
		{"red", [] { Tap("Buttons/Red"); }, "decline closed "},
		{"close box", [] { Tap("Close"); }, "closed "},
		{"outside", [] { TapBeside(); }, "closed "},
		{"back key", [] { PressBack(); }, "closed "},
		{"a developer's back key", [] { ConsoleCommandsNew::TEST_SimulateAndroidBackButtonPress = true; }, "closed "},
		{"on its text", [] { TapAt(OnScreen(Dialog()->Find("Text"))); }, ""},
		{"two fingers",
		 [] {
			 engine::Vec2 green = PlaceOf("Buttons/Green");
			 Run(0.2f);
			 // Both fingers go down before the one step, so the button gets them in the same
			 // frame. It must still confirm only once.
			 for (engine::TouchPhase phase : {engine::TouchPhase::Began, engine::TouchPhase::Ended}) {
				 for (int finger : {0, 1})
					 Touch(phase, green + engine::Vec2{float(finger) * 40, 0}, finger);
				 engine::Engine::Step(FRAME);
			 }
		 },
		 "confirm closed "},
		{"green, then red at once",
		 [] {
			 // Red is looked up first, because green's click may already take the dialog away.
			 Ref<engine::Button> red = Dialog()->Find("Buttons/Red")->Get<engine::Button>();
			 Dialog()->Find("Buttons/Green")->Get<engine::Button>()->Click();
			 red->Click();
		 },
		 "confirm closed "},
	};
	for (const Case &c : cases) {
		SCOPED_TRACE(c.name);
		Ask();
		ASSERT_TRUE(Dialog());
		c.answer();
		Run(0.3f);
		EXPECT_EQ(said, c.said);
		EXPECT_EQ(bool(Dialog()), c.said.empty());
		// Only a dialog that rightly stayed open is left here. The word that closing it adds is
		// wiped by the next Ask.
		if (Dialog())
			PressBack();
		Run(0.3f);
	}
}

TEST_F(AnswerTest, AnAnsweredQuestionDoesNotComeBack) {
	// The answer opens the next dialog from within the callback, while the question is still on
	// its way out.
	Ask([] {
		PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button("Sold", "Thank you."), Mode::STACK);
	});
	Tap("Buttons/Green");
	Run(0.3f);
	ASSERT_TRUE(Dialog());
	EXPECT_EQ(Dialog()->Find("Header/Label")->Get<engine::Label>()->Text(), "Sold");
	EXPECT_EQ(Dialog()->Find("Confirm/Label")->Get<engine::Label>()->Text(),
			  ScriptLocalization::Get("Script/Button_Okay"));
	PressBack();
	Run(0.3f);
	EXPECT_FALSE(Dialog());
	// Closing the second dialog must not call the question's callbacks again.
	EXPECT_EQ(said, "confirm closed ");
}

TEST_F(AnswerTest, TheTapThatOpenedItDoesNotCloseIt) {
	// The finger goes down before there is a dialog and comes up beside it afterwards. Such a
	// release is no tap on the backdrop.
	Touch(engine::TouchPhase::Began, {-1100, -600});
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button("Hello", "There."), Mode::ENQUEUE);
	engine::Engine::Steps(3, FRAME);
	Touch(engine::TouchPhase::Ended, {-1100, -600});
	Run(0.3f);
	EXPECT_TRUE(Dialog());
}

} // namespace
