#pragma once

#include "engine/core/Callback.h"
#include "framework/IService.h"

#include <memory>
#include <string>

class HwUserModel;

// Everything about friends: who the player is to them, gifts, invitations, visits.
class ISocialModuleFriendService : public virtual IService {
public:
	virtual bool IsAuthenticated() = 0;
	virtual void Authenticate(engine::Callback<bool> callback) = 0;
	// Ties the player's account at the social network to this one, and says whether that has worked.
	virtual void LinkFacebook(engine::Callback<bool> callback) = 0;
	// Makes this device another one of the player with that tag, whose game it is about to take from the cloud.
	virtual void SetAsSecondaryDevice(const std::string &friendTag, engine::Callback<bool> callback) = 0;
	// Takes the account at the social network away from the player whom it was tied to.
	virtual void HijackFacebookLink(engine::Callback<bool> callback) = 0;
	virtual bool IsSocialModuleEnabled() = 0;
	virtual bool HasCampProfileBeenSet() = 0;
	// The player as friends see them; none before they are signed in.
	virtual std::shared_ptr<HwUserModel> GetMyUserModel() = 0;
	virtual void SetUserStats(int dragonPower, int starCount, int score, int dragonsDiscovered,
							  const std::string &bestLevelId, engine::Callback<> success, engine::Callback<> error) = 0;
	virtual int GetRequestCount() = 0;
};
