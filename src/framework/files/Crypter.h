#pragma once

#include <string>
#include <string_view>

// Enciphers single lines of text: AES in CBC mode with random filler, written as Base64. Every line starts from the
// same vector. A blank text stands for itself as the empty text, both ways.
class Crypter {
public:
	// The key has 32, 48 or 64 hexadecimal digits, and the vector 16 bytes.
	Crypter(std::string_view i_key, std::string i_iv) : m_key(fromHexString(i_key)), m_iv(std::move(i_iv)) {}

	std::string encrypt(std::string_view text) const;
	// Throws for a text that is not Base64, or whose filler is wrong.
	std::string decrypt(std::string_view text) const;
	// Throws unless the text is blank or has two digits for each byte.
	static std::string fromHexString(std::string_view text);

private:
	std::string m_key;
	std::string m_iv;
};
