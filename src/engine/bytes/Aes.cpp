/*
 * Enciphers and deciphers byte strings with OpenSSL's AES in CBC mode. Both directions go through
 * Run, which takes whole blocks only, so AesEncrypt fills up the last block before the call and
 * AesDecrypt checks and strips that filling after it. An unfit key or vector throws, as does a
 * failure in OpenSSL, while a text of a wrong length or filling gives none.
 */
#include "engine/bytes/Aes.h"

#include <algorithm>
#include <climits>
#include <memory>

#include <openssl/evp.h>

#include "engine/bytes/SecureRandom.h"
#include "engine/core/Exception.h"

namespace engine {

namespace {

constexpr size_t BLOCK = 16;

const EVP_CIPHER *CipherOf(std::string_view key, std::string_view vector) {
	if (vector.size() == BLOCK) {
		if (key.size() == 16)
			return EVP_aes_128_cbc();
		if (key.size() == 24)
			return EVP_aes_192_cbc();
		if (key.size() == 32)
			return EVP_aes_256_cbc();
	}
	throw Exception("AES needs a key of 16, 24 or 32 bytes and a vector of 16.");
}

// Whole blocks in, as many out: the padding is ours.
std::string Run(std::string_view key, std::string_view vector, std::string_view blocks, bool encrypt) {
	auto bytes = [](std::string_view text) { return reinterpret_cast<const unsigned char *>(text.data()); };
	std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX *)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
	std::string result(blocks.size(), '\0');
	int size = 0;
	// The size comes first because OpenSSL takes it as an int. With OpenSSL's own padding off,
	// whole blocks come out in full from the one update, so no final call is needed.
	if (blocks.size() > INT_MAX || !context ||
		!EVP_CipherInit_ex(context.get(), CipherOf(key, vector), nullptr, bytes(key), bytes(vector), encrypt) ||
		!EVP_CIPHER_CTX_set_padding(context.get(), 0) ||
		!EVP_CipherUpdate(context.get(), reinterpret_cast<unsigned char *>(result.data()), &size, bytes(blocks),
						  int(blocks.size())) ||
		size != int(result.size()))
		throw Exception("OpenSSL could not run AES.");
	return result;
}

} // namespace

std::string AesEncrypt(std::string_view key, std::string_view vector, std::string_view bytes, AesPadding padding) {
	// From 1 to 16, never 0: 20 bytes get 12 more, and 16 bytes get a whole block. So there is
	// always a last byte to hold the count.
	size_t count = BLOCK - bytes.size() % BLOCK;
	std::string blocks(bytes);
	blocks += padding == AesPadding::Pkcs7 ? std::string(count, char(count)) : SecureRandomBytes(count);
	blocks.back() = char(count);
	return Run(key, vector, blocks, true);
}

std::optional<std::string> AesDecrypt(std::string_view key, std::string_view vector, std::string_view bytes,
									  AesPadding padding) {
	if (bytes.empty() || bytes.size() % BLOCK != 0)
		return {};
	std::string result = Run(key, vector, bytes, false);
	size_t count = uint8_t(result.back());
	if (count < 1 || count > BLOCK)
		return {};
	// Only Pkcs7 fixes the other filling bytes; with Iso10126 they are random and can't be
	// checked.
	if (padding == AesPadding::Pkcs7 &&
		std::count(result.end() - ptrdiff_t(count), result.end(), char(count)) != ptrdiff_t(count))
		return {};
	result.resize(result.size() - count);
	return result;
}

} // namespace engine
