/*
 * Signs the player in at the game server and keeps the model of their own user, with its
 * invitation and gift limits. Authenticate attaches SignIn, which opens the session and then has
 * LoadMyUser join the account with the server's metadata. Callbacks and background routines hold
 * the service by a shared pointer, so it must itself be owned by one. The user model can go away
 * during any wait, which is why it is checked again afterwards.
 */
#include "social/gameserver/HwNakamaFriendService.h"

#include "engine/log/Log.h"
#include "foundation/QDConsts.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/HwServices.h"
#include "framework/SceneAttachment.h"
#include "framework/store/IPersistencyService.h"
#include "social/IFacebook.h"
#include "social/gameserver/HwNakamaSessionApi.h"

using engine::Callback;
using engine::Routine;

namespace {
constexpr int64_t MILLISECONDS_PER_SECOND = 1000;
}

void HwNakamaFriendService::Authenticate(Callback<bool> callback) {
	SceneAttachment::AttachCoroutine(SignIn(shared_from_this(), std::move(callback)));
}

Routine HwNakamaFriendService::SignIn(std::shared_ptr<HwNakamaFriendService> self, Callback<bool> callback) {
	bool isSignedIn = false;
	// This is a count and not a flag because a second Authenticate may start before the first has
	// ended.
	self->m_signInsUnderWay++;
	co_await self->_sessionApi->Authenticate(isSignedIn);
	try {
		if (isSignedIn)
			co_await self->LoadMyUser();
		else
			self->_myUser = nullptr;
	} catch (const std::exception &failure) {
		engine::Log::Exception(failure);
		isSignedIn = false;
	}
	self->m_signInsUnderWay--;
	// The state is settled before the callback, which may ask the service for it.
	self->_isAuthenticated = isSignedIn;
	callback(isSignedIn);
}

Routine HwNakamaFriendService::LoadMyUser() {
	auto me = HwUserModel::FromApiUser<HwUserModel::Player>(_sessionApi->account.value().user);
	Payload::Metadata metadata;
	co_await _friendApi.GetMetadata(metadata);
	// The session may have ended while the metadata was awaited. Going on would set a user for a
	// session that is gone.
	if (!_sessionApi->session)
		throw engine::Exception("The session ended during the sign-in.");
	me->InvitesSent = metadata.invite.invites_sent;
	me->RewardsClaimed = metadata.invite.rewards_claimed;
	// The server counts in milliseconds and the model in seconds; the division drops the rest, so
	// 5999 becomes 5.
	me->InviteResetTimestamp = metadata.invite.reset_timestamp / MILLISECONDS_PER_SECOND;
	me->GiftResetTimestamp = metadata.gifts.reset_timestamp / MILLISECONDS_PER_SECOND;
	me->GiftRecipients = std::move(metadata.gifts.recipients);
	// The model is put in place only when complete, so a failure above leaves the former one
	// untouched.
	_myUser = me;
	HwServices::GetDB()->SetString(FRIEND_TAG_USERPREF, me->Tag, true);
}

bool HwNakamaFriendService::IsSocialModuleEnabled() {
	return !BrightmarrowAppConfig::CHILD_MODE_ON() &&
		   HwServices::GetDB()->GetBool(QDConsts::FRIENDS_ENABLED_FIELD, QDConsts::FRIENDS_ENABLED_DEFAULT);
}

// The one built-in friend needs no request, so success is called before this returns and the error
// callback is never used.
void HwNakamaFriendService::GetNPCs(Callback<const Friends &> success, Callback<>) {
	if (!success)
		return;
	auto mirt = std::make_shared<HwUserModel::Friend>();
	mirt->Id = mirt->TarnquillId = "10000000000000000000000000000001";
	mirt->ProfileType = HwUserModel::Friend::BUILT_IN;
	mirt->Tag = "AAAAAAAAAA";
	mirt->ProfilePicUrl = "Profile_picture_7";
	mirt->Name = mirt->CampName = "Mirt's Camp";
	mirt->DragonPower = mirt->Score = mirt->StarCount = 500;
	mirt->DragonsDiscovered = 1000;
	success({mirt});
}

void HwNakamaFriendService::SocialInviteSent(Callback<bool> callback) {
	_friendApi.SendSocialNetworkInvite([self = shared_from_this(), callback](bool succeeded, int64_t resetTime) {
		// Logout may have cleared the user before the answer came. The invitation is then reported
		// as not counted.
		const bool counts = succeeded && self->_myUser;
		if (counts) {
			self->_myUser->InvitesSent++;
			self->_myUser->InviteResetTimestamp = resetTime / MILLISECONDS_PER_SECOND;
		}
		callback(counts);
	});
}

void HwNakamaFriendService::Logout() {
	_isAuthenticated = false;
	_sessionApi->Logout();
	_friendsBook.Clear();
	_notifications.Clear();
	// The suggestions lie in the preferences and would otherwise outlast this player's session.
	ClearSuggestionCache();
	_myUser = nullptr;
}

Routine HwNakamaFriendService::_LinkFacebook() {
	if (!_sessionApi->account)
		throw engine::Exception("There is no account at the game server.");
	const std::string linkedId = _sessionApi->account->user.facebook_id;
	const std::optional<FBUser> member = HwServices::GetFacebookAdapter()->GetMe();
	// Without this the link that stands would be taken away, and none put in its place.
	if (!member)
		throw engine::Exception("Nobody is logged in at the social network.");
	// This starts as true so that an account with no link, or with this member's link, passes the
	// check below without an unlinking.
	bool succeeded = true;
	if (!linkedId.empty() && linkedId != member->Id)
		co_await UnlinkFacebook(succeeded);
	if (!succeeded)
		throw engine::Exception("Couldn't unlink facebook");
	co_await _sessionApi->client.LinkFacebook(_sessionApi->session,
											  HwServices::GetFacebookAdapter()->GetCurrentAccessToken(), false);
	// The account in memory still has the former link, which the next call would compare with.
	co_await _sessionApi->FetchAccount(succeeded);
}

Routine HwNakamaFriendService::UnlinkFacebook(bool &isUnlinked) {
	Response response;
	co_await _sessionApi->Call("unlink_facebook", std::nullopt, response);
	// Only a refusal shows in the flag; an exception goes on to the caller.
	isUnlinked = response.status_code == 0;
}
