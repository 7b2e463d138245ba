/*
 * Gives the social messages of the game backend one common path. An operation hands its request to
 * Pass, which has validateRequest check and complete it, and only then calls the adapter's
 * operation of the same name. The operations return nothing: a refused request hears of it through
 * its own error callback, before the call ends.
 */
#pragma once

#include "social/gamebackend/IQDSocialRemoteAdapter.h"
#include "sync/backend/AbstractGameBackendServiceModule.h"

// The game's own module of the game backend, with one operation for each social message. It sends a message in the
// player's name, unless it has no adapter, nobody is signed in, or the message lacks something.
class QDSocialGBSModule final : public AdaptedBackendModule<IQDSocialRemoteAdapter> {
public:
	QDSocialGBSModule()
		: AdaptedBackendModule("Brightmarrow Social GameBackendService",
							   QDSocialRemoteAdapterFactory::GetQDSocialRemoteAdapter) {}

	// Here and below the request is taken by value, because validateRequest writes the player's id
	// into it. The caller's own object stays unchanged, and Pass can work on the copy by
	// reference.
	void EnableSocialModuleForPlayer(EnableSocialModuleForPlayerRequest request) {
		Pass(request, &Adapter::EnableSocialModuleForPlayer);
	}
	void GetPlayerProfileByID(GetPlayerProfileByIDGBSRequest request) { Pass(request, &Adapter::GetPlayerProfileByID); }
	void GetPlayerProfileByIDList(GetPlayerProfileByIDListGBSRequest request) {
		Pass(request, &Adapter::GetPlayerProfileByIDList);
	}
	void GetPlayerProfileByTag(GetPlayerProfileByTagGBSRequest request) {
		Pass(request, &Adapter::GetPlayerProfileByTag);
	}
	void UpdatePlayerProfileCampName(UpdatePlayerProfileCampNameRequest request) {
		Pass(request, &Adapter::UpdatePlayerProfileCampName);
	}
	void UpdatePlayerProfilePictureURL(UpdatePlayerProfilePictureURLRequest request) {
		Pass(request, &Adapter::UpdatePlayerProfilePictureURL);
	}
	void UpdatePlayerProfileCampData(UpdatePlayerProfileCampDataRequest request) {
		Pass(request, &Adapter::UpdatePlayerProfileCampData);
	}
	void UpdatePlayerMetaProfile(UpdatePlayerMetaProfileRequest request) {
		Pass(request, &Adapter::UpdatePlayerMetaProfile);
	}
	void GetPlayerCampData(GetPlayerCampDataRequest request) { Pass(request, &Adapter::GetPlayerCampData); }
	void AddPlayerAsFriend(AddPlayerAsFriendRequest request) { Pass(request, &Adapter::AddPlayerAsFriend); }
	void SendFriendRequest(SendFriendRequestRequest request) { Pass(request, &Adapter::SendFriendRequest); }
	void RespondFriendRequest(RespondFriendRequestRequest request) { Pass(request, &Adapter::RespondFriendRequest); }
	void BlockPlayer(BlockPlayerRequest request) { Pass(request, &Adapter::BlockPlayer); }
	void UnblockPlayer(UnblockPlayerRequest request) { Pass(request, &Adapter::UnblockPlayer); }
	void RemoveFriend(RemoveFriendRequest request) { Pass(request, &Adapter::RemoveFriend); }
	void SendGift(SendGiftRequest request) { Pass(request, &Adapter::SendGift); }
	void GetFriendLists(GetFriendListsRequest request) { Pass(request, &Adapter::GetFriendLists); }
	void GetGiftLists(GetGiftListsRequest request) { Pass(request, &Adapter::GetGiftLists); }
	void RespondGiftRequest(RespondGiftRequestRequest request) { Pass(request, &Adapter::RespondGiftRequest); }
	void RespondGiftRequestBulk(RespondGiftRequestBulkRequest request) {
		Pass(request, &Adapter::RespondGiftRequestBulk);
	}
	void GetFriendRequests(GetFriendRequestsRequest request) { Pass(request, &Adapter::GetFriendRequests); }
	void GetRandomFriendSuggestions(GetRandomFriendSuggestionsRequest request) {
		Pass(request, &Adapter::GetRandomFriendSuggestions);
	}

	// Whether the request may be sent. If not, its error callback has been told why. None throws an HwException.
	bool validateRequest(BaseQDGBSRequest *request);
	// Overwrites whatever requester the caller has set, and puts in an empty id where none is
	// known. A null request is left alone.
	static void enrichRequest(BaseQDGBSRequest *request);

	// Drops the adapter, so a request that comes afterwards is refused through its error callback
	// instead of being sent.
	void Destroy() override;

private:
	using Adapter = IQDSocialRemoteAdapter;

	// Request is deduced from both arguments, so an operation paired with the type of another
	// message does not compile. The type must derive from BaseQDGBSRequest, as validateRequest
	// takes it by that pointer. The adapter needs no check of its own here, because
	// validateRequest has already refused a request without one.
	template <class Request>
	void Pass(Request &request, void (Adapter::*operation)(const Request &)) {
		if (validateRequest(&request))
			(*adapter.*operation)(request);
	}
};
