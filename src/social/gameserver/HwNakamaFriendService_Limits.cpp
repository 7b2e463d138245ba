/*
 * Works out the limits on gifts, invitations and friend suggestions. Gift and invitation limits
 * come from the counts and reset times in _myUser, with a fallback in each method for a player who
 * isn't signed in. Suggestions are kept in the preferences under two keys, one for the serialised
 * list and one for the time when it expires. Times are compared with the clock at the moment of
 * the call, so two calls in a row may answer differently.
 */
#include "social/gameserver/HwNakamaFriendService.h"

#include "engine/files/Preferences.h"
#include "engine/text/Format.h"
#include "engine/text/Numbers.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/HwDate.h"
#include "foundation/values/Timer.h"
#include "liveops/event/HwEventDefinition.h"

#include <algorithm>

using engine::DateTime;
using engine::TimeSpan;
namespace Preferences = engine::Preferences;
namespace Script = ScriptLocalization::Script;

namespace {

constexpr const char *KEY_CACHE = "__friends_cache";
constexpr const char *KEY_CACHE_TIMESTAMP = "__friends_cache_timestamp";

// The time comes from the server; one that no calendar has counts as the nearest that is in it.
DateTime DateOf(int64_t unixSeconds) {
	// Clamping comes before the multiplication, so that an extreme number doesn't overflow there:
	// -5 counts as 0, and anything above LAST_SECOND counts as LAST_SECOND.
	constexpr int64_t LAST_SECOND = 253402300799;
	return HwDate::FromUnixTime(0) +
		   TimeSpan(std::clamp<int64_t>(unixSeconds, 0, LAST_SECOND) * TimeSpan::TICKS_PER_SECOND);
}

std::string CountdownTo(DateTime end) {
	// An end that has passed shows as zero seconds, not as a negative time.
	return Timer::GetDisplayString(float(std::max(0.0, (end - HwDate::UtcNow()).TotalSeconds())), false);
}

} // namespace

int HwNakamaFriendService::GetGiftsRemaining() const {
	// Never negative: with GIFT_LIMIT + 2 gifts sent the result is 0, not -2. Without a player the
	// whole limit remains.
	return _myUser ? std::max(0, GIFT_LIMIT - _myUser->GiftsSent()) : GIFT_LIMIT;
}

bool HwNakamaFriendService::IsGiftingCooldownExpired() const {
	if (_myUser)
		return HwDate::UtcNow() > DateOf(_myUser->GiftResetTimestamp);
	Globals::ReportError("The gift period was asked for before the player was signed in.");
	return false;
}

bool HwNakamaFriendService::IsGiftingInCooldown() {
	// The count is tested first. Without a player it equals GIFT_LIMIT, so the expiry isn't asked
	// for and no error is reported.
	return GetGiftsRemaining() < GIFT_LIMIT && !IsGiftingCooldownExpired();
}

int HwNakamaFriendService::GetNumberOfGiftsLeftToSend() {
	// Once the period is over, the stored count belongs to the past, so the full limit applies
	// even before the model is refreshed.
	return IsGiftingInCooldown() ? GetGiftsRemaining() : GIFT_LIMIT;
}

bool HwNakamaFriendService::HasUserBeenSentGift(User user) {
	// The recipients count only while the period runs; after it the same friend can be sent a gift
	// again, though the old list still names them.
	return user && !IsGiftingCooldownExpired() && _myUser && std::ranges::count(_myUser->GiftRecipients, user->Id) > 0;
}

std::string HwNakamaFriendService::GetFormattedGiftCooldown() {
	if (!_myUser)
		return {};
	return engine::Format(Script::Event_Camp_Side_Button_Before(),
						  "\n" + CountdownTo(DateOf(_myUser->GiftResetTimestamp)));
}

bool HwNakamaFriendService::IsSocialInviteInCooldown() {
	// Without a player there is no cooldown.
	return _myUser && DateOf(_myUser->InviteResetTimestamp) > HwDate::UtcNow();
}

std::string HwNakamaFriendService::GetFormattedInviteCooldown() {
	if (!_myUser)
		return {};
	return engine::Format(Script::Friend_Social_Dragon_Come_Back(),
						  HwEventDefinition::FormatTimeSpan(DateOf(_myUser->InviteResetTimestamp) - HwDate::UtcNow()));
}

DateTime HwNakamaFriendService::GetSuggestionTimestamp() {
	// Text that is no number becomes 0 ticks, and a number outside the range of DateTime gives a
	// default one instead of being passed to the constructor.
	int64_t ticks = engine::ParseInt64(Preferences::GetText(KEY_CACHE_TIMESTAMP)).value_or(0);
	return ticks >= 0 && ticks <= DateTime::MAX_TICKS ? DateTime(ticks) : DateTime();
}

bool HwNakamaFriendService::IsSuggestionsCacheExpired() {
	return HwDate::UtcNow() > GetSuggestionTimestamp();
}

std::string HwNakamaFriendService::GetFormattedFindFriendsCooldown() {
	return CountdownTo(GetSuggestionTimestamp());
}

void HwNakamaFriendService::ResetSuggestionsCampTimestamp() {
	constexpr double HOURS_KEPT = 4;
	// Stores the moment of expiry, not the present: at 10:00 UTC it writes the ticks of 14:00,
	// which IsSuggestionsCacheExpired compares directly with the clock.
	Preferences::SetText(KEY_CACHE_TIMESTAMP,
						 std::to_string((HwDate::UtcNow() + TimeSpan::FromHours(HOURS_KEPT)).Ticks()));
}

HwNakamaFriendService::Users HwNakamaFriendService::ReadCachedSuggestions() {
	std::string text = Preferences::GetText(KEY_CACHE);
	// Text that can't be read gives an empty list, as a missing one does.
	Users users = text.empty() ? Users() : HwJson::Deserialize<Users>(text).value_or(Users());
	// Null entries must go, because RemoveCachedSuggestion reads the Id of the entries it
	// searches.
	std::erase(users, nullptr);
	return users;
}

void HwNakamaFriendService::CacheSuggestions(const Users &users) {
	Preferences::SetText(KEY_CACHE, HwJson::Serialize(users));
	Preferences::Save();
}

void HwNakamaFriendService::RemoveCachedSuggestion(const std::string &userId) {
	Users users = ReadCachedSuggestions();
	auto found = std::ranges::find(users, userId, &HwUserModel::Id);
	// An unknown id leaves the stored list as it is and saves nothing.
	if (found == users.end())
		return;
	users.erase(found);
	CacheSuggestions(users);
}

void HwNakamaFriendService::ClearSuggestionCache() {
	// List and expiry go together, so that no running cooldown is left behind for a list that is
	// gone.
	Preferences::Delete(KEY_CACHE);
	Preferences::Delete(KEY_CACHE_TIMESTAMP);
	Preferences::Save();
}
