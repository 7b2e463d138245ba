// What fingers, mouse and keys do to widgets.

#include "WidgetFixture.h"

#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Template.h"
#include "engine/input/Colliders.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/RichText.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/TextInput.h"
#include "engine/widgets/Toggle.h"
#include "engine/widgets/UITouch.h"
#include "engine/widgets/lists/CenterOnChild.h"
#include "engine/widgets/lists/ScrollView.h"

#include <SDL.h>

#include <map>

using namespace engine;

namespace {

// Feeds touches, mouse moves, keys and typed text into the engine and checks what the widgets make
// of them. Buttons report to a counter that is read and emptied at once, other widgets write to
// local strings through their events, so each check sees only what happened since the last one.
// Touch and Tap take places from the middle of the screen, while what is fed to Input directly is
// counted from a corner. Input counts once a frame has run, which is why steps stand between
// feeding and checking. The typing tests build on the same fixture with one selected field.
class WidgetTouchTest : public WidgetFixture {
protected:
	Ref<Button> AddButton(Ref<SceneObject> parent, Vec2 place, Vec2 size = {200, 100}) {
		Ref<Button> button = Add(parent, place, size)->Object()->Add<Button>();
		button->SetClickSound("");
		button->Clicked.Add([this] { clicks++; });
		return button;
	}
	// How often it was clicked since the last question.
	int Clicks() { return std::exchange(clicks, 0); }

	// Raised by every button made with AddButton, so it doesn't tell which one was clicked.
	int clicks = 0;
};

TEST_F(WidgetTouchTest, AButtonAnswersToATapAndNothingElse) {
	Ref<Button> button = AddButton(root, {});
	// The button reaches 100 units to each side and 50 up and down. {90, 40} is just inside, {150,
	// 0} is outside.
	Tap({90, 40});
	EXPECT_EQ(Clicks(), 1);
	Tap({150, 0});
	EXPECT_EQ(Clicks(), 0);

	// It gives under the finger. Sliding off lets it go, and coming back presses it again.
	Touch(TouchPhase::Began, {});
	Engine::Steps(10);
	// The button shrinks over several frames, so it is looked at after ten of them.
	EXPECT_LT(button->Object()->LocalScale().x, 0.95f);
	Touch(TouchPhase::Moved, {400, 0});
	Engine::Steps(30);
	EXPECT_FLOAT_EQ(button->Object()->LocalScale().x, 1);
	Touch(TouchPhase::Ended, {400, 0});
	// Letting go outside is no click, although the press began on the button.
	EXPECT_EQ(Clicks(), 0);
	Touch(TouchPhase::Began, {});
	Touch(TouchPhase::Moved, {400, 0});
	Touch(TouchPhase::Moved, {10, 0});
	Touch(TouchPhase::Ended, {10, 0});
	EXPECT_EQ(Clicks(), 1);

	// A press that the system takes away, and one whose button is switched off meanwhile.
	Touch(TouchPhase::Began, {});
	Touch(TouchPhase::Cancelled, {});
	Touch(TouchPhase::Began, {});
	button->SetEnabled(false);
	Touch(TouchPhase::Ended, {});
	// While it is switched off, a click from code counts no more than one by finger.
	button->Click();
	EXPECT_EQ(Clicks(), 0);
	button->SetEnabled(true);
	Engine::Steps(30);
	// Being switched off in the middle of a press must not leave the button shrunk.
	EXPECT_FLOAT_EQ(button->Object()->LocalScale().x, 1);
}

TEST_F(WidgetTouchTest, TwoFingersOnOneButtonClickOnce) {
	AddButton(root, {});
	AddButton(root, {400, 0});
	for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
		// The first finger goes down on the exact middle, the second only 5 units away on the same
		// button.
		Input::FeedTouch(1, phase, {WIDTH / 2, HEIGHT / 2});
		Touch(phase, {5, 5}, 2);
	}
	Engine::Steps(2);
	EXPECT_EQ(Clicks(), 1);
	// On two buttons each counts.
	for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
		Input::FeedTouch(1, phase, {WIDTH / 2, HEIGHT / 2});
		// {400, 5} lies on the second button, which spans 300 to 500.
		Touch(phase, {400, 5}, 2);
	}
	Engine::Steps(2);
	EXPECT_EQ(Clicks(), 2);
}

TEST_F(WidgetTouchTest, TheTopmostThatTakesTouchesGetsThem) {
	Ref<Button> button = AddButton(root, {});
	Ref<Widget> cover = Add(root, {}, {500, 500});
	Tap({});
	EXPECT_EQ(Clicks(), 1);
	cover->SetTakesTouches(true);
	// The cover lies over the button and now takes the touch itself. Before that, the tap went
	// through it.
	Tap({});
	EXPECT_EQ(Clicks(), 0);
	Touch(TouchPhase::Began, {});
	EXPECT_EQ(UITouch::ObjectUnderTouch(), cover->Object());
	EXPECT_FALSE(UITouch::CarriesButton(*cover->Object()));
	Touch(TouchPhase::Ended, {});
	// The object is still known right after the finger is lifted and is forgotten with the next
	// frame.
	EXPECT_EQ(UITouch::ObjectUnderTouch(), cover->Object());
	Engine::Steps(1);
	EXPECT_FALSE(UITouch::ObjectUnderTouch());
	cover->SetAlpha(0);
	// A cover that can't be seen takes no touches, even with its flag still set.
	Tap({});
	EXPECT_EQ(Clicks(), 1);

	// A collider takes the place of the widget's rectangle.
	button->Object()->Add<CircleCollider>()->SetRadius(40);
	// 70 is within the button's rectangle but outside the circle of radius 40.
	Tap({70, 0});
	EXPECT_EQ(Clicks(), 0);
	Tap({30, 0});
	EXPECT_EQ(Clicks(), 1);

	// Deeper cameras get what the interface leaves.
	Ref<SceneObject> world = SceneObject::Create("World");
	world->Add<Camera>()->order = -1;
	Ref<SceneObject> meter = SceneObject::Create("Meter", world);
	// 240 of the meter's units make one world unit, so the button at 480 stands 2 units above the
	// middle. The touch has to land there too: 1440 / 10 * 2 = 288.
	meter->SetLocalScale({1 / 240.0f, 1 / 240.0f, 1});
	meter->Add<Panel>();
	Ref<Button> speedUp = AddButton(meter, {0, 480});
	// Two of ten units above the middle.
	Touch(TouchPhase::Began, {0, 288});
	EXPECT_EQ(UITouch::ObjectUnderTouch(), speedUp->Object());
	Touch(TouchPhase::Ended, {0, 288});
	Engine::Steps(1);
	EXPECT_EQ(Clicks(), 1);
}

// Writes down what it hears.
class TouchDiary final : public Component, public TouchListener {
public:
	std::string entries;
	// The answer to a long press. True means it was dealt with, and the release that follows makes
	// no click.
	bool minds = false;

	void OnPress(bool pressed) override { entries += pressed ? "down " : "up "; }
	void OnClick() override { entries += "click "; }
	void OnDoubleClick() override { entries += "twice "; }
	bool OnLongPress() override {
		entries += "long ";
		return minds;
	}
	void OnHover(bool over) override { entries += over ? "over " : "away "; }
};

TEST_F(WidgetTouchTest, ListenersHearOfLongPressesDoubleClicksAndTheMouse) {
	Ref<TouchDiary> diary = Add(root, {}, {200, 100})->Object()->Add<TouchDiary>();
	// Hands over the entries and leaves none, so the next check starts from nothing.
	auto heard = [&] { return std::exchange(diary->entries, {}); };
	auto hold = [&] {
		Touch(TouchPhase::Began, {});
		Engine::Steps(40);
		Touch(TouchPhase::Ended, {});
		// The pause keeps one hold apart from whatever is pressed next.
		Engine::Steps(30);
	};
	hold();
	EXPECT_EQ(heard(), "down long up click ");
	diary->minds = true;
	hold();
	EXPECT_EQ(heard(), "down long up ");
	Tap({});
	Tap({});
	Tap({});
	// The second tap completes the double click, which is told after its own click. The third
	// begins a new count and isn't a second double click.
	EXPECT_EQ(heard(), "down up click down up click twice down up click ");

	Input::FeedMouseMove({WIDTH / 2 + 9, HEIGHT / 2});
	Engine::Steps(2);
	Input::FeedMouseMove({10, 10});
	Engine::Steps(2);
	EXPECT_EQ(heard(), "over away ");
	EXPECT_FALSE(UITouch::ObjectUnderMouse());
}

TEST_F(WidgetTouchTest, ClicksAreHeard) {
	AudioClip::Samples samples;
	samples.values.assign(44100, 1000);
	Resources::Add("clip", std::make_unique<AudioClip>("SFX_ButtonClick1", samples));
	// Made without AddButton, so that the button keeps the sound it has by itself.
	Ref<Button> button = Add(root, {}, {200, 100})->Object()->Add<Button>();
	int before = Audio::PlayingCount();
	Tap({});
	EXPECT_EQ(Audio::PlayingCount(), before + 1);
	std::string played;
	SetWidgetSoundPlayer([&](const std::string &name) { played = name; });
	button->Click();
	// The player holds a reference to a local string and has to be taken out before that is gone.
	SetWidgetSoundPlayer(nullptr);
	EXPECT_EQ(played, "SFX_ButtonClick1");
}

TEST_F(WidgetTouchTest, AListIsDraggedAndItsButtonsAreNotClicked) {
	Ref<Panel> panel = AddPanel(root);
	panel->SetClips(true);
	panel->SetWindow({}, {400, 400});
	Ref<ScrollView> list = panel->Object()->Add<ScrollView>();
	std::vector<Ref<Button>> rows;
	for (int i = 0; i < 10; i++)
		rows.push_back(AddButton(panel->Object(), {0, -100.0f * float(i)}, {380, 100}));
	Engine::Steps(2);
	// The first row begins at the window's upper edge.
	auto topOf = [&](int row) { return rows[size_t(row)]->Get<Widget>()->WorldBounds().max.y * 720; };
	EXPECT_NEAR(topOf(0), 200, 0.01f);
	Tap({0, 150});
	EXPECT_EQ(Clicks(), 1);
	// Clipped away, though the finger is on its rectangle.
	Tap({0, -250});
	EXPECT_EQ(Clicks(), 0);

	// From -100 to 100 the finger moves 200 up, and the first row's edge goes along from 200 to
	// 400.
	Touch(TouchPhase::Began, {0, -100});
	Touch(TouchPhase::Moved, {0, 50});
	Touch(TouchPhase::Moved, {0, 100});
	EXPECT_TRUE(list->IsDragging());
	EXPECT_NEAR(topOf(0), 400, 1);
	Touch(TouchPhase::Ended, {0, 100});
	EXPECT_EQ(Clicks(), 0);
	// It glides on, and whatever happens comes to rest between its ends.
	Engine::Steps(5);
	// The edge was at about 400 when the finger left, so anything beyond is the glide.
	EXPECT_GT(topOf(0), 410);
	for (float way : {900.0f, -2000.0f}) {
		Touch(TouchPhase::Began, {});
		Touch(TouchPhase::Moved, {0, way / 2});
		Touch(TouchPhase::Moved, {0, way});
		Touch(TouchPhase::Ended, {0, way});
		Engine::Steps(300);
		// Pulled up, the list ends with its last row on the window's lower edge: that row's top is
		// at -200 + 100 = -100. Pulled down, the first row is back at 200.
		EXPECT_NEAR(way > 0 ? topOf(9) : topOf(0), way > 0 ? -100 : 200, 1);
	}

	// Who presses on the gap while it springs back leaves none.
	for (float place : {0.0f, -300.0f, -600.0f})
		Touch(place == 0 ? TouchPhase::Began : TouchPhase::Moved, {0, place});
	// The finger has pulled the first row far below the window's upper edge. The tap at 180 then
	// lands in the gap above it.
	EXPECT_LT(topOf(0), 100);
	Touch(TouchPhase::Ended, {0, -600});
	Tap({0, 180});
	Engine::Steps(60);
	EXPECT_NEAR(topOf(0), 200, 1);

	// The mouse's wheel stops at the ends.
	Input::FeedMouseMove({WIDTH / 2, HEIGHT / 2 + 9});
	Input::FeedWheel(-1);
	Engine::Steps(1);
	EXPECT_GT(topOf(0), 300);
	Input::FeedWheel(9);
	Engine::Steps(1);
	// Nine notches back are far more than the one before, yet the list stops at its start within a
	// single frame, without springing.
	EXPECT_NEAR(topOf(0), 200, 0.1f);
	Input::FeedMouseMove({});

	// In a window of another size it begins at the start all the same.
	for (float height : {200.0f, 400.0f}) {
		panel->SetWindow({}, {400, height});
		Engine::Steps(1);
		EXPECT_NEAR(topOf(0), height / 2, 0.1f);
	}

	list->SetDragAmount(0, 0.5f);
	// Ten rows are 1000 high and the window 400, so the list can travel 600. Half of that is 300,
	// on top of 200.
	EXPECT_NEAR(topOf(0), 500, 0.1f);
	EXPECT_NEAR(list->DragAmount().y, 0.5f, 0.001f);
	EXPECT_NEAR(panel->ClipOffset().y, -panel->Object()->LocalPosition().y, 0.01f);
	Ref<CenterOnChild> center = panel->Object()->Add<CenterOnChild>();
	Ref<SceneObject> centered;
	center->Centered.Add([&](Ref<SceneObject> child) { centered = child; });
	center->CenterOn(rows[4]->Object());
	Engine::Steps(120);
	EXPECT_EQ(centered, rows[4]->Object());
	// A row of 100 that is centered has its upper edge at 50.
	EXPECT_NEAR(topOf(4), 50, 0.1f);

	// Fewer rows than the window holds don't move.
	for (size_t i = 3; i < rows.size(); i++)
		rows[i]->Object()->SetActive(false);
	// Three rows are left, 300 units in a window of 400. The list is still scrolled to the fourth
	// row and has to be sent back to its start.
	list->ResetPosition();
	EXPECT_FALSE(list->ShouldMove());
	EXPECT_NEAR(topOf(0), 200, 0.01f);
}

constexpr const char *VOLUME = R"(
template Volume
	Widget
		width: 440
		height: 40
	Slider
		thumb: Thumb
		steps: 5
	object Thumb
		Widget
)";

TEST_F(WidgetTouchTest, SlidersAndTogglesTellWhatTheyBecome) {
	Ref<Slider> slider = Add(root, {}, {400, 40})->Object()->Add<Slider>();
	slider->SetValue(0.25f);
	Tap({100, 0});
	// Without a thumb the slider only shows a value and doesn't answer to touches.
	EXPECT_EQ(slider->Value(), 0.25f);
	std::unique_ptr<Template> withThumb = TemplateFile(VOLUME, "test").Read("Volume");
	Ref<SceneObject> bar = Instantiate(withThumb.get(), root);
	Ref<Slider> volume = bar->Get<Slider>();
	Tap({30, 0});
	// Five steps are the values 0, 0.25, 0.5, 0.75 and 1. A tap a little right of the middle goes
	// to the nearest, 0.5.
	EXPECT_EQ(volume->Value(), 0.5f);
	Touch(TouchPhase::Began, {30, 0});
	Touch(TouchPhase::Moved, {120, 0});
	EXPECT_EQ(volume->Value(), 0.75f);
	// The finger is far past the bar's end, but the drag goes on and the value stops at 1.
	Touch(TouchPhase::Moved, {900, 300});
	Touch(TouchPhase::Ended, {900, 300});
	EXPECT_EQ(volume->Value(), 1);
	EXPECT_EQ(bar->Find("Thumb")->LocalPosition().x, 200);

	std::string told;
	std::vector<Ref<Toggle>> toggles;
	for (int i = 0; i < 2; i++) {
		Ref<Toggle> toggle = Add(root, {float(i) * 200, 300}, {100, 100})->Object()->Add<Toggle>();
		toggle->SetGroup(7);
		// The number is copied into the listener, as the loop's own changes. The string is shared
		// by both.
		toggle->Changed.Add([&told, i](bool value) { told += std::to_string(i) + (value ? "on " : "off "); });
		toggles.push_back(toggle);
	}
	Tap({0, 300});
	Tap({200, 300});
	Tap({200, 300});
	// The toggle that loses its place in the group tells so before the new one does. The third tap
	// changes nothing, since the active one of a group can't be tapped off.
	EXPECT_EQ(told, "0on 0off 1on ");
	EXPECT_EQ(Toggle::ActiveOf(7), toggles[1]);
	toggles[0]->SetValueQuietly(true);
	EXPECT_EQ(told, "0on 0off 1on ");
}

TEST_F(WidgetTouchTest, TextIsTypedUpToItsLimit) {
	Ref<TextInput> input = Add(root, {}, {400, 80})->Object()->Add<TextInput>();
	// The limit counts characters and not bytes: two Chinese ones take six bytes in UTF-8 and
	// still leave room for three letters.
	input->SetLimit(5);
	std::string submitted;
	input->Submitted.Add([&](const std::string &text) { submitted = text; });
	auto type = [](const char *text) {
		Input::FeedText(text);
		Engine::Steps(2);
	};
	auto press = [](Key key) {
		Input::FeedKey(key, true);
		Engine::Steps(1);
		Input::FeedKey(key, false);
		Engine::Steps(1);
	};
	// No field is selected yet, so this must not turn up in the value later.
	type("nobody listens");
	Tap({});
	EXPECT_TRUE(input->IsSelected());
	type("龙龙");
	type("abcdef");
	EXPECT_EQ(input->Value(), "龙龙abc");
	press(Key::Home);
	press(Key::Right);
	// The cursor stands behind the first character, which is removed. What is typed next goes to
	// the front.
	press(Key::Backspace);
	type("火");
	EXPECT_EQ(input->Value(), "火龙abc");
	press(Key::Return);
	EXPECT_EQ(submitted, "火龙abc");
	EXPECT_FALSE(input->IsSelected());
	Tap({});
	Tap({0, 400});
	EXPECT_FALSE(input->IsSelected());
	EXPECT_FALSE(Input::IsTextInputOn());
}

// A selected field with a label. The label takes as many lines, or any number with 0.
class TypingTest : public WidgetTouchTest {
protected:
	void Select(int lines) {
		// The field and its label cover the same rectangle around the middle, so the tap at the
		// end selects the field.
		Ref<SceneObject> object = Add(root, {}, {400, 300})->Object();
		label = Add<Label>(object, {}, {400, 300});
		label->SetMaxLines(lines);
		field = object->Add<TextInput>();
		field->SetPlaceholder("Name");
		Engine::Steps(1);
		Tap({});
	}
	// All within one frame. '<' and '>' stand for Backspace and Delete, '^' and '$' for Home and End.
	std::string Type(std::string_view keys) {
		for (char sign : keys) {
			static const std::map<char, Key> KEYS = {
				{'<', Key::Backspace}, {'>', Key::Delete}, {'^', Key::Home}, {'$', Key::End}, {'\n', Key::Return}};
			// Signs in the table become a key going down and up, all others are fed as text. Each
			// is a single byte, so only ASCII can be given here.
			if (auto key = KEYS.find(sign); key != KEYS.end()) {
				Input::FeedKey(key->second, true);
				Input::FeedKey(key->second, false);
			} else {
				Input::FeedText(std::string(1, sign));
			}
		}
		Engine::Steps(1);
		return field->Value();
	}
	// What an input method shows of an unfinished word.
	static void Compose(const char *letters) {
		// The ordinary event has a small fixed buffer for its text.
		SDL_Event event{.edit = {.type = SDL_TEXTEDITING}};
		// The copy returns the length of the whole word. If that doesn't fit, the longer kind of
		// event carries it on the heap, and whoever handles the event has to free it.
		if (SDL_strlcpy(event.edit.text, letters, sizeof event.edit.text) >= sizeof event.edit.text)
			event = {.editExt = {.type = SDL_TEXTEDITING_EXT, .text = SDL_strdup(letters)}};
		Input::HandleEvent(event);
	}

	Ref<TextInput> field;
	Ref<Label> label;
};

TEST_F(TypingTest, KeysOfOneFrameCountInTheirOrder) {
	Select(1);
	EXPECT_EQ(Type("Emv<b"), "Emb");
	// Home and Delete turn "Ember" into "mber", the "e" makes it "ember", and after End the "!"
	// and one more letter are erased again.
	EXPECT_EQ(Type("er^>e$!<<"), "embe");
	std::string submitted;
	field->Submitted.Add([&](const std::string &text) {
		submitted += text + ".";
		if (text == "embers")
			field->Select();
	});
	// The listener selects the field again after "embers", so the Backspace still counts. After
	// "ember" it doesn't, and "lost" reaches nobody.
	EXPECT_EQ(Type("rs\n<\nlost"), "ember");
	EXPECT_EQ(submitted, "embers.ember.");
}

TEST_F(TypingTest, EnterBeginsALineWhereNothingIsSubmitted) {
	Select(0);
	EXPECT_EQ(Type("One\nTwo\n"), "One\nTwo\n");
	EXPECT_TRUE(field->IsSelected());
	// Even a listener that does nothing makes Enter submit and end the typing instead of beginning
	// a line.
	field->Submitted.Add([](const std::string &) {});
	EXPECT_EQ(Type("\nlost"), "One\nTwo\n");
}

TEST_F(TypingTest, PastedWordsStayApart) {
	// SDL's clipboard needs its video part, and the dummy driver provides it without a display. It
	// has to be chosen before the part is started.
	setenv("SDL_VIDEODRIVER", "dummy", 1);
	ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
	SDL_SetClipboardText("\r\nOne\tday\r\nin May\n");
	// One line drops the breaks at both ends and turns the inner one into a space. With any number
	// of lines the breaks stay, as plain "\n". A tab becomes a space in both.
	for (auto [lines, value] : {std::pair(1, "One day in May"), {0, "\nOne day\nin May\n"}}) {
		Select(lines);
		// Control is up again before the frame ends.
		Input::FeedKey(Key(SDLK_LCTRL), true);
		Input::FeedKey(Key('v'), true);
		Input::FeedKey(Key('v'), false);
		Input::FeedKey(Key(SDLK_LCTRL), false);
		EXPECT_EQ(Type(""), value);
		// The second round needs a field of its own, without the first one's value in the way.
		DestroyNow(field->Object());
	}
	SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

TEST_F(TypingTest, AnInputMethodHasItsKeysToItself) {
	Select(1);
	Input::FeedText("龙");
	Compose("huo");
	Type("");
	// The unfinished word is shown behind the text but doesn't belong to the value yet.
	EXPECT_EQ(label->Text(), "龙huo");
	EXPECT_EQ(field->Value(), "龙");
	// It gives up the word, letter by letter and within a frame.
	for (const char *rest : {"hu", "h", ""}) {
		// This Backspace shortens the input method's word. If the field took it as well, the
		// finished character before it would be erased.
		Input::FeedKey(Key::Backspace, true);
		Compose(rest);
	}
	EXPECT_EQ(Type(""), "龙");
	EXPECT_EQ(label->Text(), "龙");
	// With no word under way, Backspace belongs to the field again.
	EXPECT_EQ(Type("<"), "");
	EXPECT_EQ(label->Text(), "Name");

	// Whoever taps elsewhere keeps what they see.
	const char *words = "wo xiang mai yi zhi hen da de long";
	Compose(words);
	Type("");
	Tap({0, 500});
	EXPECT_EQ(label->Text(), words);
	EXPECT_EQ(field->Value(), words);
}

TEST_F(WidgetTouchTest, LinksAreHitWhereTheyStand) {
	Ref<RichText> text = Add<RichText>(root, {}, {600, 100});
	text->SetFontSize(50);
	text->SetText("龙龙龙龙[url=terms]火火火火[/url]");
	std::string link;
	text->LinkClicked.Add([&](const std::string &address) { link = address; });
	// Eight glyphs of 50 units span -200 to 200. The link is the right half, so -100 hits plain
	// text and 100 the link.
	Tap({-100, 0});
	EXPECT_EQ(link, "");
	Tap({100, 0});
	EXPECT_EQ(link, "terms");
}

} // namespace
