// Both adapters know the same messages, and differ only in how they deliver one.

#include "social/gamebackend/IQDSocialRemoteAdapter.h"
#include "social/gamebackend/QDSocialWire.h"
#include "sync/backend/RemoteAdapters.h"

using namespace QDSocialGBSModuleConsts::GSEvent;

namespace {

// What both adapters share: each operation names its message, and leaves the delivery to Adapter.
template <class Adapter>
class QDSocialRemoteAdapter : public IQDSocialRemoteAdapter {
public:
	// Like the overrides after it, this pairs the message constant with __func__, which here is
	// EnableSocialModuleForPlayer. It has to be written in each override, because inside Send it
	// would yield "Send". The game backend adapter uses that name as the title in its logs and
	// exceptions, so renaming a method changes those texts too.
	void EnableSocialModuleForPlayer(const EnableSocialModuleForPlayerRequest &request) override {
		Send(ENABLE_SOCIAL_MODULE_FOR_PLAYER, __func__, request);
	}
	void GetPlayerProfileByID(const GetPlayerProfileByIDGBSRequest &request) override {
		Send(GET_PLAYER_PROFILE_BY_ID, __func__, request);
	}
	void GetPlayerProfileByIDList(const GetPlayerProfileByIDListGBSRequest &request) override {
		Send(GET_PLAYER_PROFILE_BY_ID_LIST, __func__, request);
	}
	void GetPlayerProfileByTag(const GetPlayerProfileByTagGBSRequest &request) override {
		Send(GET_PLAYER_PROFILE_BY_TAG, __func__, request);
	}
	void UpdatePlayerProfileCampName(const UpdatePlayerProfileCampNameRequest &request) override {
		Send(UPDATE_PLAYER_PROFILE_CAMP_NAME, __func__, request);
	}
	void UpdatePlayerProfilePictureURL(const UpdatePlayerProfilePictureURLRequest &request) override {
		Send(UPDATE_PLAYER_PROFILE_PICTURE_URL, __func__, request);
	}
	void UpdatePlayerProfileCampData(const UpdatePlayerProfileCampDataRequest &request) override {
		Send(UPDATE_PLAYER_PROFILE_CAMP_DATA, __func__, request);
	}
	void UpdatePlayerMetaProfile(const UpdatePlayerMetaProfileRequest &request) override {
		Send(UPDATE_PLAYER_META_PROFILE, __func__, request);
	}
	void GetPlayerCampData(const GetPlayerCampDataRequest &request) override {
		Send(GET_PLAYER_CAMP_DATA, __func__, request);
	}
	void AddPlayerAsFriend(const AddPlayerAsFriendRequest &request) override {
		Send(ADD_PLAYER_AS_FRIEND, __func__, request);
	}
	void SendFriendRequest(const SendFriendRequestRequest &request) override {
		Send(SEND_FRIEND_REQUEST, __func__, request);
	}
	void RespondFriendRequest(const RespondFriendRequestRequest &request) override {
		Send(RESPOND_FRIEND_REQUEST, __func__, request);
	}
	void BlockPlayer(const BlockPlayerRequest &request) override { Send(BLOCK_PLAYER, __func__, request); }
	void UnblockPlayer(const UnblockPlayerRequest &request) override { Send(UNBLOCK_PLAYER, __func__, request); }
	void RemoveFriend(const RemoveFriendRequest &request) override { Send(REMOVE_FRIEND, __func__, request); }
	void SendGift(const SendGiftRequest &request) override { Send(SEND_GIFT, __func__, request); }
	void GetFriendLists(const GetFriendListsRequest &request) override { Send(GET_FRIEND_LISTS, __func__, request); }
	void GetGiftLists(const GetGiftListsRequest &request) override { Send(GET_GIFT_LISTS, __func__, request); }
	void RespondGiftRequest(const RespondGiftRequestRequest &request) override {
		Send(RESPOND_GIFT_REQUEST, __func__, request);
	}
	// Goes through Send like the others, but the request's type then selects the special Deliver
	// overload in each adapter, because its answer is an optional record and not a plain one.
	void RespondGiftRequestBulk(const RespondGiftRequestBulkRequest &request) override {
		Send(RESPOND_GIFT_REQUEST_BULK, __func__, request);
	}
	void GetFriendRequests(const GetFriendRequestsRequest &request) override {
		Send(GET_FRIEND_REQUESTS, __func__, request);
	}
	void GetRandomFriendSuggestions(const GetRandomFriendSuggestionsRequest &request) override {
		Send(GET_RANDOM_FRIEND_SUGGESTIONS, __func__, request);
	}

private:
	template <class Request>
	void Send(const char *message, const char *operation, const Request &request) {
		// The cast is valid because each adapter passes itself as the template argument. Deliver
		// is a template and so can't be virtual; binding it at compile time also keeps the
		// request's exact type, on which the choice of overload and of response type depends.
		// Deliver must stay public in the adapters, or this call won't compile.
		static_cast<Adapter *>(this)->Deliver(message, operation, request);
	}
};

// Sends each message to the game backend.
class GameSparksQDSocialRemoteAdapter final : public QDSocialRemoteAdapter<GameSparksQDSocialRemoteAdapter> {
public:
	template <class Request>
	void Deliver(const char *message, const char *operation, const Request &request) {
		QDSocialWire::Send(message, operation, request, m_logger);
	}
	// With an equally good match a non-template function beats a template, so the bulk request
	// lands here without any test. The operation name is dropped: call titles the exchange with
	// the message itself, and turns off the logging of errors.
	void Deliver(const char *message, const char *, const RespondGiftRequestBulkRequest &request) {
		QDSocialWire::call(message, HwJson::Serialize(request), request.SuccessCallback, request.ErrorCallback,
						   m_logger);
	}

private:
	LogWriter m_logger = HwLogger::GetLogWriter("GameSparksQDSocialRemoteAdapter");
};

// Answers each message at once, and sends nothing.
class MockQDSocialRemoteAdapter final : public QDSocialRemoteAdapter<MockQDSocialRemoteAdapter> {
public:
	template <class Request>
	void Deliver(const char *, const char *, const Request &request) {
		// The braces build an empty answer, for instance a profile response with no PlayerProfile
		// and a ResponseTimestamp of 0. The callback runs before the caller's method returns, so
		// callers must have their own state ready before they send.
		request.SuccessCallback({});
	}
	// Here empty braces would make an optional without a record. Naming the type hands over a
	// present record instead, with no gift keys and a response type of 0.
	void Deliver(const char *, const char *, const RespondGiftRequestBulkRequest &request) {
		request.SuccessCallback(RespondGiftRequestBulkResponse());
	}
};

} // namespace

std::shared_ptr<IQDSocialRemoteAdapter>
QDSocialRemoteAdapterFactory::GetQDSocialRemoteAdapter(const std::string &adapterName) {
	// Both adapter classes are local to this source file, so callers can reach the chosen one only
	// through the interface.
	return RemoteAdapters::Choose<IQDSocialRemoteAdapter, GameSparksQDSocialRemoteAdapter, MockQDSocialRemoteAdapter>(
		adapterName, "[QDSocialRemoteAdapterFactory] Using the mock adapter for the Brightmarrow Social Module.");
}
