/*
 * Maps the server's description of a live event between JSON and C++ structs. FromJson parses the
 * text and fills a response, and the nested structs bring their own Members for the parts they
 * hold. A Members function lists pairs of key and field, and the same list serves reading and
 * writing. The gacha's tiers need a detour through a standard map.
 */
#include "liveops/event/HwLiveEventResponse.h"

#include "board/kinds/CategoryID.h"
#include "engine/text/Json.h"
#include "foundation/ids/RarityID.h"
#include "foundation/text/HwJson.h"
#include "level/goals/GameActionTypeID.h"

#include <nlohmann/json.hpp>

HwLiveEventResponse HwLiveEventResponse::FromJson(std::string_view text) {
	engine::Json json = engine::ReadJson(text);
	HwLiveEventResponse response;
	JsonMembers::Read(json, response, JsonMembers::Reading::Lenient);
	return response;
}

// There is no fallback to another language. A missing key and a missing language both give an
// empty text, so the caller can't tell them apart.
std::string HwLiveEventResponse::GetLocalization(const std::string &key, const std::string &lang) const {
	auto texts = Localizations.find(key);
	if (texts == Localizations.end())
		return "";
	auto text = texts->second.find(lang);
	return text == texts->second.end() ? "" : text->second;
}

// The strings are the keys of the JSON and have to match it. A field can be renamed freely, but
// its string can't.
void HwLiveEventResponse::Members(JsonMembers &json) {
	json("ID", ID);
	json("Name", Name);
	json("Description", Description);
	json("IsActive", IsActive);
	json("Platform", Platform);
	json("AppId", AppId);
	json("MinAppVersion", MinAppVersion);
	json("TeaserStartDateTimestamp", TeaserStartDateTimestamp);
	json("StartDateTimestamp", StartDateTimestamp);
	json("EndDateTimestamp", EndDateTimestamp);
	json("RewardData", RewardData);
	json("GachaData", GachaData);
	json("CurrencyToPrefabNameDict", CurrencyToPrefabNameDict);
	json("ExternalResources", ExternalResources);
	json("Localizations", Localizations);
	json("CustomData", CustomData);
	json("CustomParameters", CustomParameters);
}

void HwEventCustomData::Members(JsonMembers &json) {
	json("levelName", levelName);
	json("shopUnlockThreshold", shopUnlockThreshold);
	json("gachaUnlockThreshold", gachaUnlockThreshold);
	json("gachaProgressUnlockThreshold", gachaProgressUnlockThreshold);
	json("dragonPowerThreshold", dragonPowerThreshold);
	json("eventAtlasName", eventAtlasName);
	json("eventResourceId", eventResourceId);
	json("eventResourceIconSpriteName", eventResourceIconSpriteName);
	json("eventTimedOfferIconSpriteName", eventTimedOfferIconSpriteName);
	json("eventBackdropSpriteName", eventBackdropSpriteName);
	json("eventBackdropShade", eventBackdropShade);
	json("offerKey", offerKey);
	json("offerNotificationThreshold", offerNotificationThreshold);
	json("offerItems", offerItems);
	json("actionRewards", actionRewards);
	json("finalMissionRewards", finalMissionRewards);
	json("assetBundles", assetBundles);
	json("sandboxServerUrl", sandboxServerUrl);
	json("productionServerUrl", productionServerUrl);
	json("eventType", eventType);
}

// ---- Prizes and points ----

void LiveEventRewardRO::Members(JsonMembers &json) {
	json("ID", ID);
	json("Tiers", Tiers);
}

void LiveEventRewardTierRO::Members(JsonMembers &json) {
	json("Tier", Tier);
	json("RewardObjectID", RewardObjectID);
}

void HwEventRewardItem::Members(JsonMembers &json) {
	json("PrefabName", PrefabName);
	// What is counted depends on the item. TryGiveEndMissionReward takes it as event points, coins
	// or copies of the object.
	json("Amount", Amount);
	json("ShowLevel", ShowLevel);
	json("IsUnique", IsUnique);
	json("isInCamp", isInCamp);
	json("isInEventLevel", isInEventLevel);
}

void HwEventActionReward::Members(JsonMembers &json) {
	json("Action", Action);
	// Their order matters, because a factor of 0 discards the product of those before it.
	json("Multipliers", Multipliers);
}

// ANY is what GetActionRewardValue takes as no filter. Any other start value would demand that
// category of the target.
HweventActionRewardMultiplier::HweventActionRewardMultiplier() : Category(CategoryID::ANY) {}

void HweventActionRewardMultiplier::Members(JsonMembers &json) {
	json("PrefabName", PrefabName);
	json("Category", Category);
	json("BreedRarity", BreedRarity);
	json("Level", Level);
	json("ActionStep", ActionStep);
	json("CurrencyMultiplier", CurrencyMultiplier);
}

// ---- The gacha ----

void LiveEventGachaRO::Members(JsonMembers &json) {
	// The entries are copied into a std::map for the JSON, and when reading they are moved back.
	// The sizes are the keys, and FindTier looks up only the names in SIZES.
	std::map<std::string, LiveEventGachaTierRO> tiers;
	for (const auto &[size, tier] : GachaTierMap)
		tiers.emplace(size, tier);
	json("GachaTierMap", tiers);
	if (json.IsWriting())
		return;
	// Cleared first, so that the map ends up with exactly the entries of the local one.
	GachaTierMap.Clear();
	for (auto &[size, tier] : tiers)
		GachaTierMap.Set(size, std::move(tier));
}

void LiveEventGachaTierRO::Members(JsonMembers &json) {
	json("Items", Items);
	json("PrefabName", PrefabName);
	json("Cost", Cost);
	// Both ranges include their ends. If the maximum is below the minimum, the minimum is used.
	json("MinResource", MinResource);
	json("MaxResource", MaxResource);
	json("MinRewards", MinRewards);
	json("MaxRewards", MaxRewards);
}

void LiveEventGachaEntryRO::Members(JsonMembers &json) {
	json("RewardId", RewardId);
	// Counts only relative to the other entries of the tier: 5 out of a total of 20 is a chance of
	// one in four.
	json("Weight", Weight);
	json("Quantity", Quantity);
}
