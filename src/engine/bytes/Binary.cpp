/*
 * Holds the parts of the binary writer and reader that need more than a line. Floats travel as the
 * bit pattern of a 32-bit number, and whatever is read goes through Raw, which alone checks the
 * bounds and moves the position.
 */
#include "engine/bytes/Binary.h"

#include <bit>

#include "engine/core/Exception.h"

namespace engine {

void BinaryWriter::Float(float value) {
	Number(std::bit_cast<uint32_t>(value), 4);
}

void BinaryWriter::Text(std::string_view value) {
	size_t length = value.size();
	// The top bit says that more groups follow: 300 becomes 0xAC 0x02.
	for (; length >= 0x80; length >>= 7)
		Byte(uint8_t(length | 0x80));
	Byte(uint8_t(length));
	Raw(value);
}

float BinaryReader::Float() {
	return std::bit_cast<float>(uint32_t(Number(4)));
}

std::string BinaryReader::Text() {
	uint64_t length = 0;
	for (int shift = 0;; shift += 7) {
		uint8_t group = Byte();
		length |= uint64_t(group & 0x7F) << shift;
		if (group < 0x80)
			break;
		if (shift == 28)
			throw Exception("The length of a text has too many bytes.");
	}
	return std::string(Raw(length));
}

// Compares with what is left instead of adding to the position, so a huge count can't overflow. A
// read that fails leaves the position alone. The view points into the reader's bytes.
std::string_view BinaryReader::Raw(size_t count) {
	if (count > Left())
		throw Exception("The data ends too early.");
	m_position += count;
	return m_bytes.substr(m_position - count, count);
}

uint64_t BinaryReader::Number(int bytes) {
	uint64_t value = 0;
	std::string_view raw = Raw(size_t(bytes));
	for (int i = 0; i < bytes; i++)
		value |= uint64_t(uint8_t(raw[size_t(i)])) << 8 * i;
	return value;
}

} // namespace engine
