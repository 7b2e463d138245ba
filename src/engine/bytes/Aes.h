#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// How the last block is filled: every byte tells how many there are, or only the last one does and the others are
// random.
enum class AesPadding { Pkcs7, Iso10126 };

// AES in CBC mode. The key has 16, 24 or 32 bytes and the vector 16; others throw an Exception.
std::string AesEncrypt(std::string_view key, std::string_view vector, std::string_view bytes,
					   AesPadding padding = AesPadding::Pkcs7);
// Deciphers a text. None when the length or the padding is wrong, as after a wrong key.
std::optional<std::string> AesDecrypt(std::string_view key, std::string_view vector, std::string_view bytes,
									  AesPadding padding = AesPadding::Pkcs7);

} // namespace engine
