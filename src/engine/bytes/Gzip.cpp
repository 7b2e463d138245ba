#include "engine/bytes/Gzip.h"

#include <algorithm>
#include <climits>

#include <zlib.h>

#include "engine/core/Exception.h"

namespace engine {

namespace {

// Tells zlib to write, or to expect, gzip's own header and trailer.
constexpr int GZIP_WINDOW = 15 + 16;
// Saves are packed between two frames: this takes half the time of zlib's own choice, and a fifth more bytes.
constexpr int LEVEL = 3;

// zlib counts in 32 bits, so it gets longer data in pieces.
void Feed(z_stream &stream, std::string_view &bytes) {
	if (stream.avail_in > 0)
		return;
	size_t size = std::min<size_t>(bytes.size(), INT_MAX);
	stream.next_in = reinterpret_cast<Bytef *>(const_cast<char *>(bytes.data()));
	stream.avail_in = uInt(size);
	bytes.remove_prefix(size);
}

} // namespace

std::string Gzip(std::string_view bytes) {
	z_stream stream{};
	if (deflateInit2(&stream, LEVEL, Z_DEFLATED, GZIP_WINDOW, 8, Z_DEFAULT_STRATEGY) != Z_OK)
		throw Exception("zlib could not start.");
	std::string result;
	char chunk[16384];
	int state = Z_OK;
	while (state != Z_STREAM_END) {
		Feed(stream, bytes);
		stream.next_out = reinterpret_cast<Bytef *>(chunk);
		stream.avail_out = sizeof chunk;
		state = deflate(&stream, bytes.empty() ? Z_FINISH : Z_NO_FLUSH);
		result.append(chunk, sizeof chunk - stream.avail_out);
	}
	deflateEnd(&stream);
	return result;
}

std::optional<std::string> Gunzip(std::string_view bytes, size_t limit) {
	z_stream stream{};
	if (!IsGzip(bytes) || inflateInit2(&stream, GZIP_WINDOW) != Z_OK)
		return {};
	std::string result;
	char chunk[16384];
	int state = Z_OK;
	while (state == Z_OK && result.size() <= limit) {
		Feed(stream, bytes);
		stream.next_out = reinterpret_cast<Bytef *>(chunk);
		stream.avail_out = sizeof chunk;
		state = inflate(&stream, Z_NO_FLUSH);
		result.append(chunk, sizeof chunk - stream.avail_out);
		// Joined gzip files are one gzip file. Whatever else follows the end counts for nothing.
		if (state == Z_STREAM_END && IsGzip({reinterpret_cast<const char *>(stream.next_in), stream.avail_in}))
			state = inflateReset(&stream);
	}
	inflateEnd(&stream);
	if (state != Z_STREAM_END || result.size() > limit)
		return {};
	return result;
}

} // namespace engine
