/*
 * Looks up languages in a fixed table, checks which characters a text is made of, and packs text
 * into Base64 and back. The two lookups search the same table and fall back to English, while the
 * three checks differ only in the character set they hand to one helper. Unpacking mirrors the
 * layout that packing writes, and throws where the lookups would fall back.
 */
#include "framework/web/StringUtils.h"

#include "engine/bytes/Base64.h"
#include "engine/bytes/Binary.h"
#include "engine/bytes/Gzip.h"
#include "engine/core/Exception.h"

#include <algorithm>
#include <array>
#include <optional>

namespace {

constexpr std::string_view LETTERS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
constexpr std::string_view LETTERS_AND_DIGITS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
constexpr std::string_view WORD = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789_";

bool ConsistsOf(std::string_view text, std::string_view characters) {
	// An empty text needs its own test, since find_first_not_of gives npos for it too and it would
	// pass as valid.
	return !text.empty() && text.find_first_not_of(characters) == text.npos;
}

struct LanguageRow {
	Language language;
	std::string_view code;
	std::string_view name;
};
// NONE has no row, so GetName gives "English" for it.
constexpr std::array LANGUAGES = {
	LanguageRow{Language::DE, "de", "Deutsch"},      LanguageRow{Language::EN, "en", "English"},
	LanguageRow{Language::ES, "es", "Español"},      LanguageRow{Language::FR, "fr", "Français"},
	LanguageRow{Language::IT, "it", "Italiano"},     LanguageRow{Language::PT_BR, "pt", "Português (BR)"},
	LanguageRow{Language::RU, "ru", "русский язык"}, LanguageRow{Language::TR, "tr", "Türkçe"},
};

} // namespace

std::string_view LanguageExtensions::GetName(Language language) {
	auto row = std::ranges::find(LANGUAGES, language, &LanguageRow::language);
	return row == LANGUAGES.end() ? "English" : row->name;
}

Language LanguageExtensions::ToLanguage(std::string_view deviceLanguage) {
	// Only the part before the first dash or underscore counts, so "pt-PT" and "pt_BR" both give
	// PT_BR. Without a separator the whole text is compared. Case matters: "DE" finds no row and
	// gives EN.
	auto row =
		std::ranges::find(LANGUAGES, deviceLanguage.substr(0, deviceLanguage.find_first_of("-_")), &LanguageRow::code);
	return row == LANGUAGES.end() ? Language::EN : row->language;
}

bool StringUtils::IsAlpha(std::string_view text) {
	return ConsistsOf(text, LETTERS);
}

bool StringUtils::IsAlphaNumeric(std::string_view text) {
	return ConsistsOf(text, LETTERS_AND_DIGITS);
}

bool StringUtils::IsAlphaNumericWithUnderscore(std::string_view text) {
	return ConsistsOf(text, WORD);
}

std::string StringUtils::CompressGZIP(std::string_view text) {
	engine::BinaryWriter writer;
	// This counts bytes before compression, not characters, so "é" in UTF-8 counts as 2. It must
	// come first, because DecompressGZIP reads it before it takes the rest as gzip.
	writer.Int32(int32_t(text.size()));
	writer.Raw(engine::Gzip(text));
	return engine::ToBase64(writer.Bytes());
}

std::string StringUtils::DecompressGZIP(std::string_view text) {
	std::optional<std::string> bytes = engine::FromBase64(text);
	if (!bytes)
		throw engine::Exception("A packed text is no Base64.");
	engine::BinaryReader reader(*bytes);
	int32_t length = reader.Int32();
	// The stated length is only a claim: it must prove true.
	std::optional<std::string> unpacked = engine::Gunzip(reader.Raw(reader.Left()));
	// The failed unpacking is tested first, as the size can be read only from a value that exists.
	if (!unpacked || length < 0 || unpacked->size() != size_t(length))
		throw engine::Exception("A packed text is damaged.");
	return std::move(*unpacked);
}
