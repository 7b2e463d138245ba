/*
 * Draws a window of a texture over the widget's rectangle, and nothing while there is no texture;
 * each setter marks the widget as changed.
 */
#include "engine/widgets/TextureView.h"

#include "engine/core/Description.h"
#include "engine/graphics/Texture.h"
#include "engine/widgets/WidgetCanvas.h"

namespace engine {

void TextureView::SetTexture(Ref<Texture> texture) {
	m_texture = texture;
	MarkChanged();
}

void TextureView::SetWindow(Rect window) {
	m_window = window;
	MarkChanged();
}

void TextureView::MakePixelPerfect() {
	if (m_texture)
		SetSize({float(m_texture->Width()), float(m_texture->Height())});
}

void TextureView::Draw(WidgetCanvas &canvas) {
	// The window counts from below, the texture from above: a window from 0.25 to 0.75 is read
	// from 0.75 down to 0.25.
	if (m_texture)
		canvas.Quad(*m_texture, LocalRect(), {m_window.x, 1 - m_window.y, m_window.width, -m_window.height},
					Color_().WithAlpha(1));
}

void TextureView::Describe(Description<TextureView> &d) {
	d.Base<Widget>();
	d.Field("texture", &TextureView::Texture_, &TextureView::SetTexture);
}

REGISTER_COMPONENT(TextureView)

} // namespace engine
