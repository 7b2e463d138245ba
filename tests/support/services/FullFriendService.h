#pragma once

#include "social/gameserver/HwNakamaFriendService.h"

#include <string>
#include <vector>

// The friend service with nothing shut: what never answers in the game is filled here with the game server's calls, the
// two books and the cache of suggestions. Through it two copies of the game meet on the real screens.
//
//	FullFriendService &friends = FullFriendService::Hire();
//	Journey journey({.place = "Level_Home"});
//	friends.NameCamp("Fern's Nook");
//	friends.Befriend("EMBER9PEAK");
class FullFriendService final : public HwNakamaFriendService {
public:
	// Call it before the journey. It signs in at the start, and takes the place of the game's own service.
	static FullFriendService &Hire();
	FullFriendService() : HwNakamaFriendService(nullptr) {}
	// There is no session yet when it is hired.
	void Start() override {}

	// Each of these runs the game until it is done, and ends the test when it fails.
	void NameCamp(const std::string &name, const std::string &picture = "Profile_picture_1");
	User Find(const std::string &tag);
	// A neighbour accepts at once, and so does a player who has asked first.
	User Befriend(const std::string &tag);
	// Reads the friends and the inbox anew.
	void Refresh();

	FriendsBook &Book() { return _friendsBook; }
	NotificationsBook &Inbox() { return _notifications; }
	const HwNakamaFriendApi &Api() const { return _friendApi; }
	HwNakamaSessionApi &Session() const { return *_sessionApi; }

	void SetUserStats(int dragonPower, int starCount, int score, int dragonsDiscovered, const std::string &bestLevelId,
					  engine::Callback<> success, engine::Callback<> error) override;
	void SetProfileInfo(const std::string &campName, const std::string &profilePicUrl, engine::Callback<> success,
						engine::Callback<> error) override;
	void GetFriendLists(engine::Callback<const Friends &> success, engine::Callback<> error) override;
	void VisitCamp(User user, engine::Callback<> success, engine::Callback<> error) override;
	void GetUserByTag(const std::string &tag, engine::Callback<User> success, engine::Callback<> error) override;
	void SendGiftToUser(User user, const HwGiftModel &gift, engine::Callback<> success,
						engine::Callback<int> error) override;
	void InviteFriend(User user, const std::string &friendSource,
					  engine::Callback<std::shared_ptr<HwFriendRequestModel>> success,
					  engine::Callback<> error) override;
	void GetRequestsList(engine::Callback<const Requests &> success, engine::Callback<> error) override;
	void RespondGiftRequest(const std::string &giftKey, int responseType, engine::Callback<const Keys &> success,
							engine::Callback<> error) override;
	void RespondGiftRequestBulk(const Keys &giftKeys, int responseType, engine::Callback<const Keys &> success,
								engine::Callback<> error) override;
	void RespondFriendRequest(std::shared_ptr<HwFriendRequestModel> request, int responseType,
							  engine::Callback<const std::string &> success, engine::Callback<> error) override;
	void BlockPlayer(User user, engine::Callback<> success, engine::Callback<> error) override;
	void UnblockPlayer(User user, engine::Callback<> success, engine::Callback<> error) override;
	void GetFindFriendsList(int count, engine::Callback<const Users &> success, engine::Callback<> error) override;
	void SetUserShowHideStatus(User user, bool hidden, engine::Callback<> success, engine::Callback<> error) override;
	void TryClaimSocialDragon(engine::Callback<bool> callback) override;
	void LinkFacebook(engine::Callback<bool> callback) override;

private:
	void Connect();
	engine::Routine ListFriends(engine::Callback<const Friends &> success, engine::Callback<> error);
	engine::Routine ListRequests(engine::Callback<const Requests &> success, engine::Callback<> error);
	engine::Routine Visit(User user, engine::Callback<> success, engine::Callback<> error);
	engine::Routine Respond(std::shared_ptr<HwFriendRequestModel> request, bool accepts,
							engine::Callback<const std::string &> success, engine::Callback<> error);
	engine::Routine Relink(engine::Callback<bool> callback);
};
