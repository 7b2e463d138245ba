/*
 * Packs the pixels into one zlib stream, a row at a time, and then writes the PNG signature and
 * three chunks: header, packed pixels, end. The file is opened only after the packing.
 */
#include "Png.h"

#include <zlib.h>

#include <fstream>
#include <stdexcept>
#include <string>

void WritePng(const std::filesystem::path &file, int width, int height, const std::vector<uint32_t> &pixels) {
	// Row by row: large buffers in between would cost more than the packing.
	std::string packed = "IDAT";
	z_stream packer{};
	if (deflateInit(&packer, 2) != Z_OK)
		throw std::runtime_error("cannot pack " + file.string());
	size_t stride = size_t(width) * 4;
	std::vector<uint8_t> above(stride), row(stride + 1), part(1 << 16);
	for (int y = 0; y < height; y++) {
		// Each as its difference to the row above.
		auto from = reinterpret_cast<const uint8_t *>(pixels.data()) + y * stride;
		// Marks the row with PNG's filter Up: each byte less the one above it, modulo 256, so 3
		// below 5 gives 254. Above the first row stand zeros.
		row[0] = 2;
		for (size_t i = 0; i < stride; i++)
			row[i + 1] = uint8_t(from[i] - above[i]);
		above.assign(from, from + stride);
		packer.next_in = row.data();
		packer.avail_in = uInt(row.size());
		// A full part may mean that more output waits, so this goes on until some room is left.
		do {
			packer.next_out = part.data();
			packer.avail_out = uInt(part.size());
			deflate(&packer, y + 1 < height ? Z_NO_FLUSH : Z_FINISH);
			packed.append(part.data(), packer.next_out);
		} while (packer.avail_out == 0);
	}
	deflateEnd(&packer);

	std::filesystem::create_directories(std::filesystem::absolute(file).parent_path());
	std::ofstream out(file, std::ios::binary);
	auto number = [](uint32_t n) { return std::string{char(n >> 24), char(n >> 16), char(n >> 8), char(n)}; };
	auto chunk = [&](const std::string &data) {
		// The length leaves out the four letters of the type, but the checksum covers them.
		out << number(uint32_t(data.size() - 4)) << data
			<< number(uint32_t(crc32(0, reinterpret_cast<const Bytef *>(data.data()), uInt(data.size()))));
	};
	out << "\x89PNG\r\n\x1a\n";
	chunk("IHDR" + number(width) + number(height) + std::string("\x08\x06\0\0\0", 5));
	chunk(packed);
	chunk("IEND");
	if (!out.flush())
		throw std::runtime_error("cannot write " + file.string());
}
