#pragma once

#include <string>
#include <string_view>
#include <vector>

// Small text helpers. All texts are UTF-8; only ASCII letters have a case here.
namespace engine {

// The pieces between the separators, empty ones included. They point into the text.
std::vector<std::string_view> Split(std::string_view text, char separator);
std::vector<std::string_view> Split(std::string_view text, std::string_view separator);
std::string Join(const std::vector<std::string> &pieces, std::string_view separator);

std::string_view Trim(std::string_view text);
std::string_view TrimStart(std::string_view text);
std::string_view TrimEnd(std::string_view text);
std::string Replace(std::string_view text, std::string_view what, std::string_view with);

std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualsIgnoreCase(std::string_view a, std::string_view b);

inline bool Contains(std::string_view text, std::string_view what) {
	return text.find(what) != std::string_view::npos;
}

} // namespace engine
