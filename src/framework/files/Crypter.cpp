#include "framework/files/Crypter.h"

#include "engine/bytes/Aes.h"
#include "engine/bytes/Base64.h"
#include "engine/core/Exception.h"
#include "engine/text/Strings.h"

using namespace engine;

std::string Crypter::encrypt(std::string_view text) const {
	return Trim(text).empty() ? "" : ToBase64(AesEncrypt(m_key, m_iv, text, AesPadding::Iso10126));
}

std::string Crypter::decrypt(std::string_view text) const {
	if (Trim(text).empty())
		return "";
	std::optional<std::string> bytes = FromBase64(text);
	if (!bytes)
		throw Exception("An encrypted line is not Base64.");
	std::optional<std::string> plain = AesDecrypt(m_key, m_iv, *bytes, AesPadding::Iso10126);
	if (!plain)
		throw Exception("An encrypted line is damaged, or was written with another key.");
	return *plain;
}

std::string Crypter::fromHexString(std::string_view text) {
	std::optional<std::string> bytes = FromHex(Trim(text));
	if (!bytes)
		throw Exception("A key is not made of pairs of hexadecimal digits.");
	return *bytes;
}
