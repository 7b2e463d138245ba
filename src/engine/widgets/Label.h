#pragma once

#include "engine/widgets/Widget.h"

#include <memory>

namespace engine {

class TextLayout;

// What a label does with a text that is larger than its widget.
//	Shrink      makes the letters smaller until it fits
//	Clamp       leaves out the lines that don't fit
//	ResizeFreely    gives the widget the text's size, in one line unless it has breaks
//	ResizeHeight    wraps at the widget's width and gives it the text's height
enum class Overflow { Shrink, Clamp, ResizeFreely, ResizeHeight };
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
	void SetSize(Vec2 size) override;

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
	// 0 is any number.
	int MaxLines() const { return m_maxLines; }
	void SetMaxLines(int lines);
	// Whether marks mean something; else they are shown.
	bool UsesMarks() const { return m_usesMarks; }
	void SetUsesMarks(bool usesMarks);

	TextEffect Effect() const { return m_effect; }
	void SetEffect(TextEffect effect);
	Color EffectColor() const { return m_effectColor; }
	void SetEffectColor(Color color);

	// The text's own size, without the room around it.
	Vec2 PrintedSize() const;
	// The text as seen from the object, and in the world.
	Rect TextRect() const;
	Bounds TextWorldBounds() const;
	int LineCount() const;

	static void Describe(Description<Label> &d);

protected:
	void Draw(WidgetCanvas &canvas) override;
	const TextLayout &Layout() const;

private:
	std::string m_text;
	float m_fontSize = 44;
	Side m_align = Side::Center;
	Overflow m_overflow = Overflow::Shrink;
	int m_maxLines = 0;
	bool m_usesMarks = true;
	TextEffect m_effect = TextEffect::None;
	Color m_effectColor{0, 0, 0, 1};
	float m_effectDistance = 2;
	float m_lineSpacing = 0;
	mutable std::unique_ptr<TextLayout> m_layout;
};

} // namespace engine
