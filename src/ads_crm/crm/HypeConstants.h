#pragma once

#include <string>
#include <string_view>

// Who sees the teaser, how often, and what it says.
namespace HypeConstants {

inline constexpr const char *HYPE_SEGMENT = "VIPER_USER";
inline constexpr const char *SEGMENTS_RECEIVED = "segmentsReceived";
// These two are keys of the key-value store. The limit comes from the remote application settings.
inline constexpr const char *HYPE_POPUP_SHOWN = "hypePopupShown";
inline constexpr const char *HYPE_POPUP_MAX_SHOW_COUNT = "hypePopupMaxShowCount";

// Title and description are empty for a language that the teaser wasn't written in.
std::string GetTitle(std::string_view languageCode);
std::string GetDesc(std::string_view languageCode);
std::string GetConfirm(std::string_view languageCode);

} // namespace HypeConstants
