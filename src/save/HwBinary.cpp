/*
 * Writes and reads vectors and lists of texts as bytes, each reader taking the values in the order
 * in which its writer put them.
 */
#include "save/HwBinary.h"

void WriteVector(HwBinaryWriter &writer, engine::Vec3 value) {
	writer.Float(value.x);
	writer.Float(value.y);
	writer.Float(value.z);
}

engine::Vec3 ReadVector(HwBinaryReader &reader) {
	float x = reader.Float();
	float y = reader.Float();
	float z = reader.Float();
	return {x, y, z};
}

void WriteList(HwBinaryWriter &writer, const std::vector<std::string> &texts) {
	writer.Byte(0);
	writer.Int32(int32_t(texts.size()));
	for (const std::string &text : texts)
		writer.Text(text);
}

// Drops the leading byte unchecked; a count of zero or less gives an empty list.
std::vector<std::string> ReadList(HwBinaryReader &reader) {
	reader.Byte();
	std::vector<std::string> texts;
	// A damaged count ends where the data does.
	for (int32_t left = reader.Int32(); left > 0; left--)
		texts.push_back(reader.Text());
	return texts;
}
