/*
 * Turns records into bytes and back and packs text for the cloud, logging what the record or
 * packing code throws and answering none or false instead.
 */
#include "engine/bytes/Base64.h"
#include "engine/bytes/Gzip.h"
#include "engine/log/Log.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveRecord.h"

namespace HwSaveLoad {

std::optional<std::string> Serialize(const ISaveFile &obj) {
	try {
		HwBinaryWriter writer;
		obj.Write(writer);
		return writer.Take();
	} catch (const std::exception &failure) {
		engine::Log::Exception(failure);
		return std::nullopt;
	}
}

// A record that throws halfway may keep the fields it had read by then, so it is of no use after
// false.
bool DeserializeInto(ISaveFile &obj, std::string_view bytes) {
	try {
		HwBinaryReader reader(bytes);
		obj.Read(reader);
		return true;
	} catch (const std::exception &failure) {
		engine::Log::Exception(failure);
		return false;
	}
}

std::optional<std::string> Compress(std::string_view str) {
	try {
		return engine::ToBase64(engine::Gzip(str));
	} catch (const std::exception &failure) {
		engine::Log::Exception(failure);
		return std::nullopt;
	}
}

// This undoes the gzip step alone: Compress wraps its result in Base64, which has to come off
// before.
std::optional<std::string> Decompress(std::string_view gzip) {
	std::optional<std::string> text = engine::Gunzip(gzip);
	if (!text)
		engine::Log::Error("[Save] These bytes are no whole gzip data.");
	return text;
}

bool IsGZipped(std::string_view data) {
	return engine::IsGzip(data);
}

} // namespace HwSaveLoad
