/*
 * Holds pixels until the graphics card takes them. They come as finished levels, from a decoding
 * that still runs, or bit by bit through Update. The first Bind in a window's context makes the
 * handle and uploads, and later ones send only replaced parts. Textures being decoded wait in a
 * shared list, from which SendNext binds one at a time; uploading or destroying a texture takes it
 * off.
 */
#include "engine/graphics/Texture.h"

#include "engine/core/Guard.h"
#include "engine/graphics/Window.h"

#include <GLES2/gl2.h>

namespace engine {

// An empty list throws here. The size is read before the levels are moved away, which relies on
// the order in which the members are declared.
Texture::Texture(std::string_view name, Levels levels)
	: Resource(name), m_width(levels.at(0).width), m_height(levels[0].height), m_levels(std::move(levels)) {}

Texture::Texture(std::string_view name, int width, int height) : Resource(name), m_width(width), m_height(height) {}

Texture::Texture(std::string_view name, int width, int height, Reading<Levels> decoding)
	: Resource(name), m_width(width), m_height(height), m_decoding(std::move(decoding)) {
	s_coming.push_back(this);
}

Texture::Levels Texture::MakeLevels(Picture picture) {
	Levels levels;
	levels.push_back(std::move(picture));
	// Goes down to 1 x 1, as mipmaps need every level: 5 x 3, 2 x 1, 1 x 1.
	while (levels.back().width > 1 || levels.back().height > 1)
		levels.push_back(levels.back().Halved());
	return levels;
}

uint32_t Texture::s_goneCount = 0;
std::vector<const Texture *> Texture::s_coming;

Texture::~Texture() {
	s_goneCount++;
	std::erase(s_coming, this);
	// In another context the same number could name a different texture.
	if (m_handle && m_context == Window::Context())
		glDeleteTextures(1, &m_handle);
}

std::unique_ptr<Texture> Texture::FromBytes(std::string_view name, std::string_view bytes) {
	return std::make_unique<Texture>(name, Picture::Decode(bytes));
}

void Texture::Update(int x, int y, Picture part) {
	m_parts.push_back({x, y, std::move(part)});
}

void Texture::Bind() const {
	bool isNew = m_context != Window::Context();
	if (isNew) {
		glGenTextures(1, &m_handle);
		m_context = Window::Context();
	}
	glBindTexture(GL_TEXTURE_2D, m_handle);
	// Uploading works on the bound texture and gives it its storage, so it comes after binding and
	// before the parts.
	if (isNew)
		Upload();
	for (const Part &part : m_parts)
		glTexSubImage2D(GL_TEXTURE_2D, 0, part.x, part.y, part.picture.width, part.picture.height, GL_RGBA,
						GL_UNSIGNED_BYTE, part.picture.pixels.data());
	m_parts.clear();
}

void Texture::SendNext() {
	for (const Texture *texture : s_coming)
		if (texture->IsReady()) {
			texture->Bind();
			// Binding has taken the texture off the list, so the loop must not go on.
			return;
		}
}

void Texture::Upload() const {
	std::erase(s_coming, this);
	// If the decoding failed, one transparent pixel stands in, while width and height keep the
	// announced size.
	if (m_decoding && !Guarded("picture \"" + Name() + "\"", [&] { m_levels = m_decoding.Take(); }))
		m_levels.push_back({1, 1, std::vector<uint8_t>(4)});
	// The driver reserves memory for the smaller ones only if it knows by now that they will be used. Otherwise it
	// copies the whole picture later. What is filled bit by bit has no smaller ones.
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, m_levels.empty() ? GL_LINEAR : GL_LINEAR_MIPMAP_LINEAR);
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
	for (size_t i = 0; i < m_levels.size(); i++)
		glTexImage2D(GL_TEXTURE_2D, GLint(i), GL_RGBA, m_levels[i].width, m_levels[i].height, 0, GL_RGBA,
					 GL_UNSIGNED_BYTE, m_levels[i].pixels.data());
	// Only reserves the space; Update brings the pixels.
	if (m_levels.empty())
		glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, m_width, m_height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
	// The card has its own copy by now, so the memory is given back.
	m_levels = {};
}

} // namespace engine
