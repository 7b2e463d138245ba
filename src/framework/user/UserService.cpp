/*
 * Settles the player's id and shares it with the rest of the program. Start reads the id from the
 * store, or makes one, then writes it back and puts it in the core context. GetUserID also works
 * before Start, but an id made there lives only in memory until Start saves it or replaces it with
 * the stored one.
 */
#include "framework/user/UserService.h"

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "engine/bytes/SecureRandom.h"
#include "framework/Context.h"
#include "framework/HwApp.h"

const std::set<std::string> UserServiceConsts::BLACKLISTED_DEVICE_ID_MAP = {"cd9e459ea708a948d5c2f5a6ca8838cf"};
const std::set<std::string> UserServiceConsts::KNOWN_DUPLICATE_USER_ID_MAP = {"521214d453fe36d20ac094dec9916bbd"};

void UserService::Start() {
	if (!m_dataStoreProvider)
		return;
	// The key must be looked for before the write below, or no start would count as a first
	// install.
	m_firstInstallFlag = !m_dataStoreProvider->HasKey(UserServiceConsts::PERSISTENCY__USER_ID_KEY);
	if (!m_firstInstallFlag) {
		m_userID = m_dataStoreProvider->GetString(UserServiceConsts::PERSISTENCY__USER_ID_KEY);
		logger->Info("User found in data storage. Reading userId from database: " + m_userID);
	}
	// A listed id is replaced although the key exists, so the first-install flag stays false in
	// that case.
	bool known = UserServiceConsts::KNOWN_DUPLICATE_USER_ID_MAP.contains(m_userID);
	if (m_userID.empty() || known) {
		std::string oldID = m_userID;
		m_userID = generateUserId();
		logger->Info(known
						 ? "User id is in known duplicate user id's map, so regenerating [oldUserId:" + oldID +
							   ", newUserId:" + m_userID + "]"
						 : "User cannot be found in data storage (firstInstall:true). Generating userId: " + m_userID);
	}
	m_dataStoreProvider->SetString(UserServiceConsts::PERSISTENCY__USER_ID_KEY, m_userID, true);
	ContextBuilder().BeginContext(CoreAppConsts::Context::NAME).PutData(CoreAppConsts::Context::KEY__USER_ID, m_userID);
}

std::string UserService::GetUserID() {
	if (m_userID.empty())
		m_userID = generateUserId();
	return m_userID;
}

// A desktop has no advertising id.
std::string UserService::GetIDFA() {
	return {};
}

std::string UserService::generateUserId() {
	std::string userID = engine::ToHex(engine::Md5(engine::NewGuid()));
	if (logger) {
		logger->Info("Device id is blacklisted not using for user id generation [deviceID:]");
		logger->Info("Generated Id for user: " + userID + "[skipDeviceID:True]");
	}
	return userID;
}
