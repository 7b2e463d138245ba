#pragma once

#include "engine/graphics/Renderer.h"
#include "engine/graphics/text/TextLayout.h"

namespace engine {

// Shows a text in the world, around its object's place.
class TextMesh final : public Renderer {
public:
	std::string Text() const { return m_text; }
	void SetText(std::string text);
	// The style's lengths are in world units.
	const TextStyle &Style() const { return m_style; }
	void SetStyle(const TextStyle &style);
	Color GetColor() const { return m_style.color; }
	void SetColor(Color color);

	// The point of the text that lies at the object's place: (0, 0) its lower left, (1, 1) its upper right.
	Vec2 anchor{0.5f, 0.5f};

	Bounds LocalBounds() const override;

	static void Describe(Description<TextMesh> &d);

protected:
	void DrawQuads(DrawList &list) override;

private:
	Rect TextRect() const;
	// Data sets the parts of the style one by one, through these.
	template <auto PART>
	auto GetPart() const {
		return m_style.*PART;
	}
	template <auto PART>
	void SetPart(std::remove_cvref_t<decltype(TextStyle().*PART)> value) {
		TextStyle style = m_style;
		style.*PART = value;
		SetStyle(style);
	}

	std::string m_text;
	TextStyle m_style{.size = 0.4f, .align = TextAlign::Center};
	TextLayout m_layout;
};

} // namespace engine
