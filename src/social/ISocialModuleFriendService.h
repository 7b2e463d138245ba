#pragma once

#include "engine/core/Callback.h"
#include "framework/IService.h"
#include "social/HwUserModel.h"

#include <memory>
#include <string>
#include <vector>

class HwBaseRequestModel;
class HwFriendRequestModel;
struct HwGiftModel;

// Everything about friends: who the player is to them, gifts, invitations, visits. A service may leave a request
// unanswered for good, and then calls neither of its callbacks. Any callback may be none.
class ISocialModuleFriendService : public virtual IService {
public:
	using User = std::shared_ptr<HwUserModel>;
	using Users = std::vector<User>;
	using Friends = std::vector<std::shared_ptr<HwUserModel::Friend>>;
	using Requests = std::vector<std::shared_ptr<HwBaseRequestModel>>;
	using Keys = std::vector<std::string>;

	// The player
	virtual bool IsAuthenticated() = 0;
	virtual void Authenticate(engine::Callback<bool> callback) = 0;
	virtual bool IsSocialModuleEnabled() = 0;
	// The player as friends see them; none before they are signed in.
	virtual std::shared_ptr<HwUserModel::Player> GetMyUserModel() = 0;
	virtual bool HasCampProfileBeenSet() = 0;
	virtual void SetUserStats(int dragonPower, int starCount, int score, int dragonsDiscovered,
							  const std::string &bestLevelId, engine::Callback<> success, engine::Callback<> error) = 0;
	virtual void SetProfileInfo(const std::string &campName, const std::string &profilePicUrl,
								engine::Callback<> success, engine::Callback<> error) = 0;

	// Other players
	virtual void GetFriendLists(engine::Callback<const Friends &> success, engine::Callback<> error) = 0;
	virtual void VisitCamp(User user, engine::Callback<> success, engine::Callback<> error) = 0;
	virtual void GetUserByTag(const std::string &tag, engine::Callback<User> success, engine::Callback<> error) = 0;
	// The error callback gets a GiftErrorCode.
	virtual void SendGiftToUser(User user, const HwGiftModel &gift, engine::Callback<> success,
								engine::Callback<int> error) = 0;
	virtual void InviteFriend(User user, const std::string &friendSource,
							  engine::Callback<std::shared_ptr<HwFriendRequestModel>> success,
							  engine::Callback<> error) = 0;
	virtual void GetRequestsList(engine::Callback<const Requests &> success, engine::Callback<> error) = 0;
	virtual void RespondGiftRequest(const std::string &giftKey, int responseType,
									engine::Callback<const Keys &> success, engine::Callback<> error) = 0;
	virtual void RespondGiftRequestBulk(const Keys &giftKeys, int responseType, engine::Callback<const Keys &> success,
										engine::Callback<> error) = 0;
	virtual void RespondFriendRequest(std::shared_ptr<HwFriendRequestModel> request, int responseType,
									  engine::Callback<const std::string &> success, engine::Callback<> error) = 0;
	virtual void BlockPlayer(User user, engine::Callback<> success, engine::Callback<> error) = 0;
	virtual void UnblockPlayer(User user, engine::Callback<> success, engine::Callback<> error) = 0;
	// The friends whom every player has. The answer may come inside the call.
	virtual void GetNPCs(engine::Callback<const Friends &> success, engine::Callback<> error) = 0;
	virtual void GetFindFriendsList(int count, engine::Callback<const Users &> success, engine::Callback<> error) = 0;
	virtual int GetRequestCount() = 0;
	virtual bool HasInviteBeenSent(User user) = 0;
	virtual int GetSocialInvitesSent() = 0;
	// Counts an invitation that the player has shared.
	virtual void SocialInviteSent(engine::Callback<bool> callback) = 0;
	virtual void SetUserShowHideStatus(User user, bool hidden, engine::Callback<> success,
									   engine::Callback<> error) = 0;
	virtual bool IsUserHidden(User user) = 0;

	// Limits
	virtual bool HasUserBeenSentGift(User user) = 0;
	virtual bool IsGiftingInCooldown() = 0;
	virtual std::string GetFormattedGiftCooldown() = 0;
	virtual int GetNumberOfGiftsLeftToSend() = 0;
	virtual bool IsSocialInviteInCooldown() = 0;
	virtual std::string GetFormattedFindFriendsCooldown() = 0;
	virtual std::string GetFormattedInviteCooldown() = 0;
	virtual bool CanClaimSocialDragon() = 0;
	virtual void TryClaimSocialDragon(engine::Callback<bool> callback) = 0;
	virtual bool IsSuggestionsCacheExpired() = 0;

	// Ties the player's account at the social network to this one, and says whether that has worked.
	virtual void LinkFacebook(engine::Callback<bool> callback) = 0;
	// Makes this device another one of the player with that tag, whose game it is about to take from the cloud.
	virtual void SetAsSecondaryDevice(const std::string &friendTag, engine::Callback<bool> callback) = 0;
	// Takes the account at the social network away from the player whom it was tied to.
	virtual void HijackFacebookLink(engine::Callback<bool> callback) = 0;
};
