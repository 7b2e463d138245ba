#pragma once

#include "engine/widgets/Widget.h"

#include <memory>

namespace engine {

class TextLayout;
struct TextStyle;

// What a label does with a text that is larger than its widget.
enum class Overflow {
	// Makes the letters smaller until it fits.
	Shrink,
	// Leaves out the lines that don't fit.
	Clamp,
	// Gives the widget the text's size; lines end only at breaks.
	ResizeFreely,
	// Wraps at the widget's width and gives it the text's height.
	ResizeHeight,
};
ENUM_NAMES(Overflow, Shrink, Clamp, ResizeFreely, ResizeHeight)

enum class TextEffect { None, Shadow, Outline };
ENUM_NAMES(TextEffect, None, Shadow, Outline)

// A widget that shows text. Its sizes are known as soon as the text is set.
//
// Marks in the text such as `[63020B]`, `[-]` and `[s]` are those of TextLayout.
class Label : public Widget {
public:
	Label();
	~Label() override;

	const std::string &Text() const { return m_text; }
	void SetText(const std::string &text);
	// What is read, without the marks.
	const std::string &PlainText() const;

	// The height of a Chinese character, in layout units.
	float FontSize() const { return m_fontSize; }
	void SetFontSize(float size);
	// What it came to after shrinking.
	float FinalFontSize() const;

	// The side of the widget to which the text keeps.
	Side Align() const { return m_align; }
	void SetAlign(Side align);
	Overflow Overflow_() const { return m_overflow; }
	void SetOverflow(Overflow overflow);
	// How many lines are shown; 0 is any number.
	int MaxLines() const { return m_maxLines; }
	void SetMaxLines(int lines);
	// Extra room between lines.
	float LineSpacing() const { return m_lineSpacing; }
	void SetLineSpacing(float spacing);
	// Whether marks mean something; else they are shown.
	bool UsesMarks() const { return m_usesMarks; }
	void SetUsesMarks(bool usesMarks);

	TextEffect Effect() const { return m_effect; }
	void SetEffect(TextEffect effect);
	Color EffectColor() const { return m_effectColor; }
	void SetEffectColor(Color color);
	// How wide the outline is, or how far the shadow lies off.
	float EffectDistance() const { return m_effectDistance; }
	void SetEffectDistance(float distance);

	// The text's own size, without the room around it.
	Vec2 PrintedSize() const;
	// The text as seen from the object, and in the world.
	Rect TextRect() const;
	Bounds TextWorldBounds() const;
	int LineCount() const;
	// The character, counted in the plain text, before which a press at that point of the world puts the caret; and the
	// upper end of a caret there, as seen from the object.
	size_t CharacterAt(Vec2 worldPoint) const;
	Vec2 CaretBefore(size_t character) const;

	void SetSize(Vec2 size) override;

	static void Describe(Description<Label> &d);

protected:
	void Awake() override;
	void Draw(WidgetCanvas &canvas) override;
	virtual bool ReadsTags() const { return false; }
	const TextLayout &Layout() const;
	// Where the layout's upper left lies, as seen from the object.
	Vec2 LayoutCorner() const;
	Vec2 ToLayout(Vec2 worldPoint) const;

private:
	TextStyle Style() const;
	// The text has to be set anew; a widget that follows its text gets its new size now.
	void Reset();

	std::string m_text;
	float m_fontSize = 44;
	Side m_align = Side::Center;
	Overflow m_overflow = Overflow::Shrink;
	int m_maxLines = 0;
	float m_lineSpacing = 0;
	bool m_usesMarks = true;
	TextEffect m_effect = TextEffect::None;
	Color m_effectColor{0, 0, 0, 1};
	float m_effectDistance = 3;

	mutable std::unique_ptr<TextLayout> m_layout;
	mutable bool m_set = false;
	// Before it is awake the label gets its fields one by one, and it is too early to set the text.
	bool m_awake = false;
};

} // namespace engine
