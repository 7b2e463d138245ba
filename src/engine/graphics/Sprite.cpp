/*
 * Ties a part of a texture to its place in the world. Pixels become fractions of the texture once,
 * when the sprite is made, while the world's rectangle is worked out on each call, since pivot and
 * scale may change.
 */
#include "engine/graphics/Sprite.h"

namespace engine {

Sprite::Sprite(std::string_view name, Ref<Texture> texture, Rect part)
	: Resource(name), pivot(part.width / 2, part.height / 2), m_texture(texture), m_part(part) {
	float width = float(texture->Width()), height = float(texture->Height());
	// In a texture of 100 x 200, the part (10, 20, 50, 40) becomes (0.1, 0.3, 0.5, -0.2).
	m_textureRect = {part.x / width, (part.y + part.height) / height, part.width / width, -part.height / height};
}

std::unique_ptr<Sprite> Sprite::FromBytes(std::string_view name, std::string_view bytes) {
	return FromTexture(name, Texture::FromBytes(name, bytes));
}

std::unique_ptr<Sprite> Sprite::FromTexture(std::string_view name, std::unique_ptr<Texture> texture) {
	Rect all{0, 0, float(texture->Width()), float(texture->Height())};
	auto sprite = std::make_unique<Sprite>(name, texture.get(), all);
	// The sprite keeps the texture alive from here on.
	sprite->m_ownTexture = std::move(texture);
	return sprite;
}

void Sprite::Prepare() const {
	if (m_texture)
		m_texture->Prepare();
}

Rect Sprite::LocalRect() const {
	float unit = 1 / pixelsPerUnit;
	return {-pivot.x * unit, -pivot.y * unit, m_part.width * unit, m_part.height * unit};
}

} // namespace engine
