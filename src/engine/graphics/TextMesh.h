#pragma once

#include "engine/graphics/Renderer.h"
#include "engine/graphics/TextLayout.h"

namespace engine {

// Shows a text in the world, around its object's place.
class TextMesh final : public Renderer {
public:
	const std::string &Text() const { return m_text; }
	void SetText(const std::string &text);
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
	const TextLayout &Layout() const;

	std::string m_text;
	TextStyle m_style{.size = 0.4f, .align = TextAlign::Center};
	mutable TextLayout m_layout;
	mutable bool m_set = false;
};

} // namespace engine
