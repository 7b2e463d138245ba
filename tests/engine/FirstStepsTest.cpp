// The first three things that anybody builds on the engine, each as small as it can be.

#include "engine/core/Description.h"
#include "engine/core/Engine.h"
#include "engine/core/Template.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/input/Input.h"
#include "engine/web/Web.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/UIRoot.h"
#include "support/Built.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <thread>

using namespace engine;

namespace {

// Builds a dialog from a template, a sprite that blinks and vanishes, and a label filled from the
// web, and plays each without a window. A component starts its routine in Start, the routine waits
// with co_await, and Engine::Step or Steps moves the time on which it depends. The dialog instead
// waits for a touch: its button's onClick calls Answer by name, which keeps the answer in a static
// string, since the dialog then destroys itself.
class EggDialog : public Component {
public:
	static inline std::string s_answer;

	void Answer(const std::string &answer) {
		s_answer = answer;
		Destroy(Object());
	}

	// The template calls this operation by its name as text, so the name here and the one in
	// onClick must agree. The two dots there lead from the button up to its parent, which carries
	// the EggDialog.
	static void Describe(Description<EggDialog> &d) { d.Operation("Answer", &EggDialog::Answer); }
};
// Lets the template's line EggDialog find the class by its name.
REGISTER_COMPONENT(EggDialog)

const char *const EGG_DIALOG = R"(
template EggDialog like DialogPanel
	Widget
		width: 900
		height: 520
	EggDialog
	object Question like BodyText
		position: 0, 100
		Label
			text: Keep the egg?
	object Keep like Button_Green
		position: -200, -150
		Button
			onClick: .. EggDialog.Answer(keep)
		object Label
			Label
				text: Keep
	object Sell like Button_Red
		position: 200, -150
		Button
			onClick: .. EggDialog.Answer(sell)
		object Label
			Label
				text: Sell
)";

class Bubble : public Component {
public:
	// Counts whole blinks and drives the loop; it is a field so that it can be read from outside
	// while the routine waits.
	int blinks = 0;

private:
	void Start() override { StartRoutine(BlinkAndPop()); }

	// Three blinks of 0.2 s and a last second make 1.6 s in all. Each co_await hands control back
	// to the engine, so the frames go on meanwhile.
	Routine BlinkAndPop() {
		Ref<SpriteRenderer> picture = Get<SpriteRenderer>();
		for (; blinks < 3; blinks++) {
			picture->color.a = 0.3f;
			co_await Seconds{0.1f};
			picture->color.a = 1;
			co_await Seconds{0.1f};
		}
		co_await Seconds{1};
		Destroy(Object());
	}
};

class Greeter : public Component {
public:
	std::string url;
	Ref<Label> label;

private:
	// Start must not run within Add, because url and label are filled in only after it.
	void Start() override { StartRoutine(Ask()); }

	Routine Ask() {
		// The reply is kept in the routine, as it is asked for its result only after the wait. A
		// failure is shown in the label too, so it can't pass for an answer still to come.
		auto reply = Web::Get(url);
		co_await reply;
		label->SetText(reply->Succeeded() ? reply->Body() : "No answer: " + reply->Error());
	}
};

class FirstSteps : public testing::Test {
protected:
	FirstSteps() { Engine::Start({.dataFolder = BuiltData(), .window = false, .sound = false}); }
	~FirstSteps() override { Engine::Stop(); }

	// Turns the object's place into a point on the screen through the camera of the current
	// UIRoot, so one must have been made before. Both phases use the same finger and place, which
	// makes them one tap, and the steps let it take effect.
	static void Tap(Ref<SceneObject> object) {
		Vec2 place = UIRoot::Current()->Camera_()->WorldToScreen(object->Position()).XY();
		Input::FeedTouch(1, TouchPhase::Began, place);
		Input::FeedTouch(1, TouchPhase::Ended, place);
		Engine::Steps(3);
	}
};

TEST_F(FirstSteps, ADialogAnswersToATouch) {
	Ref<SceneObject> root = Instantiate("UIRoot");
	Ref<SceneObject> panel = SceneObject::Create("Dialogs", root);
	panel->Add<Panel>();
	auto text = TemplateFile(EGG_DIALOG, "EggDialog").Read("EggDialog");
	Ref<EggDialog> dialog = Instantiate(text.get(), panel)->Get<EggDialog>();
	Engine::Steps(2);

	Tap(dialog->Object()->Find("Sell"));
	EXPECT_EQ(EggDialog::s_answer, "sell");
	// A Ref to something destroyed turns false by itself.
	EXPECT_FALSE(dialog);
}

TEST_F(FirstSteps, ABubbleBlinksAndPops) {
	Ref<SceneObject> object = SceneObject::Create("Bubble");
	object->Add<SpriteRenderer>();
	Ref<Bubble> bubble = object->Add<Bubble>();
	Engine::Step(0.1f);
	// The first step has started the routine, which now stands in its first wait with the picture
	// dimmed.
	EXPECT_FLOAT_EQ(bubble->Get<SpriteRenderer>()->color.a, 0.3f);
	Engine::Steps(60);
	// These steps cover the 0.6 s of blinking but not the second after it: reading blinks needs a
	// bubble that is still there.
	EXPECT_EQ(bubble->blinks, 3);
	Engine::Steps(60);
	EXPECT_FALSE(bubble);
	// Going through such a Ref throws instead of touching memory that is gone.
	EXPECT_THROW(bubble->Name(), MissingObject);
}

TEST_F(FirstSteps, AServiceShowsItsAnswer) {
	httplib::Server server;
	server.Get("/hello", [](const httplib::Request &, httplib::Response &response) {
		response.set_content("Welcome back!", "text/plain");
	});
	// Binding before the thread starts makes the port known here. The system picks a free one, so
	// tests running side by side don't collide.
	int port = server.bind_to_any_port("127.0.0.1");
	std::thread thread([&] { server.listen_after_bind(); });

	Ref<SceneObject> object = SceneObject::Create("Greeter");
	Ref<Greeter> greeter = object->Add<Greeter>();
	greeter->label = object->Add<Label>();
	greeter->url = "http://127.0.0.1:" + std::to_string(port) + "/hello";
	// The rounds are limited, so an answer that never comes fails the test below instead of
	// hanging it.
	for (int i = 0; i < 200 && greeter->label->Text().empty(); i++) {
		Web::Poll(10);
		Engine::Steps(1);
	}
	EXPECT_EQ(greeter->label->Text(), "Welcome back!");
	Web::Shutdown();
	// listen_after_bind returns only after stop, so the join must come second. Without the join
	// the thread would still be joinable when destroyed, which ends the program.
	server.stop();
	thread.join();
}

} // namespace
