#pragma once

#include "framework/IService.h"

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
