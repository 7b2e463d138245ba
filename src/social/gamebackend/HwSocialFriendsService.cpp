// What the older friend service asks of the game backend. Its periods and counters are in the file beside this one.

#include "social/gamebackend/HwSocialFriendsService.h"

#include "foundation/Reports.h"
#include "play_events/HwAnalyticsHelper.h"
#include "social/HwGiftManager.h"
#include "social/HwRequestModels.h"
#include "social/gamebackend/QDSocialGBSModule.h"
#include "social/gamebackend/QDSocialWire.h"
#include "social/visit/HwFriendCamp.h"
#include "sync/backend/AuthenticationGBSModule.h"
#include "sync/backend/GameBackend.h"

#include <algorithm>

using engine::Callback;
using GameBackend::QDSocialModule;
using User = ISocialModuleFriendService::User;

namespace {

constexpr const char *ENABLING_MESSAGE = "ADHOC_qdSocialEnableSocialModuleForPlayer";
// The same value as GiftErrorCode::ServerError, since the interface promises such a code to the
// error callback.
constexpr int GIFT_FAILED = -1;

// Callers learn no details of a failure.
BackendErrorCallback Telling(Callback<> error) {
	// Fits a plain callback to the backend's error type, and drops the exception on the way.
	return [error](const GameBackendServiceException &) { error(); };
}

// ---- From the backend's records to the models ----

template <class T>
std::shared_ptr<T> convertPlayerProfileROToUserModel(const std::optional<PlayerProfileRO> &profile) {
	// The result is null when the backend gave no profile, so callers have to check before they
	// use it.
	if (!profile)
		return nullptr;
	auto user = std::make_shared<T>();
	// This id is what the later requests send to name the player, as in BlockPlayer. TarnquillId
	// and Disabled have no source here and keep their defaults.
	user->Id = profile->HwClientID;
	user->Tag = profile->PlayerTag;
	user->Name = profile->PlayerName;
	user->CampName = profile->CampName;
	user->ProfilePicUrl = profile->ProfilePictureURL;
	// A profile without figures gets those of an empty record, and a missing level becomes an
	// empty text.
	PlayerMetaProfileRO figures = profile->MetaProfile.value_or(PlayerMetaProfileRO());
	user->DragonPower = figures.DragonPower;
	user->DragonsDiscovered = figures.DragonsDiscovered;
	user->Score = figures.Score;
	user->StarCount = figures.StarCount;
	user->BestLevelId = figures.BestLevelId.value_or("");
	return user;
}

std::vector<User> convertPlayerProfileROListToUserModelList(const std::vector<PlayerProfileRO> &profiles) {
	std::vector<User> users;
	// Each entry is a real profile, not an optional one, so the list holds no nulls and keeps its
	// length.
	for (const PlayerProfileRO &profile : profiles)
		users.push_back(convertPlayerProfileROToUserModel<HwUserModel>(profile));
	return users;
}

ISocialModuleFriendService::Friends
convertFriendPlayerProfileListROToUserModelList(const std::vector<FriendPlayerProfileRO> &entries) {
	ISocialModuleFriendService::Friends friends;
	// An entry without a profile is left out, so the list can be shorter than the reply.
	// ProfileData can be read below because a user came out of it.
	for (const FriendPlayerProfileRO &entry : entries)
		if (auto user = convertPlayerProfileROToUserModel<HwUserModel::Friend>(entry.ProfileData)) {
			user->Source = entry.Source;
			user->Status = entry.Status;
			user->ProfileType = entry.ProfileData->ProfileType;
			friends.push_back(user);
		}
	return friends;
}

std::shared_ptr<HwFriendRequestModel>
convertFriendRequestROToHwFriendRequestModel(const std::optional<SendFriendRequestRO> &sent, User from, User to) {
	// A reply without a request gives null, which InviteFriend passes on to its success callback.
	return sent ? std::make_shared<HwFriendRequestModel>(from, to, sent->RequestKey, sent->Source, sent->Status)
				: nullptr;
}

std::shared_ptr<HwGiftRequestModel> convertGiftRequestROToHwGiftRequestModel(const GiftRequestRO &gift, User ownUser) {
	// The giver is null when the profile is missing. The model's SenderID stays empty even then,
	// because the constructor that takes a user is chosen.
	User giver = convertPlayerProfileROToUserModel<HwUserModel>(gift.ParticipantPlayerProfile);
	return std::make_shared<HwGiftRequestModel>(giver, ownUser, gift.RequestKey, gift.GiftID);
}

std::shared_ptr<HwFriendRequestModel>
convertActiveFriendRequestROToHwFriendRequestModel(const ActiveFriendRequestRO &request, User ownUser) {
	// As with gifts, a request whose sender has no profile stays in the list, with From null.
	User requester = convertPlayerProfileROToUserModel<HwUserModel>(request.RequesterPlayerProfile);
	return std::make_shared<HwFriendRequestModel>(requester, ownUser, request.RequestKey, request.FriendSource,
												  request.RequestStatus);
}

HwSocialFriendsService::GiftRequests
convertGiftRequestROListToHwGiftRequestModelList(const std::vector<GiftRequestRO> &gifts, User ownUser) {
	HwSocialFriendsService::GiftRequests models;
	for (const GiftRequestRO &gift : gifts)
		models.push_back(convertGiftRequestROToHwGiftRequestModel(gift, ownUser));
	return models;
}

HwSocialFriendsService::FriendRequests
convertActiveFriendRequestROListToHwFriendRequestModelList(const std::vector<ActiveFriendRequestRO> &requests,
														   User ownUser) {
	HwSocialFriendsService::FriendRequests models;
	for (const ActiveFriendRequestRO &request : requests)
		models.push_back(convertActiveFriendRequestROToHwFriendRequestModel(request, ownUser));
	return models;
}

// The callback for a reply that brings the player's own profile.
Callback<const PlayerProfileResponse &> Keeping(std::shared_ptr<HwUserModel::Player> &ownPlayer, Callback<> success) {
	// The reply writes through a reference to the service's own member, so the service has to
	// outlive the request. The new record is in place before success runs, and a reply without a
	// profile leaves null there. Whoever kept the former pointer still sees the old figures.
	return [&ownPlayer, success](const PlayerProfileResponse &reply) {
		ownPlayer = convertPlayerProfileROToUserModel<HwUserModel::Player>(reply.PlayerProfile);
		success();
	};
}

} // namespace

// ---- The player ----

void HwSocialFriendsService::Start() {
	// Nothing is asked of the backend until the player has signed in. The listener's id is kept so
	// that FinishEnabling can remove it.
	m_signInListener = EventDispatcher::AddEventListener(
		AuthenticationGBSModule::EVENT__AUTH_SUCCESS,
		[this](const std::string &event, const EventDispatcher::EventPayload &payload) {
			gbsAuthenticatedEventHandler(event, payload);
		});
}

void HwSocialFriendsService::gbsAuthenticatedEventHandler(const std::string &, const EventDispatcher::EventPayload &) {
	// Success and failure meet in FinishEnabling, and a failure brings no profile.
	EnableSocialModuleForPlayer(
		{[this](const EnableSocialModuleForPlayerResponse &reply) { FinishEnabling(true, reply.PlayerProfile); },
		 [this](const GameBackendServiceException &) { FinishEnabling(false, std::nullopt); }});
}

void HwSocialFriendsService::EnableSocialModuleForPlayer(EnableSocialModuleForPlayerRequest request) {
	QDSocialGBSModule::enrichRequest(&request);
	// This message goes over the wire directly instead of through the social module. Send also
	// gets this method's name from __func__, so renaming the method changes what is passed.
	QDSocialWire::Send(ENABLING_MESSAGE, __func__, request, *logger);
}

void HwSocialFriendsService::FinishEnabling(bool isEnabled, const std::optional<PlayerProfileRO> &profile) {
	// The first answer, good or bad, ends the listening, so a later sign-in doesn't enable the
	// module again. The id is emptied in the same step, which keeps a second pass from removing
	// the listener twice.
	if (!m_signInListener.empty())
		EventDispatcher::RemoveEventListener(AuthenticationGBSModule::EVENT__AUTH_SUCCESS,
											 std::exchange(m_signInListener, ""));
	socialModuleEnabledForUserFlag = isEnabled;
	logger->Info(isEnabled ? "Social module is enabled for current user!"
						   : "Social module is not enabled properly for current user! Please disable features...");
	// After a failure this sets the player to null, so code that reads ownPlayer has to allow for
	// that.
	ownPlayer = convertPlayerProfileROToUserModel<HwUserModel::Player>(profile);
}

void HwSocialFriendsService::SetUserStats(int dragonPower, int starCount, int score, int dragonsDiscovered,
										  const std::string &bestLevelId, Callback<> success, Callback<> error) {
	// The order differs from that of the parameters: stars come before dragon power here. The
	// first four are all int, so the compiler wouldn't notice a swap.
	PlayerMetaProfileRO figures{starCount, dragonPower, score, dragonsDiscovered, bestLevelId};
	QDSocialModule()->UpdatePlayerMetaProfile({figures, Keeping(ownPlayer, success), Telling(error)});
}

void HwSocialFriendsService::SetProfileInfo(const std::string &campName, const std::string &profilePicUrl,
											Callback<> success, Callback<> error) {
	// The reply carries the whole profile, so this too replaces ownPlayer and not just the name
	// and the picture.
	QDSocialModule()->UpdatePlayerProfileCampData(
		{campName, profilePicUrl, Keeping(ownPlayer, success), Telling(error)});
}

// ---- Other players ----

void HwSocialFriendsService::GetFriendLists(Callback<const Friends &> success, Callback<> error) {
	// One reply renews all three local copies before success runs, but the caller is handed the
	// active friends only.
	auto onReply = [this, success](const GetFriendListsResponse &reply) {
		Friends active = convertFriendPlayerProfileListROToUserModelList(reply.ActiveFriendsList);
		activeFriendsListLocalCopy = active;
		hiddenFriendsListLocalCopy = convertFriendPlayerProfileListROToUserModelList(reply.HiddenFriendsList);
		blockedPlayersListLocalCopy = convertFriendPlayerProfileListROToUserModelList(reply.BlockedPlayersList);
		success(active);
		// Cleared after the callback, which therefore still sees the old value. A failed request
		// doesn't come here, so the need for a refresh remains.
		_needsRefresh = false;
	};
	QDSocialModule()->GetFriendLists({true, true, true, onReply, Telling(error)});
}

void HwSocialFriendsService::VisitCamp(User user, Callback<> success, Callback<> error) {
	// With nobody to visit, the error callback runs inside the call, after a report.
	if (!user) {
		Globals::ReportError("Failed to load friend camp: GetPlayerCampData failed");
		return error();
	}
	HwFriendCamp::VisitAtGameBackend(user->Id, user, success, error);
}

void HwSocialFriendsService::GetUserByTag(const std::string &tag, Callback<User> success, Callback<> error) {
	auto onReply = [success](const GetPlayerProfileByTagGBSResponse &reply) {
		// A reply without a profile, as for a tag that nobody has, calls neither callback.
		if (User user = convertPlayerProfileROToUserModel<HwUserModel>(reply.PlayerProfile))
			success(user);
	};
	QDSocialModule()->GetPlayerProfileByTag({tag, onReply, Telling(error)});
}

void HwSocialFriendsService::GetFindFriendsList(int count, Callback<const Users &> success, Callback<> error) {
	// During the cooldown the same suggestions come back: their ids are cached, and the profiles
	// are fetched anew so that the figures are current. The count matters only for a fresh draw.
	if (IsFindFriendsResetInCooldown()) {
		const Keys &cached = _cachedFindFriendsIdsList();
		// The cache can run empty during the cooldown, as players who get an invitation are taken
		// out of it. The answer then comes inside the call, without a request.
		if (cached.empty())
			return success({});
		auto onReply = [success](const GetPlayerProfileByIDListGBSResponse &reply) {
			success(convertPlayerProfileROListToUserModelList(reply.PlayerProfiles));
		};
		return QDSocialModule()->GetPlayerProfileByIDList({cached, onReply, Telling(error)});
	}
	auto onReply = [success](const GetRandomFriendSuggestionsResponse &reply) {
		Users users = convertPlayerProfileROListToUserModelList(reply.RandomFriendSuggestions);
		success(users);
		// An empty answer starts no cooldown, so the next call asks the backend again instead of
		// waiting with nothing to show.
		if (users.empty())
			return;
		// The lambda doesn't capture this, so these two functions have to work without an object.
		CacheFindFriendsList(users);
		ResetFindFriendsCooldown();
	};
	QDSocialModule()->GetRandomFriendSuggestions({count, onReply, Telling(error)});
}

void HwSocialFriendsService::InviteFriend(User toUser, const std::string &friendSource,
										  Callback<std::shared_ptr<HwFriendRequestModel>> success, Callback<> error) {
	if (!toUser)
		return error();
	auto onReply = [this, toUser, success](const SendFriendRequestResponse &reply) {
		// Reported once the backend has taken the request, so failed invitations aren't counted.
		HwAnalyticsHelper::SendFriendsEvent("add_friend", toUser->TarnquillId, toUser->Tag);
		success(convertFriendRequestROToHwFriendRequestModel(reply.SendFriendRequest, ownPlayer, toUser));
		// A reference, so the erasing below changes the cached list itself and not a copy.
		Keys &cached = _cachedFindFriendsIdsList();
		// Empty ids are cleared out only along with a hit: from {a, "", b}, inviting a leaves {b},
		// while inviting c changes nothing.
		if (std::erase(cached, toUser->Id) > 0)
			std::erase(cached, "");
	};
	QDSocialModule()->SendFriendRequest({toUser->Id, friendSource, onReply, Telling(error)});
}

void HwSocialFriendsService::GetFriendsRequestsList(Callback<const FriendRequests &> success, Callback<> error) {
	auto onReply = [this, success](const GetFriendRequestsResponse &reply) {
		FriendRequests requests =
			convertActiveFriendRequestROListToHwFriendRequestModelList(reply.ActiveFriendRequestsList, ownPlayer);
		receivedFriendRequestsListLocalCopy = requests;
		// Players who already have a request from this one leave the suggestions. It happens
		// before success, so a screen that then asks for suggestions doesn't offer them again.
		RemoveFromCachedFindFriendsIdsList(reply.ActiveSentFriendRequestsIDList);
		success(requests);
	};
	QDSocialModule()->GetFriendRequests({onReply, Telling(error)});
}

void HwSocialFriendsService::RespondFriendRequest(std::shared_ptr<HwFriendRequestModel> request, int responseType,
												  Callback<const std::string &> success, Callback<> error) {
	if (!request)
		return error();
	auto onReply = [this, responseType, success](const RespondFriendRequestResponse &reply) {
		// An accepted request makes the local friend lists stale. The |= keeps an earlier need
		// alive: when it is already true, declining another request leaves it true. GetFriendLists
		// clears it.
		_needsRefresh |= responseType == QDSocialGBSModuleConsts::FriendRequestResponseType::ACCEPT;
		success(reply.RequestKey);
	};
	QDSocialModule()->RespondFriendRequest({request->RequestKey, responseType, onReply, Telling(error)});
}

void HwSocialFriendsService::BlockPlayer(User user, Callback<> success, Callback<> error) {
	if (!user)
		return error();
	// The local lists aren't touched here; the next reply to GetFriendLists brings the change into
	// them.
	QDSocialModule()->BlockPlayer({user->Id, [success](const auto &) { success(); }, Telling(error)});
}

void HwSocialFriendsService::UnblockPlayer(User user, Callback<> success, Callback<> error) {
	if (!user)
		return error();
	// As with blocking, success means that the backend has agreed, not that the local lists have
	// changed.
	QDSocialModule()->UnblockPlayer({user->Id, [success](const auto &) { success(); }, Telling(error)});
}

// ---- Gifts ----

// A period that has run out ends only when somebody asks how many gifts are left.
void HwSocialFriendsService::SendGiftToUser(User user, const HwGiftModel &gift, Callback<> success,
											Callback<int> error) {
	if (!user)
		return error(GIFT_FAILED);
	// Neither callback runs in these cases, so a caller that waits for an answer has to check both
	// conditions first.
	if (_numberOfGiftsLeftToSend() == 0 || HasUserBeenSentGift(user))
		return;
	// The gift's kind is copied, because the caller's gift may be gone when the reply comes.
	// Nothing is counted before that, so a failed gift uses up none of the limit.
	auto onReply = [this, user, giftId = gift.GiftId, success](const SendGiftResponse &) {
		// Counted before the check, so that the last gift of the period starts the cooldown
		// itself.
		_giftsSent()++;
		if (_numberOfGiftsLeftToSend() == 0)
			StartGiftingCooldown();
		// HasUserBeenSentGift searches this list, so the entry is what stops a second gift to the
		// same friend. The key is empty because the reply's is not read.
		sentGiftRequestListLocalCopy.push_back(std::make_shared<HwGiftRequestModel>(ownPlayer, user, "", giftId));
		// The id has to be in the list before StoreGiftRecipients runs, or this receiver would be
		// missing from what is stored.
		giftSentDuringCooldownUserIDLocalPersistedList.push_back(user->Id);
		StoreGiftRecipients();
		success();
	};
	// The gift goes to gift.PlayerId, while the checks and records above use user->Id, so the
	// caller has to name the same player in both.
	QDSocialModule()->SendGift({gift.PlayerId, gift.GiftId, onReply, [error](const auto &) { error(GIFT_FAILED); }});
}

bool HwSocialFriendsService::HasUserBeenSentGift(User user) {
	// No user, or one without an id, counts as not having got a gift. To is read without a check,
	// so whatever adds to the list has to give a receiver.
	return user && !user->Id.empty() && std::ranges::any_of(sentGiftRequestListLocalCopy, [&](const auto &gift) {
			   return gift->To->Id == user->Id;
		   });
}

void HwSocialFriendsService::GetGiftRequestLists(Callback<const GiftRequests &> success, Callback<> error) {
	auto onReply = [this, success](const GetGiftListsResponse &reply) {
		GiftRequests gifts = convertGiftRequestROListToHwGiftRequestModelList(reply.ReceivedGiftsList, ownPlayer);
		// Each reply starts the list of sent gifts afresh, and HasUserBeenSentGift looks nowhere
		// else.
		sentGiftRequestListLocalCopy.clear();
		// The service keeps its own list, but the models in it are shared with the caller, who
		// sees any change to them.
		receivedGiftRequestListLocalCopy = gifts;
		success(gifts);
	};
	QDSocialModule()->GetGiftLists({true, false, onReply, Telling(error)});
}

void HwSocialFriendsService::RespondGiftRequest(const std::string &giftKey, int responseType,
												Callback<const Keys &> success, Callback<> error) {
	// Success gets an empty list and not the gift's key, so the caller has to remember which gift
	// it answered.
	QDSocialModule()->RespondGiftRequest(
		{giftKey, responseType, [success](const auto &) { success({}); }, Telling(error)});
}

void HwSocialFriendsService::RespondGiftRequestBulk(const Keys &, int responseType, Callback<const Keys &> success,
													Callback<> error) {
	// The keys are ignored: the request carries the response type alone, so a caller can't answer
	// just some of the gifts this way. Here too, success gets an empty list.
	QDSocialModule()->RespondGiftRequestBulk({responseType, [success](const auto &) { success({}); }, Telling(error)});
}
