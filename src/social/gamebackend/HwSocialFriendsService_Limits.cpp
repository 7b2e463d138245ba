// The three periods of the older friend service: for gifts, for suggestions and for invitations.

#include "app/Game.h"
#include "engine/text/Format.h"
#include "foundation/text/HwJson.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Timer.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "framework/timer/ITimerService.h"
#include "liveops/event/HwEventDefinition.h"
#include "social/gamebackend/HwSocialFriendsService.h"

#include <algorithm>

using engine::TimeSpan;

namespace {

constexpr int INVITES_FOR_THE_DRAGON = 4;
constexpr double HOURS_BETWEEN_INVITES = 23;

int64_t ServerTicks() {
	return HwServices::GetTimerService()->UtcNow().Ticks();
}

// Positive while the stamp lies ahead, zero or negative once it has passed. A stamp of 0 gives a
// large negative span, so it reads as no cooldown.
TimeSpan TimeUntil(int64_t ticks) {
	return TimeSpan(ticks - ServerTicks());
}

int64_t FromNow(TimeSpan span) {
	return ServerTicks() + span.Ticks();
}

} // namespace

HwPlayer &HwSocialFriendsService::Counters() {
	return Game::Instance->player;
}

// ---- Gifts ----

void HwSocialFriendsService::Awake() {
	std::string stored = persistencyService->GetString(PERSISTENCY_KEY__LOCAL_GIFT_SENT_USERS);
	// Stored text that cannot be read as a list leaves an empty one as well, through value_or.
	if (stored.empty())
		StoreGiftRecipients();
	else
		giftSentDuringCooldownUserIDLocalPersistedList = HwJson::Deserialize<Keys>(stored).value_or(Keys());
}

void HwSocialFriendsService::StoreGiftRecipients() {
	persistencyService->SetString(PERSISTENCY_KEY__LOCAL_GIFT_SENT_USERS,
								  HwJson::Serialize(giftSentDuringCooldownUserIDLocalPersistedList), true);
}

// It goes by the count alone and leaves the cooldown to its callers. The floor is needed because
// StartGiftingCooldown counts past the limit: 5 gifts become 6, and 5 - 6 would give -1.
int HwSocialFriendsService::_numberOfGiftsLeftToSend() {
	return std::max(0, NUMBER_OF_GIFTS_TO_SEND - _giftsSent());
}

int HwSocialFriendsService::GetNumberOfGiftsLeftToSend() {
	// Without this step first, a cooldown that has just run out would still answer 0 instead of 5.
	CheckForEndOfCooldown();
	return _numberOfGiftsLeftToSend();
}

void HwSocialFriendsService::CheckForEndOfCooldown() {
	// While gifts are left, the count and the recipients stay as they are, whatever the time. Once
	// the fifth gift is counted the cooldown must be running, or the next call here puts the count
	// back to 0 at once.
	if (_numberOfGiftsLeftToSend() > 0 || IsGiftingInCooldown())
		return;
	_giftsSent() = 0;
	if (ownPlayer)
		ownPlayer->GiftRecipients.clear();
	giftSentDuringCooldownUserIDLocalPersistedList.clear();
	// The list outlives the run, so the emptied one is written out too. Otherwise Awake would
	// bring the old recipients back.
	StoreGiftRecipients();
}

// The last gift is counted once more here, which no player can see.
void HwSocialFriendsService::StartGiftingCooldown() {
	_giftsSent()++;
	_timeStampOfGiftReset() = FromNow(TimeSpan::FromDays(1));
}

TimeSpan HwSocialFriendsService::TimeUntilGiftingCooldownEnds() {
	return TimeUntil(_timeStampOfGiftReset());
}

std::string HwSocialFriendsService::GetFormattedGiftCooldown() {
	std::string left = Timer::GetDisplayString(float(TimeUntilGiftingCooldownEnds().TotalSeconds()), false);
	return engine::Format(ScriptLocalization::Get("Script/Event_Camp_Side_Button_Before"), "\n" + left);
}

// ---- Suggestions ----

TimeSpan HwSocialFriendsService::GetTimeUntilFindFriendsCooldownEnds() {
	return TimeUntil(_timestampOfFindFriendsReset());
}

void HwSocialFriendsService::ResetFindFriendsCooldown() {
	_timestampOfFindFriendsReset() = FromNow(TimeSpan::FromDays(1));
}

std::string HwSocialFriendsService::GetFormattedFindFriendsCooldown() {
	return HwEventDefinition::FormatTimeSpan(GetTimeUntilFindFriendsCooldownEnds());
}

void HwSocialFriendsService::CacheFindFriendsList(const Users &users) {
	Keys &cached = _cachedFindFriendsIdsList();
	cached.clear();
	for (const User &user : users)
		cached.push_back(user->Id);
}

void HwSocialFriendsService::RemoveFromCachedFindFriendsIdsList(const Keys &ids) {
	if (ids.empty())
		return;
	Keys kept;
	// Taking B out of A, B, A, C leaves A, C: the order stays, and repeats go as well. With no ids
	// to remove, the early return leaves repeats in place.
	for (const std::string &id : _cachedFindFriendsIdsList())
		if (std::ranges::count(ids, id) == 0 && std::ranges::count(kept, id) == 0)
			kept.push_back(id);
	_cachedFindFriendsIdsList() = std::move(kept);
}

// ---- Invitations ----

int HwSocialFriendsService::GetSocialInvitesSent() {
	return _numberOfInvitesSent();
}

bool HwSocialFriendsService::IsSocialInviteInCooldown() {
	return _timestampOfInviteReset() > ServerTicks();
}

void HwSocialFriendsService::SocialInviteSent(engine::Callback<bool> callback) {
	// This is read before the stamp moves, since afterwards it would come out false. Invitations
	// at hours 0, 10 and 23 bring the count to 1, 1 and 2, so four that count take at least 69
	// hours.
	bool counts = !IsSocialInviteInCooldown();
	if (counts) {
		_timestampOfInviteReset() = FromNow(TimeSpan::FromHours(HOURS_BETWEEN_INVITES));
		_numberOfInvitesSent()++;
	}
	callback(counts);
}

std::string HwSocialFriendsService::GetFormattedInviteCooldown() {
	return engine::Format(ScriptLocalization::Get("Script/Friend_Social_Dragon_Come_Back"),
						  HwEventDefinition::FormatTimeSpan(TimeUntil(_timestampOfInviteReset())));
}

bool HwSocialFriendsService::CanClaimSocialDragon() {
	// The count can pass four, because SocialInviteSent goes on adding. A claim at six uses up all
	// six.
	return _numberOfInvitesSent() >= INVITES_FOR_THE_DRAGON;
}

// The dragon itself is the caller's to give.
void HwSocialFriendsService::TryClaimSocialDragon(engine::Callback<bool> callback) {
	bool isEarned = CanClaimSocialDragon();
	// The count is zeroed before the callback runs, so a second claim made from inside it gets
	// false.
	if (isEarned)
		_numberOfInvitesSent() = 0;
	callback(isEarned);
}
