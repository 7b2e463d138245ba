#pragma once

#include "engine/widgets/Widget.h"

namespace engine {

class Texture;

// A widget that shows a whole texture, such as a picture from the web.
class TextureView : public Widget {
public:
	Ref<Texture> Texture_() const { return m_texture; }
	void SetTexture(Ref<Texture> texture);
	// The part that is seen, from (0, 0) at the lower left to (1, 1).
	Rect Window() const { return m_window; }
	void SetWindow(Rect window);
	// Gives the widget the texture's own size.
	void MakePixelPerfect();

	static void Describe(Description<TextureView> &d);

protected:
	void Draw(WidgetCanvas &canvas) override;

private:
	Ref<Texture> m_texture;
	Rect m_window{0, 0, 1, 1};
};

} // namespace engine
