#include "platform/Device.h"

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "engine/bytes/SecureRandom.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"

#include <filesystem>

#include <unistd.h>

namespace {

// A system without an id of its own gets one, which lasts as long as the data folder.
std::string OwnIdentifier() {
	constexpr const char *KEY = "device_id";
	if (!engine::Preferences::Has(KEY)) {
		engine::Preferences::SetText(KEY, engine::NewGuid());
		engine::Preferences::Save();
	}
	return engine::Preferences::GetText(KEY);
}

} // namespace

std::string Device::UniqueIdentifier() {
	std::string machine = engine::Files::Read("/etc/machine-id").value_or("");
	if (machine.empty())
		machine = OwnIdentifier();
	// Whoever shares the machine plays for themselves, and each data folder is a device of its own.
	std::string folder = std::filesystem::weakly_canonical(engine::Files::Join(engine::Files::DataFolder(), "."));
	return engine::ToHex(engine::Sha256(machine + "wyrmhold" + std::to_string(getuid()) + folder)).substr(0, 32);
}
