/*
 * Draws a sprite over a widget's rectangle: whole, with fixed borders, repeated, or filled in
 * part. The setters only store what is wanted and mark the widget as changed; Draw finds the
 * sprite by its name if need be, mirrors the canvas, cuts the rectangle to the fill amount and
 * passes it to the way of drawing that fits. Part turns shares of the sprite into texture
 * coordinates for all but the plain whole picture, and UnitsPerPixel gives borders, tiles and the
 * sprite's own size one common scale.
 */
#include "engine/widgets/UISprite.h"

#include "engine/core/Description.h"
#include "engine/graphics/Sprite.h"
#include "engine/log/Log.h"
#include "engine/widgets/WidgetCanvas.h"

#include <numbers>
#include <set>

namespace engine {

namespace {

float UnitsPerPixel(const Sprite &sprite) {
	// At 120 pixels per unit, one pixel is 240 / 120 = 2 layout units.
	return UNITS_IN_WORLD_UNIT / sprite.pixelsPerUnit;
}

// A part of the sprite, itself measured from 0 to 1, in its texture.
Rect Part(const Sprite &sprite, float x, float y, float width, float height) {
	Rect all = sprite.TextureRect();
	// For a sprite that takes 0.5 to 0.75 of the texture's width, its right half (x 0.5, width
	// 0.5) begins at 0.625 and is 0.125 wide.
	return {all.x + x * all.width, all.y + y * all.height, width * all.width, height * all.height};
}

void ReportMissing(const std::string &name) {
	static std::set<std::string> s_reported;
	// A missing sprite is drawn again and again while it is awaited, so each name is logged only
	// once.
	if (s_reported.insert(name).second)
		Log::Error("There is no sprite \"" + name + "\".");
}

} // namespace

Ref<Sprite> UISprite::Sprite_() const {
	// Looks the name up without keeping the result; Draw is what stores it.
	return m_sprite ? m_sprite : Resources::Get<Sprite>(m_spriteName);
}

void UISprite::SetSpriteName(const std::string &name) {
	// The same name is no news once its sprite is found. While it isn't, the widget is marked
	// again, so that Draw makes another try.
	if (name == m_spriteName && (m_sprite || name.empty()))
		return;
	m_spriteName = name;
	m_sprite = nullptr;
	MarkChanged();
}

void UISprite::SetSprite(Ref<Sprite> sprite) {
	m_sprite = sprite;
	m_spriteName = sprite ? sprite->Name() : std::string();
	MarkChanged();
}

void UISprite::SetKind(SpriteFill kind) {
	m_kind = kind;
	MarkChanged();
}

void UISprite::SetFillAmount(float amount) {
	// Clamped before the comparison, so that going from 1 to 1.5 causes no redraw.
	amount = std::clamp(amount, 0.0f, 1.0f);
	if (amount == m_fillAmount)
		return;
	m_fillAmount = amount;
	MarkChanged();
}

void UISprite::SetDirection(FillDirection direction) {
	m_direction = direction;
	MarkChanged();
}

void UISprite::SetFlipped(bool flipped) {
	m_flipped = flipped;
	MarkChanged();
}

void UISprite::MakePixelPerfect() {
	if (const Sprite *sprite = Sprite_().Get())
		SetSize(Vec2{sprite->Width(), sprite->Height()} * UnitsPerPixel(*sprite));
}

void UISprite::Draw(WidgetCanvas &canvas) {
	Rect place = LocalRect();
	Color color = Color_().WithAlpha(1);
	if (!m_sprite && !m_spriteName.empty())
		m_sprite = Resources::Get<Sprite>(m_spriteName);
	const Sprite *sprite = m_sprite.Get();
	if (!sprite || !sprite->Source()) {
		if (m_spriteName.empty())
			return;
		// Something to see, so that it is missed by nobody. Its atlas may still arrive.
		MarkChanged();
		ReportMissing(m_spriteName);
		Vec2 low = canvas.ToWorld({place.x, place.y}), width = canvas.right * place.width,
			 height = canvas.up * place.height;
		canvas.list.Fill({low, low + width, low + width + height, low + height}, color.WithAlpha(canvas.alpha * 0.6f));
		return;
	}
	if (m_flipped) {
		// Mirrors about the middle of the rectangle: with x from 10 to 30 the origin moves by 40,
		// and 10 lands on 30. The fill turns with it, so Right then grows to the left.
		canvas.origin += canvas.right * (2 * place.Center().x);
		canvas.right = -canvas.right;
	}
	if (m_kind == SpriteFill::Filled) {
		if (m_fillAmount <= 0)
			return;
		float width = place.width * m_fillAmount, height = place.height * m_fillAmount;
		switch (m_direction) {
		case FillDirection::Right:
			place.width = width;
			break;
		case FillDirection::Left:
			// The right edge stays: 0.3 of a width of 100 at x 0 gives x 70 and width 30.
			place = {place.x + place.width - width, place.y, width, place.height};
			break;
		case FillDirection::Up:
			place.height = height;
			break;
		case FillDirection::Down:
			place = {place.x, place.y + place.height - height, place.width, height};
			break;
		case FillDirection::Clockwise:
		case FillDirection::CounterClockwise:
			DrawFan(canvas, *sprite, place, color);
			return;
		}
		// With borders the end keeps its shape; without, the rest of the picture is cut off.
		if (sprite->border == Sprite::Border()) {
			Rect all = LocalRect();
			// The same share is cut from the sprite as from the rectangle, so the picture isn't
			// squeezed: 0.3 to the left shows its part from 0.7 to 1.
			canvas.Quad(*sprite->Source(), place,
						Part(*sprite, (place.x - all.x) / all.width, (place.y - all.y) / all.height,
							 place.width / all.width, place.height / all.height),
						color);
			return;
		}
	}
	// A filled sprite gets this far only with borders and a straight direction, and ends in
	// DrawSliced, with the cut rectangle as what is seen.
	if (m_kind == SpriteFill::Tiled)
		DrawTiled(canvas, *sprite, place, color);
	else if (m_kind == SpriteFill::Simple || sprite->border == Sprite::Border())
		canvas.Quad(*sprite->Source(), place, sprite->TextureRect(), color);
	else
		DrawSliced(canvas, *sprite, WithRoomForEnds(*sprite, place), place, color);
}

// A short filled part is the beginning of one that is just long enough for both ends.
Rect UISprite::WithRoomForEnds(const Sprite &sprite, Rect place) const {
	if (m_kind != SpriteFill::Filled)
		return place;
	Rect all = LocalRect();
	float unit = UnitsPerPixel(sprite);
	// If both ends need 40 units and the fill is 10 wide, the layout is 40 wide and DrawSliced
	// shows 10 of it. It never outgrows the widget.
	float width = std::min(all.width, std::max(place.width, (sprite.border.left + sprite.border.right) * unit));
	float height = std::min(all.height, std::max(place.height, (sprite.border.bottom + sprite.border.top) * unit));
	// Left and Down grow from the far edge, so the longer rectangle moves back to keep that edge:
	// x 90 and width 10 become x 60 and width 40.
	if (m_direction == FillDirection::Left)
		place.x -= width - place.width;
	if (m_direction == FillDirection::Down)
		place.y -= height - place.height;
	return {place.x, place.y, width, height};
}

void UISprite::DrawSliced(WidgetCanvas &canvas, const Sprite &sprite, Rect place, Rect seen, Color color) const {
	// The borders keep their size, and shrink together where there is too little room.
	const Sprite::Border &border = sprite.border;
	float unit = UnitsPerPixel(sprite);
	// Borders of 20 and 20 pixels at 2 units each need 80; in a width of 40 the scale drops to 1
	// and the middle vanishes. The 0.001 keeps a sprite without borders on this axis from dividing
	// by zero.
	float across = std::min(unit, place.width / std::max(border.left + border.right, 0.001f));
	float along = std::min(unit, place.height / std::max(border.bottom + border.top, 0.001f));
	// Four cuts each way bound the nine fields: xs and ys in layout units, us and vs at the same
	// borders in shares of the sprite.
	const float xs[] = {0, border.left * across, place.width - border.right * across, place.width};
	const float ys[] = {0, border.bottom * along, place.height - border.top * along, place.height};
	const float us[] = {0, border.left / sprite.Width(), 1 - border.right / sprite.Width(), 1};
	const float vs[] = {0, border.bottom / sprite.Height(), 1 - border.top / sprite.Height(), 1};
	for (int row = 0; row < 3; row++)
		for (int column = 0; column < 3; column++) {
			float left = place.x + xs[column], width = xs[column + 1] - xs[column];
			float bottom = place.y + ys[row], height = ys[row + 1] - ys[row];
			// What of this field is seen, in shares of it.
			auto share = [](float at, float from, float size) { return std::clamp((at - from) / size, 0.0f, 1.0f); };
			// Must come before the shares are taken, since they divide by this size.
			if (width <= 0 || height <= 0)
				continue;
			// A field from 20 to 50 of which 0 to 35 is seen gives 0 and 0.5; the quad and its
			// texture part are then cut alike.
			float x = share(seen.x, left, width), x2 = share(seen.x + seen.width, left, width);
			float y = share(seen.y, bottom, height), y2 = share(seen.y + seen.height, bottom, height);
			if (x2 <= x || y2 <= y)
				continue;
			float u = us[column + 1] - us[column], v = vs[row + 1] - vs[row];
			canvas.Quad(*sprite.Source(), {left + x * width, bottom + y * height, (x2 - x) * width, (y2 - y) * height},
						Part(sprite, us[column] + x * u, vs[row] + y * v, (x2 - x) * u, (y2 - y) * v), color);
		}
}

void UISprite::DrawTiled(WidgetCanvas &canvas, const Sprite &sprite, Rect place, Color color) const {
	Vec2 tile = Vec2{sprite.Width(), sprite.Height()} * UnitsPerPixel(sprite);
	// A tile without size would never move the loops on.
	if (tile.x <= 0 || tile.y <= 0)
		return;
	for (float y = 0; y < place.height; y += tile.y) {
		for (float x = 0; x < place.width; x += tile.x) {
			// The last tile is cut, not squeezed: tiles of 40 in a width of 100 are 40, 40 and 20,
			// the last with the sprite's left half.
			Vec2 size{std::min(tile.x, place.width - x), std::min(tile.y, place.height - y)};
			canvas.Quad(*sprite.Source(), {place.x + x, place.y + y, size.x, size.y},
						Part(sprite, 0, 0, size.x / tile.x, size.y / tile.y), color);
		}
	}
}

// Turns from the top around the middle, corner by corner of the rectangle.
void UISprite::DrawFan(WidgetCanvas &canvas, const Sprite &sprite, Rect place, Color color) const {
	float sign = m_direction == FillDirection::Clockwise ? 1 : -1;
	// On the edge of a square around the origin, after that many eighths of a turn.
	auto onEdge = [&](float eighths) {
		float angle = eighths * std::numbers::pi_v<float> / 4;
		Vec2 way{sign * std::sin(angle), std::cos(angle)};
		// Stretches the direction until its longer side is 0.5, which puts it on the square's
		// edge. One eighth clockwise gives (1, 1), the upper right corner; as corners fall on
		// whole eighths, each piece has a straight outer edge.
		return way * (0.5f / std::max(std::abs(way.x), std::abs(way.y))) + Vec2{0.5f, 0.5f};
	};
	float end = m_fillAmount * 8;
	// An amount of 0.3 is 2.4 eighths: two full pieces and one that ends at 2.4.
	for (int i = 0; float(i) < end; i++) {
		Vec2 from = onEdge(float(i)), to = onEdge(std::min(float(i + 1), end));
		// The middle stands twice, which makes a triangle of the four corners that Quad is given.
		const Vec2 shape[] = {{0.5f, 0.5f}, from, to, {0.5f, 0.5f}};
		Vec2 corners[4], parts[4];
		for (int k = 0; k < 4; k++) {
			corners[k] = {place.x + shape[k].x * place.width, place.y + shape[k].y * place.height};
			// A part without size is a single point in the texture.
			Rect part = Part(sprite, shape[k].x, shape[k].y, 0, 0);
			parts[k] = {part.x, part.y};
		}
		canvas.Quad(*sprite.Source(), corners, parts, color);
	}
}

void UISprite::Describe(Description<UISprite> &d) {
	d.Base<Widget>();
	// Bound through the setters, so that values from outside are clamped and mark the widget as
	// changed too.
	d.Field("sprite", &UISprite::SpriteName, &UISprite::SetSpriteName);
	d.Field("kind", &UISprite::Kind, &UISprite::SetKind);
	d.Field("fillAmount", &UISprite::FillAmount, &UISprite::SetFillAmount);
	d.Field("direction", &UISprite::Direction, &UISprite::SetDirection);
	d.Field("flipped", &UISprite::IsFlipped, &UISprite::SetFlipped);
}

REGISTER_COMPONENT(UISprite)

} // namespace engine
