#pragma once

#include "engine/resources/Reading.h"
#include "engine/resources/Resources.h"

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Bytes that are no picture.
class PictureError : public Exception {
public:
	using Exception::Exception;
};

// Pixels in memory: the top row first, each pixel red, green, blue and alpha, the colours multiplied by alpha.
struct Picture {
	int width = 0;
	int height = 0;
	std::vector<uint8_t> pixels;

	// Reads PNG, JPEG and SVG. Files of the build hold colours that are multiplied already. Throws a PictureError.
	static Picture Decode(std::string_view bytes, bool multiplied = false);
	// The picture at half its size.
	Picture Halved() const;
	// A file's bytes, for a picture without transparent parts.
	std::string ToPng() const;
	// Counted from the upper left.
	std::array<uint8_t, 4> At(int x, int y) const;
};

// A picture that can be drawn. Its pixels go to the graphics card when it is first seen.
class Texture final : public Resource {
public:
	static constexpr const char *KIND = "texture";

	// A picture, and smaller ones for who is seen from afar.
	using Levels = std::vector<Picture>;
	static Levels MakeLevels(Picture picture);

	Texture(std::string_view name, Levels levels);
	Texture(std::string_view name, Picture picture) : Texture(name, MakeLevels(std::move(picture))) {}
	// Makes an empty texture.
	Texture(std::string_view name, int width, int height);
	// Makes a texture of a picture that is still to be decoded.
	Texture(std::string_view name, int width, int height, Reading<Levels> decoding);
	~Texture() override;
	// Makes a texture of a file's bytes, such as a downloaded picture. Throws a PictureError.
	static std::unique_ptr<Texture> FromBytes(std::string_view name, std::string_view bytes);

	void Prepare() const override { m_decoding.Begin(); }
	bool IsReady() const override { return m_decoding.Done(); }

	int Width() const { return m_width; }
	int Height() const { return m_height; }

	// Replaces a part of the pixels, counted from the upper left. What has been replaced so far must be seen at its own
	// size, for smaller ones are made of the whole picture.
	void Update(int x, int y, Picture part);

	// Binds it for drawing.
	void Bind() const;
	// Gives the graphics card one that has been decoded meanwhile, so that the frame which first shows it need not.
	static void SendNext();

	// Counts up when one goes. Whoever keeps what it has drawn must not draw it again then.
	static uint32_t GoneCount() { return s_goneCount; }

private:
	void Upload() const;

	static uint32_t s_goneCount;
	// The textures that are decoded ahead.
	static std::vector<const Texture *> s_coming;

	int m_width;
	int m_height;
	struct Part {
		int x, y;
		Picture picture;
	};
	// What the graphics card hasn't got yet.
	mutable Levels m_levels;
	mutable Reading<Levels> m_decoding;
	mutable std::vector<Part> m_parts;
	// The graphics card's name for it, and which connection gave it.
	mutable unsigned m_handle = 0;
	mutable unsigned m_context = 0;
};

} // namespace engine
