#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

// Little-endian bytes without padding or tags. A text is its length in groups of 7 bits, lowest first, then its bytes.
namespace engine {

// Writes values as such bytes, one after the other.
class BinaryWriter {
public:
	void Byte(uint8_t value) { m_bytes.push_back(char(value)); }
	void Bool(bool value) { Byte(value); }
	void Int32(int32_t value) { Number(uint32_t(value), 4); }
	void Int64(int64_t value) { Number(uint64_t(value), 8); }
	void UInt64(uint64_t value) { Number(value, 8); }
	void Float(float value);
	void Text(std::string_view value);
	void Raw(std::string_view bytes) { m_bytes += bytes; }

	const std::string &Bytes() const { return m_bytes; }
	std::string Take() { return std::exchange(m_bytes, {}); }

private:
	void Number(uint64_t value, int bytes) {
		for (; bytes > 0; bytes--, value >>= 8)
			Byte(uint8_t(value));
	}

	std::string m_bytes;
};

// Reads what a BinaryWriter wrote. The bytes must outlive it. Reading past their end, or a length that can't be, throws
// an Exception.
class BinaryReader {
public:
	explicit BinaryReader(std::string_view bytes) : m_bytes(bytes) {}

	uint8_t Byte() { return uint8_t(Raw(1)[0]); }
	bool Bool() { return Byte() != 0; }
	int32_t Int32() { return int32_t(Number(4)); }
	int64_t Int64() { return int64_t(Number(8)); }
	uint64_t UInt64() { return Number(8); }
	float Float();
	std::string Text();
	std::string_view Raw(size_t count);

	size_t Position() const { return m_position; }
	size_t Left() const { return m_bytes.size() - m_position; }

private:
	uint64_t Number(int bytes);

	std::string_view m_bytes;
	size_t m_position = 0;
};

} // namespace engine
