/*
 * Carries out the social calls against the game server and keeps the player, the friends, the
 * inbox and the cached suggestions in step with its answers. Hiring registers the service and puts
 * off signing in until the app has started. The calls for tests wrap the asynchronous ones and run
 * the game until an answer comes, throwing if it is bad or never arrives. The others answer
 * through callbacks, and those that need several steps run as coroutines. As a rule the books
 * change only after the server has agreed.
 */
#include "support/services/FullFriendService.h"

#include "app/Game.h"
#include "app/start/HwServices_GameServer.h"
#include "framework/EventDispatcher.h"
#include "framework/HwApp.h"
#include "framework/SceneAttachment.h"
#include "framework/ServiceLocator.h"
#include "social/HwGiftManager.h"
#include "social/gameserver/HwNakamaSessionApi.h"
#include "support/Journey.h"

#include <stdexcept>

using engine::Callback;
using engine::Routine;

namespace {

// Serves both as the size of the page asked for and as the most that is handed on from the book.
constexpr int INBOX_PAGE = 100;

// Joins two callbacks into the single yes-or-no one that the server calls take.
Callback<bool> Either(Callback<> success, Callback<> error) {
	return [=](bool succeeded) { succeeded ? success() : error(); };
}

// Makes a request, and runs the game until it has gone well.
void Complete(const char *what, const std::function<void(Callback<> success, Callback<> error)> &request) {
	// Empty means no answer yet. It is shared with both callbacks, so an answer that comes after
	// the waiting has been given up still has somewhere to go.
	auto succeeded = std::make_shared<std::optional<bool>>();
	request([=] { *succeeded = true; }, [=] { *succeeded = false; });
	// The value is read only once the wait has succeeded, for until then the optional may be
	// empty.
	if (!Journey::Wait([=] { return succeeded->has_value(); }) || !**succeeded)
		throw std::runtime_error(std::string("The friend service fails to ") + what);
}

} // namespace

FullFriendService &FullFriendService::Hire() {
	auto service = std::make_shared<FullFriendService>();
	ServiceLocator::Instance().LoadServices(ServiceBatch().Add<ISocialModuleFriendService>(service));
	// The listener holds a share in the service, which helps to keep the returned reference valid
	// until the start and after it.
	EventDispatcher::AddEventListener(
		CoreAppConsts::EVENT_HWAPP_INIT_COMPLETE,
		[service](const std::string &, const EventDispatcher::EventPayload &) { service->Connect(); });
	return *service;
}

void FullFriendService::Connect() {
	// The constructor had no session to give, so the friend calls are built anew on the real one
	// before signing in.
	_sessionApi = HwServices::NakamaSession();
	_friendApi = HwNakamaFriendApi(_sessionApi);
	Authenticate(nullptr);
}

// ---- What a test asks ----

void FullFriendService::NameCamp(const std::string &name, const std::string &picture) {
	Complete("name the camp",
			 [&](Callback<> success, Callback<> error) { SetProfileInfo(name, picture, success, error); });
}

FullFriendService::User FullFriendService::Find(const std::string &tag) {
	// Shared for the same reason as the flag in Complete: the answer may outlast this call.
	auto found = std::make_shared<User>();
	Complete("find a player", [&](Callback<> success, Callback<> error) {
		GetUserByTag(
			tag,
			[=](User user) {
				*found = user;
				// The user is stored first, since success ends the wait and the result is read
				// right after.
				success();
			},
			error);
	});
	return *found;
}

FullFriendService::User FullFriendService::Befriend(const std::string &tag) {
	User user = Find(tag);
	Complete("add a friend", [&](Callback<> success, Callback<> error) {
		InviteFriend(user, "INGAME", [=](std::shared_ptr<HwFriendRequestModel>) { success(); }, error);
	});
	// Whether the invitation made them friends at once shows only in a new listing. If so the
	// book's own entry is returned, otherwise the user as found.
	Refresh();
	return _friendsBook.IsFriend(user->Id) ? _friendsBook.GetFriendById(user->Id) : user;
}

void FullFriendService::Refresh() {
	// Friends come before the inbox, because a gift can only be listed when its sender is known.
	Complete("list the friends",
			 [&](Callback<> success, Callback<> error) { GetFriendLists([=](const Friends &) { success(); }, error); });
	Complete("read the inbox", [&](Callback<> success, Callback<> error) {
		GetRequestsList([=](const Requests &) { success(); }, error);
	});
}

// ---- The player ----

void FullFriendService::SetUserStats(int dragonPower, int starCount, int score, int dragonsDiscovered,
									 const std::string &bestLevelId, Callback<> success, Callback<> error) {
	// Before sign-in there is no player to hold the numbers, so nothing is sent.
	if (!_myUser)
		return error();
	_myUser->DragonPower = dragonPower;
	_myUser->StarCount = starCount;
	_myUser->Score = score;
	_myUser->DragonsDiscovered = dragonsDiscovered;
	_myUser->BestLevelId = bestLevelId;
	_friendApi.UpdateStats(_myUser->GetStats(), Either(success, error));
}

void FullFriendService::SetProfileInfo(const std::string &campName, const std::string &profilePicUrl,
									   Callback<> success, Callback<> error) {
	// Runs only when the server has taken the new name, so a refusal leaves the player as they
	// were. The texts are captured as copies, for the answer comes after the caller's own may be
	// gone.
	auto take = [=, this] {
		if (_myUser) {
			_myUser->Name = _myUser->CampName = campName;
			_myUser->ProfilePicUrl = profilePicUrl;
		}
		success();
	};
	_friendApi.UpdateInfo(campName, profilePicUrl, Either(take, error));
}

void FullFriendService::TryClaimSocialDragon(Callback<bool> callback) {
	_friendApi.ClaimSocialReward([=, this](bool isGranted) {
		// A granted reward uses up INVITE_LIMIT of the invites sent. A refusal changes nothing,
		// but the callback hears of it too.
		if (isGranted && _myUser) {
			_myUser->InvitesSent -= INVITE_LIMIT;
			_myUser->RewardsClaimed++;
		}
		callback(isGranted);
	});
}

void FullFriendService::LinkFacebook(Callback<bool> callback) {
	SceneAttachment::AttachCoroutine(Relink(callback));
}

// Turns an exception from the linking into a plain false. The callback is called outside the try
// block, so that an exception of its own isn't taken for a failed link.
Routine FullFriendService::Relink(Callback<bool> callback) {
	bool isLinked = true;
	try {
		co_await _LinkFacebook();
	} catch (const std::exception &) {
		isLinked = false;
	}
	callback(isLinked);
}

// ---- Friends ----

void FullFriendService::GetFriendLists(Callback<const Friends &> success, Callback<> error) {
	SceneAttachment::AttachCoroutine(ListFriends(success, error));
}

// The callbacks are taken by value here and in the other coroutines, since a reference could
// dangle once the routine has been suspended.
Routine FullFriendService::ListFriends(Callback<const Friends &> success, Callback<> error) {
	bool succeeded = false;
	co_await FetchFriends(succeeded);
	succeeded ? success(Friends(_friendsBook.GetList())) : error();
}

void FullFriendService::VisitCamp(User user, Callback<> success, Callback<> error) {
	SceneAttachment::AttachCoroutine(Visit(user, success, error));
}

Routine FullFriendService::Visit(User user, Callback<> success, Callback<> error) {
	VisitResponse visit;
	co_await _friendApi.VisitFriend(user->Id, visit);
	// Stays null when the request fails and also when the answer yields no camp, so one check
	// covers both.
	std::shared_ptr<HwFriendCamp> camp;
	if (visit.success)
		camp = ProcessFriendCamp(visit.data.camp, visit.data.dragons);
	if (camp)
		Game::Instance->LoadFriendCamp(user, camp);
	camp ? success() : error();
}

void FullFriendService::SendGiftToUser(User user, const HwGiftModel &gift, Callback<> success, Callback<int> error) {
	_friendApi.SendGift(user->Id, gift.GiftId, [=, this](const Response &response) {
		// The server's own code is passed on, so that the caller can tell one refusal from
		// another.
		if (response.status_code != int(GiftErrorCode::Success))
			return error(response.status_code);
		auto gifts = response.PayloadAs<Payload::Metadata::Gifts>();
		// The server's list replaces the local one instead of being added to. The timestamp is
		// kept as a thousandth of what is sent: 1700000000000 becomes 1700000000.
		_myUser->GiftRecipients = gifts.recipients;
		_myUser->GiftResetTimestamp = gifts.reset_timestamp / 1000;
		success();
	});
}

void FullFriendService::BlockPlayer(User user, Callback<> success, Callback<> error) {
	_friendApi.BlockUser(user->Id, Either(success, error));
}

void FullFriendService::UnblockPlayer(User user, Callback<> success, Callback<> error) {
	auto forget = [=, this] {
		// The entry goes only after the server has lifted the block.
		_friendsBook.RemoveFriend(user->Id);
		success();
	};
	_friendApi.UnblockUser(user->Id, Either(forget, error));
}

// The game server knows nothing of hiding, so it lasts until the next listing.
void FullFriendService::SetUserShowHideStatus(User user, bool hidden, Callback<> success, Callback<> error) {
	// Only somebody in the friends book can be hidden or shown. Anyone else is an error.
	FriendsBook::Friend known = _friendsBook.GetFriendById(user->Id);
	if (!known)
		return error();
	known->IsHidden = hidden;
	success();
}

// ---- Strangers ----

void FullFriendService::GetUserByTag(const std::string &tag, Callback<User> success, Callback<> error) {
	// A friend in the book is given at once, before this call returns and without a request.
	if (User known = _friendsBook.GetFriendByTag(tag, false))
		return success(known);
	_friendApi.FindUser(tag, [=](bool isFound, User user) { isFound ? success(user) : error(); });
}

void FullFriendService::GetFindFriendsList(int count, Callback<const Users &> success, Callback<> error) {
	// While the cache is fresh the server isn't asked again.
	if (!IsSuggestionsCacheExpired())
		return success(ReadCachedSuggestions());
	_friendApi.FindSuggestions([=](bool succeeded, const Users &found) {
		if (!succeeded)
			return error();
		// Takes at most as many as were found: with 4 found, a count of 10 gives 4 and a count of
		// 3 the first 3.
		Users users(found.begin(), found.begin() + std::min(count, int(found.size())));
		ResetSuggestionsCampTimestamp();
		CacheSuggestions(users);
		success(users);
	});
}

void FullFriendService::InviteFriend(User user, const std::string &friendSource,
									 Callback<std::shared_ptr<HwFriendRequestModel>> success, Callback<> error) {
	auto note = [=, this] {
		// A neighbour may be in the book already, and must not be entered as pending a second
		// time.
		if (!_friendsBook.IsPending(user->Id) && !_friendsBook.IsFriend(user->Id))
			_friendsBook.AddPending(user);
		// Somebody who has been invited should not be suggested again from the cache.
		RemoveCachedSuggestion(user->Id);
		// The server answers only yes or no, so the request is put together here for the caller.
		success(std::make_shared<HwFriendRequestModel>(_myUser, user, "", friendSource, 0));
	};
	_friendApi.AddFriend(user->Id, Either(note, error));
}

// ---- The inbox ----

void FullFriendService::GetRequestsList(Callback<const Requests &> success, Callback<> error) {
	SceneAttachment::AttachCoroutine(ListRequests(success, error));
}

// It lists from the start each time, so that a gift whose sender wasn't known yet isn't lost.
Routine FullFriendService::ListRequests(Callback<const Requests &> success, Callback<> error) {
	// Starts as true so that a book already filled goes straight on to the inbox. A failed fetch
	// of friends skips the request for notifications.
	bool succeeded = true;
	if (!_friendsBook.IsPopulated())
		co_await FetchFriends(succeeded);
	NotificationResponse listed;
	if (succeeded)
		co_await _friendApi.GetNotifications(INBOX_PAGE, "", listed);
	succeeded = listed.success;
	// Parsing can still fail after a good listing, so the flag is handed on and decides at the
	// end.
	if (succeeded)
		co_await ParseNotifications(listed.notifications, succeeded);
	succeeded ? success(_notifications.GetList(INBOX_PAGE)) : error();
}

void FullFriendService::RespondGiftRequest(const std::string &giftKey, int responseType, Callback<const Keys &> success,
										   Callback<> error) {
	RespondGiftRequestBulk({giftKey}, responseType, success, error);
}

// To the server a gift that is claimed and one that is declined are the same.
void FullFriendService::RespondGiftRequestBulk(const Keys &giftKeys, int, Callback<const Keys &> success,
											   Callback<> error) {
	// The keys are copied into the callback, and the gifts leave the inbox only when the server
	// has consumed them.
	auto takeOut = [=, this] {
		for (const std::string &key : giftKeys)
			_notifications.Remove(key);
		success(giftKeys);
	};
	_friendApi.ConsumeGifts(giftKeys, Either(takeOut, error));
}

void FullFriendService::RespondFriendRequest(std::shared_ptr<HwFriendRequestModel> request, int responseType,
											 Callback<const std::string &> success, Callback<> error) {
	// Every response type other than 0 declines.
	constexpr int ACCEPT = 0;
	SceneAttachment::AttachCoroutine(Respond(request, responseType == ACCEPT, success, error));
}

Routine FullFriendService::Respond(std::shared_ptr<HwFriendRequestModel> request, bool accepts,
								   Callback<const std::string &> success, Callback<> error) {
	const User sender = request->From;
	// This lives in the coroutine's frame, so the call may write to it after a suspension.
	bool succeeded = false;
	if (accepts)
		co_await _friendApi.AcceptInvitation(sender->Id, request->RequestKey, succeeded);
	else
		co_await _friendApi.DeclineInvitation(sender->Tag, request->RequestKey, false, succeeded);
	// On failure the request stays in both books and can be answered again.
	if (!succeeded) {
		error();
		co_return;
	}
	// Accepting moves on the pending entry and declining drops it. Either way the request then
	// leaves the inbox, before the caller is told.
	accepts ? _friendsBook.AcceptPending(sender->Id) : _friendsBook.RemovePending(sender->Id);
	_notifications.Remove(request->RequestKey);
	success(request->RequestKey);
}
