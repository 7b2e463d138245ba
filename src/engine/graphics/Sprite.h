#pragma once

#include "engine/core/Vector.h"
#include "engine/graphics/Texture.h"

#include <memory>
#include <string_view>

namespace engine {

// A named part of a texture, with the point it hangs by and its size in the world.
class Sprite final : public Resource {
public:
	static constexpr const char *KIND = "sprite";
	static constexpr float PIXELS_PER_UNIT = 100;

	// The part is in pixels from the texture's upper left.
	Sprite(std::string_view name, Ref<Texture> texture, Rect part);
	// A whole picture from a file's bytes, such as a downloaded one, that hangs by its middle. Throws a PictureError.
	static std::unique_ptr<Sprite> FromBytes(std::string_view name, std::string_view bytes);
	static std::unique_ptr<Sprite> FromTexture(std::string_view name, std::unique_ptr<Texture> texture);

	void Prepare() const override;
	bool IsReady() const override { return !m_texture || m_texture->IsReady(); }

	Ref<Texture> Source() const { return m_texture; }
	// The sprite's size in pixels.
	float Width() const { return m_part.width; }
	float Height() const { return m_part.height; }
	// The part in the texture's own measure, from 0 to 1; y counts from the top, and the height is negative, so that
	// the rectangle's lower left is the picture's.
	Rect TextureRect() const { return m_textureRect; }
	// The sprite's place around the pivot, in world units.
	Rect LocalRect() const;

	// The point that lies on an object's place, in pixels from the lower left.
	Vec2 pivot;
	float pixelsPerUnit = PIXELS_PER_UNIT;
	// Edges that keep their size when the sprite is stretched, in pixels.
	struct Border {
		float left = 0;
		float bottom = 0;
		float right = 0;
		float top = 0;
		friend constexpr bool operator==(const Border &, const Border &) = default;
	} border;

private:
	Ref<Texture> m_texture;
	std::unique_ptr<Texture> m_ownTexture;
	Rect m_part;
	Rect m_textureRect;
};

} // namespace engine
