/*
 * Makes digests and keyed digests with OpenSSL and checksums with zlib. The functions for single
 * digests only choose the algorithm and hand over to two helpers, while Sha256Stream keeps an
 * OpenSSL context between calls for data that comes in pieces. A failure in OpenSSL throws through
 * Check, so no caller gets a half-made digest.
 */
#include "engine/bytes/Hash.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <zlib.h>

#include "engine/core/Exception.h"

namespace engine {

namespace {

// OpenSSL fails here only when it has no memory, or its system forbids the digest.
void Check(bool done) {
	if (!done)
		throw Exception("OpenSSL could not make a digest.");
}

std::string Digest(const EVP_MD *kind, std::string_view bytes) {
	// Has room for the longest digest that OpenSSL knows; size then tells how much of it is used,
	// such as 16 bytes for MD5 and 32 for SHA-256.
	unsigned char digest[EVP_MAX_MD_SIZE];
	unsigned size = 0;
	Check(EVP_Digest(bytes.data(), bytes.size(), digest, &size, kind, nullptr) == 1);
	return std::string(reinterpret_cast<char *>(digest), size);
}

std::string Hmac(const EVP_MD *kind, std::string_view key, std::string_view bytes) {
	unsigned char digest[EVP_MAX_MD_SIZE];
	unsigned size = 0;
	// An empty key still has to point somewhere.
	Check(HMAC(kind, key.empty() ? "" : key.data(), int(key.size()),
			   reinterpret_cast<const unsigned char *>(bytes.data()), bytes.size(), digest, &size) != nullptr);
	return std::string(reinterpret_cast<char *>(digest), size);
}

// The header holds the context as a void pointer, so those who include it don't need OpenSSL's
// headers.
EVP_MD_CTX *Context(void *context) {
	return static_cast<EVP_MD_CTX *>(context);
}

} // namespace

std::string Md5(std::string_view bytes) {
	return Digest(EVP_md5(), bytes);
}

std::string Sha1(std::string_view bytes) {
	return Digest(EVP_sha1(), bytes);
}

std::string Sha256(std::string_view bytes) {
	return Digest(EVP_sha256(), bytes);
}

std::string HmacSha1(std::string_view key, std::string_view bytes) {
	return Hmac(EVP_sha1(), key, bytes);
}

std::string HmacSha256(std::string_view key, std::string_view bytes) {
	return Hmac(EVP_sha256(), key, bytes);
}

// The lengths must be compared first, because CRYPTO_memcmp reads the same number of bytes from
// both.
bool SameDigest(std::string_view a, std::string_view b) {
	return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

// Pieces chain: Crc32("b", Crc32("a")) equals Crc32("ab").
uint32_t Crc32(std::string_view bytes, uint32_t before) {
	return uint32_t(crc32_z(before, reinterpret_cast<const Bytef *>(bytes.data()), bytes.size()));
}

Sha256Stream::Sha256Stream() : m_context(EVP_MD_CTX_new()) {
	Check(m_context && EVP_DigestInit_ex(Context(m_context), EVP_sha256(), nullptr) == 1);
}

// The stream owns its context, which is why the class can't be copied: two copies would free the
// same one.
Sha256Stream::~Sha256Stream() {
	EVP_MD_CTX_free(Context(m_context));
}

void Sha256Stream::Add(std::string_view bytes) {
	Check(EVP_DigestUpdate(Context(m_context), bytes.data(), bytes.size()) == 1);
}

std::string Sha256Stream::Digest() {
	unsigned char digest[EVP_MAX_MD_SIZE];
	unsigned size = 0;
	// Finishing closes the context to further pieces, so it must be started again before the next
	// Add.
	Check(EVP_DigestFinal_ex(Context(m_context), digest, &size) == 1);
	Check(EVP_DigestInit_ex(Context(m_context), EVP_sha256(), nullptr) == 1);
	return std::string(reinterpret_cast<char *>(digest), size);
}

} // namespace engine
