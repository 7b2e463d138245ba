#pragma once

#include "engine/graphics/Texture.h"

namespace engine {

// Reads a picture that anybody may have made. A small file can unpack to gigabytes, so its header is asked first: only
// a PNG or JPEG of at most that many pixels a side reaches the decoder. Throws a PictureError for all else.
Picture DecodeForeignPicture(std::string_view bytes, int longestSide);

} // namespace engine
