// The long lists of the game under a wheel and a finger, also on a slow machine.

#include "app/Game.h"
#include "engine/input/Input.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/UITouch.h"
#include "engine/widgets/lists/ScrollView.h"
#include "support/Dragons.h"
#include "support/Shops.h"
#include "support/services/Payments.h"

#include <gmock/gmock.h>

using engine::Ref;
using engine::TouchPhase;
using engine::Vec2;

namespace {

// The list that holds the widget of that name, back at its start, with a mouse over it.
class LongList {
public:
	// Any widget inside the list will do as a name, since the scroll view is searched for upwards
	// from it. The start is measured right after the list is put back, and Way() counts from
	// there.
	LongList(std::string_view widgetInList, float frame)
		: m_view(Shown(widgetInList)->GetAbove<engine::ScrollView>()), m_frame(frame) {
		m_view->SetDragAmount(0, 0);
		m_start = Place();
		Run(0.5f);
		// The scroll view's own object is what moves, so the mouse is put over its parent, which
		// stays in place.
		engine::Input::FeedMouseMove(OnScreen(Around()));
		// Each button gets a listener that counts. It holds its own share of the counter, so a
		// late click can't reach freed memory, and the next LongList on the same buttons starts
		// with a counter of its own.
		for (Ref<engine::Button> button : m_view->Object()->GetAllBelow<engine::Button>(true))
			button->Clicked.Add({m_view, [clicks = m_clicks] { ++*clicks; }});
	}

	// A plain distance, the same for lists that run sideways or down. It has no sign, so a list
	// pulled beyond its start also has a way above 0.
	float Way() const { return engine::Distance(m_start, Place()); }
	int Clicks() const { return *m_clicks; }
	void Run(float seconds) const { Journey::Run(seconds, m_frame); }
	void PointAtBar() const { engine::Input::FeedMouseMove(OnScreen(Around()->Find("Bar"))); }

	// A finger flicks it towards its end within a tenth of a second.
	void Throw() const {
		constexpr int STEPS = 6;
		constexpr float SECONDS = 0.1f;
		const engine::TouchListener &mover = *m_view;
		// A list that wants a sideways drag is thrown to the left, any other one upwards. The
		// finger travels 150 pixels, half of them on each side of the middle.
		Vec2 way = mover.WantsDrag({1, 0}) ? Vec2{-150, 0} : Vec2{0, 150}, middle = OnScreen(Around());
		float due = 0;
		for (int step = 0; step <= STEPS; step++) {
			TouchPhase phase = step == 0 ? TouchPhase::Began : step < STEPS ? TouchPhase::Moved : TouchPhase::Ended;
			engine::Input::FeedTouch(0, phase, middle + way * (float(step) / STEPS - 0.5f));
			// Touches come about every 1/60 s whatever the frame rate. Time is saved up until a
			// frame is due: with short frames about one touch falls into each, with frames of 1/10
			// s about six are handed over before the list sees any.
			for (due += SECONDS / STEPS; due >= m_frame; due -= m_frame)
				Run(m_frame);
		}
		Run(2 * m_frame);
	}
	// A finger pulls it far beyond its start, and lets go.
	void PullBeyondStart() const {
		const engine::TouchListener &mover = *m_view;
		Vec2 way = mover.WantsDrag({1, 0}) ? Vec2{500, 0} : Vec2{0, -500}, middle = OnScreen(Around());
		// The finger reaches its goal with the third touch and then rests there, so the list is
		// let go without the speed of a throw.
		for (auto [phase, share] : {std::pair(TouchPhase::Began, -0.5f),
									{TouchPhase::Moved, 0.0f},
									{TouchPhase::Moved, 0.5f},
									{TouchPhase::Moved, 0.5f},
									{TouchPhase::Moved, 0.5f},
									{TouchPhase::Ended, 0.5f}}) {
			engine::Input::FeedTouch(0, phase, middle + way * share);
			Run(0.1f);
		}
	}
	void TapButton() const {
		for (Ref<engine::Button> button : m_view->Object()->GetAllBelow<engine::Button>()) {
			Vec2 pixel = OnScreen(button->Object());
			// A button may be scrolled out of sight or covered, so only one that would really
			// receive the touch at its middle is taken.
			if (engine::UITouch::ObjectAt(pixel) != button->Object())
				continue;
			for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
				// Press and release hit the same pixel a frame apart, even if the list moves on
				// beneath it.
				engine::Input::FeedTouch(0, phase, pixel);
				Run(m_frame);
			}
			return;
		}
		// Without this, the checks for no clicks would pass although nothing was tapped.
		ADD_FAILURE() << "No button of the list is in sight.";
	}

private:
	Ref<engine::SceneObject> Around() const { return m_view->Object()->Parent(); }
	Vec2 Place() const { return m_view->Object()->LocalPosition().XY(); }

	Ref<engine::ScrollView> m_view;
	float m_frame;
	Vec2 m_start;
	std::shared_ptr<int> m_clicks = std::make_shared<int>(0);
};

// Every notch must move the list by more than 100 within 0.3 s, so a list needs room for over 300.
// The third notch comes with the mouse over the scroll bar, where the wheel has to work as well.
void Scroll(std::string_view widgetInList) {
	for (float frame : {1 / 60.0f, 1 / 10.0f}) {
		SCOPED_TRACE(std::string(widgetInList) + " with frames of " + std::to_string(frame) + " s");
		LongList list(widgetInList, frame);
		float way = 0;
		for (int notch = 0; notch < 3; notch++) {
			if (notch == 2)
				list.PointAtBar();
			engine::Input::FeedWheel(-1);
			list.Run(0.3f);
			EXPECT_GT(list.Way(), way + 100);
			way = list.Way();
		}
	}
}

// Whoever stops a list that glides presses on whatever comes by, and so does who clicks in the moment after the wheel.
void ThrowAndStop(std::string_view widgetInList) {
	for (float frame : {1 / 60.0f, 1 / 10.0f}) {
		SCOPED_TRACE(std::string(widgetInList) + " with frames of " + std::to_string(frame) + " s");
		LongList list(widgetInList, frame);
		list.Throw();
		float way = list.Way();
		list.Run(frame);
		EXPECT_GT(list.Way(), way + 10) << "it glides on";
		// This tap catches the gliding list. Its place is noted only afterwards, and the next tap
		// may neither click nor set it moving again.
		list.TapButton();
		way = list.Way();
		// As the second press of a double click.
		list.TapButton();
		list.Run(0.5f);
		EXPECT_NEAR(list.Way(), way, 10);
		engine::Input::FeedWheel(1);
		list.Run(frame);
		list.TapButton();
		list.Run(0.5f);
		// Three taps were made: on the glide, just after it and just after the wheel. None may
		// count as a click.
		EXPECT_EQ(list.Clicks(), 0);
	}
}

// It comes back by itself, and brings other cards under the finger.
void TapWhileItSpringsBack(std::string_view widgetInList) {
	LongList list(widgetInList, 1 / 60.0f);
	list.PullBeyondStart();
	// Still being away from the start proves that the tap comes during the return. That tap must
	// not halt it either, so the list has to be home 0.7 s later.
	EXPECT_GT(list.Way(), 30);
	list.TapButton();
	list.Run(0.7f);
	EXPECT_EQ(list.Clicks(), 0);
	EXPECT_LT(list.Way(), 1);
}

// The counterpart of ThrowAndStop: a list that only creeps mustn't swallow a tap. More than 3 in a
// tenth of a second is still over 30 a second, yet the tap has to click.
void TapWhenItHasNearlyStopped(std::string_view widgetInList) {
	LongList list(widgetInList, 1 / 60.0f);
	list.Throw();
	list.Run(1);
	float way = list.Way();
	list.Run(0.1f);
	EXPECT_GT(list.Way(), way + 3) << "it still glides";
	list.TapButton();
	EXPECT_EQ(list.Clicks(), 1);
}

} // namespace

TEST(LongLists, OfTheMapScrollAndStop) {
	Journey journey({.place = "map", .tips = false});
	Tap("Place_Settings/Settings");
	journey.Run(0.7f);
	Scroll("ModalSettings/Content");
	ThrowAndStop("ModalSettings/Content");
	Game::Instance->Event_ContactUsTapped();
	journey.Run(0.5f);
	Scroll("Questions/Content");
	EXPECT_THAT(journey.Reports(), testing::IsEmpty());
}

TEST(LongLists, OfTheCampScrollAndStop) {
	EmptyCamp camp;
	// The book needs enough cards to be scrolled three times and thrown.
	for (int i = 0; i < 30; i++)
		Hatch();
	camp.Run(0.5f);
	Tap("HUD/DragonBook");
	camp.Run(0.7f);
	Scroll("Cards/Content");
	ThrowAndStop("Cards/Content");
	// The book has to go first, since the shop's list is looked up by a name that begins the same.
	PressBack();
	camp.Run(0.5f);
	OpenShop("Eggs");
	Scroll("Cards");
	ThrowAndStop("Cards");
	TapWhileItSpringsBack("Cards");
	CloseShop();
	OpenGemStore();
	Scroll(PacksInStore().front());
	ThrowAndStop(PacksInStore().front());
	TapWhenItHasNearlyStopped(PacksInStore().front());
	EXPECT_THAT(camp.Reports(), testing::IsEmpty());
}
