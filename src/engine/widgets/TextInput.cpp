/*
 * Lets one field at a time take what is typed, pasted or composed by an input method. While a
 * field is selected, its Update hands the frame's strokes to TakeKeys, which turns them into
 * Insert, Erase, caret moves or Submit. Both kinds of edit end in SetValue, which filters and
 * limits the text and tells the listeners; Show then brings the label and the caret up to date.
 * The caret's place counts characters, not bytes, so it goes through ByteOf before it touches the
 * string.
 */
#include "engine/widgets/TextInput.h"

#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/text/Utf.h"
#include "engine/widgets/UITouch.h"
#include "engine/widgets/WidgetCanvas.h"

#include <SDL_clipboard.h>

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float CARET_WIDTH = 4;

Ref<TextInput> s_selected;

// A plain line, in its widget's colour.
class Caret final : public Widget {
protected:
	void Draw(WidgetCanvas &canvas) override {
		Rect rect = LocalRect();
		Vec2 corner = canvas.ToWorld({rect.x, rect.y}), width = canvas.right * rect.width,
			 height = canvas.up * rect.height;
		canvas.list.Fill({corner, corner + width, corner + width + height, corner + height},
						 Color_().WithAlpha(canvas.alpha));
	}
};

// The byte at which a character begins.
size_t ByteOf(const std::string &text, size_t character) {
	// The bytes taken up by the characters before it are its offset: in UTF-8 "éa", character 1
	// begins at byte 2.
	return FirstCharacters(text, character).size();
}

bool Allows(TextFilter filter, char32_t character) {
	bool digit = character >= '0' && character <= '9';
	bool letter = (character >= 'a' && character <= 'z') || (character >= 'A' && character <= 'Z');
	switch (filter) {
	case TextFilter::Digits:
		return digit;
	case TextFilter::LettersAndDigits:
		return digit || letter;
	case TextFilter::Any:
		break;
	}
	// Control characters fail even here, line ends among them; SetValue lets those in by itself
	// where the field has lines.
	return character >= ' ' && character != 127;
}

// What was copied elsewhere may hold tabs and line ends, which must not join the words beside them.
std::string Pasted(std::string text, bool hasLines) {
	std::erase(text, '\r');
	if (!hasLines) {
		// For text of nothing but line ends the search finds nothing, and the erase empties it.
		// Otherwise "\nab\ncd\n" becomes "ab cd".
		text.erase(0, text.find_first_not_of('\n'));
		text.erase(text.find_last_not_of('\n') + 1);
		std::ranges::replace(text, '\n', ' ');
	}
	std::ranges::replace(text, '\t', ' ');
	return text;
}

} // namespace

Ref<TextInput> TextInput::Selected() {
	return s_selected;
}

void TextInput::Awake() {
	if (!m_label)
		m_label = Object()->GetBelow<Label>(true);
	if (!m_label)
		return;
	m_label->SetUsesMarks(false);
	// Taken before the first Show, which may paint the label in the placeholder's colour.
	m_textColor = m_label->Color_();
	m_caret = SceneObject::Create("Caret", m_label->Object())->Add<Caret>();
	m_caret->SetColor(m_textColor.WithAlpha(0));
	Show();
}

void TextInput::Select() {
	if (IsSelected())
		return;
	// The other field must go first: Deselect does nothing for a field that is no longer the
	// selected one, so its caret would stay visible.
	if (Ref<TextInput> other = s_selected)
		other->Deselect();
	s_selected = this;
	m_place = CountCharacters(m_value);
	m_blinkStart = Clock::RealNow();

	Rect place;
	Ref<Widget> widget = Get<Widget>();
	// The field's place on the screen, for the input method. Where several cameras draw its layer,
	// the last in order decides.
	for (Camera *camera : Camera::InOrder())
		if (widget && camera->Draws(Object()->Layer())) {
			Bounds bounds = widget->WorldBounds();
			Vec3 low = camera->WorldToScreen(bounds.min), high = camera->WorldToScreen(bounds.max);
			place = {low.x, low.y, high.x - low.x, high.y - low.y};
		}
	Input::SetTextInput(true, place);
	Show();
}

void TextInput::Deselect() {
	if (!IsSelected())
		return;
	s_selected = nullptr;
	Input::SetTextInput(false);
	Show();
}

void TextInput::OnClick() {
	Select();
	// An empty field shows its placeholder, whose characters are no places in the value. The label
	// may also show unfinished text, so the place is kept within the value.
	if (m_label && !m_value.empty())
		m_place = std::min(m_label->CharacterAt(UITouch::WorldPoint()), CountCharacters(m_value));
	m_blinkStart = Clock::RealNow();
	Show();
}

void TextInput::SetValue(const std::string &value) {
	std::string allowed;
	size_t count = 0;
	// Only accepted characters count towards the limit: with Digits and a limit of 3, "a1b234"
	// gives "123".
	for (size_t i = 0; i < value.size() && (m_limit <= 0 || count < size_t(m_limit));) {
		char32_t character = NextCharacter(value, i);
		if (Allows(m_filter, character) || (character == '\n' && HasLines())) {
			AppendCharacter(allowed, character);
			count++;
		}
	}
	if (allowed == m_value)
		return;
	m_value = allowed;
	m_place = std::min(m_place, count);
	Show();
	// Copied, for a listener or an action may change the list or end the field while the loop
	// runs.
	std::vector<Action> actions = m_onChange;
	Changed.Fire(m_value);
	for (const Action &action : actions)
		action();
}

void TextInput::SetPlaceholder(const std::string &text) {
	m_placeholder = text;
	Show();
}

void TextInput::Update() {
	if (!IsSelected())
		return;
	TakeKeys();
	for (const Touch &touch : Input::Touches()) {
		Ref<SceneObject> touched = UITouch::ObjectAt(touch.position);
		// Asked again for each touch, since the keys or an earlier touch may have ended the
		// typing.
		if (IsSelected() && touch.phase == TouchPhase::Began && touched != Object()) {
			// What an input method has not finished counts as it is seen.
			Insert(Input::Composition());
			Deselect();
		}
	}
	// Seen in the first half of each second since m_blinkStart: after 1.3 seconds it shows, after
	// 1.7 it doesn't.
	if (m_caret && IsSelected())
		m_caret->SetAlpha(std::fmod(Clock::RealNow() - m_blinkStart, 1.0) < 0.5 ? 1 : 0);
}

void TextInput::TakeKeys() {
	size_t place = m_place;
	for (const Input::Stroke &stroke : Input::Strokes()) {
		if (!stroke.text.empty())
			Insert(stroke.text);
		else if (stroke.key == Key('v') && stroke.control)
			Paste();
		else
			TakeKey(stroke.key);
		// Submitting, or a listener to the change, may have deselected the field; the strokes that
		// are left are then dropped.
		if (!IsSelected())
			return;
	}
	// Text that an input method has given up leaves no stroke behind.
	if (m_place != place || Input::Composition() != m_composition) {
		m_blinkStart = Clock::RealNow();
		Show();
	}
}

void TextInput::Paste() {
	// SDL hands over a buffer that the caller must free.
	if (char *text = SDL_GetClipboardText()) {
		Insert(Pasted(text, HasLines()));
		SDL_free(text);
	}
}

void TextInput::TakeKey(Key key) {
	if (key == Key::Backspace) {
		Erase(false);
	} else if (key == Key::Delete) {
		Erase(true);
	} else if (key == Key::Left && m_place > 0) {
		m_place--;
	} else if (key == Key::Right && m_place < CountCharacters(m_value)) {
		m_place++;
	} else if (key == Key::Home) {
		m_place = 0;
	} else if (key == Key::End) {
		m_place = CountCharacters(m_value);
	} else if (key == Key::Return && HasLines() && m_onSubmit.empty() && Submitted.IsEmpty()) {
		Insert("\n");
	} else if (key == Key::Return && Input::KeyPressed(key)) {
		// A key that is held submits once.
		Submit();
	}
}

// With a limit of 5, "xyz" put into "abcd" at place 2 has room for one character, so the value
// becomes "abxcd" and the caret goes to 3.
void TextInput::Insert(const std::string &text) {
	size_t before = CountCharacters(m_value);
	std::string value = m_value;
	value.insert(ByteOf(value, m_place), text);
	// What is beyond the limit is left out of the new text, not of what stood behind it.
	if (m_limit > 0 && before >= size_t(m_limit))
		return;
	if (m_limit > 0 && CountCharacters(value) > size_t(m_limit)) {
		value = m_value;
		value.insert(ByteOf(value, m_place), FirstCharacters(text, size_t(m_limit) - before));
	}
	size_t place = m_place;
	SetValue(value);
	// Moves on by what really came in: "a3" at place 1 of "12" in a Digits field gives "132" and
	// place 2.
	m_place = place + CountCharacters(m_value) - before;
	Show();
}

void TextInput::Erase(bool behind) {
	// At place 0 this wraps around, so the next line tests for that before the value is touched.
	size_t first = behind ? m_place : m_place - 1;
	if ((!behind && m_place == 0) || first >= CountCharacters(m_value))
		return;
	std::string value = m_value;
	size_t begin = ByteOf(value, first);
	value.erase(begin, ByteOf(value, first + 1) - begin);
	// Set before SetValue, which already shows the caret and tells the listeners.
	m_place = first;
	SetValue(value);
}

void TextInput::Submit() {
	// Comes first, so that a listener may select this field or another one and have it stay
	// selected.
	Deselect();
	std::vector<Action> actions = m_onSubmit;
	Submitted.Fire(m_value);
	for (const Action &action : actions)
		action();
}

void TextInput::Show() {
	// Before Awake the label still has the colour that is to be kept for typed text.
	if (!m_label || !m_caret)
		return;
	m_composition = IsSelected() ? Input::Composition() : std::string();
	std::string text = m_value;
	// Joins only the shown copy; the value doesn't change until the input method's text is
	// inserted.
	text.insert(ByteOf(text, m_place), m_composition);
	bool empty = text.empty();
	m_label->SetText(empty ? m_placeholder : text);
	m_label->SetColor(empty ? m_placeholderColor : m_textColor);
	m_caret->SetAlpha(IsSelected() ? 1 : 0);
	Vec2 place = m_label->CaretBefore(empty ? 0 : m_place + CountCharacters(m_composition));
	float height = m_label->FinalFontSize() * 1.1f;
	// Centred on the place and reaching down from it: at (100, 0) with a font size of 40 it spans
	// 98 to 102 and -44 to 0.
	m_caret->SetRect(place.x - CARET_WIDTH / 2, place.y - height, CARET_WIDTH, height);
}

void TextInput::Describe(Description<TextInput> &d) {
	d.Field("value", &TextInput::m_value);
	d.Field("placeholder", &TextInput::m_placeholder);
	d.Field("placeholderColor", &TextInput::m_placeholderColor);
	d.Field("limit", &TextInput::m_limit);
	d.Field("filter", &TextInput::m_filter);
	d.Field("label", &TextInput::m_label);
	d.Field("onChange", &TextInput::m_onChange);
	d.Field("onSubmit", &TextInput::m_onSubmit);
	d.Operation("Select", &TextInput::Select);
}

REGISTER_COMPONENT(TextInput)

} // namespace engine
