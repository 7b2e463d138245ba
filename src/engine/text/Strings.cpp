/*
 * Cuts, joins and changes UTF-8 texts. Splitting and replacing compare bytes, while trimming
 * decodes whole characters, so that blanks beyond ASCII count too. Changes of case leave the bytes
 * of other letters alone.
 */
#include "engine/text/Strings.h"

#include <algorithm>

#include "engine/text/Utf.h"

namespace engine {

namespace {

char Lower(char c) {
	return c >= 'A' && c <= 'Z' ? char(c + 32) : c;
}
char Upper(char c) {
	return c >= 'a' && c <= 'z' ? char(c - 32) : c;
}

} // namespace

std::vector<std::string_view> Split(std::string_view text, char separator) {
	// This view of the parameter ends with the call; the pieces point into the text instead.
	return Split(text, std::string_view(&separator, 1));
}

std::vector<std::string_view> Split(std::string_view text, std::string_view separator) {
	std::vector<std::string_view> pieces;
	size_t from = 0;
	// An empty separator would match at the same place forever, so it gives the whole text as one
	// piece. "a,,b" gives "a", "" and "b".
	for (size_t at; !separator.empty() && (at = text.find(separator, from)) != text.npos; from = at + separator.size())
		pieces.push_back(text.substr(from, at - from));
	pieces.push_back(text.substr(from));
	return pieces;
}

std::string Join(const std::vector<std::string> &pieces, std::string_view separator) {
	std::string text;
	for (const std::string &piece : pieces) {
		// Compares addresses, so a later piece equal to the first still gets its separator.
		if (&piece != &pieces.front())
			text += separator;
		text += piece;
	}
	return text;
}

std::string_view Trim(std::string_view text) {
	return TrimEnd(TrimStart(text));
}

std::string_view TrimStart(std::string_view text) {
	size_t end = 0;
	while (end < text.size()) {
		size_t next = end;
		if (!IsWhiteSpace(NextCharacter(text, next)))
			break;
		end = next;
	}
	return text.substr(end);
}

std::string_view TrimEnd(std::string_view text) {
	while (!text.empty()) {
		size_t start = text.size() - 1;
		// Steps back over continuation bytes to where the last character may begin.
		while (start > 0 && (text[start] & 0xC0) == 0x80)
			start--;
		size_t end = start;
		// The blank must also reach the end, or stray bytes behind it would be cut off with it.
		if (!IsWhiteSpace(NextCharacter(text, end)) || end != text.size())
			break;
		text = text.substr(0, start);
	}
	return text;
}

std::string Replace(std::string_view text, std::string_view what, std::string_view with) {
	std::string result;
	size_t from = 0;
	for (size_t at; !what.empty() && (at = text.find(what, from)) != text.npos; from = at + what.size())
		result.append(text, from, at - from).append(with);
	return result.append(text, from);
}

std::string ToLower(std::string_view text) {
	std::string result(text);
	std::transform(result.begin(), result.end(), result.begin(), Lower);
	return result;
}

std::string ToUpper(std::string_view text) {
	std::string result(text);
	std::transform(result.begin(), result.end(), result.begin(), Upper);
	return result;
}

bool EqualsIgnoreCase(std::string_view a, std::string_view b) {
	return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) { return Lower(x) == Lower(y); });
}

} // namespace engine
