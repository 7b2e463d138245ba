/*
 * Keeps a text with its style and passes both to a layout when one of them changes, so that
 * drawing merely places lines already set. The anchor and the object's transform are read anew at
 * each drawing. Apart from the colour, data changes the style through SetPart, which ends in
 * SetStyle.
 */
#include "engine/graphics/text/TextMesh.h"

#include "engine/core/Description.h"

#include <algorithm>

namespace engine {

void TextMesh::SetText(std::string text) {
	if (text != m_text) {
		m_text = std::move(text);
		m_layout.Set(m_text, m_style);
	}
}

void TextMesh::SetStyle(const TextStyle &style) {
	m_style = style;
	m_layout.Set(m_text, m_style);
}

void TextMesh::SetColor(Color color) {
	// The breaks don't depend on the colour, so the text isn't set again. The style takes it too,
	// or the next Set would hand on the old one.
	m_style.color = color;
	m_layout.SetColor(color);
}

Rect TextMesh::TextRect() const {
	Vec2 size = m_layout.Size();
	// A fixed width counts even for a narrower text: width 4, height 1 and anchor (0.5, 0.5) give
	// a rect from (-2, -0.5).
	if (m_style.width > 0)
		size.x = m_style.width;
	return {-anchor.x * size.x, -anchor.y * size.y, size.x, size.y};
}

Bounds TextMesh::LocalBounds() const {
	Bounds bounds;
	if (!m_text.empty()) {
		Rect rect = TextRect();
		bounds = {{rect.x, rect.y}, {rect.x + rect.width, rect.y + rect.height}};
	}
	return bounds;
}

void TextMesh::DrawQuads(DrawList &list) {
	const SceneObject &object = *Object();
	Rect rect = TextRect();
	Vec2 middle = object.ToWorld({}).XY();
	Vec2 right = object.ToWorld({1, 0}).XY() - middle, up = object.ToWorld({0, 1}).XY() - middle;
	m_layout.Draw(list, object.ToWorld({rect.x, rect.y + rect.height}).XY(), right, up);
}

void TextMesh::Describe(Description<TextMesh> &d) {
	d.Base<Renderer>();
	d.Field("text", &TextMesh::Text, &TextMesh::SetText);
	d.Field("anchor", &TextMesh::anchor);
	d.Field("color", &TextMesh::GetColor, &TextMesh::SetColor);
	d.Field("size", &TextMesh::GetPart<&TextStyle::size>, &TextMesh::SetPart<&TextStyle::size>);
	d.Field("align", &TextMesh::GetPart<&TextStyle::align>, &TextMesh::SetPart<&TextStyle::align>);
	d.Field("width", &TextMesh::GetPart<&TextStyle::width>, &TextMesh::SetPart<&TextStyle::width>);
	d.Field("outline", &TextMesh::GetPart<&TextStyle::outline>, &TextMesh::SetPart<&TextStyle::outline>);
	d.Field("outlineColor", &TextMesh::GetPart<&TextStyle::outlineColor>, &TextMesh::SetPart<&TextStyle::outlineColor>);
}

REGISTER_COMPONENT(TextMesh)

} // namespace engine
