/*
 * Declares the calls through which the game reports earning, spending, play and app steps to the
 * analytics service. A typical economy or app call builds one EventBuilder, appends its keys in a
 * fixed order and sends the event before it returns. The order of the keys is part of what the
 * receiver reads, so a new key in the middle moves those behind it. Results of a level visit
 * travel together in EndOfLevel. Purchases go out in two ways from the same pack and product:
 * tracked at once, or handed back as JSON for a server. The load events share one start time, kept
 * for the whole run.
 */
#pragma once

#include "analytics/ServiceEvents.h"
#include "engine/core/Ref.h"
#include "foundation/ids/CurrencyID.h"
#include "foundation/ids/EconReasons.h"

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

class MatchObjectDefinition;
class PremiumCurrencyPackDefinition;
class QDCRMOffer;
struct StoreProduct;
// A scoped enum declared without a type has int beneath it, so EndOfLevel can hold one by value
// although its enumerators are not known here. If the enum is ever given another underlying type,
// this line must change with it.
enum class EnumLevelEndStatus;

// Tells the makers what players do: one function for each family of events. None of them waits or queues, and without
// an analytics service none reads or does anything. An `itemIID` is the GUID of a board object, and -1 or 0 without
// one.
namespace HwAnalyticsHelper {

// How a visit to a level went. LevelUtils fills it.
struct EndOfLevel {
	// The braces give the enumerator with the value zero, so a struct that was never filled still
	// has a defined reason.
	EnumLevelEndStatus endReason{};
	std::string levelID;
	// This and the other counts start at zero, so a field left unfilled looks the same as a true
	// count of zero.
	int timesPlayed = 0;
	int totalLevelsPlayed = 0;
	float duration = 0;
	int score = 0;
	int mergeCount = 0;
	int moveCount = 0;
	int orderCount = 0;
	int comboCount = 0;
	bool goal1Done = false;
	bool goal2Done = false;
	bool goal3Done = false;
	int coinCredits = 0;
	int gemCredits = 0;
	int stoneCredits = 0;
	int tilesHealedByMerges = 0;
	int tilesHealedByHearts = 0;
	int tilesHealedByBoosters = 0;
	int tilesHealedAtEnd = 0;
	bool allHealed = false;
	bool secret = false;
	bool homeLevel = false;
	bool challenge = false;
	bool challengeOptional = false;
	int deadTilesLeft = 0;
	int superDeadTilesLeft = 0;
	int healNeededForDeadTiles = 0;
};

// Economy, stores and offers
void SendEconEarnEvent(CurrencyID currency, EnumEconEarnType type, const std::string &levelID,
					   engine::Def<MatchObjectDefinition> definition, int64_t itemIID, int amount,
					   const std::string &redeemedCode, const std::string &redeemedGiftID,
					   std::shared_ptr<QDCRMOffer> offer);
// Sends the type and key that SendEconEarnEvent uses for CRM_CODE_REDEEM, for callers that have
// neither a level nor an offer at hand.
void SendCRMCodeRedeemEconEarnEvent(CurrencyID currency, int amount, const std::string &code);
// The type sent is the one for codes; the gift is told apart by its third key, redeemed_gift_id.
void SendCRMGiftRedeemEconEarnEvent(CurrencyID currency, int amount, const std::string &giftID);
void SendEconSpendEvent(CurrencyID currency, EnumEconSpendType type, const std::string &levelID,
						engine::Def<MatchObjectDefinition> definition, int64_t itemIID, int amount,
						const std::string &objectName, const std::string &objectFID);
// Goes out as spending, with the same type and key as the earning of the code, so the event's name
// is what tells the two apart.
void SendCRMCodeReturnEconSpendEvent(CurrencyID currency, int amount, const std::string &code);
// Takes no currency and reports CurrencyID::NONE.
void SendCRMOfferEconSpendEvent(const std::string &offerID, int amount);
void SendEggBankEconSpendEvent(int amount, CurrencyID currency);
// Shares the event name store_funnel with SendStoreFunnelIAPEvent. This one ends in the fields of
// an item, the other in those of a pack.
void SendStoreFunnelEvent(const std::string &storeType, const std::string &type,
						  engine::Def<MatchObjectDefinition> definition, int64_t itemIID, const std::string &screen);
// An empty transaction id leaves its key out altogether instead of sending it empty.
void SendStoreFunnelIAPEvent(const std::string &storeType, const std::string &type,
							 engine::Def<PremiumCurrencyPackDefinition> pack, const std::string &screen,
							 const std::string &transactionID = "");
// The event goes out for a refused reward too, with `taken` telling which it was.
void SendLevelRewardEvent(const std::string &levelID, engine::Def<MatchObjectDefinition> definition, int64_t itemIID,
						  bool taken, CurrencyID currency, int price);
// The offer may be null. At the step "store_open" the offers of the offer service take precedence
// over the one passed in.
void SendCRMOfferEvent(const std::string &step, std::shared_ptr<QDCRMOffer> offer, const std::string &transactionID);
void SendTimedBundleEvent(const std::string &offerType, const std::string &step, const std::string &chestID,
						  double cooldown);
void SendClaimIAPEvent(const std::string &sku, const std::string &payload, const std::string &transactionID);
// An item may appear more than once in the list; its amounts are added up.
void SendCRMRedeemItemEvent(const std::string &type, const std::vector<std::pair<std::string, int>> &itemAmounts);
void SendProgressionDupeEvent(const std::string &step, engine::Def<MatchObjectDefinition> definition, int64_t itemIID,
							  float cooldown, int64_t gemAmount);
void SendEggBankEvent(const std::string &step, const std::string &levelID,
					  engine::Def<MatchObjectDefinition> definition, int64_t itemIID);
void SendChestEvent(const std::string &type, const std::string &levelID, engine::Def<MatchObjectDefinition> definition,
					int64_t itemIID);
void SendRewardChestEvent(const std::string &chestType, const std::string &step, const std::string &chestID,
						  int chestSlot, float cooldown);
void SendNoPurchaseModeEvent(bool noPurchaseModeOn);
void SendOfacEvent(const std::string &type);
// Sends nothing without a pack, a product or the product's receipt, so a null product is allowed.
// The price is passed on in hundredths of the currency's unit.
void SendRevenueEvent(engine::Def<PremiumCurrencyPackDefinition> pack, const StoreProduct *product);
// Gives the JSON of a revenue record that a server is to send, and sends nothing. None without a readable receipt.
std::optional<std::string> CreateServerRevenueEvent(engine::Def<PremiumCurrencyPackDefinition> pack,
													const StoreProduct *product);

// Play
void SendStartLevelEvent(bool homeLevel, bool newGame, const std::string &levelID, int timesWon, int timesPlayed,
						 int totalLevelsPlayed, int coins, int gems, int stone, bool secret, bool challenge);
void SendEndLevelEvent(const EndOfLevel &level);
void SendMergeEvent(const std::string &levelID, engine::Def<MatchObjectDefinition> definition, int64_t itemIID,
					int mergedCount, int comboIndex, bool homeLevel);
void SendUseEvent(const std::string &levelID, engine::Def<MatchObjectDefinition> definition, int64_t itemIID,
				  bool homeLevel);
void SendDestroyItemEvent(const std::string &levelID, engine::Def<MatchObjectDefinition> definition, int64_t itemIID);
void SendDiscoverEvent(const std::string &levelID, engine::Def<MatchObjectDefinition> definition, int64_t itemIID);
void SendTutorialEvent(const std::string &levelID, const std::string &tipID, int pageNumber);
void SendFirstStepsEvent(const std::string &levelID, const std::string &tutorialID, const std::string &step);
void SendZenShowcaseEvent();
// Each breed's key comes with its counts by dragon level.
void SendDragonBookEvent(const std::vector<std::pair<std::string, std::array<int, 11>>> &countsByBreed);
void SendManualWakeEvent(int count, float time);
void SendManualSleepEvent(int count);
void SendChallengeFunnelEvent(const std::string &levelID, const std::string &step, float cooldown, bool optional);
void SendScoreAttackEndgameEvent(const std::string &levelID, int levelIndex, int score, float duration, int shovels,
								 int bombs, int swappers);
void SendScoreAttackObjects(const std::string &levelID, int levelIndex, engine::Def<MatchObjectDefinition> definition,
							int64_t itemIID);
void SendEventFunnelEvent(const std::string &eventName, const std::string &step);
void SendEventQuestEvent(const std::string &questID);
void SendEventScoreEvent(const std::string &eventName, const std::string &type, const std::string &itemID, int amount,
						 int score);
void SendEventRewardEvent(const std::string &eventName, int tierID, engine::Def<MatchObjectDefinition> definition);
void SendEventOverPopupEvent(bool offerTaken, engine::Def<MatchObjectDefinition> definition, int64_t itemIID,
							 int fractionOfTier, int gemAmount);
void SendEventOverDoubleEvent(const std::string &step, const std::vector<int> &objectIndices, int totalObjects,
							  int spinNumber, int gemAmount);
void SendDailyQuestEvent(const std::string &questID, const std::string &step);
void SendRewardClaimEvent(const std::string &items, const std::string &step);
// The index is the GUID, as text, of the object that carries the bonus.
void SendAlarmFunnelEvent(const std::string &type, const std::string &alarmID, const std::string &alarmIndex);
void SendRewardedFunnelEvent(const std::string &type, const std::string &step);
void SendHypeEvent(const std::string &type, const std::string &step);
void SendItemListEvent(const std::string &payload);

// App, interface, cloud and friends
void SendUIEvent(const std::string &screen, const std::string &button);
// The first call in a run sets the zero point for the timeDelta of later ones, so a new call
// placed before it shifts all the times that follow.
void SendLoadEvent(const std::string &type, const std::string &step);
void SendInitEvent(const std::string &type);
void SendLoadFailedEvent(const std::string &levelID);
// Carries no common fields, so it doesn't depend on the player's state.
void SendLanguageEvent(const std::string &type, const std::string &savedLanguage, const std::string &systemLanguage,
					   const std::string &supportedLanguage);
void SendDeviceInfoEvent();
// Does not look at the platform itself; the caller decides where the event makes sense.
void SendAndroidPathEvent();
void SendLinkIdEvent(const std::string &type, const std::string &id);
// Empty details are left out.
void SendCloudSaveEvent(const std::string &type, const std::string &screen, const std::string &details,
						bool withCommonFields);
// The word for the current scene, for an event that names no screen of its own.
std::string GetCurrentScreenId();
void SendCloudMigrateEvent(const std::string &deviceID, const std::string &socialNetworkID);
void SendFriendsEvent(const std::string &type, const std::string &backendUserID, const std::string &friendTag);
void SendFriendInviteEvent(const std::string &type, const std::vector<std::string> &invitedIDs);
void SendProfileEvent(const std::string &name);
void SendNicknameEvent(const std::string &nickname);

} // namespace HwAnalyticsHelper
