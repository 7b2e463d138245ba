/*
 * Gathers the game's play, economy and interface events behind one namespace of free functions, so
 * that callers needn't build payloads or know the analytics service. Each function hands the tag
 * "analytics" to NotBuilt and does nothing else. No argument is read and no state is kept, so the
 * functions depend on neither each other nor an order of calls. What matters to callers is the
 * parameter lists, where neighbours of the same type can change places without a word from the
 * compiler.
 */
#include "analytics/HwAnalyticsHelper.h"

#include "foundation/NotBuilt.h"

namespace HwAnalyticsHelper {

// The offer comes by value, so the call shares ownership of it until it returns. It isn't
// dereferenced here, so an earning without an offer can pass null.
void SendEconEarnEvent(CurrencyID currency, EnumEconEarnType type, const std::string &levelID,
					   engine::Def<MatchObjectDefinition> definition, int64_t itemIID, int amount,
					   const std::string &redeemedCode, const std::string &redeemedGiftID,
					   std::shared_ptr<QDCRMOffer> offer) {
	NotBuilt("analytics");
}
// The code and gift variants take the same three types in the same order, so only the function's
// name tells a code from a gift ID. Choose it with care, as the compiler accepts either string in
// both.
void SendCRMCodeRedeemEconEarnEvent(CurrencyID currency, int amount, const std::string &code) {
	NotBuilt("analytics");
}
void SendCRMGiftRedeemEconEarnEvent(CurrencyID currency, int amount, const std::string &giftID) {
	NotBuilt("analytics");
}
void SendEconSpendEvent(CurrencyID currency, EnumEconSpendType type, const std::string &levelID,
						engine::Def<MatchObjectDefinition> definition, int64_t itemIID, int amount,
						const std::string &objectName, const std::string &objectFID) {
	NotBuilt("analytics");
}
void SendCRMCodeReturnEconSpendEvent(CurrencyID currency, int amount, const std::string &code) {
	NotBuilt("analytics");
}
void SendCRMOfferEconSpendEvent(const std::string &offerID, int amount) {
	NotBuilt("analytics");
}
// The amount comes first here and the currency second, the reverse of the other economy events
// that take both.
void SendEggBankEconSpendEvent(int amount, CurrencyID currency) {
	NotBuilt("analytics");
}
// Two strings open the list and a third closes it. Swapping storeType and type still compiles, so
// check their order at each call.
void SendStoreFunnelEvent(const std::string &storeType, const std::string &type,
						  engine::Def<MatchObjectDefinition> definition, int64_t itemIID, const std::string &screen) {
	NotBuilt("analytics");
}
void SendStoreFunnelIAPEvent(const std::string &storeType, const std::string &type,
							 engine::Def<PremiumCurrencyPackDefinition> pack, const std::string &screen,
							 const std::string &transactionID) {
	NotBuilt("analytics");
}
void SendLevelRewardEvent(const std::string &levelID, engine::Def<MatchObjectDefinition> definition, int64_t itemIID,
						  bool taken, CurrencyID currency, int price) {
	NotBuilt("analytics");
}
void SendCRMOfferEvent(const std::string &step, std::shared_ptr<QDCRMOffer> offer, const std::string &transactionID) {
	NotBuilt("analytics");
}
// The cooldown is a double here, but a float in the chest, dupe and challenge events. A float
// holds whole numbers exactly only up to 16777216, so 16777217 keeps its value here and would be
// rounded there.
void SendTimedBundleEvent(const std::string &offerType, const std::string &step, const std::string &chestID,
						  double cooldown) {
	NotBuilt("analytics");
}
void SendClaimIAPEvent(const std::string &sku, const std::string &payload, const std::string &transactionID) {
	NotBuilt("analytics");
}
// A vector of pairs, not a map: the order is the caller's, and the same item may appear twice with
// separate amounts.
void SendCRMRedeemItemEvent(const std::string &type, const std::vector<std::pair<std::string, int>> &itemAmounts) {
	NotBuilt("analytics");
}
// The gem amount has 64 bits here and only an int's width in the other events, so passing such a
// value on to one of those can narrow it.
void SendProgressionDupeEvent(const std::string &step, engine::Def<MatchObjectDefinition> definition, int64_t itemIID,
							  float cooldown, int64_t gemAmount) {
	NotBuilt("analytics");
}
void SendEggBankEvent(const std::string &step, const std::string &levelID,
					  engine::Def<MatchObjectDefinition> definition, int64_t itemIID) {
	NotBuilt("analytics");
}
void SendChestEvent(const std::string &type, const std::string &levelID, engine::Def<MatchObjectDefinition> definition,
					int64_t itemIID) {
	NotBuilt("analytics");
}
void SendRewardChestEvent(const std::string &chestType, const std::string &step, const std::string &chestID,
						  int chestSlot, float cooldown) {
	NotBuilt("analytics");
}
void SendOfacEvent(const std::string &type) {
	NotBuilt("analytics");
}

// Six ints stand in a row: three counts of play, then three balances. Two bools precede the level
// and two follow the balances. Swapped neighbours compile, so match each argument to its name.
void SendStartLevelEvent(bool homeLevel, bool newGame, const std::string &levelID, int timesWon, int timesPlayed,
						 int totalLevelsPlayed, int coins, int gems, int stone, bool secret, bool challenge) {
	NotBuilt("analytics");
}
void SendEndLevelEvent(const EndOfLevel &level) {
	NotBuilt("analytics");
}
// The merged count comes before the combo index. Both are ints, so the compiler won't notice an
// exchange.
void SendMergeEvent(const std::string &levelID, engine::Def<MatchObjectDefinition> definition, int64_t itemIID,
					int mergedCount, int comboIndex, bool homeLevel) {
	NotBuilt("analytics");
}
void SendUseEvent(const std::string &levelID, engine::Def<MatchObjectDefinition> definition, int64_t itemIID,
				  bool homeLevel) {
	NotBuilt("analytics");
}
void SendDestroyItemEvent(const std::string &levelID, engine::Def<MatchObjectDefinition> definition, int64_t itemIID) {
	NotBuilt("analytics");
}
void SendDiscoverEvent(const std::string &levelID, engine::Def<MatchObjectDefinition> definition, int64_t itemIID) {
	NotBuilt("analytics");
}
void SendTutorialEvent(const std::string &levelID, const std::string &tipID, int pageNumber) {
	NotBuilt("analytics");
}
void SendFirstStepsEvent(const std::string &levelID, const std::string &tutorialID, const std::string &step) {
	NotBuilt("analytics");
}
void SendZenShowcaseEvent() {
	NotBuilt("analytics");
}
// Each breed comes with exactly 11 ints. An array initialised with three values holds zeros in the
// other eight, and one with twelve doesn't compile.
void SendDragonBookEvent(const std::vector<std::pair<std::string, std::array<int, 11>>> &countsByBreed) {
	NotBuilt("analytics");
}
void SendManualWakeEvent(int count, float time) {
	NotBuilt("analytics");
}
void SendManualSleepEvent(int count) {
	NotBuilt("analytics");
}
// Number and bool convert into each other silently. Swapping the last two arguments, 30.0f and
// true, would give a cooldown of 1 and an optional of true.
void SendChallengeFunnelEvent(const std::string &levelID, const std::string &step, float cooldown, bool optional) {
	NotBuilt("analytics");
}
// The score precedes the duration and the three tool counts follow it, in the order shovels,
// bombs, swappers.
void SendScoreAttackEndgameEvent(const std::string &levelID, int levelIndex, int score, float duration, int shovels,
								 int bombs, int swappers) {
	NotBuilt("analytics");
}
// Takes one definition and one item per call, so a caller with several objects calls it once for
// each.
void SendScoreAttackObjects(const std::string &levelID, int levelIndex, engine::Def<MatchObjectDefinition> definition,
							int64_t itemIID) {
	NotBuilt("analytics");
}
void SendEventFunnelEvent(const std::string &eventName, const std::string &step) {
	NotBuilt("analytics");
}
void SendEventQuestEvent(const std::string &questID) {
	NotBuilt("analytics");
}
void SendEventScoreEvent(const std::string &eventName, const std::string &type, const std::string &itemID, int amount,
						 int score) {
	NotBuilt("analytics");
}
void SendEventRewardEvent(const std::string &eventName, int tierID, engine::Def<MatchObjectDefinition> definition) {
	NotBuilt("analytics");
}
// fractionOfTier is an int, so a share such as 0.75 would be cut to 0 on the way in. The caller
// has to scale it to a whole number first.
void SendEventOverPopupEvent(bool offerTaken, engine::Def<MatchObjectDefinition> definition, int64_t itemIID,
							 int fractionOfTier, int gemAmount) {
	NotBuilt("analytics");
}
// The object indices come as a list by reference, which may be empty. The total is a separate
// argument and isn't checked against the list's size.
void SendEventOverDoubleEvent(const std::string &step, const std::vector<int> &objectIndices, int totalObjects,
							  int spinNumber, int gemAmount) {
	NotBuilt("analytics");
}
void SendDailyQuestEvent(const std::string &questID, const std::string &step) {
	NotBuilt("analytics");
}
void SendRewardClaimEvent(const std::string &items, const std::string &step) {
	NotBuilt("analytics");
}
// The alarm index is text, unlike the level index of the score attack events, so a caller that
// holds a number converts it with std::to_string.
void SendAlarmFunnelEvent(const std::string &type, const std::string &alarmID, const std::string &alarmIndex) {
	NotBuilt("analytics");
}
void SendRewardedFunnelEvent(const std::string &type, const std::string &step) {
	NotBuilt("analytics");
}
void SendHypeEvent(const std::string &type, const std::string &step) {
	NotBuilt("analytics");
}
void SendItemListEvent(const std::string &payload) {
	NotBuilt("analytics");
}

void SendUIEvent(const std::string &screen, const std::string &button) {
	NotBuilt("analytics");
}
void SendInitEvent(const std::string &type) {
	NotBuilt("analytics");
}
void SendLoadFailedEvent(const std::string &levelID) {
	NotBuilt("analytics");
}
void SendLinkIdEvent(const std::string &type, const std::string &id) {
	NotBuilt("analytics");
}
// The last argument is a bool, to which a string literal also converts, as true. A fourth text
// passed by mistake would therefore compile.
void SendCloudSaveEvent(const std::string &type, const std::string &screen, const std::string &details,
						bool withCommonFields) {
	NotBuilt("analytics");
}
void SendCloudMigrateEvent(const std::string &deviceID, const std::string &socialNetworkID) {
	NotBuilt("analytics");
}
void SendFriendsEvent(const std::string &type, const std::string &backendUserID, const std::string &friendTag) {
	NotBuilt("analytics");
}
// The IDs are borrowed for the length of the call, and an empty list is accepted.
void SendFriendInviteEvent(const std::string &type, const std::vector<std::string> &invitedIDs) {
	NotBuilt("analytics");
}
void SendProfileEvent(const std::string &name) {
	NotBuilt("analytics");
}
void SendNicknameEvent(const std::string &nickname) {
	NotBuilt("analytics");
}

} // namespace HwAnalyticsHelper
