/*
 * Keeps a map from id type to id, with a copy in the persistent store as one JSON text. Start
 * loads the map, makes a device id if there is none, and puts that id in the context. Read and
 * Assign do the work for the typed getters and setters, while the user service answers for the
 * Tarnquill id, the native device id and the IDFA.
 */
#include "compliance/identity/IDService.h"

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "engine/bytes/SecureRandom.h"
#include "engine/text/Json.h"
#include "framework/Context.h"
#include "framework/HwUtils.h"

#include <nlohmann/json.hpp>

namespace {

// Of texts; whatever else is in the stored one is left out, and a damaged one is empty.
std::map<std::string, std::string> ReadMap(const std::string &text) {
	std::map<std::string, std::string> ids;
	engine::Json stored = engine::TryReadJson(text);
	if (stored.is_object())
		for (const auto &[idType, id] : stored.items())
			if (id.is_string())
				ids[idType] = id.get<std::string>();
	return ids;
}

} // namespace

void IDService::Start() {
	using namespace IDServiceConsts;
	m_idMap = ReadMap(m_persistencyService->GetString(PERSISTENCY__ID_MAP));
	// A missing type gets an empty slot here, so missing and empty ids are treated alike. The
	// reference lets the new id go straight into the map.
	std::string &deviceID = m_idMap[ID_TYPES::HW_DEVICE_ID];
	if (!deviceID.empty()) {
		logger->Info("HwDeviceID value found, reading value...");
	} else {
		logger->Info("HwDeviceID value not found, generating new one...");
		deviceID = GenerateDeviceID();
		logger->Info("Generated HwDeviceID is \"" + deviceID + "\"");
		// The new id rests on the time and random values and can't be made again, so it must be
		// saved to stay the same at the next start.
		Persist();
	}
	::Context::GetInstance().PutData(IDServiceConsts::Context::NAME, IDServiceConsts::Context::KEY__HW_DEVICE_ID,
									 deviceID, false);
	LogAll();
	// Assign refuses until now, because loading the map above would have overwritten an id
	// assigned earlier.
	m_initialized = true;
}

void IDService::LogAll() const {
	using namespace IDServiceConsts;
	std::string text = "-- ID Service information ------------------------------";
	auto line = [&](const char *label, const std::string &value) {
		text += std::string("\n-- ") + label + ": " + value;
	};
	auto slot = [&](const char *label, const char *idType) {
		std::string id = Read(idType).value_or("");
		line(label, id.empty() ? "NOT_FOUND!" : id);
	};
	slot("HwDeviceID", ID_TYPES::HW_DEVICE_ID);
	line("TarnquillUserID", m_userService->GetUserID());
	line("IDFA", m_userService->GetIDFA());
	line("NativeDeviceID", m_userService->GetDeviceID());
	slot("GameCenterID", ID_TYPES::APPLE_GAMECENTER_ID);
	slot("GooglePlayID", ID_TYPES::GOOGLE_PLAY_ID);
	slot("AmazonID", ID_TYPES::AMAZON_ID);
	slot("FacebookID", ID_TYPES::FACEBOOK_ID);
	logger->Info(text + "\n--------------------------------------------------------");
}

std::string IDService::GetTarnquillUserID() {
	return m_userService->GetUserID();
}

std::string IDService::GetNativeDeviceID() {
	return m_userService->GetDeviceID();
}

std::string IDService::GetIDFA() {
	return m_userService->GetIDFA();
}

std::string IDService::GenerateDeviceID() {
	std::string deviceID = m_userService->GetDeviceID();
	if (deviceID.empty())
		deviceID = engine::NewGuid();
	// The fresh Guid at the end makes two results differ even when the user, the device and the
	// second are the same.
	return engine::ToHex(engine::Md5(deviceID + "-" + m_userService->GetUserID() + "-" + m_userService->GetIDFA() +
									 "-" + std::to_string(TimeUtils::GetEpochTimestamp()) + "-" + engine::NewGuid()));
}

std::optional<std::string> IDService::Read(const std::string &idType) const {
	auto found = m_idMap.find(idType);
	return found == m_idMap.end() ? std::nullopt : std::optional(found->second);
}

bool IDService::Assign(const std::string &idType, const std::string &id) {
	if (!m_initialized)
		return false;
	// A type that is new gets an empty slot, and an empty slot counts as free. Only an id that
	// isn't empty blocks a second assignment.
	std::string &slot = m_idMap[idType];
	if (!slot.empty()) {
		logger->Info(idType + " already assigned, cannot override...");
		return false;
	}
	logger->Info(idType + " assigned to " + id + "successfully...");
	slot = id;
	Persist();
	return true;
}

void IDService::Persist() {
	// With its default handler, dump throws on text that isn't valid UTF-8; this one puts a
	// replacement character in its place.
	std::string text = nlohmann::json(m_idMap).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
	m_persistencyService->SetString(IDServiceConsts::PERSISTENCY__ID_MAP, text, true);
}
