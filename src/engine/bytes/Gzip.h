#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

std::string Gzip(std::string_view bytes);
// None for what is no whole gzip data, and for more than the limit, whatever length the data states.
std::optional<std::string> Gunzip(std::string_view bytes, size_t limit = 64 << 20);

inline bool IsGzip(std::string_view bytes) {
	return bytes.size() >= 2 && bytes[0] == '\x1f' && bytes[1] == '\x8b';
}

} // namespace engine
