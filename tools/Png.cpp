#include "Png.h"

#include <zlib.h>

#include <fstream>
#include <stdexcept>
#include <string>

void WritePng(const std::filesystem::path &file, int width, int height, const std::vector<uint32_t> &pixels) {
	// Each row as its difference to the row above.
	size_t stride = size_t(width) * 4;
	std::vector<uint8_t> rows((stride + 1) * height);
	auto bytes = reinterpret_cast<const uint8_t *>(pixels.data());
	for (int y = 0; y < height; y++) {
		uint8_t *row = &rows[y * (stride + 1)];
		const uint8_t *from = bytes + y * stride;
		*row++ = 2;
		for (size_t i = 0; i < stride; i++)
			row[i] = uint8_t(from[i] - (y ? (from - stride)[i] : 0));
	}
	uLongf size = compressBound(rows.size());
	std::vector<uint8_t> packed(size);
	compress2(packed.data(), &size, rows.data(), rows.size(), 2);

	std::filesystem::create_directories(std::filesystem::absolute(file).parent_path());
	std::ofstream out(file, std::ios::binary);
	auto number = [](uint32_t n) { return std::string{char(n >> 24), char(n >> 16), char(n >> 8), char(n)}; };
	auto chunk = [&](const std::string &data) {
		out << number(uint32_t(data.size() - 4)) << data
			<< number(uint32_t(crc32(0, reinterpret_cast<const Bytef *>(data.data()), uInt(data.size()))));
	};
	out << "\x89PNG\r\n\x1a\n";
	chunk("IHDR" + number(width) + number(height) + std::string("\x08\x06\0\0\0", 5));
	chunk("IDAT" + std::string(packed.begin(), packed.begin() + long(size)));
	chunk("IEND");
	if (!out.flush())
		throw std::runtime_error("cannot write " + file.string());
}
