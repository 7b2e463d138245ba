#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// Digests as raw bytes: ToHex(Md5(text)) is the form with 32 digits.
std::string Md5(std::string_view bytes);
std::string Sha1(std::string_view bytes);
std::string Sha256(std::string_view bytes);
std::string HmacSha1(std::string_view key, std::string_view bytes);
std::string HmacSha256(std::string_view key, std::string_view bytes);

// Whether two digests or signatures are the same, in a time that doesn't tell where they differ.
bool SameDigest(std::string_view a, std::string_view b);

// Continues from the checksum of the bytes before.
uint32_t Crc32(std::string_view bytes, uint32_t before = 0);

// A SHA-256 that is fed piece by piece.
class Sha256Stream {
public:
	Sha256Stream();
	Sha256Stream(const Sha256Stream &) = delete;
	Sha256Stream &operator=(const Sha256Stream &) = delete;
	~Sha256Stream();

	void Add(std::string_view bytes);
	// The digest of all that was added; the next piece begins anew.
	std::string Digest();

private:
	void *m_context;
};

} // namespace engine
