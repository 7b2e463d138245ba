#pragma once

#include "engine/widgets/Widget.h"

namespace engine {

class Sprite;

// How a sprite fills its widget. Sliced keeps the sprite's borders and stretches what lies between them.
enum class SpriteFill { Simple, Sliced, Tiled, Filled };
ENUM_NAMES(SpriteFill, Simple, Sliced, Tiled, Filled)

// The way in which a filled sprite grows.
enum class FillDirection { Right, Left, Up, Down, Clockwise, CounterClockwise };
ENUM_NAMES(FillDirection, Right, Left, Up, Down, Clockwise, CounterClockwise)

// How many layout units are one of the world, when a sprite is shown in its own size.
constexpr float UNITS_IN_WORLD_UNIT = 240;

// A widget that shows a sprite of an atlas.
class UISprite : public Widget {
public:
	const std::string &SpriteName() const { return m_spriteName; }
	void SetSpriteName(const std::string &name);
	Ref<Sprite> Sprite_() const;
	// Shows a sprite that was made at run time.
	void SetSprite(Ref<Sprite> sprite);

	SpriteFill Kind() const { return m_kind; }
	void SetKind(SpriteFill kind);
	// How much of a filled sprite is seen, from 0 to 1.
	float FillAmount() const { return m_fillAmount; }
	void SetFillAmount(float amount);
	FillDirection Direction() const { return m_direction; }
	void SetDirection(FillDirection direction);
	bool IsFlipped() const { return m_flipped; }
	void SetFlipped(bool flipped);

	// Gives the widget the sprite's own size.
	void MakePixelPerfect();

	static void Describe(Description<UISprite> &d);

protected:
	void Draw(WidgetCanvas &canvas) override;

private:
	Rect WithRoomForEnds(const Sprite &sprite, Rect place) const;
	void DrawSliced(WidgetCanvas &canvas, const Sprite &sprite, Rect place, Rect seen, Color color) const;
	void DrawTiled(WidgetCanvas &canvas, const Sprite &sprite, Rect place, Color color) const;
	void DrawFan(WidgetCanvas &canvas, const Sprite &sprite, Rect place, Color color) const;

	std::string m_spriteName;
	// Looked up when it is first drawn, for its atlas may arrive later.
	Ref<Sprite> m_sprite;
	SpriteFill m_kind = SpriteFill::Sliced;
	float m_fillAmount = 1;
	FillDirection m_direction = FillDirection::Right;
	bool m_flipped = false;
};

} // namespace engine
