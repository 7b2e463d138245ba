// The events of levels, the board, dragons and live features.

#include "engine/log/Log.h"
#include "engine/text/Strings.h"
#include "play_events/EventBuilder.h"
#include "play_events/HwAnalyticsHelper.h"
#include "play_events/LevelUtils.h"

#include <nlohmann/json.hpp>

namespace HwAnalyticsHelper {

namespace {

using Kind = engine::Def<MatchObjectDefinition>;

// SUCCESS has no row: SendEndLevelEvent writes "success" whenever the lookup comes back empty.
// LOSE goes out as "lose", and a new status needs a row here to be reported under its own word.
constexpr std::pair<EnumLevelEndStatus, const char *> END_WORDS[] = {{EnumLevelEndStatus::LOSE, "lose"},
																	 {EnumLevelEndStatus::LEAVE, "leave"},
																	 {EnumLevelEndStatus::CAMP, "camp"},
																	 {EnumLevelEndStatus::RESTART, "restart"}};

} // namespace

// LevelUtils::StartLevel passes the number of plays as the unnamed int, which isn't sent;
// "level_index" holds the number of wins here.
void SendStartLevelEvent(bool homeLevel, bool newGame, const std::string &levelID, int timesWon, int,
						 int totalLevelsPlayed, int coins, int gems, int stone, bool secret, bool challenge) {
	// A home wins over a new game: a home without a save file is still "camp", while "newg" and
	// "midg" tell other levels begun afresh from those with a save file.
	EventBuilder("start")
		.Add("type", homeLevel ? "camp"
					 : newGame ? "newg"
							   : "midg")
		.Add("level", levelID)
		.Add("level_index", timesWon)
		.Add("game_index", totalLevelsPlayed)
		.Add("coin", coins)
		.Add("gem", gems)
		.Add("stone", stone)
		.Add("secret", secret)
		.Add("challenge", challenge)
		.addCommonFields()
		.Send();
}

// LevelUtils::EndLevel fills the struct in one go, so a new value has to be declared in
// EndOfLevel, filled there and named here. The homeLevel flag has no field of its own and is
// handed to addStaminaFields.
void SendEndLevelEvent(const EndOfLevel &level) {
	std::string type = WordFor(END_WORDS, level.endReason);
	EventBuilder("endgame")
		.Add("type", type.empty() ? "success" : type)
		.Add("level", level.levelID)
		.Add("level_index", level.timesPlayed)
		.Add("game_index", level.totalLevelsPlayed)
		.Add("duration", level.duration)
		.Add("score", level.score)
		.Add("merge_count", level.mergeCount)
		.Add("moves_count", level.moveCount)
		.Add("order_count", level.orderCount)
		.Add("combo_count", level.comboCount)
		.Add("quest_1", level.goal1Done)
		.Add("quest_2", level.goal2Done)
		.Add("quest_3", level.goal3Done)
		.Add("coin_earned", level.coinCredits)
		.Add("gem_earned", level.gemCredits)
		.Add("stone_earned", level.stoneCredits)
		.Add("lh_merge", level.tilesHealedByMerges)
		.Add("lh_heart", level.tilesHealedByHearts)
		.Add("lh_boost", level.tilesHealedByBoosters)
		.Add("lh_end", level.tilesHealedAtEnd)
		.Add("allHealed", level.allHealed)
		.Add("secret", level.secret)
		.Add("optional", level.challengeOptional)
		.Add("total_dead_tiles", level.deadTilesLeft)
		.Add("total_super_deadland_left", level.superDeadTilesLeft)
		.Add("total_unhealed_area", level.healNeededForDeadTiles)
		.addStaminaFields(level.homeLevel)
		.Add("challenge", level.challenge)
		.addCommonFields()
		.Send();
}

// The merge, use, destroy and discover events share one shape: the level, the common fields and
// the fields of one item, given by its kind and its ID. Merge and use add the stamina fields,
// which need to know whether the level is a home.
void SendMergeEvent(const std::string &levelID, Kind definition, int64_t itemIID, int mergedCount, int comboIndex,
					bool homeLevel) {
	EventBuilder("merge")
		.Add("level", levelID)
		.Add("count", mergedCount)
		.Add("combo", comboIndex)
		.addCommonFields()
		.addItemFields(definition, itemIID)
		.addStaminaFields(homeLevel)
		.Send();
}

void SendUseEvent(const std::string &levelID, Kind definition, int64_t itemIID, bool homeLevel) {
	EventBuilder("use")
		.Add("level", levelID)
		.addCommonFields()
		.addItemFields(definition, itemIID)
		.addStaminaFields(homeLevel)
		.Send();
}

void SendDestroyItemEvent(const std::string &levelID, Kind definition, int64_t itemIID) {
	EventBuilder("destroy").Add("level", levelID).addCommonFields().addItemFields(definition, itemIID).Send();
}

void SendDiscoverEvent(const std::string &levelID, Kind definition, int64_t itemIID) {
	EventBuilder("discover").Add("level", levelID).addCommonFields().addItemFields(definition, itemIID).Send();
}

void SendTutorialEvent(const std::string &levelID, const std::string &tipID, int pageNumber) {
	EventBuilder("tutorial_funnel")
		.Add("level", levelID)
		.Add("item", tipID)
		.Add("step", pageNumber)
		.addCommonFields()
		.Send();
}

void SendFirstStepsEvent(const std::string &levelID, const std::string &tutorialID, const std::string &step) {
	EventBuilder("first_steps")
		.Add("level", levelID)
		.Add("tutorial_id", tutorialID)
		.Add("step_number", step)
		.addCommonFields()
		.Send();
}

void SendZenShowcaseEvent() {
	EventBuilder("showcase").Add("showcase_item", "zen_temples").addCommonFields().Send();
}

// Packs each breed's counts into one text field named by the breed, listing just the levels with a
// count above zero: {0, 2, 0, 1} with zeros after them becomes "1:2,3:1". The index in the array
// is the level, from 0 to 10. A breed with nothing but zeros gives an empty text, which is handed
// to AddIfGiven instead of Add.
void SendDragonBookEvent(const std::vector<std::pair<std::string, std::array<int, 11>>> &countsByBreed) {
	EventBuilder event("dragon_book");
	// Leaves before the texts are built and logged, as there is no service to send them to.
	if (!event.Service())
		return;
	for (const auto &[breed, counts] : countsByBreed) {
		std::vector<std::string> pairs;
		for (size_t level = 0; level < counts.size(); level++)
			if (counts[level] > 0)
				pairs.push_back(engine::ToText(level) + ":" + engine::ToText(counts[level]));
		event.AddIfGiven(breed, engine::Join(pairs, ","));
	}
	// This also adds the common fields to the event itself, not just to the log, and Send below
	// relies on it. Without this line the event would go out lacking them.
	engine::Log::Info(engine::PrintJson(JsonOf(event.addCommonFields().Data())));
	event.Send();
}

// Waking and sleeping share the event name "wake_dragons" and are told apart by "type"; "duration"
// is sent for waking alone.
void SendManualWakeEvent(int count, float time) {
	EventBuilder("wake_dragons")
		.Add("type", "wake")
		.Add("total_dragons", count)
		.Add("duration", time)
		.addCommonFields()
		.Send();
}

void SendManualSleepEvent(int count) {
	EventBuilder("wake_dragons").Add("type", "sleep").Add("total_dragons", count).addCommonFields().Send();
}

void SendChallengeFunnelEvent(const std::string &levelID, const std::string &step, float cooldown, bool optional) {
	EventBuilder("challenge_funnel")
		.Add("level", levelID)
		.Add("step", step)
		.Add("cooldown", cooldown)
		.Add("optional", optional)
		.addCommonFields()
		.Send();
}

void SendScoreAttackEndgameEvent(const std::string &levelID, int levelIndex, int score, float duration, int shovels,
								 int bombs, int swappers) {
	EventBuilder("score_attack_endgame")
		.Add("level", levelID)
		.Add("level_index", levelIndex)
		.Add("score", score)
		.Add("duration", duration)
		.Add("shovels_used", shovels)
		.Add("bombs_used", bombs)
		.Add("swappers_used", swappers)
		.addCommonFields()
		.Send();
}

// Carries "level" and "level_index" like SendScoreAttackEndgameEvent, so an object can be matched
// to its attempt if callers pass the same values to both.
void SendScoreAttackObjects(const std::string &levelID, int levelIndex, Kind definition, int64_t itemIID) {
	EventBuilder("score_attack_object")
		.Add("level", levelID)
		.Add("level_index", levelIndex)
		.addCommonFields()
		.addItemFields(definition, itemIID)
		.Send();
}

void SendEventFunnelEvent(const std::string &eventName, const std::string &step) {
	EventBuilder("event_funnel").Add("event_name", eventName).Add("step", step).addCommonFields().Send();
}

void SendEventQuestEvent(const std::string &questID) {
	EventBuilder("event_quest").Add("quest_id", questID).Send();
}

void SendEventScoreEvent(const std::string &eventName, const std::string &type, const std::string &itemID, int amount,
						 int score) {
	EventBuilder("modular_event_score")
		.Add("event_name", eventName)
		.Add("type", type)
		.Add("item_id", itemID)
		.Add("amount", amount)
		.Add("score", score)
		.addCommonFields()
		.Send();
}

// The caller names just the kind of the reward, so 0 is passed where an item's ID would go.
void SendEventRewardEvent(const std::string &eventName, int tierID, Kind definition) {
	EventBuilder("event_reward")
		.Add("event_name", eventName)
		.Add("tier_id", tierID)
		.addCommonFields()
		.addItemFields(definition, 0)
		.Send();
}

// The fraction comes as a whole number, so a caller has to scale it beforehand: 0.5 passed as it
// is would arrive as 0.
void SendEventOverPopupEvent(bool offerTaken, Kind definition, int64_t itemIID, int fractionOfTier, int gemAmount) {
	EventBuilder("event_over_popup")
		.Add("taken", offerTaken)
		.Add("fraction_of_tier_complete", fractionOfTier)
		.Add("amount", gemAmount)
		.addCommonFields()
		.addItemFields(definition, itemIID)
		.Send();
}

void SendEventOverDoubleEvent(const std::string &step, const std::vector<int> &objectIndices, int totalObjects,
							  int spinNumber, int gemAmount) {
	EventBuilder event("event_double_popup");
	event.Add("step", step)
		.Add("spin_number", spinNumber)
		.Add("amount", gemAmount)
		.Add("total_objects", totalObjects)
		.addCommonFields();
	// At most three objects get a field, numbered from 1: the indices {4, 7, 9, 2} give "object_1"
	// to "object_3" as 4, 7 and 9, and an empty list gives none. "total_objects" carries the
	// caller's own count. std::min is told to use size_t because the list's size and the plain 3
	// differ in type.
	for (size_t i = 0; i < std::min<size_t>(objectIndices.size(), 3); i++)
		event.Add("object_" + engine::ToText(i + 1), objectIndices[i]);
	event.Send();
}

void SendDailyQuestEvent(const std::string &questID, const std::string &step) {
	EventBuilder("daily_quest").Add("quest_id", questID).Add("step", step).Send();
}

void SendRewardClaimEvent(const std::string &items, const std::string &step) {
	EventBuilder("claim_rewards").Add("payload", items).Add("step", step).addCommonFields().Send();
}

void SendAlarmFunnelEvent(const std::string &type, const std::string &alarmID, const std::string &alarmIndex) {
	EventBuilder("alarm_funnel")
		.Add("type", type)
		.Add("alarm_id", alarmID)
		.Add("alarm_index", alarmIndex)
		.addCommonFields()
		.Send();
}

void SendRewardedFunnelEvent(const std::string &type, const std::string &step) {
	EventBuilder("rewarded_funnel").Add("rewarded_type", type).Add("step", step).addCommonFields().Send();
}

void SendHypeEvent(const std::string &type, const std::string &step) {
	EventBuilder("viper_hype").Add("type", type).Add("step", step).addCommonFields().Send();
}

void SendItemListEvent(const std::string &payload) {
	// The makers' reports know this name with its blank.
	EventBuilder("item_list ").Add("payload", payload).addCommonFields().Send();
}

} // namespace HwAnalyticsHelper
