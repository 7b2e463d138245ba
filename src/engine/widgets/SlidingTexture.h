#pragma once

#include "engine/widgets/Widget.h"

namespace engine {

class Sprite;

// A widget whose picture can be shifted inside it: what leaves at one edge comes in at the other. The offset belongs to
// the picture, so all widgets that show the same one slide together.
class SlidingTexture : public Widget {
public:
	bool HasPicture() const;
	// In widths and heights of the picture. A larger offset moves it to the left and down.
	Vec2 TextureOffset() const;
	void SetTextureOffset(Vec2 offset);

	static void Describe(Description<SlidingTexture> &d);

protected:
	void LateUpdate() override;
	void Draw(WidgetCanvas &canvas) override;

private:
	Ref<Sprite> m_sprite;
	Vec2 m_shownOffset;
};

} // namespace engine
