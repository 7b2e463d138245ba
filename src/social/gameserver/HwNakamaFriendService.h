#pragma once

#include "framework/AbstractService.h"
#include "social/ISocialModuleFriendService.h"
#include "social/gameserver/Books.h"
#include "social/gameserver/HwNakamaFriendApi.h"

#include <memory>

class HwNakamaSessionApi;
struct HwFriendCamp;

// Friends at the game server. It signs the player in at every start, in the background, and knows their limits. This
// edition keeps the rest shut: those operations call neither of their callbacks, and the screens go on waiting.
//
// Its routines write their result into their last argument. They must be awaited by a routine that holds the service.
class HwNakamaFriendService : public AbstractService,
							  public ISocialModuleFriendService,
							  public std::enable_shared_from_this<HwNakamaFriendService> {
public:
	static constexpr const char *FRIEND_TAG_USERPREF = "FRIEND_TAG";
	// Gifts in one period, and invitations for one dragon.
	static constexpr int GIFT_LIMIT = 5, INVITE_LIMIT = 4;

	explicit HwNakamaFriendService(std::shared_ptr<HwNakamaSessionApi> sessionApi)
		: _sessionApi(sessionApi), _friendApi(sessionApi) {}

	// The service needs nothing before its start, and nothing at its end.
	void Awake() override {}
	void Start() override { Authenticate(nullptr); }
	void Destroy() override {}

	bool IsSigningIn() const { return m_signInsUnderWay > 0; }
	bool IsAuthenticated() override { return _isAuthenticated; }
	void Authenticate(engine::Callback<bool> callback) override;
	bool IsSocialModuleEnabled() override;
	std::shared_ptr<HwUserModel::Player> GetMyUserModel() override { return _myUser; }
	bool HasCampProfileBeenSet() override { return _myUser && !_myUser->CampName.empty(); }
	void GetNPCs(engine::Callback<const Friends &> success, engine::Callback<> error) override;
	int GetRequestCount() override { return _notifications.GetCount(); }
	bool HasInviteBeenSent(User user) override { return user && !user->Id.empty() && _friendsBook.IsPending(user->Id); }
	int GetSocialInvitesSent() override { return _myUser ? _myUser->InvitesSent : 0; }
	void SocialInviteSent(engine::Callback<bool> callback) override;
	// The game server has no way to hide a friend.
	bool IsUserHidden(User) override { return false; }

	// The limits go by the device's clock.
	bool HasUserBeenSentGift(User user) override;
	bool IsGiftingInCooldown() override;
	std::string GetFormattedGiftCooldown() override;
	int GetNumberOfGiftsLeftToSend() override;
	bool IsSocialInviteInCooldown() override;
	std::string GetFormattedFindFriendsCooldown() override;
	std::string GetFormattedInviteCooldown() override;
	bool CanClaimSocialDragon() override { return _myUser && _myUser->InvitesSent >= INVITE_LIMIT; }
	bool IsSuggestionsCacheExpired() override;

	// These never answer.
	void SetUserStats(int, int, int, int, const std::string &, engine::Callback<>, engine::Callback<>) override {}
	void SetProfileInfo(const std::string &, const std::string &, engine::Callback<>, engine::Callback<>) override {}
	void GetFriendLists(engine::Callback<const Friends &>, engine::Callback<>) override {}
	void VisitCamp(User, engine::Callback<>, engine::Callback<>) override {}
	void GetUserByTag(const std::string &, engine::Callback<User>, engine::Callback<>) override {}
	void SendGiftToUser(User, const HwGiftModel &, engine::Callback<>, engine::Callback<int>) override {}
	void InviteFriend(User, const std::string &, engine::Callback<std::shared_ptr<HwFriendRequestModel>>,
					  engine::Callback<>) override {}
	void GetRequestsList(engine::Callback<const Requests &>, engine::Callback<>) override {}
	void RespondGiftRequest(const std::string &, int, engine::Callback<const Keys &>, engine::Callback<>) override {}
	void RespondGiftRequestBulk(const Keys &, int, engine::Callback<const Keys &>, engine::Callback<>) override {}
	void RespondFriendRequest(std::shared_ptr<HwFriendRequestModel>, int, engine::Callback<const std::string &>,
							  engine::Callback<>) override {}
	void BlockPlayer(User, engine::Callback<>, engine::Callback<>) override {}
	void UnblockPlayer(User, engine::Callback<>, engine::Callback<>) override {}
	void GetFindFriendsList(int, engine::Callback<const Users &>, engine::Callback<>) override {}
	void SetUserShowHideStatus(User, bool, engine::Callback<>, engine::Callback<>) override {}
	void TryClaimSocialDragon(engine::Callback<bool>) override {}
	void LinkFacebook(engine::Callback<bool>) override {}
	void SetAsSecondaryDevice(const std::string &, engine::Callback<bool>) override {}
	void HijackFacebookLink(engine::Callback<bool>) override {}
	void VisitCampNakama(User, engine::Callback<>, engine::Callback<>) {}

	// What follows works, though nothing in this edition calls it.

	// These two fill the books. They throw for a user whose metadata is damaged.
	engine::Routine FetchFriends(bool &succeeded);
	engine::Routine ParseNotifications(std::vector<GameServer::Notification> notifications, bool &succeeded);
	static FriendsCategory CategorizeFriends(const std::vector<GameServer::FriendEntry> &entries);
	NotificationCategory CategorizeNotifications(const std::vector<GameServer::Notification> &notifications) const;

	void Logout();
	// Ties whoever is logged in at the social network to the account, in the place of anybody else. It throws what goes
	// wrong.
	engine::Routine _LinkFacebook();
	engine::Routine UnlinkFacebook(bool &isUnlinked);
	// Visits the camp that the game backend has of that player.
	void VisitCampGS(User user, engine::Callback<> success, engine::Callback<> error);
	// Gives none, and reports why, for texts that hold no camp.
	static std::shared_ptr<HwFriendCamp> ProcessFriendCamp(const std::string &camp, const std::string &dragons);

	// The suggestions lie in the preferences, with the time at which new ones may be asked for.
	static engine::DateTime GetSuggestionTimestamp();
	static void ResetSuggestionsCampTimestamp();
	static Users ReadCachedSuggestions();
	static void CacheSuggestions(const Users &users);
	static void RemoveCachedSuggestion(const std::string &userId);
	static void ClearSuggestionCache();

protected:
	int GetGiftsRemaining() const;
	bool IsGiftingCooldownExpired() const;

	std::shared_ptr<HwNakamaSessionApi> _sessionApi;
	HwNakamaFriendApi _friendApi;
	std::shared_ptr<HwUserModel::Player> _myUser;
	bool _isAuthenticated = false;
	NotificationsBook _notifications;
	std::string _notificationCursor;
	FriendsBook _friendsBook;

private:
	static engine::Routine SignIn(std::shared_ptr<HwNakamaFriendService> self, engine::Callback<bool> callback);
	engine::Routine LoadMyUser();
	engine::Routine FileFriendRequests(std::vector<std::shared_ptr<HwFriendRequestModel>> requests, bool &succeeded);

	int m_signInsUnderWay = 0;
};
