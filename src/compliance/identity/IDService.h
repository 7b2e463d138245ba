/*
 * Declares the service that hands out the ids of the player and the device. Ids that are assigned
 * or generated live in one map, and the typed getters and setters merely choose the key for Read
 * and Assign. The other ids are asked of the user service at each call. Start has to run before an
 * assignment is accepted.
 */
#pragma once

#include "compliance/identity/IIDService.h"
#include "framework/AbstractService.h"
#include "framework/store/IPersistencyService.h"
#include "framework/user/IUserService.h"

#include <map>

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
	// Gives none for a type without an entry, but an entry that is empty comes back as an empty
	// text.
	std::optional<std::string> Read(const std::string &idType) const;
	// Answers false before Start has finished or when the type already has an id; otherwise it
	// stores the id and saves the whole map.
	bool Assign(const std::string &idType, const std::string &id);
	std::string GenerateDeviceID();
	void Persist();
	void LogAll() const;

	ServiceDependency<IPersistencyService> m_persistencyService{*this};
	ServiceDependency<IUserService> m_userService{*this};
	// The keys are the ID_TYPES names, which are also written to the store, so renaming one loses
	// the ids saved under it.
	std::map<std::string, std::string> m_idMap;
	bool m_initialized = false;
};
