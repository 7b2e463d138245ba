// One dialog at a time: the queue, and how dialogs come and go.

#include "support/DialogFixture.h"

#include "engine/core/Description.h"
#include "engine/widgets/Widget.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"

#include <functional>

using engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;
using State = UIStateTransitionID;
using Mode = PopupAdditionMode;

namespace {

// The header text of each ShownDialog, in the order in which the dialogs were set up. A dialog
// that comes back after a stacked one is set up again and so is listed twice. The list is static
// and outlives a fixture, so whoever plays a new sequence clears it first.
std::vector<std::string> s_shown;

// A dialog that says when it is shown.
class ShownDialog : public engine::Component, public IModalDialog {
public:
	// The cast checks nothing at run time, so each definition shown with this template must be a
	// ModalGeneric1ButtonDefinition, as those from Record are.
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override {
		s_shown.push_back(std::static_pointer_cast<ModalGeneric1ButtonDefinition>(definition)->HeaderText);
	}
	static void Describe(engine::Description<ShownDialog> &d) {}
};
REGISTER_COMPONENT(ShownDialog)

class QueueTest : public DialogFixture {
protected:
	QueueTest() {
		s_shown.clear();
		AddTemplates("template ShownDialog like Dialog\n\tShownDialog\n");
	}
	// The name travels as the header text, which is what ends up in s_shown. The setters hand the
	// definition back, so a test can chain further ones on the result.
	static std::shared_ptr<ModalGeneric1ButtonDefinition> Record(const std::string &name) {
		return std::make_shared<ModalGeneric1ButtonDefinition>("ShownDialog")->SetTexts(name, "");
	}
	static void Show(const std::string &name, Mode mode) { PopupManager::Show(Record(name), mode); }
	// Only starts the fade and returns at once. A dialog must be up, as the result of Dialog() is
	// used unchecked.
	static void Close() { Dialog()->Get<Component_Lumo_UITransition>()->Hide(); }
	// Each round gives the queue 0.3 seconds to bring the next dialog and then closes whatever is
	// there. The fixed ten rounds mean that a dialog which kept coming back would end in a failed
	// expectation and not in an endless loop.
	static void CloseAll() {
		for (int i = 0; i < 10; i++) {
			Run(0.3f);
			if (Dialog())
				Close();
		}
	}
};

TEST_F(QueueTest, ShowsOneAfterAnother) {
	struct Case {
		const char *name;
		std::function<void()> play;
		std::vector<std::string> shown;
	};
	const Case cases[] = {
		{"two wait",
		 [] {
			 Show("A", Mode::ENQUEUE);
			 Show("B", Mode::ENQUEUE);
		 },
		 {"A", "B"}},
		{"stacked over one that shows",
		 [] {
			 Show("A", Mode::ENQUEUE);
			 Run(0.3f);
			 // A gives way while C is up and is set up anew once C has gone, hence the second A in
			 // the expected list.
			 Show("C", Mode::STACK);
		 },
		 {"A", "C", "A"}},
		{"stacked over one that hides",
		 [] {
			 Show("A", Mode::ENQUEUE);
			 Run(0.3f);
			 // A is already on its way out when C arrives, so closing C must not bring it back.
			 Close();
			 Show("C", Mode::STACK);
		 },
		 {"A", "C"}},
		{"in place of the one that shows",
		 [] {
			 Show("A", Mode::ENQUEUE);
			 Show("B", Mode::ENQUEUE);
			 Run(0.3f);
			 // D ends A for good, unlike a stacked dialog, and goes ahead of B, which has waited
			 // longer.
			 Show("D", Mode::REPLACE);
		 },
		 {"A", "D", "B"}},
		{"in place of none",
		 [] {
			 Show("B", Mode::ENQUEUE);
			 // No frame has run since B was queued, so there is nothing to replace yet. D still
			 // comes before B.
			 Show("D", Mode::REPLACE);
		 },
		 {"D", "B"}},
		{"one frame that outlasts the fade",
		 [] {
			 Show("A", Mode::ENQUEUE);
			 Run(0.3f);
			 Close();
			 // One frame of a whole second carries the fade past its end in a single step. The
			 // dialog must still be counted out and leave the list.
			 engine::Engine::Step(1);
		 },
		 {"A"}},
		{"removed by its template",
		 [] {
			 Show("A", Mode::ENQUEUE);
			 Show("B", Mode::ENQUEUE);
			 Run(0.3f);
			 // Removal goes by template name, which A and B share. The waiting B is dropped, while
			 // A, already on screen, stays until it is closed.
			 PopupManager::RemoveFromQueue("ShownDialog");
			 EXPECT_TRUE(Dialog());
		 },
		 {"A"}},
	};
	for (const Case &c : cases) {
		SCOPED_TRACE(c.name);
		// The fixture's constructor runs once for the whole table, so each case has to empty the
		// list itself.
		s_shown.clear();
		c.play();
		CloseAll();
		EXPECT_EQ(s_shown, c.shown);
		EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing());
		EXPECT_THAT(PopupManager::ModalDialogs, IsEmpty());
		Run(0.3f);
	}
}

TEST_F(QueueTest, SceneLeftUnderADialogKeepsTheCount) {
	// The second round starts with whatever count the first one left behind, so a count that is
	// lost or kept too long would show there.
	for (int scene = 0; scene < 2; scene++) {
		Show("A", Mode::ENQUEUE);
		Run(0.3f);
		EXPECT_TRUE(ModalDialogCounter::AreAnyPopupsShowing());
		EXPECT_TRUE(Modals()->Find("ScreenBackdrop")->IsActive());
		// The dialog is still open here and has not gone through Hide, so its share of the count
		// has to be given back without a fade.
		PopupManager::SceneExitCleanup();
		LoadScene();
		EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing());
	}
}

TEST_F(QueueTest, OnlyWhatTellsOfAPaymentOutlastsTheSceneThatMadeIt) {
	auto paid = [](const char *name) { return Record(name)->SetOutlastsScene(true); };
	Show("Read", Mode::ENQUEUE);
	Run(0.3f);
	// Both this one and "Waiting" are still queued when the scene is left. Only the mark set by
	// SetOutlastsScene tells them apart.
	PopupManager::Show(paid("Paid before"), Mode::ENQUEUE);
	Show("Waiting", Mode::ENQUEUE);
	PopupManager::SceneExitCleanup();
	engine::Scenes::Load("DialogScene");
	// The rest of the frame still belongs to the scene.
	Show("Late", Mode::STACK);
	// Queued after the cleanup, yet it must survive as well, and behind "Paid before". "Late" came
	// in the same frame without the mark and is never shown.
	PopupManager::Show(paid("Paid late"), Mode::ENQUEUE);
	CloseAll();
	EXPECT_THAT(s_shown, ElementsAre("Read", "Paid before", "Paid late"));
}

TEST_F(QueueTest, KeptDialogsAreUsedAgain) {
	std::vector<Ref<engine::SceneObject>> objects;
	for (int i = 0; i < 2; i++) {
		// The first round darkens the screen and the second doesn't, so an object that is used
		// again has to follow its new definition and not the one it was made with.
		PopupManager::Show(Record("Kept")->SetPersist(true)->SetObscureScreen(i == 0), Mode::ENQUEUE);
		Run(0.3f);
		objects.push_back(Dialog());
		EXPECT_EQ(Modals()->Find("ScreenBackdrop")->IsActive(), i == 0);
		Close();
		Run(0.3f);
		// A kept dialog is switched off and not destroyed, which is why the reference can still be
		// followed here.
		EXPECT_FALSE(objects.back()->IsActive());
	}
	// It is one object in both rounds, but InitFromDefinition ran for each of them, so the name is
	// listed twice.
	EXPECT_EQ(objects[0], objects[1]);
	EXPECT_THAT(s_shown, ElementsAre("Kept", "Kept"));
}

TEST_F(QueueTest, AMissingTemplateHoldsTheQueueUp) {
	testing::internal::CaptureStderr();
	auto missing = ModalGeneric1ButtonDefinition::Create()->SetTexts("", "private words");
	missing->PrefabName = "NoSuchDialog";
	PopupManager::Show(missing, Mode::ENQUEUE);
	// This one could be shown at once, but it stands behind the record whose template doesn't
	// exist. It comes up only after that record has been removed by name.
	Show("A", Mode::ENQUEUE);
	Run(0.1f);
	EXPECT_THAT(s_shown, IsEmpty());
	PopupManager::RemoveFromQueue("NoSuchDialog");
	Run(0.1f);
	EXPECT_THAT(s_shown, ElementsAre("A"));
	// Ends the capture begun at the top. The message names the definition's template, but the text
	// meant for the player must not get into the log.
	std::string log = testing::internal::GetCapturedStderr();
	EXPECT_THAT(log, testing::HasSubstr("Failed to add popup for definition:\n{\"PrefabName\":\"NoSuchDialog\""));
	EXPECT_THAT(log, Not(testing::HasSubstr("private words")));
}

// ---- Transitions ----

class TransitionTest : public DialogFixture {
protected:
	// Makes a new object on each call and points the widget field at it. The widget is added
	// before the transition, which needs one on its own object. The frame of zero length lets the
	// new components start without using up any of the fade.
	Ref<Component_Lumo_UITransition> Add(float in, float out, float delayIn = 0, float delayOut = 0) {
		Ref<engine::SceneObject> object = engine::SceneObject::Create("Banner", Modals());
		widget = object->Add<engine::Widget>();
		Ref<Component_Lumo_UITransition> transition = object->Add<Component_Lumo_UITransition>();
		transition->m_transInSeconds = in;
		transition->m_transOutSeconds = out;
		transition->m_delayTransInBySeconds = delayIn;
		transition->m_delayTransOutBySeconds = delayOut;
		engine::Engine::Step(0);
		return transition;
	}
	// Belongs to the latest call of Add, so a test with two transitions sees the alpha of the
	// second.
	Ref<engine::Widget> widget;
};

TEST_F(TransitionTest, TurnsRoundOnItsWay) {
	Ref<Component_Lumo_UITransition> transition = Add(1, 2);
	transition->Show();
	engine::Engine::Step(0.4f);
	EXPECT_NEAR(widget->Alpha(), 0.4f, 0.001f);
	// The way out takes 2 seconds, so 0.4 seconds take off 0.2 and leave 0.2 of the 0.4 reached.
	// The next 0.5 seconds would take 0.25, more than is left, so the widget ends hidden and its
	// object inactive.
	transition->Hide();
	engine::Engine::Step(0.4f);
	EXPECT_NEAR(widget->Alpha(), 0.2f, 0.001f);
	engine::Engine::Step(0.5f);
	EXPECT_FALSE(widget->Object()->IsActive());

	transition->Show();
	engine::Engine::Steps(2, 1);
	EXPECT_EQ(transition->State(), State::FullyVisible);
	transition->Hide();
	engine::Engine::Step(0.6f);
	// After 0.6 of 2 seconds the alpha stands at 0.7. Showing again goes on from there: the empty
	// frame must not make it jump, and 0.2 of 1 second brings it to 0.9.
	transition->Show();
	engine::Engine::Step(0);
	EXPECT_NEAR(widget->Alpha(), 0.7f, 0.001f);
	engine::Engine::Step(0.2f);
	EXPECT_NEAR(widget->Alpha(), 0.9f, 0.001f);
}

TEST_F(TransitionTest, WaitsAndWithoutLength) {
	Ref<Component_Lumo_UITransition> waiting = Add(0.1f, 0.1f, 1, 1);
	waiting->Show();
	EXPECT_EQ(waiting->State(), State::DelayBeforeTransitionIn);
	EXPECT_FALSE(waiting->IsShowing());
	// Nothing has been seen yet, so hiding during the wait goes straight to hidden without a fade,
	// and the object stays active.
	waiting->Hide();
	EXPECT_EQ(waiting->State(), State::FullyHidden);
	EXPECT_TRUE(widget->Object()->IsActive());
	waiting->Show();
	engine::Engine::Steps(3, 1);
	waiting->Hide();
	EXPECT_EQ(waiting->State(), State::DelayBeforeTransitionOut);
	// The wait before hiding can be called off. The widget never began to fade, so it counts as
	// fully visible at once.
	waiting->Show();
	EXPECT_EQ(waiting->State(), State::FullyVisible);
	waiting->Hide();
	// Skips only the wait of one second. The fade itself still has to run.
	waiting->HideImmediate();
	EXPECT_EQ(waiting->State(), State::TransitionOut);

	Ref<Component_Lumo_UITransition> sudden = Add(0, 0);
	// With lengths of zero, three calls fall into one frame. The last one wins, and the alpha must
	// be exactly 1.
	sudden->Show();
	sudden->Hide();
	sudden->Show();
	engine::Engine::Step(0.01f);
	EXPECT_EQ(sudden->State(), State::FullyVisible);
	EXPECT_EQ(widget->Alpha(), 1);
}

TEST_F(TransitionTest, BeginsOnceAnotherHasGone) {
	Ref<Component_Lumo_UITransition> tip = Add(0.1f, 0.1f), headline = Add(0.1f, 0.1f);
	headline->m_after = tip;
	// The headline is asked first but holds back as long as the tip is there, so three seconds
	// later its alpha is still 0. It comes only after the tip has faded out.
	headline->Show();
	tip->Show();
	engine::Engine::Steps(3, 1);
	EXPECT_EQ(widget->Alpha(), 0);
	tip->Hide();
	engine::Engine::Steps(2, 1);
	EXPECT_EQ(widget->Alpha(), 1);
}

// A panel whose numbers change while somebody reads it is off and on within a frame.
TEST_F(TransitionTest, APanelThatIsFilledAgainDoesNotBlink) {
	Ref<engine::SceneObject> panel = engine::Instantiate("GoalPanel", Modals());
	panel->SetActive(true);
	engine::Engine::Step(0);
	EXPECT_LT(panel->Get<engine::Widget>()->Alpha(), 0.1f);
	engine::Engine::Steps(3, 1);
	// No frame runs between off and on, and none before the alpha is read, so the panel may not
	// start its fade afresh. The first time it was switched on it did start near 0.
	panel->SetActive(false);
	panel->SetActive(true);
	EXPECT_EQ(panel->Get<engine::Widget>()->Alpha(), 1);
}

TEST_F(TransitionTest, WithoutAWidgetItLeaves) {
	testing::internal::CaptureStderr();
	Ref<engine::SceneObject> bare = engine::SceneObject::Create("Bare", Modals());
	Ref<Component_Lumo_UITransition> transition = bare->Add<Component_Lumo_UITransition>();
	// Both calls come before the component's first frame, in which it finds that there is no
	// widget.
	transition->Show();
	transition->Hide();
	engine::Engine::Step(FRAME);
	// The reference turns false once its component is gone. The object it sat on must stay.
	EXPECT_FALSE(transition);
	EXPECT_TRUE(bare);
	EXPECT_THAT(testing::internal::GetCapturedStderr(),
				testing::HasSubstr("could not find a UI Widget on the object that it's attached to: Bare"));
}

} // namespace
