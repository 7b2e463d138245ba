#pragma once

#include "engine/text/EnumNames.h"
#include "liveops/event/LiveEventGachaRO.h"

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class JsonMembers;
enum class CategoryID;
enum class GameActionTypeID;
enum class RarityID;

// What earns points in a live event.
enum class HwEventType { Grinding, Merge5, MergeCombo };
ENUM_NAMES(HwEventType, Grinding, Merge5, MergeCombo)

// One prize of an event, and the points that win it.
struct LiveEventRewardTierRO {
	void Members(JsonMembers &json);

	// The points of this tier and all before it.
	int Tier = 0;
	// The name of a kind.
	std::string RewardObjectID;
};

// The prizes of an event, in the order in which they are won.
struct LiveEventRewardRO {
	void Members(JsonMembers &json);

	std::string ID;
	std::vector<LiveEventRewardTierRO> Tiers;
};

// One factor of what an action earns. It counts when all of its conditions hold.
struct HweventActionRewardMultiplier {
	HweventActionRewardMultiplier();
	void Members(JsonMembers &json);

	// None matches every kind, and an empty name matches no kind.
	std::optional<std::string> PrefabName;
	CategoryID Category;
	RarityID BreedRarity{};
	// 0 matches every level.
	int Level = 0;
	// The step of a combo; 0 matches every step.
	int ActionStep = 0;
	int CurrencyMultiplier = 0;
};

// The points that one sort of action earns.
struct HwEventActionReward {
	void Members(JsonMembers &json);

	GameActionTypeID Action{};
	std::vector<HweventActionRewardMultiplier> Multipliers;
};

// One line of an offer or of the final mission's rewards: so many of a kind, event points or coins.
struct HwEventRewardItem {
	bool IsEventCurrency() const { return PrefabName == "EventCurrency"; }
	bool IsSoftCurrency() const { return PrefabName == "SoftCurrency"; }
	void Members(JsonMembers &json);

	std::string PrefabName;
	int Amount = 1;
	bool ShowLevel = false;
	bool IsUnique = false;
	// These two say where an offer delivers it. With both it comes twice.
	bool isInCamp = false;
	bool isInEventLevel = false;
};

// What an event says about this game in particular.
struct HwEventCustomData {
	void Members(JsonMembers &json);

	std::string levelName;
	// Shop and gacha open with more living squares than these.
	int shopUnlockThreshold = 70;
	int gachaUnlockThreshold = 0;
	// Without a threshold of squares, the gacha opens with more points than these.
	int gachaProgressUnlockThreshold = 0;
	int dragonPowerThreshold = 25;
	std::string eventAtlasName;
	std::string eventResourceId;
	std::string eventResourceIconSpriteName;
	std::string eventTimedOfferIconSpriteName;
	std::string eventBackdropSpriteName;
	// An HTML colour; empty for none.
	std::string eventBackdropShade;
	std::string offerKey;
	// The offer opens by itself once so many squares were healed in one visit.
	int offerNotificationThreshold = 2;
	// None for an event without an offer.
	std::optional<std::vector<HwEventRewardItem>> offerItems;
	std::vector<HwEventActionReward> actionRewards;
	std::vector<HwEventRewardItem> finalMissionRewards;
	std::vector<std::string> assetBundles;
	std::string sandboxServerUrl;
	// The paths of the pictures are appended to this address.
	std::string productionServerUrl;
	HwEventType eventType = HwEventType::Grinding;
};

// A live event as its operator has written it, in one JSON text.
struct HwLiveEventResponse {
	// Names are matched in any case. Throws for a text that is no JSON, or that has a value of the wrong type.
	static HwLiveEventResponse FromJson(std::string_view text);

	// Empty when the event lacks the key or the language.
	std::string GetLocalization(const std::string &key, const std::string &lang) const;
	void Members(JsonMembers &json);

	// The player's record and the offer's purchase are kept under it.
	std::string ID;
	// The name under which analytics knows the event.
	std::string Name;
	std::string Description;
	bool IsActive = false;
	std::string Platform;
	std::string AppId;
	std::string MinAppVersion;
	// All three are Unix seconds.
	int64_t TeaserStartDateTimestamp = 0;
	int64_t StartDateTimestamp = 0;
	int64_t EndDateTimestamp = 0;
	std::optional<LiveEventRewardRO> RewardData;
	std::shared_ptr<LiveEventGachaRO> GachaData;
	// The kinds of the event's currency, by the points that each is worth.
	std::map<int, std::string> CurrencyToPrefabNameDict;
	// The paths of the pictures "teaser", "icon" and "countdown_icon".
	std::map<std::string, std::string> ExternalResources;
	// Texts by key, and then by language.
	std::map<std::string, std::map<std::string, std::string>> Localizations;
	std::string CustomData;
	std::optional<HwEventCustomData> CustomParameters;
};
