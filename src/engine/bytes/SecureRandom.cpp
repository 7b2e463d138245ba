/*
 * Draws random bytes from OpenSSL and shapes 16 of them into ids; a failure throws, so nobody gets
 * the zeros that the buffer starts with.
 */
#include "engine/bytes/SecureRandom.h"

#include <climits>

#include <openssl/rand.h>

#include "engine/bytes/Base64.h"
#include "engine/core/Exception.h"

namespace engine {

std::string SecureRandomBytes(size_t count) {
	std::string bytes(count, '\0');
	if (count > INT_MAX || RAND_bytes(reinterpret_cast<unsigned char *>(bytes.data()), int(count)) != 1)
		throw Exception("The system gave no random bytes.");
	return bytes;
}

std::string NewGuid() {
	std::string bytes = SecureRandomBytes(16);
	// These bits say that the rest is random.
	bytes[6] = char((bytes[6] & 0x0F) | 0x40);
	// The top two bits become 10, so the digit after the third dash is 8, 9, a or b.
	bytes[8] = char((bytes[8] & 0x3F) | 0x80);
	std::string text = ToHex(bytes);
	// Each place counts the dashes already put in, so they must go in from left to right.
	for (size_t dash : {8, 13, 18, 23})
		text.insert(dash, 1, '-');
	return text;
}

} // namespace engine
