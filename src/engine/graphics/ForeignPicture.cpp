#include "engine/graphics/ForeignPicture.h"

namespace engine {

namespace {

using namespace std::string_view_literals;

// The signature, and the length and name of the chunk that must come first.
constexpr std::string_view PNG_START = "\x89PNG\r\n\x1A\n\0\0\0\rIHDR"sv;
constexpr std::string_view JPEG_START = "\xFF\xD8"sv;

struct Size {
	uint32_t width;
	uint32_t height;
};

// Both formats write the highest byte first.
uint32_t NumberAt(std::string_view bytes, size_t place, size_t length) {
	if (place + length > bytes.size())
		throw PictureError("the picture ends within its header");
	uint32_t number = 0;
	for (char byte : bytes.substr(place, length))
		number = number << 8 | uint8_t(byte);
	return number;
}

// The markers from C0 to CF begin a frame, but for three that hold tables or are reserved.
bool BeginsFrame(uint32_t marker) {
	return marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
}

// Walks the segments up to the frame's header. A decoder would search its way through stray bytes and might find
// another header than this walk does, so anything but a plain row of segments is refused.
Size SizeOfJpeg(std::string_view bytes) {
	for (size_t place = JPEG_START.size(); NumberAt(bytes, place, 1) == 0xFF;) {
		uint32_t marker = NumberAt(bytes, place + 1, 1);
		if (marker == 0xFF) {
			place++;
			continue;
		}
		if (BeginsFrame(marker))
			return {NumberAt(bytes, place + 7, 2), NumberAt(bytes, place + 5, 2)};
		uint32_t length = NumberAt(bytes, place + 2, 2);
		if (marker < 0xC0 || (marker >= 0xD0 && marker <= 0xDA) || length < 2)
			break;
		place += 2 + length;
	}
	throw PictureError("the JPEG names no size");
}

Size SizeOf(std::string_view bytes) {
	if (bytes.starts_with(PNG_START))
		return {NumberAt(bytes, PNG_START.size(), 4), NumberAt(bytes, PNG_START.size() + 4, 4)};
	if (bytes.starts_with(JPEG_START))
		return SizeOfJpeg(bytes);
	throw PictureError("the picture is neither PNG nor JPEG");
}

} // namespace

Picture DecodeForeignPicture(std::string_view bytes, int longestSide) {
	auto [width, height] = SizeOf(bytes);
	if (width == 0 || height == 0 || width > uint32_t(longestSide) || height > uint32_t(longestSide))
		throw PictureError("a picture of " + std::to_string(width) + " by " + std::to_string(height) +
						   " pixels is refused");
	return Picture::Decode(bytes);
}

} // namespace engine
