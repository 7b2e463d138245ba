#include "save/HwSaveLoad.h"

#include "engine/core/Log.h"
#include "save/SaveRecord.h"

std::optional<std::string> HwSaveLoad::Serialize(const ISaveFile &obj) {
	try {
		HwBinaryWriter writer;
		obj.Write(writer);
		return writer.Take();
	} catch (const std::exception &failure) {
		engine::Log::Exception(failure);
		return std::nullopt;
	}
}

bool HwSaveLoad::DeserializeInto(ISaveFile &obj, std::string_view bytes) {
	try {
		HwBinaryReader reader(bytes);
		obj.Read(reader);
		return true;
	} catch (const std::exception &failure) {
		engine::Log::Exception(failure);
		return false;
	}
}
