// Every family of events, called as its owner calls it: its keys in order, its values, and whether it arrives.

#include "support/LogListener.h"
#include "support/services/Spy.h"

#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "ads_crm/offers/QDCRMOffer.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "engine/text/Strings.h"
#include "engine/web/Web.h"
#include "foundation/text/HwJson.h"
#include "platform/StoreProduct.h"
#include "platform/local/LoopbackServer.h"
#include "play_events/HwAnalyticsHelper.h"
#include "play_events/LevelUtils.h"
#include "play_events/Track.h"
#include "support/Journey.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include <set>

using namespace HwAnalyticsHelper;
using enum CurrencyID;
using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

using Earn = EnumEconEarnType;
using Spend = EnumEconSpendType;

// The keys that most events share, in the order in which they are reported. Expand puts a star
// behind each, since their values depend on the running game.
const std::string COMMON_KEYS = "d_power q_stars total_stars ms_timestamp fps chalice_amount gem_amount gold_amount "
								"stone_amount connection_type vyr_event_main_var vyr_event_data_var";
// Events that the spy hears but that must not arrive at the server. The blank at the end of
// "item_list " belongs to the event's name, and without it the lookup in Check would miss.
const std::set<std::string> DROPPED = {"ui",
									   "load",
									   "load_failed",
									   "asset_bundle_download",
									   "fb_cloud_funnel",
									   "use",
									   "destroy",
									   "discover",
									   "tutorial_funnel",
									   "event_quest",
									   "daily_quest",
									   "claim_rewards",
									   "rewarded_funnel",
									   "viper_hype",
									   "item_list ",
									   "reward_chests"};

struct Case {
	// The call is stored and runs only when Check reaches the case. What one case changes is
	// therefore seen by those after it.
	std::function<void()> send;
	// The name, then the keys with their values. "*" is any value, and the words in capitals are those of Expand.
	std::string expected;
};

std::string Expand(std::string text) {
	// Turns each blank between the keys into "=* " and adds the last "=*", so "d_power q_stars"
	// becomes "d_power=* q_stars=*".
	text = engine::Replace(text, "COMMON", engine::Replace(COMMON_KEYS, " ", "=* ") + "=*");
	// The fields of an event without an item. Its instance id is -1 even when the caller passed 7.
	text = engine::Replace(text, "NOTHING", "item= item_level=-1 item_fid= item_iid=-1 item_id= item_co=-1");
	text = engine::Replace(text, "EGG",
						   "item=GoldenEgg item_level=4 item_fid=RareEggs item_iid=7 item_id=Egg_4 item_co=3");
	return engine::Replace(text, "STAMINA", "stamina_total=* stamina_left=*");
}

// Writes an event as a case does, with a star wherever the case has one.
std::string TextOf(const std::string &name, const Report &report, const std::string &expected) {
	std::string text = name + ":";
	// Walks the report in its own order, so a key in the wrong place fails the comparison as a
	// wrong value does. The blank before the key matters in the search: without it, "amount" would
	// be found inside "gold_amount=*" and its real value would be hidden behind a star.
	for (const auto &[key, value] : report.data)
		text += " " + key + "=" + (engine::Contains(expected, " " + key + "=*") ? "*" : value);
	return text;
}

void Check(Spy &spy, const std::vector<Case> &cases) {
	for (const Case &c : cases) {
		SCOPED_TRACE(c.expected);
		// Both records are emptied before the call, so that the one event heard and the one that
		// arrived can only come from this case.
		ForgetArrivals();
		spy.heard.clear();
		c.send();
		// A failure here leaves Check at once, since the lines below read the first event. The
		// cases that follow are then not run.
		ASSERT_EQ(spy.heard.size(), 1u);
		const auto &[name, report] = spy.heard[0];
		EXPECT_EQ(TextOf(name, report, Expand(c.expected)), Expand(c.expected));
		std::vector<Report> arrived = ArrivedReports();
		// A dropped event must be heard by the spy and still not arrive. Any other arrives exactly
		// once, with the same keys and values as when it was sent, so the way over the wire is
		// checked as well.
		ASSERT_EQ(arrived.size(), DROPPED.contains(name) ? 0u : 1u);
		if (!arrived.empty())
			EXPECT_EQ(arrived[0].data, report.data);
	}
}

// Stands in for the offer service. Only the list of offers and the show count matter to the
// events; the other methods do nothing or give an empty answer.
class Offers final : public ICRMOfferManagementService {
public:
	std::vector<std::shared_ptr<QDCRMOffer>> GetOffers() override { return current; }
	// Turns up as offer_show_count=3 when an event describes a single offer.
	int GetShowCount(const std::string &) override { return 3; }
	void RequestOffer(const std::string &, std::map<std::string, JsonText>, bool) override {}
	void MakeNewOffer(std::shared_ptr<QDCRMOffer>) override {}
	std::shared_ptr<QDCRMOffer> GetOfferWithID(const std::string &) override { return nullptr; }
	void GetOfferImage(std::shared_ptr<QDCRMOffer>, engine::Callback<engine::Ref<engine::Texture>>) override {}
	void ShowPopup(std::shared_ptr<QDCRMOffer>, bool, bool) override {}
	void ShowButton(std::shared_ptr<QDCRMOffer>) override {}
	void LoadOffers() override {}
	bool ShowOffer(std::shared_ptr<QDCRMOffer>) override { return false; }
	void ExpireOffer(std::string) override {}
	void SetPendingPurchaseOffer(std::shared_ptr<QDCRMOffer>) override {}
	std::shared_ptr<QDCRMOffer> GetPendingPurchaseOffer() override { return nullptr; }
	void LetComeAgain(const std::string &) override {}
	void OnOfferPurchased(const std::string &) override {}
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}

	// Filled by the cases themselves while Check runs.
	std::vector<std::shared_ptr<QDCRMOffer>> current;
};

class Families : public testing::Test {
protected:
	Families() {
		// The blanks are there on purpose: the events report this name as GoldenEgg, the chain as
		// RareEggs and the pack below as BagofGems.
		kind.EnglishName = "Golden Egg";
		kind.EnglishChainName = "Rare Eggs";
		kind.PrefabName = "Egg_4";
		kind.ItemLevel = 4;
		kind.ChainPosition = 3;
		pack.DebugAnalyticsStoreItemName = "Bag of Gems";
		offer->Id = "o1";
		offer->OfferType = "gems";
		offer->Name = "Spring";
		offer->Price = 40;
		offer->Currency = "gem";
		offer->OfferedItems.resize(2);
		// A third has no end in decimals, so this shows how a double is written: 33.3333333333333,
		// with 15 digits.
		offer->RemainingTime = 100 / 3.0;
	}

	MatchObjectDefinition kind;
	// Points at the fixture's own definition, so the values set in the constructor are those that
	// EGG in the expected texts stands for.
	engine::Def<MatchObjectDefinition> egg = &kind;
	PremiumCurrencyPackDefinition pack;
	std::shared_ptr<QDCRMOffer> offer = std::make_shared<QDCRMOffer>();
};

} // namespace

// clang-format off
#define CASE(call, expected) Case{[&] { call; }, expected}

// Some inputs are passed so that they can be seen to be left out or replaced. Earning by a
// redeemed code reports neither the level "L" nor the gift id "G". With CRM_OFFER the item's id is
// that of the offer. Booster_Bomb and BUY_BUNDLE have no name in these events, so currency and
// type stay empty, and the name "Land" isn't reported either.
TEST_F(Families, OfTheEconomy) {
	Spy &spy = Spy::Hire();
	// Kept here as well as in the service locator, because two cases add an offer to its list
	// while Check runs.
	auto offers = std::make_shared<Offers>();
	ServiceLocator::Instance().LoadServices(ServiceBatch().Add<ICRMOfferManagementService>(offers));
	Journey journey;
	// The three store_open cases build on one another and must stay in this order. With no offer
	// in the list all details are empty. With one, the event describes it although the caller
	// passed null. With two, it says multiple_offer and leaves the details empty although the
	// caller passed an offer. Among the others, the redeemed items add up by name in the order of
	// their first appearance, so b is 1 + 3 = 4 and comes before a, and the amount of 5000000000
	// wouldn't fit into 32 bits.
	Check(spy, {
		CASE(SendEconEarnEvent(Stone, Earn::BUY_STONE, "L", egg, 7, 5, "", "", nullptr),
			"econ_earn: currency=stone type=stone level=L amount=5 COMMON EGG"),
		CASE(SendEconEarnEvent(Life, Earn::CRM_OFFER, "", nullptr, 7, 5, "", "", offer),
			"econ_earn: currency=hearts type=crm_offer level= amount=5 COMMON "
			"item= item_level=-1 item_fid= item_iid=-1 item_id=o1 item_co=-1"),
		CASE(SendEconEarnEvent(Premium, Earn::CRM_CODE_REDEEM, "L", egg, 7, 5, "C", "G", offer),
			"econ_earn: currency=gem type=redeemed_code redeemed_code=C amount=5 COMMON item_id=o1"),
		CASE(SendCRMCodeRedeemEconEarnEvent(Emblems, 5, "C"),
			"econ_earn: currency=coin type=redeemed_code redeemed_code=C amount=5 COMMON"),
		CASE(SendCRMGiftRedeemEconEarnEvent(Emblems, 5, "G"),
			"econ_earn: currency=coin type=redeemed_code redeemed_gift_id=G amount=5 COMMON"),
		CASE(SendEconSpendEvent(Rewarded, Spend::EVENT_FINAL_ITEM, "L", nullptr, 7, 1, "Big Land", "Land"),
			"econ_spend: currency=rewarded type=final_item level=L amount=1 COMMON "
			"item=Big Land item_level=-1 item_fid=Land item_iid=-1 item_id= item_co=-1"),
		CASE(SendEconSpendEvent(Booster_Bomb, Spend::BUY_BUNDLE, "L", nullptr, 7, 1, "", "Land"),
			"econ_spend: currency= type= level=L amount=1 COMMON NOTHING"),
		CASE(SendCRMCodeReturnEconSpendEvent(Stone, 5, "C"),
			"econ_spend: currency=stone type=redeemed_code redeemed_code=C amount=5 COMMON"),
		CASE(SendCRMOfferEconSpendEvent("o1", 40), "econ_spend: type=crm_offer amount=40 item_id=o1 "
			"item= item_level=-1 item_fid= item_iid=-1 item_co=-1 currency= level= COMMON"),
		CASE(SendEggBankEconSpendEvent(9, Premium), "econ_spend: type=buy_royal_egg amount=9 item_id= "
			"item= item_level=-1 item_fid= item_iid=-1 item_co=-1 currency=gem level= COMMON"),
		CASE(SendStoreFunnelEvent("shop", "success", egg, 7, "map"),
			"store_funnel: store_type=shop type=success screen=map COMMON EGG"),
		CASE(SendStoreFunnelIAPEvent("iap", "success", &pack, "map", "T"), "store_funnel: store_type=iap type=success "
			"screen=map transaction_id=T COMMON item=BagofGems item_level=0 item_fid=PremiumCurrencyPack item_iid=-1"),
		CASE(SendStoreFunnelIAPEvent("iap", "cancel", nullptr, "map"),
			"store_funnel: store_type=iap type=cancel screen=map COMMON item= item_level=-1 item_fid= item_iid=-1"),
		CASE(SendLevelRewardEvent("L", egg, 7, true, Premium, 6),
			"level_reward: level=L taken=True currency=gem price=6 COMMON EGG"),
		CASE(SendCRMOfferEvent("store_open", nullptr, ""), "crm_offer: offer_type= offer_id= offer_name= items_offered= "
			"number_of_offers=0 step=store_open currency= amount= remaining_time= transaction_id= offer_show_count= COMMON"),
		CASE(offers->current.push_back(offer); SendCRMOfferEvent("store_open", nullptr, "T"),
			"crm_offer: offer_type=gems offer_id=o1 offer_name=Spring items_offered=2 number_of_offers=1 step=store_open "
			"currency=gem amount=40 remaining_time=33.3333333333333 transaction_id=T offer_show_count=3 COMMON"),
		CASE(offers->current.push_back(offer); SendCRMOfferEvent("store_open", offer, ""),
			"crm_offer: offer_type=multiple_offer offer_id= offer_name= items_offered= number_of_offers=2 step=store_open "
			"currency= amount= remaining_time= transaction_id= offer_show_count= COMMON"),
		CASE(SendTimedBundleEvent("timed_bundle", "click", "Big_Chest", 12.5),
			"offers: offer_type=timed_bundle step=click chest_id=big_chest chest_cooldown=12.5 COMMON"),
		CASE(SendClaimIAPEvent("land", "{}", ""), "claim_iap: sku=land payload={} transaction_id= COMMON"),
		CASE(SendCRMRedeemItemEvent("visible", {{"b", 1}, {"a", 2}, {"b", 3}}),
			R"(redeem_rewards: type=visible payload={"b":4,"a":2} COMMON)"),
		CASE(SendProgressionDupeEvent("purchase", egg, 7, -1, 5'000'000'000),
			"progression_dupe_funnel: step=purchase cooldown=-1 COMMON EGG amount=5000000000"),
		CASE(SendEggBankEvent("tap", "L", nullptr, 0), "royal_egg_bank: step=tap level=L COMMON NOTHING"),
		CASE(SendChestEvent("get", "L", egg, 7), "chest: type=get level=L COMMON EGG"),
		CASE(SendRewardChestEvent("victory", "collected", "C", 2, 600),
			"reward_chests: chest_type=victory step=collected chest_id=C chest_slot=2 chest_cooldown=600 COMMON"),
		CASE(SendNoPurchaseModeEvent(true), "disable_purchase_state: state=enabled COMMON"),
		CASE(SendOfacEvent("iap_ok"), "ofac_iap_status: type=iap_ok COMMON"),
	});
}

TEST_F(Families, OfPlay) {
	Spy &spy = Spy::Hire();
	Journey journey;
	// The counts are nearly all different, so two fields that changed places would show in the
	// text. The duration is a float, and it is written with 7 digits as 33.33333, where a double
	// has 15.
	EndOfLevel end = {EnumLevelEndStatus::CAMP, "L", 1, -1, 100 / 3.0f, 2, 3, 4, 5, 6, true, false, true, 7, 8, 9,
		10, 11, 12, 13, false, true, true, false, true, 14, 15, 16};
	// The dragon book lists index and count of what isn't zero: {0, 2, 0, 1} gives 1:2,3:1, and
	// Rock, with an empty list, is left out altogether. The double popup reports at most three
	// objects, so the 7 of {4, 5, 6, 7} is missing, and an empty list adds no object keys. Waking
	// dragons has a duration, putting them to sleep has none. An event reward has an item but no
	// instance, hence item_iid=0. The events event_quest and daily_quest go without the common
	// keys.
	Check(spy, {
		CASE(SendStartLevelEvent(false, false, "L", 1, 2, -1, 3, 4, 5, true, false),
			"start: type=midg level=L level_index=1 game_index=-1 coin=3 gem=4 stone=5 secret=True challenge=False COMMON"),
		CASE(SendEndLevelEvent(end), "endgame: type=camp level=L level_index=1 game_index=-1 duration=33.33333 score=2 "
			"merge_count=3 moves_count=4 order_count=5 combo_count=6 quest_1=True quest_2=False quest_3=True coin_earned=7 "
			"gem_earned=8 stone_earned=9 lh_merge=10 lh_heart=11 lh_boost=12 lh_end=13 allHealed=False secret=True "
			"optional=True total_dead_tiles=14 total_super_deadland_left=15 total_unhealed_area=16 STAMINA challenge=False COMMON"),
		CASE(SendMergeEvent("L", egg, 7, 5, 1, true), "merge: level=L count=5 combo=1 COMMON EGG STAMINA"),
		CASE(SendUseEvent("L", egg, 7, false), "use: level=L COMMON EGG"),
		CASE(SendDestroyItemEvent("L", egg, 7), "destroy: level=L COMMON EGG"),
		CASE(SendDiscoverEvent("L", egg, 7), "discover: level=L COMMON EGG"),
		CASE(SendTutorialEvent("World Map", "Tip", 2), "tutorial_funnel: level=World Map item=Tip step=2 COMMON"),
		CASE(SendFirstStepsEvent("L", "first_merge", "1"), "first_steps: level=L tutorial_id=first_merge step_number=1 COMMON"),
		CASE(SendZenShowcaseEvent(), "showcase: showcase_item=zen_temples COMMON"),
		CASE(SendDragonBookEvent({{"Rock", {}}, {"Crimson", {0, 2, 0, 1}}}), "dragon_book: Crimson=1:2,3:1 COMMON"),
		CASE(SendManualWakeEvent(2, 12.5f), "wake_dragons: type=wake total_dragons=2 duration=12.5 COMMON"),
		CASE(SendManualSleepEvent(2), "wake_dragons: type=sleep total_dragons=2 COMMON"),
		CASE(SendChallengeFunnelEvent("L", "start", 90, false),
			"challenge_funnel: level=L step=start cooldown=90 optional=False COMMON"),
		CASE(SendScoreAttackEndgameEvent("L", 1, 2, 3, 4, 5, 6), "score_attack_endgame: level=L level_index=1 score=2 "
			"duration=3 shovels_used=4 bombs_used=5 swappers_used=6 COMMON"),
		CASE(SendScoreAttackObjects("L", 1, egg, 7), "score_attack_object: level=L level_index=1 COMMON EGG"),
		CASE(SendEventFunnelEvent("E", "click"), "event_funnel: event_name=E step=click COMMON"),
		CASE(SendEventQuestEvent("Q"), "event_quest: quest_id=Q"),
		CASE(SendEventScoreEvent("E", "Match", "I", 1, 2),
			"modular_event_score: event_name=E type=Match item_id=I amount=1 score=2 COMMON"),
		CASE(SendEventRewardEvent("E", 1, egg), "event_reward: event_name=E tier_id=1 COMMON "
			"item=GoldenEgg item_level=4 item_fid=RareEggs item_iid=0 item_id=Egg_4 item_co=3"),
		CASE(SendEventOverPopupEvent(true, egg, 7, 40, 9),
			"event_over_popup: taken=True fraction_of_tier_complete=40 amount=9 COMMON EGG"),
		CASE(SendEventOverDoubleEvent("collect", {4, 5, 6, 7}, 1, 2, 3),
			"event_double_popup: step=collect spin_number=2 amount=3 total_objects=1 COMMON object_1=4 object_2=5 object_3=6"),
		CASE(SendEventOverDoubleEvent("reject", {}, 1, 2, 3),
			"event_double_popup: step=reject spin_number=2 amount=3 total_objects=1 COMMON"),
		CASE(SendDailyQuestEvent("Q", "click"), "daily_quest: quest_id=Q step=click"),
		CASE(SendRewardClaimEvent("a,b", "appear"), "claim_rewards: payload=a,b step=appear COMMON"),
		CASE(SendAlarmFunnelEvent("get", "A", "77"), "alarm_funnel: type=get alarm_id=A alarm_index=77 COMMON"),
		CASE(SendRewardedFunnelEvent("chalice", "visible"), "rewarded_funnel: rewarded_type=chalice step=visible COMMON"),
		CASE(SendHypeEvent("hype", "close"), "viper_hype: type=hype step=close COMMON"),
		CASE(SendItemListEvent("{}"), "item_list : payload={} COMMON"),
	});
}

TEST_F(Families, OfTheApp) {
	// The spy has to be there before the journey begins, since the load steps checked below are
	// sent while the game starts.
	Spy &spy = Spy::Hire();
	Journey journey;
	std::vector<std::string> steps;
	for (const auto &[name, report] : spy.heard)
		if (name == "load")
			steps.push_back(report["step"] + ":" + std::to_string(report.data.size()));
	// The common keys join in from step 11 on. Other load events may have been heard too, as the
	// steps need only be among them.
	EXPECT_THAT(steps, testing::IsSupersetOf({"1:3", "2:3", "3:3", "4:3", "5:3", "6:3", "7:3", "8:3", "9:3", "10:3",
		"11:15", "12:15", "13:15"}));

	// The last argument of SendCloudSaveEvent decides whether the common keys are added, and
	// without them an empty detail is left out too. The events language, asset_bundle_download and
	// storage_path never have them here. The profile's name contains a Chinese character, an
	// ampersand, an equals sign and a hash, which would split or cut the parameters if they
	// weren't escaped on the way. The ids of invited friends are joined with a comma and a blank.
	Check(spy, {
		CASE(SendUIEvent("HUD", "Ad"), "ui: type=Ad screen=HUD COMMON"),
		CASE(SendLoadEvent("finish", "13"), "load: type=finish step=13 timeDelta=* COMMON"),
		CASE(SendSaveEvent("load_fail"), "save: type=load_fail COMMON"),
		CASE(SendInitEvent("x"), "init: type=x has_db_file=True sync_man_enabled=True binary_count=0 COMMON"),
		CASE(SendLoadFailedEvent("L"), "load_failed: level=L COMMON"),
		CASE(SendLanguageEvent("fallback", "", "de", ""), "language: type=fallback saved_lang= system_lang=de supported_lang="),
		CASE(SendAssetBundleEvent("b", "file", true), "asset_bundle_download: bundle_id=b source=file success=true"),
		CASE(SendDeviceInfoEvent(), "device_info: deviceName=* graphicsDeviceName=* graphicsDeviceType=* "
			"graphicsDeviceVendor=* graphicsDeviceVersion=* graphicsMemorySize=0 graphicsMultiThreaded=False "
			"graphicsShaderLevel=* processorCount=* processorType=* systemMemorySize=* COMMON"),
		CASE(SendAndroidPathEvent(), "storage_path: p=*"),
		CASE(SendLinkIdEvent("nakama", "N"), "link_id: type=nakama linked_id=N COMMON"),
		CASE(SendCloudSaveEvent("cloud_fail", "map", "D", true), "fb_cloud_funnel: type=cloud_fail screen=map details=D COMMON"),
		CASE(SendCloudSaveEvent("deactivate", GetCurrentScreenId(), "", false), "fb_cloud_funnel: type=deactivate screen=in_game"),
		CASE(SendCloudMigrateEvent("D", ""), "cloud_migrate: device_id=D facebook_id= COMMON"),
		CASE(SendFriendsEvent("visit", "U", "T"), "friends: type=visit tarnquill_id=U add_friend_type=T COMMON"),
		CASE(SendFriendInviteEvent("facebook", {"1", "2"}), "friends_invite: type=facebook invited_user_fb_id=1, 2 COMMON"),
		CASE(SendProfileEvent("龙 & key1=x#"), "profile: name=龙 & key1=x# COMMON"),
		CASE(SendNicknameEvent("N"), "nickname: nickname=N COMMON"),
	});
}
// clang-format on

TEST_F(Families, RevenueIsRefusedButItsRecordCanBeMade) {
	// Set before the journey starts, so that the game learns of the running test on its way up.
	// Its name and variant come back below as test_key and variant_key.
	LoopbackServer::SetOffers("abtest", R"([{"name":"prices","Variant":"low","Settings":{},"Status":"PUBLISHED"}])");
	Journey journey;
	// Forgets what the start has sent, so that the last check sees only what follows from the
	// revenue event.
	ForgetArrivals();
	FrameworkLog log;
	// The last field is the receipt with its signature, "paid" and "signed". The price is in whole
	// units of the currency, here 19.8.
	StoreProduct product = {"gems", "com.gems", ProductType::Consumable, "T", "CNY", 19.8, {{"paid", "signed"}}};
	SendRevenueEvent(&pack, &product);
	// The event is refused with a message in the log and not with an exception.
	EXPECT_THAT(log.Take(), Contains(HasSubstr("because it is not ready")));

	// Makes the record anew at each call and reads the product by reference, so that the loop
	// below need only change the price.
	auto record = [&] { return engine::ReadJson(CreateServerRevenueEvent(&pack, &product).value()); };
	EXPECT_EQ(record()["e"], "s");
	// The field p is a text of parameters and not JSON, so it is taken apart before its keys can
	// be compared.
	Report payload{ParametersOf(record()["p"])};
	EXPECT_EQ(payload.Keys(), "transactionID isoCurrencyCode productId productStoreId productType receipt signature "
							  "item item_level item_fid item_iid test_key variant_key o t");
	EXPECT_EQ(payload.Values("productType receipt test_key variant_key"), "Consumable paid prices low");
	// The amount is in hundredths, and a half goes to the even neighbour: 0.125 makes 12.5 and
	// gives 12, while 1.015 makes 101.5 and gives 102. As a double, 1.015 lies a little below its
	// written value, but it must still count as the exact half.
	for (auto [price, amount] : {std::pair(19.8, "1980"), {0.125, "12"}, {1.015, "102"}}) {
		product.localizedPrice = price;
		EXPECT_EQ(record()["d"]["amount"], amount);
	}
	// Without a receipt there is no record, and neither is there one without a product. Both give
	// an empty optional and throw nothing.
	product.receipt.reset();
	EXPECT_FALSE(CreateServerRevenueEvent(&pack, &product));
	EXPECT_FALSE(CreateServerRevenueEvent(&pack, nullptr));
	// Gives anything still waiting the chance to go out. Without this, the check below could pass
	// merely because it came too early.
	journey.Run(1);
	EXPECT_THAT(ArrivedAt("analytics"), testing::Not(Contains(HasSubstr("amount"))));
}

// No journey is started and no spy hired, so there is no service to ask for the common values or
// to send with. Each call must then return quietly, even when it gets a valid item or offer.
TEST_F(Families, WithoutAServiceNothingIsReadOrSent) {
	// Listens from before the first call, so that an error logged by any of them is caught.
	Errors errors;
	SendMergeEvent("L", egg, 7, 5, 1, true);
	SendCRMOfferEvent("store_open", offer, "");
	SendInitEvent("x");
	Track::LevelLoadSuccessful("L");
	// Neither a request under way nor a started server: the calls have not even tried to reach a
	// service.
	EXPECT_EQ(engine::Web::Running(), 0u);
	EXPECT_FALSE(LoopbackServer::IsRunning());
	EXPECT_THAT(errors.All(), IsEmpty());
}
