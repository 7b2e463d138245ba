#pragma once

#include "framework/AbstractService.h"
#include "framework/IService.h"
#include "framework/store/IPersistencyService.h"
#include "framework/user/IUserService.h"

#include <map>
#include <optional>
#include <string>

// Another source of an id of the player. This edition has none.
class IIDProvider {
public:
	virtual ~IIDProvider() = default;
	virtual std::string GetIDKey() const = 0;
	virtual std::string GetID() const = 0;
};

namespace IDServiceConsts {
inline constexpr const char *PERSISTENCY__ID_MAP = "sttg/id/idmap";
namespace Context {
inline constexpr const char *NAME = "ctx/idservice";
inline constexpr const char *KEY__HW_DEVICE_ID = "hwdeviceid";
} // namespace Context
namespace ID_TYPES {
inline constexpr const char *HW_DEVICE_ID = "hwdevice_id";
inline constexpr const char *APPLE_GAMECENTER_ID = "apple_gamecenter_id";
inline constexpr const char *GOOGLE_PLAY_ID = "google_play_id";
inline constexpr const char *FACEBOOK_ID = "facebook_id";
inline constexpr const char *AMAZON_ID = "amazon_id";
} // namespace ID_TYPES
} // namespace IDServiceConsts

// The ids under which others know the player. Each can be assigned once; the answer says whether it was.
class IIDService : public virtual IService {
public:
	virtual std::string GetTarnquillUserID() = 0;
	virtual std::optional<std::string> GetHwDeviceID() = 0;
	virtual bool AssignGameCenterID(const std::string &id) = 0;
	virtual std::optional<std::string> GetGameCenterID() = 0;
	virtual bool AssignGooglePlayID(const std::string &id) = 0;
	virtual std::optional<std::string> GetGooglePlayID() = 0;
	virtual bool AssignFacebookID(const std::string &id) = 0;
	virtual std::optional<std::string> GetFacebookID() = 0;
	virtual bool AssignAmazonID(const std::string &id) = 0;
	virtual std::optional<std::string> GetAmazonID() = 0;
	virtual std::string GetNativeDeviceID() = 0;
	virtual std::string GetIDFA() = 0;
	virtual void RegisterIDProvider(IIDProvider &provider) = 0;
	virtual std::optional<std::string> GetID(const std::string &idKey) = 0;
};

// Makes the device's id at the first start, and keeps all ids in the store.
class IDService final : public AbstractService, public IIDService {
public:
	std::string GetTarnquillUserID() override;
	std::optional<std::string> GetHwDeviceID() override { return Read(IDServiceConsts::ID_TYPES::HW_DEVICE_ID); }
	bool AssignGameCenterID(const std::string &id) override {
		return Assign(IDServiceConsts::ID_TYPES::APPLE_GAMECENTER_ID, id);
	}
	std::optional<std::string> GetGameCenterID() override {
		return Read(IDServiceConsts::ID_TYPES::APPLE_GAMECENTER_ID);
	}
	bool AssignGooglePlayID(const std::string &id) override {
		return Assign(IDServiceConsts::ID_TYPES::GOOGLE_PLAY_ID, id);
	}
	std::optional<std::string> GetGooglePlayID() override { return Read(IDServiceConsts::ID_TYPES::GOOGLE_PLAY_ID); }
	bool AssignFacebookID(const std::string &id) override { return Assign(IDServiceConsts::ID_TYPES::FACEBOOK_ID, id); }
	std::optional<std::string> GetFacebookID() override { return Read(IDServiceConsts::ID_TYPES::FACEBOOK_ID); }
	bool AssignAmazonID(const std::string &id) override { return Assign(IDServiceConsts::ID_TYPES::AMAZON_ID, id); }
	std::optional<std::string> GetAmazonID() override { return Read(IDServiceConsts::ID_TYPES::AMAZON_ID); }
	std::string GetNativeDeviceID() override;
	std::string GetIDFA() override;
	// This edition keeps no providers, and the service holds nothing to set up or to free.
	void RegisterIDProvider(IIDProvider &) override {}
	std::optional<std::string> GetID(const std::string &) override { return std::nullopt; }
	void Awake() override {}
	void Start() override;
	void Destroy() override {}

private:
	std::optional<std::string> Read(const std::string &idType) const;
	bool Assign(const std::string &idType, const std::string &id);
	std::string GenerateDeviceID();
	void Persist();
	void LogAll() const;

	ServiceDependency<IPersistencyService> m_persistencyService{*this};
	ServiceDependency<IUserService> m_userService{*this};
	std::map<std::string, std::string> m_idMap;
	bool m_initialized = false;
};
