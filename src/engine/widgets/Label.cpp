/*
 * Shows text through a layout that is made only when somebody asks for it. The setters store a
 * value and call Reset, which marks the layout as stale; Layout then sets the text again according
 * to the overflow mode. Sizes, caret places and drawing all read that one layout. The two modes
 * that resize the widget need the text's size at once, so for them Reset itself brings the layout
 * about.
 */
#include "engine/widgets/Label.h"

#include "engine/core/Description.h"
#include "engine/graphics/text/TextLayout.h"
#include "engine/widgets/WidgetCanvas.h"

#include <cmath>

namespace engine {

namespace {

constexpr float SMALLEST_FONT = 14;
// How far the next line lies below a line, in font sizes.
constexpr float LINE_STEP = 1.2f;

TextAlign Horizontal(Side side) {
	float x = FractionOf(side).x;
	return x == 0 ? TextAlign::Left : x == 1 ? TextAlign::Right : TextAlign::Center;
}

} // namespace

Label::Label() : m_layout(std::make_unique<TextLayout>()) {}
Label::~Label() = default;

// Until now the setters have only stored their values. This one Reset sets the text with all of
// them together.
void Label::Awake() {
	m_awake = true;
	Reset();
}

// What concerns the setting of the text. Whoever sets the same again pays nothing.

void Label::SetText(const std::string &text) {
	if (text == m_text)
		return;
	m_text = text;
	Reset();
}

void Label::SetFontSize(float size) {
	m_fontSize = size;
	Reset();
}

void Label::SetAlign(Side align) {
	m_align = align;
	Reset();
}

void Label::SetOverflow(Overflow overflow) {
	m_overflow = overflow;
	Reset();
}

void Label::SetMaxLines(int lines) {
	m_maxLines = lines;
	Reset();
}

void Label::SetLineSpacing(float spacing) {
	m_lineSpacing = spacing;
	Reset();
}

void Label::SetUsesMarks(bool usesMarks) {
	m_usesMarks = usesMarks;
	Reset();
}

void Label::SetEffect(TextEffect effect) {
	m_effect = effect;
	Reset();
}

void Label::SetEffectColor(Color color) {
	m_effectColor = color;
	Reset();
}

void Label::SetEffectDistance(float distance) {
	m_effectDistance = distance;
	Reset();
}

// In a mode that resizes, Reset replaces what is given here by the text's own size, once the label
// is awake.
void Label::SetSize(Vec2 size) {
	if (size == Size())
		return;
	Widget::SetSize(size);
	Reset();
}

void Label::Reset() {
	// Has to come first, since PrintedSize below would otherwise measure the old layout.
	m_set = false;
	if (!m_awake)
		return;
	// Calls the base class on purpose: the label's own SetSize would come back to Reset. The
	// layout made for measuring stays valid, because ResizeFreely ignores the width and
	// ResizeHeight doesn't change it.
	if (m_overflow == Overflow::ResizeFreely)
		Widget::SetSize(PrintedSize());
	else if (m_overflow == Overflow::ResizeHeight)
		Widget::SetSize({Width(), PrintedSize().y});
	MarkChanged();
}

TextStyle Label::Style() const {
	TextStyle style;
	style.size = m_fontSize;
	style.align = Horizontal(m_align);
	// A width of 0 means no wrapping.
	style.width = m_overflow == Overflow::ResizeFreely ? 0 : Width();
	style.maxLines = m_maxLines;
	style.lineSpacing = m_lineSpacing;
	style.marks = m_usesMarks;
	style.tags = ReadsTags();
	if (m_effect == TextEffect::Outline) {
		// The outlines of neighbouring letters overlap, and one that is seen through would be darker there. So it is
		// narrower than asked for, and denser.
		style.outline = m_effectDistance * m_effectColor.a;
		// A distance of 3 with an alpha of 0.25 gives an outline of 0.75 with an alpha of 0.5. An
		// opaque colour keeps both as they are.
		style.outlineColor = m_effectColor.WithAlpha(std::sqrt(m_effectColor.a));
	} else if (m_effect == TextEffect::Shadow) {
		style.shadow = {m_effectDistance, -m_effectDistance};
		style.shadowColor = m_effectColor;
	}
	return style;
}

const TextLayout &Label::Layout() const {
	if (!m_set) {
		m_set = true;
		TextStyle style = Style();
		if (m_overflow == Overflow::Shrink) {
			// The lower limit never exceeds the label's own font size: a label of size 10 passes
			// 10, not 14.
			m_layout->SetToFit(m_text, style, Size(), std::min(SMALLEST_FONT, m_fontSize));
		} else {
			if (m_overflow == Overflow::Clamp) {
				// A line counts as fitting even if up to a fifth of its step is lacking. At font
				// size 44 without extra spacing a step is 52.8, so a height of 100 gives 1.89 +
				// 0.2 and thus two lines, while 90 gives one. At least one line is always shown.
				int fitting = std::max(1, int(Height() / (m_fontSize * LINE_STEP + m_lineSpacing) + 0.2f));
				style.maxLines = m_maxLines ? std::min(m_maxLines, fitting) : fitting;
			}
			m_layout->Set(m_text, style);
		}
	}
	return *m_layout;
}

const std::string &Label::PlainText() const {
	return Layout().PlainText();
}
float Label::FinalFontSize() const {
	return Layout().Style().size;
}
Vec2 Label::PrintedSize() const {
	return Layout().Size();
}
int Label::LineCount() const {
	return Layout().LineCount();
}

Rect Label::TextRect() const {
	Vec2 size = PrintedSize(), keeps = FractionOf(m_align);
	Rect room = LocalRect();
	// The room left over is divided by the side's fraction: a text 120 wide in a widget of 200
	// starts 40 from the left when centred. A text larger than the widget makes that room negative
	// and sticks out on both sides.
	return {room.x + (room.width - size.x) * keeps.x, room.y + (room.height - size.y) * keeps.y, size.x, size.y};
}

Bounds Label::TextWorldBounds() const {
	Rect rect = TextRect();
	Bounds bounds;
	// All four corners are needed, as a turned object may have any of them outermost.
	for (Vec2 corner : {Vec2{0, 0}, Vec2{1, 0}, Vec2{0, 1}, Vec2{1, 1}})
		bounds.Grow(Object()->ToWorld({rect.x + corner.x * rect.width, rect.y + corner.y * rect.height}));
	return bounds;
}

// Lines that wrap are aligned in the widget's width already.
Vec2 Label::LayoutCorner() const {
	Rect text = TextRect();
	// Taking the text's own x for wrapped lines would shift them a second time. The y is the upper
	// edge of the text in both cases, as y grows upwards.
	return {Layout().Style().width > 0 ? LocalRect().x : text.x, text.y + text.height};
}

Vec2 Label::ToLayout(Vec2 worldPoint) const {
	// Takes off the corner that CaretBefore adds, so the two agree on where a character lies.
	return Object()->ToLocal(Vec3(worldPoint)).XY() - LayoutCorner();
}

size_t Label::CharacterAt(Vec2 worldPoint) const {
	return Layout().CharacterAt(ToLayout(worldPoint));
}
Vec2 Label::CaretBefore(size_t character) const {
	return LayoutCorner() + Layout().CaretBefore(character);
}

void Label::Draw(WidgetCanvas &canvas) {
	if (m_text.empty())
		return;
	// Brings m_layout up to date before it is used directly below.
	Layout();
	// The colour is handed over at each drawing, so a change of it needs no new layout. Its alpha
	// is left out here because the opacity comes in through the canvas.
	m_layout->SetColor(Color_().WithAlpha(1));
	m_layout->Draw(canvas.list, canvas.ToWorld(LayoutCorner()), canvas.right, canvas.up,
				   Color().WithAlpha(canvas.alpha));
}

void Label::Describe(Description<Label> &d) {
	d.Base<Widget>();
	// Goes through the setters, so that a field changed on a label that is awake sets the text
	// anew.
	d.Field("text", &Label::Text, &Label::SetText);
	d.Field("fontSize", &Label::FontSize, &Label::SetFontSize);
	d.Field("align", &Label::Align, &Label::SetAlign);
	d.Field("overflow", &Label::Overflow_, &Label::SetOverflow);
	d.Field("maxLines", &Label::MaxLines, &Label::SetMaxLines);
	d.Field("lineSpacing", &Label::LineSpacing, &Label::SetLineSpacing);
	d.Field("marks", &Label::UsesMarks, &Label::SetUsesMarks);
	d.Field("effect", &Label::Effect, &Label::SetEffect);
	d.Field("effectColor", &Label::EffectColor, &Label::SetEffectColor);
	d.Field("effectDistance", &Label::EffectDistance, &Label::SetEffectDistance);
}

REGISTER_COMPONENT(Label)

} // namespace engine
