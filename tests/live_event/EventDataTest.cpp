// Reading an event's JSON, and what its definition makes of it.

#include "EventRules.h"
#include "economy/HwCurrencyManager.h"
#include "foundation/text/HwJson.h"
#include "foundation/text/LanguageManager.h"
#include "level/goals/GameActionTypeID.h"
#include "save/records/SaveData_PlayerData.h"

using namespace testing;
using State = HwEventDefinition::EventState;

namespace {

// Builds the test event with just these tiers, in the given order and with duplicates kept. Each
// prize is named after its threshold, so a result tells which tier it came from.
HwEventDefinition WithThresholds(const std::vector<int> &thresholds) {
	HwLiveEventResponse data = TestEvent::Data();
	data.RewardData->Tiers.clear();
	for (int threshold : thresholds)
		data.RewardData->Tiers.push_back({threshold, "prize " + std::to_string(threshold)});
	return HwEventDefinition(data);
}

} // namespace

TEST(EventData, IsReadInAnyCaseWithNamesForEnumsAndNumbersForKeys) {
	HwEventDefinition event(HwLiveEventResponse::FromJson(R"({
		"id": "fair", "unheard of": [1], "rewarddata": {"TIERS": [{"tier": 10, "rewardObjectId": "Egg"}]},
		"currencyToPrefabNameDict": {"1": "Small", "25": "Large"},
		"externalResources": {"teaser": "a.png"},
		"gachaData": {"gachaTierMap": {"small": {"cost": 7}}},
		"customParameters": {"EventType": 2, "offerItems": [{"prefabName": "Egg"}], "actionRewards": [
			{"action": "MatchCombo", "multipliers": [{"currencyMultiplier": 2}, {"prefabName": "", "category": "Eggs"}]},
			{"action": 22}]}})"));
	// A missing name reads as UNDEFINED, and the unknown key in the JSON is passed over without
	// failing the rest.
	EXPECT_EQ(event.GetID() + " " + event.GetEventName(), "fair UNDEFINED");
	EXPECT_THAT(event.GetRewardsIds(), ElementsAre("Egg"));
	EXPECT_THAT(event.GetCurrencyToPrefabNameDict(), UnorderedElementsAre(Pair(1, "Small"), Pair(25, "Large")));
	EXPECT_EQ(event.GetEventTeaserPath() + "," + event.GetEventButtonIconPath(), "a.png,");
	EXPECT_EQ(event.liveEventResponse.GachaData->GachaTierMap["small"].Cost, 7);
	EXPECT_EQ(event.GetEventType(), HwEventType::MergeCombo);
	// The JSON holds neither threshold nor an amount for the offer item, so these are the
	// defaults: 70, 25 and 1.
	EXPECT_EQ(event.GetShopUnlockThreshold(), 70);
	EXPECT_EQ(event.GetDragonPowerThreshold(), 25);
	EXPECT_EQ(event.GetEventOfferItems()->at(0).Amount, 1);

	const std::vector<HwEventActionReward> &rules = event.GetActionRewards();
	// An action may be given by name or by number: "MatchCombo" becomes 23, and the 22 of the
	// second rule becomes Match5Groups.
	EXPECT_EQ(int(rules.at(0).Action), 23);
	EXPECT_EQ(rules.at(1).Action, GameActionTypeID::Match5Groups);
	// An absent prefab name and an empty one stay distinct: the first is nullopt, the second an
	// empty string. An absent category becomes ANY.
	EXPECT_EQ(rules[0].Multipliers.at(0).PrefabName, std::nullopt);
	EXPECT_EQ(rules[0].Multipliers.at(0).Category, CategoryID::ANY);
	EXPECT_EQ(rules[0].Multipliers.at(1).PrefabName, "");
	EXPECT_EQ(rules[0].Multipliers.at(1).Category, CategoryID::Eggs);

	Errors errors;
	// Without a key in the data the getter falls back to a fixed one, and it reports that it did.
	EXPECT_EQ(event.GetEventOfferKey(), "event_offer");
	EXPECT_THAT(errors.Take(), ElementsAre("Event offer Key not specified"));
}

TEST(EventData, OtherReadersStayStrict) {
	Errors errors;
	// Here the lower-case "amount" doesn't match the field, so the 5 is ignored and the default of
	// 1 stays. On the next line a name in place of an enum's number makes the whole read yield
	// nothing.
	EXPECT_EQ(HwJson::Deserialize<HwEventRewardItem>(R"({"amount": 5})")->Amount, 1);
	EXPECT_FALSE(HwJson::Deserialize<HwEventActionReward>(R"({"Action": "Match"})"));
}

TEST(EventData, PointsStandInTheFirstTierThatIsNotWon) {
	// Points are counted from the threshold before the current tier: 499 is 249 past 250, in a
	// tier of 500 - 250 = 250. With everything won, the level equals the number of tiers while the
	// progress stays full in the last one, however many points there are. Two equal thresholds are
	// won together, so 100 points skip straight to the third tier.
	const struct {
		std::vector<int> thresholds;
		int points;
		const char *progress;
	} cases[] = {{{100, 250, 500}, 0, "0: 0/100 prize 100"},
				 {{100, 250, 500}, 100, "1: 0/150 prize 250"},
				 {{100, 250, 500}, 499, "2: 249/250 prize 500"},
				 {{100, 250, 500}, 500, "3: 250/250 prize 500"},
				 {{100, 250, 500}, 900, "3: 250/250 prize 500"},
				 {{100, 100, 300}, 100, "2: 0/200 prize 300"},
				 {{0}, 0, "1: 0/0 prize 0"}};
	for (const auto &[thresholds, points, expected] : cases) {
		HwEventProgress progress = WithThresholds(thresholds).GetEventProgress(points);
		EXPECT_EQ(std::to_string(progress.level) + ": " + std::to_string(progress.progressInCurrentTier) + "/" +
					  std::to_string(progress.pointsInCurrentTier) + " " + progress.rewardId,
				  expected);
		// The tier of 0/0 matters here: a plain division would give NaN, which fails both bounds.
		EXPECT_THAT(progress.relativeProgressInCurrentTier(), AllOf(Ge(0), Le(1))) << expected;
	}
	HwEventDefinition event = WithThresholds({100, 250, 500});
	EXPECT_THAT(event.GetRewardTierSegments(), ElementsAre(100, 150, 250));
	EXPECT_EQ(event.GetRewardTierAtIndex(2)->scoreThreshold, 500);
	EXPECT_FALSE(event.GetRewardTierAtIndex(-1) || event.GetRewardTierAtIndex(3));
}

TEST(EventData, AtABoundaryTheLaterStateHolds) {
	using namespace TestEvent;
	EventJourney journey({.place = "", .dragonPower = 0});
	const HwEventDefinition &event = *HwEventManager::eventDefinition;
	HwEventManager::AddLevelToStartedList(event);
	// Each boundary is tried one second before and exactly on it. The end is also tried one second
	// after, because IsEventOver changes only then.
	const std::pair<int64_t, State> cases[] = {{COUNTDOWN - 1, State::Pending}, {COUNTDOWN, State::Countdown},
											   {START - 1, State::Countdown},   {START, State::Live},
											   {END - 1, State::Live},          {END, State::Finished},
											   {END + 1, State::Finished}};
	for (auto [time, state] : cases) {
		SkipToServerTime(time);
		EXPECT_EQ(event.GetEventState(), state) << time;
		// This time isn't clamped: once the countdown has begun it turns negative.
		EXPECT_EQ(event.GetTimeUntilEventTeaeser().TotalSeconds(), COUNTDOWN - time);
		// An event counts as underway even while Pending. At END itself it is neither underway nor
		// over, as the two checks treat that second differently.
		EXPECT_EQ(HwEventManager::AreAnyEventsUnderway(), time < END);
		EXPECT_EQ(HwEventManager::IsEventOver(event.liveEventResponse), time > END);
	}
	EXPECT_EQ(event.EventName(), "Lantern Night");
	LanguageManager::SetCurrentLangaugeCode("zh-TW");
	EXPECT_EQ(event.EventName(), "燈籠之夜");
	// A language without a text and an unknown key both give an empty string, not an error.
	EXPECT_EQ(event.liveEventResponse.GetLocalization("title", "fr") +
				  event.liveEventResponse.GetLocalization("x", "en"),
			  "");
}

TEST(CurrencyRegistry, KeepsItsLimitsOnlyWhenAskedToTry) {
	using namespace HwCurrencyManager;
	constexpr HwCurrencyId ID = HwCurrencyId::EventCurrency;
	SaveData_PlayerData player;
	// These three calls need a registry in which the currency was never set, so they must come
	// before OnLoad.
	EXPECT_THAT([] { GetCurrencyValue(ID); },
				ThrowsMessage<std::exception>(HasSubstr("Currency EventCurrency not set")));
	EXPECT_ANY_THROW(TryAdjustCurrency(ID, 1));
	EXPECT_ANY_THROW(OnSave(player));

	player.eventCurrencyValue = 8;
	OnLoad(player);
	// From a balance of 8, taking 9 would end at -1 and is refused. With a maximum of 10, adding 3
	// would make 11 and is refused too.
	EXPECT_FALSE(TryAdjustCurrency(ID, -9));
	currencies[ID].MaxValue = 10;
	EXPECT_FALSE(TryAdjustCurrency(ID, 3));
	// A maximum of -1 means no limit, so the same 3 now go through and make 11.
	currencies[ID].MaxValue = -1;
	EXPECT_TRUE(TryAdjustCurrency(ID, 3));
	// AdjustCurrency checks nothing: 11 - 12 leaves -1, and that negative value is saved as it is.
	AdjustCurrency(ID, -12);
	OnSave(player);
	EXPECT_EQ(player.eventCurrencyValue, -1);
	SetNewGameData();
	EXPECT_EQ(GetCurrencyValue(ID), 0);
}
