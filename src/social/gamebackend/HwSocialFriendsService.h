#pragma once

#include "ads_crm/ads/HwPlayer.h"
#include "framework/AbstractService.h"
#include "framework/EventDispatcher.h"
#include "social/ISocialModuleFriendService.h"

#include <optional>

class HwGiftRequestModel;
class IPersistencyService;
struct EnableSocialModuleForPlayerRequest;
struct PlayerProfileRO;

// The older friend service, which speaks to the game backend. A deployment may register it in the place of the one of
// the game server (docs/older-friends.md). It keeps the limits on this device, by the server's time, in counters of
// HwPlayer that end with the run. A list that the backend leaves out is an empty one.
class HwSocialFriendsService final : public AbstractService, public ISocialModuleFriendService {
public:
	using GiftRequests = std::vector<std::shared_ptr<HwGiftRequestModel>>;
	using FriendRequests = std::vector<std::shared_ptr<HwFriendRequestModel>>;

	static constexpr int NUMBER_OF_GIFTS_TO_SEND = 5;
	// Devices hold the list under the empty key.
	static constexpr const char *PERSISTENCY_KEY__LOCAL_GIFT_SENT_USERS = "";

	void Awake() override;
	void Start() override;
	// The service holds nothing that needs an end.
	void Destroy() override {}

	// The player. The backend signs in by itself.
	bool IsAuthenticated() override { return true; }
	void Authenticate(engine::Callback<bool> callback) override { callback(true); }
	bool IsSocialModuleEnabled() override { return true; }
	std::shared_ptr<HwUserModel::Player> GetMyUserModel() override { return ownPlayer; }
	bool HasCampProfileBeenSet() override { return ownPlayer && !ownPlayer->CampName.empty(); }
	void SetUserStats(int dragonPower, int starCount, int score, int dragonsDiscovered, const std::string &bestLevelId,
					  engine::Callback<> success, engine::Callback<> error) override;
	void SetProfileInfo(const std::string &campName, const std::string &profilePicUrl, engine::Callback<> success,
						engine::Callback<> error) override;
	// This goes past the module, and is neither checked nor refused.
	void EnableSocialModuleForPlayer(EnableSocialModuleForPlayerRequest request);

	// Other players
	void GetFriendLists(engine::Callback<const Friends &> success, engine::Callback<> error) override;
	// Whether a request was accepted since the friends were last fetched.
	bool NeedsRefresh() const { return _needsRefresh; }
	void VisitCamp(User user, engine::Callback<> success, engine::Callback<> error) override;
	void GetUserByTag(const std::string &tag, engine::Callback<User> success, engine::Callback<> error) override;
	void InviteFriend(User toUser, const std::string &friendSource,
					  engine::Callback<std::shared_ptr<HwFriendRequestModel>> success,
					  engine::Callback<> error) override;
	void GetFriendsRequestsList(engine::Callback<const FriendRequests &> success, engine::Callback<> error);
	void RespondFriendRequest(std::shared_ptr<HwFriendRequestModel> request, int responseType,
							  engine::Callback<const std::string &> success, engine::Callback<> error) override;
	void BlockPlayer(User user, engine::Callback<> success, engine::Callback<> error) override;
	void UnblockPlayer(User user, engine::Callback<> success, engine::Callback<> error) override;

	// Gifts. One beyond the limit, or a second one to a friend, is dropped without an answer.
	void SendGiftToUser(User user, const HwGiftModel &gift, engine::Callback<> success,
						engine::Callback<int> error) override;
	void GetGiftRequestLists(engine::Callback<const GiftRequests &> success, engine::Callback<> error);
	void RespondGiftRequest(const std::string &giftKey, int responseType, engine::Callback<const Keys &> success,
							engine::Callback<> error) override;
	void RespondGiftRequestBulk(const Keys &giftKeys, int responseType, engine::Callback<const Keys &> success,
								engine::Callback<> error) override;
	// It knows only of the gifts since the last GetGiftRequestLists.
	bool HasUserBeenSentGift(User user) override;
	int GetNumberOfGiftsLeftToSend() override;
	bool IsGiftingInCooldown() override { return TimeUntilGiftingCooldownEnds().Ticks() > 0; }
	std::string GetFormattedGiftCooldown() override;
	void CheckForEndOfCooldown();
	static void StartGiftingCooldown();
	static engine::TimeSpan TimeUntilGiftingCooldownEnds();

	// Suggestions stay the same for a day.
	void GetFindFriendsList(int count, engine::Callback<const Users &> success, engine::Callback<> error) override;
	std::string GetFormattedFindFriendsCooldown() override;
	static engine::TimeSpan GetTimeUntilFindFriendsCooldownEnds();
	static bool IsFindFriendsResetInCooldown() { return GetTimeUntilFindFriendsCooldownEnds().Ticks() > 0; }
	static void ResetFindFriendsCooldown();
	static void CacheFindFriendsList(const Users &users);
	static void RemoveFromCachedFindFriendsIdsList(const Keys &ids);

	// Invitations, and the dragon for four of them
	int GetSocialInvitesSent() override;
	void SocialInviteSent(engine::Callback<bool> callback) override;
	bool IsSocialInviteInCooldown() override;
	std::string GetFormattedInviteCooldown() override;
	bool CanClaimSocialDragon() override;
	void TryClaimSocialDragon(engine::Callback<bool> callback) override;

	// What the game backend knows nothing of. The first two never answer.
	void GetRequestsList(engine::Callback<const Requests &>, engine::Callback<>) override {}
	void GetNPCs(engine::Callback<const Friends &>, engine::Callback<>) override {}
	int GetRequestCount() override { return 0; }
	int GetRequestsCount() const { return 0; }
	bool HasInviteBeenSent(User) override { return false; }
	void SetUserShowHideStatus(User, bool, engine::Callback<> success, engine::Callback<>) override { success(); }
	bool IsUserHidden(User) override { return false; }
	bool IsSuggestionsCacheExpired() override { return false; }
	bool IsValidFriendCampData(const std::map<std::string, std::string> &) const { return true; }
	void LinkFacebook(engine::Callback<bool> callback) override { callback(true); }
	void SetAsSecondaryDevice(const std::string &, engine::Callback<bool> callback) override { callback(true); }
	void HijackFacebookLink(engine::Callback<bool> callback) override { callback(true); }

	ServiceDependency<IPersistencyService> persistencyService{*this};

private:
	void gbsAuthenticatedEventHandler(const std::string &event, const EventDispatcher::EventPayload &payload);
	void FinishEnabling(bool isEnabled, const std::optional<PlayerProfileRO> &profile);
	void StoreGiftRecipients();

	// The times are ticks of the server's clock.
	static HwPlayer &Counters();
	static int &_giftsSent() { return Counters().giftsSent; }
	static int64_t &_timeStampOfGiftReset() { return Counters().giftResetTime; }
	static int64_t &_timestampOfFindFriendsReset() { return Counters().findFriendsResetTime; }
	static Keys &_cachedFindFriendsIdsList() { return Counters().cachedFindFriendsIds; }
	static int64_t &_timestampOfInviteReset() { return Counters().inviteResetTime; }
	static int &_numberOfInvitesSent() { return Counters().invitesSent; }
	static int _numberOfGiftsLeftToSend();

	bool socialModuleEnabledForUserFlag = true;
	std::shared_ptr<HwUserModel::Player> ownPlayer;
	Friends activeFriendsListLocalCopy;
	Friends hiddenFriendsListLocalCopy;
	Friends blockedPlayersListLocalCopy;
	GiftRequests sentGiftRequestListLocalCopy;
	GiftRequests receivedGiftRequestListLocalCopy;
	FriendRequests receivedFriendRequestsListLocalCopy;
	Keys giftSentDuringCooldownUserIDLocalPersistedList;
	bool _needsRefresh = false;
	// It is empty once the service no longer listens for the backend's sign-in.
	std::string m_signInListener;
};
